"""The dream world: its doors, its floors and what stands on them. A cell is 150 wide and high."""
from belongings import sprouting_seed
from campaign import MEADOW, MOSS, SLATE, caps, dome, heaven, isle, pile, shelf, shelves, toadstool
from icons import album, icon, open_book, plain_star, trophy
from scenes import *

FOLDER = "windows/dream_world"
NIGHT = ("#241f55", "#4a3f8f", "#9a6fb8", "#f0a8b8")
GROUNDS = ("#a9d49a", "#e0c79c", "#a9a4dc")
SKIES = (("#5f7fd0", "#f6c9d0"), ("#3f7688", "#e6d9a8"), ("#2a2560", "#b07ab8"))


def tile(name, paint, height=190):
    s = Sketch(150, height, 2.4, 0)
    paint(s)
    s.save(name, FOLDER + "/explore")


def ground(s, color, seed):
    dice = random.Random(seed)
    s.flat(box(0, 0, 150, 175), darker(color, .4))
    s.flat(box(0, 0, 150, 150), darker(color, .12))
    s.flat(box(3, 3, 144, 144, 14), mix(color, CREAM, .06 * (seed % 3)))
    for _ in range(4):
        s.flat(sparkle(dice.uniform(20, 130), dice.uniform(20, 130), dice.uniform(3, 7)), CREAM, .55)


def barrier(s, floor, seed):
    s.flat(ellipse(75, 172, 70, 15), INK, .2)
    if floor == 0:
        s.part(box(6, 70, 138, 110, 34), "#5f9a78", 9, 3)
        toadstool(s, 60 + 15 * seed, 112, 1.1 + .1 * seed, (CORAL, LAVENDER, GOLD)[seed])
    elif floor == 1:
        with s.at(75, 182, 2.2):
            shelf(s, 0, 0, 2, seed) if seed else pile(s, 0, 0, 4, 3)
    else:
        s.part(box(8, 60, 134, 122, 16), "#5d549c", 9, 3)
        s.part(star(75, 116, 22 + 6 * seed, turn=seed * 14), (GOLD, SKY, LAVENDER)[seed], 3, 1.5)


def coffer(s, color, size, is_open):
    with s.at(75, 160, size):
        if is_open:
            s.part(box(-40, -92, 80, 44, 14), darker(color), 4, 2)
            s.glow(0, -52, 56, GOLD, .9)
        else:
            s.part(box(-42, -76, 84, 44, 18), lighter(color, .15), 4, 2.4)
        s.part(box(-40, -48, 80, 46, 7), color, 6, 2)
        s.part(box(-43, -52, 86, 9, 3), GOLD, 2, 1.4)
        s.part(star(0, -38, 13), lighter(GOLD, .25), 2, 1.4)


def shut_door(s):
    s.part(path("M 14 180 V 80 A 61 61 0 0 1 136 80 V 180 Z"), STEEL, 6, 2)
    s.part(path("M 32 180 V 82 A 43 43 0 0 1 118 82 V 180 Z"), WOOD, 6, 2)
    s.stroke(path("M 75 40 V 178"))
    s.part(circle(88, 122, 6), GOLD, 1, 1)


def goal(s):
    s.glow(75, 100, 74, GOLD, .8)
    s.part(box(40, 146, 70, 24, 8), STEEL, 4, 2)
    sky_lantern(s, 75, 96, 1.7)


def fog():
    s = Sketch(210, 210, 0, 0)
    """Puffs on each corner and side, which neighbours share: so their edge is soft, and no seam is seen."""
    steps = [30 + i * 30 for i in range(6)]
    rim = [(x, y) for x in steps for y in steps if {x, y} & {30, 180}]
    for reach, opacity in ((24, .3), (19, .4), (14, 1)):
        s.flat(union(box(30, 30, 150, 150), *(circle(x, y, reach) for x, y in rim)), "#8f86d0", opacity)
    for x, y, size, light in ((62, 66, 1.1, .5), (132, 92, 1.6, .8), (76, 138, 1.5, .6)):
        s.wash(union(ellipse(x, y, 24 * size, 17 * size), ellipse(x - 17 * size, y + 7, 15 * size, 11 * size),
                     ellipse(x + 18 * size, y + 8, 16 * size, 10 * size)), "#c3b8f0", "#8f86d0", light, 0)
    s.save("fog", FOLDER + "/explore")


