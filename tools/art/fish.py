"""The sixteen fish of the reef: as figures that fight, as large pictures and as icons."""
import sys

from battle_effects import Effect, flash
from effects import twinkle
from hero_detail import words
from icons import *
from sheet import *

FIGURES = "skeletons/ui_effect/activity_fish_fight/"
MOODS = "calm", "fierce", "hurt", "happy"


class Fish:
    """Looks right. Its parts are drawn around their joints: the body's middle, where the tail begins, where the fin does."""
    color, second, fins = "#74b2f0", CREAM, "#4f8ad8"
    tail_at, fin_at, eye_at, mouth_at = (-66, 0), (-4, 14), (46, -12), (74, 12)
    eye, iris = 11, INK
    body_points = ((84, 2), (52, -34), (0, -42), (-44, -24), (-72, -8), (-72, 10), (-40, 28), (6, 38), (54, 28))

    def outline(self):
        return flow(self.body_points)

    def body(self, pen):
        self.top(pen)
        pen.part(self.outline(), self.color, 8, 2.6)
        self.pattern(pen)

    def top(self, pen):
        pen.part(flow([(26, -30), (0, -66), (-42, -52), (-46, -18), (0, -20)]), self.fins, 4, 1.8)

    def pattern(self, pen):
        pen.flat(flow([(66, 12), (20, 20), (-40, 14), (-30, 24), (8, 32), (50, 24)]), self.second, .75)

    def tail(self, pen):
        pen.part(flow([(8, 0), (-22, -16), (-52, -44), (-44, -4), (-54, 40), (-22, 14)]), self.fins, 5, 2)
        for y in (-18, 0, 16):
            pen.stroke(path("M -18", y * .3, "Q -30", y * .7, -40, y), darker(self.fins, .3), 1.8)

    def fin(self, pen):
        pen.part(flow([(8, -6), (-16, 0), (-40, 22), (-14, 28), (8, 14)]), self.fins, 3.4, 1.6)
        pen.stroke(path("M -2 6 Q -14 12 -24 20"), darker(self.fins, .3), 1.8)

    def face(self, pen, mood):
        """Around the eye."""
        r = self.eye
        if mood == "hurt":
            pen.stroke(path("M", -r * .8, -r * .7, "L", r * .6, 0, "L", -r * .8, r * .7), INK, 3.2)
        elif mood == "happy":
            pen.stroke(path("M", -r, r * .2, "Q 0", -r * 1.2, r, r * .2), INK, 3.2)
        else:
            pen.part(circle(0, 0, r), WHITE, 1.6, 0, 2.2, False)
            pen.flat(circle(r * .22, r * .08, r * .58), self.iris)
            pen.flat(circle(-r * .05, -r * .24, r * .2), WHITE)
            if mood == "fierce":
                pen.part(path("M", -r * 1.15, -r * .9, "L", r * 1.2, -r * .1, "L", r * .9, -r * 1.3, "L", -r * .6, -r * 1.5, "Z"), self.color, 0, 0, 0, False)
                pen.stroke(path("M", -r * 1.15, -r * .9, "L", r * 1.2, -r * .1), INK, 3.2)
        x, y = self.mouth_at[0] - self.eye_at[0], self.mouth_at[1] - self.eye_at[1]
        bend = {"calm": 4, "fierce": -5, "hurt": -6, "happy": 8}[mood]
        pen.stroke(path("M", x - 13, y, "Q", x - 5, y + bend, x + 3, y - 1), INK, 2.8)

    def parts(self):
        faces = {mood: (lambda pen, mood=mood: self.face(pen, mood)) for mood in MOODS}
        return {"body": self.body, "tail": self.tail, "fin": self.fin, **faces}

    def still(self, pen, mood="calm"):
        with pen.at(*self.tail_at):
            self.tail(pen)
        self.body(pen)
        with pen.at(*self.eye_at):
            self.face(pen, mood)
        with pen.at(*self.fin_at):
            self.fin(pen)


def scales(pen, color, places, size=9):
    for x, y in places:
        pen.stroke(path("M", x, y - size, "Q", x - size, y, x, y + size), color, 2)


