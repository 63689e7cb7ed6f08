"""The three pets. They stand at (0, 0), face the right and are about 170 tall.

Like the heroes they are drawn in parts: body around the middle of its foot, head around the neck, wings and
tail around their roots. JOINTS says where those meet.
"""
from heroes import *

JOINTS = {"tail": (-34, -34), "far_wing": (34, -66), "body": (0, 0), "near_wing": (-34, -66),
          "head": (2, -78)}


def eyes(s, iris, y=-26, apart=25, size=1.15):
    for x, side in ((8 - apart, -1), (8 + apart, 1)):
        with s.at(x, y, size):
            eye(s, 0, 10.5, side, iris, "plain", WHITE)


def blush(s, y=-8, apart=42):
    for x in (8 - apart, 8 + apart):
        s.flat(ellipse(x, y, 8, 5), "#f08a7e", .5)


def puppy_owl(s, c, part):
    fur, belly, collar, brown = c["skin"], c["hair"], c["cloth"], c["second"]
    if part == "tail":
        s.part(flow([(8, 10), (-14, 4), (-34, -14), (-38, -36), (-22, -32), (-14, -20), (6, -12)]), fur, 4, 2)
    elif part in ("near_wing", "far_wing"):
        with s.at(flip=part == "far_wing"):
            s.part(path("M 8 -14 C -24 -18 -40 4 -36 34 Q -28 34 -24 28 Q -20 40 -10 38 Q -8 30 -4 30 Q 6 24 "
                        "8 -14 Z"), brown, 5, 2.2)
            s.stroke(path("M -24 28 Q -24 14 -16 4 M -8 32 Q -8 18 -4 8"), darker(brown, .4), 2.8)
    elif part == "body":
        for x in (-20, 24):
            s.part(ellipse(x, -6, 16, 9), GOLD, 3, 1.8)
        s.part(path("M 0 -96 C 40 -96 52 -58 50 -36 C 48 -12 26 -4 0 -4 C -26 -4 -48 -12 -50 -36 C -52 -58 "
                    "-40 -96 0 -96 Z"), fur, 7, 2.6)
        s.part(path("M 6 -76 C 30 -70 36 -46 32 -30 C 28 -14 -16 -14 -22 -30 C -28 -48 -16 -72 6 -76 Z"),
               belly, 3, 0, 0, False)
        for x, y in ((-6, -52), (10, -52), (2, -40), (18, -40), (-14, -40)):
            s.stroke(path("M", x - 5, y, "q 5 7 10 0"), darker(belly, .25), 2.6)
    elif part == "head":
        for x, turn in ((-46, 14), (52, -14)):
            with s.at(x, -44, turn=turn):
                s.part(path("M 14 -12 C -8 -26 -26 -4 -20 26 C -16 44 2 42 8 26 Z") if x < 0
                       else path("M -14 -12 C 8 -26 26 -4 20 26 C 16 44 -2 42 -8 26 Z"), brown, 5, 2.4)
        s.part(path("M 4 -84 C 44 -84 62 -56 60 -26 C 58 4 34 14 4 14 C -26 14 -52 4 -54 -26 C -56 -56 -34 "
                    "-84 4 -84 Z"), fur, 7, 2.6)
        s.part(path("M 8 -46 C 22 -62 50 -52 48 -24 C 46 -4 26 4 8 2 C -12 4 -32 -4 -34 -24 C -36 -52 -6 -62 "
                    "8 -46 Z"), belly, 3, 0, 0, False)
        eyes(s, "#b5793a")
        blush(s)
        s.part(soft([(-1, -15), (19, -15), (9, -3)], 4), INK, 0, 0, 1, False)
        s.stroke(path("M 9 -4 V 1 M 0 0 Q 4 6 9 1 Q 14 6 18 0"), width=3)
        s.part(flow([(4, -82), (-6, -98), (6, -94), (16, -100), (14, -82)]), brown, 3, 1.6)
        s.part(path("M -38 6 Q 4 26 46 6 L 44 17 Q 4 36 -36 17 Z"), collar, 3, 1.6)
        s.part(circle(6, 30, 9), GOLD, 3, 1.6)
        s.stroke(path("M 1 32 H 11"), width=2.4)


