"""What floats and moves around the academy at home: the isles of the shop, the arena and others, clouds and lanterns.

An isle is 190 wide. The middle of its lawn's front edge stands at (100, 130).
"""
from event_centre import desk, recycling
from scenes import *

WIDTH, HEIGHT, LAWN = 200, 200, 130


def fence(scene, start, end, y, color=WOOD):
    for x in range(start, end + 1, 11):
        scene.part(box(x - 2, y - 11, 4, 12, 1.5), lighter(color, .2), 1, .6, 1.2)
    scene.rope(path("M", start - 3, y - 6, "H", end + 3), lighter(color, .2), 2.6, 1.2)


def pennant(scene, x, y, color, height=30, size=1.0, flip=False):
    with scene.at(x, y, size, flip=flip):
        scene.stroke(path("M 0 0 V", -height), width=2.6)
        scene.part(path("M 0", -height, "Q 8", -height - 4, "15", -height + 1, "Q 20", -height + 3, "25",
                        -height + 1, "L 20", -height + 7, "L 25", -height + 13, "Q 18", -height + 15, "13",
                        -height + 12, "Q 7", -height + 9, "0", -height + 13, "Z"), color, 1.5, 1, 1.5)


def shop(scene):
    tree(scene, -66, -4, .9, "#74a86f", 3)
    gable(scene, -4, -4, 92, 46, 34, "#4f8f97", 4)
    window(scene, -30, -20, 13, 22)
    door(scene, 0, -4, 20, 32)
    # The stall in front, with its striped awning.
    with scene.at(42, 0):
        scene.part(box(-27, -22, 54, 24, 3), "#c98a58", 3, 1.4)
        for x, color in ((-17, CORAL), (-6, GOLD), (5, MINT), (16, LAVENDER)):
            scene.part(circle(x, -25, 5.2), color, 1.5, 1, 1.3)
        for x in (-26, 26):
            scene.stroke(path("M", x, -2, "V -52"), lighter(WOOD, .1), 3.2)
        stripe = 60 / 5
        for i in range(5):
            x = -30 + i * stripe
            scene.part(path("M", x + 3 - i * 1.2, -66, "h", stripe - 1.2, "L", x + stripe, -48, "a", stripe / 2,
                            stripe / 2, "0 0 1", -stripe, 0, "Z"), CORAL if i % 2 == 0 else CREAM, 1.5, 1, 1.5)
    lights(scene, (-50, -58), (15, -62), 6, 3, .8)
    for x, y in ((-52, 2), (-42, 5)):
        scene.part(box(x - 6, y - 12, 12, 12, 1.5), lighter(WOOD, .15), 2, 1, 1.4)


def arena(scene):
    stone = "#ecd2b4"
    # The far side of the ring, its sand, and the near side with its arches.
    scene.part(path("M -72 -40 C -72 -74 72 -74 72 -40 L 72 -22 H -72 Z"), darker(stone, .2), 5, 1.6)
    scene.wash(ellipse(0, -36, 62, 17), "#f6dfae", "#e0b27f")
    for x, flip in ((-27, False), (-7, True)):  # two who practise
        with scene.at(x, -31, .7, flip=flip):
            scene.stroke(path("M 7 -6 L 19 -13"), STEEL, 2.4)
            scene.part(soft([(-6, 2), (-5, -12), (5, -12), (6, 2)], 3), CORAL if flip else "#5b63ad", 1.5, .8, 1.3)
            scene.part(circle(0, -17, 5.5), "#ffd9b8", 1.2, .8, 1.3)
    scene.part(path("M -76 -40 C -64 -18 64 -18 76 -40 L 72 -4 C 50 10 -50 10 -72 -4 Z"), stone, 8, 2)
    for at in (-54, -29, 29, 54):
        drop = 9 - abs(at) * .13
        with scene.at(at, drop - 5):
            scene.part(path("M -7 2 V -11 A 7 7 0 0 1 7 -11 V 2 Z"), "#6d4f74", 0, 0, 1.6, False)
            scene.glow(0, -6, 12, LIT, .5)
    scene.part(path("M -14 7 V -16 A 14 14 0 0 1 14 -16 V 7 Z"), "#a4613f", 3, 1.5)
    scene.stroke(path("M 0 7 V -29"), width=1.4)
    for x, color, flip in ((-62, CORAL, False), (-32, GOLD, False), (32, GOLD, True), (62, CORAL, True)):
        pennant(scene, x, -52 - (6 if abs(x) < 40 else 0), color, 26, .85, flip)


