"""The heroes of Lanternreach as figures: a body that all share, and what each of them wears.

    tools/art/people.py            draws them all
    tools/art/people.py wren bram  draws these

With them come their portraits (portraits.py), and what other tables say of them (people_rows.py).
"""
import people_rows
import portraits
from rows import rows_of, write
from sheet import *


MOODS = "calm", "blink", "fierce", "hurt", "happy", "asleep"


class Person:
    """Draws the parts of one hero, each around its joint (see heroes/person.json). Heroes face right."""
    eye = DUSK
    brow = None  # otherwise a darker shade of the hair
    boots, trousers = WOOD, DUSK
    size = 1.0
    kind = "person"  # whose bones and animations it has
    bones = {}  # what differs from the common bones: name -> fields

    def __init__(self, row):
        self.skin, self.hair, self.cloth, self.second, self.trim = (row[key] for key in ("skin", "hair", "cloth", "second", "trim"))

    def parts(self):
        """name -> how to draw it."""
        faces = {mood: (lambda pen, mood=mood: self.face(pen, mood)) for mood in MOODS}
        return {"shadow": shadow, "body": self.body, "head": self.head, **faces, "armNear": self.arm, "handNear": self.hand,
                "armFar": in_shade(self.arm), "handFar": in_shade(self.hand), "leg": self.leg, "foot": self.foot, "slash": self.slash,
                "glow": glow, **self.looks()}

    def looks(self):
        """What not everybody has: the name of the slot -> how to draw it."""
        return {}

    # The face. Its middle lies to the right, where the hero looks.
    def head(self, pen):
        self.ear(pen)
        pen.part(path("M", -33, -44, "C", -37, -84, 44, -86, 43, -44, "C", 43, -26, 34, -9, 15, -3,
                      "C", 2, 1, -12, -3, -22, -12, "C", -30, -20, -32, -32, -33, -44, "Z"), self.skin, 4)

    def ear(self, pen):
        pen.part(ellipse(-31, -31, 7, 9), self.skin, 2)

    def face(self, pen, mood):
        near, far = (0, -30), (29, -30)
        self.cheeks(pen)
        if mood in ("calm", "fierce"):
            self.open_eye(pen, *near, 7.3, mood)
            self.open_eye(pen, *far, 6.2, mood)
        elif mood == "hurt":
            pen.stroke(path("M", near[0] - 7, near[1] - 6, "L", near[0] + 5, near[1], "L", near[0] - 7, near[1] + 6), INK, 2.8)
            pen.stroke(path("M", far[0] + 6, far[1] - 6, "L", far[0] - 5, far[1], "L", far[0] + 6, far[1] + 6), INK, 2.8)
        else:
            bend = -8 if mood == "happy" else 6
            for (x, y), width in ((near, 7), (far, 6)):
                pen.stroke(path("M", x - width, y - bend / 3, "Q", x, y + bend, x + width, y - bend / 3), INK, 2.8)
        self.brows(pen, mood, near, far)
        self.mouth(pen, mood)
        self.on_face(pen, mood)

    def cheeks(self, pen):
        for x, width in ((-9, 7), (35, 5)):
            pen.flat(ellipse(x, -16, width, 4), "#f0776a", .42)

    def open_eye(self, pen, x, y, width, mood):
        height = 10.4
        pen.flat(ellipse(x, y, width, height), INK)
        pen.wash(ellipse(x + .3, y + 1.6, width - 1.6, height - 2.6), INK, lighter(self.eye, .25))
        pen.flat(ellipse(x + .6, y + 5.2, width * .5, 2.2), lighter(self.eye, .7), .8)
        pen.flat(ellipse(x - width * .32, y - height * .38, width * .36, height * .27), WHITE)
        pen.flat(circle(x + width * .4, y + height * .3, 1.2), WHITE, .9)
        lid = y - height + (3.4 if mood == "fierce" else 1.2)
        pen.stroke(path("M", x - width - 1.2, lid + 3.4, "Q", x - 1, lid - 2.4, x + width + .6, lid + 2), INK, 2.8)

    def brows(self, pen, mood, near, far):
        color = self.brow or darker(self.hair, .35)
        tilt = {"fierce": 4.5, "hurt": -3, "happy": -1, "asleep": -1.5}.get(mood, 0)
        y = near[1] - 15 + {"happy": -3, "fierce": 2.5}.get(mood, 0)
        pen.stroke(path("M", near[0] - 7, y - tilt / 2, "Q", near[0], y - 3, near[0] + 6, y + tilt / 2), color, 2.6)
        pen.stroke(path("M", far[0] - 5, y + tilt / 2, "Q", far[0], y - 3, far[0] + 5.5, y - tilt / 2), color, 2.6)

    def mouth(self, pen, mood, x=16, y=-13):
        if mood in ("calm", "blink"):
            pen.stroke(path("M", x - 5, y - 1, "Q", x, y + 4, x + 5, y - 1), INK, 2.2)
        elif mood == "asleep":
            pen.stroke(path("M", x - 3, y + 1, "Q", x, y - 2, x + 3, y + 1), INK, 2.2)
        else:
            shape = {"fierce": path("M", x - 6, y - 3, "L", x + 6, y - 3, "Q", x + 5, y + 5, x, y + 5, "Q", x - 5, y + 5, x - 6, y - 3, "Z"),
                     "happy": path("M", x - 7, y - 4, "Q", x, y - 2, x + 7, y - 4, "Q", x + 5, y + 6, x, y + 6, "Q", x - 5, y + 6, x - 7, y - 4, "Z"),
                     "hurt": ellipse(x, y, 4, 4.6)}[mood]
            pen.flat(shape, "#8c2f4a")
            pen.flat(ellipse(x, y + 3.4, 2.8, 1.8), "#f58a84")
            pen.stroke(shape, INK, 2)

    def on_face(self, pen, mood):
        """Freckles, glasses, tusks."""

    def shine(self, pen, line):
        pen.stroke(line, lighter(self.hair, .5), 3, .6)

    # Limbs hang down from their joints.
    def arm(self, pen):
        pen.part(soft([(-6.5, -5), (6.5, -5), (8, 17), (-8, 17)], 7), self.cloth, 2.4)

    def hand(self, pen):
        pen.part(circle(0, 14, 7.2), self.skin, 2)
        pen.part(soft([(-6.8, -5), (6.8, -5), (8.6, 9), (-8.6, 9)], 4), self.cloth, 2.2)
        pen.part(box(-9, 6, 18, 5, 2.5), self.trim, 1.4, 1)

    def leg(self, pen):
        pen.part(soft([(-8, -6), (8, -6), (7.5, 23), (-7.5, 23)], 7), self.trousers, 2.6)

    def foot(self, pen):
        pen.part(soft([(-7, -5), (7, -5), (7, 14), (-7, 14)], 5), self.trousers, 2.4)
        pen.part(path("M", -8.5, 6, "Q", 0, 9, 8, 6, "L", 9, 16, "C", 20, 17, 21, 29, 17, 29, "L", -8, 29, "C", -11, 29, -10, 14, -8.5, 6, "Z"),
                 self.boots, 3)

    # Clothes for the body, from the neck (y = -40) past the hip (y = 0).
    def body(self, pen):
        self.tunic(pen, self.cloth)

    def tunic(self, pen, color, length=8, width=22):
        pen.part(path("M", -14, -36, "C", -8, -42, 10, -42, 15, -36, "C", 19, -22, 20, -8, width + 1, length,
                      "Q", 0, length + 7, -width, length, "C", -20, -8, -18, -22, -14, -36, "Z"), color, 4)

    def gown(self, pen, color, hem):
        """Reaches nearly to the ground."""
        pen.part(path("M", -14, -36, "C", -8, -42, 10, -42, 15, -36, "C", 18, -18, 24, 14, 29, 34, "Q", 0, 43, -28, 34,
                      "C", -24, 14, -18, -18, -14, -36, "Z"), color, 5)
        pen.part(path("M", 28, 28, "L", 30, 35, "Q", 0, 45, -30, 35, "L", -28, 28, "Q", 0, 37, 28, 28, "Z"), hem, 1.6, 1)

    def belt(self, pen, color=WOOD, y=-6):
        pen.part(soft([(-20, y - 3), (20, y - 3), (21, y + 4), (-21, y + 4)], 2), color, 1.6, 1)
        pen.part(box(2, y - 4.5, 9, 10, 2), self.trim, 1.6, 1)

    def collar(self, pen, color):
        pen.part(path("M", -18, -37, "Q", 0, -47, 19, -37, "C", 20, -30, 12, -27, 4, -26, "C", -8, -25, -19, -29, -18, -37, "Z"), color, 2.6)

    def slash(self, pen):
        """The trace of a blow, which runs clockwise about the chest."""
        pen.flat(path("M", 6, -62, "C", 66, -56, 78, 8, 36, 48, "C", 58, 8, 48, -34, 6, -62, "Z"), lighter(self.trim, .3), .75)
        pen.flat(path("M", 20, -55, "C", 66, -44, 74, 6, 42, 40, "C", 62, 4, 54, -32, 20, -55, "Z"), WHITE, .95)

    def burst(self, pen):
        """The same for those who cast: a star that opens."""
        with pen.at(28, 0):
            pen.glow(0, 0, 44, self.trim, .9)
            pen.flat(sparkle(0, 0, 44), lighter(self.trim, .4), .9)
            pen.flat(star(0, 0, 24, 9, 8), WHITE, .95)


def in_shade(draw):
    """The far arm lies in the shade of the body."""
    def shaded(pen):
        pen.air = ("#5b3f86", .16)
        draw(pen)
        pen.air = None
    return shaded


def shadow(pen):
    pen.flat(ellipse(0, 0, 40, 7.5), INK, .12)
    pen.flat(ellipse(0, 0, 33, 5.5), INK, .16)


def small_shadow(pen):
    with pen.at(size=.8):
        shadow(pen)


def glow(pen):
    pen.glow(0, 0, 42, "#fff0b8", 1)


