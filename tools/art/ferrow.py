"""The road to the old lighthouse: what lies by it, and what the party carries."""
import math
import random

from belongings import coil_of_rope
from grounds import air, lawn, stars
from icons import *
from scenes import cloud, cone, door, gable, lamp_post, moon, tuft, window
from things import THINGS

FOLDER = "activities/1402/"
SEA, SAND, LAMP = "#5fa8c8", "#e8cfa0", "#ffe08a"


# What lies by the road, and isn't known from elsewhere

def letter(s):
    with s.at(6, 14, .78):
        THINGS["envelope"](s, "#f5d9c8")
    s.part(path("M 96 10 Q 60 12 46 30 Q 66 34 96 40 Z"), "#f5a83c", 5, 2)
    s.stroke(path("M 48 30 Q 70 27 94 27"), darker("#f5a83c", .35), 2.4)


def sand_door(s):
    s.flat(ellipse(48, 88, 46, 9), SAND)
    s.glow(48, 84, 34, LAMP, .8)
    s.part(path("M 24 88 V 34 Q 24 8 48 8 Q 72 8 72 34 V 88 Z"), WOOD, 6, 2.6)
    s.part(path("M 32 84 V 36 Q 32 16 48 16 Q 64 16 64 36 V 84 Z"), "#c9764a", 4, 2)
    for x in (42.7, 53.3):
        s.stroke(path("M", x, 20, "V 83"), darker("#c9764a", .3), 2)
    s.part(circle(58, 54, 3.6), GOLD, 1, 1)


def tide_pool(s):
    s.part(flow([(8, 56), (24, 34), (54, 32), (86, 44), (90, 66), (62, 84), (26, 80)]), SAND, 5, 2.4)
    s.part(flow([(18, 56), (32, 42), (56, 41), (78, 50), (80, 64), (58, 75), (30, 71)]), SEA, 5, 2)
    s.stroke(path("M 30 56 Q 38 51 46 56 T 62 56"), WHITE, 3, .8)
    with s.at(54, 24, .34, 12):
        shell(s, "#f7a6b8")
    s.flat(sparkle(36, 62, 7), WHITE)


def milestone(s):
    s.flat(ellipse(48, 88, 42, 8), "#7fae74")
    s.part(path("M 26 88 V 40 Q 26 14 48 14 Q 70 14 70 40 V 88 Z"), "#c3c8d6", 7, 2.6)
    with s.at(28, 30, .42):
        THINGS["old lighthouse"](s, CORAL)
    s.part(flow([(62, 82), (68, 60), (84, 60), (90, 82), (76, 90)]), "#d08a55", 4, 2)
    s.part(box(67, 56, 18, 7, 3), "#f0c890", 2, 1.4)


def campfire(s):
    s.glow(48, 52, 46, "#ffb45a", .75)
    s.part(path("M 48 10 Q 74 38 68 62 Q 62 78 48 78 Q 34 78 28 62 Q 26 48 36 38 Q 38 50 44 46 Q 40 26 48 10 Z"), "#f58a4a", 5, 2.4)
    s.part(path("M 49 40 Q 62 56 58 68 Q 54 76 48 76 Q 40 76 38 66 Q 38 56 49 40 Z"), LAMP, 3, 1.4, 2, False)
    for x, turn in ((48, 14), (48, -14)):
        with s.at(x, 82, turn=turn):
            s.part(box(-32, -6, 64, 12, 6), WOOD, 3, 1.6)


def bottle(s):
    with s.at(0, 0, 1, 38, (48, 48)):
        s.part(path("M 40 8 H 56 V 28 Q 72 36 72 52 V 84 Q 72 92 64 92 H 32 Q 24 92 24 84 V 52 Q 24 36 40 28 Z"), "#a8d8c0", 6, 2.6)
        s.part(box(34, 44, 28, 36, 4), "#fff0d0", 3, 1.6, 2.2, False)
        for y in (54, 62, 70):
            s.stroke(path("M 40", y, "H 56"), WOOD, 2.2)
        s.part(box(39, 2, 18, 12, 3), WOOD, 2, 1.4)


