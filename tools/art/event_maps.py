"""The maps of events: what all of them share, and the isles of the Cocoa Feast."""
from campaign import fence, flowers, heaven, trees
from scenes import *

COCOA, CARAMEL, CREAMY, ROSE, BISCUIT = "#7a4f38", "#c9956a", "#fff0d8", "#f2a3ac", "#dcb27a"
FEAST_SKY = ("#5d4a8f", "#a8719a", "#eda79c", "#ffe0b8")


# What stands on the isles of the feast

def cup(s, x, y, size=1.0, color=CREAMY):
    with s.at(x, y, size):
        s.rope(path("M 24 -34 q 24 0 20 16 q -4 14 -24 10"), color, 7)
        s.part(path("M -28 -46 H 28 Q 28 0 0 0 Q -28 0 -28 -46 Z"), color, 4, 1.8)
        s.part(ellipse(0, -46, 28, 8), COCOA, 2, 1)
        for dx, dy in ((-10, -48), (7, -45)):
            s.part(box(dx - 6, dy - 6, 12, 9, 3), "#fff8ee", 1, .8, 1.2)
        s.stroke(path("M -8 -62 q 6 -8 0 -16 M 8 -62 q 6 -8 0 -16"), "#fff8ee", 2.4, .7)


def cane(s, x, y, height, size=1.0, color=ROSE):
    with s.at(x, y, size):
        s.rope(path("M 0 0 V", -height, "q 0 -18 15 -18 q 14 0 14 14"), "#fff8ee", 9)
        for step in range(0, int(height), 14):
            s.stroke(path("M -4", -step - 6, "l 8 -6"), color, 4)


def marshmallow(s, x, y, size=1.0, color="#fff8ee"):
    with s.at(x, y, size):
        s.part(box(-15, -24, 30, 24, 9), color, 3, 1.6)
        s.flat(ellipse(0, -19, 10, 3.4), WHITE, .8)


def wafer_gate(s):
    for x in (-34, 34):
        s.part(box(x - 9, -62, 18, 58, 3), BISCUIT, 3, 1.4)
        for y in (-50, -34, -18):
            s.stroke(path("M", x - 8, y, "h 16"), darker(BISCUIT, .25), 1.6)
    s.part(soft([(-50, -60), (-40, -78), (40, -78), (50, -60)], 5), COCOA, 3, 1.6)
    s.part(heart(0, -69, 8), ROSE, 1, 1, 1.4)
    marshmallow(s, -62, -2, .6)


def cups(s):
    cup(s, -26, -6, .95)
    cup(s, 34, -2, .7, ROSE)
    marshmallow(s, 66, -4, .5)


def heap(s):
    for x, y, size, color in ((-40, -4, 1, "#fff8ee"), (36, -4, 1.05, ROSE), (-2, -2, 1.15, CREAMY),
                              (-20, -26, .9, ROSE), (18, -28, .95, "#fff8ee"), (0, -50, .8, CREAMY)):
        marshmallow(s, x, y, size, color)


def biscuit_house(s):
    gable(s, 0, -6, 74, 38, 34, BISCUIT, 5)
    s.part(path("M -44 -42 Q -30 -30 -20 -42 Q -8 -28 2 -42 Q 14 -28 24 -42 Q 34 -30 44 -42 L 0 -82 Z"), COCOA, 3, 1.6)
    door(s, -10, -6, 18, 26)
    window(s, 22, -20, 13, 16)
    cane(s, -62, -4, 34, .8)


def canes(s):
    cane(s, -38, -4, 48, 1.1)
    cane(s, 10, -8, 66, 1.2, CORAL)
    cane(s, 52, -2, 44, .9, MINT)


def fountain(s):
    s.part(ellipse(0, -8, 54, 13), BISCUIT, 3, 1.4)
    s.part(ellipse(0, -11, 45, 9), COCOA, 1, 1)
    s.part(box(-7, -58, 14, 48, 4), CARAMEL, 2, 1.2)
    s.part(ellipse(0, -58, 26, 7), BISCUIT, 2, 1.2)
    s.part(path("M -24 -58 Q -40 -34 -32 -12 Q -26 -10 -24 -14 Q -28 -36 -12 -56 Z"), COCOA, 2, 1.4, 1.6)
    s.part(path("M 24 -58 Q 40 -34 32 -12 Q 26 -10 24 -14 Q 28 -36 12 -56 Z"), COCOA, 2, 1.4, 1.6)
    s.part(drop(0, -70, 13), COCOA, 2, 1.4, 1.6)


