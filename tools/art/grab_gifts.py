"""Gifts to grab: red letters, lucky packets and kites, where they are thrown, and where kites fly."""
import random

import campaign
from campaign import bridge, dome, gate, globe, pond
from scenes import *
from tasks import sparks
from things import *

FOLDER = "grab_gifts/"
EFFECTS = "skeletons/ui_effect/effect_redpacket/"


def bell_tower(s):
    s.part(box(-17, -70, 34, 66, 3), WALL, 4, 1.6)
    s.part(box(-11, -64, 22, 22, 8), "#3a3168", 1, 1)
    s.part(path("M -8 -46 Q -8 -60 0 -60 Q 8 -60 8 -46 Z"), GOLD, 2, 1.2, 1.4)
    cone(s, 0, -70, 48, 34, "#7f6fd0", False)
    door(s, 0, -4, 14, 20)


def firs(s):
    for x, size in ((-38, .9), (-10, 1.3), (24, 1.05), (48, .8)):
        fir(s, x, 2, size, "#4f8a80")


PLACES = {"gate": gate, "bakery": campaign.cottage, "bell_tower": bell_tower, "pond": pond, "bridge": bridge, "observatory": dome, "hill": globe, "wood": firs}


def places():
    for name, house in PLACES.items():
        s = Sketch(200, 200, 2.1, 0)
        with s.at(100, 130):
            s.glow(0, -30, 80, "#fff3c8", .6)
            island(s, 0, 0, 172, 62, sum(map(ord, name)), "#8fc07a", lawn=.13)
            house(s)
        s.save(f"{FOLDER}place_{name}", "windows")


# The gifts, still closed. A kind is larger than the one before it

def letter(number):
    def paint(s):
        s.part(box(16, 2, 64, 92, 9), RED, 7, 2.8)
        s.part(path("M 16 14 Q 16 2 26 2 H 70 Q 80 2 80 14 V 30 Q 48 52 16 30 Z"), lighter(RED, .14), 4, 2, 3, False)
        s.part(circle(48, 42, 13), GOLD, 3, 1.6, 2.6, False)
        for i in range(number):
            s.flat(star(48 + (i - (number - 1) / 2) * 17, 74, 8), "#ffe08a")
    return paint


def packet(number):
    color = ("#f59ac0", "#9a7fe0", "#f5a52e")[number - 1]

    def paint(s):
        pouch(s, color, lambda s: s.part(heart(48, 62, 15), lighter(color, .6), 2.4, 1.4, 2.6, False))
        for i in range(number):
            s.flat(sparkle(20 + i * 28, 6 + i % 2 * 6, 8), "#fff0b8")
    return paint


def kite_(number):
    color = ("#7ed4e3", "#f58a5c", "#b08cf0")[number - 1]

    def paint(s):
        THINGS["ribboned kite"](s, color)
        if number == 3:
            s.part(star(52, 34, 12), GOLD, 2.4, 1.4)
    return paint


# Where they are thrown

def street():
    s = Sketch(1280, 720, 2.4, 0)
    s.wash(box(0, 0, 1280, 610), "#5a2448", "#e88a70")
    dice = random.Random(4)
    for _ in range(60):
        s.flat(circle(dice.uniform(0, 1280), dice.uniform(60, 300), dice.choice((1, 1.5, 2.2))), "#fff3d6", dice.uniform(.3, .8))
    for i, x in enumerate(range(40, 1300, 150)):
        gable(s, x, 600, 136, (190, 230, 170)[i % 3], 84, ("#a8424a", "#7f4f8a", "#c4643a")[i % 3], i)
        for at in (-30, 30):
            for y in (470, 550):
                window(s, x + at, y, 26, 40)
    s.wash(path("M 0 600 H 1280 V 720 H 0 Z"), "#b5707a", "#7a4460")
    for y, sag in ((150, 60), (250, 70)):
        lights(s, (-10, y), (640, y - 20), sag, 12, 1.8)
        lights(s, (640, y - 20), (1290, y), sag, 12, 1.8)
    for _ in range(14):
        with s.at(dice.uniform(0, 1240), dice.uniform(90, 640), dice.uniform(.3, .55), dice.uniform(-40, 40)):
            letter(1)(s)
    s.save(FOLDER + "street", "windows")


def meadow():
    s = Sketch(1280, 720, 2.4, 0)
    s.wash(box(0, 0, 1280, 560), "#6fbfe8", "#e8f7ee")
    s.glow(1060, 170, 190, "#fff6c8", .9)
    for x, y, wide, seed in ((200, 180, 250, 1), (620, 140, 200, 2), (960, 250, 240, 3), (1200, 130, 160, 4)):
        cloud(s, x, y, wide, WHITE, .85, seed)
    s.wash(path("M 0 520 Q 320 440 700 500 T 1280 470 V 720 H 0 Z"), "#a8d48a", "#7fb86a")
    for x, size in ((60, 1.5), (1230, 1.7), (760, .9)):
        tree(s, x, 530, size, "#5f9a68", int(x))
    s.wash(path("M 0 610 Q 420 540 800 600 T 1280 580 V 720 H 0 Z"), "#8fc873", "#5f9f58")
    dice = random.Random(7)
    for _ in range(46):
        flower_shape(s, dice.uniform(0, 1280), dice.uniform(620, 710), dice.uniform(4, 7), dice.choice((PINK, WHITE, GOLD)))
    for x, y, size, number in ((130, 330, .9, 1), (520, 330, .6, 2), (1080, 330, 1, 3), (820, 170, .5, 1)):
        s.stroke(path("M", x + 40 * size, y + 80 * size, "Q", x - 20, y + 190, x + 30, 640), INK, 1.4, .35)
        with s.at(x, y, size):
            kite_(number)(s)
    s.save(FOLDER + "meadow", "windows")


def draw():
    for number in (1, 2, 3):
        for name, paint in (("letter", letter), ("packet", packet), ("kite", kite_)):
            icon(f"{FOLDER}{name}_{number}", paint(number), 200, "windows")
            icon(f"icon/item/{name}_{number}", paint(number))
    places()
    street()
    meadow()
    sparks(EFFECTS + "effect_redpacket1", 14, 165)  # around what is still closed
    sparks(EFFECTS + "effect_redpacket2", 9, 96)    # behind the crystals


if __name__ == "__main__":
    draw()
