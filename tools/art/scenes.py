"""Lanternreach at dusk: the academy on its floating island, near and far, and other places to stand in.

Scenes are 1600 x 900 with the stage (1280 x 720) in their middle, so that wide and tall screens see more sky.
"""
import random

from sketch import *

WIDTH, HEIGHT = 1600, 900
HAZE = "#a98fc9"
WALL, ROOF, ROCK, GRASS, LIT = "#efdccb", "#5b63ad", "#8a6f92", "#7fae7c", "#ffd979"


def union(*shapes):
    return " ".join(shapes)


# The sky

def sky(scene, sun=(1010, 640)):
    dice = random.Random(7)
    heights = ((0, "#2f2a63"), (.28, "#5a4a96"), (.52, "#a077b5"), (.72, "#ee9d96"), (.88, "#ffcf95"),
               (1, "#ffe2b0"))
    stops = "".join(f'<stop offset="{at}" stop-color="{scene.seen(color)}"/>' for at, color in heights)
    dusk = scene.paint(f'<linearGradient id="%s" x2="0" y2="1">{stops}</linearGradient>')
    scene.add(f'<path d="{box(0, 0, WIDTH, HEIGHT)}" fill="{dusk}"/>')
    scene.glow(*sun, 620, "#ffe3a6", .75)
    for _ in range(90):
        x, y = dice.uniform(0, WIDTH), dice.uniform(0, 1) ** 1.6 * 400
        scene.flat(circle(x, y, dice.choice([.9, 1.2, 1.7])), "#fff3d6",
                   dice.uniform(.35, .95) * (1 - y / 520))
    for x, y, size in ((214, 118, 9), (590, 66, 7), (1290, 150, 8), (1502, 84, 6), (884, 132, 6)):
        scene.glow(x, y, size * 2.2, "#fff3d6", .5)
        scene.flat(sparkle(x, y, size), "#fffaf0", .95)


def moon(scene, x, y, radius):
    scene.glow(x, y, radius * 3.4, "#ffe9c0", .5)
    scene.part(circle(x, y, radius), "#fff0cf", radius * .28, 2, 0, False, shade="#e6c7c4")
    for dx, dy, size in ((-.3, -.1, .16), (.15, .35, .22), (.25, -.35, .11)):
        scene.flat(circle(x + dx * radius, y + dy * radius, size * radius), "#e9cfc0", .55)


def cloud(scene, x, y, width, color, opacity=1.0, seed=1):
    """Piled up from round puffs; its foot melts into the haze. (x, y) is the middle of the foot."""
    dice = random.Random(seed)
    count = max(4, int(width / 62))
    with scene.veil(opacity):
        for share, tint, shift in ((1, lighter(color, .5), 0), (.97, color, 4),
                                   (.74, lighter(color, .22), 13)):
            puffs = []
            for i in range(count):
                at = (i + .5) / count * 2 - 1
                tall = ((1 - at * at) ** .6 * width * .17 + width * .05) * dice.uniform(.75, 1.15) * share
                puffs.append(ellipse(x + at * width * .47 + shift, y - tall * .75 + shift * 1.2,
                                     width / count * .92, tall))
            scene.wash(union(*puffs), tint, mix(color, "#ffd9b0", .5), fade=0)
            dice = random.Random(seed)


def sky_layer(scene):
    sky(scene)
    moon(scene, 372, 168, 46)
    for x, y, width, color, opacity, seed in (
            (130, 470, 420, "#c391bd", .75, 3), (1460, 420, 460, "#c08fbe", .75, 5),
            (700, 392, 260, "#b386ba", .5, 8),
            (380, 600, 520, "#f0b0a6", .85, 4), (1230, 590, 560, "#f3b6a4", .85, 9),
            (820, 655, 480, "#ffd0ab", .7, 6),
            (60, 730, 620, "#fbc3ac", .9, 10), (1540, 740, 640, "#fbc3ac", .9, 12)):
        cloud(scene, x, y, width, color, opacity, seed)


# Islands, houses and trees

