"""The painting board of the anniversary: six pictures, each as cells for the player to fill, as a pale sheet and finished.

A picture is a list of shapes on a sheet of 48 x 30 cells. A cell has the colour of the last shape that covers its middle.
"""
from icons import *
from scenes import cloud
from things import THINGS
from ui import round_face, sign as button_sign

FOLDER = "anniversary4th/painting"
TABLES = CONTENT / "tables/events/anniversaries/fourth/painting"
WIDE, HIGH, CELL = 48, 30, 15
R, B, G, Y, W, K = range(1, 7)
# As the board tints its cells, and the richer ones of the finished picture.
TINTS = {R: "#ff7b77", B: "#87d9f4", G: "#50df9d", Y: "#ffe0cc", W: "#ffffff", K: "#362f2c"}
RICH = {R: "#ee6a62", B: "#6fb9e6", G: "#58b987", Y: "#ffd9ae", W: "#fffaf0", K: "#473a4f"}
PAPER = "#efe3c8"


# Shapes, as lists of points in cells

def E(x, y, rx, ry=None, turn=0):
    points, angle = [], math.radians(turn)
    for i in range(48):
        a, b = rx * math.cos(i * math.pi / 24), (ry or rx) * math.sin(i * math.pi / 24)
        points.append((x + a * math.cos(angle) - b * math.sin(angle), y + a * math.sin(angle) + b * math.cos(angle)))
    return points


def S(x, y, wide, high):
    return [(x, y), (x + wide, y), (x + wide, y + high), (x, y + high)]


def P(*points):
    return list(points)


def F(*points):
    """A smooth line through the points."""
    result, count = [], len(points)
    for i in range(count):
        a, b, c, d = (points[(i + k) % count] for k in (-1, 0, 1, 2))
        for step in range(8):
            t = step / 8
            result.append(tuple(.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t + (3 * q - p - 3 * r + s) * t ** 3)
                                for p, q, r, s in zip(a, b, c, d)))
    return result


def L(x0, y0, x1, y1, width=1.0):
    """A straight bar."""
    length = math.hypot(x1 - x0, y1 - y0)
    dx, dy = (y1 - y0) / length * width / 2, (x0 - x1) / length * width / 2
    return [(x0 + dx, y0 + dy), (x1 + dx, y1 + dy), (x1 - dx, y1 - dy), (x0 - dx, y0 - dy)]


def covers(shape, x, y):
    inside = False
    for (x0, y0), (x1, y1) in zip(shape, shape[1:] + shape[:1]):
        if (y0 > y) != (y1 > y) and x < x0 + (y - y0) * (x1 - x0) / (y1 - y0):
            inside = not inside
    return inside


# The pictures, from the easiest on

def hung(x, top, y, rx, ry, color, stripe):
    """A paper lantern on its cord."""
    return [(S(x - .5, top, 1, y - ry - top + .5), K), (E(x, y, rx, ry), color), (E(x, y, rx * .36, ry), stripe),
            (S(x - rx * .42, y - ry - .6, rx * .84, 1.6), K), (S(x - rx * .42, y + ry - 1, rx * .84, 1.6), K),
            (S(x - 1, y + ry + .6, 2, 3), stripe)]


LANTERNS = [*hung(24, 0, 13, 10.5, 9, R, Y), *hung(7.5, 0, 10, 5, 5.2, B, W), *hung(40.5, 0, 10, 5, 5.2, G, W)]

