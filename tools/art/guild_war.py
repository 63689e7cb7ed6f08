"""The field of the guild war: three paths between two keeps, their flags, and the sign of a fight."""
import random

from campaign import MEADOW, toadstool
from effects import keys, mote, twinkle
from icons import blade, icon
from scenes import *
from sheet import write_figure, write_sheet

BLUE, RED, ROAD = "#5d84e0", "#e0625f", "#ecd3a2"

# As in windows/guild_war/main.layout, where y counts from below: from the blue keep to the red one.
PATHS = (((190, 150), (235, 300), (310, 465), (590, 475), (915, 485), (1090, 450)),
         ((190, 150), (385, 235), (640, 305), (895, 375), (1090, 450)),
         ((190, 150), (365, 125), (690, 135), (970, 145), (1045, 310), (1090, 450)))
MEETINGS = ((590, 475), (640, 305), (690, 135))


def on_paper(point):
    return point[0], 720 - point[1]


def ground(s):
    rim = [(70, 540), (120, 380), (210, 222), (420, 186), (700, 180), (960, 168), (1170, 186), (1220, 300),
           (1170, 470), (1070, 604), (850, 634), (560, 640), (300, 648), (110, 636)]
    dice = random.Random(2)
    for x, y, wide, deep in ((1100, 500, 90, 150), (150, 600, 90, 120), (990, 590, 110, 130), (310, 620, 120, 120),
                             (820, 610, 120, 130), (480, 620, 110, 130), (650, 610, 120, 150)):
        s.part(soft([(x - wide, y - 30), (x + wide, y - 30), (x + wide * .8, y + deep * .5), (x + 14, y + deep, 16),
                     (x - wide * .7, y + deep * .55)], 14), mix(ROCK, "#c096a4", dice.uniform(0, .3)), 22, 2.5)
    s.part(flow([(x, y + 14) for x, y in rim], tension=.6), darker(MEADOW, .22), 5, 0)
    s.part(flow(rim, tension=.6), MEADOW, 0, 2.5, 0, False)
    for x, y, rx in ((470, 350, 130), (820, 480, 140), (760, 310, 90), (520, 520, 90)):
        s.flat(ellipse(x, y, rx, rx * .34), darker(MEADOW, .12), .55)
    for _ in range(70):
        s.stroke(path("M", dice.uniform(230, 1080), dice.uniform(215, 610), "l 3 5 l 3 -6"), darker(MEADOW, .3), 1.5, .5)


def river(s):
    course = flow([(560, 186), (590, 245), (596, 330), (640, 415), (684, 500), (690, 585), (712, 640)], False, .9)
    for color, width in ((darker(MEADOW, .35), 40), ("#7fc0e8", 32), ("#b8e2f7", 12)):
        s.stroke(course, color, width)
    s.wash(box(696, 640, 32, 80), "#9fd2f0", WHITE, .9, 0)


def roads(s):
    lines = [path("M", *on_paper(points[0]), *(v for point in points[1:] for v in ("L", *on_paper(point))))
             for points in PATHS]
    for color, width in ((darker(ROAD, .45), 42), (ROAD, 36), (lighter(ROAD, .35), 16)):
        for line in lines:
            s.stroke(line, color, width)
    for (x, y), slope in zip(map(on_paper, MEETINGS), (-2, -15, -2)):
        with s.at(x, y, turn=slope):
            s.part(box(-42, -22, 84, 44, 4), lighter(WOOD, .25), 3, 1.5)
            for plank in range(-28, 29, 14):
                s.stroke(path("M", plank, -20, "V", 20), darker(WOOD, .3), 1.4, .6)
            for side in (-23, 23):
                s.rope(path("M -44", side, "H 44"), WOOD, 6)


def keep(s, x, y, color):
    with s.at(x, y):
        s.part(ellipse(0, 22, 92, 48), "#d9cbd6", 4, 2)
        for side in (-58, 58):
            tower(s, side, 6, 38, 62, 44, color, ((.4,),), side)
        wall(s, 0, 6, 84, 46)
        tower(s, 0, -30, 50, 56, 56, color, ((.35,),))


