"""Leaf cakes on the hour: the steamer that they come out of, and the five kinds."""
from icons import *

FOLDER = "zongzi/"
STRAW, LEAFY = "#e2b872", "#7fb05a"
# What is in them: sweet beans, chestnuts, salted egg, dates, honey
KINDS = (("#a8434e", "#8fbf62"), ("#9a6238", "#a3b85a"), ("#f5a52e", "#6fae6a"), ("#7a2f3a", "#86b870"), ("#ffce4a", "#b5c95a"))


def cake(s, filling, leaf):
    """Half unwrapped, so that one sees what it is."""
    s.part(soft([(48, 4), (88, 80), (8, 80)], 13), "#fff3dc", 7, 2.8)
    for x, y in ((48, 28), (38, 42), (57, 44), (47, 54)):
        s.part(ellipse(x, y, 7, 6), filling, 2, 1.3, 2)
    s.part("M 4 74 Q 22 44 40 60 L 50 84 Q 26 94 8 86 Z", leaf, 5, 2.6)
    s.part("M 92 74 Q 74 44 56 60 L 40 84 Q 70 96 88 86 Z", lighter(leaf, .12), 5, 2.6)
    s.stroke("M 12 78 Q 26 64 40 70 M 84 78 Q 70 62 56 72", darker(leaf, .35), 2.6, .7)
    s.rope("M 6 82 Q 48 96 90 82", CORAL, 5, 2.2)


def tray(s):
    s.part("M 8 54 H 112 L 108 94 Q 60 108 12 94 Z", STRAW, 8, 2.8)
    for y in (66, 80):
        s.stroke(path("M 10", y, "Q 60", y + 12, "110", y), darker(STRAW, .3), 3, .7)
    for x in (28, 60, 92):
        s.part(box(x - 4, 56, 8, 44, 3), darker(STRAW, .18), 2, 1.2, 2, False)


def inside(s):
    s.part(ellipse(60, 54, 53, 17), darker(STRAW, .12), 4, 2.4)
    s.flat(ellipse(60, 55, 44, 12), "#6b4a2e", .75)


def steaming(s):
    s.glow(60, 30, 52, "#fff6dc", .9, behind=True)
    inside(s)
    line, outline, s.line, s.outline = s.line, s.outline, 1.4, 0
    for x, y, size in ((12, 8, .5), (60, 8, .5), (34, 10, .56)):
        with s.at(x, y, size):
            cake(s, *KINDS[0])
    s.line, s.outline = line, outline
    tray(s)
    for x, y in ((30, 4), (60, 0), (88, 4)):
        s.stroke(path("M", x, y, "q -9 -9 0 -18 q 8 -8 0 -16"), WHITE, 5.5, .95)


def empty(s):
    inside(s)
    s.part("M 30 54 Q 50 42 74 52 Q 56 64 30 54 Z", LEAFY, 3, 1.6, 2.2, False)
    tray(s)


def closed(s):
    tray(s)
    s.part("M 4 56 C 8 22 112 22 116 56 Q 60 74 4 56 Z", lighter(STRAW, .18), 7, 2.8)
    for x in (30, 60, 90):
        s.stroke(path("M", x, 62, "Q", 60 + (x - 60) * .8, 44, 60 + (x - 60) * .4, 32), darker(STRAW, .2), 3, .6)
    s.part(box(48, 20, 24, 14, 6), WOOD, 3, 1.8)


def draw():
    for number, look in enumerate(KINDS, 1):
        icon(f"{FOLDER}kind_{number}", lambda s: cake(s, *look), 240, "windows")
    for name, paint in (("steaming", steaming), ("empty", empty), ("closed", closed)):
        s = Sketch(124, 132, 2.8, 2.4, origin=(-2, -26))
        paint(s)
        s.save(FOLDER + name, "windows", zoom=1.25)


if __name__ == "__main__":
    draw()
