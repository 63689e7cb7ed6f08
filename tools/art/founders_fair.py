"""The Founders' Fair: its stalls, the moles and their meadow, the pool, and what one carries around there."""
from icons import *
from letters import LETTERS
from scenes import *
from things import THINGS

FOLDER = "activities/1408/"
FUR, PALE, SOIL, GRASSY = "#6a5a6a", "#ecd2a8", "#8a5f45", "#8fc46a"


# -- What one carries

def drumstick(s):
    for turn in (-42, 42):
        with s.at(48, 50, 1, turn):
            s.part(box(-5, -34, 10, 78, 5), "#d9a05f", 3, 2)
            s.part(circle(0, -36, 12), CREAM, 4, 2)


def wishing_coin(s):
    coin(s)
    s.part(box(36, 36, 21, 21, 5), "#9adcf0", 0, 0, 2.6, False)
    for x, y in ((47, 22), (47, 71), (22, 47), (71, 47)):
        s.flat(star(x, y, 5, round=1), "#fff2c0")


SCRAPS = ("#fff1cf", "#ffe6c4", "#f6efd6", "#ffe9a8", "#f7e3cf", "#eef0d8", "#ffeccc", "#ffdf9a", "#f3ead0", "#ffe6d0")
EDGES = ([(10, 30), (84, 20), (88, 66), (70, 60), (56, 72), (40, 64), (14, 76)], [(14, 22), (82, 28), (78, 74), (60, 66), (44, 78), (26, 68), (8, 72)])


WORDS = "THREE", "YEARS", "OF", "LIGHT", "AND", "MOLES", "UNDER", "ONE", "OLD", "ROOF"


def word(number):
    """A scrap torn out of the diary, with its word on it."""
    def draw(s):
        s.part(soft(EDGES[number % 2], 3), SCRAPS[number - 1], 4, 2.2)
        ink = "#6a4a8a" if number in (4, 8) else "#7a5a3f"
        letters = [LETTERS[letter] for letter in WORDS[number - 1]]
        long = sum(width for width, _ in letters) + 22 * (len(letters) - 1)
        size = min(52 / long, .24)
        x = 48 - long * size / 2
        for width, way in letters:
            with s.at(x, 46 + 50 * size, size, 4 if number % 2 else -3):
                s.stroke(way, ink, 4)
            x += (width + 22) * size
    return draw


def any_word(s):
    """Which word it will be, nobody knows."""
    s.part(soft(EDGES[0], 3), SCRAPS[0], 4, 2.2)
    s.stroke("M 37 39 C 37 26 60 26 60 39 C 60 47 49 46 49 54 M 49 61 V 61.5", "#7a5a3f", 5)


def bag(color):
    return lambda s: THINGS["lucky bag"](s, color)


def things():
    for name, thing in {"drumstick": drumstick, "wishing_coin": wishing_coin, "bag_1": bag(RED), "bag_2": bag("#5f8fe0"), "bag_3": bag("#5fae7a"),
                        "word": any_word, **{f"word_{n}": word(n) for n in range(1, 11)}}.items():
        icon(FOLDER + name, thing, folder="windows")


# -- The moles. They stand on the lower edge, which the hole's rim hides.

def mole(s, fur=FUR, hit=False, helmet=False):
    s.part(path("M 18 170 C 12 34 138 34 132 170 Z"), fur, 9, 3)
    s.flat(path("M 44 170 C 44 104 106 104 106 170 Z"), PALE, .9)
    for side in (-1, 1):
        s.part(ellipse(75 + side * 52, 128, 15, 20), PALE, 4, 2)
    for x in (54, 96):
        if hit:
            s.stroke(path("M", x - 8, 74, "l 16 14 m 0 -14 l -16 14"), INK, 4.5)
        else:
            s.flat(circle(x, 82, 9), WHITE)
            s.flat(circle(x + 1.5, 84, 5.4), INK)
            s.flat(circle(x + 3.4, 81.6, 1.8), WHITE)
    s.part(ellipse(75, 101, 15, 11), "#f5a9c8", 3, 1.6)
    s.stroke("M 62 124 Q 75 114 88 124" if hit else "M 62 119 Q 75 132 88 119", INK, 3.6)
    if hit:
        for x, y, size in ((22, 46, 11), (75, 20, 14), (128, 46, 11)):
            s.part(star(x, y, size, round=2), GOLD, 2, 1)
    if helmet:
        s.part(path("M 26 72 C 26 16 124 16 124 72 Z"), "#c3cbe6", 8, 3)
        s.part(box(17, 66, 116, 13, 6), "#9aa5cc", 3, 2)
        s.part(circle(75, 44, 13), "#ffe89a", 3, 2)


def moles():
    golden = "#e0b040"
    for name, how in {"mole": {}, "mole_hit": dict(hit=True), "helmet_mole": dict(helmet=True), "bare_mole": {}, "golden_mole": dict(fur=golden),
                      "golden_mole_hit": dict(fur=golden, hit=True)}.items():
        s = Sketch(150, 170, 3, 2.6)
        mole(s, **how)
        s.save(f"{FOLDER}hammer/{name}", "windows")


def hammer(s, x, y, size=1.0, turn=0.0):
    with s.at(x, y, size, turn):
        s.part(box(-9, -10, 18, 130, 8), WOOD, 5, 2.4)
        s.part(box(-62, -66, 124, 64, 15), "#d98a4a", 10, 3)
        for left in (-50, 36):
            s.part(box(left, -68, 14, 68, 4), GOLD, 3, 1.6)


# The middle of each hole, from the top left. The layout hammer.layout has the same.
HOLES = [(350 + column * 290, 300 + row * 165) for row in range(3) for column in range(3)]


