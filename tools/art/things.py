"""Small things in 96 x 96 units, as icons are: the signs of events, and what moves on their pages.

Each is called by its name in content/tables/events.txt, and takes the event's colour.
"""
from icons import *
from worn import RED, SNOW, flower_shape

THINGS = {}


def thing(*names, **options):
    """Keeps a drawing under its names; options tell one from another that is drawn alike."""
    def keep(draw):
        for name in names:
            THINGS[name] = lambda s, color: draw(s, color, **options)
        return draw
    return keep


def middle(s, x=0, y=0, size=1.0, turn=0, flip=False):
    """A place whose (0, 0) is the middle of the picture."""
    return s.at(48 + x, 48 + y, size, turn, flip=flip)


def ink_line(s, shape, color, width):
    s.stroke(shape, INK, width + 5)
    s.stroke(shape, color, width)


# Letters and paper

@thing("heart seal")
def heart_seal(s, c):
    s.part(star(48, 48, 44, 37, 12, 6), c, 6, 3)
    s.part(heart(48, 49, 21), lighter(c, .55), 4, 2, 2.8, False)


@thing("starry seal")
def star_seal(s, c):
    s.part(soft([(22, 44), (74, 44), (84, 92), (64, 82), (48, 94), (32, 82), (12, 92)], 3), GOLD, 4, 2)
    s.part(star(48, 40, 38, 32, 12, 5), c, 6, 3)
    s.part(star(48, 40, 18, round=3), "#fff0b8", 3, 1.6, 2.6, False)


@thing("envelope")
def letter(s, c):
    s.part(box(6, 20, 84, 58, 8), lighter(c, .25), 6, 2.6)
    s.part(path("M 8 26 Q 8 21 15 21 H 81 Q 88 21 88 26 L 54 54 Q 48 59 42 54 Z"), c, 4, 2, 3, False)
    s.part(heart(48, 52, 13), "#fff4f0", 3, 1.6, 2.6, False)


@thing("red letter")
def red_letter(s, c):
    s.part(box(20, 6, 56, 84, 8), RED, 6, 2.6)
    s.part(path("M 20 14 Q 20 6 28 6 H 68 Q 76 6 76 14 V 28 Q 48 48 20 28 Z"), lighter(RED, .14), 4, 2, 3, False)
    s.part(circle(48, 40, 12), GOLD, 3, 1.6, 2.6, False)
    s.part(box(43, 35, 10, 10, 1), "#fff0b8", 0, 0, 2.2, False)


@thing("folded wish")
def wish(s, c):
    s.part(soft([(10, 42), (70, 22), (88, 60), (30, 82)], 5), "#fffaf0", 5, 2.4)
    s.part(soft([(10, 42), (70, 22), (50, 60)], 4), lighter(c, .6), 3, 1.6, 2.8, False)
    with middle(s, 4, 8, .9):
        s.part(soft([(-8, -20), (6, -24), (14, 18), (0, 22)], 2), c, 2, 1.2)
    flower_shape(s, 54, 40, 9, c)


@thing("sealed exam", "sealed scroll", "scroll")
def scroll(s, c):
    s.part(soft([(20, 14), (80, 14), (76, 82), (16, 82)], 4), "#fff3d6", 5, 2.4)
    for y in (30, 42, 54):
        s.stroke(path("M 30", y, "H", 68 if y < 54 else 52), "#b79fb0", 3)
    for y in (12, 82):
        s.part(box(8, y - 8, 80, 16, 8), lighter(PARCHMENT, .2), 4, 2)
    s.part(circle(64, 66, 13), c, 4, 2)
    s.part(star(64, 66, 6.5), "#fff0b8", 0, 0, 0, False)


@thing("paper plane")
def paper_plane(s, c):
    s.part(soft([(6, 48), (92, 10), (62, 86), (44, 58)], 3), "#ffffff", 4, 2.4)
    s.part(soft([(92, 10), (44, 58), (36, 84)], 2), lighter(c, .3), 3, 1.6)
    s.part(soft([(92, 10), (44, 58), (62, 86)], 2), lighter(c, .7), 3, 1.6)


@thing("torn leaf")
def torn_leaf(s, c):
    s.part(soft([(14, 12), (82, 12), (82, 70, 2), (70, 80, 2), (58, 72, 2), (44, 86, 2), (30, 74, 2), (14, 84, 2)], 5), CREAM, 5, 2.4)
    s.part(path("M 14 18 Q 14 12 20 12 H 76 Q 82 12 82 18 V 32 H 14 Z"), c, 3, 1.8, 3, False)
    s.part(heart(48, 54, 14), RED, 3, 1.6, 2.6, False)
    for x in (30, 66):
        s.part(box(x - 4, 4, 8, 18, 4), SILVER, 2, 1)


@thing("errand list")
def errands(s, c):
    s.part(box(14, 10, 68, 80, 8), "#fffaf0", 6, 2.6)
    for y in (32, 50, 68):
        s.part(box(24, y - 7, 14, 14, 4), c, 1.6, 1, 2.4, False)
        s.stroke(path("M 46", y, "H 72"), "#a79fc0", 4)
        ink_line(s, path("M 27", y, "l 4 5 l 8 -11"), "#fff6d0", 3)
    s.part(box(30, 4, 36, 14, 6), GOLD, 3, 1.6)


@thing("folded map")
def folded_map(s, c):
    map_sheet(s)


@thing("torn map", "puzzle piece")
def piece(s, c):
    fragment(s, c, lambda s: s.stroke("M 20 74 Q 34 58 46 66 T 68 40", RED, 4.5))


@thing("stamped ticket", "ticket")
def stamped(s, c):
    ticket(s, c)


@thing("ticket drum")
def drum_of_tickets(s, c):
    s.part(soft([(20, 60), (8, 92), (88, 92), (76, 60)], 4), WOOD, 5, 2)
    s.part(circle(48, 46, 36), "#e6f0fb", 5, 2.8)
    for x, y, turn, tint in ((36, 52, -20, c), (58, 58, 26, CORAL), (54, 34, -40, "#8fd0a8")):
        with s.at(x, y, 1, turn):
            s.part(box(-11, -6, 22, 12, 2), tint, 2, 1, 2.2, False)
            s.flat(circle(-3, 0, 2.4), "#fff6d0")
    s.rope("M 84 46 H 94 V 32", GOLD, 5)
    s.gleam(30, 26, 9, 4)


# Cards, balls and games

def playing_card(s, x, y, turn, color, mark):
    with middle(s, x, y, 1, turn):
        s.part(box(-24, -35, 48, 70, 7), "#fffaf0", 4, 2.2)
        s.part(box(-18, -29, 36, 58, 4), color, 2, 1, 2.4, False)
        mark(s)


def star_mark(s):
    s.part(star(0, 0, 14, round=3), "#fff0b8", 2, 1.2, 2.4, False)


@thing("paired cards")
def pair_of_cards(s, c):
    playing_card(s, -15, 2, -13, c, star_mark)
    playing_card(s, 16, 3, 12, c, star_mark)


@thing("hero card", "month card", "little card", "card")
def one_card(s, c):
    playing_card(s, 0, 0, 9, c, star_mark)


@thing("king's card")
def kings_card(s, c):
    def mark(s):
        with s.at(-19, -19, .4):
            crown(s)
    playing_card(s, 0, 0, 8, c, mark)


@thing("scratched card")
def scratch(s, c):
    s.part(box(8, 18, 80, 62, 9), c, 6, 2.6)
    s.part(box(18, 36, 60, 34, 5), "#c3cbe0", 2, 1, 2.6, False)
    s.stroke("M 24 60 L 38 44 L 42 60 L 56 42 L 60 58 L 70 46", "#fff6d0", 8)
    s.part(star(36, 53, 8), GOLD, 1.6, 1, 2.2, False)
    s.part(circle(76, 76, 15), GOLD, 4, 2)


@thing("numbered ball")
def numbered_ball(s, c, digit="7"):
    s.part(circle(48, 49, 41), c, 8, 3)
    s.part(circle(46, 47, 21), "#fffaf0", 2, 0, 2.8, False)
    ink_line(s, "M 38 38 H 55 L 44 58", RED, 3)
    s.gleam(26, 26, 9, 4.5)


@thing("lucky digit")
def lucky(s, c):
    s.part(box(12, 10, 72, 78, 14), c, 7, 3)
    s.part(box(24, 22, 48, 54, 8), "#2f2a5a", 2, 0, 2.8, False)
    ink_line(s, "M 36 34 H 61 L 44 66", "#ffe27a", 6)


@thing("golden die", "die")
def die(s, c):
    s.part(soft([(48, 6), (88, 28), (88, 68), (48, 92), (8, 68), (8, 28)], 9), GOLD, 0, 0)
    s.flat(soft([(48, 10), (82, 29), (48, 48), (14, 29)], 6), "#ffe49a")
    s.flat(soft([(50, 52), (84, 33), (84, 66), (50, 86)], 6), darker(GOLD, .2))
    for x, y in ((48, 29), (24, 46), (34, 68), (60, 66), (74, 44)):
        s.flat(ellipse(x, y, 5, 4.4), INK)
    s.stroke(soft([(48, 6), (88, 28), (88, 68), (48, 92), (8, 68), (8, 28)], 9))


@thing("domino")
def domino(s, c):
    with middle(s, 0, 0, 1, 12):
        s.part(box(-20, -40, 40, 80, 8), "#fffaf0", 6, 2.6)
        s.stroke("M -18 0 H 18", width=3)
        for x, y in ((-8, -28), (8, -12), (-8, 12), (8, 12), (-8, 28), (8, 28)):
            s.flat(circle(x, y, 4.4), c)


