from bodies.monster import *


class Croaker(Monster):
    """Wide and flat, with eyes like balls on top."""
    worn_at = {"hat": {"at": [1, 20], "scale": [0.8, 0.8]}, "neck": {"at": [2, -24], "scale": [1.2, 0.8]}}
    face_middle = 2, 40, .9

    def body_parts(self):
        return {"wingNear": self.thigh, "wingFar": self.thigh_far, "footNear": self.foot, "footFar": self.foot, "head": self.throat, "tongue": self.tongue}

    def body(self, pen):
        pen.part(path("M -46 16 C -50 -8 -28 -20 2 -20 C 32 -20 52 -8 49 15 C 47 32 26 36 2 36 C -24 36 -43 32 -46 16 Z"), self.main, 6)
        pen.flat(path("M -30 22 C -18 12 24 12 38 19 C 36 31 20 33 2 33 C -16 33 -28 31 -30 22 Z"), self.second, .95)
        for x, size in ((-17, 15), (23, 14)):
            pen.part(circle(x, -22, size), self.main, 3)
        for x, y, size in ((-30, -6, 4), (-38, 4, 3), (-20, -13, 3), (40, 0, 3)):
            pen.flat(ellipse(x, y, size, size * .8), darker(self.main, .3), .6)

    def face(self, pen, mood):
        for x, size in ((-17, 15), (23, 14)):
            pen.part(circle(x, -22, size), self.main, 3)
            if mood in ("calm", "fierce"):
                pen.part(circle(x + 1.5, -22, size * .72), "#fffbe8", 1.4, 0, 1.8, outlined=False)
                pen.flat(ellipse(x + 4, -21, 4.6, 6), INK)
                pen.flat(circle(x + 2.4, -24, 1.8), WHITE)
                if mood == "fierce":
                    pen.part(path("M", x - size, -25, "Q", x, -42, x + size, -25 + (4 if x < 0 else -4), "L", x - size, -25 + (-4 if x < 0 else 4), "Z"), self.main, 1, 1, 2, outlined=False)
            elif mood == "hurt":
                pen.stroke(path("M", x - 5, -28, "L", x + 5, -22, "L", x - 5, -16), INK, 3)
            else:
                bend = -7 if mood == "happy" else 6
                pen.stroke(path("M", x - 8, -22, "Q", x, -22 + bend, x + 8, -22), INK, 3)
        wide = {"happy": "M -20 2 Q 4 8 34 1 Q 28 19 6 19 Q -14 18 -20 2 Z", "hurt": "M -6 8 Q 6 2 20 8 Q 18 16 7 16 Q -5 16 -6 8 Z"}.get(mood)
        if wide:
            pen.flat(wide, "#8c2f4a")
            pen.flat(ellipse(7, 14, 9, 4), "#f58a84")
            pen.stroke(wide, INK, 2.4)
        else:
            pen.stroke("M -24 1 Q 4 14 38 0" if mood != "fierce" else "M -22 8 Q 6 0 36 7", INK, 2.8)
        for x in (-28, 42):
            pen.flat(ellipse(x, 8, 6, 4), "#f0776a", .4)

    def throat(self, pen):
        pen.part(path("M -24 -4 C -26 16 -12 24 2 24 C 16 24 30 16 28 -4 Q 2 6 -24 -4 Z"), self.second, 3.4)

    def tongue(self, pen):
        pen.part(path("M 0 -4 H 78 C 80 -12 96 -12 96 1 C 96 12 80 12 78 5 H 0 Z"), "#f5788a", 2.4)

    def thigh(self, pen):
        pen.part(path("M 6 -12 C -12 -18 -26 -4 -22 14 C -18 24 -26 22 -30 26 C -32 33 -20 33 -6 33 C 12 33 16 10 6 -12 Z"), darker(self.main, .06), 4)

    def thigh_far(self, pen):
        with pen.at(flip=True):
            self.thigh(pen)

    def foot(self, pen):
        pen.part(path("M -7 -8 C -9 2 -10 8 -8 11 Q -4 14 0 11 Q 5 14 9 11 Q 14 14 17 10 C 16 4 8 4 7 -8 Z"), lighter(self.main, .12), 2.4)