def guild(scene):
    fir(scene, -70, -2, .8)
    tree(scene, 70, -2, .8, seed=6)
    tower(scene, -40, -4, 34, 60, 44, "#5b63ad", ((.45,),), 2)
    tower(scene, 42, -4, 34, 60, 44, "#5b63ad", ((.45,),), 3)
    gable(scene, 0, -2, 70, 44, 30, "#6f78c4", 5)
    door(scene, 0, -2, 22, 34)
    # The guild's banner hangs over the door.
    scene.part(soft([(-13, -74), (13, -74), (13, -45), (0, -36), (-13, -45)], 2), CORAL, 2.5, 1.2, 1.8)
    scene.flat(star(0, -58, 8, 3.8, 5, 1.5), "#ffe9a8")
    scene.rope(path("M -17 -75 H 17"), GOLD, 3.2, 1.6)
    for x in (-24, 24):
        window(scene, x, -18, 9, 17)
    lamp_post(scene, -22, 6, .34)
    lamp_post(scene, 22, 6, .34)


def treasure(scene):
    """The airship in which heroes leave for treasure, at its jetty."""
    scene.part(box(-74, -10, 56, 9, 2), WOOD, 2, 1.2)
    for x in (-67, -46, -25):
        scene.part(box(x - 2.5, -8, 5, 14, 1), darker(WOOD, .15), 1, .6, 1.3)
    with scene.at(-55, -10):
        scene.part(box(-13, -16, 26, 17, 3), "#b9733f", 2.5, 1.2)
        scene.part(path("M -14 -15 C -14 -27 14 -27 14 -15 Z"), "#c98a4c", 2.5, 1.2)
        scene.part(box(-3.5, -18, 7, 8, 1.5), GOLD, 1, .8, 1.3)
        for dx, dy in ((-6, -23), (7, -24), (1, -28)):
            scene.flat(sparkle(dx, dy, 4.5), "#fff3c4")
    with scene.at(20, -36):
        for x in (-26, -9, 9, 26):
            scene.stroke(path("M", x * 1.35, -26, "L", x * .8, 16), width=1.5)
        balloon = path("M -58 -48 C -58 -86 58 -86 58 -48 C 58 -22 22 -12 0 -12 C -22 -12 -58 -22 -58 -48 Z")
        scene.part(balloon, CORAL, 8, 2.4)
        for turn in (-1, 1):
            scene.part(path("M", 10 * turn, -76, "C", 34 * turn, -66, 34 * turn, -28, 10 * turn, -13, "C",
                            20 * turn, -30, 20 * turn, -60, 10 * turn, -76, "Z"), CREAM, 2, 1.2, 1.4, False)
        scene.part(path("M 56 -56 L 80 -68 Q 76 -48 80 -30 L 56 -42 Z"), "#5b63ad", 3, 1.4)
        scene.part(path("M -30 8 C -24 34 26 34 32 8 L 38 4 L 30 12 H -28 L -36 2 Z"), "#a9683f", 4, 1.6)
        scene.part(box(-30, 5, 60, 7, 3), lighter(WOOD, .3), 1.5, 1, 1.8)
        for x in (-14, 2, 18):
            scene.part(circle(x, 19, 3.8), "#ffe08c", 0, 0, 1.5, False)
        scene.glow(2, 14, 40, LIT, .45)