@thing("marble jar", balls=(CORAL, "#8fd0ff", "#ffe27a", "#c9a0f5"))
@thing("savings jar", "jar", balls=(GOLD, "#ffd97a", "#f0a83c", GOLD))
def jar(s, c, balls):
    s.part(path("M 28 22 H 68 C 88 34 88 52 84 74 Q 82 92 66 92 H 30 Q 14 92 12 74 C 8 52 8 34 28 22 Z"), "#e3f2fb", 5, 2.8)
    for i, (x, y) in enumerate(((28, 78), (48, 80), (68, 78), (38, 63), (58, 63), (26, 58), (72, 60), (48, 48))):
        s.part(circle(x, y, 10), balls[i % 4], 3, 1.4, 2.2, False)
    s.part(box(22, 8, 52, 18, 6), c, 4, 2)
    s.gleam(22, 48, 9, 4, -70)


@thing("starry ballot")
def ballot(s, c):
    s.part(soft([(36, 4), (74, 12), (66, 50), (28, 42)], 3), "#fffaf0", 3, 2)
    s.part(star(51, 24, 10), GOLD, 2, 1.2, 2.2, False)
    s.part(box(8, 40, 80, 50, 8), c, 7, 2.8)
    s.part(box(24, 44, 48, 8, 4), INK, 0, 0, 1, False)
    s.part(star(48, 70, 14), "#fff0b8", 2.4, 1.4, 2.6, False)


@thing("brass capsule", "silver capsule", "capsule")
def capsule(s, c):
    s.part(circle(48, 48, 41), "#fff6ec", 7, 3)
    s.part(path("M 7 48 A 41 41 0 0 0 89 48 Z"), c, 7, 0, 3, False)
    s.part(box(6, 43, 84, 11, 5), GOLD, 2, 1.4, 2.8, False)
    s.part(star(48, 27, 9), "#ffd97a", 1.4, 1, 2, False)
    s.gleam(26, 24, 9, 4.4)


@thing("chalk board")
def chalk_board(s, c):
    s.part(box(6, 10, 84, 64, 6), WOOD, 5, 2.6)
    s.part(box(13, 17, 70, 50, 3), mix(c, "#2f5a50", .7), 3, 0, 2.6, False)
    s.stroke("M 48 26 A 15 15 0 1 1 47.9 26 M 24 30 L 34 34 M 64 54 H 74", "#f3fff6", 4)
    s.rope("M 24 76 L 14 92 M 72 76 L 82 92", WOOD, 6)


@thing("question bell")
def question_bell(s, c):
    big_bell(s, c)
    ink_line(s, "M 41 38 C 41 28 56 28 55 39 C 54 46 48 45 48 53 M 48 61 V 61.4", "#fff6d0", 4)


@thing("height mark")
def ruler(s, c):
    with middle(s, 0, 0, 1, 8):
        s.part(box(-18, -44, 36, 88, 6), lighter(c, .2), 6, 2.6)
        for i in range(7):
            s.stroke(path("M 16", -34 + i * 11, "h", -16 if i % 2 else -10), INK, 3)
        s.part(soft([(-40, -22), (-18, -12), (-40, -2)], 3), RED, 3, 1.6)


# Bells, clocks and wheels

@thing("school bell", "bell")
def big_bell(s, c):
    s.part(circle(48, 82, 10), WOOD, 3, 1.6)
    s.part(path("M 8 76 C 24 62 14 14 48 12 C 82 14 72 62 88 76 Q 48 92 8 76 Z"), c, 8, 3)
    s.part(circle(48, 9, 7), GOLD, 2, 1.4)
    s.stroke("M 18 66 Q 48 78 78 66", darker(c, .4), 3, .7)
    s.gleam(32, 32, 10, 4, -70)


@thing("flower clock")
def flower_clock(s, c):
    for i in range(10):
        with s.at(turn=i * 36, about=(48, 48)):
            s.part(ellipse(48, 14, 12, 14), c if i % 2 else lighter(c, .35), 3, 1.8)
    clock_face(s, 48, 48, 27)


def clock_face(s, x, y, size):
    s.part(circle(x, y, size), "#fffaf0", 3, 1.6, 3)
    for i in range(12):
        angle = i * math.tau / 12
        s.flat(circle(x + size * .76 * math.cos(angle), y + size * .76 * math.sin(angle), 2 if i % 3 else 3), INK)
    s.stroke(path("M", x, y, "V", y - size * .56, "M", x, y, "L", x + size * .4, y + size * .2), width=4)
    s.flat(circle(x, y, 3.4), GOLD)


@thing("midnight clock", "clock")
def clock(s, c):
    s.part(soft([(48, 2), (90, 30), (84, 92), (12, 92), (6, 30)], 8), c, 7, 3)
    s.part(circle(48, 50, 31), GOLD, 4, 2, 3, False)
    s.part(circle(48, 50, 25), "#fffaf0", 3, 0, 2.6, False)
    s.stroke("M 48 50 V 31 M 48 50 V 36", width=4.5)
    for x, y in ((48, 29), (69, 50), (48, 71), (27, 50)):
        s.flat(circle(x, y, 2.8), INK)


@thing("sand glass", "hourglass")
def sand_glass(s, c):
    s.part(path("M 27 14 H 69 Q 69 38 53 48 Q 69 58 69 82 H 27 Q 27 58 43 48 Q 27 38 27 14 Z"), "#e3f2fb", 4, 2.6)
    s.flat(path("M 34 28 H 62 Q 58 40 48 46 Q 38 40 34 28 Z"), c)
    s.flat(path("M 31 80 Q 36 64 48 62 Q 60 64 65 80 Z"), c)
    s.stroke("M 48 46 V 63", c, 3)
    for y in (4, 80):
        s.part(box(17, y, 62, 13, 6), WOOD, 4, 2)


def wheel(s, c, mark):
    colors = c, "#fff0d0", lighter(c, .45), GOLD
    s.part(circle(48, 48, 44), GOLD, 5, 2.8)
    s.part(circle(48, 48, 36), "#fff6e3", 0, 0, 2.8, False)
    for i in range(8):
        a, b = math.radians(i * 45), math.radians(i * 45 + 45)
        s.flat(path("M 48 48 L", 48 + 35 * math.cos(a), 48 + 35 * math.sin(a), "A 35 35 0 0 1", 48 + 35 * math.cos(b), 48 + 35 * math.sin(b), "Z"), colors[i % 4])
    s.part(circle(48, 48, 17), lighter(c, .2), 3, 1.8, 3, False)
    mark(s)


@thing("moon wheel")
def moon_wheel(s, c):
    wheel(s, c, lambda s: s.flat("M 51 37 A 11 11 0 1 0 59 52 A 10 10 0 0 1 51 37 Z", "#fff6d0"))


@thing("sun wheel")
def sun_wheel(s, c):
    wheel(s, mix(c, "#f39a3d", .5), lambda s: s.flat(star(48, 48, 13, 8, 8, 1), "#fff6d0"))


@thing("paper pinwheel", "pinwheel")
def pinwheel(s, c):
    s.rope("M 48 48 L 56 94", WOOD, 6)
    for i in range(4):
        with s.at(turn=i * 90 + 10, about=(48, 44)):
            s.part(soft([(48, 44), (48, 4), (78, 16)], 4), c if i % 2 else "#fff0b8", 4, 2)
    s.part(circle(48, 44, 7), GOLD, 2, 1.4)


@thing("big button", "button")
def button_(s, c):
    s.part(circle(48, 48, 42), c, 8, 3)
    s.part(circle(48, 48, 30), lighter(c, .15), -3, 0, 2.8, False)
    for x, y in ((38, 38), (58, 38), (38, 58), (58, 58)):
        s.flat(circle(x, y, 5.4), INK)
    s.stroke("M 38 38 L 58 58 M 58 38 L 38 58", "#fff0d8", 4)


# Boxes, bags and parcels

@thing("tied parcel", "parcel", "welcome parcel")
def parcel(s, c):
    s.part(box(8, 26, 80, 60, 7), mix("#d9a870", c, .25), 7, 2.8)
    s.part(box(41, 26, 12, 60), c, 2, 1, 2.6, False)
    s.part(box(8, 50, 80, 12), c, 2, 1, 2.6, False)
    for flip in (False, True):
        with s.at(47, 24, flip=flip):
            s.part(path("M 0 2 C 8 -18 32 -20 30 -6 C 28 4 12 8 0 2 Z"), lighter(c, .3), 3, 1.8)
    s.part(circle(47, 24, 7), lighter(c, .3), 2, 1.2)


@thing("open parcel")
def open_parcel(s, c):
    s.glow(48, 40, 44, "#fff0b0", .9)
    s.part(star(48, 26, 17, round=4), "#ffd97a", 3, 1.8)
    s.part(soft([(10, 46), (2, 28), (34, 34), (40, 48)], 4), lighter(c, .3), 4, 2)
    s.part(soft([(86, 46), (94, 28), (62, 34), (56, 48)], 4), lighter(c, .3), 4, 2)
    s.part(box(10, 44, 76, 46, 6), c, 7, 2.6)
    s.part(box(41, 44, 14, 46), "#fff0d8", 2, 1, 2.6, False)


@thing("three gifts")
def three_gifts(s, c):
    for x, y, size, color in ((-8, -2, .56, "#8fd0a8"), (50, -2, .56, "#8fb8f0"), (18, 34, .62, c)):
        with s.at(x, y, size):
            gift(s, color)


@thing("ribboned box", "gift box")
def gift_box(s, c):
    gift(s, c)


@thing("market crate", "crate")
def crate(s, c):
    for x, color in ((26, RED), (48, "#f5b94a"), (70, "#8fc96a")):
        s.part(circle(x, 36, 14), color, 4, 2)
    s.part(box(8, 42, 80, 46, 5), lighter(WOOD, .15), 6, 2.6)
    for y in (56, 71):
        s.stroke(path("M 10", y, "H 86"), darker(WOOD, .3), 3)
    for x in (18, 78):
        s.part(box(x - 6, 42, 12, 46, 3), c, 2, 1.4, 2.6, False)


