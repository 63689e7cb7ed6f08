"""The heroes of Lanternreach, built of parts that turn about their joints.

Figures face the right, a little towards us. Each part is drawn around its own joint at (0, 0): the head
around the neck's top, the body around the hips, arms around the shoulder (hanging down), legs around
the hip, weapons around the grip (pointing up). joints() says where they meet; figure() puts them together.
"""
from icons import *
from rows import rows_of

SHOE = "#7a5140"


def cast():
    return {int(row["id"]): row for row in rows_of("cast.txt")}


def looks():
    """Models that are one of the cast in other colours: id -> its row, whose "like" says which one."""
    return {int(row["id"]): {**cast()[int(row["like"])], **row} for row in rows_of("looks.txt")}


# Faces. The head's middle is (0, 0) here, and it is about 120 wide.

def skull(s, skin):
    s.part(path("M -58 -8 C -60 -46 -32 -62 0 -62 C 34 -62 60 -46 59 -6 C 59 26 36 54 6 56 C -28 58 -57 30 "
                "-58 -8 Z"), skin, 6, 2.4)


def eye(s, x, width, side, iris, kind, skin):
    """side: -1 for the eye on the left, 1 for the one on the right. Lids that a sketch collects are drawn shut."""
    if s.lids is not None and kind not in ("happy", "glow"):
        s.lids.append(s.places[-1].values[4:])
        s.stroke(path("M", x - width - 1, 10, "Q", x, 20, x + width + 1, 10), width=4.6)
        return
    if kind == "happy":
        s.stroke(path("M", x - width, 13, "Q", x, -7, x + width, 13), width=4.6)
        return
    if kind == "glow":
        s.glow(x, 8, 27, iris, .9)
        s.flat(ellipse(x, 8, width, 13), WHITE)
        return
    s.flat(ellipse(x, 9, width, 14.5), INK)
    s.flat(ellipse(x, 13.5, width * .76, 9), iris)
    s.flat(ellipse(x, 15.5, width * .55, 6), lighter(iris, .45))
    s.flat(ellipse(x, 9.5, width * .44, 7.5), INK)
    s.flat(ellipse(x - 3.4, 2.8, 3.7, 4.8), WHITE)
    s.flat(circle(x + 3.4, 15.5, 2.1), WHITE, .85)
    if kind == "plain":
        return
    # The upper lid: how far it hangs, and how much further at the nose.
    fall, lean = {"open": (0, 0), "strict": (6, 2.2), "sly": (8.5, 2.6), "sleepy": (14, -1.8)}[kind]
    edge, lean = -5.5 + fall, lean * side
    left, right = x - width - 1.5, x + width + 1.5
    if fall:
        s.flat(path("M", left, -8, "H", right, "V", edge - lean, "Q", x, edge - 1, left, edge + lean, "Z"),
               skin)
        s.stroke(path("M", left, edge + lean, "Q", x, edge - 1, right, edge - lean), width=4)
    else:
        s.stroke(path("M", left + 1, 3, "Q", x, -9.5, right - 1, 3), width=3.8)


def face(s, skin, iris, eyes="open", mouth="smile", brow=None, brows=(-4, -4), cheeks="#f08a7e",
         lashes=False):
    """brows: how much lower (or higher, below 0) the end at the nose lies, left and right."""
    for x, width, side in ((-16, 10.6, -1), (30, 9.4, 1)):
        eye(s, x, width, side, iris, eyes, skin)
        if lashes:
            s.stroke(path("M", x + side * width, 3, "l", side * 5.5, -4.5), width=3.2)
        if brow:
            inner, outer, tilt = x - side * 8, x + side * 10, brows[side > 0]
            s.stroke(path("M", outer, -16 - abs(tilt) * .2, "Q", x, -23, inner, -17 + tilt), brow, 4.8)
    if cheeks:
        for x in (-35, 45):
            s.flat(ellipse(x, 27, 9, 5.5), cheeks, .42)
    s.stroke(path("M 8 21 Q 12.5 23.5 10 26"), darker(skin, .5), 2.6)
    mouths = {"smile": "M -2 35 Q 8 44 20 34", "small": "M 3 37 Q 9 41 16 36.5", "line": "M 1 38 H 18",
              "smirk": "M 0 38 Q 12 43 23 31"}
    if mouth in mouths:
        s.stroke(mouths[mouth], width=3.4)
    elif mouth in ("grin", "gap"):
        s.part(path("M -5 32 Q 8 36 23 31 C 24 45 16 50 9 50 C 1 50 -5 44 -5 32 Z"), "#8f3b4a", 0, 0, 3,
               False)
        s.flat(path("M -2 34.5 Q 8 37.5 20 33.8 L 19 38.5 Q 8 41.5 -1 39 Z"), WHITE)
        if mouth == "gap":
            s.flat(box(7, 35, 4, 6), "#8f3b4a")
        s.flat(ellipse(10, 46.5, 6, 2.8), "#f08a7e")
    elif mouth == "o":
        s.part(ellipse(9, 40, 5, 6.5), "#8f3b4a", 0, 0, 3, False)


def ear(s, skin, kind="round"):
    """The ear that we see, on the left."""
    if kind == "round":
        s.part(ellipse(-56, 10, 10, 13), skin, 3, 1.8)
        s.stroke(path("M -58 5 Q -52 10 -58 16"), darker(skin, .4), 2.4)
    elif kind == "pointed":
        s.part(soft([(-48, 18), (-94, -8, 3), (-52, -6)], 7), skin, 3, 1.8)
        s.stroke(path("M -78 -1 L -58 7"), darker(skin, .4), 2.4)
    elif kind == "great":
        for flip in (False, True):
            with s.at(3 if flip else 0, flip=flip):
                s.part(path("M -48 22 C -70 34 -104 18 -108 -14 C -84 -22 -60 -14 -48 -6 Z"), skin, 4, 2)
                s.flat(path("M -54 14 C -70 20 -90 10 -96 -7 C -80 -10 -64 -4 -54 4 Z"),
                       mix(skin, CORAL, .35), .8)


def beast_ears(s, color, inner, tips=None):
    for x, turn in ((-38, -18), (42, 16)):
        with s.at(x, -44, turn=turn):
            s.part(path("M -24 10 C -20 -20 -8 -44 0 -52 C 10 -42 22 -20 24 10 Z"), color, 5, 2.4)
            s.flat(path("M -12 8 C -10 -12 -4 -26 1 -33 C 6 -24 11 -10 13 8 Z"), inner)
            if tips:
                s.flat(path("M -10.5 -30 Q -4 -44 0 -50 Q 6 -43 11 -30 Q 5 -34 1 -28 Q -4 -35 -10.5 -30 Z"),
                       tips)


