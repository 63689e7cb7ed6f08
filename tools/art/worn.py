"""What enemies wear, one thing each. WORN: its name -> (the slot that it hangs in, how to draw it).

(0, 0) lies where the thing sits: a "hat" on the crown of the head, a "mask" between the eyes, a "neck" below the chin,
what is "held" in the hand, and what is on the "back" behind the middle of the body. A head is some 70 wide.
"""
from sheet import *

RED, SNOW, SILVER = "#d94a45", "#f3faff", "#d5dcec"
WORN = {}


def worn(slot, name):
    def keep(draw):
        WORN[name] = slot, draw
        return draw
    return keep


def lit(pen, x, y, size=1.0, color="#ffe08a", dark=False):
    """A little lantern that hangs from (x, y)."""
    with pen.at(x, y, size):
        if not dark:
            pen.glow(0, 13, 24, color, .7)
        pen.stroke("M 0 0 V 5", INK, 2)
        pen.part(soft([(-6, 6), (6, 6), (8, 19), (-8, 19)], 3), "#6f6a8c" if dark else color, 2, 1)
        pen.part(box(-7, 3, 14, 4.5, 2), WOOD, 1, .8)
        pen.part(box(-8, 18, 16, 4.5, 2), WOOD, 1, .8)


def ball(pen, x, y, size, color):
    pen.part(circle(x, y, size), color, size * .3, 1)


def flower_shape(pen, x, y, size, color, middle=GOLD):
    with pen.at(x, y):
        pen.part(star(0, 0, size * 1.7, size * .9, 5, size), color, 1, .8, 1.6)
        pen.flat(circle(0, 0, size * .55), middle)


def bell_shape(pen, color, size=1.0):
    with pen.at(size=size):
        pen.part(circle(0, 13, 4.5), WOOD, 1, 1)
        pen.part(path("M -13 10 C -9 4 -10 -12 0 -13 C 10 -12 9 4 13 10 Q 0 14 -13 10 Z"), color, 3)
        pen.stroke("M -10 4 Q 0 8 10 4", darker(color, .4), 1.6, .7)


def scarf_shape(pen, color, stripe):
    pen.part(path("M 16 2 C 22 14 24 24 20 38 L 8 38 C 12 24 8 14 4 6 Z"), color, 2.4)
    pen.flat(path("M 21 26 L 20.6 32 L 9.8 32 L 10.6 26 Z"), stripe)
    pen.part(path("M -36 -7 Q 0 9 37 -8 C 41 -1 39 7 34 9 Q 0 20 -33 9 C -39 6 -40 -1 -36 -7 Z"), color, 2.6)
    for x, tilt in ((-20, 3), (0, 0), (20, -3)):
        pen.stroke(path("M", x, -1 - abs(tilt) * .6, "L", x + tilt * .4, 13 - abs(tilt)), stripe, 4.5)


# On the head

@worn("hat", "crown")
def crown(pen, who):
    pen.part(soft([(-18, 3), (-23, -19), (-10, -9), (0, -26), (10, -9), (23, -19), (18, 3)], 2), GOLD, 3)
    for x, y, size in ((-23, -20, 3.4), (0, -27, 4), (23, -20, 3.4)):
        ball(pen, x, y, size, "#ffe08a")
    pen.flat(ellipse(0, -4, 4, 5), RED)
    pen.flat(circle(-11, -3, 2.4), SKY)
    pen.flat(circle(11, -3, 2.4), SKY)


@worn("hat", "nightcap")
def nightcap(pen, who):
    pen.part(path("M -23 2 C -24 -22 -4 -34 16 -28 C 34 -24 42 -8 40 8 C 32 -2 26 -8 20 -8 C 24 -4 24 0 23 2 Z"), mix(who.light, "#7f9fe8", .55), 4)
    pen.stroke("M -10 -24 Q -3 -12 -3 -2 M 8 -28 Q 13 -16 12 -3", CREAM, 3.4, .8)
    pen.part(box(-27, -3, 54, 10, 5), CREAM, 2)
    ball(pen, 41, 12, 7, CREAM)


