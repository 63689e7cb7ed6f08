"""The claw machine of the anniversary: its cabinet, its dolls, and the claw that comes down for them."""
import random

from effects import keys, twinkle
from gold_catch import clock
from icons import *
from scenes import lights, sky_lantern
from sheet import write_figure, write_sheet
from things import THINGS

FOLDER = "anniversary4th/claw"
EFFECTS = "skeletons/ui_effect/activity_anniversary_4th/ufocatcher/"
# By their kind: what each is, and its colour.
DOLLS = (("owl", GOLD), ("teddy", CORAL), ("rabbit", "#8fb8f0"), ("mole", MINT), ("dove", CORAL), ("doll", LAVENDER), ("bird", PINK),
         ("goldfish", "#ff9a5c"), ("grinning pumpkin", "#ff9a4a"), ("snowman", CORAL), ("pillow", "#8fd0ee"), ("heart", PINK))


def cabinet():
    """The stage begins at (160, 90). Glass lies between x 460 and 1140, y 225 and 680."""
    scene = Sketch(1600, 900, 2.4, 0)
    scene.wash(box(0, 0, 1600, 900), "#473a78", "#a4678f")
    dice = random.Random(2)
    for x in range(0, 1600, 100):
        scene.flat(box(x, 0, 50, 900), "#fff0e0", .04)
    for _ in range(40):
        scene.flat(sparkle(dice.uniform(0, 1600), dice.uniform(150, 640), dice.uniform(3, 8)), "#fff3c0", dice.uniform(.2, .6))
    lights(scene, (-20, 210), (440, 210), 60, 7)
    lights(scene, (1160, 210), (1620, 210), 60, 7)
    for x, y, size in ((300, 330, .9), (1290, 350, .8), (60, 420, .7), (1540, 430, .8)):
        sky_lantern(scene, x, y, size)
    scene.wash(box(0, 790, 1600, 110), "#5c3a63", "#3d2a50")
    # The cabinet
    scene.part(box(430, 150, 740, 700, 26), CORAL, 14, 3)
    scene.part(box(430, 690, 740, 170, 22), darker(CORAL, .12), 12, 3)
    scene.part(box(452, 217, 696, 474, 16), GOLD, 6, 2.4)
    scene.wash(box(464, 229, 672, 450, 8), "#6fa9d8", "#cfe6f2")
    for x in range(500, 1140, 80):
        scene.stroke(path("M", x, 229, "V 500"), "#ffffff", 3, .16)
    # The floor inside, and the rail on which the claw runs
    scene.wash(path("M 464 679 L 464 560 L 520 478 H 1080 L 1136 560 V 679 Z"), "#f7c6d9", "#f29ab8")
    for x in range(480, 1160, 64):
        scene.stroke(path("M", x, 679, "L", 800 + (x - 800) * .82, 478), "#e07fa5", 2.4, .45)
    for y in (520, 568, 624):
        scene.stroke(path("M 464", y, "H 1136"), "#e07fa5", 2.4, .45)
    scene.part(box(464, 238, 672, 13, 4), STEEL, 4, 1.6, 2)
    # The chute, in front at the left
    scene.part(soft([(482, 672), (500, 598), (602, 598), (594, 672)], 10), GOLD, 5, 2)
    scene.part(soft([(497, 664), (512, 608), (592, 608), (584, 664)], 8), "#3a2b4a", 0, 0, 2)
    scene.gleam(540, 300, 60, 16, -52, .28)
    scene.gleam(1070, 330, 74, 18, -52, .24)
    scene.save(f"{FOLDER}/cabinet", "windows")

    roof = Sketch(760, 84, 2.4, 2.4)
    roof.part(soft([(10, 78), (40, 8), (720, 8), (750, 78)], 10), GOLD, 8, 2.4)
    for i in range(9):
        x = 52 + i * 75
        roof.flat(soft([(x, 76), (x + 8 - i, 12), (x + 40 - i, 12), (x + 37, 76)], 2), CORAL, .8)
    roof.save(f"{FOLDER}/roof", "windows")


def plates():
    for name, color, glow in (("plate", "#ffe3ee", None), ("plate_select", "#fff0a0", "#ffe066")):
        s = Sketch(110, 50, 2, 0)
        if glow:
            s.glow(55, 25, 52, glow, .9)
        s.part(ellipse(55, 27, 44, 15), color, 4, 1.6, 2)
        s.flat(ellipse(55, 25, 33, 9), lighter(color, .3) if glow else "#f7b8d0", .8)
        s.save(f"{FOLDER}/{name}", "windows")


