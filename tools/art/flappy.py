"""The flying game: a sky that passes in three layers, pillars, what there is to pick up, skills and their lights."""
from effects import keys, mote, twinkle
from frames import round_frame
from frames import around as on_ring
from icons import *
from letters import LETTERS
from scenes import GRASS, ROCK, bush, cloud, fir, island, isle_with_house, tree, union
from sheet import *

FOLDER = "flappy_bird/"
WIDTH, HEIGHT = 1280, 720  # of a layer; its right edge goes on at its left one
DAY, HAZE = "#79bdf0", "#bfe0f6"
EFFECTS = "skeletons/ui_effect/flappy_bird/"


def around(paint, x, reach):
    """What lies across the seam is drawn at both ends."""
    paint(x)
    if x - reach < 0:
        paint(x + WIDTH)
    if x + reach > WIDTH:
        paint(x - WIDTH)


def layers():
    far = Sketch(WIDTH, HEIGHT, 1.5, 0)
    far.wash(box(0, 0, WIDTH, HEIGHT), "#5aa5e6", "#fff1d6")
    for x, y, width, opacity, seed in ((160, 250, 380, .55, 3), (620, 180, 300, .45, 5), (1080, 290, 420, .55, 8),
                                       (340, 470, 460, .7, 4), (860, 500, 520, .7, 9), (1230, 560, 420, .75, 6),
                                       (560, 640, 560, .85, 2)):
        around(lambda at: cloud(far, at, y, width, "#eaf6ff", opacity, seed), x, width * .75)
    far.save(FOLDER + "far", "windows", zoom=.5)

    center = Sketch(WIDTH, HEIGHT, 1.5, 0)
    center.ink, center.air = "#5a6aa8", (HAZE, .58)
    for x, y, size, seed, color in ((190, 400, .75, 21, "#5b63ad"), (640, 520, .58, 23, "#8a5aa0"),
                                    (1060, 330, .68, 22, CORAL)):
        around(lambda at: isle_with_house(center, at, y, size, seed, color), x, 200)
    center.air = (HAZE, .45)
    around(lambda at: island(center, at, 610, 210, 70, 5), 400, 130)
    around(lambda at: tree(center, at, 604, 1.1, seed=3), 380, 40)
    around(lambda at: fir(center, at, 604, 1), 430, 40)
    center.air = None
    for x, y, width, seed in ((60, 690, 420, 4), (480, 720, 520, 7), (960, 700, 480, 9)):
        around(lambda at: cloud(center, at, y, width, "#f4faff", .8, seed), x, width * .75)
    center.save(FOLDER + "center", "windows")

    # In front of everything: the sea of clouds into which a tired hero sinks.
    near = Sketch(WIDTH, 110)
    for i in range(8):
        x, width = 80 + i * 160, (210, 250, 190, 230)[i % 4]
        around(lambda at: cloud(near, at, 122, width, WHITE, .92, i + 2), x, width * .75)
    near.save(FOLDER + "near", "windows")


# Pillars: 100 wide, and as high as the highest. The end that faces the gap is at the top; at the
# ceiling they hang upside down.

def shaft(s, color, x=5, top=24):
    s.part(box(x, top, 100 - 2 * x, 460, 3), color, 14, 2.6)


def rock(s):
    shaft(s, ROCK)
    for i, y in enumerate(range(70, 420, 46)):
        s.stroke(path("M", 12 + i % 2 * 34, y, "l 26 5 l 12 -6"), darker(ROCK, .45), 2.4, .6)
        s.flat(box(18 + i * 37 % 50, y + 17, 20, 9, 3), lighter(ROCK, .3), .5)
    s.part(flow([(1, 8), (1, 30), (16, 42), (31, 30), (48, 46), (66, 31), (83, 42), (99, 30), (99, 8), (50, 1)],
                tension=.7), GRASS, 6, 2.6)


def tower(s):
    shaft(s, "#efdccb", 9, 34)
    for i, y in enumerate(range(52, 420, 62)):
        s.glow(50, y + 22, 30, "#ffd979", .5)
        s.part(path("M 39", y + 38, "V", y + 20, "a 11 11 0 0 1 22 0 V", y + 38, "Z"), "#ffc566", 0, 0, 2.4, False)
        s.flat(box(16 + i % 2 * 52, y + 46, 14, 7, 2), "#c9a98c", .7)
    s.part(box(1, 16, 98, 20, 5), CORAL, 4, 2.2)
    for x in (1, 38, 75):
        s.part(box(x, 1, 24, 20, 4), "#efdccb", 4, 2)


