"""Candles, balloons, the cauldron's materials, the five blessings, and where a date leads."""
import random

from event_pictures import stands_on_page
from grounds import tent
from scenes import cloud, island, lamp_post, lights, sky_lantern, tree
from things import *

DATE, BLESSINGS = "activities/1069/", "activities/1214/"
CARDS = "#3f9a68", "#cf3a55", "#4a78c8", "#c47a1e", "#cf3a35"
BALLOONS = CORAL, "#f5b94a", "#7fd1a8", "#74b2f0", "#ad86ec"


def dart(s, color=CORAL):
    with s.at(turn=42, about=(48, 48)):
        for flip in (False, True):
            with s.at(48, 0, flip=flip):
                s.part(path("M 2 58 C 16 60 20 72 18 92 L 2 82 Z"), color, 3, 1.8)
        s.part(box(44, 26, 8, 58, 4), WOOD, 3, 1.4)
        s.part(path("M 48 -4 L 56 28 H 40 Z"), "#dfe6f5", 3, 1.8)


def burst(s, color):
    """What is left of a balloon."""
    s.part(star(48, 48, 47, 35, 13, 2), color, 4, 2)
    s.flat(star(48, 48, 38, 31, 13, 2), lighter(color, .6))


def pact(s, color):
    """A book in which heroes' pieces are written over to somebody else."""
    s.part(box(14, 10, 68, 78, 8), color, 7, 2.8)
    s.part(box(24, 82, 56, 8, 3), CREAM, 2, 1)
    s.stroke("M 26 12 V 82", darker(color, .3), 4)
    for x, y, turn in ((46, 40, 0), (62, 54, 180)):
        with s.at(x, y, .5, turn):
            s.part(path("M -24 -8 H 10 V -22 L 34 2 L 10 26 V 12 H -24 Z"), GOLD, 3, 1.8)


# -- The sky over the fair, where balloons float

def balloon_sky():
    s = Sketch(1280, 720, 2.4, 0)
    s.ink = "#3f3a6a"
    s.wash(box(0, 0, 1280, 720), "#6fb4ea", "#fff1d8")
    s.glow(980, 190, 300, "#fff6cc", .9)
    for x, y, width, opacity, seed in ((170, 210, 330, .9, 3), (660, 150, 260, .7, 5), (1130, 290, 340, .85, 8), (420, 420, 380, .8, 2), (900, 500, 420, .85, 6), (90, 560, 420, .9, 9)):
        cloud(s, x, y, width, WHITE, opacity, seed)
    s.air = "#cfe6f8", .5
    island(s, 1022, 206, 104, 50, 4)
    island(s, 257, 236, 96, 46, 7)
    s.air = None
    s.part(flow([(-60, 676), (240, 650), (640, 664), (1040, 648), (1340, 676), (1340, 800), (-60, 800)], tension=.6), "#9fd08a", 8, 2.4)
    for x, size, colors in ((110, .8, (CORAL, CREAM)), (300, .62, ("#74b2f0", CREAM)), (1010, .62, ("#ad86ec", CREAM)), (1180, .84, ("#f5b94a", CREAM))):
        tent(s, x, 690, size, *colors)
    lights(s, (0, 566), (1280, 566), 50, 19, .8)
    s.save("activities/wishes/balloon_sky", "windows")


# -- The garden, and the evening at sea

def date_scene(number, top, bottom, grass, sign, color, night=False):
    s = Sketch(720, 380, 2.6, 0)
    s.wash(box(0, 0, 720, 380), top, bottom)
    s.glow(520, 120, 190, "#fff1c0", .8)
    dice = random.Random(number)
    if night:
        for _ in range(60):
            s.flat(circle(dice.uniform(120, 710), dice.uniform(8, 190), dice.choice((1.2, 1.8, 2.6))), "#fff3d6", dice.uniform(.5, 1))
    else:
        for x, y, width in ((250, 74, 170), (470, 50, 130), (640, 104, 180)):
            cloud(s, x, y, width, WHITE, .85, number + x)
    s.part(flow([(-40, 246), (160, 224), (400, 232), (620, 218), (780, 240), (780, 420), (-40, 420)], tension=.6), darker(grass, .12), 8, 2.4)
    s.part(flow([(-40, 286), (220, 262), (460, 270), (780, 256), (780, 420), (-40, 420)], tension=.6), grass, 8, 2.4)
    for x, size in ((250, .8), (668, 1)):
        tree(s, x, 250, size, mix("#5f9a78", grass, .4), number)
    lamp_post(s, 336, 262, .8)
    lights(s, (110, 60), (700, 44), 54, 11, .8)
    s.flat(ellipse(540, 284, 96, 12), INK, .2)
    stands_on_page(s, sign, color, 540, 286, 1.9)
    # The door out of which the hero comes.
    s.part(box(-20, 18, 128, 290, 14), "#a9826a", 8, 2.6)
    for row in range(7):
        s.stroke(path("M -10", 56 + row * 38, "H 104"), "#8a6650", 2, .5)
    s.part(path("M -30 300 V 130 Q 26 60 82 130 V 300 Z"), "#4a3f78", 6, 2.6)
    s.glow(26, 220, 60, "#ffd27a", .7)
    s.save(f"{DATE}date_scene_{number}", "windows")


