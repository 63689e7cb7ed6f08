from bodies.monster import *


class Gloom(Monster):
    """A puff of dusk that has swallowed a light."""
    worn_at = {"hat": {"at": [2, 4]}, "mask": {"at": [1, 3]}}

    def body_parts(self):
        return {"earsBehind": self.wisps, "wingNear": self.paw, "wingFar": self.paw}

    def body(self, pen):
        pen.part(path("M", -38, 12, "C", -46, -20, -22, -40, 2, -38, "C", 30, -38, 46, -16, 38, 14, "C", 44, 24, 40, 34, 32, 37, "C", 26, 30, 20, 30, 14, 37,
                      "C", 8, 30, 0, 30, -6, 37, "C", -12, 30, -20, 30, -25, 37, "C", -38, 36, -42, 24, -38, 12, "Z"), self.skin, 6)
        pen.glow(4, 16, 20, self.light, .55)

    def cheeks(self, pen):
        pass

    def open_eye(self, pen, x, y, width, mood):
        pen.glow(x, y, 14, self.light, .8)
        lid = path("M", x - width, y - 5, "L", x + width, y - 1, "L", x + width, y + 3, "A", width, 7, "0 0 1", x - width, y + 2, "Z") if (mood == "fierce") == (x < 10) else \
            path("M", x - width, y - 1, "L", x + width, y - 5, "L", x + width, y + 3, "A", width, 7, "0 0 1", x - width, y + 2, "Z")
        pen.flat(lid if mood == "fierce" else ellipse(x, y, width, 8), lighter(self.light, .35))
        pen.flat(circle(x + 1.4, y + 1, 2.6), INK)

    def mouth(self, pen, mood, x=16, y=-13):
        pen.flat(path("M", x - 9, y - 3, "L", x - 5, y + 1, "L", x - 1, y - 2, "L", x + 3, y + 1, "L", x + 8, y - 3, "Q", x, y + 10, x - 9, y - 3, "Z"), lighter(self.light, .35))

    def wisps(self, pen):
        pen.part(path("M", -26, 10, "C", -34, -10, -24, -22, -30, -36, "C", -14, -32, -8, -20, -8, -8, "C", -2, -18, 6, -28, 20, -32, "C", 14, -16, 26, -6, 22, 10, "Z"), self.skin, 3.4)

    def paw(self, pen):
        pen.part(path("M", -6, 0, "C", -14, 10, -12, 20, -4, 20, "C", 6, 20, 10, 8, 6, 0, "Z"), self.second, 2.4)
