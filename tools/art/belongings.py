"""What fills a bag and isn't worn by heroes: drinks, dusts, papers, presents, and what pets wear.

Each thing has a picture of its own, since it is told from others at 60 pixels. PICTURES names them.
"""
from icons import *
from items import GRADES, armour, fish, rune
from things import bow_small, middle, note, star_seal

EMBER, STORM, TIDE = "#f0643c", "#8f6ae0", "#4fa4ea"
TIN = "#8fb8d8"


def inside(s, paint, x=48, y=48, size=.4, turn=0):
    """A drawing of 96 units, made small around a point, with a finer pen."""
    line, s.line = s.line, s.line * min(1, .5 + size)
    with s.at(x - 48, y - 48, size, turn, (48, 48)):
        paint(s)
    s.line = line


def moon(s, color="#fff3c0"):
    s.part("M 58 10 A 40 40 0 1 0 88 66 A 36 36 0 0 1 58 10 Z", color, 4, 2)


def little_sun(s, x, y, size, color="#ffd23f"):
    s.part(star(x, y, size, size * .7, 11, 1), "#ff9f38", 2, 1.2, 2.4)
    s.part(circle(x, y, size * .56), color, 2, 1, 2.2, False)


def steam(s, *places):
    for x, y in places:
        s.stroke(path("M", x, y, "q -8 -8 0 -16"), "#d9c9e0", 4.5)


# Drinks

def cocoa(s):
    steam(s, (30, 20), (50, 16))
    s.rope(path("M 74 44 C 98 40 96 74 68 72"), CORAL, 9)
    s.part(path("M 8 36 H 78 C 78 72 68 90 43 90 C 18 90 8 72 8 36 Z"), CORAL, 7, 2.8)
    s.part(ellipse(43, 36, 35, 11), "#fff0dc", 2, 1.4, 3)
    s.flat(ellipse(43, 37, 28, 7), "#7a4630")
    for x, y in ((34, 33), (52, 35)):
        s.part(box(x - 8, y - 8, 16, 13, 5), "#fffaf5", 2, 1, 2.4)
    s.part(heart(43, 66, 12), "#fff0dc", 1.6, 1, 2.4, False)


def spiced_cocoa(s):
    for x, turn in ((60, 20), (69, 32)):
        with s.at(x, 24, turn=turn):
            s.part(box(-5, -30, 10, 44, 4), "#b5683a", 3, 1.6)
            s.stroke(path("M 0 -27 V 10"), "#7a4030", 2.4)
    s.rope(path("M 66 50 C 90 46 88 80 64 78"), "#4f86d0", 8)
    s.part(soft([(14, 36), (70, 36), (66, 93, 12), (18, 93, 12)], 5), "#5f9fe0", 7, 2.8)
    s.part(" ".join((ellipse(42, 36, 33, 9), ellipse(40, 27, 24, 10), ellipse(37, 17, 13, 8))), "#fff6ea", 0, 0)
    s.flat(" ".join((ellipse(42, 35, 31.4, 7.4), ellipse(40, 27, 22.4, 8.4), ellipse(37, 17, 11.4, 6.4))), "#fff6ea")
    for x, y in ((26, 33), (36, 24), (50, 32), (42, 14)):
        s.flat(circle(x, y, 2.4), "#c9713f")
    s.part(star(42, 67, 15, 6, 8, 1), "#c9713f", 1.6, 1, 2.4, False)


def lantern_tea(s):
    color = "#5fb08a"
    s.rope(path("M 24 34 C 22 0 74 0 72 34"), darker(color, .1), 6)
    s.part(path("M 22 66 L 0 38 L 12 32 L 34 50 Z"), color, 4, 2)
    s.part(path("M 18 56 C 16 28 80 28 78 56 C 88 80 70 91 48 91 C 26 91 8 80 18 56 Z"), color, 8, 2.8)
    s.part(path("M 28 38 Q 48 24 68 38 Q 48 48 28 38 Z"), lighter(color, .35), 3, 1.8)
    s.part(circle(48, 26, 6), GOLD, 2, 1.2)
    s.glow(48, 67, 26, "#ffe27a", .9)
    inside(s, lambda s: lantern_sign(s), 50, 70, 1)


def starlight_tea(s):
    color = "#4b4aa0"
    s.part(star(47, 17, 15, round=3), "#ffe27a", 3, 1.6)
    for x, y, size in ((20, 20, 8), (74, 14, 9)):
        s.part(sparkle(x, y, size), "#fff6d0", 0, 0, 1.4)
    s.part(ellipse(46, 84, 43, 10), lighter(color, .5), 4, 2)
    s.rope(path("M 74 50 C 96 48 92 74 66 72"), color, 7)
    s.part(path("M 8 42 H 82 C 82 72 68 84 45 84 C 22 84 8 72 8 42 Z"), color, 7, 2.8)
    s.part(ellipse(45, 42, 37, 9), lighter(color, .55), 2, 1.4)
    s.flat(ellipse(45, 43, 29, 5.6), "#f5b94a")
    for x, y, size in ((26, 61, 6), (46, 70, 8), (62, 58, 5)):
        s.flat(sparkle(x, y, size), "#fff3c0")


def finest_tea(s):
    """A caddy that nobody but the headmistress opens."""
    s.part(box(14, 26, 68, 66, 7), "#c9476a", 8, 2.8)
    s.part(box(10, 16, 76, 17, 6), GOLD, 4, 2.2)
    s.part(box(36, 4, 24, 13, 5), GOLD, 2, 1.4)
    s.part(ellipse(48, 63, 25, 21), "#fff0cf", 2, 1.2, 2.8, False)
    inside(s, crown, 48, 62, .38)


def sip_of_sunlight(s):
    s.glow(48, 34, 44, "#ffe27a", .9, behind=True)
    little_sun(s, 48, 32, 26)
    s.part(soft([(18, 36), (78, 36), (69, 91, 9), (27, 91, 9)], 4), "#e6f4fb", 5, 2.6)
    s.flat(soft([(23, 46), (73, 46), (66, 87, 7), (30, 87, 7)], 2), "#ffb53a")
    s.flat(path("M 23 46 Q 36 40 48 46 T 73 46 L 72 53 H 24 Z"), "#ffe27a")
    for at in ((38, 66, 4), (56, 74, 3), (54, 60, 2.6)):
        s.flat(circle(*at), "#fff0b0")
    s.stroke("M 28 52 L 32 80", WHITE, 4, .8)


def bottled_sunlight(s):
    s.glow(48, 58, 52, "#ffd75e", .8, behind=True)
    s.part(path("M 39 18 V 28 C 10 34 4 62 14 78 Q 22 92 48 92 Q 74 92 82 78 C 92 62 86 34 57 28 V 18 Z"), "#e9f5fb", 5, 2.8)
    s.flat(circle(48, 60, 29), "#fff0b8")
    little_sun(s, 48, 60, 27)
    s.part(box(33, 16, 30, 9, 4), "#e9f5fb", 2, 1.4)
    s.part(soft([(38, 1), (58, 1), (56, 17), (40, 17)], 3), WOOD, 3, 1.6)
    s.gleam(22, 50, 10, 4, -64)


def bright_idea(s):
    s.glow(48, 40, 52, "#ffe27a", .9, behind=True)
    s.part(path("M 48 2 C 84 2 92 40 72 58 Q 64 66 64 72 H 32 Q 32 66 24 58 C 4 40 12 2 48 2 Z"), "#ffe58a", 7, 2.8)
    s.stroke("M 40 70 L 36 42 L 48 50 L 60 42 L 56 70", "#e0803a", 4)
    s.part(box(31, 70, 34, 16, 5), "#a9b4d0", 3, 1.8)
    s.stroke("M 33 78 H 63", width=2.6)
    s.part(path("M 38 86 H 58 Q 56 95 48 95 Q 40 95 38 86 Z"), "#5a5478", 2, 1)
    s.gleam(30, 26, 10, 5, -50)