def island(scene, x, y, width, depth, seed=1, grass=GRASS, lawn=.075):
    """A floating rock with a lawn, seen a little from above; (x, y) is the middle of the lawn's front edge."""
    dice = random.Random(seed)
    half = width / 2
    # Great lumps of rock hang side by side, the longest in the middle, those behind in the shade.
    count = max(2, round(width / 150))
    for behind in (True, False):
        lumps = count + 1 if behind else count
        for i in sorted(range(lumps), key=lambda i: -abs(i - (lumps - 1) / 2)):
            at = (i + .5) / lumps * 2 - 1
            reach = ((1 - abs(at) ** 1.5) * .86 + .2) * depth * dice.uniform(.82,
                1.06) * (.9 if behind else 1)
            wide = half / lumps * (1.5 if behind else 1.32)
            middle = x + at * (half - wide * .7)
            lean = -at * wide * .75
            rock = soft([(middle - wide, y), (middle + wide, y), (middle + wide * .98, y + reach * .22),
                         (middle + wide * .8 + lean * .4, y + reach * .48, 14),
                         (middle + wide * .42 + lean * .8, y + reach * .72),
                         (middle + wide * .26 + lean, y + reach * .97, 12),
                         (middle - wide * .14 + lean, y + reach, 12),
                         (middle - wide * .4 + lean * .8, y + reach * .7),
                         (middle - wide * .82 + lean * .3, y + reach * .46, 14),
                         (middle - wide * .96, y + reach * .2)], 8)
            color = mix(darker(ROCK, .32) if behind else ROCK, "#c096a4", dice.uniform(0, .3))
            scene.part(rock, color, wide * .26, 2.5)
            for share in () if behind or scene.air else (.26, .45, .66):
                left = middle - wide * (.62 - share * .45) + lean * share
                scene.stroke(path("M", left, y + reach * share, "l", wide * .36, reach * .035, "l", wide * .2,
                                  -reach * .03), darker(ROCK, .45), 1.8, .55)
                scene.flat(soft([(left + wide * .5, y + reach * (share + .05)),
                                 (left + wide * .8, y + reach * (share + .02)),
                                 (left + wide * .74, y + reach * (share + .11)),
                                 (left + wide * .56, y + reach * (share + .1))], 3), lighter(ROCK, .3), .4)
    # The lawn hangs over the edge in soft tongues.
    back = width * lawn
    edge = [(x - half - 4, y - back * .4)]
    tongues = max(6, int(width / 34))
    for i in range(tongues + 1):
        at = i / tongues
        bow = (1 - (2 * at - 1) ** 2) * back * .35
        edge.append((x - half + at * width, y + bow + (dice.uniform(9, 17) if i % 2 else 0) * min(1,
            width / 300) + 3))
    edge.append((x + half + 4, y - back * .4))
    scene.part(flow([*edge, (x + half * .72, y - back * .95), (x, y - back * 1.15),
                     (x - half * .72, y - back * .95)], tension=.8), darker(grass, .16), 4, 0)
    scene.part(flow([(x - half, y - back * .35), (x - half * .6, y + back * .02), (x, y + back * .2),
                     (x + half * .6, y + back * .02), (x + half, y - back * .35),
                     (x + half * .7, y - back * .95), (x, y - back * 1.12), (x - half * .7, y - back * .95)],
                     tension=.9), lighter(grass, .12), 0, 1.8, 0, False)
    for _ in range(0 if scene.air else int(width / 22)):
        at, deep = dice.uniform(-.85, .85), dice.uniform(.1, .75)
        tuft = x + at * half, y - back * deep * (1 - at * at * .6)
        scene.stroke(path("M", tuft[0] - 3, tuft[1] - 3, "l 2 3 l 2 -4"), darker(grass, .3), 1.3, .5)


def bush(scene, crown, color):
    """Leaves that grew together: one outline around them all."""
    scene.stroke(crown, width=2 * scene.line)
    scene.part(crown, color, 6, 2.2, 0)


def tree(scene, x, y, size=1.0, color="#5f9a78", seed=1):
    dice = random.Random(seed)
    with scene.at(x, y, size):
        scene.part(soft([(-5, 2), (-3, -30), (3, -30), (5, 2)], 2), "#8a5d4c", 2, 1, 1.6)
        crown = union(*(ellipse(dx + dice.uniform(-2, 2), dy + dice.uniform(-2, 2), r) for dx, dy,
                        r in ((-15, -36, 15), (15, -35, 15), (0, -53, 19), (0, -35, 16))))
        bush(scene, crown, color)
        for dx, dy in ((-9, -52), (4, -60), (-16, -38), (8, -42)):
            scene.flat(ellipse(dx, dy, 4.2, 2.4), lighter(color, .35), .6)


def fir(scene, x, y, size=1.0, color="#4f8a80"):
    with scene.at(x, y, size):
        scene.part(box(-3, -12, 6, 14, 1), "#8a5d4c", 1.5, 1, 1.5)
        for step, wide in ((0, 20), (15, 16), (29, 11)):
            scene.part(soft([(0, -34 - step, 4), (wide, -9 - step, 6), (-wide, -9 - step, 6)], 4), color, 4,
                       1.6, 1.5)


