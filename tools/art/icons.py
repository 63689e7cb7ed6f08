"""Currencies, the functions of the home screen, and small signs.

Every icon is a function that draws into 96 x 96 units; draw() says which sizes the game needs of it.
"""
from sketch import *
from ui import GREEN, BLUE, RED, lantern

VIOLET, PINK, AQUA, BRONZE, SILVER = "#9a7fe0", "#f59ac0", "#6fcbe0", "#d08a55", "#cdd5ea"


def icon(name, paint, size=96, folder="images", line=3.2, outline=2.6, **options):
    # Outlines reach a little beyond the 96 units.
    picture = Sketch(104, 104, line, outline, origin=(-4, -4))
    paint(picture, **options)
    picture.save(name, folder, zoom=size / 104)


# Coins and other treasure

def coin(s, color=GOLD, emblem=None):
    s.part(circle(50, 51, 37), darker(color, .3), 0, 0)
    s.part(circle(46, 46, 37), color, 4, 2.4)
    s.part(circle(46, 46, 27), mix(color, "#fff2c0", .25), -3, 0, 2.4, False, shade=darker(color, .25))
    if emblem:
        emblem(s)
    s.stroke(path("M 19 34 A 31 31 0 0 1 34 19"), WHITE, 4, .85)


def raised(shape, color):
    """A sign that stands out of a coin."""
    def emblem(s):
        s.part(shape, color, 2.5, 1.6, 2.6, False)
    return emblem


def lantern_sign(s):
    s.part(" ".join((soft([(46, 26), (58, 36), (34, 36)], 2), soft([(37, 38), (55, 38), (58, 56), (34, 56)],
        2), box(32, 58, 28, 6, 3))), "#ffe9a8", 2, 1.4, 2.4, False)


def gem(s, color=VIOLET, x=0, y=0, size=1.0, turn=0):
    """A cut crystal; the facets catch the light one by one."""
    with s.at(x, y, size, turn, (48, 48)):
        s.part(soft([(30, 14), (66, 14), (87, 38), (48, 88), (9, 38)], 4), color, 0, 0)
        for points, tint, share in (([(30, 14), (48, 37), (9, 38)], "#ffffff", .5),
                                    ([(30, 14), (66, 14), (48, 37)], "#ffffff", .68),
                                    ([(66, 14), (87, 38), (48, 37)], "#ffffff", .28),
                                    ([(9, 38), (48, 37), (48, 88)], "#ffffff", .16),
                                    ([(87, 38), (48, 37), (48, 88)], "#4b2d75", .28)):
            s.flat(path("M", *points[0], "L", *points[1], "L", *points[2], "Z"), mix(color, tint, share))
        s.stroke(soft([(30, 14), (66, 14), (87, 38), (48, 88), (9, 38)], 4))
        s.flat(sparkle(31, 27, 9), WHITE)


def shard(s, color=AQUA, x=0, y=0, size=1.0, turn=0):
    """A long crystal as it grows."""
    with s.at(x, y, size, turn, (48, 48)):
        outline = soft([(48, 5), (68, 26), (64, 74), (48, 92), (30, 72), (28, 28)], 4)
        s.part(outline, color, 0, 0)
        s.flat(path("M 48 5 L 28 28 L 45 32 Z"), mix(color, WHITE, .7))
        s.flat(path("M 48 5 L 68 26 L 45 32 Z"), mix(color, WHITE, .35))
        s.flat(path("M 28 28 L 45 32 L 46 90 L 30 72 Z"), mix(color, WHITE, .3))
        s.flat(path("M 68 26 L 45 32 L 46 90 L 48 92 L 64 74 Z"), darker(color, .22))
        s.stroke(outline)


def cluster(s, color=AQUA):
    shard(s, darker(color, .1), 18, 16, .66, 24)
    shard(s, darker(color, .05), -20, 18, .62, -26)
    shard(s, color, 0, -2, .9)


def bolt(s, color="#ffd04f"):
    s.part(soft([(56, 5), (20, 53, 5), (43, 54), (35, 91), (77, 38, 5), (54, 37), (66, 5)], 4), color, 4, 2.6)


def energy(s, outer="#ff9142", middle="#ffd75e"):
    """A lamp flame: what heroes run on."""
    s.part(path("M 50 5 C 56 26 82 34 82 60 C 82 80 66 91 48 91 C 28 91 14 78 14 59 C 14 44 24 38 27 24 C 36 "
                "28 40 34 40 42 C 48 34 51 20 50 5 Z"), outer, 5, 2.8)
    s.part(path("M 50 40 C 54 52 68 56 68 69 C 68 81 59 86 48 86 C 36 86 29 78 29 68 C 29 59 36 56 38 49 C "
                "42 52 44 55 44 59 C 49 54 51 48 50 40 Z"), middle, 0, 2, 0, False)
    s.flat(path("M 49 62 C 51 69 58 71 58 77 C 58 83 54 85 48 85 C 42 85 38 82 38 77 C 38 71 47 69 49 62 Z"),
           "#fffbe0")


