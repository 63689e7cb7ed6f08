"""Bubble Reef: its three fish, the bubbles in which they fly, splashes, and what drifts in the water."""
import random

from effects import keys, twinkle
from icons import GOLD, chest
from sheet import *
from things import shell
from worn import SNOW

FOLDER = "beach_activity/"
EFFECTS = "skeletons/ui_effect/beach/"
PINK, BLUE, RED = "#f58fb8", "#58b4ee", "#f2673f"


# Three fish that look at the player. Each has a shape of its own, so that the colour isn't all that tells them apart.

def round_body(pen, color, belly):
    pen.part(ellipse(0, 2, 36, 33), color, 7, 2.8)
    pen.flat(ellipse(0, 17, 23, 14), belly, .8)


def pink_body(pen):
    for side in (-1, 1):
        pen.part(path("M", side * 10, -26, "C", side * 14, -48, side * 36, -46, side * 30, -18, "Z"), darker(PINK, .15), 4, 1.8)
    round_body(pen, PINK, "#ffe6f0")


def blue_body(pen):
    pen.part(path("M -16 -24 C -12 -50 12 -54 22 -42 C 12 -42 10 -34 16 -24 Z"), "#2f7fd0", 4, 1.8)
    pen.part(path("M 0 -33 C 20 -30 40 -10 38 4 C 36 24 18 36 0 36 C -18 36 -36 24 -38 4 C -40 -10 -20 -30 0 -33 Z"), BLUE, 7, 2.8)
    pen.flat(ellipse(0, 18, 24, 13), "#e2f6ff", .8)


def red_body(pen):
    for turn in range(0, 360, 40):
        with pen.at(0, 2, turn=turn):
            pen.part(soft([(-7, -28), (7, -28), (0, -47, 1)], 2), "#ffd06a", 2, 1.2, 2.6)
    round_body(pen, RED, "#ffe2b0")


def eyes(pen, awake=True):
    for x in (-14, 14):
        if awake:
            pen.part(circle(x, -4, 9.5), WHITE, 1.4, 0, 2.2, False)
            pen.flat(circle(x * .9, -2.6, 5.6), INK)
            pen.flat(circle(x * .9 - 2, -5.2, 2), WHITE)
        else:
            pen.stroke(path("M", x - 8, -1, "Q", x, -12, x + 8, -1), INK, 3.6)


def calm(pen):
    eyes(pen)
    pen.stroke(path("M -5 11 Q 0 15 5 11"), INK, 3)


def glad(pen):
    eyes(pen, False)
    pen.part(path("M -8 9 Q 0 11 8 9 Q 6 21 0 21 Q -6 21 -8 9 Z"), "#8a3048", 0, 0, 2.2, False)


def fin(color):
    def draw(pen):
        pen.part(path("M 6 -6 C -8 -18 -24 -14 -24 -2 C -26 12 -8 14 6 8 Z"), color, 3.4, 1.6)
        pen.stroke(path("M -2 0 L -16 -4 M -2 3 L -14 6"), darker(color, .35), 1.8)
    return draw


def bubble(pen):
    pen.stroke(circle(0, 0, 9), "#dff6ff", 2.6, .95)
    pen.flat(circle(0, 0, 9), WHITE, .22)
    pen.gleam(-3, -4, 2.6)


def shared_fish():
    """How all three move."""
    bones = [{"name": "fish", "scale": [.88, .88]}, {"name": "finLeft", "in": "fish", "at": [-32, 0]}, {"name": "finRight", "in": "fish", "at": [32, 0], "scale": [-1, 1]}]
    slots = [{"name": "finLeft", "bone": "finLeft", "picture": "fin"}, {"name": "finRight", "bone": "finRight", "picture": "fin"},
             {"name": "body", "bone": "fish", "picture": "body"}, {"name": "face", "bone": "fish", "picture": "calm"}]
    dead = {"fish": {"scale": keys((0, 1), (.09, 1.3, "out"), (.2, .2, "in"))}}
    gone = {name: {"alpha": keys((0, 1), (.12, 1), (.2, 0))} for name in ("finLeft", "finRight", "body", "face")}
    gone["face"]["picture"] = [[0, "glad"]]
    for i in range(6):
        name, angle = f"bubble{i}", math.radians(30 + i * 60)
        bones.append({"name": name, "scale": [.8 + i % 3 * .35] * 2})
        slots.append({"name": name, "bone": name, "picture": "bubble", "alpha": 0})
        dead[name] = {"move": keys((0, 0, 0), (.1, 0, 0), (.5, 44 * math.cos(angle), 52 * math.sin(angle) + 16, "out"))}
        gone[name] = {"alpha": keys((0, 0), (.1, 0), (.13, 1), (.34, 1), (.5, 0))}
    flap = lambda length, turn: {"finLeft": {"turn": keys((0, -turn), (length / 2, turn))}, "finRight": {"turn": keys((0, turn), (length / 2, -turn))}}
    write_figure(EFFECTS + "beach_fish", {"mix": .08, "bones": bones, "slots": slots, "animations": {
        "idle": {"length": 2.2, "cycle": True, "bones": {"fish": {"move": keys((0, 0, -1.5), (1.1, 0, 2))}, **flap(1.1, 12)}},
        "click": {"length": .7, "cycle": True, "bones": {"fish": {"scale": keys((0, 1.08), (.35, 1.16)), "turn": keys((0, -6), (.35, 6))}, **flap(.35, 24)},
                  "slots": {"face": {"picture": [[0, "glad"]]}}},
        "dead": {"length": .5, "mix": 0, "bones": dead, "slots": gone}}})