@thing("golden chest", "blue chest", "sunken chest", "chest")
def tinted_chest(s, c):
    s.part(box(8, 42, 80, 46, 8), c, 7, 2.6)
    s.part(path("M 8 46 V 36 Q 8 14 30 14 H 66 Q 88 14 88 36 V 46 Z"), lighter(c, .18), 5, 2.8)
    for x in (20, 68):
        s.part(path("M", x, 15.5, "h 9 v 72 h -9 Z"), GOLD, 2, 1.2, 2.4, False)
    s.part(box(6, 42, 84, 8, 3), GOLD, 2, 1.4, 2.6, False)
    s.part(box(38, 38, 20, 24, 6), "#ffe49a", 3, 1.6, 2.8, False)
    s.flat(circle(48, 49, 4), INK)


@thing("three coffers")
def coffers(s, c):
    for x, y, size, color in ((-6, 2, .54, "#8fa8d8"), (50, 2, .54, "#8fc9a0"), (19, 34, .62, c)):
        with s.at(x, y, size):
            tinted_chest(s, color)


@thing("open purse", "lucky bag", "bag")
def purse(s, c):
    pouch(s, c, lambda s: s.part(star(48, 62, 15, round=3), "#ffe49a", 2.4, 1.4, 2.6, False))


@thing("leather satchel", "satchel")
def satchel(s, c):
    s.rope("M 20 40 C 16 2 80 2 76 40", darker(c, .1), 7)
    s.part(box(10, 34, 76, 54, 10), c, 7, 2.8)
    s.part(path("M 8 42 Q 8 32 18 32 H 78 Q 88 32 88 42 L 82 64 H 14 Z"), lighter(c, .18), 5, 2.2)
    s.part(box(40, 56, 16, 18, 5), GOLD, 3, 1.6)


@thing("tied bundle", "bundle")
def bundle(s, c, wings=False):
    if wings:
        for flip in (False, True):
            with s.at(48, 50, flip=flip):
                s.part(path("M 24 -6 C 34 -30 50 -28 46 -14 C 52 -8 48 4 38 6 C 34 10 28 8 24 4 Z"), "#ffffff", 3, 1.8)
    s.part(path("M 30 32 C 2 44 6 90 34 90 H 62 C 90 90 94 44 66 32 Z"), c, 8, 2.8)
    for x, y in ((30, 60), (52, 52), (66, 70), (42, 78)):
        s.flat(circle(x, y, 4.4), lighter(c, .6), .9)
    s.part(path("M 48 34 C 32 30 20 14 28 8 C 36 10 44 18 48 26 C 52 18 60 10 68 8 C 76 14 64 30 48 34 Z"), lighter(c, .2), 3, 2)


@thing("winged bundle")
def winged(s, c):
    bundle(s, c, True)


@thing("wicker basket", "picnic basket", "basket")
def basket(s, c):
    s.rope("M 18 50 C 14 0 82 0 78 50", WOOD, 7)
    s.part(path("M 14 48 C 20 26 74 26 82 48 Z"), lighter(c, .25), 4, 2)
    s.stroke("M 30 46 Q 32 36 36 34 M 50 46 V 32 M 68 46 Q 66 36 62 34", WHITE, 5, .9)
    s.part(path("M 8 46 H 88 L 80 84 Q 78 90 72 90 H 24 Q 18 90 16 84 Z"), "#d9a466", 7, 2.8)
    for y in (58, 70):
        s.stroke(path("M 13", y, "H 84"), darker(WOOD, .2), 3, .7)
    for x in (28, 42, 56, 70):
        s.stroke(path("M", x, 49, "V 88"), darker(WOOD, .2), 2.6, .6)


@thing("hanging basket", "balloon basket")
def balloon_basket(s, c):
    s.part(path("M 48 2 C 80 2 88 32 66 56 H 30 C 8 32 16 2 48 2 Z"), c, 7, 2.8)
    s.flat(path("M 48 4 C 60 10 64 34 54 55 H 42 C 32 34 36 10 48 4 Z"), lighter(c, .55))
    s.stroke("M 34 57 L 38 70 M 62 57 L 58 70", width=3)
    s.part(box(33, 69, 30, 22, 5), "#d9a466", 4, 2)


@thing("parcel cart", "flower cart", "wagon")
def cart(s, c):
    for x, y, color in ((20, 22, CORAL), (52, 18, "#8fb8f0")):
        s.part(box(x, y, 26, 28, 4), color, 4, 2)
        s.part(box(x + 10, y, 6, 28), GOLD, 1, .8, 2.2, False)
    s.part(path("M 8 44 H 84 L 76 72 H 18 Z"), c, 6, 2.6)
    s.rope("M 82 48 L 94 38", WOOD, 6)
    for x in (30, 66):
        s.part(circle(x, 76, 14), WOOD, 4, 2)
        s.part(circle(x, 76, 5), GOLD, 1, 1, 2.2, False)


@thing("parcel boat", "lantern boat", "boat")
def boat(s, c):
    s.glow(48, 34, 36, "#ffe9a0", .8)
    s.part(soft([(36, 18), (60, 18), (66, 50), (30, 50)], 8), "#ffcf7a", 5, 2.2)
    s.part(soft([(32, 20), (48, 6), (64, 20)], 4), RED, 3, 1.8)
    s.part(path("M 4 50 Q 48 62 92 50 C 88 78 74 88 48 88 C 22 88 8 78 4 50 Z"), c, 7, 2.8)
    s.stroke("M 12 66 Q 48 76 84 66", lighter(c, .5), 3.4, .8)


@thing("dragon prow")
def dragon_prow(s, c):
    s.part(path("M 8 70 Q 40 84 92 70 Q 84 92 52 92 Q 20 92 8 70 Z"), WOOD, 6, 2.6)
    s.part(path("M 30 76 C 20 50 26 28 44 20 C 58 8 84 14 90 30 C 92 42 78 46 66 42 C 56 44 56 58 64 74 Z"), c, 7, 2.8)
    s.part(path("M 44 20 L 34 4 L 54 14 L 56 2 L 66 14 Z"), GOLD, 3, 1.8)
    s.part(circle(62, 25, 6), "#fffaf0", 1, 0, 2.6, False)
    s.flat(circle(64, 25, 3), INK)
    s.stroke("M 68 36 Q 78 38 86 34", width=3)
    for y in (48, 60):
        s.stroke(path("M 30", y, "q 8 6 18 0"), lighter(c, .5), 3.4, .8)


# Cloth

@thing("velvet cloak", "cloak")
def cloak(s, c):
    s.part(path("M 34 14 Q 48 6 62 14 C 76 36 86 66 90 86 Q 74 94 62 86 Q 48 94 34 86 Q 22 94 6 86 C 10 66 20 36 34 14 Z"), c, 8, 2.8)
    s.part(path("M 28 20 C 24 8 72 8 68 20 C 62 34 34 34 28 20 Z"), "#fff6ec", 4, 2)
    s.part(circle(48, 28, 6), GOLD, 2, 1.2)
    s.stroke("M 36 40 Q 30 62 28 82 M 60 40 Q 66 62 68 82", darker(c, .4), 3, .6)


@thing("silk gown", "dress")
def gown(s, c):
    s.part(path("M 34 8 L 40 16 Q 48 22 56 16 L 62 8 L 68 14 L 62 42 C 76 56 86 74 90 88 Q 70 96 48 90 Q 26 96 6 88 C 10 74 20 56 34 42 L 28 14 Z"), c, 7, 2.8)
    s.part(box(32, 38, 32, 9, 4), GOLD, 2, 1.4, 2.6, False)
    for x, y in ((28, 74), (48, 66), (68, 74), (40, 82), (58, 82)):
        s.flat(sparkle(x, y, 6), "#fffbe8")


@thing("bath robe", "snowy robe", "robe")
def robe(s, c):
    s.part(path("M 32 12 H 64 L 92 40 L 78 56 L 70 48 V 90 H 26 V 48 L 18 56 L 4 40 Z"), c, 7, 2.8)
    s.part(path("M 34 12 L 48 44 L 62 12 L 72 16 L 52 58 H 44 L 24 16 Z"), "#fffaf5", 3, 1.6, 2.6, False)
    s.part(box(25, 56, 46, 10, 4), lighter(c, .5), 2, 1.2, 2.6, False)


@thing("bow tie", "silver bow", "bow")
def bow_(s, c):
    for flip in (False, True):
        with s.at(48, 48, flip=flip):
            s.part(path("M 2 0 C 12 -26 38 -34 44 -22 C 48 -4 48 14 42 24 C 34 32 12 20 2 0 Z"), c, 6, 2.6)
            s.stroke("M 10 0 Q 22 -8 32 -6 M 10 4 Q 22 10 30 12", darker(c, .4), 3, .7)
    s.part(box(38, 35, 20, 27, 8), lighter(c, .3), 4, 2)


@thing("paired mittens")
def mittens(s, c):
    s.stroke("M 26 16 Q 48 -6 70 16", darker(c, .2), 4)
    for x, flip, color in ((28, False, c), (68, True, lighter(c, .35))):
        with s.at(x, 50, .95, flip=flip):
            s.part(path("M -16 -24 H 14 C 22 0 22 30 0 36 C -18 36 -22 16 -18 -2 C -26 4 -34 -6 -26 -14 Z"), color, 5, 2.4)
            s.part(box(-19, -36, 36, 16, 6), "#fffaf5", 3, 1.8)
            s.part(heart(0, 8, 7), "#fff6ec", 0, 0, 2, False)


@thing("buckled boots", "little boots", "boots")
def boots(s, c):
    for x, y, color in ((-18, -4, darker(c, .12)), (8, 2, c)):
        with s.at(x + 34, y + 46):
            s.part(path("M -14 -40 H 12 C 12 -10 14 2 24 8 C 36 12 38 26 34 34 H -12 C -18 20 -16 -10 -14 -40 Z"), color, 6, 2.6)
            s.part(box(-17, -42, 32, 11, 5), lighter(color, .3), 2, 1.4)
            s.part(box(-14, -8, 28, 8, 3), GOLD, 2, 1.2, 2.4, False)


