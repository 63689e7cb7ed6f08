from bodies.monster import *


class Gull(Monster):
    """Round, white and sure that whatever you hold is its own."""
    worn_at = {"hat": {"at": [8, 17], "scale": [0.74, 0.74]}, "neck": {"at": [6, -6], "scale": [0.86, 0.8]}}
    face_at = (-2, 2, .74)
    face_middle = 6, 56, .95

    def body_parts(self):
        return {"tail": self.tail, "wingNear": self.wing, "wingFar": self.wing_far, "footNear": self.foot, "footFar": self.foot}

    def body(self, pen):
        pen.part(path("M -22 -20 C -20 -50 34 -52 36 -18 C 38 -8 40 0 38 10 C 34 34 -8 36 -28 26 C -44 18 -36 0 -26 -8 C -23 -12 -22 -16 -22 -20 Z"), self.main, 6)
        pen.flat(path("M 0 26 C -14 12 22 4 36 12 C 32 28 12 30 0 26 Z"), lighter(self.main, .5), .8)

    def tail(self, pen):
        pen.part(path("M 14 -10 C -2 -12 -26 -4 -34 6 L -24 8 L -32 16 C -18 20 6 16 16 8 Z"), self.main, 4)
        pen.flat(path("M -22 0 L -34 6 L -24 8 L -32 16 L -18 16 Z"), self.second)

    def wing(self, pen):
        pen.part(path("M 20 -12 C 30 0 24 16 8 22 C -8 28 -34 24 -46 14 C -34 14 -30 8 -34 4 C -20 6 -14 -2 -4 -10 C 4 -16 14 -18 20 -12 Z"), self.second, 4)
        pen.flat(path("M -46 14 C -34 14 -30 8 -34 4 C -26 6 -22 4 -18 0 C -16 10 -20 18 -26 21 C -34 20 -42 17 -46 14 Z"), darker(self.second, .5))

    def wing_far(self, pen):
        with pen.at(-2, -4, .7, flip=True):
            self.wing(pen)

    def mouth(self, pen, mood, x=0, y=0):
        pass

    def within(self, draw):
        return draw  # the beak sticks out

    def on_face(self, pen, mood):
        if mood in ("fierce", "happy", "hurt"):
            pen.part(path("M 34 -10 C 42 -6 52 0 56 8 C 46 8 36 4 30 -2 Z"), darker(self.light, .15), 2, 1, 2)
        pen.part(path("M 30 -24 C 46 -28 64 -20 68 -10 C 70 -2 64 0 62 -6 C 52 -8 40 -8 30 -8 Z"), self.light, 3)

    def foot(self, pen):
        pen.rope("M 0 -12 V 8", self.light, 4)
        pen.part(path("M -5 6 L 15 9 Q 18 13 12 13 H -5 Z"), self.light, 2)
