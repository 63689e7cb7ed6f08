from bodies.monster import *


class Clockshell(Monster):
    """A snail whose shell tells the time."""
    worn_at = {"hat": {"at": [-8, 33]}, "neck": {"at": [-8, 42], "scale": [0.9, 0.9]}, "mask": {"at": [4, 2], "scale": [0.6, 0.6]}}
    face_at = (-6, 18, .66)
    face_middle = 16, 44, .86

    def body_parts(self):
        return {"tail": self.slug, "head": self.head, "ears": self.feelers, "hands": self.hands}

    def slug(self, pen):
        pen.part(path("M -34 26 C -22 14 -10 6 20 6 C 44 6 66 10 74 18 C 80 30 72 32 60 32 H -26 C -42 32 -46 30 -34 26 Z"), self.second, 5)

    def body(self, pen):
        pen.part(circle(-8, -10, 40), self.main, 7)
        pen.stroke("M -46 -16 C -44 -34 -28 -46 -8 -47 M 29 -2 C 26 14 10 27 -8 27", darker(self.main, .35), 3, .6)
        pen.part(circle(-8, -10, 28), "#fff8e6", 4, 1)
        for i in range(12):
            angle = i * math.tau / 12
            x, y = -8 + 22.5 * math.cos(angle), -10 + 22.5 * math.sin(angle)
            pen.flat(circle(x, y, 2.8 if i % 3 == 0 else 1.4), self.light if i % 3 == 0 else INK)
        pen.part(path("M -14 -48 C -14 -58 -2 -58 -2 -48 Z"), GOLD, 2, 1)

    def hands(self, pen):
        pen.stroke("M 0 2 L 0 -18 M -1 1 L 12 7", INK, 4)
        pen.flat(circle(0, 0, 4), GOLD)
        pen.stroke(circle(0, 0, 4), INK, 1.6)

    def head(self, pen):
        pen.part(path("M -20 18 C -18 6 -20 -2 -18 -8 C -14 -22 14 -24 22 -10 C 28 2 22 16 12 20 Q -4 26 -20 18 Z"), self.second, 4)

    def feelers(self, pen):
        for x, lean in ((-7, -10), (9, 16)):
            with pen.at(x, 0, turn=lean):
                pen.rope("M 0 6 V -16", self.second, 5)
                pen.part(circle(0, -19, 6), self.light, 2, 1)