@thing("clothes hanger")
def hanger(s, c):
    s.rope("M 48 34 V 26 C 62 24 62 6 48 6 C 40 6 36 12 38 18", SILVER, 6)
    s.part(soft([(48, 30), (92, 62), (86, 74), (48, 46), (10, 74), (4, 62)], 5), WOOD, 4, 2)
    s.part(path("M 26 62 L 48 46 L 70 62 L 78 92 H 18 Z"), c, 6, 2.4)


@thing("plump pillow", "pillow")
def pillow(s, c):
    with middle(s, 0, 0, 1, -10):
        s.part(path("M -40 -26 C -20 -18 20 -18 40 -26 C 46 -10 46 14 40 28 C 20 20 -20 20 -40 28 C -46 14 -46 -10 -40 -26 Z"), c, 8, 2.8)
        s.part(star(0, 1, 14), "#ffffff", 2, 1.2, 2.4, False)
        for x, y in ((-41, -27), (41, -27), (-41, 29), (41, 29)):
            s.part(circle(x, y, 5), GOLD, 1.6, 1)


@thing("rolled carpet")
def carpet_(s, c):
    s.part(soft([(20, 52), (92, 62), (84, 88), (14, 80)], 4), c, 5, 2.4)
    s.stroke("M 26 62 L 84 70 M 22 72 L 80 80", GOLD, 3.6)
    s.part(path("M 14 34 L 70 24 C 88 26 88 54 72 56 L 18 74 Z"), lighter(c, .15), 6, 2.6)
    s.part(circle(20, 54, 19), lighter(c, .35), 4, 2)
    s.stroke("M 20 54 m 0 -10 a 10 10 0 1 1 -10 10 a 6 6 0 0 1 12 0", darker(c, .3), 3.4)


@thing("tailor's scissors", "scissors")
def scissors(s, c):
    for flip in (False, True):
        with middle(s, 0, 0, 1, 0, flip):
            s.part(soft([(-3, 8), (20, -44), (25, -38), (8, 12)], 2), SILVER, 4, 2.2)
            s.rope(ellipse(-17, 27, 11, 13), c, 7)
    s.part(circle(48, 54, 5), GOLD, 1.4, 1)


@thing("silver needle", "needle")
def needle(s, c):
    s.stroke("M 30 74 C 2 92 -2 44 28 46 C 56 48 50 92 80 86", c, 5)
    with middle(s, 4, -4, 1, 40):
        s.part(soft([(0, 48), (-6, -30), (0, -46), (6, -30)], 3), SILVER, 3, 2)
        s.flat(ellipse(0, -30, 2.2, 6), INK)


@thing("thread spool")
def spool(s, c):
    s.part(box(24, 24, 48, 50, 5), c, 7, 2.4)
    for y in range(32, 72, 8):
        s.stroke(path("M 26", y, "L 70", y + 4), darker(c, .35), 2.6, .7)
    for y in (10, 72):
        s.part(box(14, y, 68, 16, 7), lighter(WOOD, .2), 4, 2)
    s.stroke("M 70 60 Q 94 56 88 84", c, 4)


@thing("fitting mirror")
def mirror(s, c):
    s.part(box(28, 82, 40, 10, 4), WOOD, 3, 1.6)
    s.part(ellipse(48, 42, 33, 39), c, 5, 2.8)
    s.part(ellipse(48, 42, 25, 31), "#d9effb", 3, 0, 2.8, False)
    s.stroke("M 36 48 L 54 22 M 46 58 L 62 36", WHITE, 5, .9)


@thing("grand wardrobe")
def wardrobe(s, c):
    s.part(box(10, 8, 76, 80, 6), c, 7, 2.8)
    s.part(box(4, 4, 88, 12, 5), lighter(c, .25), 3, 2)
    s.part(box(18, 22, 60, 58, 3), "#5a3f5a", 0, 0, 2.6, False)
    for x, color in ((28, CORAL), (42, "#8fd0a8"), (56, "#8fb8f0")):
        s.part(soft([(x, 28), (x + 10, 28), (x + 13, 70), (x - 3, 70)], 2), color, 2, 1.2, 2.2, False)
    for x in (4, 74):
        s.part(soft([(x, 20), (x + 18, 24), (x + 18, 78), (x, 84)], 3), lighter(c, .1), 3, 2)


# Kitchen

@thing("warm loaf", "loaf")
def loaf(s, c):
    s.stroke("M 34 18 q -8 -8 0 -16 M 52 16 q -8 -8 0 -16 M 70 20 q -8 -8 0 -16", "#d9c9e0", 4)
    s.part(path("M 8 62 C 2 34 24 22 48 22 C 72 22 94 34 88 62 Q 88 84 72 84 H 24 Q 8 84 8 62 Z"), "#e0a058", 8, 2.8)
    for x in (26, 44, 62):
        s.stroke(path("M", x, 34, "q 10 8 8 20"), "#fff0c8", 6)


@thing("steaming pot", "pot")
def pot(s, c, lid="#fff0d8"):
    s.stroke("M 34 20 q -8 -9 0 -18 M 54 20 q -8 -9 0 -18", "#d9c9e0", 4.5)
    s.part(ellipse(48, 36, 36, 10), lid, 3, 2)
    s.part(path("M 12 38 Q 48 54 84 38 C 90 70 78 90 48 90 C 18 90 6 70 12 38 Z"), c, 8, 2.8)
    for x in (4, 78):
        s.part(box(x, 48, 14, 11, 5), WOOD, 2, 1.4)
    flower_shape(s, 48, 66, 8, "#fff6ec")


@thing("copper pan", "pan")
def pan(s, c):
    s.rope("M 62 40 L 92 16", WOOD, 9)
    s.part(ellipse(40, 56, 36, 26), c, 7, 2.8)
    s.part(ellipse(40, 52, 28, 17), darker(c, .35), 0, 0, 2.6, False)
    for x, y in ((30, 50), (48, 46), (44, 60)):
        s.part(path("M", x - 9, y + 4, "C", x - 9, y - 8, x + 9, y - 8, x + 9, y + 4, "Q", x, y + 9, x - 9, y + 4, "Z"), "#b5693f", 2, 1.4, 2, False)


@thing("cauldron")
def cauldron(s, c):
    for x, y, r in ((34, 16, 7), (54, 9, 5), (64, 20, 8)):
        s.part(circle(x, y, r), lighter(c, .5), 2, 1.4)
    s.part(path("M 14 34 C 0 60 14 88 48 88 C 82 88 96 60 82 34 Z"), "#5a5490", 8, 2.8)
    s.part(ellipse(48, 34, 38, 11), STEEL, 3, 2)
    s.flat(ellipse(48, 34, 29, 6.5), c)


@thing("grinning pumpkin")
def pumpkin(s, c):
    s.part(path("M 46 20 C 44 10 50 4 58 4 L 60 12 C 54 12 54 16 54 22 Z"), LEAF, 3, 1.6)
    s.part(path("M 48 18 C 80 8 96 34 90 60 C 86 84 66 90 48 88 C 30 90 10 84 6 60 C 0 34 16 8 48 18 Z"), "#f39a3d", 8, 2.8)
    s.stroke("M 32 20 Q 18 50 32 86 M 64 20 Q 78 50 64 86", darker("#f39a3d", .35), 3, .6)
    for x in (32, 64):
        s.flat(soft([(x - 9, 50), (x, 36), (x + 9, 50)], 2), "#5a2a3a")
    s.flat(path("M 22 60 L 34 66 L 42 60 L 48 67 L 54 60 L 62 66 L 74 60 Q 66 82 48 82 Q 30 82 22 60 Z"), "#5a2a3a")


@thing("leaf cake")
def leaf_cake(s, c):
    s.part(soft([(48, 8), (92, 82), (4, 82)], 12), c, 8, 2.8)
    s.stroke("M 48 14 L 30 80 M 48 14 L 66 80", darker(c, .35), 3, .7)
    s.rope("M 22 54 L 78 66 M 74 54 L 20 68", CREAM, 5)


@thing("moon cake")
def moon_cake(s, c):
    s.part(star(48, 50, 44, 39, 12, 7), "#e0a860", 9, 3)
    s.part(circle(48, 48, 28), "#f0c07a", 3, 0, 2.8, False)
    s.part("M 54 30 A 19 19 0 1 0 66 56 A 17 17 0 0 1 54 30 Z", "#fff0c0", 2, 1.2, 2.4, False)


@thing("bone biscuit", "biscuit")
def bone(s, c):
    with middle(s, 0, 0, 1, -28):
        s.part(path("M -22 -9 C -26 -26 -46 -20 -40 -6 C -52 2 -42 22 -28 14 C -24 10 -22 9 -20 9 H 20 C 22 9 24 10 28 14 C 42 22 52 2 40 -6 C 46 -20 26 -26 22 -9 Z"),
               "#eec07a", 6, 2.8)
        for x in (-14, 0, 14):
            s.flat(circle(x, 1, 3), "#b5793f")


@thing("cocoa cup", "cocoa")
def cocoa(s, c):
    drink(s, c)


@thing("crystal teapot", "teapot")
def teapot(s, c):
    s.rope("M 76 44 C 98 36 98 74 74 74", c, 7)
    s.part(path("M 22 62 L 4 34 L 14 30 L 34 48 Z"), c, 4, 2)
    s.part(path("M 20 54 C 20 30 78 30 78 54 C 84 78 68 90 48 90 C 30 90 14 78 20 54 Z"), lighter(c, .2), 8, 2.8)
    s.part(path("M 28 36 Q 48 22 70 36 Q 48 46 28 36 Z"), c, 3, 1.8)
    s.part(circle(48, 22, 7), GOLD, 2, 1.2)
    s.flat(sparkle(42, 62, 12), WHITE)