def nectar(s):
    """A golden drop in a flower."""
    for turn in range(0, 360, 72):
        with s.at(48, 50, turn=turn):
            s.part(path("M 0 -6 C -26 -18 -24 -48 0 -46 C 24 -48 26 -18 0 -6 Z"), "#f58fb8", 6, 2.6)
    s.part(drop(48, 50, 27), "#ffc23a", 6, 2.8)
    s.gleam(41, 58, 8, 4, -60)


def drink(s, color="#e58273"):
    """Hot cocoa with a hat of cream."""
    s.rope(path("M 66 44 C 90 38 90 74 66 72"), color, 8)
    s.part(soft([(18, 36), (70, 36), (66, 90, 14), (22, 90, 14)], 5), color, 6, 2.6)
    s.part(star(44, 64, 13, round=3), "#ffe9b0", 2, 1.2, 2.6, False)
    cream = " ".join((ellipse(44, 34, 30, 8), ellipse(44, 27, 24, 9), ellipse(45, 18, 14, 8),
                      ellipse(49, 9, 5, 6)))
    s.stroke(cream, width=6)
    s.part(cream, "#fff6ea", 4, 0, 0)
    for at in ((32, 28), (54, 31), (46, 19)):
        s.flat(circle(*at, 2.6), "#b5734f")


def shell(s, color=PINK):
    outline = path("M 48 88 C 40 88 34 84 32 78 C 14 70 6 52 10 34 C 16 16 32 8 48 8 C 64 8 80 16 86 34 C 90 "
                   "52 82 70 64 78 C 62 84 56 88 48 88 Z")
    s.part(outline, color, 6, 2.8)
    for x, bend in ((48, 0), (30, -6), (66, 6), (17, -10), (79, 10)):
        s.stroke(path("M", 48 + bend * .6, 80, "Q", 48 + (x - 48) * .72 + bend, 50, x,
                      17 + abs(x - 48) * .42), darker(color, .4), 3, .75)


def pouch(s, color=VIOLET, mark=None):
    s.part(path("M 34 30 C 10 42 4 88 24 90 L 72 90 C 92 88 86 42 62 30 Z"), color, 7, 2.8)
    s.part(flow([(32, 28), (24, 10), (38, 15), (48, 8), (58, 15), (72, 10), (64, 28)]), lighter(color, .15),
           3, 2)
    s.part(box(28, 25, 40, 9, 4.5), GOLD, 2, 1.4)
    if mark:
        mark(s)


def vial(s, color=AQUA, x=0, y=0, size=1.0, turn=0):
    with s.at(x, y, size, turn, (48, 48)):
        s.part(path("M 38 20 V 36 C 14 46 12 88 34 90 H 62 C 84 88 82 46 58 36 V 20 Z"), "#dff0fa", 4, 2.6)
        s.part(path("M 20 58 Q 34 52 48 58 T 76 58 C 80 74 74 86 62 87 H 34 C 22 86 16 74 20 58 Z"), color, 5,
               0, 0, False)
        for at in ((38, 74, 4), (56, 68, 3), (50, 80, 2.4)):
            s.flat(circle(*at), lighter(color, .6), .8)
        s.part(box(33, 18, 30, 9, 4), "#dff0fa", 2, 1.4)
        s.part(soft([(38, 4), (58, 4), (56, 19), (40, 19)], 3), WOOD, 3, 1.6)
        s.gleam(28, 60, 8, 3.4, -62, .8)


def crown(s, color=GOLD, x=0, y=0, size=1.0):
    with s.at(x, y, size, 0, (48, 48)):
        s.part(soft([(10, 30, 5), (30, 48), (48, 14, 5), (66, 48), (86, 30, 5), (78, 78, 6), (18, 78, 6)], 4),
               color, 5, 2.8)
        for at, tint in (((48, 62), RED), ((29, 63), AQUA), ((67, 63), AQUA)):
            s.part(circle(*at, 5.5), tint, 1.6, 1.2, 2.2, False)
        for at in ((10, 28), (48, 12), (86, 28)):
            s.part(circle(*at, 6), lighter(color, .3), 2, 1.2)


def ticket(s, color=CORAL, mark=None, x=0, y=0, size=1.0, turn=-18):
    with s.at(x, y, size, turn, (48, 48)):
        s.part(path("M 12 24 H 84 Q 90 24 90 30 V 40 A 8 8 0 0 0 90 56 V 66 Q 90 72 84 72 H 12 Q 6 72 6 66 V "
                    "56 A 8 8 0 0 0 6 40 V 30 Q 6 24 12 24 Z"), color, 5, 2.6)
        s.stroke(path("M 66 30 V 66"), lighter(color, .7), 3)
        if mark:
            mark(s)
        else:
            s.part(star(37, 48, 15, round=3), lighter(GOLD, .35), 2.4, 1.4, 2.4, False)


def scrap(s, color=PINK):
    """A corner cut from a length of cloth; its hem is sewn."""
    s.part(soft([(8, 14), (64, 8), (58, 20), (72, 26), (66, 40), (82, 48), (76, 62), (90, 72), (16, 88)], 3), color, 6, 2.8)
    s.add(f'<path d="M 18 22 L 25 79 L 72 70" fill="none" stroke="{WHITE}" stroke-width="3.4" stroke-dasharray="7 6"/>')
    s.part(heart(44, 46, 13), "#fff0f2", 2, 1.4, 2.4, False)


