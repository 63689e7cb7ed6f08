"""Under the great fir: the tree in the snow, what hangs on it, and its lights."""
import random

from effects import drifting, halo, keys, twinkle
from grounds import stars
from scenes import *
from sheet import write_figure, write_sheet
from things import *

FOLDER = "christmas/"
EFFECTS = "skeletons/ui_effect/effect_christmas/"
TREE, FOOT = 420, 648  # where it stands in its window
LAMPS = GOLD, RED, "#8fd0ff", "#ffd0e0"


# What the player collects

def bauble(s):
    s.rope("M 42 16 C 40 4 56 4 54 16", GOLD, 4, 2)
    s.part(box(38, 14, 20, 12, 3), GOLD, 2, 1.4)
    s.part(circle(48, 58, 34), CORAL, 8, 2.8)
    s.flat(path("M 15 52 Q 48 66 81 52 L 82 62 Q 48 78 14 62 Z"), CREAM, .95)
    for x in (28, 48, 68):
        s.flat(star(x, 64 + (x == 48) * 4, 6), GOLD)
    s.gleam(34, 40, 9)


def poinsettia(s):
    for ring, (size, color) in enumerate(((1, "#5f9a58"), (.92, RED), (.58, lighter(RED, .18)))):
        for i in range(6):
            with s.at(48, 48, size, i * 60 + ring * 30):
                s.part("M 0 -4 C 16 -14 15 -34 0 -46 C -15 -34 -16 -14 0 -4 Z", color, 4, 2)
    for x, y in ((43, 45), (53, 45), (48, 53)):
        s.part(circle(x, y, 5), GOLD, 1.6, 1)


def present(s):
    s.part(box(14, 40, 68, 48, 6), "#4f9a6a", 6, 2.6)
    s.part(box(8, 28, 80, 18, 5), lighter("#4f9a6a", .15), 4, 2.2)
    s.part(box(41, 28, 14, 60, 2), GOLD, 2, 1.4)
    for flip in (False, True):
        with s.at(48, 0, flip=flip):
            s.part("M 0 28 C 6 4 34 2 32 16 C 30 28 14 28 0 28 Z", GOLD, 3, 1.8)
    s.part(circle(48, 26, 6), GOLD, 2, 1.2)


def stocking(s):
    s.part("M 32 26 H 66 L 66 54 C 66 62 86 64 86 78 C 86 90 74 92 60 92 C 36 92 30 78 32 60 Z", RED, 7, 2.8)
    s.part("M 60 92 C 74 92 86 90 86 78 C 86 72 82 68 78 65 Q 66 74 66 92 Z", CREAM, 3, 1.6, outlined=False)
    s.part(box(25, 8, 48, 22, 9), WHITE, 5, 2.4)
    s.part(heart(46, 50, 9), CREAM, 1.5, 1, outlined=False)


def hat(s):
    s.part("M 16 68 C 18 34 34 10 60 8 C 76 8 86 20 88 38 C 76 30 74 34 78 68 Z", RED, 7, 2.8)
    s.stroke("M 62 18 Q 76 22 80 34", darker(RED, .35), 3, .6)
    s.part(box(8, 64, 80, 22, 11), WHITE, 5, 2.4)
    s.part(circle(88, 42, 11), WHITE, 3, 1.8)


ITEMS = {"ball": bauble, "flower": poinsettia, "box": present, "sock": stocking, "hat": hat}


# The square with its tree

def bough(s, y, wide, tall, seed):
    """One storey of the tree, with snow on its edge."""
    dice = random.Random(seed)
    edge = [(wide - i * wide * 2 / 8, (0, 20)[i % 2] + dice.uniform(-4, 4)) for i in range(9)]
    s.part(soft([(0, -tall, 14), *[(x, at, 12) for x, at in edge]], 12), mix("#2f6b5a", "#5fa878", .25 + y / 1600), 12, 2.6)
    for x, at in edge[1::2]:
        s.flat(ellipse(x * .92, at - 9, wide / 12, 6), WHITE, .85)