@thing("water jug", "jug")
def jug(s, c):
    s.rope("M 66 30 C 96 28 92 70 68 68", c, 7)
    s.part(path("M 28 12 H 62 L 60 30 C 82 44 78 90 46 90 C 14 90 10 44 32 30 Z"), c, 8, 2.8)
    s.part(ellipse(45, 13, 18, 6), lighter(c, .6), 1, 1, 2.8, False)
    s.part(drop(45, 60, 13), "#e6fbff", 2, 1.4, 2.4, False)


# Plants and beasts

def stem(s, x0, y0, x1, y1):
    ink_line(s, path("M", x0, y0, "Q", (x0 + x1) / 2 + 6, (y0 + y1) / 2, x1, y1), "#6fae6a", 5)


@thing("white snowdrop", "snowdrop")
def snowdrop(s, c):
    s.flat(ellipse(48, 86, 38, 8), SNOW)
    ink_line(s, "M 44 86 C 40 50 40 18 60 18 C 70 18 72 26 70 32", "#6fae6a", 5)
    for flip in (False, True):
        with s.at(70, 32, flip=flip):
            s.part(path("M 0 0 C 14 2 20 20 12 32 C 4 28 0 14 0 0 Z"), "#ffffff", 4, 2)
    s.part(path("M 70 32 C 78 40 78 54 70 62 C 62 54 62 40 70 32 Z"), "#ffffff", 4, 2)
    s.part(path("M 42 84 C 22 78 16 56 20 40 C 34 48 42 64 42 84 Z"), LEAF, 4, 2)


@thing("blossom branch")
def branch(s, c):
    s.rope("M 4 84 C 30 78 50 54 92 18 M 44 62 Q 50 40 44 22 M 66 42 Q 80 46 90 56", "#8a5d6a", 7)
    for x, y, size in ((44, 18, 11), (90, 58, 10), (30, 72, 10), (64, 40, 12), (84, 20, 11)):
        flower_shape(s, x, y, size, lighter(c, .45))


@thing("petal", "pink petal")
def petal(s, c):
    with middle(s, 0, 0, 1, 28):
        s.part(path("M 0 44 C -38 16 -30 -34 -8 -42 L 0 -30 L 8 -42 C 30 -34 38 16 0 44 Z"), lighter(c, .1), 8, 3)
        s.stroke("M 0 34 V -8", lighter(c, .7), 4, .8)


@thing("magic bean", "golden bean", "beanstalk")
def bean(s, c):
    ink_line(s, "M 40 60 C 30 40 60 34 52 8", "#7fc46a", 6)
    for x, y, flip in ((44, 38, True), (54, 24, False)):
        with s.at(x, y, flip=flip):
            s.part(path("M 0 0 C 6 -16 28 -18 34 -8 C 28 6 10 10 0 0 Z"), "#8fd07a", 3, 1.8)
    s.part(path("M 20 66 C 18 46 44 44 52 56 C 60 66 78 56 82 70 C 84 92 24 98 20 66 Z"), c, 7, 2.8)
    s.gleam(34, 64, 8, 4)


@thing("potted seedling", "garden sapling", "seedling")
def seedling(s, c):
    ink_line(s, "M 48 64 V 28", "#6fae6a", 6)
    for flip in (False, True):
        with s.at(48, 36, flip=flip):
            s.part(path("M 0 6 C 4 -24 34 -30 42 -16 C 40 6 16 16 0 6 Z"), "#8fd07a", 4, 2.2)
    s.part(soft([(22, 62), (74, 62), (67, 92), (29, 92)], 5), c if c != "#6fbf40" else "#cf7f5c", 6, 2.4)
    s.part(box(16, 56, 64, 13, 5), lighter(c if c != "#6fbf40" else "#cf7f5c", .2), 3, 1.8)


@thing("small bouquet", "bouquet")
def bouquet(s, c):
    for x, y, color in ((26, 30, lighter(c, .3)), (48, 18, "#fff0b8"), (70, 30, lighter(c, .55)), (38, 42, "#ffd0e0"), (60, 42, c)):
        flower_shape(s, x, y, 12, color)
    s.part(soft([(16, 44), (80, 44), (54, 94), (42, 94)], 5), "#fffaf0", 6, 2.6)
    s.part(path("M 48 74 C 32 62 22 68 26 76 C 30 84 42 80 48 76 C 54 80 66 84 70 76 C 74 68 64 62 48 74 Z"), c, 3, 1.6)


@thing("bright fir", "fir")
def lit_fir(s, c):
    s.part(box(41, 78, 14, 15, 2), WOOD, 2, 1.2)
    for y, wide in ((80, 40), (58, 32), (38, 23)):
        s.part(soft([(48, y - 36, 5), (48 + wide, y, 7), (48 - wide, y, 7)], 5), mix("#4f9a6a", c, .3), 6, 2.4)
    for x, y, color in ((30, 70, GOLD), (58, 66, RED), (42, 50, "#8fd0ff"), (56, 36, GOLD), (68, 74, "#ffd0e0")):
        s.part(circle(x, y, 5), color, 1.4, 1, 2, False)
    s.part(star(48, 8, 11), "#ffe27a", 2, 1.4)


@thing("tree rings")
def rings(s, c):
    s.part(circle(48, 48, 43), WOOD, 7, 2.8)
    for radius, color in ((34, "#f0cf9a"), (24, "#e0b47a"), (15, "#f0cf9a"), (7, "#e0b47a")):
        s.part(circle(49, 48, radius), color, 0, 0, 2.2, False)
    s.part(path("M 74 20 C 74 6 88 0 94 4 C 94 16 86 22 74 20 Z"), c, 3, 1.6)


@thing("rabbit ears", "rabbit")
def rabbit(s, c):
    for x, turn in ((34, -10), (62, 12)):
        with s.at(x, 46, turn=turn):
            s.part(ellipse(0, -22, 11, 27), "#fffaf5", 5, 2.4)
            s.flat(ellipse(1, -20, 5, 18), "#ffb3c8")
    s.part(path("M 14 64 C 14 40 82 40 82 64 C 82 86 68 92 48 92 C 28 92 14 86 14 64 Z"), "#fffaf5", 7, 2.8)
    for x in (34, 62):
        s.flat(ellipse(x, 64, 4.4, 6), INK)
        s.flat(ellipse(x + (8 if x > 48 else -8), 74, 6, 4), "#ffb3c8")
    s.flat(ellipse(48, 72, 4.5, 3.4), "#f0788f")
    bow_small(s, 70, 44, c)


def bow_small(s, x, y, c):
    for flip in (False, True):
        with s.at(x, y, flip=flip):
            s.part(path("M 0 0 C 6 -12 18 -12 18 -2 C 18 8 6 10 0 0 Z"), c, 2, 1.2)
    s.part(circle(x, y, 4.4), lighter(c, .3), 1, .8)


@thing("owl house", "owl")
def owl(s, c):
    s.part(path("M 16 28 L 24 6 L 40 20 H 56 L 72 6 L 80 28 C 92 60 78 92 48 92 C 18 92 4 60 16 28 Z"), c, 8, 2.8)
    s.part(path("M 26 62 C 30 46 66 46 70 62 C 72 84 62 90 48 90 C 34 90 24 84 26 62 Z"), lighter(c, .5), 3, 0, 2.4, False)
    for x in (33, 63):
        s.part(circle(x, 38, 15), "#fffaf0", 3, 1.4, 2.8, False)
        s.flat(circle(x + 1, 39, 6.4), INK)
        s.flat(circle(x - 2, 36, 2.4), WHITE)
    s.part(soft([(42, 46), (54, 46), (48, 57)], 2), GOLD, 1.4, 1, 2.4, False)


@thing("white dove", "dove")
def dove(s, c):
    s.part(path("M 6 34 C 20 32 26 40 34 44 C 34 22 50 4 70 4 C 68 20 66 32 60 42 C 74 40 84 44 92 54 L 80 58 C 74 78 50 86 30 76 C 14 70 6 54 6 34 Z"), "#ffffff", 7, 2.8)
    s.flat(circle(76, 51, 3), INK)
    s.stroke("M 40 46 Q 44 26 60 14 M 46 50 Q 54 34 62 28", "#c3cbe6", 3)
    s.part(path("M 84 60 q 6 10 0 18 q -10 0 -10 -10 Z"), c, 2, 1)


@thing("bird pair", "bird")
def birds(s, c):
    for x, y, color, flip in ((30, 54, lighter(c, .15), False), (68, 60, "#8fb8f0", True)):
        with s.at(x, y, .95, flip=flip):
            s.part(path("M -26 6 L -34 -6 L -18 -4 C -14 -26 20 -30 24 -6 C 28 16 10 28 -6 24 C -16 22 -22 16 -26 6 Z"), color, 5, 2.4)
            s.part(soft([(22, -8), (34, -3), (22, 3)], 2), GOLD, 1.4, 1)
            s.flat(circle(13, -8, 3.2), INK)
            s.part(path("M -14 2 C -4 -4 8 2 6 12 C -6 16 -14 12 -14 2 Z"), darker(color, .14), 2, 1.2, 2.2, False)
    s.part(heart(50, 20, 10), RED, 2, 1.4)


@thing("paw print", "paw")
def paw_print(s, c):
    paw(s, mix(c, "#e0a060", .4))


@thing("little collar")
def collar(s, c):
    s.rope(ellipse(48, 36, 38, 22), c, 13)
    s.part(circle(48, 72, 16), GOLD, 4, 2.2)
    with s.at(37, 61, .23):
        paw(s, "#b5693f")


@thing("silver fish", "goldfish", "fish")
def fish(s, c):
    with middle(s, 0, 0, 1, -12):
        s.part(path("M -18 -2 L -46 -24 C -40 -8 -40 8 -46 24 Z"), darker(c, .1), 5, 2)
        s.part(path("M -24 0 C -10 -32 26 -32 42 -2 C 26 30 -10 30 -24 0 Z"), c, 7, 2.8)
        s.part(path("M -2 -24 C 4 -40 18 -40 22 -32 L 16 -22 Z"), darker(c, .1), 3, 1.6)
        s.flat(circle(25, -6, 4.6), INK)
        s.flat(circle(23.6, -7.6, 1.7), WHITE)
        for x in (-8, 2, 12):
            s.stroke(path("M", x, -10, "q 8 10 0 20"), lighter(c, .6), 3, .8)


