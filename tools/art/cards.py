"""Cards of two events: pairs that lie face down, and fields to scratch free."""
from flappy import burst, effect
from effects import keys, twinkle
from icons import *
from letters import LETTERS
from sheet import *

MATCH, SCRATCH = "activities/1161/", "activities/1055/"
NIGHT = "#4749c5"


def sheet(s, face, edge):
    s.part(box(3, 3, 98, 128, 13), edge, 5, 2.4)
    s.flat(box(9, 9, 86, 114, 9), face)


def back(s):
    sheet(s, NIGHT, GOLD)
    for row in range(5):
        for column in range(4):
            s.flat(star(22 + column * 20, 24 + row * 21, 6 if (row + column) % 2 else 4), "#8f92f0", .5)
    s.part(circle(52, 67, 25), lighter(NIGHT, .25), 4, 2)
    s.part(star(52, 67, 17), GOLD, 3, 1.6)


def face(s):
    sheet(s, CREAM, GOLD)
    for x, y in ((18, 18), (86, 18), (18, 116), (86, 116)):
        s.flat(star(x, y, 6), mix(GOLD, WOOD, .2))


def joker(s):
    """The special card: a moon that winks."""
    s.glow(48, 48, 46, "#b9a8ff", .9, behind=True)
    s.part(path("M 62 10 A 40 40 0 1 0 84 70 A 34 34 0 0 1 62 10 Z"), GOLD, 6, 3)
    s.part(star(70, 38, 17), lighter(GOLD, .5), 3, 1.8)
    s.stroke(path("M 27 46 q 6 5 11 0 M 30 62 q 8 8 17 3"), INK, 3.2)


def halo_ring(color):
    def paint(pen):
        pen.glow(0, 0, 130, color, .55)
        for i in range(12):
            with pen.at(turn=i * 30):
                pen.flat(path("M -7 0 L 0 -126 L 7 0 Z"), color, .75)
    return paint


def found():
    """Light bursts behind a found pair, and goes on shining."""
    rays = lambda turn: {"turn": keys((0, 0), (8, turn, "linear"))}
    grow = {"scale": keys((0, .2), (.4, 1.15, "over"), (.6, 1))}
    effect("skeletons/ui_effect/activity_card_match/activity_card_match",
           {"rays": halo_ring("#ffe28a"), "spark": twinkle},
           {"texiao01": (.6, [("rays", (0, 0), grow, ((0, 0), (.1, 1), (.6, 1)))]),
            "texiao02": (.6, burst("spark", 10, 210, .55)),
            "texiao03": (8, [("rays", (0, 0), rays(360), ((0, 1), (8, 1)))]),
            "texiao04": (2.4, [("spark", (math.cos(i * 1.1) * 190, math.sin(i * 1.1) * 130),
                                {"scale": keys((0, .2), (i * .3, .2), (i * .3 + .3, .8), (i * .3 + .7, .2))},
                                ((0, 0), (i * .3, 0), (i * .3 + .3, 1), (i * .3 + .7, 0))) for i in range(6)])},
           ("texiao03", "texiao04"))


def match():
    for name, paint in (("back", back), ("face", face)):
        card = Sketch(104, 134, 2.4, 0)
        paint(card)
        card.save(MATCH + name, "windows")
    icon(MATCH + "main/special_item", joker, folder="windows")
    icon(MATCH + "main/purse", lambda s: pouch(s, CORAL), folder="windows")
    found()


def times(number, color):
    def paint(s):
        s.part(star(48, 48, 45, 34, 10, 4), color, 5, 2.6)
        for tint, width in ((INK, 15), (WHITE, 8)):
            with s.at(20, 68, .5):
                s.stroke(LETTERS["x"][1], tint, width)
            with s.at(46, 72, .5):
                s.stroke(LETTERS[str(number)][1], tint, width)
    return paint


HEAPS = (((18, 18, .62),), ((2, 22, .54), (40, 26, .54)), ((2, 42, .5), (42, 42, .5), (22, 6, .5)),
         ((0, 50, .42), (28, 52, .42), (56, 50, .42), (14, 26, .42), (42, 26, .42), (28, 2, .42)))


def heap(coins):
    def paint(s):
        for x, y, size in coins:
            with s.at(x, y, size):
                clover(s)
    return paint


def clover(s):
    """A lucky coin."""
    s.part(circle(48, 48, 42), "#8fd07f", 7, 3)
    s.stroke(circle(48, 48, 32), lighter("#8fd07f", .5), 3)
    for turn in range(0, 360, 90):
        with s.at(turn=turn + 45, about=(48, 48)):
            s.flat(heart(48, 33, 11), "#fff6cf")


def scratch():
    card = Sketch(470, 470, 2.6, 0)
    card.part(box(4, 4, 462, 462, 26), "#ffd27a", 8, 3)
    card.stroke(box(14, 14, 442, 442, 19), "#fff3cf", 3, .9)
    for i in range(5):
        for x, y in ((34 + i * 100, 14), (34 + i * 100, 456)):
            card.flat(star(x, y, 7), CORAL)
    card.save(SCRATCH + "card", "windows")
    ground = Sketch(134, 134)
    ground.flat(box(0, 0, 134, 134, 16), darker(PARCHMENT, .3))
    ground.flat(box(2, 4, 130, 128, 14), CREAM)
    ground.save(SCRATCH + "ground", "windows")
    cover = Sketch(134, 134, 2.4, 0)
    cover.part(box(2, 2, 130, 130, 15), "#b4bad2", 6, 2.4)
    for i in range(7):
        cover.stroke(path("M", 8 + i * 18, 126, "L", 20 + i * 18, 10), WHITE, 3, .25)
    cover.part(star(67, 67, 27), "#d5daeb", 4, 2)
    cover.save(SCRATCH + "cover", "windows")
    for number, color in ((2, "#5f9fe0"), (3, CORAL)):
        icon(f"{SCRATCH}times_{number}", times(number, color), folder="windows")
    for number, coins in enumerate(HEAPS, 1):
        icon(f"{SCRATCH}coin_{number}", heap(coins), folder="windows")


def draw():
    match()
    scratch()


if __name__ == "__main__":
    draw()