class Tuna(Fish):
    color, second, fins = "#4a78c8", "#e6ecf8", "#f2c14e"
    body_points = ((96, 2), (54, -30), (-6, -36), (-56, -14), (-80, -4), (-80, 6), (-50, 18), (4, 32), (58, 24))
    tail_at, eye_at, mouth_at = (-78, 0), (60, -8), (86, 10)

    def top(self, pen):
        pen.part(soft([(20, -28), (-22, -66, 4), (-14, -26)], 6), self.fins, 3, 1.6)
        for x in (-34, -48, -62):
            pen.part(soft([(x + 6, -22 - x * .1), (x - 4, -36 - x * .2, 2), (x - 6, -16 - x * .1)], 2), self.fins, 1, 1)

    def tail(self, pen):
        pen.part(soft([(10, -5), (-46, -52, 4), (-20, 0, 8), (-46, 52, 4), (10, 5)], 8), self.fins, 4, 2)


class Salmon(Fish):
    color, second, fins = "#f08a72", "#ffe1cf", "#d9604f"
    body_points = ((90, -2), (56, -30), (0, -38), (-50, -20), (-74, -8), (-74, 8), (-44, 22), (8, 34), (60, 26))
    eye_at, mouth_at = (56, -10), (80, 10)

    def pattern(self, pen):
        super().pattern(pen)
        for x, y in ((20, -24), (2, -16), (-18, -24), (-34, -10), (-8, -30), (34, -18)):
            pen.flat(circle(x, y, 3.2), darker(self.color, .45), .8)


class Bass(Fish):
    color, second, fins = "#7d8f86", "#dfe6d4", "#5b6d68"
    body_points = ((84, 6), (58, -36), (4, -50), (-44, -30), (-72, -10), (-72, 12), (-42, 34), (8, 46), (56, 38))
    eye_at, mouth_at, eye = (46, -14), (76, 16), 10

    def top(self, pen):
        pen.part(soft([(34, -38), (22, -72, 3), (8, -52), (-4, -74, 3), (-16, -48), (-30, -64, 3), (-48, -22)], 5), self.fins, 4, 1.8)

    def pattern(self, pen):
        super().pattern(pen)
        scales(pen, darker(self.color, .35), [(x, y) for x in (18, 0, -18, -36) for y in (-22, -4)])
        pen.stroke(path("M 60 -30 L 72 -18"), WHITE, 3, .8)  # an old scar


class Squid(Fish):
    color, second, fins = "#e78bb4", "#ffd9e8", "#c9659a"
    body_points = ((96, -2), (66, -26), (22, -36), (-26, -30), (-52, -14), (-54, 14), (-28, 32), (22, 36), (66, 24))
    tail_at, eye_at, mouth_at, fin_at, eye = (-46, 0), (-16, -6), (10, 18), (58, 0), 13

    def top(self, pen):
        pen.part(soft([(90, -10), (62, -54, 6), (40, -24)], 8), self.fins, 3, 1.6)

    def pattern(self, pen):
        for x, y, r in ((44, -12, 6), (58, 6, 4), (32, 12, 5), (70, -8, 3)):
            pen.flat(circle(x, y, r), self.fins, .6)

    def tail(self, pen):
        for y, bend, long in ((-22, -34, 60), (22, 34, 60), (-11, -14, 74), (11, 16, 74), (0, 0, 66)):
            pen.rope(path("M 6", y, "C", -20, y + bend * .2, -long * .6, y + bend, -long, y + bend * .4), self.color, 12)

    def fin(self, pen):
        pen.part(soft([(26, 6), (0, 50, 6), (-20, 18)], 8), self.fins, 3, 1.6)


class Octopus(Fish):
    color, second, fins = "#b183e0", "#e9d6ff", "#8a5cc4"
    body_points = ((62, 6), (58, -36), (18, -64), (-30, -58), (-54, -20), (-44, 18), (-8, 34), (40, 30))
    tail_at, eye_at, mouth_at, fin_at, eye = (-22, 20), (30, -14), (52, 10), (20, 22), 13

    def top(self, pen):
        pass

    def pattern(self, pen):
        for x, y, r in ((-22, -36, 8), (-2, -48, 5), (-34, -12, 6), (-8, -20, 4)):
            pen.flat(circle(x, y, r), self.second, .6)

    def tail(self, pen):
        for x, bend, long in ((-24, -54, 26), (-8, -40, 44), (10, -16, 54)):
            pen.rope(path("M", x + 10, -8, "C", x, 20, x + bend * .4, long, x + bend, long - 8), self.color, 15)

    def fin(self, pen):
        for x, bend, long in ((16, 36, 36), (-6, 12, 48)):
            pen.rope(path("M", x, -8, "C", x, 18, x + bend * .5, long, x + bend, long - 10), lighter(self.color, .12), 15)