CUP = [(E(24, 25, 18, 3.8), B), (E(24, 24.4, 13, 2.2), W),
       (F((37, 11), (44, 10), (44.5, 17), (36, 20), (36, 17.6), (41, 15.6), (41, 12.8), (37, 13.6)), R),
       (P((10.5, 9), (38, 9), (35, 22), (30, 24.5), (18, 24.5), (13.5, 22)), R), (P((11.6, 13), (37.2, 13), (36.2, 18), (12.6, 18)), W),
       (F((24, 17.4), (19.4, 14.6), (21.6, 13), (24, 14.2), (26.4, 13), (28.6, 14.6)), R), (E(24.2, 9.2, 13.8, 3), K),
       (E(18.5, 8.6, 3.4, 1.8), W), (E(27, 9.2, 3.6, 1.8), Y), (F((17, 5), (16, 3), (18, .6), (21, .8), (19, 2.6), (20, 4.6)), W),
       (F((28, 5), (27, 3), (29, .6), (32, .8), (30, 2.6), (31, 4.6)), W), (E(5, 21, 3.6, 1.6, -20), G), (E(43, 21.8, 3.6, 1.6, 25), G)]

BALLOON = [(F((-2, 26), (10, 22), (24, 25), (38, 21), (50, 25), (50, 32), (-2, 32)), G), (F((30, 27), (42, 24.6), (50, 27), (50, 32), (26, 32)), Y),
           (E(7, 8, 5, 2), W), (E(10, 6.6, 3.4, 2.2), W), (E(41, 13, 5.5, 2), W), (E(38.6, 11.6, 3, 2), W),
           (F((24, .4), (33.5, 4), (34, 11), (28, 17.5), (20, 17.5), (14, 11), (14.5, 4)), R),
           (F((24, .4), (29, 5), (29, 11), (26, 17.4), (22, 17.4), (19, 11), (19, 5)), Y),
           (F((24, .4), (25.8, 5), (25.8, 11), (24.8, 17.4), (23.2, 17.4), (22.2, 11), (22.2, 5)), B),
           (L(20.5, 17.4, 21.6, 21, .9), K), (L(27.5, 17.4, 26.4, 21, .9), K), (P((20.4, 20.6), (27.6, 20.6), (26.6, 25), (21.4, 25)), K),
           (S(20.4, 20.4, 7.2, 1.3), Y), (P((6, 27), (8.4, 20), (10.8, 27)), K), (P((39, 26), (41, 19.5), (43, 26)), K)]

OWL = [(F((35, 1), (42, 2), (45.6, 8), (42, 14), (35, 15), (40.4, 11.4), (40.6, 5)), Y), (L(2, 26.4, 46, 24.4, 2.4), K), (E(8, 23.6, 3.6, 1.7, -25), G), (E(40.5, 27, 3.8, 1.6, 20), G),
       (E(44, 22.4, 3, 1.5, -30), G), (F((24, 3.4), (33, 7), (34.5, 17), (30, 25), (18, 25), (13.5, 17), (15, 7)), B),
       (P((14.6, 9), (14, 1.4), (20, 4.8)), B), (P((33.4, 9), (34, 1.4), (28, 4.8)), B), (F((24, 14), (29, 17), (28.4, 24), (19.6, 24), (19, 17)), W),
       (E(19.6, 10, 4.4, 4.4), W), (E(28.4, 10, 4.4, 4.4), W), (E(20.2, 10.2, 2.1, 2.3), K), (E(27.8, 10.2, 2.1, 2.3), K),
       (P((22.6, 11.6), (25.4, 11.6), (24, 15)), R), (F((14, 12), (17.6, 17), (17, 23), (13.4, 20)), K), (F((34, 12), (30.4, 17), (31, 23), (34.6, 20)), K),
       (S(19.4, 24.2, 3.2, 1.7), R), (S(25.4, 24.2, 3.2, 1.7), R), (E(5, 6, 1.5), W), (E(10, 13, 1.2), W), (E(44, 16, 1.4), W)]

