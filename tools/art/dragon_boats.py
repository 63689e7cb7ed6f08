"""The regattas: their boats, the harbour, the sea that runs past, and the water around a hull."""
import random

from effects import keys
from icons import *
from scenes import academy, cloud, isle_with_house, lights, lamp_post
from flappy import effect

FOLDER = "activities/1060/"

# Hull, trim, mane, and what it has besides.
FIRST = (("#f08a5f", "#fff0d8", "#ffd35a", "fins"), ("#c9824f", "#6fcfc0", "#7fe0d0", "spots"),
         ("#4fae8a", "#fff3c0", "#e9f7c4", "feathers"), ("#d9434a", "#ffd04f", "#ff9a3c", "lanterns"))
MOONLIT = (("#6f86c9", "#e8efff", "#b9c9f5", "fins"), ("#7a6ac4", "#a8e0f0", "#d9ccff", "spots"),
           ("#3f8aa8", "#e0f4ff", "#a8e6f2", "feathers"), ("#3a3f86", "#ffe08a", "#9fb4ff", "lanterns"))


def head(s, color, trim, mane):
    """Looks to the right; the neck ends at (0, 0)."""
    s.part(path("M -34 12 C -20 -30 -50 -70 -22 -108 L -62 -96 L -44 -74 L -70 -58 L -48 -42 L -66 -20 L -46 -10 L -54 14 Z"), mane, 5, 2.4)
    s.part(path("M -40 14 C -18 -28 -52 -84 -8 -118 C 12 -134 40 -130 52 -116 C 72 -112 92 -100 94 -84 C 94 -70 78 -66 62 -70 "
                "C 40 -74 28 -66 26 -48 C 24 -26 40 -4 34 16 Z"), color, 9, 2.8)
    for y in (-50, -32, -14):
        s.stroke(path("M", -20, y, "q 16 9 40 -2"), trim, 5, .9)
    s.part(path("M 24 -64 C 44 -62 66 -56 78 -60 C 74 -44 44 -42 28 -50 Z"), "#fff6e3", 3, 2)
    for x in (-12, 12):
        s.part(path("M", x, -118, "C", x - 6, -150, x - 30, -152, x - 38, -168, "C", x - 10, -168, x + 14, -146, x + 14, -122, "Z"), GOLD, 4, 2.2)
    s.part(circle(34, -98, 11), "#fffaf0", 2, 0, 2.6, False)
    s.flat(circle(38, -97, 5.5), INK)
    s.flat(circle(40, -99, 2), WHITE)
    s.stroke("M 20 -114 Q 34 -120 46 -108", INK, 4.5)
    s.flat(circle(82, -92, 3.2), INK)
    s.stroke("M 84 -78 Q 104 -70 108 -50 M 78 -74 Q 90 -58 88 -42", GOLD, 4)


def dragon_boat(name, color, trim, mane, extra):
    """780 x 330. The crew stands behind the rail, whose upper edge lies 108 above the foot."""
    s = Sketch(780, 330, 2.8, 2.6, origin=(-60, 0))
    # The tail
    s.part(path("M 96 236 C 40 226 24 176 50 140 C 58 128 74 130 76 142 C 62 150 62 170 84 182 C 100 190 118 204 122 226 Z"), color, 8, 2.6)
    s.part(path("M 60 142 L 26 122 L 44 112 L 34 86 L 62 98 L 76 72 L 86 104 L 104 108 L 80 146 Z"), mane, 5, 2.4)
    with s.at(566, 236, 1.12):
        head(s, color, trim, mane)
    hull = path("M 66 206 Q 84 224 130 222 H 540 Q 580 222 604 200 C 608 262 560 324 480 326 H 180 C 104 324 62 270 66 206 Z")
    s.part(hull, color, 13, 3.2)
    # Scales along its side
    for row in range(3):
        for i in range(13 - row):
            x, y = 128 + i * 33 + row * 16, 252 + row * 21
            s.stroke(path("M", x - 15, y, "q 15 19 30 0"), darker(color, .28), 3.2, .75)
    if extra == "spots":
        for i in range(7):
            s.flat(circle(150 + i * 58, 270 + i % 2 * 22, 10), trim, .85)
    if extra == "fins":
        for x in (200, 330, 460):
            s.part(path("M", x - 26, 262, "q 26 -12 52 0 q -8 36 -40 40 q 6 -18 -12 -40 Z"), lighter(color, .45), 4, 2)
    if extra == "feathers":
        for i in range(6):
            with s.at(170 + i * 62, 262, 1, 18):
                s.part(path("M 0 0 C 16 10 18 34 2 50 C -14 34 -14 12 0 0 Z"), mix(trim, color, .2), 3, 1.8)
                s.stroke("M 1 8 V 42", darker(color, .3), 2.4, .7)
    # The rail, with a knob at each place
    s.part(path("M 62 208 Q 84 224 130 222 H 540 Q 582 222 606 200 L 608 216 Q 584 240 540 240 H 130 Q 82 240 60 222 Z"), trim, 5, 2.4)
    for x in (150, 310, 470):
        s.part(circle(x, 231, 10), GOLD, 3, 1.8)
    if extra == "lanterns":
        for x in (110, 230, 390, 540):
            s.glow(x, 266, 40, "#ffe9a0", .95)
            s.part(soft([(x - 12, 252), (x + 12, 252), (x + 15, 280), (x - 15, 280)], 7), "#ffdf8a", 4, 2)
            s.part(box(x - 10, 244, 20, 9, 3), RED, 2, 1.4)
    s.save(name, "windows")


