"""The goldfish pond: five kinds of goldfish, the nets, the water, and the stones of the quiz stair."""
import random

from fish import FIGURES, Fish, fitted, scales
from icons import *
from sheet import *
from things import THINGS
from worn import SNOW

FOLDER = "summer"


class Goldfish(Fish):
    """Round, with fins like veils."""
    color, second, fins = "#f0603c", "#ffd9b0", "#ff8f5c"
    body_points = ((70, 4), (44, -32), (0, -44), (-40, -28), (-58, -8), (-58, 12), (-38, 34), (2, 46), (46, 36))
    tail_at, fin_at, eye_at, mouth_at, eye = (-54, 0), (0, 22), (38, -10), (62, 12), 11
    spots = ()

    def top(self, pen):
        pen.part(flow([(26, -34), (6, -74), (-34, -62), (-42, -22), (0, -24)]), self.fins, 4, 1.8)

    def pattern(self, pen):
        pen.flat(flow([(56, 14), (14, 24), (-40, 16), (-30, 30), (4, 40), (42, 30)]), self.second, .8)
        for x, y, r, color in self.spots:
            pen.flat(circle(x, y, r), color, .95)
        scales(pen, darker(self.color, .2), [(x, y) for x in (14, -6, -26) for y in (-20, -2)], 7)

    def tail(self, pen):
        for points in ([(10, 0), (-16, -20), (-58, -46), (-74, -20), (-40, -4)], [(10, 0), (-16, 20), (-56, 48), (-76, 24), (-40, 4)]):
            pen.part(flow(points), self.fins, 5, 2)
        for y in (-28, -12, 12, 28):
            pen.stroke(path("M -16", y * .3, "Q -36", y * .7, -56, y), darker(self.fins, .25), 1.8)


class Gold(Goldfish):
    color, second, fins = "#f7b733", "#fff0c0", "#ffd060"


class Calico(Goldfish):
    color, second, fins = "#fff3e4", "#ffffff", "#ffcfa8"
    spots = (18, -24, 13, "#f0603c"), (-26, -14, 11, "#4a4a62"), (-8, 16, 9, "#f0603c"), (34, 18, 6, "#4a4a62")


class White(Goldfish):
    color, second, fins = "#f4f8ff", "#ffffff", "#d6e4fa"
    spots = (24, -28, 14, "#f0603c"),


class Moon(Goldfish):
    color, second, fins, iris = "#4f5a9e", "#a9b6ee", "#8f9be0", "#2b2440"
    spots = (-10, -16, 8, "#ffe9a0"), (16, -26, 4, "#ffe9a0"), (-32, 2, 4, "#ffe9a0")


KINDS = {"red": Goldfish(), "gold": Gold(), "calico": Calico(), "white": White(), "moon": Moon()}


def figure(name, fish):
    where = f"skeletons/ui_effect/activity_summer/{name}"
    write_sheet(where, fish.parts(), 2.4, 2.6, 300)
    up = lambda at: [at[0], -at[1]]
    write_figure(where, {"like": FIGURES + "fish", "bones": [
        {"name": "tail", "at": up(fish.tail_at)}, {"name": "face", "at": up(fish.eye_at)}, {"name": "fin", "at": up(fish.fin_at)}], "slots": []})


def net(rim, web):
    def paint(s):
        s.stroke(path("M 62 62 L 88 90"), INK, 14)
        s.stroke(path("M 62 62 L 88 90"), WOOD, 8)
        s.part(circle(40, 40, 34), rim, 4, 2.6)
        s.part(circle(40, 40, 26), web, 0, 0, 2)
        for at in (26, 40, 54):
            s.stroke(path("M", at, 18, "V 62"), darker(web, .14), 1.6)
            s.stroke(path("M 18", at, "H 62"), darker(web, .14), 1.6)
    return paint