def fish():
    shared_fish()
    for name, body, color in (("pink", pink_body, PINK), ("blue", blue_body, BLUE), ("red", red_body, RED)):
        write_sheet(f"{EFFECTS}beach_{name}", {"body": body, "calm": calm, "glad": glad, "fin": fin(darker(color, .12)), "bubble": bubble}, 2.4, 2)
        write_figure(f"{EFFECTS}beach_{name}", {"like": f"{EFFECTS}beach_fish"})
        thrown(name, body, color)
        splash(name, color)


def thrown(name, body, color):
    """A bubble with a fish in it, on its way to somebody."""
    def ball(pen):
        pen.glow(0, 0, 74, lighter(color, .4), .7)
        with pen.at(size=.8):
            body(pen)
            glad(pen)
        pen.flat(circle(0, 0, 48), WHITE, .2)
        pen.stroke(circle(0, 0, 48), "#e9fbff", 4, .95)
        pen.gleam(-18, -26, 11)
    path_ = f"{EFFECTS}bubble_{name}"
    write_sheet(path_, {"ball": ball, "bubble": bubble}, 2.4, 0)
    bones, slots = [{"name": "ball"}], [{"name": "ball", "bone": "ball", "picture": "ball"}]
    moving, shown = {"ball": {"turn": keys((0, -8), (.3, 8)), "scale": [[0, 1.04, .96], [.3, .96, 1.04]]}}, {}
    for i in range(4):
        trail, start = f"trail{i}", i * .15
        bones.append({"name": trail, "at": [-52, (-16, 10, -4, 18)[i]]})
        slots.append({"name": trail, "bone": trail, "picture": "bubble"})
        seam = 1 - start / .6
        moving[trail] = {"move": keys((0, -90 * seam, 0, "linear"), *([(start - .01, -90, 0, "linear"), (start, 0, 0, "step")] if start else []), (.6, -90 * seam, 0, "linear"))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": .6, "cycle": True, "bones": moving, "slots": shown}}})


def splash(name, color):
    def ring(pen):
        pen.stroke(circle(0, 0, 60), lighter(color, .45), 12, .9)
        pen.stroke(circle(0, 0, 60), WHITE, 4)
    def flash(pen):
        pen.glow(0, 0, 80, lighter(color, .5), 1)
        pen.flat(star(0, 0, 62, 26, 9, 4), lighter(color, .55), .95)
        pen.flat(star(0, 0, 40, 18, 9, 3, 12), WHITE)
    def water(pen):
        pen.flat(drop(0, 0, 11), lighter(color, .5))
        pen.flat(drop(-1, 1, 6), WHITE, .9)
    path_ = f"{EFFECTS}splash_{name}"
    write_sheet(path_, {"ring": ring, "flash": flash, "water": water}, 2, 0)
    if name != "pink":
        return write_figure(path_, {"like": f"{EFFECTS}splash_pink"})
    bones = [{"name": "flash"}, {"name": "ring"}]
    slots = [{"name": part, "bone": part, "picture": part} for part in ("ring", "flash")]
    moving = {"flash": {"scale": keys((0, .3), (.1, 1.25, "out"), (.3, .6)), "turn": keys((0, 0), (.3, 30))}, "ring": {"scale": keys((0, .3), (.4, 1.5, "out"))}}
    shown = {"flash": {"alpha": keys((0, 1), (.14, 1), (.3, 0))}, "ring": {"alpha": keys((0, 1), (.2, 1), (.4, 0))}}
    for i in range(8):
        part, angle = f"water{i}", math.radians(i * 45 + 12)
        bones.append({"name": part, "turn": round(90 - math.degrees(angle), 1)})
        slots.append({"name": part, "bone": part, "picture": "water"})
        x, y = 96 * math.cos(angle), 96 * math.sin(angle)
        moving[part] = {"move": keys((0, 0, 0), (.3, x, y + 12, "out"), (.55, x * 1.15, y - 14, "in")), "scale": keys((0, 1.2), (.55, .5))}
        shown[part] = {"alpha": keys((0, 1), (.36, 1), (.55, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": .55, "bones": moving, "slots": shown}}})


# What drifts by

def jelly():
    def bell(pen):
        pen.glow(0, -6, 56, "#ffd6f0", .5)
        pen.part(path("M -34 8 C -36 -44 36 -44 34 8 Q 26 2 17 8 Q 8 14 0 8 Q -8 2 -17 8 Q -26 14 -34 8 Z"), "#e9a8e0", 6, 2.4)
        pen.gleam(-14, -18, 7)
    def arm(pen):
        pen.rope(path("M 0 0 C 8 16 -8 28 2 46"), "#f5c9ee", 5, 1.6)
    path_ = EFFECTS + "beach_jelly_move"
    write_sheet(path_, {"bell": bell, "arm": arm}, 2, 0)
    bones = [{"name": "jelly"}, {"name": "bell", "in": "jelly"}]
    slots, moving = [], {"jelly": {"move": keys((0, 0, -16), (1.1, 4, 10, "out"), (3, 0, -16, "linear"))},
                         "bell": {"scale": [[0, 1, 1], [.5, .82, 1.14, "in"], [1.2, 1.08, .92, "out"], [3, 1, 1]]}}
    for i, x in enumerate((-20, -7, 7, 20)):
        bones.append({"name": f"arm{i}", "in": "jelly", "at": [x, -4]})
        slots.append({"name": f"arm{i}", "bone": f"arm{i}", "picture": "arm"})
        moving[f"arm{i}"] = {"turn": keys((0, -8 + i * 4), (1.3, 10 - i * 5)), "scale": [[0, 1, 1], [.7, 1, 1.25], [3, 1, 1]]}
    slots.append({"name": "bell", "bone": "bell", "picture": "bell"})
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 3, "cycle": True, "bones": moving}}})


