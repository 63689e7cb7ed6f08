"""The games of the Cocoa Feast: who catches the fruit and what flies there."""
import subprocess

from effects import keys, twinkle
from flappy import burst, effect
from event_maps import BISCUIT, CARAMEL, COCOA, CREAMY, FEAST_SKY, ROSE, biscuit_house, cane, cup, fresh_pot, marshmallow, pot
from campaign import heaven
from frames import around, round_frame
from icons import *
from scenes import bush, cloud, island, lights, union
from sheet import alpha_rows, write_figure, write_sheet

CATCH = "chocolate_fruits/"
EFFECTS = "skeletons/ui_effect/chocolate_fruit/"
TABLES = CONTENT / "tables/events/festivals/chocolate"


# Fruit, about (0, 0)

def stalk(s, x=0, y=-22, turn=0):
    with s.at(x, y, turn=turn):
        s.stroke(path("M 0 4 Q 1 -4 5 -9"), "#7a5138", 4)
        s.part(path("M 3 -4 Q 12 -15 22 -8 Q 14 2 3 -4 Z"), LEAF, 1.6, 1, 1.6, False)


def berry(s):
    s.part(path("M 0 26 C -14 20 -26 2 -22 -10 C -18 -20 -6 -18 0 -14 C 6 -18 18 -20 22 -10 C 26 2 14 20 0 26 Z"), "#ef5a66", 5, 2)
    for x, y in ((-11, -4), (2, -5), (12, -2), (-6, 7), (7, 9), (0, 17)):
        s.flat(ellipse(x, y, 1.8, 2.6), "#ffe3a0")
    s.part(soft([(-17, -12), (-8, -22), (0, -16), (8, -22), (17, -12), (6, -10), (0, -5), (-6, -10)], 3), LEAF, 2, 1.2)


def orange(s):
    s.part(circle(0, 1, 25), "#ffa53d", 6, 2)
    s.gleam(-9, -9, 7)
    for x, y in ((6, 10), (-4, 14), (13, 0)):
        s.flat(circle(x, y, 1.8), "#e07f1f", .7)
    stalk(s, 0, -20)


def apple(s):
    s.part(path("M 0 -15 C 8 -25 28 -21 26 0 C 25 18 12 28 0 22 C -12 28 -25 18 -26 0 C -28 -21 -8 -25 0 -15 Z"), "#e8505b", 6, 2)
    s.gleam(-12, -7, 6)
    stalk(s, 0, -14)


def pineapple(s):
    s.part(ellipse(0, 8, 21, 24), "#ffce4a", 5, 2)
    for x, tall in ((-9, 12), (0, 17), (9, 12)):
        s.stroke(path("M", x - 7, 8 - tall, "L", x + 7, 8 + tall, "M", x + 7, 8 - tall, "L", x - 7, 8 + tall), "#c98a2a", 2, .8)
    for turn in (-38, 38, -14, 14, 0):
        with s.at(0, -12, turn=turn):
            s.part(path("M -5 4 Q -6 -14 0 -24 Q 6 -14 5 4 Z"), "#6fbf73", 2, 1.2, 1.6)


def praline(s):
    """The star of the feast."""
    s.glow(0, 0, 38, "#ffe38a", .9, behind=True)
    s.part(star(0, 0, 30, 17, round=6), "#ffd34d", 5, 2)
    s.part(star(0, 0, 15, 8, round=3), COCOA, 2, 1.2, 1.6, False)
    s.gleam(-9, -13, 5)


def fuse_bomb(s):
    s.part(circle(0, 3, 25), "#4b3a63", 7, 2)
    s.part(box(-8, -28, 16, 9, 3), "#8078a5", 2, 1.4)
    s.rope(path("M 0 -28 Q 4 -40 15 -37"), "#e0b878", 4)
    s.flat(sparkle(17, -38, 11), "#ffd34d")
    for x in (-9, 9):
        s.flat(circle(x, 0, 4.6), WHITE)
        s.flat(circle(x * .8, 1, 2.4), INK)
    s.stroke(path("M -16 -9 L -5 -5 M 16 -9 L 5 -5 M -7 14 Q 0 9 7 14"), "#cfc5ec", 3)


FRUITS = {"star": praline, "bomb": fuse_bomb, "berry": berry, "orange": orange, "apple": apple, "pineapple": pineapple}


def picture(name, draw, half, folder=CATCH + "catch/", line=2.2, size=1.0):
    s = Sketch(2 * half, 2 * half, line, 2)
    with s.at(half, half, size):
        draw(s)
    s.save(folder + name, "windows")


# Two cooks with a cloth between them. (0, 0) is the ground below its middle, which lies 80 higher.