class Flounder(Fish):
    color, second, fins = "#d2b07a", "#b08a54", "#a87f4a"
    body_points = ((84, 4), (46, -26), (-6, -34), (-52, -18), (-74, -4), (-74, 8), (-50, 22), (-4, 36), (48, 28))
    eye_at, mouth_at, eye = (50, -16), (76, 8), 9

    def top(self, pen):
        pen.part(flow([(60, -18), (30, -46), (-20, -52), (-62, -28), (-70, 0), (-60, 34), (-16, 54), (34, 46), (62, 22)]), self.fins, 4, 1.8)

    def pattern(self, pen):
        for x, y, r in ((10, -8, 9), (-22, 6, 8), (-40, -6, 5), (24, 16, 6), (-4, 20, 4)):
            pen.flat(circle(x, y, r), self.second, .7)

    def face(self, pen, mood):
        with pen.at(-24, -6, .85):  # both eyes are on this side
            pen.part(circle(0, 0, self.eye), WHITE, 1.6, 0, 2.2, False)
            pen.flat(circle(3, 2, self.eye * .5), INK)
        super().face(pen, mood)


class Butterfly(Fish):
    color, second, fins = "#ffd25a", "#ffffff", "#f08a3c"
    body_points = ((70, 8), (40, -32), (4, -58), (-38, -42), (-60, -8), (-60, 14), (-38, 44), (4, 58), (40, 36))
    tail_at, eye_at, mouth_at, fin_at = (-56, 2), (36, -8), (64, 12), (0, 12)

    def top(self, pen):
        pen.part(flow([(22, -44), (-10, -82), (-56, -62), (-60, -14)]), self.fins, 4, 1.8)
        pen.part(flow([(22, 44), (-10, 80), (-54, 62), (-58, 14)]), self.fins, 4, 1.8)

    def pattern(self, pen):
        for x in (10, -20, -46):
            height = 50 - abs(x + 4) * .6
            pen.stroke(path("M", x, -height, "Q", x + 9, 0, x, height), INK, 7, .75)
            pen.stroke(path("M", x + 9, -height * .94, "Q", x + 18, 0, x + 9, height * .94), WHITE, 5, .9)


class Lantern(Fish):
    color, second, fins = "#4f5a96", "#8c96d0", "#39427a"
    body_points = ((72, 16), (58, -30), (10, -54), (-40, -38), (-66, -8), (-66, 14), (-40, 42), (8, 54), (54, 44))
    eye_at, mouth_at, eye, iris = (34, -14), (66, 18), 12, "#2b2440"

    def top(self, pen):
        pen.stroke(path("M 10 -46 Q 20 -96 66 -84"), INK, 7)
        pen.stroke(path("M 10 -46 Q 20 -96 66 -84"), lighter(self.color, .2), 3.4)
        pen.glow(72, -76, 36, "#ffe27a", .9)
        pen.part(circle(72, -76, 11), "#ffe9a0", 2, 1.6)

    def face(self, pen, mood):
        super().face(pen, mood)
        x, y = self.mouth_at[0] - self.eye_at[0], self.mouth_at[1] - self.eye_at[1]
        if mood != "happy":
            for i in range(3):
                pen.part(soft([(x - 14 + i * 7, y + 1), (x - 8 + i * 7, y + 1), (x - 11 + i * 7, y + 10, 1)], 1), WHITE, 0, 0, 1.6, False)


class Lion(Fish):
    color, second, fins = "#e2694f", "#fff0e0", "#c44a3c"
    body_points = ((78, 4), (50, -26), (4, -34), (-40, -22), (-66, -8), (-66, 10), (-38, 26), (6, 36), (52, 28))

    def top(self, pen):
        for x, y, turn in ((30, -26, 22), (14, -32, 10), (-4, -34, -2), (-22, -30, -16), (-38, -22, -30)):
            with pen.at(x, y, turn=turn):
                pen.part(soft([(-5, 6), (0, -48, 2), (5, 6)], 3), self.second, 2, 1)

    def pattern(self, pen):
        for x in (24, 6, -12, -30, -48):
            height = 32 - abs(x) * .34
            pen.stroke(path("M", x, -height, "Q", x + 6, 0, x, height), self.second, 5)

    def fin(self, pen):
        for turn in (-10, 16, 42, 68):
            with pen.at(turn=turn):
                pen.part(soft([(-4, -4), (-8, 54, 3), (5, -2)], 3), self.fins if turn % 4 else self.second, 2, 1)


