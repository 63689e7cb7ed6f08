"""Skills: a lit scene of one colour, and in it what the skill does. Guild emblems are made the same way."""
from belongings import first_flame, horseshoe, oak_heart, skill_notes
from heroes import *
from items import *
from things import big_bell, clock

FIRE, WATER, WIND, EARTH = "#d8563f", "#3f7fd0", "#3fa893", "#a8744a"
LIGHT, NIGHT, IRON, NATURE = "#e0a23a", "#5b3f95", "#6f7fae", "#5a9a4f"


def skill(name, color, paint, swirl=True):
    picture = Sketch(108, 108, 3, 2)
    picture.wash(box(0, 0, 108, 108), lighter(color, .1), darker(color, .42))
    picture.glow(50, 44, 72, lighter(color, .6), .8)
    if swirl:
        for turn in range(0, 360, 60):
            with picture.at(turn=turn, about=(54, 52)):
                picture.flat(path("M 54 52 C 66 30 88 22 118 20 C 96 36 84 44 54 52 Z"), WHITE, .12)
    with picture.above(), picture.at(12, 11, .87):
        paint(picture)
    picture.save("icon/skill_icon/" + name)


def fireball(s):
    s.part(path("M 92 4 C 74 8 54 14 40 26 C 14 34 4 50 6 66 C 8 84 24 92 40 90 C 60 88 70 72 70 56 C 80 42 "
                "88 24 92 4 Z"), "#ff8a3c", 6, 2.8)
    s.part(path("M 70 24 C 56 28 46 34 42 40 C 24 44 16 54 18 66 C 20 78 32 82 42 80 C 54 78 60 66 58 54 C "
                "64 44 68 34 70 24 Z"), "#ffd25a", 0, 2, 0, False)
    s.flat(circle(36, 62, 11), "#fffbe2")


def rain(s, drop_of):
    for x, y, size in ((18, 12, .42), (56, 4, .36), (34, 40, .5), (66, 38, .4)):
        with s.at(x - 14, y - 4, size, 28):
            drop_of(s)


def wave(s):
    s.part(path("M 4 84 C 2 44 28 12 66 14 C 90 16 94 44 78 50 C 78 38 66 32 58 40 C 46 54 62 74 92 74 V 90 "
                "H 8 Q 4 90 4 84 Z"), "#6fc3f2", 6, 2.8)
    s.stroke(path("M 18 76 C 18 52 34 32 56 28"), "#e6f8ff", 4.5, .9)
    for at in ((84, 24, 4.5), (74, 8, 3.4), (90, 60, 3)):
        s.part(circle(*at), "#e6f8ff", 1, .8, 2)


def bubble(s):
    s.part(circle(48, 48, 42), "#7fc8ee", 7, 3)
    s.flat(circle(48, 48, 33), lighter("#7fc8ee", .4), .5)
    s.part(heart(48, 50, 18), "#fff6fa", 2.4, 1.6, 2.8, False)
    s.gleam(28, 26, 11, 5)


def gust(s):
    for shape, width in (("M 8 34 H 58 C 76 34 76 10 60 10 C 50 10 46 20 52 26", 12),
                         ("M 4 54 H 78 C 96 54 94 80 76 78 C 68 77 66 68 72 64", 12),
                         ("M 16 74 H 48 C 60 74 60 92 48 91", 10)):
        s.rope(shape, "#d9fbef", width)


def roots(s):
    for shape in ("M 50 92 C 50 66 34 60 30 40 C 28 26 36 14 24 4",
                  "M 52 92 C 56 66 72 62 72 44 C 72 30 62 26 70 10", "M 50 92 C 38 80 20 82 12 66"):
        s.rope(shape, "#a8744a", 12.6 * s.places[-1].scale())
    for x, y, turn in ((20, 26, -60), (44, 34, 20), (80, 30, 30), (12, 56, -70), (60, 62, 50)):
        with s.at(x, y, .3, turn), s.at(-48, -48):
            leaf(s, "#8fd66f")


def beam(s):
    s.flat(path("M 48 40 L 96 6 V 76 Z"), "#fff3b8", .85)
    s.flat(path("M 48 40 L 96 22 V 60 Z"), "#fffdf0", .9)
    lantern(s, 36, 52, 1.45)


