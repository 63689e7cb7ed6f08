"""The campaign: the skies of its chapters, the isles of its stages, and what hides in them.

An isle is drawn like those at home: the middle of its lawn's front edge is the origin.
"""
from effects import halo, keys
from home import fence, pennant
from icons import chest, icon
from scenes import *
from sheet import write_figure, write_sheet

MEADOW, MOSS, SLATE = "#8cc27c", "#5f9a8a", "#a79ad6"
BOOKS = (CORAL, "#5b63ad", GOLD, "#4f8f97", "#c9765c", MINT)


# Things on the isles

def flowers(s, seed, colors=("#fff0e0", GOLD, "#f7a6b4")):
    dice = random.Random(seed)
    for _ in range(7):
        x, y = dice.uniform(-68, 68), dice.uniform(-9, 1)
        s.flat(star(x, y, 3.6, 2, 5, 1.2), dice.choice(colors))


def toadstool(s, x, y, size=1.0, color=CORAL, glows=False):
    with s.at(x, y, size):
        if glows:
            s.glow(0, -30, 44, lighter(color, .4), .7)
        s.part(soft([(-9, 2), (-6, -28), (6, -28), (9, 2)], 4), CREAM, 3, 1)
        s.part(path("M -28 -24 C -28 -58 28 -58 28 -24 Q 0 -16 -28 -24 Z"), color, 4, 1.8)
        for dx, dy, r in ((-13, -34, 4.4), (3, -42, 3.8), (15, -31, 3.4)):
            s.flat(ellipse(dx, dy, r, r * .75), CREAM, .9)


def pile(s, x, y, count, seed):
    dice = random.Random(seed)
    for i in range(count):
        width, left = dice.uniform(38, 52), x + dice.uniform(-5, 5)
        s.part(box(left - width / 2, y - 12 * (i + 1), width, 12, 3), dice.choice(BOOKS), 2, 1, 1.7)
        s.flat(box(left - width / 2 + 8, y - 12 * i - 8.5, width - 10, 5, 1), CREAM)


def shelf(s, x, y, rows, seed):
    dice = random.Random(seed)
    s.part(box(x - 27, y - 25 * rows - 6, 54, 25 * rows + 6, 3), "#8a5d4c", 3, 1.4)
    for row in range(rows):
        foot = y - 25 * row - 5
        s.flat(box(x - 22, foot - 21, 44, 21), "#4b3552")
        for i in range(5):
            tall = dice.uniform(13, 19)
            s.flat(box(x - 21 + i * 8.5, foot - tall, 7.5, tall, 1), dice.choice(BOOKS))


def gate(s):
    tree(s, 58, -8, .9, seed=3)
    for x in (-20, 24):
        wall(s, x, -6, 17, 52, seed=x)
    s.rope(path("M -20 -58 Q 2 -88 24 -58"), WOOD, 6)
    sky_lantern(s, 2, -52, .42)
    fence(s, -70, -34, -4)


def trees(s):
    tree(s, -34, -12, 1.0, "#74a86f", 2)
    tree(s, 16, -14, 1.3, seed=4)
    tree(s, 56, -6, .8, "#8fbf6f", 6)


def mill(s):
    tower(s, -26, -10, 42, 58, 32, CORAL, ((.25,),), 2)
    for turn in (20, 110, 200, 290):
        with s.at(-26, -68, turn=turn):
            s.part(box(-2, -50, 15, 38, 2), CREAM, 2, 1, 1.6)
            s.rope(path("M 0 0 V -52"), WOOD, 3.6, 1.4)
    s.part(circle(-26, -68, 5), GOLD, 1, 1, 1.6)
    fence(s, 36, 70, -6)


def hives(s):
    tree(s, 50, -12, 1.1, "#74a86f", 8)
    for x, y, size in ((-24, -10, 1), (14, -4, .85)):
        with s.at(x, y, size):
            for i, width in enumerate((44, 42, 34, 20)):
                s.part(box(-width / 2, -13 - i * 11, width, 13, 6), GOLD, 2.5, 1.2, 1.8)
            s.flat(ellipse(0, -7, 5, 5), INK)


def pond(s):
    s.part(ellipse(-4, -8, 48, 10), "#8fd0e8", 2, 1.4, 1.6)
    s.flat(ellipse(-18, -9, 9, 3), LEAF)
    tree(s, 48, -12, 1.35, "#8fbf6f", 5)
    for x in (24, 34, 62, 72):
        s.rope(path("M", x, -62, "q", (x - 48) * .2, 16, (x - 48) * .1, 34), "#8fbf6f", 5, 1.2)
    toadstool(s, -62, -6, .45)