@thing("pink shell", "curled shell", "shell")
def tinted_shell(s, c):
    shell(s, c)


@thing("mole")
def mole(s, c):
    s.part(path("M 20 66 C 16 26 80 26 76 66 Z"), "#6a5a6a", 7, 2.8)
    for x in (38, 58):
        s.flat(circle(x, 46, 4), WHITE)
        s.flat(circle(x + 1, 47, 2.2), INK)
    s.part(ellipse(48, 56, 8, 6), "#f5a9c8", 2, 1.2)
    s.part(path("M 6 90 C 14 62 82 62 90 90 Z"), mix("#a87452", c, .2), 6, 2.6)


@thing("teddy bear", "teddy")
def teddy(s, c):
    fur = "#c9905a"
    for x in (26, 70):
        s.part(circle(x, 18, 13), fur, 4, 2)
        s.flat(circle(x, 19, 6), "#f5d0a0")
    s.part(path("M 24 70 C 18 52 78 52 72 70 L 76 92 H 20 Z"), fur, 5, 2.2)
    s.part(ellipse(48, 38, 36, 30), fur, 8, 2.8)
    s.part(ellipse(48, 48, 15, 11), "#f5d9b0", 2, 0, 2.4, False)
    for x in (32, 64):
        s.flat(circle(x, 34, 4.6), INK)
    s.flat(ellipse(48, 43, 5, 3.6), INK)
    bow_small(s, 48, 71, c)


@thing("rag doll", "doll")
def doll(s, c):
    s.part(path("M 30 56 L 66 56 L 80 92 H 16 Z"), c, 6, 2.4)
    s.part(path("M 14 56 C 4 20 28 4 48 4 C 68 4 92 20 82 56 C 76 64 70 60 70 50 H 26 C 26 60 20 64 14 56 Z"), "#c9683f", 5, 2.4)
    s.part(ellipse(48, 38, 26, 25), "#fbe0c8", 5, 2.4)
    for x in (38, 58):
        s.flat(circle(x, 38, 4), INK)
        s.flat(ellipse(x + (7 if x > 48 else -7), 47, 5, 3.4), "#ff9aa8")
    s.stroke("M 43 49 Q 48 54 53 49", width=3)
    s.part(path("M 22 30 C 24 8 72 8 74 30 C 60 18 36 18 22 30 Z"), "#c9683f", 3, 1.6, 2.8, False)


# Stones, gems and trinkets

@thing("three crystals")
def crystals(s, c):
    for color, x, y, size, turn in ((PINK, -24, 14, .62, -20), (VIOLET, 25, 16, .58, 18), (c, 0, 0, .92, 0)):
        gem(s, color, x, y, size, turn)


@thing("blossom crystal", "crystal")
def blossom_crystal(s, c):
    gem(s, c, 0, 4, .9)
    flower_shape(s, 22, 26, 12, lighter(c, .6))
    flower_shape(s, 76, 66, 10, lighter(c, .6))


@thing("crystal cluster")
def crystal_cluster(s, c):
    cluster(s, c)


@thing("twin shards", "shard")
def twin_shards(s, c):
    shard(s, c, -18, 0, .84, -16)
    shard(s, "#f5a94a", 18, 4, .84, 16)


@thing("cut stone")
def cut_stone(s, c):
    stone(s)


@thing("stacked stones", "stepping stones", "stone")
def stacked(s, c):
    for x, y, rx, ry, color in ((48, 78, 40, 14, c), (50, 54, 30, 13, lighter(c, .25)), (46, 33, 21, 11, darker(c, .1)), (50, 17, 12, 8, lighter(c, .4))):
        s.part(ellipse(x, y, rx, ry), color, 6, 2.4)


@thing("sealed pendant", "little locket", "pendant")
def pendant(s, c):
    s.stroke("M 12 4 C 16 34 34 38 48 44 C 62 38 80 34 84 4", GOLD, 5)
    s.part(heart(48, 62, 27), GOLD, 6, 2.8)
    s.part(heart(48, 62, 17), c, 4, 0, 2.6, False)
    s.flat(sparkle(40, 56, 8), WHITE)


@thing("iron key", "key")
def key(s, c):
    with middle(s, 0, 0, 1, 40):
        s.rope("M 0 -8 V 42 M 0 40 H 16 M 0 26 H 13", GOLD if c == "#795433" else c, 9)
        s.rope(circle(0, -24, 17), GOLD if c == "#795433" else c, 9)


@thing("blessing knot")
def knot_charm(s, c):
    s.stroke("M 48 2 V 20", c, 5)
    with middle(s, 0, -6, 1, 45):
        s.part(box(-19, -19, 38, 38, 6), c, 5, 2.4)
        s.stroke("M -8 -19 V 19 M 8 -19 V 19 M -19 -8 H 19 M -19 8 H 19", GOLD, 3.4)
    for x in (40, 48, 56):
        s.rope(path("M", x, 68, "V 92"), c, 4, 2)
    s.part(circle(48, 70, 6), GOLD, 2, 1.2)


@thing("knotted rope")
def rope_knot(s, c):
    s.rope("M 4 66 C 30 62 62 66 66 46 C 68 26 34 26 34 48 C 34 70 66 62 92 66", "#e0b47a", 12)
    for x in (8, 88):
        s.part(box(x - 5, 58, 10, 17, 4), c, 2, 1.2)


@thing("gilded frame")
def frame(s, c):
    s.part(box(10, 4, 76, 88, 9), GOLD, 7, 2.8)
    s.part(box(21, 15, 54, 66, 5), mix(c, "#fff0f6", .35), 4, 0, 2.8, False)
    s.part(path("M 30 80 C 30 62 66 62 66 80 Z"), darker(c, .2), 2, 1, 2.4, False)
    s.part(circle(48, 46, 15), "#fbe0c8", 3, 1.4, 2.4, False)
    s.part(path("M 31 46 C 30 26 66 26 65 46 C 58 36 40 36 31 46 Z"), "#a8603f", 2, 1.2, 2.4, False)


@thing("sticker album")
def stickers(s, c):
    album(s)


@thing("song book", "book")
def song_book(s, c):
    s.part(soft([(4, 22), (92, 22), (92, 86), (4, 86)], 6), c, 4, 2.4)
    s.part(path("M 48 28 Q 30 14 10 20 V 76 Q 30 70 48 82 Q 66 70 86 76 V 20 Q 66 14 48 28 Z"), CREAM, 4, 2)
    s.stroke("M 48 29 V 80", width=2.8)
    for y in (32, 42, 52, 62):
        s.stroke(path("M 16", y, "Q 30", y - 5, "42", y + 4), "#c9b4d8", 2.4)
    note(s, 66, 46, .8, c)


def note(s, x, y, size, c):
    with s.at(x, y, size):
        s.stroke("M -9 14 V -18 L 13 -22 V 9", width=5)
        for dx, dy in ((-15, 15), (7, 10)):
            s.part(ellipse(dx, dy, 8, 6), c, 2, 1, 2.6)


@thing("note")
def one_note(s, c):
    note(s, 50, 50, 1.9, c)


@thing("music box")
def music_box(s, c):
    note(s, 50, 22, .9, GOLD)
    s.part(box(12, 46, 72, 42, 7), c, 7, 2.8)
    s.part(box(8, 42, 80, 11, 5), lighter(c, .3), 3, 1.8)
    s.part(star(48, 71, 11), "#fff0b8", 2, 1.2, 2.4, False)
    s.rope("M 84 68 H 94 V 56", GOLD, 5)


@thing("silver whistle")
def whistle(s, c):
    s.stroke("M 20 40 C 4 20 20 2 40 8", c, 5)
    s.part(path("M 20 38 H 90 V 56 H 66 C 66 84 14 86 14 58 C 14 48 16 42 20 38 Z"), SILVER, 7, 2.8)
    s.part(circle(40, 60, 11), c, 3, 1.4, 2.6, False)


@thing("conjurer's wand", "wand")
def wand(s, c):
    with middle(s, -4, 6, 1, 42):
        s.part(box(-6, -34, 12, 76, 5), "#3b3158", 4, 2)
        s.part(box(-6, -34, 12, 16, 4), "#fffaf0", 2, 1.2)
    s.part(star(74, 20, 19, round=4), "#ffe27a", 3, 1.8)
    for x, y, size in ((40, 12, 8), (88, 52, 7), (56, 34, 5)):
        s.flat(sparkle(x, y, size), c)


@thing("top hat")
def top_hat(s, c):
    s.part(path("M 22 70 C 26 44 20 22 18 12 Q 48 2 78 12 C 76 22 70 44 74 70 Z"), c, 8, 2.8)
    s.part(path("M 24 52 Q 48 60 72 52 L 74 68 Q 48 78 22 68 Z"), GOLD, 3, 1.6, 2.8, False)
    s.part(path("M 4 70 Q 48 90 92 70 C 96 84 70 92 48 92 C 26 92 0 84 4 70 Z"), c, 4, 2.4)


@thing("party hat")
def hat_of_paper(s, c):
    s.part(path("M 14 80 L 50 12 L 82 80 Q 48 96 14 80 Z"), c, 7, 2.8)
    s.stroke("M 34 48 L 66 54 M 24 66 L 76 72", "#ffe27a", 7)
    s.part(star(50, 12, 13, 7, 8, 2), "#8fd0ff", 2, 1.4)


@thing("snowman's hat", "snowman")
def snowman(s, c):
    s.part(circle(48, 66, 27), SNOW, 8, 2.6)
    s.part(circle(48, 36, 19), SNOW, 6, 2.4)
    s.part(box(26, 16, 44, 8, 4), "#3b4a78", 2, 1.4)
    s.part(box(34, 0, 28, 20, 4), "#3b4a78", 3, 1.6)
    s.part(path("M 28 48 Q 48 60 68 48 L 68 57 Q 48 68 28 57 Z"), c if c != "#b4e0f4" else RED, 2, 1.4)
    for x in (41, 55):
        s.flat(circle(x, 33, 2.8), INK)
    s.part(soft([(48, 37), (66, 42), (48, 43)], 1), "#f39a3d", 1, 1, 2)
    for y in (70, 81):
        s.flat(circle(48, y, 3), INK)


