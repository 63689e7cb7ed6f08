"""Round the Market Square: its places, dice and cards."""
import random
from math import cos, pi, sin

from icons import *
from scenes import *
from things import THINGS

FOLDER = "activities/1409/"
GREEN_CLOTH = "#86c95f"


# -- Dice and cards

SPOTS = {1: [(0, 0)], 2: [(-1, -1), (1, 1)], 3: [(-1, -1), (0, 0), (1, 1)], 4: [(-1, -1), (1, -1), (-1, 1), (1, 1)],
         5: [(-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1)], 6: [(-1, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (1, 1)]}


def face(number, color="#fff6e3", ink="#7a3f2a"):
    def draw(s):
        s.part(box(10, 10, 76, 76, 16), color, 7, 3)
        for x, y in SPOTS[number]:
            s.flat(circle(48 + x * 21, 48 + y * 21, 9 if number > 1 else 13), RED if number == 1 else ink)
    return draw


def passer_by(s):
    s.part(box(16, 6, 64, 84, 8), "#ffe9c4", 5, 2.4)
    s.part(path("M 30 76 C 30 50 66 50 66 76 Z"), "#5f8fe0", 4, 2)
    s.part(circle(48, 42, 14), "#f5cfa8", 3, 2)
    s.part(path("M 32 36 H 64 L 58 30 V 20 H 38 V 30 Z"), "#6a4a8a", 3, 2)


def vip_card(s):
    s.part(box(8, 20, 80, 56, 9), "#6a4a8a", 6, 2.6)
    s.stroke(box(15, 27, 66, 42, 5), GOLD, 2.6)
    s.part(star(48, 48, 17, round=3), GOLD, 4, 2)


def stamp(s):
    s.part(soft([(14, 14), (82, 14), (82, 82), (14, 82)], 4), "#fff6e3", 5, 2.4)
    s.part(box(23, 23, 50, 50, 4), GREEN_CLOTH, 0, 0, 2.6, False)
    s.part(star(48, 48, 18, round=3), GOLD, 3, 1.8)


def small_things():
    for number in SPOTS:
        icon(f"{FOLDER}die_{number}", face(number), folder="windows")
    icon(FOLDER + "die", face(5), folder="windows")
    icon(FOLDER + "loaded_die", face(6, GOLD, "#6a3a1c"), folder="windows")
    for thing in (passer_by, vip_card, stamp):
        icon(FOLDER + thing.__name__, thing, folder="windows")


# -- What stands around the square. Each stands on y 0 and reaches to about -100.

def awning(s, y, wide, color, count=5):
    step = wide / count
    for i in range(count):
        s.part(path("M", -wide / 2 + i * step, y, "h", step, "v 12 q", -step / 2, 10, -step, 0, "Z"), color if i % 2 == 0 else "#fff6e3", 2, 1, 1.6)


# Each shop has its own colours, roof and sign, and grows by a floor with each level.

def lollipop(s, _):
    s.rope("M 48 56 V 92", CREAM, 7)
    s.part(circle(48, 36, 30), "#f59ac0", 5, 2.4)
    s.stroke("M 48 36 q 8 -9 13 2 q 2 16 -14 17 q -20 -2 -18 -22 q 5 -14 20 -13", "#fff6fb", 5)


SHOPS = {"button": ("#f2dcb4", CORAL, "button", CORAL, "gable"), "candle": ("#e4d6f2", "#8a6fd6", "candle", GOLD, "pointed"),
         "tea": ("#dcefd0", "#5fae7a", "teapot", "#8fd0f0", "bent"), "hat": ("#f7d9c8", "#b5405a", "top hat", "#5a4a86", "flat"),
         "toy": ("#fff0c4", "#ef7a3d", "teddy", "#c98a5a", "steps"), "sweet": ("#ffdfe8", "#f06f9a", None, None, "round"),
         "book": ("#d8e2f4", "#4f6fb8", "book", CORAL, "gable"), "lamp": ("#f7e3b0", "#c98a2f", "lantern", GOLD, "pointed"),
         "shoe": ("#ead6c2", "#8a5f3f", "boots", CORAL, "bent"), "map": ("#d2ecec", "#2f8f9a", "folded map", GOLD, "flat"),
         "flower": ("#e6f4cf", "#e0709a", "flower", "#f59ac0", "round")}


def roof(s, kind, y, wide, color):
    """What lies on the walls, and reaches some 22 above them."""
    half = wide / 2 + 6
    shapes = {"gable": soft([(-half, y), (0, y - 26), (half, y)], 3),
              "pointed": soft([(-half, y), (-half + 10, y - 10), (0, y - 32), (half - 10, y - 10), (half, y)], 3),
              "bent": path("M", -half, y, "Q", -half + 12, y - 4, -half + 16, y - 20, "H", half - 16, "Q", half - 12, y - 4, half, y, "Z"),
              "flat": soft([(-half, y), (-half, y - 9), (-half + 8, y - 9), (-half + 8, y - 18), (half - 8, y - 18), (half - 8, y - 9), (half, y - 9), (half, y)], 2),
              "steps": soft([(-half, y), (-half, y - 9), (-half + 16, y - 9), (-half + 16, y - 18), (-10, y - 18), (-10, y - 27), (10, y - 27), (10, y - 18), (half - 16, y - 18), (half - 16, y - 9), (half, y - 9), (half, y)], 1.5),
              "round": path("M", -half, y, "C", -half, y - 30, half, y - 30, half, y, "Z")}
    s.part(shapes[kind], color, 5, 2.2)


def shop(s, name, level):
    color, cloth, sign, sign_color, top = SHOPS[name]
    wide = 78 + 6 * level
    high = 40 + 19 * level
    s.part(box(-wide / 2, -high, wide, high, 3), color, 6, 2)
    roof(s, top, -high, wide, mix(darker(cloth, .25), "#6a4a6a", .2))
    for floor in range(1, level):
        for x in (-27, 27) if floor == level - 1 else (-27, 0, 27):
            window(s, x, -42 - 19 * floor, 13, 14)
    door(s, -wide / 2 + 17, 0, 18, 28)
    window(s, 13, -7, 34, 20)
    awning(s, -42, wide + 10, cloth, 7)
    if level == 3:
        s.stroke(path("M", wide / 2 - 8, -high - 6, "v -22"), WOOD, 3)
        s.part(soft([(wide / 2 - 8, -high - 28), (wide / 2 + 10, -high - 23), (wide / 2 - 8, -high - 17)], 1), GOLD, 2, 1, 1.6)
    with s.above(), s.at(0, -high - 4):
        s.part(circle(0, 0, 24), "#fff6e3", 3, 1.8)
        with s.at(-19, -19, .396):
            (THINGS[sign] if sign else lollipop)(s, sign_color)


def gate(s):
    for x in (-44, 22):
        s.part(box(x, -72, 22, 72, 2), "#c9bcae", 5, 2)
        s.part(path("M", x - 4, -72, "L", x + 11, -94, "L", x + 26, -72, "Z"), CORAL, 4, 2)
    s.part(path("M -24 0 V -40 C -24 -66 24 -66 24 -40 V 0 H 14 V -36 C 14 -50 -14 -50 -14 -36 V 0 Z"), "#b5a89a", 3, 2)
    s.part(star(0, -70, 10, round=2), GOLD, 2, 1.4)


def bank(s):
    s.part(box(-48, -10, 96, 10, 2), "#d9d0c4", 2, 2)
    for x in (-40, -16, 8, 32):
        s.part(box(x, -54, 11, 44, 2), "#f2ece2", 3, 1.6)
    s.part(box(-48, -62, 96, 9, 2), "#d9d0c4", 2, 2)
    s.part(soft([(-54, -62), (0, -94), (54, -62)], 2), "#e8dfd2", 4, 2)
    s.part(circle(0, -73, 8), GOLD, 2, 1.4)


def notice(s):
    s.part(box(-5, -64, 10, 64, 2), WOOD, 4, 2)
    s.part(box(-36, -88, 72, 50, 5), "#b5794a", 5, 2)
    s.part(soft([(-24, -80), (20, -82), (22, -48), (-22, -46)], 2), "#fff6e3", 2, 1.6)
    s.stroke("M -14 -72 h 26 M -14 -64 h 20 M -13 -56 h 24", "#7a5a4a", 2.4)


def board(s):
    with s.at(-48, -98, 1):
        THINGS["errand list"](s, GREEN_CLOTH)


def wheel(s):
    s.rope("M 0 -50 L -26 0 M 0 -50 L 26 0", WOOD, 7)
    s.part(circle(0, -56, 40), WOOD, 4, 2.2)
    colors = (RED, "#fff0d8", "#5f8fe0", GOLD, "#fff0d8", "#5fae7a", "#8a6fd6", "#fff0d8")
    for i, color in enumerate(colors):
        a, b = i * pi / 4, (i + 1) * pi / 4
        s.flat(path("M 0 -56 L", 33 * cos(a), -56 + 33 * sin(a), "A 33 33 0 0 1", 33 * cos(b), -56 + 33 * sin(b), "Z"), color)
    s.part(circle(0, -56, 8), GOLD, 2, 1.4)
    s.part(soft([(-7, -104), (7, -104), (0, -88)], 2), RED, 2, 1.4)


def pipes(s):
    s.part(ellipse(0, -10, 50, 15), "#b8aea6", 4, 2)
    s.part(ellipse(0, -13, 38, 9), "#6fc4e0", 2, 1.4)
    for way in ("M -30 -16 V -50 H 0 V -76", "M 30 -16 V -34 H 8"):
        s.rope(way, "#c98a4a", 11)
    for x, y in ((-30, -50), (0, -50)):
        s.part(box(x - 9, y - 9, 18, 18, 3), "#e0a860", 2, 1.4)
    s.stroke("M 0 -82 q -3 -14 -16 -8 M 0 -82 q 3 -14 16 -8", "#8fd8ee", 5)


def collector(s):
    s.part(box(-40, -34, 80, 34, 3), "#5f7a4a", 5, 2)
    s.part(path("M -26 -34 C -26 -70 26 -70 26 -34 Z"), "#4a5f3a", 4, 2)
    s.part(circle(0, -66, 17), "#f0d0a8", 3, 2)
    s.part(path("M -26 -74 H 26 L 17 -80 V -102 H -17 V -80 Z"), "#3f4a33", 4, 2)
    s.part(box(-18, -84, 36, 6, 1), GOLD, 1, 1, 1.6)
    s.stroke("M -11 -58 q 5 -6 11 -1 q 6 -5 11 1", "#5a3f2a", 4)
    for x in (-7, 7):
        s.flat(circle(x, -69, 2.4), INK)
    s.part(soft([(10, -30), (36, -34), (38, -10), (12, -6)], 2), "#fff6e3", 2, 1.6)


def places():
    for name in SHOPS:
        for level in (1, 2, 3):
            s = Sketch(120, 148, 2.2, 1.8)
            with s.at(60, 143):
                shop(s, name, level)
            s.save(f"{FOLDER}shop_{name}_{level}", "windows")
    for place in (gate, bank, notice, board, wheel, pipes, collector):
        s = Sketch(120, 132, 2.2, 1.8)
        with s.at(60, 127):
            place(s)
        s.save(FOLDER + place.__name__, "windows")


# The square from above: a street around a lawn, and in its middle the round where the die is thrown

LEFT, RIGHT, TOP, BOTTOM, STREET = 30, 1246, 101, 711, 144   # the street's outer edge, and how wide it is


def tile():
    s = Sketch(130, 116, 2, 0)
    s.flat(box(4, 7, 122, 107, 16), "#8a5f4a", .35)
    s.part(box(4, 3, 122, 107, 16), "#fdf1d8", 4, 2, 1.6)
    s.save(FOLDER + "tile", "windows")


def flags(s, x0, x1, y, sag):
    s.stroke(path("M", x0, y, "Q", (x0 + x1) / 2, y + sag * 2, x1, y), "#5a4a66", 2.2)
    count = int((x1 - x0) / 34)
    for i in range(1, count):
        t = i / count
        x, top = x0 + (x1 - x0) * t, y + 4 * t * (1 - t) * sag
        s.part(soft([(x - 10, top), (x + 10, top), (x, top + 22)], 1), (CORAL, "#fff0d0", GOLD, "#8fb8f0")[i % 4], 2, 1, 1.6)


def square():
    dice = random.Random(9)
    s = Sketch(1280, 720, 2.3, 0)
    s.wash(box(0, 0, 1280, 720), "#a8d084", "#8cbf78")
    for _ in range(150):
        x, y = dice.uniform(0, 1280), dice.uniform(70, 720)
        s.stroke(path("M", x - 4, y - 4, "l 3 5 l 3 -6"), "#6fa565", 1.8, .6)
    # The street, and the stones in it.
    s.part(box(LEFT, TOP, RIGHT - LEFT, BOTTOM - TOP, 26), "#d9b58c", 5, 2.4, 2.8)
    inside = box(LEFT + STREET, TOP + STREET - 14, RIGHT - LEFT - 2 * STREET, BOTTOM - TOP - 2 * STREET + 28, 16)
    s.part(inside, "#9fcf80", -4, 0, 2.6)
    for _ in range(60):
        x, y = dice.uniform(LEFT + STREET + 20, RIGHT - STREET - 20), dice.uniform(TOP + STREET + 12, BOTTOM - STREET - 4)
        s.stroke(path("M", x - 4, y - 4, "l 3 5 l 3 -6"), "#6fa565", 1.8, .6)
    # Two ways lead to the round.
    x, y, radius = 640, 406, 168
    s.flat(box(LEFT + STREET + 2, y - 34, RIGHT - LEFT - 2 * STREET - 4, 68), "#e3c59a")
    s.part(circle(x, y, radius), "#cfa27c", 7, 2.4, 2.8)
    s.flat(circle(x, y, radius - 12), "#f0dab2")
    for i in range(24):
        a = i * pi / 12
        s.stroke(path("M", x + 108 * cos(a), y + 108 * sin(a), "L", x + (radius - 13) * cos(a), y + (radius - 13) * sin(a)), "#c9a47c", 2.2, .8)
    s.stroke(circle(x, y, 108), "#c9a47c", 2.6)
    s.flat(star(x, y, 106, 46, 8, 3), "#f3bd5a", .75)
    s.flat(star(x, y, 106, 40, 4, 3), "#ef8a6d", .75)
    s.glow(x, y, 150, "#fff6d8", .8)
    for x0, x1 in ((-10, 420), (420, 860), (860, 1290)):
        flags(s, x0, x1, 73, 3)
    s.save(FOLDER + "square", "windows")


def draw():
    small_things()
    places()
    tile()
    square()


if __name__ == "__main__":
    draw()