def fragment(s, color=LAVENDER, mark=None):
    """A piece of a puzzle: part of something larger."""
    s.part(path("M 16 26 H 36 C 30 6 62 6 56 26 H 72 Q 78 26 78 32 V 46 C 98 40 98 72 78 66 V 80 Q 78 86 72 "
                "86 H 16 Q 10 86 10 80 V 66 C 28 70 28 42 10 46 V 32 Q 10 26 16 26 Z"), color, 6, 2.8)
    if mark:
        mark(s)


def experience(s):
    s.part(soft([(48, 6, 6), (86, 46, 6), (66, 48), (66, 64), (30, 64), (30, 48), (10, 46, 6)], 4), "#7ccf72",
           5, 2.8)
    s.part(box(30, 72, 36, 15, 5), "#7ccf72", 4, 2.2)


def plain_star(s, color=GOLD):
    s.part(star(48, 51, 44, 24, round=8), color, 6, 3)
    s.gleam(36, 38, 7, 3.6, -45, .8)


def dust(s, color="#c8a2f2"):
    pouch(s, color, lambda s: (s.flat(sparkle(46, 60, 17), "#fffbe8"), s.flat(sparkle(64, 73, 8), "#fffbe8"),
                               s.flat(sparkle(31, 77, 7), "#fffbe8")))


# Functions of the home screen

def helmet(s):
    s.part(flow([(44, 26), (30, 4), (58, 1), (84, 10), (92, 38), (82, 30), (72, 22)]), CORAL, 5, 2.6)
    s.part(path("M 12 58 C 10 28 28 16 48 16 C 70 16 86 30 84 58 L 82 82 Q 70 90 60 90 L 56 66 H 40 L 36 90 "
                "Q 22 90 14 82 Z"), SILVER, 7, 3)
    s.part(path("M 22 46 H 74 Q 78 46 76 53 L 74 60 H 54 L 51 76 H 45 L 42 60 H 22 L 20 53 Q 18 46 22 46 Z"),
           INK, 0, 0, 1, False)
    s.part(soft([(43, 15), (53, 15), (52, 45), (44, 45)], 3), GOLD, 2, 1.6, 2.4, False)
    for x in (30, 66):
        s.flat(ellipse(x, 53, 4.5, 3), "#ffe9a0")


def backpack(s):
    s.rope(path("M 34 20 C 34 4 62 4 62 20"), darker(WOOD, .1), 6)
    s.part(box(4, 50, 18, 32, 8), darker("#c9824a", .1), 4, 2)
    s.part(box(74, 50, 18, 32, 8), darker("#c9824a", .1), 4, 2)
    s.part(path("M 14 44 C 14 22 28 14 48 14 C 68 14 82 22 82 44 V 80 Q 82 90 72 90 H 24 Q 14 90 14 80 Z"),
           "#c9824a", 7, 3)
    s.part(path("M 12 42 C 12 20 28 12 48 12 C 68 12 84 20 84 42 L 82 52 Q 48 66 14 52 Z"), "#e09a5a", 5, 2.6)
    s.part(box(28, 64, 40, 22, 7), "#e09a5a", 4, 2)
    s.part(box(41, 46, 14, 18, 5), GOLD, 2.5, 1.6)


def summon(s):
    s.part(soft([(20, 76), (76, 76), (86, 92), (10, 92)], 5), GOLD, 4, 2.4)
    s.part(circle(48, 43, 37), "#7e68d8", 7, 3)
    s.flat(ellipse(50, 62, 27, 12), "#b59cf5", .55)
    s.flat(ellipse(42, 52, 18, 8), "#f3b6e0", .5)
    s.part(star(48, 43, 18, round=4), "#ffe27a", 2.5, 1.6, 2.6, False)
    for at in ((27, 33, 6), (69, 30, 5), (66, 58, 4.5)):
        s.flat(sparkle(*at), WHITE)
    s.gleam(28, 21, 9, 4.2, -40, .85)


def blade(s, x=0, y=0, size=1.0, turn=0, color=SILVER, hilt=GOLD, flip=False):
    """A sword that points up."""
    with s.at(x, y, size, turn, (48, 48), flip):
        s.part(soft([(48, -6, 4), (57, 8), (56, 60), (40, 60), (39, 8)], 3), color, 0, 0)
        s.flat(path("M 48 -4 L 55 9 L 54 58 H 48 Z"), darker(color, .3))
        s.flat(path("M 46 -1 L 41 9 V 58 H 44.5 Z"), lighter(color, .7))
        s.part(box(28, 58, 40, 10, 5), hilt, 2.5, 1.6)
        s.part(box(43, 67, 10, 20, 3), darker(WOOD, .25), 2, 1.2)
        s.part(circle(48, 90, 7), hilt, 2, 1.4)


def crossed_swords(s):
    blade(s, 0, 2, .98, 43)
    blade(s, 0, 2, .98, -43)
    s.part(circle(48, 60, 8.5), CORAL, 2.5, 1.6)