def dates():
    garden = "#ffd9b8", "#fff5dc", "#93c47d"
    sea = "#2c2f6e", "#8f86c8", "#6f8fb8"
    for number, (sign, color, colors) in enumerate((
            ("garden swing", CORAL, garden), ("white dove", "#fff6ec", garden), ("picnic basket", CORAL, garden), ("bouquet", "#f59ac0", garden),
            ("lantern stall", CORAL, sea), ("lantern boat", "#4aa3d8", sea), ("cocoa cup", "#c98a5a", sea)), 1):
        date_scene(number, *colors, THINGS[sign], color, colors is sea)
    clip = Sketch(300, 420, 0, 0)
    clip.flat(box(0, 0, 300, 420), INK)
    clip.save(f"{DATE}clip_img", "windows")


# -- The five blessings: luck, health, peace, riches and joy

def clover(s, c):
    s.stroke("M 50 54 Q 54 78 44 92", darker(c, .3), 6)
    for turn in (45, 135, 225, 315):
        with s.at(48, 46, 1, turn):
            s.part(heart(0, -19, 17), c, 3, 1.8)


SIGNS = ((clover, "#7fc47a"), (THINGS["heart"], "#ef7a8d"), (THINGS["white dove"], WHITE), (THINGS["coin"], GOLD), (THINGS["rising sun"], "#ffb54a"))


def blessings():
    for number, (sign, color) in enumerate(SIGNS, 1):
        card = Sketch(150, 190, 2.6, 0)
        card.part(box(3, 3, 144, 184, 16), CARDS[number - 1], 7, 2.8)
        card.stroke(box(12, 12, 126, 166, 11), GOLD, 3.4)
        card.flat(star(75, 95, 62, 54, 12, 4), "#ffe6b0", .95)
        for x, y in ((24, 24), (126, 24), (24, 166), (126, 166)):
            card.flat(star(x, y, 8), GOLD)
        card.save(f"{BLESSINGS}bg_{number}", "windows")
        icon(f"{BLESSINGS}word_{number}", lambda s: sign(s, color), folder="windows")
    icon(f"{BLESSINGS}universal", lambda s: knot_charm(s, "#cf3a35"), folder="windows")
    light = Sketch(260, 260, 0, 0)
    light.glow(130, 130, 120, "#ffe28a", .8)
    for i in range(12):
        with light.at(130, 130, 1, i * 30):
            light.flat(path("M -9 0 L 0 -126 L 9 0 Z"), "#ffe9a8", .7)
    light.save(f"{BLESSINGS}light", "windows")
    ready = Sketch(110, 110, 2.6, 2.6)
    with ready.at(7, 7):
        gift(ready)
    ready.save(f"{BLESSINGS}word_get_award", "windows")


def draw():
    icon("icon/item/lake_candle", lambda s: candle(s, "#f0bf3c"))
    icon("icon/item/dart", dart)
    for number, color in enumerate(("#6f9fe0", "#a06fc9"), 1):
        icon(f"icon/item/pact_{number}", lambda s: pact(s, color))
    for name, sign, color in (("pumpkin", "grinning pumpkin", "#f3924a"), ("herb", "leaf", "#7fb56a")):
        icon(f"icon/item/brew_{name}", lambda s: THINGS[sign](s, color))
    for number, color in enumerate(("#f39a3d", "#7fb56a", "#9a7fe0"), 1):
        icon(f"activities/brew_{number}", lambda s: THINGS["cauldron"](s, color))
    for number, color in enumerate(BALLOONS, 1):
        icon(f"activities/balloon_{number}", lambda s: balloon(s, color), 208, line=1.9, outline=1.2)
        icon(f"activities/burst_{number}", lambda s: burst(s, color), 208, line=1.9, outline=1.2)
    balloon_sky()
    dates()
    blessings()


if __name__ == "__main__":
    draw()
