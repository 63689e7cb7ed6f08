"""The garden: its lawn, its lands and what grows on them, its tools, and their effects."""
import random

from effects import keys, twinkle
from icons import icon
from scenes import tree, tuft
from worn import flower_shape
from sheet import *

FLOWERS = {"daisy": ("#fff6e3", 9), "marigold": ("#ffa94d", 7), "bluebell": ("#8fb8f0", 5), "moonrose": ("#e79af0", 6)}
WATER = "#7fd0f5"


def lawn():
    scene = Sketch(1600, 900, 2.1, 0)
    scene.wash(box(0, 0, 1600, 900), "#a6d48c", "#6fb078")
    for i in range(60):
        tuft(scene, i * 271 % 1600, 60 + i * 173 % 840, .8, "#5f9a68")
    # A path leads to the plot and round it; the lands lie on it.
    scene.wash("M 1180 900 C 1150 860 1130 820 1090 770 L 1180 730 C 1220 790 1260 850 1290 900 Z", "#e3cb98", "#d9bd88")
    plot = [(46, 442), (733, 92), (1556, 532), (866, 882)]
    scene.part(soft(plot, 26), "#dcc190", 7, 2)
    scene.flat(soft([(84, 443), (733, 113), (1517, 532), (866, 861)], 18), "#c9b183")
    for start, end in ((plot[0], plot[1]), (plot[1], plot[2])):
        count = 12
        at = lambda i: (start[0] + (end[0] - start[0]) * i / count, start[1] + (end[1] - start[1]) * i / count - 8)
        for rail in (14, 30):
            scene.rope(path("M", at(0)[0], at(0)[1] - rail, "L", at(count)[0], at(count)[1] - rail), "#fff6e6", 6)
        for i in range(count + 1):
            x, y = at(i)
            scene.part(soft([(x - 7, y + 4), (x - 7, y - 36), (x, y - 45), (x + 7, y - 36), (x + 7, y + 4)], 2), "#fffaf0", 3, 1.4)
    dice = random.Random(4)
    scene.part(flow([(86, 640), (190, 596), (314, 620), (352, 676), (270, 724), (128, 716)]), "#c3b8a0", 5, 2)
    scene.wash(flow([(102, 644), (194, 608), (306, 630), (334, 674), (264, 712), (138, 704)]), "#bfeaf5", "#6fb8dc")
    for x, y, rx in ((190, 650, 22), (262, 684, 17), (158, 682, 14)):
        scene.part(ellipse(x, y, rx, rx * .45), "#6fb078", 2, 1.2)
    for x, y in ((194, 642), (266, 678)):
        flower_shape(scene, x, y, 7, "#ffc0d8")
    for _ in range(34):
        x, y = dice.choice(((dice.uniform(30, 420), dice.uniform(570, 780)), (dice.uniform(1240, 1580), dice.uniform(700, 860)), (dice.uniform(1150, 1560), dice.uniform(60, 330))))
        flower_shape(scene, x, y, dice.uniform(4, 7), dice.choice(("#fff6ec", "#ffd0dc", "#ffe39a", "#d9c6f7")))
    for i, (x, y) in enumerate(((150, 300), (300, 250), (230, 370), (1180, 260), (1330, 300), (1450, 370), (1400, 240))):
        tree(scene, x, y, 1.7 + i % 3 * .2, ("#5f9a78", "#74a86f")[i % 2], i)
    scene.save("garden/main/lawn", "windows")


def lands():
    corners = [(9, 64), (128, 5), (242, 65), (123, 124)]
    for name, color in (("land1", "#9a6644"), ("land2", "#86b97a")):
        scene = Sketch(251, 129, 2, 0)
        scene.part(soft(corners, 10), color, 5, 2)
        for i in range(1, 5):
            x, y = 9 + 114 * i / 5, 64 + 60 * i / 5
            if name == "land1":
                scene.stroke(path("M", x + 16, y - 8, "l 88 -44"), darker(color, .3), 4, .7)
            else:
                tuft(scene, 50 + i * 31, 58 + i % 2 * 24, .55, "#5f9a68")
        scene.save("garden/main/" + name, "windows")