CLOTH, REACH = 80, 122  # the height of the cloth, and where the cooks stand
OFFSET, MASK = 8.1, (344, 155)  # how far the mask's middle lies to the right, and its size


def cook(color):
    """Looks to the right, where the cloth is."""
    def draw(s):
        s.part(flow([(-25, -6), (-31, -40), (-20, -72), (0, -80), (20, -72), (29, -42), (25, -6), (0, -1)], tension=.8), "#f0cfa4", 7, 2)
        s.part(flow([(-23, -8), (-27, -34), (0, -29), (26, -34), (23, -8), (0, -3)], tension=.7), color, 4, 1.6)
        s.part(box(-11, -22, 18, 12, 4), lighter(color, .35), 2, 1, 1.4, False)
        for x in (-3, 14):
            s.flat(ellipse(x, -57, 3.4, 4.6), INK)
            s.flat(circle(x - 1, -59, 1.3), WHITE)
        for x in (-11, 22):
            s.flat(ellipse(x, -49, 4.6, 3), "#f5929a", .8)
        s.stroke(path("M 1 -49 Q 6 -43 11 -49"), INK, 2.4)
        s.part(ellipse(-22, -72, 7, 8), "#e2b98a", 2, 1.2)
        s.part(path("M -20 -76 C -42 -98 -28 -122 -10 -116 C -4 -132 20 -130 22 -115 C 40 -116 42 -94 22 -77 Q 0 -84 -20 -76 Z"), "#fffaf0", 5, 2)
        s.part(path("M -21 -75 Q 0 -83 23 -76 L 21 -87 Q 0 -94 -20 -86 Z"), color, 2, 1.2, 1.8, False)
    return draw


def arm(s):
    s.rope(path("M 0 0 Q 12 -2 22 -10"), "#f0cfa4", 11)
    s.part(circle(24, -12, 7), "#f0cfa4", 2, 1.2)


def foot(s):
    s.part(path("M -10 3 Q -10 -8 1 -8 Q 14 -7 14 3 Z"), COCOA, 2, 1.2)


def cloth(s):
    s.part(path("M -92 -5 Q 0 13 92 -5 L 90 8 Q 0 27 -90 8 Z"), "#fff0f2", 4, 1.6)
    for x in range(-72, 80, 24):
        sag = 12 - (x / 92) ** 2 * 13
        s.flat(soft([(x - 6, sag - 5), (x + 6, sag - 5), (x + 6, sag + 8), (x - 6, sag + 8)], 2), ROSE, .9)


def helpers():
    parts = {"left": cook(CORAL), "right": cook("#5fb59a"), "arm": arm, "foot": foot, "cloth": cloth}
    write_sheet(EFFECTS + "fruit", parts, 2.2, 2.2, 300)
    bones = [{"name": "cloth", "at": [0, CLOTH]}]
    slots = []
    for side, sign in (("left", -1), ("right", 1)):
        facing = [-sign, 1]
        bones += [{"name": side, "at": [sign * REACH, 0], "scale": facing}]
        for i, x in ((1, -12), (2, 13)):
            bones.append({"name": f"{side}_foot{i}", "in": side, "at": [x, 1]})
            slots.append({"name": f"{side}_foot{i}", "bone": f"{side}_foot{i}", "picture": "foot"})
        bones += [{"name": side + "_body", "in": side, "at": [0, 4]}, {"name": side + "_arm", "in": side + "_body", "at": [10, 60]}]
        slots.append({"name": side, "bone": side + "_body", "picture": side})
    slots.append({"name": "cloth", "bone": "cloth", "picture": "cloth"})
    slots += [{"name": side + "_arm", "bone": side + "_arm", "picture": "arm"} for side in ("left", "right")]

    def steps(length, lift):
        moving = {}
        for side, late in (("left", 0), ("right", .5)):
            for i, phase in ((1, 0), (2, .5)):
                begin = (late + phase) % 1
                moving[f"{side}_foot{i}"] = {"move": keys((0, 0, lift if begin else 0), (length / 2, 0, 0 if begin else lift)),
                                             "turn": keys((0, -18 if begin else 16), (length / 2, 16 if begin else -18))}
            moving[side + "_body"] = {"move": keys((0, 0, 0), (length / 4, 0, 5), (length / 2, 0, 0), (length * .75, 0, 5)),
                                      "turn": keys((0, -4), (length / 2, 4))}
        moving["cloth"] = {"move": keys((0, 0, 0), (length / 4, 0, 2), (length / 2, 0, 0), (length * .75, 0, 2))}
        return moving
    breath = {side + "_body": {"scale": keys((0, 1, 1), (.8, 1.02, .98))} for side in ("left", "right")}
    jump = ((0, 0, 0), (.12, 0, -5), (.34, 0, 30, "out"), (.56, 0, 0, "in"), (.7, 0, 16, "out"), (.86, 0, 0, "in"))
    cheer = {side: {"move": keys(*jump)} for side in ("left", "right", "cloth")}
    write_figure(EFFECTS + "fruit", {"mix": .1, "bones": bones, "slots": slots, "animations": {
        "idle": {"length": 1.6, "cycle": True, "bones": breath},
        "run": {"length": .36, "cycle": True, "bones": steps(.36, 9)},
        "open": {"length": 1, "bones": cheer}}})


