"""The Wandering Fair: the road on which it comes, its stops, the fairground with its tents, and what it pays in."""
import random

from grounds import tent
from icons import *
from scenes import bush, cloud, fir, forest, hill, lamp_post, tree

FOLDER = "brannoc/"
RED, IVORY, AMBER, TEAL = "#d94a45", "#fff0d8", "#f5b94a", "#4f8f97"
MARGIN_X, MARGIN_Y = 160, 90  # a picture reaches so far beyond the 1280 x 720 of the stage


def scene():
    made = Sketch(1600, 900, 2.3, 0)
    made.ink = "#3f2a5a"
    return made


def evening(s, top, middle, low):
    s.wash(box(0, 0, 1600, 300), top, middle)
    s.wash(box(0, 298, 1600, 200), middle, low)
    for i, (x, y, width) in enumerate(((260, 150, 260), (700, 110, 200), (1360, 170, 300))):
        cloud(s, x, y, width, mix(middle, WHITE, .3), .55, i + 2)


def places(table):
    rows = (CONTENT / f"tables/events/specials/brannoc/{table}.tsv").read_text().splitlines()
    columns, *lines = [row.split("\t") for row in rows if not row.startswith("#")]
    x, y = columns.index("x"), columns.index("y")
    return [(int(line[x]) + MARGIN_X, 720 - int(line[y]) + MARGIN_Y) for line in lines]


def flags(s, x0, x1, y, sag, colors=(RED, IVORY, AMBER, "#8fb8f0")):
    s.stroke(path("M", x0, y, "Q", (x0 + x1) / 2, y + sag * 2, x1, y), "#5a4a66", 2.2)
    count = max(2, int((x1 - x0) / 30))
    for i in range(1, count):
        t = i / count
        x, top = x0 + (x1 - x0) * t, y + 4 * t * (1 - t) * sag
        s.part(soft([(x - 9, top), (x + 9, top), (x, top + 20)], 1), colors[i % len(colors)], 2, 1, 1.6)


def road():
    s = scene()
    evening(s, "#4a4a94", "#f0987a", "#ffd98f")
    s.glow(1180, 210, 420, "#fff0b8", .8)
    forest(s, 236, 40, "#8a7aa0", 4)
    hill(s, [(-20, 300), (300, 226), (700, 262), (1100, 206), (1620, 250), (1620, 910), (-20, 910)], "#a8b86a")
    hill(s, [(-20, 420), (420, 360), (900, 396), (1300, 352), (1620, 380), (1620, 910), (-20, 910)], "#9ab565")
    hill(s, [(-20, 560), (500, 516), (1000, 548), (1620, 500), (1620, 910), (-20, 910)], "#8aad62")
    # The fair's gate and its tents stand at the end of the road.
    tent(s, 1000, 262, .72, RED, IVORY)
    tent(s, 1180, 268, .86, TEAL, IVORY)
    tent(s, 1340, 274, .66, AMBER, IVORY)
    flags(s, 900, 1420, 150, 26)
    way = [*places("activity_brannoc_campaign"), (950, 264)]
    line = flow(way, False)
    s.stroke(line, "#8a6a4a", 46)
    s.stroke(line, "#e6c79a", 38)
    s.stroke(line, "#f0dcb4", 16, .7)
    for x, y, size, kind in ((250, 330, .6, fir), (620, 320, .62, tree), (790, 338, .5, fir), (1290, 420, .8, tree), (1390, 470, .9, fir), (1440, 590, 1, tree),
                             (80, 470, .9, tree), (60, 620, 1, fir), (1200, 590, .7, fir), (560, 470, .5, tree), (900, 470, .46, fir)):
        kind(s, x, y, size)
    for x in (330, 720, 1110):
        lamp_post(s, x, 700, .8)
    s.save(FOLDER + "road", "windows")


def ground(s, sky_=("#3f3a7a", "#b56a94", "#ffc98f")):
    evening(s, *sky_)
    s.glow(800, 380, 620, "#fff0b8", .6)
    forest(s, 380, 44, "#7a6a94", 4)
    s.wash(box(0, 372, 1600, 530), "#e6c79a", "#c99b74")
    for i in range(60):
        s.flat(ellipse(i * 137 % 1600, 430 + i * 71 % 460, 26, 5), "#f0dcb4" if i % 2 else "#b98a64", .35)


