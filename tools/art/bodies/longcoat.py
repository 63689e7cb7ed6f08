from bodies.monster import *


class Longcoat(Monster):
    """Very tall and thin: a high hat and a long coat, and no legs to be seen."""
    worn_at = {"hat": {"at": [2, 18], "scale": [0.85, 0.85]}, "mask": {"at": [4, -3], "scale": [0.7, 0.7]}, "back": {"at": [-2, 42]}, "held": {"at": [-4, -42]}}
    face_at = (-7, 21, .68)
    face_middle = 2, 104, .95

    def body_parts(self):
        parts = {"head": self.head, "wingNear": self.sleeve, "wingFar": self.sleeve_far}
        return parts if "hat" in self.bones else {**parts, "ears": self.high_hat}

    def body(self, pen):
        pen.part(path("M -15 -54 C -20 -30 -22 0 -30 34 Q -22 39 -14 34 Q -6 40 2 35 Q 10 40 18 34 Q 26 39 32 33 C 24 0 22 -30 18 -54 Z"), self.main, 6)
        pen.part(path("M -4 -52 L 10 -52 C 12 -30 14 0 18 34 Q 10 40 2 35 L -2 36 C -2 0 -4 -30 -4 -52 Z"), self.second, 2.4, 1, 2)
        for y in (-34, -16, 2):
            pen.part(circle(4, y, 3.4), self.light, 1, .8, 1.6)
        pen.part(path("M -22 -46 C -28 -62 -18 -70 -12 -68 L 4 -50 L 18 -68 C 26 -68 30 -58 24 -46 C 16 -38 -10 -38 -22 -46 Z"), self.main, 3)

    def head(self, pen):
        pale = mix("#ece6f5", self.light, .1)
        pen.part(path("M -16 0 C -20 -18 -10 -26 4 -26 C 20 -26 26 -14 22 2 C 20 14 10 20 3 20 C -6 20 -14 12 -16 0 Z"), pale, 3.4)

    def cheeks(self, pen):
        pass

    def high_hat(self, pen):
        pen.part(path("M -15 2 C -13 -20 -18 -36 -17 -46 Q 1 -53 21 -46 C 21 -36 16 -20 19 2 Z"), self.main, 4.5)
        pen.part(path("M -15.5 -10 Q 2 -4 18 -10 L 19 1 Q 2 7 -15 1 Z"), self.second, 1.6, 1, 1.8)
        pen.part(path("M -28 0 Q 2 12 32 0 C 34 7 22 11 2 11 C -18 11 -30 7 -28 0 Z"), self.main, 2.4)

    def sleeve(self, pen):
        pen.part(path("M -8 -4 C -12 14 -14 26 -13 36 H 4 C 6 24 8 10 7 -2 Z"), lighter(self.main, .08), 3.4)
        pen.part(path("M -14 30 H 5 V 37 H -14 Z"), self.second, 1.6, 1, 1.8)
        pen.part(circle(-4, 43, 6.5), "#ece6f5", 2, 1)

    def sleeve_far(self, pen):
        with pen.at(flip=True):
            self.sleeve(pen)