def keepers_cat(s):
    s.part(path("M 70 86 Q 96 74 88 48 Q 84 40 78 46 Q 84 64 66 70 Z"), "#6b6480", 4, 2)
    s.part(path("M 24 90 Q 20 58 38 50 H 58 Q 76 58 72 90 Z"), "#6b6480", 6, 2.4)
    s.part(flow([(22, 34), (24, 8), (38, 18), (58, 18), (72, 8), (74, 34), (62, 54), (34, 54)], tension=.3), "#7b7492", 5, 2.4)
    for x in (38, 58):
        s.flat(ellipse(x, 33, 4.4, 5.6), LAMP)
        s.flat(ellipse(x, 33, 1.5, 4.8), INK)
    s.stroke(path("M 44 42 L 48 45 L 52 42"), INK, 2.4)
    s.part(box(32, 52, 32, 7, 3.5), CORAL, 2, 1.2)
    s.part(circle(48, 60, 5), GOLD, 1.6, 1.2)


def wave(s):
    s.part(path("M 4 86 Q 4 30 50 14 Q 84 6 90 34 Q 90 50 74 50 Q 80 36 66 34 Q 48 36 50 58 Q 54 80 92 86 Z"), SEA, 7, 2.6)
    s.stroke(path("M 16 80 Q 18 42 52 28"), WHITE, 4, .7)
    for x, y, r in ((86, 62, 5), (74, 66, 3.6), (90, 20, 4)):
        s.part(circle(x, y, r), "#e8f8ff", 1, 1)


def mussel_hail(s):
    s.part(flow([(8, 34), (18, 14), (42, 16), (58, 6), (82, 16), (90, 34), (70, 44), (26, 44)]), "#8f93b8", 6, 2.4)
    for x, y, turn in ((26, 62, 20), (52, 72, -14), (76, 58, 30)):
        with s.at(x, y, .9, turn):
            s.part(drop(0, 0, 13), "#4a5688", 3, 1.6)
            s.stroke(path("M -4 2 Q 0 7 4 2"), "#a8b4e0", 2)


def fog(s):
    for y, x, wide, color in ((26, 20, 56, "#d4dcec"), (44, 8, 74, "#c0cade"), (62, 18, 68, "#d4dcec"), (78, 12, 50, "#e4eaf4")):
        s.part(box(x, y - 8, wide, 15, 7.5), color, 3, 1.8)
    for x in (42, 56):
        s.flat(circle(x, 44, 3.4), INK)


def dune_lights(s):
    s.part(path("M 2 90 Q 22 58 48 72 Q 72 44 94 74 V 90 Z"), SAND, 5, 2.4)
    for x, y, r in ((24, 38, 8), (50, 22, 10), (74, 42, 7)):
        s.glow(x, y, r * 2.6, LAMP, .9)
        s.part(circle(x, y, r), "#fff3c0", 2, 1.4)


# What the party carries

def lamp_oil(s):
    s.part(path("M 62 34 L 84 18 L 92 24 L 76 56 Z"), "#d9a04a", 4, 2)
    s.part(path("M 16 88 Q 10 42 30 32 H 62 Q 78 42 74 88 Z"), "#e8b45a", 7, 2.6)
    s.part(box(30, 18, 30, 15, 5), "#d9a04a", 3, 1.8)
    s.part(drop(45, 60, 13), LAMP, 3, 1.6, 2.4, False)


def sandwich(s):
    s.part(soft([(8, 66), (48, 18), (88, 66)], 6), "#f5e2b8", 6, 2.4)
    s.part(flow([(8, 68), (28, 62), (48, 70), (68, 62), (88, 68), (86, 76), (10, 76)]), GREEN, 3, 1.6)
    s.part(box(10, 72, 76, 12, 6), "#e0a868", 4, 2)


def ships_biscuit(s):
    s.part(circle(48, 48, 38), "#e0b070", 7, 2.6)
    for x in (34, 48, 62):
        for y in (36, 50, 64):
            s.flat(circle(x, y, 2.8), darker("#e0b070", .4))


def tea(s):
    THINGS["crystal teapot"](s, "#7fb0d8")


def salts(s):
    vial(s, "#c9a0f5")


