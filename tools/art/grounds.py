"""Where fights take place: content/images/maps/map_images/NAME, which a row of `battle` names in map_images.

    tools/art/grounds.py               draws them all
    tools/art/grounds.py wood cave     draws these

A scene is 1600 x 900, of which 1280 x 720 from (160, 170) on are seen. The floor begins at HORIZON; fighters stand
between 500 and 720, and nothing bright or busy lies behind them. A place in another light is the same function with
other colours.
"""
import random

from battle import HORIZON, paving
from effects import drifting
from scenes import *
from sheet import write_figure, write_sheet

PLACES = {}


def place(name, *args, **kwargs):
    """Keeps a ground under its name; several may share one function."""
    def keep(paint):
        PLACES[name] = lambda scene: paint(scene, *args, **kwargs)
        return paint
    return keep


# Air and floors

def air(scene, *colors, floor=HORIZON):
    stops = "".join(f'<stop offset="{i / (len(colors) - 1) * .9:.2f}" stop-color="{color}"/>' for i, color in enumerate(colors))
    sky_ = scene.paint(f'<linearGradient id="%s" x2="0" y2="1">{stops}</linearGradient>')
    scene.add(f'<path d="{box(150, 160, 1300, floor - 150)}" fill="{sky_}"/>')


def stars(scene, count, low=400, seed=3, color="#fff3d6"):
    dice = random.Random(seed)
    for _ in range(count):
        scene.flat(circle(dice.uniform(160, 1440), dice.uniform(170, low), dice.choice((1, 1.4, 2))), color, dice.uniform(.3, .9))


def lawn(scene, near, far, ring=None, seed=4, y=HORIZON):
    """Soft ground with a trodden ring between the two camps."""
    dice = random.Random(seed)
    scene.wash(box(150, y, 1300, 910 - y), far, near)
    scene.wash(box(150, y, 1300, 46), INK, INK, .16, fade=0)
    for _ in range(40):
        at = dice.uniform(y + 20, 890)
        scene.flat(ellipse(dice.uniform(150, 1450), at, dice.uniform(30, 90) * at / 640, 5 * at / 640), lighter(near, .3), .16)
    if ring:
        scene.flat(flow([(130, 640), (420, 566), (800, 552), (1190, 566), (1480, 640), (1300, 742), (800, 770), (300, 742)]), darker(near, .18), .5)
        scene.wash(flow([(150, 640), (430, 574), (800, 560), (1180, 574), (1460, 640), (1280, 732), (800, 758), (320, 732)]), lighter(ring, .18), ring)
        for _ in range(26):
            scene.flat(ellipse(dice.uniform(380, 1220), dice.uniform(592, 728), dice.uniform(5, 14), dice.uniform(2, 4)), darker(ring, .22), .45)


def tufts(scene, color, count=50, seed=8, flowers=()):
    dice = random.Random(seed)
    for i in range(count):
        y = dice.choice((dice.uniform(462, 545), dice.uniform(778, 870)))
        x = dice.uniform(160, 1440)
        tuft(scene, x, y, .3 + (y - 420) / 520, color)
        if flowers and i % 2:
            with scene.at(x + 20, y - 6, .5 + (y - 440) / 480):
                scene.flat(star(0, 0, 8, 4.6, 5, 3), dice.choice(flowers))
                scene.flat(circle(0, 0, 2.2), GOLD)


def planks(scene, color, seed=2, y=HORIZON):
    """Boards that run towards the viewer."""
    dice = random.Random(seed)
    scene.wash(box(150, y, 1300, 910 - y), darker(color, .3), color)
    for i in range(-16, 17):
        left, right = i * 34, (i + 1) * 34
        tint = mix(color, "#fff0d8" if dice.random() < .5 else "#5b3f86", dice.uniform(0, .14))
        scene.flat(soft([(800 + left + 1, y), (800 + right - 1, y), (800 + right * 3 - 2, 910), (800 + left * 3 + 2, 910)], 0), tint, .8)
        for _ in range(2):
            at = dice.uniform(.12, .9)
            scene.stroke(path("M", 800 + left * (1 + 2 * at), y + (910 - y) * at, "L", 800 + right * (1 + 2 * at), y + (910 - y) * at), darker(color, .45), 1.6, .6)
    scene.wash(box(150, y, 1300, 70), INK, INK, .32, fade=0)


def rays(scene, x, color, count=5, opacity=.1):
    for i in range(count):
        left = x + i * 96
        scene.flat(soft([(left, 150), (left + 46, 150), (left - 130, 640), (left - 260, 640)], 0), color, opacity)


def motes(scene, color, count=26, low=640, seed=5):
    dice = random.Random(seed)
    for _ in range(count):
        x, y = dice.uniform(180, 1420), dice.uniform(200, low)
        scene.glow(x, y, dice.uniform(7, 14), color, .8)
        scene.flat(circle(x, y, 1.8), WHITE, .8)


# What stands around

def trunk(scene, x, width, color, seed=1, foot=HORIZON + 40):
    """An old tree of which only the foot is seen."""
    dice = random.Random(seed)
    w = width / 2
    bend = dice.uniform(-.3, .3) * w
    scene.part(path("M", x - w * .9 + bend, 140, "C", x - w * .8, 300, x - w, foot - 90, x - w * 1.7, foot, "Q", x - w * .9, foot - 12, x - w * .5, foot + 12,
                    "Q", x, foot - 16, x + w * .5, foot + 10, "Q", x + w, foot - 12, x + w * 1.8, foot - 2, "C", x + w, foot - 90, x + w * .8, 300, x + w * .8 + bend, 140, "Z"),
               color, width * .22, 2.5)
    for _ in range(5):
        at, y = dice.uniform(-.6, .5) * w, dice.uniform(200, foot - 90)
        scene.stroke(path("M", x + at, y, "q", 6, 26, 0, dice.uniform(40, 70)), darker(color, .4), 2.4, .5)


def big_cap(scene, x, y, size, color, glows=True):
    """A toadstool as high as a house, with a light in its window."""
    with scene.at(x, y, size):
        if glows:
            scene.glow(0, -96, 130, lighter(color, .4), .5)
        scene.part(path("M -26 0 C -18 -30 -20 -70 -14 -96 H 14 C 20 -70 18 -30 28 0 Q 0 10 -26 0 Z"), "#f3e3d0", 9, 2)
        for i in range(-3, 4):
            scene.stroke(path("M", i * 5, -92, "L", i * 12, -104), "#b79bb8", 1.6, .6)
        scene.part(path("M -92 -92 C -94 -160 -44 -196 0 -196 C 46 -196 96 -158 92 -90 Q 46 -112 0 -108 Q -48 -112 -92 -92 Z"), color, 13, 2.6)
        for dx, dy, r in ((-50, -132, 13), (-8, -166, 16), (40, -138, 14), (4, -128, 9), (70, -112, 7), (-72, -110, 7)):
            scene.flat(ellipse(dx, dy, r, r * .8), "#fff6e3", .92)
        window(scene, 1, -30, 17, 30)


def fern(scene, x, y, size, color):
    with scene.at(x, y, size):
        for turn in (-62, -36, -12, 14, 38, 64):
            with scene.at(turn=turn):
                scene.wash(path("M -3 0 C -11 -20 -9 -46 0 -62 C 9 -46 11 -20 3 0 Z"), lighter(color, .28), color)
                scene.stroke("M 0 -2 V -50", darker(color, .25), 1.3, .6)


@place("wood")
@place("occult_wood", isle=True, sky_=("#16233f", "#2f5262", "#5f9a9a"), far="#2f5a66", moss="#4f8a72", bark="#473e66", caps=("#6fb8d8", "#8f7fd1"), ring="#7fae8a", ray="#a8e0e8")
@place("shrine", shrine=True, sky_=("#1f2a5a", "#3f5a8f", "#8fb8c9"), far="#3f6a80", moss="#5f9488", bark="#564a78", caps=(), ring="#9fb8ac", ray="#a8d4f2")
def wood(scene, sky_=("#2f6f6a", "#79b58f", "#d9eeb0"), far="#5fa587", moss="#6fa86a", bark="#8a6a66", caps=("#ef7a6d", "#f5b94a"), ring="#b9c98a", ray="#fff6c4", isle=False, shrine=False):
    """Between old trunks stand toadstools as high as houses."""
    scene.line, scene.outline, scene.ink = 2.4, 0, "#33305e"
    air(scene, *sky_)
    if isle:
        stars(scene, 46, 330)
    scene.glow(800, 330, 460, lighter(sky_[2], .4), .7)
    forest(scene, 372, 74, mix(far, sky_[2], .45), 3)
    for x, width, seed in ((470, 34, 4), (640, 26, 5), (900, 28, 6), (1110, 36, 7), (340, 44, 8), (1260, 42, 9)):
        scene.air = (sky_[2], .5)
        trunk(scene, x, width, bark, seed, 420)
        scene.air = None
    forest(scene, 432, 44, far, 4)
    lawn(scene, moss, mix(moss, far, .5), ring)
    rays(scene, 640, ray, 5, .09)
    scene.air = (far, .18)
    for cap, (x, y, size) in zip(caps, ((524, 452, .62), (1096, 450, .7))):
        big_cap(scene, x, y, size, cap)
    scene.air = None
    for x, width, seed in ((200, 118, 1), (1406, 128, 2), (366, 66, 3), (1246, 62, 12)):
        trunk(scene, x, width, bark, seed, HORIZON + (66 if width > 100 else 24))
    if caps:
        big_cap(scene, 300, 528, .58, caps[1])
        big_cap(scene, 1330, 524, .5, caps[0])
    if shrine:
        for i, width in enumerate((250, 210, 170)):
            scene.part(soft([(800 - width / 2, 470 - i * 17), (800 + width / 2, 470 - i * 17), (800 + width / 2 - 8, 452 - i * 17), (800 - width / 2 + 8, 452 - i * 17)], 4), "#a79fc4", 4, 2)
        scene.part(path("M 764 420 V 388 Q 800 376 836 388 V 420 Z"), "#8f86b4", 6, 2)
        scene.part(soft([(748, 374), (800, 330), (852, 374)], 5), "#5b63ad", 5, 2)
        for x in (770, 830):
            scene.stroke(path("M", x, 374, "V 392"), "#5a4a86", 5)
        lamp_post(scene, 940, 478, 1)
    for x, y, size in ((236, 546, 1.2), (420, 500, .7), (1190, 498, .7), (1388, 552, 1.3), (1296, 540, .8)):
        fern(scene, x, y, size, mix(moss, far, .4))
    tufts(scene, darker(moss, .14), 56, flowers=("#fff7ea", "#d9f2ff") if not isle else ())
    motes(scene, ray if isle or shrine else "#d9ffb0", 30)
    if isle:  # beyond its front edge there is only sky
        scene.wash(path("M 150 846 Q 480 812 800 830 Q 1140 812 1450 842 V 910 H 150 Z"), darker(moss, .35), "#2f2a5a")


# The library

BOOKS = "#a8483f", "#3f6f9f", "#5f8f5a", "#c9862c", "#6d4fa0", "#d9c09a", "#3f8f86", "#8f4a6a"