class Wren(Person):
    """A young lamplighter."""
    eye = "#3f8f6a"

    def looks(self):
        return {"hair": self.bob, "fringe": self.fringe, "cape": self.cape, "weapon": self.lamp_pole}

    def bob(self, pen):
        pen.part(path("M", 4, -38, "C", -44, -40, -50, 4, -40, 36, "C", -36, 46, -22, 44, -20, 36, "L", 30, 34,
                      "C", 36, 42, 48, 38, 48, 26, "C", 56, -10, 44, -38, 4, -38, "Z"), self.hair, 5)

    def fringe(self, pen):
        pen.part(path("M", -37, -14, "C", -52, -52, -30, -96, 8, -94, "C", 44, -92, 56, -60, 45, -34,
                      "C", 44, -44, 40, -50, 34, -56, "C", 32, -50, 28, -47, 24, -46, "C", 26, -52, 25, -57, 22, -61,
                      "C", 14, -50, 2, -45, -10, -44, "C", -7, -48, -6, -52, -6, -55, "C", -18, -46, -24, -36, -24, -18,
                      "C", -27, -10, -33, -8, -37, -14, "Z"), self.hair, 4)
        pen.part(path("M", 0, -91, "C", -6, -104, 4, -112, 14, -108, "C", 8, -104, 10, -98, 16, -92, "Z"), self.hair, 2)
        self.shine(pen, path("M", -28, -62, "Q", -20, -80, -2, -85))

    def cape(self, pen):
        pen.part(path("M", -12, -6, "L", 16, -6, "C", 26, 12, 28, 30, 26, 46, "Q", 12, 40, 2, 46, "Q", -12, 40, -30, 46,
                      "C", -30, 24, -24, 8, -12, -6, "Z"), self.cloth, 4)

    def body(self, pen):
        self.tunic(pen, self.second)
        self.belt(pen)
        self.collar(pen, self.trim)
        pen.part(soft([(4, -28), (13, -29), (14, -12), (6, -10)], 3), self.trim, 2)

    def lamp_pole(self, pen):
        pen.rope(path("M", 0, 38, "L", 0, -50), WOOD, 6)
        pen.part(box(-8, -54, 16, 6, 3), GOLD, 1.4, 1)
        pen.glow(0, -66, 30, "#ffd979", .8)
        pen.part(soft([(-8, -76), (8, -76), (11, -54), (-11, -54)], 4), "#ffe08c", 2)
        pen.glow(0, -64, 10, WHITE, .95)
        pen.part(soft([(0, -90), (13, -75), (-13, -75)], 3), CORAL, 2)


class Bram(Person):
    """A stable keeper, as kind as he is big."""
    eye, trousers, boots = "#7a4a2c", "#6b5a86", "#8a5a3a"
    size = 1.12
    bones = {"weapon": {"turn": 172}}

    def looks(self):
        return {"fringe": self.crop, "weapon": self.hammer, "shield": self.barrel_lid}

    def head(self, pen):
        super().head(pen)
        pen.part(path("M", -32, -32, "C", -24, -16, -10, -13, 0, -14, "C", 8, -20, 24, -20, 32, -14, "C", 38, -16, 42, -24, 43, -36,
                      "C", 50, -14, 40, 14, 14, 17, "C", -12, 16, -36, -2, -32, -32, "Z"), self.hair, 4)

    def crop(self, pen):
        pen.part(path("M", -36, -28, "C", -46, -58, -34, -90, -6, -90, "C", -2, -98, 8, -98, 10, -91, "C", 20, -97, 30, -92, 30, -86,
                      "C", 44, -80, 50, -60, 44, -42, "C", 42, -52, 38, -58, 32, -62, "C", 16, -56, -8, -56, -20, -60,
                      "C", -26, -52, -28, -42, -27, -32, "C", -30, -26, -34, -24, -36, -28, "Z"), self.hair, 4)
        self.shine(pen, path("M", -28, -64, "Q", -22, -80, -6, -83))

    def brows(self, pen, mood, near, far):
        y = -47 + {"happy": -3, "fierce": 2}.get(mood, 0)
        tilt = 3 if mood == "fierce" else -1
        for x, width, sign in ((near[0], 9, 1), (far[0], 7, -1)):
            bushy = path("M", x - width, y - tilt * sign, "Q", x, y - 4, x + width, y + tilt * sign)
            pen.stroke(bushy, INK, 8)
            pen.stroke(bushy, self.hair, 5)

    def on_face(self, pen, mood):
        pen.part(path("M", 16, -16, "C", 24, -21, 34, -15, 37, -9, "C", 28, -7, 20, -9, 16, -11, "C", 12, -9, 2, -7, -7, -9,
                      "C", -2, -16, 8, -21, 16, -16, "Z"), lighter(self.hair, .12), 1.8, 1, outlined=False)

    def mouth(self, pen, mood, x=16, y=-5):
        super().mouth(pen, mood, x, y)

    def body(self, pen):
        self.tunic(pen, self.cloth, 6, 25)
        pen.part(path("M", -10, -30, "L", 13, -30, "C", 14, -16, 22, -12, 24, 2, "L", 22, 18, "Q", 0, 25, -19, 18, "L", -22, 2,
                      "C", -19, -12, -11, -16, -10, -30, "Z"), self.second, 3.5)
        pen.part(box(-6, 0, 18, 11, 3), darker(self.second, .12), 1.4, 1)

    def hammer(self, pen):
        pen.rope(path("M", 0, 24, "L", 0, -50), WOOD, 7)
        pen.part(box(-22, -74, 44, 26, 6), STEEL, 4)
        pen.part(box(-8, -77, 16, 32, 4), GOLD, 2.4)

    def barrel_lid(self, pen):
        pen.part(circle(2, 4, 27), STEEL, 3)
        pen.part(circle(2, 4, 21), WOOD, 4)
        for x in (-6, 2, 10):
            pen.stroke(path("M", x, -14, "V", 22), darker(WOOD, .4), 1.6, .7)
        pen.part(circle(2, 4, 6.5), GOLD, 2)


class Isolde(Person):
    """The duelling mistress."""
    eye, boots, trousers = "#8f4a6a", "#3b3158", CREAM

    def looks(self):
        return {"hair": self.bun, "fringe": self.fringe, "cape": self.tails, "weapon": self.rapier}

    def bun(self, pen):
        pen.part(circle(-16, -46, 19), self.hair, 4)
        pen.stroke(path("M", -26, -52, "C", -20, -62, -6, -58, -8, -46, "C", -10, -38, -20, -40, -19, -46), darker(self.hair, .4), 1.8)
        pen.part(box(-27, -33, 24, 7, 3), CORAL, 1.6, 1)
        pen.part(path("M", 4, -36, "C", -34, -34, -42, -10, -34, 14, "L", 34, 10, "C", 48, -16, 30, -36, 4, -36, "Z"), self.hair, 4)

    def fringe(self, pen):
        pen.part(path("M", -34, -26, "C", -46, -58, -30, -92, 6, -92, "C", 40, -91, 54, -62, 45, -34,
                      "C", 44, -50, 36, -64, 18, -72, "C", 12, -56, -6, -46, -24, -44, "C", -26, -36, -26, -30, -27, -24,
                      "C", -29, -20, -33, -21, -34, -26, "Z"), self.hair, 4)
        self.shine(pen, path("M", -26, -62, "Q", -16, -80, 4, -84))
        pen.part(circle(-31, -19, 3.4), GOLD, 1, 1)

    def brows(self, pen, mood, near, far):
        super().brows(pen, "fierce" if mood in ("calm", "blink") else mood, near, far)

    def mouth(self, pen, mood, x=16, y=-13):
        if mood in ("calm", "blink"):
            pen.stroke(path("M", x - 4, y, "Q", x, y + 1, x + 4, y - .6), INK, 2.2)
        else:
            super().mouth(pen, mood, x, y)

    def tails(self, pen):
        pen.part(path("M", -14, -6, "L", 16, -6, "C", 22, 16, 20, 40, 18, 58, "L", 4, 50, "L", -8, 62, "C", -18, 58, -30, 56, -34, 58,
                      "C", -30, 34, -24, 10, -14, -6, "Z"), self.cloth, 4)

    def body(self, pen):
        self.tunic(pen, self.cloth, 6, 21)
        pen.part(soft([(2, -38), (12, -38), (16, 8), (2, 10)], 3), self.second, 1.8, 1)
        for y in (-24, -14, -4):
            pen.part(circle(-4, y, 2.4), GOLD, .8, .6, 1.4)
        pen.part(path("M", -19, -30, "C", -22, -44, -16, -50, -12, -50, "C", -4, -42, 14, -42, 18, -50, "C", 24, -46, 24, -36, 21, -30,
                      "C", 10, -24, -10, -24, -19, -30, "Z"), self.cloth, 2.6)

    def rapier(self, pen):
        pen.part(soft([(-2.8, -12), (2.8, -12), (2, -84), (0, -94, 1), (-2, -84)], 1), "#e8eefc", 1.4, 1)
        pen.rope(path("M", 0, 12, "L", 0, -8), WOOD, 5)
        pen.rope(path("M", -9, -9, "C", -15, 4, -6, 12, 0, 12), GOLD, 3.4)
        pen.part(ellipse(0, -10, 11, 4), GOLD, 1.6, 1)


