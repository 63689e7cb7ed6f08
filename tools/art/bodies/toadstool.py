from bodies.monster import *


class Toadstool(Monster):
    """Walks about at night and is cross about it."""
    eye = "#7a4a2c"
    worn_at = {"hat": {"at": [2, 34]}, "mask": {"at": [1, -8], "scale": [0.9, 0.9]}, "neck": {"at": [0, -22], "scale": [0.8, 0.8]}}
    face_at = (-13, 34, .86)

    def body_parts(self):
        return {"ears": self.cap, "footNear": self.foot, "footFar": self.foot}

    def body(self, pen):
        pen.part(path("M", -24, -18, "C", -26, 4, -34, 18, -26, 30, "C", -14, 36, 16, 36, 27, 30, "C", 34, 18, 26, 2, 25, -18, "Z"), self.second, 5)

    def cap(self, pen):
        pen.part(path("M", -48, 20, "C", -54, -18, -24, -38, 2, -38, "C", 30, -38, 56, -16, 50, 18, "C", 40, 26, 20, 22, 2, 20, "C", -16, 22, -38, 28, -48, 20, "Z"), self.main, 6)
        for x, y, rx, ry in ((-24, -8, 9, 8), (6, -22, 10, 8), (30, -2, 8, 8), (2, 6, 6, 5)):
            pen.part(ellipse(x, y, rx, ry), self.light, 1.8, 1, 1.6, outlined=False)

    def foot(self, pen):
        pen.part(path("M", -9, -4, "C", -10, 8, -10, 12, 0, 12, "C", 12, 12, 16, 10, 13, 4, "C", 10, -2, 8, -4, 8, -4, "Z"), darker(self.second, .15), 2)