def falling_star(s):
    s.flat(path("M 96 0 L 46 36 L 62 52 Z"), "#fff3b8", .8)
    s.flat(path("M 74 -4 L 30 40 L 44 46 Z M 100 24 L 56 58 L 60 70 Z"), "#fff3b8", .5)
    s.part(star(40, 58, 35, 19, round=7, turn=-12), "#ffd54f", 6, 3)


def blessing(s):
    for flip in (False, True):
        with s.at(flip=flip, about=(48, 0)):
            s.part(path("M 40 62 C 26 66 6 60 0 44 Q 8 46 12 42 Q -2 32 0 14 Q 10 24 18 22 Q 14 10 18 2 C 34 "
                        "16 42 36 40 62 Z"), "#fffaf0", 5, 2.2)
    s.part(circle(48, 60, 21), GOLD, 4, 2.4)
    s.part(star(48, 60, 11, round=2), "#fff2bd", 1.6, 1, 2.6, False)


def moon_veil(s):
    s.part(path("M 66 6 A 44 44 0 1 0 92 62 A 36 36 0 0 1 66 6 Z"), "#e9d7ff", 7, 3)
    for at in ((72, 32, 10), (86, 14, 6), (58, 50, 5)):
        s.flat(sparkle(*at), "#fff3c8")


def claws(s):
    for x in (0, 22, 44):
        s.part(path("M", 18 + x, 6, "C", 34 + x, 30, 30 + x, 64, 8 + x, 92, "C", 14 + x, 62, 16 + x, 34,
                    18 + x, 6, "Z"), "#ffe3f0", 4, 2)


def cleave(s):
    s.part(path("M 6 78 C 10 30 50 2 92 14 C 60 22 36 44 30 84 Q 16 90 6 78 Z"), "#eaf3ff", 0, 3)
    blade(s, 12, 6, .86, 42)


def thrust(s):
    for y in (26, 66):
        s.stroke(path("M 6", y, "H 36"), "#f0f6ff", 5, .8)
    blade(s, 2, 0, 1, 90)


def wall_of_shields(s):
    for x, size in ((-26, .66), (26, .66), (0, .84)):
        shield(s, BLUE if x else RED, not x, x, 4 if x else 6, size)


def whirl(s):
    for turn in (0, 120, 240):
        with s.at(turn=turn, about=(48, 48)):
            s.part(path("M 48 40 C 44 18 58 2 84 2 C 74 12 72 22 70 30 C 64 40 58 42 48 40 Z"), "#e4ecfb", 5,
                   2.2)
    s.part(circle(48, 48, 11), GOLD, 3, 1.8)


def war_cry(s):
    horn(s)
    for shape in ("M 88 20 Q 98 40 88 62",):
        s.stroke(shape, "#fff3c8", 5)


def haste(s):
    with s.at(8, 4, .94):
        boots(s, "#7fd1a8")
    for y, start in ((30, 2), (52, -4), (74, 2)):
        s.stroke(path("M", start, y, "h 16"), "#f0fff8", 5)


def focus(s):
    s.part(path("M 2 48 Q 48 -4 94 48 Q 48 100 2 48 Z"), "#fff8ec", 5, 2.8)
    s.part(circle(48, 48, 21), "#7a68d8", 5, 2, 3, False)
    s.flat(circle(48, 48, 10), INK)
    s.flat(circle(41, 40, 6), WHITE)


def poison(s):
    vial(s, "#9ae05a")
    for at in ((22, 26, 6), (76, 20, 8), (82, 42, 5)):
        s.part(circle(*at), "#b6f07a", 2, 1.2, 2.4)


def sleep(s):
    for x, y, size in ((8, 46, 1.1), (44, 26, .8), (70, 8, .56)):
        with s.at(x, y, size):
            zed = path("M 4 6 H 32 L 4 38 H 34")
            s.edge(f'<path d="{zed}" fill="none"', 15)
            s.stroke(zed, INK, 15)
            s.stroke(zed, "#efe3ff", 8.5)


