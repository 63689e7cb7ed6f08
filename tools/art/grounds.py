"""Where fights take place: content/images/maps/map_images/NAME, which a row of `battle` names in map_images.

    tools/art/grounds.py               draws them all
    tools/art/grounds.py wood cave     draws these

A scene is 1600 x 900, of which 1280 x 720 from (160, 170) on are seen. The floor begins at HORIZON; fighters stand
between 500 and 720, and nothing bright or busy lies behind them. A place in another light is the same function with
other colours.
"""
import random
import sys

from battle import HORIZON, paving
from scenes import *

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


def draw(names=()):
    for name, paint in PLACES.items():
        if not names or name in names:
            scene = Sketch(1280, 720, origin=(160, 170))
            paint(scene)
            scene.save("maps/map_images/" + name)


if __name__ == "__main__":
    draw(sys.argv[1:])