def banner(s):
    s.rope(path("M 16 10 H 80"), WOOD, 7)
    s.part(soft([(22, 13), (74, 13), (74, 86, 3), (48, 70, 4), (22, 86, 3)], 3), "#5d74cf", 6, 2.8)
    s.stroke(path("M 28 16 V 74 M 68 16 V 74"), lighter(GOLD, .2), 3)
    with s.at(2, -3):
        lantern_sign(s)
    for x in (14, 82):
        s.part(circle(x, 10, 7), GOLD, 2, 1.4)


def stall(s):
    s.part(box(16, 44, 64, 44, 4), "#f0cfa0", 6, 2)
    s.part(box(24, 52, 24, 20, 3), "#7fb8dd", 0, 0, 2.4, False)
    s.part(box(54, 52, 18, 36, 4), "#a9683f", 3, 1.6, 2.4, False)
    s.part(box(20, 76, 32, 8, 3), WOOD, 2, 1.4, 2.4, False)
    for i in range(5):
        left, top = 6 + i * 16.8, 14 + i * 13.6
        color = CORAL if i % 2 == 0 else "#fff4e2"
        s.part(path("M", top, 12, "H", top + 13.6, "L", left + 16.8, 40, "A", 8.4, 8.4, "0 0 1", left, 40,
                    "Z"), color, 3, 1.8)


def envelope(s):
    s.part(box(6, 18, 84, 62, 10), "#fff1d6", 6, 2.8)
    s.stroke(path("M 10 74 L 38 48 M 86 74 L 58 48"), darker(PARCHMENT, .4), 3)
    s.part(path("M 8 26 Q 8 20 16 20 H 80 Q 88 20 88 26 L 54 56 Q 48 61 42 56 Z"), "#ffe3b0", 4, 2, 3, False)
    s.part(heart(48, 55, 15), RED, 3, 1.8, 2.8, False)


def bubbles(s):
    s.part(path("M 56 34 H 78 Q 92 34 92 48 V 62 Q 92 76 80 76 L 84 90 L 66 76 H 56 Q 42 76 42 62 V 48 Q 42 "
                "34 56 34 Z"), "#8fc7ee", 5, 2.4)
    s.part(path("M 20 8 H 56 Q 72 8 72 24 V 40 Q 72 56 56 56 H 36 L 16 74 L 19 56 Q 4 56 4 40 V 24 Q 4 8 20 "
                "8 Z"), CREAM, 5, 2.6)
    for x in (22, 38, 54):
        s.flat(circle(x, 33, 5), DUSK)


def friends(s):
    def bust(hair, cloth, skin):
        s.part(path("M 16 92 C 16 70 30 64 46 64 C 62 64 76 70 76 92 Z"), cloth, 4, 2.2)
        s.part(circle(46, 40, 24), skin, 4, 2)
        s.part(path("M 20 44 C 16 10 40 8 48 12 C 70 8 78 26 72 46 C 66 34 58 28 50 30 C 38 34 26 32 20 44 "
                    "Z"), hair, 4, 2.2)
        for x in (37, 55):
            s.flat(ellipse(x, 45, 3.2, 4.4), INK)
        s.stroke(path("M 40 54 Q 46 59 52 54"), width=2.6)
    with s.at(32, 2, .74):
        bust("#6b4a8e", MINT, "#f0bd94")
    with s.at(-5, 16, .86):
        bust("#d9703f", CORAL, "#fbd9b8")


def checklist(s):
    s.part(soft([(14, 12), (82, 12), (82, 90), (14, 90)], 8), "#b97c4c", 5, 2.4)
    s.part(soft([(22, 20), (74, 20), (74, 83), (22, 83)], 4), "#fff6e0", 3, 1.5, 2.6, False)
    s.part(box(32, 5, 32, 16, 6), GOLD, 3, 1.8)
    for y in (36, 54, 71):
        s.stroke(path("M", 48, y, "H", 66), "#bda58a", 4.5)
    for y in (35, 53):
        s.stroke(path("M", 28, y, "l 5 5 l 8 -11"), GREEN, 5.5)
    s.stroke(path("M 30 71 H 38"), "#bda58a", 4.5)


def calendar(s, mark=None):
    s.part(box(9, 16, 78, 74, 11), CREAM, 6, 2.6)
    s.part(path("M 9 40 V 27 Q 9 16 20 16 H 76 Q 87 16 87 27 V 40 Z"), CORAL, 4, 2.4)
    for x in (30, 66):
        s.part(box(x - 5, 6, 10, 22, 5), SILVER, 2, 1.4)
    (mark or (lambda s: s.part(star(48, 66, 20, round=4), GOLD, 3, 1.8, 2.8, False)))(s)


def trophy(s, color=GOLD):
    s.rope(path("M 26 24 C 2 20 6 52 32 52"), color, 7)
    s.rope(path("M 70 24 C 94 20 90 52 64 52"), color, 7)
    s.part(box(41, 56, 14, 22, 3), darker(color, .1), 3, 1.5)
    s.part(soft([(28, 76), (68, 76), (74, 91), (22, 91)], 4), WOOD, 4, 2)
    s.part(path("M 20 10 H 76 C 78 42 68 64 48 64 C 28 64 18 42 20 10 Z"), color, 6, 2.8)
    s.part(star(48, 34, 14, round=3), "#fff2bd", 2.4, 1.4, 2.6, False)