def cottage(s):
    fir(s, 60, -8, .95)
    gable(s, 6, -8, 70, 36, 32, "#d9a24c", 3)
    door(s, -8, -8, 17, 26)
    window(s, 22, -20, 13, 18)
    fence(s, -70, -36, -2)


def throne(s):
    s.part(path("M -66 -6 C -56 -58 56 -58 66 -6 Q 0 4 -66 -6 Z"), "#a0755f", 6, 2)
    s.part(soft([(-38, -36), (-42, -96), (-28, -82), (-16, -106), (-4, -82), (10, -96), (6, -36)], 3),
           "#7a5aa8", 4, 1.6)
    s.part(circle(-16, -70, 6), GOLD, 1, 1, 1.6)
    for x, flip in ((-62, True), (60, False)):
        pennant(s, x, -8, LAVENDER, 58, .9, flip)


def firs(s):
    for x, y, size in ((-40, -14, 1.1), (44, -14, 1.25), (2, -16, 1.6), (66, -2, .7)):
        fir(s, x, y, size)
    toadstool(s, 22, 0, .36, GOLD)


def ring(s):
    s.glow(0, -14, 70, "#c9f2e0", .6)
    for x, y, size, color in ((-28, -17, .55, CORAL), (6, -19, .62, GOLD), (38, -16, .55, CORAL),
                              (-58, -7, .62, GOLD), (62, -6, .66, LAVENDER), (-18, 2, .46, LAVENDER),
                              (28, 2, .46, CORAL)):
        toadstool(s, x, y, size, color)


def stump(s):
    s.part(soft([(-44, -2), (-28, -22), (-26, -72), (-8, -62), (6, -82), (22, -64), (34, -74), (36, -22),
                 (54, -2)], 5), "#9a6a52", 7, 2)
    s.part(path("M -12 -3 V -24 A 16 16 0 0 1 20 -24 V -3 Z"), "#33264a", 0, 0)
    for x, y in ((-2, -26), (8, -27), (-4, -14), (4, -13)):
        s.flat(circle(x, y, 2.4), LIT)
    toadstool(s, 60, -4, .45)


def bridge(s):
    s.part(ellipse(0, -7, 40, 10), "#8fd0e8", 2, 1.4, 1.6)
    s.part(path("M -62 -6 Q 0 -70 62 -6 H 34 Q 0 -40 -34 -6 Z"), "#cdb8c4", 4, 1.6)
    for x in (-62, 62):
        lamp_post(s, x, -4, .55)


def caps(s):
    for x, y, size, color in ((-36, -12, 1.0, "#6fcbe0"), (18, -14, 1.6, "#9a7fe0"), (56, -2, .7, "#6fcbe0")):
        toadstool(s, x, y, size, color, True)


def bigcap(s):
    s.part(soft([(-44, -6), (-38, -66), (8, -66), (14, -6)], 8), CREAM, 6, 1.6)
    s.part(path("M -82 -58 C -82 -138 52 -138 52 -58 Q -15 -44 -82 -58 Z"), "#c9556a", 8, 2.4)
    for x, y, r in ((-50, -80, 10), (-12, -98, 9), (22, -76, 8), (-20, -68, 6)):
        s.flat(ellipse(x, y, r, r * .75), CREAM, .9)
    door(s, -16, -6, 22, 34)
    toadstool(s, 66, -4, .5, GOLD)


def books(s):
    pile(s, -28, -10, 4, 1)
    pile(s, 26, -8, 7, 2)
    lamp_post(s, 66, -4, .5)


def shelves(s):
    shelf(s, -20, -10, 3, 1)
    shelf(s, 36, -6, 4, 2)


def ink(s):
    s.part(path("M 6 -50 C 10 -96 40 -118 58 -120 C 56 -96 40 -66 10 -52 Z"), CREAM, 3, 1.4)
    s.stroke(path("M 4 -46 Q 22 -90 50 -113"), width=1.5)
    s.part(soft([(-34, -4), (-30, -44), (34, -44), (38, -4)], 10), "#3f4a8f", 6, 2)
    s.part(box(-16, -56, 36, 14, 4), GOLD, 2, 1.2)
    s.gleam(-18, -30, 8)
    s.flat(ellipse(54, -5, 16, 4), "#3f4a8f")