def card(name, corners, sky, paint):
    """A slanted picture. Its corners are given as on the stage, where y rises."""
    left, top = min(x for x, _ in corners), max(y for _, y in corners)
    points = [(x - left, top - y) for x, y in corners]
    width, height = max(x for x, _ in points), max(y for _, y in points)
    s = Sketch(width + 8, height + 8, 2.1, 0, origin=(-4, -4))
    frame = soft(points, 18)
    s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">')
    s.wash(box(0, 0, width, height), *sky)
    dice = random.Random(5)
    for _ in range(26):
        s.flat(sparkle(dice.uniform(0, width), dice.uniform(0, height * .7), dice.uniform(3, 8)), CREAM, .7)
    cloud(s, width * .3, height + 10, width * .8, CREAM, .5, 4)
    cloud(s, width * .8, height + 20, width * .7, CREAM, .5, 9)
    paint(s)
    s.add("</g>")
    s.stroke(frame, INK, 8)
    s.stroke(frame, GOLD, 4)
    s.save(name, FOLDER)


def placed(paint, x, y, size, *arguments):
    def draw_there(s):
        with s.at(x, y, size):
            paint(s, *arguments)
    return draw_there


def sleeping_moon(s):
    s.part(path("M 62 10 A 40 40 0 1 0 88 62 A 33 33 0 0 1 62 10 Z"), GOLD, 5, 2.4)
    s.part(star(76, 32, 13), LAVENDER, 2, 1.4)


def draw():
    s = Sketch(1280, 720, origin=(160, 90))
    heaven(s, NIGHT, "#c9a8e0", True)
    s.save("sky", FOLDER)
    icon("icon/function/dream_world", sleeping_moon)
    for floor, (house, grass) in enumerate(((caps, MEADOW), (shelves, MOSS), (dome, SLATE))):
        card(f"start_{floor + 1}", ((63, 52), (63, 632), (697, 632), (788, 52)), SKIES[floor],
             placed(isle, 335, 290, 2.3, house, grass))
        for seed in range(3):
            tile(f"ground_{floor + 1}_{seed + 1}", lambda s: ground(s, GROUNDS[floor], seed), 175)
            tile(f"wall_{floor + 1}_{seed + 1}", lambda s: barrier(s, floor, seed))
    card("tasks", ((785, 303), (730, 628), (1222, 628), (1222, 303)), SKIES[2], placed(trophy, 170, 36, 2))
    card("rules", ((820, 63), (792, 268), (1222, 268), (1222, 63)), SKIES[1], placed(open_book, 70, 30, 1.5))
    card("story", ((154, 100), (154, 678), (650, 678), (590, 100)), SKIES[0], lambda s: None)
    card("challenge", ((625, 100), (690, 678), (1118, 678), (1118, 100)), ("#3a1f4a", "#d9707a"), lambda s: None)
    for name, color, size in (("box", WOOD, 1), ("big_box", LAVENDER, 1.3)):
        tile(name, lambda s: coffer(s, color, size, False))
        tile(name + "_open", lambda s: coffer(s, color, size, True))
    tile("door", shut_door)
    tile("lamp", placed(toadstool, 75, 165, 2, 0, 0, 1, SKY, True))
    tile("goal", goal)
    tile("box_shadow", lambda s: s.flat(ellipse(75, 20, 56, 15), INK, .25), 40)
    fog()
    for item, paint in ((50093021, sprouting_seed), (50093022, album), (50093023, plain_star)):
        icon(f"explore/{item}", paint, 140, FOLDER)


if __name__ == "__main__":
    draw()