def mask():
    """Where the cooks are solid: in each row from the ground up the edges of the left one, and those of the right one."""
    width, height = MASK
    s = Sketch(width, height, 2.2, 2.2)
    for sign, color in ((-1, CORAL), (1, MINT)):
        with s.at(width / 2 - OFFSET + sign * REACH, height - 4, flip=sign > 0):
            cook(color)(s)
    view = f'width="{width}" height="{height}" viewBox="0 0 {width} {height}"'
    png = subprocess.run(["rsvg-convert"], input=f'<svg xmlns="http://www.w3.org/2000/svg" {view}>{s.markup()}</svg>'.encode(),
                         capture_output=True, check=True).stdout
    blocks = [[], [], [], []]
    for row in list(reversed(list(alpha_rows(png))))[1:]:
        solid = [x for x, alpha in enumerate(row) if alpha > 200]
        for i, half in enumerate(([x for x in solid if x < width / 2], [x for x in solid if x >= width / 2])):
            blocks[2 * i].append(half[0] if half else 999)
            blocks[2 * i + 1].append(half[-1] if half else 0 if i == 0 else 999)
    numbers = ",".join(str(x) for block in blocks for x in block)
    (TABLES / "fruit").mkdir(exist_ok=True)
    (TABLES / "fruit/misc.mask.tsv").write_text(
        f"# Where the catcher of the fruit is solid, written by tools/art/chocolate.py\nkey\tvalue\nactivity_chocolate_fruit_mask\t{numbers}\n")


# The field: a tree from which everything falls, and at its other end the basket. The stage begins at (160, 90).

def field():
    scene = Sketch(1600, 900, 2.4, 0)
    heaven(scene, FEAST_SKY, "#ffe9dc", False)
    floor = 764
    scene.ink, scene.air = "#6b4668", ("#c996a0", .5)
    for x, y, width, seed in ((1180, 470, 330, 3), (820, 560, 240, 8)):
        with scene.at(x, y):
            island(scene, 0, 0, width, 90, seed, CARAMEL, lawn=.13)
            for dx, size, color in ((-70, 1.2, "#fff8ee"), (-20, 1.6, ROSE), (50, 1.1, CREAMY)):
                marshmallow(scene, dx, -4, size, color)
    scene.air = None
    for x, y, width, opacity, seed in ((300, 640, 620, .5, 4), (1050, 660, 760, .5, 6)):
        cloud(scene, x, y, width, "#ffe3d2", opacity, seed)
    hills = path("M -20 700 Q 260 612 560 676 T 1120 668 T 1620 640 V 920 H -20 Z")
    scene.wash(hills, lighter(CARAMEL, .25), CARAMEL)
    scene.line, scene.ink = 2.6, "#4a2c3a"
    # The tree reaches over where the fruit appears.
    scene.part(path("M 396 760 Q 424 620 404 470 L 330 380 L 352 366 L 424 440 L 446 330 H 474 L 470 446 L 560 380 L 574 398 L 484 492 Q 470 640 508 760 Z"), "#8a5a48", 12, 2.6)
    crown = union(ellipse(450, 268, 200, 112), ellipse(318, 318, 118, 88), ellipse(592, 318, 122, 88), ellipse(450, 350, 150, 78), ellipse(386, 214, 110, 72), ellipse(530, 210, 112, 74))
    bush(scene, crown, "#74b08a")
    for x, y, fruit, size in ((300, 330, orange, .62), (372, 240, berry, .6), (452, 320, apple, .7), (536, 232, orange, .6), (612, 322, apple, .62),
                              (400, 388, berry, .55), (520, 392, pineapple, .6), (462, 196, apple, .55)):
        with scene.veil(.5), scene.at(x, y, size):
            fruit(scene)
    lights(scene, (650, 250), (1420, 330), 90, 12)
    scene.rope(path("M 1420 770 V 320"), WOOD, 12)
    scene.part(flow([(-40, floor), (300, floor - 6), (800, floor), (1300, floor - 6), (1640, floor), (1640, 940), (-40, 940)], tension=.5), BISCUIT, 10, 3)
    for x in range(20, 1600, 64):
        scene.part(path("M", x, floor - 4, "q 30 -12 62 0 q 2 20 -12 22 q -8 18 -20 6 q -14 12 -22 -6 q -10 0 -8 -22 Z"), COCOA, 3, 1.6, 1.8, False)
    for i in range(60):
        x, y = 30 + i * 137 % 1560, floor + 44 + i * 53 % 84
        scene.flat(ellipse(x, y, 5, 3), darker(BISCUIT, .3), .5)
    scene.save(CATCH + "catch/field", "windows")