def gear(s):
    points = []
    for i in range(8):
        for turn, radius in ((-13, 32), (-9, 43), (9, 43), (13, 32)):
            angle = math.radians(i * 45 + turn)
            points.append((48 + radius * math.cos(angle), 48 + radius * math.sin(angle)))
    s.part(soft(points, 3), "#aeb9d8", 6, 2.8)
    s.part(circle(48, 48, 20), GOLD, 4, 2, 2.8, False)
    s.part(circle(48, 48, 9), DUSK, 0, 0, 2.6, False)


def potted_flower(s):
    s.stroke(path("M 48 66 V 40"), INK, 10)
    s.stroke(path("M 48 66 V 40"), "#5fa36a", 5)
    s.part(flow([(48, 62), (24, 60), (14, 44), (34, 44)]), "#7cc27c", 3, 1.8)
    s.part(flow([(48, 58), (72, 58), (84, 42), (62, 42)]), "#7cc27c", 3, 1.8)
    for i in range(6):
        with s.at(turn=i * 60, about=(48, 26)):
            s.part(ellipse(48, 11, 8.5, 11), PINK, 2.4, 1.6)
    s.part(circle(48, 26, 9), GOLD, 2.5, 1.4, 2.6, False)
    s.part(soft([(24, 66), (72, 66), (66, 92), (30, 92)], 5), "#cf7f5c", 5, 2.2)
    s.part(box(19, 60, 58, 13, 5), "#e0936c", 3, 1.8)


def cottage(s):
    s.part(box(62, 12, 13, 24, 3), "#c08f80", 3, 1.4)
    s.part(box(16, 42, 64, 48, 5), "#fbe6c8", 6, 2)
    s.part(soft([(48, 8, 5), (92, 48, 7), (4, 48, 7)], 5), CORAL, 6, 2.8)
    s.part(path("M 38 90 V 70 A 10 10 0 0 1 58 70 V 90 Z"), "#a9683f", 3, 1.6, 2.8, False)
    s.part(heart(48, 35, 9.5), "#fff0e0", 1.6, 1, 2.2, False)
    for x in (24, 64):
        s.part(box(x, 60, 9, 12, 3), "#ffd874", 0, 0, 2.4, False)


def cap_and_book(s):
    s.part(path("M 10 58 Q 30 50 48 60 Q 66 50 86 58 V 88 Q 66 80 48 90 Q 30 80 10 88 Z"), CREAM, 5, 2.2)
    s.stroke(path("M 48 61 V 88"), width=2.6)
    s.part(path("M 26 36 V 54 Q 48 66 70 54 V 36 Z"), darker("#5b63c0", .12), 4, 1.8)
    s.part(soft([(48, 8), (92, 28), (48, 48), (4, 28)], 5), "#5b63c0", 4, 2.6)
    s.rope(path("M 48 28 L 78 34 V 50"), GOLD, 3.5, 2.4)
    s.part(soft([(74, 48), (82, 48), (85, 64), (71, 64)], 2), GOLD, 2, 1.2)


def paw(s, color="#f0a868"):
    s.part(path("M 48 44 C 64 44 80 62 78 76 C 76 90 60 84 48 84 C 36 84 20 90 18 76 C 16 62 32 44 48 44 Z"),
           color, 6, 2.8)
    for x, y, turn in ((14, 45, -28), (35, 23, -8), (61, 23, 8), (82, 45, 28)):
        with s.at(turn=turn, about=(x, y)):
            s.part(ellipse(x, y, 10.5, 14), color, 3.5, 2)
    s.flat(ellipse(40, 58, 8, 4.5), lighter(color, .6), .8)


def map_sheet(s):
    s.part(soft([(8, 20), (34, 12), (62, 22), (88, 12), (88, 76), (62, 86), (34, 76), (8, 84)], 4), "#f6dfae",
           4, 2.4)
    s.flat(path("M 34 12 L 62 22 V 86 L 34 76 Z"), darker(PARCHMENT, .14), .7)
    s.flat(flow([(14, 30), (26, 24), (32, 36), (20, 46)]), "#8fc78f")
    s.flat(flow([(66, 58), (80, 50), (84, 66), (70, 76)]), "#8fc7e0")
    s.stroke(path("M 16 70 Q 30 58 40 62 T 58 44"), CORAL, 4)
    s.rope(path("M 66 54 V 16"), WOOD, 4.5, 2.6)
    s.part(soft([(68, 12), (94, 20), (68, 32)], 3), RED, 3, 1.8)


def chest(s):
    s.part(box(8, 42, 80, 46, 8), "#b8713f", 6, 2.4)
    s.part(path("M 8 46 V 36 Q 8 14 30 14 H 66 Q 88 14 88 36 V 46 Z"), "#d08a4c", 5, 2.8)
    for x in (20, 68):
        s.part(path("M", x, 15.5, "h 9 v 72 h -9 Z"), GOLD, 2, 1.2, 2.4, False)
    s.part(box(6, 42, 84, 8, 3), GOLD, 2, 1.4, 2.6, False)
    s.part(box(38, 38, 20, 24, 6), lighter(GOLD, .25), 3, 1.6, 2.8, False)
    s.flat(circle(48, 48, 3.6), INK)
    s.flat(soft([(46, 49), (50, 49), (51, 57), (45, 57)], 1), INK)


