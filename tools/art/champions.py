"""The champions league: the badges and rows of its groups, the cards of a defence, ranks, the box and the lights."""
import random

import fonts
from effects import drifting, halo, keys, mote, twinkle
from icons import *
from sheet import *

FOLDER = "windows/champions_league"
METALS = (BRONZE, SILVER, GOLD)
CLOTHS = ("#a4567e", "#5583c4", "#c4604e")
FLAT = dict(outlined=False)


def cube(s):
    s.part(soft([(48, 48), (86, 28), (86, 70), (48, 92)], 4), darker(VIOLET, .25), 3, 1.4)
    s.part(soft([(10, 28), (48, 48), (48, 92), (10, 70)], 4), VIOLET, 3, 1.8)
    s.part(soft([(48, 6), (86, 28), (48, 48), (10, 28)], 4), lighter(AQUA, .3), 2, 2)
    s.flat(sparkle(29, 59, 13), "#fffbe0")
    s.flat(ellipse(48, 27, 12, 7), GOLD)


def group_badge(s, group):
    shield(s, CLOTHS[group], False, 0, 4, .96)
    crown(s, METALS[group], 0, -4, .42)
    for i in range(group + 1):
        s.part(star(48 + (i - group / 2) * 13, 69, 7, round=1), METALS[group], 1, 1, 1.8, False)


def rows():
    for number, cloth in enumerate(CLOTHS, 1):
        row = Sketch(96, 96)
        row.part(box(2, 2, 92, 92, 16), cloth, 4, 2, soft_fill=False, **FLAT)
        row.stroke(box(8, 8, 80, 79, 11), lighter(cloth, .35), 1.5)
        row.save(f"row{number}", FOLDER)
    own = Sketch(96, 96)
    own.flat(box(3, 3, 90, 90, 15), "#ffe08a", .35)
    own.stroke(box(4, 4, 88, 88, 14), "#ffe08a", 6)
    own.save("row_own", FOLDER)


def cards():
    for number, (corner, color) in enumerate(zip((10, 24, 40), (GOLD, lighter(LAVENDER, .2), MINT)), 1):
        shape = soft([(4, 4, corner), (116, 4, corner), (116, 180, 10), (4, 180, 10)])
        stencil, frame, plate = Sketch(112, 176, origin=(4, 4)), Sketch(120, 184), Sketch(112, 32)
        stencil.flat(shape, WHITE)
        stencil.save(f"bg_stencil{number}", FOLDER)
        frame.stroke(shape, INK, 7.5)
        frame.stroke(shape, color, 4)
        frame.save(f"bg_frame{number}", FOLDER)
        plate.flat(box(0, 0, 112, 32), mix(color, INK, .65), .9)
        plate.save(f"bg_name{number}", FOLDER)
    ground = Sketch(116, 180)
    ground.wash(box(0, 0, 116, 180), "#6e61ab", DUSK)
    ground.glow(58, 76, 60, "#d9c6f7", .5)
    ground.save("bg_pet", FOLDER)
    plus = Sketch(52, 52)
    arms = [(20, 5), (32, 5), (32, 20), (47, 20), (47, 32), (32, 32), (32, 47), (20, 47), (20, 32), (5, 32), (5, 20), (20, 20)]
    plus.part(soft(arms, 3), CREAM, 2.4, 1.4)
    plus.save("icon_add", FOLDER)


def digits():
    for style, height, colors, under in (("r", 76, ("#fffbe0", "#ffdc6a", "#f2952e"), "#97501c"),
                                         ("w", 32, (WHITE, CREAM, PARCHMENT), "#8a6d4f")):
        for digit in "0123456789":
            fonts.sign_picture(digit, height, colors, under).save(f"{style}_{digit}", FOLDER)


def first_win_box():
    body, lid = Sketch(92, 68, 2.6, 2.4), Sketch(104, 76, 2.6, 2.4)
    body.part(box(8, 8, 76, 54, 6), CORAL, 6, 2.4)
    body.part(box(37, 8, 18, 54), GOLD, 2, 1, 2.4, False)
    body.flat(box(11, 10, 70, 7, 3), INK, .55)
    body.save("icon_box", FOLDER)
    lid.part(box(8, 32, 88, 22, 6), lighter(CORAL, .15), 4, 2.4)
    lid.part(box(42, 32, 20, 22), GOLD, 2, 1, 2.4, False)
    for side in (-1, 1):
        lid.part(flow([(52, 31), (52 + side * 24, 29), (52 + side * 30, 14), (52 + side * 14, 10)]), GOLD, 3, 2)
    lid.part(circle(52, 28, 7), lighter(GOLD, .2), 2, 1.4)
    lid.save("icon_cover", FOLDER)


def effect(name, length, lights):
    """lights: (picture, where it stands, how it moves, the keys of its alpha)."""
    path_ = f"{FOLDER}/texiao/{name}"
    parts = {"halo": halo, "twinkle": twinkle, "mote": mote, "ember": lambda pen: pen.glow(0, 0, 80, "#ff7a3c", .9)}
    write_sheet(path_, {light[0]: parts[light[0]] for light in lights}, 1.5, 0, width=256)
    names = [f"light{i}" for i in range(len(lights))]
    write_figure(path_, {
        "bones": [{"name": bone, "at": list(light[1])} for bone, light in zip(names, lights)],
        "slots": [{"name": bone, "bone": bone, "picture": light[0], "blend": "add", "alpha": 0} for bone, light in zip(names, lights)],
        "animations": {"texiao": {"length": length,
                                  "bones": {bone: light[2] for bone, light in zip(names, lights)},
                                  "slots": {bone: {"alpha": light[3]} for bone, light in zip(names, lights)}}}})


def burst(name, length, reach):
    lights = [("halo", (0, 0), {"scale": keys((0, .3), (length, reach[0] / 60, reach[1] / 60, "out"))},
               keys((0, 0), (length * .3, .9), (length, 0)))]
    for i in range(10):
        way = keys((0, 0, 0), (length, reach[0] * math.cos(i * 2.4), reach[1] * math.sin(i * 2.4), "out"))
        lights.append(("twinkle", (0, 0), {"move": way}, keys((0, 0), (.1, 1), (length * .7, 1), (length, 0))))
    effect(name, length, lights)


def rising(name, length, picture, count, spread, rise, glow=None):
    dice = random.Random(name)
    lights = [(glow, (0, 0), {"scale": keys((0, 1.0), (length / 2, 1.2), (length, 1.0))},
               keys((0, .45), (length / 2, .75), (length, .45)))] if glow else []
    for _ in range(count):
        move, alpha = drifting(dice, length, rise, dice.uniform(-14, 14))
        place_ = round(dice.uniform(-1, 1) * spread[0]), round(dice.uniform(-1, 1) * spread[1] - rise / 2)
        lights.append((picture, place_, {"move": move}, alpha))
    effect(name, length, lights)


def draw():
    icon("icon_cube", cube, 64, FOLDER)
    for group in range(3):
        icon(f"group{group + 1}", group_badge, 96, FOLDER, group=group)
    rows()
    cards()
    digits()
    first_win_box()
    burst("paimingtisheng", .8, (130, 110))
    burst("lihedakai", .5, (90, 90))
    burst("paihangbangyeqian", .6, (260, 70))
    rising("lihe", 2.0, "twinkle", 5, (48, 24), 60)
    rising("kuangre", 1.6, "mote", 10, (60, 10), 100, "ember")
    rising("huoxing", 5.0, "mote", 36, (630, 220), 260)


if __name__ == "__main__":
    draw()
