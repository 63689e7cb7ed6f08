"""A Hundred Presents: what friends give each other, and the party hall."""
from icons import *
from badges import write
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


# From which of the five pictures on it lies there, what it is, where, how large, and its colour.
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


def draw():
    presents()
    heaps()


if __name__ == "__main__":
    draw()