def peppermint(s):
    s.part(soft([(4, 34), (26, 44), (26, 54), (4, 64)], 3), "#e8f8f0", 3, 1.8)
    s.part(soft([(92, 34), (70, 44), (70, 54), (92, 64)], 3), "#e8f8f0", 3, 1.8)
    s.part(circle(48, 49, 26), "#f2fffa", 5, 2.4)
    for turn in range(0, 360, 90):
        with s.at(48, 49, turn=turn):
            s.flat(path("M 0 0 Q 6 -12 0 -24 Q 12 -22 17 -17 Q 10 -8 0 0 Z"), "#5fc0a0")


# Behind the lighthouse

def small_house(scene):
    """A summer night on the rocks: the keeper's house with its windows lit, and the sea around."""
    scene.line, scene.outline, scene.ink = 2.4, 0, "#1f2350"
    air(scene, "#1a1f52", "#3f5a98", "#8fa8d0")
    stars(scene, 90, 420)
    moon(scene, 1270, 290, 46)
    cloud(scene, 420, 300, 380, "#5f78b0", .55, 3)
    cloud(scene, 1150, 380, 420, "#6f88ba", .5, 6)
    scene.wash(box(150, 430, 1300, 110), "#3f6498", "#2c4478")
    for row in range(4):
        for i in range(13):
            scene.stroke(path("M", 160 + i * 104 + row * 34, 444 + row * 18, "q 18 -11 36 0 q 18 11 36 0"), "#a8c4ea", 3, .55)
    lawn(scene, "#4f7f78", "#3a6468", "#86b8a4", y=520)
    with scene.at(644, 572, .82):
        scene.glow(0, -90, 230, LAMP, .45)
        scene.part(box(60, -312, 34, 74, 3), "#8a7f9a", 4, 2)
        gable(scene, 0, 0, 300, 150, 120, CORAL)
        for x in (-92, 92):
            scene.glow(x, -80, 60, LAMP, .8)
            window(scene, x, -56, 50, 58)
        door(scene, 0, 0, 56, 92)
        for y, r in ((-334, 12), (-362, 17), (-398, 22)):
            scene.flat(circle(80 + (y + 334) * -.3, y, r), "#c9d4ee", .5)
    lamp_post(scene, 214, 600, 1.2)


# The whole way, as it is seen from where the party packs

ROAD = ((-300, 552), (-40, 550), (160, 544), (330, 530), (500, 524), (660, 522), (800, 508), (908, 478), (934, 440), (880, 408), (770, 394), (690, 384), (646, 352), (640, 320))


def near(y):
    """How large things are that stand there."""
    return (y - 250) / 300


def way():
    """Its points, close together."""
    points = []
    for a, b, c, d in zip(ROAD, ROAD[1:], ROAD[2:], ROAD[3:]):
        for step in range(8):
            t = step / 8
            points.append(tuple(((2 * q) + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t + (3 * q - p - 3 * r + s) * t ** 3) / 2
                                for p, q, r, s in zip(a, b, c, d)))
    return points


def road(width):
    sides = [[], []]
    points = way()
    for (x0, y0), (x, y), (x1, y1) in zip(points, points[1:], points[2:]):
        long, half = math.hypot(x1 - x0, y1 - y0), width * near(y) / 2
        for side, sign in zip(sides, (-1, 1)):
            edge = (x - sign * half * (y1 - y0) / long, y + sign * half * .56 * (x1 - x0) / long)
            # On the inside of a narrow bend it would run backwards for a moment.
            if not side or (edge[0] - side[-1][0]) * (x1 - x0) + (edge[1] - side[-1][1]) * (y1 - y0) > 0:
                side.append(edge)
    return path("M", *(value for point in sides[0] + sides[1][::-1] for value in (*point, "L")), *sides[0][0], "Z")


def stops(count):
    """This many places by the road, further apart the nearer they are."""
    points = [point for point in way() if point[0] > 380 or point[1] < 500]
    steps = [math.hypot(x1 - x, y1 - y) / near(y) ** .55 for (x, y), (x1, y1) in zip(points, points[1:])]
    found, gone, total = [], 0, sum(steps)
    for point, step in zip(points, steps):
        if gone >= total * (len(found) + .02) / (count - .6):
            found.append(point)
        gone += step
    return found[:count]