def books(s):
    colors = ("#5f9fe0", CORAL, "#6fbf73", LAVENDER, GOLD, "#4f8f97")
    for i, y in enumerate(range(1, 420, 42)):
        inset = (0, 5, 2, 6, 3)[i % 5]
        s.part(box(1 + inset, y, 98 - inset * 2, 41, 8), colors[i % 6], 6, 2.4)
        if i % 2:
            s.flat(box(80 - inset, y + 7, 14, 27, 3), CREAM)
        else:
            s.flat(box(20, y + 9, 5, 23, 1), lighter(colors[i % 6], .7))
            s.flat(box(72, y + 9, 5, 23, 1), lighter(colors[i % 6], .7))


def trunk(s):
    bark = "#9a6a48"
    shaft(s, bark, 10, 20)
    for i, y in enumerate(range(66, 420, 40)):
        s.stroke(path("M", 24 + i * 23 % 44, y, "q 6 14 0 30"), darker(bark, .4), 2.6, .7)
    for i, y in enumerate((120, 236, 350)):
        with s.at(12 if i % 2 else 88, y, flip=i % 2 == 1):
            s.part(path("M 0 0 Q -2 -22 11 -20 Q 14 -4 0 0 Z"), LEAF, 2.5, 1.2)
    bush(s, union(ellipse(50, 26, 47, 20), ellipse(28, 20, 24, 16), ellipse(70, 19, 25, 16)), "#74a86f")
    for x, y in ((24, 14), (50, 10), (74, 16), (38, 28), (64, 30)):
        s.flat(ellipse(x, y, 7, 4), lighter("#74a86f", .4), .8)


def blocks():
    for number, paint in enumerate((rock, tower, books, trunk), 1):
        block = Sketch(100, 410, 2.6, 0)
        paint(block)
        block.save(f"{FOLDER}block_{number}", "windows")


# Things to pick up, hearts, and the skills

def heart_sign(s, color=CORAL):
    s.part(heart(48, 50, 39), color, 6, 3)
    if color == CORAL:
        s.gleam(31, 32, 9)


def picked_coin(s):
    coin(s)


def feathers(s):
    """Two for one: a crossing counts more."""
    for turn, color in ((-24, "#a8d4f2"), (20, GOLD)):
        with s.at(0, 0, .86, turn, (48, 60)):
            s.part(path("M 48 92 C 16 66 26 20 48 4 C 70 20 80 66 48 92 Z"), color, 6, 2.6)
            s.stroke(path("M 48 94 V 26 M 48 64 L 36 52 M 48 64 L 60 52 M 48 46 L 39 37 M 48 46 L 57 37"), INK, 2.6)


SKILLS = {1: (feathers, "#5f9fe0"), 2: (lambda s: gem(s, PINK, 0, 0, .86), "#9a76d0"),
          3: (lambda s: shield(s, AQUA, True, 0, 0, .9), "#4f9f97"), 4: (lambda s: star_wind(s), "#e8655f")}


def star_wind(s):
    """Through everything: a star with a tail."""
    for y, x, width in ((34, 6, 40), (50, 0, 44), (66, 8, 36)):
        s.rope(path("M", x + 6, y, "h", width), lighter(GOLD, .4), 7, 2.4)
    s.part(star(60, 50, 34), GOLD, 5, 2.8)


