from bodies.monster import *


class Pilfer(Monster):
    """Small, with a long nose, under a sack larger than itself."""
    worn_at = {"hat": {"at": [3, 26], "scale": [0.72, 0.72]}, "mask": {"at": [7, 7], "scale": [0.66, 0.72]}, "held": {"at": [30, -6], "scale": [0.9, 0.9]}}
    face_at = (-4, 17, .74)
    face_middle = 2, 56, .95

    def body_parts(self):
        return {"tail": self.sack, "wingNear": self.arm, "footNear": self.foot, "footFar": self.foot, "head": self.head}

    def sack(self, pen):
        cloth = mix(self.second, "#b58a5a", .35)
        pen.part(path("M 10 -30 C 24 -38 18 -50 8 -50 C 4 -58 -8 -56 -10 -48 C -20 -46 -20 -36 -10 -31 C -44 -26 -56 2 -46 24 C -38 42 10 44 22 26 C 34 4 30 -22 10 -30 Z"), cloth, 7)
        pen.rope("M -12 -31 Q 0 -26 12 -31", self.light, 5)
        pen.stroke("M -14 -24 Q -24 -10 -26 4 M 6 -24 Q 14 -12 15 0", darker(cloth, .4), 2, .6)
        pen.part(soft([(-32, 6), (-14, 2), (-10, 19), (-28, 23)], 3), self.light, 2, 1, 1.8)
        pen.stroke("M -30 10 L -26 9 M -16 6 L -12 5 M -26 20 L -22 19 M -13 15 L -9 14", INK, 1.6)

    def body(self, pen):
        pen.part(path("M -13 -4 C -20 10 -22 22 -20 28 Q 2 34 24 27 C 25 18 20 6 15 -4 Z"), self.main, 4)
        pen.part(path("M -19 18 Q 2 24 23 17 L 24 23 Q 2 30 -20 24 Z"), self.light, 1.4, 1, 1.8)

    def head(self, pen):
        pen.part(path("M -22 6 C -28 -16 -14 -32 4 -31 C 26 -30 34 -14 28 4 C 22 14 -14 16 -22 6 Z"), "#f3c9a2" if self.main != "#5a4a5a" else self.second, 4)
        pen.part(path("M -24 10 C -36 -22 -14 -40 -4 -38 C -16 -48 -34 -44 -40 -34 C -36 -54 -8 -60 10 -40 C 28 -38 36 -24 33 -12 C 24 -20 4 -20 -6 -14 C -12 -8 -14 4 -12 12 Z"), self.main, 4)

    def within(self, draw):
        return draw  # the nose sticks out

    def brows(self, pen, mood, near, far):
        Person.brows(self, pen, mood, near, far)

    def mouth(self, pen, mood, x=12, y=-9):
        super().mouth(pen, mood, x, y)

    def on_face(self, pen, mood):
        pen.part(path("M 14 -24 C 26 -32 58 -26 64 -16 C 64 -8 54 -9 46 -12 C 34 -14 22 -14 15 -17 Z"), "#f0a58a", 3)

    def arm(self, pen):
        pen.part(path("M 4 2 C -4 -8 -14 -22 -22 -26 L -30 -18 C -20 -8 -12 4 -2 10 Z"), self.main, 3)
        pen.part(circle(-27, -24, 7), "#f3c9a2", 2, 1)

    def foot(self, pen):
        pen.part(path("M -7 -6 C -9 6 -9 11 -5 12 H 16 C 22 12 22 4 15 3 C 9 3 6 0 5 -6 Z"), darker(self.main, .3), 2.4)
