from bodies.monster import *


class Snowman(Monster):
    """Three balls of snow, with twigs for arms. The second colour is his scarf's, the light one his hat's."""
    worn_at = {"hat": {"at": [0, 34]}, "neck": {"at": [0, 6]}}
    face_at = (-8, 6, .86)
    face_middle = 2, 116, .8

    def body_parts(self):
        return {"head": self.head, "wingNear": self.twig, "wingFar": self.twig_far, "footNear": self.lump, "footFar": self.lump}

    def body(self, pen):
        pen.part(circle(0, 8, 41), self.main, 12, 3)
        pen.part(circle(2, -34, 30), self.main, 9, 2.6)
        for x, y, r in ((8, -34, 4), (10, -18, 4), (12, 4, 4.4), (13, 22, 4.4)):
            pen.flat(circle(x, y, r), INK)
        for x, y, size in ((-22, 10, 6), (-12, -42, 5), (-8, 30, 5)):
            pen.flat(sparkle(x, y, size), "#d3e6f7")

    def head(self, pen):
        pen.part(path("M -24 6 Q 2 24 28 4 L 30 17 Q 2 36 -26 19 Z"), self.second, 4, 1.8)
        pen.part(soft([(-26, 12), (-12, 16), (-16, 48), (-32, 44)], 4), self.second, 4, 1.8)
        pen.part(circle(2, -14, 27), self.main, 8, 2.4)
        pen.part(box(-24, -44, 54, 9, 4), self.light, 2, 1.4)
        pen.part(soft([(-14, -40), (-16, -70), (22, -72), (20, -40)], 4), self.light, 4, 1.8)
        pen.part(path("M -15 -52 Q 2 -46 20 -52 L 20 -44 Q 2 -38 -14 -44 Z"), self.second, 1, 1)

    def cheeks(self, pen):
        pass

    def open_eye(self, pen, x, y, width, mood):
        pen.flat(circle(x, y, 6), INK)
        pen.flat(circle(x + 2, y - 2, 1.9), WHITE)

    def mouth(self, pen, mood, x=16, y=-8):
        pen.part(path("M", x - 6, y - 11, "L", x + 34, y - 3, "L", x - 6, y + 1, "Z"), "#f39a3d", 2, 1, 2.2)
        bend = {"happy": 9, "hurt": -5, "fierce": -4}.get(mood, 6)
        for i in range(4):
            pen.flat(circle(x - 12 + i * 8, y + 6 + bend * (1 - ((i - 1.5) / 1.5) ** 2), 2.2), INK)

    def twig(self, pen):
        for twig in ("M 0 0 L -16 36", "M -10 22 L -26 24", "M -14 32 L -8 46"):
            pen.stroke(twig, INK, 9)
        for twig in ("M 0 0 L -16 36", "M -10 22 L -26 24", "M -14 32 L -8 46"):
            pen.stroke(twig, "#9a6238", 4.6)
        pen.part(soft([(-30, 34), (-10, 30), (-4, 48), (-14, 60), (-30, 56)], 8), self.second, 4, 2)

    def twig_far(self, pen):
        with pen.at(flip=True):
            self.twig(pen)

    def lump(self, pen):
        pen.part(soft([(-16, 0), (14, 0), (18, 12), (-18, 12)], 6), darker(self.main, .06), 4)