def album(s):
    s.part(soft([(16, 8), (82, 8), (82, 88), (16, 88)], 8), "#7a68c8", 6, 2.6)
    s.part(box(14, 8, 14, 80, 4), darker("#7a68c8", .25), 2, 1.5, 2.8, False)
    s.part(soft([(36, 22), (74, 22), (74, 66), (36, 66)], 4), CREAM, 2, 1.4, 2.6, False)
    s.flat(box(41, 27, 28, 25, 2), "#8fc7ee")
    s.flat(path("M 41 52 V 46 L 50 36 L 58 45 L 62 41 L 69 49 V 52 Z"), "#6fb088")
    s.flat(circle(62, 33, 3.4), "#ffe27a")
    s.part(star(55, 77, 6, round=2), GOLD, 0, 0, 2, False)


def horn(s):
    s.part(soft([(24, 40), (72, 12, 6), (80, 70, 6), (30, 62)], 5), CORAL, 6, 2.8)
    s.part(ellipse(77, 41, 8, 31), "#fbe0c8", 3, 2)
    s.part(path("M 30 60 L 36 84 Q 44 90 50 82 L 46 62 Z"), SILVER, 3, 1.8)
    s.part(box(8, 36, 22, 28, 8), GOLD, 4, 2.2)


def gift(s, color=CORAL, ribbon=GOLD):
    s.part(box(14, 42, 68, 48, 6), color, 6, 2.4)
    s.part(box(40, 42, 16, 48), ribbon, 2, 1, 2.4, False)
    s.part(box(7, 28, 82, 20, 6), lighter(color, .15), 4, 2.4)
    s.part(box(39, 28, 18, 20), ribbon, 2, 1, 2.4, False)
    s.part(flow([(48, 27), (24, 25), (18, 10), (34, 6)]), ribbon, 3, 2)
    s.part(flow([(48, 27), (72, 25), (78, 10), (62, 6)]), ribbon, 3, 2)
    s.part(circle(48, 24, 7), lighter(ribbon, .2), 2, 1.4)


def offer(s):
    """A gift with something special in it: a star shines from the bow."""
    gift(s, VIOLET)
    with s.above():
        s.part(star(72, 70, 25, 11.5, round=3), "#ffd04f", 3, 1.8)


def price_seal(s):
    s.part(star(48, 48, 47, 40, 16, 2), CORAL, 5, 2.4)
    s.stroke(circle(48, 48, 33), "#fff2d8", 2.2)


def target(s, rings=RED):
    for radius, color in ((41, "#fff4e2"), (31, rings), (20, "#fff4e2"), (10, rings)):
        s.part(circle(46, 50, radius), color, 4 if radius > 40 else 0, 2 if radius > 40 else 0, 2.8,
               radius > 40)
    s.rope(path("M 47 49 L 84 12"), WOOD, 5, 2.6)
    s.part(soft([(78, 6), (94, 2), (90, 18), (82, 14)], 3), BLUE, 2, 1.4)


def tower_sign(s):
    s.part(soft([(30, 88), (33, 44), (63, 44), (66, 88)], 4), "#f0e0d0", 6, 2.2)
    s.part(path("M 40 88 V 74 A 8 8 0 0 1 56 74 V 88 Z"), "#a9683f", 2, 1.2, 2.6, False)
    s.part(box(24, 38, 48, 11, 4), WOOD, 3, 1.6)
    s.part(soft([(48, 2, 5), (78, 40, 5), (18, 40, 5)], 4), "#5b63c0", 6, 2.8)
    s.flat(circle(48, 58, 5), "#ffd874")
    s.stroke(circle(48, 58, 5), width=2.4)


def shield(s, color=BLUE, mark=True, x=0, y=0, size=1.0):
    with s.at(x, y, size, 0, (48, 48)):
        s.part(path("M 48 5 Q 66 16 86 15 C 88 54 76 78 48 92 C 20 78 8 54 10 15 Q 30 16 48 5 Z"), GOLD, 4,
               2.8)
        s.part(path("M 48 16 Q 62 24 76 24 C 77 54 68 70 48 81 C 28 70 19 54 20 24 Q 34 24 48 16 Z"), color,
               6, 0, 2.8, False)
        if mark:
            s.part(star(48, 46, 17, round=3), "#fff2bd", 2.4, 1.4, 2.6, False)


def question(s, color=VIOLET):
    s.part(path("M 22 8 H 74 Q 90 8 90 24 V 58 Q 90 74 74 74 H 58 L 46 90 L 40 74 H 22 Q 6 74 6 58 V 24 Q 6 "
                "8 22 8 Z"), color, 6, 2.8)
    mark = path("M 36 30 C 38 16 62 17 60 32 C 58 42 48 40 48 51 M 48 61.5 V 62")
    s.stroke(mark, INK, 13)
    s.stroke(mark, CREAM, 7.5)


# Attributes, kinds and rows