@thing("tasselled cap")
def tassel(s, c):
    s.part(path("M 24 44 V 68 Q 48 82 72 68 V 44 Z"), darker(c, .14), 4, 2)
    s.part(soft([(48, 12), (94, 36), (48, 60), (2, 36)], 5), c, 5, 2.8)
    s.rope("M 48 36 L 80 42 V 64", GOLD, 4.5, 2.6)
    s.part(soft([(75, 62), (85, 62), (89, 84), (71, 84)], 2), GOLD, 2, 1.4)


# Weather and sky

@thing("white moon", "moon")
def full_moon(s, c):
    s.glow(48, 48, 48, "#fff6d0", .8)
    s.part(circle(48, 48, 37), "#fff6d8", 9, 3)
    for x, y, r in ((36, 40, 7), (58, 58, 9), (56, 30, 4.5), (34, 62, 4)):
        s.flat(circle(x, y, r), "#e0d0c4", .7)
    s.flat(path("M 6 74 C 20 62 40 66 48 74 C 62 64 84 66 92 76 C 80 88 18 90 6 74 Z"), mix(c, WHITE, .5), .95)


@thing("rising sun", "sun")
def sun(s, c):
    s.part(star(48, 54, 46, 33, 12, 3), mix(c, "#f5a03c", .5), 4, 2.4)
    s.part(circle(48, 54, 25), "#ffe27a", 6, 2)
    s.part(path("M 4 70 C 20 58 36 64 48 72 C 62 62 80 60 92 70 V 90 H 4 Z"), "#fffaf5", 4, 2)


@thing("dim star")
def dim_star(s, c):
    s.part(star(48, 51, 44, 24, round=8), "#5a5490", 6, 3)
    s.flat(path("M 48 8 L 60 36 L 90 40 L 68 60 L 74 90 L 48 74 Z"), c, .85)
    s.flat(sparkle(66, 44, 10), "#fffbe8")


@thing("bright snowflake", "snowflake")
def snowflake(s, c):
    line = "M 48 6 V 90 M 36 14 L 48 26 L 60 14 M 36 82 L 48 70 L 60 82"
    whole = []
    for turn in (0, 60, 120):
        with s.at(turn=turn, about=(48, 48)):
            s.stroke(line, INK, 14)
    for turn in (0, 60, 120):
        with s.at(turn=turn, about=(48, 48)):
            s.stroke(line, mix(c, "#d9f0ff", .6), 8)
    s.part(star(48, 48, 12, 7, 6, 2), WHITE, 1.6, 1, 2.4, False)


@thing("round snowball", "snowball")
def snowball(s, c):
    s.part(circle(48, 50, 40), SNOW, 10, 3)
    for x, y, r in ((34, 36, 6), (62, 60, 8), (58, 32, 4), (32, 64, 5)):
        s.flat(circle(x, y, r), mix(c, WHITE, .55), .7)


@thing("winged cloud")
def winged_cloud(s, c):
    for flip in (False, True):
        with s.at(48, 46, flip=flip):
            s.part(path("M 22 6 C 24 -26 44 -40 46 -30 C 50 -22 48 -14 46 -10 C 50 -4 44 6 38 10 C 34 16 26 14 22 6 Z"), lighter(c, .35), 4, 2)
    s.part(path("M 18 78 C 4 78 6 54 20 54 C 20 34 44 30 50 44 C 62 34 80 44 76 58 C 92 58 92 78 78 78 Z"), "#ffffff", 7, 2.8)
    for x in (36, 58):
        s.flat(ellipse(x, 61, 3.6, 5), INK)
    s.stroke("M 43 68 Q 47 72 52 68", width=3)


@thing("star bridge")
def star_bridge(s, c):
    s.stroke("M 6 78 C 20 22 76 22 90 78", INK, 17)
    s.stroke("M 6 78 C 20 22 76 22 90 78", c, 11)
    for i, (x, y) in enumerate(((10, 66), (24, 46), (48, 36), (72, 46), (86, 66))):
        s.part(star(x, y - 8, 13 if i == 2 else 10, round=3), "#ffe27a", 2, 1.4)


@thing("frozen horn")
def frozen_horn(s, c):
    s.part(path("M 6 30 C 20 60 44 66 62 52 L 90 24 L 94 66 C 70 96 14 92 6 30 Z"), mix(c, "#bfe0f5", .5), 8, 2.8)
    s.part(ellipse(91, 45, 6, 22), "#eaf6ff", 2, 1.6)
    for x in (30, 50):
        s.part(soft([(x, 64), (x + 10, 62), (x + 14, 82), (x + 3, 84)], 2), GOLD, 2, 1.2, 2.4, False)
    for x, y in ((20, 22), (60, 18), (42, 36)):
        s.flat(sparkle(x, y, 9), "#8fd0ff")


# Fairs and tools

@thing("striped tent")
def striped_tent(s, c):
    s.part(soft([(48, 14), (94, 84), (2, 84)], 5), c, 7, 2.8)
    for left, right in ((14, 30), (40, 56), (66, 82)):
        s.flat(soft([(48, 18), (right, 82), (left, 82)], 1), "#fff6e3")
    s.part(soft([(48, 50), (60, 84), (36, 84)], 3), "#5a3f5a", 0, 1, 2.8, False)
    s.part(soft([(48, 0), (70, 7), (48, 15)], 2), GOLD, 2, 1.4)
    s.stroke("M 48 0 V 20", width=4)


@thing("lantern stall", "stall")
def lantern_stall(s, c):
    stall(s)
    for x in (26, 70):
        s.glow(x, 50, 20, "#ffe08a", .8)
        s.part(ellipse(x, 50, 8, 9), c, 2, 1.4)


@thing("wooden signpost", "signpost")
def signpost(s, c):
    s.part(box(42, 6, 12, 86, 3), WOOD, 4, 2)
    s.part(soft([(14, 16), (76, 16), (92, 28), (76, 40), (14, 40)], 4), c, 5, 2.4)
    s.part(soft([(82, 48), (24, 48), (8, 59), (24, 70), (82, 70)], 4), lighter(c, .35), 5, 2.4)
    s.stroke("M 26 28 H 66 M 32 59 H 70", "#fff6e3", 4)


@thing("ribboned kite", "kite")
def kite(s, c):
    s.stroke("M 46 66 Q 30 78 40 86 Q 50 94 34 95", width=3)
    for x, y in ((38, 76), (42, 90)):
        bow_small(s, x, y, GOLD)
    s.part(soft([(58, 4), (92, 34), (46, 70), (16, 22)], 4), c, 6, 2.8)
    s.flat(soft([(58, 4), (92, 34), (52, 36)], 2), lighter(c, .5))
    s.flat(soft([(16, 22), (52, 36), (46, 70)], 2), "#ffe9a0")
    s.stroke("M 58 6 L 46 68 M 18 23 L 90 34", width=3)


@thing("red balloon", "balloon")
def balloon(s, c):
    s.stroke("M 48 70 Q 40 80 50 86 Q 56 92 48 96", width=3)
    s.part(soft([(42, 74), (48, 64), (54, 74)], 2), darker(c, .1), 2, 1.2)
    s.part(path("M 48 4 C 78 4 84 34 70 52 C 62 62 54 68 48 68 C 42 68 34 62 26 52 C 12 34 18 4 48 4 Z"), c, 8, 2.8)
    s.gleam(32, 24, 11, 5)


@thing("price tag")
def tag(s, c):
    with middle(s, 0, 0, 1, -24):
        s.part(soft([(-42, 0), (-22, -26), (40, -26), (40, 26), (-22, 26)], 7), c, 7, 2.8)
        s.part(circle(-22, 0, 6), "#fffaf0", 0, 0, 2.8, False)
        s.part(star(12, 0, 15, round=3), "#ffe49a", 2, 1.4, 2.6, False)
    s.stroke("M 26 58 Q 8 70 12 92", width=3)


@thing("golden pick", "pick")
def pick(s, c):
    with middle(s, 0, 0, 1, 36):
        s.part(box(-6, -30, 12, 76, 4), WOOD, 4, 2)
        s.part(path("M -46 -12 C -30 -42 30 -42 46 -12 C 24 -26 -24 -26 -46 -12 Z"), GOLD, 5, 2.6)


@thing("crossed shovels")
def shovels(s, c):
    for flip in (False, True):
        with middle(s, 0, 0, 1, -38 if flip else 38, flip):
            s.part(box(-5, -34, 10, 56, 4), WOOD, 3, 2)
            s.part(path("M -14 16 H 14 V 32 Q 12 46 0 50 Q -12 46 -14 32 Z"), SILVER if flip else c, 5, 2.4)
            s.part(box(-12, -42, 24, 10, 5), WOOD, 2, 1.4)


@thing("crossed oars")
def oars(s, c):
    for flip in (False, True):
        with middle(s, 0, 0, 1, -40 if flip else 40, flip):
            s.part(box(-4.5, -26, 9, 72, 4), WOOD, 3, 2)
            s.part(path("M -5 -8 C -13 -20 -12 -42 0 -50 C 12 -42 13 -20 5 -8 Z"), c if flip else lighter(c, .4), 4, 2.2)
            s.stroke("M 0 -14 V -42", "#fff0c8", 3.4)


@thing("crossed banners")
def crossed_banners(s, c):
    for flip, color, mark in ((False, c, sun_mark), (True, "#4a5fb0", moon_mark)):
        with s.at(48, 86, .76, turn=13 if flip else -13, flip=flip):
            s.rope("M 0 0 V -88", WOOD, 6)
            s.part(soft([(-2, -86), (-44, -82), (-36, -64), (-44, -46), (-2, -48)], 3), color, 4, 2)
            with s.at(-20, -66, flip=flip):
                mark(s)


