from bodies.monster import *


class Rustling(Monster):
    """An empty suit of armour with a plume, a spear and a shield to the ground."""
    worn_at = {"hat": {"at": [0, 22], "scale": [0.9, 0.9]}, "back": {"at": [-18, 16]}, "neck": {"at": [2, -4], "scale": [0.8, 0.8]}, "held": {"at": [42, 2]}}
    face_at = (-7, 17, .72)
    face_middle = 4, 82, .92

    def body_parts(self):
        parts = {"tail": self.plume, "head": self.helmet, "wingNear": self.shield, "wingFar": self.spear, "footNear": self.foot, "footFar": self.foot}
        if self.worn == "banner":
            del parts["wingFar"]
        return parts

    def body(self, pen):
        pen.part(path("M -20 14 L -24 32 Q 2 38 26 32 L 22 14 Z"), darker(self.main, .12), 3)
        pen.part(path("M -24 -20 C -16 -28 20 -28 27 -20 C 30 -4 26 12 22 19 Q 2 26 -19 19 C -24 10 -27 -6 -24 -20 Z"), self.main, 5)
        pen.stroke("M 4 -25 Q 8 0 4 21", darker(self.main, .35), 2, .7)
        for x in (-29, 31):
            pen.part(ellipse(x, -18, 11, 9), lighter(self.main, .15), 3)

    def helmet(self, pen):
        pen.part(path("M -24 14 C -30 -16 -18 -32 3 -32 C 26 -32 36 -14 30 14 Q 4 24 -24 14 Z"), self.main, 5)
        pen.flat(path("M -12 -14 C -2 -19 22 -19 31 -13 C 32 -2 30 6 27 11 C 14 14 -2 14 -12 11 C -14 2 -14 -8 -12 -14 Z"), "#1f1a38")
        pen.part(path("M -14 -15 C -2 -21 22 -21 32 -14 L 32 -9 C 20 -15 0 -15 -14 -9 Z"), self.second, 1.6, 1, 1.8)
        pen.stroke("M 14 9 V 20 M 4 10 V 21 M 23 8 V 18", darker(self.main, .4), 2, .8)

    def cheeks(self, pen):
        pass

    def open_eye(self, pen, x, y, width, mood):
        glow = mix(self.light, "#ffe9a0", .5)
        pen.glow(x, y + 4, 15, glow, .9)
        tall = 5 if mood == "fierce" else 8
        pen.flat(ellipse(x, y + 4, width * .7, tall), "#fff6d0")

    def mouth(self, pen, mood, x=16, y=-13):
        pass

    def face(self, pen, mood):
        if mood in ("calm", "fierce"):
            super().face(pen, mood)
            return
        with pen.at(*self.face_at):
            for x in (0, 29):
                bend = {"happy": -8, "hurt": 0}.get(mood, 6)
                pen.stroke(path("M", x - 6, -25 - bend / 3, "Q", x, -25 + bend, x + 6, -25 - bend / 3), "#fff0b8", 3)

    def plume(self, pen):
        pen.part(path("M 6 0 C -2 -14 -22 -26 -38 -16 C -50 -6 -48 14 -40 26 C -38 14 -32 8 -24 8 C -28 12 -28 18 -26 22 C -20 10 -8 4 6 6 Z"), self.second, 4)

    def shield(self, pen):
        pen.part(path("M -24 -22 Q -2 -32 20 -22 C 22 6 16 34 -2 48 C -20 34 -26 6 -24 -22 Z"), self.second, 5)
        pen.part(path("M -15 -14 Q -2 -20 11 -14 C 12 6 8 24 -2 34 C -12 24 -16 6 -15 -14 Z"), self.main, 2.4, 1, 1.8)
        pen.part(star(-2, 2, 9), self.light, 1.6, 1, 1.6)

    def spear(self, pen):
        pen.rope("M 0 46 L 6 -66", WOOD, 5)
        pen.part(soft([(6, -92), (15, -72), (6, -62), (-3, -72)], 2), lighter(self.main, .35), 2.4)
        pen.part(circle(2, 8, 7.5), self.main, 2)

    def foot(self, pen):
        pen.part(path("M -8 -10 C -10 4 -10 11 -6 12 H 14 C 20 12 19 3 10 2 L 8 -10 Z"), darker(self.main, .1), 2.6)
