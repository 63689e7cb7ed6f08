"""The blossom weeks: what is cooked and folded there, and where the signpost points."""
import random

from things import *

SAKURA = "sakura/"


def outing():
    dial = Sketch(190, 190, 2.6, 2.6)
    dial.part(circle(95, 95, 86), "#c9dba6", 8, 2.8)
    dial.part(circle(95, 95, 70), lighter(WOOD, .35), 4, 2, 2.8, False)
    for turn in range(0, 360, 45):
        with dial.at(95, 95, 1, turn):
            dial.part(circle(0, -78, 4), GOLD, 1, 1, 2)
    dial.save(SAKURA + "dial", "windows")
    arm = Sketch(70, 220, 2.6, 2.6)
    with arm.at(35, 110, 1, -90):
        arm.part(soft([(-78, -17), (44, -17), (44, -30, 3), (100, 0), (44, 30, 3), (44, 17), (-78, 17), (-66, 0)], 4), "#79a8f0", 7, 2.8)
        arm.stroke("M -48 0 H 62", "#eaf3ff", 6)
        arm.part(circle(0, 0, 13), GOLD, 4, 2, 2.8, False)
    arm.save(SAKURA + "arm", "windows")


def wish_sky(name, top, bottom, hills, blossom, drift):
    """A dusk below a branch, on which wishes float away."""
    s = Sketch(340, 520, 2.6, 0)
    s.add('<clipPath id="pane"><path d="' + box(2, 2, 336, 516, 18) + '"/></clipPath><g clip-path="url(#pane)">')
    s.wash(box(0, 0, 340, 520), top, bottom)
    s.glow(170, 300, 190, "#fff0dc", .8)
    dice = random.Random(4)
    for _ in range(34):
        s.flat(circle(dice.uniform(8, 332), dice.uniform(8, 250), dice.choice((1.2, 1.8, 2.6))), "#fff3d6", dice.uniform(.5, 1))
    s.part(flow([(-30, 420), (90, 396), (230, 412), (380, 390), (380, 560), (-30, 560)], tension=.6), hills, 8, 2.4)
    s.rope("M -10 70 C 80 66 150 40 250 6 M 110 56 Q 130 84 170 92", "#6a4658", 11)
    for x, y, size in ((30, 62, 15), (78, 74, 17), (120, 44, 16), (168, 94, 16), (206, 28, 15), (140, 70, 12), (246, 10, 16), (50, 90, 11)):
        blossom(s, x, y, size)
    for x, y, turn in ((60, 210, 20), (286, 170, -30), (250, 330, 60), (40, 350, -10), (300, 70, 40)):
        with s.at(x, y, .16, turn):
            drift(s)
    s.add("</g>")
    s.stroke(box(2, 2, 336, 516, 18), INK, 3)
    s.save(SAKURA + name, "windows")


def wish_skies():
    wish_sky("wish_sky_1371", "#5a4aa0", "#f3a9c4", "#6f5a9c", lambda s, x, y, size: flower_shape(s, x, y, size, "#ffd3e2"),
             lambda s: s.flat(path("M 0 44 C -38 16 -30 -34 -8 -42 L 0 -30 L 8 -42 C 30 -34 38 16 0 44 Z"), "#ffd9e6", .9))

    def snow(s, x, y, size):
        s.part(ellipse(x, y - size * .3, size * 1.2, size * .7), "#f4f8ff", 3, 1.6)

    def flake(s):
        s.flat(star(0, 0, 44, 12, 6, 2), "#eaf4ff", .95)
    wish_sky("wish_sky_1372", "#2f3f86", "#a9c8f0", "#e6effb", snow, flake)


# -- The kitchens

def rice(s, c):
    s.part(path("M 8 44 H 88 C 88 72 72 90 48 90 C 24 90 8 72 8 44 Z"), c, 7, 2.8)
    s.part(path("M 14 44 C 18 22 36 16 48 16 C 62 16 80 22 82 44 Z"), "#fffdf4", 4, 2.2)
    for x, y in ((34, 32), (50, 26), (62, 36), (44, 38)):
        s.flat(ellipse(x, y, 4, 2), "#e0d8c8")


def red_beans(s, c):
    for x, y, turn in ((32, 34, 20), (62, 30, -30), (46, 56, 10), (24, 66, -20), (70, 64, 40)):
        with s.at(x, y, 1, turn):
            s.part(ellipse(0, 0, 18, 12), c, 4, 2.2)
            s.gleam(-5, -4, 5, 2.4, 0)


def tea(s, c):
    for turn in (-34, 8, 48):
        with s.at(48, 84, 1, turn):
            s.part(path("M 0 0 C -20 -26 -14 -58 0 -76 C 14 -58 20 -26 0 0 Z"), c, 5, 2.4)
            s.stroke("M 0 -8 V -60", lighter(c, .5), 3, .8)