def great_fir(s):
    s.flat(ellipse(0, 4, 250, 26), INK, .25)
    s.part(box(-24, -66, 48, 70, 6), WOOD, 6, 2.6)
    for i, (y, wide, tall) in enumerate(((-50, 236, 190), (-166, 190, 176), (-274, 144, 160), (-370, 96, 140))):
        with s.at(0, y):
            bough(s, -y, wide, tall, i)
    for y, wide, sag in ((-104, 176, 34), (-214, 138, 28), (-314, 98, 22), (-400, 54, 14)):
        s.stroke(path("M", -wide, y, "Q 0", y + 2 * sag, wide, y - 8), "#2a4a48", 3, .7)


def lamps():
    """Where its lamps hang, from the tree's foot."""
    for y, wide, sag in ((-104, 176, 34), (-214, 138, 28), (-314, 98, 22), (-400, 54, 14)):
        count = wide // 20
        for i in range(1, count):
            t = i / count
            yield (-wide + 2 * wide * t, (1 - t) ** 2 * y + 2 * t * (1 - t) * (y + 2 * sag) + t * t * (y - 8) + 6)


def square():
    s = Sketch(1280, 720, 2.4, 0)
    s.wash(box(0, 0, 1280, 560), "#1e2560", "#8a8fd8")
    dice = random.Random(12)
    for _ in range(110):
        s.flat(circle(dice.uniform(0, 1280), dice.uniform(60, 420), dice.choice((1, 1.5, 2.2))), "#fff3d6", dice.uniform(.3, .9))
    moon(s, 1130, 160, 50)
    forest(s, 470, 90, "#4a5aa0", 3)
    s.wash(path("M 0 500 Q 320 452 640 486 T 1280 470 V 720 H 0 Z"), "#dfeafc", "#9fb4e4")
    for x, tall, color, seed in ((40, 120, "#a8424a", 1), (150, 150, "#7f6fd0", 2), (690, 140, "#5a8fa8", 3), (810, 116, "#a8424a", 4), (1180, 150, "#7f6fd0", 6)):
        gable(s, x, 506, 104, tall, 64, color, seed)
        s.flat(soft([(x - 58, 506 - tall), (x, 506 - tall - 66), (x + 58, 506 - tall), (x, 506 - tall - 44)], 4), WHITE, .9)
        for at in (-24, 24):
            window(s, x + at, 506 - tall * .4, 22, 36)
    s.wash(path("M 0 560 Q 420 500 800 548 T 1280 540 V 720 H 0 Z"), "#f4f8ff", "#b8c8ee")
    lights(s, (-10, 300), (250, 360), 40, 6, 1.2)
    lights(s, (600, 350), (1290, 260), 60, 14, 1.2)
    lamp_post(s, 96, 612, 1.2)
    bare_snowman(s, 724, 660)
    s.glow(TREE, 420, 330, "#ffe9a8", .5)
    with s.at(TREE, FOOT):
        great_fir(s)
    for x, y, size, name, color in ((TREE - 160, 690, .9, "gift box", CORAL), (TREE + 130, 694, .8, "gift box", "#8fb8f0"), (TREE + 208, 676, .62, "gift box", GOLD)):
        stands(s, x, y, size, name, color)
    for _ in range(70):
        s.flat(circle(dice.uniform(0, 1280), dice.uniform(70, 700), dice.choice((1.6, 2.4, 3.4))), WHITE, .8)
    s.save(FOLDER + "square", "windows")