@worn("hat", "lamplighter's hat")
def lamplighter_hat(pen, who):
    pen.part(path("M -16 0 C -19 -12 -20 -28 -17 -33 Q 0 -38 17 -33 C 20 -28 19 -12 16 0 Z"), "#3b4a78", 4)
    pen.part(path("M -30 -2 Q 0 8 30 -2 C 33 5 22 9 0 9 C -22 9 -33 5 -30 -2 Z"), "#3b4a78", 2.4)
    pen.part(path("M -17 -11 Q 0 -5 17 -11 L 17 -3 Q 0 3 -17 -3 Z"), GOLD, 1.6, 1)
    pen.glow(0, -9, 16, "#ffe08a", .9)
    pen.part(drop(0, -10, 6), "#fff0b8", 1, 1)


@worn("hat", "nurse's bonnet")
def bonnet(pen, who):
    pen.part(path("M -24 4 C -34 -8 -26 -24 -12 -20 C -8 -32 10 -32 13 -20 C 28 -24 34 -8 24 4 Q 0 -3 -24 4 Z"), "#ffffff", 4)
    pen.flat(union_cross(0, -12, 8), RED)


def union_cross(x, y, size):
    w = size * .36
    return path("M", x - w, y - size, "H", x + w, "V", y - w, "H", x + size, "V", y + w, "H", x + w, "V", y + size, "H", x - w, "V", y + w, "H", x - size, "V", y - w, "H", x - w, "Z")


@worn("hat", "icicles")
def icicles(pen, who):
    for x, high, lean in ((-20, 20, -14), (0, 30, 0), (19, 22, 13)):
        with pen.at(x, 3, turn=lean):
            pen.part(soft([(-7, 0), (0, -high), (7, 0)], 2), "#bfe6ff", 2.6)
            pen.stroke(path("M -2 -3 L 0", -high * .65), WHITE, 1.8, .8)


@worn("hat", "mortarboard")
def mortarboard(pen, who):
    pen.part(path("M -18 4 L -17 -8 H 17 L 18 4 Q 0 9 -18 4 Z"), "#3b3158", 2.4)
    pen.part(soft([(-34, -10), (0, -22), (34, -10), (0, 2)], 3), "#4a3f78", 2.4)
    pen.stroke("M 0 -10 Q 22 -8 27 -4 V 8", GOLD, 2.6)
    pen.part(soft([(23, 7), (31, 7), (32, 18), (22, 18)], 2), GOLD, 1.2, 1)


@worn("hat", "lily crown")
def lily(pen, who):
    pen.part(path("M -26 2 Q 0 -8 26 2 Q 0 12 -26 2 Z"), "#5f9a58", 2)
    for x, turn in ((-13, -42), (13, 42), (-7, -20), (7, 20), (0, 0)):
        with pen.at(x * .6, 0, turn=turn):
            pen.part(path("M 0 0 C -10 -8 -7 -20 0 -26 C 7 -20 10 -8 0 0 Z"), mix("#ffd0e0", WHITE, .3 if turn else 0), 2, 1)
    ball(pen, 0, -4, 5, GOLD)


@worn("hat", "apple on a spike")
def apple(pen, who):
    pen.part(path("M 0 -22 C -8 -29 -20 -22 -17 -9 C -15 2 -6 6 0 2 C 6 6 15 2 17 -9 C 20 -22 8 -29 0 -22 Z"), RED, 4)
    pen.stroke("M 0 -21 Q 0 -29 4 -33", WOOD, 3)
    pen.part(path("M 3 -27 C 8 -37 19 -35 21 -31 C 16 -24 8 -22 3 -27 Z"), LEAF, 1.4, 1)


@worn("hat", "party hat")
def party_hat(pen, who):
    pen.part(path("M -17 3 L 1 -38 L 18 3 Q 0 10 -17 3 Z"), "#f06a8f", 4)
    pen.stroke("M -10 -12 L 12 -10 M -5 -24 L 7 -22 M -15 0 L 16 1", "#ffe08a", 3.4)
    for angle in range(0, 360, 60):
        pen.part(circle(1 + 5 * math.cos(math.radians(angle)), -39 + 5 * math.sin(math.radians(angle)), 4.4), "#7fd1e8", 1, .8, 1.2)