def spoon_mill(s):
    tower(s, -6, -8, 40, 56, 30, COCOA, ((.3,),), 4)
    for turn in (15, 105, 195, 285):
        with s.at(-6, -64, turn=turn):
            s.rope(path("M 0 0 V -34"), STEEL, 4, 1.4)
            s.part(ellipse(0, -44, 8, 13), STEEL, 2, 1.2, 1.6)
    s.part(circle(-6, -64, 5), GOLD, 1, 1, 1.6)
    marshmallow(s, 52, -4, .8, ROSE)


def pot(s):
    s.glow(0, -40, 84, "#ffd979", .55)
    s.part(path("M -52 -56 H 52 Q 56 -6 0 -4 Q -56 -6 -52 -56 Z"), "#4a3f55", 5, 2)
    s.part(ellipse(0, -56, 52, 13), "#6b5c78", 3, 1.4)
    s.part(ellipse(0, -57, 43, 9), COCOA, 1, 1)
    s.rope(path("M 20 -58 L 44 -98"), WOOD, 7)
    for x, y, r in ((-18, -62, 6), (2, -66, 8), (-4, -57, 4)):
        s.part(circle(x, y, r), CARAMEL, 1.4, 1, 1.4)


FEAST = (wafer_gate, cups, heap, biscuit_house, canes, fountain, spoon_mill, pot)


def feast():
    for thing in FEAST:
        s = Sketch(200, 200, 2.1, 0)
        s.ink = "#4a2c3a"
        with s.at(100, 130):
            island(s, 0, 0, 172, 62, sum(map(ord, thing.__name__)), CARAMEL, lawn=.13)
            thing(s)
        s.save("chocolate/map/" + thing.__name__, "windows")

    s = Sketch(1280, 720, origin=(160, 90))
    heaven(s, FEAST_SKY, "#ffe9dc", False)
    s.line, s.outline, s.ink, s.air = 1.4, 0, "#6b4668", ("#b98aa6", .6)
    for thing, (x, y, size) in zip(FEAST * 2, ((236, 300, .42), (1385, 330, .36), (610, 290, .26), (1060, 290, .22),
                                               (80, 560, .5), (1530, 590, .5))):
        with s.at(x, y, size):
            island(s, 0, 0, 172, 62, 3, CARAMEL, lawn=.13)
            thing(s)
    s.air = None
    for x, y, width, opacity, seed in ((420, 760, 620, .6, 4), (1200, 750, 660, .6, 9), (60, 900, 760, .9, 10),
                                       (820, 930, 800, .9, 6), (1540, 900, 760, .9, 12)):
        cloud(s, x, y, width, "#ffe3d2", opacity, seed)
    s.save("chocolate/map/sky", "windows")

    s = Sketch(380, 300, 2, 0)
    frame = box(3, 3, 374, 294, 18)
    s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">')
    with s.at(-250, 0, .42):
        heaven(s, FEAST_SKY, "#ffe9dc", False)
    s.wash(path("M 0 222 Q 120 196 220 214 T 380 206 V 300 H 0 Z"), CARAMEL, COCOA)
    s.air = ("#b98aa6", .3)
    for thing, x in ((biscuit_house, 44), (canes, 340)):
        with s.at(x, 232, .95):
            thing(s)
    s.air = None
    s.wash(path("M 0 252 Q 190 222 380 252 V 300 H 0 Z"), lighter(CARAMEL, .3), CARAMEL)
    s.flat(ellipse(190, 271, 76, 13), darker(COCOA, .4), .35)
    s.add("</g>")
    s.stroke(frame, "#7a4a26", 4)
    s.edges.clear()  # they would stick out of the frame
    s.save("chocolate/map/place", "windows")

    goods()
    guide()


# What the feast takes and gives