class Pip(Person):
    """A gnome with a sling and too many seed bombs."""
    eye, boots, trousers = "#b5794a", "#8a5a3a", "#8c6f4f"
    size = .86
    kind = "archer"

    def looks(self):
        return {"fringe": self.tufts, "hat": self.cap, "shield": self.sling, "arrow": self.bomb}

    def ear(self, pen):
        pen.part(path("M", 40, -46, "C", 52, -56, 64, -52, 66, -50, "C", 62, -36, 54, -24, 42, -24, "Z"), self.skin, 2.4)
        pen.part(path("M", -28, -44, "C", -44, -58, -58, -56, -62, -54, "C", -60, -36, -48, -20, -28, -20, "Z"), self.skin, 2.6)
        pen.flat(path("M", -34, -38, "C", -42, -46, -50, -47, -54, -47, "C", -51, -37, -44, -29, -34, -27, "Z"), "#ef9a86", .6)

    def tufts(self, pen):
        pen.part(path("M", -34, -34, "C", -40, -48, -36, -64, -30, -68, "L", 42, -68, "C", 46, -58, 46, -50, 44, -42, "L", 36, -54, "L", 32, -46,
                      "L", 22, -58, "L", 12, -46, "L", 2, -57, "L", -8, -46, "L", -16, -54, "L", -22, -40, "L", -28, -46, "Z"), self.hair, 3)

    def cap(self, pen):
        pen.part(path("M", -42, 2, "C", -46, -30, -14, -48, 4, -40, "C", -30, -66, -74, -52, -78, -8, "C", -70, -20, -58, -22, -50, -18,
                      "C", -46, -10, -44, -4, -42, 2, "Z"), self.cloth, 4)
        pen.part(path("M", -41, 0, "C", -40, -34, -16, -46, 4, -45, "C", 30, -44, 44, -24, 44, 0, "Q", 2, -14, -41, 0, "Z"), self.cloth, 4)
        pen.part(path("M", -43, 4, "Q", 2, -20, 45, 2, "C", 48, -6, 46, -12, 42, -12, "Q", 2, -30, -40, -9, "C", -46, -8, -46, 0, -43, 4, "Z"), CREAM, 2.4)
        pen.part(circle(-78, -2, 7.5), GOLD, 2)
        pen.stroke(path("M", -78, -1, "V", 4), INK, 2)

    def mouth(self, pen, mood, x=16, y=-13):
        if mood in ("calm", "blink"):
            mood = "happy"
        super().mouth(pen, mood, x, y)
        if mood == "happy":
            pen.flat(box(x - 4.6, y - 3, 3.6, 3.4, .8), WHITE)
            pen.flat(box(x + .8, y - 3, 3.6, 3.4, .8), WHITE)

    def body(self, pen):
        self.tunic(pen, self.cloth, 8, 22)
        self.belt(pen, self.second)
        pen.part(path("M", -14, -36, "L", -4, -38, "L", 20, -8, "L", 14, -2, "Z"), self.second, 1.8, 1)
        for x, y in ((-5, -29), (3, -20), (11, -11)):
            pen.part(circle(x, y, 4), self.trim, 1.2, 1, 1.5)

    def sling(self, pen):
        pen.rope(path("M", 0, 12, "L", 0, -14), WOOD, 6.5)
        pen.rope(path("M", -14, -36, "C", -14, -22, -8, -16, 0, -14, "C", 8, -16, 14, -22, 14, -36), WOOD, 6)
        pen.stroke(path("M", -14, -36, "Q", 0, -20, 14, -36), CORAL, 2.6)

    def bomb(self, pen):
        seed_bomb(pen, self.trim)


def seed_bomb(pen, color):
    pen.part(circle(0, 0, 9), color, 2.6)
    pen.part(path("M", 0, -8, "C", -2, -16, 6, -20, 12, -18, "C", 12, -12, 6, -8, 0, -8, "Z"), MINT, 1.4, 1)


class Orrin(Person):
    """Master of the stars."""
    eye, boots = "#4f6fb0", "#3b3158"

    def looks(self):
        return {"hair": self.mane, "hat": self.hat, "weapon": self.star_staff, "slash": self.burst}

    def head(self, pen):
        super().head(pen)
        pen.part(path("M", -32, -38, "C", -24, -24, -10, -20, 0, -21, "C", 10, -27, 24, -27, 32, -21, "C", 38, -24, 42, -30, 43, -40,
                      "C", 50, -12, 38, 18, 24, 38, "C", 20, 48, 14, 54, 8, 52, "C", 10, 48, 8, 44, 2, 42, "C", -18, 26, -40, -4, -32, -38, "Z"), self.hair, 5)
        for line in (path("M", 2, 2, "C", 6, 18, 10, 28, 12, 40), path("M", 20, 0, "C", 22, 14, 20, 24, 18, 32)):
            pen.stroke(line, darker(self.hair, .3), 1.8, .7)

    def mane(self, pen):
        pen.part(path("M", 4, -34, "C", -46, -34, -50, 6, -42, 34, "C", -36, 40, -30, 34, -26, 38, "L", 20, 20, "L", 40, 0, "C", 50, -20, 30, -36, 4, -34, "Z"), self.hair, 4)

    def hat(self, pen):
        pen.part(path("M", -36, 4, "C", -30, -28, -20, -54, -34, -78, "C", -8, -72, 30, -42, 40, 2, "Z"), self.cloth, 5)
        for x, y, size in ((-8, -22, 8), (14, -34, 5.5), (-14, -50, 5)):
            pen.flat(star(x, y, size, round=1), GOLD)
        pen.part(path("M", -54, 8, "C", -40, -8, 46, -10, 58, 4, "C", 54, 16, 26, 10, 4, 10, "C", -20, 10, -50, 20, -54, 8, "Z"), self.cloth, 3.4)
        pen.part(path("M", -36, 0, "Q", 2, -12, 40, -1, "L", 38, -8, "Q", 2, -20, -35, -8, "Z"), GOLD, 1.6, 1)

    def on_face(self, pen, mood):
        moustache(pen, self.hair)
        for x, width in ((0, 11), (29, 9.5)):
            pen.flat(ellipse(x, -29, width, 11), "#dff0ff", .25)
            pen.stroke(ellipse(x, -29, width, 11), GOLD, 2.2)
        pen.stroke(path("M", 11, -31, "Q", 15, -34, 19.5, -31, "M", -11, -30, "L", -26, -33), GOLD, 2.2)

    def mouth(self, pen, mood, x=16, y=-9):
        super().mouth(pen, mood, x, y)

    def body(self, pen):
        self.gown(pen, self.cloth, self.second)
        self.belt(pen, GOLD)

    def star_staff(self, pen):
        pen.rope(path("M", 0, 40, "L", 0, -48), WOOD, 6)
        pen.glow(0, -66, 34, SKY, .7)
        pen.part(circle(0, -66, 16), "#7fb2ea", 4)
        pen.flat(star(0, -66, 10, round=1), "#fff3c8")
        pen.rope(ellipse(0, -66, 22, 7), GOLD, 3)
        pen.part(box(-7, -52, 14, 6, 3), GOLD, 1.4, 1)


def moustache(pen, color):
    pen.part(path("M", 16, -20, "C", 24, -25, 34, -18, 39, -10, "C", 30, -9, 21, -12, 16, -15, "C", 10, -12, 0, -9, -9, -10,
                  "C", -4, -18, 8, -25, 16, -20, "Z"), color, 1.8, 1, outlined=False)


class Mirelle(Person):
    """The healer of the springs."""
    eye, boots, trousers = "#3f9f9a", "#7fd1a8", "#f9dcc4"
    bones = {"weapon": {"turn": 84}, "tip": {"at": [4, -10]}}

    def looks(self):
        return {"hair": self.long_hair, "fringe": self.fringe, "weapon": self.harp, "slash": self.burst}

    def ear(self, pen):
        pen.part(path("M", -28, -40, "C", -38, -50, -50, -52, -56, -50, "C", -52, -34, -40, -22, -28, -22, "Z"), self.skin, 2.4)

    def long_hair(self, pen):
        pen.part(path("M", 4, -38, "C", -48, -40, -54, 6, -46, 40, "C", -42, 66, -56, 84, -50, 104, "C", -40, 98, -38, 94, -34, 98,
                      "C", -24, 106, -12, 102, -8, 92, "C", 4, 100, 18, 94, 22, 82, "C", 34, 84, 42, 72, 42, 58, "C", 50, 30, 54, -36, 4, -38, "Z"), self.hair, 6)
        for x, bend in ((-34, -6), (-16, 4), (12, 6)):
            pen.stroke(path("M", x, 20, "C", x + bend, 44, x - bend, 62, x + bend / 2, 84), darker(self.hair, .35), 1.8, .6)

    def fringe(self, pen):
        pen.part(path("M", -34, -40, "C", -46, -64, -26, -94, 8, -93, "C", 42, -92, 54, -62, 47, -20, "C", 48, -4, 42, 8, 38, 10,
                      "C", 42, -6, 42, -28, 38, -42, "C", 32, -56, 26, -64, 14, -70, "C", 4, -56, -8, -50, -22, -46,
                      "C", -26, -40, -26, -34, -28, -28, "C", -30, -30, -33, -34, -34, -40, "Z"), self.hair, 4)
        self.shine(pen, path("M", -26, -64, "Q", -14, -82, 6, -86))
        for turn in (-64, 64, -32, 32, 0):
            with pen.at(-22, -64, .8, turn - 20):
                pen.part(path("M", 0, 4, "C", -9, -6, -6, -18, 0, -22, "C", 6, -18, 9, -6, 0, 4, "Z"), "#ffe3ee", 1.6, 1, 1.5)
        pen.part(circle(-22, -63, 4), GOLD, 1.2, 1)

    def arm(self, pen):
        pen.part(path("M", -8, -4, "C", -8, -10, 8, -10, 8, -4, "L", 12, 16, "Q", 0, 22, -12, 16, "Z"), self.cloth, 2.6)

    def hand(self, pen):
        pen.part(circle(0, 14, 6.8), self.skin, 2)
        pen.part(soft([(-5.4, -5), (5.4, -5), (6, 12), (-6, 12)], 4), self.skin, 2)
        pen.part(box(-7, 5, 14, 4.4, 2.2), self.trim, 1.2, 1)

    def body(self, pen):
        pen.part(path("M", -13, -36, "C", -6, -41, 10, -41, 14, -36, "C", 15, -22, 18, -12, 24, 0, "C", 32, 10, 34, 18, 34, 24,
                      "Q", 26, 20, 18, 26, "Q", 9, 20, 0, 27, "Q", -9, 20, -18, 26, "Q", -26, 20, -34, 24, "C", -32, 12, -26, 6, -20, -4,
                      "C", -16, -14, -15, -24, -13, -36, "Z"), self.cloth, 4.5)
        pen.part(path("M", -18, -9, "Q", 0, -2, 20, -9, "L", 22, -3, "Q", 0, 5, -21, -3, "Z"), self.second, 1.6, 1)
        pen.part(circle(4, -34, 4), GOLD, 1.2, 1)

    def harp(self, pen):
        with pen.at(6, 22, .82):
            self.shell_harp(pen)

    @staticmethod
    def shell_harp(pen):
        pen.rope(path("M", 6, 14, "C", -22, 4, -24, -34, 2, -48, "C", 20, -54, 34, -44, 30, -34), "#ffd9c0", 8)
        pen.rope(path("M", 6, 14, "C", 18, 4, 28, -12, 30, -34), GOLD, 5)
        for i in range(4):
            pen.stroke(path("M", -10 + i * 7, -36 - i * 3, "L", 4 + i * 6, 9 - i * 10), CREAM, 1.6)
        pen.part(star(2, -48, 8, round=2), CORAL, 1.6, 1)


