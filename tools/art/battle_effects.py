"""What skills send over the field and leave on fighters, and the faces of the monsters.

All is drawn for a caster who faces right. Missiles and beams lie around their middle, areas around
their middle on the ground. Each plays "texiao".
"""
import random

from effects import SKILL_COLORS, keys
from portraits import avatar
from sheet import *

FOLDER = "skeletons/effects/"


class Effect:
    """Parts on bones of their own, and the one animation that moves them."""

    def __init__(self, length, cycle=False):
        self.bones, self.slots, self.moving, self.shown = [], [], {}, {}
        self.animation = {"length": length, **({"cycle": True} if cycle else {}), "bones": self.moving, "slots": self.shown}

    def part(self, picture, at=(0, 0), alpha=None, blend=None, **moves):
        name = f"{picture}{len(self.bones)}"
        self.bones.append({"name": name, "at": [round(at[0]), round(at[1])]})
        self.slots.append({"name": name, "bone": name, "picture": picture, **({"blend": blend} if blend else {})})
        if moves:
            self.moving[name] = {kind: keys(*way) for kind, way in moves.items()}
        if alpha:
            self.shown[name] = {"alpha": keys(*alpha)}

    def ends(self, width):
        """Between these two a beam is stretched."""
        self.bones += [{"name": "Pleft", "at": [-width // 2, 0]}, {"name": "Pright", "at": [width // 2, 0]}]

    def write(self, name, pictures=None):
        if pictures:
            write_sheet(FOLDER + name, pictures, 1.8, 0)
        write_figure(FOLDER + name, {"bones": self.bones, "slots": self.slots, "animations": {"texiao": self.animation}})

    def write_in_colors(self, name, pictures):
        self.write(name)
        for color, (glow, light) in SKILL_COLORS.items():
            write_sheet(f"{FOLDER}{name}_{color}", pictures(glow, light), 1.8, 0)
            write_figure(f"{FOLDER}{name}_{color}", {"like": FOLDER + name})


def spark(glow, light):
    def draw(pen):
        pen.glow(0, 0, 15, glow, .9)
        pen.flat(sparkle(0, 0, 12), light)
    return draw


def flash(glow, light):
    def draw(pen):
        pen.glow(0, 0, 54, glow, .9)
        pen.flat(star(0, 0, 46, 17, 8, 2), glow, .95)
        pen.flat(star(0, 0, 34, 14, 8, 2, 8), light)
        pen.flat(star(0, 0, 20, 9, 8, 2, 22), WHITE)
    return draw


def ground_ring(glow, light, radius=116):
    def draw(pen):
        for width, color, opacity in ((14, glow, .55), (5, light, 1)):
            pen.add(f'<ellipse rx="{radius}" ry="{radius * .3:.0f}" fill="none" stroke="{color}" stroke-width="{width}" opacity="{opacity}"/>')
    return draw


def rising(effect, picture, count, width, height, length, blend=None):
    """Parts that rise one after the other, round and round."""
    for i in range(count):
        start, x = length * i / count * .5, width * math.sin(i * 2.4)
        end = start + length * .5
        effect.part(picture, (x, 0), [(0, 0), (start + .01, 0), (start + .12, 1), (end - .15, 1), (end, 0)], blend,
                    move=[(0, 0, 0), (start + .01, 0, 0), (end, -x * .3, height, "out")], scale=[(0, .6), (start + .01, .6), (end, 1.1)])


# -- Missiles

def bolts():
    def pictures(glow, light):
        def ball(pen):
            pen.glow(0, 0, 30, glow, .9)
            pen.flat(path("M", -52, 0, "Q", -14, -17, 2, -13, "A", 13, 13, 0, 0, 1, 2, 13, "Q", -14, 17, -52, 0, "Z"), glow, .95)
            pen.flat(path("M", -30, 0, "Q", -8, -10, 3, -9, "A", 9, 9, 0, 0, 1, 3, 9, "Q", -8, 10, -30, 0, "Z"), light)
            pen.flat(circle(4, 0, 5), WHITE)
        return {"ball": ball, "spark": spark(glow, light)}
    effect = Effect(.3, True)
    for y in (-9, 10):
        effect.part("spark", (-30, y), [(0, 1), (.29, 0)], move=[(0, 0, 0), (.29, -36, y * .6, "linear")], scale=[(0, .7), (.29, .2)])
    effect.part("ball", scale=[(0, 1, 1), (.15, 1.1, .9)])
    effect.write_in_colors("bolt", pictures)


def arrow_and_seed():
    def arrow(pen):
        pen.rope(path("M", -36, 0, "H", 24), WOOD, 4.5)
        pen.part(path("M", 20, -7, "L", 39, 0, "L", 20, 7, "Z"), "#dfe6f5", 1.5, 1)
        pen.part(path("M", -42, -8, "L", -24, -6, "L", -18, 0, "L", -24, 6, "L", -42, 8, "L", -36, 0, "Z"), "#7fd1a8", 1.5, 1)
    def seed(pen):
        pen.part(path("M", -2, -9, "Q", 2, -22, 14, -19, "Q", 10, -8, -2, -9, "Z"), "#7fd1a8", 1.5, 1)
        pen.part(ellipse(0, 0, 12, 11), WOOD, 3)
        pen.gleam(-4, -4, 3.5, 2)
    effect = Effect(.3, True)
    effect.part("arrow")
    effect.write("arrow", {"arrow": arrow})
    effect = Effect(.5)
    effect.part("seed", turn=[(0, 0), (.5, 360, "linear")])
    effect.write("seed", {"seed": seed})


def waves():
    def pictures(glow, light):
        def crest(pen):
            for reach, color, opacity in ((1, glow, .8), (.8, light, .95), (.55, WHITE, .95)):
                top = 112 * reach
                pen.flat(path("M", -36, -top, "C", 60, -top * .7, 60, top * .7, -36, top, "C", 40 - 34 * reach, top * .5, 40 - 34 * reach, -top * .5, -36, -top, "Z"), color, opacity)
        return {"crest": crest, "spark": spark(glow, light)}
    effect = Effect(.4, True)
    for i in (2, 1, 0):
        effect.part("crest", (-42 * i, 0), [(0, 1 - .38 * i)], scale=[(0, 1 - .16 * i), (.2, 1.07 - .16 * i)])
    for y in (-70, -20, 34, 78):
        effect.part("spark", (-20, y), [(0, 1), (.39, 0)], move=[(0, 0, 0), (.39, -110, y * .2, "linear")])
    effect.write_in_colors("wave", pictures)


# -- Beams

def beams():
    def pictures(glow, light):
        def ray(pen):
            for height, color, opacity in ((34, glow, .35), (20, glow, .9), (11, light, 1), (4, WHITE, 1)):
                pen.flat(box(-100, -height / 2, 200, height, height / 2), color, opacity)
        return {"ray": ray}
    effect = Effect(.4)
    effect.ends(200)
    effect.part("ray", alpha=[(0, 1), (.22, 1), (.4, 0)], scale=[(0, 1, .2), (.06, 1, 1.2, "out"), (.4, 1, .1, "in")])
    effect.write_in_colors("beam", pictures)

    def zigzag(seed):
        dice = random.Random(seed)
        corners = [value for x in range(-80, 81, 20) for value in ("L", x + dice.randint(-5, 5), dice.randint(5, 20) * (1 if x % 40 else -1))]
        way = path("M", -100, 0, *corners, "L", 100, 0)
        def draw(pen):
            for width, color, opacity in ((15, "#8f7cf5", .45), (7, "#d9ccff", 1), (3, WHITE, 1)):
                pen.stroke(way, color, width, opacity)
        return draw
    effect = Effect(.36)
    effect.ends(200)
    effect.part("first", alpha=[(0, 1), (.08, 0, "step"), (.16, 1, "step"), (.24, 0, "step")])
    effect.part("second", alpha=[(0, 0), (.08, 1, "step"), (.16, 0, "step"), (.24, 1, "step"), (.36, 0)], scale=[(0, 1, -1)])
    effect.write("lightning", {"first": zigzag(1), "second": zigzag(2)})


# -- Hits and areas

def hits():
    effect = Effect(.3)
    effect.part("flash", alpha=[(0, 1), (.1, 1), (.22, 0)], scale=[(0, .4), (.07, .95, "out"), (.22, 1.05)], turn=[(0, 0), (.22, 24)])
    for i in range(5):
        angle = .4 + i * 1.26
        effect.part("spark", alpha=[(0, 1), (.18, 1), (.3, 0)], move=[(0, 0, 0), (.3, 58 * math.cos(angle), 58 * math.sin(angle), "out")], scale=[(0, 1), (.3, .4)])
    effect.write_in_colors("hit", lambda glow, light: {"flash": flash(glow, light), "spark": spark(glow, light)})

    def cross(pen):
        pen.glow(0, 0, 20, "#8fe39a", .8)
        for width, color in ((9, "#5fc98a"), (5, "#f1ffd0")):
            pen.stroke(path("M -8 0 H 8 M 0 -8 V 8"), color, width)
    effect = Effect(1)
    effect.part("glow", alpha=[(0, 0), (.15, .8), (.7, 0)], blend="add")
    rising(effect, "cross", 5, 40, 70, 1)
    effect.write("healed", {"glow": lambda pen: pen.glow(0, 0, 80, "#8fe39a", .8), "cross": cross})


def add_burst(effect, start):
    before = [(0, 0), (start - .01, 0)] if start else []
    effect.part("ring", alpha=[*before, (start, 1), (start + .3, 1), (start + .55, 0)], scale=[(start, .2), (start + .55, 1.45, "out")])
    effect.part("flash", (0, 50), [*before, (start, 1), (start + .15, 1), (start + .38, 0)], scale=[(start, .8), (start + .12, 2.3, "out"), (start + .38, 2.6)])
    for i in range(10):
        x = -150 + i * 33
        effect.part("spark", alpha=[*before, (start, 1), (start + .4, 1), (start + .6, 0)], scale=[(start, 1.6), (start + .6, .6)],
                    move=[(start, 0, 0), (start + .6, x, 190 - abs(x) * .7 + 30 * (i % 2), "out")])


def areas():
    def pictures(glow, light):
        return {"ring": ground_ring(glow, light), "flash": flash(glow, light), "spark": spark(glow, light)}
    effect = Effect(.6)
    add_burst(effect, 0)
    effect.write_in_colors("burst", pictures)

    def comet(pen):
        pen.glow(0, 0, 70, "#ffe9a8", .9)
        pen.flat(path("M", -92, -118, "L", 24, -20, "L", -24, 20, "Z"), "#d9ccff", .7)
        pen.part(star(0, 0, 42, 21, 5, 5), GOLD, 5)
    landing = .26
    effect = Effect(landing + .6)
    effect.part("comet", (0, 40), [(0, 1), (landing, 1), (landing + .05, 0)], move=[(0, -380, 490), (landing, 0, 0, "linear")])
    add_burst(effect, landing)
    effect.write("falling_star", {"comet": comet, **pictures(*SKILL_COLORS["star"])})


# -- What buffs show

def circling(name, picture, count, length):
    effect = Effect(length)
    for i in range(count):
        angles = [(step * length / 8, (step / 8 + i / count) * 2 * math.pi) for step in range(9)]
        effect.part("part", (0, 6), move=[(time, 34 * math.cos(angle), 9 * math.sin(angle), "linear") for time, angle in angles],
                    scale=[(time, .9 - .2 * math.sin(angle), "linear") for time, angle in angles])
    effect.write(name, {"part": picture})


def swaying(name, picture, at=(0, 0), alpha=None):
    effect = Effect(1.2, True)
    effect.part("part", at, alpha, scale=[(0, .97), (.6, 1.04)])
    effect.write(name, {"part": picture})


def buffs():
    circling("stunned", lambda pen: pen.part(star(0, 0, 13, 6.5, 5, 2), GOLD, 1.5, 1), 3, .9)
    circling("charmed", lambda pen: pen.part(heart(0, 0, 12), "#f58aa8", 1.5, 1), 3, 1.5)
    circling("starred", spark(*SKILL_COLORS["star"]), 4, 2)

    def hush(pen):
        pen.part(box(-22, -14, 44, 28, 12), CREAM, 2, 1)
        for x in (-11, 0, 11):
            pen.flat(circle(x, 0, 3), INK)
        pen.stroke(path("M", -22, 17, "L", 22, -17), CORAL, 5)
    swaying("hushed", hush, (0, 20))

    def roots(pen):
        for x, lean in ((-36, 1), (-14, -1), (14, 1), (36, -1)):
            pen.rope(path("M", x, 6, "C", x - 16 * lean, -12, x + 20 * lean, -26, x + 6 * lean, -50), "#7d9a4e", 8)
    swaying("rooted", roots)

    def ice(pen):
        for x, height, lean in ((-36, 62, -14), (36, 70, 14), (-12, 96, -6), (16, 84, 6)):
            pen.part(soft([(x - 17, 6), (x - 14 + lean * .6, -height * .7), (x + lean, -height), (x + 14 + lean * .6, -height * .7), (x + 17, 6)], 2), "#bfe9fb", 5)
    swaying("frozen", ice, alpha=[(0, .78)])

    def bubble(pen):
        pen.flat(ellipse(0, 0, 72, 92), "#bfe3ff", .16)
        pen.stroke(ellipse(0, 0, 72, 92), "#a8d4f2", 7, .45)
        pen.stroke(ellipse(0, 0, 72, 92), WHITE, 2.2, .9)
        pen.stroke(path("M", -52, -40, "Q", -42, -68, -16, -76), WHITE, 5, .8)
    swaying("shielded", bubble, (0, 14), [(0, .75), (.6, 1)])
    swaying("rallied", ground_ring(GOLD, "#fff0c0", 52), alpha=[(0, .55), (.6, .95)])

    def flame(pen):
        pen.glow(0, 0, 24, "#ff9a4a", .7)
        pen.flat(drop(0, 0, 15), "#ff9a4a")
        pen.flat(drop(0, 4, 8), "#ffe08a")
    def blister(pen):
        pen.part(circle(0, 0, 7), "#9ad66a", 1.5, 1)
    for name, picture, width, height, length in (("burning", flame, 34, 90, .9), ("poisoned", blister, 22, 44, 1.6)):
        effect = Effect(length)
        rising(effect, "part", 5, width, height, length)
        effect.write(name, {"part": picture})


def draw():
    for part in (bolts, arrow_and_seed, waves, beams, hits, areas, buffs):
        part()


if __name__ == "__main__":
    draw()