def hair(s, color, tips, side=4, top=-78, wide=64, strands=()):
    """The hair that frames a face: a cap whose lower edge falls in locks; tips run from right to left."""
    pieces = ["M", -wide, side, "C", -wide - 5, -46, -38, top, 2, top, "C", 44, top, wide + 5, -46, wide,
              side]
    last = (wide, side)
    for tip in (*tips, (-wide, side)):
        pieces += ["Q", (last[0] + tip[0]) / 2 + 3, min(last[1], tip[1]) - 15, *tip]
        last = tip
    s.part(path(*pieces, "Z"), color, 6, 2.6)
    for strand in strands:
        s.stroke(strand, darker(color, .35), 2.8, .8)
    s.stroke(path("M", -wide * .62, top * .62, "Q", -wide * .38, top * .85, -4, top * .88),
             lighter(color, .5), 5, .7)


def braid(s, x, y, color, count=4, turn=0, tie=CORAL):
    with s.at(x, y, turn=turn):
        s.part(soft([(-8, count * 17 - 4), (8, count * 17 - 4), (5, count * 17 + 20), (-5, count * 17 + 20)],
                    4), color, 3, 1.6)
        for i in reversed(range(count)):
            s.part(ellipse(0, 9 + i * 17, 14 - i * .9, 12), color, 4, 2)
        s.part(box(-9, count * 17 - 2, 18, 8, 4), tie, 2, 1.2)


def beard(s, color, points, lip=True):
    s.part(flow(points), color, 7, 2.4)
    if lip:
        s.part(path("M 9 27 C 0 20 -18 24 -26 36 C -16 42 0 42 9 34 C 18 42 34 40 42 34 C 34 22 18 20 9 27 "
                    "Z"), lighter(color, .18), 4, 2)


def glasses(s, kind="round"):
    if kind == "half":
        for x, r in ((-15, 13), (29, 12)):
            s.flat(path("M", x - r, 12, "a", r, r, "0 0 0", 2 * r, 0, "Z"), "#dff3ff", .45)
            s.stroke(path("M", x - r, 12, "a", r, r, "0 0 0", 2 * r, 0, "Z"), GOLD, 3.4)
        s.stroke(path("M -2 13 Q 7 8 17 13"), GOLD, 3.4)
    else:
        for x, r in ((-15, 16), (29, 15)):
            s.flat(circle(x, 9, r), "#dff3ff", .35)
            s.stroke(circle(x, 9, r), INK, 6)
            s.stroke(circle(x, 9, r), GOLD, 3)
        s.stroke(path("M 1 7 Q 7 3 14 7 M -31 6 L -54 0"), INK, 4)


def flower(s, x, y, size, color, heart_color=GOLD, petals=6):
    with s.at(x, y, size):
        for i in range(petals):
            with s.at(turn=i * 360 / petals):
                s.part(ellipse(0, -11, 6.5, 10), color, 2, 1.2, 2.4)
        s.part(circle(0, 0, 6.5), heart_color, 1.6, 1, 2.2)


# Heads. behind() is drawn before the body: long hair, braids and hoods that fall over the back.

def wren(s, c, behind):
    if behind:
        s.part(flow([(-66, -20), (-50, -64), (4, -78), (56, -62), (70, -18), (72, 28), (54, 62), (0, 66),
                     (-56, 62), (-72, 26)]), darker(c["hair"], .16), 6, 2)
        return
    skull(s, c["skin"])
    face(s, c["skin"], "#3f8f6a", "open", "grin", darker(c["hair"], .3), (-3, -3))
    for turn, size in ((-30, .8), (16, 1)):
        with s.at(8, -70, size, turn):
            s.part(path("M -9 6 C -12 -14 -4 -30 14 -36 C 12 -22 16 -8 10 6 Z"), c["hair"], 4, 2)
    hair(s, c["hair"], [(58, 12), (46, -12), (20, -17), (-12, -12), (-40, 0), (-54, 26)], 30,
         strands=("M 10 -68 Q 6 -40 18 -24", "M -16 -66 Q -30 -44 -26 -22"))
    s.part(star(46, -34, 11, round=2.5), c["trim"], 2, 1.2, 2.4)


def bram(s, c, behind):
    if behind:
        return
    s.part(flow([(-62, -10), (-56, -56), (0, -76), (58, -54), (64, -8), (58, 20), (-58, 20)]),
           darker(c["hair"], .12), 5, 2)
    skull(s, c["skin"])
    ear(s, c["skin"])
    face(s, c["skin"], "#7a4a2c", "open", "none", None, cheeks="#e8705f")
    beard(s, c["hair"], [(-60, 6), (-44, 26), (-20, 30), (9, 34), (36, 30), (54, 6), (64, 30), (54, 64),
                         (30, 84), (6, 92), (-20, 84), (-48, 64), (-66, 34)])
    s.part(ellipse(12, 20, 11, 8.5), mix(c["skin"], CORAL, .3), 3, 1.6)
    for x, flip in ((-16, False), (31, True)):
        with s.at(x, -12, flip=flip):
            s.part(flow([(-14, 2), (-4, -8), (13, -3), (12, 5), (-2, 3)]), darker(c["hair"], .1), 2, 1.2, 2.4,
                   False)
    hair(s, c["hair"], [(50, -26), (26, -32), (-2, -28), (-30, -30), (-50, -18)], -4, -80, 62)


def isolde(s, c, behind):
    if behind:
        s.part(circle(-6, -94, 27), c["hair"], 6, 2.4)
        s.stroke(path("M -24 -102 Q -6 -114 12 -100 M -22 -88 Q -4 -98 14 -86"), darker(c["hair"], .35), 2.8,
                 .8)
        s.part(flow([(-64, -10), (-54, -58), (2, -76), (58, -56), (64, -8), (54, 22), (-56, 22)]),
               darker(c["hair"], .12), 5, 2)
        return
    skull(s, c["skin"])
    ear(s, c["skin"])
    s.part(drop(-56, 32, 6), c["trim"], 1.6, 1, 2.2)
    face(s, c["skin"], "#8f4a6a", "strict", "line", darker(c["hair"], .55), (6, 6), "#f3a08f", True)
    hair(s, c["hair"], [(56, -14), (34, -36), (8, -50), (-24, -38), (-52, -16)], 0, -76, 62,
         ("M 8 -72 V -52", "M 26 -68 Q 40 -54 46 -32", "M -10 -70 Q -34 -56 -40 -32"))
    s.part(box(-22, -80, 34, 9, 4.5), c["cloth"], 2, 1.2, 2.6)
    s.flat(circle(24, 30, 1.9), darker(c["skin"], .7))


def pip(s, c, behind):
    if behind:
        return
    ear(s, c["skin"], "great")
    skull(s, c["skin"])
    face(s, c["skin"], "#b5794a", "open", "gap", darker(c["hair"], .35), (-4, -4), "#f07a6a")
    s.part(ellipse(12, 20, 8, 6.5), mix(c["skin"], CORAL, .3), 2.4, 1.4)
    for x, y, turn in ((-48, -16, -18), (-26, -24, 0), (46, -20, 20)):
        with s.at(x, y, turn=turn):
            s.part(flow([(-11, -12), (12, -12), (6, 10), (0, 2), (-8, 10)]), c["hair"], 3, 1.6)
    s.part(path("M -64 -20 C -66 -84 -20 -122 30 -112 C 76 -102 96 -64 90 -28 C 82 -46 72 -56 60 -58 C 66 "
                "-46 66 -30 64 -20 Q 0 -46 -64 -20 Z"), c["cloth"], 8, 2.6)
    s.part(path("M -70 -10 Q 0 -46 70 -10 L 66 -28 Q 0 -62 -66 -28 Z"), lighter(c["cloth"], .4), 4, 2)
    s.part(circle(90, -22, 10), GOLD, 3, 1.6)
    s.stroke(path("M 84 -19 H 96"), width=2.4)


