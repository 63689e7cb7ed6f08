from bodies.monster import *


class Prickle(Monster):
    """A fan of spikes that ends in a pointed snout."""
    worn_at = {"hat": {"at": [-16, 20], "scale": [0.85, 0.85]}, "neck": {"at": [14, -12], "scale": [0.7, 0.7]}, "mask": {"at": [18, -6], "scale": [0.7, 0.7]}}
    face_at = (8, 30, .72)
    face_middle = 10, 42, .95

    def body_parts(self):
        return {"earsBehind": self.fan, "ears": self.fringe, "footNear": self.foot, "footFar": self.foot}

    def spikes(self, pen, first, last, count, inner, outer, color, middle=(0, 0)):
        points = []
        for i in range(count * 2 + 1):
            angle = math.radians(first + (last - first) * i / (count * 2))
            reach = outer if i % 2 else inner
            points.append((middle[0] + reach * math.cos(angle), middle[1] + reach * math.sin(angle) * .95, 1.5 if i % 2 else 2))
        pen.part(soft([*points, (middle[0], middle[1] + 8)]), color, 5)

    def fan(self, pen):
        self.spikes(pen, 152, 345, 9, 38, 66, darker(self.main, .18), (-6, 34))
        self.spikes(pen, 160, 338, 8, 32, 54, self.main, (-6, 34))

    def body(self, pen):
        pen.part(path("M -34 14 C -34 -8 -14 -20 8 -18 C 26 -16 34 -6 40 4 C 48 10 58 12 62 16 C 62 22 52 24 44 25 C 34 34 -4 35 -20 32 C -32 30 -34 24 -34 14 Z"), self.second, 5)
        pen.part(circle(62, 15, 6), INK, 1, 1.4, 1)
        pen.flat(circle(60, 13, 1.8), WHITE)

    def fringe(self, pen):
        self.spikes(pen, 168, 318, 6, 26, 41, lighter(self.main, .1), (-8, 33))

    def mouth(self, pen, mood, x=36, y=-7):
        super().mouth(pen, mood, x, y)

    def foot(self, pen):
        pen.part(ellipse(2, 6, 10, 7), darker(self.second, .12), 2)
