from bodies.brolly import *


class Signpost(Brolly):
    """A post with two arms that point two ways, and a face between them. It hops like an umbrella that is shut."""
    face_at = (-8, 22, .7)
    face_middle = 0, 78, .84

    def crook(self, pen):
        pen.part(box(-8, -28, 16, 76, 3), self.main, 4)

    def body(self, pen):
        pen.part(soft([(-30, -18), (30, -18), (30, 26), (-30, 26)], 6), self.second, 4)

    def canopy(self, pen):
        pen.part(box(-8, -62, 16, 76, 3), self.main, 4)
        for y, turn, color in ((-40, 1, self.light), (-12, -1, mix(self.light, "#fff6e3", .45))):
            pen.part(soft([(x * turn, y + dy) for x, dy in ((-34, -12), (44, -12), (62, 0), (44, 12), (-34, 12))], 3), color, 5)
            pen.stroke(path("M", -22 * turn, y, "H", 38 * turn), "#fff6e3", 3.4, .9)
