"""Round the Market Square: its places, dice and cards."""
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


def shop_1(s):
    s.part(box(-38, -46, 76, 46, 3), "#f2dcb4", 5, 2)
    door(s, -14, 0, 18, 30)
    window(s, 16, -22, 20, 16)
    awning(s, -52, 88, CORAL)


def shop_2(s):
    s.part(box(-42, -78, 84, 78, 3), "#f7e3c0", 6, 2)
    for x in (-22, 0, 22):
        window(s, x, -62, 13, 16)
    door(s, -16, 0, 19, 30)
    window(s, 18, -20, 24, 16)
    awning(s, -46, 96, "#5f8fe0")
    s.part(path("M -50 -78 L -38 -94 H 38 L 50 -78 Z"), "#8a5f7a", 4, 2)


def shop_3(s):
    s.part(box(-46, -92, 92, 92, 3), "#fff0cf", 7, 2)
    for y in (-78, -58):
        for x in (-28, 0, 28):
            window(s, x, y, 13, 13)
    door(s, 0, 0, 24, 30)
    for x in (-30, 30):
        window(s, x, -18, 18, 16)
    awning(s, -44, 104, GOLD, 7)
    s.part(path("M -54 -92 L -40 -108 H 40 L 54 -92 Z"), "#6a4a8a", 4, 2)
    s.stroke("M 0 -108 V -124", WOOD, 3)
    s.part(path("M 0 -124 L 18 -119 L 0 -113 Z"), RED, 2, 1, 1.6)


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
    from math import cos, pi, sin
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
    for place in (shop_1, shop_2, shop_3, gate, bank, notice, board, wheel, pipes, collector):
        s = Sketch(120, 132, 2.2, 1.8)
        with s.at(60, 127):
            place(s)
        s.save(FOLDER + place.__name__, "windows")


def draw():
    small_things()
    places()


if __name__ == "__main__":
    draw()