class Clown(Fish):
    color, second, fins = "#ff8a3c", "#ffffff", "#f06a2a"
    body_points = ((72, 4), (46, -32), (2, -42), (-38, -28), (-60, -10), (-60, 12), (-36, 32), (4, 42), (46, 34))
    tail_at, eye_at, mouth_at = (-56, 0), (42, -10), (64, 10)

    def pattern(self, pen):
        for x, height in ((22, 38), (-18, 38), (-50, 18)):
            pen.stroke(path("M", x, -height, "Q", x + 10, 0, x, height), INK, 15)
            pen.stroke(path("M", x, -height + 1, "Q", x + 10, 0, x, height - 1), WHITE, 10)

    def tail(self, pen):
        pen.part(flow([(8, 0), (-14, -16), (-40, -26), (-44, 0), (-40, 26), (-14, 16)]), self.fins, 4, 2)
        pen.stroke(path("M -38 -24 Q -46 0 -38 24"), INK, 5)


class Puffer(Fish):
    color, second, fins = "#e9d06a", "#fff7dc", "#c9a23c"
    body_points = ((64, 0), (48, -42), (4, -62), (-38, -46), (-60, -8), (-54, 30), (-14, 56), (32, 50), (56, 28))
    tail_at, eye_at, mouth_at, eye = (-56, 2), (32, -16), (56, 4), 13

    def top(self, pen):
        for i in range(14):
            angle = math.radians(i * 360 / 14 + 8)
            if math.cos(angle) > .75:
                continue
            with pen.at(2 + 58 * math.cos(angle), -2 + 54 * math.sin(angle), turn=math.degrees(angle) + 90):
                pen.part(soft([(-5, 4), (0, -15, 1), (5, 4)], 2), self.fins, 1, 1)

    def pattern(self, pen):
        pen.flat(flow([(56, 14), (16, 22), (-44, 14), (-38, 34), (-8, 50), (30, 44)]), self.second, .9)
        for x, y in ((-10, -40), (-34, -22), (8, -46), (-18, -18)):
            pen.flat(circle(x, y, 4.6), self.fins, .8)

    def tail(self, pen):
        pen.part(flow([(8, 0), (-10, -8), (-34, -20), (-30, 0), (-34, 20), (-10, 8)]), self.fins, 4, 2)


class Eel(Fish):
    color, second, fins = "#5c4a8e", "#a58fe0", "#7a63b8"
    body_points = ((86, -6), (60, -28), (20, -28), (-22, -14), (-66, -16), (-66, 14), (-24, 22), (20, 16), (58, 14))
    tail_at, eye_at, mouth_at, fin_at, eye = (-60, 0), (52, -12), (76, 2), (22, 4), 9

    def top(self, pen):
        pen.part(flow([(34, -24), (8, -44), (-40, -34), (-68, -14), (-20, -8)]), self.fins, 3, 1.6)

    def pattern(self, pen):
        pen.flat(flow([(64, 4), (18, 6), (-30, 12), (-62, 6), (-24, 18), (20, 12)]), self.second, .7)

    def tail(self, pen):
        pen.part(flow([(14, -14), (-26, -8), (-56, -34), (-92, -36), (-74, -18), (-50, 4), (-24, 20), (14, 14)]), self.color, 5, 2)

    def fin(self, pen):
        pen.part(flow([(8, -4), (-12, 0), (-28, 14), (-8, 18), (6, 10)]), self.fins, 3, 1.4)


class Ribbon(Eel):
    color, second, fins = "#dfe6f2", "#8fb4dc", "#8fb4dc"
    body_points = ((94, -2), (66, -18), (20, -20), (-24, -20), (-66, -14), (-66, 12), (-24, 18), (20, 16), (62, 12))
    eye_at, mouth_at = (62, -5), (86, 4)

    def pattern(self, pen):
        pen.stroke(path("M 44 2 Q 0 -6 -62 0"), self.second, 4)

    def tail(self, pen):
        pen.part(flow([(12, -13), (-30, -12), (-64, 4), (-104, 26), (-66, 20), (-30, 14), (12, 12)]), self.color, 5, 2)


