"""The gold mine of the anniversary: what lies in it, who digs there, and where the hook touches things."""
import random
import subprocess

from effects import keys, twinkle
from frames import around, round_frame
from icons import *
from scenes import cloud, fir, island, isle_with_house, lamp_post, lights, sky_lantern, sky_layer, tree, tuft
from sheet import alpha_rows, write_figure, write_sheet
from ui import round_face, sign

FOLDER = "anniversary4th/gold_catch"
EFFECTS = "skeletons/ui_effect/gold_catch/"
ROCK, STONE = "#6b5a8c", "#9a93b8"


def lump(seed, wide, high, corners=11, rough=.13):
    """A rounded lump about (0, 0)."""
    dice = random.Random(seed)
    turn = dice.random()
    points = []
    for i in range(corners):
        angle = (i + turn) / corners * 2 * math.pi
        reach = 1 - dice.random() * rough
        points.append((wide * reach * math.cos(angle), high * reach * math.sin(angle)))
    return points


def nugget(seed, size):
    def draw(s):
        points = lump(seed, size, size * .88)
        s.part(flow(points, tension=.9), GOLD, size * .2, 2, shade="#c9702f")
        dice = random.Random(seed)
        for x, y, share in ((-.38, -.34, .3), (.3, -.12, .24), (-.1, .34, .2)):
            s.part(flow([(size * (x + px * share), size * (y + py * share)) for px, py in lump(dice.random(), 1, .8, 7)],
                        tension=.9), lighter(GOLD, .28), size * .05, 1.4, 0, False, shade="#e2953a")
        s.gleam(-size * .44, -size * .44, size * .15)
        s.flat(sparkle(size * .42, -size * .46, size * .2 + 4), "#fffbe0")
    return draw


def boulder(seed, size):
    def draw(s):
        points = lump(seed, size, size * .86, 9, .1)
        s.part(soft(points, size * .16), STONE, size * .22, 2, shade=ROCK)
        dice = random.Random(seed)
        for share in (-.5, .02, .46):
            x, y = size * share, size * dice.uniform(-.3, .25)
            s.stroke(path("M", x, y, "l", size * .16, size * .12, "l", size * .05, size * .17), darker(STONE, .5), 2, .7)
        s.part(soft([(-size * .52, -size * .3), (-size * .12, -size * .6), (size * .2, -size * .5), (-size * .2, -size * .18)],
                    size * .08), lighter(STONE, .35), 0, 0, 0, False)
        s.flat(ellipse(size * .34, size * .52, size * .16, size * .07), LEAF, .6)
    return draw


def diamond(s):
    s.glow(0, 0, 25, AQUA, .7, behind=True)
    s.part(soft([(-18, -6), (-10, -15), (10, -15), (18, -6), (0, 16)], 2), AQUA, 4, 1.6)
    s.flat(soft([(-9, -6), (9, -6), (0, 15)], 1), lighter(AQUA, .6), .75)
    s.flat(soft([(-10, -14), (0, -14), (-8, -7), (-16, -7)], 1), WHITE, .7)


def bag(s):
    s.part(flow([(-6, -15), (-23, 4), (-20, 24), (0, 28), (20, 24), (23, 4), (6, -15)], tension=.8), CORAL, 6, 2)
    s.part(soft([(-15, -27), (-4, -22), (4, -28), (14, -23), (7, -13), (-7, -13)], 3), lighter(CORAL, .15), 3, 1.4)
    s.rope(path("M -9 -14 Q 0 -10 9 -14"), GOLD, 5)
    s.flat(star(0, 8, 11, 5), "#ffe9a8")


# kind: (picture, how to draw it, half of its size, the rows of its hit points)
THINGS = ((1, "gold_big", nugget(3, 50), 56, (1, 2, 3)), (2, "gold_middle", nugget(5, 34), 40, (7, 8)),
          (3, "gold_small", nugget(8, 21), 27, (11,)), (4, "stone_big", boulder(4, 50), 56, (4, 5, 6)),
          (5, "stone_middle", boulder(6, 35), 41, (9, 10)), (6, "stone_small", boulder(9, 22), 28, (12,)),
          (7, "zuanshi", diamond, 26, (14,)), (8, "bag", bag, 34, (13,)))


