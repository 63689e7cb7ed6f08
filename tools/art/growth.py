"""Calling heroes and raising them: the lanterns of the summon, the badges of the ranks, and the lights of both."""
import random

from effects import keys, twinkle
from icons import VIOLET, blade, gem, shard
from scenes import HEIGHT, WIDTH, cloud, moon, sky_lantern
from sheet import *

RANKS = [("#e4e0ee", 0), ("#6fcf7f", 0), ("#6fcf7f", 1), *(("#5aa9f0", n) for n in range(3)),
         *(("#b57cf0", n) for n in range(5)), *(("#f5a04a", n) for n in range(3)), ("#ef5a5d", 0), ("#ef5a5d", 1)]


def rank_badges():
    """A shield in the rank's colour, with a spark for each step within it."""
    for rank, (color, steps) in enumerate(RANKS, 1):
        badge = Sketch(120, 120, 3, 3)
        badge.part(path("M 60 8 L 104 22 V 62 Q 104 96 60 113 Q 16 96 16 62 V 22 Z"), color, 7, 2.4)
        badge.part(star(60, 52 if steps else 58, 26, 12), lighter(color, .7), 3, 1.4)
        for step in range(steps):
            badge.flat(sparkle(60 + (step - (steps - 1) / 2) * 15, 87, 9), WHITE)
        badge.save(f"hero/quality_{rank}", "windows")


def night():
    scene, dice = Sketch(WIDTH, HEIGHT), random.Random(11)
    scene.wash(box(0, 0, WIDTH, HEIGHT), "#1d1840", "#7a5aa6")
    for _ in range(150):
        scene.flat(circle(dice.uniform(0, WIDTH), dice.uniform(0, HEIGHT * .75), dice.choice([.9, 1.3, 2])), "#fff3d6", dice.uniform(.3, .95))
    scene.glow(WIDTH / 2, HEIGHT, 760, "#ffb98a", .55)
    moon(scene, 1380, 210, 46)
    for _ in range(22):
        sky_lantern(scene, dice.uniform(40, WIDTH - 40), dice.uniform(120, HEIGHT - 180), dice.uniform(.25, .7))
    for seed, (x, y, width, color) in enumerate(((200, 860, 760, "#9a74b8"), (1420, 850, 800, "#9a74b8"), (800, 910, 1000, "#c793bd"),
                                                 (120, 950, 700, "#e9aeb4"), (1480, 950, 700, "#e9aeb4"))):
        cloud(scene, x, y, width, color, .85, seed + 2)
    scene.save("summon/night", "windows")


def lantern(name, paper, frame, heart):
    s = Sketch(280, 300, 3, 3)
    s.glow(140, 160, 138, paper, .9, behind=True)
    s.rope(path("M 118 56 C 112 10 168 10 162 56"), frame, 7)
    s.part(path("M 88 92 H 192 Q 222 160 190 232 H 90 Q 58 160 88 92 Z"), lighter(paper, .25), 9, 3)
    s.glow(140, 164, 70, WHITE, .85)
    heart(s)
    for side in (-1, 1):
        s.stroke(path("M", 140 + side * 38, 94, "Q", 140 + side * 58, 160, 140 + side * 37, 230), darker(frame, .1), 4)
    s.part(path("M 140 44 Q 170 76 212 88 Q 214 102 200 102 H 80 Q 66 102 68 88 Q 110 76 140 44 Z"), frame, 6, 2.4)
    s.part(box(80, 224, 120, 20, 9), frame, 4, 2)
    s.part(circle(140, 46, 9), GOLD, 3, 1.4)
    s.part(path("M 133 246 H 147 L 153 286 Q 140 292 127 286 Z"), CORAL, 3, 1.4)
    for x, y, size in ((36, 96, 11), (246, 130, 13), (52, 228, 8), (232, 236, 7)):
        s.flat(sparkle(x, y, size), "#fffbe0")
    s.save(f"summon/{name}", "windows")


