"""Pictures that move by themselves: the cover, the logo, motes, what stands in for a hero."""
import random

from people import shadow
from scenes import academy, cloud, sky_lantern
from sheet import *


def mote(pen):
    pen.glow(0, 0, 12, "#fff0c0", .9)
    pen.flat(circle(0, 0, 2.6), "#fffbe8", .95)


def twinkle(pen):
    pen.glow(0, 0, 20, "#ffe9a8", .7)
    pen.flat(sparkle(0, 0, 18), "#fffaf0")


def halo(pen):
    pen.glow(0, 0, 90, "#ffd98a", .8)


def keys(*times):
    return [[round(value, 2) if isinstance(value, float) else value for value in time] for time in times]


def drifting(dice, length, rise, sway):
    """Moves up in a round of its own that begins anywhere: (keys for move, keys for alpha), for a part that fades at both ends."""
    start = dice.uniform(.1, .9) * length
    way = lambda share: [round(sway * math.sin(share * 5), 1), round(rise * share, 1)]
    seam = 1 - start / length
    move = [[0, *way(seam)], [round(start - .01, 2), *way(1), "linear"], [round(start, 2), *way(0), "step"], [length, *way(seam), "linear"]]
    edge = min(start, length - start, length * .2) * .8
    alpha = [[0, 1], [round(start - edge, 2), 1], [round(start, 2), 0], [round(start + edge, 2), 1], [length, 1]]
    return move, alpha


def cover():
    """The academy in the evening: it floats, clouds pass, lanterns rise. As large as the widest screen."""
    path_ = "skeletons/ui_effect/fengmian/fengmian"
    write_sheet(path_, {"academy": floating_academy, "lantern": lambda pen: sky_lantern(pen, 0, 0), "twinkle": twinkle,
                        "cloud": lambda pen: cloud(pen, 0, 34, 236, "#fbc3ac", .9, 4),
                        "haze": lambda pen: cloud(pen, 0, 34, 236, "#ffd9b8", .8, 9)}, 1.5, 0, 1320, 720)
    # The scene at home lends its layers.
    with open(CONTENT / f"{path_}.atlas", "a") as atlas:
        atlas.write("picture images/home/sky.png\nsky 0 0 800 450 400 225\n"
                    "picture images/home/far.png\nfar 0 0 1420 400 710 200\n")
    dice = random.Random(5)
    bones = [{"name": "sky", "scale": [2, 2]}, {"name": "far", "at": [0, -20]}, {"name": "academy", "at": [-200, -128]}]
    slots = [{"name": name, "bone": name, "picture": name} for name in ("sky", "far", "academy")]
    moving = {"far": {"move": keys((0, 0, -3), (6, 0, 5))}, "academy": {"move": keys((0, 0, 5), (4, 0, -5), (8, 0, 5)), "turn": keys((0, -.4), (6, .4))}}
    shown = {}
    for i, (x, y) in enumerate(((-640, 150), (-250, 290), (-90, 320), (130, 330), (330, 230), (560, 320), (700, 180))):
        bones.append({"name": f"star{i}", "at": [x, y]})
        slots.append({"name": f"star{i}", "bone": f"star{i}", "picture": "twinkle", "blend": "add"})
        at = round(dice.uniform(.5, 10), 1)
        moving[f"star{i}"] = {"scale": keys((0, .1), (at, .1), (at + .7, .7, "out"), (at + 1.6, .1, "in")), "turn": keys((0, 0), (12, 90, "linear"))}
        shown[f"star{i}"] = {"alpha": keys((0, 0), (at, 0), (at + .7, 1), (at + 1.6, 0))}
    for i, (x, y, size) in enumerate(((-700, -380, 1.1), (-560, -300, .7), (-330, -420, .9), (-60, -400, .6), (150, -330, 1), (300, -420, .7), (430, -300, .55), (560, -400, 1.2), (700, -320, .8))):
        bones.append({"name": f"lantern{i}", "at": [x, y], "scale": [size, size]})
        slots.append({"name": f"lantern{i}", "bone": f"lantern{i}", "picture": "lantern"})
        move, alpha = drifting(dice, 12, 560 * (.5 + size / 2), 26)
        moving[f"lantern{i}"] = {"move": move, "turn": keys((0, -5), (dice.choice((3, 4, 5)), 5), (6, -5), (9, 5))}
        shown[f"lantern{i}"] = {"alpha": alpha}
    for i, (x, y, size, picture) in enumerate(((-560, -330, 3.2, "haze"), (60, -370, 3.6, "cloud"), (620, -330, 3.3, "haze"))):
        bones.append({"name": f"cloud{i}", "at": [x, y], "scale": [size, size * .8]})
        slots.append({"name": f"cloud{i}", "bone": f"cloud{i}", "picture": picture})
        moving[f"cloud{i}"] = {"move": keys((0, -14, 0), (6, 14, 3))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 12, "cycle": True, "bones": moving, "slots": shown}}})