@worn("hat", "miner's lamp")
def miners_lamp(pen, who):
    pen.stroke("M -28 6 Q 0 -6 28 6", WOOD, 5)
    pen.glow(4, -6, 30, "#fff0b8", .9)
    pen.part(circle(4, -6, 11), GOLD, 2.4)
    pen.part(circle(5, -6, 7), "#fffbe0", 1.4, 1)


@worn("hat", "miner's helmet")
def miners_helmet(pen, who):
    pen.part(path("M -25 3 C -26 -28 26 -30 27 2 Q 0 8 -25 3 Z"), GOLD, 4)
    pen.part(path("M -29 0 Q 0 9 34 -1 C 38 5 32 9 24 9 Q 0 13 -26 9 C -33 8 -33 3 -29 0 Z"), darker(GOLD, .12), 2)
    pen.glow(12, -10, 24, "#fff0b8", .9)
    pen.part(circle(12, -10, 7), "#fffbe0", 1.6, 1)


@worn("hat", "burning wicks")
def wicks(pen, who):
    for x, y, lean in ((-20, 2, -20), (0, -5, 0), (20, 1, 20)):
        with pen.at(x, y, turn=lean):
            pen.glow(0, -15, 20, "#ffb04a", .8)
            pen.part(box(-3, -6, 6, 10, 2), CREAM, 1, .8)
            pen.part(drop(0, -14, 9), "#f39a3d", 1.6, 1)
            pen.flat(drop(0, -11, 4.5), "#fff0a8")


@worn("hat", "sailor's cap")
def sailors_cap(pen, who):
    pen.part(path("M -21 -2 C -32 -10 -28 -22 -12 -20 Q 0 -27 12 -20 C 28 -22 32 -10 21 -2 Z"), "#ffffff", 3.4)
    pen.part(path("M -22 -5 Q 0 1 22 -5 L 21 5 Q 0 10 -21 5 Z"), "#3f5fa8", 2)
    pen.flat(star(0, 1, 4.5), GOLD)


@worn("hat", "cook's hat")
def cooks_hat(pen, who):
    pen.part(path("M -18 -6 C -36 -14 -30 -38 -14 -34 C -10 -48 12 -48 15 -35 C 32 -38 35 -14 18 -6 Z"), "#ffffff", 4.5)
    pen.stroke("M -8 -12 L -9 -24 M 6 -12 L 7 -25", "#c9c4de", 2.4)
    pen.part(path("M -19 -10 Q 0 -5 19 -10 L 18 4 Q 0 9 -18 4 Z"), "#f3f0fa", 2.4)


@worn("hat", "wreath")
def wreath(pen, who):
    for i in range(9):
        angle = math.radians(200 + i * 17.5)
        x, y = 27 * math.cos(angle), 10 + 16 * math.sin(angle)
        with pen.at(x, y, turn=(i - 4) * 20 + (35 if i % 2 else -35)):
            pen.part(path("M 0 5 C -8 0 -6 -10 0 -14 C 6 -10 8 0 0 5 Z"), LEAF if i % 2 else "#8fc96a", 1.4, 1, 1.5)
    for x, y, color in ((-19, 1, "#ffd0d6"), (0, -6, "#fff0b8"), (19, 1, "#ffd0d6")):
        flower_shape(pen, x, y, 4, color)


@worn("hat", "icicle horns")
def ice_horns(pen, who):
    for flip in (False, True):
        with pen.at(flip=flip):
            pen.part(path("M 14 6 C 30 4 38 -10 34 -34 C 28 -20 20 -12 8 -8 Z"), "#a8dcff", 4)
            pen.stroke("M 19 -2 Q 29 -8 32 -22", WHITE, 2.2, .8)


@worn("hat", "garland")
def garland(pen, who):
    pen.stroke("M -24 2 Q 0 14 24 2", LEAF, 5)
    for x, y, color in ((-22, 1, "#f5a9c8"), (-8, 7, "#fff0b8"), (8, 7, "#f5a9c8"), (22, 1, "#fff0b8")):
        flower_shape(pen, x, y, 4.6, color)


@worn("hat", "snow on the antlers")
def snow_cap(pen, who):
    pen.part(path("M -24 4 C -28 -8 -12 -14 -4 -10 C 4 -18 22 -12 24 4 Q 12 0 6 6 Q 0 0 -8 6 Q -16 0 -24 4 Z"), SNOW, 3)