def bare_snowman(s, x, foot):
    """The hat that one finds is put on its head."""
    s.flat(ellipse(x, foot, 76, 14), INK, .2)
    for y, size in ((-48, 58), (-128, 40)):
        s.part(circle(x, foot + y, size), WHITE, 11, 2.6)
    s.part(path("M", x - 36, foot - 104, "q 36 22 72 0 l 4 16 q -40 24 -80 0 Z"), RED, 4, 1.8)
    for at in (-13, 13):
        s.flat(circle(x + at, foot - 136, 4.5), INK)
    s.part(soft([(x, foot - 128), (x + 36, foot - 118), (x, foot - 116)], 2), "#f39a3d", 2, 1.2)
    for at in (-64, -40):
        s.flat(circle(x, foot + at, 5), INK)
    for flip in (False, True):
        with s.at(x, foot - 70, flip=flip):
            s.rope("M 50 0 Q 74 -14 92 -36 M 76 -18 L 94 -14", "#8a5d4c", 6, 2)


def stands(s, x, foot, size, name, color):
    s.flat(ellipse(x, foot, 44 * size, 8 * size), INK, .2)
    with s.at(x - 48 * size, foot - 92 * size, size):
        THINGS[name](s, color)


def top_star():
    s = Sketch(150, 150, 2.6, 2.6)
    s.part(star(75, 75, 66, 30, round=9), "#ffd84a", 9, 2.8)
    s.gleam(58, 56, 12)
    s.save(FOLDER + "star", "windows")


# All lamps dark, until each of the four gifts hangs on the tree

def dark_lamps():
    s = Sketch(500, 460, 2, 0)
    with s.at(250, 452):
        for i, (x, y) in enumerate(lamps()):
            s.part(circle(x, y, 7), mix(LAMPS[i % 4], "#3a4a78", .65), 2, 1)
    s.save(FOLDER + "dark_lamps", "windows")


def lit_lamps():
    where = EFFECTS + "effect_christmas"

    def lamp(color):
        def paint(s):
            s.glow(0, 0, 34, lighter(color, .3), 1)
            s.part(circle(0, 0, 9), color, 2, 1)
            s.flat(circle(-1, -1, 5), "#fffbe0", .9)
        return paint
    write_sheet(where, {f"lamp{i}": lamp(color) for i, color in enumerate(LAMPS)}, 1.6)
    bones, slots, shown = [], [], {}
    for i, (x, y) in enumerate(lamps()):
        name = f"at{i}"
        bones.append({"name": name, "at": [round(250 + x), round(8 - y)]})
        slots.append({"name": name, "bone": name, "picture": f"lamp{i % 4}"})
        shown[name] = {"alpha": keys((0, 1 if i % 2 else .6), (.9, .6 if i % 2 else 1), (1.8, 1 if i % 2 else .6))}
    write_figure(where, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 1.8, "cycle": True, "slots": shown}}})


def shining_star():
    where = EFFECTS + "effect_christmas2"

    def beams(s):
        s.glow(0, 0, 130, "#ffe28a", .9)
        for i in range(12):
            with s.at(turn=i * 30):
                s.flat("M -8 0 L 0 -140 L 8 0 Z", "#fff0b8", .6)
    write_sheet(where, {"beams": beams, "spark": twinkle}, 1.6, 0, 600)
    dice = random.Random(9)
    bones, slots = [{"name": "beams"}], [{"name": "beams", "bone": "beams", "picture": "beams", "blend": "add"}]
    moving, shown = {"beams": {"turn": keys((0, 0), (6, 60, "linear")), "scale": keys((0, .9), (1.5, 1.1), (3, .9), (4.5, 1.1), (6, .9))}}, {}
    for i in range(14):
        name = f"spark{i}"
        bones.append({"name": name, "at": [round(dice.uniform(-190, 190)), round(dice.uniform(-120, 30))]})
        slots.append({"name": name, "bone": name, "picture": "spark", "blend": "add"})
        move, alpha = drifting(dice, 6, -260, 24)
        moving[name], shown[name] = {"move": move}, {"alpha": alpha}
    write_figure(where, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 6, "cycle": True, "bones": moving, "slots": shown}}})


def draw():
    for name, paint in ITEMS.items():
        icon(f"icon/item/christmas_{name}", paint)
    square()
    top_star()
    dark_lamps()
    lit_lamps()
    shining_star()


if __name__ == "__main__":
    draw()