def water_dragon(s, c, part):
    skin, belly, deep, fin, coral = c["skin"], c["hair"], c["cloth"], c["second"], c["trim"]
    if part == "tail":
        s.part(flow([(10, 14), (-20, 20), (-46, 6), (-58, -20), (-44, -18), (-34, -6), (-14, 0), (6, -10)]),
               skin, 4, 2)
        s.part(flow([(-52, -14), (-72, -26), (-74, -50), (-58, -42), (-44, -50), (-42, -28)]), fin, 4, 2)
    elif part in ("near_wing", "far_wing"):
        with s.at(flip=part == "far_wing"):
            s.part(path("M 6 4 L -8 -34 Q -34 -40 -46 -24 Q -36 -18 -38 -8 Q -26 -6 -24 6 Q -10 4 6 4 Z"),
                   fin, 4, 2.2)
            s.stroke(path("M 2 0 L -38 -8 M 2 0 L -24 6 M -6 -30 L 2 0"), deep, 2.8)
    elif part == "body":
        for x in (-24, 26):
            s.part(ellipse(x, -9, 17, 11), skin, 4, 1.8)
        s.part(path("M 2 -92 C 34 -92 46 -56 44 -34 C 42 -10 24 -4 0 -4 C -24 -4 -44 -10 -44 -34 C -44 -58 "
                    "-30 -92 2 -92 Z"), skin, 7, 2.6)
        s.part(path("M 8 -84 C 26 -76 32 -48 28 -30 C 22 -12 -10 -12 -14 -30 C -18 -50 -10 -78 8 -84 Z"),
               belly, 3, 0, 0, False)
        for y in (-60, -44, -28):
            s.stroke(path("M", -10, y, "Q 8", y + 7, 27, y), darker(belly, .28), 2.6)
    elif part == "head":
        s.part(path("M -8 -72 C -14 -98 2 -112 16 -116 C 12 -104 18 -98 28 -100 C 22 -90 24 -80 26 -72 Z"),
               coral, 4, 2.2)
        for x, turn in ((-48, -28), (60, 28)):
            with s.at(x, -38, turn=turn):
                s.part(soft([(0, 14), (-20, -4, 3), (-10, -8), (-12, -26, 3), (2, -16), (14, -24, 3),
                             (12, 10)], 4), fin, 4, 2)
        s.part(path("M 4 -82 C 42 -82 62 -58 62 -28 C 62 2 38 14 6 14 C -26 14 -52 2 -52 -28 C -52 -58 -32 "
                    "-82 4 -82 Z"), skin, 7, 2.6)
        s.part(path("M 10 -20 C 30 -24 44 -14 42 -2 C 38 10 20 12 8 12 C -6 12 -22 8 -24 -4 C -24 -16 -8 -22 "
                    "10 -20 Z"), belly, 3, 0, 0, False)
        eyes(s, "#3a78b8", -32, 26)
        blush(s, -12, 45)
        for x in (3, 15):
            s.flat(ellipse(x, -11, 2, 2.8), darker(skin, .55))
        s.stroke(path("M -6 -3 Q 9 9 24 -3"), width=3.2)
        for x, y in ((-28, -62), (-18, -70), (-36, -52)):
            s.flat(circle(x, y, 3.4), deep, .55)


def lantern_moth(s, c, part):
    fur, pale, wing, light, spot = c["skin"], c["hair"], c["cloth"], c["second"], c["trim"]
    if part == "tail":
        s.glow(-16, 6, 52, light, .85)
        s.part(path("M 14 -14 C -10 -22 -40 -8 -42 10 C -40 28 -12 30 12 14 Z"), "#ffe08c", 5, 2.4)
        s.stroke(path("M -4 -15 Q -10 2 -4 19 M -20 -13 Q -26 4 -20 22"), mix(GOLD, WOOD, .4), 2.8)
    elif part in ("near_wing", "far_wing"):
        with s.at(flip=part == "far_wing"):
            s.part(path("M 8 14 C -20 14 -44 26 -48 44 C -40 62 -12 54 8 30 Z"), darker(wing, .08), 4, 2.2)
            s.part(path("M 8 20 C -10 -10 -40 -50 -70 -44 C -84 -16 -66 20 8 26 Z"), wing, 6, 2.4)
            s.part(circle(-46, -16, 12), spot, 2, 1.2, 2.8, False)
            s.flat(circle(-46, -16, 5.5), pale)
            s.flat(circle(-30, 40, 5), spot)
    elif part == "body":
        for x in (-16, 20):
            s.part(ellipse(x, -6, 12, 8), darker(fur, .2), 3, 1.6)
        s.part(path("M 2 -88 C 30 -88 40 -56 38 -34 C 36 -10 20 -4 0 -4 C -20 -4 -38 -10 -38 -34 C -38 -58 "
                    "-26 -88 2 -88 Z"), fur, 7, 2.6)
        for y in (-42, -26):
            s.stroke(path("M", -34, y, "Q 2", y + 10, 36, y), darker(fur, .3), 3, .7)
    elif part == "head":
        for flip in (False, True):
            with s.at(8 if flip else 0, flip=flip):
                s.stroke(path("M -14 -70 Q -26 -98 -50 -102"), INK, 8)
                for i in range(4):
                    s.part(ellipse(-24 - i * 9, -88 - i * 5, 5.5, 10 - i), pale, 2, 1.2, 2.6)
        s.part(path("M 4 -80 C 42 -80 60 -56 60 -28 C 60 2 36 12 4 12 C -26 12 -52 2 -52 -28 C -52 -56 -32 "
                    "-80 4 -80 Z"), fur, 7, 2.6)
        eyes(s, "#e08a3a", -30, 26, 1.25)
        blush(s, -9, 46)
        s.stroke(path("M 2 -8 Q 9 0 16 -8"), width=3.2)
        s.part(flow([(-48, 8), (-30, 0), (-14, 8), (4, 2), (22, 8), (38, 0), (56, 8), (46, 26), (28, 20),
                     (6, 30), (-18, 20), (-38, 26)]), pale, 4, 2)


PETS = {10003001: puppy_owl, 10003002: water_dragon, 10003003: lantern_moth}


def pet(s, id, c):
    """The whole animal, standing at (0, 0)."""
    for part, joint in JOINTS.items():
        with s.at(*joint):
            PETS[id](s, c, part)
