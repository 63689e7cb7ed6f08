"""Furniture, floors and wallpapers, seen from the front corner of a room.

Places are told in cells: x runs away to the right, y away to the left, z up. A picture is as wide as
its cells are, and ends with their front corner. What is further back is drawn first.
"""
from sheet import *

UNIT = 40
OAK, WALNUT, ROSE, TEAL, NAVY, BRICK = "#dba56c", "#9a6248", "#f4a3ae", "#5fb0b0", "#5b63ad", "#c9765c"
BOOKS = (CORAL, NAVY, GOLD, TEAL, BRICK, MINT, LAVENDER)


class Room:
    """Draws on a sketch whose point (x, y) is the corner 0, 0, 0."""

    def __init__(self, sketch, x, y):
        self.s, self.x, self.y = sketch, x, y

    def at(self, x, y, z=0):
        return self.x + (x - y) * UNIT, self.y - (x + y) * UNIT / 2 - z * UNIT

    def shape(self, *corners, round=0.01):
        return soft([self.at(*corner) for corner in corners], round)

    def block(self, x, y, z, length, width, height, color, round=3, top=None):
        X, Y, Z = x + length, y + width, z + height
        whole = self.shape((x, y, z), (X, y, z), (X, y, Z), (X, Y, Z), (x, Y, Z), (x, Y, z), round=round)
        self.s.flat(whole, color)
        self.s.flat(self.shape((x, y, z), (X, y, z), (X, y, Z), (x, y, Z), round=round), darker(color, .17))
        self.s.flat(self.shape((x, y, Z), (X, y, Z), (X, Y, Z), (x, Y, Z), round=round), top or lighter(color, .3))
        self.s.stroke(path("M", *self.at(x, Y, Z), "L", *self.at(x, y, Z), "L", *self.at(X, y, Z)), lighter(color, .6), 1.2, .8)
        self.s.stroke(whole)

    def legs(self, x, y, length, width, height, color, thick=.14):
        for dx, dy in ((length - thick, width - thick), (0, width - thick), (length - thick, 0), (0, 0)):
            self.block(x + dx, y + dy, 0, thick, thick, height, color, 1)

    def shadow(self, length, width):
        self.s.flat(self.shape((.04, .04), (length - .04, .04), (length - .04, width - .04), (.04, width - .04), round=12), INK, .16)

    # Flat drawings, in units. On a side they run to the right or to the left, and up is below 0.
    def front(self, y):
        return self.s.on(Place(1, -.5, 0, 1, *self.at(0, y)))

    def side(self, x):
        return self.s.on(Place(-1, -.5, 0, 1, *self.at(x, 0)))

    def level(self, z=0):
        return self.s.on(Place(1, -.5, -1, -.5, *self.at(0, 0, z)))

    def upright(self, x=.5, y=.5, z=0):
        return self.s.at(*self.at(x, y, z))


# What stands on the floor

def bed(r, width=2, wood=OAK, cover=SKY, sleeper=False):
    s, across = r.s, width * UNIT
    r.shadow(3, width)
    r.block(2.75, .08, 0, .17, width - .16, 1.45, wood, 7)
    with r.side(2.75):
        s.part(heart(across / 2, -45, 7), darker(wood, .25), 0, 0, 0, False)
    r.block(.2, .12, .12, 2.55, width - .24, .28, wood)
    r.block(.22, .16, .4, 2.53, width - .32, .24, CREAM, 7)
    for y in ((.45,) if width == 2 else (1.6, .35)):
        r.block(2.1, y, .64, .55, 1.08, .16, WHITE, 9)
    if sleeper:
        with r.upright(2.25, width / 2, .95):
            s.part(circle(0, 0, 15), "#ffd9b8", 2, 1)
            s.part(path("M -15 -3 Q -12 -22 6 -18 Q 22 -20 30 -4 Q 20 -10 15 -3 Q 0 -10 -15 -3 Z"), LAVENDER, 2, 1)
            s.part(circle(30, -2, 4.5), WHITE, 1, 0)
            s.stroke("M -10 2 q 3 3 6 0 M 2 2 q 3 3 6 0", width=1.5)
    height = .5 if sleeper else .38
    r.block(.2, .1, .34, 1.75, width - .2, height, cover, 9)
    r.block(1.65, .1, .34, .32, width - .2, height + .02, lighter(cover, .6), 5)
    with r.level(.34 + height):
        for i in range(2 * width - 1):
            s.flat(star(24 + i % 2 * 24, 20 * (i + 1), 7), lighter(cover, .8))
    r.block(.07, .08, 0, .15, width - .16, .85, wood, 6)