def silence(s):
    s.part(path("M 18 8 H 78 Q 92 8 92 22 V 56 Q 92 70 78 70 H 52 L 30 90 L 34 70 H 18 Q 4 70 4 56 V 22 Q 4 "
                "8 18 8 Z"), "#fff6ea", 5, 2.6)
    s.stroke(path("M 32 24 L 64 54 M 64 24 L 32 54"), INK, 14)
    s.stroke(path("M 32 24 L 64 54 M 64 24 L 32 54"), RED, 8)


def stun(s):
    s.stroke(path("M 48 60 C 20 62 14 40 36 36 C 66 30 84 48 74 66 C 62 88 18 86 8 60"), INK, 13)
    s.stroke(path("M 48 60 C 20 62 14 40 36 36 C 66 30 84 48 74 66 C 62 88 18 86 8 60"), "#ffe9a0", 7)
    for at in ((20, 20, 15), (54, 10, 12), (84, 26, 14)):
        s.part(star(*at, round=3), "#ffd54f", 2.4, 1.6)


def quake(s):
    s.part(soft([(4, 62), (28, 54), (40, 66), (54, 50), (70, 62), (92, 56), (92, 90), (4, 90)], 4), "#b98456",
           6, 2.6)
    s.stroke(path("M 52 54 L 44 68 L 56 76 L 48 90"), INK, 5)
    for x, y, size, turn in ((16, 10, .34, 10), (44, 0, .44, -14), (70, 18, .32, 24)):
        with s.at(x - 12, y, size, turn):
            stone(s)


def life_link(s):
    s.part(heart(34, 40, 31), RED, 5, 2.6)
    s.part(heart(66, 64, 25), PINK, 5, 2.6)
    s.gleam(20, 24, 6, 3.4)


def hourglass(s):
    s.part(path("M 22 14 H 74 C 74 36 58 42 54 48 C 58 54 74 60 74 82 H 22 C 22 60 38 54 42 48 C 38 42 22 36 "
                "22 14 Z"), "#dff2fb", 4, 2.4)
    s.flat(path("M 30 28 H 66 C 62 38 52 42 48 47 C 44 42 34 38 30 28 Z M 28 80 C 30 68 42 64 48 62 C 54 64 "
                "66 68 68 80 Z"), "#ffc95a")
    for y in (6, 80):
        s.part(box(14, y, 68, 11, 5), WOOD, 3, 1.8)


def ice(s):
    for turn in (0, 60, 120):
        with s.at(turn=turn, about=(48, 48)):
            shape = path("M 48 4 V 92 M 36 14 L 48 26 L 60 14 M 36 82 L 48 70 L 60 82")
            s.edge(f'<path d="{shape}" fill="none"', 12)
    for ink, width in ((INK, 12), ("#e3f7ff", 6.5)):
        for turn in (0, 60, 120):
            with s.at(turn=turn, about=(48, 48)):
                s.stroke(path("M 48 4 V 92 M 36 14 L 48 26 L 60 14 M 36 82 L 48 70 L 60 82"), ink, width)


def arrows(s):
    for x, y in ((-22, 8), (2, -8), (24, 10)):
        with s.at(x, y, .9, 45, (48, 48)):
            s.part(box(45, 10, 7, 72, 3), "#e0b27c", 1.5, 1)
            s.part(soft([(48, 100, 2), (60, 78), (37, 78)], 2), SILVER, 3, 1.6)
            s.part(soft([(48, 22), (60, 8), (60, -4), (48, 8), (37, -4), (37, 8)], 2), CORAL, 2, 1.2)


def own_star(s):
    for x, y, size in ((14, 20, 8), (84, 14, 10), (10, 78, 9), (86, 82, 7)):
        s.flat(sparkle(x, y, size), "#efe3ff")
    s.part(star(48, 50, 36, 19, round=7), "#ffd54f", 6, 3)


def star_chart(s):
    places = (10, 70), (30, 34), (56, 46), (72, 16), (88, 64)
    way = path("M", " L ".join(f"{x} {y}" for x, y in places))
    s.stroke(way, INK, 9)
    s.stroke(way, "#e6f4ff", 4.5)
    for x, y in places:
        s.part(star(x, y, 15, round=3), "#ffd54f", 2.4, 1.6)


def spring(s):
    for y, width, line in ((82, 44, 5), (82, 28, 4)):
        s.stroke(ellipse(48, y, width, width * .26), "#e6f8ff", line)
    with s.at(0, -10, .8, 0, (48, 48)):
        s.part(drop(48, 54, 40), "#a5e3f8", 8, 3)