@worn("hat", "inkwell for a hat")
def inkwell(pen, who):
    pen.part(path("M -20 4 C -27 -8 -20 -20 -10 -22 H 10 C 20 -20 27 -8 20 4 Q 0 9 -20 4 Z"), "#7fa8d8", 4)
    pen.part(box(-12, -29, 24, 9, 3), GOLD, 2)
    pen.rope("M 5 -28 Q 14 -44 24 -52", CREAM, 2.4, 1.4)
    pen.part(path("M 10 -36 C 12 -56 28 -68 38 -68 C 38 -54 28 -40 10 -36 Z"), "#fff6e3", 2.4)
    pen.gleam(-10, -8, 5, 3)


@worn("hat", "lighthouse")
def lighthouse(pen, who):
    pen.glow(0, -62, 44, "#fff0b8", .9)
    pen.part(path("M -20 4 L -13 -50 H 13 L 20 4 Q 0 10 -20 4 Z"), "#fff6f0", 4.5)
    for y in (-8, -32):
        pen.flat(path("M", -18 - y * .13 - 1, y + 4, "L", -15.5 - y * .13 * .7, y - 8, "H", 15.5 + y * .13 * .7, "L", 18 + y * .13 + 1, y + 4, "Z"), RED)
    pen.part(box(-17, -54, 34, 6, 2), "#5a4a78", 1.6)
    pen.part(box(-9, -69, 18, 16, 3), "#ffe9a0", 2)
    pen.part(soft([(-14, -68), (0, -84), (14, -68)], 3), RED, 2.4)


@worn("hat", "drowned bell")
def drowned_bell(pen, who):
    with pen.at(0, -14, 1.7, turn=-9):
        bell_shape(pen, "#7fa88f")
    pen.stroke("M -18 -2 Q -10 6 -12 14 M 12 -2 Q 16 8 10 16", "#4f8a5f", 4)


@worn("hat", "cocoa tin")
def cocoa_tin(pen, who):
    pen.part(path("M -19 3 V -28 H 19 V 3 Q 0 9 -19 3 Z"), "#c95f4a", 4.5)
    pen.part(path("M -22 -27 Q 0 -21 22 -27 V -34 Q 0 -40 -22 -34 Z"), GOLD, 2.2)
    pen.part(ellipse(0, -11, 11, 10), CREAM, 1.6, 1)
    pen.flat(heart(0, -11, 5), "#8a4f38")


@worn("hat", "sand castle")
def sand_castle(pen, who):
    sand = "#f0d49a"
    pen.part(box(-26, -18, 52, 22, 4), sand, 4)
    for x, high in ((-24, 34), (0, 44), (24, 34)):
        pen.part(soft([(x - 9, 2), (x - 8, -high), (x + 8, -high), (x + 9, 2)], 2), sand, 3)
        pen.part(box(x - 11, -high - 6, 22, 8, 2), lighter(sand, .3), 1.4, 1)
    pen.part(path("M -6 3 V -7 A 6 6 0 0 1 6 -7 V 3 Z"), "#a8784a", 1, 0)
    pen.stroke("M 0 -49 V -64", WOOD, 2.4)
    pen.part(soft([(1, -64), (18, -59), (1, -53)], 1), RED, 1.2, 1)


@worn("hat", "cuckoo")
def cuckoo(pen, who):
    pen.part(soft([(-16, 4), (-16, -18), (16, -18), (16, 4)], 2), WOOD, 3)
    pen.part(soft([(-23, -15), (0, -35), (23, -15), (0, -21)], 2), RED, 2.4)
    pen.part(path("M 2 -4 C 4 -14 16 -15 20 -8 C 21 0 12 4 4 2 Z"), "#7fc8e8", 2, 1)
    pen.part(soft([(19, -9), (28, -6), (19, -3)], 1), GOLD, 1, .6, 1.4)
    pen.flat(circle(15, -8, 1.7), INK)


@worn("hat", "reading lamp")
def reading_lamp(pen, who):
    pen.rope("M -10 4 C -16 -18 2 -34 16 -30", GOLD, 4)
    pen.glow(24, -12, 34, "#fff0b8", .9)
    pen.part(path("M 10 -38 C 24 -42 36 -30 37 -18 L 10 -18 C 7 -26 7 -34 10 -38 Z"), "#4f9a7a", 3)
    pen.flat(ellipse(23, -17, 12, 3.4), "#fffbe0")