def window(scene, x, y, width, height):
    """A round-topped window with light behind it; (x, y) is the middle of its sill."""
    arch = path("M", -width / 2, 0, "V", -height + width / 2, "A", width / 2, width / 2, "0 0 1", width / 2,
                -height + width / 2, "V 0 Z")
    with scene.at(x, y):
        scene.glow(0, -height / 2, height * 1.25, LIT, .55)
        scene.stroke(arch, width=2.6)
        scene.wash(arch, "#ffedb0", "#ffb85c")
        scene.stroke(path("M", 0, 0, "V", 1 - height, "M", -width / 2, -height * .45, "h", width),
                     mix(WOOD, INK, .3), 1.2, .8)
        scene.stroke(path("M", -width / 2 - 1.5, .8, "h", width + 3), lighter(WALL, .5), 2)


def stones(scene, x, y, width, height, seed):
    if scene.air:  # too far away to be seen
        return
    dice = random.Random(seed)
    for _ in range(int(width * height / 900) + 1):
        left, top, long = dice.uniform(.08, .78) * width, dice.uniform(.08, .9) * height, dice.uniform(7, 12)
        left = min(left, width * .94 - long)  # a narrow wall ends before it
        scene.flat(box(x + left, y + top, long, 4.5, 2), mix(WALL, WOOD, .35), .55)


def wall(scene, x, y, width, height, color=WALL, seed=1):
    """(x, y) is the middle of its foot."""
    scene.part(soft([(x - width / 2, y), (x - width / 2 + width * .03, y - height),
                     (x + width / 2 - width * .03, y - height), (x + width / 2, y)], 2), color,
               min(14, width * .18), 1.8, shade="#b79bb8")
    stones(scene, x - width / 2, y - height, width, height, seed)


def cone(scene, x, y, width, height, color=ROOF, finial=True):
    """A witch-hat roof; (x, y) is the middle of its eaves."""
    half = width / 2
    if finial:
        scene.stroke(path("M", x, y - height + 3, "V", y - height - 11), width=2.4)
        scene.part(circle(x, y - height - 12, 3.6), GOLD, 1, .8, 1.4)
    roof = path("M", x, y - height, "C", x + half * .2, y - height * .55, x + half * .6, y - height * .2,
                x + half, y - 2,
                "Q", x + half * .9, y + 7, x, y + 8, "Q", x - half * .9, y + 7, x - half, y - 2, "C",
                x - half * .6, y - height * .2, x - half * .2, y - height * .55, x, y - height, "Z")
    scene.part(roof, color, width * .13, 2.2)
    for share in (.3, .55, .78):
        reach = half * (share ** 1.25) * .9
        line = y - height * (1 - share)
        scene.stroke(path("M", x - reach, line, "Q", x, line + 6, x + reach, line), darker(color, .45), 1.4,
                     .55)


def tower(scene, x, y, width, height, roof, color=ROOF, rows=((.45,),), seed=1):
    wall(scene, x, y, width, height, seed=seed)
    for i, row in enumerate(rows):
        sill = y - height * row[0]
        for at in row[1:] or (0,):
            window(scene, x + at * width, sill, min(15, width * .26), min(25, width * .44))
    scene.part(box(x - width * .56, y - height - 5, width * 1.12, 9, 3), lighter(WOOD, .3), 2, 1, 1.8)
    cone(scene, x, y - height - 5, width * 1.4, roof, color)


def gable(scene, x, y, width, height, roof, color=CORAL, seed=1):
    """A house seen from its long side."""
    wall(scene, x, y, width, height, seed=seed)
    top = y - height
    shape = soft([(x - width * .42, top - roof, 7), (x + width * .42, top - roof, 7),
                  (x + width * .57, top + 7, 4), (x - width * .57, top + 7, 4)])
    scene.part(shape, color, 8, 2.2)
    for i in range(1, 4):
        scene.stroke(path("M", x - width * (.42 + .037 * i), top - roof + roof * i / 4, "H",
                          x + width * (.42 + .037 * i)), darker(color, .4), 1.4, .45)


def door(scene, x, y, width, height):
    arch = path("M", x - width / 2, y, "V", y - height + width / 2, "A", width / 2, width / 2, "0 0 1",
                x + width / 2, y - height + width / 2, "V", y, "Z")
    scene.part(arch, "#a4613f", 3, 1.5, 2)
    scene.stroke(path("M", x, y, "V", y - height), width=1.2, opacity=.6)
    scene.flat(circle(x + width * .16, y - height * .4, 1.8), GOLD)