class Shark(Fish):
    color, second, fins = "#7f93ad", "#f2f5fa", "#66799a"
    body_points = ((104, -8), (60, -32), (4, -38), (-52, -20), (-82, -6), (-82, 8), (-50, 22), (4, 36), (66, 24))
    tail_at, eye_at, mouth_at, eye = (-78, 0), (60, -12), (84, 12), 8

    def top(self, pen):
        pen.part(soft([(20, -30), (-28, -84, 6), (-30, -24)], 8), self.fins, 4, 2)

    def pattern(self, pen):
        pen.flat(flow([(92, 2), (40, 10), (-70, 6), (-46, 18), (4, 31), (62, 20)]), self.second, .95)
        for x in (22, 12, 2):
            pen.stroke(path("M", x, -12, "Q", x - 5, 0, x, 10), darker(self.color, .4), 2.6)

    def tail(self, pen):
        pen.part(soft([(10, -6), (-52, -66, 5), (-24, -4, 8), (-40, 40, 5), (10, 6)], 8), self.fins, 4, 2)

    def fin(self, pen):
        pen.part(soft([(16, -4), (-36, 48, 5), (-14, 2)], 7), self.fins, 4, 1.8)

    def face(self, pen, mood):
        super().face(pen, mood)
        x, y = self.mouth_at[0] - self.eye_at[0], self.mouth_at[1] - self.eye_at[1]
        pen.part(soft([(x - 12, y), (x - 6, y + 1), (x - 10, y + 9, 1)], 1), WHITE, 0, 0, 1.6, False)


class Seahorse(Fish):
    color, second, fins = "#86d6c0", "#fff3d4", "#4fae98"
    body_points = ((30, -56), (6, -74), (-24, -58), (-22, -28), (-34, 6), (-22, 40), (8, 42), (26, 10), (10, -20))
    tail_at, eye_at, mouth_at, fin_at, eye = (-8, 38), (4, -50), (54, -44), (-26, 0), 9

    def top(self, pen):
        for x, y in ((-20, -70), (-6, -80), (8, -76)):
            pen.part(soft([(x - 5, y + 12), (x - 3, y - 10, 2), (x + 6, y + 10)], 3), self.fins, 1.4, 1)

    def pattern(self, pen):
        pen.part(soft([(22, -56), (58, -54, 5), (58, -38, 5), (20, -36)], 7), self.color, 3, 1.6)
        for y in (-6, 8, 22):
            pen.stroke(path("M -22", y, "Q -4", y + 8, 18, y), self.fins, 3)
        pen.part(circle(14, -8, 8), self.second, 2, 1.4)

    def tail(self, pen):
        pen.rope(path("M 4 -8 C 16 30 -16 52 -30 34 C -38 20 -18 12 -14 26"), self.color, 20)

    def fin(self, pen):
        pen.part(flow([(10, -18), (-22, -22), (-30, 2), (-20, 22), (10, 14)]), self.fins, 3, 1.6)


class Whatsit(Fish):
    color, second, fins = "#57707e", "#9ad8d0", "#3f5662"
    body_points = ((80, 10), (62, -30), (18, -48), (-34, -36), (-70, -14), (-70, 16), (-36, 36), (14, 48), (60, 40))
    eye_at, mouth_at, eye, iris = (42, -12), (70, 18), 14, "#2f8f88"

    def top(self, pen):
        pen.part(flow([(30, -40), (18, -78), (-12, -70), (-12, -40)]), self.fins, 4, 1.8)
        pen.part(flow([(-22, -34), (-38, -62), (-62, -50), (-56, -18)]), self.fins, 4, 1.8)

    def pattern(self, pen):
        for x, y, r in ((4, -20, 5), (-18, -6, 6), (-40, -12, 4), (-4, 10, 4), (-32, 12, 5), (16, 24, 5)):
            pen.glow(x, y, r * 2.6, self.second, .8)
            pen.flat(circle(x, y, r * .7), "#e2fffb")

    def tail(self, pen):
        pen.part(flow([(10, 0), (-20, -30), (-44, -24), (-58, 0), (-44, 26), (-20, 30)]), self.fins, 5, 2)


ALL = Tuna, Salmon, Bass, Squid, Octopus, Flounder, Butterfly, Lantern, Lion, Clown, Puffer, Eel, Ribbon, Shark, Seahorse, Whatsit


def figure(number, fish):
    """Its joints lie elsewhere on each, and all move alike."""
    path_ = f"{FIGURES}fish_{number}"
    write_sheet(path_, fish.parts(), 2.4, 2.6, 300)
    up = lambda at: [at[0], -at[1]]
    write_figure(path_, {"like": FIGURES + "fish", "bones": [
        {"name": "tail", "at": up(fish.tail_at)}, {"name": "face", "at": up(fish.eye_at)}, {"name": "fin", "at": up(fish.fin_at)}], "slots": []})