class Kestrel(Person):
    """A scout of the outer islands."""
    eye, boots, trousers = "#d49a3c", "#7a5538", "#6d5a48"
    kind = "archer"

    def looks(self):
        return {"hair": self.hood_back, "fringe": self.hood, "cape": self.cloak, "shield": self.bow, "arrow": arrow}

    def hood_back(self, pen):
        pen.part(path("M", 6, -42, "C", -48, -44, -58, 0, -44, 38, "C", -30, 52, 30, 50, 42, 36, "C", 56, 0, 44, -42, 6, -42, "Z"), self.cloth, 5)

    def hood(self, pen):
        pen.part(path("M", -30, -28, "C", -36, -48, -34, -70, -20, -84, "L", 32, -84, "C", 46, -70, 48, -48, 43, -34, "C", 40, -48, 34, -54, 28, -60,
                      "C", 16, -46, -4, -44, -20, -44, "C", -24, -38, -26, -32, -30, -28, "Z"), self.hair, 3)
        pen.part(path("M", -26, 2, "C", -54, -34, -44, -96, 6, -98, "C", 46, -98, 60, -56, 42, -10, "C", 48, -34, 46, -58, 30, -70,
                      "C", 10, -80, -18, -74, -28, -56, "C", -36, -38, -30, -16, -16, -4, "C", -18, 2, -22, 4, -26, 2, "Z"), self.cloth, 4)
        pen.part(path("M", -30, -74, "C", -44, -88, -52, -108, -48, -122, "C", -32, -114, -22, -98, -20, -82, "Z"), CREAM, 2.6)
        pen.stroke(path("M", -24, -78, "Q", -36, -96, -45, -114), CORAL, 2.2)
        pen.rope(path("M", -24, -12, "C", -34, 2, -24, 14, -28, 32), self.hair, 12)
        for y in (2, 13, 23):
            pen.stroke(path("M", -33, y - 3, "L", -24, y + 2), lighter(self.hair, .35), 1.8, .7)
        pen.part(box(-34, 26, 13, 5, 2), GOLD, 1.2, 1)

    def cloak(self, pen):
        pen.part(path("M", -14, -8, "L", 16, -8, "C", 24, 14, 22, 34, 20, 44, "L", 6, 38, "L", -10, 48, "L", -32, 42,
                      "C", -30, 22, -24, 6, -14, -8, "Z"), self.cloth, 4)

    def body(self, pen):
        self.tunic(pen, self.second)
        self.belt(pen)
        pen.part(path("M", -15, -35, "L", -6, -39, "L", 21, -6, "L", 14, -2, "Z"), WOOD, 1.8, 1)

    def bow(self, pen):
        pen.stroke(path("M", -14, -50, "L", -14, 50), CREAM, 1.8)
        pen.rope(path("M", -16, -52, "C", 0, -44, -2, -20, 4, -8, "L", 4, 8, "C", -2, 20, 0, 44, -16, 52), WOOD, 6.5)
        pen.part(box(-1, -9, 10, 18, 4), GOLD, 1.6, 1)


def arrow(pen):
    pen.rope(path("M", -30, 0, "L", 18, 0), WOOD, 3.6, 1.8)
    pen.part(soft([(16, -6), (32, 0, 1), (16, 6)], 2), "#e8eefc", 1.2, 1)
    pen.part(soft([(-22, 0), (-30, -7), (-40, -7), (-32, 0), (-40, 7), (-30, 7)], 1), CORAL, 1.2, 1)


class Tovi(Person):
    """A fire student who knows it all."""
    eye, boots, trousers = "#c4522f", "#4a2f4a", "#4a2f4a"

    def looks(self):
        return {"hair": self.spikes, "fringe": self.fringe, "cape": self.gown_tail, "weapon": self.wand, "slash": self.burst}

    def spikes(self, pen):
        pen.part(soft([(-30, 20), (-56, 18), (-42, 2), (-64, -14), (-42, -22), (-54, -44), (-30, -42), (-28, -66), (-6, -54), (8, -76), (20, -54),
                       (40, -62), (40, -40), (58, -34), (46, -14), (40, 12)], 4), self.hair, 4)

    def fringe(self, pen):
        pen.part(soft([(-36, -20, 3), (-42, -52), (-28, -82), (6, -94), (38, -82), (49, -52), (44, -34, 2), (36, -52, 2), (30, -42, 2), (20, -60, 2), (10, -42, 2),
                       (-2, -58, 2), (-12, -38, 2), (-22, -50, 2), (-26, -26, 2)], 12), self.hair, 4)
        pen.flat(soft([(-24, -66), (-8, -84), (6, -82), (-14, -60)], 4), "#ffd07a", .55)

    def brows(self, pen, mood, near, far):
        super().brows(pen, mood, near, (far[0], far[1] - (5 if mood in ("calm", "blink") else 0)))

    def mouth(self, pen, mood, x=16, y=-13):
        if mood in ("calm", "blink"):
            pen.stroke(path("M", x - 5, y + 1, "Q", x + 2, y + 3, x + 6, y - 3), INK, 2.2)
        else:
            super().mouth(pen, mood, x, y)

    def on_face(self, pen, mood):
        for x, y in ((-12, -19), (-7, -17), (-10, -14), (33, -18), (37, -16)):
            pen.flat(circle(x, y, 1.1), darker(self.skin, .45), .8)

    def gown_tail(self, pen):
        pen.part(path("M", -12, -6, "L", 14, -6, "C", 22, 18, 24, 40, 24, 52, "Q", 0, 42, -30, 52, "C", -28, 28, -22, 8, -12, -6, "Z"), self.cloth, 4)

    def body(self, pen):
        self.tunic(pen, CREAM)
        pen.part(path("M", -15, -36, "L", -4, -38, "C", -4, -16, -6, 0, -8, 13, "L", -24, 10, "C", -20, -8, -19, -24, -15, -36, "Z"), self.cloth, 2.6)
        pen.part(path("M", 16, -36, "L", 9, -38, "C", 12, -16, 14, 0, 15, 12, "L", 25, 9, "C", 21, -8, 20, -24, 16, -36, "Z"), self.cloth, 2.2)
        self.collar(pen, self.second)
        pen.part(soft([(2, -28), (8, -28), (10, -10), (5, -6, 1), (1, -10)], 2), CORAL, 1.4, 1)

    def wand(self, pen):
        pen.rope(path("M", 0, 14, "L", 0, -32), darker(WOOD, .25), 5.5)
        pen.glow(0, -46, 30, "#ffab52", .85)
        pen.part(drop(0, -48, 15), "#ff8a3c", 3)
        pen.flat(drop(0, -44, 9), "#ffd26a")
        pen.flat(drop(0, -42, 5), CREAM)


class Greta(Person):
    """The knight of the gate."""
    eye = "#4f6fb0"
    size = 1.06
    bones = {"weapon": {"turn": 164}}

    def __init__(self, row):
        super().__init__(row)
        self.trousers, self.boots = self.second, self.cloth

    def looks(self):
        return {"hair": self.braids, "fringe": self.fringe, "hat": self.bell_helmet, "weapon": self.bell_mace, "shield": self.gate_shield}

    def braids(self, pen):
        pen.part(path("M", 4, -30, "C", -40, -30, -44, 0, -36, 26, "L", 34, 20, "C", 50, -10, 34, -30, 4, -30, "Z"), self.hair, 4)
        for x, lean in ((-36, -8), (42, 5)):
            for i in range(4):
                pen.part(ellipse(x + lean * i * .5, 24 + i * 12, 10 - i * .8, 9), self.hair, 2.4, 1.2)
            pen.part(box(x + lean * 1.8 - 7, 66, 14, 6, 3), CORAL, 1.4, 1)
            pen.part(drop(x + lean * 2, 78, 7), self.hair, 1.6, 1)

    def fringe(self, pen):
        pen.part(path("M", -34, -24, "C", -40, -44, -36, -58, -32, -62, "L", 44, -62, "C", 47, -52, 46, -42, 44, -34, "C", 40, -48, 32, -52, 26, -56,
                      "C", 18, -46, 4, -44, -8, -45, "C", -16, -44, -24, -38, -27, -24, "C", -29, -20, -32, -20, -34, -24, "Z"), self.hair, 3)

    def bell_helmet(self, pen):
        pen.part(path("M", -46, 8, "C", -38, -2, -40, -22, -32, -32, "C", -22, -46, 26, -48, 36, -32, "C", 44, -20, 42, -2, 52, 6,
                      "Q", 4, -14, -46, 8, "Z"), self.cloth, 6)
        pen.part(path("M", -48, 12, "C", -50, 4, -44, 2, -42, 2, "Q", 4, -20, 48, 0, "C", 54, 2, 54, 8, 52, 10, "Q", 4, -10, -48, 12, "Z"), lighter(self.cloth, .25), 2.4)
        pen.rope(path("M", -6, -42, "C", -6, -56, 12, -56, 12, -42), self.trim, 4.6)
        pen.gleam(-18, -26, 9, 5)

    def body(self, pen):
        self.tunic(pen, self.second, 12, 24)
        pen.part(path("M", -16, -34, "C", -8, -42, 12, -42, 18, -34, "C", 22, -20, 22, -10, 18, -4, "Q", 0, 3, -17, -4, "C", -21, -12, -21, -22, -16, -34, "Z"), self.cloth, 4)
        pen.part(star(4, -19, 8.5, round=2), self.trim, 1.6, 1)
        self.belt(pen, WOOD, 0)

    def arm(self, pen):
        super().arm(pen)
        pen.part(path("M", -10, 6, "C", -12, -10, 12, -10, 10, 6, "Q", 0, 11, -10, 6, "Z"), lighter(self.cloth, .15), 2.4)

    def bell_mace(self, pen):
        pen.rope(path("M", 0, 22, "L", 0, -42), WOOD, 6.5)
        with pen.at(0, -44):
            pen.part(path("M", -20, 4, "C", -14, -4, -14, -22, -8, -28, "Q", 0, -34, 8, -28, "C", 14, -22, 14, -4, 20, 4, "Q", 0, 11, -20, 4, "Z"), GOLD, 4)
            pen.part(circle(0, -31, 4.5), GOLD, 1.4, 1)
            pen.stroke(path("M", -16, -2, "Q", 0, 4, 16, -2), darker(GOLD, .4), 2)

    def gate_shield(self, pen):
        pen.part(path("M", -18, -24, "Q", 2, -32, 24, -24, "C", 26, 4, 18, 24, 3, 34, "C", -14, 24, -20, 4, -18, -24, "Z"), self.second, 4)
        pen.part(path("M", -2, -27, "L", 8, -27, "L", 8, 30, "L", 3, 33, "L", -2, 30, "Z"), CREAM, 1.6, 1)
        pen.part(circle(3, 0, 8), self.trim, 2)