def sun_mark(s):
    s.flat(star(0, 0, 10, 6, 8, 1), "#ffe27a")


def moon_mark(s):
    s.flat("M 2 -9 A 9 9 0 1 0 9 4 A 8 8 0 0 1 2 -9 Z", "#fff6d0")


@thing("wooden hammer", "hammer")
def mallet(s, c):
    with middle(s, 0, 0, 1, 32):
        s.part(box(-6, -8, 12, 56, 4), WOOD, 4, 2)
        s.part(box(-34, -42, 68, 36, 9), c, 7, 2.8)
        for x in (-26, 18):
            s.part(box(x, -43, 8, 38, 3), GOLD, 2, 1.2, 2.4, False)


@thing("paper umbrella", "umbrella")
def umbrella(s, c):
    s.rope("M 48 40 V 78 C 48 92 66 92 66 80", WOOD, 6)
    s.part(path("M 4 50 C 8 18 30 6 48 6 C 66 6 88 18 92 50 C 84 42 74 42 66 50 C 58 42 54 42 48 50 C 42 42 36 42 30 50 C 22 42 12 42 4 50 Z"), c, 7, 2.8)
    s.stroke("M 48 8 C 38 20 32 36 30 48 M 48 8 C 58 20 64 36 66 48", darker(c, .35), 3, .7)
    s.flat(path("M 48 9 C 40 20 34 34 33 45 C 38 41 43 42 48 46 C 53 42 58 41 63 45 C 62 34 56 20 48 9 Z"), lighter(c, .55), .9)


@thing("paper net", "net")
def net(s, c):
    s.rope("M 58 58 L 90 92", WOOD, 8)
    s.part(circle(38, 38, 33), c, 4, 2.8)
    s.part(circle(38, 38, 24), "#fffaf5", 2, 0, 2.8, False)
    s.stroke("M 20 30 H 56 M 18 44 H 58 M 30 18 V 58 M 46 18 V 58", "#d9d0e6", 2.6)


@thing("garden swing", "swing")
def swing(s, c):
    s.rope("M 10 92 L 24 8 L 34 92 M 86 92 L 72 8 L 62 92 M 16 8 H 80", WOOD, 6)
    s.stroke("M 34 10 L 38 66 M 62 10 L 58 66", "#e0c79a", 4)
    s.part(box(30, 64, 36, 11, 4), c, 3, 2)
    flower_shape(s, 48, 10, 8, lighter(c, .4))


@thing("ink bottle")
def ink_bottle(s, c):
    s.part(path("M 34 30 C 8 40 6 90 26 90 H 70 C 90 90 88 40 62 30 Z"), mix(c, "#4a5a9a", .55), 8, 2.8)
    s.part(box(32, 18, 32, 15, 5), GOLD, 3, 1.8)
    s.part(box(24, 54, 48, 22, 5), "#fffaf0", 2, 1, 2.6, False)
    s.part(path("M 48 22 C 52 2 74 -4 92 0 C 90 16 72 28 54 26 Z"), "#fffaf5", 4, 2)


@thing("quill")
def quill(s, c):
    with s.at(6, 0, .9):
        s.part(path("M 88 6 C 54 2 18 26 16 66 L 8 90 L 18 84 C 58 84 86 48 88 6 Z"), lighter(c, .5), 6, 2.8)
        s.stroke("M 8 92 C 26 60 46 36 76 16", width=3.2)


@thing("feather")
def tinted_feather(s, c):
    quill(s, c)


@thing("floating candle", "candle")
def candle(s, c):
    s.glow(48, 26, 36, "#ffe08a", .9)
    s.part(path("M 6 70 Q 48 58 90 70 Q 80 92 48 92 Q 16 92 6 70 Z"), lighter(c, .2), 5, 2.4)
    for flip in (False, True):
        with s.at(48, 76, flip=flip):
            s.part(path("M 4 6 C 14 -14 34 -16 40 -6 C 34 6 18 12 4 6 Z"), "#ffc0d4", 3, 1.8)
    s.part(box(36, 40, 24, 36, 5), "#fffaf0", 4, 2)
    s.part(drop(48, 26, 13), "#ffa94a", 3, 1.8)
    s.flat(drop(48, 30, 6), "#fff6c0")


@thing("lit rocket", "rocket")
def rocket(s, c):
    with middle(s, 0, -4, 1, 28):
        s.rope("M 0 20 V 50", WOOD, 5)
        s.part(box(-14, -22, 28, 46, 4), c if c != "#4c59a8" else CORAL, 6, 2.4)
        s.flat(soft([(-13, -4), (13, -14), (13, -4), (-13, 6)], 0), "#ffe27a")
        s.part(soft([(-19, -20), (0, -48), (19, -20)], 4), "#5b63c0", 4, 2.2)
    for x, y, size in ((18, 74, 12), (30, 90, 8), (8, 58, 7)):
        s.flat(sparkle(x, y, size), "#ffb04a")


@thing("archery target", "training target")
def archery(s, c):
    target(s, c)


@thing("arrow")
def arrow_(s, c):
    with middle(s, 0, 0, 1, 48):
        s.rope("M 0 40 V -30", WOOD, 6)
        s.part(soft([(-11, -26), (0, -48), (11, -26)], 2), SILVER, 3, 2)
        for y in (26, 36):
            s.part(soft([(0, y), (-13, y + 8), (-13, y + 16), (0, y + 8), (13, y + 16), (13, y + 8)], 1), c, 2, 1.2)


@thing("stone fountain", "fountain")
def fountain(s, c):
    for flip in (False, True):
        with s.at(48, 0, flip=flip):
            s.stroke("M 0 14 C 16 -4 32 12 30 44", mix(c, "#8fd8ff", .5), 7)
            s.stroke("M 0 20 C 8 10 16 18 16 42", "#e0faff", 4)
    s.part(box(42, 24, 12, 40, 4), "#c3b8d0", 3, 1.8)
    s.part(path("M 6 56 H 90 C 88 80 74 90 48 90 C 22 90 8 80 6 56 Z"), "#c3b8d0", 7, 2.8)
    s.part(ellipse(48, 57, 41, 9), mix(c, "#a8ecff", .5), 2, 1.4, 2.8, False)


@thing("open door", "door")
def open_door(s, c):
    s.part(path("M 12 92 V 40 C 12 -4 84 -4 84 40 V 92 Z"), "#cdb4c8", 6, 2.6)
    s.glow(56, 56, 44, "#fff0b0", .9)
    s.part(path("M 24 92 V 42 C 24 10 72 10 72 42 V 92 Z"), "#ffe9a0", 0, 0, 2.8, False)
    s.part(path("M 24 92 V 42 C 24 28 32 20 42 18 V 96 Z"), c, 5, 2.2, 2.8, False)
    s.flat(circle(36, 60, 3.4), GOLD)


@thing("old lighthouse")
def little_lighthouse(s, c):
    s.flat(soft([(48, 22), (98, 4), (98, 44)], 0), "#fff3b0", .8)
    s.part(soft([(32, 90), (38, 34), (58, 34), (64, 90)], 3), "#fffaf5", 6, 2.6)
    for y in (46, 68):
        s.flat(path("M", 36.5 - (y - 46) * .1, y, "H", 59.5 + (y - 46) * .1, "l 1.2 11 H", 35.3 - (y - 46) * .1, "Z"), c)
    s.part(box(32, 30, 32, 7, 3), "#5a4a78", 2, 1.4)
    s.part(box(39, 14, 18, 17, 3), "#ffe9a0", 2, 1.4)
    s.part(soft([(32, 15), (48, 0), (64, 15)], 3), c, 3, 1.8)


@thing("tall trophy")
def tall_trophy(s, c):
    trophy(s, GOLD)


@thing("airship")
def airship(s, c):
    s.part(soft([(8, 24), (-2, 12), (-2, 46), (8, 38)], 3), GOLD, 3, 1.6)
    s.part(ellipse(50, 32, 44, 25), c, 8, 2.8)
    s.flat(path("M 8 32 Q 50 20 93 32 Q 50 44 8 32 Z"), lighter(c, .5), .8)
    s.stroke("M 34 58 L 38 68 M 64 58 L 60 68", width=3)
    s.part(path("M 26 68 H 74 L 66 88 H 34 Z"), WOOD, 4, 2.2)


@thing("star")
def tinted_star(s, c):
    plain_star(s, c)


@thing("coin")
def gold_coin(s, c):
    coin(s)


@thing("flower")
def one_flower(s, c):
    flower_shape(s, 48, 48, 26, c)


@thing("heart")
def one_heart(s, c):
    s.part(heart(48, 50, 42), c, 7, 3)
    s.gleam(28, 32, 9, 5)


@thing("bubble")
def bubble(s, c):
    s.flat(circle(48, 48, 40), WHITE, .3)
    s.stroke(circle(48, 48, 40), WHITE, 7, .95)
    s.gleam(32, 30, 11, 6)


@thing("spark")
def spark_(s, c):
    s.glow(48, 48, 46, lighter(c, .4), .9)
    s.flat(sparkle(48, 48, 40), "#fffbe8")


@thing("flake")
def flake(s, c):
    s.flat(circle(48, 48, 34), WHITE, .95)


@thing("leaf")
def one_leaf(s, c):
    leaf(s, mix(c, "#7cc27c", .45))


@thing("lantern")
def hung_lantern(s, c):
    s.glow(48, 56, 46, "#ffe08a", .8)
    s.stroke("M 48 2 V 20", width=4)
    s.part(soft([(28, 32), (68, 32), (74, 80), (22, 80)], 8), "#ffe9a0", 7, 2.6)
    s.part(soft([(20, 34), (48, 12), (76, 34)], 5), c, 4, 2.4)
    s.part(box(18, 76, 60, 13, 6), c, 4, 2)