def grand_bed(r, sleeper=False):
    bed(r, 3, WALNUT, ROSE, sleeper)


def drawers(r, y, left, right, rows, color):
    with r.front(y):
        for top in rows:
            r.s.part(box(left, top, right - left, 11, 2), color, 1, .8, 1.2, False)
            r.s.part(circle((left + right) / 2, top + 5.5, 2.2), GOLD, 0, 0, 1, False)


def dresser(r):
    r.shadow(2, 1)
    r.legs(.15, .2, 1.7, .7, .25, CREAM)
    r.block(.1, .15, .22, 1.8, .77, .8, "#f6dcd2")
    drawers(r, .15, 9, 38, (-37, -23), ROSE)
    drawers(r, .15, 42, 71, (-37, -23), ROSE)
    with r.front(.8):
        r.s.part(ellipse(40, -70, 25, 30), GOLD, 2, 1)
        r.s.part(ellipse(40, -70, 19, 24), SKY, 0, 0, 1.3, False)
        r.s.stroke("M 31 -68 l 12 -14 M 36 -60 l 13 -15", WHITE, 2.5, .7)
    with r.upright(.4, .45, 1.02):
        r.s.part(circle(0, -5, 5), LAVENDER, 1, 1, 1.3)
        r.s.part(box(-2, -14, 4, 5, 1), GOLD, 0, 0, 1.2)


def table(r):
    r.shadow(2, 2)
    r.legs(.22, .22, 1.56, 1.56, .85, OAK, .18)
    r.block(.06, .06, .84, 1.88, 1.88, .16, OAK, 5)
    with r.level(1):
        r.s.flat(star(40, 40, 31, 27, 14, 3), CREAM)
        r.s.stroke(circle(40, 40, 21), ROSE, 1.6)


def chair(r):
    r.shadow(1, 1)
    r.legs(.17, .17, .68, .68, .5, OAK, .11)
    r.block(.15, .74, .5, .72, .12, .95, OAK, 6)
    with r.front(.74):
        r.s.flat(heart(20, -45, 6), darker(OAK, .5))
    r.block(.13, .13, .45, .74, .62, .16, CORAL, 5)


def sofa(r):
    r.shadow(3, 1)
    r.block(.12, .66, .05, 2.76, .28, 1.2, TEAL, 10)
    r.block(2.58, .08, .05, .34, .7, .8, TEAL, 8)
    r.block(.4, .12, .05, 2.2, .56, .28, darker(TEAL, .1))
    for x in (1.5, .42):
        r.block(x, .08, .33, 1.08, .6, .22, lighter(TEAL, .25), 7)
    with r.front(.6):
        r.s.part(soft([(76, -44), (100, -46), (101, -22), (77, -21)], 6), GOLD, 2, 1, 1.5)
    r.block(.08, .08, .05, .34, .8, .8, TEAL, 8)


def bookshelf(r):
    r.shadow(3, 1)
    r.block(.1, .25, 0, 2.8, .68, 3.2, WALNUT)
    with r.front(.25):
        for row in range(4):
            foot = -7 - row * 30
            r.s.flat(box(10, foot - 25, 100, 25), "#4b3552")
            for i in range(11):
                if (i + row * 3) % 7 != 5:
                    tall = 16 + (i * 5 + row * 3) % 8
                    r.s.part(box(11 + i * 9, foot - tall, 8, tall, 1), BOOKS[(i * 3 + row) % 7], 1, 0, .9, False)