class Sable(Person):
    """The night courier."""
    eye, boots, trousers = "#f5b94a", "#2f2a4a", "#3d3566"

    def looks(self):
        return {"hair": self.hair_back, "fringe": self.fringe, "hat": self.cat_ears, "cape": self.scarf_ends, "tail": self.cat_tail,
                "weapon": self.dagger, "shield": self.dagger}

    def ear(self, pen):
        pass

    def hair_back(self, pen):
        pen.part(soft([(4, -38, 30), (-46, -34, 30), (-50, 20, 10), (-56, 34, 3), (-34, 30, 4), (-26, 42, 3), (-10, 28), (30, 28), (42, 34, 3), (50, 0, 20), (44, -36, 30)], 8), self.hair, 5)

    def fringe(self, pen):
        pen.part(path("M", -36, -14, "C", -50, -56, -30, -95, 8, -94, "C", 44, -93, 56, -60, 46, -28, "C", 44, -16, 38, -10, 30, -8, "C", 32, -14, 30, -16, 26, -14,
                      "C", 16, -24, 14, -46, 18, -60, "C", 10, -50, -2, -46, -12, -46, "C", -10, -50, -10, -54, -10, -56, "C", -20, -46, -26, -36, -26, -20,
                      "C", -28, -12, -33, -8, -36, -14, "Z"), self.hair, 4)
        self.shine(pen, path("M", -28, -62, "Q", -20, -80, 0, -85))
        pen.part(path("M", -28, -8, "C", -14, -18, 34, -18, 42, -10, "C", 44, 0, 38, 8, 30, 9, "C", 10, 13, -12, 12, -24, 7, "C", -31, 4, -32, -4, -28, -8, "Z"), self.cloth, 3.4)

    def cat_ears(self, pen):
        for x, lean in ((-22, -14), (30, 12)):
            with pen.at(x, -20, turn=lean):
                pen.part(path("M", -16, 8, "C", -16, -12, -8, -28, -4, -32, "C", 6, -24, 14, -8, 16, 6, "Q", 0, 0, -16, 8, "Z"), self.hair, 3)
                pen.flat(path("M", -8, 0, "C", -8, -10, -5, -18, -3, -21, "C", 3, -15, 7, -6, 8, 0, "Q", 0, -3, -8, 0, "Z"), "#e58aa0")

    def cat_tail(self, pen):
        pen.rope(path("M", 4, 0, "C", -20, 14, -40, 0, -38, -18, "C", -38, -28, -48, -30, -52, -24), self.hair, 10)

    def scarf_ends(self, pen):
        pen.part(path("M", -4, -8, "C", -26, -6, -40, 8, -58, 4, "C", -54, 14, -58, 18, -64, 22, "C", -40, 28, -18, 16, 2, 6, "Z"), self.cloth, 3)
        pen.part(path("M", -4, -4, "C", -20, 6, -26, 24, -44, 30, "C", -38, 36, -38, 42, -40, 48, "C", -16, 42, -4, 24, 6, 6, "Z"), darker(self.cloth, .15), 3)

    def body(self, pen):
        self.tunic(pen, self.second, 6, 20)
        self.belt(pen, self.trim)
        pen.part(path("M", -14, -34, "L", -6, -38, "L", 20, -10, "L", 14, -5, "Z"), WOOD, 1.6, 1)

    def hand(self, pen):
        pen.part(circle(0, 14, 7), self.second, 2)
        pen.part(soft([(-6.4, -5), (6.4, -5), (7, 10), (-7, 10)], 4), self.skin, 2)
        pen.part(box(-8, 4, 16, 6, 2.5), self.trim, 1.4, 1)

    def dagger(self, pen):
        pen.part(soft([(-4.5, -10), (4.5, -10), (5, -34), (0, -46, 1), (-4, -30)], 2), "#dfe6fb", 1.8, 1)
        pen.rope(path("M", 0, 8, "L", 0, -6), DUSK, 5.5)
        pen.part(box(-9, -12, 18, 5, 2.5), self.trim, 1.4, 1)


class Fennick(Person):
    """The librarian, half a fox."""
    eye, boots, trousers = "#5f8f5a", WOOD, "#6b5a46"
    bones = {"weapon": {"turn": 92}, "tip": {"at": [4, -10]}}

    def looks(self):
        return {"hair": self.hair_back, "fringe": self.fringe, "hat": self.fox_ears, "tail": self.fox_tail, "weapon": self.great_book, "slash": self.burst}

    def ear(self, pen):
        pass

    def hair_back(self, pen):
        pen.part(soft([(4, -36, 30), (-44, -32, 30), (-50, 14, 10), (-58, 26, 3), (-38, 26, 4), (-30, 36, 3), (-8, 26), (30, 24), (42, 28, 3), (50, -4, 20), (44, -34, 30)], 8), self.hair, 5)

    def fringe(self, pen):
        pen.part(path("M", -38, -10, "C", -50, -52, -30, -94, 8, -93, "C", 44, -92, 56, -60, 46, -30, "C", 44, -44, 38, -52, 32, -58, "C", 30, -48, 22, -44, 14, -44,
                      "C", 18, -52, 16, -58, 14, -62, "C", 4, -50, -8, -46, -20, -46, "C", -26, -38, -26, -24, -26, -14, "C", -30, -6, -35, -4, -38, -10, "Z"), self.hair, 4)
        pen.flat(path("M", -38, -10, "C", -39, -16, -40, -20, -40, -24, "L", -26, -22, "L", -26, -14, "C", -30, -6, -35, -4, -38, -10, "Z"), CREAM, .9)
        self.shine(pen, path("M", -28, -62, "Q", -20, -80, -2, -85))

    def fox_ears(self, pen):
        for x, lean in ((-24, -16), (32, 14)):
            with pen.at(x, -18, turn=lean):
                pen.part(path("M", -17, 8, "C", -18, -14, -8, -34, -3, -40, "C", 8, -28, 16, -8, 17, 6, "Q", 0, 0, -17, 8, "Z"), self.hair, 3)
                pen.flat(path("M", -9, 1, "C", -10, -11, -5, -22, -2, -26, "C", 4, -18, 8, -6, 9, 0, "Q", 0, -3, -9, 1, "Z"), CREAM)

    def fox_tail(self, pen):
        pen.part(path("M", 6, 4, "C", -14, 22, -44, 18, -58, -4, "C", -66, -18, -60, -34, -52, -40, "C", -50, -28, -40, -22, -28, -24, "C", -10, -28, 2, -16, 6, -6, "Z"), self.hair, 5)
        pen.flat(path("M", -58, -4, "C", -66, -18, -60, -34, -52, -40, "C", -50, -30, -44, -25, -38, -24, "C", -44, -20, -46, -14, -44, -8, "C", -50, -10, -54, -8, -58, -4, "Z"), CREAM)

    def on_face(self, pen, mood):
        for x, width in ((0, 11), (29, 9.5)):
            pen.flat(path("M", x - width, -27, "A", width, 12, "0 0 0", x + width, -27, "Z"), "#dff0ff", .35)
            pen.stroke(path("M", x - width, -27, "A", width, 12, "0 0 0", x + width, -27, "Z"), GOLD, 2)
        pen.stroke(path("M", 11, -27, "L", 19.5, -27, "M", -11, -27, "L", -27, -31), GOLD, 2)

    def body(self, pen):
        self.tunic(pen, self.second, 10, 22)
        pen.part(path("M", -15, -36, "L", 0, -38, "L", 5, -20, "L", 11, -38, "L", 16, -36, "C", 20, -22, 21, -12, 22, -2, "Q", 0, 5, -21, -2, "C", -20, -12, -19, -24, -15, -36, "Z"), self.cloth, 4)
        for y in (-13, -4):
            pen.part(circle(5, y, 2.4), GOLD, .8, .6, 1.4)
        pen.part(soft([(-3, -35), (5, -31), (13, -36), (12, -27), (5, -30), (-2, -26)], 1), CORAL, 1.4, 1)

    def great_book(self, pen):
        with pen.at(6, 16, .84):
            self.open_book(pen)

    def open_book(self, pen):
        pen.part(path("M", -34, -40, "L", 0, -34, "L", 34, -40, "L", 34, 12, "L", 0, 18, "L", -34, 12, "Z"), self.trim, 3.4)
        for side in (-1, 1):
            pen.part(path("M", 0, -32, "Q", side * 14, -42, side * 30, -36, "L", side * 30, 8, "Q", side * 14, 2, 0, 12, "Z"), CREAM, 2.4, 1, 1.6, outlined=False)
            for y in (-26, -18, -10, -2):
                pen.stroke(path("M", side * 6, y, "Q", side * 15, y - 6, side * 25, y - 3), darker(PARCHMENT, .3), 1.6, .8)