def beacon(scene, x, y, size=1.0):
    """The great lantern on top of the academy; (x, y) is the middle of its foot."""
    scene.glow(x, y - 42 * size, 210 * size, "#ffd98a", .8)
    with scene.at(x, y, size):
        scene.part(soft([(-27, 0), (-22, -62), (22, -62), (27, 0)], 3), "#ffe08c", 5, 2, 2, light=WHITE)
        scene.glow(0, -30, 34, WHITE, .95)
        for at in (-9, 9):
            scene.stroke(path("M", at * 1.15, 0, "L", at * .9, -62), width=2.2)
        scene.part(box(-32, -4, 64, 9, 4), lighter(WOOD, .2), 2, 1, 2)
    cone(scene, x, y - 62 * size, 76 * size, 66 * size, CORAL)


def lights(scene, start, end, sag, count, size=1.0):
    """Paper lanterns on a string."""
    (x0, y0), (x1, y1) = start, end
    middle = ((x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag)
    scene.stroke(path("M", x0, y0, "Q", *middle, x1, y1), width=1.5)
    colors = (GOLD, CORAL, "#ffe3a0", MINT)
    for i in range(1, count + 1):
        t = i / (count + 1)
        x = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * middle[0] + t * t * x1
        y = (1 - t) ** 2 * y0 + 2 * t * (1 - t) * middle[1] + t * t * y1
        scene.glow(x, y + 7 * size, 24 * size, LIT, .6)
        with scene.at(x, y, size):
            scene.part(ellipse(0, 7, 5.2, 6.4), colors[i % 4], 1.6, 1, 1.3)
            scene.flat(ellipse(0, 7.5, 2.4, 3.4), "#fff6d0", .85)


def waterfall(scene, x, y, width, height):
    scene.wash(soft([(x, y), (x + width, y), (x + width * 1.25, y + height), (x - width * .2, y + height)],
                    4), "#d9f1fb", "#d5dcf4", fade=0)
    for i in range(4):
        at = x + width * (.15 + .24 * i)
        scene.stroke(path("M", at, y + 6, "L", at + (i - 1.5) * 2.4, y + height * (.5 + .1 * (i % 3))), WHITE,
                     2, .55)


def academy(scene, x, y):
    """(x, y) is the middle of the lawn's front edge."""
    with scene.at(x, y):
        island(scene, 0, 0, 800, 262, 11)
        waterfall(scene, 296, 4, 30, 262)
        scene.part(flow([(292, -16), (310, -22), (330, -16), (327, 6), (295, 6)]), "#bfe2f5", 2, 1, 0, False)
        back = -34
        for dx, size, seed in ((-352, .9, 1), (-306, 1.25, 2), (350, .95, 3)):
            tree(scene, dx, back + 6, size, seed=seed)
        fir(scene, -268, back + 2, 1.25)
        fir(scene, 322, back + 2, 1.1)
        # The lantern tower stands behind, the wings to its sides, the great hall in front.
        wall(scene, 16, -190, 92, 210, seed=4)
        for sill in (240, 305):
            window(scene, 16, -sill, 17, 31)
        scene.part(box(-44, -412, 120, 13, 4), lighter(WOOD, .3), 3, 1, 2)
        beacon(scene, 16, -412, 1.12)
        tower(scene, -152, back, 76, 222, 108, ROOF, ((.3,), (.57,), (.82,)), 5)
        tower(scene, 178, back, 88, 178, 118, "#4f8f97", ((.32,), (.68,)), 6)
        tower(scene, -232, back + 8, 56, 122, 84, "#8a5aa0", ((.35,), (.72,)), 7)
        wall(scene, 254, back + 8, 76, 78, seed=8)
        scene.part(path("M 211 -104 A 43 43 0 0 1 297 -104 Z"), "#6f78c4", 8, 2.2)
        scene.part(soft([(248, -150), (261, -150), (267, -105), (242, -105)], 2), "#39346e", 0, 0, 1.6, False)
        scene.rope(path("M 257 -124 L 287 -158"), GOLD, 10)
        window(scene, 254, -50, 16, 28)
        gable(scene, 16, back + 14, 246, 122, 88, CORAL, 9)
        for at in (-76, -40, 72, 108):
            window(scene, at, -62, 18, 40)
        with scene.at(16, -142):
            scene.part(soft([(0, -84, 6), (56, 4, 4), (-56, 4, 4)]), lighter(CORAL, .12), 6, 2.2)
            scene.part(soft([(-35, 2), (-35, -8), (0, -56), (35, -8), (35, 130), (-35, 130)], 3), WALL, 7,
                       1.8, 1.8, False, shade="#b79bb8")
            scene.part(circle(0, -10, 17), "#fff0cf", 2, 1, 2.2, False)
            scene.stroke(path("M 0 -10 V -21 M 0 -10 L 8 -6"), width=2.4)
            window(scene, 0, 58, 18, 32)
            door(scene, 0, 130, 36, 58)
        scene.part(flow([(0, -12), (32, -12), (34, -4), (22, 4), (40, 13), (10, 13), (-8, 5), (4, -4)]),
                   "#ecd2ac", 0, 1, 0, False)
        for dx, dy, size, seed in ((-122, -14, .72, 5), (150, -12, .76, 6), (-200, -10, .6, 8),
                                   (226, -10, .55, 9)):
            tree(scene, dx, dy, size, "#74a86f", seed)
        for left, right, foot in ((-92, -46, 0), (78, 124, 0)):
            for post in (left, right):
                lamp_post(scene, post, foot + 4, .5)
        lights(scene, (-232, -142), (-152, -190), 18, 4)
        lights(scene, (178, -190), (254, -146), 16, 4)
        lights(scene, (-306, -92), (-240, -110), 12, 3)


def lamp_post(scene, x, y, size=1.0):
    with scene.at(x, y, size):
        scene.glow(0, -92, 78, LIT, .7)
        scene.part(soft([(-4, 0), (-3, -80), (3, -80), (4, 0)], 1), "#5a4a86", 1.5, 1, 2)
        scene.part(box(-9, -6, 18, 8, 3), "#5a4a86", 1.5, 1, 2)
        scene.part(soft([(-8, -82), (-12, -104), (12, -104), (8, -82)], 2), "#ffe08c", 2.5, 1.4, 2)
        scene.glow(0, -93, 12, WHITE, .9)
        scene.part(soft([(0, -120), (15, -104), (-15, -104)], 3), "#5a4a86", 2, 1, 2)


def isle_with_house(scene, x, y, size, seed, color):
    with scene.at(x, y, size):
        island(scene, 0, 0, 230, 104, seed)
        fir(scene, -78, 0, .95)
        tree(scene, 72, 0, .95, seed=seed)
        tower(scene, -8, 0, 50, 78, 66, color, ((.4,),), seed)


def sky_lantern(scene, x, y, size=1.0):
    """A paper lantern that was let go into the evening."""
    with scene.at(x, y, size):
        scene.glow(0, 2, 46, "#ffcf7a", .75)
        scene.part(soft([(-11, -15), (11, -15), (14, 6), (9, 17), (-9, 17), (-14, 6)], 5), "#ffb95e", 3, 1.4,
                   1.5)
        scene.flat(ellipse(0, 8, 7, 8), "#fff2c0", .9)


def flower_pot(scene, x, y, size, flowers, seed):
    dice = random.Random(seed)
    with scene.at(x, y, size):
        bush(scene, union(*(ellipse(dice.uniform(-24, 24), -52 + dice.uniform(-12, 8), dice.uniform(11, 16))
                            for _ in range(9))), "#5f9a78")
        for _ in range(11):
            with scene.at(dice.uniform(-30, 30), -54 + dice.uniform(-18, 14)):
                scene.part(star(0, 0, 7.5, 4.2, 5, 3), dice.choice(flowers), 1.2, .8, 1.2, False)
                scene.flat(circle(0, 0, 1.9), "#fff0b8")
        scene.part(soft([(-24, -34), (24, -34), (17, 0), (-17, 0)], 4), "#c9765c", 5, 2)
        scene.part(box(-28, -42, 56, 12, 5), "#d98a6a", 3, 1.5)


# Pictures that the game stacks. Each is cut to what it shows, so that a phone keeps little in memory.

def terrace_layer(scene):
    """Where the player's hero stands at home; the floor begins at y = 655."""
    scene.line, scene.outline, scene.ink = 2.8, 0, "#33275a"
    stone, floor = "#d9c3cf", "#c4a3bb"
    scene.part(box(-20, 640, 1640, 300), floor, 0, 0, 2, False)
    scene.wash(box(-20, 641, 1640, 260), "#e3c0bd", "#8f76ad")
    for row, y in enumerate((668, 700, 745, 808, 880)):
        scene.stroke(path("M", -10, y, "H", 1610), "#7d6399", 1.6 + row * .3, .45)
        scene.stroke(path("M", -10, y + 2 + row * .3, "H", 1610), "#fbe3d6", 1.4, .35)
    for i in range(-16, 17):
        scene.stroke(path("M", 800 + i * 62, 641, "L", 800 + i * 128, 905), "#7d6399", 1.8, .38)
    for x, y, rx in ((800, 770, 330), (230, 720, 190), (1370, 720, 190)):
        scene.glow(x, y, rx, "#ffdf9e", .35)
    for x in range(-12, 1640, 54):
        if all(abs(x - post) > 40 for post in (230, 560, 1040, 1370)):
            with scene.at(x, 566):
                scene.part(flow([(-8, 0), (8, 0), (6, 14), (13, 40), (7, 62), (9, 76), (-9, 76), (-7, 62),
                                 (-13, 40), (-6, 14)], tension=.7), stone, 5, 1.8)
    scene.part(box(-20, 636, 1640, 18, 4), stone, 4, 2)
    scene.part(box(-20, 548, 1640, 20, 6), lighter(stone, .25), 5, 2.2)
    for x in (230, 560, 1040, 1370):
        with scene.at(x, 541):
            scene.part(box(-27, 15, 54, 100, 5), stone, 9, 2.2)
            scene.part(box(-17, 33, 34, 62, 6), darker(stone, .1), 0, 0, 1.6, False)
            scene.part(star(0, 63, 12, 5.5, 4, 2), GOLD, 2, 1.2, 1.6, False)
            scene.part(box(-34, 0, 68, 20, 6), lighter(stone, .35), 5, 2.2)
    for x in (560, 1040):
        lamp_post(scene, x, 542, 1.2)
    for x, seed in ((230, 3), (1370, 4)):
        flower_pot(scene, x, 542, .6, ("#f7a6b4", "#fff0e0", CORAL) if seed == 3
                   else ("#c9a8f0", "#fff0e0", "#8fb8f0"), seed)


def far_layer(scene):
    scene.line, scene.outline, scene.ink = 1.5, 0, "#5a4588"
    scene.air = (HAZE, .62)
    isle_with_house(scene, 210, 430, .62, 21, "#5b63ad")
    isle_with_house(scene, 1392, 372, .7, 22, CORAL)
    scene.air = (HAZE, .42)
    isle_with_house(scene, 1190, 560, .5, 23, "#8a5aa0")
    isle_with_house(scene, 402, 600, .46, 24, "#4f8f97")
    scene.air = None


def academy_layer(scene):
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    academy(scene, 800, 600)


def hill(scene, points, color, rim="#fff0c4"):
    ground = path(flow(points, closed=False, tension=1), "L", points[-1][0], 940, "L", points[0][0], 940, "Z")
    scene.wash(ground, lighter(color, .25), darker(color, .12))
    scene.stroke(flow(points, closed=False, tension=1), rim, 3, .45)


def forest(scene, y, tall, color, seed):
    """The edge of a wood, crown beside crown."""
    dice = random.Random(seed)
    crowns = [(x + dice.uniform(-12, 12), y - tall * dice.uniform(.35, 1), tall * dice.uniform(.5, .72))
              for x in range(100, 1520, int(tall * .62))]
    scene.wash(union(*(ellipse(*crown) for crown in crowns), box(0, y - tall * .7, WIDTH, tall * 1.3)), color,
               darker(color, .18))
    for x, top, radius in crowns:
        scene.wash(ellipse(x - radius * .12, top - radius * .1, radius * .74), lighter(color, .3), color, .75,
                   fade=0)


def tuft(scene, x, y, size, color):
    with scene.at(x, y, size):
        scene.wash(path("M -17 2 Q -20 -9 -25 -14 Q -13 -12 -10 -4 Q -12 -18 -9 -27 Q -1 -16 0 -5 Q 3 -20 11 "
                        "-25 Q 10 -14 9 -4 Q 14 -13 25 -13 Q 19 -7 17 2 Z"), lighter(color, .25), color,
                        fade=.1)


def meadow(scene, light):
    """A clearing to fight in: lively at its edges, quiet where the fighters stand."""
    dice = random.Random(12)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#3a3560"
    heights = ((.1, "#79aee6"), (.3, "#b9dcf5"), (.45, "#ffeccd")) if light else ((.1, "#3b3272"),
        (.3, "#8a68ad"), (.45, "#f0a59c"))
    stops = "".join(f'<stop offset="{at}" stop-color="{color}"/>' for at, color in heights)
    air = scene.paint(f'<linearGradient id="%s" x2="0" y2="1">{stops}</linearGradient>')
    scene.add(f'<path d="{box(0, 0, WIDTH, HEIGHT)}" fill="{air}"/>')
    scene.glow(800, 330, 520, "#fff3cf", .8)
    for x, y, width, seed in ((300, 330, 420, 2), (1290, 320, 460, 5), (790, 262, 240, 7)):
        cloud(scene, x, y, width, "#fffaf0" if light else "#c391bd", .9, seed)
    scene.air = ("#cfe0ee" if light else HAZE, .5)
    isle_with_house(scene, 1118, 262, .62, 22, CORAL)
    isle_with_house(scene, 566, 232, .42, 21, ROOF)
    scene.air = None
    far, wood, near, grass, sand = ("#a5d0c9", "#7dbb9c", "#569a78", "#97cc7c",
                                    "#ecdcae") if light else ("#8f80b8", "#6a7cae", "#46708f", "#659f93",
                                        "#b3a6b8")
    forest(scene, 400, 62, far, 3)
    hill(scene, [(0, 396), (420, 376), (800, 398), (1180, 374), (1600, 398)], wood)
    forest(scene, 424, 46, mix(wood, near, .5), 4)
    for x, y, size, seed in ((392, 446, 1.15, 3), (1226, 444, 1.2, 4), (1322, 452, 1.75, 5),
                             (290, 454, 1.7, 6), (196, 462, 2.2, 7), (1420, 462, 2.3, 8)):
        tree(scene, x, y, size, near, seed)
    for x, y, size in ((458, 444, 1.1), (1164, 442, 1.05), (246, 458, 1.9), (1374, 458, 1.8)):
        fir(scene, x, y, size, mix(near, "#3f7f88", .4))
    hill(scene, [(0, 452), (420, 440), (800, 446), (1180, 440), (1600, 452)], grass)
    # The trodden ground between the two camps.
    scene.flat(flow([(130, 640), (420, 566), (800, 552), (1190, 566), (1480, 640), (1300, 742), (800, 770),
                     (300, 742)]), darker(grass, .12), .5)
    scene.wash(flow([(150, 640), (430, 574), (800, 560), (1180, 574), (1460, 640), (1280, 732), (800, 758),
                     (320, 732)]), lighter(sand, .25), mix(sand, grass, .25))
    for _ in range(60):
        angle, far_out = dice.uniform(0, 6.283), dice.uniform(.95, 1.06)
        x, y = 806 + math.cos(angle) * 640 * far_out, 658 + math.sin(angle) * 94 * far_out
        tuft(scene, x, y, dice.uniform(.5, .95), darker(grass, .1))
    for _ in range(24):
        x, y = dice.uniform(420, 1180), dice.uniform(596, 728)
        scene.flat(ellipse(x, y, dice.uniform(5, 13), dice.uniform(2, 4)), darker(sand, .2), .5)
    for _ in range(46):
        y = dice.choice((dice.uniform(462, 545), dice.uniform(778, 850)))
        tuft(scene, dice.uniform(150, 1450), y, .3 + (y - 420) / 520, darker(grass, .18))
    for _ in range(54):
        y = dice.choice((dice.uniform(466, 540), dice.uniform(775, 845)))
        with scene.at(dice.uniform(150, 1450), y, .5 + (y - 440) / 480):
            scene.stroke(path("M 0 0 V 10"), darker(grass, .4), 1.8, .7)
            scene.flat(star(0, 0, 8, 4.6, 5, 3), dice.choice(("#fff7ea", "#ffd0d6", "#ffe39a", "#d9c6f7")))
            scene.flat(circle(0, 0, 2.2), GOLD)
    for x, y in ((318, 520), (1286, 520)):
        lamp_post(scene, x, y, 1.3)
    for x, y, size in ((222, 540, 1.05), (264, 548, .7), (1392, 544, .95)):
        with scene.at(x, y, size):
            scene.part(soft([(-9, 2), (-6, -20), (6, -20), (9, 2)], 3), CREAM, 3, 1.5)
            scene.part(path("M -24 -16 C -24 -48 24 -48 24 -16 Q 0 -8 -24 -16 Z"), CORAL, 5, 2)
            for at in ((-11, -26, 3.6), (3, -33, 4.4), (13, -22, 3)):
                scene.flat(circle(*at), CREAM)


def backdrop(scene):
    """Behind windows that fill the screen: dusk-blue cloth with a faint woven sign."""
    cloth(scene, "#4d4088", "#7c62a8", "#c79bd0")
    woven_signs(scene)


def cloth(scene, top, bottom, light):
    scene.wash(box(0, 0, WIDTH, HEIGHT), top, bottom)
    scene.glow(800, 360, 900, light, .45)


def woven_signs(scene):
    for row in range(11):
        for column in range(18):
            with scene.at(column * 96 + (row % 2) * 48 - 16, row * 88 + 10):
                if (row + column) % 2:
                    scene.flat(star(0, 0, 15, 6, 4, 3), "#ffffff", .06)
                else:
                    scene.flat(union(soft([(0, -19), (13, -8), (-13, -8)], 3),
                                     soft([(-9, -6), (9, -6), (12, 12), (-12, 12)], 3),
                                     box(-14, 14, 28, 5, 2.5)), "#ffffff", .055)


def themes():
    """The same cloth in the colour of each mode; the signs lie apart, since all share them."""
    for name, top, bottom, light in (
            ("blue", "#35508f", "#6089bd", "#a8d4f2"), ("green", "#2f6b5c", "#5f9f7a", "#c9e8a8"),
            ("red", "#7c3354", "#b8606c", "#f6b9a2"), ("yellow", "#8c5a35", "#c78f50", "#ffdf9e"),
            ("purple", "#4d4088", "#7c62a8", "#c79bd0"), ("activity", "#6a4a7c", "#c0806c", "#ffd59a")):
        sheet = Sketch(WIDTH, HEIGHT)
        cloth(sheet, top, bottom, light)
        sheet.save("ui/cloth_" + name, zoom=.5)
    signs = Sketch(WIDTH, HEIGHT)
    woven_signs(signs)
    signs.save("ui/cloth_signs", zoom=.5)


def edge_strips():
    """What screens of another shape see beside the stage: a carved board with a gold edge towards it."""
    def strip(name, width, height, turn):
        board = Sketch(width, height, 2.5, 0)
        # Drawn as the left strip and then turned, so for the top and bottom ones width and height change places.
        long, thick = (height, width) if turn in (0, 180) else (width, height)
        with board.at(width / 2, height / 2, turn=turn):
            with board.at(-thick / 2, -long / 2):
                board.wash(box(0, 0, thick, long), "#3a3166", "#2d2552")
                for i in range(-1, int(long / 60) + 2):
                    for j in range(int(thick / 60) + 2):
                        board.flat(star(thick - 52 - j * 60, i * 60 + (j % 2) * 30 + long % 60 / 2, 13, 5, 4,
                                        2), LAVENDER, .16)
                board.flat(box(thick - 20, 0, 20, long), INK)
                board.flat(box(thick - 17, 0, 11, long), GOLD)
                board.flat(box(thick - 17, 0, 4, long), lighter(GOLD, .5))
                board.flat(box(thick - 8, 0, 2, long), darker(GOLD, .3))
                for i in range(int(long / 120) + 1):
                    with board.at(thick - 11.5, (i + .5) * 120 + (long % 120) / 2 - 60):
                        board.part(star(0, 0, 12, 6.5, 4, 2), CORAL, 2, 1.2, 2, False)
        board.save("deco_" + name)
    strip("left", 240, 720, 0)
    strip("right", 240, 720, 180)
    strip("top", 1280, 140, 90)
    strip("bottom", 1280, 140, -90)


def draw():
    # The layers of the home scene, each cut to what it shows and as large as it is seen. The sky is
    # soft: half the size is plenty.
    for name, paint, x, y, width, height, zoom in (
            ("sky", sky_layer, 0, 0, WIDTH, HEIGHT, .5), ("far", far_layer, 90, 270, 1420, 400, 1),
            ("academy", academy_layer, 390, -96, 830, 976, .62), ("terrace", terrace_layer, 90, 276, 1420, 514,
                1)):
        scene = Sketch(width, height, origin=(x, y))
        paint(scene)
        scene.save("home/" + name, zoom=zoom)

    cover = Sketch(WIDTH, HEIGHT)
    sky_layer(cover)
    far_layer(cover)
    with cover.at(-10, 120, .76):
        academy_layer(cover)
    for x, y, size in ((120, 300, .8), (300, 330, .5), (478, 250, .62), (1120, 400, .6), (1258, 470, .5),
                       (1460, 400, .95), (960, 690, .9), (60, 560, 1.1), (1540, 560, 1.15), (1340, 640, .8),
                       (255, 700, .9)):
        sky_lantern(cover, x, y, size)
    cover.save("startup")

    home = Sketch(1280, 720, origin=(160, 90))
    sky_layer(home)
    with home.at(200, 88, .75):
        academy_layer(home)
    terrace_layer(home)
    home.save("main_scene")

    for name, light in (("1", True), ("2", False)):
        map = Sketch(1280, 720, origin=(160, 130))
        meadow(map, light)
        map.save("maps/map_images/" + name)

    cloth = Sketch(WIDTH, HEIGHT)
    backdrop(cloth)
    cloth.save("ui/backdrop", zoom=.5)
    cloth = Sketch(1280, 720, origin=(160, 90))
    backdrop(cloth)
    cloth.save("maps/map_images/lt_2")
    themes()
    edge_strips()


if __name__ == "__main__":
    draw()