def rising_bubbles():
    path_, dice = EFFECTS + "beach_bubble_move", random.Random(4)
    write_sheet(path_, {"bubble": bubble}, 2, 0)
    bones, slots, moving, shown = [], [], {}, {}
    for i in range(7):
        name, size, start = f"bubble{i}", round(dice.uniform(.6, 1.7), 2), round(i * .5, 2)
        bones.append({"name": name, "at": [round(dice.uniform(-34, 34)), 0], "scale": [size, size]})
        slots.append({"name": name, "bone": name, "picture": "bubble", "alpha": 0})
        way = dice.choice((-14, 12))
        moving[name] = {"move": keys((start, 0, 0), (start + .7, way, 70, "linear"), (start + 1.4, 0, 150, "linear"))}
        shown[name] = {"alpha": keys((start, 0), (start + .2, .9), (start + 1.1, .9), (start + 1.4, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 5, "bones": moving, "slots": shown}}})


# Bars, links, the pass

def pictures():
    for number, (top, bottom) in enumerate((("#a8f0c0", "#3fb878"), ("#ffe2b0", "#f39a3d")), 1):
        bar = Sketch(496, 24)
        bar.wash(box(0, 0, 496, 24, 11), top, bottom)
        bar.flat(box(8, 4, 480, 4, 2), WHITE, .5)
        bar.save(f"{FOLDER}main_wnd/progress_bar{number}", "windows")

    ring = Sketch(112, 112)
    ring.glow(56, 56, 56, WHITE, .8)
    ring.stroke(circle(56, 56, 46), WHITE, 7)
    ring.save(FOLDER + "main_wnd/ring", "windows")
    line = Sketch(100, 26)
    line.flat(box(0, 0, 100, 26, 13), WHITE, .4)
    line.flat(box(0, 6, 100, 14, 7), WHITE)
    line.save(FOLDER + "main_wnd/line", "windows")

    light = Sketch(310, 136)
    for grow, opacity in ((26, .18), (18, .3), (10, .5)):
        light.flat(box(30 - grow, 30 - grow, 250 + 2 * grow, 76 + 2 * grow, 24 + grow), "#ffd04f", opacity)
    light.save(FOLDER + "main_wnd/light", "windows")

    board = Sketch(500, 500)
    board.wash(box(0, 0, 500, 500, 34), "#e9fbff", "#a9dcf2")
    board.wash(box(7, 7, 486, 486, 28), "#2f7fb8", "#1d4f8c")
    dice = random.Random(8)
    for _ in range(26):
        x, y, size = dice.uniform(20, 480), dice.uniform(20, 480), dice.uniform(2, 7)
        board.stroke(circle(x, y, size), WHITE, 1.6, .25)
    for i in range(16):
        board.flat(circle(18 + 116 * (i % 4 + .5), 18 + 116 * (i // 4 + .5), 53), "#123a6e", .45)
    board.save(FOLDER + "main_wnd/board", "windows")

    sign = Sketch(96, 96, 3.2, 2.6)
    sign.rope("M 14 30 C 4 4 40 0 50 20", GOLD, 5)
    with sign.at(2, 10, .92):
        shell(sign, PINK)
    sign.save(FOLDER + "whistle", "windows")


def draw():
    fish()
    jelly()
    rising_bubbles()
    pictures()


if __name__ == "__main__":
    draw()