ACADEMY = [(E(10, 25, 8, 1.9), W), (E(39, 26.6, 8, 1.9), W), (F((5, 19), (24, 17.6), (43, 19), (36, 24), (27, 29.4), (18, 26.4), (10, 23)), K),
           (E(24, 19.4, 19.4, 2.6), G), (S(16.5, 10, 15, 9.5), W), (S(9, 8, 5.6, 11.5), Y), (S(33.4, 8, 5.6, 11.5), Y), (S(20.8, 5.8, 6.4, 13), Y),
           (P((7.6, 8.4), (11.8, 1.2), (16, 8.4)), R), (P((32, 8.4), (36.2, 1.2), (40.4, 8.4)), R), (P((18.4, 6), (24, -.2), (29.6, 6)), B),
           (P((15, 10.8), (17, 8), (20.8, 8), (20.8, 10.8)), R), (P((33, 10.8), (31, 8), (27.2, 8), (27.2, 10.8)), R),
           (S(22, 14.4, 4, 5), K), (E(24, 14.4, 2, 1.9), K), (E(24, 8.6, 1.9), W), (S(10.8, 11, 2, 3), B), (S(35.2, 11, 2, 3), B), (S(17.6, 12.6, 2, 3), B),
           (S(28.4, 12.6, 2, 3), B), (P((22.6, 19.4), (25.4, 19.4), (28, 22), (20, 22)), Y), (E(7, 17.6, 2.6, 3), G), (E(41, 17.6, 2.6, 3), G),
           (F((2, 9), (1, 6), (4, 4), (7, 5.6), (6.4, 8.6)), W), (F((42, 5.6), (43, 2.6), (46.4, 3), (47.4, 6), (45, 7.4)), W)]

JUBILEE = [(S(0, 0, 48, 30), B), (E(37, 8, 6.4), Y), (E(35, 6.6, 1.6), W), (E(39, 10, 1.4), W),
           (F((-4, 19), (8, 13.6), (20, 18), (32, 14.6), (44, 17), (54, 14), (54, 34), (-4, 34)), K),
           (F((-4, 24), (10, 21), (24, 24), (38, 20.4), (52, 24), (52, 34), (-4, 34)), G),
           (F((18, 30), (22, 26), (21, 23.4), (25, 23.4), (25.4, 26), (32, 30), (30, 34), (18, 34)), Y),
           (S(5.5, 17.6, 9, 7), W), (P((4, 18), (10, 12.4), (16, 18)), R), (S(8.8, 20.4, 2.6, 4.2), K), (S(12, 19.4, 1.9, 1.9), Y),
           (S(32.5, 18.6, 8, 5.6), Y), (P((31, 19), (36.5, 14.2), (42, 19)), R), (S(35.4, 20.6, 2.4, 3.6), K), (E(19, 20, 3, 3.4), G), (S(18.5, 22, 1.2, 2.6), K),
           (E(44.6, 20, 2.6, 3.2), G), *[piece for x, y, color in ((6, 5, R), (15, 9, W), (24, 5, R), (28, 12, Y), (45, 13, R))
                                         for piece in ((E(x, y, 2.9, 2.9), color), (S(x - 1, y + 2.4, 2, 2), K))],
           (F((8, 1.4), (13, .6), (18, 1.4), (13, 3.4)), W)]

PICTURES = (LANTERNS, CUP, BALLOON, OWL, ACADEMY, JUBILEE)


def neighbours(column, row):
    return [(column + x, row + y) for x in (-1, 0, 1) for y in (-1, 0, 1)
            if (x or y) and 0 <= column + x < WIDE and 0 <= row + y < HIGH]


def regions(cells):
    """The areas of one colour that a tap fills."""
    left, found = {place for place, color in cells.items() if color}, []
    while left:
        area = [left.pop()]
        for place in area:
            for other in neighbours(*place):
                if other in left and cells[other] == cells[place]:
                    left.remove(other)
                    area.append(other)
        found.append(area)
    return found


def cells_of(picture):
    cells = {}
    for column in range(WIDE):
        for row in range(HIGH):
            cells[column, row] = next((color for shape, color in reversed(picture) if covers(shape, column + .5, row + .5)), 0)
    # A speck that nobody would find takes the colour around it.
    for area in regions(cells):
        if len(area) < 3:
            around = [cells[other] for place in area for other in neighbours(*place) if other not in area]
            for place in area:
                cells[place] = max(set(around), key=around.count)
    return cells