def plum(s, c):
    s.stroke("M 48 22 Q 52 8 66 6", "#7a5a3a", 5)
    s.part(circle(46, 56, 34), c, 8, 2.8)
    s.stroke("M 48 24 Q 66 50 50 88", darker(c, .35), 3.4, .7)
    s.part(path("M 56 16 C 66 4 84 8 88 18 C 78 28 62 28 56 16 Z"), LEAF, 3, 1.8)


def honey(s, c):
    s.part(path("M 18 34 C 8 60 16 90 48 90 C 80 90 88 60 78 34 Z"), c, 8, 2.8)
    s.part(box(16, 20, 64, 18, 8), WOOD, 4, 2)
    s.part(path("M 34 38 V 58 Q 40 66 46 58 V 38 Z"), "#fff0b0", 2, 1.4)
    s.gleam(30, 66, 5, 12, 0)


def chestnut(s, c):
    s.part(path("M 48 10 C 56 22 90 34 86 62 C 84 84 12 84 10 62 C 6 34 40 22 48 10 Z"), c, 8, 2.8)
    s.part(path("M 12 66 Q 48 54 84 66 C 80 86 16 86 12 66 Z"), lighter(c, .5), 3, 1.8, 3, False)


def mushroom(s, c):
    s.part(path("M 36 48 H 62 L 66 86 Q 48 94 32 86 Z"), CREAM, 5, 2.4)
    s.part(path("M 6 54 C 6 20 32 10 48 10 C 66 10 92 20 90 54 Q 48 64 6 54 Z"), c, 7, 2.8)
    for x, y, r in ((32, 32, 7), (58, 26, 6), (72, 42, 5)):
        s.flat(circle(x, y, r), CREAM, .9)


def sweet_potato(s, c):
    with s.at(48, 50, 1, -24):
        s.part(path("M -44 0 C -30 -28 26 -30 44 -6 C 34 26 -24 30 -44 0 Z"), c, 7, 2.8)
        s.stroke("M -22 -8 h 10 M 4 6 h 10 M -6 -14 h 8", darker(c, .35), 3, .7)


def on_plate(food, *colors):
    """A dish: a plate with something on it."""
    def draw_(s):
        s.part(ellipse(48, 74, 46, 16), "#fdf6ea", 5, 2.4)
        s.flat(ellipse(48, 72, 34, 10), "#e9dcc8", .8)
        food(s, *colors)
    return draw_


def balls(s, *colors):
    for (x, y), color in zip(((28, 54), (66, 54), (47, 34)), colors * 3):
        s.part(circle(x, y, 19), color, 5, 2.4)
        s.gleam(x - 6, y - 7, 5, 3)


def slice_of_cake(s, c, top):
    s.part(path("M 14 40 L 84 30 V 58 L 14 70 Z"), c, 6, 2.6)
    s.part(path("M 14 40 L 62 18 L 84 30 Z"), top, 4, 2.2)
    s.stroke("M 16 54 L 84 44", "#fff6ec", 5)
    flower_shape(s, 56, 24, 9, "#ffd3e2")


def bowl_of(s, c, inside):
    s.part(path("M 10 42 H 86 C 84 68 70 78 48 78 C 26 78 12 68 10 42 Z"), c, 7, 2.8)
    s.part(ellipse(48, 42, 38, 12), inside, 3, 2)
    for x, y in ((34, 40), (54, 44), (64, 38)):
        s.part(circle(x, y, 5), lighter(inside, .5), 1.4, 1.2)


def skewer(s, *colors):
    s.rope("M 10 80 L 88 14", WOOD, 5)
    for (x, y), color in zip(((28, 64), (48, 48), (68, 31)), colors * 3):
        s.part(circle(x, y, 15), color, 4, 2.2)
        s.gleam(x - 5, y - 5, 4, 2.4)


def grove():
    """Where the day's fight waits."""
    s = Sketch(384, 404, 2.6, 0)
    s.add('<clipPath id="pane"><path d="' + box(2, 2, 380, 400, 18) + '"/></clipPath><g clip-path="url(#pane)">')
    s.wash(box(0, 0, 384, 404), "#bfe0f5", "#fde3ea")
    for x, y, size in ((60, 96, 80), (200, 60, 96), (330, 104, 84)):
        s.part(circle(x, y, size), "#f6a9c4", 8, 2.4)
        for i in range(7):
            s.flat(circle(x - size * .6 + i * size * .2, y + (i * 37 % 50) - 20, 4), "#ffe3ee")
    for x in (74, 312):
        s.part(box(x - 13, 150, 26, 150, 8), "#8a6070", 6, 2.4)
    s.part(flow([(-40, 290), (100, 274), (260, 286), (430, 270), (430, 460), (-40, 460)], tension=.6), "#a9d08a", 8, 2.4)
    s.flat(ellipse(192, 344, 140, 26), "#7fae6c", .5)
    s.add("</g>")
    s.stroke(box(2, 2, 380, 400, 18), INK, 3)
    s.save(SAKURA + "grove", "windows")