def orrin(s, c, behind):
    if behind:
        s.part(flow([(-64, -20), (-40, -60), (40, -60), (66, -20), (74, 40), (60, 76), (-62, 76), (-76, 36)]),
               darker(c["hair"], .14), 6, 2)
        return
    skull(s, c["skin"])
    face(s, c["skin"], "#4f6fb0", "open", "none", None)
    s.part(ellipse(12, 21, 9, 8), mix(c["skin"], CORAL, .28), 3, 1.6)
    beard(s, c["hair"], [(-60, 4), (-46, 28), (-18, 32), (9, 36), (36, 31), (54, 4), (66, 36), (58, 82),
                         (38, 118), (10, 148), (-16, 120), (-50, 84), (-68, 38)])
    s.stroke(path("M -28 54 Q -20 92 2 124 M 32 54 Q 30 92 14 126 M 4 50 V 108"), darker(c["hair"], .28), 2.8,
             .7)
    glasses(s)
    for x, flip in ((-17, False), (32, True)):
        with s.at(x, -15, flip=flip):
            s.part(flow([(-17, 5), (-4, -8), (14, -3), (12, 5), (-2, 3)]), c["hair"], 2, 1.2, 2.4, False)
    s.part(path("M -50 -34 C -40 -80 -20 -130 34 -168 C 40 -160 30 -144 36 -134 C 48 -98 54 -64 58 -34 Q 4 "
                "-58 -50 -34 Z"), c["cloth"], 9, 2.6)
    s.part(path("M -84 -18 C -70 -56 78 -56 92 -18 C 60 -36 -50 -38 -84 -18 Z"), darker(c["cloth"], .08), 5,
           2.2)
    s.part(path("M -50 -36 Q 4 -60 57 -36 L 55 -50 Q 4 -73 -45 -50 Z"), c["trim"], 2.4, 1.4)
    for x, y, size in ((4, -84, 9), (30, -104, 6.5), (20, -132, 6), (-18, -72, 6), (42, -72, 5.5)):
        s.flat(star(x, y, size, round=1.5), "#ffe9a0")


def mirelle(s, c, behind):
    if behind:
        s.part(flow([(-66, -20), (-48, -66), (4, -80), (58, -62), (72, -10), (80, 70), (70, 140), (40, 166),
                     (-6, 158), (-52, 172), (-82, 130), (-82, 50)]), darker(c["hair"], .14), 8, 2.4)
        for x, bend in ((-54, -10), (-26, -4), (52, 8)):
            s.stroke(path("M", x, 30, "Q", x + bend, 90, x + bend * .4, 148), darker(c["hair"], .38), 3, .7)
        return
    skull(s, c["skin"])
    ear(s, c["skin"], "pointed")
    face(s, c["skin"], "#3f9f9a", "open", "small", darker(c["hair"], .35), (-3, -3), "#f59aa0", True)
    hair(s, c["hair"], [(60, 36), (50, -8), (24, -30), (4, -38), (-26, -24), (-46, -4), (-56, 40)], 44, -78,
         65, ("M 6 -74 V -44", "M 28 -68 Q 44 -48 50 -24", "M -14 -70 Q -38 -50 -42 -22"))
    flower(s, 48, -44, 1.15, "#fff2f6")


def kestrel(s, c, behind):
    if behind:
        s.part(flow([(-74, -10), (-62, -66), (-10, -88), (52, -76), (78, -20), (76, 36), (52, 70), (-54, 70),
                     (-78, 36)]), darker(c["cloth"], .22), 7, 2.2)
        return
    skull(s, c["skin"])
    face(s, c["skin"], "#d49a3c", "sly", "small", c["hair"], (4, 4), "#d9694f", True)
    hair(s, c["hair"], [(52, -12), (36, -24), (6, -20), (-26, -18), (-50, 2)], 12, -70, 58)
    s.part(path("M -66 40 C -84 -10 -76 -70 -8 -94 C -2 -98 8 -98 12 -92 C 74 -74 86 -10 68 42 C 66 -4 54 "
                "-44 6 -50 C -42 -44 -60 -6 -66 40 Z"), c["cloth"], 8, 2.6)
    s.stroke(path("M -60 20 C -62 -20 -42 -52 6 -58 C 50 -52 64 -20 62 20"), c["second"], 3, .9)
    with s.at(-58, -44, turn=-34):
        s.part(path("M 0 8 C -16 -14 -12 -48 6 -66 C 16 -46 16 -14 6 8 Z"), CORAL, 4, 2)
        s.stroke(path("M 3 8 C 0 -16 2 -36 6 -56"), darker(CORAL, .5), 2.6)
    braid(s, -54, 36, c["hair"], 4, 6, c["trim"])


def tovi(s, c, behind):
    if behind:
        return
    s.part(soft([(-62, 20), (-84, -8), (-66, -18), (-82, -52), (-52, -50), (-50, -88), (-20, -70), (2, -108),
                 (22, -74), (56, -92), (54, -56), (86, -56), (68, -22), (84, 0), (62, 22)], 5),
                 darker(c["hair"], .1), 7, 2.4)
    skull(s, c["skin"])
    ear(s, c["skin"])
    face(s, c["skin"], "#c4522f", "open", "smirk", darker(c["hair"], .35), (5, -9))
    for x, y in ((-34, 18), (-27, 23), (-38, 26), (40, 18), (46, 23), (37, 25)):
        s.flat(circle(x, y, 1.9), mix(c["skin"], "#b5563c", .65))
    s.part(soft([(-62, 6), (-66, -40), (-34, -72), (6, -80), (46, -70), (66, -38), (62, 4), (50, -18),
                 (44, -6), (30, -28), (20, -10), (2, -32), (-12, -12), (-24, -30), (-38, -2), (-46, -16)], 4),
                 c["hair"], 6, 2.6)
    for tip, root in (((-30, -62), (-12, -40)), ((10, -72), (14, -44)), ((42, -62), (40, -38))):
        s.stroke(path("M", *tip, "L", *root), lighter(c["hair"], .55), 4, .8)


