"""What the Snowman's Winter needs: snow to eat, coal, little friends in glass, and what a snowman wears."""
from icons import *
from things import THINGS
from worn import SNOW

FOLDER = "snow"
COAL = "#4a4a62"


def fresh_snow(s):
    s.part(soft([(8, 82), (18, 48), (38, 34), (58, 30), (78, 46), (90, 82)], 20), SNOW, 9, 2.6)
    for x, y, size in ((30, 60, 8), (54, 50, 9), (70, 68, 7)):
        s.flat(sparkle(x, y, size), "#a9d6f2")
    for x, y in ((22, 20), (50, 10), (76, 24)):
        s.flat(sparkle(x, y, 9), "#d8f0ff")


def coal(s):
    for points in ([(10, 78), (18, 50), (40, 44), (54, 62), (48, 84), (22, 88)], [(46, 84), (52, 58), (74, 52), (90, 70), (82, 88)],
                   [(28, 46), (36, 20), (60, 14), (74, 34), (64, 52), (40, 54)]):
        s.part(soft(points, 3), COAL, 8, 2.4)
    for x, y in ((50, 26), (26, 60), (70, 64)):
        s.flat(sparkle(x, y, 6), "#a9a9d0")


def winter_horn(s):
    THINGS["frozen horn"](s, "#7fb4dd")


def frost_coin(s):
    coin(s, "#9fd0f0")
    s.stroke(path("M 48 28 V 68 M 31 38 L 65 58 M 31 58 L 65 38"), "#f6fbff", 6)
    s.stroke(path("M 48 28 V 68 M 31 38 L 65 58 M 31 58 L 65 38"), "#5c93c4", 2.4)


def globe(thing, color):
    """Something small in a ball of glass, on a wooden foot."""
    def paint(s):
        s.part(circle(48, 42, 38), "#d9eefa", 0, 2.6)
        s.flat(path("M 12 54 Q 48 44 84 54 A 38 38 0 0 1 12 54 Z"), "#ffffff")
        with s.at(23, 16, .52):
            THINGS[thing](s, color)
        for x, y in ((22, 30), (72, 26), (66, 48), (30, 14), (56, 10)):
            s.flat(circle(x, y, 2.2), "#ffffff")
        s.gleam(32, 24, 12, 6, -40, .7)
        s.part(soft([(20, 92), (26, 74), (70, 74), (76, 92)], 4), "#b5764a", 4, 2)
    return paint


def scarf(s):
    s.part(path("M 12 24 Q 48 46 84 24 L 86 44 Q 48 68 10 44 Z"), CORAL, 6, 2.4)
    s.part(soft([(54, 50), (76, 46), (80, 88), (58, 90)], 3), CORAL, 6, 2.4)
    for y in (62, 76):
        s.stroke(path("M 58", y, "L 78", y - 2), "#fff0e0", 4)


def icicle_teeth(s):
    s.part(path("M 8 24 Q 48 12 88 24 V 42 H 8 Z"), "#5c93c4", 4, 2.4)
    for x, length in ((14, 32), (32, 44), (50, 36), (68, 42)):
        s.part(soft([(x, 38), (x + 15, 38), (x + 7.5, 38 + length)], 1), "#d5efff", 3, 1.8)


def coal_heart(s):
    s.glow(48, 48, 46, "#ffb25c", .6)
    s.part(heart(48, 48, 34), COAL, 8, 2.6)
    s.flat(heart(48, 50, 17), "#ff8a4a")
    s.flat(heart(48, 52, 8), "#ffe08a")


def glass_charm(s):
    s.stroke(path("M 26 8 Q 48 44 70 8"), GOLD, 5)
    s.part(circle(48, 58, 28), "#bfe6f5", 6, 2.6)
    s.flat(sparkle(48, 58, 18), "#ffffff")


def northern_light(s):
    for y, color in ((28, "#7fe0b8"), (46, "#7fb4f0"), (64, "#c9a0f5")):
        s.part(path("M 6", y + 10, "Q 26", y - 18, "48", y, "T 90", y - 12, "V", y + 6, "Q 70", y + 22, "48", y + 18, "T 6", y + 26, "Z"), color, 4, 2)
    for x, y in ((20, 12), (74, 82), (60, 8)):
        s.flat(sparkle(x, y, 7), "#fff3c0")


def ball(color):
    def paint(s):
        s.part(circle(48, 48, 36), color, 10, 2.6)
        for x, y, size in ((36, 36, 8), (58, 54, 9), (40, 62, 6)):
            s.flat(sparkle(x, y, size), "#ffffff", .9)
    return paint


PICTURES = {
    "fresh_snow": fresh_snow, "coal": coal, "horn": winter_horn, "ball": ball(SNOW), "ice_ball": ball("#8fd0f0"), "frost_coin": frost_coin,
    "globe_robin": globe("bird", CORAL), "globe_owl": globe("owl", GOLD), "globe_rabbit": globe("rabbit", "#c3aee8"),
    "globe_fir": globe("fir", "#72ab63"), "globe_lighthouse": globe("old lighthouse", CORAL), "globe_moon": globe("moon", GOLD),
    "effect_1": scarf, "effect_2": icicle_teeth, "effect_3": coal_heart, "effect_4": glass_charm, "effect_5": northern_light,
}


def draw():
    for name, paint in PICTURES.items():
        s = Sketch(96, 96, 2.6, 1.8)
        paint(s)
        s.save(f"{FOLDER}/{name}", "windows")


if __name__ == "__main__":
    draw()