def sprout(scene, color, droop):
    scene.rope(path("M 0 0 Q 0 -16", droop / 8, -26), color, 3.5, 1.5)
    for flip in (False, True):
        with scene.at(droop / 8, -24, flip=flip), scene.at(turn=droop):
            scene.part("M 0 0 Q 4 -20 24 -16 Q 20 2 0 0 Z", color, 2, 1, 1.6)


def blossom(scene, color, petals, size=1.0):
    with scene.at(size=size):
        for i in range(petals):
            with scene.at(turn=i * 360 / petals):
                scene.part(ellipse(0, -12, 44 / petals, 9), color, 1.5, .8, 1.3)
        scene.part(circle(0, 0, 6), GOLD, 1.5, .8, 1.3)


def plants():
    places = ((70, 84), (34, 100), (106, 100), (70, 116))
    for state, (color, droop) in enumerate((("#7fd06a", 0), ("#c9b45a", 55)), 1):
        scene = Sketch(140, 120, 2, 0)
        for x, y in places:
            with scene.at(x, y, .85):
                sprout(scene, color, droop)
        if droop:
            scene.part(circle(112, 42, 17), CREAM, 2, 1)
            scene.part(drop(112, 45, 8), WATER, 2, 1, 1.4)
        scene.save(f"garden/main/flower_state{state}", "windows")
    for name, (color, petals) in FLOWERS.items():
        scene = Sketch(140, 120, 2, 0)
        for x, y in places:
            with scene.at(x, y):
                scene.rope("M 0 0 V -46", LEAF, 3.5, 1.5)
                scene.part("M 0 -10 Q 4 -28 20 -24 Q 16 -8 0 -10 Z", LEAF, 2, 1, 1.5)
                with scene.at(0, -48):
                    blossom(scene, color, petals, .9)
        scene.save("garden/flower/" + name, "windows")

        def head(s):
            with s.at(48, 48):
                blossom(s, color, petals, 1.9)

        def packet(s):
            s.part(soft([(16, 8), (80, 8), (84, 90), (12, 90)], 5), PARCHMENT, 5, 2.4)
            s.part(box(14, 6, 68, 14, 4), LEAF, 2, 1.4)
            with s.at(48, 56):
                blossom(s, color, petals, 1.25)
        icon("garden/flower/icon_" + name, head, folder="windows")
        icon("garden/flower/seed_" + name, packet, folder="windows")


def can(s, color="#8fb8d8"):
    s.rope("M 24 42 C 0 36 0 76 24 70", color, 6, 2.4)
    s.rope("M 60 68 L 84 36", color, 9, 2.4)
    s.part(soft([(22, 30), (62, 30), (66, 84), (18, 84)], 7), color, 6, 2.6)
    s.part(ellipse(85, 33, 10, 7), GOLD, 2, 1.2)
    s.flat(drop(42, 60, 10), "#eaf8ff")


def sack(s):
    s.part("M 32 12 H 64 L 58 28 C 92 44 90 90 48 90 C 6 90 4 44 38 28 Z", "#d9b07c", 6, 2.6)
    s.rope("M 36 29 H 60", CORAL, 5, 2)
    with s.at(48, 78, .95):
        sprout(s, "#7fd06a", 0)


def spade(s):
    with s.at(turn=35, about=(48, 48)):
        s.rope("M 48 4 V 54 M 36 4 H 60", WOOD, 8, 2.4)
        s.part("M 30 50 H 66 V 72 Q 62 90 48 98 Q 34 90 30 72 Z", STEEL, 5, 2.4)


def hand(s):
    for x, top in ((30, 20), (44, 10), (58, 12), (71, 24)):
        s.rope(path("M", x, top, "V 56"), "#ffd9b8", 12, 2.4)
    s.rope("M 30 70 L 12 50", "#ffd9b8", 12, 2.4)
    s.part(box(23, 46, 55, 42, 16), "#ffd9b8", 4, 2, 0)