def coin(s):
    s.part(circle(48, 48, 36), COCOA, 5, 2)
    s.part(circle(48, 48, 27), CARAMEL, 3, 1.6)
    s.part(heart(48, 47, 15), COCOA, 2, 1.2)


def whisk(s):
    s.rope(path("M 20 78 L 44 52"), WOOD, 11)
    for bend in (-20, -8, 8, 20):
        s.rope(path("M 44 52 Q", 58 + bend, 38 + bend * .2, 74, 22, "Q", 66 + bend * .8, 40 - bend * .4, 44, 52), STEEL, 3.4, 1.4)


def basket(s):
    for x, y, color in ((32, 40, CORAL), (50, 34, GOLD), (66, 42, MINT), (48, 46, ROSE)):
        s.part(circle(x, y, 13), color, 3, 1.6)
    s.part(path("M 14 48 H 82 L 74 84 H 22 Z"), BISCUIT, 4, 1.8)
    for x in (30, 48, 66):
        s.stroke(path("M", x, 52, "V 80"), darker(BISCUIT, .3), 2)
    s.stroke(path("M 18 64 H 78"), darker(BISCUIT, .3), 2)


def biscuit(s):
    s.part(star(48, 48, 40, 34, 12, 4), BISCUIT, 5, 2)
    s.part(star(48, 48, 18, round=3), GOLD, 3, 1.6)
    for x, y in ((28, 36), (68, 38), (62, 68), (32, 66)):
        s.flat(circle(x, y, 3.4), COCOA)


def fresh_pot(s):
    with s.at(48, 88, .78):
        pot(s)


def goods():
    for thing in (coin, whisk, basket, biscuit, fresh_pot):
        s = Sketch(96, 96, 2.6, 1.8)
        thing(s)
        s.save("chocolate/map/" + thing.__name__, "windows")


def guide():
    """How the map works, without a word: win, win again for stars, and bring things to what is locked."""
    s = Sketch(860, 420, 2.4, 0)
    s.part(box(4, 4, 852, 412, 30), PARCHMENT, 6, 2.4)
    for x, thing in ((150, cups), (430, heap), (710, pot)):
        with s.at(x, 250, 1.15):
            island(s, 0, 0, 172, 62, x, CARAMEL, lawn=.13)
            thing(s)
    for x in (290, 570):
        s.part(soft([(x - 24, 210), (x, 210), (x, 196), (x + 26, 222), (x, 248), (x, 234), (x - 24, 234)], 3), GOLD, 3, 1.6)
    for x in (385, 430, 475):
        s.part(star(x, 92 - (x == 430) * 10, 24, round=4), "#ffd04f", 3, 1.6)
    with s.at(150, 100):
        s.rope(path("M -18 18 L 18 -18"), STEEL, 8)
        s.rope(path("M 18 18 L -18 -18"), STEEL, 8)
    with s.at(710, 92):
        s.rope(path("M -12 -6 v -12 q 0 -13 12 -13 q 12 0 12 13 v 12"), STEEL, 6)
        s.part(box(-21, -8, 42, 34, 7), GOLD, 3, 1.6)
    s.save("chocolate/rule/img6", "windows")


# The balloon trip of the Lantern Jubilee

TRIP_SKY = ("#33407f", "#6a6bb0", "#d09aa8", "#ffe0a0")


def balloon(s, x, y, size=1.0, color=CORAL):
    with s.at(x, y, size):
        s.glow(0, 10, 60, "#ffe39a", .6)
        for dx in (-11, 11):
            s.stroke(path("M", dx * 1.6, 30, "L", dx, 62), WOOD, 2)
        s.part(path("M 0 -52 C 44 -52 48 -6 20 30 H -20 C -48 -6 -44 -52 0 -52 Z"), color, 5, 2)
        s.part(path("M 0 -52 C 18 -52 20 -6 8 30 H -8 C -20 -6 -18 -52 0 -52 Z"), CREAM, 3, 1.4)
        s.part(box(-13, 60, 26, 18, 4), BISCUIT, 3, 1.6)