def water():
    """Seen from above: lily leaves at the edges, and light that plays on the ground."""
    scene = Sketch(1600, 900, 2.4, 0)
    scene.wash(box(0, 0, 1600, 900), "#7fd0d8", "#3f96b4")
    dice = random.Random(5)
    for _ in range(60):
        x, y, length = dice.uniform(0, 1600), dice.uniform(60, 860), dice.uniform(40, 130)
        scene.stroke(path("M", x, y, "Q", x + length / 2, y - dice.uniform(8, 22), x + length, y), "#ffffff", dice.uniform(2, 5), dice.uniform(.12, .34))
    for x, y, r in ((210, 190, 62), (330, 120, 44), (1420, 180, 66), (1290, 120, 40), (200, 700, 56), (1440, 690, 70), (1330, 760, 44), (120, 420, 40), (1500, 430, 42)):
        with scene.at(x, y, r / 50, turn=dice.uniform(0, 360)):
            scene.flat(ellipse(5, 9, 52, 50), "#205a78", .3)
            scene.part(path("M 0 0 L 48 -12 A 50 50 0 1 0 48 12 Z"), "#6fb56a", 5, 2.4)
            for turn in (60, 120, 180, 240, 300):
                scene.stroke(path("M 0 0 L", 40 * math.cos(math.radians(turn)), 40 * math.sin(math.radians(turn))), "#4f9450", 2.4)
    for x, y, size in ((240, 168, .8), (1450, 660, .95)):
        with scene.at(x - 48 * size, y - 48 * size, size):
            THINGS["flower"](scene, "#f7a8c8")
    scene.save(f"{FOLDER}/water", "windows")


def card(name, paint):
    s = Sketch(340, 220, 2.4, 2)
    s.part(box(4, 4, 332, 212, 26), "#7fd0d8", 0, 2.4)
    s.wash(box(8, 8, 324, 204, 22), "#a5e2e4", "#4fa5bf")
    paint(s)
    s.save(f"{FOLDER}/{name}", "windows")


def pond_card(s):
    for x, y, size, fish in ((110, 90, .8, "red"), (220, 140, .95, "gold")):
        with s.at(x, y, size):
            KINDS[fish].still(s, "happy")
    for x, y, r in ((180, 50, 9), (200, 30, 6), (60, 150, 7), (290, 60, 8)):
        s.stroke(circle(x, y, r), "#ffffff", 3, .7)


def quiz_card(s):
    for i in range(5):
        s.part(box(36 + i * 54, 168 - i * 26, 60, 40 + i * 26, 8), "#d9cdb4", 6, 2.2)
    with s.at(208, 8, .78):
        THINGS["question bell"](s, GOLD)


def stone(color, sign=None):
    def paint(s):
        s.part(soft([(6, 40), (12, 16), (48, 12), (56, 38), (44, 54), (16, 54)], 10), color, 5, 2.2)
        if sign:
            sign(s)
    return paint


def draw():
    for name, fish in KINDS.items():
        figure(name, fish)
        s = Sketch(96, 96, 2.6, 1.8)
        fitted(s, fish, 6)
        s.save(f"{FOLDER}/{name}", "windows")
    for name, paint in (("paper_net", net(CORAL, "#fffaf0")), ("silk_net", net(GOLD, "#e6dcff")), ("net", net(CORAL, "#fffaf0")),
                        ("point", lambda s: (coin(s, "#ff9a5c"), s.flat(sparkle(48, 48, 22), SNOW)))):
        s = Sketch(96, 96, 2.6, 1.8)
        paint(s)
        s.save(f"{FOLDER}/{name}", "windows")
    for name, paint in (("step", stone("#c9c2b4")), ("passed", stone("#8fd08a", lambda s: s.stroke(path("M 20 32 L 28 42 L 44 24"), WHITE, 6))),
                        ("king", stone("#e0b0a0", lambda s: crown(s, GOLD, -20, -20, .42)))):
        s = Sketch(60, 60, 2.2, 1.6)
        paint(s)
        s.save(f"{FOLDER}/{name}", "windows")
    water()
    card("card_pond", pond_card)
    card("card_quiz", quiz_card)


if __name__ == "__main__":
    draw()