def shelf(scene, x, y, width, height, wood_, dice, rows=5, books=BOOKS, broken=0.0):
    """A case of books; (x, y) is the left end of its foot."""
    scene.part(box(x, y - height, width, height, 5), wood_, 9, 2.2)
    room = (height - 16) / rows
    for row in range(rows):
        top = y - height + 10 + row * room
        scene.flat(box(x + 8, top, width - 16, room - 8, 2), darker(wood_, .62))
        at = x + 11
        while at < x + width - 22:
            thick, tall = dice.uniform(7, 15), room * dice.uniform(.58, .84)
            if dice.random() >= .08 + broken:
                color = dice.choice(books)
                scene.flat(box(at, top + room - 8 - tall, thick - 1.4, tall, 1.6), scene.seen(color))
                scene.flat(box(at + 1, top + room - 8 - tall * .8, thick - 3.4, 2.6), lighter(color, .5), .8)
            at += thick
        scene.flat(box(x + 5, top + room - 8, width - 10, 5, 1), lighter(wood_, .22))


def flying_book(scene, x, y, size, color, turn=0):
    with scene.at(x, y, size, turn):
        scene.part(path("M 0 6 C -14 -6 -32 -8 -44 0 V 20 C -30 14 -14 16 0 26 C 14 16 30 14 44 20 V 0 C 32 -8 14 -6 0 6 Z"), color, 3, 1.4)
        scene.flat(path("M 0 4 C -12 -7 -28 -9 -40 -2 V 14 C -28 9 -12 11 0 20 C 12 11 28 9 40 14 V -2 C 28 -9 12 -7 0 4 Z"), "#fff3d6")
        scene.stroke("M 0 5 V 19 M -8 4 Q -20 -2 -32 0 M 8 4 Q 20 -2 32 0 M -8 10 Q -20 4 -32 6 M 8 10 Q 20 4 32 6", "#b79bb8", 1.4, .7)


def carpet(scene, color, edge, y=HORIZON):
    scene.wash(soft([(520, y + 40), (1080, y + 40), (1420, 800), (180, 800)], 14), darker(color, .1), color)
    for grow, width in ((0, 5), (16, 2)):
        scene.stroke(soft([(520 + grow, y + 46 + grow * .3), (1080 - grow, y + 46 + grow * .3), (1404 - grow * 2, 792 - grow), (196 + grow * 2, 792 - grow)], 12), edge, width, .7)
    scene.stroke(ellipse(800, 632, 250, 56), edge, 3, .45)
    scene.flat(soft([(800 + math.sin(i * math.pi / 4) * (64 if i % 2 else 180), 632 + math.cos(i * math.pi / 4) * (14 if i % 2 else 40)) for i in range(8)], 3), edge, .22)


@place("library")
@place("occult_archive", wall_="#4a2a3f", wood_="#5f3a3f", floor="#7a4a4a", rug=None, glass=("#3a1f42", "#e07a52"), broken=.45, books=("#5a3038", "#3f2a3a", "#f39a3d", "#7a3f3a"), lamp="#ff9a4a")
@place("reading_dome", dome=True, wall_="#3a3a78", wood_="#7a5a5a", glass=("#1f1c4a", "#5b5fae"), rug="#4a3f78")
@place("exam_hall", tables=True, wall_="#c9b3a4", wood_="#a87a5a", floor="#c9a07a", rug=None, glass=("#a8d4f2", "#f3f6ff"))
@place("memory_hall", wall_="#b3967a", wood_="#94704f", floor="#c9a67f", rug="#b8895f", glass=("#e0c9a0", "#fff0d0"), books=("#a87a52", "#c99f72", "#8f6a4a", "#d9b58a"))
def library(scene, wall_="#6a4f7c", wood_="#a06a4a", floor="#b9855f", rug="#8f3f5a", glass=("#3f4f9f", "#a8c4f2"), broken=0.0, books=BOOKS, lamp="#ffd98a", dome=False, tables=False):
    """Curved shelves around a reading floor, and books that won't stay on them."""
    dice = random.Random(6)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#332a58"
    air(scene, darker(wall_, .3), wall_)
    for x in (560, 800, 1040):
        width, high = (190, 250) if dome else (118, 190)
        arch = path("M", x - width / 2, 424, "V", 424 - high + width / 2, "A", width / 2, width / 2, "0 0 1", x + width / 2, 424 - high + width / 2, "V 424 Z")
        scene.glow(x, 330, 190, glass[1], .5)
        scene.stroke(arch, lighter(wood_, .2), 14)
        scene.wash(arch, *glass)
        if dome:
            for _ in range(16):
                scene.flat(circle(x + dice.uniform(-80, 80), dice.uniform(220, 400), dice.choice((1.2, 1.8, 2.4))), "#fff3d6", .9)
        scene.stroke(path("M", x, 424 - high, "V 424 M", x - width / 2, 350, "H", x + width / 2, "M", x - width / 2, 290, "H", x + width / 2), lighter(wood_, .1), 4)
    if dome:
        scene.stroke("M 150 236 Q 800 90 1450 236", lighter(wood_, .3), 12)
        globe(scene, 800, 392, 74)
    scene.air = (wall_, .3)
    if not tables:
        for x in (404, 648, 856, 1100):
            if not dome or x in (404, 1100):
                shelf(scene, x, 440, 96, 196 if not dome else 150, wood_, dice, 5, books, broken)
    scene.air = None
    planks(scene, floor)
    if tables:
        clock(scene, 800, 262, 46)
        for x, size in ((300, 1), (1300, 1), (440, .7), (1160, .7)):
            with scene.at(x, 500 if size == 1 else 470, size):
                scene.part(box(-92, -58, 184, 16, 4), wood_, 4, 2)
                for leg in (-80, 70):
                    scene.part(box(leg, -44, 11, 46, 2), darker(wood_, .1), 2, 1)
                for dx in (-50, 4, 50):
                    scene.part(box(dx - 16, -66, 32, 7, 2), CREAM, 1.4, 1, 1.4)
    if rug:
        carpet(scene, rug, GOLD)
    high = 210 if dome else 330
    for x, y, width in ((150, 520, 150), (308, 478, 96), (1196, 478, 96), (1300, 520, 160)) if not tables else ():
        shelf(scene, x, y, width, high if width > 100 else high - 70, wood_, dice, 6, books, broken)
    for x in (286, 1318) if not tables else (220, 1380):
        scene.glow(x, 420, 150, lamp, .55)
        lamp_post(scene, x, HORIZON + 92, 1.1)
    if broken:
        for _ in range(60):
            x, y = dice.uniform(170, 1430), dice.uniform(470, 880)
            scene.flat(ellipse(x, y, dice.uniform(8, 34), 4), "#3a2a38", .25)
        motes(scene, "#ff9a4a", 40)
    elif not tables:
        for x, y, size, turn in ((470, 232, .9, -12), (700, 208, .6, 9), (930, 246, .7, -6), (1140, 214, 1, 14), (1010, 196, .45, -16), (388, 300, .5, 10)):
            flying_book(scene, x, y, size, dice.choice(books), turn)
        motes(scene, "#ffe9a8", 18, 460)


def globe(scene, x, y, size):
    scene.part(path("M", x - 14, y + size, "L", x + 14, y + size, "L", x + 44, y + size + 40, "H", x - 44, "Z"), WOOD, 5, 2)
    scene.rope(path("M", x, y - size - 12, "A", size + 12, size + 12, "0 0 1", x, y + size + 12), GOLD, 7)
    scene.part(circle(x, y, size), "#4f6fb0", size * .25, 3)
    for lean in (-24, 12, 50):
        with scene.at(x, y, turn=lean):
            scene.stroke(ellipse(0, 0, size * .98, size * .3), GOLD, 2.2, .8)
    for dx, dy in ((-.4, -.3), (.2, -.5), (.5, .1), (-.1, .2), (-.5, .35), (.2, .6)):
        scene.flat(sparkle(x + dx * size, y + dy * size, size * .1), "#fff0b8")


def clock(scene, x, y, size):
    scene.part(circle(x, y, size), WOOD, 5, 2)
    scene.part(circle(x, y, size * .8), "#fff6e3", 3, 1)
    for i in range(12):
        angle = i * math.tau / 12
        scene.flat(circle(x + size * .66 * math.cos(angle), y + size * .66 * math.sin(angle), 2.4), INK)
    scene.stroke(path("M", x, y, "V", y - size * .55, "M", x, y, "l", size * .34, size * .2), INK, 4)


# Below the ground

def barrel(scene, x, y, size, color="#a06a4a"):
    with scene.at(x, y, size):
        scene.part(path("M -30 0 C -42 -28 -42 -56 -30 -84 H 30 C 42 -56 42 -28 30 0 Z"), color, 9, 2.2)
        for band in (-16, -68):
            scene.part(box(-38, band, 76, 9, 3), "#7f86a8", 2, 1, 1.8)
        scene.stroke("M -12 -82 C -16 -56 -16 -28 -12 -2 M 12 -82 C 16 -56 16 -28 12 -2", darker(color, .4), 1.8, .6)


@place("cap_cellar")
@place("root_hall", wall_="#2f4a3f", earth="#4f6f58", root="#6f5a5a", light="#a8f29a", barrels=False)
@place("cocoa_cellar", wall_="#4a2c24", earth="#8a5a40", root="#a87452", light="#ffd9a0")
def cellar(scene, wall_="#5a3f4a", earth="#94705c", root="#8f6450", light="#ffd98a", barrels=True):
    """Roots for rafters, and one lamp."""
    dice = random.Random(4)
    scene.line, scene.outline, scene.ink = 2.4, 0, "#33264f"
    air(scene, darker(wall_, .45), wall_, lighter(wall_, .1))
    scene.glow(800, 300, 420, light, .5)
    for _ in range(30):
        scene.flat(ellipse(dice.uniform(160, 1440), dice.uniform(190, 430), dice.uniform(10, 30), dice.uniform(6, 14)), darker(wall_, .25), .5)
    lawn(scene, earth, darker(earth, .25), lighter(earth, .2))
    for _ in range(30):
        y = dice.uniform(470, 880)
        scene.part(ellipse(dice.uniform(160, 1440), y, 8 * y / 600, 4 * y / 600), mix(earth, "#b8b0cc", .4), 2, 1, 1.4)
    for x, width, foot, lean in ((190, 60, 540, 90), (420, 34, 452, -60), (1180, 36, 452, 60), (1412, 62, 544, -90), (650, 20, 380, 40), (960, 20, 372, -40)):
        scene.part(path("M", x + lean - width * .5, 130, "C", x - lean * .4 - width * .5, 260, x + lean * .3 - width * .45, 340, x - width * 1.1, foot, "Q", x - width * .3, foot - 16, x, foot + 8,
                        "Q", x + width * .3, foot - 14, x + width * 1.1, foot - 3, "C", x + lean * .3 + width * .4, 340, x - lean * .4 + width * .5, 260, x + lean + width * .5, 130, "Z"), root, width * .2, 2.4)
    scene.rope("M 150 214 C 420 150 620 250 800 196 C 1000 150 1200 246 1450 198", darker(root, .1), 34)
    if barrels:
        for x, y, size in ((300, 520, 1), (372, 508, .84), (1292, 520, 1.02), (1226, 506, .8), (512, 470, .56), (1090, 470, .56)):
            barrel(scene, x, y, size)
    else:
        for x, y, size in ((300, 528, .5), (1320, 530, .56), (540, 470, .34)):
            big_cap(scene, x, y, size, "#8fd98a")
        motes(scene, light, 34)
    scene.stroke("M 800 200 V 262", INK, 3)
    scene.glow(800, 286, 220, light, .6)
    scene.part(soft([(782, 262), (818, 262), (824, 306), (776, 306)], 6), lighter(light, .4), 3, 1.4)
    scene.part(soft([(774, 264), (800, 244), (826, 264)], 3), "#5a4a86", 2, 1)