def greta(s, c, behind):
    if behind:
        for x, turn in ((-58, 8), (64, -8)):
            braid(s, x, 24, c["hair"], 5, turn, CORAL)
        return
    skull(s, c["skin"])
    face(s, c["skin"], "#4f6fb0", "open", "grin", darker(c["hair"], .35), (4, 4))
    hair(s, c["hair"], [(54, 10), (42, -14), (14, -14), (-16, -12), (-44, 4), (-54, 26)], 26, -68, 60)
    s.part(path("M -64 -20 C -58 -66 -40 -98 4 -98 C 48 -98 64 -66 70 -20 Q 4 -44 -64 -20 Z"), c["cloth"], 8,
           2.8)
    s.part(path("M -80 -4 C -76 -24 -70 -30 -64 -32 Q 4 -58 70 -32 C 76 -30 82 -24 86 -4 Q 4 -36 -80 -4 Z"),
           lighter(c["cloth"], .25), 5, 2.2)
    s.stroke(path("M -58 -40 Q 4 -64 64 -40"), c["trim"], 5)
    s.part(circle(4, -102, 11), c["trim"], 3, 1.8)
    s.part(star(4, -66, 11, round=2), c["trim"], 2, 1.2, 2.4, False)


def sable(s, c, behind):
    if behind:
        s.part(flow([(-66, -20), (-48, -64), (4, -78), (58, -60), (72, -14), (74, 40), (58, 80), (30, 66),
                     (-20, 70), (-58, 84), (-76, 40)]), darker(c["hair"], .1), 6, 2)
        return
    beast_ears(s, c["hair"], "#c78ab0")
    skull(s, c["skin"])
    face(s, c["skin"], "#f5b94a", "sly", "none", c["hair"], (5, 5), "#e58a9a", True)
    s.part(flow([(-58, 28), (-20, 38), (22, 38), (56, 26), (62, 50), (40, 72), (0, 78), (-44, 72),
                 (-66, 50)]), c["cloth"], 6, 2.4)
    s.stroke(path("M -50 46 Q 2 62 54 44"), darker(c["cloth"], .4), 3, .8)
    hair(s, c["hair"], [(59, 34), (54, -10), (38, -22), (14, -16), (-8, 14), (-30, 22), (-44, 4), (-59, 30)],
         34, -78, 65, ("M 14 -72 Q -6 -40 -12 -2", "M 26 -66 Q 38 -44 40 -30"))


def fennick(s, c, behind):
    if behind:
        s.part(flow([(-66, -16), (-50, -62), (4, -76), (58, -60), (70, -14), (72, 26), (54, 48), (-56, 48),
                     (-72, 26)]), darker(c["hair"], .14), 6, 2)
        return
    beast_ears(s, c["hair"], "#fff0da", "#5a3b3a")
    skull(s, c["skin"])
    face(s, c["skin"], "#5f8f5a", "open", "smile", darker(c["hair"], .35), (-5, -5))
    for flip in (False, True):
        with s.at(6 if flip else 0, flip=flip):
            s.part(soft([(-56, 4), (-84, 18, 3), (-68, 26), (-80, 42, 3), (-50, 44)], 5), "#fff4e2", 3, 1.8)
    glasses(s, "half")
    s.part(soft([(8, 17), (16, 17), (12, 23)], 3), INK, 0, 0, 1, False)
    hair(s, c["hair"], [(56, 6), (40, -14), (20, -8), (2, -24), (-22, -8), (-44, -2)], 10, -78, 63,
         ("M 6 -72 Q 8 -46 4 -32", "M -16 -68 Q -26 -46 -24 -22"))
    s.part(flow([(2, -74), (-12, -100), (12, -92), (20, -74)]), c["hair"], 4, 2)


def marrow(s, c, behind):
    if behind:
        return
    ear(s, c["skin"], "great")
    skull(s, c["skin"])
    face(s, c["skin"], "#c98f2f", "sleepy", "none", None, cheeks="#d98a5f")
    beard(s, c["hair"], [(-60, 10), (-40, 34), (-14, 40), (10, 42), (36, 38), (56, 10), (66, 40), (54, 70),
                         (30, 80), (8, 92), (-18, 80), (-46, 76), (-66, 42)], False)
    for x in (-8, 27):
        s.part(soft([(x - 6, 45), (x + 6, 45), (x + 1, 24, 2)], 3), "#fff4dc", 2, 1.2, 2.6)
    s.stroke(path("M -18 45 Q 10 52 37 45"), width=3.2)
    s.part(ellipse(12, 20, 14, 10), darker(c["skin"], .08), 4, 2)
    for x, y, size in ((-44, 60, .7), (34, 66, .6)):
        flower(s, x, y, size, "#fff2dc", GOLD, 5)
    straw = "#ecc873"
    s.part(path("M -44 -32 C -44 -78 -28 -94 6 -94 C 40 -94 52 -78 54 -32 Z"), straw, 7, 2.4)
    s.part(path("M -94 -18 C -70 -48 78 -48 102 -18 C 70 -24 -60 -24 -94 -18 Z"), straw, 5, 2.2)
    s.part(path("M -46 -36 Q 4 -48 55 -36 L 54 -52 Q 4 -64 -45 -52 Z"), CORAL, 3, 1.6)
    s.stroke(path("M -30 -72 Q 4 -84 40 -72"), darker(straw, .35), 2.6, .7)
    flower(s, -28, -50, 1, "#fff2f6")


def juno(s, c, behind):
    curls = [(-62, -6, 26), (-64, -42, 28), (-42, -74, 30), (-6, -90, 32), (34, -82, 30), (62, -52, 30),
             (70, -12, 27), (62, 24, 20), (-62, 26, 20)]
    if behind:
        cloud_hair = " ".join(ellipse(*curl) for curl in curls) + " " + ellipse(2, -30, 60)
        s.stroke(cloud_hair, width=9)
        s.part(cloud_hair, darker(c["hair"], .06), 8, 3, 0, False)
        return
    skull(s, c["skin"])
    face(s, c["skin"], "#8a5a3a", "open", "small", "#d8d0e2", (-4, -4), "#c95f4f", True)
    front = " ".join(ellipse(*curl) for curl in ((-50, -30, 17), (-34, -48, 19), (-8, -56, 19), (20, -55, 19),
                                                 (44, -42, 18), (57, -20, 14)))
    s.stroke(front, width=6)
    s.part(front, c["hair"], 5, 2.4, 0, False)
    for x, y in ((-36, -54), (-8, -63), (22, -61), (46, -46)):
        s.stroke(path("M", x - 7, y + 4, "Q", x, y - 6, x + 8, y + 3), darker(c["hair"], .25), 2.6, .7)
    s.flat(circle(29, 9, 15), "#dff3ff", .35)
    s.stroke(circle(29, 9, 15.5), INK, 6.4)
    s.stroke(circle(29, 9, 15.5), GOLD, 3.2)
    s.stroke(path("M 44 14 Q 56 34 50 58"), GOLD, 2.6)
    s.part(circle(-56, 24, 6), GOLD, 1.6, 1, 2.2)