def fist(s):
    s.part(path("M 24 56 L 22 90 H 62 L 64 62 Z"), "#7f92c8", 4, 2)
    s.part(path("M 12 40 C 10 22 20 16 28 18 C 34 10 46 10 50 16 C 58 10 70 14 72 22 C 82 20 88 28 86 40 C "
                "86 60 74 70 50 70 C 26 70 14 60 12 40 Z"), "#f3b487", 6, 2.6)
    for x in (30, 49, 68):
        s.stroke(path("M", x, 24, "V", 42), darker("#f3b487", .5), 3)
    s.part(path("M 14 44 Q 34 38 52 44 Q 58 52 50 58 Q 30 60 18 56 Z"), "#f8c49c", 3, 1.6, 2.8, False)


def feather(s, color="#e6ecff"):
    """Two slits tell a feather from a leaf."""
    s.part(path("M 88 4 C 56 2 28 18 18 50 L 32 50 L 15 62 L 6 92 L 16 84 C 34 86 46 82 54 74 L 50 60 L 64 66 C 82 48 90 26 88 4 Z"), color, 6, 2.6)
    s.stroke(path("M 7 92 C 26 62 46 38 74 18"), darker(color, .4), 3.6)


def open_book(s):
    s.part(soft([(4, 22), (92, 22), (92, 86), (4, 86)], 6), "#6f5cc0", 4, 2.4)
    s.part(path("M 48 28 Q 30 14 10 20 V 76 Q 30 70 48 82 Q 66 70 86 76 V 20 Q 66 14 48 28 Z"), CREAM, 4, 2)
    s.stroke(path("M 48 29 V 80"), width=2.8)
    for y in (34, 46, 58):
        s.stroke(path("M 18", y - 4, "Q 30", y - 6, "40", y + 1), "#b79fd0", 3)
    s.part(star(68, 46, 12, round=2), GOLD, 2, 1.2, 2.2, False)


def badge(s, color, sign):
    s.part(circle(48, 48, 42), GOLD, 4, 2.6)
    s.part(circle(48, 48, 33), color, 5, 0, 2.8, False)
    with s.at(0, 0, .6, 0, (48, 48)):
        sign(s)


def leaf(s, color="#7cc27c"):
    s.part(path("M 86 8 C 40 6 10 30 14 78 C 60 84 90 54 86 8 Z"), color, 6, 2.8)
    s.stroke(path("M 8 90 C 24 62 44 42 68 26 M 38 54 V 34 M 52 42 L 70 46"), width=3)


def arrow_up(s, color=GREEN):
    s.part(soft([(48, 6, 5), (88, 48, 5), (64, 50), (64, 90), (32, 90), (32, 50), (8, 48, 5)], 5), color, 6,
           2.8)


def more(s):
    for x, y, color in ((12, 12, CORAL), (52, 12, GOLD), (12, 52, MINT), (52, 52, LAVENDER)):
        s.part(box(x, y, 33, 33, 9), color, 5, 2.5)


FUNCTIONS = {
    "more": more, "heroes": helmet, "bag": backpack, "summon": summon, "arena": crossed_swords, "guild": banner,
    "shop": stall, "mail": envelope, "chat": bubbles, "friends": friends,
    "tasks": checklist, "activities": calendar, "ranks": trophy, "settings": gear,
    "dormitory": cottage, "school": cap_and_book, "pets": paw,
    "campaign": map_sheet, "treasure": chest, "album": album, "news": horn, "gifts": gift, "offers": offer,
    "practice": target, "cloud_city": tower_sign, "equipment": shield, "help": question,
    "super_heroes": crown,
    "charge": lambda s: (gem(s, VIOLET, 18, 14, .62, 8), gem(s, PINK, -16, 16, .62, -8),
                         gem(s, AQUA, 0, -16, .66)),
    "sign_in": lambda s: calendar(s, lambda s: (s.stroke(path("M 30 64 L 43 77 L 68 52"), INK, 14),
                                                s.stroke(path("M 30 64 L 43 77 L 68 52"), GREEN, 8))),
}

SIGNS = {
    "attack": lambda s: blade(s, 0, 2, 1, 40),
    "defence": lambda s: shield(s, "#6f9fd8", False),
    "life": lambda s: (s.part(heart(48, 50, 43), RED, 6, 3), s.gleam(28, 32, 8, 4.5)),
    "magic": lambda s: s.part(star(48, 50, 44, 20, round=5), VIOLET, 6, 3),
    "resistance": lambda s: shield(s, VIOLET),
    "speed": feather,
    "healing": leaf,
    "critical": lambda s: s.part(star(48, 48, 46, 25, 8, 3), "#ff9142", 5, 3),
    "energy": bolt,
}


# Currencies

def swords_on_coin(s):
    for turn in (-45, 45):
        with s.at(turn=turn, about=(46, 46)):
            s.part(path("M 46 20 L 51 27 V 57 H 58 V 63 H 50 V 72 H 42 V 63 H 34 V 57 H 41 V 27 Z"), "#fff0dc", 2, 1, 2.4, False)


def war_coin(s):
    """Its tower is what guilds fight for."""
    coin(s, "#efe0bd", raised(path("M 32 28 H 39 V 33 H 43 V 28 H 49 V 33 H 53 V 28 H 60 V 40 H 56 V 64 H 36 V 40 H 32 Z"), "#b0603f"))