def rocker():
    """The stick in nine places, row by row from the upper left one."""
    for row in range(3):
        for column in range(3):
            x, y = (column - 1) * 34, (row - 1) * 24
            s = Sketch(170, 150, 2.6, 2.4)
            s.part(ellipse(85, 112, 74, 32), darker(CORAL, .2), 9, 2.4)
            s.part(ellipse(85, 106, 58, 23), "#4a3358", 3, 0, 2, False)
            s.rope(path("M 85 108 L", 85 + x, 56 + y), STEEL, 13)
            with s.above():
                s.part(circle(85 + x, 46 + y, 27), GOLD, 9, 2.4)
                s.gleam(76 + x, 36 + y, 9)
            s.save(f"{FOLDER}/rocker_{3 * row + column + 1}", "windows")


def claw():
    """It hangs 343 above the place below it, takes a doll after 1.18 seconds and is up again after 1.6."""
    def rope(s):
        s.part(box(-3.5, -640, 7, 640, 3), "#cdd5ea", 2, 1, 1.6)

    def hand(s):
        s.part(path("M -30 14 C -30 -16 30 -16 30 14 Z"), CORAL, 6, 2.2)
        s.part(box(-33, 10, 66, 13, 6), GOLD, 4, 1.6)
        s.part(box(-9, -24, 18, 18, 5), STEEL, 3, 1.4)

    def prong(flip):
        def draw_(s):
            with s.at(flip=flip):
                s.rope(path("M 0 0 Q -30 22 -22 52 Q -16 66 4 70"), STEEL, 11)
                s.part(circle(0, 0, 8), GOLD, 2, 1.2)
        return draw_

    def middle_prong(s):
        s.rope(path("M 0 0 V 62"), darker(STEEL, .15), 11)

    def shadow(s):
        s.flat(ellipse(0, 0, 46, 15), "#2f2050", .34)
    where = EFFECTS + "wawajizhuashou"
    write_sheet(where, {"rope": rope, "hand": hand, "left": prong(False), "right": prong(True), "middle": middle_prong, "shadow": shadow},
                2.2, 2.2, 1300, 1024)
    bones = [{"name": "floor", "at": [0, 8]}, {"name": "hand", "at": [0, 388]}, {"name": "middle", "in": "hand", "at": [0, -16]},
             {"name": "left", "in": "hand", "at": [-20, -16]}, {"name": "right", "in": "hand", "at": [20, -16]}]
    slots = [{"name": "shadow", "bone": "floor", "picture": "shadow"}, {"name": "rope", "bone": "hand", "picture": "rope"}] + [
        {"name": name, "bone": name, "picture": name} for name in ("middle", "hand", "left", "right")]

    def opening(*times):
        """Both prongs, by degrees outwards."""
        return {"left": {"turn": keys(*times)}, "right": {"turn": keys(*[(time[0], -time[1], *time[2:]) for time in times])}}
    down = [(0, 0, 0), (.15, 0, 0), (1, 0, -296, "smooth"), (1.18, 0, -296)]
    write_figure(where, {"mix": .1, "bones": bones, "slots": slots, "animations": {
        "idle": {"length": 2, "cycle": True, "bones": {"hand": {"turn": keys((0, -1.5), (1, 1.5), (2, -1.5))}, **opening((0, 14))}},
        "start01": {"length": 2, "bones": {"hand": {"move": keys(*down, (1.597, 0, 0, "linear"), (2, 0, 0))},
                                           **opening((0, 14), (.5, 34), (1, 34), (1.18, 2), (2, 2))}},
        "start02": {"length": 2, "bones": {"hand": {"move": keys(*down, (1.463, 0, -194, "linear"), (1.95, 0, 0), (2, 0, 0))},
                                           **opening((0, 14), (.5, 34), (1, 34), (1.18, 4), (1.44, 8), (1.5, 36), (2, 14))}},
        "move01": {"length": 1.34, "cycle": True, "bones": {"hand": {"turn": keys((0, 0), (.33, 4), (.67, 0), (1, -4), (1.34, 0))}, **opening((0, 2))}},
        "unlock": {"length": .6, "bones": opening((0, 2), (.15, 38), (.45, 38), (.6, 14))}}})