def things():
    for name, paint in (("heart", heart_sign), ("gold", picked_coin), ("crystal", lambda s: gem(s, VIOLET))):
        item = Sketch(56, 56, 3.2, 2.6)
        item.glow(28, 28, 28, WHITE, .6, behind=True)
        with item.at(3, 3, .52):
            paint(item)
        item.save(f"{FOLDER}item_{name}", "windows")
    for number, color in ((1, "#5b5488"), (2, CORAL)):
        full = Sketch(48, 44, 2.8, 2.4)
        with full.at(2, 0, .46):
            heart_sign(full, color)
        full.save(f"{FOLDER}heart_{number}", "windows")

    for number, (paint, color) in SKILLS.items():
        icon(f"{FOLDER}skill_{number}", lambda s: (s.flat(box(0, 0, 96, 96), color), paint(s)), folder="windows")
        for state in (1, 2):
            button = Sketch(128, 128, 3, 0)
            ready = state == 1
            button.flat(circle(64, 64, 62), INK)
            button.wash(circle(64, 64, 58), lighter(GOLD, .5) if ready else "#a9a3bd", GOLD if ready else "#77708f")
            button.flat(circle(64, 64, 50), INK)
            button.wash(circle(64, 64, 48), lighter(color if ready else "#77708f", .25), color if ready else "#5d5675")
            with button.veil(1 if ready else .45), button.at(24, 24, .84):
                paint(button)
            button.save(f"{FOLDER}10{number}_{state}", "windows")

    seat = Sketch(110, 50, 2.4, 2.2)
    puffs = union(ellipse(55, 32, 49, 13), ellipse(34, 22, 21, 15), ellipse(66, 20, 24, 16), ellipse(85, 27, 17, 12))
    seat.stroke(puffs, width=5)
    seat.part(puffs, WHITE, 6, 0, 0, shade="#b9d6ee")
    seat.save(FOLDER + "cloud", "windows")

    plate = Sketch(64, 52)
    plate.flat(box(0, 0, 64, 52, 24), INK, .62)
    plate.save(FOLDER + "bg_score", "windows")

    bar = Sketch(560, 22)
    bar.wash(box(0, 0, 560, 22, 11), lighter(GOLD, .35), GOLD)
    bar.flat(box(8, 4, 544, 4, 2), WHITE, .55)
    bar.save("events/track_bar", "windows")


def wings(s):
    """The captain's badge, and the event's sign."""
    for flip in (False, True):
        with s.at(flip=flip, about=(48, 0)):
            s.part(path("M 46 62 C 30 66 14 58 4 34 C 16 40 20 38 24 38 C 16 32 12 26 10 16 C 24 30 42 30 48 46 Z"), WHITE, 5,
                   2.4, shade="#a8c8ea")
            s.stroke(path("M 24 38 Q 34 44 42 48 M 16 50 Q 28 56 40 56"), "#8fb0d8", 2.4)
    s.part(circle(48, 56, 17), GOLD, 4, 2.4)
    s.flat(star(48, 56, 10), "#fff2bd")


def gate(s):
    for y, tall in ((2, 32), (62, 34)):
        s.part(box(30, y, 36, tall, 5), ROCK, 5, 2.4)
    s.stroke(path("M 8 48 H 82 M 70 38 L 84 48 L 70 58"), INK, 11)
    s.stroke(path("M 8 48 H 82 M 70 38 L 84 48 L 70 58"), CREAM, 5.5)


def signs():
    icon(FOLDER + "wings", wings, folder="windows")
    for name, paint, color in (("games", wings, DAY), ("gates", gate, "#8fd0b8"), ("coins", coin, "#f6d9a0"),
                               ("score", lambda s: plain_star(s, GOLD), "#b3a6e6")):
        icon(f"{FOLDER}mission_{name}", lambda s: (s.flat(box(0, 0, 96, 96), color), paint(s)), folder="windows")
    plume = lambda s: s.part(path("M 0 12 C -9 4 -8 -10 0 -16 C 8 -10 9 4 0 12 Z"), WHITE, 2, 1.2, 2.2, False, shade="#a8c8ea")
    round_frame("avatar_frames/120098001", 148, 50, DAY, on_ring(range(0, 360, 30), plume))


# Lights. A piece is (picture, place, keys of its bone, keys of its alpha).

def effect(path_, parts, tracks, cycles=()):
    write_sheet(path_, parts, 2, 0, 280)
    bones, slots, animations = [], [], {}
    for track, (length, pieces) in tracks.items():
        moving, shown = {}, {}
        for i, (picture, place, move, alpha) in enumerate(pieces):
            name = f"{track}_{i}"
            bones.append({"name": name, "at": list(place)})
            slots.append({"name": name, "bone": name, "picture": picture, "alpha": 0})
            moving[name], shown[name] = move, {"alpha": keys(*alpha)}
        animations[track] = {"length": length, "bones": moving, "slots": shown}
        if track in cycles:
            animations[track]["cycle"] = True
    write_figure(path_, {"bones": bones, "slots": slots, "animations": animations})