def many_leaves(s):
    for x, y, size, turn in ((-20, 16, .62, -20), (22, -14, .6, 24), (20, 26, .58, 80)):
        with s.at(x, y, size, turn, (48, 48)):
            leaf(s, "#9ae07f")


SKILLS = {
    "fireball": (FIRE, fireball), "ember_rain": (FIRE, lambda s: rain(s, energy)),
    "burst": (FIRE, SIGNS["critical"]),
    "burning_heart": (FIRE, lambda s: (energy(s), s.part(heart(48, 68, 14), RED, 2, 1.4, 3, False))),
    "cold_flame": (WATER, lambda s: energy(s, "#5f8fe8", "#b9e6ff")),
    "wave": (WATER, wave), "bubble": (WATER, bubble), "ice": (WATER, ice), "spring": (WATER, spring),
    "healing_rain": (WATER, lambda s: rain(s, lambda s: s.part(drop(48, 54, 40), "#a5e3f8", 4, 2))),
    "gust": (WIND, gust), "arrows": (WIND, arrows), "haste": (WIND, haste), "feather": (WIND, feather),
    "roots": (NATURE, roots), "healing_leaf": (NATURE, leaf), "leaves": (NATURE, many_leaves),
    "poison": (NATURE, poison), "flower": (NATURE, potted_flower),
    "lantern_beam": (LIGHT, beam), "falling_star": (LIGHT, falling_star), "blessing": (LIGHT, blessing),
    "lightning": (LIGHT, bolt), "hourglass": (LIGHT, hourglass), "flame_bowl": (LIGHT, first_flame),
    "moon_veil": (NIGHT, moon_veil), "claws": (NIGHT, claws), "sleep": (NIGHT, sleep),
    "silence": (NIGHT, silence), "focus": (NIGHT, focus), "life_link": (NIGHT, life_link),
    "paw": (NIGHT, paw), "own_star": (NIGHT, own_star), "star_chart": (WATER, star_chart),
    "clock": (NIGHT, lambda s: clock(s, CORAL)),
    "love_potion": (NIGHT, lambda s: (vial(s, PINK), s.part(heart(48, 66, 12), "#fff0f2", 2, 1.4, 2.6, False))),
    "cleave": (IRON, cleave), "thrust": (IRON, thrust), "shield_wall": (IRON, wall_of_shields),
    "whirl": (IRON, whirl), "clash": (IRON, crossed_swords), "fist": (IRON, fist),
    "helmet": (IRON, helmet), "bell": (IRON, lambda s: big_bell(s, GOLD)), "horseshoe": (IRON, horseshoe),
    "war_cry": (EARTH, war_cry), "quake": (EARTH, quake), "stun": (EARTH, stun),
    "oak_heart": (EARTH, oak_heart),
    "armour": (EARTH, lambda s: armour(s, "#9fb2d8")),
}

# Which of them the keeper of the old lighthouse has written down.
NOTES = ("arrows blessing burning_heart clock ember_rain falling_star feather fireball focus healing_leaf healing_rain "
         "hourglass lantern_beam lightning love_potion poison roots silence stun wave whirl").split()

EMBLEMS = (lambda s: paw(s), crown, lambda s: plain_star(s), trophy, leaf, shell, lambda s: energy(s),
           moon_veil, crossed_swords, lambda s: gem(s), potted_flower, lambda s: lantern(s, 48, 50, 1.7))


def draw():
    for name, (color, paint) in SKILLS.items():
        skill(name, color, paint)
    for name in NOTES:
        in_frame("icon/item/notes_" + name, skill_notes, sign=SKILLS[name][1])
    skill("wenhao", LAVENDER, lambda s: question(s, "#8f7fd1"), False)
    for number, paint in enumerate(EMBLEMS, 1):
        color = (FIRE, WATER, WIND, EARTH, NIGHT, IRON)[number % 6]
        skill(f"{number}_icon", color, lambda s: (shield(s, lighter(color, .15), False, 0, 0, 1.06),
                                                  inside(s, paint)), False)


def inside(s, paint):
    with s.at(0, -2, .5, 0, (48, 48)):
        paint(s)


if __name__ == "__main__":
    draw()
