from bodies.monster import *


class Bookling(Monster):
    """A spell book that bites."""
    eye = "#4f6fb0"
    worn_at = {"hat": {"at": [0, 12]}, "mask": {"at": [1, 8], "scale": [0.9, 0.9]}, "neck": {"at": [0, -14]}}
    face_at = (-12, 16, .84)

    def body_parts(self):
        return {"wingNear": self.page, "wingFar": self.page_far, "footNear": self.foot, "footFar": self.foot, "tail": self.ribbon}

    def body(self, pen):
        pen.part(box(-33, -38, 68, 72, 8), self.main, 5)
        pen.part(box(-33, 20, 66, 11, 4), self.second, 2, 1, 1.8, outlined=False)
        pen.stroke(path("M", -28, 24, "H", 30, "M", -28, 27.5, "H", 30), darker(self.second, .25), 1.2, .8)
        for x, y in ((-28, -33), (30, -33), (-28, 12), (30, 12)):
            pen.flat(circle(x, y, 4.6), self.light)
        pen.stroke(path("M", -24, -30, "V", 16), darker(self.main, .35), 2, .7)

    def mouth(self, pen, mood, x=16, y=-12):
        pen.flat(path("M", x - 12, y - 4, "H", x + 12, "Q", x + 10, y + 7, x, y + 7, "Q", x - 10, y + 7, x - 12, y - 4, "Z"), "#8c2f4a")
        pen.flat(path("M", x - 11, y - 4, "L", x - 7, y + 1, "L", x - 3, y - 4, "L", x + 1, y + 1, "L", x + 5, y - 4, "L", x + 8, y + 1, "L", x + 11, y - 4, "Z"), WHITE)
        pen.stroke(path("M", x - 12, y - 4, "H", x + 12, "Q", x + 10, y + 7, x, y + 7, "Q", x - 10, y + 7, x - 12, y - 4, "Z"), INK, 2)

    def page(self, pen):
        pen.part(path("M", 0, 6, "C", -10, -4, -22, -20, -36, -20, "L", -32, 4, "C", -20, 4, -10, 12, 0, 14, "Z"), self.second, 2.4)
        pen.stroke(path("M", -8, 4, "Q", -18, -8, -29, -11, "M", -9, 8, "Q", -18, 0, -28, -3), darker(self.second, .3), 1.4, .7)

    def page_far(self, pen):
        with pen.at(flip=True):
            self.page(pen)

    def ribbon(self, pen):
        pen.part(path("M", 6, 4, "C", -4, 10, -12, 4, -20, 12, "L", -24, 4, "L", -30, 8, "C", -26, -6, -6, -6, 6, -4, "Z"), CORAL, 2)

    def foot(self, pen):
        pen.part(path("M", -9, -4, "C", -10, 8, -10, 12, 0, 12, "C", 12, 12, 16, 10, 13, 4, "C", 10, -2, 8, -4, 8, -4, "Z"), WOOD, 2)
