from bodies.monster import *


class Mane(Monster):
    """Four strong legs behind a huge ragged mane and open jaws."""
    worn_at = {"neck": {"at": [4, -30], "scale": [1.05, 1.05]}, "hat": {"at": [4, 36]}}
    face_at = (-10, 10, .92)
    face_middle = 22, 66, .82

    def body_parts(self):
        return {"tail": self.tail, "footFar": self.leg_far, "footNear": self.leg, "legFar": self.leg_far, "legNear": self.leg, "earsBehind": self.mane, "head": self.head}

    def body(self, pen):
        pen.part(path("M -52 -8 C -54 -30 -26 -36 0 -32 C 26 -30 36 -14 30 6 C 20 20 -30 20 -44 12 C -50 8 -52 0 -52 -8 Z"), self.main, 6)
        for x in (-36, -22, -8):
            pen.stroke(path("M", x, -30, "Q", x - 5, -18, x + 2, -9), self.second, 5)

    def ragged(self, pen, count, inner, outer, color, turn=0):
        points = []
        for i in range(count * 2):
            angle = math.radians(turn + i * 180 / count)
            reach = outer * (1.06 if i % 4 == 1 else .94) if i % 2 else inner
            points.append((reach * math.cos(angle) + 2, reach * math.sin(angle), 3 if i % 2 else 6))
        pen.part(soft(points), color, 6)

    def mane(self, pen):
        self.ragged(pen, 13, 46, 62, self.second, 8)
        self.ragged(pen, 13, 36, 50, mix(self.second, self.main, .45))

    def head(self, pen):
        for x in (-24, 28):
            pen.part(path("M", x - 10, -20, "C", x - 16, -42, x + 16, -42, x + 10, -20, "Z"), self.main, 3)
            pen.flat(ellipse(x, -27, 5, 6), self.light, .9)
        pen.part(path("M -34 -6 C -34 -28 -14 -32 4 -32 C 26 -32 40 -24 40 -4 C 44 6 40 18 30 21 C 18 26 -10 26 -22 21 C -34 18 -36 6 -34 -6 Z"), self.main, 5)
        pen.part(path("M -12 2 C -10 -8 24 -8 28 2 C 36 6 34 16 26 17 C 14 19 0 19 -10 17 C -18 14 -18 6 -12 2 Z"), lighter(self.main, .5), 2, 1, 1.8, outlined=False)

    def brows(self, pen, mood, near, far):
        tilt = {"fierce": 5, "hurt": -3, "happy": -2, "asleep": 0}.get(mood, 2)
        for (x, y), sign in ((near, 1), (far, -1)):
            brow = path("M", x - 9, y - 13 - tilt * sign, "Q", x, y - 19, x + 9, y - 13 + tilt * sign)
            pen.stroke(brow, INK, 9)
            pen.stroke(brow, self.light, 5)

    def mouth(self, pen, mood, x=20, y=-4):
        pen.part(path("M", x - 8, y - 12, "Q", x, y - 16, x + 8, y - 12, "Q", x + 5, y - 4, x, y - 3, "Q", x - 5, y - 4, x - 8, y - 12, "Z"), INK, .5, 1, 1)
        if mood in ("asleep", "blink"):
            pen.stroke(path("M", x - 14, y + 4, "Q", x - 6, y + 9, x, y + 2, "Q", x + 6, y + 9, x + 14, y + 4), INK, 2.6)
            return
        drop_ = {"happy": 20, "fierce": 18, "hurt": 9}.get(mood, 11)
        jaw = path("M", x - 21, y + 1, "Q", x, y + 6, x + 21, y + 1, "Q", x + 18, y + drop_, x, y + drop_ + 1, "Q", x - 18, y + drop_, x - 21, y + 1, "Z")
        pen.flat(jaw, "#8c2f4a")
        pen.flat(ellipse(x, y + drop_ - 2, 9, 4), "#f58a84")
        for tooth in (-15, -6, 6, 15):
            pen.flat(soft([(x + tooth - 4, y + 2), (x + tooth + 4, y + 2), (x + tooth, y + 9)], 1), WHITE)
        pen.stroke(jaw, INK, 2.4)

    def tail(self, pen):
        pen.rope("M 6 2 C -12 2 -24 -8 -24 -24", self.main, 8)
        pen.part(path("M -24 -18 C -38 -22 -40 -40 -28 -50 C -28 -44 -22 -42 -18 -46 C -10 -38 -12 -22 -24 -18 Z"), self.second, 3)

    def leg(self, pen):
        pen.part(path("M -13 -12 C -14 4 -12 14 -13 22 C -14 32 -8 33 2 33 C 14 33 18 32 16 24 C 14 18 12 2 12 -12 Z"), self.main, 4)
        pen.stroke("M -2 27 V 32 M 7 27 V 32", darker(self.main, .4), 2, .8)

    def leg_far(self, pen):
        pen.air = ("#5b3f86", .16)
        self.leg(pen)
        pen.air = None