def old_lighthouse(s, lit):
    """(0, 0) is the middle of its doorstep."""
    s.part(soft([(-46, 4), (-32, -176), (32, -176), (46, 4)], 4), "#f6ecec", 12, 2.4)
    inset = lambda y: 46 + y / 180 * 14
    for top, bottom in ((-166, -132), (-98, -64), (-30, 2)):
        s.flat(soft([(-inset(top) + 1, top), (inset(top) - 1, top), (inset(bottom) - 1, bottom), (-inset(bottom) + 1, bottom)], 1), "#b5573f")
    s.flat(soft([(14, 2), (10, -174), (31, -174), (45, 2)], 2), "#4b2d75", .16)
    for y in (-78, -142):
        window(s, 0, y + 12, 14, 24) if lit else s.part(box(-7, y - 12, 14, 24, 7), "#4a4f7a", 2, 1, 1.8)
    door(s, 0, 4, 30, 44)
    s.part(box(-45, -188, 90, 13, 4), "#5a4a78", 3, 1.4)
    if lit:
        s.glow(0, -212, 120, "#fff3c0", 1)
    s.part(box(-23, -230, 46, 42, 4), "#fff0b0" if lit else "#4a4f7a", 4, 1.6)
    for x in (-8, 8):
        s.stroke(path("M", x, -229, "V -189"), width=2)
    for x in range(-42, 43, 14):
        s.stroke(path("M", x, -188, "v -15"), "#5a4a78", 2.6)
    s.stroke("M -43 -203 H 43", "#5a4a78", 3)
    cone(s, 0, -230, 70, 38, "#b5573f")


def way_to_lighthouse(s, lit):
    s.line, s.outline, s.ink = 2.4, 0, "#2a2c58"
    sky_ = s.paint('<linearGradient id="%s" x2="0" y2="1"><stop stop-color="#2f3468"/><stop offset=".55" stop-color="#6f78ac"/>'
                   '<stop offset="1" stop-color="#f0b8a0"/></linearGradient>')
    s.add(f'<path d="{box(0, 0, 1280, 300)}" fill="{sky_}"/>')
    dice = random.Random(4)
    for _ in range(46):
        s.flat(circle(dice.uniform(0, 1280), dice.uniform(70, 190), dice.choice((1, 1.4, 2))), "#fff3d6", dice.uniform(.3, .9))
    for x, y, width, seed in ((170, 250, 380, 2), (1130, 246, 420, 5), (420, 262, 260, 7), (880, 262, 240, 9)):
        cloud(s, x, y, width, "#8f8fc0", .7, seed)
    s.wash(box(0, 276, 1280, 200), "#6f8fb8", "#34527f")
    for row in range(6):
        for i in range(13):
            s.stroke(path("M", i * 108 - 40 + row * 37 % 108, 292 + row * 24, "q 18 -9 36 0 q 18 9 36 0"), "#c9dcf0", 3, .5)
    if lit:
        for side in (-1, 1):
            beam = s.paint('<linearGradient id="%s" x1="' + ("1" if side < 0 else "0") + '" x2="' + ("0" if side < 0 else "1") + '"><stop stop-color="#fff3c0" stop-opacity=".7"/>'
                           '<stop offset="1" stop-color="#fff3c0" stop-opacity="0"/></linearGradient>')
            s.add(f'<path d="{soft([(642, 134), (642 + side * 560, 84), (642 + side * 560, 214)], 0)}" fill="{beam}"/>')
    for x, y, size in ((488, 318, .42), (860, 318, .4)):
        with s.at(x, y, size, -3):
            s.rope("M 0 -20 V -120", WOOD, 7)
            s.part(path("M 8 -116 Q 62 -70 60 -32 Q 30 -26 8 -32 Z"), "#fff0dc", 5, 2)
            s.part(path("M -6 -104 Q -44 -64 -42 -34 Q -22 -28 -6 -34 Z"), CORAL, 4, 2)
            s.part(path("M -62 -22 H 72 Q 58 12 10 12 Q -46 12 -62 -22 Z"), "#a4613f", 6, 2.2)
    # The cape, which rises towards the light
    cape = flow([(-60, 486), (120, 470), (290, 446), (420, 424), (496, 372), (560, 348), (642, 342), (730, 348), (800, 364), (880, 378), (1010, 392), (1130, 442),
                 (1340, 470), (1360, 760), (-80, 760)], tension=.9)
    with s.at(0, 10):
        s.stroke(cape, "#e8f4ff", 16, .5)
    s.part(cape, "#77a07e", 0, 3)
    s.wash(cape, "#8fb88a", "#4f7f74", .8)
    for _ in range(34):
        x, y = dice.uniform(0, 1280), dice.uniform(470, 700)
        s.flat(ellipse(x, y, dice.uniform(30, 90) * y / 640, 6 * y / 640), "#c9dca0", .18)
    s.flat(road(108), "#5f7a68", .5)
    s.part(road(94), "#ecd3a4", 3, 2)
    for x, y in way():
        for _ in range(2):
            s.flat(ellipse(x + dice.uniform(-24, 24) * near(y), y + dice.uniform(-13, 13) * near(y), dice.uniform(4, 9) * near(y), dice.uniform(2, 3.4) * near(y)), "#c9a878", .55)
    s.part(soft([(540, 360), (566, 338), (610, 332), (680, 332), (722, 340), (744, 362), (700, 372), (580, 372)], 10), "#8a84a4", 7, 2)
    with s.at(642, 350):
        old_lighthouse(s, lit)
    for x, y in ((40, 506), (250, 478), (366, 462), (1020, 440), (1110, 500), (1220, 470), (560, 452), (700, 440), (800, 452), (470, 420), (1080, 560)):
        tuft(s, x, y, .3 + near(y) * .7, "#5f9478")
    for x, y in ((84, 474), (420, 488), (668, 470), (986, 452), (812, 374)):
        lamp_post(s, x, y, near(y))