def floating_academy(pen):
    pen.line, pen.ink = 2.3, "#372a60"
    with pen.at(size=.76):
        academy(pen, 0, 0)
    pen.line, pen.ink = 1.5, INK


def logo():
    """The name of the game: a warm light passes over it, and its lantern flickers."""
    path_ = "effects/common_effect_logo_spin"
    write_sheet(path_, {"halo": halo, "twinkle": twinkle}, 1.5, 0)
    with open(CONTENT / f"{path_}.atlas", "a") as atlas:
        atlas.write("picture images/logo.png\nlogo 0 0 940 240 470 120\n")
    bones = [{"name": "logo", "scale": [.66, .66]}, {"name": "lamp", "in": "logo", "at": [390, 62]}, {"name": "light", "in": "logo", "at": [0, 0], "scale": [3.4, 1.1]}]
    slots = [{"name": "light", "bone": "light", "picture": "halo", "alpha": .4}, {"name": "logo", "bone": "logo", "picture": "logo"},
             {"name": "lamp", "bone": "lamp", "picture": "halo", "blend": "add"}]
    moving = {"logo": {"move": keys((0, 0, -2), (2.4, 0, 3)), "scale": keys((0, 1), (2.4, 1.012))},
              "lamp": {"scale": keys((0, .5), (.5, .62), (.9, .52), (1.5, .66), (2.1, .54), (2.7, .64), (3.6, .5), (4.2, .6))}}
    shown = {"light": {"alpha": keys((0, .28), (2.4, .55))}, "lamp": {"alpha": keys((0, .6), (.5, .85), (1.2, .6), (2, .9), (3, .65), (4, .85))}}
    for i, (x, y) in enumerate(((-420, 40), (-250, 62), (-60, 74), (110, 78), (280, 50), (-340, -20), (30, 6))):
        at = round(.3 + i * .55, 2)
        bones.append({"name": f"spark{i}", "in": "logo", "at": [x, y]})
        slots.append({"name": f"spark{i}", "bone": f"spark{i}", "picture": "twinkle", "blend": "add", "alpha": 0})
        moving[f"spark{i}"] = {"scale": keys((0, .2), (at, .2), (at + .3, 1.5, "out"), (at + .75, .2, "in")), "turn": keys((0, -30), (at, -30), (at + .75, 40, "linear"))}
        shown[f"spark{i}"] = {"alpha": keys((0, 0), (at, 0), (at + .25, 1), (at + .75, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 4.8, "cycle": True, "bones": moving, "slots": shown}}})


def motes():
    """Specks of light that float over the ground of windows, whose middle lies 155 to the right and 35 below."""
    path_ = "skeletons/ui_effect/sys_bg_effect/bg_effect"
    write_sheet(path_, {"mote": mote, "twinkle": twinkle}, 1.5, 0)
    dice = random.Random(3)
    bones, slots, moving, shown = [], [], {}, {}
    for i in range(26):
        name, size = f"mote{i}", round(dice.uniform(.5, 1.5), 2)
        bones.append({"name": name, "at": [round(155 + dice.uniform(-650, 650)), round(-35 + dice.uniform(-380, 220))], "scale": [size, size]})
        slots.append({"name": name, "bone": name, "picture": "twinkle" if i % 9 == 4 else "mote", "blend": "add"})
        move, alpha = drifting(dice, 14, 120 + 60 * size, dice.choice((-28, 24, 34)))
        moving[name] = {"move": move}
        shown[name] = {"alpha": [[key[0], key[1] * .6, *key[2:]] for key in alpha]}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 14, "cycle": True, "bones": moving, "slots": shown}}})