def lucky_coin(s):
    """A clover of four leaves."""
    leaves = [ellipse(46 + dx, 46 + dy, 9.5) for dx, dy in ((-8, -8), (8, -8), (-8, 8), (8, 8))]
    coin(s, MINT, raised(" ".join(leaves), "#eafff2"))


def clothes_ticket(s):
    shirt = soft([(24, 34), (32, 40), (42, 40), (50, 34), (56, 44), (49, 50), (49, 62), (25, 62), (25, 50),
                  (18, 44)], 2)
    ticket(s, PINK, raised(shirt, "#fff4f6"))


def money():
    """Each currency at the sizes and under the names by which bars, rewards and item frames ask for it."""
    star_on = lambda color: raised(star(46, 46, 19, round=4), color)
    currencies = {
        # drawn by: names in currency bars and texts; names inside item frames
        lambda s: coin(s, GOLD, lantern_sign): (["icon/eco/icon_coin", "icon/eco/jinbi", "jinbi"],
                                                ["icon/mana_icon"]),
        lambda s: gem(s): (["icon/eco/icon_crystal", "icon/eco/yuanbao", "zuanshi"], ["icon/zuanshi3"]),
        energy: (["icon/eco/icon_energy", "tili"], ["icon/icon_energy"]),
        lambda s: energy(s, "#6f8fe8", "#b9e6ff"): (["icon/eco/spirit_energy"], []),
        lambda s: coin(s, "#c4475c", swords_on_coin): (["icon/eco/shell"], ["icon/arena_coin"]),
        lambda s: coin(s, BRONZE, raised(path("M 36 28 H 48 V 48 L 60 52 Q 64 54 63 62 H 35 Q 33 44 36 28 Z"),
                                         "#ffe0b8")): (["icon/eco/march_coin"], ["icon/march_coin"]),
        lambda s: coin(s, "#7fc48f", raised(path("M 36 62 V 28 L 62 36 L 40 46"),
                                            "#f0ffe8")): (["icon/eco/guild_coin"], []),
        lambda s: coin(s, PINK, raised(heart(46, 47, 18), "#fff0f2")): (["icon/eco/friendship_coin"], []),
        lambda s: coin(s, VIOLET, lambda s: crown(s, "#fff0c0", -2, -3, .4)): (["icon/eco/king_coin"], []),
        war_coin: (["icon/eco/honor_coin"], ["icon/war_coin"]),
        lucky_coin: ([], ["icon/lucky_coin"]),
        lambda s: coin(s, CORAL, star_on("#fff0c0")): (["icon/eco/battle_pass_coin"], []),
        experience: (["icon/eco/exp"], ["icon/exp_icon"]),
        lambda s: crown(s): ([], ["icon/vip_exp"]),
        dust: (["icon/eco/magic_dust", "icon/eco/magic_dust_small"], ["icon/magic_dust"]),
        lambda s: vial(s, "#8ad06a"): (["icon/eco/magic_liquid", "icon/eco/magic_liquid_small"],
                                       ["icon/magic_liquid"]),
        lambda s: cluster(s, "#7fa8f0"): (["icon/eco/spirit_stone"], []),
        lambda s: stone(s): (["icon/eco/stone"], []),
        lambda s: plain_star(s, "#f08a6a"): (["icon/eco/erudition_star"], []),
        lambda s: plain_star(s, "#6fb8f0"): (["icon/eco/model_star"], []),
        lambda s: plain_star(s, "#7fcf6f"): (["icon/eco/green_star"], []),
        lambda s: plain_star(s, "#ffcf4f"): ([], ["icon/lucky_star_icon"]),
        scrap: ([], ["icon/skin_fragment"]),
        clothes_ticket: ([], ["icon/zaoxingquan"]),
        nectar: (["icon/eco/nectar"], []),
    }
    for paint, (small, framed) in currencies.items():
        for name in small:
            icon(name, paint, 56)
        for name in framed:
            in_frame(name, paint)
    icon("treasure/sp_icon", lambda s: plain_star(s, "#8fd0ff"), 56, "windows")
    icon("treasure/drink_mini", drink, 56, "windows")


def in_frame(name, paint, **options):
    """108 units, as item frames want it, with air around."""
    picture = Sketch(108, 108, 3.2, 2.2)
    with picture.at(13, 13, .855):
        paint(picture, **options)
    picture.save(name)


def stone(s):
    outline = soft([(20, 34), (50, 14), (78, 26), (90, 58), (72, 84), (28, 86), (8, 62)], 8)
    s.part(outline, "#9aa3bf", 7, 3)
    s.flat(path("M 50 20 L 74 30 L 58 46 L 32 38 Z"), "#c5cce0")
    s.flat(path("M 32 38 L 58 46 L 52 78 L 18 62 Z"), "#acb5d0")
    s.part(star(48, 56, 10, 4, 4, 1), "#a7e8ff", 0, 0, 2, False)


def draw():
    money()
    for name, paint in FUNCTIONS.items():
        icon("icon/function/" + name, paint, 80)
    icon("gift_push/parcel", offer, 190, "windows", 2.4, 2)
    icon("gift_push/seal", price_seal, 104, "windows", 2.4, 2)


if __name__ == "__main__":
    draw()
