"""Presents to a new term: what they are made of, what becomes of it, and the signs of charm and ties."""
from icons import *
from things import THINGS
from worn import flower_shape

FOLDER = "new_term/"
PAPER, SILK, PETAL, SUGAR, WAX = "#8fc7f0", "#ef7a8d", "#f5a9c8", "#fff0f6", "#f7d98a"


def loop(s, color, x=0, y=0, size=1.0):
    """A tied ribbon."""
    with s.at(x, y, size):
        for flip in (-1, 1):
            s.part(flow([(0, 0), (flip * 16, -16), (flip * 30, -8), (flip * 26, 10), (flip * 10, 8)]), color, 4, 2)
            s.part(soft([(0, 2), (flip * 16, 34), (flip * 6, 32), (0, 12)], 3), darker(color, .1), 3, 1.6)
        s.part(circle(0, 1, 7), lighter(color, .2), 3, 1.6)


def paper(s):
    for turn, color in ((-16, GOLD), (-2, MINT), (13, PAPER)):
        with s.at(48, 52, turn=turn):
            s.part(box(-26, -34, 52, 66, 4), color, 5, 2.2)
    s.stroke("M 44 34 L 62 40 M 40 48 L 58 54", lighter(PAPER, .7), 3)


def ribbon(s):
    s.part(circle(44, 46, 34), SILK, 6, 2.6)
    s.part(circle(44, 46, 13), lighter(WOOD, .35), 3, 2)
    s.stroke(circle(44, 46, 24), darker(SILK, .2), 2.4, .7)
    s.part(path("M 62 70 Q 84 60 88 86 L 78 82 L 72 92 Q 70 76 56 78 Z"), SILK, 4, 2.2)


def flower(s):
    s.part(box(14, 8, 68, 80, 6), "#fff6e3", 5, 2.4)
    s.stroke("M 48 78 Q 50 62 46 48", LEAF, 5)
    s.part(path("M 48 66 Q 62 54 68 62 Q 60 72 48 68 Z"), LEAF, 2, 1.4)
    flower_shape(s, 46, 36, 14, PETAL)


def sugar(s):
    for x, y, color in ((28, 62, CORAL), (66, 64, MINT), (47, 70, GOLD), (38, 42, PETAL), (60, 40, PAPER), (48, 20, SUGAR)):
        s.part(drop(x, y, 16), color, 4, 2)


def wax(s):
    s.part(soft([(16, 44), (60, 28), (84, 44), (82, 68), (40, 86), (14, 68)], 7), WAX, 7, 2.6)
    s.part(soft([(16, 44), (60, 28), (84, 44), (40, 60)], 6), lighter(WAX, .4), 3, 1.8, 2.8, False)
    flower_shape(s, 50, 44, 8, PETAL)


def swan(s):
    s.part(soft([(10, 56), (84, 40), (72, 80), (28, 82)], 4), PAPER, 6, 2.4)
    s.part(soft([(20, 62), (12, 14), (26, 10), (38, 60)], 4), lighter(PAPER, .35), 5, 2.4)
    s.part(soft([(14, 12), (24, 10), (4, 28)], 2), GOLD, 2, 1.6)
    s.part(soft([(36, 64), (70, 16), (90, 42), (66, 70)], 4), lighter(PAPER, .55), 5, 2.2)
    loop(s, SILK, 28, 56, .42)


def sweets(s):
    s.part(soft([(20, 40), (76, 40), (84, 88), (12, 88)], 8), PETAL, 7, 2.6)
    for x, y, color in ((30, 30, GOLD), (48, 24, MINT), (66, 30, CORAL)):
        s.part(drop(x, y, 12), color, 3, 1.8)
    s.part(soft([(14, 34), (26, 42), (36, 34), (48, 42), (60, 34), (70, 42), (82, 34), (78, 52), (18, 52)], 3), lighter(PETAL, .4), 3, 2)
    loop(s, SILK, 48, 62, .6)


def bookmark(s):
    with s.at(48, 48, turn=14):
        s.part(box(-18, -42, 36, 76, 5), "#fff6e3", 6, 2.4)
        flower_shape(s, 0, -12, 10, PETAL)
        s.stroke("M 0 2 V 22", LEAF, 4)
        s.rope("M 0 -36 Q 12 -54 24 -40", SILK, 5, 2)


def blossom(s):
    for i in range(6):
        with s.at(48, 50, turn=i * 60):
            s.part(drop(0, -22, 17), PETAL if i % 2 else SUGAR, 5, 2.2)
    s.part(circle(48, 50, 12), GOLD, 4, 2)


def wreath(s):
    s.stroke(circle(48, 46, 29), INK, 23)
    s.stroke(circle(48, 46, 29), LEAF, 17)
    for i in range(7):
        angle = math.radians(i * 360 / 7 - 90)
        flower_shape(s, 48 + 29 * math.cos(angle), 46 + 29 * math.sin(angle), 7.5, (PETAL, SUGAR, PAPER)[i % 3])
    loop(s, SILK, 48, 76, .6)


def candle(s):
    s.glow(48, 20, 34, "#ffe9a0", .9, behind=True)
    s.part(soft([(26, 40), (70, 40), (74, 84), (22, 84)], 8), WAX, 8, 2.6)
    s.part(ellipse(48, 40, 22, 7), lighter(WAX, .5), 2, 1.8)
    s.part(drop(48, 24, 13), "#ffb347", 3, 1.8)
    for x, y, color in ((34, 62, PETAL), (60, 70, SUGAR), (54, 54, PETAL)):
        flower_shape(s, x, y, 6.5, color)


def cake(s):
    s.part(ellipse(48, 80, 42, 12), STEEL, 4, 2.4)
    s.part(soft([(12, 50), (84, 50), (82, 80), (14, 80)], 8), "#c98a55", 6, 2.6)
    s.part(path("M 10 48 Q 48 30 86 48 V 56 Q 78 68 70 56 Q 62 70 53 57 Q 45 70 36 57 Q 27 70 20 56 Q 14 62 10 56 Z"), SUGAR, 4, 2.2)
    s.part(box(44, 18, 9, 26, 3), WAX, 3, 1.8)
    s.part(drop(48, 12, 8), "#ffb347", 2, 1.4)
    for x in (26, 70):
        flower_shape(s, x, 42, 7, PETAL)


def charm(s):
    s.part(heart(48, 48, 40), "#f0708f", 7, 3)
    s.part(sparkle(48, 46, 20), "#fff0f6", 0, 0, 0, False)


def ties(s):
    for x, color in ((34, GOLD), (62, "#8fc7f0")):
        s.stroke(circle(x, 48, 20), INK, 16)
        s.stroke(circle(x, 48, 20), color, 10)
    s.stroke("M 47.5 33 A 20 20 0 0 1 54 48", GOLD, 10)


def becomes(s):
    s.part(soft([(6, 20), (34, 20), (34, 6), (60, 30), (34, 54), (34, 40), (6, 40)], 4), GOLD, 5, 2.4)


def draw():
    for paint in (paper, ribbon, flower, sugar, wax, swan, sweets, bookmark, blossom, wreath, candle, cake, charm):
        icon(FOLDER + paint.__name__, paint, 96, "windows")
    icon(f"{FOLDER}lantern", lambda s: THINGS["lantern"](s, PAPER), 96, "windows")
    icon(f"{FOLDER}connection", ties, 96, "windows")
    s = Sketch(66, 60, 2.4, 2)
    becomes(s)
    s.save(f"{FOLDER}becomes", "windows")


if __name__ == "__main__":
    draw()