def shore(scene, sky_, far, glow_, night=False):
    """The far side: sky, isles and the harbour town under strings of lanterns."""
    dice = random.Random(4)
    scene.wash(box(0, 0, 1280, 400), *sky_)
    scene.glow(930, 250, 420, glow_, .9)
    scene.flat(circle(930, 236, 46), lighter(glow_, .7), .95)
    if night:
        for _ in range(70):
            scene.flat(sparkle(dice.uniform(0, 1280), dice.uniform(10, 250), dice.uniform(2, 6)), "#fffbe8", .8)
    for x, y, width, seed in ((190, 130, 330, 2), (640, 90, 280, 5), (1120, 150, 330, 7)):
        cloud(scene, x, y, width, mix(sky_[1], WHITE, .55), .8, seed)
    scene.air = (sky_[1], .4)
    with scene.at(250, 262, .34):
        academy(scene, 0, 0)
    isle_with_house(scene, 1080, 176, .5, 4, CORAL)
    scene.air = None
    scene.wash(flow([(-60, 420), (-40, 318), (130, 292), (300, 322), (470, 300), (660, 330), (860, 306), (1040, 328), (1200, 296), (1340, 320), (1340, 420)], True, .5), far, darker(far, .25))
    for i, x in enumerate(range(40, 1280, 86)):
        color, high = (CORAL, GOLD, LAVENDER, MINT)[i % 4], 44 + i * 37 % 30
        scene.part(box(x - 24, 378 - high, 48, high, 2), mix("#f3dfc8", far, .15), 5, 1.6, 1.8)
        scene.part(soft([(x - 31, 380 - high), (x, 350 - high), (x + 31, 380 - high)], 3), mix(color, far, .15), 4, 1.6, 1.8)
        scene.flat(box(x - 8, 390 - high, 16, 18, 4), "#ffe9a0")
        scene.glow(x, 399 - high, 26, "#ffe9a0", .7)
    for start in range(-40, 1280, 330):
        lights(scene, (start, 268), (start + 330, 268), 42, 7, .62)
    scene.part(box(-10, 374, 1300, 16, 2), WOOD, 5, 1.6)


def waves(scene, width, top, foot, colors, seed=3):
    """Water whose right edge goes on at its left one."""
    deep, light = colors
    dice = random.Random(seed)
    crest = [(x, top + 6 * math.sin(x / width * math.tau * 8)) for x in range(0, width + 1, 20)]
    scene.wash(path("M", 0, foot, "L", *[value for point in crest for value in point], "L", width, foot, "Z"), light, deep)
    rows = 9
    for row in range(rows):
        y, size = top + 18 + (foot - top - 24) * (row / rows) ** 1.25, .5 + row * .16
        count = 13 - row // 2
        for i in range(count):
            x = (i + dice.uniform(.1, .7)) * width / count
            for at in (x, x - width):
                scene.stroke(path("M", at, y, "q", 17 * size, -11 * size, 34 * size, 0, "q", 17 * size, 9 * size, 34 * size, 0), lighter(light, .65), 2.4 + row * .35, .35 + .04 * row)
    for i in range(6):
        x, y = (i + dice.uniform(.2, .8)) * width / 6, top + dice.uniform(.1, .85) * (foot - top)
        for at in (x, x - width):
            scene.flat(sparkle(at, y, 9), WHITE, .85)