def stand(s):
    """(0, 0) is the ground; the basket begins 128 above it."""
    for x in (-36, 36):
        s.rope(path("M", x * .6, -120, "L", x, -4), WOOD, 11)
    s.rope(path("M -28 -44 H 28"), WOOD, 8)
    s.part(ellipse(0, -124, 50, 13), lighter(WOOD, .15), 3, 1.6)


def wicker(s):
    s.part(ellipse(0, -92, 52, 13), "#6b4530", 0, 0, 2, False)
    s.part(path("M -54 -92 Q 0 -74 54 -92 L 42 -4 Q 0 8 -42 -4 Z"), BISCUIT, 7, 2)
    for y in (-70, -48, -26):
        s.stroke(path("M", -43 + y * .1, y, "Q 0", y + 15, 43 - y * .1, y), darker(BISCUIT, .35), 2.4)
    for x in (-32, -11, 11, 32):
        s.stroke(path("M", x * 1.15, -80, "L", x * .85, 0), darker(BISCUIT, .25), 2)
    s.part(heart(0, -40, 15), ROSE, 2, 1.4)


def basket():
    write_sheet(EFFECTS + "basket", {"stand": stand, "wicker": wicker}, 2.2, 2.2, 300)
    squash = {"scale": keys((0, 1, 1), (.08, 1.12, .86), (.2, .95, 1.07), (.34, 1, 1)), "turn": keys((0, 0), (.1, 4), (.24, -3), (.34, 0))}
    write_figure(EFFECTS + "basket", {"bones": [{"name": "stand"}, {"name": "wicker", "at": [0, 126]}],
                                      "slots": [{"name": "stand", "bone": "stand", "picture": "stand"}, {"name": "wicker", "bone": "wicker", "picture": "wicker"}],
                                      "animations": {"idle": {"length": 2, "cycle": True, "bones": {"wicker": {"scale": keys((0, 1, 1), (1, 1.01, .985))}}},
                                                     "fruit": {"length": .36, "bones": {"wicker": squash}}}})


def splash(color):
    def draw_(s):
        s.part(flow([(-9, 2), (-3, -8), (8, -5), (9, 5), (0, 9)], tension=.9), color, 2, 1.2, 1.6)
    return draw_


def puddle(color):
    def draw_(s):
        s.part(flow([(-40, 3), (-24, -7), (-8, -3), (10, -9), (38, -2), (26, 9), (0, 7), (-22, 10)], tension=.9), color, 3, 1.4)
    return draw_


def ring(color):
    def draw_(s):
        s.glow(0, 0, 46, color, .5)
        s.stroke(circle(0, 0, 30), lighter(color, .4), 5, .95)
    return draw_


def flash(color):
    return lambda s: s.glow(0, 0, 90, color, 1)


def smoke(s):
    s.part(union(circle(-9, 3, 13), circle(9, 5, 12), circle(1, -8, 14)), "#8f84a8", 4, 1.6)


def grows(picture, place, from_, to, length, opacity=1):
    return picture, place, {"scale": keys((0, from_), (length, to, "out"))}, ((0, opacity), (length * .5, opacity), (length, 0))