def nightstand(r):
    r.shadow(1, 1)
    r.block(.12, .12, 0, .76, .76, .88, OAK)
    drawers(r, .12, 9, 31, (-31, -17), lighter(OAK, .15))
    r.block(.06, .06, .88, .88, .88, .12, OAK)


def desk(r):
    r.shadow(3, 1)
    r.block(2.05, .14, 0, .8, .74, .88, WALNUT)
    drawers(r, .14, 86, 110, (-31, -17), lighter(WALNUT, .15))
    r.block(.15, .14, 0, .14, .74, .88, WALNUT)
    r.block(.06, .06, .86, 2.88, .88, .14, WALNUT)
    for i in range(3):
        r.block(2.7 - i * .2, .3, 1, .18, .5, .6 - i * .08, BOOKS[i], 1)


def fireplace(r):
    r.shadow(3, 1)
    r.block(.15, .2, 0, 2.7, .72, 1.9, BRICK)
    with r.front(.2):
        for row in range(6):
            for x in range(10 + row % 2 * 10, 96, 20):
                r.s.stroke(box(x, -12 - row * 12, 18, 9, 2), darker(BRICK, .4), 1, .5)
        r.s.part("M 32 0 V -30 A 28 26 0 0 1 88 -30 V 0 Z", "#3a2a45", 0, 0)
        r.s.glow(60, -18, 40, GOLD, .9)
        for x, size, color in ((48, 12, CORAL), (71, 13, CORAL), (60, 18, GOLD), (60, 9, CREAM)):
            r.s.flat(drop(x, -5 - size, size), color)
        r.s.part(box(40, -8, 40, 7, 3), WALNUT, 1, 1, 1.2)
    r.block(.06, .1, 1.9, 2.88, .84, .18, CREAM)


def lemon_tree(r):
    with r.upright():
        r.s.flat(ellipse(0, 2, 24, 11), INK, .16)
        r.s.part(soft([(-17, -26), (17, -26), (12, 6, 8), (-12, 6, 8)], 3), BRICK)
        r.s.part(box(-19, -31, 38, 9, 4), lighter(BRICK, .15), 1, 1)
        r.s.rope("M 0 -31 Q 3 -50 0 -66", WOOD, 6)
        for x, y, size in ((-15, -72, 18), (15, -74, 18), (0, -92, 21)):
            r.s.part(circle(x, y, size), LEAF, 4, 1.6)
        for x, y in ((-18, -70), (4, -96), (17, -72), (-6, -82)):
            r.s.part(ellipse(x, y, 4.4, 5.4), "#ffe066", 1, .8, 1.2, False)


def floor_lamp(r, height=76, color=GOLD):
    with r.upright():
        r.s.part(ellipse(0, -1, 13, 6), WALNUT, 1, 1)
        r.s.rope(path("M 0 -2 V", -height), GOLD, 5)
        r.s.glow(0, -height - 6, 38, "#ffe9a8", .8)
        r.s.part(soft([(-11, -height - 27), (11, -height - 27), (20, -height), (0, -height + 6, 20), (-20, -height)], 3), lighter(color, .45))


def table_lamp(r):
    floor_lamp(r, 18, CORAL)


# What also stands on other things

def books(r):
    for i, x in enumerate((.12, .18, .1, .16)):
        r.block(x, .3 - x, i * .25, .72, .7, .25, BOOKS[i], 2)
        with r.front(.3 - x):
            r.s.flat(box(x * UNIT + 2, -i * 10 - 7.5, 24, 5, 1), CREAM)


def vase(r):
    with r.upright():
        for x, y, color in ((-13, -42, ROSE), (12, -44, GOLD), (0, -53, CORAL)):
            r.s.stroke(path("M 0 -22 Q", x * .3, y * .8, x, y), darker(LEAF, .2), 2.4)
            r.s.part(star(x, y, 9, 6.5, 6, 4), color, 1, .8, 1.3)
            r.s.flat(circle(x, y, 2.6), CREAM)
        r.s.part("M -6 -26 H 6 Q 4 -20 10 -14 Q 16 2 0 3 Q -16 2 -10 -14 Q -4 -20 -6 -26 Z", NAVY, 2, 1.2)


