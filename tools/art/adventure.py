"""Adventures: a card for each kind, the pedlar's cart, and the lights in which they come and go."""
import math

import scenes
from effects import halo, keys, twinkle
from hero_detail import picture, words
from illusion import crystal
from sheet import *

WIDE, HIGH = 394, 454


def swords(pen):
    for turn in (-38, 38):
        with pen.at(197, 230, 1, turn):
            pen.part(soft([(-15, 66), (-15, -104), (0, -134), (15, -104), (15, 66)], 2), STEEL, 5, 2)
            pen.part(box(-8, 72, 16, 44, 4), WOOD)
            pen.part(box(-40, 60, 80, 16, 7), GOLD)
            pen.part(circle(0, 120, 12), GOLD)


def gate(pen):
    scenes.wall(pen, 197, 360, 190, 130)
    for x in (92, 302):
        scenes.tower(pen, x, 364, 74, 170, 76)
    scenes.door(pen, 197, 360, 84, 104)


def hearts(pen):
    for x, y, size in ((70, 130, 30), (326, 170, 38), (60, 280, 22), (336, 300, 24)):
        pen.part(heart(x, y, size), CORAL, 4, 2)


def mirror(pen):
    crystal(pen, 120, 360, 140, SKY, -18)
    crystal(pen, 276, 360, 160, SKY, 16)
    crystal(pen, 197, 366, 260, LAVENDER)


def lanterns(pen):
    for x, y, size in ((66, 150, 1.1), (330, 120, .8), (322, 270, 1.2)):
        scenes.sky_lantern(pen, x, y, size)


def cart(pen):
    """440 wide and 420 high."""
    pen.flat(ellipse(220, 404, 200, 14), INK, .2)
    for x in (62, 362):
        pen.part(box(x, 90, 16, 190, 4), WOOD)
    for i, color in enumerate((MINT, LAVENDER, GOLD, SKY)):
        x = 120 + 66 * i
        pen.part(box(x - 8, 188 + i % 2 * 14, 16, 34, 4), CREAM)
        pen.part(circle(x, 236 + i % 2 * 6, 28 - i % 2 * 5), color, 5, 2)
    pen.part(box(36, 256, 368, 96, 12), WOOD, 6, 2)
    for y in (288, 320):
        pen.stroke(path("M 46", y, "H 394"), darker(WOOD), 2, .6)
    for x in (116, 324):
        pen.part(circle(x, 354, 52), darker(WOOD, .2), 4, 2)
        pen.part(star(x, 354, 42, 9, 8, 1), PARCHMENT)
        pen.part(circle(x, 354, 11), GOLD)
    for i in range(7):
        top, low = 66 + 44 * i, 17 + 58 * i
        pen.part(path("M", top, 26, "h 44 L", low + 58, 104, "a 29 24 0 0 1 -58 0 Z"), CREAM if i % 2 else CORAL, 4, 1.6)
    scenes.lights(pen, (74, 142), (366, 142), 22, 5)


def small_cart(pen):
    with pen.at(47, 92, .68):
        cart(pen)


KINDS = {"battle": ("CHALLENGER", "#7a3550", "#f0a06a", swords), "defense": ("HOLD THE GATE", "#3b3272", "#f0a59c", gate),
         "favor": ("A SMALL WISH", "#c9708f", "#ffe1c9", hearts), "illusion": ("ILLUSION", "#2d2760", "#b984c4", mirror),
         "summon": ("WANDERER", "#2f4a86", "#8fc7d8", lanterns), "shop": ("PEDLAR", "#4f93c4", "#e9f2c4", small_cart)}


def card(top, bottom, motif):
    def paint(pen):
        pen.part(box(4, 4, WIDE - 8, HIGH - 8, 26), GOLD, 4, 2)
        inside = box(16, 16, WIDE - 32, HIGH - 32, 16)
        pen.wash(inside, top, bottom)
        pen.glow(197, 240, 176, CREAM, .5)
        pen.flat(path("M 16 366 Q 197 330 378 366 V 422 q 0 16 -16 16 H 32 q -16 0 -16 -16 Z"), mix(top, bottom, .3))
        motif(pen)
        pen.stroke(inside, INK, 2.4)
    return paint