def caspian(s, c, behind):
    if behind:
        return
    s.part(flow([(-62, -4), (-50, -50), (52, -50), (64, -4), (60, 24), (-60, 24)]), darker(c["hair"], .1), 5,
           2)
    skull(s, c["skin"])
    s.flat(path("M -50 22 Q -20 30 9 27 Q 40 30 54 18 C 50 42 28 56 6 56 C -20 57 -42 44 -50 22 Z"),
           c["hair"], .32)
    face(s, c["skin"], "#4f86c0", "happy", "grin", c["hair"], (-4, -4))
    s.part(ellipse(12, 20, 8, 6.5), mix(c["skin"], CORAL, .25), 2.4, 1.4)
    leather = "#9a6038"
    s.part(path("M -66 30 C -80 -40 -52 -84 4 -84 C 60 -84 84 -40 70 30 L 54 34 C 58 4 58 -20 46 -30 Q 4 -46 "
                "-40 -30 C -54 -18 -54 6 -48 34 Z"), leather, 8, 2.6)
    s.stroke(path("M 4 -82 V -44"), darker(leather, .35), 2.8)
    s.part(path("M -64 -28 Q 4 -62 72 -28 L 70 -42 Q 4 -76 -62 -42 Z"), darker(leather, .25), 3, 1.6)
    for x in (-20, 28):
        s.part(ellipse(x, -48, 21, 16), GOLD, 3, 1.8)
        s.part(ellipse(x, -48, 14, 10), "#a8e0f5", 0, 0, 2.8, False)
        s.gleam(x - 4, -51, 5, 2.6)


def nettie(s, c, behind):
    if behind:
        for x, turn in ((-74, 18), (80, -18)):
            with s.at(x, 8, turn=turn):
                s.part(flow([(0, -22), (24, 0), (20, 38), (0, 62), (-18, 38), (-24, 0)]), c["hair"], 6, 2.4)
                s.stroke(path("M -6 4 Q -8 28 -1 46 M 8 2 Q 10 24 6 40"), darker(c["hair"], .35), 2.8, .7)
                s.part(box(-11, -24, 22, 9, 4), c["trim"], 2, 1.2)
        return
    skull(s, c["skin"])
    face(s, c["skin"], "#8f5ac4", "open", "o", darker(c["hair"], .4), (-6, -6), "#f58a8a", True)
    hair(s, c["hair"], [(56, 4), (40, -14), (12, -12), (-18, -12), (-44, -4)], 14, -72, 62)
    s.part(path("M -48 -34 C -48 -78 -36 -116 6 -134 C 44 -150 92 -128 104 -92 C 84 -102 70 -98 62 -88 C 58 "
                "-68 58 -50 58 -34 Q 4 -56 -48 -34 Z"), c["cloth"], 9, 2.6)
    s.part(path("M -106 -6 C -92 -54 100 -54 114 -6 C 92 -24 50 -34 4 -34 C -42 -34 -82 -24 -106 -6 Z"),
           darker(c["cloth"], .06), 6, 2.4)
    s.part(path("M -49 -38 Q 4 -60 58 -38 L 57 -54 Q 4 -76 -48 -54 Z"), c["second"], 3, 1.6)
    flower(s, -30, -52, 1.2, c["second"], "#ffe07a", 5)


def ash(s, c, behind):
    if behind:
        s.glow(4, -50, 130, c["hair"], .6)
        flame = path("M -62 10 C -86 -18 -74 -50 -58 -66 C -56 -52 -48 -46 -42 -46 C -50 -84 -22 -112 -2 "
                     "-134 C -2 -108 14 -100 22 -88 C 28 -100 28 -112 26 -122 C 56 -100 58 -78 54 -60 C 64 "
                     "-64 68 -74 68 -82 C 90 -54 86 -14 66 12 Z")
        s.part(flame, c["hair"], 6, 3, light=WHITE)
        s.part(path("M -40 4 C -52 -26 -40 -46 -30 -54 C -26 -44 -20 -42 -16 -44 C -18 -70 -6 -84 4 -96 C 6 "
                    "-78 18 -70 22 -58 C 28 -62 32 -70 34 -78 C 52 -56 56 -20 44 6 Z"),
                    lighter(c["hair"], .6), 0, 0, 0, False)
        return
    skull(s, c["skin"])
    face(s, c["skin"], c["hair"], "glow", "none", None, cheeks=None)
    s.part(path("M -60 -18 C -56 -54 -30 -64 2 -64 C 36 -64 58 -52 61 -16 Q 34 -36 2 -36 Q -34 -36 -60 -18 "
                "Z"), c["cloth"], 5, 2.2)
    s.part(star(4, -49, 10, 6, 4, 2), c["trim"], 2, 1.2, 2.4, False)
    s.part(path("M -44 34 Q 6 52 52 32 L 46 56 Q 6 72 -36 58 Z"), c["cloth"], 5, 2.2)
    for x in (-18, 5, 28):
        s.stroke(path("M", x, 46, "v 11"), c["hair"], 3.6)


HEADS = {10001001: wren, 10001002: bram, 10001003: isolde, 10001004: pip, 10001005: orrin, 10001006: mirelle,
         10001007: kestrel, 10001008: tovi, 10001009: greta, 10001010: sable, 10001011: fennick, 10001012: marrow,
         10001013: juno, 10001014: caspian, 10001015: nettie, 10001016: ash}


# Bodies. The hips are (0, 0), the neck is at (0, -86).

def torso(s, color, wide=36, hem=16, flare=8, top=30):
    s.part(soft([(-top, -86, 14), (top, -86, 14), (wide, -20, 20), (wide + flare, hem, 8),
                 (-wide - flare, hem, 8), (-wide, -20, 20)], 10), color, 7, 2.4)


def buckle_belt(s, color, wide=39, y=-14):
    s.part(path("M", -wide, y, "Q 2", y + 9, wide, y, "V", y + 11, "Q 2", y + 20, -wide, y + 11, "Z"), color,
           2.4, 1.4, 2.8, False)
    s.part(box(-4, y + 1, 18, 15, 4), GOLD, 2, 1.4, 2.6, False)


def collar(s, color, deep=18):
    s.part(path("M -27 -88 H 29 L 6", -88 + deep * 1.5, "Z"), color, 2.4, 1.4, 2.8, False)


def scarf(s, color, stripes=None):
    s.part(flow([(30, -82), (44, -66), (50, -34), (34, -36), (22, -66)]), darker(color, .1), 4, 2)
    s.part(flow([(-40, -88), (-12, -80), (16, -80), (42, -88), (44, -72), (20, -60), (-14, -60), (-42, -72)]),
           color, 5, 2.2)
    for x in stripes or ():
        s.stroke(path("M", x, -78, "l -3 14"), CREAM, 6)


def cloak(s, color, long=40, wide=62):
    s.part(soft([(-28, -86, 12), (28, -86, 12), (wide, long, 12), (0, long + 12, 24), (-wide - 6, long, 12)],
                10), color, 8, 2.4)


def back(s, number, c):
    """The cloaks of those who have one."""
    colors = {1: c["cloth"], 3: darker(c["cloth"], .3), 9: CORAL, 10: c["cloth"]}
    if number in colors:
        cloak(s, colors[number], 20)


