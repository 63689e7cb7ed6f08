from bodies.gloom import *


class Plum(Gloom):
    """A plum that nobody has ever picked, and it shows."""
    open_eye = Monster.open_eye

    def body_parts(self):
        return {"earsBehind": self.leaves, "wingNear": self.paw, "wingFar": self.paw}

    def body(self, pen):
        pen.part(circle(0, 0, 39), self.skin, 7)
        pen.stroke("M 20 -33 C 34 -14 32 14 16 34", darker(self.skin, .35), 3, .7)

    def mouth(self, pen, mood, x=6, y=-12):
        pen.stroke(path("M", x - 10, y + 5, "Q", x - 5, y - 4, x, y + 2, "Q", x + 5, y + 7, x + 10, y), INK, 3.4)

    def leaves(self, pen):
        pen.rope("M -2 6 C 0 -10 -4 -22 6 -34", WOOD, 6)
        pen.part(path("M", 2, -16, "C", 10, -38, 34, -40, 46, -30, "C", 40, -12, 18, -6, 2, -16, "Z"), self.light, 3.4)