def keepers_house():
    s = Sketch(150, 130, 2.2, 0)
    s.ink = "#2a2c58"
    with s.at(75, 118, .62):
        s.flat(ellipse(0, 2, 104, 12), "#3f6a64", .4)
        s.part(box(34, -150, 20, 50, 2), "#8a7f9a", 3, 1.6)
        gable(s, 0, 0, 150, 70, 62, CORAL)
        for x in (-46, 46):
            window(s, x, -22, 26, 32)
        door(s, 0, 0, 30, 48)
    s.save(FOLDER + "hut", "windows")


def stop(name, color, lit):
    s = Sketch(72, 72, 2.4, 0)
    s.ink = "#2a2c58"
    if lit:
        s.glow(36, 34, 36, LAMP, 1)
    s.part(circle(36, 38, 27), darker(color, .35), 3, 1.4)
    s.part(circle(36, 34, 27), color, 3, 2)
    s.save(FOLDER + name, "windows")


def thing(name, color):
    return lambda s: THINGS[name](s, color)


EVENTS = {"letter": letter, "net": thing("knotted rope", "#b08a5a"), "door": sand_door, "pool": tide_pool, "crate": thing("market crate", "#d9905a"),
          "milestone": milestone, "boat": thing("parcel boat", CORAL), "signpost": thing("wooden signpost", CORAL), "fire": campfire,
          "shell": thing("pink shell", "#f7a6b8"), "bottle": bottle, "cat": keepers_cat, "wave": wave, "hail": mussel_hail, "fog": fog,
          "lights": dune_lights, "cart": thing("lantern stall", CORAL), "lighthouse": thing("old lighthouse", "#b5573f")}
ITEMS = {"oil": lamp_oil, "sandwich": sandwich, "biscuit": ships_biscuit, "tea": tea, "salts": salts, "mint": peppermint, "rope": coil_of_rope,
         "key_white": thing("iron key", "#f0ead8"), "key_black": thing("iron key", "#5a5478")}


def draw():
    for folder, pictures in (("event", EVENTS), ("item", ITEMS)):
        for name, paint in pictures.items():
            icon(FOLDER + folder + "/" + name, paint, folder="windows")
    scene = Sketch(1280, 720, origin=(160, 170))
    small_house(scene)
    scene.save(FOLDER + "house", "windows")
    for name, lit in (("road", True), ("road_dark", False)):
        scene = Sketch(1280, 720)
        way_to_lighthouse(scene, lit)
        scene.save(FOLDER + name, "windows")
    keepers_house()
    stop("stop", "#fff3da", False)
    stop("stop_lit", "#ffd46a", True)
    icon(FOLDER + "shell", lambda s: shell(s, "#f7c86a"), folder="windows")


if __name__ == "__main__":
    draw()