def gown(s, color, trim, hem=44, wide=56):
    s.part(soft([(-30, -86, 14), (30, -86, 14), (34, -36, 20), (wide, hem, 10), (0, hem + 7, 30),
                 (-wide, hem, 10), (-34, -36, 20)], 10), color, 8, 2.4)
    s.part(path("M", -wide + 1.6, hem - 13, "Q 0", hem + 1, wide - 1.6, hem - 13, "L", wide + 1, hem - 2,
                "Q 0", hem + 13, -wide - 1, hem - 2, "Z"), trim, 2, 1.2, 2.6, False)


def gorget(s, color, trim):
    s.part(soft([(-34, -86, 12), (34, -86, 12), (37, -38, 14), (0, -20, 16), (-37, -38, 14)], 10), color, 7,
           2.6)
    s.stroke(path("M 2 -80 V -24"), darker(color, .35), 2.8)
    s.part(star(2, -58, 13, 7, 4, 2), trim, 2, 1.2, 2.6, False)


def body(s, number, c):
    """What each of them wears."""
    cloth, second, trim = c["cloth"], c["second"], c["trim"]
    if number == 1:    # lamplighter
        torso(s, second)
        buckle_belt(s, WOOD)
        s.part(path("M -32 -86 H 32 L 46 -38 Q 24 -28 14 -50 L 2 -70 L -12 -48 Q -28 -26 -48 -38 Z"), cloth,
               6, 2.4)
        scarf(s, trim)
    elif number == 2:  # stable keeper
        torso(s, cloth, 46, 16, 4, 38)
        s.part(soft([(-22, -66), (24, -66), (34, -14, 14), (36, 20, 12), (-34, 20, 12), (-32, -14, 14)], 6),
               second, 5, 2.2, 3, False)
        s.stroke(path("M -22 -64 L -30 -84 M 24 -64 L 30 -84"), darker(second, .25), 7)
        s.part(box(-14, -18, 32, 22, 6), lighter(second, .2), 3, 1.6, 2.8, False)
    elif number == 3:  # duelling mistress
        torso(s, cloth, 34, 26, 14)
        s.part(path("M -26 -88 H 30 L 16 -30 L 2 -22 L -10 -30 Z"), second, 3, 1.6, 2.8, False)
        s.part(path("M -32 -86 L -8 -92 L -4 -62 Z M 34 -86 L 12 -92 L 8 -62 Z"), lighter(cloth, .18), 3, 1.6,
               2.8, False)
        buckle_belt(s, darker(cloth, .35), 37)
        for y in (-52, -40):
            s.flat(circle(2, y, 3), trim)
    elif number == 4:  # gnome
        torso(s, cloth, 34, 12, 6, 26)
        collar(s, trim, 14)
        buckle_belt(s, second, 37, -16)
        s.part(box(-38, -6, 20, 18, 6), darker(second, .1), 3, 1.6)
    elif number == 5:  # astronomer
        gown(s, cloth, trim, 46, 58)
        s.part(path("M -12 -84 H 16 L 26 40 Q 4 46 -20 40 Z"), second, 3, 1.8, 2.8, False)
        for x, y, size in ((-34, -4, 7), (42, 10, 7), (-28, -44, 5), (-40, 24, 5)):
            s.flat(star(x, y, size, round=1.5), "#ffe9a0")
    elif number == 6:  # healer
        gown(s, cloth, second, 46, 56)
        s.part(path("M -36 -30 Q 2 -18 36 -30 L 35 -19 Q 2 -8 -35 -19 Z"), second, 2.4, 1.4, 2.8, False)
        collar(s, c["skin"], 14)
        s.part(drop(2, -62, 7), MINT, 1.6, 1, 2.4, False)
    elif number == 7:  # scout
        torso(s, second, 33, 18, 8, 28)
        s.part(path("M -30 -86 H 32 L 40 -46 Q 6 -62 -38 -40 Z"), cloth, 5, 2.2)
        s.stroke(path("M -26 -78 L 36 2"), INK, 10)
        s.stroke(path("M -26 -78 L 36 2"), WOOD, 5.6)
        buckle_belt(s, WOOD, 36)
    elif number == 8:  # fire student
        torso(s, cloth, 34, 14, 5)
        s.part(path("M -14 -88 H 18 L 14 16 H -10 Z"), CREAM, 3, 1.6, 2.8, False)
        s.part(path("M -4 -76 H 8 L 11 -36 L 2 -26 L -7 -36 Z"), second, 2, 1.2, 2.6, False)
        buckle_belt(s, darker(cloth, .3), 36)
        s.part(drop(-26, -56, 8), second, 1.6, 1, 2.2, False)
    elif number == 9:  # gate knight
        torso(s, second, 38, 18, 10)
        gorget(s, cloth, trim)
        buckle_belt(s, WOOD, 42)
    elif number == 10:  # courier
        torso(s, second, 31, 12, 6, 27)
        s.part(path("M -29 -84 H 30 L 34 -40 Q 4 -28 -33 -40 Z"), cloth, 5, 2.2)
        buckle_belt(s, trim, 34)
    elif number == 11:  # librarian
        torso(s, second, 33, 14, 6)
        s.part(path("M -30 -86 L -10 -86 L 2 -44 L 14 -86 L 32 -86 L 40 14 L 8 12 L 2 -4 L -4 12 L -40 14 Z"),
               cloth, 5, 2.2)
        s.part(flow([(2, -72), (-14, -82), (-14, -64)]) + flow([(2, -72), (18, -82), (18, -64)]), CORAL, 2,
               1.2, 2.4, False)
        for y in (-32, -18):
            s.flat(circle(-8, y, 2.8), trim)
    elif number == 12:  # gardener
        torso(s, second, 46, 18, 4, 38)
        s.part(soft([(-30, -54), (32, -54), (44, 20, 10), (-42, 20, 10)], 6), cloth, 6, 2.2, 3, False)
        s.stroke(path("M -28 -52 L -32 -84 M 30 -52 L 34 -84"), darker(cloth, .15), 8)
        s.part(box(-12, -30, 32, 24, 6), lighter(cloth, .18), 3, 1.6, 2.8, False)
        flower(s, 4, -30, .7, trim, GOLD, 5)
    elif number == 13:  # headmistress
        gown(s, cloth, trim, 46, 60)
        s.part(path("M -34 -86 Q 2 -60 36 -86 L 44 -56 Q 2 -30 -42 -56 Z"), second, 4, 2)
        s.part(star(2, -48, 11, round=2.5), trim, 2, 1.2, 2.6, False)
    elif number == 14:  # sky sailor
        torso(s, cloth, 38, 16, 6, 33)
        s.part(path("M -10 -86 H 14 L 12 16 H -8 Z"), second, 3, 1.6, 2.8, False)
        buckle_belt(s, WOOD, 42)
        scarf(s, trim, (-26, -4, 20))
    elif number == 15:  # child witch
        gown(s, cloth, c["second"], 32, 48)
        collar(s, CREAM, 12)
        s.part(flow([(2, -70), (-15, -80), (-15, -60)]) + flow([(2, -70), (19, -80), (19, -60)]), c["second"],
               2, 1.2, 2.4, False)
    elif number == 16:  # lantern spirit
        s.part(soft([(-38, -86, 16), (38, -86, 16), (44, -20, 14), (30, 18, 10), (-30, 18, 10),
                     (-44, -20, 14)], 10), cloth, 8, 2.6)
        s.part(soft([(-20, -62), (22, -62), (26, -10), (-24, -10)], 7), second, 0, 0, 3, False)
        s.glow(1, -36, 34, WHITE, .9)
        s.part(drop(1, -32, 14), c["hair"], 2, 1.4, 0, False)
        s.stroke(path("M -8 -62 L -10 -10 M 10 -62 L 12 -10"), width=3)
    else:
        raise KeyError(f"body() draws nothing for {number}")