def essence(s, color, sign):
    """A cut flask; what it was drawn from shows through the glass."""
    s.part(soft([(48, -4), (62, 10), (48, 24), (34, 10)], 3), lighter(color, .35), 3, 1.8)
    s.part(box(35, 20, 26, 9, 4), GOLD, 2, 1.4)
    s.part(soft([(38, 28), (58, 28), (86, 56), (74, 92), (22, 92), (10, 56)], 7), color, 8, 2.8)
    s.flat(soft([(40, 32), (48, 32), (34, 60), (18, 56)], 2), lighter(color, .6), .55)
    inside(s, sign, 48, 65, .46)


# The workshops

def spark_jar(s):
    s.part(path("M 28 22 H 68 C 88 34 88 52 84 74 Q 82 92 66 92 H 30 Q 14 92 12 74 C 8 52 8 34 28 22 Z"), "#6f62c8", 7, 2.8)
    s.glow(48, 58, 36, "#fff0a0", .8)
    inside(s, bolt, 49, 58, .6, 6)
    for x, y, size in ((24, 48, 8), (72, 44, 7), (70, 78, 8), (26, 78, 6)):
        s.flat(sparkle(x, y, size), "#fff6c0")
    s.part(box(22, 6, 52, 19, 6), "#cf8f5c", 4, 2)
    s.gleam(20, 58, 10, 3.4, -84, .7)


def heap(s, color, x=48, y=90, size=1.0):
    """A pile of dust that glitters."""
    with s.at(x, y, size):
        s.part(path("M -44 0 C -36 -12 -24 -14 -16 -30 C -8 -44 8 -44 16 -30 C 24 -14 36 -12 44 0 Q 0 6 -44 0 Z"), color, 6, 2.4)
        for at, glitter in (((-14, -14), 8), ((6, -27), 9), ((20, -9), 7), ((-29, -5), 4.4)):
            s.flat(sparkle(*at, glitter), "#fffbe8")


def pouch_of_dust(s):
    inside(s, lambda s: dust(s, "#b78af0"), 40, 42, .92)
    heap(s, "#e0c4ff", 70, 92, .55)


def liquid_flask(s):
    s.part(path("M 36 16 V 38 L 8 80 Q 4 92 18 92 H 78 Q 92 92 88 80 L 60 38 V 16 Z"), "#e3f4f0", 4, 2.8)
    s.part(path("M 25 60 Q 36 54 48 60 T 71 60 L 84 82 Q 86 88 78 88 H 18 Q 10 88 12 82 Z"), "#6fd06a", 5, 0, 0, False)
    for at in ((32, 76, 5), (54, 70, 4), (66, 80, 3), (46, 82, 2.6)):
        s.flat(circle(*at), "#d0f8b8")
    s.part(box(29, 8, 38, 10, 5), "#e3f4f0", 2, 1.4)
    for at in ((44, 0, 5), (56, -2, 3)):
        s.part(circle(*at), "#b8f0a0", 1, .8, 2.2)


def glue(s):
    s.part(path("M 22 40 Q 22 34 30 34 H 66 Q 74 34 74 40 V 84 Q 74 93 64 93 H 32 Q 22 93 22 84 Z"), "#fffaf0", 8, 2.8)
    s.part(soft([(42, 0), (54, 0), (64, 25), (32, 25)], 4), "#f0803a", 4, 2.2)
    s.part(box(27, 23, 42, 12, 5), "#f0803a", 3, 1.8)
    s.part(box(23, 50, 50, 28, 2), "#4f8fd8", 0, 0, 2.8, False)
    s.stroke("M 33 64 Q 40 52 48 64 T 63 64", "#fffaf0", 6)
    s.part(path("M 86 60 C 90 70 96 76 96 84 C 96 91 91 94 86 94 C 81 94 76 91 76 84 C 76 76 82 70 86 60 Z"), "#fffaf0", 3, 1.6)


def cement(s):
    s.part(path("M 8 30 Q 40 24 72 30 L 69 56 L 74 88 Q 40 97 6 88 L 11 56 Z"), "#c9bba8", 8, 2.8)
    s.part(path("M 12 32 L 4 14 Q 22 20 40 14 Q 58 20 76 14 L 68 32 Q 40 38 12 32 Z"), "#e6dac6", 4, 2)
    s.stroke("M 11 30 Q 40 37 69 30", "#8a6a58", 3.4)
    for x, y in ((17, 46), (40, 46), (28, 63)):
        s.part(box(x, y, 22, 15, 3), "#dd7355", 2, 1, 2.6, False)
    with s.at(76, 56, turn=8):
        s.rope("M 0 -6 V -32", WOOD, 9)
        s.part(soft([(-17, -2), (17, -2), (0, 42)], 4), SILVER, 5, 2.2)


def living_ink(s):
    """It has seen a card, and wants to be on it."""
    s.part(drop(48, 24, 27), "#4656b0", 5, 2.4)
    for x in (38, 57):
        s.flat(ellipse(x, 29, 6, 7), WHITE)
        s.flat(circle(x + 1.6, 30, 3.2), INK)
    s.part(soft([(16, 50), (80, 50), (88, 93), (8, 93)], 9), "#8fb4ee", 7, 2.8)
    s.flat(soft([(16, 68), (80, 68), (84, 89), (12, 89)], 7), "#4656b0", .9)
    s.part(box(28, 42, 40, 13, 5), GOLD, 3, 1.8)
    s.part(star(48, 77, 11, round=2), "#ffe9a8", 1.6, 1, 2.4, False)


def megaphone(s):
    with s.at(-8, 2, .92, -12, (48, 48)):
        horn(s)
    for radius in (10, 20):
        s.stroke(path("M", 84 + radius * .3, 34 - radius, "Q", 88 + radius * .9, 34, 84 + radius * .3, 34 + radius), INK, 8)
        s.stroke(path("M", 84 + radius * .3, 34 - radius, "Q", 88 + radius * .9, 34, 84 + radius * .3, 34 + radius), GOLD, 3.6)


def room_key(s, color):
    """Its bow is the house that it opens."""
    with s.at(-2, 2, .94, 38, (48, 48)):
        s.part(" ".join((box(42, 40, 12, 62, 4), box(52, 74, 17, 9, 3), box(52, 89, 13, 9, 3))), GOLD, 4, 2)
        s.part(soft([(48, -10, 4), (80, 18, 5), (72, 22), (72, 46), (24, 46), (24, 22), (16, 18, 5)], 4), color, 6, 2.8)
        s.part(heart(48, 25, 10), "#fff6d8", 1.6, 1, 2.4, False)


# Dusts, stones and stars

def glimmer_dust(s):
    heap(s, "#86cc7a", 48, 76, 1.08)


def shimmer_dust(s):
    heap(s, "#74b2f0", 48, 58, .98)
    s.part(path("M 4 54 H 92 C 88 80 74 92 48 92 C 22 92 8 80 4 54 Z"), "#f0dcc0", 7, 2.8)
    s.stroke("M 16 66 Q 48 76 80 66", "#5f9fe0", 4)


def pinch_of_stardust(s):
    heap(s, "#f5c83c", 48, 78, 1.04)
    s.part(star(48, 28, 24, round=4), "#ffe27a", 4, 2.2)
    for x, y, size in ((16, 40, 9), (80, 44, 8)):
        s.part(sparkle(x, y, size), "#fff6d0", 0, 0, 1.4)


def star_dust(s):
    s.part(path("M 28 22 H 68 C 88 34 88 52 84 74 Q 82 92 66 92 H 30 Q 14 92 12 74 C 8 52 8 34 28 22 Z"), "#e6f0fb", 5, 2.8)
    s.part(path("M 12 60 Q 30 46 48 56 Q 66 64 84 50 Q 88 92 66 89 H 30 Q 12 90 12 60 Z"), "#a37af0", 4, 0, 0, False)
    s.part(star(48, 62, 19, round=3), "#ffe27a", 3, 1.6, 2.8, False)
    for x, y, size in ((24, 74, 7), (74, 68, 7), (66, 82, 5)):
        s.flat(sparkle(x, y, size), "#fffbe8")
    s.part(box(24, 4, 48, 21, 6), WOOD, 4, 2)


