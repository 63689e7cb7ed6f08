"""The ballots of the Star of the Academy, its crown, and the podium of the first three."""
from things import *


def paper(s, color, mark):
    with s.at(turn=-8, about=(48, 48)):
        s.part(box(16, 8, 64, 80, 6), color, 6, 2.6)
        s.stroke("M 28 66 H 68 M 28 76 H 56", darker(color, .3), 4)
        s.part(star(48, 38, 21, round=3), mark, 4, 2)


def crown(s):
    s.part(path("M 10 78 L 4 26 L 30 46 L 48 14 L 66 46 L 92 26 L 86 78 Q 48 90 10 78 Z"), GOLD, 7, 2.8)
    for x, y in ((4, 24), (48, 12), (92, 24)):
        s.part(circle(x, y, 7), CORAL, 2, 1.4)


def podium(s):
    """Steps of 250 units each: the second place, the first and the third."""
    for x, height, cloth in ((4, 206, SILVER), (512, 184, BRONZE), (258, 232, GOLD)):
        top = 240 - height
        s.part(box(x, top + 8, 250, height - 8, 8), CREAM, 7, 2.4)
        s.part(path("M", x - 2, top + 10, "h 254 v 14 q -10.6 15 -21.2 0",
                    "q -10.6 15 -21.2 0" * 11, "Z"), cloth, 4, 2)
        s.part(box(x - 4, top, 258, 14, 7), lighter(cloth, .35), 3, 2)


def draw():
    steps = Sketch(766, 244, 2.8, 0)
    podium(steps)
    steps.save("popularity/podium", "windows")
    icon("icon/item/ballot", lambda s: paper(s, "#fff6e3", "#bf9cf0"))
    icon("icon/item/golden_ballot", lambda s: paper(s, "#ffdf87", CORAL))
    icon("popularity/crown", crown, folder="windows")


if __name__ == "__main__":
    draw()
