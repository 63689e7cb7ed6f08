"""Fishing at the pier: the evening sea, the angler, the gear and the coins."""
from battle_effects import Effect
from fish import bubble
from icons import *
from scenes import cloud
from sheet import *

PAGE = "activities/1226/"


def sea(pen):
    pen.wash(box(0, 0, 800, 226), "#6f7fd0", "#ffd9a8")
    pen.glow(560, 214, 190, "#fff0c0", 1)
    pen.flat(circle(560, 208, 34), "#fff6dc")
    for x, y, width, color, seed in ((150, 130, 260, "#e8b0c4", 2), (420, 96, 200, "#cfa6d0", 5), (700, 120, 240, "#f0bcb8", 7)):
        cloud(pen, x, y, width, color, .8, seed)
    pen.wash(box(0, 224, 800, 226), "#f0b48a", "#2f5f9a")
    for row in range(9):
        y = 232 + row * row * 2.6
        for i in range(7 + 9 // (row + 1)):
            x = (i * 137 + row * 61) % 820 - 10
            pen.stroke(path("M", x, y, "q", 10 + row * 2, -3 - row * .5, 20 + row * 4, 0), "#fff0d0", 1.4 + row * .2, .55)
    for i, width in enumerate((90, 60, 110, 46, 80)):
        pen.flat(box(560 - width / 2, 230 + i * 13, width, 4, 2), "#fff3cc", .7)


def pier(pen):
    pen.line, pen.outline, pen.ink = 2, 0, "#3a2a40"
    for x in (40, 150, 262):
        pen.part(box(x, 332, 20, 140, 4), "#7a5a4c", 6, 1.4)
    for i in range(9):
        pen.part(box(-24 + i * 36, 316, 35, 24, 3), mix("#b98a64", "#a3765a", i % 3 / 2), 4, 1.6)
    pen.part(box(-30, 336, 332, 9, 2), "#8a644c", 2, 1)
    with pen.at(74, 316):  # the basket for the catch
        pen.part(soft([(-28, -34), (28, -34), (22, 0), (-22, 0)], 5), "#c99a5c", 5, 1.8)
        for y in (-24, -13):
            pen.stroke(path("M -26", y, "H 26"), "#8a6238", 2)
        pen.rope(path("M -22 -34 Q 0 -66 22 -34"), "#a87a44", 5)
    with pen.at(18, 316, .7):
        pen.part(box(-7, -150, 14, 152, 4), "#6a5a78", 4, 1.6)
        pen.glow(0, -162, 70, "#ffe6a0", 1)
        pen.part(box(-17, -184, 34, 40, 6), "#ffeeb0", 3, 1.6)
        pen.part(soft([(-24, -182), (0, -206), (24, -182)], 4), "#6a5a78", 3, 1.6)


def background():
    pen = Sketch(800, 450, 2, 0)
    sea(pen)
    pier(pen)
    pen.save(PAGE + "fishing/pier", "windows", 1.6)


def rod(pen):
    pen.rope(path("M 0 14 L 0 -128"), "#c9965a", 5)
    pen.rope(path("M 0 14 L 0 -18"), "#5a3f38", 8)
    pen.part(circle(7, -24, 7), STEEL, 2, 1.2)


def float_(pen):
    pen.part(path("M -9 0 A 9 9 0 0 1 9 0 Z"), CORAL, 2, 1.4)
    pen.part(path("M -9 0 A 9 9 0 0 0 9 0 Z"), WHITE, 2, 1.4)
    pen.rope("M 0 -9 V -19", GOLD, 3)


def ripple(pen):
    for rx, opacity in ((26, .9), (38, .45)):
        pen.add(f'<ellipse rx="{rx}" ry="{rx * .3:.0f}" fill="none" stroke="#fff6e0" stroke-width="2.6" opacity="{opacity}"/>')


def splash(pen):
    for x, y, size in ((-22, -16, 6), (-9, -30, 8), (8, -32, 8), (21, -18, 6)):
        pen.part(drop(x, y, size), "#d8f2ff", 1.6, 1)


def catch(pen):
    pen.part(path("M -24 0 C -8 -16 12 -14 24 0 C 12 14 -8 16 -24 0 Z M -20 0 L -38 -12 L -34 0 L -38 12 Z"), "#8fd0f0", 3, 1.6)
    pen.flat(circle(14, -2, 2.8), INK)


def alarm(pen):
    pen.part(soft([(-6, -40), (6, -40), (4, -12), (-4, -12)], 3), "#ff6a5a", 2, 1.4)
    pen.part(circle(0, -3, 5), "#ff6a5a", 2, 1.2)


def angler():
    """Caspian sits on the pier. The line hangs straight down from the tip of his rod."""
    path_ = "skeletons/ui_effect/activity_fishing/tamsel"
    write_sheet(path_, {"rod": rod, "float": float_, "ripple": ripple, "splash": splash, "catch": catch, "alarm": alarm, "bubble": bubble,
                        "line": lambda pen: pen.stroke("M 0 0 V 100", "#fff6e0", 1.6)}, 1.8, 0, 300)
    own = (CONTENT / f"{path_}.atlas").read_text()
    sailor = (CONTENT / "skeletons/heroes/caspian/caspian.atlas").read_text().replace("picture caspian", "picture skeletons/heroes/caspian/caspian")
    (CONTENT / f"{path_}.atlas").write_text(own + sailor)

    water = [171, -50]  # where the float lies, seen from the seat
    seat = {"hip": {"move": [[0, -6, -37]]}, "body": {"turn": [[0, -6], [1.4, -3]], "scale": [[0, 1, 1], [1.4, 1.03, .97]]}, "head": {"turn": [[0, 4], [1.4, 7]]},
            "legNear": {"turn": [[0, -82]]}, "footNear": {"turn": [[0, 74]]}, "legFar": {"turn": [[0, -70]]}, "footFar": {"turn": [[0, 60]]},
            "armNear": {"turn": [[0, -38]]}, "handNear": {"turn": [[0, -10]]}, "armFar": {"turn": [[0, -10]]}}
    line = lambda *keys: {"line": {"alpha": [list(key) for key in keys]}}

    def pose(length, cycle=False, slots=None, events=None, **bones):
        animation = {"length": length, "bones": {**seat, **bones}, "slots": {"face": {"picture": [[0, "calm"]]}, **(slots or {})}}
        return {**animation, **({"cycle": True} if cycle else {}), **({"events": events} if events else {})}

    hidden = {name: {"alpha": [[0, 0]]} for name in ("line", "float", "ripple")}
    afloat = {name: {"alpha": [[0, 1]]} for name in ("line", "float")}
    write_figure(path_, {
        "like": "skeletons/heroes/person", "mix": .15,
        "bones": [{"name": "rod", "in": "figure", "at": [52, 62], "turn": 62}, {"name": "line", "in": "figure", "at": [170, 122], "scale": [1, 1.64]},
                  {"name": "float", "in": "figure", "at": water}, {"name": "ripple", "in": "figure", "at": [water[0], water[1] - 2]},
                  {"name": "splash", "in": "figure", "at": water}, {"name": "catch", "in": "figure", "at": water, "turn": -90}, {"name": "alarm", "in": "figure", "at": [10, 206]}],
        "slots": [{"name": "fringe", "picture": "fringe"}, {"name": "hat", "picture": "hat"}, {"name": "cape", "picture": "cape"}, {"name": "shadow", "picture": ""},
                  {"name": "rod", "bone": "rod", "picture": "rod", "depth": 3}, {"name": "line", "bone": "line", "picture": "line", "alpha": 0, "depth": 1},
                  {"name": "ripple", "bone": "ripple", "picture": "ripple", "alpha": 0}, {"name": "float", "bone": "float", "picture": "float", "alpha": 0, "depth": 1},
                  {"name": "splash", "bone": "splash", "picture": "splash", "alpha": 0, "depth": 2}, {"name": "catch", "bone": "catch", "picture": "catch", "alpha": 0, "depth": 5},
                  {"name": "alarm", "bone": "alarm", "picture": "alarm", "alpha": 0, "depth": 6}],
        "animations": {
            "idle": pose(2.8, True),
            "wait": pose(2.8, True, {**afloat, "ripple": {"alpha": [[0, .5], [1.4, .2]]}}, float={"move": [[0, 0, 0], [1.4, 0, 2]]}, ripple={"scale": [[0, .8], [1.4, 1.1]]}),
            "start": pose(.9, slots={"line": {"alpha": [[0, 0], [.5, 0], [.6, 1]]}, "float": {"alpha": [[0, 0], [.4, 0], [.42, 1]]},
                                     "splash": {"alpha": [[0, 0], [.6, 0], [.62, 1], [.9, 0]]}, "ripple": {"alpha": [[0, 0], [.6, 0], [.64, 1], [.9, .4]]}},
                          rod={"turn": [[0, 0], [.25, -92, "out"], [.45, 14, "in"], [.7, 0]]}, armNear={"turn": [[0, -38], [.25, -120, "out"], [.45, -20, "in"], [.7, -38]]},
                          float={"move": [[0, -60, 170], [.4, -60, 170], [.6, 0, 0, "in"]]}, splash={"scale": [[0, .5], [.6, .5], [.8, 1.1, "out"]]}),
            "reaction1": pose(.8, slots={**afloat, "ripple": {"alpha": [[0, 0], [.1, 1], [.6, 0]]}}, float={"move": [[0, 0, 0], [.15, 0, -7, "out"], [.35, 0, 2], [.5, 0, -4], [.8, 0, 0]]},
                              ripple={"scale": [[0, .5], [.6, 1.1, "out"]]}),
            "reaction2": pose(1.3, slots={**afloat, "ripple": {"alpha": [[0, 1], [1.3, 1]]}, "splash": {"alpha": [[0, 0], [.1, 1], [.4, 0], [.5, 1], [.8, 0], [.9, 1], [1.2, 0]]},
                                          "alarm": {"alpha": [[0, 0], [.08, 1]]}, "face": {"picture": [[0, "happy"]]}},
                              float={"move": [[0, 0, 0], [.12, 4, -17, "out"], [.3, -5, -8], [.5, 5, -18], [.7, -4, -9], [.9, 5, -18], [1.1, -3, -9], [1.3, 3, -16]]},
                              rod={"turn": [[0, 0], [.12, 16, "out"], [.3, 7], [.5, 17], [.7, 8], [.9, 17], [1.1, 8], [1.3, 15]]}, ripple={"scale": [[0, 1], [.4, 1.3], [.8, 1], [1.3, 1.3]]},
                              alarm={"scale": [[0, .3], [.15, 1.3, "over"], [.5, 1.1], [.9, 1.3]]}),
            "success": pose(1.2, slots={"line": {"alpha": [[0, 1], [.2, 0]]}, "splash": {"alpha": [[0, 1], [.45, 0]]}, "catch": {"alpha": [[0, 1]]}, "face": {"picture": [[0, "happy"]]}},
                            rod={"turn": [[0, 14], [.35, -60, "out"], [1.2, -40]]}, armNear={"turn": [[0, -30], [.35, -110, "out"], [1.2, -96]]},
                            splash={"scale": [[0, 1], [.4, 1.8, "out"]]}, catch={"move": [[0, 0, 0], [.5, -90, 210, "out"], [1.05, -190, 96, "in"]], "turn": [[0, 0], [1.05, -250, "linear"]]}),
            "fail": pose(1, slots={"line": {"alpha": [[0, 1], [.15, 0]]}, "splash": {"alpha": [[0, .8], [.4, 0]]}, "face": {"picture": [[0, "hurt"]]}},
                         rod={"turn": [[0, 10], [.2, -30, "out"], [1, 0]]}, head={"turn": [[0, 4], [.4, 22]]})}})


# Gear, as items show it

def rods():
    for number, (color, grip) in enumerate((("#b98a5a", "#6a4a38"), ("#a8c06a", "#4f6a3a"), ("#b8a8f0", "#5a4a9a")), 1):
        def paint(s):
            s.rope("M 16 84 L 82 10", color, 6 + number)
            s.rope("M 14 86 L 32 66", grip, 12)
            s.part(circle(42, 64, 10), STEEL if number < 3 else GOLD, 3, 1.6)
            s.stroke("M 82 10 Q 92 40 84 62", WHITE, 2.4)
            s.part(circle(84, 66, 5), CORAL, 1.6, 1)
            if number == 3:
                s.flat(sparkle(66, 20, 11), "#fffbe0")
        in_frame(f"../windows/{PAGE}gear/rod_{number}", paint)


def hooks():
    for number, color in enumerate((BRONZE, STEEL, GOLD), 1):
        def paint(s):
            s.rope("M 58 14 V 56 C 58 88 20 88 20 58", color, 9)
            s.part(soft([(10, 62), (20, 40, 2), (32, 60), (21, 56)], 2), color, 2, 1.2)
            s.rope(circle(58, 12, 6), color, 5)
            if number == 3:
                s.flat(sparkle(74, 40, 12), "#fffbe0")
        in_frame(f"../windows/{PAGE}gear/hook_{number}", paint)


def crumbs(s):
    s.part(path("M 8 58 C 8 24 34 14 54 18 C 80 20 92 40 88 60 C 84 78 64 80 48 78 C 28 80 8 78 8 58 Z"), "#e0ac68", 6, 2.8)
    for x, y in ((30, 40), (50, 34), (68, 46), (44, 56)):
        s.flat(ellipse(x, y, 6, 4), "#fbe3b4")
    for x, y in ((16, 86), (34, 90), (78, 86)):
        s.part(circle(x, y, 4.5), "#e0ac68", 1, 1, 2)


def shrimp(s):
    s.rope("M 70 22 C 20 14 4 60 36 78 C 56 88 74 76 72 62", "#f59a7a", 22)
    for shape in ("M 70 20 Q 90 12 94 30", "M 72 24 Q 88 26 88 40"):
        s.stroke(shape, "#c9603f", 3)
    for x, y, turn in ((30, 28, 20), (18, 48, 70), (28, 68, 120)):
        with s.at(x, y, turn=turn):
            s.stroke("M -9 0 H 9", "#c9603f", 3)
    s.flat(circle(66, 20, 4), INK)


def fly(s):
    for turn, color in ((-40, "#8fd0ff"), (-6, "#d8a8ff"), (28, "#ffd66b")):
        with s.at(44, 46, turn=turn, about=(0, 0)):
            s.part(path("M 0 0 C 16 -16 44 -14 46 0 C 44 12 16 12 0 0 Z"), color, 3, 1.8)
    s.rope("M 50 46 C 26 40 12 60 28 78 C 36 86 46 80 44 70", STEEL, 6)
    s.part(circle(48, 46, 9), GOLD, 2, 1.6)
    for x, y, r in ((80, 18, 10), (22, 24, 8), (86, 70, 7)):
        s.flat(sparkle(x, y, r), "#fffbe0")


def fish_sign(s):
    shape = "M 24 46 C 34 32 52 32 60 45 L 70 36 L 68 46 L 70 57 L 60 48 C 52 60 34 60 24 46 Z"
    s.part(shape, "#fff0c0", 2, 1.4, 2.4, False)


def coins():
    icon(PAGE + "fishing/coin", lambda s: coin(s, AQUA, fish_sign), 56, "windows")
    icon("fish_gambling/fish_silver_coin", lambda s: coin(s, SILVER, fish_sign), 80, "windows")
    icon("fish_gambling/fish_gold_coin", lambda s: coin(s, GOLD, fish_sign), 80, "windows")


def draw():
    background()
    angler()
    rods()
    hooks()
    for number, paint in enumerate((crumbs, shrimp, fly), 1):
        in_frame(f"../windows/{PAGE}gear/bait_{number}", paint)
    coins()


if __name__ == "__main__":
    draw()