def sea_and_harbour(folder, place_, sky_, far, glow_, water, night=False):
    sea = Sketch(1280, 400, 2.4, 0)
    waves(sea, 1280, 10, 400, water)
    for x, y, size in ((300, 70, .7), (930, 110, .9)):  # buoys with a lantern
        with sea.at(x, y, size):
            sea.flat(ellipse(0, 34, 34, 7), WHITE, .5)
            sea.glow(0, -12, 50, "#ffe9a0", .8)
            sea.part(path("M -26 30 Q 0 40 26 30 L 14 0 H -14 Z"), CORAL, 5, 2)
            sea.part(box(-9, -24, 18, 24, 5), "#ffe9a0", 3, 1.8)
            sea.part(soft([(-14, -22), (0, -38), (14, -22)], 3), RED, 2, 1.6)
    sea.save(folder + "sea", "windows")
    back = Sketch(1280, 720, 2.4, 0)
    shore(back, sky_, far, glow_, night)
    waves(back, 1280, 384, 720, water, 8)
    back.save(place_)


def water_effects():
    def foam(pen):
        pen.flat(flow([(-64, 8), (-40, -10), (-12, -4), (10, -16), (38, -6), (64, 6), (30, 14), (-30, 15)]), WHITE, .85)
        pen.flat(flow([(-44, 9), (-20, 0), (20, -2), (44, 8), (0, 12)]), "#bfeaf5", .9)

    def spray(pen):
        pen.flat(drop(0, 0, 9), "#e9faff", .95)
        pen.flat(circle(-2, 2, 3), WHITE)

    def arc(pen):
        pen.flat(path("M -70 26 C -40 24 0 10 20 -40 C 34 -10 56 10 84 14 C 50 26 -20 34 -70 26 Z"), "#d3f4fb", .9)
        pen.stroke("M -46 20 C -16 16 8 0 20 -28", WHITE, 6, .9)

    def line(pen):
        pen.flat(path("M -110 0 Q 0 -5 110 0 Q 0 5 -110 0 Z"), WHITE, .9)

    parts = {"foam": foam, "spray": spray, "arc": arc, "line": line}
    folder = "skeletons/ui_effect/activity_dragonboat/dragonboat_"

    def bob(x, y, size, start, length=2.0, far=0):
        half = length / 2
        return ("foam", (x, y), {"move": keys((0, 0, 0), (half, far, 4), (length, 0, 0)), "scale": keys((0, size, size), (half, size * 1.15, size), (length, size, size))},
                ((0, .5 + start * .3), (half, .9 - start * .3), (length, .5 + start * .3)))
    effect(folder + "normal", {"foam": foam}, {"texiao": (2, [bob(-190, -24, 1, 0), bob(-60, -30, 1.2, 1), bob(80, -30, 1.2, 0), bob(210, -24, 1, 1)])}, ("texiao",))

    def thrown(i, way, high, length=.6):
        start = i * length / 6 + .01
        return ("spray", (-10, 0), {"move": keys((0, 0, 0), (start, 0, 0), (start + .3, way * .6, high, "out"), (start + .5, way, -6, "in")), "scale": keys((0, .6), (length * 2, 1.2))},
                ((0, 0), (start, 0), (start + .02, 1), (start + .4, .9), (start + .5, 0), (length * 2, 0)))
    wake = [("foam", (-30 - i * 34, -8 - i % 2 * 6), {"move": keys((0, 20, 0), (.6, -30, 0, "linear"), (1.2, -80, 0, "linear")), "scale": keys((0, .5), (1.2, 1.1))},
             ((0, 0), (.2 + i * .1, .95), (1.2, 0))) for i in range(3)]
    effect(folder + "move", {"foam": foam, "spray": spray}, {"texiao": (1.2, wake + [thrown(i, -60 - i * 14, 40 + i * 9) for i in range(5)])}, ("texiao",))

    bow = [("arc", (300, -34), {"scale": keys((0, 1.1, 1), (.2, 1.3, 1.25), (.4, 1.1, 1))}, ((0, .95), (.4, .95))),
           ("arc", (120, -44), {"scale": keys((0, .8, .6), (.2, .9, .8), (.4, .8, .6))}, ((0, .7), (.4, .7)))]
    rush = [("line", (260 - i * 120, 150 - i * 53 % 140), {"move": keys((0, 180, 0), (.4, -220, 0, "linear"))}, ((0, 0), (.1, .8), (.3, .8), (.4, 0))) for i in range(5)]
    effect(folder + "accelerate", {"arc": arc, "line": line}, {"texiao": (.4, bow + rush)}, ("texiao",))