def rim(s, front):
    """The earth around a hole, without or with what hides the mole's foot."""
    if front:
        s.part(path("M 0 34 C 14 52 176 52 190 34 C 198 66 150 82 95 82 C 40 82 -8 66 0 34 Z"), SOIL, 6, 2.2)
        for x, tall in ((14, 18), (40, 24), (150, 22), (176, 17)):
            s.part(path("M", x - 9, 74, "Q", x - 7, 74 - tall, x - 2, 70 - tall, "Q", x + 2, 66, x + 9, 74, "Z"), GRASSY, 2, 1, 1.6)
    else:
        s.part(ellipse(95, 34, 95, 30), SOIL, 5, 2.2)
        s.flat(ellipse(95, 38, 80, 22), "#3f2a35")


def field():
    s = Sketch(1280, 720, 2.4, 0)
    s.wash(box(0, 0, 1280, 720), "#ffd9a0", "#ffedc8")
    for x, c in ((90, RED), (330, "#5f8fe0"), (950, "#5fae7a"), (1190, "#f5b94a")):
        with s.at(x - 96, 8, 2):
            THINGS["striped tent"](s, c)
    lights(s, (0, 60), (640, 60), 46, 12)
    lights(s, (640, 60), (1280, 60), 46, 12)
    s.part(path("M -20 190 Q 320 150 640 176 T 1300 180 V 740 H -20 Z"), GRASSY, 8, 0)
    for i in range(46):
        x, y = (i * 197) % 1260 + 10, 215 + (i * 83) % 490
        if any(abs(x - hx) < 125 and abs(y - hy) < 62 for hx, hy in HOLES):
            continue
        s.stroke(path("M", x, y, "q 3 -13 7 -15 M", x + 3, y, "q 6 -8 12 -9"), darker(GRASSY, .2), 3, .7)
    for x, y in HOLES:
        with s.at(x - 95, y - 34):
            rim(s, False)
    s.save(FOLDER + "hammer/field", "windows")
    s = Sketch(190, 84, 2.4, 0)
    rim(s, True)
    s.save(FOLDER + "hammer/rim", "windows")


def small_views():
    for name, kinds in {"view": ({}, {}), "endless": (dict(helmet=True), dict(fur="#e0b040"))}.items():
        s = Sketch(520, 300, 3, 2)
        s.part(box(4, 4, 512, 292, 26), "#ffe3b0", 0, 0)
        s.part(path("M 4 190 Q 260 150 516 190 V 270 Q 516 296 490 296 H 30 Q 4 296 4 270 Z"), GRASSY, 6, 0)
        for x, how in zip((50, 250), kinds):
            with s.at(x, 196):
                rim(s, False)
            with s.at(x + 20, 66):
                mole(s, **how)
            with s.at(x, 196):
                rim(s, True)
        hammer(s, 440, 120, .9, 32)
        s.save(f"{FOLDER}hammer/{name}", "windows")
    s = Sketch(150, 150, 3, 2.4)
    hammer(s, 66, 82, .78, 32)
    s.save(FOLDER + "hammer/hammer", "windows")

    def point(s):
        with s.at(7, 7, .86):
            THINGS["wooden hammer"](s, "#d98a4a")
    icon(FOLDER + "hammer/point", point, folder="windows")


# -- The fair ground's stalls

def stall(s, color, sign):
    for x in (24, 166):
        s.part(box(x, 74, 10, 120, 3), WOOD, 3, 2)
    s.part(box(14, 138, 172, 56, 8), "#b5794a", 7, 2.4)
    s.flat(box(24, 150, 152, 7, 3), "#d9a06a", .8)
    with s.at(56, 66, .92):
        sign(s)
    for i in range(6):
        s.part(path("M", 4 + i * 32, 22, "h 32 v 44 q -16 18 -32 0 Z"), color if i % 2 else "#fff3dc", 4, 1.6, 2)


def pool(s):
    s.part(ellipse(100, 150, 96, 42), "#c9b8a8", 8, 2.4)
    s.part(ellipse(100, 143, 78, 30), "#6fc4e0", 4, 1.6)
    for x, y in ((66, 142), (118, 150), (98, 132)):
        s.part(ellipse(x, y, 9, 5), GOLD, 1, 1, 1.4)
    s.part(path("M 88 136 V 92 H 112 V 136 Z"), "#d9cbbb", 5, 2)
    s.part(ellipse(100, 90, 40, 13), "#c9b8a8", 4, 2)
    s.stroke("M 100 84 Q 100 44 74 66 M 100 84 Q 100 44 126 66 M 100 84 V 50", "#bfeaf7", 6, .9)
    s.part(star(100, 34, 17), GOLD, 3, 1.6)


def stalls():
    signs = {"hammer": ("#d98a4a", lambda s: THINGS["mole"](s, GRASSY)), "bag": (RED, lambda s: THINGS["lucky bag"](s, "#5f8fe0")),
             "mission": ("#5fae7a", lambda s: THINGS["errand list"](s, CORAL)), "diary": ("#8a6fd6", lambda s: THINGS["song book"](s, "#8a6fd6"))}
    for name, (color, sign) in signs.items():
        s = Sketch(200, 200, 2.6, 1.8)
        stall(s, color, sign)
        s.save(f"{FOLDER}stall_{name}", "windows")
    s = Sketch(200, 200, 2.6, 1.8)
    pool(s)
    s.save(FOLDER + "pool", "windows")


def draw():
    things()
    moles()
    field()
    small_views()
    stalls()


if __name__ == "__main__":
    draw()
