"""The ballots of the Star of the Academy, and its crown."""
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


def draw():
    icon("icon/item/ballot", lambda s: paper(s, "#fff6e3", "#bf9cf0"))
    icon("icon/item/golden_ballot", lambda s: paper(s, "#ffdf87", CORAL))
    icon("popularity/crown", crown, folder="windows")


if __name__ == "__main__":
    draw()