def crystal(scene, x, y, size, color, turn=0):
    with scene.at(x, y, size, turn):
        scene.glow(0, -34, 62, color, .5)
        scene.part(soft([(-14, 0), (-19, -44), (0, -80), (18, -46), (13, 0)], 2), color, 7, 2)
        scene.flat(soft([(-9, -6), (-12, -42), (-1, -66), (-2, -6)], 1), lighter(color, .5), .6)


@place("cave")
@place("cave_violet", rock="#4a3f78", gems=("#c99af5", "#f3cb62", "#8fb8f5"), floor="#75669a", light="#ffe3a0")
@place("cave_mine", rock="#5a4a5f", gems=("#8fb8d8", "#c3cbe6", "#f3a45f"), floor="#8a7480", light="#ffd9a0")
def cave(scene, rock="#5f4a66", gems=("#ffd04f", "#ffb45a", "#fff0a8"), floor="#99766a", light="#ffe9a0"):
    """Its mouth seen from inside, with rails and a cart."""
    dice = random.Random(11)
    scene.line, scene.outline, scene.ink = 2.4, 0, "#2f2450"
    air(scene, "#8fb8e8", "#ffeccd")
    cloud(scene, 760, 400, 380, "#fffaf0", .9, 3)
    forest(scene, 430, 30, "#8fb8a8", 4)
    scene.add(f'<path d="M 150 150 H 1450 V 470 H 1040 C 1090 400 1050 300 980 262 C 900 214 690 214 620 268 C 548 306 520 400 560 470 H 150 Z" fill="{rock}"/>')
    scene.stroke("M 560 470 C 520 400 548 306 620 268 C 690 214 900 214 980 262 C 1050 300 1090 400 1040 470", lighter(rock, .35), 7, .8)
    for _ in range(44):
        x, y = dice.uniform(160, 1440), dice.uniform(170, 440)
        if not 540 < x < 1060 or y < 236:
            scene.flat(soft([(x - 34, y + 4), (x - 8, y - 18), (x + 30, y - 8), (x + 22, y + 20), (x - 18, y + 22)], 6), mix(rock, dice.choice(("#2b2440", light)), .2), .5)
    for x, high in ((260, 90), (420, 60), (520, 44), (1090, 50), (1200, 70), (1360, 96), (800, 34)):
        scene.part(soft([(x - 24, 150), (x + 24, 150), (x + 3, 170 + high)], 4), darker(rock, .12), 6, 2)
    lawn(scene, floor, darker(floor, .18), lighter(floor, .14))
    scene.glow(800, 470, 420, light, .35)
    for lean in (-1, 1):
        scene.stroke(path("M", 1120 + lean * 16, 444, "C", 1190 + lean * 22, 470, 1300 + lean * 10, 486, 1460, 500 + lean * 20), "#7f86a8", 6)
    with scene.at(1268, 500, .9, turn=5):
        scene.part(soft([(-62, -64), (62, -64), (46, -8), (-46, -8)], 6), "#8a6a5a", 7, 2.2)
        for i in range(7):
            scene.part(soft([(-50 + i * 15, -64), (-42 + i * 15, -84 + i % 3 * 6), (-32 + i * 15, -64)], 2), gems[i % 3], 3, 1, 1.6)
        for x in (-28, 28):
            scene.part(circle(x, -4, 12), "#5a5a78", 3, 1)
    for x, y, size, turn, i in ((206, 524, 1.3, -14, 0), (256, 538, .9, 12, 1), (330, 504, .8, -8, 2), (462, 470, .55, 8, 0), (1400, 548, 1.3, 12, 1), (1350, 556, .8, -10, 2), (1130, 466, .5, -10, 0)):
        crystal(scene, x, y, size, gems[i], turn)
    motes(scene, gems[2], 22, 480)


# Ice and fire

def floe(scene, x, y, width, color):
    scene.part(soft([(x - width / 2, y), (x - width * .3, y - width * .09), (x + width * .34, y - width * .08), (x + width / 2, y + 2), (x + width * .2, y + width * .06), (x - width * .3, y + width * .06)], 8), color, 3, 1.6, 1.6)


def cliff(scene, x, width, top, color, face=False):
    """An ice cliff; some of the mountains have faces."""
    w = width / 2
    scene.part(soft([(x - w, 450), (x - w * .8, top + 110), (x - w * .4, top + 40), (x - w * .1, top), (x + w * .3, top + 30), (x + w * .7, top + 120), (x + w, 450)], 10), color, width * .12, 3)
    scene.flat(soft([(x - w * .44, top + 62), (x - w * .1, top + 4), (x + w * .26, top + 34), (x + w * .1, top + 74), (x - w * .1, top + 54), (x - w * .26, top + 88)], 6), WHITE, .85)
    if face:
        for dx in (-.2, .18):
            scene.stroke(path("M", x + dx * width - 14, top + 150, "q 14 9 28 0"), darker(color, .45), 4, .7)
        scene.stroke(path("M", x - 26, top + 208, "q 26 12 54 -2"), darker(color, .45), 4, .6)
        scene.stroke(path("M", x - 4, top + 156, "l -8 30 l 16 2"), darker(color, .4), 3, .5)


