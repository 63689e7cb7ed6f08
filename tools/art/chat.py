"""The chat: its signs, and the emoticons, which are the moods of a small lantern spirit."""
from badges import write
from icons import *
from sheet import *

SKIN, BLUSH, TEAR = "#ffd772", "#f5907f", "#8fd0f5"


def dot_eyes(s):
    for x in (-13, 13):
        s.flat(ellipse(x, -2, 4, 5.5), INK)
        s.flat(ellipse(x - 1.2, -4, 1.4), WHITE)


def lines(shape):
    """The same line on both sides of the face."""
    def draw(s):
        for flip in (False, True):
            with s.at(flip=flip):
                s.stroke(path(shape), INK, 3)
    return draw


def pair(shape, color):
    return lambda s: [s.part(shape(x), color, 0, 0, 1.4, False) for x in (-14, 14)]


def line(shape):
    return lambda s: s.stroke(path(shape), INK, 3)


def filled(shape, color="#a8404e"):
    return lambda s: s.part(shape, color, 0, 0, 2, False)


HAPPY, CLOSED, CROSS = lines("M 7 0 Q 13 -9 19 0"), lines("M 7 -2 Q 13 4 19 -2"), lines("M 6 -8 L 20 -14")
SMILE, FROWN, FLAT_MOUTH = line("M -7 10 Q 0 17 7 10"), line("M -7 16 Q 0 9 7 16"), line("M -6 13 H 6")
LAUGH, GASP = filled(path("M -10 8 H 10 Q 9 22 0 22 Q -9 22 -10 8 Z")), filled(ellipse(0, 15, 5, 6.5))

MOODS = {
    "smile": (dot_eyes, SMILE),
    "laugh": (HAPPY, LAUGH),
    "love": (pair(lambda x: heart(x, -2, 8), "#ef5f7f"), LAUGH),
    "wink": (lambda s: s.flat(ellipse(-13, -2, 4, 5.5), INK), line("M 19 -7 L 9 -2 L 19 2"), SMILE),
    "wow": (dot_eyes, GASP, lines("M 8 -14 Q 13 -18 19 -14")),
    "cry": (CLOSED, FROWN, pair(lambda x: drop(x * 1.2, 12, 6), TEAR)),
    "angry": (dot_eyes, CROSS, FROWN),
    "sleepy": (CLOSED, filled(ellipse(0, 14, 3.5)), lambda s: s.stroke(path("M 28 -38 H 40 L 28 -26 H 40"), LAVENDER, 3.4)),
    "oops": (dot_eyes, line("M -9 14 Q -4 9 0 14 Q 4 18 9 13"), filled(drop(27, -14, 6), TEAR)),
    "hmm": (lines("M 7 -3 H 19"), FLAT_MOUTH),
    "cool": (pair(lambda x: box(x - 11, -10, 22, 15, 6), INK), line("M -4 -5 H 4"), line("M -5 14 Q 4 17 9 10")),
    "stars": (pair(lambda x: star(x, -2, 10, round=1.5), WHITE), LAUGH),
    "party": (HAPPY, LAUGH, lambda s: [s.flat(sparkle(x, y, 7), color) for x, y, color in
                                       ((-38, -26, CORAL), (38, -30, MINT), (41, 22, LAVENDER), (-41, 24, SKY))]),
}


def spirit(s, mood):
    """Around the middle of its face."""
    s.rope(path("M -9 -33 Q 0 -48 9 -33"), WOOD, 2.6)
    s.part(box(-12, 26, 24, 10, 4), CORAL, 2, 1.2)
    s.part(ellipse(0, 1, 35, 30), "#f79a7a" if mood == "angry" else SKIN, 4, 2)
    s.part(box(-14, -35, 28, 10, 4), CORAL, 2, 1.2)
    for x in (-23, 23):
        s.flat(ellipse(x, 10, 6, 3.6), BLUSH, .7)
    for feature in MOODS[mood]:
        feature(s)


def emoticons():
    for mood in MOODS:
        picture = Sketch(100, 94)
        with picture.at(50, 52):
            spirit(picture, mood)
        picture.save("emoticon/" + mood)
    # Figures are shown at 0.7 and stand on their origin.
    swing = {"turn": [[0, -9], [.4, 9]]}
    hop = {"move": [[0, 0, 0], [.2, 0, 9, "out"], [.4, 0, 0], [.6, 0, 9, "out"]], **swing}
    for mood, moves in (("laugh", swing), ("party", hop)):
        def large(s):
            with s.at(0, 0, 1 / .7):
                spirit(s, mood)
        name = "skeletons/emoticon/" + mood
        write_sheet(name, {"spirit": large}, 3, 3)
        write_figure(name, {"bones": [{"name": "spirit", "at": [0, 58]}],
                            "slots": [{"name": "spirit", "bone": "spirit", "picture": "spirit"}],
                            "animations": {"halloween": {"length": .8, "cycle": True, "bones": {"spirit": moves}}}})
    frame = Sketch(220, 180)
    for side in (box(0, 0, 220, 38), box(0, 142, 220, 38), box(0, 0, 37, 180), box(183, 0, 37, 180)):
        frame.flat(side, WHITE)
    frame.save("chat_window/clip", "windows")


def signs():
    sign = Sketch(56, 56)
    sign.part(path("M 28 7 C 55 7 57 42 28 42 Q 20 50 10 50 Q 15 45 15 39 C -2 31 4 7 28 7 Z"), CREAM, 3, 1.4)
    for x in (18, 28.5, 39):
        sign.flat(ellipse(x, 24.5, 3.4), DUSK)
    sign.save("chat_icon")

    strip = Sketch(420, 40)
    strip.flat(box(0, 0, 420, 40, 19), INK, .72)
    strip.save("chat_message_background")

    button = Sketch(30, 49)
    button.flat(box(0, 2, 30, 45, 12), darker(GOLD, .3))
    button.flat(box(2, 4, 26, 40, 10), CREAM)
    button.save("chat_item_background")

    master = Sketch(54, 28)
    master.part(box(2, 2, 50, 24, 8), "#d8605c", 2, 1.2, 1.6)
    write(master, "GM", 27, 20, 12, "#fffbe8", darker(CORAL, .6), 36)
    master.save("chat_game_manager")

    guide = Sketch(36, 36)
    guide.part(ellipse(18, 18, 15), LAVENDER, 2, 1.2)
    guide.flat(star(18, 18.5, 10, round=1.5), "#ffe07a")
    guide.save("chat_fresh_guide")

    for name, color in (("black", mix(WOOD, PARCHMENT, .6)), ("white", "#c0632b")):
        point = Sketch(16, 16)
        point.flat(ellipse(8, 8, 6), color)
        point.save("social_system/chat_wnd/point_" + name, "windows")


def draw():
    emoticons()
    signs()


if __name__ == "__main__":
    draw()
