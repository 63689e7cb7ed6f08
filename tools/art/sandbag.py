"""The great pillow fight: the dormitory at night, and what flies through it."""

from icons import *
from scenes import moon, window

FOLDER = "sandbag/"


def bed(scene, x, y, color, seed):
    """Seen from its side; (x, y) is the middle of its feet."""
    with scene.at(x, y):
        for at, tall in ((-132, 118), (132, 84)):
            scene.part(box(at - 9, -tall, 18, tall, 5), WOOD, 4, 2)
            scene.part(circle(at, -tall - 4, 11), lighter(WOOD, .2), 3, 1.6)
        scene.part(box(-126, -66, 252, 34, 10), CREAM, 4, 2)
        scene.part(path("M -60 -74 H 122 Q 130 -74 130 -64 V -30 Q 80 -18 30 -30 Q -10 -20 -70 -30 Z"), color, 7, 2.4)
        scene.part(soft([(-120, -92), (-62, -94), (-60, -66), (-122, -64)], 12), WHITE, 4, 2)
        for i in range(4):
            scene.flat(star(-30 + i * 40, -50 + i % 2 * 8, 7), lighter(color, .5), .8)


def hall():
    scene = Sketch(1280, 720, 2.4, 0)
    scene.wash(box(0, 0, 1280, 560), "#3c3670", "#6f5a94")
    for i in range(17):
        scene.flat(box(i * 80, 0, 2, 540), "#ffffff", .05)
    scene.part(box(-10, 470, 1300, 26, 4), darker(WOOD, .25), 4, 1.6)
    scene.wash(box(0, 494, 1280, 230), "#8a6a72", "#5d4a68")
    for i in range(6):
        scene.stroke(path("M", 0, 530 + i * 38, "H", 1280), INK, 2, .25)
    for i, x in enumerate((190, 560, 930)):
        scene.part(path("M", x - 62, 300, "V", 150, "a 62 62 0 0 1 124 0 V 300 Z"), WOOD, 5, 2.2)
        scene.wash(path("M", x - 50, 292, "V", 152, "a 50 50 0 0 1 100 0 V 292 Z"), "#28265c", "#7d6bb0")
        if i == 1:
            moon(scene, x + 8, 168, 22)
        for at in range(4):
            scene.flat(sparkle(x - 32 + at * 21, 140 + at * 37 % 90, 4), "#fffbe0", .9)
        scene.stroke(path("M", x, 292, "V", 100, "M", x - 50, 206, "h 100"), WOOD, 6)
    for i, x in enumerate((380, 750, 1110)):
        scene.glow(x, 210, 120, "#ffd98a", .55)
        with scene.at(x - 28, 170, 1):
            scene.rope("M 28 -170 V 6", "#5a4a86", 4, 2)
        with scene.at(x - 28, 176):
            scene.part(soft([(19, 20), (37, 20), (41, 42), (15, 42)], 5), "#ffdf8a", 2.5)
            scene.part(soft([(28, 9), (41, 21), (15, 21)], 4), CORAL, 2.2)
            scene.part(box(12.5, 40, 31, 8, 3.5), WOOD, 2.2)
    for i, (x, color) in enumerate(((150, "#5f9fe0"), (490, CORAL), (830, "#6fbf73"), (1170, LAVENDER))):
        bed(scene, x, 520, color, i)
    scene.part(ellipse(640, 640, 560, 66), "#c2708a", 6, 2.4)
    scene.stroke(ellipse(640, 638, 520, 52), "#f0b8c4", 4, .8)
    scene.save(FOLDER + "hall", "windows")


def pillow(s, color, patch=None):
    s.part(path("M 12 22 Q 20 28 48 24 Q 76 28 84 22 Q 92 30 84 48 Q 92 68 84 76 Q 74 70 48 74 Q 22 70 12 76 Q 4 66 12 48 Q "
                "4 30 12 22 Z"), color, 7, 3)
    s.stroke(path("M 24 34 Q 32 40 30 50 M 72 62 Q 66 58 68 50"), darker(color, .3), 2.6, .7)
    if patch:
        patch(s)


def scorched(s):
    s.flat(flow([(52, 36), (68, 34), (72, 48), (60, 58), (48, 50)]), "#6b4a44", .85)
    s.flat(ellipse(60, 46, 6, 4), "#ff9d4a", .9)