def stall(s, x, y, size, color, sign):
    with s.at(x, y, size):
        for leg in (-96, 86):
            s.part(box(leg, -150, 11, 152, 2), WOOD, 2, 1)
        s.part(box(-106, -62, 212, 66, 6), "#b5794a", 6, 2.2)
        for i in range(8):
            s.part(path("M", -116 + i * 29, -196, "h 29 v 52 q -14.5 18 -29 0 Z"), color if i % 2 else IVORY, 4, 1.6, 2)
        with s.at(-42, -148, .88):
            sign(s)


def portrait(color):
    def paint(s):
        s.part(box(14, 6, 68, 84, 6), GOLD, 4, 2)
        s.part(box(22, 14, 52, 68, 3), lighter(color, .5), 2, 1)
        s.part(circle(48, 42, 15), "#f7d9bd", 3, 1.6)
        s.part(path("M 26 82 Q 28 60 48 60 Q 68 60 70 82 Z"), color, 3, 1.6)
    return paint


def fairground():
    s = scene()
    ground(s)
    # The ring in the middle, the raffle's wheel on the right, the mender's wagon on the left.
    tent(s, 800, 446, 1.6, RED, IVORY)
    with s.at(1150, 450, 1):
        s.part(box(-10, -120, 20, 122, 3), WOOD, 4, 2)
        s.part(circle(0, -150, 82), GOLD, 7, 2.6)
        for i in range(10):
            turn = i * math.pi / 5
            points = [(0, -150)] + [(74 * math.sin(turn + d), -150 - 74 * math.cos(turn + d)) for d in (0, .314, .628)]
            s.flat(path("M", *points[0], "L", *points[1], "L", *points[2], "L", *points[3], "Z"), (RED, IVORY, TEAL, AMBER)[i % 4])
        s.part(circle(0, -150, 14), GOLD, 3, 1.6)
        s.part(soft([(-12, -246), (12, -246), (0, -214)], 3), CORAL, 3, 1.6)
    wagon(s, 450, 430, 1.4)
    for x, color, sign in ((345, RED, gift), (650, "#6f62c8", lambda s: plain_star(s, GOLD)), (955, TEAL, portrait("#5f9fe0")), (1260, AMBER, portrait("#d9694a"))):
        stall(s, x, 764, 1.05, color, sign)
    for x0, x1 in ((90, 560), (560, 1040), (1040, 1510)):
        flags(s, x0, x1, 164, 34)
    s.save(FOLDER + "fairground", "windows")


def arena():
    s = scene()
    s.wash(box(0, 0, 1600, 900), "#4a2a5a", "#a8506a")
    for i in range(15):
        x = 800 + (i - 7) * 150
        s.flat(path("M 800 -160 L", x - 60, 560, "L", x + 60, 560, "Z"), RED if i % 2 else IVORY, .32)
    s.glow(800, 360, 560, "#ffe0a0", .6)
    dice = random.Random(5)
    for row, color in enumerate(("#5a3a6a", "#6a4476", "#7a4f80")):
        for i in range(34):
            x, y = i * 50 + row * 22 + dice.uniform(-7, 7), 372 + row * 40 + dice.uniform(-6, 6)
            s.flat(ellipse(x, y + 40, 25, 28), color)
            s.flat(circle(x, y, 17), lighter(color, .12))
            if dice.random() < .2:
                s.stroke(path("M", x + 14, y + 26, "l 14 -40"), lighter(color, .12), 9)
                s.flat(soft([(x + 26, y - 22), (x + 50, y - 14), (x + 28, y - 4)], 1), dice.choice((RED, AMBER, TEAL)), .8)
    s.wash(box(0, 490, 1600, 420), "#e6c79a", "#d4a67a")
    s.part(path("M -10 470 Q 800 410 1610 470 V 510 Q 800 446 -10 510 Z"), RED, 6, 2.4)
    for i in range(17):
        s.part(star(50 + i * 94, 492 - 54 * (1 - ((i - 8) / 8.6) ** 2) + 4, 11), AMBER, 2, 1, 1.6)
    flags(s, 100, 800, 120, 40)
    flags(s, 800, 1500, 120, 40)
    s.save(FOLDER + "ring", "windows")