def element_dust(s):
    for color, x, y in ((STORM, 48, 66), (EMBER, 27, 90), (TIDE, 69, 90)):
        heap(s, color, x, y, .62)


def element_crystal(s):
    shard(s, EMBER, -23, 12, .76, -24)
    shard(s, TIDE, 23, 12, .76, 24)
    shard(s, STORM, 0, -2, .94)


def rune_dust(s):
    heap(s, "#a79fd0", 40, 90, .9)
    inside(s, lambda s: rune(s, "#7fe0a0"), 66, 42, .58, 16)


def rune_stone(s, color, mark):
    s.part(soft([(48, 2), (84, 24), (84, 70), (48, 94), (12, 70), (12, 24)], 11), color, 8, 2.8)
    s.flat(soft([(48, 10), (76, 28), (48, 40), (20, 28)], 4), lighter(color, .5), .55)
    s.stroke(mark, darker(color, .55), 13)
    s.stroke(mark, "#fffbe0", 7)


def wishing_star(s):
    for x0, y0, x1, y1, color in ((6, 82, 42, 52, "#ff9aa8"), (20, 92, 54, 62, "#ffd75e"), (4, 60, 34, 40, "#8fd0ff")):
        s.rope(path("M", x0, y0, "L", x1, y1), color, 9)
    s.glow(58, 38, 44, "#fff0a0", .9)
    s.part(star(59, 37, 37, 19, round=6), "#ffd23f", 6, 3)
    s.gleam(48, 26, 7, 3.6, -45)


def any_shard(s, color):
    """Broken from the sign that all heroes wear."""
    s.part(soft([(48, 0, 4), (62, 30), (94, 36, 5), (70, 56), (56, 50), (46, 70), (36, 62), (18, 92, 5), (22, 60), (2, 36, 5), (34, 30)], 4), color, 0, 0)
    for points, tint, share in (([(48, 2), (34, 30), (48, 40)], WHITE, .75), ([(48, 2), (62, 30), (48, 40)], WHITE, .35),
                                ([(3, 37), (34, 30), (48, 40), (22, 60)], WHITE, .5), ([(92, 37), (62, 30), (48, 40), (70, 55)], INK, .12),
                                ([(22, 60), (48, 40), (37, 62), (19, 90)], INK, .2)):
        s.flat(path("M", *points[0], *(word for point in points[1:] for word in ("L", *point)), "Z"), mix(color, tint, share))
    s.stroke(soft([(48, 0, 4), (62, 30), (94, 36, 5), (70, 56), (56, 50), (46, 70), (36, 62), (18, 92, 5), (22, 60), (2, 36, 5), (34, 30)], 4))
    s.flat(sparkle(76, 76, 13), lighter(color, .5))
    s.flat(sparkle(60, 88, 7), lighter(color, .5))


# Of the elements: a core in the middle, three small pieces around it

def flame_sign(s):
    s.part(path("M 50 2 C 56 24 84 34 84 60 C 84 82 68 94 48 94 C 28 94 12 80 12 59 C 12 44 22 37 26 22 C 36 27 40 34 40 42 C 48 34 51 20 50 2 Z"), "#ffe27a", 3, 1.6)
    s.flat(path("M 48 48 C 54 60 66 64 64 76 C 60 90 36 90 33 76 C 32 64 44 60 48 48 Z"), "#fffbe0")


def bolt_sign(s):
    bolt(s, "#ffe27a")


def wave_sign(s):
    s.part(path("M 4 66 C 12 20 60 6 84 34 C 70 30 60 40 66 52 C 72 62 84 60 92 54 C 88 84 60 92 40 88 C 20 86 8 80 4 66 Z"), "#e0f6ff", 3, 1.6)


def core(s, color, sign, own=False):
    s.glow(48, 48, 52, color, .8, behind=True)
    if own:
        for flip in (False, True):
            with s.at(48, 48, flip=flip):
                s.part(path("M 22 10 C 30 -26 46 -40 48 -34 C 50 -6 44 20 24 30 Z"), GOLD, 3, 1.8)
    s.part(circle(48, 48, 35 if own else 41), GOLD if own else "#a9b4d0", 5, 2.6)
    s.part(circle(48, 48, 26 if own else 31), color, 6, 0, 2.8, False)
    s.gleam(34, 30, 8, 4)
    inside(s, sign, 48, 50, .36 if own else .42)


def band(s, color, sign):
    for tint, width, shift in ((INK, 18, 0), (darker(color, .25), 12, 0), (lighter(color, .12), 8, -1)):
        s.add(f'<circle cx="{48 + shift}" cy="{61 + shift}" r="29" fill="none" stroke="{tint}" stroke-width="{width}"/>')
    s.edge('<circle cx="48" cy="61" r="29" fill="none"', 18)
    s.part(circle(48, 26, 23), GOLD, 4, 2.2)
    s.part(circle(48, 26, 15), color, 3, 0, 2.6, False)
    inside(s, sign, 48, 26, .24)


def seal(s, color, sign):
    s.part(soft([(18, 58), (44, 58), (40, 97), (28, 86), (12, 93)], 3), darker(color, .14), 3, 1.8)
    s.part(soft([(52, 58), (78, 58), (84, 93), (68, 86), (56, 97)], 3), darker(color, .14), 3, 1.8)
    s.part(star(48, 40, 42, 36, 11, 7), color, 6, 3)
    inside(s, sign, 48, 40, .42)


def spark(s, color, own=False):
    s.glow(48, 48, 54, color, .9, behind=True)
    if own:
        with s.at(turn=45, about=(48, 48)):
            s.part(star(48, 48, 40, 20, 4, 4), GOLD, 4, 2)
    s.part(star(48, 48, 48, 16, 4, 4), color, 5, 2.8)
    s.part(star(48, 48, 22, 8, 4, 2), "#fffbe8", 0, 0, 0, False)


# Papers

def broom(s):
    s.rope("M 74 2 L 46 48", WOOD, 8)
    s.part(soft([(38, 40), (60, 54), (44, 92), (8, 70)], 5), "#f5c95a", 5, 2.4)
    s.stroke("M 40 56 L 22 76 M 48 60 L 36 84", "#b5793f", 3.4)
    s.part(soft([(38, 36), (62, 51), (57, 60), (32, 45)], 3), RED, 2, 1.4)


def sweep_ticket(s, color):
    ticket(s, color, lambda s: s.stroke("M 18 36 H 44 M 14 60 H 34", lighter(color, .6), 4), 4, 4, .94)
    inside(s, broom, 38, 42, .8)


def cloud(s):
    s.part(path("M 20 78 C 0 78 0 50 18 48 C 18 20 54 14 62 38 C 84 30 96 46 88 58 C 98 72 86 78 78 78 Z"), WHITE, 4, 2)


def two_tickets(s, mark):
    ticket(s, "#f5b94a", None, 2, -12, .86, 8)
    ticket(s, VIOLET, mark, -2, 14, .92, -14)


def percent(s, color=CREAM):
    for pen, width in ((INK, 13), (color, 7)):
        s.stroke("M 30 70 L 66 26", pen, width)
        for x, y in ((30, 32), (66, 64)):
            s.stroke(circle(x, y, 9), pen, width * .8)


def discount_card(s, color, edge=CREAM):
    with middle(s, 0, 0, 1, -10):
        s.part(box(-42, -29, 84, 58, 9), color, 7, 2.8)
        s.stroke(box(-34, -21, 68, 42, 5), edge, 2.6, .8)
    inside(s, percent, 48, 48, .72)


def faded_ticket(s):
    with middle(s, 0, 0, 1, -14):
        s.part(soft([(-42, -24), (26, -24), (34, -14, 1), (26, -4, 1), (36, 8, 1), (28, 24), (-42, 24)], 4), "#cfc4b8", 5, 2.4)
        s.stroke("M -32 -10 H 8 M -32 2 H 0", "#a89a94", 4, .8)
        s.part(star(-24, 12, 6), "#b8aca4", 0, 0, 0, False)