def effect(name, parts, pieces, length):
    """pieces: (picture, its place, the keys of its bone, the keys of its alpha)."""
    name = "skeletons/ui_effect/" + name
    write_sheet(name, parts, 2, 0, 280)
    named = {f"piece{i}": piece for i, piece in enumerate(pieces)}
    write_figure(name, {
        "bones": [{"name": bone, "at": list(piece[1])} for bone, piece in named.items()],
        "slots": [{"name": bone, "bone": bone, "picture": piece[0]} for bone, piece in named.items()],
        "animations": {"texiao": {"length": length, "bones": {bone: piece[2] for bone, piece in named.items()},
                                  "slots": {bone: {"alpha": keys(*piece[3])} for bone, piece in named.items()}}}})


def pouring(name, tool, grain, side):
    """A tool tips over the land, which lies below and to the `side` (1 or -1) of it."""
    def centred(pen):
        with pen.at(flip=side < 0), pen.at(-40, -40, .85):
            tool(pen)
    pieces = [("tool", (20 * side, 0), {"turn": keys((0, 0), (.25, -35 * side), (.9, -35 * side), (1.1, 0))},
               ((0, 1), (.95, 1), (1.1, 0)))]
    for i in range(7):
        start = .2 + i * .08
        pieces.append(("grain", (58 * side, -14),
                       {"move": keys((0, 0, 0), (start, 0, 0), (start + .35, side * (8 + i * 29 % 60), -96, "in"))},
                       ((0, 0), (start, 0), (start + .05, 1), (start + .3, 1), (start + .36, 0))))
    effect("garden/" + name, {"tool": centred, "grain": grain}, pieces, 1.1)


def effects():
    pouring("activity_garden3", can, lambda pen: pen.part(drop(0, 0, 6), WATER, 1.5, 1, 1.2), 1)
    pouring("activity_garden1", sack, lambda pen: pen.part(circle(0, 0, 4.5), "#e2f7a0", 1, .8, 1.2), -1)
    for name, shape in (("garden/activity_garden2", soft([(-116, 12), (5, -48), (122, 12), (1, 72)], 10)),
                        ("event_centre_select/event_centre_select_eff", box(-54, -54, 108, 108, 16))):
        effect(name, {"frame": lambda pen: pen.stroke(shape, "#ffd34d", 6)},
               [("frame", (0, 0), {"scale": keys((0, 1), (.5, 1.04), (1, 1))}, ((0, .7), (.5, 1), (1, .7)))], 1)
    effect("garden/activity_garden4", {"twinkle": twinkle},
           [("twinkle", place, {"scale": keys((0, .2), (at, .2), (at + .3, .8), (at + .7, .2))},
             ((0, 0), (at, 0), (at + .3, 1), (at + .7, 0)))
            for place, at in (((-52, 110), .05), ((44, 124), .5), ((-6, 146), .95), ((20, 84), 1.25))], 2)


def golden_seed(s):
    """It sprouts, or it would be a drop of nectar."""
    s.rope(path("M 48 60 C 50 50 46 44 48 34"), "#79c25f", 6)
    s.part(path("M 48 36 C 44 14 26 6 8 10 C 12 30 30 40 48 36 Z M 48 36 C 52 14 70 6 88 10 C 84 30 66 40 48 36 Z"), "#79c25f", 4, 2)
    s.part(path("M 6 74 C 16 50 66 46 90 70 C 72 96 22 98 6 74 Z"), GOLD, 6, 3)
    s.stroke(path("M 24 74 Q 48 64 72 72"), darker(GOLD, .4), 3.4, .8)


def draw():
    lawn()
    lands()
    plants()
    for name, paint in (("can", can), ("sack", sack), ("spade", spade), ("hand", hand), ("sprinkler", lambda s: can(s, GOLD))):
        icon("garden/main/" + name, paint, folder="windows")
    icon("icon/eco/gold_seed", golden_seed, 56)
    effects()


if __name__ == "__main__":
    draw()