def spire(s):
    tower(s, -30, -10, 38, 70, 40, ROOF, ((.3,), (.7,)), 4)
    pile(s, 58, -6, 2, 5)


def globe(s):
    s.glow(10, -62, 62, "#bfe0ff", .6)
    s.part(soft([(-12, -4), (5, -26), (15, -26), (32, -4)], 4), GOLD, 2, 1.2)
    s.part(circle(10, -62, 35), "#4a56a8", 7, 2)
    for x, y, size in ((-4, -74, 7), (22, -68, 5), (6, -50, 5), (26, -48, 3.5)):
        s.flat(sparkle(x, y, size), "#fff3c4")
    s.rope(path("M -24 -86 A 42 42 0 0 0 44 -38"), GOLD, 5)


def dome(s):
    s.part(path("M -58 -56 C -58 -122 30 -122 30 -56 Z"), "#4f8f97", 6, 2)
    s.part(circle(-14, -110, 6), GOLD, 1, 1, 1.6)
    wall(s, -14, -8, 92, 48, seed=3)
    for x in (-44, -14, 16):
        window(s, x, -18, 15, 28)
    pile(s, 60, -4, 3, 7)


ISLES = {MEADOW: (gate, trees, mill, hives, pond, cottage, throne),
         MOSS: (firs, ring, stump, bridge, caps, bigcap),
         SLATE: (books, shelves, ink, spire, globe, dome)}


def isle(s, house, grass):
    seed = sum(map(ord, house.__name__))
    island(s, 0, 0, 172, 62, seed, grass, lawn=.13)
    if grass != SLATE:
        flowers(s, seed)
    house(s)


# The chapters

CHAPTERS = ((MEADOW, ("#6f8fd8", "#a8c4f0", "#f6d9d0", "#ffe9b8"), "#fff0e6", (gate, trees, mill, cottage)),
            (MOSS, ("#2c3f6e", "#3f7688", "#7fb0a0", "#e6d9a8"), "#b8d9c9", (firs, caps, ring, bigcap)),
            (SLATE, ("#1f1c4a", "#3c3480", "#7a5aa8", "#d98fa8"), "#b394cf", (spire, shelves, globe, dome)))


def heaven(s, colors, mist, starry):
    stops = "".join(f'<stop offset="{at}" stop-color="{c}"/>' for at, c in zip((0, .38, .72, 1), colors))
    paint = s.paint(f'<linearGradient id="%s" x2="0" y2="1">{stops}</linearGradient>')
    s.add(f'<path d="{box(0, 0, WIDTH, HEIGHT)}" fill="{paint}"/>')
    s.glow(1150, 700, 640, colors[3], .7)
    dice = random.Random(3)
    for _ in range(110 if starry else 0):
        y = dice.uniform(0, 1) ** 1.4 * 560
        s.flat(circle(dice.uniform(0, WIDTH), y, dice.choice([1, 1.4, 2])), "#fff3d6", round(.9 - y / 700, 2))
    if starry:
        moon(s, 1290, 236, 40)
    else:
        s.glow(300, 230, 260, "#fffbe0", .9)
    for x, y, width, opacity, seed in ((180, 420, 460, .4, 3), (1420, 400, 480, .4, 5), (760, 520, 380, .3, 8)):
        cloud(s, x, y, width, mist, opacity, seed)


def chapter_sky(s, grass, colors, mist, houses):
    heaven(s, colors, mist, grass != MEADOW)
    s.line, s.outline, s.ink, s.air = 1.4, 0, darker(colors[1]), (colors[1], .68)
    for house, (x, y, size) in zip(houses * 2, ((236, 300, .42), (1385, 330, .36), (610, 290, .26),
                                                (1060, 290, .22), (80, 560, .5), (1530, 590, .5))):
        with s.at(x, y, size):
            isle(s, house, grass)
    s.air = None
    for x, y, width, opacity, seed in ((420, 760, 620, .6, 4), (1200, 750, 660, .6, 9), (60, 900, 760, .9, 10),
                                       (820, 930, 800, .9, 6), (1540, 900, 760, .9, 12)):
        cloud(s, x, y, width, mist, opacity, seed)