@place("frost_field")
@place("occult_stair", sky_=("#1f2a66", "#5f74c4", "#b4c8f0"), stair=True, lights_=True, ice="#a8c4ea")
@place("fjord", sky_=("#16264f", "#3f6a9a", "#a8d0e0"), fjord_=True, lights_=True, ice="#a0c4dc")
def frost(scene, sky_=("#7fb0e8", "#c4e0f8", "#f6fbff"), ice="#cfe6f8", stair=False, fjord_=False, lights_=False):
    """An ice floor between blue firs."""
    dice = random.Random(3)
    scene.line, scene.outline, scene.ink = 2.4, 0, "#2f3a70"
    air(scene, *sky_)
    if lights_:
        stars(scene, 60, 340)
        for x, color in ((420, "#7ff0c0"), (760, "#8fd0ff"), (1080, "#b99af5")):
            for i in range(5):
                scene.flat(path("M", x + i * 34 - 160, 180 + i * 9, "q", 40, 90, 8, 190, "l 22 -6 q 34 -96 -6 -186 Z"), color, .13)
    if fjord_:
        for x, width, top, face in ((330, 420, 196, True), (1290, 460, 180, True), (560, 230, 290, False), (1050, 240, 276, False)):
            cliff(scene, x, width, top, mix("#7f9fc8", sky_[2], .25), face)
    elif stair:
        for i in range(9):
            y, width = 440 - i * 24, 640 - i * 54
            scene.part(soft([(800 - width / 2, y), (800 - width / 2 + 16, y - 22), (800 + width / 2 - 16, y - 22), (800 + width / 2, y)], 3), mix(ice, "#ffffff", .1 + i * .07), 5, 2)
        for x, width, seed in ((520, 360, 4), (1090, 380, 5), (800, 300, 8)):
            cloud(scene, x, 262 if x == 800 else 300, width, "#dfe8ff", .9, seed)
    else:
        for x, width, top in ((420, 380, 270), (1180, 420, 260), (800, 300, 300)):
            cliff(scene, x, width, top, "#b4cdec")
        scene.wash(soft([(748, 300), (852, 300), (876, 442), (724, 442)], 10), "#f3fbff", "#a8d4f2")
        for x in (764, 790, 818, 840):
            scene.stroke(path("M", x, 306, "L", x + (x - 800) * .3, 436), WHITE, 5, .7)
    scene.wash(box(150, HORIZON, 1300, 470), mix(ice, sky_[1], .25), ice)
    scene.wash(box(150, HORIZON, 1300, 44), "#5f7fb8", "#5f7fb8", .3, fade=0)
    for _ in range(34):
        y = dice.uniform(462, 880)
        x, w = dice.uniform(160, 1440), dice.uniform(40, 130) * y / 640
        scene.flat(soft([(x - w, y), (x - w * .3, y - 7), (x + w, y - 2), (x + w * .4, y + 6)], 3), WHITE, .28)
        if dice.random() < .4:
            scene.stroke(path("M", x, y, "l", dice.uniform(-40, 40), dice.uniform(8, 20), "l", dice.uniform(-30, 30), 12), "#7f9fd0", 1.8, .4)
    if fjord_:
        with scene.at(602, 478, .48, turn=-7):
            scene.part(path("M -150 -36 C -170 -80 -154 -104 -128 -100 C -140 -84 -132 -66 -116 -46 H 110 C 128 -62 132 -78 124 -96 C 152 -96 160 -66 142 -34 C 120 0 -120 0 -150 -36 Z"), "#8a5d4c", 8, 2.4)
            for x in range(-96, 100, 34):
                scene.part(circle(x, -40, 13), (RED, GOLD)[x // 34 % 2], 3, 1.2, 1.8)
            scene.rope("M 0 -46 V -164", WOOD, 7)
            scene.part(path("M -70 -152 Q 0 -140 70 -152 Q 62 -104 66 -70 Q 0 -58 -66 -70 Q -62 -104 -70 -152 Z"), "#f3e6dc", 6, 2)
        floe(scene, 602, 484, 180, "#f3fbff")
    for x, y, size in ((206, 536, 2.5), (280, 506, 1.9), (364, 480, 1.4), (1394, 536, 2.5), (1330, 504, 1.8), (1240, 476, 1.2)):
        fir(scene, x, y, size, "#5f8fb8")
        scene.flat(ellipse(x, y - 62 * size, 11 * size, 3.4 * size), WHITE, .9)
        scene.flat(ellipse(x, y + 2, 26 * size, 5 * size), WHITE, .8)
    for _ in range(60):
        scene.flat(circle(dice.uniform(160, 1440), dice.uniform(180, 880), dice.choice((1.6, 2.4, 3.4))), WHITE, dice.uniform(.4, .9))


RED = "#d94a45"


@place("ember_gorge")
def gorge(scene):
    """Black rock with glowing cracks, and a chain bridge high above."""
    dice = random.Random(9)
    scene.line, scene.outline, scene.ink = 2.4, 0, "#2a1c3c"
    air(scene, "#3a1f42", "#a8434a", "#ffb05a")
    scene.glow(800, 440, 560, "#ffb04a", .8)
    for x, width, top, color in ((250, 420, 150, "#5a3450"), (1350, 440, 150, "#5a3450"), (520, 220, 250, "#7a3f52"), (1080, 230, 240, "#7a3f52")):
        w = width / 2
        scene.part(soft([(x - w, 460), (x - w * .9, top + 60), (x - w * .4, top), (x + w * .4, top + 16), (x + w * .86, top + 80), (x + w, 460)], 12), color, width * .1, 3)
        for _ in range(4):
            at = x + dice.uniform(-.6, .6) * w
            scene.stroke(path("M", at, dice.uniform(240, 330), "l 12 30 l -16 26 l 10 34"), "#ff9a4a", 4, .85)
    scene.stroke("M 560 252 Q 800 330 1040 246", "#c3a08a", 4)
    scene.stroke("M 560 280 Q 800 362 1040 274", "#8a5d4c", 9)
    for i in range(13):
        x = 570 + i * 38
        y = 252 + 76 * (1 - ((x - 800) / 240) ** 2) * .5
        scene.stroke(path("M", x, y, "v 28"), "#c3a08a", 2)
    scene.wash(box(150, HORIZON, 1300, 470), "#5a3648", "#4a2c40")
    for _ in range(22):
        y = dice.uniform(470, 880)
        x, w = dice.uniform(160, 1440), dice.uniform(50, 120) * y / 640
        scene.flat(soft([(x - w, y), (x - w * .5, y - 14), (x + w * .6, y - 12), (x + w, y + 3), (x + w * .3, y + 14), (x - w * .5, y + 13)], 7), mix("#6a4256", "#8a5260", dice.random()), .7)
    for x, y in ((230, 590), (420, 800), (640, 840), (980, 830), (1240, 780), (1400, 610), (330, 500), (1250, 500)):
        crack = path("M", x - 90, y, "l 34 -10 l 22 14 l 40 -8 l 20 16 l 46 -4")
        scene.stroke(crack, "#f0603a", 9, .5)
        scene.stroke(crack, "#ffd06a", 3.6, .95)
    motes(scene, "#ffb04a", 44, 600)


# High up

def slab(scene, x, y, width, color):
    """A piece of the road over the clouds."""
    scene.flat(ellipse(x, y + 10, width * .55, 17), "#8fa8e0", .5)
    scene.part(flow([(x - width / 2, y), (x - width * .3, y - 18), (x + width * .3, y - 18), (x + width / 2, y), (x + width * .32, y + 15), (x, y + 20), (x - width * .32, y + 15)]), color, 5, 2)


@place("clouds")
def cloud_road(scene):
    """A road of cloud slabs through arches, with isles far below."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#4a4f90"
    air(scene, "#5f9ae8", "#a8d4f8", "#f3fbff")
    scene.glow(1080, 250, 260, "#fffbe0", 1)
    scene.air = ("#cfe4fb", .5)
    isle_with_house(scene, 470, 390, .5, 21, ROOF)
    isle_with_house(scene, 1180, 404, .42, 22, CORAL)
    scene.air = None
    for x, y, width, seed in ((260, 420, 460, 3), (800, 442, 520, 5), (1360, 424, 460, 7), (560, 330, 220, 9), (1030, 320, 240, 2)):
        cloud(scene, x, y, width, "#ffffff", .95, seed)
    for x, size in ((800, .8), (800, 1.25)):
        with scene.at(x, HORIZON + 6, size):
            scene.part(path("M -104 0 V -86 A 104 104 0 0 1 104 -86 V 0 H 76 V -84 A 76 76 0 0 0 -76 -84 V 0 Z"), "#f0ecfa" if size < 1 else "#fff8ee", 7, 2.4)
            scene.part(star(0, -190, 15, 7, 5, 2), GOLD, 3, 1.4)
    scene.wash(box(150, HORIZON, 1300, 470), "#d3e0fb", "#a9bcec")
    dice = random.Random(2)
    for _ in range(26):
        y = dice.uniform(466, 880)
        cloud(scene, dice.uniform(160, 1440), y, dice.uniform(120, 240) * y / 640, "#ffffff", .4, int(y))
    scene.wash(flow([(140, 640), (420, 566), (800, 548), (1190, 566), (1480, 640), (1300, 746), (800, 772), (300, 746)]), "#dfe9ff", "#bccbf2", .95)
    scene.stroke(flow([(140, 640), (420, 566), (800, 548), (1190, 566), (1480, 640), (1300, 746), (800, 772), (300, 746)]), "#a8b8ec", 3, .7)
    for x, y, width in ((250, 500, 190), (1350, 500, 190), (480, 820, 260), (1100, 830, 280)):
        slab(scene, x, y, width, "#fdfaff")


@place("hill_road")
@place("hill_road_dawn", sky_=("#5f7fc8", "#f5b8b8", "#ffe6c0"), grass="#8fc08a", late=.2)
@place("hill_road_dusk", sky_=("#3f3480", "#c07aa8", "#ffb98f"), grass="#6f8f8a", late=.5)
@place("night_sky", sky_=("#0f1038", "#2c2a6a", "#5f58a8"), grass="#4a5f7a", late=.8, night=True)
def hills(scene, sky_=("#6fa8e8", "#b9dcf5", "#fff3d6"), grass="#97cc7c", late=0.0, night=False):
    """A road over three hills, with its goal far off."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#37305e"
    air(scene, *sky_)
    if night:
        stars(scene, 190, 430, 5)
        for x, y, size in ((330, 230, 13), (620, 200, 9), (1010, 220, 15), (1290, 270, 10), (820, 290, 7)):
            scene.glow(x, y, size * 3, "#fff3d6", .7)
            scene.flat(sparkle(x, y, size), "#fffaf0")
        scene.flat(path("M 150 300 Q 500 170 900 250 Q 1200 300 1450 190 V 230 Q 1200 350 900 296 Q 500 220 150 350 Z"), "#b9a8ff", .12)
    else:
        for x, y, width, seed in ((360, 300, 340, 2), (1260, 290, 380, 5), (830, 240, 220, 7)):
            cloud(scene, x, y, width, lighter(sky_[2], .3), .85, seed)
    far = mix(grass, sky_[1], .5)
    hill(scene, [(150, 380), (420, 330), (720, 372), (1010, 320), (1450, 384)], far)
    scene.air = (sky_[1], .3)
    tower(scene, 1010, 330, 34, 62, 38, CORAL, ((.5,),), 3)
    scene.air = None
    scene.wash("M 1002 330 C 940 350 1060 366 1010 392 L 1050 392 C 1090 366 980 350 1014 330 Z", "#fff0c8", "#ecd2ac")
    hill(scene, [(150, 420), (480, 392), (800, 410), (1160, 386), (1450, 424)], mix(grass, far, .4))
    scene.wash("M 1010 396 C 900 410 840 420 812 446 L 880 446 C 900 424 980 410 1050 394 Z", "#f6e0b8", "#ecd2ac")
    lawn(scene, grass, mix(grass, far, .25), mix("#ecd2ac", grass, late * .8))
    for x, y, size, seed in ((214, 524, 2.2, 3), (300, 486, 1.4, 4), (1400, 528, 2.3, 5), (1320, 488, 1.4, 6)):
        tree(scene, x, y, size, mix("#569a78", sky_[0], late * .4), seed)
    for x, y, number in ((420, 500, 1), (1180, 500, 2)):
        scene.part(path("M", x - 17, y, "V", y - 34, "a 17 17 0 0 1 34 0 V", y, "Z"), "#b8b0cc", 5, 2)
        scene.stroke(path("M", x - 6, y - 30, "H", x + 6, "M", x - 6, y - 20, "H", x + 6), "#7d739c", 2.4)
    tufts(scene, darker(grass, .16), 50, flowers=() if night else ("#fff7ea", "#ffd0d6", "#ffe39a"))


@place("molehill")
def molehill(scene):
    """A throne of earth on a hill, with the stolen lanterns stuck around it."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#3a3060"
    air(scene, "#5f7fc0", "#f0b89a", "#ffe0a8")
    scene.glow(1060, 360, 360, "#fff0b0", .8)
    for x, y, width, seed in ((330, 300, 380, 2), (1290, 280, 340, 5)):
        cloud(scene, x, y, width, "#ffe0cc", .85, seed)
    forest(scene, 410, 52, "#8fa8a0", 3)
    hill(scene, [(150, 430), (420, 416), (800, 420), (1180, 414), (1450, 430)], "#7fae7c")
    earth = "#9a6f5a"
    scene.part(flow([(470, 452), (560, 380), (680, 310), (800, 292), (920, 310), (1040, 380), (1130, 452), (800, 470)], tension=.8), earth, 16, 3)
    for x, y in ((610, 390), (700, 346), (930, 352), (1000, 404), (560, 430), (880, 430)):
        scene.part(ellipse(x, y, 13, 8), darker(earth, .12), 2, 1, 1.6)
    with scene.at(800, 322):
        scene.part(soft([(-52, 0), (-58, -96), (-30, -74), (0, -118), (30, -74), (58, -96), (52, 0)], 5), "#7a5248", 9, 2.4)
        scene.part(box(-36, -40, 72, 40, 8), "#b5566a", 6, 2)
        scene.part(star(0, -76, 11), GOLD, 2, 1)
    for x, y, size in ((560, 400, .8), (630, 348, .75), (700, 318, .7), (900, 318, .7), (972, 350, .75), (1042, 402, .8)):
        lamp_post(scene, x, y, size)
    lawn(scene, "#94c07a", "#7fae7c", "#e3c79a")
    for x, y, size in ((250, 520, 1.1), (350, 494, .7), (1356, 524, 1.1), (1256, 492, .7)):
        with scene.at(x, y, size):
            scene.part(path("M -58 4 C -40 -40 -16 -52 2 -52 C 24 -52 44 -36 58 4 Q 0 14 -58 4 Z"), earth, 8, 2.2)
            scene.part(path("M -18 -40 C -18 -66 18 -66 18 -40 Q 0 -30 -18 -40 Z"), "#5a4a5a", 4, 1.6)
            for dx in (-7, 7):
                scene.flat(circle(dx, -47, 2.4), WHITE)
            scene.flat(ellipse(0, -40, 5, 3.4), "#f5a9c8")
    tufts(scene, "#6f9f68", 40, flowers=("#fff7ea", "#ffe39a"))


# Walls and rooms

def banner_(scene, x, y, size, color, mark=GOLD):
    with scene.at(x, y, size):
        scene.part(box(-28, -6, 56, 7, 3), WOOD, 2, 1)
        scene.part(soft([(-23, 0), (23, 0), (23, 86), (0, 70), (-23, 86)], 2), color, 5, 2)
        scene.part(star(0, 30, 12), mark, 2, 1, 1.6)


@place("tower_room")
@place("tower_room_dusk", sky_=("#8a68ad", "#f0a59c"), stone="#b49fb8")
@place("tower_room_night", sky_=("#1f1c4a", "#4f4a9a"), stone="#8f86b4", bells=True)
@place("3", sky_=("#2f3468", "#8a8fb8"), stone="#b3a4b0", lamp=True)
def tower_room(scene, sky_=("#79aee6", "#dff0fb"), stone="#cdb9c6", bells=False, lamp=False):
    """A round room with a stair along its wall. A lighthouse has its great lamp there."""
    dice = random.Random(5)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    air(scene, darker(stone, .35), darker(stone, .12), floor=HORIZON + 20)
    for row in range(8):
        for column in range(-9, 10):
            x, y = 800 + (column + row % 2 / 2) * 88 * (1 - abs(column) * .018), 176 + row * 36
            scene.flat(box(x - 38, y, 76, 28, 7), mix(stone, dice.choice((WHITE, "#7f6a9a")), dice.uniform(.02, .16)), .55)
    for x, width in ((520, 96), (800, 118), (1080, 96)):
        arch = path("M", x - width / 2, 420, "V", 290, "A", width / 2, width / 2, "0 0 1", x + width / 2, 290, "V 420 Z")
        scene.glow(x, 340, 170, sky_[1], .5)
        scene.stroke(arch, lighter(stone, .3), 17)
        scene.wash(arch, *sky_)
        if bells:
            for dx, dy in ((-20, 300), (14, 280), (26, 340), (-30, 360)):
                scene.flat(circle(x + dx, dy, 2), "#fff3d6")
        scene.part(path("M", x - width / 2 - 18, 244, "q", 4, 90, -14, 160, "l 24 4 q 12 -80 12 -160 Z"), "#b5566a", 5, 1.8)
        scene.part(path("M", x + width / 2 + 18, 244, "q", -4, 90, 14, 160, "l -24 4 q -12 -80 -12 -160 Z"), "#b5566a", 5, 1.8)
    for i in range(9):
        x = 160 + i * 34
        scene.part(soft([(x, 470 - i * 30), (x + 46, 470 - i * 30), (x + 46, 486 - i * 30), (x, 492 - i * 30)], 2), lighter(stone, .2), 4, 1.8)
        scene.stroke(path("M", x + 24, 468 - i * 30, "v -46"), "#5a4a86", 3)
    scene.stroke("M 172 428 L 462 172", "#5a4a86", 6)
    paving(scene, lighter(stone, .1), darker(stone, .12), 6)
    scene.wash(ellipse(800, 640, 470, 96), "#8f6fb8", "#6d5c9e", .5)
    scene.stroke(ellipse(800, 640, 440, 86), GOLD, 4, .55)
    if bells:
        scene.rope("M 150 196 H 1450", "#8a5d4c", 16)
        for x, size in ((330, 1.9), (660, 1.3), (940, 1.3), (1270, 1.9)):
            with scene.at(x, 204, size):
                scene.part(circle(0, 56, 7), WOOD, 2, 1)
                scene.part(path("M -36 50 C -24 38 -28 4 0 2 C 28 4 24 38 36 50 Q 0 60 -36 50 Z"), "#e0a83c", 7, 2)
    if lamp:
        return cold_lamp(scene, 800, 560)
    for x in (230, 1370):
        lamp_post(scene, x, HORIZON + 82, 1.2)


def cold_lamp(scene, x, y):
    """As high as a house, of glass rings in a brass frame, and nobody has lit it."""
    with scene.at(x, y):
        scene.part(soft([(-120, 10), (-96, -56), (96, -56), (120, 10)], 8), "#7a5a5f", 9, 2.4)
        scene.part(box(-84, -84, 168, 30, 6), "#c9964a", 6, 2)
        scene.part(ellipse(0, -206, 104, 126), "#5f6a94", 10, 2.4)
        for height, width in ((-286, 74), (-246, 97), (-206, 104), (-166, 97), (-126, 74)):
            scene.stroke(path("M", -width, height, "Q 0", height + 26, width, height), "#93a0c4", 5, .7)
        scene.stroke("M -58 -270 Q -84 -206 -58 -142", WHITE, 6, .35)
        for side in (-1, 0, 1):
            scene.stroke(path("M", side * 60, -84, "Q", side * 150, -206, side * 30, -328), "#c9964a", 9)
        scene.part(soft([(-46, -318), (0, -372), (46, -318)], 6), "#c9964a", 6, 2)


@place("tower_top")
def tower_top(scene):
    """Battlements in a ring, flags, and only sky."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#3f3268"
    air(scene, "#4a68b8", "#f0a8a8", "#ffe6b0")
    scene.glow(800, 420, 420, "#fff3b8", 1)
    scene.flat(circle(800, 424, 54), "#fffbe0", .95)
    for x, y, width, seed in ((300, 420, 520, 2), (1300, 426, 520, 5), (800, 452, 620, 7), (560, 300, 200, 4), (1090, 280, 220, 8)):
        cloud(scene, x, y, width, "#ffd9c4", .9, seed)
    stone = "#cdb4c0"
    for i in range(-6, 7):
        x = 800 + i * 104
        drop_ = i * i * 2.4
        scene.part(box(x - 34, 400 + drop_, 68, 60, 5), stone, 7, 2.2)
    scene.part(path("M 150 520 Q 480 440 800 440 Q 1120 440 1450 520 V 556 Q 1120 470 800 470 Q 480 470 150 556 Z"), lighter(stone, .2), 5, 2.2)
    paving(scene, "#e0c9c8", "#b89fb4", 8)
    for x, y in ((330, 492), (1270, 492), (190, 540), (1410, 540)):
        scene.rope(path("M", x, y, "V", y - 230), WOOD, 7)
        scene.part(path("M", x + 3, y - 228, "q 44 -16 78 4 q 22 10 44 2 v 62 q -26 10 -48 -2 q -34 -16 -74 -2 Z"), (CORAL, GOLD)[x > 800], 6, 2)


@place("ring")
def ring(scene):
    """The yard of the gymnasium: ropes, sandbags and a board for the score."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    air(scene, "#6fa8e8", "#b9dcf5", "#fff0d6")
    for x, y, width, seed in ((420, 280, 300, 2), (1200, 270, 340, 5)):
        cloud(scene, x, y, width, "#ffffff", .9, seed)
    scene.air = ("#cfe0ee", .3)
    gable(scene, 300, HORIZON, 360, 150, 76, CORAL, 2)
    gable(scene, 1300, HORIZON, 360, 150, 76, ROOF, 3)
    scene.air = None
    for x in (190, 300, 410, 1190, 1300, 1410):
        window(scene, x, HORIZON - 50, 36, 64)
    wall(scene, 800, HORIZON, 660, 74, seed=5)
    paving(scene, "#e6cfc0", "#c4a8ac", 4)
    with scene.at(800, 424):
        scene.part(box(-120, -136, 240, 112, 8), "#3f5a58", 7, 2.4)
        scene.stroke(box(-120, -136, 240, 112, 8), WOOD, 9)
        scene.stroke("M 0 -122 V -40 M -84 -100 H -34 M -84 -78 H -50 M 34 -100 H 84 M 34 -78 H 70 M -84 -56 H -40 M 34 -56 H 60", CREAM, 4, .8)
    scene.wash(flow([(150, 640), (430, 560), (800, 546), (1180, 560), (1460, 640), (1280, 742), (800, 768), (320, 742)]), "#f0dcae", "#e0c090")
    for y, x0, x1 in ((470, 470, 1130),):
        for x in (x0, 690, 910, x1):
            scene.part(box(x - 8, y - 64, 16, 74, 4), RED, 4, 1.8)
            scene.part(circle(x, y - 68, 9), GOLD, 2, 1)
        for dy in (-52, -30, -8):
            scene.stroke(path("M", x0, y + dy, "Q", (x0 + x1) / 2, y + dy + 10, x1, y + dy), CREAM, 5)
    for x, y in ((250, 530), (1350, 530)):
        scene.rope(path("M", x - 60, y, "V", y - 230, "H", x + 34), WOOD, 9)
        scene.stroke(path("M", x + 28, y - 228, "v 34"), INK, 3)
        scene.part(soft([(x + 4, y - 194), (x + 52, y - 194), (x + 56, y - 78), (x, y - 78)], 13), "#b5566a", 9, 2.4)
        scene.flat(box(x + 2, y - 150, 52, 12), CREAM, .8)


@place("gatehouse")
@place("village_gate", sky_=("#1f1c4a", "#5a3a7a", "#d9706a"), stone="#c9a8b0", snow=True)
def gatehouse(scene, sky_=("#79aee6", "#c4e0f5", "#fff0d6"), stone=WALL, snow=False):
    """An inner gate with its portcullis half up."""
    dice = random.Random(8)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    air(scene, *sky_)
    if snow:
        stars(scene, 70, 330)
    for x, width, color in ((290, 300, CORAL), (1310, 300, ROOF)):
        gable(scene, x, HORIZON, width, 150, 80, color if not snow else "#a8424a", x)
        if snow:
            scene.flat(soft([(x - width * .42, 214), (x + width * .42, 214), (x + width * .5, 250), (x + width * .2, 240), (x, 252), (x - width * .24, 238), (x - width * .5, 252)], 8), "#f7fbff", .96)
    for x in (220, 300, 380, 1230, 1310, 1390):
        window(scene, x, HORIZON - 52, 34, 62)
    wall(scene, 800, HORIZON, 470, 190, stone, 5)
    for i in range(8):
        scene.part(box(574 + i * 60, 232, 36, 26, 3), stone, 4, 1.8)
    arch = "M 704 440 V 350 A 96 96 0 0 1 896 350 V 440 Z"
    scene.stroke(arch, darker(stone, .12), 16)
    scene.wash(arch, "#5a6fae" if snow else "#a8c8e8", "#ffd9a0" if snow else "#f6ecc8")
    for x in range(722, 892, 26):
        scene.stroke(path("M", x, 264 + ((x - 800) / 96) ** 2 * 60, "V 356"), "#5a4a66", 6)
    scene.stroke("M 706 320 H 894 M 708 346 H 892", "#5a4a66", 6)
    banner_(scene, 640, 286, 1, RED)
    banner_(scene, 960, 286, 1, RED if snow else "#4f6fb0")
    paving(scene, "#dfeaf8" if snow else "#d9c3c0", "#a8b8dc" if snow else "#b09cb4", 4)
    if snow:
        for x0, x1 in ((150, 640), (960, 1450)):
            scene.stroke(path("M", x0, 210, "Q", (x0 + x1) / 2, 330, x1, 250), "#5a2a3f", 3)
            for i in range(1, 6):
                t = i / 6
                x = x0 + (x1 - x0) * t
                y = (1 - t) ** 2 * 210 + 2 * t * (1 - t) * 330 + t * t * 250
                scene.glow(x, y + 24, 56, "#ff9a6a", .7)
                scene.part(ellipse(x, y + 24, 23, 19), "#e0403a", 5, 2)
                scene.part(box(x - 9, y + 2, 18, 6, 2), GOLD, 1.5, 1)
                scene.stroke(path("M", x, y + 43, "v 15"), GOLD, 4)
        for x in (270, 1330):
            with scene.at(x, 530):
                scene.part(path("M -52 -30 C -60 -64 60 -64 52 -30 L 46 8 Q 0 20 -46 8 Z"), "#c9383a", 8, 2.4)
                scene.part(ellipse(0, -46, 52, 15), "#f3e3c8", 3, 1.6)
        for _ in range(90):
            scene.flat(circle(dice.uniform(160, 1440), dice.uniform(180, 880), dice.choice((1.8, 2.6, 3.6))), WHITE, dice.uniform(.5, .95))
    else:
        for x, size in ((250, 1.3), (1350, 1.3), (600, .8), (1000, .8)):
            flower_pot(scene, x, 520 if size > 1 else 462, size, ("#ffd0d6", "#ffe39a", "#d9c6f7"), x)


@place("greenhouse")
def greenhouse(scene):
    """Glass above, beds in rows, and pots that hang from the beams."""
    dice = random.Random(14)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#2f4a5a"
    air(scene, "#9fd4e0", "#c9ecd2", "#eef8d0")
    forest(scene, 430, 80, "#8fc4a8", 3)
    scene.glow(900, 260, 360, "#fffbe0", .7)
    for i in range(-7, 8):
        scene.stroke(path("M", 800 + i * 56, 170, "L", 800 + i * 100, 444), "#f3fbf6", 6, .85)
    for y in (236, 316, 396):
        scene.stroke(path("M 150", y, "H 1450"), "#f3fbf6", 5, .8)
    for x in (360, 700, 1040):
        scene.flat(soft([(x, 180), (x + 60, 180), (x - 20, 430), (x - 90, 430)], 0), WHITE, .22)
    lawn(scene, "#d9c9a0", "#c4b48f", "#e8dcb8")
    for x, y, size in ((330, 250, .9), (560, 232, .7), (1050, 232, .7), (1280, 252, .9)):
        scene.stroke(path("M", x, 160, "V", y - 40 * size), "#8a7a6a", 2.4)
        flower_pot(scene, x, y + 20 * size, size * .8, ("#ffb3c8", "#ffe39a", "#fff0f6"), x)
    for x, y, width in ((270, 520, 250), (1330, 520, 250), (520, 466, 150), (1090, 466, 150)):
        scene.part(box(x - width / 2, y - 24, width, 30, 5), "#a9744f", 6, 2)
        scene.flat(box(x - width / 2 + 6, y - 26, width - 12, 8, 4), "#5f4238")
        for i in range(int(width / 30)):
            at = x - width / 2 + 22 + i * 30
            fern(scene, at, y - 24, dice.uniform(.5, .8) * width / 250 + .1, dice.choice(("#5fa86a", "#7fc07a", "#4f9a7a")))
            if i % 2:
                scene.part(star(at, y - 60 * width / 250, 12, 7, 5, 3), dice.choice(("#ff9ab0", "#ffd97a", "#c9a8f0")), 2, 1, 1.6)
    motes(scene, "#f3ffd0", 18, 480)


@place("dream")
def dream(scene):
    """A floor of quilts under a huge moon."""
    dice = random.Random(3)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#4a3f88"
    air(scene, "#4f48a8", "#a08ae0", "#f0c4e8")
    stars(scene, 80, 400)
    moon(scene, 800, 276, 92)
    for x, y, width, seed in ((330, 400, 420, 2), (1290, 400, 420, 5), (800, 452, 560, 7)):
        cloud(scene, x, y, width, "#e6d4ff", .9, seed)
    with scene.at(430, 262, .7, -14):
        scene.part(box(-66, -20, 132, 26, 6), "#a8744a", 4, 2)
        scene.part(box(-66, -64, 14, 84, 4), "#a8744a", 4, 2)
        scene.part(path("M -50 -38 H 60 Q 68 -30 66 -18 H -50 Z"), "#ff9ab8", 5, 2)
        scene.part(ellipse(-34, -40, 19, 11), CREAM, 3, 1.4)
    with scene.at(1180, 250, .8, 10):
        scene.part(box(-26, -64, 52, 76, 6), "#8a5d4c", 5, 2)
        clock(scene, 0, -36, 20)
    colors = ("#b9a4ea", "#f5b3d0", "#a8d4f2", "#ffe3b0", "#c9ecd2")
    scene.wash(box(150, HORIZON, 1300, 470), "#a894dc", "#8f7cc8")
    for row in range(6):
        y0, y1 = HORIZON + 6 + row * row * 9 + row * 22, HORIZON + 6 + (row + 1) ** 2 * 9 + (row + 1) * 22
        for column in range(-8, 8):
            near0, near1 = (y0 + 100) / 540, (y1 + 100) / 540
            left, right = column * 108 + 2, (column + 1) * 108 - 2
            corners = [(800 + left * near0, y0 + 1), (800 + right * near0, y0 + 1), (800 + right * near1, y1 - 1), (800 + left * near1, y1 - 1)]
            if corners[1][0] > 140 and corners[0][0] < 1460:
                tint = mix(colors[(row * 2 + column) % 5], "#b8a4e8", .42)
                scene.wash(soft(corners, 9 + row * 3), lighter(tint, .2), tint)
    for x, y, size, color in ((250, 530, 1.2, "#f5b3d0"), (1360, 534, 1.2, "#a8d4f2"), (370, 496, .8, "#ffe3b0"), (1240, 494, .8, "#c9b4f5")):
        with scene.at(x, y, size):
            scene.part(path("M -70 0 C -84 -22 -84 -44 -66 -52 C -30 -44 30 -44 66 -52 C 84 -44 84 -22 70 0 C 30 -8 -30 -8 -70 0 Z"), color, 9, 2.4)
            scene.flat(star(0, -27, 12), WHITE, .6)


# Outposts and fairs

def tent(scene, x, y, size, color, stripe=None):
    with scene.at(x, y, size):
        scene.part(soft([(0, -122), (92, 0), (-92, 0)], 6), color, 12, 2.4)
        if stripe:
            for left, right in ((-62, -36), (-12, 12), (36, 62)):
                scene.flat(soft([(0, -116), (right, -2), (left, -2)], 1), stripe, .9)
        scene.part(soft([(0, -66), (24, 0), (-24, 0)], 3), darker(color, .5), 0, 1)
        scene.part(soft([(1, -146), (30, -136), (1, -124)], 2), GOLD, 2, 1)
        scene.stroke("M 0 -148 V -118", WOOD, 4)


@place("palisade")
@place("fortress", stone="#a79fb0", sky_=("#2f5a5a", "#7fb08a", "#e6e8a0"), grass="#7f9f78")
def palisade(scene, stone=None, sky_=("#5f8fd0", "#f0c8a8", "#ffe6b0"), grass="#a8c07a"):
    """A fort with watch towers; the fortress is of stone, and caps have grown over it."""
    dice = random.Random(6)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372e5a"
    air(scene, *sky_)
    for x, y, width, seed in ((360, 280, 340, 2), (1250, 270, 360, 5)):
        cloud(scene, x, y, width, lighter(sky_[2], .4), .85, seed)
    forest(scene, 400, 60, mix(grass, sky_[1], .5), 4)
    if stone:
        wall(scene, 800, HORIZON, 1340, 130, stone, 5)
        for x in range(170, 1440, 74):
            scene.part(box(x, 286, 44, 30, 3), stone, 4, 1.8)
        for x in (340, 1260):
            wall(scene, x, HORIZON + 6, 150, 214, lighter(stone, .12), x)
            big_cap(scene, x, 262, .92, "#c9556a" if x < 800 else "#7a5fb0")
        for x, y, size in ((560, 322, .4), (1030, 322, .46), (180, 322, .4)):
            big_cap(scene, x, y, size, "#6fcbe0", False)
        for x in (620, 980):
            scene.part(circle(x, 380, 25), "#4a4a66", 5, 2)
            scene.flat(circle(x, 380, 13), "#1f1c3a")
    else:
        for i, x in enumerate(range(158, 1450, 31)):
            top = 306 + dice.uniform(-9, 9)
            scene.part(soft([(x, HORIZON + 4), (x, top + 20), (x + 14.5, top), (x + 29, top + 20), (x + 29, HORIZON + 4)], 3), mix("#a8744a", "#c99a62", dice.random()), 5, 1.8)
        scene.part(box(150, 372, 1300, 13, 4), "#8a5d4c", 3, 1.4)
        for x in (360, 1240):
            for leg in (-44, 36):
                scene.part(box(x + leg, 250, 12, 200, 3), "#8a5d4c", 3, 1.6)
            scene.part(box(x - 62, 238, 124, 30, 4), "#a8744a", 5, 2)
            cone(scene, x, 202, 150, 74, CORAL if x < 800 else ROOF)
            for leg in (-50, 44):
                scene.part(box(x + leg, 196, 7, 46, 2), "#8a5d4c", 2, 1)
    scene.wash(path("M 740 440 V 350 A 60 60 0 0 1 860 350 V 440 Z"), "#5a3f4a", "#8a5d4c")
    scene.stroke(path("M 740 440 V 350 A 60 60 0 0 1 860 350 V 440"), "#5a4a66", 9)
    lawn(scene, grass, darker(grass, .1), "#e0c79a" if not stone else "#c9c4a8")
    if not stone:
        tent(scene, 250, 528, .9, "#e8d4b8", CORAL)
        tent(scene, 1350, 530, .9, "#e8d4b8", "#5b63ad")
    else:
        for x, y, size in ((240, 534, .6), (1360, 536, .66), (330, 506, .4)):
            big_cap(scene, x, y, size, "#8a2f4a" if x < 800 else "#f5b94a")
    for x in (600, 1000):
        scene.glow(x, 440, 90, "#ffb04a", .7)
        scene.rope(path("M", x, 470, "V 430"), WOOD, 7)
        scene.part(drop(x, 418, 17), "#ffb04a", 3, 1.4)
    tufts(scene, darker(grass, .16), 44)


@place("fair")
@place("fair_founders", sky_=("#4a6fc0", "#a8d4f2", "#fff0c8"), colors=("#4f8f97", "#f5b94a", "#ef7a6d"))
@place("market_square", sky_=("#6fa8e8", "#cfe8f8", "#fff6d8"), colors=("#7fb56a", "#f7e3c4", "#f5b94a"))
@place("presents", sky_=("#7a3f8a", "#f08ab0", "#ffd9b8"), colors=("#c9447a", "#ffd04f", "#8fb8f0"))
def fair(scene, sky_=("#5a4a9a", "#f0987a", "#ffd98f"), colors=("#d94a45", "#fff0d8", "#f5b94a")):
    """Striped tents, a carousel and strings of flags over sawdust."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#3f2a5a"
    air(scene, *sky_)
    scene.glow(800, 400, 500, "#fff0b8", .7)
    forest(scene, 424, 46, mix(sky_[1], "#5f7a8a", .5), 4)
    tent(scene, 470, 446, 1.35, colors[0], colors[1])
    tent(scene, 1140, 446, 1.35, colors[2], colors[1])
    with scene.at(800, 446):
        scene.part(box(-112, -16, 224, 20, 6), "#a8744a", 4, 2)
        for x, y in ((-78, -52), (-28, -40), (28, -54), (78, -42)):
            scene.rope(path("M", x, -122, "V -14"), GOLD, 4.5)
            scene.part(path("M", x - 22, y + 8, "C", x - 20, y - 14, x + 4, y - 8, x + 8, y - 26, "L", x + 24, y - 18, "L", x + 16, y - 8, "C", x + 18, y + 6, x + 10, y + 14, x - 2, y + 12, "Z"), CREAM, 3, 1.4, 1.8)
        scene.part(path("M -128 -120 Q 0 -216 128 -120 Q 96 -104 64 -118 Q 32 -102 0 -118 Q -32 -102 -64 -118 Q -96 -104 -128 -120 Z"), colors[0], 9, 2.4)
        scene.flat(path("M 0 -166 Q -40 -150 -62 -120 Q -32 -106 0 -119 Q 32 -106 62 -120 Q 40 -150 0 -166 Z"), colors[1], .9)
        scene.part(star(0, -186, 13), GOLD, 2, 1)
    lawn(scene, "#e6c79a", "#d4b08a", "#f0dcb4")
    for x, y, size, color in ((236, 520, .96, colors[0]), (1366, 520, .96, colors[2])):
        with scene.at(x, y, size):
            for leg in (-66, 60):
                scene.part(box(leg, -108, 9, 110, 2), WOOD, 2, 1)
            scene.part(box(-74, -44, 148, 46, 5), "#b5794a", 6, 2)
            for i in range(6):
                scene.part(path("M", -84 + i * 28, -138, "h 28 v 38 q -14 15 -28 0 Z"), color if i % 2 else colors[1], 3, 1.4, 1.8)
    for x0, x1, sag in ((150, 620, 60), (610, 990, 40), (980, 1450, 60)):
        scene.stroke(path("M", x0, 196, "Q", (x0 + x1) / 2, 196 + sag * 2, x1, 196), "#5a4a66", 2.4)
        count = int((x1 - x0) / 38)
        for i in range(1, count):
            t = i / count
            x, y = x0 + (x1 - x0) * t, 196 + 4 * t * (1 - t) * sag
            scene.part(soft([(x - 11, y), (x + 11, y), (x, y + 25)], 1), (*colors, "#8fb8f0")[i % 4], 2, 1, 1.6)
    for x, y, color in ((330, 330, "#f0604f"), (360, 290, "#7fc8e8"), (1250, 300, "#f5a9c8"), (1290, 344, "#8fd9a0")):
        scene.stroke(path("M", x, y + 22, "q 8 30 -4 60"), "#5a4a66", 1.6)
        scene.part(ellipse(x, y, 17, 21), color, 5, 1.8)


# The town

@place("rooftops")
@place("white_night", sky_=("#3a3f8f", "#8a94e0", "#dfe4ff"), roofs="#6a6fb8", full_moon=True, light="#fff6d0")
@place("white_night_hard", sky_=("#10163f", "#2f4a8f", "#8fc4e8"), roofs="#3f5a94", full_moon=True, light="#cfe8ff")
def rooftops(scene, sky_=("#1f1c4a", "#4a3f8a", "#a86fa0"), roofs="#5b4a8f", full_moon=False, light="#ffd979"):
    """Over the roofs of the town."""
    dice = random.Random(12)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#2a2458"
    air(scene, *sky_)
    stars(scene, 90, 360)
    moon(scene, 800 if full_moon else 1080, 318 if full_moon else 236, 150 if full_moon else 34)
    for row, (y, tall) in enumerate(((376, 60), (410, 74), (446, 92))):
        x = 150 - row * 30
        while x < 1460:
            width = dice.uniform(90, 150) + row * 14
            high = dice.uniform(.6, 1.1) * tall
            color = mix(mix(roofs, dice.choice((CORAL, "#4f8f97", "#8a5aa0")), .3), sky_[1], .5 - row * .2)
            scene.wash(box(x + 10, y - 20, width - 20, 90), mix("#cdb4c8", sky_[1], .62 - row * .1), mix("#9f8ab0", sky_[1], .6))
            scene.part(soft([(x - 4, y - 14), (x + width * .24, y - 14 - high), (x + width * .76, y - 14 - high), (x + width + 4, y - 14)], 5), color, 7, 2, 1.8)
            if dice.random() < .6:
                wx = x + width / 2
                scene.glow(wx, y + 8, 34, light, .6)
                scene.flat(box(wx - 8, y - 4, 16, 22, 7), lighter(light, .3))
            if dice.random() < .4:
                scene.part(box(x + width * .6, y - 34 - high, 15, 34, 2), "#a8707a", 3, 1.4, 1.8)
            x += width
    # A wide flat roof to fight on.
    planks(scene, mix("#9f86ac", sky_[1], .3), 5, HORIZON + 16)
    scene.part(box(150, HORIZON + 8, 1300, 18, 5), mix("#c9b0c8", sky_[1], .25), 4, 1.8)
    for x, y, size in ((240, 528, 1.15), (1364, 530, 1.15)):
        with scene.at(x, y, size):
            scene.part(box(-34, -96, 68, 98, 4), "#a8707a", 9, 2.2)
            scene.part(box(-42, -108, 84, 17, 4), "#c4909a", 4, 1.8)
    scene.stroke("M 272 428 Q 560 500 800 452 Q 1060 500 1330 428", "#e6dcf5", 2.4, .8)
    for x, y, color in ((420, 462, "#f5a9c8"), (500, 470, "#fff6e3"), (590, 472, "#a8d4f2"), (1010, 474, "#fff6e3"), (1100, 472, "#ffd97a"), (1180, 462, "#c9b4f5")):
        scene.part(soft([(x - 17, y), (x + 17, y), (x + 14, y + 33), (x - 14, y + 33)], 3), mix(color, sky_[1], .25), 4, 1.4, 1.8)
    if not full_moon:
        with scene.at(1290, 420, .9):
            scene.flat(path("M -14 0 C -18 -22 -8 -34 4 -34 L 2 -46 L 10 -40 L 19 -46 L 20 -32 C 24 -18 18 -8 20 0 Z M -12 -4 C -34 -2 -34 -24 -24 -26 C -30 -16 -24 -10 -10 -12 Z"), "#1c183c")


# Spring, sea and shore

def blossom_tree(scene, x, y, size, color, seed):
    dice = random.Random(seed)
    with scene.at(x, y, size):
        scene.part(path("M -15 4 C -10 -40 -12 -74 -30 -104 L -18 -110 C -8 -92 0 -84 2 -76 C 8 -96 20 -110 34 -120 L 42 -112 C 22 -92 14 -56 16 4 Z"), "#7a5566", 6, 2)
        puffs = [(dx + dice.uniform(-5, 5), dy + dice.uniform(-5, 5), r) for dx, dy, r in
                 ((-62, -118, 34), (-28, -150, 40), (16, -160, 40), (58, -130, 36), (-2, -118, 36), (82, -106, 24), (-84, -98, 22))]
        bush(scene, union(*(ellipse(*puff) for puff in puffs)), color)
        for dx, dy, r in puffs:
            scene.flat(ellipse(dx - r * .2, dy - r * .3, r * .5, r * .36), lighter(color, .5), .6)
        for _ in range(16):
            scene.flat(star(dice.uniform(-80, 80), dice.uniform(-180, -92), 5, 3, 5, 2), lighter(color, .7), .9)


@place("blossoms")
@place("blossoms_copper", color="#e08a4a", sky_=("#7f9fd0", "#ffd9a8", "#fff0c8"), grass="#c4b06a")
@place("park", color="#e8a04f", sky_=("#4a3f80", "#d9809a", "#ffc9a0"), grass="#a89a78", benches=True)
def blossoms(scene, color="#f7a9c4", sky_=("#8fc4f0", "#dcecfb", "#fff0f4"), grass="#a8d08a", benches=False):
    """An avenue of trees in flower, with paper lamps and a small bridge."""
    dice = random.Random(7)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#4a3260"
    air(scene, *sky_)
    for x, y, width, seed in ((420, 280, 300, 2), (1190, 270, 320, 5)):
        cloud(scene, x, y, width, lighter(sky_[2], .5), .9, seed)
    forest(scene, 420, 56, mix(color, sky_[1], .55), 3)
    for x, size, seed in ((560, .72, 2), (660, .56, 3), (950, .56, 4), (1050, .72, 5)):
        scene.air = (sky_[1], .22)
        blossom_tree(scene, x, 446, size, color, seed)
    scene.air = None
    lawn(scene, grass, mix(grass, sky_[1], .2), mix("#f6e2c8", color, .12))
    if benches:
        scene.part(path("M 716 446 C 690 380 760 340 800 386 C 840 340 910 380 884 446 Q 800 470 716 446 Z"), "#7f9a6a", 8, 2.2)
        for x, y, flip in ((470, 506, False), (1130, 506, True)):
            with scene.at(x, y, flip=flip):
                for dy in (-48, -34, -18):
                    scene.part(box(-64, dy, 128, 10, 3), "#b5794a", 3, 1.6)
                for leg in (-54, 44):
                    scene.part(box(leg, -52, 8, 54, 2), "#5a4a86", 2, 1)
    else:
        scene.part(path("M 676 452 C 700 388 900 388 924 452 L 892 456 C 872 420 728 420 708 456 Z"), "#d9584a", 6, 2.2)
        for x in range(700, 920, 24):
            y = 402 + ((x - 800) / 120) ** 2 * 40
            scene.stroke(path("M", x, y, "v -26"), "#b03f3a", 4)
        scene.stroke("M 682 420 C 720 356 880 356 918 420", "#d9584a", 7)
    for x, y, size, seed in ((214, 530, 1.5, 6), (1392, 532, 1.5, 7), (364, 488, 1, 8), (1240, 488, 1, 9)):
        blossom_tree(scene, x, y, size, color, seed)
    if benches:
        for x in (600, 1000):
            lamp_post(scene, x, 470, 1)
    else:
        lights(scene, (330, 300), (640, 330), 30, 6, 1.4)
        lights(scene, (960, 330), (1270, 300), 30, 6, 1.4)
    for _ in range(70):
        x, y = dice.uniform(160, 1440), dice.uniform(200, 880)
        with scene.at(x, y, dice.uniform(.6, 1.2), dice.uniform(0, 180)):
            scene.flat(path("M 0 -6 C 6 -4 6 4 0 7 C -6 4 -6 -4 0 -6 Z"), lighter(color, .25), .85)
    tufts(scene, darker(grass, .14), 36)


def coral(scene, x, y, size, color, seed=1):
    dice = random.Random(seed)
    with scene.at(x, y, size):
        for turn in (-34, -10, 14, 38):
            with scene.at(turn=turn):
                high = dice.uniform(66, 100)
                scene.rope(path("M 0 4 C -4 -20 6 -40 0", -high, "M 0", -high * .5, "q 16 -8 18 -28 M 0", -high * .66, "q -14 -6 -18 -22"), color, 13)


@place("reef")
@place("pond", water=("#1f5f4f", "#4f9f7a", "#c4e8a0"), sand="#9ab88a", colors=("#7fc07a", "#f5a9c8", "#5fa88a"), lily=True)
@place("cocoa_bay", water=("#f0987a", "#ffc9a8", "#fff0dc"), sand="#f3dcc4", colors=("#a86a48", "#f58fa8", "#c98a5a"), cocoa=True)
def reef(scene, water=("#1f4f9a", "#3f94c9", "#a8ecf0"), sand="#e6dcae", colors=("#f0707a", "#f5a94a", "#b98af0"), lily=False, cocoa=False):
    """The sea floor below coral arches; the bay has the same arches of biscuit, and a sea of cocoa."""
    dice = random.Random(10)
    scene.line, scene.outline, scene.ink = 2.4, 0, "#243a6a" if not cocoa else "#5a3048"
    air(scene, *water)
    if cocoa:
        scene.glow(800, 330, 300, "#fffbe0", .9)
        for x, y, width, seed in ((400, 290, 320, 2), (1210, 280, 340, 5)):
            cloud(scene, x, y, width, "#fff6f0", .95, seed)
        scene.wash(box(150, 386, 1300, 70), "#a86a48", "#7a4630")
        for row in range(3):
            for i in range(12):
                x, y = 170 + i * 112 + row * 40, 396 + row * 18
                scene.stroke(path("M", x, y, "q 20 -9 40 0 q 20 9 40 0"), "#d9a078", 3.4, .8)
        for x, y in ((460, 408), (690, 420), (1010, 404), (1190, 424)):
            scene.part(box(x - 15, y - 17, 30, 24, 7), "#fff6f0", 4, 1.8)
    else:
        for i in range(7):
            x = 260 + i * 190
            scene.flat(soft([(x, 150), (x + 60, 150), (x - 60, 620), (x - 190, 620)], 0), WHITE, .1)
        for x, y, width, seed in ((360, 440, 360, 3), (1260, 440, 380, 5)):
            scene.air = (water[1], .55)
            coral(scene, x, y, 1.5, colors[2], seed)
            coral(scene, x + 120, y, 1.1, colors[0], seed + 1)
        scene.air = None
    for x, flip in ((210, False), (1390, True)):
        with scene.at(x, 520, 1.1, flip=flip):
            scene.part(path("M -80 10 C -70 -120 -60 -230 40 -290 C 130 -330 240 -300 262 -236 C 210 -262 130 -256 90 -206 C 50 -150 46 -60 60 6 Z"), mix(colors[0], sand, .35), 14, 3)
            for dx, dy, r in ((-20, -70, 13), (10, -150, 16), (70, -236, 14), (150, -272, 11), (24, -36, 9)):
                scene.flat(circle(dx, dy, r), lighter(colors[0], .35), .6)
    lawn(scene, sand, mix(sand, water[1], .3), lighter(sand, .3))
    if lily:
        for x, y, width in ((300, 214, 190), (640, 190, 150), (1010, 196, 170), (1300, 222, 180)):
            scene.part(ellipse(x, y, width / 2, 17), "#5fa05a", 5, 2)
            scene.stroke(path("M", x, y + 14, "q 20 90 -6 190"), "#4f8a5f", 4, .7)
    for x, y, size, i in ((330, 522, .9, 0), (1278, 524, .9, 1), (470, 474, .6, 2), (1130, 474, .6, 0)):
        if not cocoa:
            coral(scene, x, y, size, colors[i], i + 3)
        else:
            scene.part(ellipse(x, y - 16 * size, 44 * size, 34 * size), colors[i], 7, 2)
            for k in range(5):
                scene.flat(circle(x + (k - 2) * 15 * size, y - (20 + k % 2 * 14) * size, 4 * size), "#5a3024", .8)
    if not cocoa:
        for _ in range(34):
            x, y, r = dice.uniform(170, 1430), dice.uniform(190, 620), dice.uniform(4, 13)
            scene.stroke(circle(x, y, r), WHITE, 2, .7)
            scene.flat(circle(x - r * .3, y - r * .3, r * .26), WHITE, .9)
        for x, y, size, color, flip in ((600, 300, .8, "#ffb04a", False), (680, 330, .6, "#ffb04a", False), (980, 270, .9, "#ff8fa8", True), (1060, 310, .6, "#ff8fa8", True)):
            with scene.at(x, y, size, flip=flip):
                scene.part(path("M -34 0 C -20 -20 14 -20 32 0 C 14 20 -20 20 -34 0 Z M -30 0 L -54 -16 L -50 0 L -54 16 Z"), color, 4, 1.6)
                scene.flat(circle(17, -3, 3.4), INK)
    for _ in range(16):
        x, y = dice.choice((dice.uniform(170, 420), dice.uniform(1180, 1430))), dice.uniform(540, 880)
        scene.part(star(x, y, 12, 6, 5, 3), dice.choice(colors), 2, 1, 1.6)


@place("lighthouse")
@place("lighthouse_dark", lit=False)
def lighthouse(scene, lit=True):
    """A pier in a stormy evening. When the lamp burns, its beam passes over all."""
    scene.line, scene.outline, scene.ink = 2.4, 0, "#2a2c58"
    air(scene, "#2f3468", "#5f6fa0", "#d9a89a")
    for x, y, width, seed in ((320, 260, 440, 2), (1240, 250, 460, 5), (800, 330, 420, 7)):
        cloud(scene, x, y, width, "#7f86b4", .8, seed)
    scene.wash(box(150, 376, 1300, 80), "#5f7fa8", "#3f5a8a")
    for row in range(4):
        for i in range(13):
            scene.stroke(path("M", 160 + i * 104 + row * 34, 386 + row * 16, "q 18 -11 36 0 q 18 11 36 0"), "#c9dcf0", 3, .65)
    with scene.at(1130, 430, .82):
        scene.part(soft([(-130, 10), (-96, -26), (-20, -38), (70, -34), (128, 10)], 12), "#6a6488", 8, 2.2)
        if lit:
            beam = scene.paint('<linearGradient id="%s" x1="1" x2="0"><stop stop-color="#fff3c0" stop-opacity=".6"/>'
                               '<stop offset="1" stop-color="#fff3c0" stop-opacity="0"/></linearGradient>')
            scene.add(f'<path d="{soft([(0, -250), (-1000, -350), (-1000, -130)], 0)}" fill="{beam}"/>')
            scene.glow(0, -246, 130, "#fff3c0", 1)
        scene.part(soft([(-44, -30), (-30, -222), (30, -222), (44, -30)], 3), "#f6ecec", 12, 2.4)
        for top, bottom in ((-186, -146), (-106, -66)):
            inset = lambda y: 30 + (222 + y) / 192 * 14
            scene.flat(soft([(-inset(top), top), (inset(top), top), (inset(bottom), bottom), (-inset(bottom), bottom)], 1), "#b5573f")
        scene.part(box(-40, -232, 80, 12, 3), "#5a4a78", 3, 1.4)
        scene.part(box(-21, -270, 42, 40, 4), "#fff0b0" if lit else "#4a4f7a", 4, 1.6)
    cone(scene, 1130, 212, 62, 36, "#b5573f", False)
    planks(scene, "#a98a80", 6)
    for x, y in ((250, 520), (420, 470), (1180, 470), (1350, 520)):
        size = 1 if y > 500 else .66
        with scene.at(x, y, size):
            scene.part(box(-17, -92, 34, 98, 6), "#7a5d58", 7, 2.2)
            scene.stroke("M -19 -62 Q 0 -52 19 -62 M -19 -52 Q 0 -42 19 -52", "#e6d4b8", 6)
    scene.stroke("M 266 452 Q 350 480 410 424 M 1190 424 Q 1250 480 1336 452", "#e6d4b8", 6)
    for x, y, size in ((420, 250, 1), (500, 220, .7), (760, 240, .8)):
        with scene.at(x, y, size):
            scene.stroke("M -30 -6 Q -14 -20 0 0 Q 14 -20 30 -6", WHITE, 5)


@place("academy_isle")
def academy_isle(scene):
    """The Great Lantern over a lawn, with the banners of the houses."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    air(scene, "#3f3f90", "#a88ac8", "#ffd0b0")
    stars(scene, 50, 320)
    for x, y, width, seed in ((330, 400, 460, 2), (1290, 400, 480, 5), (800, 440, 560, 7)):
        cloud(scene, x, y, width, "#ffd9c8", .85, seed)
    wall(scene, 800, 446, 210, 60, seed=3)
    wall(scene, 800, 390, 130, 70, seed=4)
    beacon(scene, 800, 322, 1.5)
    lawn(scene, "#8fba86", "#7aa588", "#e0d0a8")
    for i, (x, color) in enumerate(((470, "#d9584a"), (585, "#4f6fb0"), (1015, "#5f9a58"), (1130, "#8f5ab0"), (330, "#f5b94a"), (1270, "#f5b94a"))):
        scene.rope(path("M", x, 474, "V 268"), WOOD, 7)
        banner_(scene, x, 276, 1.05, color)
    for x, size in ((220, 1.4), (1380, 1.4)):
        lamp_post(scene, x, 530, size)
    tufts(scene, "#6f9f78", 50, flowers=("#fff7ea", "#ffe39a", "#d9c6f7"))


# What moves over a ground: skeletons/grounds/KIND, which the table `ground` names. It lies behind the fighters.

def petal(color):
    return lambda pen: pen.flat("M 0 -9 C 9 -6 9 6 0 10 C -9 6 -9 -6 0 -9 Z", color, .9)


def light(color, size=12):
    def paint(pen):
        pen.glow(0, 0, size, color, .9)
        pen.flat(circle(0, 0, size * .18), WHITE, .9)
    return paint


def page_(pen):
    pen.flat(soft([(-9, -12), (9, -10), (8, 12), (-10, 10)], 2), "#fff6e3", .85)
    pen.stroke("M -5 -5 L 4 -4 M -6 1 L 4 2", "#b79bb0", 1.6, .8)


def bubble_(pen):
    pen.stroke(circle(0, 0, 8), WHITE, 1.8, .8)
    pen.flat(circle(-3, -3, 2), WHITE, .9)


def paper_lantern(pen):
    sky_lantern(pen, 0, 0, .8)


# picture, how many, seconds, how far it rises, where: over the whole ground or only above its horizon
KINDS = {"petals": (petal("#ffc4d8"), 16, 11, -620, False), "leaves": (petal("#f0a04f"), 14, 11, -620, False),
         "snow": (lambda pen: pen.flat(circle(0, 0, 4), WHITE, .9), 26, 10, -640, False), "embers": (light("#ffa04a"), 18, 8, 520, False),
         "motes": (light("#d9ffb0"), 16, 12, 150, False), "glimmer": (light("#ffe9a8"), 16, 12, 120, False), "bubbles": (bubble_, 18, 9, 560, False),
         "pages": (page_, 9, 12, -260, True), "confetti": (lambda pen: pen.flat(box(-4, -6, 8, 12, 1), "#ffd04f"), 18, 9, -560, False),
         "lanterns": (paper_lantern, 6, 18, 240, True), "stars": (light("#fff3d6", 15), 16, 9, 0, True)}


def moving():
    for name, (paint, count, length, rise, is_above) in KINDS.items():
        dice, path_ = random.Random(count), f"skeletons/grounds/{name}"
        write_sheet(path_, {"bit": paint}, 1.6, 0)
        bones, slots, moves, alphas = [], [], {}, {}
        for i in range(count):
            bone = f"bit{i}"
            x = -620 + 1240 * (i + dice.random()) / count
            y = dice.uniform(110, 330) if is_above else (320 if rise < 0 else -260 if rise > 300 else dice.uniform(-300, 280))
            bones.append({"name": bone, "at": [round(x), round(y)], "scale": [round(dice.uniform(.7, 1.3), 2)] * 2})
            slots.append({"name": bone, "bone": bone, "picture": "bit"})
            move, alpha = drifting(dice, length, rise, 34)
            moves[bone] = {"move": move, "turn": [[0, dice.randint(-40, 0)], [length / 2, dice.randint(20, 90)]]} if rise else {}
            if rise:
                alphas[bone] = {"alpha": alpha}
            else:
                at = round(dice.uniform(.6, length - 2), 1)
                alphas[bone] = {"alpha": [[0, .15], [at, .15], [at + .7, 1], [at + 1.5, .15]]}
        write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": length, "cycle": True, "bones": moves, "slots": alphas}}})


def draw(names=()):
    moving()
    for name, paint in PLACES.items():
        if not names or name in names:
            scene = Sketch(1280, 720, origin=(160, 170))
            paint(scene)
            scene.save("maps/map_images/" + name)


if __name__ == "__main__":
    draw(asked_for(PLACES))