class Marrow(Person):
    """The garden troll. He has time."""
    eye, boots, trousers, brow = "#c98f2f", "#7a5a3a", "#6f7f5a", "#4f7a3f"
    size = 1.14

    def looks(self):
        return {"fringe": self.moss, "hat": self.straw_hat, "weapon": self.spade}

    def ear(self, pen):
        pen.part(path("M", -28, -42, "C", -42, -52, -54, -46, -56, -40, "C", -54, -28, -42, -20, -28, -22, "Z"), self.skin, 2.6)
        pen.part(path("M", 40, -42, "C", 50, -50, 58, -44, 58, -40, "C", 56, -30, 48, -24, 42, -24, "Z"), self.skin, 2.4)

    def head(self, pen):
        super().head(pen)
        pen.part(soft([(-32, -28, 3), (-18, -14), (2, -12), (16, -16), (30, -12), (42, -28, 3), (46, -14), (38, -4, 2), (40, 8, 3), (26, 8, 3), (24, 20, 3), (10, 14, 3),
                       (2, 24, 3), (-6, 12, 3), (-20, 16, 3), (-18, 4, 3), (-32, -2, 3)], 8), self.hair, 4)
        for x, y in ((-14, -6), (4, 4), (28, -2)):
            pen.flat(circle(x, y, 2.4), "#d8ecb0", .8)

    def moss(self, pen):
        pen.part(soft([(-38, -24, 3), (-40, -60), (-20, -84), (30, -84), (50, -58), (46, -36, 2), (38, -52, 2), (28, -46, 2), (14, -58), (-4, -46, 3), (-14, -54, 2), (-26, -36, 2)], 10), self.hair, 4)

    def open_eye(self, pen, x, y, width, mood):
        if mood == "fierce":
            super().open_eye(pen, x, y, width, mood)
            return
        half = path("M", x - width, y - 2, "A", width, 10, "0 0 0", x + width, y - 2, "Z")
        pen.flat(half, INK)
        pen.wash(path("M", x - width + 2, y - 1, "A", width - 2, 7.4, "0 0 0", x + width - 2, y - 1, "Z"), INK, lighter(self.eye, .3))
        pen.flat(circle(x - 2, y + 1, 1.8), WHITE)
        pen.stroke(path("M", x - width - 1.4, y - 1, "Q", x, y - 3.4, x + width + 1.4, y - 1), INK, 2.8)

    def cheeks(self, pen):
        for x, width in ((-9, 7), (35, 5)):
            pen.flat(ellipse(x, -17, width, 4), "#e58a5a", .35)

    def on_face(self, pen, mood):
        pen.part(ellipse(17, -21, 8, 6.4), lighter(self.skin, .12), 2, 1.2, outlined=False)
        for x in (6, 27):
            pen.part(path("M", x - 3, -5, "L", x, -14, "L", x + 3, -5, "Q", x, -2, x - 3, -5, "Z"), CREAM, 1, .6, 1.5, outlined=False)

    def mouth(self, pen, mood, x=16, y=-6):
        super().mouth(pen, mood, x, y)

    def straw_hat(self, pen):
        pen.part(path("M", -28, 0, "C", -28, -26, -16, -36, 4, -36, "C", 26, -36, 38, -24, 38, -2, "Z"), "#f0d38a", 5)
        pen.part(path("M", -62, 10, "C", -52, -8, -10, -14, 6, -14, "C", 26, -14, 62, -8, 68, 6, "C", 50, 2, 26, 0, 4, 2, "C", -20, 4, -44, 6, -62, 10, "Z"), "#f0d38a", 3.4)
        pen.part(path("M", -28, -5, "Q", 4, -17, 38, -8, "L", 37, -16, "Q", 4, -25, -27, -13, "Z"), self.trim, 1.6, 1)
        for i in range(5):
            with pen.at(-20, -16, turn=i * 72):
                pen.part(ellipse(0, -7, 4.6, 5.6), WHITE, 1.2, .6, 1.4)
        pen.part(circle(-20, -16, 3.6), GOLD, 1, .6, 1.4)

    def body(self, pen):
        self.tunic(pen, self.second, 10, 26)
        pen.part(path("M", -12, -30, "L", 14, -30, "L", 24, 4, "L", 23, 14, "Q", 0, 21, -21, 14, "L", -22, 4, "Z"), self.cloth, 3.4)
        pen.part(soft([(-4, -8), (12, -8), (11, 7), (4, 10), (-3, 7)], 3), lighter(self.cloth, .15), 1.6, 1)

    def arm(self, pen):
        pen.part(soft([(-8, -6), (8, -6), (9.5, 17), (-9.5, 17)], 7), self.second, 2.6)

    def hand(self, pen):
        pen.part(circle(0, 14, 8.4), self.skin, 2.2)
        pen.part(soft([(-7, -5), (7, -5), (8, 10), (-8, 10)], 5), self.skin, 2.2)

    def spade(self, pen):
        pen.rope(path("M", 0, 42, "L", 0, -44), WOOD, 6.5)
        pen.rope(path("M", -9, 42, "L", 9, 42), WOOD, 6.5)
        pen.part(path("M", -16, -46, "L", 16, -46, "C", 18, -62, 14, -78, 0, -88, "C", -14, -78, -18, -62, -16, -46, "Z"), STEEL, 4)
        pen.part(box(-6, -52, 12, 12, 3), darker(STEEL, .2), 1.6, 1)


class Juno(Person):
    """The headmistress."""
    eye, boots, brow = "#8a5a3a", "#4d3a78", "#d8cde8"

    def looks(self):
        return {"hair": self.cloud, "fringe": self.curls, "weapon": self.giant_quill, "slash": self.burst}

    def cloud(self, pen):
        for x, y, size in ((4, -36, 30), (-30, -24, 26), (36, -24, 24), (-44, 4, 24), (48, 4, 20), (-38, 28, 20), (42, 26, 16), (0, 0, 44)):
            pen.part(circle(x, y, size), self.hair, 4, 1.6, 1.6)

    def curls(self, pen):
        for x, y, size in ((38, -52, 12), (-32, -44, 12), (-28, -62, 15), (-10, -74, 17), (12, -78, 16), (30, -68, 14), (-14, -56, 11), (4, -62, 12), (22, -60, 10)):
            pen.part(circle(x, y, size), self.hair, 3, 1.4, 1.4)
        pen.part(circle(-31, -17, 4), GOLD, 1.2, 1)

    def on_face(self, pen, mood):
        pen.flat(ellipse(0, -29, 11, 11.5), "#dff0ff", .25)
        pen.stroke(ellipse(0, -29, 11, 11.5), GOLD, 2.4)
        pen.stroke(path("M", -9, -22, "C", -16, -8, -22, -6, -26, 0), GOLD, 1.6)

    def body(self, pen):
        self.gown(pen, self.cloth, self.trim)
        pen.part(path("M", -16, -36, "C", -6, -44, 10, -44, 17, -36, "L", 12, -10, "L", 4, 2, "L", -6, -10, "Z"), self.second, 2.4)
        pen.part(circle(4, -22, 4.6), self.trim, 1.4, 1)

    def giant_quill(self, pen):
        pen.rope(path("M", 0, 34, "C", 2, 0, 4, -40, 0, -84), CREAM, 4.4)
        pen.part(path("M", 2, -10, "C", -22, -26, -22, -70, 4, -102, "C", 22, -82, 24, -34, 4, -12, "Z"), "#fdf6ff", 4)
        pen.flat(path("M", 4, -102, "C", 16, -90, 22, -70, 20, -52, "C", 12, -66, 2, -76, -10, -78, "C", -6, -88, -1, -96, 4, -102, "Z"), LAVENDER, .8)
        pen.stroke(path("M", 1, 8, "C", 4, -30, 5, -60, 3, -92), darker(CREAM, .35), 2)
        for y in (-34, -52):
            pen.stroke(path("M", 3, y, "L", -14, y - 10, "M", 4, y - 4, "L", 16, y - 14), darker(CREAM, .3), 1.4, .6)
        pen.part(soft([(-3, 32), (3, 32), (0, 46, 1)], 1), GOLD, 1, .8)


class Caspian(Person):
    """A sailor of the sky."""
    eye, boots, trousers = "#3f7fb0", "#6b4a34", CREAM
    size = 1.06
    bones = {"weapon": {"turn": 188}}

    def looks(self):
        return {"fringe": self.locks, "hat": self.flying_cap, "cape": self.scarf_end, "weapon": self.anchor}

    def locks(self, pen):
        pen.part(path("M", -34, -14, "C", -40, -36, -38, -66, -32, -80, "L", 44, -80, "C", 50, -60, 48, -42, 44, -34, "C", 40, -48, 34, -52, 30, -56,
                      "C", 24, -46, 12, -44, 4, -46, "C", 6, -50, 6, -54, 4, -56, "C", -8, -46, -22, -42, -26, -22, "C", -28, -12, -32, -10, -34, -14, "Z"), self.hair, 3)

    def cheeks(self, pen):
        pen.flat(path("M", -24, -16, "C", -12, -10, 0, -20, 16, -19, "C", 28, -20, 34, -14, 39, -22, "C", 34, -8, 24, -5, 15, -4, "C", 2, -1, -14, -4, -24, -16, "Z"), darker(self.hair, .1), .22)
        super().cheeks(pen)

    def mouth(self, pen, mood, x=16, y=-12):
        super().mouth(pen, "happy" if mood in ("calm", "blink") else mood, x, y)

    def flying_cap(self, pen):
        pen.part(path("M", -42, 24, "C", -50, -16, -34, -44, 6, -44, "C", 42, -44, 54, -20, 46, 6, "C", 40, -8, 24, -12, 4, -12,
                      "C", -16, -12, -26, -4, -26, 22, "C", -26, 34, -40, 36, -42, 24, "Z"), WOOD, 4.5)
        pen.rope(path("M", -40, -8, "Q", 4, -26, 47, -10), darker(WOOD, .4), 5)
        for x, width in ((-6, 13), (24, 11.5)):
            pen.part(ellipse(x, -20, width, 11), GOLD, 2)
            pen.part(ellipse(x, -20, width - 4, 7.4), SKY, 2.2, 1, 1.4)
            pen.gleam(x - 2, -23, 4, 2)

    def scarf_end(self, pen):
        for i, color in enumerate((self.trim, CREAM, self.trim, CREAM, self.trim)):
            with pen.at(-8 - i * 11, -4 + i * 2 + (i % 2), turn=-12 + i * 3):
                pen.part(box(-8, -8, 14, 16, 3), color, 2, 1, 1.6)

    def body(self, pen):
        self.tunic(pen, self.second, 8, 22)
        pen.part(path("M", -15, -36, "L", -3, -38, "C", 0, -16, -4, 0, -6, 13, "L", -24, 10, "C", -20, -8, -19, -24, -15, -36, "Z"), self.cloth, 2.6)
        pen.part(path("M", 16, -36, "L", 10, -38, "C", 11, -16, 13, 0, 15, 12, "L", 25, 9, "C", 21, -8, 20, -24, 16, -36, "Z"), self.cloth, 2.2)
        self.belt(pen)
        self.collar(pen, self.trim)
        for x in (-10, 6):
            pen.flat(path("M", x, -41, "L", x + 7, -42, "L", x + 8, -27, "L", x, -26, "Z"), CREAM, .95)

    def anchor(self, pen):
        pen.rope(path("M", 0, 18, "L", 0, -70), "#7f8fb8", 7)
        pen.rope(path("M", -28, -52, "C", -24, -80, 24, -80, 28, -52), "#7f8fb8", 8)
        for x in (-28, 28):
            pen.part(soft([(x - 9, -50), (x + 9, -50), (x, -36, 1)], 2), "#7f8fb8", 2)
        pen.rope(path("M", -13, -22, "L", 13, -22), "#7f8fb8", 6)
        pen.rope(circle(0, 22, 7), GOLD, 4.5)