def small_view(number, grass, colors, mist, houses):
    """Where the leader of a stage waits, in its panel."""
    s = Sketch(380, 300, 2, 0)
    frame = box(3, 3, 374, 294, 18)
    s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">')
    with s.at(-250, 0, .42):
        heaven(s, colors, mist, grass != MEADOW)
    s.wash(path("M 0 222 Q 120 196 220 214 T 380 206 V 300 H 0 Z"), lighter(grass, .1), darker(grass, .1))
    s.air = (colors[2], .3)
    for house, x in ((houses[1], 40), (houses[2], 316 if houses[2] is globe else 346)):  # it has a ring
        with s.at(x, 232, .95):
            house(s)
    s.air = None
    s.wash(path("M 0 252 Q 190 222 380 252 V 300 H 0 Z"), lighter(grass, .25), darker(grass, .15))
    s.flat(ellipse(190, 271, 76, 13), darker(grass, .5), .35)
    s.add("</g>")
    s.stroke(frame, "#7a4a26", 4)
    s.edges.clear()  # they would stick out of the frame
    s.save(f"maps/map_small_bg/chapter_{number}")


# The levels of a trial: the harder, the later it is there

HOURS = ((("#7fa6e6", "#a9cdf5", "#d9ecf7", "#fff3d0"), False), (("#6a8ad8", "#b3b2e6", "#f3cfc4", "#ffdf9f"), False),
         (("#6f6bbd", "#b98cc4", "#f2a898", "#ffcf8f"), False), (("#4a3f8c", "#8a62ab", "#d9839c", "#f5b48c"), True),
         (("#2c2a66", "#4d4392", "#7f62ae", "#b98ac0"), True), (("#171638", "#2b2560", "#5b2f6b", "#a8455f"), True))


def level_sky(number, colors, starry):
    s = Sketch(210, 176, 2, 0)
    frame = box(2, 2, 206, 172, 14)
    s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">')
    with s.at(-196, -6, .27):
        heaven(s, colors, lighter(colors[2], .35), starry)
    s.add("</g>")
    s.stroke(frame, "#7a4a26", 3)
    s.save(f"maps/level_skies/{number}")


# Signs on the map

def signs():
    for name, color in (("star_on", "#ffd04f"), ("star_off", "#8f87a8")):
        s = Sketch(68, 68, 2.6, 1.4)
        s.part(star(34, 36, 31, round=5), color, 4, 2)
        s.save("maps/" + name)
    s = Sketch(30, 30, 1.6, 0)
    s.glow(15, 15, 15, "#ffd979", .9)
    s.part(circle(15, 15, 5.4), "#fff0b0", 1, 0)
    s.save("maps/light_on")
    s = Sketch(30, 30)
    s.flat(circle(15, 15, 5), INK, .3)
    s.flat(circle(15, 15, 3.2), CREAM, .55)
    s.save("maps/light_off")
    s = Sketch(260, 260)
    s.glow(130, 130, 130, "#fff0b0", .95)
    s.save("maps/halo")
    s = Sketch(56, 56, 2.6, 1.4)
    s.part(soft([(17, 5), (39, 5), (39, 24), (52, 24), (28, 53), (4, 24), (17, 24)], 4), "#ffd04f", 4, 2)
    s.save("maps/pointer")
    icon("maps/chest", chest, 88)
    icon("maps/hidden_boss", hidden_boss, 92)
    icon("maps/gacha", lambda s: in_small(s, machine), 96, line=1.1, outline=1.6)
    icon("icon/hero_get_way/7", lambda s: tower(s, 48, 90, 44, 50, 36, CORAL, ((.4,),)))


def hidden_boss(s):
    s.part(path("M 6 88 V 56 C 6 -4 90 -4 90 56 V 88 Z"), ROCK, 6, 2.4)
    s.part(path("M 21 88 V 58 C 21 18 75 18 75 58 V 88 Z"), "#2b2440", 0, 0)
    s.glow(48, 58, 26, CORAL, .7)
    for side in (-1, 1):
        s.flat(soft([(48 + 5 * side, 62), (48 + 20 * side, 50), (48 + 19 * side, 64)], 2), "#ffd04f")


# The gacha machine

def in_small(s, paint):
    with s.at(12, -2, .2):
        paint(s)


def ball(s, x, y, radius, color, turn=0):
    with s.at(x, y, turn=turn):
        s.part(circle(0, 0, radius), CREAM, radius * .16, 1.4, outlined=False)
        s.part(path("M", -radius, 0, "A", radius, radius, "0 0 1", radius, 0, "Z"), color, radius * .1, 1.6,
               outlined=False)
        s.gleam(-radius * .4, -radius * .5, radius * .22)


