"""A Hundred Presents: what friends give each other, and the party hall."""
import math

from icons import *
from badges import write
from belongings import sheaf
from things import THINGS

FOLDER = "activities/1232/"

# The presents, from the smallest to the largest, and their colours.
PRESENTS = {"balloon": "#ff6f7f", "cocoa": "#e78aa8", "book": "#5f8fe0", "paired mittens": "#e8574f",
            "bouquet": "#f49ac1", "teddy": "#c98f5a", "music box": "#8a6fd6", "pendant": "#58b8c9"}


def presents():
    for number, (name, color) in enumerate(PRESENTS.items(), 1):
        icon(f"{FOLDER}party/present_{number}", lambda s: THINGS[name](s, color), folder="windows")


# The table of the party: presents gather around a cake as the celebration grows.

CREAMY, ROSE, SKY_BLUE = "#fff1dc", "#f291b2", "#8fb8f0"


def tier(s, y, wide, tall, color):
    """One of the cake's, with icing that runs down."""
    s.part(path("M", -wide / 2, y - tall, "V", y, "Q 0", y + wide * .16, wide / 2, y, "V", y - tall, "Z"), color, 6, 2)
    drops = 5
    step = wide / drops
    icing = ["M", -wide / 2 - 2, y - tall]
    for i in range(drops):
        x = -wide / 2 + i * step
        low = y - tall + (15 if i % 2 else 22) + 6 * (1 - abs(i - 2) / 2)
        icing += ["C", x, low + 8, x + step, low + 8, x + step + (2 if i == drops - 1 else 0), y - tall + 6 if i < drops - 1 else y - tall]
    s.part(path(*icing, "Q 0", y - tall - wide * .15, -wide / 2 - 2, y - tall, "Z"), "#fff8ee", 3, 1.6, 2, False)


def cake(s):
    tier(s, -2, 132, 44, ROSE)
    tier(s, -50, 96, 38, "#f7c873")
    tier(s, -92, 62, 34, "#9fd3c0")
    for x, y, color in ((-44, -26, GOLD), (0, -18, GOLD), (44, -26, GOLD), (-28, -66, CORAL), (28, -66, CORAL)):
        s.part(circle(x, y, 5), color, 1.6, 1, 1.6, False)
    s.glow(4, -194, 44, "#ffe9a0", .9)
    write(s, "5", 0, -130, 56, GOLD, INK, 13)
    s.part(path("M 4 -210 C 14 -198 13 -189 4 -186 C -5 -189 -6 -198 4 -210 Z"), "#ffb13d", 2, 1, 1.8, False)


def table(s):
    s.flat(ellipse(0, 6, 150, 22), INK, .22)
    s.part(path("M -128 -88 L -138 -12 Q -120 8 -100 -2 Q -80 12 -58 2 Q -34 16 -10 4 Q 14 16 38 4 Q 62 14 84 2 Q 104 10 120 -2 Q 132 2 138 -12 L 128 -88 Z"), "#c9447a", 8, 2.4)
    for x in (-92, -46, 0, 46, 92):
        s.stroke(path("M", x, -70, "Q", x * 1.05, -36, x * 1.07, -6), darker("#c9447a", .3), 2.4, .55)
    s.part(ellipse(0, -88, 130, 25), CREAMY, 4, 2)
    s.stroke(ellipse(0, -88, 118, 20), "#e7b9a0", 2, .8)


# The stage (1 to 5) at which it joins the heap, what it is, where, how large, and its colour.
HEAP = ((5, "three gifts", -196, -118, 1.15, "#8a6fd6"), (5, "teddy", 196, -116, 1.25, "#c98f5a"), (4, "gift box", -150, -92, 1.15, "#5fae8a"),
        (4, "gift box", 158, -92, 1.1, "#f0a045"), (3, "balloon", -232, -130, 1.2, "#ff6f7f"), (3, "balloon", 236, -134, 1.2, "#6fb3f0"),
        (2, "gift box", -212, -30, 1.25, "#e8574f"), (2, "music box", 212, -28, 1.15, "#8a6fd6"),
        (3, "gift box", -140, -14, 1.0, "#5f8fe0"), (4, "teddy", -262, -8, .95, "#d9a06a"), (4, "gift box", 264, -8, .9, "#ef7aa8"),
        (1, "gift box", 146, -10, .95, "#58b8c9"), (5, "bouquet", -88, 8, .85, "#f49ac1"), (5, "parcel", 92, 12, .8, "#d99a5a"))


