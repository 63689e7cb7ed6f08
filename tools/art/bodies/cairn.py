from bodies.monster import *


class Cairn(Monster):
    """A heap of boulders that walks on its fists."""
    worn_at = {"hat": {"at": [2, 20], "scale": [0.95, 0.95]}, "neck": {"at": [2, 12], "scale": [1.15, 1.15]}, "mask": {"at": [8, 2], "scale": [0.85, 0.85]}}
    face_at = (-9, 22, .8)
    face_middle = 8, 98, .95

    def body_parts(self):
        return {"head": self.head, "wingNear": self.fist, "wingFar": self.fist_far, "footNear": self.foot, "footFar": self.foot}

    def stone(self, pen, corners, round=8, color=None, facet=()):
        color = color or self.main
        pen.part(soft(corners, round), color, 6)
        if facet:
            pen.flat(soft(facet, 3), lighter(color, .3), .5)

    def moss(self, pen, shape):
        pen.part(shape, self.light, 2, 1, 1.8, outlined=False)

    def body(self, pen):
        self.stone(pen, [(-30, 2), (-10, -10), (24, -8), (34, 10), (28, 30), (-22, 32)], 7, darker(self.main, .1), [(-20, 4), (-4, -2), (-6, 14), (-20, 20)])
        self.stone(pen, [(-50, -32), (-32, -56), (22, -58), (52, -36), (44, -8), (14, 6), (-26, 4), (-46, -12)], 9, None, [(-38, -30), (-26, -46), (0, -44), (-6, -26), (-30, -18)])
        pen.stroke("M 34 -44 L 27 -34 L 31 -24 L 24 -16 M -26 -6 L -16 -12", darker(self.main, .4), 2.2, .6)
        self.moss(pen, "M -50 -32 L -34 -56 L -8 -57 C -2 -52 -8 -46 -14 -49 C -16 -40 -24 -44 -27 -40 C -30 -30 -38 -38 -41 -30 C -46 -24 -50 -28 -50 -32 Z")

    def head(self, pen):
        self.stone(pen, [(-28, 6), (-26, -20), (-8, -31), (20, -29), (33, -14), (31, 10), (14, 21), (-16, 20)], 7, lighter(self.main, .12), [(-20, -8), (-16, -20), (-2, -24), (-6, -12)])
        if "hat" not in self.looks():
            self.moss(pen, "M -25 -20 L -8 -32 L 20 -30 L 28 -21 C 22 -14 17 -22 12 -18 C 6 -12 0 -20 -5 -18 C -10 -10 -16 -18 -19 -12 C -23 -10 -26 -14 -25 -20 Z")

    def cheeks(self, pen):
        pass

    def open_eye(self, pen, x, y, width, mood):
        pen.flat(ellipse(x, y, width + 2.4, 9), INK)
        pen.glow(x, y, 13, lighter(self.second, .5), .8)
        pen.flat(ellipse(x + 1, y + 1, width * .6, 5.4), "#fffbe0")
        if mood == "fierce":
            pen.part(path("M", x - width - 4, y - 10, "L", x + width + 4, y - 10, "L", x + width + 4, y - (5 if x > 10 else 1), "L", x - width - 4, y - (1 if x > 10 else 5), "Z"), self.main, 0, 0, 0, outlined=False)

    def brows(self, pen, mood, near, far):
        pass

    def mouth(self, pen, mood, x=15, y=-8):
        wide = 12
        bend = {"happy": 8, "hurt": -6, "fierce": -4}.get(mood, 3)
        pen.stroke(path("M", x - wide, y, "Q", x, y + bend, x + wide, y), INK, 3)

    def fist(self, pen):
        self.stone(pen, [(-14, -14), (8, -18), (16, 2), (8, 24), (-12, 22), (-20, 4)], 8, darker(self.main, .04))
        self.stone(pen, [(-22, 26), (-8, 14), (14, 18), (20, 36), (14, 56), (-14, 58), (-26, 44)], 9, self.second)
        pen.stroke("M -12 44 V 54 M -1 45 V 55 M 9 43 V 53", darker(self.second, .4), 2.2, .7)

    def fist_far(self, pen):
        with pen.at(flip=True):
            self.fist(pen)

    def foot(self, pen):
        self.stone(pen, [(-13, -6), (12, -6), (18, 12), (-14, 12)], 5, darker(self.main, .14))