@worn("hat", "dark lanterns")
def dark_lanterns(pen, who):
    pen.stroke("M -30 -8 Q 0 4 30 -8", WOOD, 3)
    for x, y in ((-28, -8), (0, -2), (28, -8)):
        lit(pen, x, y, .95, dark=True)


# On the face

@worn("mask", "whiskers")
def whiskers(pen, who):
    white = "#fffdf5"
    for flip in (False, True):
        with pen.at(1, 20, flip=flip):
            pen.part(path("M -1 -4 C 8 -12 20 -8 34 -15 C 33 0 20 10 8 7 C 3 6 0 3 -1 0 Z"), white, 2.6)
            pen.stroke("M 6 0 Q 18 2 27 -7", "#c9bdd8", 1.5)


@worn("mask", "monocle")
def monocle(pen, who):
    pen.flat(circle(14, 0, 12), WHITE, .3)
    pen.rope(circle(14, 0, 13), GOLD, 3.4)
    pen.stroke("M 26 6 Q 37 18 31 36", GOLD, 2.4)
    pen.gleam(9, -5, 4, 1.8)


@worn("mask", "spectacles")
def spectacles(pen, who):
    for x, size in ((-13, 11), (14, 10)):
        pen.flat(circle(x, 0, size), WHITE, .28)
        pen.rope(circle(x, 0, size), GOLD, 2.6, 1.4)
    pen.stroke("M -2 -2 Q 0 -5 4 -2 M -24 -2 L -34 -6", GOLD, 2.6)


@worn("mask", "mask")
def mask(pen, who):
    pen.part(path("M -31 -8 C -18 -15 -6 -8 2 -9 C 12 -13 24 -13 30 -8 C 31 4 24 13 14 12 C 7 11 5 6 1 6 C -4 7 -8 12 -16 12 C -26 11 -31 2 -31 -8 Z "
                  "M -20 -2 A 7.4 8 0 1 0 -5 -1 A 7.4 8 0 1 0 -20 -2 Z M 8 -1 A 6.6 8 0 1 0 21 -1 A 6.6 8 0 1 0 8 -1 Z"), "#2f2a4a", 0, 1, 1.6, outlined=False, soft_fill=False)


@worn("mask", "carrot nose")
def carrot(pen, who):
    pen.part(path("M 2 3 C 2 -5 10 -4 42 6 C 24 14 6 16 2 11 Z"), "#f39a3d", 2.4)
    pen.stroke("M 12 1 L 11 5 M 21 11 L 22 7", "#c9702a", 1.6)


# Around the neck or the middle

@worn("neck", "half heart")
def half_heart(pen, who):
    pen.stroke("M -30 -10 Q 0 6 30 -10", CREAM, 2.4)
    pen.part("M 3 -2 C -6 -10 -18 -2 -13 9 C -10 15 -3 20 1 23 L 5 15 L -1 11 L 6 5 Z", "#ff7a9a", 3)


@worn("neck", "chain")
def chain(pen, who):
    for i in range(9):
        x = -36 + i * 9
        y = 5 - (x / 36) ** 2 * 8
        pen.part(ellipse(x, y, 6, 3.8) if i % 2 else ellipse(x, y, 3.4, 5), SILVER, 1.2, .8, 1.6)
    with pen.at(2, 12):
        pen.rope("M -5 0 V -4 A 5 5 0 0 1 5 -4 V 0", SILVER, 2.4, 1.4)
        pen.part(box(-9, -1, 18, 15, 3), GOLD, 2)
        pen.flat(circle(0, 5, 2.4), INK)


@worn("neck", "scarf")
def scarf(pen, who):
    scarf_shape(pen, RED, CREAM)


@worn("neck", "apron")
def apron(pen, who):
    pen.part(path("M -20 -8 Q 0 0 20 -8 C 22 4 28 12 26 26 Q 0 36 -26 26 C -28 12 -22 4 -20 -8 Z"), "#fffaf0", 3)
    pen.part(path("M -11 8 Q 0 11 11 8 L 10 20 Q 0 23 -10 20 Z"), who.light if who.light != CREAM else "#f5a9c8", 1.4, 1)
    pen.stroke("M -20 -8 L -34 -13 M 20 -8 L 34 -13", CREAM, 3.4)


