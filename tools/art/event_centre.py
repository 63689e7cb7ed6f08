"""The seven buildings of the workshops, each on an isle, and the magic that they run on."""
from icons import icon
from scenes import *

BOOKS = (CORAL, GOLD, MINT, LAVENDER, "#5b63ad", "#f7a6b4")


def spines(scene, x, y, width, seed):
    """A row of books that stands on (x, y)."""
    for i in range(int(width // 8)):
        height = 15 + (i * 7 + seed * 3) % 6
        scene.part(box(x + i * 8, y - height, 7, height, 1), BOOKS[(i + seed) % 6], 1, .6, 1.1, False)


def cabinet(scene):
    fir(scene, -66, -2, .8)
    scene.part(soft([(-40, 0), (-40, -82), (0, -100), (40, -82), (40, 0)], 4), "#a9683f", 5, 2)
    for row in range(3):
        for column in range(2):
            x, y = -33 + column * 34, -76 + row * 24
            scene.part(box(x, y, 32, 21, 3), lighter(WOOD, .2), 2, 1, 1.5, False)
            scene.part(circle(x + 16, y + 11, 3), GOLD, 1, .6, 1.1, False)
    scene.part(star(0, -87, 7, 3.4, 5, 1.5), GOLD, 1, .6, 1.2, False)
    for i, color in enumerate(BOOKS[:4]):
        scene.part(box(48 + i % 2 * 3, -6 - i * 8, 26, 8, 2), color, 1.5, 1, 1.4)


def desk(scene):
    for x in (-54, 54):
        scene.rope(path("M", x, 0, "V -72"), WOOD, 5, 1.6)
    scene.part(soft([(-68, -66), (-52, -94), (52, -94), (68, -66)], 4), "#4f8f97", 5, 2)
    lights(scene, (-54, -64), (54, -64), 8, 4, .8)
    for x in (-38, 30):
        scene.part(box(x, -24, 8, 26, 2), darker(WOOD, .15), 1.5, 1)
    scene.part(box(-46, -31, 92, 10, 3), lighter(WOOD, .2), 2, 1.2)
    scene.part(path("M -30 -52 V -44 L -37 -32 H -15 L -22 -44 V -52 Z"), MINT, 2, 1, 1.5)
    scene.part(star(10, -42, 11, 8, 8, 1), GOLD, 2, 1, 1.5)
    scene.part(circle(10, -42, 3.5), WOOD, 0, 0, 1.2, False)
    scene.part(box(26, -41, 14, 10, 2), CORAL, 1.5, 1, 1.4)


def recycling(scene):
    tree(scene, 62, -4, .85, "#74a86f", 5)
    for x, y, size in ((-14, -70, 9), (4, -82, 7), (-6, -97, 5), (16, -66, 6)):
        scene.part(circle(x, y, size), "#c8f0b0", 1.5, 1, 1.3)
    scene.part(path("M -36 -52 C -56 -20 -36 -4 -2 -4 C 32 -4 52 -20 32 -52 Z"), "#5a5490", 6, 2)
    scene.part(ellipse(-2, -53, 38, 9), STEEL, 2, 1)
    scene.flat(ellipse(-2, -53, 31, 5.5), "#8ad06a")
    scene.glow(-2, -58, 40, "#b7f29a", .45)
    for x in (-18, -2, 14):
        scene.part(drop(x, -2, 8), "#ff9a4a", 1.5, 1, 1.3)
    scene.part(box(-78, -20, 24, 22, 2), lighter(WOOD, .15), 2, 1, 1.6)


def bookshelf(scene):
    lamp_post(scene, 62, 4, .45)
    flower_pot(scene, -62, 5, .45, (CORAL, "#fff0e0", GOLD), 7)
    scene.part(box(-42, -82, 84, 84, 4), WOOD, 4, 2)
    for row in range(3):
        scene.part(box(-36, -76 + row * 25, 72, 22, 1), "#5a3d4f", 0, 0, 1.3, False)
        spines(scene, -35, -54 + row * 25, 72 - row % 2 * 16, row)
    scene.part(soft([(-54, -78), (0, -108), (54, -78)], 4), ROOF, 4, 2)


def administration(scene):
    tower(scene, 40, -4, 36, 66, 40, "#8f6fc9", ((.5,),), 3)
    gable(scene, -14, -2, 86, 44, 32, "#8f6fc9", 5)
    door(scene, -14, -2, 20, 32)
    for x in (-41, 12):
        window(scene, x, -16, 11, 19)
    scene.part(circle(-14, -60, 12), GOLD, 2, 1.2, 1.8)
    scene.flat(star(-14, -60, 7, 3.4, 5, 1.5), "#fff6d0")


def notice_board(scene):
    tree(scene, -66, -4, .8, "#5f9a78", 2)
    for x in (-36, 44):
        scene.rope(path("M", x, 2, "V -80"), WOOD, 6, 1.6)
    scene.part(box(-44, -80, 96, 58, 4), "#c98a58", 3, 1.6)
    for x, y, turn, color in ((-24, -56, -6, CREAM), (4, -50, 4, "#ffe9a8"), (32, -56, -3, "#fde0e4")):
        with scene.at(x, y, turn=turn):
            scene.part(box(-11, -15, 22, 30, 1.5), color, 1, .6, 1.3, False)
            scene.stroke("M -6 -3 H 6 M -6 3 H 6 M -6 9 H 2", width=1.2, opacity=.6)
            scene.flat(circle(0, -11, 2.4), CORAL)
    scene.part(soft([(-56, -76), (-42, -96), (50, -96), (64, -76)], 4), CORAL, 4, 2)


def pet_room(scene):
    tree(scene, 62, -4, .9, "#74a86f", 3)
    scene.part(soft([(-44, 0), (-44, -50), (-6, -82), (32, -50), (32, 0)], 3), WALL, 5, 2)
    scene.rope(path("M -54 -44 L -6 -86 L 42 -44"), "#f29a5a", 12, 2)
    scene.part(path("M -24 0 V -22 A 18 18 0 0 1 12 -22 V 0 Z"), "#5a3d4f", 0, 0, 1.8, False)
    for x in (-12, 0):
        scene.flat(circle(x, -18, 2.6), LIT)
    scene.flat(ellipse(-6, -52, 6, 4.6), WOOD)
    for x, y in ((-13, -58), (-6, -62), (1, -58)):
        scene.flat(circle(x, y, 2.6), WOOD)
    scene.part(soft([(-76, -8), (-52, -8), (-55, 3), (-73, 3)], 2), "#5b63ad", 2, 1, 1.5)


def spark(s):
    s.part(circle(48, 48, 42), "#6fb8f0", 6, 3)
    s.part(soft([(56, 14), (26, 54), (45, 54), (39, 82), (70, 41), (51, 41)], 2), "#fff3b0", 2, 1, 2.2, False)


def insight(s):
    s.part(soft([(48, 4), (88, 48), (48, 92), (8, 48)], 8), "#f08ac0", 6, 3)
    s.flat(sparkle(48, 48, 26), "#fffbe8")


def risk_dial():
    """From a calm green on the left to red on the right; the needle turns about (100, 100)."""
    s = Sketch(200, 118, 2.4, 2)
    s.part(path("M 6 100 A 94 94 0 0 1 194 100 Q 194 112 182 112 H 18 Q 6 112 6 100 Z"), "#fff6e3", 4, 2)
    turn = lambda share, r: (100 - r * math.cos(math.pi * share), 100 - r * math.sin(math.pi * share))
    colors = ("#6fbf73", "#a9c95c", "#f2cf57", "#f0a24c", "#e8694f")
    for i, color in enumerate(colors):
        a, b = i / 5 + .008, (i + 1) / 5 - .008
        s.part(path("M", *turn(a, 84), "A 84 84 0 0 1", *turn(b, 84), "L", *turn(b, 52), "A 52 52 0 0 0", *turn(a, 52), "Z"), color, 3, 1.4, 2, False)
    s.save("event_centre/risk_dial", "windows")
    needle = Sketch(28, 100, 2.4, 1.6)
    needle.part(soft([(14, 4), (20, 84), (8, 84)], 3), DUSK, 2, 1.2)
    needle.part(circle(14, 84, 11), GOLD, 3, 1.6)
    needle.save("event_centre/risk_needle", "windows")
    badge = Sketch(40, 40, 2.4, 1.4)
    badge.part(circle(20, 20, 16), LAVENDER, 3, 1.6)
    badge.save("event_centre/step", "windows")


def draw():
    risk_dial()
    for number, house in enumerate((cabinet, desk, recycling, bookshelf, administration, notice_board, pet_room), 1):
        scene = Sketch(200, 200, 2.1, 0)
        scene.ink = "#3a2c63"
        with scene.at(100, 124):
            island(scene, 0, 0, 184, 66, number * 7, lawn=.12)
            house(scene)
        scene.save(f"event_centre/isle_{number}", "windows", zoom=1.45)
        scene = Sketch(108, 108, 2.1, 0)
        with scene.at(54, 94, .74):
            house(scene)
        scene.save(f"event_centre/icon_{number}", "windows")
    for name, paint in (("magic_energy", spark), ("magic_energy_small", spark), ("magic_exp", insight)):
        icon("icon/eco/" + name, paint, 56)
    scene = Sketch(300, 14, outline=0)
    scene.wash(box(0, 0, 300, 14, 6), "#b6ec8c", "#5fae5a")
    scene.save("event_centre/bar", "windows")
    scene = Sketch(136, 136, outline=0)
    scene.stroke(box(6, 6, 124, 124, 16), GOLD, 7)
    scene.save("event_centre/bg_select", "windows")


if __name__ == "__main__":
    draw()