def woods(s):
    for i, (x, y) in enumerate(((420, 330), (470, 318), (380, 372), (510, 356), (440, 384), (720, 318), (775, 312),
                                (860, 460), (905, 446), (790, 486), (935, 490), (850, 520), (500, 540), (565, 522),
                                (250, 250), (160, 370), (1140, 440), (1110, 520), (420, 212), (800, 204))):
        fir(s, x, y, .85) if i % 3 == 1 else tree(s, x, y, .8, ("#5f9a78", "#6fae6a")[i % 2], i)
    for x, y in ((340, 412), (750, 520), (540, 400), (830, 316), (960, 420)):
        toadstool(s, x, y, .6)


def field():
    s = Sketch(1280, 720, 2, 0)
    s.ink = "#3a2c63"
    for layer in (ground, river, roads, woods):
        layer(s)
    keep(s, 190, 540, BLUE)
    keep(s, 1090, 250, RED)
    s.save("guild_war/field", "windows")


def figure(name, parts, bones, animation):
    name = "skeletons/ui_effect/" + name
    write_sheet(name, parts, 2, 0)
    slots = [{"name": bone["name"], "bone": bone["name"], "picture": bone.pop("picture")} for bone in bones]
    write_figure(name, {"bones": bones, "slots": slots, "animations": {"texiao": {"cycle": True, **animation}}})


def cloth_of(color):
    """It trails to the left of its pole."""
    def paint(s):
        s.part(path("M 0 -24 Q -18 -32 -34 -24 T -66 -24 L -54 -2 L -66 22 Q -50 28 -34 22 T 0 22 Z"), color, 4, 2)
        s.part(star(-27, -1, 12), GOLD, 1.5, 1, 1.4)
    return paint


def pole(s):
    s.flat(ellipse(0, 1, 16, 6), INK, .3)
    s.rope(path("M 0 0 V -88"), WOOD, 7)
    s.part(circle(0, -92, 6), GOLD, 1.5, 1)


def flag(name, color):
    waving = {"scale": keys((0, 1, 1), (.7, .88, 1.04)), "turn": keys((0, -3), (.8, 3))}
    figure("qizhi/" + name, {"cloth": cloth_of(color), "pole": pole},
           [{"name": "cloth", "picture": "cloth", "at": [0, 60]}, {"name": "pole", "picture": "pole"}],
           {"length": 1.5, "bones": {"cloth": waving}})


def fight_sign():
    def sword(s):
        blade(s, -48, -80)

    bones, moves = [], {}
    for name, side in (("left", -1), ("right", 1)):
        bones.append({"name": name, "picture": "sword", "at": [26 * side, -20]})
        moves[name] = {"turn": keys((0, -10 * side), (.25, -42 * side, "in"), (.45, -36 * side))}
    bones.append({"name": "spark", "picture": "spark", "at": [0, 16]})
    moves["spark"] = {"scale": keys((0, 0), (.22, 0), (.32, 1.6), (.6, 0))}
    figure("qizhi/battle", {"sword": sword, "spark": twinkle}, bones, {"length": .9, "bones": moves})


def air():
    dice = random.Random(8)
    bones = [{"name": f"mote{i}", "picture": "mote", "at": [dice.randint(-480, 480), dice.randint(-220, 160)]}
             for i in range(12)]
    moves = {bone["name"]: {"move": keys((0, 0, 0), (dice.uniform(2, 4), dice.randint(-24, 24), 28))} for bone in bones}
    figure("guild_battle/guild_battle1", {"mote": mote}, bones, {"length": 6, "bones": moves})
    bones = [{"name": f"cloud{i}", "picture": "cloud", "at": at, "scale": [1.5, 1.2]}
             for i, at in enumerate(([-560, -310], [-250, -335], [290, -330], [570, -250]))]
    moves = {bone["name"]: {"move": keys((0, -12, 0), (4 + i, 12, 3))} for i, bone in enumerate(bones)}
    figure("guild_battle/guild_battle2", {"cloud": lambda s: cloud(s, 0, 34, 236, "#fff0e6", .85, 4)}, bones,
           {"length": 12, "bones": moves})


def crossed_flags(s):
    for color, flip in ((BLUE, False), (RED, True)):
        with s.at(36 if flip else 60, 94, 1, 20 if flip else -20, flip=flip):
            with s.at(0, -66, .56):
                cloth_of(color)(s)
            s.rope(path("M 0 -2 V -84"), WOOD, 7)


def draw():
    field()
    flag("qizi2_1", RED)
    flag("qizi2_2", BLUE)
    fight_sign()
    air()
    icon("icon/function/guild_war", crossed_flags)


if __name__ == "__main__":
    draw()