def stand_in():
    """Waits in the place of a hero whose files are still on their way: a lantern that somebody put down."""
    path_ = "skeletons/common_model/effect_tongyong"
    def lamp(pen):
        pen.glow(0, -34, 46, "#ffd979", .8)
        pen.rope(path("M", -12, -58, "C", -12, -82, 12, -82, 12, -58), GOLD, 5)
        pen.part(soft([(-15, -52), (15, -52), (21, -14), (-21, -14)], 6), "#ffdf8a", 4)
        pen.glow(0, -32, 20, WHITE, .95)
        pen.flat(drop(0, -30, 10), "#ff9d4a")
        pen.flat(drop(0, -27, 5.6), CREAM)
        for side in (-9, 9):
            pen.stroke(path("M", side, -50, "L", side * 1.4, -16), INK, 2.4)
        pen.part(soft([(0, -72), (23, -50), (-23, -50)], 5), CORAL, 3.6)
        pen.part(box(-25, -16, 50, 13, 5), WOOD, 3.4)
    write_sheet(path_, {"shadow": shadow, "lamp": lamp, "mote": mote}, 1.9, 1.5)
    bones = [{"name": "Pfoot"}, {"name": "Pleft", "at": [-42, 0]}, {"name": "Pright", "at": [42, 0]}, {"name": "Phead", "at": [0, 150]},
             {"name": "Pchest", "at": [0, 60]}, {"name": "Pshouji", "at": [0, 60]}, {"name": "lamp", "at": [0, 26]}]
    slots = [{"name": "shadow", "bone": "Pfoot", "picture": "shadow"}, {"name": "lamp", "bone": "lamp", "picture": "lamp"}]
    moving, shown = {"lamp": {"move": keys((0, 0, -4), (1, 0, 6)), "turn": keys((0, -4), (.5, 0), (1, 4), (1.5, 0))}, "Pfoot": {"scale": keys((0, 1), (1, .86))}}, {}
    for i in range(6):
        name, start = f"mote{i}", round(i / 3, 2)
        bones.append({"name": name, "at": [round(34 * math.sin(i * 2.4)), 30]})
        slots.append({"name": name, "bone": name, "picture": "mote", "blend": "add", "alpha": 0})
        moving[name] = {"move": keys((0, 0, 0), (start, 0, 0), (min(start + 1, 2), 8, 80, "linear"))}
        shown[name] = {"alpha": keys((0, 0), (start, 0), (min(start + .3, 1.9), .9), (min(start + 1, 2), 0))}
    idle = {"length": 2, "cycle": True, "bones": moving, "slots": shown}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"idle": idle}})


def energy():
    """A fighter gathers strength for its great blow."""
    path_ = "skeletons/ui_effect/common_effect_battle/common_effect_battle8"
    def ring(pen):
        pen.stroke(circle(0, 0, 52), "#ffd979", 9, .5)
        pen.stroke(circle(0, 0, 52), "#fffbe8", 3.5)
    write_sheet(path_, {"halo": halo, "ring": ring, "twinkle": twinkle}, 1.5, 0)
    bones, slots = [{"name": "halo"}, {"name": "ring"}], [{"name": name, "bone": name, "picture": name, "blend": "add", "alpha": 0} for name in ("halo", "ring")]
    moving = {"halo": {"scale": keys((0, .3), (.45, 1.3, "out"), (.8, 1.5))}, "ring": {"scale": keys((0, 1.9), (.4, .2, "in"), (.42, .3, "step"), (.8, 2, "out"))}}
    shown = {"halo": {"alpha": keys((0, 0), (.4, 1), (.8, 0))}, "ring": {"alpha": keys((0, 0), (.2, .8), (.42, 1), (.8, 0))}}
    for i in range(8):
        name, angle = f"spark{i}", i * math.pi / 4
        out = [round(86 * math.cos(angle)), round(86 * math.sin(angle))]
        bones.append({"name": name})
        slots.append({"name": name, "bone": name, "picture": "twinkle", "blend": "add", "alpha": 0})
        moving[name] = {"move": keys((0, *out), (.4, 0, 0, "in"), (.8, out[0] * 1.2, out[1] * 1.2, "out")), "scale": keys((0, .5), (.4, .9), (.8, .2))}
        shown[name] = {"alpha": keys((0, 0), (.15, 1), (.6, 1), (.8, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": .8, "bones": moving, "slots": shown, "events": [[.42, "hit"]]}}})


def draw():
    cover()
    logo()
    motes()
    stand_in()
    energy()


if __name__ == "__main__":
    draw()