@worn("neck", "swim ring")
def swim_ring(pen, who):
    ring = path("M -48 0 C -48 -13 48 -13 48 0 C 48 20 -48 20 -48 0 Z")
    pen.part(ring, "#fffaf0", 4)
    for x in (-36, -12, 13, 36):
        y = 10 - (x / 48) ** 2 * 7
        pen.flat(soft([(x - 6, y - 13), (x + 6, y - 13), (x + 7, y + 3), (x - 7, y + 3)], 3), "#f0604f")
    pen.stroke(ring, INK, 2)


@worn("neck", "ribbon")
def ribbon(pen, who):
    bow(pen, "#f06a8f", .8)


@worn("neck", "ribbon bow")
def ribbon_bow(pen, who):
    bow(pen, "#f06a8f" if who.main != "#f06a8f" else GOLD, 1.15)


def bow(pen, color, size):
    with pen.at(size=size):
        for flip in (False, True):
            with pen.at(flip=flip):
                pen.part(path("M 2 3 L 8 24 L 14 17 L 20 21 C 18 12 12 4 5 0 Z"), darker(color, .1), 2)
                pen.part(path("M 0 0 C 8 -14 24 -17 28 -10 C 31 0 26 10 18 10 C 10 10 4 4 0 0 Z"), color, 3)
                pen.stroke("M 7 0 Q 14 -4 20 -3", darker(color, .4), 1.6, .7)
        pen.part(ellipse(0, 0, 6, 6.6), lighter(color, .2), 2)


@worn("neck", "bell")
def bell(pen, who):
    pen.part(path("M -32 -10 Q 0 6 33 -10 L 32 -3 Q 0 14 -31 -3 Z"), RED, 1.8, 1)
    with pen.at(1, 16):
        bell_shape(pen, GOLD)


@worn("neck", "strongman's belt")
def belt(pen, who):
    pen.part(path("M -31 -7 Q 0 5 31 -7 L 32 7 Q 0 19 -32 7 Z"), RED, 2.6)
    pen.part(ellipse(0, 6, 14, 11), GOLD, 3)
    pen.flat(star(0, 6, 7), "#fff6d8")


@worn("neck", "rope and bell")
def rope_bell(pen, who):
    pen.rope("M -36 -10 Q 0 10 36 -10", "#d9b58a", 6)
    for x in range(-28, 30, 9):
        pen.stroke(path("M", x, -6 + 7 - (x / 36) ** 2 * 8, "l 4 5"), WOOD, 1.6)
    with pen.at(0, 18, 1.25):
        bell_shape(pen, GOLD)


@worn("neck", "ore heart")
def ore_heart(pen, who):
    pen.glow(0, 6, 38, "#ffd04f", .9)
    pen.part(heart(0, 6, 17), GOLD, 4)
    pen.stroke("M -3 -4 L 2 4 L -3 9 L 3 18", "#fff6c4", 2)


@worn("neck", "broken chain")
def broken_chain(pen, who):
    pen.part(path("M -34 -12 Q 0 6 34 -12 L 33 0 Q 0 17 -33 0 Z"), "#6a6a8a", 3)
    for x in (-22, 0, 22):
        ball(pen, x, 3 - (x / 34) ** 2 * 9, 3, SILVER)
    for i, (x, y) in enumerate(((4, 15), (7, 23), (3, 31))):
        pen.part(ellipse(x, y, 4, 6) if i % 2 else ellipse(x, y, 6, 4.4), SILVER, 1.2, .8, 1.6)


@worn("neck", "firecracker string")
def firecrackers(pen, who):
    pen.stroke("M -36 -10 Q 0 10 36 -10", GOLD, 3)
    for i, x in enumerate((-30, -18, -6, 6, 18, 30)):
        with pen.at(x, -1 - (x / 36) ** 2 * 6, turn=-x * .5 + (12 if i % 2 else -12)):
            pen.part(box(-4.5, 0, 9, 20, 3), "#f0453c", 2)
            pen.flat(box(-4, 4, 8, 3.4), GOLD)
            pen.flat(box(-4, 13, 8, 3.4), GOLD)