LETTERS = {R: "M -4 6 L 0 -6 L 4 6 M -2.4 2 H 2.4", B: "M -3.4 -6 V 6 H .6 A 3.1 3.1 0 0 0 .6 -.3 A 2.8 2.8 0 0 0 .6 -6 H -3.4 M -3.4 -.3 H .6",
           G: "M 4 -3.6 A 5 6 0 1 0 4 3.6", Y: "M -3.6 -6 V 6 H -.6 A 4.6 6 0 0 0 -.6 -6 Z", W: "M 3.4 -6 H -3 V 6 H 3.4 M -3 -.2 H 2", K: "M 3.4 -6 H -3 V 6 M -3 -.2 H 2"}


def letter(scene, x, y, color, size=1.0):
    with scene.at(x, y, size):
        scene.stroke(LETTERS[color], "#ffffff" if color == K else "#4a3a55", 2.3 * size)


def middle_of(area):
    """Where it lies deepest, and how deep."""
    inside, depth, rim = set(area), 0, set(area)
    while rim:
        last, depth = rim, depth + 1
        rim = {place for place in rim if len([1 for other in neighbours(*place) if other in rim]) == 8}
    x, y = (sum(place[i] for place in last) / len(last) for i in (0, 1))
    if not {(int(x), int(y)), (int(x + .5), int(y + .5))} <= last:
        x, y = min(last, key=lambda place: abs(place[0] - x) + abs(place[1] - y))
    return (x, y), depth


def sheet(number, cells):
    """What is to be painted: pale, with the line between any two colours, and their letters."""
    scene = Sketch(WIDE * CELL, HIGH * CELL, 1.2, 0)
    scene.flat(box(0, 0, WIDE * CELL, HIGH * CELL), PAPER)
    for color in TINTS:
        runs = []
        for row in range(HIGH):
            column = 0
            while column < WIDE:
                start = column
                while column < WIDE and cells[column, row] == color:
                    column += 1
                if column > start:
                    runs.append(path("M", start * CELL, row * CELL, "h", (column - start) * CELL, "v", CELL, "h", (start - column) * CELL, "Z"))
                column += 1
        scene.flat(" ".join(runs), mix(TINTS[color], PAPER, .5 if color != K else .42))
    edges = []
    for (column, row), color in cells.items():
        if column + 1 < WIDE and cells[column + 1, row] != color:
            edges.append(path("M", (column + 1) * CELL, row * CELL, "v", CELL))
        if row + 1 < HIGH and cells[column, row + 1] != color:
            edges.append(path("M", column * CELL, (row + 1) * CELL, "h", CELL))
    scene.stroke(" ".join(edges), "#8a7468", 1.3, .8)
    for area in regions(cells):
        color = cells[area[0]]
        (column, row), depth = middle_of(area)
        if len(area) >= 4:
            letter(scene, (column + .5) * CELL, (row + .5) * CELL, color, 1.7 if depth > 2 else 1.15)
    scene.save(f"{FOLDER}/bg{number}_1", "windows")


def finished(number, picture):
    scene = Sketch(WIDE * CELL, HIGH * CELL, 2.4, 0)
    scene.wash(box(0, 0, WIDE * CELL, HIGH * CELL), "#6a5aa6", "#ffcda0")
    scene.glow(480, 300, 380, "#ffe3a6", .7)
    for x, y, width, seed in ((90, 340, 260, 2), (600, 360, 300, 5), (360, 410, 300, 8)):
        cloud(scene, x, y, width, "#f5bcae", .55, seed)
    for shape, color in picture:
        points = [(x * CELL, y * CELL) for x, y in shape]
        outline = path("M", *points[0], *[value for point in points[1:] for value in ("L", *point)], "Z")
        scene.part(outline, RICH[color], 5, 2, shade=darker(RICH[color], .22))
    with scene.above():
        for x, y in ((60, 50), (655, 60), (90, 400), (640, 396)):
            scene.glow(x, y, 26, "#fff3c0", .7)
            scene.flat(sparkle(x, y, 13), "#fffbe8")
    scene.save(f"{FOLDER}/bg{number}_2", "windows")


