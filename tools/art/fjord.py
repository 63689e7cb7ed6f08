"""The fjord of the giants: the stages of its map, and what the giants take and leave."""
from campaign import heaven
from grounds import cliff
from icons import *
from scenes import *
from things import frozen_horn

FOLDER = "activities/1203/"
ICE, ROCK, NIGHT = "#cfe6f8", "#7f9fc8", ("#16264f", "#3f6a9a", "#a8d0e0", "#eaf6ff")


def pier(s):
    for x in (-44, -14, 16, 46):
        s.rope(path("M", x, 6, "V", -30), WOOD, 6)
    s.part(soft([(-62, -30), (62, -30), (54, -18), (-54, -18)], 3), "#b08a5a", 3, 1.6)
    with s.at(20, -32, .5, -14):
        s.part(path("M -60 -26 H 60 Q 52 0 0 0 Q -52 0 -60 -26 Z"), "#8a5d4c", 4, 2)


def bones(s):
    for x, height in ((-46, 52), (-18, 74), (12, 78), (42, 56)):
        s.rope(path("M", x, 2, "C", x - 16, -height * .5, x - 8, -height, x + 18, -height), "#fff6e3", 8)
    s.rope("M -62 -4 H 62", "#fff6e3", 7)


def stone(s):
    s.part(soft([(-30, 2), (-34, -62), (-8, -86), (26, -74), (34, 2)], 9), ROCK, 5, 2)
    for x, y in ((-16, -56), (6, -60), (-14, -32), (10, -34)):
        s.stroke(path("M", x, y, "v 18 m 0 -16 l 9 6 m -9 3 l 9 -6"), "#6fe0ff", 3)


def ship(s):
    with s.at(0, -2, .48, -7):
        s.part(path("M -150 -36 C -170 -80 -154 -104 -128 -100 C -140 -84 -132 -66 -116 -46 H 110 C 128 -62 132 -78 124 -96 C 152 -96 160 -66 142 -34 C 120 0 -120 0 -150 -36 Z"), "#8a5d4c", 8, 3)
        for x in range(-96, 100, 34):
            s.part(circle(x, -40, 13), (CORAL, GOLD)[x // 34 % 2], 3, 1.6, 2.4)
        s.rope("M 0 -46 V -164", WOOD, 8)
        s.part(path("M -70 -152 Q 0 -140 70 -152 Q 62 -104 66 -70 Q 0 -58 -66 -70 Q -62 -104 -70 -152 Z"), "#f3e6dc", 6, 2.4)


def cave(s):
    s.part(soft([(-62, 2), (-54, -44), (-16, -78), (28, -70), (58, -34), (64, 2)], 12), ROCK, 6, 2)
    s.part(path("M -24 2 Q -26 -40 2 -42 Q 30 -40 28 2 Z"), "#1f2a56", 2, 1)
    s.glow(2, -14, 26, "#7ff0c0", .7)
    for x, y in ((44, -62), (60, -78)):
        s.rope(path("M", x, y, "v -16 l 9 4"), "#fff6e3", 3, 1.2)
        s.part(ellipse(x - 3, y, 5, 4), "#fff6e3", 1, 1, 1.2)


def bridge(s):
    for x in (-60, 60):
        s.part(soft([(x - 16, 6), (x - 12, -44), (x + 12, -44), (x + 16, 6)], 5), ROCK, 4, 1.6)
    s.part(path("M -70 -46 Q 0 -84 70 -46 L 70 -32 Q 0 -66 -70 -32 Z"), "#eaf6ff", 4, 1.8)
    for x in (-34, -8, 18, 40):
        s.part(path("M", x, -54 + abs(x) * .2, "l 5 22 l 5 -22 Z"), "#bfe6ff", 1, 1, 1.2)


def eyelid(s):
    s.part(path("M -70 4 Q -64 -62 0 -70 Q 64 -62 70 4 Z"), ROCK, 7, 2)
    s.part(path("M -44 -16 Q 0 -50 44 -16 Q 0 4 -44 -16 Z"), "#fff3c0", 2, 1.4)
    s.part(circle(0, -18, 11), "#2f4a86", 2, 1.2, 1.4)
    s.part(path("M -48 -18 Q 0 -62 48 -18 Q 0 -40 -48 -18 Z"), darker(ROCK, .12), 2, 1.4)


STAGES = (pier, bones, stone, ship, cave, bridge, eyelid)


def stages():
    for thing in STAGES:
        s = Sketch(200, 200, 2.1, 0)
        s.ink = "#2f3a70"
        with s.at(100, 130):
            island(s, 0, 0, 172, 56, sum(map(ord, thing.__name__)), ICE, lawn=.13)
            thing(s)
        s.save(f"{FOLDER}map/{thing.__name__}", "windows")

    s = Sketch(380, 300, 2, 0)
    frame = box(3, 3, 374, 294, 18)
    s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">')
    with s.at(-250, 0, .42):
        heaven(s, NIGHT, "#ffffff", False)
    s.ink = "#2f3a70"
    for x, width, top in ((70, 190, 84), (320, 210, 70)):
        cliff(s, x, width, top, "#9fbce0")
    s.wash(path("M 0 222 Q 190 200 380 222 V 300 H 0 Z"), "#eaf6ff", "#a0c4dc")
    s.flat(ellipse(190, 271, 76, 13), "#2f3a70", .3)
    s.add("</g>")
    s.stroke(frame, "#7a4a26", 4)
    s.save(f"{FOLDER}map/place", "windows")


def horn(s):
    frozen_horn(s, "#7f93b0")


def rune(s):
    s.part(soft([(22, 86), (14, 36), (34, 10), (68, 12), (84, 42), (74, 86)], 12), "#8fa2c4", 7, 2.6)
    s.stroke("M 42 26 V 72 M 42 30 L 64 44 M 42 48 L 64 62", "#2f3a70", 10)
    s.stroke("M 42 26 V 72 M 42 30 L 64 44 M 42 48 L 64 62", "#7fe8ff", 5)


def light(s):
    s.glow(48, 56, 40, "#7ff0c0", .8)
    s.part(path("M 36 26 V 38 C 10 46 14 88 48 88 C 82 88 86 46 60 38 V 26 Z"), "#2f4a86", 6, 2.6)
    for x, color in ((32, "#7ff0c0"), (44, "#8fd0ff"), (56, "#b99af5")):
        s.stroke(path("M", x, 76, "q -6 -12 2 -26"), color, 7, .95)
    s.part(box(35, 10, 26, 18, 5), "#b08a5a", 3, 2)


def goods():
    for thing in (horn, rune, light):
        s = Sketch(96, 96, 2.6, 1.8)
        thing(s)
        s.save(f"{FOLDER}ragnarok/{thing.__name__}", "windows")


def draw():
    stages()
    goods()


if __name__ == "__main__":
    draw()