def common():
    face = lambda *moods: {"face": {"picture": [list(key) for key in moods]}}
    write_figure(FIGURES + "fish", {
        "mix": .12,
        "bones": [{"name": "float"}, {"name": "body", "in": "float"}, {"name": "tail", "in": "body"}, {"name": "face", "in": "body"}, {"name": "fin", "in": "body"}],
        "slots": [{"name": "tail", "bone": "tail", "picture": "tail"}, {"name": "body", "bone": "body", "picture": "body"},
                  {"name": "face", "bone": "face", "picture": "calm"}, {"name": "fin", "bone": "fin", "picture": "fin"}],
        "animations": {
            "idle": {"length": 1.8, "cycle": True,
                     "bones": {"float": {"move": [[0, 0, -5], [.9, 0, 6]], "turn": [[0, -2], [.9, 2]]}, "body": {"scale": [[0, 1, 1], [.9, 1.02, .98]]},
                               "tail": {"turn": [[0, -12], [.45, 12], [.9, -12], [1.35, 12]], "scale": [[0, 1, 1], [.45, .82, 1], [.9, 1, 1], [1.35, .82, 1]]},
                               "fin": {"turn": [[0, -10], [.45, 16], [.9, -10], [1.35, 16]]}}},
            "swim": {"length": .3, "cycle": True,
                     "bones": {"float": {"turn": [[0, 3], [.15, -3]]}, "body": {"scale": [[0, 1.08, .93]]},
                               "tail": {"turn": [[0, -20], [.15, 20]], "scale": [[0, 1, 1], [.15, .7, 1]]}, "fin": {"turn": [[0, 34], [.15, 50]]}},
                     "slots": face((0, "fierce"))},
            "bite": {"length": .36, "bones": {"float": {"turn": [[0, 0], [.1, -16, "out"], [.36, 0]], "move": [[0, 0, 0], [.1, 26, 0, "out"], [.36, 0, 0]]},
                                              "body": {"scale": [[0, 1, 1], [.1, 1.18, .86, "out"], [.36, 1, 1]]}, "tail": {"turn": [[0, 0], [.1, 28], [.36, 0]]}},
                     "slots": face((0, "fierce")), "events": [[.1, "hit"]]},
            "hurt": {"length": .45, "bones": {"float": {"move": [[0, 0, 0], [.08, -24, 4, "out"], [.45, 0, 0]], "turn": [[0, 0], [.08, -12, "out"], [.45, 0]]},
                                              "body": {"scale": [[0, 1, 1], [.08, .86, 1.12, "out"], [.45, 1, 1]]}, "fin": {"turn": [[0, 0], [.08, -40], [.45, 0]]}},
                     "slots": face((0, "hurt"))},
            "dodge": {"length": .5, "bones": {"float": {"move": [[0, 0, 0], [.18, -16, 52, "out"], [.5, 0, 0]], "turn": [[0, 0], [.18, -20], [.5, 0]]}},
                      "slots": face((0, "happy"))},
            "rage": {"length": .9, "bones": {"float": {"move": [[0, 0, 0], [.45, -18, 0, "out"], [.9, 0, 0]]},
                                             "body": {"scale": [[0, 1, 1], [.3, 1.22, 1.22, "over"], [.7, 1.22, 1.22], [.9, 1, 1]]},
                                             "tail": {"turn": [[0, -20], [.15, 20], [.3, -20], [.45, 20], [.6, -20], [.75, 20], [.9, 0]]}},
                     "slots": face((0, "fierce")), "events": [[.5, "hit"]]},
            "dead": {"length": 1.6, "bones": {"float": {"turn": [[0, 0], [.8, 180, "over"]], "move": [[0, 0, 0], [.3, -14, -16], [1.6, -20, 46]]}}, "slots": face((0, "hurt"))},
            "win": {"length": 1, "cycle": True, "bones": {"float": {"move": [[0, 0, 0], [.25, 0, 44, "out"], [.5, 0, 0, "in"]], "turn": [[0, 0], [.5, 360, "linear"], [.501, 0, "step"]]}},
                    "slots": face((0, "happy"))}}})


def fitted(pen, fish, margin):
    """In the middle of the picture, as large as it goes."""
    trial = Sketch(0, 0, 2.4, 0)
    with trial.at(200, 200):
        fish.still(trial)
    left, top, right, bottom = opaque_boxes(trial.markup(), 1, 1, 400)[0, 0]
    size = min((pen.width - margin) / (right - left), (pen.height - margin) / (bottom - top))
    with pen.at(pen.width / 2 + (200 - (left + right) / 2) * size, pen.height / 2 + (200 - (top + bottom) / 2) * size, size):
        fish.still(pen)


