from bodies.monster import *


class Midges(Monster):
    """A loose cloud of a dozen dots, one of them larger."""
    worn_at = {"hat": {"at": [2, 17], "scale": [0.7, 0.7]}, "neck": {"at": [0, -13], "scale": [0.6, 0.6]}}
    face_at = (-11, 19, .74)
    face_middle = 0, 50, 1.05

    def body_parts(self):
        return {"tail": self.flock(((-14, -22, 6), (-26, 2, 4.5), (-8, 20, 5))), "wingNear": self.flock(((-12, -16, 4), (-8, 14, 7))),
                "wingFar": self.flock(((10, -20, 7), (22, 2, 4.5), (8, 22, 5.5))), "earsBehind": self.flock(((-16, -12, 4.5), (12, -16, 6), (-2, -26, 4)))}

    def wings(self, pen, size):
        for lean in (-38, 30):
            with pen.at(0, -size * .6, turn=lean):
                pen.flat(ellipse(0, -size * 1.1, size * .5, size * 1.15), INK, .5)
                pen.flat(ellipse(0, -size * 1.1, size * .36, size), mix(self.light, WHITE, .7), .9)

    def flock(self, places):
        def draw(pen):
            for x, y, size in places:
                with pen.at(x, y):
                    pen.glow(0, 0, size * 2.6, self.second, .55)
                    self.wings(pen, size)
                    pen.part(circle(0, 0, size), self.main, size * .3, 1)
                    pen.flat(circle(size * .25, -size * .2, size * .34), self.second)
        return draw

    def body(self, pen):
        self.wings(pen, 23)
        pen.part(circle(0, 0, 25), self.main, 5)
        pen.glow(3, 10, 18, self.second, .6)

    def open_eye(self, pen, x, y, width, mood):
        pen.flat(ellipse(x, y, width + 1, 9), "#fffbe8")
        pen.flat(ellipse(x + 2, y + (2 if mood == "calm" else 0), 3.6, 5), INK)

    def mouth(self, pen, mood, x=16, y=-13):
        pen.stroke(path("M", x - 5, y, "Q", x, y + (5 if mood != "hurt" else -5), x + 5, y), mix(self.second, WHITE, .4), 2.6)