def lamps():
    """Along the edge of the roof."""
    def lamp(s):
        s.glow(0, 0, 20, "#fff0a0", .9)
        s.part(circle(0, 0, 6.5), "#fff6d0", 2, 1.2, 1.6)
    where = EFFECTS + "wawaji"
    write_sheet(where, {"lamp": lamp}, 1.6, 1.4)
    count = 14
    bones = [{"name": f"lamp{i}", "at": [(i - (count - 1) / 2) * 52, 0]} for i in range(count)]
    slots = [{"name": f"lamp{i}", "bone": f"lamp{i}", "picture": "lamp"} for i in range(count)]

    def blinking(half, phases):
        shown = {}
        for i in range(count):
            on = i % phases
            shown[f"lamp{i}"] = {"alpha": keys(*[(step * half, 1 if step % phases == on else .35) for step in range(phases + 1)])}
        return {"length": half * phases, "cycle": True, "slots": shown}
    write_figure(where, {"bones": bones, "slots": slots, "animations": {
        "texiao01": blinking(.9, 2), "texiao02": blinking(.12, 2), "texiao04": blinking(.16, 3)}})


def time_over():
    """An alarm clock that rings itself over the stage."""
    where = EFFECTS + "wawajishijian"

    def big_clock(s):
        with s.at(size=2.1):
            clock(s)
    write_sheet(where, {"flash": lambda s: s.glow(0, 0, 120, "#ffe38a", 1), "clock": big_clock, "twinkle": twinkle}, 2.6, 2.4, 300)
    bones = [{"name": "flash"}, {"name": "clock"}] + [{"name": f"spark{i}", "turn": i * 60} for i in range(6)]
    slots = [{"name": "flash", "bone": "flash", "picture": "flash", "blend": "add"}, {"name": "clock", "bone": "clock", "picture": "clock"}] + [
        {"name": f"spark{i}", "bone": f"spark{i}", "picture": "twinkle", "blend": "add"} for i in range(6)]
    ringing = [(0, 0), (.3, 0)] + [(.3 + i * .06, 9 if i % 2 else -9) for i in range(1, 11)] + [(1, 0), (1.4, 0)]
    moving = {"flash": {"scale": keys((0, .2), (.3, 1.6, "out"), (1.4, 1.2))},
              "clock": {"scale": keys((0, .2, .2), (.25, 1.15, 1.15, "over"), (.35, 1, 1), (1.2, 1, 1), (1.4, .6, .6)), "turn": keys(*ringing)}}
    shown = {"flash": {"alpha": keys((0, 0), (.3, .9), (1.4, 0))}, "clock": {"alpha": keys((0, 1), (1.2, 1), (1.4, 0))}}
    for i in range(6):
        angle = math.radians(i * 60)
        moving[f"spark{i}"] = {"move": keys((0, 0, 0), (.3, 0, 0), (1.1, 150 * math.cos(angle), 150 * math.sin(angle), "out"))}
        shown[f"spark{i}"] = {"alpha": keys((0, 0), (.3, 1), (1.1, 0))}
    write_figure(where, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 1.4, "bones": moving, "slots": shown}}})


def doll(s, thing, color):
    THINGS[thing](s, color)


def draw():
    cabinet()
    plates()
    rocker()
    claw()
    lamps()
    time_over()
    for kind, (thing, color) in enumerate(DOLLS, 1):
        icon(f"{FOLDER}/doll{kind}", doll, 112, folder="windows", thing=thing, color=color)
    bar = Sketch(120, 16, 0, 0)
    bar.wash(box(0, 0, 120, 16, 8), lighter(GOLD, .3), darker(GOLD, .1))
    bar.flat(box(6, 3, 108, 4, 2), WHITE, .5)
    bar.save(f"{FOLDER}/bar", "windows")
    icon(f"{FOLDER}/icon_gold_coin", coin, folder="windows", color=GOLD, emblem=lambda s: s.part(star(48, 48, 21, 10), "#fff0b0", 2, 1.4, 2.4, False))
    icon(f"{FOLDER}/icon_charge_coin", ticket, folder="windows", color=CORAL, mark=lambda s: s.part(star(37, 42, 15, 7), GOLD, 2, 1.2, 2, False))


if __name__ == "__main__":
    draw()
