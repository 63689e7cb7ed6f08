from bodies.monster import *


class Inkpot(Monster):
    """A round head over eight arms that curl outwards."""
    worn_at = {"hat": {"at": [2, 12]}, "mask": {"at": [1, 4]}, "neck": {"at": [0, -20]}}
    face_at = (-13, 26, .92)
    face_middle = 0, 62, .9
    eye = "#3f4a8f"

    def body_parts(self):
        return {"tail": self.arms_behind, "earsBehind": self.long_arm, "wingFar": self.long_arm_far, "footNear": self.short_arm, "footFar": self.short_arm_far}

    def body(self, pen):
        pen.part(path("M -34 8 C -42 -22 -24 -42 2 -42 C 28 -42 44 -22 37 8 C 34 24 22 30 2 30 C -18 30 -30 24 -34 8 Z"), self.main, 6)
        pen.flat(ellipse(-15, -30, 9, 5), lighter(self.main, .5), .7)
        for x, y, size in ((26, -24, 4), (31, -14, 2.6), (18, -33, 2.6)):
            pen.flat(circle(x, y, size), self.second, .8)

    def tentacle(self, pen, width=9, reach=34):
        pen.rope(path("M", 0, 0, "C", -8, 16, -18, 24, -reach, 22, "C", -reach - 14, 20, -reach - 14, 4, -reach - 3, 5, "C", -reach + 5, 7, -reach, 13, -reach - 3, 12), self.main, width)
        for x, y in ((-9, 16), (-17, 21), (-26, 23)):
            pen.flat(circle(x, y + 1, 2.4), self.second)

    def long_arm(self, pen):
        self.tentacle(pen, 11, 36)

    def long_arm_far(self, pen):
        with pen.at(flip=True):
            self.tentacle(pen, 11, 34)

    def short_arm(self, pen):
        self.tentacle(pen, 10, 18)

    def short_arm_far(self, pen):
        with pen.at(flip=True):
            self.tentacle(pen, 10, 18)

    def arms_behind(self, pen):
        for x, flip in ((-4, False), (32, True)):
            with pen.at(x, -8, turn=-26 if flip else 26, flip=flip):
                pen.rope("M 0 14 C -14 12 -30 4 -34 -10 C -36 -22 -24 -26 -21 -18 C -20 -12 -26 -12 -26 -15", darker(self.main, .12), 9)