class Nettie(Person):
    """A witch of nine years and a half."""
    eye, boots, trousers = "#8f5ac4", "#3b2f5c", "#ef9a4a"
    size = .85

    def looks(self):
        return {"hair": self.bunches, "fringe": self.fringe, "hat": self.floppy_hat, "cape": self.cape, "weapon": self.broom, "slash": self.burst}

    def bunches(self, pen):
        for x, lean in ((-46, -1), (48, 1)):
            pen.part(path("M", x * .7, 4, "C", x + lean * 12, -8, x + lean * 24, 14, x + lean * 14, 44, "C", x, 52, x - lean * 14, 34, x * .7, 16, "Z"), self.hair, 4)
            pen.part(circle(x * .78, 9, 5.5), self.second, 1.6, 1)
        pen.part(path("M", 4, -34, "C", -40, -34, -46, -6, -36, 22, "L", 34, 18, "C", 50, -10, 36, -34, 4, -34, "Z"), self.hair, 4)

    def fringe(self, pen):
        pen.part(path("M", -34, -24, "C", -42, -44, -36, -60, -32, -64, "L", 44, -64, "C", 48, -52, 47, -42, 44, -34, "C", 42, -42, 40, -46, 36, -48,
                      "C", 24, -42, -8, -42, -22, -46, "C", -26, -40, -26, -34, -27, -24, "C", -29, -20, -32, -20, -34, -24, "Z"), self.hair, 3)

    def open_eye(self, pen, x, y, width, mood):
        super().open_eye(pen, x, y, width + .8, mood)

    def mouth(self, pen, mood, x=16, y=-13):
        if mood in ("calm", "blink"):
            pen.flat(ellipse(x, y, 3.2, 3.6), "#8c2f4a")
            pen.stroke(ellipse(x, y, 3.2, 3.6), INK, 2)
        else:
            super().mouth(pen, mood, x, y)

    def floppy_hat(self, pen):
        pen.part(path("M", -32, 0, "C", -30, -30, -26, -56, -46, -74, "C", -58, -78, -66, -68, -66, -60, "C", -70, -80, -52, -98, -28, -90, "C", 6, -78, 32, -40, 40, -2, "Z"), self.cloth, 5)
        pen.part(path("M", -70, 16, "C", -66, -4, -30, -14, 4, -14, "C", 38, -14, 70, -6, 76, 10, "C", 60, 12, 50, 2, 34, 3, "C", 12, 4, 0, 10, -22, 6, "C", -42, 4, -56, 20, -70, 16, "Z"), self.cloth, 4)
        pen.part(path("M", -32, -4, "Q", 4, -16, 40, -7, "L", 38, -15, "Q", 4, -26, -31, -13, "Z"), self.trim, 1.6, 1)
        for i in range(5):
            with pen.at(20, -18, turn=i * 72):
                pen.part(path("M", 0, 0, "C", -8, -6, -5, -14, 0, -17, "C", 5, -14, 8, -6, 0, 0, "Z"), self.second, 1.4, .8, 1.4)
        pen.part(circle(20, -18, 4), GOLD, 1, .8, 1.4)

    def cape(self, pen):
        pen.part(path("M", -12, -6, "L", 16, -6, "C", 26, 12, 28, 30, 28, 44, "L", 18, 38, "L", 6, 46, "L", -8, 38, "L", -20, 47, "L", -32, 40,
                      "C", -30, 22, -24, 8, -12, -6, "Z"), self.cloth, 4)

    def body(self, pen):
        pen.part(path("M", -13, -36, "C", -6, -41, 10, -41, 14, -36, "C", 16, -20, 22, -4, 29, 16, "Q", 0, 25, -28, 16, "C", -22, -4, -16, -20, -13, -36, "Z"), lighter(self.cloth, .14), 4)
        self.belt(pen, self.second)
        pen.part(soft([(-4, -36), (4, -32), (13, -37), (12, -26), (4, -30), (-3, -25)], 2), self.second, 1.6, 1)

    def broom(self, pen):
        pen.rope(path("M", 0, 52, "L", 0, -40), WOOD, 6)
        pen.part(path("M", -7, -38, "C", -20, -50, -22, -74, -16, -88, "L", -8, -82, "L", 0, -92, "L", 8, -82, "L", 16, -88, "C", 22, -74, 20, -50, 7, -38, "Z"), "#e9b95a", 4)
        for x in (-8, 0, 8):
            pen.stroke(path("M", x * .6, -46, "L", x, -74), darker("#e9b95a", .4), 1.6, .7)
        pen.part(box(-9, -46, 18, 7, 3), CORAL, 1.4, 1)


class Ash(Person):
    """What lives in the oldest lantern."""
    size = 1.1

    def __init__(self, row):
        super().__init__(row)
        self.trousers, self.boots = darker(self.cloth, .25), darker(self.cloth, .1)

    def looks(self):
        return {"hair": self.flames, "fringe": self.flame_front}

    def ear(self, pen):
        pass

    def flames(self, pen):
        pen.glow(2, -20, 74, self.hair, .55)
        pen.part(path("M", -34, 24, "C", -62, 10, -60, -20, -52, -34, "C", -50, -26, -46, -22, -42, -22, "C", -48, -50, -32, -66, -18, -78,
                      "C", -20, -64, -14, -56, -8, -54, "C", -8, -74, 6, -88, 20, -96, "C", 14, -80, 22, -66, 30, -54, "C", 34, -60, 36, -66, 34, -72,
                      "C", 54, -52, 62, -8, 36, 18, "Z"), self.hair, 5, shade=darker(self.hair, .2))

    def flame_front(self, pen):
        pen.part(path("M", -36, -26, "C", -46, -56, -28, -76, -16, -88, "C", -16, -78, -10, -74, -4, -74, "C", -2, -86, 8, -94, 18, -98,
                      "C", 16, -88, 24, -82, 32, -78, "C", 48, -64, 50, -46, 45, -34, "C", 42, -48, 36, -54, 30, -58, "C", 26, -48, 18, -44, 10, -46,
                      "C", 12, -54, 8, -58, 4, -60, "C", -2, -48, -14, -44, -24, -46, "C", -26, -38, -28, -32, -30, -26, "C", -32, -22, -35, -22, -36, -26, "Z"),
                 mix(self.hair, WHITE, .35), 4, shade=self.hair)
        pen.flat(path("M", -16, -62, "C", -12, -70, 0, -72, 8, -82, "C", 10, -72, 6, -64, -2, -60, "Z"), WHITE, .7)

    def open_eye(self, pen, x, y, width, mood):
        height = 6 if mood == "fierce" else 8.6
        pen.glow(x, y, 17, self.second, .8)
        pen.flat(ellipse(x, y, width, height), "#e9fbff")
        pen.flat(ellipse(x, y + 1.4, width - 2.4, height - 3), WHITE)

    def face(self, pen, mood):
        """Drawn with light instead of ink."""
        if mood in ("calm", "fierce"):
            self.open_eye(pen, 0, -30, 6.4, mood)
            self.open_eye(pen, 29, -30, 5.4, mood)
        else:
            bend = {"happy": -8, "hurt": -2}.get(mood, 6)
            for x in (0, 29):
                pen.stroke(path("M", x - 7, -30 - bend / 3, "Q", x, -30 + bend, x + 7, -30 - bend / 3), "#e9fbff", 3.4)
        smile = {"happy": 7, "hurt": -4, "fierce": -2}.get(mood, 3)
        pen.stroke(path("M", 10, -13, "Q", 16, -13 + smile, 22, -13), mix(self.hair, WHITE, .5), 2.6)

    def body(self, pen):
        self.tunic(pen, self.cloth, 8, 23)
        pen.glow(3, -14, 22, self.hair, .9)
        pen.part(soft([(-6, -26), (13, -26), (16, -4), (-9, -4)], 4), mix(self.hair, WHITE, .5), 2.4)
        pen.flat(drop(3, -14, 7), WHITE, .9)
        for x in (0, 7):
            pen.stroke(path("M", x, -26, "L", x, -4), INK, 1.8)
        pen.part(path("M", -20, -34, "Q", 0, -46, 21, -34, "L", 20, -26, "Q", 0, -37, -19, -26, "Z"), "#7f86a8", 2.4)
        for x, y in ((-12, -34), (2, -38), (14, -34)):
            pen.flat(circle(x, y, 1.8), GOLD)

    def hand(self, pen):
        pen.glow(0, 16, 26, self.hair, .6)
        pen.part(soft([(-6.8, -5), (6.8, -5), (8, 8), (-8, 8)], 4), self.skin, 2.2)
        pen.part(soft([(-12, 8), (12, 8), (10, 28), (-10, 28)], 4), mix(self.hair, WHITE, .5), 2.6)
        pen.flat(drop(0, 19, 6), WHITE, .9)
        pen.stroke(path("M", -4, 9, "L", -3.4, 27, "M", 4, 9, "L", 3.4, 27), INK, 1.8)
        pen.part(box(-14, 4, 28, 6.5, 3), "#7f86a8", 1.8, 1)
        pen.part(box(-11, 25, 22, 6, 3), "#7f86a8", 1.6, 1)


class Creature(Person):
    """A small round one (see heroes/creature.json): head and body are one ball around (0, 0)."""
    kind = "creature"
    face_at = (-13, 24, .92)

    def parts(self):
        faces = {mood: (lambda pen, mood=mood: self.face(pen, mood)) for mood in MOODS}
        return {"shadow": small_shadow, "body": self.body, **faces, "slash": self.slash, "glow": glow, **self.looks()}

    def face(self, pen, mood):
        with pen.at(*self.face_at):
            super().face(pen, mood)

    def brows(self, pen, mood, near, far):
        if mood in ("fierce", "hurt"):
            super().brows(pen, mood, near, far)

    def ball(self, pen, color, width=37, height=36):
        pen.part(path("M", -width, 6, "C", -width - 2, -24, -22, -height, 2, -height, "C", 26, -height, width + 2, -24, width, 4,
                      "C", width, 26, 22, 33, 0, 33, "C", -22, 33, -width, 28, -width, 6, "Z"), color, 5)

    def foot(self, pen):
        pen.part(path("M", -9, -4, "C", -10, 8, -10, 12, 0, 12, "C", 12, 12, 16, 10, 13, 4, "C", 10, -2, 8, -4, 8, -4, "Z"), self.second, 2)