def heaps():
    for growth in range(1, 6):
        s = Sketch(600, 370, 2.4, 2)

        def lay(is_in_front):
            for first, name, x, y, size, color in HEAP:
                if first <= growth and (y > -20) == is_in_front:
                    with s.at(x, y, size), s.at(-48, -48):
                        THINGS[name](s, color)

        with s.at(300, 312):
            lay(False)
            table(s)
            with s.at(0, -88):
                cake(s)
            lay(True)
        s.save(f"{FOLDER}party/heap_{growth}", "windows")


# The board game: a path around the lawn, whose fields show what waits there.

FIELDS = {1: ("#f5b94a", "pennant"), 2: ("#e58273", "cocoa"), 3: ("#8a6fd6", "gift box"), 4: ("#5f8fe0", "ticket"), 5: ("#7fb88a", "puddle")}


def sign(s, name, color):
    if name == "pennant":
        s.part(box(-3, -34, 6, 44, 3), "#8a5a3a", 2, 1.4)
        s.part(path("M 3 -34 L 32 -24 L 3 -13 Z"), "#c9447a", 3, 1.6)
    elif name == "ticket":
        with s.at(-23, -34, .48):
            ticket(s, "#f5c75f")
    elif name == "puddle":
        s.part(ellipse(0, 0, 27, 10), "#8fc4ee", 3, 1.6)
        s.gleam(-8, -3, 8, 2.4, 0)
    else:
        with s.at(-21, -38, .44):
            THINGS[name](s, color)


def fields():
    for kind, (color, name) in FIELDS.items():
        s = Sketch(116, 96, 2.4, 2)
        with s.at(58, 56):
            s.flat(ellipse(0, 9, 54, 29), INK, .25)
            s.part(ellipse(0, 6, 52, 28), darker(color, .35), 0, 0)
            s.part(ellipse(0, 0, 52, 28), color, 4, 2)
            s.stroke(ellipse(0, 0, 43, 21.5), lighter(color, .55), 2, .9)
            sign(s, name, "#f2a23c" if name == "gift box" else "#fff1dc")
        s.save(f"{FOLDER}board/cell_{kind}", "windows")


def lawn():
    s = Sketch(1240, 520, 2.4, 2)
    s.flat(ellipse(620, 268, 606, 246), INK, .18)
    s.flat(ellipse(620, 260, 604, 244), "#f3dfb0")
    s.flat(ellipse(620, 260, 604, 244), "#d9b678", .25)
    s.flat(ellipse(620, 258, 492, 148), "#7fbf74")
    s.flat(ellipse(620, 250, 484, 141), "#97d083")
    s.stroke(ellipse(620, 258, 492, 148), "#5f9a5a", 3, .7)
    for x, y, color in ((270, 250, "#ff8fa8"), (318, 300, "#ffe27a"), (360, 190, "#fff8ee"), (930, 330, "#ffe27a"), (1000, 215, "#ff8fa8"),
                        (470, 345, "#fff8ee"), (800, 168, "#fff8ee"), (560, 150, "#ff8fa8"), (720, 368, "#ff8fa8")):
        for turn in range(5):
            angle = turn * 1.2566
            s.flat(circle(x + 6 * math.cos(angle), y + 4.4 * math.sin(angle), 4), color)
        s.flat(circle(x, y, 3), "#f0a83c")
    s.save(f"{FOLDER}board/lawn", "windows")


PIPS = {1: "e", 2: "ai", 3: "aei", 4: "acgi", 5: "acegi", 6: "acdfgi"}  # of a grid from a to i


def dice():
    for face, spots in PIPS.items():
        s = Sketch(124, 124, 3, 2.4)
        s.flat(ellipse(62, 112, 46, 9), INK, .25)
        s.part(box(12, 8, 100, 100, 22), "#fffaf0", 7, 3)
        for spot in spots:
            row, column = divmod("abcdefghi".index(spot), 3)
            s.flat(circle(62 + 27 * (column - 1), 58 + 27 * (row - 1), 11 if face == 1 else 8.6), "#c9447a" if face == 1 else INK)
        s.save(f"{FOLDER}board/dice_{face}", "windows")


# The wishing hen, her eggs, and what she is given.

EGGS = {1: "#f5c75f", 2: "#a98ae0", 3: "#7db6f0"}


def egg(s, color, mark=None):
    s.part(path("M 0 -38 C 20 -38 30 -8 30 8 C 30 28 17 38 0 38 C -17 38 -30 28 -30 8 C -30 -8 -20 -38 0 -38 Z"), color, 6, 2.6)
    if mark:
        s.part(star(0, 4, 13, round=3), mark, 2, 1.4, 2, False)
    s.gleam(-10, -14, 6, 3, -60)