def form(s, color, sign):
    """To be filled in, and stamped by the school."""
    s.part(box(14, 10, 68, 82, 7), "#fffaf0", 6, 2.6)
    s.part(path("M 14 34 V 17 Q 14 10 21 10 H 75 Q 82 10 82 17 V 34 Z"), color, 3, 1.8, 3, False)
    s.part(box(32, 2, 32, 15, 6), GOLD, 3, 1.6)
    for y, end in ((46, 70), (58, 46), (70, 42)):
        s.stroke(path("M 24", y, "H", end), "#b8a9c0", 4)
    s.part(circle(66, 72, 21), color, 4, 2)
    inside(s, sign, 66, 72, .28)


def pattern(s, color):
    """A cut-out sheet: what is sewn or forged along its white lines."""
    s.part(soft([(8, 12), (88, 12), (88, 66, 3), (66, 88, 3), (8, 88)], 5), color, 6, 2.8)
    s.part(soft([(88, 66), (66, 88), (66, 66)], 2), lighter(color, .55), 2, 1.2, 2.8)
    for x in (26, 44, 62, 80):
        s.flat(path("M", x - .7, 14, "h 1.4 V 62 h -1.4 Z"), WHITE, .28)
    for y in (30, 48, 66):
        s.flat(path("M 10", y - .7, "V", y + .7, "H 64 V", y - .7, "Z"), WHITE, .28)
    s.stroke("M 44 22 Q 56 28 68 28 C 68 52 60 64 44 74 C 28 64 20 52 20 28 Q 32 28 44 22 Z", "#fffbe8", 4.6)
    s.stroke("M 44 34 V 62 M 31 44 H 57", "#fffbe8", 3.6)


def page(s, color, sign):
    """A leaf torn from a book, with its picture."""
    with middle(s, 0, 0, 1, 7):
        s.part(soft([(-30, -42), (32, -42), (32, 42), (-30, 42), (-24, 30, 1), (-33, 20, 1), (-25, 8, 1), (-33, -4, 1), (-25, -16, 1), (-33, -28, 1)], 3), "#fff3d6", 5, 2.6)
        s.part(box(-18, -33, 42, 38, 4), lighter(color, .35), 2, 0, 2.4, False)
        for y, end in ((15, 24), (24, 24), (33, 8)):
            s.stroke(path("M -18", y, "H", end), "#b89f90", 3.6)
    inside(s, sign, 53, 35, .34, 7)


def volume(s, color, sign):
    with s.at(turn=-8, about=(48, 48)):
        s.part(box(16, 12, 70, 78, 8), darker(color, .2), 5, 2)
        s.part(box(20, 76, 64, 12, 3), "#fff3da", 2, 0, 2.8, False)
        s.part(box(10, 4, 70, 76, 8), color, 6, 2.6)
        s.part(box(10, 4, 12, 76, 4), darker(color, .2), 2, 1.2, 2.8, False)
        for y in (10, 70):
            s.flat(box(26, y, 48, 3.4, 1.6), GOLD)
        inside(s, sign, 51, 42, .5)


def skill_notes(s, sign):
    """Loose leaves, tied up by somebody who wanted to keep them, with the sign of their skill."""
    for turn, tint in ((9, "#e6d4b0"), (-4, "#fff3da")):
        with middle(s, 0, 0, 1, turn):
            s.part(box(-31, -41, 62, 82, 4), tint, 4, 2.2)
    with middle(s, 0, 0, 1, -4):
        s.part(box(-33, 25, 66, 10, 2), "#8f68d0", 2, 1.2, 2.8)
    line, s.line = s.line, 1.9
    inside(s, sign, 46, 39, .55)
    s.line = line


def sealed_letter(s, paper="#fff1d6", wax=RED):
    with s.at(turn=-8, about=(48, 48)):
        s.part(box(4, 18, 88, 62, 8), paper, 6, 2.8)
        s.stroke("M 8 74 L 38 50 M 88 74 L 58 50", darker(paper, .35), 3)
        s.part(path("M 6 26 Q 6 20 14 20 H 82 Q 90 20 90 26 L 54 54 Q 48 59 42 54 Z"), darker(paper, .06), 4, 2, 3, False)
        s.part(star(48, 52, 20, 17, 9, 5), wax, 4, 2.2, 3, False)
        inside(s, lambda s: s.part(star(48, 48, 40, round=5), lighter(wax, .5), 0, 0, 0, False), 48, 52, .25)


def praise(s):
    s.part(soft([(8, 8), (88, 8), (88, 74), (8, 74)], 5), "#fff6e0", 5, 2.6)
    s.stroke(box(15, 15, 66, 52, 3), GOLD, 3.4)
    for y, end in ((29, 64), (40, 56), (51, 44)):
        s.stroke(path("M 26", y, "H", end), "#a995b8", 4)
    with s.at(26, 22, .56):
        s.part(soft([(22, 50), (74, 50), (84, 104), (64, 92), (48, 104), (32, 92), (12, 104)], 3), RED, 4, 2)
        s.part(star(70 - 22, 44, 40, 34, 12, 5), GOLD, 6, 3)
        s.part(star(48, 44, 20, round=3), "#fff6d0", 0, 0, 2.4, False)


# Presents

def cards(s, color, sign):
    """Three faces down: one may be kept."""
    for x, turn, tint in ((-18, -20, lighter(color, .3)), (18, 20, lighter(color, .3)), (0, 0, color)):
        with middle(s, x, 4 + abs(x) * .3, 1, turn):
            s.part(box(-23, -40, 46, 74, 7), "#fffaf0", 4, 2.2)
            s.part(box(-17, -34, 34, 62, 4), tint, 2, 1, 2.4, False)
    inside(s, sign, 48, 49, .32)


def box_of(s, color, sign):
    """A box that shows what it was filled with."""
    s.part(box(8, 30, 80, 62, 7), color, 8, 2.8)
    s.part(box(2, 18, 92, 20, 7), lighter(color, .25), 4, 2.4)
    for flip in (False, True):
        with s.at(48, 17, flip=flip):
            s.part(path("M 0 2 C 8 -18 34 -20 32 -6 C 30 4 12 8 0 2 Z"), GOLD, 3, 1.8)
    s.part(circle(48, 17, 7), lighter(GOLD, .2), 2, 1.2)
    inside(s, sign, 48, 64, .56)


def books_upright(s, colors):
    for x, color, top, turn in zip((16, 34, 52), colors, (8, 14, 4), (-4, 0, 5)):
        with s.at(x + 14, 60, turn=turn):
            s.part(box(-9, top - 60, 19, 66, 4), color, 4, 2)
            s.flat(box(-8, top - 46, 17, 4, 1), GOLD)


def box_of_books(s, wood, colors):
    books_upright(s, colors)
    s.part(box(6, 50, 84, 42, 5), wood, 6, 2.6)
    s.stroke("M 8 64 H 88 M 8 78 H 88", darker(wood, .35), 3)
    for x in (16, 80):
        s.part(box(x - 6, 50, 12, 42, 3), lighter(wood, .25), 2, 1.4, 2.6, False)


def rowers_chest(s):
    with s.at(8, 16, .84):
        chest(s)
    with s.above(), s.at(2, 2, .98, 44, (48, 48)):
        s.part(box(44, 18, 8, 84, 4), "#e0b27c", 2.5, 1.4)
        s.part(path("M 48 -20 C 64 -12 63 18 53 30 H 43 C 33 18 32 -12 48 -20 Z"), "#5fb4e8", 4, 2.2)
        s.stroke("M 48 -8 V 22", "#e0f4ff", 4)


def chest_of_arms(s):
    """Only their hilts look out."""
    for x, y, turn, color in ((28, 30, -16, GOLD), (68, 30, 16, SILVER), (48, 22, 0, CORAL)):
        with s.at(x, y, turn=turn):
            s.part(box(-5, -18, 10, 26, 3), WOOD, 2, 1.2)
            s.part(circle(0, -21, 7), color, 2, 1.4)
            s.part(box(-6, 4, 12, 34, 2), SILVER, 3, 1.2)
            s.part(box(-15, 2, 30, 9, 4), color, 3, 1.6)
    s.part(box(6, 50, 84, 42, 7), "#b8713f", 6, 2.4)
    for x in (16, 70):
        s.part(box(x, 50, 10, 42, 1), GOLD, 2, 1.2, 2.4, False)
    s.part(box(3, 44, 90, 11, 5), GOLD, 3, 1.8)
    s.part(box(38, 46, 20, 24, 6), lighter(GOLD, .25), 3, 1.6, 2.8, False)
    s.flat(circle(48, 57, 4), INK)