def lights_of_play():
    effect(EFFECTS + "catch", {"ring": ring(ROSE), "gold": ring(GOLD), "spark": twinkle},
           {"texiao01": (.4, [grows("ring", (0, 0), .3, 1.2, .35), *burst("spark", 5, 44, .35, size=.6)]),
            "texiao02": (.6, [grows("gold", (0, 0), .3, 2, .45), *burst("spark", 9, 90, .5)])})
    effect(EFFECTS + "basket_effect", {"ring": ring("#ffe38a"), "spark": twinkle},
           {"texiao": (.5, [grows("ring", (0, 10), .5, 1.5, .4), *burst("spark", 8, 76, .45, size=.9)])})
    effect(EFFECTS + "warning", {"ring": ring("#ff5a5a")},
           {"texiao01": (.1, [("ring", (0, 0), {"scale": keys((0, 2), (.1, 1))}, ((0, 0), (.1, 1)))]),
            "texiao02": (.26, [("ring", (0, 0), {"scale": keys((0, 1), (.13, 1.25), (.26, 1))}, ((0, 1), (.13, .6), (.26, 1)))]),
            "texiao03": (.1, [("ring", (0, 0), {"scale": keys((0, 1), (.1, .3))}, ((0, 1), (.1, 0)))])}, ("texiao02",))
    effect(EFFECTS + "bomb", {"flash": flash("#ffb35a"), "smoke": smoke, "spark": twinkle},
           {"texiao": (.45, [grows("flash", (0, 0), .4, 1.5, .3), *burst("smoke", 7, 62, .42), *burst("spark", 6, 100, .4)])})
    colors = {"texiao01": "#ff8a92", "texiao02": "#ffd85e", "texiao03": "#ffb45a", "texiao04": "#f2707e"}
    parts, tracks = {}, {}
    for track, color in colors.items():
        parts[track + "drop"], parts[track + "pool"] = splash(color), puddle(color)
        tracks[track] = (.45, [(track + "pool", (0, 0), {"scale": keys((0, .3), (.12, 1.15), (.2, 1))}, ((0, 1), (.3, 1), (.42, 0))),
                               *burst(track + "drop", 6, 46, .4)])
    effect(EFFECTS + "miss", parts, tracks)
    dizzy = []
    for i in range(3):
        way = [math.radians(120 * i + 45 * step) for step in range(9)]
        dizzy.append(("star", (0, 0), {"move": keys(*((step * .1, round(30 * math.cos(a)), round(9 * math.sin(a)), "linear") for step, a in enumerate(way)))},
                      ((0, 1), (.8, 1))))
    effect(EFFECTS + "boom_effect", {"star": lambda s: s.part(star(0, 0, 11, round=2), "#ffd34d", 2, 1.2, 1.8)}, {"texiao": (.8, dizzy)}, ("texiao",))

    mark = Sketch(26, 48, 2, 2)
    mark.part(soft([(5, 3), (21, 3), (17, 30), (9, 30)], 3), "#ff5a5a", 3, 1.4)
    mark.part(circle(13, 39, 5), "#ff5a5a", 2, 1.2)
    mark.save(CATCH + "catch/exclamatory_mark", "windows")


def lesson():
    """How it is played: the cloth throws the fruit on, the basket takes it, and bombs are let fall."""
    s = Sketch(640, 340, 2.4, 0)
    with s.at(-220, -40, .62):
        heaven(s, FEAST_SKY, "#ffe9dc", False)
    s.wash(path("M 0 288 H 640 V 340 H 0 Z"), lighter(CARAMEL, .3), CARAMEL)
    with s.above(), s.at(262, 300, .92):
        for sign, color in ((-1, CORAL), (1, "#5fb59a")):
            with s.at(sign * REACH, 0, flip=sign > 0):
                cook(color)(s)
        with s.at(0, -CLOTH):
            cloth(s)
        for sign in (-1, 1):
            with s.at(sign * (REACH - 12), -64, flip=sign > 0):
                arm(s)
    with s.above(), s.at(566, 300, .86):
        stand(s)
        with s.at(0, -126):
            wicker(s)
    dots = [(118, 60), (176, 88), (226, 136), (258, 196), (296, 122), (356, 66), (430, 46), (500, 68), (548, 108)]
    for x, y in dots:
        s.flat(circle(x, y, 4.4), "#fff6d8", .95)
    for x, y, draw_ in ((92, 48, apple), (396, 54, apple)):
        with s.above(), s.at(x, y, .95):
            draw_(s)
    with s.above(), s.at(64, 196, .9):
        fuse_bomb(s)
    s.stroke(path("M 64 234 V 274 M 52 262 L 64 276 L 76 262"), "#ff5a5a", 6)
    s.save(CATCH + "graphic/img1", "windows")


# The slot machine

def maple(s):
    leaf_ = [(0, -30), (7, -14), (19, -20), (16, -7), (30, -4), (19, 6), (22, 16), (8, 14), (4, 17), (-4, 17), (-8, 14), (-22, 16), (-19, 6), (-30, -4),
             (-16, -7), (-19, -20), (-7, -14)]
    s.stroke(path("M 0 12 V 32"), INK, 7)
    s.stroke(path("M 0 12 V 31"), "#c9822e", 3.4)
    s.part(soft(leaf_, 2.4), "#ffb93d", 4, 1.8)
    s.stroke(path("M 0 14 V -18 M 0 4 L 15 -6 M 0 4 L -15 -6"), "#c9822e", 2.2, .8)