def machine(s):
    """360 by 500. A ball leaves the chute at (128, 369)."""
    s.part(box(20, 470, 320, 26, 10), "#5b63ad", 4, 2)
    s.part(soft([(40, 474), (58, 280), (302, 280), (320, 474)], 14), CORAL, 12, 3)
    s.part(path("M 88 470 V 366 A 40 40 0 0 1 168 366 V 470 Z"), "#4b3552", 0, 0)
    s.part(circle(256, 350, 52), CREAM, 4, 2)
    s.part(star(244, 436, 20), GOLD, 2, 1.4)
    s.part(circle(180, 164, 140), "#cfe8f5", 12, 3)
    dice = random.Random(4)
    for i, (x, y) in enumerate(((146, 130), (214, 126), (84, 176), (274, 172), (180, 180), (120, 204),
                                (238, 210), (146, 254), (208, 256))):
        ball(s, x, y, 34, (CORAL, GOLD, MINT, LAVENDER, SKY)[i % 5], dice.uniform(-50, 50))
    s.flat(path("M 66 140 C 72 90 110 54 150 46 L 146 66 C 116 76 92 104 86 142 Z"), WHITE, .7)
    s.part(box(48, 266, 264, 28, 12), GOLD, 4, 2)
    s.part(path("M 122 40 C 126 4 234 4 238 40 Z"), CORAL, 5, 2)


def gacha():
    s = Sketch(360, 500, 3, 2)
    machine(s)
    s.save("maps/gacha_machine")
    s = Sketch(100, 100, 3, 0)
    s.part(circle(50, 50, 42), GOLD, 5, 2)
    s.part(box(6, 38, 88, 24, 12), lighter(GOLD, .4), 4, 2)
    s.save("maps/gacha_knob")
    s = Sketch(68, 68, 2.6, 0)
    ball(s, 34, 34, 31, GOLD)
    s.save("maps/gacha_ball")
    opening_ball("chapter_event/guide_large_egg", 300, 2.6, .45)
    opening_ball("activity_anniversary/gacha_open", 0, 1.5, .8)


def opening_ball(name, height, size, seconds):
    """A ball that swells, trembles and bursts after this many seconds."""
    path_ = "skeletons/ui_effect/" + name
    half = lambda color, sweep: lambda pen: pen.part(path("M -56 0 A 56 56 0 0", sweep, "56 0 Z"), color, 6, 2)
    write_sheet(path_, {"top": half(GOLD, 1), "bottom": half(CREAM, 0), "halo": halo}, 2.4, 0)
    end = seconds + .4
    bones = [{"name": "ball", "at": [0, height]}, {"name": "halo", "at": [0, height]},
             {"name": "top", "parent": "ball"}, {"name": "bottom", "parent": "ball"}]
    slots = [{"name": part, "bone": part, "picture": part} for part in ("bottom", "top")]
    slots.append({"name": "halo", "bone": "halo", "picture": "halo", "blend": "add", "alpha": 0})
    moving = {"ball": {"scale": keys((0, .1), (seconds * .45, size, "out")),
                       "turn": keys((seconds * .45, 0), (seconds * .6, -14), (seconds * .8, 14), (seconds, 0))},
              "halo": {"scale": keys((seconds, size * .5), (end, size * 1.8, "out"))}}
    shown = {"halo": {"alpha": keys((0, 0), (seconds * .9, 0), (seconds, 1), (end, 0))}}
    for part, way in (("top", 70), ("bottom", -70)):
        moving[part] = {"move": keys((seconds, 0, 0), (end, 0, way, "out"))}
        shown[part] = {"alpha": keys((seconds, 1), (end - .1, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {
        "texiao": {"length": end, "bones": moving, "slots": shown, "events": [[seconds, "hit"]]}}})


def draw():
    for grass, houses in ISLES.items():
        for house in houses:
            s = Sketch(200, 200, 2.1, 0)
            s.ink = "#3a2c63"
            with s.at(100, 130):
                isle(s, house, grass)
            s.save("maps/isles/" + house.__name__)
    for number, chapter in enumerate(CHAPTERS, 1):
        s = Sketch(1280, 720, origin=(160, 90))
        chapter_sky(s, *chapter)
        s.save(f"maps/chapter_{number}")
        small_view(number, *chapter)
    for number, hour in enumerate(HOURS, 1):
        level_sky(number, *hour)
    signs()
    gacha()


if __name__ == "__main__":
    draw()
