"""The Reef League: the cards of a match, its bracket, and how it works in three pictures."""
import fish
from frames import around, round_frame
from hero_detail import words
from icons import *
from ui import round_face, sign

PAGE = "fish_gambling/main/"


def card(name, color):
    """Water of one colour under a frame, with a dark foot for the odds."""
    pen = Sketch(340, 340, 2.4, 2.4)
    pen.part(box(4, 4, 332, 332, 26), GOLD, 5, 2)
    inside = box(15, 15, 310, 310, 17)
    pen.wash(inside, lighter(color, .5), darker(color, .25))
    pen.glow(170, 150, 150, WHITE, .45)
    for x, y, r in ((50, 90, 9), (290, 120, 12), (276, 80, 6), (62, 236, 7), (284, 220, 8)):
        pen.stroke(circle(x, y, r), WHITE, 2, .6)
    pen.flat(path("M 15 250 H 325 V 308 q 0 17 -17 17 H 32 q -17 0 -17 -17 Z"), INK, .55)
    pen.flat(path("M 15 46 H 325 V 32 q 0 -17 -17 -17 H 32 q -17 0 -17 17 Z"), INK, .4)
    pen.stroke(inside, INK, 2.4)
    pen.save(PAGE + name, "windows")


def word(name, text, color):
    pen = Sketch(180, 70)
    with pen.at(turn=-5, about=(90, 35)):
        pen.part(soft([(8, 10), (172, 10), (160, 35), (172, 60), (8, 60), (20, 35)], 5), color, 4, 2)
        words(pen, text, 90, 50, 28, "#fff6dc")
    pen.save(PAGE + name, "windows")


def line(name, width, height, ways):
    """Two ways that become one; the light one shows the upper alone."""
    for suffix, color, shown in (("", "#b59a74", ways), ("_light", "#f2a23c", ways[:1])):
        pen = Sketch(width, height)
        for way in shown:
            pen.stroke(way, color, 7)
        pen.save(f"{PAGE}line_{name}{suffix}", "windows")


def scene(paint):
    pen = Sketch(760, 460, 2.6, 3)
    pen.wash(box(0, 0, 760, 460, 14), "#8fdcea", "#2f5f9f")
    for x in (90, 320, 560):
        pen.wash(path("M", x, 0, "h 90 l 40 460 h -180 Z"), WHITE, "#8fdcea", .2, 0)
    paint(pen)
    return pen


def swimmer(pen, kind, x, y, size, flip=False, mood="calm"):
    with pen.above(), pen.at(x, y, size, flip=flip):
        kind().still(pen, mood)


def coins(pen, x, y, color, count):
    for i in range(count):
        with pen.at(x - 22, y - i * 13, .5):
            coin(pen, color)


def choose(pen):
    swimmer(pen, fish.Shark, 220, 170, 1.3, mood="fierce")
    swimmer(pen, fish.Clown, 560, 180, 1.3, flip=True, mood="fierce")
    words(pen, "VS", 390, 204, 60, "#ffe27a")
    coins(pen, 210, 380, SILVER, 5)
    coins(pen, 560, 380, SILVER, 2)


def odds(pen):
    for x, color, height, text in ((230, "#5aa0f0", 210, "x1.40"), (530, "#a97fee", 100, "x3.30")):
        pen.part(box(x - 70, 350 - height, 140, height, 12), color, 8, 2.4)
        words(pen, text, x, 402, 34, "#ffe27a")
        coins(pen, x, 320 - height, SILVER, 3 if x < 300 else 1)
    swimmer(pen, fish.Shark, 232, 62, .62)
    swimmer(pen, fish.Clown, 530, 150, .62, flip=True)


def won(pen):
    swimmer(pen, fish.Clown, 230, 220, 1.6, mood="happy")
    with pen.above(), pen.at(470, 190, 2.2):
        envelope(pen)
    for x, y, count in ((470, 400, 3), (530, 410, 6), (590, 402, 4)):
        coins(pen, x, y, GOLD, count)


def draw():
    card("card_blue", "#4f8fe0")
    card("card_purple", "#9a6fe0")
    word("word_win", "WON", "#e8663f")
    word("word_lose", "LOST", "#7a86a8")
    line("short", 92, 108, ("M 4 8 H 46 V 54 H 88", "M 4 100 H 46 V 54 H 88"))
    line("tall", 64, 216, ("M 4 8 H 32 V 108 H 60", "M 4 208 H 32 V 108 H 60"))
    line("final", 164, 84, ("M 4 78 H 82 V 6", "M 160 78 H 82 V 6"))
    round_face(BLUE, sign("M 9 -2 A 9 9 0 1 0 7 6 M 10 -10 V -1 H 1"), size=44).save(PAGE + "refresh", "windows")
    shell = lambda s: s.part(path("M 0 9 C -15 6 -13 -12 0 -12 C 13 -12 15 6 0 9 Z"), "#ffd9c8", 2, 1.2, 2.2, False)
    round_frame("avatar_frames/120096001", 148, 50, "#4fb0c8", around((-40, 0, 40, 150, 210), shell))
    for number, paint in enumerate((choose, odds, won)):
        scene(paint).save(f"{PAGE}graphic/img{number}", "windows")


if __name__ == "__main__":
    draw()