def oar(s):
    s.part(box(-5.5, -54, 11, 74, 5), WOOD, 4, 2)
    s.part(box(-15, -60, 30, 11, 5), CORAL, 3, 1.8)
    s.part(path("M -7 14 C -22 24 -22 50 0 58 C 22 50 22 24 7 14 Z"), "#ffe0a0", 5, 2.4)
    s.stroke("M 0 22 V 48", CORAL, 5)


def swirl(s):
    for turn, color, width in ((0, "#7fc4e8", 13), (120, "#d3f4fb", 9), (240, "#4f94cc", 13)):
        with s.at(turn=turn):
            s.stroke("M 70 -6 C 66 -58 0 -78 -38 -46 C -66 -20 -44 30 -8 28 C 18 26 18 -4 0 -4", color, width)


def paddle():
    s = Sketch(190, 190, 3, 3)
    with s.at(95, 95, 1.5, 28):
        oar(s)
    s.save(FOLDER + "paddle", "windows")
    knob = Sketch(200, 200, 3, 2.6)
    knob.part(circle(100, 100, 88), "#3fa79b", 9, 3.4)
    knob.part(circle(98, 98, 70), "#8fe0d0", -4, 0, 2.4, False)
    knob.save(FOLDER + "knob", "windows")
    way = Sketch(632, 16, 0, 0)
    way.wash(box(0, 0, 632, 16, 8), "#a8ecc0", "#3fa78a")
    way.flat(box(6, 3, 620, 4, 2), WHITE, .5)
    way.save(FOLDER + "way", "windows")
    pool = Sketch(200, 200, 2.6, 2)
    pool.part(circle(100, 100, 86), "#2f5f9a", 7, 2.6)
    with pool.at(100, 100):
        swirl(pool)
    pool.save(FOLDER + "whirlpool", "windows")


def curl(s, color, light):
    """A great wave that breaks to the left, around (0, 0)."""
    s.part(path("M -120 96 C -96 40 -118 4 -84 -44 C -46 -96 40 -104 96 -52 C 128 -20 130 50 128 96 Z"), color, 10, 3)
    s.part(path("M -84 -44 C -128 -22 -126 22 -96 30 C -104 6 -84 -16 -58 -14 C -30 -12 -22 12 -34 30 C 10 6 -4 -52 -84 -44 Z"), light, 5, 2.4)
    for i in range(3):
        s.stroke(path("M", 6 + i * 32, -44 + i * 16, "C", 26 + i * 30, -10, 26 + i * 30, 40, 8 + i * 34, 84), light, 6, .7)