def tables():
    counts = {}
    for number, picture in enumerate(PICTURES, 1):
        cells = cells_of(picture)
        rows = ["id\tcontent"]
        for column in range(WIDE):
            rows.append(f"{column + 1}\t" + "|".join(str(cells[column, row]) for row in range(HIGH)))
        (TABLES / f"activity_anni_4th_painting{number}.tsv").write_text("\n".join(rows) + "\n")
        sheet(number, cells)
        finished(number, picture)
        counts[number] = [sum(color == wanted for color in cells.values()) for wanted in range(7)] + [len(regions(cells))]
    return counts


def paint_pot(s, color):
    s.part(path("M 20 34 H 76 L 72 82 Q 48 92 24 82 Z"), STEEL, 8, 2.6)
    s.part(ellipse(48, 34, 28, 10), color, 3, 1.6, 2.8)
    s.part(path("M 26 38 C 24 52 34 56 35 46 C 36 40 42 42 42 50 C 42 62 54 62 54 48 C 54 40 62 42 70 38 L 70 36 Q 48 46 26 36 Z"), color, 2, 1.2, 2.4, False)
    s.stroke(path("M 20 36 Q 48 -12 76 36"), INK, 3.4)


def swatch(s, color):
    s.part(flow([(14, 50), (20, 20), (50, 10), (80, 22), (86, 52), (72, 82), (44, 88), (18, 76)], tension=.9), color, 9, 2.6,
           shade=darker(color, .25))
    s.gleam(36, 32, 11)


def chest_shape(s, open_):
    s.part(box(14, 44, 68, 40, 6), WOOD, 7, 2.6)
    s.part(box(42, 40, 12, 20, 3), GOLD, 3, 1.4)
    if open_:
        s.part(path("M 14 34 Q 12 12 34 10 L 84 10 Q 90 22 82 34 Z"), darker(WOOD, .25), 6, 2.4)
        s.part(box(18, 34, 60, 12, 3), "#3a2b4a", 0, 0, 2, False)
    else:
        s.part(path("M 12 46 Q 12 16 48 16 Q 84 16 84 46 Z"), lighter(WOOD, .15), 7, 2.6)
        s.part(box(42, 36, 12, 20, 3), GOLD, 3, 1.4)


def eraser(s):
    with s.at(48, 48, turn=-32):
        s.part(box(-38, -18, 76, 36, 8), PINK, 6, 2.4)
        s.part(box(-38, -18, 30, 36, 8), CREAM, 5, 2)


def voting_ticket(s):
    ticket(s, LAVENDER, mark=lambda t: t.part(heart(37, 42, 13), CORAL, 2, 1.2, 2, False))