def rays(pen, radius, color):
    fade = pen.paint(f'<radialGradient id="%s" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="{radius}"><stop stop-color="{color}" stop-opacity=".9"/>'
                     f'<stop offset="1" stop-color="{color}" stop-opacity="0"/></radialGradient>')
    for turn in range(0, 360, 24):
        (ax, ay), (bx, by) = ((radius * math.cos(math.radians(a)), radius * math.sin(math.radians(a))) for a in (turn - 5, turn + 5))
        pen.add(f'<path d="M 0 0 L {ax:.1f} {ay:.1f} L {bx:.1f} {by:.1f} Z" fill="{fade}"/>')
    pen.glow(0, 0, radius * .7, color, .8)


def glory():
    picture = Sketch(320, 320, origin=(-160, -160))
    rays(picture, 158, "#fff0c0")
    picture.save("summon/glory", "windows")


def light_parts(color):
    def ring(pen):
        for width, opacity in ((12, .3), (4, .95)):
            pen.add(f'<circle r="90" fill="none" stroke="{color}" stroke-width="{width}" opacity="{opacity}"/>')

    return {"ring": ring, "rays": lambda pen: rays(pen, 120, color), "halo": lambda pen: pen.glow(0, 0, 90, color, 1), "twinkle": twinkle}


def shining(name, picture=None, alpha=0):
    return {"name": name, "bone": name, "picture": picture or name, "blend": "add", "alpha": alpha}


def burst(path_, reach, length, color="#ffe9a8", inwards=False):
    """A ring and sparks that fly apart, or gather."""
    write_sheet(path_, light_parts(color), 1.5, 0)
    order = (lambda near, far: (far, near)) if inwards else (lambda near, far: (near, far))
    fading = {"alpha": keys((0, 0), (length * .15, 1), (length * .55, .9), (length, 0))}
    bones, slots, moving, shown = [], [], {}, {}
    for name, size in (("halo", reach / 110), ("rays", reach / 100), ("ring", reach / 90)):
        first, last = order(.1, size)
        bones.append({"name": name})
        slots.append(shining(name))
        moving[name], shown[name] = {"scale": keys((0, first), (length, last, "out")), "turn": keys((0, 0), (length, 30))}, fading
    for i in range(14):
        name, far = f"spark{i}", reach * (.7 + i % 3 * .2)
        first, last = order((0, 0), (far * math.cos(i * 2.4), far * math.sin(i * 2.4)))
        bones.append({"name": name, "scale": [round(.5 + reach / 400, 2)] * 2})
        slots.append(shining(name, "twinkle"))
        moving[name], shown[name] = {"move": keys((0, *first), (length, *last, "out"))}, fading
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": length, "bones": moving, "slots": shown}}})


def light_band(path_):
    """Lies across a card while it runs up."""
    write_sheet(path_, light_parts("#fff0c0"), 1.5, 0)
    bones, slots, moving = [{"name": "halo", "scale": [1.7, .4]}], [shining("halo", alpha=1)], {}
    for i in range(9):
        name = f"spark{i}"
        bones.append({"name": name, "at": [(i - 4) * 28, i % 3 * 8 - 8]})
        slots.append(shining(name, "twinkle", 1))
        moving[name] = {"scale": keys((0, .4 + i % 2 * .6), (.1, 1 - i % 2 * .6))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": .2, "cycle": True, "bones": moving}}})


def crown(path_, color):
    """Opens over the summary of an awakening, and then twinkles."""
    write_sheet(path_, light_parts(color), 1.5, 0)
    bones, slots = [{"name": "halo", "scale": [3.4, .7]}], [shining("halo", alpha=.25)]
    opening, lasting = {"halo": {"scale": keys((0, .1), (.5, 1, "out"))}}, {}
    for i in range(10):
        name, x = f"spark{i}", (i - 4.5) * 62
        bones.append({"name": name, "at": [x, 62 - abs(x) * .16 + i % 2 * 14]})
        slots.append(shining(name, "twinkle", 1))
        opening[name] = {"move": keys((0, -x, -40), (.5, 0, 0, "out"))}
        lasting[name] = {"scale": keys((0, 1), (.4 + i % 4 * .3, .35))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao01": {"length": .5, "bones": opening},
                                                                      "texiao02": {"length": 1.8, "cycle": True, "bones": lasting}}})