def smiths_crate(s):
    with s.at(54, 34, .9, 24):
        s.part(box(-5, -16, 10, 50, 4), WOOD, 3, 1.6)
        s.part(box(-25, -36, 50, 24, 6), "#9aa6c8", 5, 2.4)
    s.part(box(6, 46, 84, 46, 5), "#c98a50", 6, 2.6)
    s.stroke("M 8 61 H 88 M 8 77 H 88", "#7a4a34", 3)
    for x in (16, 80):
        s.part(box(x - 7, 46, 14, 46, 3), "#e0a868", 2, 1.4, 2.6, False)


def bundle(s):
    """A cloth with what was left over."""
    s.part(circle(36, 30, 15), "#e0a058", 4, 2)
    s.part(path("M 54 8 Q 80 8 78 34 L 52 42 Z"), "#fff0d8", 3, 1.8)
    s.part(path("M 26 40 C 0 52 4 92 30 92 H 66 C 92 92 96 52 70 40 Q 48 52 26 40 Z"), "#e58aa8", 8, 2.8)
    for x, y in ((28, 64), (48, 58), (68, 64), (38, 80), (60, 80)):
        s.flat(circle(x, y, 4.6), "#fff0f4")
    with s.at(-48, -48, 2, 0, (48, 48)):
        bow_small(s, 72, 70, "#ffc4d4")


def pillow(s):
    s.part(path("M 6 24 C 26 32 70 32 90 24 C 96 42 96 62 90 80 C 70 72 26 72 6 80 C 0 62 0 42 6 24 Z"), "#bcd3f5", 9, 3)
    s.stroke("M 14 32 Q 20 40 26 42 M 82 32 Q 76 40 70 42 M 14 72 Q 20 64 26 62 M 82 72 Q 76 64 70 62", "#7f9fd0", 3.6)
    inside(s, lambda s: feather(s, "#fffaf5"), 50, 42, .72, 8)


def bedside_book(s):
    s.part(soft([(2, 26), (94, 26), (94, 88), (2, 88)], 6), "#5f6fc8", 4, 2.4)
    s.part(path("M 48 32 Q 30 18 8 24 V 78 Q 30 74 48 86 Q 66 74 88 78 V 24 Q 66 18 48 32 Z"), CREAM, 4, 2)
    s.stroke("M 48 33 V 84", width=2.8)
    for y in (38, 50, 62):
        s.stroke(path("M 16", y, "Q 30", y - 5, 40, y + 4), "#c9b4d8", 3)
    inside(s, moon, 68, 50, .3)
    s.part(soft([(52, 22), (62, 20), (62, 4), (57, 9), (52, 5)], 1), RED, 2, 1)


def blanket(s):
    """Folded, and as thick as a winter night."""
    for y, color in ((70, "#d9745a"), (52, "#f7b48c")):
        s.part(box(4, y, 88, 23, 11), color, 5, 2.2)
    s.part(path("M 8 28 Q 8 14 22 14 H 74 Q 88 14 88 28 L 92 56 Q 92 64 84 64 H 12 Q 4 64 4 56 Z"), "#e88a6a", 7, 2.8)
    s.stroke("M 30 17 L 26 61 M 66 17 L 70 61", "#fff0d8", 8)
    s.stroke("M 10 32 H 86", "#fff0d8", 8)
    s.part(heart(48, 48, 9), "#fff0d8", 0, 0, 2.2, False)


def biscuit_tin(s):
    for x, y in ((30, 22), (62, 18)):
        s.part(circle(x, y + 4, 18), "#dba25e", 4, 2)
        for dx, dy in ((-6, -3), (5, 1), (0, -10)):
            s.flat(circle(x + dx, y + dy, 2.8), "#7a4a35")
    s.part(path("M 8 42 V 78 C 8 96 88 96 88 78 V 42 Z"), TIN, 7, 2.6)
    s.part(ellipse(48, 42, 40, 12), lighter(TIN, .4), 2, 1.6)
    s.flat(ellipse(48, 43, 33, 7.6), darker(TIN, .45))
    s.part(path("M 16 30 C 18 18 44 20 44 32 C 44 44 38 48 30 48 C 22 48 16 40 16 30 Z"), "#dba25e", 0, 0, 2.4, False)
    s.flat(path("M 10 43 C 20 52 76 52 86 43 V 47 C 76 58 20 58 10 47 Z"), lighter(TIN, .4))
    s.part(heart(48, 72, 13), CORAL, 2, 1.2, 2.4, False)


def music_box(s):
    inside(s, lambda s: note(s, 50, 50, 1.5, GOLD), 50, 20, .62)
    s.part(box(10, 46, 70, 44, 7), "#8f68d0", 7, 2.8)
    s.part(box(5, 42, 80, 12, 5), "#b894ee", 3, 1.8)
    s.part(star(45, 71, 12, round=2), "#fff0b8", 2, 1.2, 2.4, False)
    s.rope("M 80 70 H 92 V 56", GOLD, 5)


def lantern_loft(s):
    s.part(box(14, 44, 68, 46, 5), "#c98a58", 6, 2.4)
    s.part(soft([(48, 2, 5), (94, 48, 7), (2, 48, 7)], 5), "#6a63ad", 6, 2.8)
    s.part(circle(48, 36, 10), "#ffe9a0", 2, 1, 2.8, False)
    s.part(path("M 36 90 V 70 A 12 12 0 0 1 60 70 V 90 Z"), "#5a3f5a", 0, 0, 2.8, False)
    inside(s, paw, 48, 79, .17)
    for x in (22, 74):
        s.stroke(path("M", x, 48, "V 56"), width=2.6)
        s.glow(x, 63, 17, "#ffe08a", .9)
        s.part(box(x - 6, 55, 12, 16, 5), "#ffcf5e", 2, 1.2, 2.6, False)


def grilled_fish(s):
    s.part(ellipse(48, 66, 47, 24), "#dfe8f8", 4, 2.4)
    s.stroke(ellipse(48, 64, 36, 15), "#a9b8d8", 2.4)
    with s.at(4, 2, .92, -8, (48, 48)):
        fish(s, "#e0954a")
        s.stroke("M 34 36 L 44 62 M 50 34 L 60 58", "#8a4a30", 5)
    steam(s, (30, 16), (50, 12), (70, 18))


def pet_cookie(s):
    """A bone, so that it isn't taken for the cookie that heroes like."""
    with s.at(turn=-28, about=(48, 48)):
        s.part(path("M 24 34 C 20 14 -4 18 -2 36 C -12 46 -8 66 8 64 C 14 80 32 74 30 62 H 66 C 64 74 82 80 88 64 C 104 66 108 46 98 36 "
                    "C 100 18 76 14 72 34 Z"), "#d9a05c", 7, 3)
        inside(s, lambda s: paw(s, "#8a5a3a"), 48, 48, .34)
        for x, y in ((8, 40), (88, 48), (20, 56), (76, 42)):
            s.flat(circle(x, y, 2.6), "#a06a3a")


def lantern_cake(s):
    s.part(ellipse(48, 86, 44, 9), "#e6eefb", 3, 1.8)
    s.part(path("M 12 56 V 80 C 20 90 76 90 84 80 V 56 Z"), "#f2c27c", 6, 2.4)
    s.part(path("M 10 56 C 10 42 86 42 86 56 V 64 Q 80 74 73 64 Q 66 76 58 66 Q 50 78 42 66 Q 34 76 26 65 Q 18 74 10 64 Z"), "#ffd0dc", 4, 2.2)
    s.glow(48, 28, 30, "#ffe08a", .9)
    s.part(box(36, 18, 24, 30, 6), "#ffe08a", 4, 2)
    s.part(soft([(32, 20), (48, 4), (64, 20)], 3), RED, 3, 1.6)
    for x in (22, 74):
        s.part(circle(x, 50, 6), RED, 2, 1.2)