def curtain():
    s = scene()
    for i in range(20):
        s.part(path("M", i * 82 - 10, -10, "h 82 V 892 q -41 26 -82 0 Z"), RED if i % 2 else mix(RED, IVORY, .82), 8, 2.4)
    s.part(path("M -10 -10 H 1610 V 90 " + "q -50 62 -100 0 " * 17 + "Z"), AMBER, 8, 2.4)
    s.save(FOLDER + "curtain", "windows")


def wagon(s, x=0, y=0, size=1.0):
    with s.at(x, y, size):
        s.part(path("M -58 -26 H 58 L 50 10 H -50 Z"), RED, 5, 2.2)
        s.part(path("M -62 -26 Q -60 -72 0 -74 Q 60 -72 62 -26 Z"), IVORY, 6, 2.2)
        for dx in (-32, 12):
            s.part(path("M", dx, -26, "Q", dx + 2, -64, dx + 10, -72, "q 12 10 12 46 Z"), AMBER, 3, 1.4, 1.8)
        for wheel in (-34, 34):
            s.part(circle(wheel, 14, 15), WOOD, 4, 2)
            s.part(circle(wheel, 14, 6), GOLD, 2, 1.2)


def signpost(sign, color):
    """What waits at a stop."""
    def paint(s):
        s.flat(ellipse(48, 88, 30, 7), INK, .25)
        s.part(box(43, 40, 10, 48, 3), WOOD, 3, 1.8)
        s.part(circle(48, 34, 31), color, 5, 2.6)
        with s.at(24, 10, .5):
            sign(s)
    return paint


def party_mask(s):
    s.part(path("M 4 40 Q 48 20 92 40 Q 96 66 72 68 Q 54 68 48 54 Q 42 68 24 68 Q 0 66 4 40 Z"), INK, 4, 2)
    for x in (28, 68):
        s.flat(ellipse(x, 49, 10, 6), WHITE)


def weight(s):
    s.rope(path("M 30 40 V 26 a 18 18 0 0 1 36 0 V 40"), "#6f7388", 8)
    s.part(path("M 22 36 H 74 L 88 88 H 8 Z"), "#8a90a8", 6, 2.6)


def top_hat(s):
    s.part(box(24, 12, 48, 56, 5), "#3f2a5a", 6, 2.6)
    s.part(box(24, 50, 48, 12, 1), RED, 2, 1.2)
    s.part(ellipse(48, 70, 44, 10), "#3f2a5a", 4, 2.4)


def torn(s):
    with s.at(-8, 2):
        s.part(path("M 8 34 L 50 24 L 44 38 L 54 48 L 46 60 L 56 68 L 16 78 Z"), CORAL, 5, 2.6)
    with s.at(8, -2):
        s.part(path("M 54 24 L 90 16 L 98 58 L 62 68 L 52 60 L 60 48 L 50 38 Z"), CORAL, 5, 2.6)


def draw():
    road()
    fairground()
    arena()
    curtain()
    for name, sign, color in (("chance", question, "#9ab8f0"), ("thief", party_mask, "#f5d08a"), ("strongman", weight, "#f0a08a"), ("boss", top_hat, "#ffd86a")):
        icon(f"{FOLDER}stop_{name}", signpost(sign, color), 68, "windows")
    icon(FOLDER + "coin", lambda s: coin(s, AMBER, raised(soft([(46, 24), (68, 56), (24, 56)], 3), RED)), 64, "windows")
    icon(FOLDER + "ticket", lambda s: ticket(s, "#6fa8e8", lambda s: s.flat(star(48, 48, 13), WHITE)), 96, "windows")
    icon(FOLDER + "torn", torn, 96, "windows")
    icon(FOLDER + "drum", lambda s: (s.part(circle(48, 48, 42), GOLD, 6, 2.6), s.part(circle(48, 48, 32), RED, 4, 2), plain_star(s, IVORY)), 130, "windows")
    stone = Sketch(26, 22, 1.8, 1.2)
    stone.part(path("M 4 17 Q 4 5 13 4 Q 22 5 22 17 Z"), "#d9c9b0", 3, 1.4)
    stone.save(FOLDER + "milestone", "windows")
    cart = Sketch(118, 98, 2.2, 2)
    wagon(cart, 59, 69, .84)
    cart.save(FOLDER + "wagon", "windows")
    light = Sketch(104, 104)
    light.glow(52, 52, 52, "#ffe28a", .7)
    light.stroke(box(8, 8, 88, 88, 14), "#ffd04f", 7)
    light.save(FOLDER + "light", "windows")


if __name__ == "__main__":
    draw()