def anvil():
    """Where equipment is enchanted, and the sword that floats over it."""
    s = Sketch(480, 180, 3, 3, origin=(0, 204))
    for x, y, size, turn, color in ((70, 232, 1.15, -14, "#6fcbe0"), (20, 268, .8, -26, VIOLET), (330, 226, 1.2, 16, "#f59ac0"), (392, 272, .76, 30, "#8fd98f")):
        shard(s, color, x, y, size, turn)
    steel = "#8a86b8"
    s.part(soft([(176, 356, 8), (186, 326), (212, 304), (212, 276), (268, 276), (268, 304), (294, 326), (304, 356, 8)], 6), darker(steel, .15), 9, 3)
    s.part(path("M 112 232 C 132 262 168 276 204 278 H 316 C 328 262 338 250 350 240 V 222 H 150 C 134 222 120 224 112 232 Z"), steel, 9, 3.2)
    s.flat(path("M 146 226 H 346 V 233 H 132 Z"), "#d6d2f4", .8)
    s.part(star(240, 250, 15, round=2), "#c9a4ff", 2, 1.4, 2.4, False)
    s.save("fumo_window/anvil", "windows")
    s = Sketch(340, 280, 3, 3)
    s.glow(170, 140, 138, "#d9c4ff", .9)
    blade(s, 122, 88, 1.9, 32, "#e6dcff")
    for x, y, size in ((48, 84, 24), (282, 70, 19), (312, 146, 13), (78, 166, 13), (230, 18, 12)):
        s.part(star(x, y, size, size * .36, 4, 2), "#fff0b8", 3, 1.6, 2.4)
    s.save("fumo_window/sword", "windows")


def new_level():
    """The star that bears the number, and the rays that turn behind it."""
    s = Sketch(220, 220, 3, 3)
    s.part(star(110, 116, 100, 58, round=20), GOLD, 9, 4)
    s.gleam(84, 76, 16, 6, -40)
    s.save("player/level_badge")
    s = Sketch(400, 400, origin=(-200, -200))
    s.glow(0, 0, 190, "#ffe9ad", .8)
    rays(s, 200, "#ffd98a")
    s.save("player/level_rays")


def motes():
    """What drifts over the first screens and an awakening."""
    s = Sketch(32, 32)
    s.glow(16, 16, 16, "#ffe9ad", 1)
    s.save("glow", "effects")
    s = Sketch(24, 24)
    s.wash(path("M 4 20 C 1 12 5 4 15 3 C 17 3 18 5 20 4 C 22 13 15 22 4 20 Z"), "#ffe9ee", "#f3a5b4")
    s.stroke("M 6 18 C 9 13 12 10 16 7", WHITE, 1.2, .6)
    s.save("petal", "effects")


def draw():
    anvil()
    new_level()
    motes()
    rank_badges()
    night()
    glory()
    lantern("paper", "#ffc860", WOOD, lambda s: s.part(drop(140, 168, 26), "#ff9a4a", 5, 2))
    lantern("crystal", "#8fd0ff", "#5f6fc0", lambda s: gem(s, VIOLET, 92, 116, 1))
    lantern("soul", "#ff9fc0", "#8c3f5e", lambda s: s.part(star(140, 166, 34, 16), GOLD, 5, 2))
    folder = "skeletons/ui_effect"
    burst(f"{folder}/common_effect_exp_click/common_effect_exp_click", 70, .4, "#c8f7a8")
    burst(f"{folder}/effect_card/effect_card2", 520, .9)
    burst(f"{folder}/effect_card/effect_card5", 420, .7, "#d9ccff", inwards=True)
    burst(f"{folder}/effect_card/effect_card6", 130, .6)
    light_band(f"{folder}/effect_card/effect_card7")
    crown(f"{folder}/awake/character_awaken", "#ffe9a8")
    crown(f"{folder}/awake/pet_awaken", "#c8f7d8")


if __name__ == "__main__":
    draw()
