"""What lies in the shadow below the stars, and what lifts it."""
from things import *

FOLDER = "star_treasure/"


def tile(name, paint):
    s = Sketch(100, 100, 2.4, 0)
    paint(s)
    s.save(FOLDER + name, "windows")


def shadow(s):
    s.part(box(2, 2, 96, 96, 16), "#3d3570", 6, 2.4)
    s.flat(path("M 14 66 C 26 50 40 58 50 48 C 62 36 78 44 88 30 V 80 Q 88 88 80 88 H 22 Q 14 88 14 80 Z"), "#2b2458", .8)
    for x, y, size in ((26, 28, 7), (64, 22, 4), (80, 60, 5), (44, 72, 4)):
        s.flat(sparkle(x, y, size), "#c9b8ff", .8)


def floor(s):
    s.part(box(2, 2, 96, 96, 16), "#6d62b0", 5, 2.4)
    s.flat(box(12, 12, 76, 76, 12), "#8f86cc", .5)


def hole(s):
    s.part(box(2, 2, 96, 96, 16), "#6d62b0", 5, 2.4)
    s.part(ellipse(50, 54, 38, 32), "#221c48", 4, 2.4)
    s.stroke("M 50 54 C 62 44 74 58 60 68 C 42 78 24 62 32 46 C 42 28 74 30 80 50", "#8f7fe8", 5, .8)
    s.flat(sparkle(50, 54, 9), "#fff0b8")


def dust(s):
    for x, y, size, color in ((48, 50, 20, "#d9cfff"), (24, 30, 9, "#fff0b8"), (74, 34, 8, "#fff0b8"), (68, 72, 10, "#d9cfff"), (28, 70, 7, "#fff0b8")):
        s.flat(sparkle(x, y, size), color, .9)


def star_lamp(s):
    s.rope("M 34 16 C 38 0 58 0 62 16", GOLD, 5)
    s.part(path("M 26 18 H 70 L 64 28 H 32 Z"), GOLD, 3, 1.8)
    s.part(box(26, 28, 44, 46, 10), "#4a3f78", 5, 2.4)
    s.glow(48, 52, 26, "#ffe9a0", .9)
    s.part(star(48, 52, 17, round=3), "#ffd95a", 3, 1.8)
    s.part(box(22, 74, 52, 12, 5), GOLD, 3, 1.8)


def shadow_spade(s):
    with s.at(turn=38, about=(48, 48)):
        s.part(box(44, 10, 9, 44, 4), WOOD, 3, 1.6)
        s.part(box(34, 2, 29, 11, 5), WOOD, 3, 1.6)
        s.part(path("M 30 52 H 67 V 74 C 67 88 56 96 48 98 C 40 96 30 88 30 74 Z"), "#9a8fe0", 6, 2.6)
        s.stroke("M 48 58 V 82", "#e0d8ff", 4)


def draw():
    for paint in (shadow, floor, hole):
        tile(paint.__name__, paint)
    icon(FOLDER + "dust", dust, folder="windows")
    icon("icon/item/star_lamp", star_lamp)
    icon("icon/item/shadow_spade", shadow_spade)


if __name__ == "__main__":
    draw()