def teapot(r):
    with r.upright():
        r.s.rope("M 10 -16 Q 24 -16 12 -3", MINT, 5, 1.6)
        r.s.rope("M -10 -6 Q -18 -8 -20 -18", MINT, 6, 1.6)
        r.s.part(ellipse(0, -9, 14, 12), MINT, 2, 1.2)
        r.s.part(circle(0, -23, 3.4), GOLD, 0, 0, 1.3)
        r.s.flat(heart(0, -9, 4.5), CREAM)


def rug(r):
    with r.level():
        r.s.part(box(4, 4, 152, 152, 26), CORAL, 0, 0, soft_fill=False)
        r.s.stroke(box(15, 15, 130, 130, 18), CREAM, 4)
        r.s.flat(star(80, 80, 54, 38, 8, 6), GOLD)
        r.s.flat(circle(80, 80, 26), CREAM)


# What hangs on a wall: drawn flat, from its top left corner

def window(s):
    s.part(box(9, 10, 62, 96, 6), CREAM, 1, 1)
    s.wash(box(15, 16, 50, 84, 3), "#8f9fe8", "#ffd9b8")
    s.flat(circle(50, 36, 8), CREAM)
    s.stroke("M 40 16 V 100 M 15 58 H 65", CREAM, 4)
    s.part(box(4, 103, 72, 8, 3), OAK, 1, 1)
    for flip in (False, True):
        with s.at(40, 0, flip=flip):
            s.part("M -36 8 H -14 Q -16 50 -29 68 Q -24 84 -26 98 H -36 Z", ROSE, 2, 1)
    s.rope("M 4 8 H 76", WALNUT, 6)


def painting(s):
    s.part(box(5, 10, 70, 58, 3), GOLD, 2, 1)
    s.wash(box(12, 17, 56, 44), SKY, CREAM)
    s.flat("M 12 61 V 46 Q 26 30 40 46 Q 54 36 68 48 V 61 Z", LEAF)
    s.flat(circle(54, 28, 6), CORAL)
    s.stroke(box(12, 17, 56, 44), width=1.2)


def clock(s):
    s.part(circle(20, 20, 17), WALNUT, 1, 1)
    s.part(circle(20, 20, 12.5), CREAM, 0, 0, 1)
    s.stroke("M 20 11 V 20 L 26 23")


def wall_lantern(s):
    s.glow(20, 44, 20, "#ffe9a8", .9)
    s.rope("M 20 8 V 26", WALNUT, 5)
    s.part(ellipse(20, 44, 14, 17), lighter(CORAL, .2), 2, 1.4)
    s.stroke(ellipse(20, 44, 6, 17), CREAM, 1.2, .8)
    for y in (24, 59):
        s.part(box(13, y, 14, 5, 2), GOLD, 0, 0, 1.3)


# Floors lie in tiles of two cells by two, and wallpapers hang in strips of one by six.