def trip():
    """Two pages side by side, which the window moves. The hard mode lies a veil over them."""
    for page in (1, 2):
        s = Sketch(1280, 720, origin=(160, 90))
        heaven(s, TRIP_SKY, "#ffe9dc", page == 2)
        dice = random.Random(page)
        for x, y, width, opacity, seed in ((380, 700, 620, .5, 4), (1180, 690, 660, .5, 9), (60, 880, 760, .9, 10),
                                           (820, 910, 800, .9, 6), (1540, 880, 760, .9, 12)):
            cloud(s, x, y, width, "#f6dcd2", opacity, seed + page)
        for _ in range(6):
            sky_lantern(s, dice.uniform(200, 1400), dice.uniform(180, 420), dice.uniform(.2, .4))
        # Where neither an isle nor a button lies.
        balloon(s, 850 if page == 1 else 690, 222, .8, CORAL if page == 1 else MINT)
        s.save(f"anniversary4th/story_map/page_{page}", "windows")
    for name, color in (("blue", "#6fa8ea"), ("yellow", GOLD)):
        s = Sketch(132, 44, 2, 0)
        s.part(ellipse(66, 22, 62, 18), color, 4, 1.8)
        s.flat(ellipse(66, 19, 46, 10), WHITE, .25)
        s.save("anniversary4th/story_map/level_" + name, "windows")
    s = Sketch(96, 96, 2.6, 1.8)
    for y, length, color in ((30, 58, "#a8d4f2"), (48, 70, CREAM), (66, 50, "#a8d4f2")):
        s.rope(path("M 12", y, "h", length, "q 16 0 14 -12 q -3 -10 -13 -5"), color, 7)
    s.save("anniversary4th/story_map/tailwind", "windows")
    s = Sketch(380, 300, 2, 0)
    frame = box(3, 3, 374, 294, 18)
    s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">')
    with s.at(-250, 0, .42):
        heaven(s, TRIP_SKY, "#ffe9dc", False)
    balloon(s, 70, 110, .7)
    s.wash(path("M 0 232 Q 190 202 380 232 V 300 H 0 Z"), "#b7a3d8", "#6a5a9a")
    s.flat(ellipse(190, 271, 76, 13), INK, .3)
    s.add("</g>")
    s.stroke(frame, "#7a4a26", 4)
    s.save("anniversary4th/story_map/place", "windows")


# What all maps share

def road(name, color, folder):
    """A string of lanterns, as long as the longest road."""
    s = Sketch(760, 22, 1.4, 0)
    s.stroke(path("M 4 11 H 756"), darker(color, .45), 9, .5)
    s.stroke(path("M 4 11 H 756"), color, 4, .8)
    for x in range(16, 756, 30):
        s.part(circle(x, 11, 5.6), color, 1.4, 1, 1.4)
        s.flat(circle(x - 1.2, 9.6, 2), WHITE, .9)
    s.save(name, folder)


def bag(opened):
    s = Sketch(76, 84, 2.4, 1.6)
    body = path("M 20 34 Q 4 52 10 70 Q 16 80 38 80 Q 60 80 66 70 Q 72 52 56 34 Z")
    if opened:
        s.part(ellipse(38, 32, 21, 8), darker("#b5794a", .5), 1, 0)
        s.part(body, "#c98b5a", 5, 2)
        s.part(path("M 16 36 Q 38 48 60 36 Q 62 28 55 30 Q 38 40 21 30 Q 14 28 16 36 Z"), GOLD, 2, 1.2)
    else:
        s.part(path("M 24 30 Q 14 10 26 8 Q 32 14 38 7 Q 44 14 50 8 Q 62 10 52 30 Z"), "#d99a66", 3, 1.6)
        s.part(body, "#c98b5a", 5, 2)
        s.rope(path("M 21 33 Q 38 42 55 33"), GOLD, 6)
    s.part(star(38, 60, 11, round=2), GOLD, 2, 1.2, 1.6)
    s.save("maps/bag_open" if opened else "maps/bag_closed")


def draw():
    bag(True)
    bag(False)
    road("maps/road", "#ffe9b0", "images")
    road("maps/road_blue", "#a8d4f2", "images")
    road("maps/road_grey", "#a39cb8", "images")
    feast()
    trip()


if __name__ == "__main__":
    draw()
