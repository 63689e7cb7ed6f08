"""The dormitory: its grounds, its floors, its bare rooms, and the signs of the editor."""
from battle import write
from battle_effects import Effect
from effects import keys, twinkle
from furniture import NAVY, OAK, ROSE, TEAL, UNIT, WALNUT, Room, hanging, standing
from home import fence
from icons import icon
from items import key
from scenes import cloud, door, gable, island, lamp_post, lights, sky, tower, tree, window
from sheet import *
from ui import BLUE, GREEN, RED, round_button

KINDS = {"normal": ("#f3d9b1", CORAL), "foreign": ("#dcecf2", TEAL), "villa": ("#efdcee", NAVY)}


def small(name, paint, size=48, line=2.2):
    s = Sketch(size, size, line, 0)
    with s.at(size / 2, size / 2):
        paint(s)
    s.save(name, "windows")


# Outside

def building(s, kind):
    roof = KINDS[kind][1]
    if kind == "villa":
        for x in (-52, 52):
            tower(s, x, 0, 30, 68, 34, roof, ((.25,), (.6,)), x)
    width, height = {"normal": (120, 78), "foreign": (104, 56), "villa": (84, 56)}[kind]
    gable(s, 0, 0, width, height, 32, roof, 3)
    door(s, 0, 0, 18, 26)
    for x in range(-width // 2 + 16, width // 2 - 8, 22 if kind == "normal" else 26):
        for y in range(-10, -height + 18, -24):
            if abs(x) > 16 or y < -20:
                window(s, x, y, 11, 16)


def lounge(s):
    gable(s, 0, 0, 96, 36, 26, GOLD, 5)
    door(s, 0, 0, 22, 26)
    for x in (-30, 30):
        window(s, x, -9, 16, 18)
    lights(s, (-54, -34), (54, -34), 8, 7, .6)


def evening():
    s = Sketch(1280, 720, 2.2, 0, origin=(160, 90))
    sky(s)
    for x, y, width in ((320, 330, 300), (1280, 260, 260), (760, 790, 900)):
        cloud(s, x, y, width, "#fbc3ac", .6, x)
    return s


def grounds():
    evening().save("dorm/sky", "windows")
    s = evening()
    island(s, 770, 680, 1100, 200, 4, lawn=.13)
    for x, y, size in ((270, 580, 1.5), (580, 500, 1.6), (950, 490, 1.7), (1270, 570, 1.4)):
        tree(s, x, y, size, seed=x)
    fence(s, 400, 560, 650)
    for x in (610, 930):
        lamp_post(s, x, 650, .55)
    s.save("dorm/grounds", "windows")
    for name in (*KINDS, "lounge"):
        s = Sketch(160, 130, 1.5, 0)
        with s.at(80, 126):
            lounge(s) if name == "lounge" else building(s, name)
        s.save("dorm/" + name, "windows", 2)


def floors():
    for kind, (plaster, trim) in KINDS.items():
        for floor in (1, 2):
            s = Sketch(1280, 720, 2.4, 0)
            s.part(box(270, -10, 900, 740), plaster, 0, 0, soft_fill=False)
            for i in range(40):
                s.flat(box(300 + i * 137 % 810, 30 + i * 83 % 660, 38, 15, 4), darker(plaster, .12))
            for x in (270, 1146):
                s.part(box(x, -10, 24, 740), WALNUT, 3, 1.4)
            for y in (2, 352):
                s.part(box(256, y, 928, 20, 6), trim, 3, 1.4)
            if floor == 1:
                door(s, 720, 690, 150, 240)
                s.part(box(-20, 684, 1320, 60, 10), LEAF, 0, 3)
                tree(s, 1210, 696, 2.2)
            s.save(f"dorm/floor_view/{kind}_floor_{floor}", "windows")
    for name, top, bottom in (("dark", DUSK, INK), ("empty", SKY, LAVENDER), ("lit", "#fff0c0", GOLD)):
        s = Sketch(220, 230, 2.6, 0)
        s.part("M 14 216 V 100 A 96 90 0 0 1 206 100 V 216 Z", CREAM)
        pane = "M 28 206 V 100 A 82 76 0 0 1 192 100 V 206 Z"
        s.wash(pane, top, bottom)
        s.stroke("M 110 24 V 206 M 28 108 H 192", CREAM, 6)
        s.stroke(pane)
        s.part(box(4, 206, 212, 18, 6), OAK)
        s.save("dorm/floor_view/window_" + name, "windows")


# Inside

def bare_room(name, cells, plaster):
    """Room has to be left around it, in the proportion in which the game anchors the picture."""
    margin, high = 1.12, 7
    s = Sketch(2 * cells * UNIT + 48, round((cells + high) * UNIT * margin), 2.2, 0)
    r = Room(s, s.width / 2, high * UNIT * margin + 5 + cells * UNIT)
    r.block(0, 0, -.45, cells + .3, cells + .3, .45, WALNUT, top="#e6cfa8")
    with r.level():
        for i in range(1, cells):
            s.stroke(path("M 0", i * UNIT, "H", cells * UNIT), "#cdb08a", 1.2)
    r.block(cells, 0, 0, .3, cells + .3, high, plaster, top=WALNUT)
    r.block(0, cells, 0, cells, .3, high, plaster, top=WALNUT)
    for plane, shade in ((r.side(cells), 0), (r.front(cells), .1)):
        with plane:
            s.flat(box(1, -high * UNIT + 1, cells * UNIT - 1, high * UNIT - 1), darker(plaster, shade))
            s.flat(box(1, -high * UNIT + 1, cells * UNIT - 1, UNIT - 1), darker(CREAM, shade))
            s.flat(box(1, -6 * UNIT - 7, cells * UNIT - 1, 7), darker(OAK, shade))
            s.flat(box(1, -14, cells * UNIT - 1, 14), darker(CREAM, shade))
    s.save("dorm/houses/" + name)


def building_site(level):
    """The ground that is left in front of a villa before this expansion."""
    left = 4 - level
    s = Sketch(19 * 2 * UNIT, 500, 2, 0)
    r = Room(s, s.width / 2, s.height - 28)
    inner = left - .45
    strip = r.shape((0, 0), (19, 0), (19, inner), (inner, inner), (inner, 19), (0, 19))
    s.flat(strip, CREAM, .25)
    s.add(f'<path d="{strip}" fill="none" stroke="{CREAM}" stroke-width="4" stroke-dasharray="16 14"/>')
    s.save(f"dorm/houses/site_{level}")


def sign_post():
    s = Sketch(170, 190, 3, 1)
    s.part(box(76, 90, 18, 96, 4), WALNUT)
    s.part(box(8, 8, 154, 112, 16), OAK, 4, 2)
    s.part(soft([(30, 62), (66, 26), (102, 62), (92, 62), (92, 100), (40, 100), (40, 62)], 4), CREAM)
    s.rope("M 126 46 V 86 M 106 66 H 146", GREEN, 15)
    s.save("dorm/houses/sign")


def cells():
    def cell(name, color, opacity, pen):
        def paint(s):
            s.flat(box(1.5, 1.5, 37, 37, 3), color, opacity)
            s.stroke(box(1.5, 1.5, 37, 37, 3), pen, 1.4, .7)

        def flat(r):
            with r.level():
                paint(r.s)
        standing(flat, 1, 1, 0).save("dorm/room/" + name("floor"), "windows")
        hanging(paint, 1, 1).save("dorm/room/" + name("left"), "windows")
        s = Sketch(40, 60, 1.7, 0)
        with s.on(Place(1, .5, 0, 1, 0, 0)):
            paint(s)
        s.save("dorm/room/" + name("right"), "windows")
    cell(lambda side: side + "_net_piece", WHITE, .1, WHITE)
    for name, color in (("green", "#3fd070"), ("blue", "#3f9bff"), ("red", "#ff3f4f")):
        cell(lambda side: f"floor_piece_{name}" if side == "floor" else f"wall_piece_{name}_{side}", color, .85, lighter(color))


def face(s, mood, color=GOLD):
    s.part(circle(0, 0, 21), color, 2, 1.2)
    s.stroke("M -12 -3 q 4 -6 8 0 M 4 -3 q 4 -6 8 0" if mood > 1 else "M -8 -6 v 4 M 8 -6 v 4", width=2.6)
    if mood == 3:
        s.part("M -8 4 H 8 Q 7 14 0 14 Q -7 14 -8 4 Z", CORAL, 0, 0, 1.8)
    else:
        s.stroke(path("M -7 7 q 7", mood * 4, "14 0"))


def eye(s):
    s.part("M -20 0 Q 0 -22 20 0 Q 0 22 -20 0 Z", WHITE, 1, 0)
    s.part(circle(0, 0, 7), NAVY, 1, 0)


def signs():
    for mood in range(4):
        small(f"dorm/my_house/face_{mood}", lambda s: face(s, mood, mix(STEEL, GOLD, min(mood / 2, 1))))
    for name, color in (("red", CORAL), ("gray", STEEL)):
        small("dorm/room/heart_" + name, lambda s: s.part(heart(0, 0, 19), color, 2, 1.4))
    small("dorm/room/eye_open", eye)
    small("dorm/room/eye_close", lambda s: s.rope("M -18 -6 Q 0 13 18 -6 M 0 4 V 13 M -10 2 L -14 10 M 10 2 L 14 10", STEEL, 6))
    for name, color in (("dorm/room_equip/green_plus", GREEN), ("dorm/room_equip/white_plus", WHITE), ("furniture_factory/plus2", GOLD)):
        small(name, lambda s: s.rope("M 0 -11 V 11 M -11 0 H 11", color, 10), 36)

    def ring(s):
        s.flat(circle(0, 0, 92), WHITE, .1)
        s.stroke(circle(0, 0, 92), CREAM, 4, .8)
    small("dorm/room/circle", ring, 192)
    for name, color, shape in (("confirm", GREEN, "M -10 0 L -3 8 L 10 -8"), ("delete", RED, "M -8 -8 L 8 8 M 8 -8 L -8 8"),
                               ("flip", BLUE, "M -11 0 H 11 M -6 -6 L -12 0 L -6 6 M 6 -6 L 12 0 L 6 6")):
        def mark(s, x, y):
            with s.at(x, y):
                s.stroke(shape, WHITE, 4.5)
        round_button("dorm/" + name, color, mark, 62)
    icon("dorm/icons/villa_key", key, color=LAVENDER)
    icon("dorm/icons/seaside_key", key, color=TEAL)
    for name, color, size in (("planks", OAK, (1.1, .3, .16)), ("cloth", ROSE, (.95, .9, .17)), ("brass", GOLD, (.8, .4, .25))):
        s = Sketch(96, 96, 2.4, 0)
        r = Room(s, 48 - (size[0] - size[1]) * UNIT / 2, 78)
        for i in range(3):
            r.block(0, 0, i * size[2], *size, mix(color, CREAM, i % 2 * .35), 4)
        s.save("dorm/icons/" + name)


# What moves

def sparks(name, length, places, cycle=True):
    effect = Effect(length, cycle)
    for i, at in enumerate(places):
        start = round(.01 + length * .45 * i / len(places), 2)
        middle, end = round(start + length * .25, 2), round(start + length * .5, 2)
        effect.part("twinkle", at, ((0, 0), (start, 0), (middle, 1), (end, 0)), scale=((0, .2), (start, .2), (middle, 1), (end, .2)))
    write(effect, "dorm/" + name, {"twinkle": twinkle})


def around(x, y, count):
    return [(x * math.cos(i * 2.4), y * math.sin(i * 2.4)) for i in range(count)]


def effects():
    sleep = Effect(2.4, True)
    for i in range(3):
        start = .01 + i * .4
        sleep.part("z", (20, 50), ((0, 0), (start, 0), (start + .3, 1), (start + 1.1, 1), (start + 1.5, 0)),
                   move=((0, 0, 0), (start, 0, 0), (start + 1.5, 22, 50)), scale=((0, .5), (start, .5), (start + 1.5, 1.1)))
    write(sleep, "dorm/dorm_sleep", {"z": lambda pen: pen.rope("M -7 -8 H 7 L -7 8 H 7", WHITE, 6)})
    sparks("dorm_dresser", 1.6, around(26, 26, 4))
    sparks("dorm_guidepost", 2, around(70, 20, 4))
    sparks("kuojian_name", 2, around(90, 12, 5))
    sparks("dorm_key", 1.2, around(90, 90, 14), False)
    sparks("dorm_floor", 2.2, around(420, 240, 40), False)

    moods = {"love": lambda pen: pen.part(heart(0, 0, 26), CORAL), "joy": lambda pen: face(pen, 3), "star": lambda pen: pen.part(star(0, 0, 28), GOLD),
             "song": lambda pen: (pen.rope("M 4 14 V -22 Q 8 -10 18 -10", LAVENDER, 7), pen.part(ellipse(-5, 15, 11, 8), LAVENDER))}
    for name, paint in moods.items():
        pop = Effect(1.6)
        pop.part("sign", scale=((0, .2), (.2, 1.5, "out"), (.35, 1.3)), turn=((0, 0), (.5, -10), (.9, 10), (1.3, 0)))
        write(pop, "dorm/expression/" + name, {"sign": paint})

    def drape(pen):
        """Velvet in soft folds, with a golden hem."""
        pen.wash(box(-168, -170, 336, 340), "#b23a5c", "#8f2f54")
        for i in range(9):
            x = -168 + i * 37.4
            pen.add(f'<path d="{box(x, -170, 37.4, 340)}" fill="{fold(pen)}"/>')
        pen.flat(box(-168, 132, 336, 15), GOLD)
        pen.flat(box(-168, 132, 336, 5), lighter(GOLD, .5))
        for i in range(25):
            pen.flat(box(-166 + i * 13.4, 147, 8, 21, 4), GOLD if i % 2 else darker(GOLD, .15))

    def fold(pen):
        return pen.paint('<linearGradient id="%s"><stop stop-color="#5a1f45" stop-opacity=".55"/><stop offset=".4" stop-color="#f08a9a" stop-opacity=".34"/>'
                         '<stop offset="1" stop-color="#5a1f45" stop-opacity=".5"/></linearGradient>')
    path_ = "skeletons/ui_effect/dorm/chuanglian"
    write_sheet(path_, {"drape": drape}, 1.8, 0, 400)
    sides = {"left": -1, "right": 1}

    def drawn(start, end):
        return {"length": .7, "bones": {name: {"move": keys((0, side * start, 0), (.7, side * end, 0))} for name, side in sides.items()}}
    write_figure(path_, {"bones": [{"name": name, "at": [side * 400, 0], "scale": [2.4, 2.9]} for name, side in sides.items()],
                         "slots": [{"name": name, "bone": name, "picture": "drape"} for name in sides],
                         "animations": {"texiao": drawn(0, 0), "close": drawn(820, 0), "open": drawn(0, 820)}})
    dust = Sketch(32, 32)
    dust.glow(16, 16, 15, CREAM, .9)
    dust.save("ui_effect/dorm/dust", "skeletons")

    # The workers are people of the academy.
    for worker, hero in (("tallisk", "bram"), ("dalvern", "orrin"), ("pellumdorm", "greta"), ("sabrin", "tovi")):
        own, lent = CONTENT / "skeletons/ui_effect/dorm_expand" / worker, f"skeletons/heroes/{hero}/{hero}"
        own.parent.mkdir(exist_ok=True)
        own.with_suffix(".atlas").write_text((CONTENT / f"{lent}.atlas").read_text().replace(f"picture {hero}", f"picture {lent}", 1))
        write_figure(f"skeletons/ui_effect/dorm_expand/{worker}", {"like": lent})


def draw():
    grounds()
    floors()
    for name, size, plaster in (("blue", 12, "#cfe0f5"), ("green", 12, "#d9edcf"), ("seaside", 12, "#d5f0ee"), ("lounge", 14, "#f8dfc0"),
                                *((f"villa_{level}", 16 + level, "#efdcee") for level in range(4))):
        bare_room(name, size, plaster)
    for level in (1, 2, 3):
        building_site(level)
    sign_post()
    cells()
    signs()
    effects()


if __name__ == "__main__":
    draw()
