"""The two torn pictures, and the backs of the pieces that cover them."""
import random

from scenes import cloud, island, tree
from things import *

FOLDER, SIDE, COLUMNS, ROWS = "jigsaw/", 144, 5, 4
WIDTH, HEIGHT = SIDE * COLUMNS, SIDE * ROWS


def knob(x0, y0, x1, y1, out):
    """One side of a piece, from corner to corner. `out` is 1 for a knob, -1 for a hole and 0 for the picture's edge."""
    if out == 0:
        return ["L", x1, y1]
    dx, dy = x1 - x0, y1 - y0

    def at(along, beside):
        return x0 + dx * along + dy * beside * out, y0 + dy * along - dx * beside * out
    return ["L", *at(.38, 0), "C", *at(.46, .02), *at(.32, .2), *at(.5, .21), "C", *at(.68, .2), *at(.54, .02), *at(.62, 0), "L", x1, y1]


def pieces():
    dice = random.Random(7)
    upright = [[dice.choice((-1, 1)) for _ in range(COLUMNS - 1)] for _ in range(ROWS)]
    level = [[dice.choice((-1, 1)) for _ in range(COLUMNS)] for _ in range(ROWS - 1)]
    colors = "#e0dbf8", "#ece8ff"
    edge = 36
    for row in range(ROWS):
        for column in range(COLUMNS):
            top = -level[row - 1][column] if row else 0
            right = upright[row][column] if column < COLUMNS - 1 else 0
            bottom = level[row][column] if row < ROWS - 1 else 0
            left = -upright[row][column - 1] if column else 0
            a, b = edge, edge + SIDE
            shape = path("M", a, a, *knob(a, a, b, a, top), *knob(b, a, b, b, right), *knob(b, b, a, b, bottom), *knob(a, b, a, a, left), "Z")
            s = Sketch(SIDE + 2 * edge, SIDE + 2 * edge, 2, 0)
            s.part(shape, colors[(row + column) % 2], 3, 1.4)
            s.save(f"{FOLDER}piece_{row * COLUMNS + column + 1}", "windows")
    s = Sketch(SIDE, SIDE, 2.4, 2.4)
    s.glow(SIDE / 2, SIDE / 2, 70, "#ffe9a0", .9)
    s.part(star(SIDE / 2, SIDE / 2, 34, round=4), GOLD, 4, 2.2)
    s.save(f"{FOLDER}ready", "windows")


def tray():
    """What the picture is put together in."""
    s = Sketch(WIDTH + 40, HEIGHT + 40, 2.8, 0)
    s.part(box(2, 2, WIDTH + 36, HEIGHT + 36, 18), "#c98f5a", 6, 3)
    s.part(box(16, 16, WIDTH + 8, HEIGHT + 8, 6), "#5a4a86", -4, 0)
    s.save(f"{FOLDER}tray", "windows")


def torn_map():
    s = Sketch(WIDTH, HEIGHT, 2.6, 0)
    s.wash(box(0, 0, WIDTH, HEIGHT), "#f6e7c0", "#e8cf98")
    dice = random.Random(3)
    for _ in range(60):
        x, y = dice.uniform(0, WIDTH), dice.uniform(0, HEIGHT)
        s.stroke(path("M", x, y, "q 8 -7 16 0 q 8 7 16 0"), "#c3a56a", 2.4, .5)
    for x, y, size in ((170, 170, 1.0), (560, 150, .9), (380, 330, 1.25), (150, 470, .85), (600, 450, 1.05)):
        s.flat(ellipse(x, y + 34 * size, 104 * size, 26 * size), "#b8955a", .35)
        s.part(flow([(x - 92 * size, y), (x - 40 * size, y - 44 * size), (x + 50 * size, y - 40 * size), (x + 96 * size, y + 4 * size), (x + 30 * size, y + 44 * size), (x - 50 * size, y + 40 * size)]), "#a9c98a", 8 * size, 2.4)
    for x, y, size in ((130, 160, .5), (208, 172, .42), (580, 146, .5), (120, 462, .42), (640, 440, .5), (330, 330, .6)):
        tree(s, x, y, size, "#6fa86a", int(x))
    for name, x, y, size, color in (("old lighthouse", 570, 436, .95, CORAL), ("striped tent", 178, 446, .7, CORAL), ("tall trophy", 400, 300, .9, GOLD), ("lantern stall", 520, 130, .7, "#f3bb3d"), ("open door", 166, 134, .6, "#8f7fd1")):
        if name in THINGS:
            with s.at(x - 48 * size, y - 60 * size, size):
                THINGS[name](s, color)
    trail = "M 166 190 C 230 250 300 240 352 306 M 420 344 C 500 380 500 300 540 190 M 470 372 C 540 400 540 430 560 470 M 340 360 C 280 440 230 440 200 470"
    s.add(f'<path d="{trail}" fill="none" stroke="#c04a4a" stroke-width="6" stroke-dasharray="4 16" stroke-linecap="round"/>')
    s.stroke("M 382 352 L 418 388 M 418 352 L 382 388", "#c04a4a", 9)
    with s.at(640, 70, .8):
        s.part(circle(0, 0, 44), "#fff3d6", 4, 2)
        s.part(star(0, 0, 40, 12, 4, 2), "#c98a3a", 3, 1.6)
    s.stroke(box(10, 10, WIDTH - 20, HEIGHT - 20, 14), "#b5894a", 5)
    s.save(f"{FOLDER}picture_1410", "windows")