class Biscuit(Creature):
    """Half a puppy, half an owl."""
    eye = "#7a4a2c"

    def looks(self):
        return {"ears": self.ears, "wingNear": self.wing, "wingFar": self.wing_far, "footNear": self.foot, "footFar": self.foot, "tail": self.tail}

    def body(self, pen):
        self.ball(pen, self.skin)
        pen.flat(path("M", -16, 31, "C", -22, 10, -6, -8, 6, -8, "C", 24, -8, 32, 12, 22, 28, "C", 12, 34, -6, 34, -16, 31, "Z"), self.hair)
        pen.flat(path("M", -13, -30, "C", 0, -36, 6, -20, 4, -8, "C", -8, -4, -26, -10, -26, -18, "Z"), self.hair, .7)
        pen.part(path("M", -33, 18, "Q", 0, 36, 34, 16, "L", 31, 24, "Q", 0, 43, -29, 25, "Z"), self.cloth, 1.8, 1)
        pen.part(circle(5, 34, 6), GOLD, 1.8, 1)
        pen.stroke(path("M", 5, 34, "V", 38), INK, 1.8)

    def mouth(self, pen, mood, x=16, y=-16):
        pen.part(path("M", x - 5, y - 5, "Q", x, y - 8, x + 5, y - 5, "Q", x + 3, y + 3, x, y + 4, "Q", x - 3, y + 3, x - 5, y - 5, "Z"), GOLD, 1.4, .8, 1.8, outlined=False)

    def ears(self, pen):
        for x, flip in ((-26, False), (28, True)):
            with pen.at(x, 4, flip=flip):
                pen.part(path("M", 10, -6, "C", -6, -20, -24, -6, -22, 16, "C", -20, 26, -8, 22, -4, 12, "C", 0, 4, 8, 2, 10, -6, "Z"), self.second, 3)

    def wing(self, pen):
        pen.part(path("M", 4, -8, "C", -14, -10, -26, 2, -28, 20, "C", -22, 18, -20, 20, -18, 24, "C", -12, 20, -10, 20, -7, 23, "C", 2, 16, 8, 4, 4, -8, "Z"), self.second, 3)

    def wing_far(self, pen):
        with pen.at(flip=True):
            self.wing(pen)

    def tail(self, pen):
        pen.part(path("M", 6, -6, "C", -6, -22, -24, -20, -22, -8, "C", -22, 4, -8, 10, 6, 6, "Z"), self.skin, 2.6)


class Puddle(Creature):
    """A dragon of water, who hovers."""
    eye = "#2f6f94"
    bones = {"float": {"at": [0, 14]}}

    def looks(self):
        return {"ears": self.fin, "wingNear": self.wing, "wingFar": self.wing_far, "footNear": self.foot, "footFar": self.foot, "tail": self.tail}

    def body(self, pen):
        self.ball(pen, self.skin)
        pen.flat(path("M", -14, 32, "C", -18, 14, -4, 2, 8, 2, "C", 24, 2, 28, 16, 20, 29, "C", 12, 34, -4, 34, -14, 32, "Z"), self.hair, .95)
        for y in (13, 21):
            pen.stroke(path("M", -10, y, "Q", 7, y + 4, 23, y - 1), mix(self.skin, self.cloth, .4), 1.8, .6)
        for x, y in ((-27, -10), (-30, 2), (-22, -19)):
            pen.flat(circle(x, y, 3), lighter(self.skin, .5), .8)

    def fin(self, pen):
        pen.part(path("M", -24, 8, "C", -26, -14, -10, -34, 4, -38, "C", 2, -28, 8, -24, 16, -26, "C", 12, -16, 16, -10, 24, -8, "C", 14, -2, 0, 4, -24, 8, "Z"), self.cloth, 4)
        pen.stroke(path("M", -14, 2, "Q", -10, -16, 1, -28, "M", -4, 1, "Q", 2, -12, 11, -19), darker(self.cloth, .4), 1.8, .6)
        for x, lean in ((-30, -28), (31, 24)):
            with pen.at(x, 6, turn=lean):
                pen.part(path("M", -6, 4, "C", -6, -8, -2, -14, 0, -18, "C", 4, -12, 6, -6, 6, 4, "Z"), CREAM, 1.8, 1)

    def wing(self, pen):
        pen.part(path("M", 4, 6, "C", -6, -6, -16, -26, -34, -28, "C", -32, -20, -36, -14, -42, -12, "C", -34, -8, -34, -2, -38, 4, "C", -24, 0, -12, 14, 4, 10, "Z"), self.second, 3)
        pen.stroke(path("M", 0, 6, "Q", -14, -12, -30, -23, "M", -2, 7, "Q", -18, -4, -36, -10), darker(self.second, .4), 1.8, .6)

    def wing_far(self, pen):
        with pen.at(flip=True):
            self.wing(pen)

    def foot(self, pen):
        pen.part(ellipse(0, 4, 8.5, 7), self.skin, 2)

    def tail(self, pen):
        pen.part(path("M", 12, -10, "C", -8, -4, -22, 8, -40, -2, "C", -38, -10, -42, -18, -50, -20, "C", -58, -10, -58, 4, -48, 8, "C", -30, 24, -4, 18, 12, 10, "Z"), self.skin, 4)
        pen.part(path("M", -40, -2, "C", -38, -10, -42, -18, -50, -22, "C", -60, -22, -66, -14, -66, -6, "C", -62, -8, -60, -6, -58, 0, "C", -52, 2, -46, 2, -40, -2, "Z"), self.cloth, 2.4)


class Moth(Creature):
    """A plush lantern moth."""
    eye = "#f5b94a"
    bones = {"float": {"at": [0, 18]}}

    def looks(self):
        return {"ears": self.feelers, "wingNear": self.wing, "wingFar": self.wing_far, "footNear": self.foot, "footFar": self.foot, "tail": self.lantern}

    def body(self, pen):
        tufts = []
        for i in range(20):
            angle = math.radians(i * 18)
            reach = 38 if i % 2 else 33
            tufts.append((reach * math.cos(angle), reach * .94 * math.sin(angle), 4 if i % 2 else 2))
        pen.part(soft(tufts), self.skin, 5)
        pen.flat(ellipse(6, 8, 25, 19), self.hair, .75)
        for x, y, size in ((-25, 20, 7), (27, 19, 7), (-14, 26, 8), (16, 26, 8), (1, 29, 9)):
            pen.part(circle(x, y, size), self.hair, 2, 1, 1.5)

    def feelers(self, pen):
        for x, flip in ((-12, False), (18, True)):
            with pen.at(x, 2, flip=flip):
                pen.part(path("M", 2, 8, "C", -4, 0, -18, -2, -26, -14, "C", -32, -24, -28, -34, -20, -36, "C", -6, -32, 2, -14, 4, 6, "Z"), self.trim, 3)
                pen.stroke(path("M", 2, 6, "C", 0, -10, -10, -22, -20, -29), darker(self.trim, .45), 2)

    def wing(self, pen):
        pen.part(path("M", 6, 4, "C", -2, -20, -22, -38, -44, -34, "C", -56, -28, -50, -6, -36, 2, "C", -48, 8, -44, 26, -30, 26, "C", -14, 26, 0, 16, 6, 4, "Z"), self.cloth, 4)
        pen.part(circle(-30, -17, 8), self.second, 2, 1, 1.6, outlined=False)
        pen.flat(circle(-30, -17, 3.6), CREAM)
        pen.part(circle(-26, 13, 5), self.trim, 1.4, 1, 1.6, outlined=False)

    def wing_far(self, pen):
        with pen.at(flip=True):
            self.wing(pen)

    def foot(self, pen):
        pen.part(ellipse(0, 2, 6, 6), self.cloth, 1.6)

    def lantern(self, pen):
        pen.glow(-10, 16, 30, "#ffd979", .9)
        pen.part(path("M", 10, 0, "C", 0, -4, -22, 2, -24, 16, "C", -22, 28, -4, 28, 6, 18, "Z"), "#ffe08c", 3)
        pen.stroke(path("M", -2, -1, "Q", -8, 10, -2, 22, "M", -13, 3, "Q", -18, 14, -12, 25), "#e89a3c", 2, .8)


PEOPLE = {"wren": (10001001, Wren), "bram": (10001002, Bram), "isolde": (10001003, Isolde), "pip": (10001004, Pip),
          "orrin": (10001005, Orrin), "mirelle": (10001006, Mirelle), "kestrel": (10001007, Kestrel), "tovi": (10001008, Tovi),
          "greta": (10001009, Greta), "sable": (10001010, Sable), "fennick": (10001011, Fennick), "marrow": (10001012, Marrow),
          "juno": (10001013, Juno), "caspian": (10001014, Caspian), "nettie": (10001015, Nettie), "ash": (10001016, Ash),
          "biscuit": (10003001, Biscuit), "puddle": (10003002, Puddle), "moth": (10003003, Moth)}


def cast(file="cast.txt"):
    return {int(row["id"]): row for row in rows_of(file)}


def figures():
    """name -> who draws it, in the colours of the cast."""
    rows = cast()
    found = {name: person(rows[hero_id]) for name, (hero_id, person) in PEOPLE.items()}
    people = dict(PEOPLE.values())
    for row in cast("looks.txt").values():
        found[row["figure"]] = people[int(row["like"])](row)
    return found


def tables():
    rows = cast()
    models = {id: (rows[id], name) for name, (id, _) in PEOPLE.items()}
    models.update((id, (row, row["figure"])) for id, row in cast("looks.txt").items())
    return people_rows.tables(models)


def draw_figure(name, figure):
    path = f"skeletons/heroes/{name}/{name}"
    write_sheet(path, figure.parts(), 1.9, 1.5)
    bones = [{"name": bone, **fields} for bone, fields in figure.bones.items()]
    if figure.size != 1:
        bones.append({"name": "Pfoot", "scale": [figure.size, figure.size]})
    slots = [{"name": slot, "picture": slot} for slot in figure.looks() if slot != "slash"]
    write_figure(path, {"like": f"skeletons/heroes/{figure.kind}", "bones": bones, "slots": slots})


def draw(names=()):
    for name, figure in figures().items():
        is_new = not (CONTENT / f"skeletons/heroes/{name}/{name}.json").exists()
        if not names or name in names or is_new:
            draw_figure(name, figure)
    write(tables())


if __name__ == "__main__":
    draw(asked_for(figures()))
    portraits.draw()