SYMBOLS = {"apple": apple, "orange": orange, "mapple": maple}
SLOT = "chocolate/slot/"
LAMPS = [(-250 + 50 * i, 176) for i in range(11)] + [(-250 + 50 * i, -158) for i in range(11)]


def large(draw_, size=2.1):
    def paint(s):
        with s.at(size=size):
            draw_(s)
    return paint


def reels():
    """A reel: it runs, or stops on one of its symbols."""
    pitch, length = 150, .3
    names = list(SYMBOLS)
    run = []
    for i, name in enumerate(names):
        start = pitch - pitch * i
        seam = round(length * (start + 1.5 * pitch) / (3 * pitch), 3)
        run.append((name, (0, 0), {"move": [[0, 0, start], [max(seam - .002, .001), 0, -1.5 * pitch, "linear"], [seam, 0, 1.5 * pitch, "step"], [length, 0, start, "linear"]]},
                    ((0, 1), (length, 1))))
    tracks = {"texiao01": (length, run)}
    for i, track in enumerate(("texiao04", "texiao02", "texiao03")):
        # As a symbol comes in, the one ahead of it moves out.
        tracks[track] = (.5, [(names[(i + ahead) % 3], (0, -pitch * ahead),
                               {"move": keys((0, 0, 130), (.12, 0, -14, "linear"), (.26, 0, 6), (.38, 0, 0))}, ((0, 1), (.5, 1))) for ahead in (0, 1)])
    effect("skeletons/ui_effect/chocolate/xianshi", {name: large(draw_) for name, draw_ in SYMBOLS.items()}, tracks, ("texiao01",))


def cabinet(s):
    """(0, 0) is the middle of the reels."""
    s.part(soft([(-300, 214), (-292, -190), (292, -190), (300, 214)], 34), "#a8503f", 16, 3)
    s.part(soft([(-276, 150), (-276, -132), (276, -132), (276, 150)], 24), "#ffe9c9", 8, 2.4)
    s.part(path("M -292 -176 Q -260 -236 -190 -222 Q -150 -280 -70 -246 Q 0 -300 74 -246 Q 150 -282 196 -222 Q 264 -236 292 -176 Z"), COCOA, 10, 3)
    for x, y, color in ((-150, -208, ROSE), (-40, -226, "#fff8ee"), (78, -218, MINT), (180, -202, GOLD)):
        s.part(box(x - 12, y - 8, 26, 16, 7), color, 2, 1.4, 2)
    for x in (-172, 0, 172):
        s.part(box(x - 76, -86, 152, 172, 16), "#6b3a3f", 0, 0, 3, False)
        s.wash(box(x - 69, -79, 138, 158, 12), "#fff6e8", "#ffdfb8")
    for x in (-300, 300):
        s.rope(path("M", x, -60, "q", 22 if x > 0 else -22, 60, 0, 120), GOLD, 10)
    s.part(box(-210, 166, 420, 26, 13), "#6b3a3f", 0, 0, 2.6, False)


def lamp(color):
    def draw_(s):
        s.glow(0, 0, 24, color, .9)
        s.part(circle(0, 0, 9), color, 2, 1.4, 2, False)
    return draw_


def machine():
    lamps = {"a": lamp("#ffe27a"), "b": lamp("#ff9aa6"), "off": lambda s: s.part(circle(0, 0, 9), "#b9755c", 2, 1.2, 2, False)}
    path_ = "skeletons/ui_effect/chocolate/laohuji"
    write_sheet(path_, {"cabinet": cabinet, **lamps}, 2.6, 2.4, 660, 1024)
    bones, slots = [{"name": "body"}], [{"name": "cabinet", "bone": "body", "picture": "cabinet"}]
    for i, (x, y) in enumerate(LAMPS):
        for kind in ("off", "a", "b"):
            slots.append({"name": f"{kind}{i}", "bone": f"lamp{i}", "picture": kind})
        bones.append({"name": f"lamp{i}", "in": "body", "at": [x, -y + 12]})

    def shine(length, groups, colors="a"):
        shown = {}
        for i in range(len(LAMPS)):
            for color in "ab":
                on = []
                for step in range(groups + 1):
                    lit = (i + step) % groups == 0 and color == colors[(i + step) // groups % len(colors)]
                    on.append([round(length * step / groups, 2), 1 if lit else 0, "step"])
                shown[f"{color}{i}"] = {"alpha": on}
        return shown
    hop = {"body": {"scale": keys((0, 1, 1), (.1, 1.03, .96), (.24, .98, 1.04), (.4, 1, 1)), "move": keys((0, 0, 0), (.1, 0, -6), (.24, 0, 14), (.4, 0, 0))}}
    rattle = {"body": {"turn": keys((0, -.5), (.1, .5), (.2, -.5))}}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {
        "texiao01": {"length": 1.6, "cycle": True, "slots": shine(1.6, 2)},
        "texiao02": {"length": .4, "cycle": True, "bones": rattle, "slots": shine(.4, 4)},
        "texiao03": {"length": .4, "cycle": True, "bones": hop, "slots": shine(.4, 2, "ab")}}})


