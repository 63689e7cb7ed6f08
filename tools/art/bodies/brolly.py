from bodies.monster import *


class Brolly(Monster):
    """An umbrella that flies, with its crook hanging below."""
    worn_at = {"hat": {"at": [0, 26], "scale": [0.85, 0.85]}, "neck": {"at": [0, -20], "scale": [0.7, 0.7]}, "back": {"at": [0, -14], "scale": [0.8, 0.8]}, "held": {"at": [21, -40], "scale": [0.8, 0.8]}}
    face_at = (-10, 26, .74)
    face_middle = 0, 72, .86

    def body_parts(self):
        return {"tail": self.crook, "ears": self.canopy}

    def crook(self, pen):
        pen.rope("M 0 -20 V 26 C 0 42 22 42 22 27", WOOD, 6)

    def body(self, pen):
        pen.part(path("M -22 -14 C -27 6 -20 23 2 24 C 23 23 30 6 25 -14 Z"), self.second, 4)

    def canopy(self, pen):
        pen.part(path("M -62 16 C -60 -18 -34 -40 0 -42 C 34 -40 60 -18 62 16 C 54 6 44 6 37 15 C 28 4 14 4 5 14 L -5 14 C -14 4 -28 4 -37 15 C -44 6 -54 6 -62 16 Z"), self.main, 6)
        stripe = mix(self.main, self.second, .55)
        pen.flat(path("M -2 -40 C -18 -26 -32 -6 -36 12 C -28 4 -14 4 -6 11 C -8 -8 -6 -26 0 -40 Z"), stripe, .8)
        pen.flat(path("M 4 -40 C 24 -30 46 -10 58 10 C 52 5 44 6 38 12 C 32 -8 20 -26 4 -40 Z"), stripe, .8)
        pen.stroke("M 0 -42 C -18 -26 -34 -4 -37 15 M 0 -42 C 18 -26 34 -4 37 15", darker(self.main, .4), 2, .7)
        pen.rope("M 0 -42 V -52", self.light, 5)