def parquet(s, length, width):
    for y in range(0, width, 20):
        for x in range(0, length, 40):
            color = mix(OAK, "#f0c892", (x * 3 + y * 7) // 20 % 4 / 4)
            s.flat(box(x - .4, y - .4, 40.8, 20.8), color)
            s.stroke(path("M", x, y + 1, "h 40 M", x + 10 + y % 40, y + 1, "v 19"), darker(OAK, .3), 1, .5)


def chequers(s, length, width):
    s.flat(box(-.5, -.5, length + 1, width + 1), CREAM)
    for corner in (0, 40):
        if corner < min(length, width):
            s.flat(box(corner, corner, 40, 40), lighter(TEAL, .45))


def stripes(s):
    s.flat(box(-1, 0, 42, 240), "#e4f3df")
    s.flat(box(11, 0, 18, 240), lighter(MINT, .4))
    s.flat(box(-1, 184, 42, 56), CREAM)
    s.stroke(box(7, 196, 26, 32, 2), PARCHMENT, 2)
    s.flat(box(-1, 181, 42, 6), OAK)


def night_sky(s):
    s.wash(box(-1, 0, 42, 240), NAVY, lighter(LAVENDER, .25))
    for i in range(5):
        s.flat(star(10 + i % 2 * 20, 24 + i * 42, 6 - i % 2 * 2, round=1), "#ffe9a8", .9)
    s.flat(box(-1, 228, 42, 12), CREAM)


STANDING = {bed: (3, 2, 1.5), grand_bed: (3, 3, 1.5), dresser: (2, 1, 2.3), table: (2, 2, 1.1), chair: (1, 1, 1.5),
            sofa: (3, 1, 1.3), bookshelf: (3, 1, 3.3), nightstand: (1, 1, 1.1), desk: (3, 1, 1.6), fireplace: (3, 1, 2.2),
            lemon_tree: (1, 1, 2.8), floor_lamp: (1, 1, 2.6), table_lamp: (1, 1, 1.2), books: (1, 1, 1.1), vase: (1, 1, 1.4),
            teapot: (1, 1, .6), rug: (4, 4, 0)}
HANGING = {window: (2, 3), painting: (2, 2), clock: (1, 1), wall_lantern: (1, 2)}


def standing(paint, length, width, height):
    s = Sketch((length + width) * UNIT, round(((length + width) / 2 + height) * UNIT), 1.7, 0)
    paint(Room(s, width * UNIT, s.height))
    return s


def hanging(paint, length, height):
    s = Sketch(length * UNIT, (height + length / 2) * UNIT, 1.7, 0)
    with s.on(Place(1, -.5, 0, 1, 0, length * UNIT / 2)):
        paint(s)
    return s


def tile(paint, length=2, width=2):
    def lay(r):
        with r.level():
            paint(r.s, length * UNIT, width * UNIT)
    return standing(lay, 2, 2, 0)


def side_by_side(s, paper):
    for i in range(5):
        with s.at(i * UNIT):
            paper(s)


def edged(paper):
    def paint(s):
        paper(s)
        s.flat(box(0, 0, 4, 240), INK, .15)
    return paint


def save_with_icons(name, picture, shown=None):
    """In the room, in the bag, and as its drawing. There it is as large as it can be."""
    picture.save("dorm/furniture/" + name)
    shown = shown or picture
    left, top, right, bottom = opaque_boxes(shown.markup(), 1, 1, max(shown.width, shown.height), 60)[0, 0]
    for folder, side in (("icons", 76), ("drawings", 56)):
        size = side / max(right - left, bottom - top)
        s = Sketch(96, 96, 2.4, 0)
        if folder == "drawings":
            s.part(box(8, 8, 80, 80, 7), "#7fa6e6", 2, 1.4)
            s.stroke(box(14, 14, 68, 68, 3), WHITE, 1.2, .7)
        with s.at(48 - (left + right) * size / 2, 48 - (top + bottom) * size / 2, size):
            s.add(shown.markup().replace('id="', 'id="f').replace("#p", "#fp").replace("#g", "#fg"))
        s.save(f"dorm/{folder}/{name}")


def draw():
    for paint, size in STANDING.items():
        save_with_icons(paint.__name__, standing(paint, *size))
    for paint in (bed, grand_bed):
        standing(lambda r: paint(r, sleeper=True), *STANDING[paint]).save(f"dorm/furniture/{paint.__name__}_asleep")
    for paint, size in HANGING.items():
        save_with_icons(paint.__name__, hanging(paint, *size))
    for paint in (parquet, chequers):
        save_with_icons(paint.__name__, tile(paint))
        for cut, size in enumerate(((2, 1), (1, 2), (1, 1)), 1):
            tile(paint, *size).save(f"dorm/furniture/{paint.__name__}_cut{cut}")
    for paint in (stripes, night_sky):
        save_with_icons(paint.__name__, hanging(paint, 1, 6), hanging(lambda s: side_by_side(s, paint), 5, 6))
        hanging(edged(paint), 1, 6).save(f"dorm/furniture/{paint.__name__}_edge")


if __name__ == "__main__":
    draw()