def bolster(s):
    s.part(box(4, 28, 88, 40, 20), "#7f9fe8", 7, 3)
    for x in (16, 80):
        s.part(ellipse(x, 48, 7, 19), lighter("#7f9fe8", .4), 2, 1.2)
    s.stroke(path("M 34 30 V 66 M 48 29 V 67 M 62 30 V 66"), CREAM, 4, .9)


def sandbag(s):
    s.part(path("M 30 20 H 66 Q 92 40 88 66 Q 84 90 48 90 Q 12 90 8 66 Q 4 40 30 20 Z"), "#c99b62", 9, 3)
    s.rope("M 30 24 Q 48 30 66 24", "#8a5d4c", 6, 2.4)
    s.part(path("M 34 22 L 28 6 Q 48 12 68 6 L 62 22 Z"), "#c99b62", 4, 2)
    s.part(box(32, 50, 32, 26, 3), "#e2bd86", 3, 1.6)


def sack_with(thing, size=.46):
    """An open pillowcase, from which it looks out."""
    def paint(s):
        s.glow(48, 40, 46, "#ffe9a8", .95, behind=True)
        with s.at(48 - 48 * size, 8, size):
            thing(s)
        s.part(path("M 14 42 Q 30 50 48 42 Q 66 50 82 42 L 86 84 Q 48 96 10 84 Z"), "#f7b9c8", 6, 2.8)
        for x in (30, 48, 66):
            s.flat(star(x, 66 + x % 4, 6), WHITE, .9)
    return paint


def plume(s, color=WHITE):
    """A down feather that has lost its pillow."""
    with s.at(turn=28, about=(48, 48)):
        s.part(path("M 48 92 C 24 78 20 52 30 40 C 24 30 30 14 48 4 C 66 14 72 30 66 40 C 76 52 72 78 48 92 Z"), color, 6, 2.8)
        s.stroke(path("M 48 95 V 24 M 48 72 L 34 58 M 48 72 L 62 58 M 48 50 L 37 38 M 48 50 L 59 38"), darker(color, .45), 2.8)


def feather_of(color):
    def paint(s):
        s.glow(48, 48, 48, color, .9, behind=True)
        plume(s, lighter(color, .5))
    return paint


def burst_pillow(s):
    pillow(s, WHITE, lambda s: s.stroke(path("M 40 34 L 50 44 L 42 52 L 54 62"), INK, 3.4))
    for x, y, turn in ((64, 4, 20), (20, 6, -40), (76, 56, 70)):
        with s.at(x, y, .32, turn):
            plume(s)


def draw():
    hall()
    looks = {1: lambda s: pillow(s, WHITE), 2: lambda s: pillow(s, "#f3d9a8", scorched), 3: bolster, 4: sandbag,
             11: sack_with(lambda s: pouch(s, CORAL)), 12: sack_with(drink), 13: sack_with(ticket), 14: sack_with(gem),
             21: feather_of("#a8d4f2"), 22: feather_of("#f59ab4"), 23: feather_of("#ffd34d")}
    for number, paint in looks.items():
        icon(f"{FOLDER}pillow_{number}", paint, folder="windows")
    for number, paint in enumerate((sack_with(gift), burst_pillow, lambda s: plain_star(s, GOLD)), 1):
        icon(f"{FOLDER}event_{number}", paint, folder="windows")
    seat = Sketch(150, 46, 2.4, 2.2)
    seat.part(path("M 12 16 Q 44 4 76 16 T 138 16 L 132 32 Q 104 42 74 32 T 18 32 Z"), CORAL, 5, 2.2)
    seat.stroke(path("M 18 21 Q 46 10 76 21 T 132 21"), "#ffe9a8", 3)
    for x in (12, 136):
        seat.part(circle(x, 24, 6), GOLD, 2, 1.2)
    seat.save(FOLDER + "seat", "windows")
    for name, color in (("light", "#ffe28a"), ("shield", "#9fe0d8")):
        ring = Sketch(180, 180)
        ring.glow(90, 90, 88, color, .6)
        ring.stroke(circle(90, 90, 74), color, 6, .8)
        ring.save(FOLDER + name, "windows")


if __name__ == "__main__":
    draw()