def slot_goods():
    for name, draw_ in SYMBOLS.items():
        picture(name, large(draw_, 1.3), 46, SLOT)
    icon(SLOT + "gem_1", lambda s: gem(s), folder="windows")
    icon(SLOT + "gem_3", lambda s: (gem(s, PINK, -14, 12, .66), gem(s, AQUA, 44, 14, .66), gem(s, VIOLET, 16, -6, .8)), folder="windows")
    chest_ = Sketch(110, 100, 2.6, 2.2)
    with chest_.at(7, 2):
        chest(chest_)
    chest_.save(SLOT + "chest", "windows")


# Rooms and isles

def jar(s, x, y, color, size=1.0):
    with s.at(x, y, size):
        s.part(box(-22, -58, 44, 58, 12), "#e8f4f6", 4, 1.6)
        s.part(box(-18, -38, 36, 35, 8), color, 3, 1.2, 1.4, False)
        s.part(box(-20, -68, 40, 13, 4), WOOD, 2, 1.4)
        s.gleam(-11, -34, 3, 10, 0, .7)


def kitchen():
    s = Sketch(1600, 900, 2.4, 0)
    s.wash(box(0, 0, 1600, 900), "#b96f5e", "#e9ad84")
    for x in range(0, 1600, 80):
        for y in range(0, 620, 80):
            s.flat(box(x + 3, y + 3, 74, 74, 9), "#ffd9b0" if (x + y) // 80 % 2 else "#ffcaa6", .28)
    # A window on the evening, with the isles far off.
    s.part(box(210, 120, 420, 330, 30), "#fff0d8", 10, 2.6)
    s.add('<clipPath id="pane"><path d="' + box(232, 142, 376, 286, 16) + '"/></clipPath><g clip-path="url(#pane)">')
    with s.at(-40, 60, .5):
        heaven(s, FEAST_SKY, "#ffe9dc", False)
    s.add("</g>")
    s.stroke(path("M 420 142 V 428 M 232 285 H 608"), "#fff0d8", 12)
    for y, count, start in ((250, 9, 760), (420, 9, 760)):
        for i in range(count):
            color = (CORAL, GOLD, MINT, ROSE, LAVENDER, COCOA)[(i + y) % 6]
            jar(s, start + i * 88, y, color, 1 + .12 * (i % 2))
        s.part(box(710, y, 790, 20, 6), WOOD, 5, 2.4)
    s.glow(820, 520, 620, "#ffe7b0", .5)
    s.part(box(-20, 690, 1640, 240, 10), lighter(WOOD, .12), 14, 3)
    s.part(box(-20, 676, 1640, 34, 10), BISCUIT, 6, 2.6)
    for x, color in ((60, CORAL), (170, "#5fb59a"), (1490, ROSE)):
        with s.at(x, 690, 1.5):
            pot(s)
    s.save("chocolate/pools/kitchen", "windows")


def orchard(s):
    s.part(path("M -16 4 Q -8 -60 -14 -96 H 14 Q 10 -60 18 4 Z"), "#8a5a48", 5, 2)
    bush(s, union(ellipse(0, -136, 72, 46), ellipse(-44, -114, 42, 34), ellipse(46, -114, 42, 34)), "#74b08a")
    for x, y, fruit in ((-44, -122, apple), (-8, -150, orange), (34, -128, berry), (2, -108, apple)):
        with s.at(x, y, .5):
            fruit(s)
    for sign, color in ((-1, CORAL), (1, "#5fb59a")):
        with s.at(sign * 62, 14, .5, flip=sign > 0):
            cook(color)(s)
    with s.at(0, -26, .5):
        cloth(s)


def booth(s):
    with s.at(0, -66, .34):
        cabinet(s)
        for x, draw_ in ((-172, apple), (0, maple), (172, orange)):
            with s.at(x, 0, 2):
                draw_(s)


def great_pot(s):
    with s.at(0, 0, 1.7):
        pot(s)


def landing(s):
    """A boat of wafer that leaves for the isles."""
    s.rope(path("M -58 8 V -96"), WOOD, 9)
    for y, flip, color in ((-88, False, COCOA), (-58, True, ROSE)):
        with s.at(-58, y, flip=flip):
            s.part(soft([(-12, -12), (40, -12), (54, 0), (40, 12), (-12, 12)], 3), color, 4, 1.6)
    with s.at(44, 0):
        s.rope(path("M 0 -20 V -118"), WOOD, 7)
        s.part(path("M 8 -116 Q 66 -84 60 -40 L 8 -36 Z"), "#fff8ee", 5, 2)
        s.part(heart(28, -64, 11), ROSE, 1, 1, 1.6, False)
        s.part(path("M -58 -32 H 68 Q 58 10 34 10 H -26 Q -50 8 -58 -32 Z"), BISCUIT, 7, 2.2)
        s.stroke(path("M -50 -14 H 62"), darker(BISCUIT, .3), 2.4)


PLACES = ((orchard, 400, 1.4), (booth, 680, 1.25), (great_pot, 935, 1.1), (landing, 1200, 1.3))


def hub():
    s = Sketch(1600, 900, 2.4, 2)
    heaven(s, FEAST_SKY, "#ffe9dc", False)
    s.line, s.ink, s.air = 1.6, "#6b4668", ("#b98aa6", .55)
    for thing, x, y, size in ((biscuit_house, 560, 270, .55), (fresh_pot, 1250, 300, .6), (biscuit_house, 960, 210, .36)):
        with s.at(x, y, size):
            island(s, 0, 0, 210, 70, 3, CARAMEL, lawn=.13)
            if thing is biscuit_house:
                thing(s)
            else:
                cup(s, 0, -4, 1.2)
    s.line, s.ink, s.air = 2.4, "#4a2c3a", None
    for x, y, width, opacity, seed in ((420, 800, 620, .6, 4), (1200, 790, 660, .6, 9)):
        cloud(s, x, y, width, "#ffe3d2", opacity, seed)
    island(s, 800, 590, 1190, 250, 6, CARAMEL)
    for x, height, color in ((252, 66, CORAL), (1396, 66, MINT)):
        cane(s, x, 566, height, 1.4, color)
    for x in (545, 1068):
        marshmallow(s, x, 602, 1.2, ROSE if x == 545 else "#fff8ee")
    for draw_, x, size in PLACES:
        with s.above(), s.at(x, 590, size):
            draw_(s)
    s.save("chocolate/main/hub", "windows")


def page(folder, name, paint):
    s = Sketch(640, 340, 2.4, 2)
    with s.at(-220, -40, .62):
        heaven(s, FEAST_SKY, "#ffe9dc", False)
    s.wash(path("M 0 290 Q 320 226 640 290 V 340 H 0 Z"), lighter(CARAMEL, .3), CARAMEL)
    paint(s)
    s.save(folder + name, "windows")


def shower(s):
    """An endless run: more and more of everything."""
    for i, (x, y) in enumerate(((86, 70), (180, 120), (262, 52), (352, 116), (430, 58), (520, 112), (584, 50), (130, 176), (500, 190))):
        with s.above(), s.at(x, y, .95, turn=i * 23 % 40 - 20):
            (apple, fuse_bomb, orange, berry, praline, pineapple, fuse_bomb, orange, apple)[i](s)
    with s.above(), s.at(320, 306, .86):
        for sign, color in ((-1, CORAL), (1, "#5fb59a")):
            with s.at(sign * REACH, 0, flip=sign > 0):
                cook(color)(s)
        with s.at(0, -CLOTH):
            cloth(s)


def parcel(s):
    for x, draw_, size in ((150, gift, 1.25), (320, fresh_pot, 1.5), (490, chest, 1.25)):
        with s.above(), s.at(x - 48 * size, 280 - 96 * size, size):
            draw_(s)


def guide():
    for number, (draw_, _, _) in enumerate(PLACES, 1):
        def paint(s, draw_=draw_):
            with s.above(), s.at(320, 286, 1.25):
                draw_(s)
        page("chocolate/rule/", f"img{number}", paint)
    page("chocolate/rule/", "img5", parcel)
    page(CATCH + "graphic/", "endless", shower)


def frames():
    def little(draw_, size):
        def paint(s):
            with s.at(size=size):
                draw_(s)
        return paint
    round_frame("avatar_frames/120073001", 148, 50, "#7fb56a", around(range(0, 360, 60), little(berry, .5)))
    round_frame("avatar_frames/120073002", 148, 50, COCOA, around((-60, 0, 60, 180), little(praline, .42)))


def draw():
    for name, paint in FRUITS.items():
        picture(name, paint, 42 if name in ("star", "bomb") else 32)
    helpers()
    mask()
    field()
    basket()
    lights_of_play()
    lesson()
    reels()
    machine()
    slot_goods()
    kitchen()
    hub()
    guide()
    frames()


if __name__ == "__main__":
    draw()