def pictures(number, fish):
    card = Sketch(300, 240, 2.4, 3.2)
    fitted(card, fish, 18)
    card.save(f"activities/1226/fish/{number}", "windows")
    icon = Sketch(96, 96, 1.6, 1.8)
    fitted(icon, fish, 12)
    icon.save(f"activities/1226/fish_icon/{number}", "windows")


def nobody():
    """A fish that isn't drawn yet."""
    pen = Sketch(300, 240, 2.4, 3.2)
    with pen.at(66, 36, 1.75):
        question(pen, DUSK)
    pen.save("activities/1226/fish/0", "windows")


# What each skill is like, on the colour of its fish
SKILLS = (lambda s: bolt(s), lambda s: arrow_up(s), lambda s: shield(s, "#8fa39a", False), lambda s: s.part(drop(48, 54, 32), "#4a3f78", 6, 2.6),
          lambda s: question(s, "#8a5cc4"), lambda s: target(s), lambda s: s.part(star(48, 50, 38), "#fff3b0", 6, 2.6), lambda s: lantern(s, 48, 50, 1.7),
          lambda s: vial(s, "#9ad86a"), lambda s: horn(s), lambda s: bubbles_of_air(s), lambda s: s.part(heart(48, 50, 30), "#b06adf", 6, 2.6),
          lambda s: needles(s), lambda s: fist(s), lambda s: s.part(heart(48, 50, 30), "#ff8fae", 6, 2.6), lambda s: question(s, "#2f8f88"))


def bubbles_of_air(s):
    for x, y, r in ((40, 54, 26), (72, 32, 14), (70, 66, 9)):
        s.part(circle(x, y, r), "#bfe8ff", 4, 2)
        s.gleam(x - r * .3, y - r * .35, r * .25)


def needles(s):
    for x, turn in ((24, -12), (40, -4), (56, 4), (72, 12)):
        with s.at(x, 50, turn=turn):
            s.part(soft([(-5, 30), (0, -34, 2), (5, 30)], 3), STEEL, 3, 1.4)


def skill(number, fish):
    pen = Sketch(96, 96, 3, 2.4)
    pen.wash(box(4, 4, 88, 88, 14), lighter(fish.color, .3), darker(fish.color, .3))
    with pen.at(0, 0, .76, about=(48, 48)):
        SKILLS[number - 1](pen)
    pen.save(f"activities/1226/skill_icon/{number}", "windows")


# The fight

def reef(pen):
    """Under water, with an open place between the corals."""
    pen.wash(box(0, 0, 800, 450), "#7fd4e6", "#1d4a86")
    for x, width, lean in ((120, 70, 60), (300, 110, 40), (520, 80, -10), (690, 100, -50)):
        pen.wash(path("M", x, 0, "h", width, "L", x + width + lean, 450, "h", -width * 1.4, "Z"), "#e6fbff", "#7fd4e6", .22, 0)
    for points, color in ((((-20, 300), (90, 250), (190, 320), (300, 350), (420, 340), (560, 350), (640, 300), (730, 240), (830, 290), (830, 470), (-20, 470)), "#2f6da6"),
                          (((-20, 350), (70, 320), (170, 372), (330, 392), (500, 388), (640, 366), (740, 316), (830, 340), (830, 470), (-20, 470)), "#2b5c94")):
        pen.flat(flow(points), color)
    pen.wash(flow([(-40, 404), (160, 392), (400, 402), (640, 390), (840, 404), (840, 480), (-40, 480)]), "#f0dba6", "#b99a72")
    pen.line, pen.outline, pen.ink = 2, 0, "#24386b"
    for x, y, size, color in ((54, 408, 1.25, "#ef7a8d"), (132, 420, .8, "#f5b94a"), (742, 412, 1.3, "#b183e0"), (668, 424, .8, "#ef8a5d"), (16, 430, .9, "#7fd1a8"), (790, 436, .9, "#7fd1a8")):
        with pen.at(x, y, size):
            for bend, high in ((-34, 62), (-12, 86), (14, 78), (36, 54)):
                pen.rope(path("M 0 4 Q", bend * .2, -high * .5, bend, -high), color, 13)
    for x, y, r in ((222, 426, 13), (590, 430, 16), (404, 436, 9), (300, 440, 7)):
        pen.part(ellipse(x, y, r * 1.5, r), "#9a8fb4", 4, 1.6)
    with pen.at(470, 428, .5):
        pen.part(star(0, 0, 26, 12, 5, 6, 12), "#ff9a6a", 4, 2)