def eggs():
    for number, color in EGGS.items():
        s = Sketch(86, 86, 3, 2.4)
        with s.at(43, 43):
            egg(s, color, lighter(color, .6))
        s.save(f"{FOLDER}gacha/egg_{number}", "windows")


def corn(s):
    s.part(path("M 48 8 C 66 14 70 44 60 74 Q 48 84 36 74 C 26 44 30 14 48 8 Z"), GOLD, 5, 2.6)
    for row in range(5):
        for x in (-11, 0, 11):
            s.flat(ellipse(48 + x * (1 - abs(row - 2.4) * .08), 24 + row * 11, 4.6, 4.2), "#ffe49a")
    for side in (-1, 1):
        s.part(path("M 48 90 C", 48 + side * 30, 84, 48 + side * 30, 58, 48 + side * 22, 40, "C", 48 + side * 16, 62, 48 + side * 6, 70, "48 90 Z"),
               "#7fb86a", 4, 2.2)


def hen():
    s = Sketch(380, 420, 3.4, 3)
    with s.at(190, 0):
        s.flat(ellipse(0, 392, 164, 18), INK, .25)
        # Tail, comb, body and wing
        for turn, color in ((-20, "#c9447a"), (0, "#e0568c"), (20, "#f291b2")):
            with s.at(-96, 220, 1, turn - 38):
                s.part(path("M 0 20 C -30 -10 -30 -70 0 -96 C 30 -70 30 -10 0 20 Z"), color, 6, 3)
        for x, y, size in ((50, 54, 15), (72, 42, 18), (96, 52, 15)):
            s.part(circle(x, y, size), "#e8574f", 5, 2.6)
        s.part(path("M -128 244 C -130 170 -60 176 -10 150 C 20 130 14 80 40 62 C 78 38 122 66 118 112 C 116 150 128 180 128 232 C 128 318 66 352 0 352 "
                    "C -74 352 -126 316 -128 244 Z"), "#fff4e2", 16, 3.4)
        s.part(path("M -78 232 C -50 198 22 206 44 240 C 34 290 -44 302 -78 232 Z"), "#f7dcb8", 8, 3)
        for x, y in ((-40, 238), (-14, 246), (12, 244)):
            s.stroke(path("M", x, y, "q 8 14 20 10"), "#d9a97a", 3, .9)
        # Beak and face
        s.part(path("M 112 96 L 152 110 L 112 124 Z"), "#f5b94a", 4, 2.8)
        s.part(path("M 112 126 C 122 130 124 150 114 156 C 104 150 104 132 112 126 Z"), "#e8574f", 3, 2.2)
        s.flat(ellipse(88, 98, 7, 9), INK)
        s.flat(circle(90.5, 94.5, 2.6), "#ffffff")
        s.flat(ellipse(72, 118, 11, 7), "#f9b0b8", .8)
        # The nest, and what lies in it already
        for x, color, turn in ((-84, EGGS[2], -14), (84, EGGS[3], 14), (0, EGGS[1], 4)):
            with s.at(x, 336, .82, turn):
                egg(s, color, lighter(color, .6))
        s.part(path("M -168 336 Q -150 404 0 404 Q 150 404 168 336 Q 120 366 0 366 Q -120 366 -168 336 Z"), "#d9a85a", 10, 3.2)
        for x in range(-130, 131, 26):
            s.stroke(path("M", x - 12, 368 - abs(x) * .13, "q 14 8 26", 18 - abs(x) * .03), "#b07f3a", 3, .8)
            s.stroke(path("M", x + 12, 366 - abs(x) * .13, "q -10 14 -24 20"), "#f3d291", 3, .8)
    s.save(f"{FOLDER}gacha/hen", "windows")


def chosen():
    s = Sketch(112, 112, 3, 2.4)
    s.stroke(box(8, 8, 96, 96, 20), "#e0568c", 7)
    s.stroke(box(8, 8, 96, 96, 20), "#ffd1e0", 2.4)
    with s.at(88, 88):
        s.part(circle(0, 0, 15), "#5fae6a", 3, 2)
        s.stroke(path("M -7 0 L -2 6 L 8 -6"), "#ffffff", 4.4)
    s.save(f"{FOLDER}gacha/select", "windows")


def draw():
    presents()
    heaps()
    fields()
    lawn()
    dice()
    eggs()
    icon(f"{FOLDER}gacha/coin", corn, folder="windows")
    icon(f"{FOLDER}gacha/straw", lambda s: sheaf(s, False), folder="windows")
    hen()
    chosen()


if __name__ == "__main__":
    draw()