def dormitory(scene):
    tree(scene, 64, -4, 1.05, "#74a86f", 5)
    scene.part(box(22, -82, 11, 26, 2), "#c9765c", 2, 1, 1.8)
    gable(scene, -4, -2, 86, 40, 40, CORAL, 6)
    with scene.at(-4, -46):
        scene.part(soft([(0, -30, 4), (21, 3, 3), (-21, 3, 3)]), lighter(CORAL, .15), 3, 1.6)
        scene.part(soft([(-13, 3), (-13, -4), (0, -19), (13, -4), (13, 3)], 2), WALL, 2, 1, 1.4, False)
        scene.part(heart(0, -4, 5.5), "#f58a9a", 1, .8, 1.3, False)
    door(scene, -4, -2, 18, 28)
    for x in (-32, 24):
        window(scene, x, -14, 14, 20)
        scene.part(box(x - 9, -14, 18, 5, 2), "#c9765c", 1, .8, 1.3)
        for dx in (-6, 0, 6):
            scene.flat(circle(x + dx, -16, 3), ("#f7a6b4", "#fff0e0", GOLD)[dx // 6 + 1])
    fence(scene, -80, -22, 6)
    fence(scene, 18, 50, 6)


def workshops(scene):
    """A workbench below its awning, beside the cauldron that takes things back to dust."""
    tree(scene, -72, -8, .85, "#5f9a78", 2)
    with scene.at(40, -7, .62):
        recycling(scene)
    with scene.at(-16, 2, .86):
        desk(scene)


def cloud_city(scene):
    """Built on a cloud, not on a rock."""
    for x, width, height, roof, color in ((-40, 24, 42, 36, "#8a5aa0"), (38, 24, 36, 34, "#4f8f97"),
                                          (-16, 28, 60, 42, "#5b63ad"), (15, 26, 50, 38, CORAL)):
        tower(scene, x, -4, width, height, roof, color, ((.55,),), int(height))
    scene.stroke(path("M -32 -36 Q -24 -30 -16 -36"), GOLD, 2.2)
    puffs = union(*(ellipse(x, y, rx, ry) for x, y, rx, ry in (
        (-66, 10, 24, 15), (-40, 4, 26, 17), (-8, 6, 30, 19), (28, 4, 28, 18), (62, 10, 26, 15),
        (-30, 20, 34, 15), (14, 22, 38, 16), (44, 18, 28, 13))))
    scene.stroke(puffs, width=2 * scene.line)
    scene.part(puffs, "#fdeef0", 7, 2.4, 0, shade="#c9a6d6")


def trials(scene):
    """A gate of old stone, with a blade for whoever dares."""
    stone = "#b9b4d6"
    fir(scene, -72, -2, .75)
    fir(scene, 72, -3, .9)
    scene.glow(0, -38, 46, "#ffb070", .6)
    for x in (-38, 38):
        scene.part(box(x - 9, -72, 18, 72, 2), stone, 4, 1.6)
        scene.part(box(x - 13, -9, 26, 10, 2), darker(stone, .12), 2, 1.2)
        pennant(scene, x, -84, CORAL, 24, .8, x < 0)
    scene.part(soft([(-58, -88), (58, -88), (51, -70), (-51, -70)], 3), lighter(stone, .12), 4, 1.6)
    scene.flat(star(0, -79, 7, 3.3, 5, 1.4), GOLD)
    scene.part(soft([(-4, -46), (4, -46), (4, -8), (-4, -8)], 1), STEEL, 1.5, 1, 1.7)
    scene.part(box(-2.5, -61, 5, 14, 2), WOOD, 1, .8, 1.5)
    scene.part(box(-12, -50, 24, 5.5, 2.5), GOLD, 1, .8, 1.6)
    scene.part(soft([(-20, 3), (-13, -14), (12, -16), (21, 3)], 5), "#9aa3bf", 4, 1.6)


def wonders(scene):
    """A ring through which one looks into a night with other stars."""
    tree(scene, -68, -3, .85, "#b98ad0", 4)
    tree(scene, 68, -3, .7, "#8f9be0", 7)
    scene.glow(0, -50, 66, "#cdb4ff", .6)
    scene.part(circle(0, -50, 47), "#ecd2b4", 5, 2)
    scene.part(circle(0, -50, 36), "#4a3f93", 0, 0, 2, False)
    scene.flat(circle(3, -54, 17), "#ffe9a8")
    scene.flat(circle(11, -59, 15), "#4a3f93")
    for x, y, size in ((-21, -60, 5), (18, -33, 4.5), (19, -62, 6), (-13, -32, 3.5)):
        scene.flat(sparkle(x, y, size), "#fffaf0")
    for width, y in ((52, -11), (72, -4)):
        scene.part(box(-width / 2, y, width, 8, 2), "#d9bd9c", 2, 1.2)


def isle(name, house, rock=True):
    scene = Sketch(WIDTH, HEIGHT, 2.1, 0)
    scene.ink = "#3a2c63"
    with scene.at(100, LAWN):
        if rock:
            island(scene, 0, 0, 184, 66, sum(map(ord, name)), lawn=.12)
        house(scene)
    scene.save("home/" + name)


def draw():
    for house in (shop, arena, guild, treasure, dormitory, workshops, trials, wonders):
        isle(house.__name__, house)
    isle("cloud_city", cloud_city, rock=False)

    for name, width, seed in (("cloud_1", 420, 4), ("cloud_2", 280, 9)):
        scene = Sketch(width, width * .42)
        cloud(scene, width / 2 - 8, width * .36, width * .8, "#f6c3bd", .9, seed)
        scene.save("home/" + name, zoom=.5)
    scene = Sketch(96, 96, outline=0)
    sky_lantern(scene, 48, 46)
    scene.save("home/lantern")
    scene = Sketch(24, 24, outline=0)
    scene.glow(12, 12, 12, "#ffe9a8", .8)
    scene.flat(sparkle(12, 12, 10), "#fffaf0")
    scene.save("home/spark")


if __name__ == "__main__":
    draw()