def burst(picture, count, reach, length=.6, start=0.0, size=1.0):
    """Pieces that fly apart."""
    pieces = []
    for i in range(count):
        angle = math.radians(360 * i / count + 17)
        far_out = reach * (1 if i % 2 else .7)
        pieces.append((picture, (0, 0),
                       {"move": keys((0, 0, 0), (start, 0, 0), (start + length, round(math.cos(angle) * far_out),
                                                                 round(math.sin(angle) * far_out), "out")),
                        "scale": keys((0, size * .4), (start, size * .4), (start + length * .3, size), (start + length, size * .3))},
                       ((0, 0), (start, 0), (start + .03, 1), (start + length * .7, 1), (start + length, 0))))
    return pieces


def ring(color):
    def paint(pen):
        pen.glow(0, 0, 92, color, .45)
        pen.stroke(circle(0, 0, 62), color, 9, .85)
        pen.stroke(circle(0, 0, 62), WHITE, 3.5, .9)
    return paint


def lights():
    def little(paint, size):
        def draw(pen):
            with pen.at(-48 * size, -48 * size, size):
                paint(pen)
        return draw

    effect(EFFECTS + "aixinbuff", {"heart": little(heart_sign, .5), "twinkle": twinkle},
           {"texiao": (.9, [("heart", (0, 20), {"move": keys((0, 0, 0), (.8, 0, 130, "out")),
                                                 "scale": keys((0, .4), (.18, 1.5, "over"), (.8, .9))},
                             ((0, 0), (.05, 1), (.6, 1), (.85, 0))), *burst("twinkle", 6, 110, .7)])})
    effect(EFFECTS + "fx_daoju", {"spark": twinkle, "dust": little(lambda s: gem(s, PINK), .2), "mote": mote},
           {"texiao01": (.6, burst("spark", 8, 34, .5, size=.6) + burst("mote", 5, 22, .4)),
            "texiao02": (.6, burst("dust", 8, 36, .5) + burst("spark", 5, 24, .4, size=.5))})
    for name, color in (("score", GOLD), ("crystal", PINK), ("shield", AQUA), ("star", "#ffd34d")):
        effect(f"{EFFECTS}buff_{name}1", {"ring": ring(color), "spark": twinkle},
               {"texiao": (.6, [("ring", (0, 0), {"scale": keys((0, .3), (.35, 2.1, "out"))},
                                 ((0, 0), (.04, 1), (.2, 1), (.42, 0))), *burst("spark", 8, 150, .55)])})
        turning = [("ring", (0, 0), {"scale": keys((0, 1), (.5, 1.07), (1, 1))}, ((0, .85), (.5, 1), (1, .85)))]
        for i in range(4):
            angle = [math.radians(90 * i + 360 * step / 8) for step in range(9)]
            turning.append(("spark", (0, 0),
                            {"move": keys(*((step / 8, round(62 * math.cos(a)), round(62 * math.sin(a)), "linear")
                                            for step, a in enumerate(angle)))}, ((0, 1), (1, 1))))
        effect(f"{EFFECTS}buff_{name}2", {"ring": ring(color), "spark": twinkle}, {"texiao": (1, turning)}, ("texiao",))


def countdown():
    """Three, two, one: flying and catching games begin alike. The next wave announces itself more briefly."""
    def digit(sign, color):
        def paint(pen):
            wide, way = LETTERS[sign]
            with pen.at(-wide * .8, 78, 1.6):
                for tint, width in ((INK, 46), (color, 31), (lighter(color, .7), 11)):
                    pen.stroke(way, tint, width)
        return paint

    def sign(pen):
        with pen.at(-77, -77, 1.6):
            plain_star(pen)

    def pops(picture, start, stay=.62):
        return (picture, (0, 0), {"scale": keys((0, 2.2), (start, 2.2), (start + .2, 1, "over"), (start + stay, .95),
                                                (start + stay + .16, .3, "in"))},
                ((0, 0), (start, 0), (start + .08, 1), (start + stay, 1), (start + stay + .14, 0)))
    effect("skeletons/ui_effect/gold_catch/kaunggongdongzuo",
           {"3": digit("3", "#5f9fe0"), "2": digit("2", GOLD), "1": digit("1", CORAL), "go": sign, "spark": twinkle},
           {"texiao01": (3, [pops("3", 0), pops("2", .8), pops("1", 1.6), pops("go", 2.4, .4), *burst("spark", 10, 210, .5, 2.45)]),
            "texiao02": (1.1, [pops("go", 0, .8), *burst("spark", 10, 210, .6, .1)])})


def draw():
    layers()
    blocks()
    things()
    signs()
    lights()
    countdown()


if __name__ == "__main__":
    draw()