def arm(s, sleeve, hand, cuff=None, thick=13):
    s.part(soft([(-thick, -9), (thick, -9), (thick + 1, 32), (-thick - 1, 32)], 11), sleeve, 5, 2)
    s.part(circle(0, 42, 11.5), hand, 3, 1.8)
    if cuff:
        s.part(box(-thick - 2.5, 24, 2 * thick + 5, 10, 5), cuff, 2, 1.4)


def leg(s, cloth, shoe=SHOE):
    s.part(box(-10, -8, 20, 44, 6), cloth, 4, 1.6)
    s.part(path("M -13 26 H 10 Q 12 36 20 37 Q 29 39 28 52 H -13 Q -15 38 -13 26 Z"), shoe, 4, 2)


# Weapons, upright; the hand is at (0, 0).

def pole(s, up, down, color=WOOD, width=9):
    s.part(box(-width / 2, -up, width, up + down, width / 2), color, 2.6, 1.4)


def lamp_pole(s, c):
    s.rope(path("M 0 -96 C 0 -132 34 -132 36 -108"), WOOD, 7)
    pole(s, 100, 86)
    lantern(s, 36, -74, 1.05)


def hammer(s, c):
    pole(s, 74, 40, WOOD, 11)
    s.part(box(-38, -104, 76, 46, 10), "#b9c2da", 7, 2.6)
    for x in (-38, 22):
        s.part(box(x, -104, 16, 46, 5), GOLD, 3, 1.6)


def rapier(s, c):
    s.part(soft([(-3.5, -16), (3.5, -16), (1.5, -128), (-1.5, -128)], 1), "#e4eaf8", 1.6, 1, 2.6)
    s.part(path("M -20 -14 Q 0 -26 20 -14 Q 22 8 4 12 L 4 -4 Q 0 -8 -20 -14 Z"), GOLD, 2.6, 1.6)
    s.part(circle(0, 15, 5.5), GOLD, 1.6, 1)


def slingshot(s, c):
    s.rope(path("M 0 14 V -18 C 0 -34 -22 -30 -22 -54 M 0 -18 C 0 -34 22 -30 22 -54"), WOOD, 9)
    s.stroke(path("M -22 -50 Q 0 -30 22 -50"), INK, 6)
    s.stroke(path("M -22 -50 Q 0 -30 22 -50"), CORAL, 3)
    s.part(circle(0, -42, 10), "#8fd07f", 3, 1.6)
    s.stroke(path("M 0 -51 q 2 -6 8 -7"), width=3)


def star_staff(s, c):
    pole(s, 86, 90, WOOD, 9)
    s.glow(0, -112, 46, "#ffe9a0", .8)
    s.part(circle(0, -112, 25), "#6f8fe8", 6, 2.6)
    s.part(star(0, -112, 14, round=3), "#ffe27a", 2, 1.2, 2.6, False)
    s.add(f'<g fill="none" transform="rotate(-22 0 -112)"><ellipse cx="0" cy="-112" rx="36" ry="10" '
          f'stroke="{INK}" stroke-width="7"/><ellipse cx="0" cy="-112" rx="36" ry="10" stroke="{GOLD}" '
          f'stroke-width="3.4"/></g>')
    s.part(box(-10, -88, 20, 9, 4), GOLD, 2, 1.4)


def harp(s, c):
    with s.at(8, -16):
        for x, top, foot in ((-8, -34, 20), (2, -38, 14), (12, -40, 7), (22, -42, -2)):
            s.stroke(path("M", x, top, "V", foot), "#fff3cf", 2.4)
        s.rope(path("M -18 26 C -30 -10 -28 -40 -10 -52 C 4 -36 22 -40 36 -50 C 38 -18 18 16 -18 26 Z"), GOLD,
               8)
        with s.at(-34, -76, .34):
            shell(s, "#f7a8c4")


def longbow(s, c):
    s.stroke(path("M -14 -78 L -14 78"), INK, 4.6)
    s.stroke(path("M -14 -78 L -14 78"), "#fff4dc", 1.8)
    s.rope(path("M -16 -80 C 16 -60 8 -24 4 0 C 8 24 16 60 -16 80"), mix(WOOD, "#3f8f86", .25), 10)
    s.part(box(-4, -13, 15, 26, 6), c["trim"], 2.4, 1.4)


def ember_wand(s, c):
    pole(s, 44, 22, darker(WOOD, .15), 9)
    s.glow(0, -66, 48, "#ffb04a", .85)
    with s.at(-33, -112, .68):
        energy(s)


def bell_mace(s, c):
    pole(s, 50, 40, WOOD, 10)
    s.part(path("M 0 -112 C 30 -112 24 -78 36 -58 Q 38 -48 28 -48 H -28 Q -38 -48 -36 -58 C -24 -78 -30 -112 "
                "0 -112 Z"), GOLD, 7, 2.6)
    s.stroke(path("M -30 -62 Q 0 -55 30 -62"), darker(GOLD, .45), 3.4)
    s.part(circle(0, -44, 8), SILVER, 2.4, 1.4)


def dagger_up(s, c):
    s.part(path("M 0 -68 C 14 -52 13 -30 8 -12 H -8 C -13 -30 -14 -52 0 -68 Z"), "#e4eaf8", 5, 2)
    s.part(box(-17, -15, 34, 9, 4.5), c["trim"], 2, 1.4)


def great_book(s, c):
    with s.at(-24, -66, .8, -6):
        s.part(box(6, 4, 84, 92, 9), darker(c["trim"], .2), 5, 2)
        s.part(box(12, 80, 74, 12, 3), "#fff3da", 2, 0, 2.8, False)
        s.part(box(2, -2, 82, 84, 9), c["trim"], 6, 2.6)
        s.part(box(2, -2, 15, 84, 5), darker(c["trim"], .25), 2, 1.2, 2.8, False)
        s.part(star(52, 40, 20, round=4), GOLD, 3, 1.8, 2.8, False)


def spade(s, c):
    pole(s, 44, 80, WOOD, 10)
    s.part(path("M -24 -52 H 24 V -92 Q 22 -116 0 -128 Q -22 -116 -24 -92 Z"), "#c0c8dc", 7, 2.6)
    s.stroke(path("M 0 -58 V -96"), darker("#c0c8dc", .35), 3)