# What wakes a hero, and wakes him again

def everburning_wick(s):
    s.glow(48, 32, 50, "#ffd75e", .9, behind=True)
    s.part(path("M 50 -4 C 54 14 76 24 74 44 C 72 60 60 66 48 66 C 34 66 22 58 22 42 C 22 26 44 18 50 -4 Z"), "#ff9142", 5, 2.8)
    s.flat(path("M 49 26 C 52 36 62 40 60 50 C 58 60 38 60 36 49 C 36 40 46 36 49 26 Z"), "#ffe27a")
    s.rope("M 48 50 V 70", "#7a5a4a", 5, 2.6)
    s.part(path("M 14 76 C 14 60 82 60 82 76 L 76 90 Q 48 98 20 90 Z"), GOLD, 6, 2.6)
    s.part(ellipse(48, 73, 20, 6), "#8a5a3a", 0, 0, 2.6, False)


def horseshoe(s):
    shape = path("M 14 84 C -6 34 12 4 48 4 C 84 4 102 34 82 84 L 62 90 C 76 50 70 28 48 28 C 26 28 20 50 34 90 Z")
    s.part(shape, GOLD, 7, 3)
    for x, y in ((16, 60), (14, 40), (25, 22), (48, 15), (71, 22), (82, 40), (80, 60)):
        s.flat(circle(x, y, 3.6), "#8a4f2a")
    for x, turn in ((23, -14), (73, 14)):
        with s.at(x, 86, turn=turn):
            s.part(box(-14, -6, 28, 13, 4), "#ffd97a", 3, 1.8)


def missing_star(s):
    """A gap in the sky, of just its shape."""
    s.part(circle(48, 48, 43), "#3f4a9f", 6, 3)
    s.flat(path("M 14 60 C 30 50 50 76 80 62 C 70 88 26 90 14 60 Z"), "#7a6fd0", .6)
    for x, y, size in ((18, 38, 6), (76, 30, 7), (72, 72, 6), (26, 72, 5)):
        s.flat(sparkle(x, y, size), "#fff6d0")
    s.glow(48, 46, 40, "#ffe27a", .8)
    s.stroke(star(48, 47, 25, 12.5, round=3), "#ffe27a", 6)
    s.flat(star(48, 47, 22, 11, round=2), "#1f2456")


def spring_pearl(s):
    with s.at(0, -22, .96, 0, (48, 48)):
        shell(s, "#7fd0e0")
    s.part(path("M 4 62 Q 48 78 92 62 C 90 84 70 94 48 94 C 26 94 6 84 4 62 Z"), "#5fb4cc", 6, 2.6)
    s.glow(48, 58, 30, WHITE, .9)
    s.part(circle(48, 58, 18), "#fff3f8", 6, 2)
    s.gleam(41, 51, 6, 3.4)


def clapper(s):
    """Without its bell it is quiet, and very heavy."""
    s.rope(circle(48, 10, 9), SILVER, 7)
    s.part(soft([(42, 18), (54, 18), (58, 60), (38, 60)], 3), "#b08a5a", 4, 2)
    s.part(circle(48, 68, 25), "#d99a48", 8, 3)
    s.part(box(40, 88, 16, 10, 4), "#b08a5a", 2, 1.4)
    for x, bend in ((10, -1), (86, 1)):
        for reach in (0, 11):
            s.stroke(path("M", x + bend * -reach * .1 + bend * reach * -1 + bend * 6, 50, "q", bend * 8, 16, 0, 32), "#f5c95a", 4.5, 1 - reach * .03)
    s.gleam(38, 58, 8, 4)


def first_flame(s):
    """The oldest fire, in the bowl that it was carried in."""
    s.glow(48, 34, 52, "#ff9a4a", .9, behind=True)
    for x, y, size, color in ((26, 34, 17, "#ff7a3a"), (70, 34, 17, "#ff7a3a"), (48, 30, 29, "#ff9a3a")):
        s.part(drop(x, y, size), color, 4, 2.2)
    s.flat(drop(48, 38, 15), "#ffe27a")
    s.flat(drop(48, 44, 7), "#fffbe0")
    s.part(path("M 6 52 H 90 C 88 74 72 80 48 80 C 24 80 8 74 6 52 Z"), "#8a6aa0", 7, 2.8)
    s.part(soft([(34, 78), (62, 78), (72, 94), (24, 94)], 4), "#8a6aa0", 4, 2)
    s.part(star(48, 64, 9, round=2), GOLD, 1.4, 1, 2.2, False)


def oak_heart(s):
    s.part(heart(48, 54, 42), "#b5733f", 8, 3)
    for size in (29, 18, 8):
        s.stroke(heart(48, 52, size), "#7a4630", 3.4, .75)
    s.part(path("M 58 16 C 54 0 72 -8 92 0 C 96 16 80 28 64 22 Z"), "#7fc46a", 4, 2)
    s.stroke("M 60 18 Q 74 10 86 4", "#3f7a4a", 3)


def whole_sky(s):
    """All of it, under glass."""
    s.part(box(14, 78, 68, 15, 6), WOOD, 4, 2.2)
    s.part(path("M 12 78 V 44 C 12 -10 84 -10 84 44 V 78 Z"), "#34408f", 6, 2.8)
    s.flat(path("M 14 56 C 34 44 50 68 82 50 V 76 H 14 Z"), "#8a74d8", .75)
    s.flat(path("M 14 66 C 34 58 56 78 82 64 V 76 H 14 Z"), "#f0a0c0", .75)
    inside(s, moon, 60, 30, .26)
    for x, y, size in ((30, 26, 9), (40, 46, 6), (24, 48, 5), (72, 52, 5)):
        s.flat(sparkle(x, y, size), "#fff6d0")
    s.stroke("M 20 50 C 20 26 28 16 38 12", WHITE, 4, .6)


def lyre(s):
    s.rope("M 30 74 C 2 60 6 26 22 20 C 32 14 28 2 18 6 M 66 74 C 94 60 90 26 74 20 C 64 14 68 2 78 6", "#5fc0d8", 9)
    for x in (38, 48, 58):
        s.stroke(path("M", x, 22, "V 76"), INK, 5)
        s.stroke(path("M", x, 22, "V 76"), "#fff3c0", 2.4)
    s.rope("M 18 24 H 78", GOLD, 7)
    s.part(path("M 20 72 H 76 Q 74 94 48 94 Q 22 94 20 72 Z"), "#4fa8c8", 6, 2.6)
    s.part(drop(48, 84, 7), "#e0faff", 0, 0, 2.2, False)


def last_word(s):
    """Nobody says anything after it."""
    s.part(path("M 18 4 H 78 Q 92 4 92 18 V 52 Q 92 66 78 66 H 56 L 30 92 L 34 66 H 18 Q 4 66 4 52 V 18 Q 4 4 18 4 Z"), "#4a3f78", 7, 2.8)
    for x in (32, 62):
        s.part(path("M", x - 11, 27, "A 11 11 0 1 1", x + 11, 29, "C", x + 11, 42, x + 2, 51, x - 9, 53, "C", x - 3, 47, x - 1, 43, x - 1, 39, "C", x - 8, 38, x - 11, 33, x - 11, 27, "Z"), "#ffe27a", 2, 1, 2.4, False)


# What pets wear

def collar(s, color):
    s.rope(ellipse(48, 36, 38, 23), color, 14)
    for angle in range(20, 180, 40):
        if abs(angle - 90) > 25:
            s.part(circle(48 + 38 * math.cos(math.radians(angle)), 36 + 23 * math.sin(math.radians(angle)), 4), "#fff6d8", 1, .8, 2, False)
    s.part(circle(48, 74, 18), GOLD, 4, 2.2)
    inside(s, lambda s: paw(s, "#a8603a"), 48, 74, .25)