@worn("neck", "moon collar")
def moon_collar(pen, who):
    pen.part(path("M -34 -11 Q 0 7 34 -11 L 33 -3 Q 0 16 -33 -3 Z"), "#4a4f8f", 2)
    pen.glow(1, 17, 30, "#fff0b8", .8)
    pen.part("M 6 3 A 14 14 0 1 0 14 24 A 12 12 0 0 1 6 3 Z", "#ffe9a0", 2.4)


@worn("hat", "bookmark")
def bookmark(pen, who):
    color = RED if who.main != RED else GOLD
    pen.part(path("M -2 4 L 0 -20 C 2 -34 22 -34 26 -18 L 30 -2 L 22 -6 L 17 1 L 13 -17 C 12 -21 11 -20 11 -16 L 11 4 Z"), color, 2.4)


# In the hand

@worn("held", "ladle")
def ladle(pen, who):
    pen.rope("M 0 14 L 0 -34", WOOD, 5)
    pen.part(path("M -15 -44 Q 0 -39 15 -44 C 16 -30 8 -25 0 -25 C -8 -25 -16 -30 -15 -44 Z"), SILVER, 3)
    pen.flat(ellipse(0, -43, 12, 3), "#7a4f38")


@worn("held", "little lantern")
def little_lantern(pen, who):
    lit(pen, 0, 0, 1.4)


@worn("held", "bundle of lanterns")
def lantern_bundle(pen, who):
    for x, y, size in ((-13, 5, 1.1), (12, 3, 1), (0, 11, 1.3)):
        pen.stroke(path("M 0 -6 L", x, y), WOOD, 2.4)
        lit(pen, x, y, size)


@worn("held", "ledger")
def ledger(pen, who):
    with pen.at(2, -4, turn=-8):
        pen.part(box(-17, -23, 34, 42, 4), "#a8483f", 3)
        pen.part(box(-11, -18, 25, 33, 2), CREAM, 1.4, 1, 1.4)
        pen.stroke("M -6 -11 H 9 M -6 -4 H 9 M -6 3 H 4", "#8a7aa8", 2)


@worn("held", "whip of ribbon")
def ribbon_whip(pen, who):
    pen.rope("M 0 12 L 0 -22", WOOD, 4.5)
    pen.rope("M 0 -22 C 6 -44 30 -42 28 -24 C 26 -12 10 -18 16 -30 C 24 -46 46 -40 48 -22", "#f06a8f", 4.5)


@worn("held", "banner")
def banner(pen, who):
    pen.rope("M 0 30 L 0 -74", WOOD, 4.5)
    pen.part(soft([(2, -70), (40, -70), (33, -55), (40, -40), (2, -40)], 2), who.second, 3)
    pen.flat(star(17, -55, 8), who.light)
    ball(pen, 0, -77, 5, GOLD)


# On the back

@worn("back", "rain cape")
def rain_cape(pen, who):
    pen.part(path("M -14 -24 Q 0 -32 14 -24 C 30 -6 38 18 40 36 Q 20 30 0 38 Q -20 30 -40 36 C -38 18 -30 -6 -14 -24 Z"), "#f5c94a", 4)


@worn("back", "moth wings")
def moth_wings(pen, who):
    for flip in (False, True):
        with pen.at(flip=flip):
            pen.part(path("M 4 0 C 14 -34 46 -54 66 -44 C 74 -26 62 -4 44 4 C 58 12 54 34 38 36 C 20 34 8 18 4 0 Z"), mix(who.second, who.light, .35), 4)
            pen.part(circle(46, -24, 9), who.light, 2, 1, 1.6, outlined=False)
            pen.flat(circle(46, -24, 4), who.main)
            pen.part(circle(35, 19, 5.5), who.light, 1.4, 1, 1.6, outlined=False)


@worn("back", "wind-up key")
def wind_up_key(pen, who):
    pen.rope("M 0 0 H -26", GOLD, 6)
    for y in (-12, 12):
        pen.rope(ellipse(-34, y, 9, 10), GOLD, 6)


@worn("back", "rider's saddle")
def saddle(pen, who):
    pen.part(path("M -26 -16 Q 0 -4 26 -16 C 28 0 22 16 16 18 H -16 C -22 16 -28 0 -26 -16 Z"), "#a8483f", 3)