def kitchens():
    for name, food, color in (("petal", THINGS["petal"], "#f5a9c8"), ("rice", rice, "#8fb8d8"), ("red_beans", red_beans, "#a8404a"), ("tea", tea, "#7fb56a"),
                              ("plum", plum, "#8a4f9a"), ("honey", honey, "#f0a93c"), ("chestnut", chestnut, "#9a5a34"), ("mushroom", mushroom, "#c9734a"),
                              ("sweet_potato", sweet_potato, "#a85a7a"), ("pumpkin", THINGS["grinning pumpkin"], "#f39a3d"), ("apple", plum, "#d9454a")):
        icon(f"icon/item/cook_{name}", lambda s: food(s, color))
    pink, green, red, cream, gold = "#f9b8d0", "#a9cf8a", "#b5505a", "#fff6e3", "#f5c860"
    dishes = (("petal_rice", on_plate(balls, cream, pink)), ("bean_buns", on_plate(balls, red, cream)), ("green_tea_cake", on_plate(slice_of_cake, green, cream)),
              ("plum_tart", on_plate(slice_of_cake, "#a06fb0", pink)), ("honey_petals", on_plate(balls, gold, pink)), ("three_colours", lambda s: skewer(s, pink, cream, green)),
              ("spring_soup", lambda s: bowl_of(s, pink, green)), ("blossom_feast", lambda s: bowl_of(s, CORAL, pink)),
              ("chestnut_cream", lambda s: bowl_of(s, "#c98a5a", cream)), ("forest_pan", lambda s: bowl_of(s, "#8a6a4a", "#e0a860")), ("baked_apple", on_plate(balls, "#d9454a", gold)),
              ("pumpkin_pie", on_plate(slice_of_cake, "#f39a3d", gold)), ("harvest_skewer", lambda s: skewer(s, "#9a5a34", "#f39a3d", "#a85a7a")), ("autumn_bread", on_plate(slice_of_cake, WOOD, gold)),
              ("potato_soup", lambda s: bowl_of(s, "#a85a7a", gold)), ("harvest_feast", lambda s: bowl_of(s, "#b5693f", "#f39a3d")))
    for name, paint in dishes:
        icon(f"icon/item/dish_{name}", paint)


def furniture():
    for name, color in (("pot", "#f5a9c8"), ("copper_pot", "#e08a4a")):
        pot = Sketch(260, 230, 2.6, 2.6)
        with pot.at(10, -20, 2.5):
            pot.part(path("M 12 38 Q 48 54 84 38 C 90 70 78 90 48 90 C 18 90 6 70 12 38 Z"), color, 8, 2.8)
            pot.part(ellipse(48, 37, 37, 11), lighter(color, .5), 3, 2)
            pot.flat(ellipse(48, 37, 29, 7), "#fff0d8")
            for x in (3, 79):
                pot.part(box(x, 50, 14, 11, 5), WOOD, 2, 1.4)
            flower_shape(pot, 48, 68, 9, "#fff6ec")
        pot.save(SAKURA + name, "windows")
    table = Sketch(640, 180, 2.6, 2.6)
    table.part(box(10, 20, 620, 46, 16), lighter(WOOD, .2), 8, 2.8)
    for x in (60, 540):
        table.part(box(x, 60, 40, 110, 8), WOOD, 6, 2.6)
    table.save(SAKURA + "table", "windows")
    steam = Sketch(60, 110, 0, 0)
    steam.stroke("M 30 100 q -26 -24 0 -46 q 24 -22 0 -44", "#fff6f0", 13, .8)
    steam.save(SAKURA + "steam", "windows")
    feast = Sketch(760, 200, 2.6, 2.6)
    feast.part(path("M 40 60 H 720 L 752 120 H 8 Z"), "#d9576a", 8, 2.8)
    feast.part(box(6, 118, 748, 30, 10), darker("#d9576a", .2), 5, 2.4)
    for x, paint in ((110, lambda s: skewer(s, "#f9b8d0", "#fff6e3", "#a9cf8a")), (250, on_plate(balls, "#fff6e3", "#f9b8d0")), (400, lambda s: bowl_of(s, "#8fb8d8", "#a9cf8a")), (550, on_plate(slice_of_cake, "#a9cf8a", "#fff6e3"))):
        with feast.at(x, 2, 1):
            paint(feast)
    feast.save(SAKURA + "feast", "windows")
    icon(SAKURA + "thanks", lambda s: THINGS["heart"](s, "#f18617"), folder="windows")


def draw():
    wish_skies()
    kitchens()
    furniture()
    grove()
    outing()


if __name__ == "__main__":
    draw()