def moonlit_signs():
    folder = "activities/1104/"
    ring = Sketch(130, 130, 0, 0)
    ring.stroke(circle(65, 65, 58), WHITE, 7, .9)
    ring.save(folder + "boating/circle", "windows")
    sign = Sketch(200, 200, 3, 2.6)
    sign.part(circle(100, 100, 88), "#3f5fae", 9, 3.4)
    with sign.at(100, 104, .56):
        curl(sign, "#6f9fe0", "#d9ecff")
    sign.save(folder + "boating/wave", "windows")
    mark = Sketch(8, 28, 0, 0)
    mark.flat(box(1, 1, 6, 26, 3), "#ffe9a8")
    mark.save(folder + "boating/icon_fragment", "windows")

    def moon(s):
        s.part(path("M 42 34 A 16 16 0 1 0 54 56 A 14 14 0 0 1 42 34 Z"), "#fff0b8", 2, 1.4, 2.4, False)

    def pearl(s):
        s.part(path("M 8 54 C 8 84 88 84 88 54 C 78 66 62 62 48 70 C 34 62 18 66 8 54 Z"), "#8f9fe0", 5, 2.4)
        s.part(circle(48, 42, 27), "#eef3ff", 7, 2.6)
        s.gleam(38, 32, 9)
    icon(folder + "ticket", ticket, folder="windows", color="#5a6fc4", mark=moon)
    icon(folder + "pearl", pearl, folder="windows")

    # What to do: strike, keep away, strike ten times
    tip = Sketch(1000, 460, 3, 3)
    tip.part(box(10, 10, 980, 440, 30), "#2f3a78", 8, 3)
    for i in range(3):
        x = 180 + i * 320
        tip.part(box(x - 140, 50, 280, 360, 22), "#dfe6ff", 6, 2.4)
        with tip.at(x, 180):
            if i == 0:
                tip.part(circle(0, 0, 88), "#3fa79b", 9, 3)
                with tip.at(0, 0, 1.3, 28):
                    oar(tip)
            elif i == 1:
                tip.part(circle(0, 0, 88), "#2f5f9a", 7, 2.6)
                swirl(tip)
            else:
                with tip.at(size=.85):
                    curl(tip, "#5f8fd6", "#d9ecff")
        if i == 0:
            tip.stroke(path("M", x - 36, 338, "l 26 28 l 50 -58"), "#2f8a4a", 18)
        elif i == 1:
            tip.stroke(path("M", x - 30, 308, "l 60 60 m 0 -60 l -60 60"), "#c8384a", 18)
        else:
            for dot in range(10):
                tip.part(circle(x - 92 + dot % 5 * 46, 318 + dot // 5 * 44, 16), "#3fa79b", 3, 1.8)
    tip.save(folder + "main/tip_pic", "windows")


def passing_effects():
    folder = "skeletons/ui_effect/dragon_boat2/dragonboat2_event"

    def spray(pen):
        pen.flat(drop(0, 0, 10), "#e9faff", .95)

    def wave(pen):
        with pen.at(size=.95):
            curl(pen, "#4f7fce", "#cfe6ff")

    def pool(pen):
        pen.flat(ellipse(0, 0, 120, 44), "#2f5f9a", .9)
        pen.stroke("M 100 -4 C 90 -36 -20 -46 -66 -24 C -100 -4 -60 26 -10 22 C 30 18 30 0 0 -2", "#a8dcf4", 9, .9)
    rise = {"move": keys((0, 0, 0), (.5, 0, 26), (1, 0, 0)), "scale": keys((0, 2.6, 2.5), (.5, 2.6, 2.7), (1, 2.6, 2.5))}
    foam = [("spray", (-280 + i * 40, 10), {"move": keys((0, 0, 0), (.5, -50 - i * 8, 60 + i * 14, "out"), (1, -110, -120, "in"))},
             ((0, 0), (.1 + i * .05, 1), (.8, .8), (1, 0))) for i in range(5)]
    effect(folder + "1", {"wave": wave, "spray": spray}, {"texiao": (1, [("wave", (0, -120), rise, ((0, 1), (1, 1))), *foam])}, ("texiao",))
    turning = {"scale": keys((0, 1.8, 1.8), (.4, 1.95, 1.7), (.8, 1.8, 1.8))}
    effect(folder + "2", {"pool": pool, "spray": spray}, {"texiao": (.8, [
        ("pool", (0, 0), turning, ((0, 1), (.8, 1))),
        *(("spray", (-120 + i * 60, 10), {"move": keys((0, 0, 0), (.4, i * 12 - 24, 70, "out"), (.8, i * 20 - 40, 0, "in"))},
           ((0, 0), (.1, 1), (.6, .9), (.8, 0))) for i in range(5))])}, ("texiao",))


def draw():
    for folder, looks in ((FOLDER, FIRST), ("activities/1104/", MOONLIT)):
        for number, look in enumerate(looks, 1):
            dragon_boat(f"{folder}boat{number}", *look)
    sea_and_harbour(FOLDER, "maps/dragon_boat_back", ("#3f8fb0", "#ffd9a0"), "#5f9a8a", "#ffe9b0", ("#1f7a94", "#7fd4cc"))
    sea_and_harbour("activities/1104/", "maps/dragon_boat2_back", ("#1f2458", "#6a6ab0"), "#3a4a7a", "#dfe8ff", ("#1f2f68", "#6f94cc"), True)
    water_effects()
    paddle()
    moonlit_signs()
    passing_effects()


if __name__ == "__main__":
    draw()