def title(text):
    def paint(pen):
        pen.part(soft([(6, 8), (354, 8), (338, 34), (354, 60), (6, 60), (22, 34)], 4), DUSK, 4, 2)
        words(pen, text, 180, 47, 26, "#ffe08a")
    return paint


def free_place(pen):
    pen.flat(circle(48, 48, 44), INK, .45)
    pen.stroke(circle(48, 48, 44), LAVENDER, 3, .5)
    pen.flat(circle(48, 38, 14), LAVENDER, .3)
    pen.flat(path("M 22 76 a 26 20 0 0 1 52 0 q -26 16 -52 0 Z"), LAVENDER, .3)


def sign(pen):
    pen.part(box(42, 12, 12, 78, 3), darker(WOOD, .15))
    pen.part(soft([(18, 18), (70, 18), (86, 31), (70, 44), (18, 44)], 3), GOLD)
    pen.part(soft([(78, 50), (26, 50), (10, 62), (26, 74), (78, 74)], 3), CORAL)
    pen.flat(sparkle(46, 31, 9), WHITE)


def sparks(name, length, ways, glow=0, size=1.4):
    """Each way is (start, (x, y), (x, y)); a spark takes half of the length for it."""
    file = "skeletons/adventure/" + name
    write_sheet(file, {"halo": halo, "twinkle": twinkle}, 1.5, 0)
    bones, slots, moving, shown = [], [], {}, {}
    def add(bone, drawing):
        bones.append({"name": bone})
        slots.append({"name": bone, "bone": bone, "picture": drawing, "blend": "add", "alpha": 0})
    if glow:
        add("halo", "halo")
        moving["halo"] = {"scale": keys((0, glow / 2), (length, glow))}
        shown["halo"] = {"alpha": keys((0, 0), (.15, 1), (length * .6, .8), (length, 0))}
    for i, (share, begin, end) in enumerate(ways):
        bone, start = f"spark{i}", round(.01 + share * length * .48, 2)
        add(bone, "twinkle")
        stop = round(start + length / 2, 2)
        moving[bone] = {"move": keys((0, *begin), (start, *begin), (stop, *end, "out")), "scale": keys((0, size), (stop, size / 2))}
        shown[bone] = {"alpha": keys((0, 0), (start, 0), (start + .15, 1), (stop, 0))}
    write_figure(file, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": length, "bones": moving, "slots": shown}}})


def ring(count, inner, outer, middle=(0, 0)):
    def at(angle, reach):
        return round(middle[0] + reach[0] * math.cos(angle)), round(middle[1] + reach[1] * math.sin(angle))
    return [(i / count, at(i * 2.4, inner), at(i * 2.4, outer)) for i in range(count)]


def draw():
    for name, (text, *looks) in KINDS.items():
        picture("adventure/card_" + name, WIDE, HIGH, card(*looks))
        picture("adventure/title_" + name, 360, 68, title(text))
    picture("adventure/cart", 440, 420, cart)
    picture("adventure/free_place", 96, 96, free_place)
    picture("icon/function/adventure", 96, 96, sign, "images")
    sparks("adventure_window_light", 3, [(i * .37 % 1, (x, y), (x, y + 60)) for i, (x, y) in enumerate(
        (x, y) for x in (-190, 190) for y in range(-210, 150, 70))], size=.9)
    sparks("adventure_title_bg_light", 2, ring(20, (190, 220), (330, 320)))
    sparks("zhuzhan02", 1.2, ring(14, (150, 170), (0, 0)), 3)
    sparks("adventure_complete_light", 2.2, ring(16, (60, 10), (380, 130)), 6)
    sparks("adventure-firework", 2.4, [way for middle in ((-300, 170), (40, 230), (320, 150))
                                       for way in ring(12, (0, 0), (110, 110), middle)])