def charm(s, color):
    """A bell on a bow."""
    s.part(circle(48, 58, 28), GOLD, 7, 2.8)
    s.stroke("M 22 56 Q 48 68 74 56", darker(GOLD, .4), 3.6)
    s.part(" ".join((circle(48, 72, 5.4), box(45.6, 74, 4.8, 12, 2))), INK, 0, 0, 1, False)
    for flip in (False, True):
        with s.at(48, 24, flip=flip):
            s.part(path("M 0 2 C 10 -22 42 -26 42 -4 C 42 18 14 20 0 2 Z"), color, 5, 2.4)
            s.stroke("M 8 0 Q 20 -8 28 -6", darker(color, .4), 3, .7)
    s.part(circle(48, 25, 9), lighter(color, .35), 3, 1.6)


def bootees(s, color):
    """Knitted, for very small feet."""
    for x, y in ((-4, -6), (26, 16)):
        with s.at(x, y, .74):
            s.part(path("M 22 24 H 60 C 60 44 62 48 74 50 C 92 54 94 76 82 84 H 26 C 12 78 16 50 22 24 Z"), color, 6, 2.8)
            s.part(box(16, 14, 50, 18, 9), "#fffaf5", 4, 2)
            s.stroke("M 26 46 H 56 M 26 58 H 60", lighter(color, .55), 4, .9)
            s.part(circle(78, 60, 8), "#fffaf5", 2, 1.4)


def moonlit_bell(s):
    s.glow(48, 50, 54, "#bfd0ff", .9, behind=True)
    s.part(circle(48, 84, 9), "#7a86c8", 3, 1.6)
    s.part(path("M 8 78 C 24 64 14 18 48 16 C 82 18 72 64 88 78 Q 48 94 8 78 Z"), "#b8c6f5", 8, 3)
    s.rope(circle(48, 10, 7), SILVER, 5)
    s.stroke("M 18 68 Q 48 80 78 68", "#7a86c8", 3.4)
    inside(s, moon, 48, 47, .34)


def cabbage(s):
    s.flat(circle(48, 50, 46), "#5fae5a")
    s.flat(path("M 8 34 C 30 30 44 60 46 94 C 14 92 -2 62 8 34 Z M 88 34 C 66 30 52 60 50 94 C 82 92 98 62 88 34 Z"), "#a8e08a")
    s.flat(path("M 45 18 H 51 L 50 92 H 46 Z"), "#e8fbd0")


def shelf(s):
    s.flat(box(-4, -2, 104, 100, 2), "#a9683f")
    for x, y, color in ((4, 10, "#e8604f"), (26, 4, "#f5c95a"), (48, 14, "#5b86d8"), (72, 6, "#7fc46a")):
        s.flat(box(x, y, 19, 84 - y, 2), color)
    s.flat(box(-4, 84, 104, 12, 1), "#7a4630")


def far_tower(s):
    s.flat(box(-4, -2, 104, 100, 2), "#8fc8f5")
    s.flat(soft([(34, 98), (37, 46), (59, 46), (62, 98)], 1), "#fff3e0")
    s.flat(soft([(48, 2), (70, 46), (26, 46)], 2), "#5b63c0")
    s.flat(circle(48, 62, 6), "#f5a93c")
    s.flat(path("M -4 98 C 20 76 76 76 100 98 Z"), "#7fc46a")


def wheat(s):
    s.stroke("M 48 94 V 30", "#c98f3a", 6)
    for y in (24, 42, 60):
        for flip in (False, True):
            with s.at(48, y, flip=flip):
                s.part(path("M 2 14 C 4 -8 18 -14 26 -10 C 28 2 18 14 2 14 Z"), "#ffd25e", 3, 1.8)
    s.part(drop(48, 14, 11), "#ffd25e", 3, 1.8)


def sheaf(s, ears=True):
    """Cut corn, tied around the middle; straw has lost its ears."""
    color = "#f0c04a"
    for turn in (-34, 34, -17, 17, 0):
        with s.at(48, 62, turn=turn):
            s.rope("M 0 30 V -40", color, 8)
            if ears:
                s.part(path("M 0 -68 C 16 -54 14 -32 0 -22 C -14 -32 -16 -54 0 -68 Z"), "#ffd25e", 4, 2)
                s.stroke("M -7 -48 L 0 -41 L 7 -48 M -7 -36 L 0 -29 L 7 -36", "#c98f3a", 2.6)
    s.part(box(28, 55, 40, 14, 7), CORAL if ears else "#c9447a", 3, 2)


def sprouting_seed(s):
    """A grain that has begun to sprout."""
    s.stroke("M 50 44 C 48 32 50 24 56 18", INK, 10)
    s.stroke("M 50 44 C 48 32 50 24 56 18", "#7fc46a", 5)
    s.part(path("M 54 22 C 58 4 76 -2 92 4 C 88 20 74 30 54 22 Z"), "#8fd072", 4, 2.4)
    s.part(path("M 53 26 C 46 10 30 8 20 14 C 24 28 38 34 53 26 Z"), "#7fc46a", 4, 2.4)
    s.part(path("M 48 36 C 74 40 84 60 76 78 C 70 92 58 95 48 95 C 38 95 26 92 20 78 C 12 60 22 40 48 36 Z"), "#b5743f", 8, 2.8)
    s.stroke("M 48 46 C 42 60 42 74 48 86", "#7a4630", 3.4)
    s.gleam(32, 60, 9, 4, -60)


def coil_of_rope(s, color="#e0b070"):
    s.rope("M 74 66 C 92 70 94 84 84 92", color, 11)
    for y in (72, 56, 40):
        s.rope(ellipse(46, y, 36, 17), color, 12)
    for x in (16, 30, 46, 62, 76):
        s.stroke(path("M", x - 3, 53 + 17 * (1 - ((x - 46) / 36) ** 2) ** .5 - 16, "l 6 7"), darker(color, .4), 2.6)


def golden_string(s):
    """On a spool, with an end to tie a bag with."""
    s.rope("M 70 62 C 94 62 92 88 74 90", "#f5c23c", 6)
    for y in (8, 74):
        s.part(box(14, y, 60, 16, 7), WOOD, 4, 2.4)
    s.part(box(20, 22, 48, 54, 9), "#f5c23c", 6, 2.6)
    s.stroke("M 23 38 L 65 30 M 23 50 L 65 42 M 23 62 L 65 54 M 27 71 L 65 65", "#b5782a", 3)


def fin(s):
    """A beast that shows only its back."""
    s.part(path("M 8 76 C 8 40 24 16 56 14 C 46 26 50 40 60 48 C 70 40 84 42 90 56 C 80 56 76 64 80 76 Z"), "#7fc9a0", 5, 2.6)
    s.flat(circle(33, 45, 6), INK)
    s.stroke("M 4 82 Q 16 74 28 82 T 52 82 T 76 82 T 94 80", "#8fd8ff", 7)


STAR_SIGN = lambda s: s.part(star(48, 50, 46, 23, round=6), "#fff2bd", 4, 2.4)
MARKS = ("M 48 22 V 74 M 48 42 L 66 28 M 48 56 L 30 42", "M 30 76 L 65 42 L 48 22 L 31 42 L 66 76", "M 48 22 V 74 M 32 36 L 48 22 L 64 36 M 32 60 H 64")


def inscription(s, color, sign):
    """A small plate with one sign cut into it."""
    s.part(path("M 14 92 V 42 C 14 -10 82 -10 82 42 V 92 Q 48 98 14 92 Z"), GOLD, 5, 2.8)
    s.part(path("M 23 84 V 44 C 23 4 73 4 73 44 V 84 Q 48 89 23 84 Z"), color, 6, 0, 2.8, False)
    inside(s, sign, 48, 50, .46)


def horizon(color, rays):
    def sign(s):
        s.part(path("M 8 62 A 40 40 0 0 1 88 62 Z"), color, 4, 2)
        for x, y0, y1 in ((48, 12, -2), (16, 26, 14), (80, 26, 14)) if rays else ():
            s.stroke(path("M", x, y0, "L", 48 + (x - 48) * 1.24, y1), color, 8)
        s.rope("M 0 76 H 96", "#fff6e0", 8)
    return sign