def torn_portrait():
    s = Sketch(WIDTH, HEIGHT, 2.6, 0)
    s.wash(box(0, 0, WIDTH, HEIGHT), "#5a6fae", "#e8a8b8")
    s.glow(360, 250, 300, "#ffe9c8", .7)
    for x, y, width in ((120, 120, 180), (610, 90, 160), (90, 330, 130), (650, 300, 150)):
        cloud(s, x, y, width, "#fff0f4", .8, x)
    # A lady of old in a great ruff, who can't quite keep a straight face.
    s.part(path("M 130 640 C 140 470 250 420 360 420 C 470 420 580 470 590 640 Z"), "#8a3f6a", 12, 3)
    s.part(path("M 300 450 L 360 540 L 420 450 Z"), "#fff0e0", 4, 2, 3, False)
    s.part(path("M 318 360 H 402 L 410 460 H 310 Z"), "#f3c3a6", 5, 2.4)
    for turn in range(200, 701, 20):
        x, y = 360 + 112 * math.cos(math.radians(turn)), 408 + 30 * math.sin(math.radians(turn))
        s.part(ellipse(x, y, 27, 24), "#fff8ee", 4, 2)
    s.part(path("M 236 250 C 200 60 520 60 484 250 C 500 330 470 360 450 380 H 270 C 250 360 220 330 236 250 Z"), "#6a4630", 10, 3)
    s.part(path("M 268 230 C 268 140 452 140 452 230 C 456 320 410 392 360 392 C 310 392 264 320 268 230 Z"), "#ffd9bd", 8, 3)
    s.part(path("M 262 236 C 270 150 330 150 360 196 C 400 150 450 160 458 236 C 470 130 410 100 360 104 C 310 100 250 130 262 236 Z"), "#7a5238", 6, 2.6)
    s.part(ellipse(318, 258, 15, 19), "#3a2b50", 2, 1.6)
    s.gleam(313, 250, 5, 6)
    s.stroke("M 384 262 Q 402 246 420 260", INK, 7)
    s.stroke("M 300 222 Q 316 212 334 220 M 386 222 Q 402 210 420 218", "#6a4630", 6)
    s.stroke("M 360 268 Q 352 292 364 296", darker("#ffd9bd", .3), 5)
    s.stroke("M 326 326 Q 366 350 402 318", "#b5405a", 7)
    for x in (296, 424):
        s.flat(circle(x, 302, 17), "#ff9aa0", .5)
    for x in (258, 462):
        s.part(drop(x, 322, 12), "#8fe0e8", 3, 1.6)
    with s.at(360, 106, .8):
        s.part(path("M -70 20 L -82 -44 L -40 -14 L 0 -62 L 40 -14 L 82 -44 L 70 20 Q 0 38 -70 20 Z"), GOLD, 6, 2.6)
        for x, y, color in ((-82, -46, CORAL), (0, -64, "#8fd0f0"), (82, -46, CORAL)):
            s.part(circle(x, y, 10), color, 2, 1.6)
    s.part(circle(360, 490, 18), "#8fe0e8", 5, 2.4)
    for width, color in ((30, "#a8742c"), (20, "#f0c050"), (6, "#fff0b8")):
        s.add(f'<rect x="{15}" y="{15}" width="{WIDTH - 30}" height="{HEIGHT - 30}" fill="none" stroke="{color}" stroke-width="{width}"/>')
    s.save(f"{FOLDER}picture_1411", "windows")


def draw():
    pieces()
    tray()
    torn_map()
    torn_portrait()


if __name__ == "__main__":
    draw()
