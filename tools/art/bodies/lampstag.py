from bodies.monster import *


class Lampstag(Monster):
    """A slender deer whose antlers carry lanterns."""
    worn_at = {"hat": {"at": [0, 18], "scale": [0.8, 0.8]}, "neck": {"at": [24, 22], "turn": 26, "scale": [0.62, 0.7]}}
    face_at = (-3, 22, .62)
    face_middle = 38, 116, .95

    def looks(self):
        parts = super().looks()
        if self.worn == "dark lanterns":  # they hang where the lit ones would
            del parts["hat"]
        return parts

    def body_parts(self):
        return {"tail": self.tail, "footFar": self.leg_far, "footNear": self.leg, "legFar": self.leg_far, "legNear": self.leg, "head": self.head,
                "earsBehind": self.antlers}

    def body(self, pen):
        pen.part(path("M -38 -6 C -40 -24 -16 -26 2 -22 C 12 -24 16 -40 20 -54 L 42 -50 C 44 -28 42 -4 32 8 C 18 18 -12 16 -26 12 C -34 8 -38 4 -38 -6 Z"), self.main, 5)
        pen.flat(path("M 26 -40 C 34 -36 38 -20 32 0 C 24 8 18 2 22 -10 Z"), self.second, .9)
        for x, y, size in ((-26, -10, 3.4), (-14, -14, 2.8), (-20, -1, 2.6), (-5, -12, 2.6)):
            pen.flat(ellipse(x, y, size, size * .8), self.second, .85)

    def head(self, pen):
        pen.part(path("M -18 -12 C -30 -20 -38 -16 -38 -11 C -32 -4 -24 -3 -17 -5 Z"), self.main, 2.4)
        pen.part(path("M -20 0 C -22 -18 -8 -26 6 -24 C 20 -22 24 -12 28 -4 C 38 0 42 6 38 12 C 32 18 18 17 8 17 C -10 18 -20 12 -20 0 Z"), self.main, 4)
        pen.flat(path("M 20 6 C 28 -2 40 2 38 10 C 33 16 24 16 18 14 Z"), self.second, .95)
        pen.part(ellipse(37, 4, 4.6, 3.6), INK, .6, .6, 1)

    def open_eye(self, pen, x, y, width, mood):
        super().open_eye(pen, x, y, width * (1.05 if x < 10 else .8), mood)

    def mouth(self, pen, mood, x=44, y=-8):
        pen.stroke(path("M", x - 7, y, "Q", x, y + (4 if mood != "hurt" else -4), x + 6, y - 2), INK, 2.2)

    def antlers(self, pen):
        dark = self.worn == "dark lanterns"
        wood = mix(self.second, WOOD, .5)
        for x, flip in ((-8, True), (12, False)):
            with pen.at(x, 0, flip=flip):
                pen.rope("M 0 6 C 4 -10 22 -14 24 -40 M 12 -12 C 10 -22 6 -28 4 -36 M 22 -24 C 30 -26 36 -30 38 -38", wood, 6)
                self.lantern(pen, 36, -34, .9, dark)
                self.lantern(pen, 15, -14, .7, dark)

    def lantern(self, pen, x, y, size, dark):
        with pen.at(x, y, size):
            if not dark:
                pen.glow(0, 14, 30, self.light, .85)
            pen.stroke("M 0 0 V 6", INK, 2)
            pen.part(soft([(-7, 6), (7, 6), (9, 22), (-9, 22)], 4), "#6f6a8c" if dark else lighter(self.light, .25), 2, 1)
            pen.part(box(-8, 4, 16, 4, 2), WOOD, 1, .8)

    def tail(self, pen):
        pen.part(path("M 6 2 C -2 -12 -14 -12 -16 -6 C -16 4 -6 8 4 8 Z"), self.second, 2.4)

    def leg(self, pen):
        pen.part(path("M -8 -12 C -8 2 -5 12 -5 30 L 5 30 C 6 14 9 2 8 -12 Z"), self.main, 3)
        pen.part(path("M -6 26 L -7 36 H 8 L 6 26 Z"), darker(self.main, .45), 1.6, 1)

    def leg_far(self, pen):
        pen.air = ("#5b3f86", .16)
        self.leg(pen)
        pen.air = None