def bubble(pen):
    pen.flat(circle(0, 0, 9), "#e6fbff", .28)
    pen.stroke(circle(0, 0, 9), WHITE, 1.8, .8)
    pen.gleam(-3, -3.4, 2.6)


def weed(pen):
    pen.part(path("M -9 2 C -22 -34 8 -58 -8 -96 C -10 -112 2 -128 6 -136 C 10 -112 20 -96 10 -70 C 2 -48 20 -24 9 2 Z"), "#4fae8a", 5, 1.8)


def scenery():
    pen = Sketch(800, 450, 2, 0)
    reef(pen)
    pen.save("fight_fish_battle/reef", "windows", 1.6)
    path_ = FIGURES + "zhandouchangjing"
    write_sheet(path_, {"bubble": bubble, "weed": weed}, 2, 0)
    with open(CONTENT / f"{path_}.atlas", "a") as atlas:
        atlas.write("picture windows/fight_fish_battle/reef.png\nreef 0 0 1280 720 640 360\n")
    water = Effect(8, True)
    water.part("reef")
    for i, (x, y) in enumerate(((-520, -300), (-470, -318), (540, -306), (490, -322))):
        water.part("weed", (x, y), turn=((0, -6), (1.1 + i * .13, 7), (2.7, -6), (4.1 + i * .1, 7), (5.6, -6), (6.9, 6)))
    for i in range(12):
        x, at = -600 + i * 109, .05 + i * 2.3 % 5
        water.part("bubble", (x, -330), ((0, 0), (at, 0), (at + .3, .9), (at + 2.5, .9), (at + 2.9, 0)),
                   move=((0, 0, 0), (at, 0, 0), (at + .75, 14, 180, "linear"), (at + 1.5, -12, 360, "linear"), (at + 2.9, 8, 690, "linear")), scale=((0, .5 + i % 4 * .3),))
    write_figure(path_, {"bones": water.bones, "slots": water.slots, "animations": {"texiao01": water.animation}})


def knock_out():
    path_ = FIGURES + "ko"
    write_sheet(path_, {"burst": flash("#ff9a4a", "#ffe27a"), "ko": lambda pen: words(pen, "K.O.", 0, 34, 70, "#ffe27a"), "spark": twinkle}, 1.8, 0, 400)
    blow = Effect(1.6)
    blow.part("burst", (0, 0), ((0, 0), (.12, 1), (1.2, 1), (1.6, .9)), scale=((0, .4), (.3, 5, "over"), (1.6, 5.2)), turn=((0, -30), (1.6, 12)))
    blow.part("ko", (0, 0), ((0, 0), (.16, 1)), scale=((0, 5), (.34, 1.5, "in"), (.42, 1.7), (.52, 1.6)), turn=((0, -8), (.34, -6)))
    for i in range(8):
        x, y = 250 * math.cos(i * .8), 120 * math.sin(i * .8)
        blow.part("spark", (0, 0), ((0, 0), (.34, 0), (.4, 1), (1.3, 0)), "add", move=((0, 0, 0), (.34, 0, 0), (1.3, x, y, "out")), scale=((0, 1.4),))
    write_figure(path_, {"bones": blow.bones, "slots": blow.slots, "animations": {"texiao01": {**blow.animation, "events": [[.34, "hit"]]}}})


def bars():
    for name, color in (("green", "#6fd17a"), ("yellow", "#ffc94f"), ("red", "#f0615c")):
        pen = Sketch(380, 24)
        pen.wash(box(0, 0, 380, 24, 12), lighter(color, .35), darker(color, .12))
        pen.flat(box(8, 4, 364, 5, 2.5), WHITE, .45)
        pen.save("fight_fish_battle/hp_" + name, "windows")
    for name, color in (("red", "#ef6a5c"), ("blue", "#5aa0f0")):
        pen = Sketch(20, 20, 1.6, 1)
        pen.part(circle(10, 10, 7), color, 2, 1.2)
        pen.save("fight_fish_battle/block_" + name, "windows")


def draw(numbers=None):
    for number, kind in enumerate(ALL, 1):
        if numbers and number not in numbers:
            continue
        fish = kind()
        pictures(number, fish)
        skill(number, fish)
        figure(number, fish)
    nobody()
    common()
    scenery()
    knock_out()
    bars()


if __name__ == "__main__":
    draw([int(text) for text in sys.argv[1:]])