def quill(s, c):
    s.part(path("M -4 26 L 2 8 C -30 -30 -26 -92 26 -136 C 40 -92 36 -34 8 8 Z"), "#fbf6ff", 7, 2.6)
    s.stroke(path("M -4 28 C 4 -24 10 -70 22 -110"), width=3)
    for y, x in ((-84, 14), (-56, 8), (-28, 4)):
        s.stroke(path("M", x, y, "q 10 -4 14 -14"), darker("#fbf6ff", .3), 2.6)


def anchor(s, c):
    pole(s, 66, 46, "#8fa0c8", 11)
    s.rope(path("M -36 20 C -34 56 34 56 36 20"), "#8fa0c8", 11)
    for x, turn in ((-36, -18), (36, 18)):
        with s.at(x, 16, turn=turn):
            s.part(soft([(0, -18, 2), (13, 8), (-13, 8)], 3), "#8fa0c8", 3, 1.6)
    s.part(box(-24, -58, 48, 10, 5), GOLD, 2.4, 1.4)
    s.rope(path("M -9 -76 A 9 9 0 1 1 9 -76 A 9 9 0 1 1 -9 -76"), GOLD, 6)


def broom(s, c):
    pole(s, 66, 66, WOOD, 9)
    s.part(path("M -9 -62 C -34 -86 -30 -120 -18 -136 L -8 -126 L 0 -140 L 9 -126 L 20 -136 C 30 -118 34 -86 "
                "9 -62 Z"), "#ecc873", 6, 2.6)
    s.stroke(path("M -10 -80 Q -16 -100 -12 -118 M 2 -78 V -122 M 12 -82 Q 18 -100 14 -118"),
             darker("#ecc873", .35), 2.6)
    s.part(box(-13, -72, 26, 10, 5), CORAL, 2, 1.4)


def glow_hand(s, c):
    s.glow(0, 0, 44, c["hair"], .8)
    s.part(circle(0, 0, 17), c["cloth"], 5, 2)
    s.flat(star(0, 0, 10, 4, 4, 1), lighter(c["hair"], .6))


def lid_shield(s, c):
    with s.at(-36, -36, .74):
        s.part(circle(48, 48, 44), WOOD, 6, 3)
        s.stroke(path("M 30 10 V 86 M 48 5 V 91 M 66 10 V 86"), darker(WOOD, .35), 3)
        s.add(f'<g fill="none"><circle cx="48" cy="48" r="39" stroke="{INK}" stroke-width="11"/><circle '
              f'cx="48" cy="48" r="39" stroke="{SILVER}" stroke-width="6"/></g>')
        s.part(circle(48, 48, 12), GOLD, 3, 1.8, 3, False)


# Here and below a hero's number is the last two digits of the id.
WEAPONS = {1: lamp_pole, 2: hammer, 3: rapier, 4: slingshot, 5: star_staff, 6: harp, 7: longbow, 8: ember_wand,
           9: bell_mace, 10: dagger_up, 11: great_book, 12: spade, 13: quill, 14: anchor, 15: broom, 16: glow_hand}
OFF_HAND = {2: lid_shield, 10: dagger_up, 16: glow_hand}
# What a figure's limbs wear: sleeve, hand, cuff, trousers, shoes (names of the cast's colours, or colours).
LIMBS = {
    1: ("second", "skin", "trim", "cloth", SHOE), 2: ("cloth", "skin", None, "#6f6a8f", SHOE),
    3: ("cloth", CREAM, "second", "#f0e8f0", "#5a4470"), 4: ("cloth", "skin", "trim", "second", SHOE),
    5: ("cloth", "skin", "trim", "cloth", SHOE), 6: ("cloth", "skin", "second", "skin", "second"),
    7: ("second", "skin", "cloth", "cloth", SHOE), 8: ("cloth", "skin", "second", "#4a3f78", SHOE),
    9: ("cloth", "second", "trim", "second", "cloth"), 10: ("second", "skin", "trim", "second", "#3a2f55"),
    11: ("second", "skin", "cloth", "trim", SHOE), 12: ("second", "skin", None, "cloth", "#6a4f3f"),
    13: ("cloth", "skin", "trim", "cloth", SHOE), 14: ("cloth", "skin", "second", "#f0e0c8", SHOE),
    15: ("cloth", "skin", "second", "#e9dcf2", "#5a4470"), 16: ("cloth", "second", "trim", "cloth", "cloth")}
SIZES = {2: 1.08, 4: .86, 12: 1.08, 15: .88, 16: 1.05}
BROAD = (2, 12, 16)


def joints(number):
    """Where the parts of a figure meet, its soles being at y = 0."""
    reach = 38 if number in BROAD else 31
    return {"hips": (0, -52), "neck": (0, -138), "near_arm": (-reach, -124), "far_arm": (reach + 1, -124),
            "near_leg": (-15, -52), "far_leg": (17, -52)}


def limb(s, number, c, part):
    """near_arm, far_arm, near_leg or far_leg."""
    sleeve, hand, cuff, trousers, shoe = (c.get(name, name) if name else None for name in LIMBS[number])
    with s.at():
        if part.endswith("arm"):
            arm(s, sleeve if part == "near_arm" else darker(sleeve, .1), hand, cuff,
                15 if number in BROAD else 13)
        else:
            leg(s, trousers if part == "near_leg" else darker(trousers, .12), shoe)


def head(s, id, c, behind):
    with s.at(2, -47):
        HEADS[id](s, c, behind)


# How far the weapon leans away from the face; heavy ones are carried low.
TILTS = {5: (-66, 17), 6: (-70, 12), 7: (-72, 16), 8: (-70, 22), 9: (-72, 34), 11: (-78, 10),
         12: (-66, 18), 13: (-58, 16), 14: (-64, 12), 15: (-70, 20)}


def figure(s, id, c, near_turn=24):
    """The whole hero, standing at (0, 0)."""
    number = id % 100
    far_turn, weapon_turn = TILTS.get(number, (-62, 12))
    at = joints(number)
    with s.at(size=SIZES.get(number, 1)):
        with s.at(*at["neck"]):
            head(s, id, c, True)
        with s.at(*at["hips"]):
            back(s, number, c)
        grip = lambda turn: (-42 * math.sin(math.radians(turn)), 42 * math.cos(math.radians(turn)))
        x, y = grip(far_turn)
        with s.at(at["far_arm"][0] + x, at["far_arm"][1] + y, turn=weapon_turn):
            WEAPONS[number](s, c)
        with s.at(*at["far_arm"], turn=far_turn):
            limb(s, number, c, "far_arm")
        if number == 16:
            with s.at(at["far_arm"][0] + x, at["far_arm"][1] + y):
                glow_hand(s, c)
        for part in ("far_leg", "near_leg"):
            with s.at(*at[part]):
                limb(s, number, c, part)
        with s.at(*at["hips"]):
            body(s, number, c)
        with s.at(*at["neck"]):
            head(s, id, c, False)
        with s.at(*at["near_arm"], turn=near_turn):
            limb(s, number, c, "near_arm")
        if number in OFF_HAND:
            x, y = grip(near_turn)
            with s.at(at["near_arm"][0] + x, at["near_arm"][1] + y, turn=-14):
                OFF_HAND[number](s, c)