def mist(s):
    for y, x0, x1 in ((22, 20, 88), (48, 4, 74), (74, 18, 92)):
        s.stroke(path("M", x0, y, "q 12 -14 24 0 t 24 0 H", x1), "#f0eaff", 7)


PICTURES = {
    "cocoa": cocoa, "spiced_cocoa": spiced_cocoa, "lantern_tea": lantern_tea, "starlight_tea": starlight_tea, "finest_tea": finest_tea,
    "sip_of_sunlight": sip_of_sunlight, "sunlight": bottled_sunlight, "bright_idea": bright_idea,
    "essence_embers": (essence, EMBER, flame_sign), "essence_oak": (essence, "#5f9f4f", lambda s: leaf(s, "#c8f09a")),
    "essence_night": (essence, "#4a4aa0", moon), "essence_dawn": (essence, "#f08ab0", horizon("#ffe27a", True)),
    "spark_jar": spark_jar, "pouch_of_dust": pouch_of_dust, "liquid_flask": liquid_flask, "glue": glue, "cement": cement,
    "living_ink": living_ink, "megaphone": megaphone, "room_key_blue": (room_key, "#5f9fe0"), "room_key_green": (room_key, "#7cc46a"),
    "glimmer_dust": glimmer_dust, "shimmer_dust": shimmer_dust, "star_dust": star_dust, "brew_stardust": pinch_of_stardust, "rune_dust": rune_dust,
    "element_dust": element_dust, "element_crystal": element_crystal,
    "rune_red": (rune_stone, "#e8604f", MARKS[0]), "rune_blue": (rune_stone, "#5a98e8", MARKS[1]), "rune_green": (rune_stone, "#69b85c", MARKS[2]),
    "cook_grain": sheaf, "golden_string": golden_string,
    "wishing_star": wishing_star, "silver_shard": (any_shard, "#b9c6ea"), "golden_shard": (any_shard, "#f5b234"),
    "star_coin": (coin, "#7fa8e8", raised(star(46, 46, 21, round=4), "#fff6c0")),
    "sweep_ticket": (sweep_ticket, "#ef7a6d"), "summon_ticket": (ticket, BLUE, lambda s: inside(s, summon, 37, 48, .4)), "great_summon_ticket": (two_tickets, lambda s: inside(s, summon, 37, 48, .4)),
    "contract_ticket": (ticket, "#323b70", lambda s: inside(s, lambda s: star_seal(s, CORAL), 37, 48, .5)),
    "practice_ticket": (ticket, "#8a9ac8", lambda s: inside(s, crossed_swords, 37, 48, .42)),
    "sky_pass": (ticket, "#6fc0ee", lambda s: inside(s, cloud, 38, 48, .44)),
    "discount_card": (discount_card, "#6fb88a"), "great_discount_card": (discount_card, "#f0a53a"), "faded_ticket": faded_ticket,
    "form_arms": (form, "#e0705a", lambda s: blade(s, 0, 4, 1, 42)), "form_magic": (form, "#7f6fd8", STAR_SIGN),
    "form_body": (form, "#5fae7a", lambda s: s.part(heart(48, 50, 43), "#fff0f0", 4, 2)), "form_arts": (form, "#f0a53a", lambda s: note(s, 52, 50, 2, CREAM)),
    "pattern_3": (pattern, "#4f8fd8"), "pattern_5": (pattern, "#e09a34"), "pattern_6": (pattern, "#d9605c"),
    "pet_skill_book": (volume, "#d9804a", lambda s: paw(s, "#ffe0b0")), "workshop_guide": (volume, "#6f8a9f", gear),
    "box_of_books": (box_of_books, WOOD, ("#6fb56a", "#5b86d8", "#e58a3c")), "great_box_of_books": (box_of_books, "#8a68b8", ("#d9564f", "#f0c04a", "#4fa8b8")),
    "cards_night": (cards, "#4f58a8", moon), "cards_workshop": (cards, "#c9804a", gear),
    "box_of_shells": (box_of, "#4fa4c8", shell),
    "box_of_feathers": (box_of, "#7a6fd0", feather),
    "rowers_chest": rowers_chest, "chest_of_arms": chest_of_arms, "smiths_crate": smiths_crate, "feast_parcel": bundle,
    "sealed_invitation": (sealed_letter, "#e8d0ff", "#f0a53a"), "letter_of_praise": praise,
    "pillow": pillow, "bedside_book": bedside_book, "blanket": blanket, "biscuit_tin": biscuit_tin, "music_box": music_box,
    "lantern_loft": lantern_loft, "pet_cookie": pet_cookie, "grilled_fish": grilled_fish, "lantern_cake": lantern_cake,
    "everburning_wick": everburning_wick, "horseshoe": horseshoe, "missing_star": missing_star, "spring_pearl": spring_pearl,
    "clapper": clapper, "sealed_letter": (sealed_letter, "#d8d4ec", "#5a4a98"), "first_flame": first_flame, "oak_heart": oak_heart,
    "whole_sky": whole_sky, "source_of_songs": lyre, "last_word": last_word, "moonlit_bell": moonlit_bell,
}

for name, color, sign in (("ember", EMBER, flame_sign), ("storm", STORM, bolt_sign), ("tide", TIDE, wave_sign)):
    PICTURES |= {f"{name}_core": (core, color, sign), f"{name}_band": (band, color, sign), f"{name}_seal": (seal, color, sign),
                 f"{name}_spark": (spark, color)}
PICTURES |= {"wren_core": (core, EMBER, flame_sign, True), "silas_core": (core, STORM, bolt_sign, True), "wren_spark": (spark, EMBER, True)}

for name, color, sign in (("lamplighter", "#c9803a", lambda s: inside(s, lantern_sign, 50, 50, 2.1)), ("night_rounds", "#4f58a8", moon),
                          ("farmer", "#6f9f4a", wheat), ("shore_songs", "#4fa0b8", lambda s: note(s, 52, 50, 2, CREAM)), ("beasts", "#8a5a9a", fin)):
    PICTURES |= {"book_" + name: (volume, color, sign), "page_" + name: (page, color, sign)}
for name, color, sign in (("cabbage", "#c9a87a", cabbage), ("library", "#f5d9a8", shelf), ("tower", "#8fb8f0", far_tower)):
    PICTURES["dream_" + name] = page, color, sign

for name, color, sign in (("attack", "#e8604f", SIGNS["attack"]), ("magic", "#e8604f", STAR_SIGN), ("armour", "#5a98e8", lambda s: armour(s, STEEL)),
                          ("guard", "#5a98e8", SIGNS["resistance"]), ("health", "#69b85c", SIGNS["life"]), ("dodging", "#69b85c", feather),
                          ("dawn_1", "#f08ab0", horizon("#ffe27a", True)), ("dawn_2", "#f08ab0", lambda s: s.part(drop(48, 54, 40), "#d8f6ff", 4, 2)),
                          ("dawn_3", "#f08ab0", lambda s: lark(s)), ("dusk_1", "#5f4f9f", horizon("#ff9a5a", False)), ("dusk_2", "#5f4f9f", mist)):
    PICTURES["mark_" + name] = inscription, color, sign


def lark(s):
    s.part(path("M 4 40 L 20 30 C 26 16 46 18 50 32 C 60 10 84 4 92 10 C 88 22 86 30 74 38 L 90 60 L 66 58 C 54 74 26 70 20 48 Z"), "#fff0d0", 4, 2.4)
    s.flat(circle(31, 34, 4.4), INK)


for grade, color in enumerate(GRADES[:5], 1):
    PICTURES |= {f"pet_{thing.__name__}_{grade}": (thing, color) for thing in (collar, charm, bootees)}


def draw():
    for name, paint in PICTURES.items():
        paint, *options = paint if isinstance(paint, tuple) else (paint,)
        in_frame("icon/item/" + name, lambda s: paint(s, *options))


if __name__ == "__main__":
    draw()