def touched(picture):
    """The offsets from its middle at which a thing is solid, from its foot upwards."""
    view = f'width="{picture.width}" height="{picture.height}" viewBox="0 0 {picture.width} {picture.height}"'
    png = subprocess.run(["rsvg-convert"], input=f'<svg xmlns="http://www.w3.org/2000/svg" {view}>{picture.markup()}</svg>'.encode(),
                         capture_output=True, check=True).stdout
    half = picture.width // 2
    return [(x - half, half - y) for y, row in reversed(list(enumerate(alpha_rows(png)))) for x, alpha in enumerate(row) if alpha > 200]


def things():
    shapes = {}
    for _, name, draw, half, rows in THINGS:
        picture = Sketch(2 * half, 2 * half, 2.2, 2.2)
        with picture.at(half, half):
            draw(picture)
        picture.save(f"{FOLDER}/{name}", "windows")
        points = touched(picture)
        share = -(-len(points) // len(rows))
        for i, row in enumerate(rows):
            shapes[row] = "|".join(f"{x}|{y}" for x, y in points[i * share:(i + 1) * share])
    table = ["# Where the hook touches each thing: pairs of offsets from its middle, written by tools/art/gold_catch.py", "id\tpos"]
    table += [f"{row}\t{shapes[row]}" for row in sorted(shapes)]
    (CONTENT / "tables/events/anniversaries/fourth/gold/gold_catch_item.tsv").write_text("\n".join(table) + "\n")


def mine():
    """A hill in section: evening above, and below it the earth with its lanterns. The stage begins at (160, 90)."""
    scene = Sketch(1600, 900, 2.2, 0)
    scene.ink = "#3a2b5a"
    ground, dice = 203, random.Random(4)
    scene.wash(box(0, 0, 1600, 260), "#5a4a96", "#ffc795")
    scene.glow(1120, 190, 420, "#ffe3a6", .8)
    for x, y, width, seed in ((250, 150, 380, 2), (1380, 130, 420, 5), (760, 110, 260, 8)):
        cloud(scene, x, y, width, "#f0b0a6", .8, seed)
    scene.air = ("#c08fbe", .5)
    isle_with_house(scene, 1210, 120, .5, 22, CORAL)
    isle_with_house(scene, 360, 108, .42, 21, "#5b63ad")
    scene.air = None
    for x, size, seed in ((60, 1.3, 1), (205, .9, 2), (1400, 1.0, 3), (1540, 1.4, 4)):
        tree(scene, x, ground + 2, size, "#5f9a78", seed)
    for x, size in ((130, 1.1), (1470, 1.2), (300, .8)):
        fir(scene, x, ground + 2, size)
    # The earth lies in bands, darker and bluer with the depth.
    for i, (top, color) in enumerate(((ground, "#8a5f6b"), (330, "#74537a"), (480, "#5f4779"), (640, "#4c3c72"), (780, "#3c3064"))):
        points = [(x, top + (dice.uniform(-13, 13) if i else 0)) for x in range(-40, 1660, 120)]
        scene.wash(path(flow(points, closed=False, tension=1), "L 1660 920 L -40 920 Z"), lighter(color, .06), color)
        if i:
            scene.stroke(flow(points, closed=False, tension=1), lighter(color, .25), 2.5, .35)
    for _ in range(150):
        x, y = dice.uniform(0, 1600), dice.uniform(ground + 40, 890)
        scene.flat(ellipse(x, y, dice.uniform(3, 9), dice.uniform(2, 5)), dice.choice(("#2f2557", "#a58bb5")), dice.uniform(.12, .3))
    for x, y in ((90, 420), (1515, 420), (70, 700), (1530, 700), (420, 868), (1180, 868)):
        scene.glow(x, y, 190, "#ffcf7a", .34)
        scene.glow(x, y, 46, "#ffe7a8", .8)
        scene.part(soft([(x - 9, y - 12), (x + 9, y - 12), (x + 11, y + 12), (x - 11, y + 12)], 4), "#ffd979", 3, 1.2, 2)
        scene.stroke(path("M", x - 9, y - 13, "Q", x, y - 30, x + 9, y - 13), "#3a2b5a", 3)
    # Roots, the turf and a plank way for the winch.
    for x in range(20, 1600, 94):
        if abs(x - 800) > 130:
            scene.stroke(path("M", x, ground + 14, "q", dice.uniform(-18, 18), 24, dice.uniform(-26, 26), dice.uniform(36, 62)), "#5a3d55", 4, .5)
    turf = [(-30, ground + 14)] + [(x, ground + dice.uniform(12, 27)) for x in range(0, 1610, 38)] + [(1630, ground + 12), (1630, ground - 6), (-30, ground - 6)]
    scene.part(flow(turf, tension=.7), "#6fae7c", 5, 2.5)
    for _ in range(70):
        tuft(scene, dice.uniform(0, 1600), ground - 2, dice.uniform(.35, .7), "#5f9a78")
    for x in (640, 960):
        lamp_post(scene, x, ground, .8)
    scene.part(box(700, ground - 8, 200, 22, 5), WOOD, 5, 2)
    for x in range(740, 900, 40):
        scene.stroke(path("M", x, ground - 6, "v 18"), darker(WOOD, .5), 2, .6)
    # The shaft through which the rope runs.
    scene.part(box(778, ground - 8, 44, 24, 6), "#3a2b5a", 0, 0, 2)
    scene.save(f"{FOLDER}/mine", "windows")


def pit(s):
    """The way into the mine, with a cart in front of it."""
    s.part(flow([(-118, 6), (-104, -74), (-52, -128), (10, -140), (70, -112), (112, -58), (122, 6)], tension=.8), ROCK, 12, 2.6)
    s.part(path("M -52 6 V -52 A 52 52 0 0 1 52 -52 V 6 Z"), "#2f2550", 0, 0, 2.6, False)
    s.glow(0, -30, 60, "#ffcf7a", .7)
    for x in (-60, 48):
        s.part(box(x, -66, 13, 74, 3), WOOD, 4, 1.6)
    s.part(box(-72, -82, 144, 18, 4), WOOD, 5, 2)
    s.part(star(0, -73, 10, 5), GOLD, 2, 1, 1.4, False)
    s.stroke(path("M -40 12 H 176 M -40 22 H 176"), "#8f7fa8", 4)
    with s.at(112, 10):
        for x, y, size in ((-22, -46, .5), (4, -52, .6), (26, -44, .45)):
            with s.at(x, y, size):
                nugget(8, 30)(s)
        s.part(soft([(-46, -42), (46, -42), (34, -4), (-34, -4)], 5), "#77709c", 7, 2)
        for x in (-22, 22):
            s.part(circle(x, 0, 11), STEEL, 3, 1.4)


def easel(s):
    for x in (-44, 44):
        s.rope(path("M", x, 8, "L", x * .25, -150), WOOD, 9)
    s.part(box(-66, -140, 132, 92, 5), CREAM, 4, 2)
    for x, y, color in ((-38, -78, MINT), (-12, -94, SKY), (18, -82, CORAL), (40, -106, GOLD), (-40, -116, LAVENDER)):
        s.flat(flow([(x + a * .22, y + b * .22) for a, b in lump(x, 70, 52, 8, .3)]), color, .95)
    s.part(box(-74, -50, 148, 11, 4), WOOD, 3, 1.6)
    for x, color in ((-40, CORAL), (-14, GOLD), (12, MINT), (38, BLUE)):
        s.part(box(x - 8, -66, 16, 17, 3), color, 2, 1.2, 1.8)


def machine(s):
    """A claw over its dolls, below a striped roof."""
    s.part(box(-66, -62, 132, 70, 8), CORAL, 9, 2.4)
    s.part(box(-22, -40, 44, 28, 5), "#4a3358", 0, 0, 2, False)
    s.part(box(-60, -158, 120, 98, 4), "#bfe4f2", 5, 2)
    for x, color, seed in ((-36, LAVENDER, 1), (-8, GOLD, 2), (22, MINT, 3), (42, PINK, 4)):
        s.part(circle(x, -74, 14), color, 3, 1.4, 1.8)
        s.flat(circle(x - 4, -77, 1.9), INK)
        s.flat(circle(x + 4, -77, 1.9), INK)
    s.stroke(path("M 0 -158 V -122"), "#77709c", 4)
    s.rope(path("M 0 -120 Q -16 -114 -11 -100 M 0 -120 Q 16 -114 11 -100"), STEEL, 5)
    s.part(soft([(-80, -154), (-58, -196), (58, -196), (80, -154)], 5), GOLD, 6, 2)
    for x in (-44, 0, 44):
        s.flat(soft([(x - 11, -154), (x - 9, -194), (x + 9, -194), (x + 11, -154)], 2), CORAL, .85)


def journey(s):
    """A balloon that waits at a signpost."""
    s.rope(path("M -58 8 V -96"), WOOD, 9)
    for y, flip, color in ((-88, False, "#5b63ad"), (-58, True, GOLD)):
        with s.at(-58, y, flip=flip):
            s.part(soft([(-12, -12), (40, -12), (54, 0), (40, 12), (-12, 12)], 3), color, 4, 1.6)
    with s.at(46, -12):
        for x in (-18, 18):
            s.stroke(path("M", x, -22, "L", x * 2.4, -92), "#e0b878", 2.6)
        s.part(path("M 0 -214 C 86 -214 78 -126 40 -88 H -40 C -78 -126 -86 -214 0 -214 Z"), LAVENDER, 12, 2.6)
        s.flat(path("M 0 -212 C 34 -200 32 -124 15 -89 H -15 C -32 -124 -34 -200 0 -212 Z"), "#ffe3a0", .9)
        s.part(soft([(-26, -26), (26, -26), (20, 10), (-20, 10)], 5), WOOD, 5, 2)


def hub():
    """The isle of the jubilee, with a place for each of its games."""
    scene = Sketch(1600, 900, 2.4, 2)
    sky_layer(scene)
    for x, y, size in ((300, 250, 1.2), (520, 170, .8), (1090, 190, 1), (1330, 290, 1.3), (850, 120, .7)):
        sky_lantern(scene, x, y, size)
    island(scene, 800, 590, 1240, 250, 6)
    for x, y, size, seed in ((270, 520, 1.5, 1), (1330, 520, 1.5, 2), (620, 510, 1.1, 3), (985, 508, 1.1, 4)):
        tree(scene, x, y, size, "#5f9a78", seed)
    lights(scene, (250, 400), (800, 360), 50, 9)
    lights(scene, (800, 360), (1350, 400), 50, 9)
    lamp_post(scene, 800, 540, 1.5)
    for draw, x, y, size in ((pit, 400, 575, 1.05), (easel, 668, 592, .95), (machine, 930, 592, .95), (journey, 1190, 575, 1)):
        with scene.above(), scene.at(x, y, size):
            draw(scene)
    scene.save("anniversary4th/main/hub", "windows")


def page(number, paint):
    """A picture of the guide: something on a little hill in the evening."""
    scene = Sketch(640, 340, 2.4, 2)
    scene.wash(box(0, 0, 640, 340), "#5a4a96", "#ffc795")
    scene.glow(470, 190, 260, "#ffe3a6", .8)
    for x, y, width, seed in ((120, 190, 260, 2), (540, 170, 240, 5)):
        cloud(scene, x, y, width, "#f0b0a6", .8, seed)
    paint(scene)
    scene.save(f"anniversary4th/main/graphic/img{number}", "windows")


def on_hill(draw, size):
    def paint(scene):
        scene.wash(path("M 0 290 Q 320 226 640 290 V 340 H 0 Z"), "#7fc08a", "#5f9a78")
        for x in (60, 150, 500, 590):
            tuft(scene, x, 292, .8, "#5f9a78")
        with scene.above(), scene.at(320, 278, size):
            draw(scene)
    return paint


def treasures(s):
    for x, draw, size in ((-150, lambda t: gift(t), 1.25), (0, lambda t: chest(t), 1.5), (150, lambda t: ticket(t, CORAL), 1.2)):
        with s.at(x - 48 * size, -96 * size, size):
            draw(s)


def hook_lesson(scene):
    """What the hook does: it swings, and a tap throws it."""
    scene.wash(box(0, 70, 640, 270), "#7a5a7a", "#43376a")
    scene.part(flow([(-20, 78), (100, 84), (220, 78), (330, 86), (450, 78), (560, 84), (660, 78), (660, 60), (-20, 60)], tension=.7), "#6fae7c", 4, 2)
    for turn, opacity in ((48, .35), (20, .35), (-48, .35)):
        with scene.veil(opacity), scene.at(320, 76, turn=turn):
            grapnel(scene, 60)
    with scene.at(320, 76, turn=-14):
        grapnel(scene, 128)
    scene.stroke(path("M 238 168 A 122 122 0 0 0 402 168"), "#fff0c4", 5, .9)
    for x, turn in ((238, -45), (402, 45)):
        with scene.at(x, 168, turn=turn):
            scene.stroke(path("M -9 4 L 0 -8 L 9 4"), "#fff0c4", 5, .9)
    for x, y, size, draw in ((362, 252, .9, nugget(5, 34)), (150, 230, .9, boulder(6, 35)), (505, 226, 1, diamond), (236, 290, 1, bag), (92, 300, 1, nugget(8, 21))):
        with scene.above(), scene.at(x, y, size):
            draw(scene)
    for x, draw in ((440, water), (510, bomb), (580, clock)):
        with scene.above(), scene.at(x, 296, .62):
            draw(scene)


def grapnel(s, length):
    s.rope(path("M 0 0 V", length), "#e0b878", 6)
    with s.at(0, length):
        for flip in (False, True):
            with s.at(flip=flip):
                s.rope(path("M 4 5 Q -18 14 -15 30 Q -11 41 3 43"), STEEL, 7)
        s.part(circle(0, 4, 8), STEEL, 2, 1.2)


def guide():
    for number, draw, size in ((1, pit, 1.25), (2, easel, 1.3), (3, machine, 1.15), (4, journey, 1.1), (5, treasures, 1)):
        page(number, on_hill(draw, size))
    page(6, hook_lesson)


def tackle():
    rope = Sketch(10, 1000, 1.6, 0)
    rope.part(box(1, -4, 8, 1008, 3), "#e0b878", 2, 1)
    for y in range(4, 1000, 12):
        rope.stroke(path("M 2", y + 5, "L 8", y), darker("#e0b878", .45), 1.6, .8)
    rope.save(f"{FOLDER}/rope", "windows")
    for name, flip in (("gou_left", False), ("gou_right", True)):
        claw = Sketch(32, 52, 2, 2)
        with claw.at(16, 0, flip=flip):
            claw.rope(path("M 4 5 Q -12 16 -8 32 Q -5 42 7 44"), STEEL, 7)
        claw.save(f"{FOLDER}/{name}", "windows")
    hub = Sketch(30, 30, 2, 2)
    hub.part(circle(15, 15, 10), STEEL, 3, 1.4)
    hub.part(circle(15, 15, 4), GOLD, 1, 1, 1.4, False)
    hub.save(f"{FOLDER}/hub", "windows")


def water(s):
    s.part(path("M -12 -34 h 24 l -4 16 Q 30 -4 26 20 Q 22 38 0 38 Q -22 38 -26 20 Q -30 -4 -8 -18 Z"), "#d9f0f5", 5, 2)
    s.part(path("M -21 6 Q 0 -4 21 6 Q 25 32 0 33 Q -25 32 -21 6 Z"), GOLD, 4, 1.6, 1.6, False)
    s.part(box(-11, -44, 22, 11, 4), WOOD, 3, 1.4)
    s.flat(sparkle(4, 18, 11), "#fffbe0")


def bomb(s):
    s.part(circle(-2, 8, 30), "#4f4678", 9, 2)
    s.part(soft([(6, -28), (22, -20), (16, -8), (0, -16)], 3), "#77709c", 3, 1.4)
    s.rope(path("M 15 -24 Q 24 -42 34 -32"), "#e0b878", 4)
    s.flat(sparkle(34, -33, 15), "#ffd34d")
    s.gleam(-14, -4, 9)


def clock(s):
    for x in (-17, 17):
        s.part(circle(x, -30, 11), GOLD, 4, 1.6)
    s.part(circle(0, 6, 34), CORAL, 7, 2)
    s.part(circle(0, 6, 25), CREAM, 0, 0, 2, False)
    s.stroke(path("M 0 -10 V 6 L 12 14"), INK, 5)


def helmet_mark(s):
    """On a ticket: what a miner wears."""
    s.part(path("M 18 56 C 18 26 56 26 56 56 Z"), CORAL, 3, 1.6, 2.4, False)
    s.stroke(path("M 13 57 H 61"), INK, 4)
    s.part(circle(37, 40, 6), "#fff6d0", 1.5, 1, 2, False)


def lamp(s):
    s.part(circle(0, 0, 9), GOLD, 2, 1.2, 2.2, False)
    s.part(circle(0, 0, 5), "#fff6d0", 1, .8, 1.4, False)


def centred(s, draw):
    with s.at(48, 48):
        draw(s)


def nugget_sign(s):
    with s.at(size=1.5):
        nugget(8, 24)(s)


class Miner:
    """A badger at a winch. He stands at (0, 0), and the rope runs down beside his feet."""
    FUR, DARK, CLOTH = "#efe6ea", "#54496f", "#5b7fc0"

    def body(self, s):
        s.part(flow([(-34, 40), (-38, 2), (-20, -34), (20, -34), (38, 2), (34, 40)], tension=.8), self.DARK, 8, 2)
        s.part(flow([(-30, 42), (-31, 6), (-16, -8), (16, -8), (31, 6), (30, 42)], tension=.7), self.CLOTH, 6, 2)
        for x in (-16, 16):
            s.rope(path("M", x, -6, "Q", x * 1.1, -22, x * .8, -32), self.CLOTH, 7)
            s.flat(circle(x, 0, 3.6), GOLD)
        s.part(box(-12, 12, 24, 16, 4), darker(self.CLOTH, .2), 2, 1, 1.6, False)

    def head(self, s):
        for x in (-30, 30):
            s.part(circle(x, -24, 10), self.DARK, 3, 1.4)
        s.part(flow([(-40, -4), (-30, -32), (0, -40), (30, -32), (40, -4), (24, 22), (0, 30), (-24, 22)], tension=.9), self.FUR, 7, 2)
        for side in (False, True):
            with s.at(flip=side):
                s.flat(flow([(9, -38), (28, -30), (30, -6), (20, 12), (10, 2)], tension=.8), self.DARK)
                s.flat(circle(19, -5, 5.5), WHITE)
                s.flat(circle(18, -4, 3.8), INK)
                s.flat(circle(16.8, -5.6, 1.3), WHITE)
        s.part(ellipse(0, 12, 7, 5), INK, 0, 0, 1)
        s.stroke(path("M -7 20 Q 0 26 7 20"), INK, 2.4)
        s.part(path("M -38 -20 C -38 -66 38 -66 38 -20 Q 0 -30 -38 -20 Z"), GOLD, 7, 2)
        s.glow(0, -40, 34, "#fff3c0", .9)
        s.part(circle(0, -40, 10), "#fff6d0", 2, 1.4)

    def arm(self, s):
        s.rope(path("M 0 0 Q 14 8 26 4"), self.DARK, 15)
        s.part(circle(28, 3, 9), self.FUR, 3, 1.4)

    def wheel(self, s):
        s.part(circle(0, 0, 27), WOOD, 5, 2)
        s.part(circle(0, 0, 18), "#e0b878", 3, 1.4, 1.8, False)
        for turn in (0, 60, 120):
            with s.at(turn=turn):
                s.stroke(path("M -26 0 H 26"), darker(WOOD, .5), 4)
        s.part(circle(19, 0, 6), CORAL, 2, 1.2)

    def stand(self, s):
        s.part(soft([(-26, 40), (-8, -6), (8, -6), (26, 40)], 4), darker(WOOD, .15), 5, 2)

    def write(self):
        path_ = EFFECTS + "guangjinkuanggong"
        write_sheet(path_, {name: getattr(self, name) for name in ("body", "head", "arm", "wheel", "stand")}, 2.2, 2.2, 260)
        bones = [{"name": "stand", "at": [0, 40]}, {"name": "wheel", "in": "stand", "at": [0, 8]}, {"name": "body", "at": [-74, 42]},
                 {"name": "head", "in": "body", "at": [2, 58]}, {"name": "arm", "in": "body", "at": [22, 12], "turn": -6}]
        slots = [{"name": name, "bone": name, "picture": name} for name in ("stand", "wheel", "body", "head", "arm")]
        crank = [[0, 0], [.15, 16], [.3, 26], [.45, 10], [.6, 0]]
        write_figure(path_, {"mix": .12, "bones": bones, "slots": slots, "animations": {
            "idle": {"length": 1.8, "cycle": True, "bones": {"body": {"scale": keys((0, 1, 1), (.9, 1.02, .98))}, "head": {"turn": keys((0, -2), (.9, 3))}}},
            "idle_down": {"length": .6, "bones": {"wheel": {"turn": [[0, 0], [.6, -540, "out"]]}, "arm": {"turn": keys((0, 0), (.15, -70), (.6, -58))},
                                                   "head": {"turn": keys((0, 0), (.2, 12), (.6, 10))}, "body": {"scale": keys((0, 1, 1), (.15, 1.05, .93), (.4, 1, 1))}}},
            "idle_up": {"length": .6, "cycle": True, "bones": {"wheel": {"turn": [[0, 0], [.6, 360, "linear"]]}, "arm": {"turn": crank},
                                                              "body": {"turn": keys((0, -3), (.3, 5)), "move": keys((0, 0, 0), (.3, 3, -2))}, "head": {"turn": keys((0, 4), (.3, -3))}}}}})


def burst(name, parts, rays, length):
    """Pieces that fly apart from a flash."""
    write_sheet(EFFECTS + name, parts, 1.8, 1.5)
    bones, slots, moving, shown = [{"name": "flash"}], [{"name": "flash", "bone": "flash", "picture": "flash", "blend": "add"}], {}, {}
    moving["flash"] = {"scale": keys((0, .4), (length * .3, 1.7, "out"), (length, 1.2))}
    shown["flash"] = {"alpha": keys((0, 1), (length * .3, .9), (length * .7, 0))}
    for i in range(rays):
        bone, angle, reach = f"piece{i}", i * 2.4, 46 + i * 17 % 50
        bones.append({"name": bone, "turn": i * 47 % 360})
        slots.append({"name": bone, "bone": bone, "picture": "piece"})
        moving[bone] = {"move": keys((0, 0, 0), (length * .8, reach * math.cos(angle), reach * math.sin(angle), "out")),
                        "scale": keys((0, .5), (length * .3, 1.1), (length, .4)), "turn": keys((0, 0), (length, 140))}
        shown[bone] = {"alpha": keys((0, 1), (length * .6, 1), (length, 0))}
    write_figure(EFFECTS + name, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": length, "bones": moving, "slots": shown}}})


def draw():
    things()
    mine()
    hub()
    guide()
    tackle()
    for name, shape in (("pause", path("M -5 -8 V 8 M 5 -8 V 8")), ("play", path("M -4 -8 L 8 0 L -4 8 Z"))):
        round_face(BLUE, sign(shape, 5.5)).save("ui/" + name)
    icon(f"{FOLDER}/ticket", ticket, folder="windows", color=GOLD, mark=helmet_mark)
    for name, paint in (("golden_water", water), ("bomb", bomb), ("clock", clock), ("nugget", nugget_sign)):
        icon(f"{FOLDER}/{name}", centred, folder="windows", draw=paint)
    icon("anniversary4th/main/trip_coin", coin, folder="windows", color=LAVENDER,
         emblem=raised("M 46 24 C 66 24 62 44 53 54 H 39 C 30 44 26 24 46 24 Z M 41 58 h 10 v 8 h -10 Z", "#ffe3a0"))
    icon("anniversary4th/main/ballast", pouch, folder="windows", color=WOOD)
    round_frame("avatar_frames/120071001", 148, 50, "#b9835a", around((-40, 0, 40), lamp))
    Miner().write()
    burst("boom", {"flash": lambda s: s.glow(0, 0, 70, "#ffb35a", 1),
                   "piece": lambda s: s.part(soft(lump(2, 11, 9, 7), 3), STONE, 3, 1.2)}, 10, .7)
    burst("change", {"flash": lambda s: s.glow(0, 0, 70, "#ffe38a", 1), "piece": twinkle}, 9, .8)


if __name__ == "__main__":
    draw()