def studio():
    """The room: a wall of an attic with its beams, and a great easel on which the sheet stands."""
    scene = Sketch(1600, 900, 2.2, 0)
    scene.wash(box(0, 0, 1600, 900), "#7b6aa0", "#caa0a0")
    for x in range(20, 1600, 120):
        scene.stroke(path("M", x, 0, "V 900"), "#5d4d82", 3, .35)
    scene.wash(box(0, 770, 1600, 130), "#9b6b54", "#6d4650")
    for x in range(-100, 1700, 150):
        scene.stroke(path("M", x, 900, "L", 800 + (x - 800) * .82, 770), "#5a3a48", 3, .5)
    scene.glow(330, 330, 330, "#ffe3a6", .55)
    # The window and its evening
    scene.part(box(190, 150, 250, 250, 120), WOOD, 8, 2.4)
    scene.wash(box(206, 166, 218, 218, 106), "#5a4a96", "#ffc795")
    scene.glow(360, 330, 90, "#fff0c0", .9)
    scene.stroke(path("M 315 166 V 384 M 206 275 H 424"), WOOD, 9)
    for x, y in ((250, 230), (380, 220), (290, 330)):
        scene.flat(sparkle(x, y, 8), "#fffbe8", .9)
    # The easel
    for x0, x1 in ((640, 560), (1120, 1200)):
        scene.rope(path("M", x0, 150, "L", x1, 880), WOOD, 24)
    scene.part(box(494, 672, 770, 34, 8), WOOD, 8, 2.4)
    scene.part(box(501, 201, 756, 486, 8), "#b98a5a", 9, 2.6)
    scene.part(box(513, 213, 732, 462, 4), "#5a4a58", 0, 0, 1.6)
    # Pots and brushes on the floor
    for x, color in ((210, CORAL), (290, MINT), (370, "#8fd0ee")):
        with scene.above(), scene.at(x, 735, 1.05):
            paint_pot(scene, color)
    scene.save(f"{FOLDER}/studio", "windows")


def glowing_chest():
    """The chest of a finished picture: it shakes and shines."""
    from effects import halo, keys, twinkle
    from sheet import write_figure, write_sheet
    where = "skeletons/ui_effect/activity_anniversary_4th/painting_chest"

    def chest_(s):
        with s.at(-48, -50):
            chest_shape(s, False)
    write_sheet(where, {"chest": chest_, "halo": halo, "twinkle": twinkle}, 2.6, 2.4)
    bones = [{"name": "halo"}, {"name": "chest"}, {"name": "spark0", "at": [-34, 26]}, {"name": "spark1", "at": [38, 10]}, {"name": "spark2", "at": [4, 44]}]
    slots = [{"name": name, "bone": name, "picture": name.rstrip("012").replace("spark", "twinkle"), **({} if name == "chest" else {"blend": "add"})}
             for name in ("halo", "chest", "spark0", "spark1", "spark2")]
    moving = {"halo": {"scale": keys((0, .9), (.8, 1.15), (1.6, .9))},
              "chest": {"turn": keys((0, 0), (.1, -7), (.2, 7), (.3, -5), (.4, 5), (.5, 0), (1.6, 0)), "scale": keys((0, 1, 1), (.15, 1.06, 1.04), (.5, 1, 1), (1.6, 1, 1))}}
    for i in range(3):
        moving[f"spark{i}"] = {"scale": keys((0, .3), (.3 + i * .4, 1), (.7 + i * .4, .2), (1.6, .3))}
    write_figure(where, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 1.6, "cycle": True, "bones": moving}}})


def draw():
    tables()
    studio()
    glowing_chest()
    block = Sketch(15, 15, 0, 0)
    block.flat(box(0, 0, 15, 15), "#ffffff")
    block.flat(path("M 15 0 V 15 H 0 L 1 14 H 14 V 1 Z"), "#c9c2cf", .55)
    block.save(f"{FOLDER}/block", "windows")
    names = {R: "red", B: "blue", G: "green", Y: "yellow", W: "white", K: "black"}
    for color, name in names.items():
        icon(f"{FOLDER}/paint_{name}", paint_pot, folder="windows", color=TINTS[color])
        icon(f"{FOLDER}/color{color}", swatch, folder="windows", color=TINTS[color])
    icon(f"{FOLDER}/chest", chest_shape, folder="windows", open_=False)
    icon(f"{FOLDER}/chest_open", chest_shape, folder="windows", open_=True)
    icon(f"{FOLDER}/eraser", eraser, folder="windows")
    icon(f"{FOLDER}/vote_ticket", voting_ticket, folder="windows")


if __name__ == "__main__":
    draw()
    for number, count in tables().items():
        print(number, "empty and A to F:", count[:7], "regions:", count[7])
