"""The end of a fight: titles on their ribbons, stars, hearts, advice, and the sky before a duel."""
import random
import re

from effects import drifting, halo, keys, twinkle
from fonts import write
from letters import LETTERS
from scenes import cloud, sky_lantern
from sheet import *
from ui import lantern

EFFECTS = "skeletons/ui_effect/battle_end/"
GOLDEN = (("#fffbe0", "#ffdc6a", "#f2952e"), "#97501c")
SILVER = (("#ffffff", "#d5def7", "#93a2d6"), "#4a4f86")
ROSE, SLATE = "#e2595c", "#6c6aa3"


def title(name, word, look, height=56):
    """Candy letters on a gentle arch."""
    gap, zoom = 36, height / 100
    length = sum(LETTERS[letter][0] + gap for letter in word) - gap
    picture, at = Sketch(round(length * zoom) + 60, height + 70), 0
    for letter in word:
        width, way = LETTERS[letter]
        off = (at + width / 2) / length * 2 - 1
        if way:
            with picture.at(30 + at * zoom, height + 30 + off * off * length * zoom * .025, zoom, off * 4):
                write(picture, way, *look)
        at += width + gap
    picture.save(name, "windows/battle")


def stars():
    for side, size, turn in (("", 58, 0), ("_left", 47, -14), ("_right", 47, 14)):
        shape = star(70, 72, size, size * .53, 5, 7, turn)
        full = Sketch(140, 140, 2.6, 3)
        full.glow(70, 70, 70, "#fff0b0", .9, behind=True)
        full.part(shape, "#ffcf4d", 9, 4)
        full.flat(star(68, 69, size * .56, size * .3, 5, 4, turn), "#fff3b8", .85)
        full.gleam(70 - size * .22, 72 - size * .34, 8, 4.5)
        full.save(f"battle_win/star{side}", "windows/battle")
        empty = Sketch(140, 140, 2.6, 2)
        empty.part(shape, "#5a4a80", 0, 0)
        empty.flat(star(70, 74, size * .8, size * .42, 5, 6, turn), "#40345f")
        empty.save(f"battle_win/star_place{side}", "windows/battle")
    for name, color in (("normal", "#ffcf4d"), ("super", "#f58ad2")):
        small = Sketch(28, 28, 1.3, 1)
        small.part(star(14, 14.5, 11.5, 6, 5, 1.5), color, 2, 1)
        small.save(f"battle_win/small_{name}_star", "windows/battle")


def banner(folder, top, foot, trim):
    back = Sketch(64, 446)
    back.wash(box(0, 0, 64, 446), top, foot, .93)
    back.save(f"{folder}/back", "windows/battle")
    band = Sketch(64, 14)
    band.flat(box(0, 0, 64, 14), INK)
    band.wash(box(0, 2.5, 64, 9), lighter(trim, .55), darker(trim, .15))
    band.save(f"{folder}/band", "windows/battle")


def small_things():
    green = "#7fd98f"
    for name, width, color in (("win/exp_bar1", 124, green), ("win/red_bar", 124, CORAL), ("win/guild_bar", 372, GOLD),
                               ("result_data/bar1", 292, green), ("result_data/bar2", 292, CORAL),
                               ("result_data/unlimit_bar", 714, green)):
        bar = Sketch(width, 16)
        bar.wash(box(0, 0, width, 16, 8), lighter(color, .25), darker(color, .15))
        bar.flat(box(6, 2, width - 12, 4, 2), WHITE, .45)
        bar.save(f"battle_{name}", "windows/battle")
    stand = Sketch(170, 44)
    for rx, opacity in ((82, .1), (66, .14), (50, .16)):
        stand.flat(ellipse(85, 22, rx, rx * .22), "#ffe9a8", opacity)
    stand.save("battle_win/stand", "windows/battle")
    skull = Sketch(34, 34, 1.5, 1.4)
    skull.part(path("M 17 4 C 33 4 32 21 25 23 V 29 H 9 V 23 C 2 21 1 4 17 4 Z"), CREAM, 2.5, 1)
    for x in (11.5, 22.5):
        skull.flat(ellipse(x, 16, 3.4, 3.8), INK)
    skull.stroke(path("M 14.5 25 V 29 M 19.5 25 V 29"), INK, 1.4)
    skull.save("battle_result_data/dead_mark", "windows/battle")
    for number, color, sign in ((1, GOLD, "M 19 31 L 27 39 L 42 21"), (2, SLATE, "M 21 21 L 39 39 M 39 21 L 21 39")):
        mark = Sketch(60, 60)
        mark.part(circle(30, 30, 25), color, 4, 2)
        mark.rope(path(sign), CREAM, 6)
        mark.save(f"battle/super_arena_{number}")


def advice():
    """A sign that the player knows from home, with an arrow that points up."""
    for name, source in (("girls_up", "function/heroes"), ("skill_up", "item/book_4"), ("summon_girls", "function/summon"),
                         ("pet_up", "function/pets"), ("practice_girls", "function/practice"), ("fumo", "function/equipment")):
        picture = Sketch(170, 170)
        picture.flat(circle(85, 85, 80), PARCHMENT)
        picture.flat(circle(85, 85, 68), "#fffaf0", .7)
        sign = (CONTENT / f"images/icon/{source}.svg").read_text()
        picture.add(re.sub(r'width="[^"]*" height="[^"]*"', 'x="18" y="16" width="130" height="130"', sign, count=1))
        arrow = soft([(136, 98), (164, 130), (148, 130), (148, 160), (124, 160), (124, 130), (108, 130)], 4)
        picture.stroke(arrow, INK, 7)
        picture.flat(arrow, "#6fd68a")
        picture.stroke(path("M 135 108 L 121 125"), "#e2ffd9", 3)
        picture.save(f"battle_lose/{name}", "windows/battle")


def ribbon(color, trim):
    def draw(pen):
        for way in (-1, 1):
            pen.part(soft([(way * 230, -14), (way * 338, -2), (way * 312, 30), (way * 334, 66), (way * 226, 54)], 5), darker(color, .25), 6, 2)
        pen.part(path("M -276 -30 Q 0 -68 276 -30 L 270 48 Q 0 14 -270 48 Z"), color, 9, 3)
        for way in ("M -268 -20 Q 0 -57 268 -20", "M -264 37 Q 0 4 264 37"):
            pen.stroke(path(way), trim, 3, .9)
    return draw


def laurel(color):
    def draw(pen):
        pen.rope(path("M 0 0 Q 80 -8 132 -66"), darker(color, .2), 4)
        for x, y, turn in ((20, -2, -14), (50, -9, -24), (78, -21, -34), (104, -39, -44)):
            for side in (-38, 34):
                with pen.at(x, y, turn=turn + side):
                    pen.part(path("M 0 0 Q 20 -17 46 0 Q 20 17 0 0 Z"), color, 3.5, 1.6)
        with pen.at(126, -60, turn=-52):
            pen.part(path("M 0 0 Q 18 -15 42 0 Q 18 15 0 0 Z"), color, 3.5, 1.6)
    return draw


def ornament(name, cloth, trim, leaves, entrances, rests=()):
    """The ribbon unrolls and two branches open behind it. An entrance is (their last turn, sparks)."""
    write_sheet(EFFECTS + name, {"ribbon": ribbon(cloth, trim), "laurel": laurel(leaves), "twinkle": twinkle}, 2.2, 2, 720, 720)
    bones = [{"name": "ribbon", "at": [0, 4]}, {"name": "right", "at": [196, 22]}, {"name": "mirror", "scale": [-1, 1]},
             {"name": "left", "in": "mirror", "at": [196, 22]}]
    slots = [{"name": side, "bone": side, "picture": "laurel"} for side in ("left", "right")]
    slots.append({"name": "ribbon", "bone": "ribbon", "picture": "ribbon"})
    places = ((-300, 70), (-190, 92), (-70, 96), (80, 100), (200, 88), (310, 64), (-360, -10), (365, 0))
    for i, place_ in enumerate(places):
        bones.append({"name": f"spark{i}", "at": list(place_)})
        slots.append({"name": f"spark{i}", "bone": f"spark{i}", "picture": "twinkle", "blend": "add", "alpha": 0})
    animations = {}
    for track, (turn, bursts) in entrances.items():
        moving = {"ribbon": {"scale": keys((0, .05, 1), (.3, 1, 1, "over"))}}
        shown = {}
        for side in ("left", "right"):
            moving[side] = {"scale": keys((0, 0), (.15, 0), (.45, 1, "over")), "turn": keys((0, -50), (.15, -50), (.6, turn, "over"))}
        for i, (x, y) in enumerate(places if bursts else ()):
            moving[f"spark{i}"] = {"move": keys((0, -x, -y), (.25, -x, -y), (.8, x * .25, y * .2, "out")), "scale": keys((0, 1.6), (.8, .6))}
            shown[f"spark{i}"] = {"alpha": keys((0, 0), (.25, 0), (.3, 1), (.8, 0))}
        animations[track] = {"length": .8, "bones": moving, "slots": shown}
    for track, sparks in rests:
        moving = {side: {"turn": keys((0, 0), (1.5, -3))} for side in ("left", "right")}
        shown = {}
        for i in range(sparks):
            at = .1 + (i * 3 % 8) * .28
            moving[f"spark{i}"] = {"scale": keys((0, .2), (at, .2), (at + .3, 1.1, "out"), (at + .8, .2, "in"))}
            shown[f"spark{i}"] = {"alpha": keys((0, 0), (at, 0), (at + .3, 1), (at + .8, 0))}
        animations[track] = {"length": 3, "cycle": True, "bones": moving, "slots": shown}
    write_figure(EFFECTS + name, {"bones": bones, "slots": slots, "animations": animations})


def light(name, color, strength):
    """Rays that rise behind the title and turn slowly."""
    def rays(pen):
        fade = pen.paint(f'<radialGradient id="%s" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="125"><stop stop-color="{color}"/>'
                         f'<stop offset="1" stop-color="{color}" stop-opacity="0"/></radialGradient>')
        for turn in range(0, 360, 20):
            pen.add(f'<path d="M 0 0 L 125 -11 V 11 Z" fill="{fade}" transform="rotate({turn})"/>')
        pen.glow(0, 0, 100, color, .6)
    write_sheet(EFFECTS + name, {"rays": rays}, 1.5, 0)
    write_figure(EFFECTS + name, {
        "bones": [{"name": "wide", "scale": [4.4, 2.4]}, {"name": "rays", "in": "wide"}],
        "slots": [{"name": "rays", "bone": "rays", "picture": "rays", "blend": "add", "alpha": strength}],
        "animations": {"texiao01": {"length": .6, "bones": {"rays": {"scale": keys((0, .1), (.6, 1, "out"))}}},
                       "texiao02": {"length": 3, "bones": {"rays": {"turn": keys((0, 0), (3, 20, "linear"))}}}}})


def confetti():
    """It is shot up from both sides, and then goes on falling where nothing is to be read."""
    dice, colors = random.Random(6), ("#ef7a6d", "#ffcf4d", "#7fd1a8", "#a8d4f2", "#f5a9c8")
    write_sheet(EFFECTS + "win_confetti", {f"bit{i}": (lambda pen, color=color: pen.flat(box(-4.5, -6.5, 9, 13, 1.5), color))
                                           for i, color in enumerate(colors)}, 1.5, 0)
    bones, slots, thrown, seen, falling, shown = [], [], {}, {}, {}, {}
    for i in range(44):
        name, side = f"bit{i}", -1 if i % 2 else 1
        bones.append({"name": name, "at": [side * 640, -200], "scale": [round(dice.uniform(.7, 1.2), 2)] * 2})
        slots.append({"name": name, "bone": name, "picture": f"bit{i % len(colors)}", "alpha": 0})
        start, way, top = dice.uniform(.15, .5), -side * dice.uniform(60, 560), dice.uniform(240, 520)
        thrown[name] = {"move": keys((0, 0, 0), (start, 0, 0), (start + .7, way * .75, top, "out"), (start + dice.uniform(2.2, 3.2), way * 1.1, -180, "in")),
                        "turn": keys((0, 0), (4, dice.choice((-1, 1)) * dice.uniform(500, 1300), "linear"))}
        seen[name] = {"alpha": keys((0, 0), (start, 1, "step"), (start + 1.6, 1), (start + 2.3, 0))}
    for i in range(14):
        name, x = f"fall{i}", (-1 if i % 2 else 1) * dice.uniform(370, 620)
        bones.append({"name": name, "at": [round(x), 220], "scale": [round(dice.uniform(.7, 1.2), 2)] * 2})
        slots.append({"name": name, "bone": name, "picture": f"bit{i % len(colors)}", "alpha": 0})
        share = 0
        while share < .2:  # how far it has come when the first ones are down
            move, alpha = drifting(dice, 7, -420, 26)
            share = move[0][2] / -420
        thrown[name] = {"move": keys((2.4, 0, -420 * (share - 1 / 7)), (3.4, *move[0][1:], "linear"))}
        seen[name] = {"alpha": keys((0, 0), (2.4, 0), (3.4, 1))}
        falling[name] = {"move": move, "turn": keys((0, 0), (7, 360, "linear"))}
        shown[name] = {"alpha": alpha}
    write_figure(EFFECTS + "win_confetti", {
        "bones": bones, "slots": slots,
        "animations": {"texiao01": {"length": 3.4, "bones": thrown, "slots": seen},
                       "texiao02": {"length": 7, "cycle": True, "bones": falling, "slots": shown}}})


def hearts():
    """Both are played slowly."""
    def love(pen):
        pen.part(heart(0, 0, 16), "#ff7fa6", 3, 1.6)
        pen.gleam(-7, -6, 3.5, 2)
    def up(pen):
        pen.part(soft([(0, -11), (9, 0), (4, 0), (4, 9), (-4, 9), (-4, 0), (-9, 0)], 1.5), "#6fd68a", 1.5, 1)
    write_sheet(EFFECTS + "love_up", {"heart": love, "up": up}, 1.5, 1.2)
    write_figure(EFFECTS + "love_up", {
        "bones": [{"name": "heart"}, {"name": "up", "in": "heart", "at": [16, -10]}],
        "slots": [{"name": name, "bone": name, "picture": name} for name in ("heart", "up")],
        "animations": {"texiao": {"length": .3, "bones": {"heart": {"scale": keys((0, 0), (.12, 0), (.3, 1, "over"))}}}}})
    write_sheet(EFFECTS + "loveheart_up", {"heart": love}, 1.5, 0)
    bones, slots, moving, shown = [], [], {}, {}
    for i, x in enumerate((-60, 40, -20, 70, 10)):
        name, at = f"heart{i}", .01 + i * .05
        bones.append({"name": name, "at": [x, 70]})
        slots.append({"name": name, "bone": name, "picture": "heart", "alpha": 0})
        moving[name] = {"move": keys((0, 0, 0), (at, 0, 0), (at + .3, x * .3, 140, "out"))}
        shown[name] = {"alpha": keys((0, 0), (at, 0), (at + .05, 1), (at + .2, 1), (at + .3, 0))}
    write_figure(EFFECTS + "loveheart_up", {"bones": bones, "slots": slots,
                                            "animations": {"texiao": {"length": .55, "bones": moving, "slots": shown}}})


def loading():
    sky, dice = Sketch(800, 450), random.Random(8)
    sky.wash(box(0, 0, 800, 260), "#241d4a", "#5b4796")
    sky.wash(box(0, 259, 800, 191), "#5b4796", "#f0a08c")
    for _ in range(46):
        sky.flat(sparkle(dice.uniform(0, 800), dice.uniform(0, 280), dice.uniform(1, 3.4)), "#fff3c8", dice.uniform(.4, .95))
    for x, y, width, color in ((110, 400, 330, "#b583b4"), (690, 395, 340, "#b583b4"), (400, 440, 420, "#e9a5a6"),
                               (60, 460, 320, "#fbc3ac"), (740, 462, 330, "#fbc3ac")):
        cloud(sky, x, y, width, color, .9, x)
    for x, y, size in ((130, 250, .9), (205, 140, .55), (270, 300, .5), (560, 110, .6), (620, 270, .7), (690, 170, 1)):
        sky_lantern(sky, x, y, size)
    sky.save("battle/battle_loading_background_3", zoom=2)

    path_ = "skeletons/ui_effect/battle_loading/battle_loading"
    write_sheet(path_, {"lantern": lambda pen: lantern(pen, 0, 70, 3), "halo": halo, "twinkle": twinkle}, 2.4, 2.4, 400)
    bones = [{"name": "halo"}, {"name": "lantern", "at": [0, 76]}, {"name": "ring"}]
    slots = [{"name": "halo", "bone": "halo", "picture": "halo", "blend": "add"}, {"name": "lantern", "bone": "lantern", "picture": "lantern"}]
    for i in range(7):
        bones.append({"name": f"spark{i}", "in": "ring", "scale": [round(1.1 - i * .12, 2)] * 2,
                      "at": [round(118 * math.cos(i * .42)), round(118 * math.sin(i * .42))]})
        slots.append({"name": f"spark{i}", "bone": f"spark{i}", "picture": "twinkle", "blend": "add"})
    moving = {"halo": {"scale": keys((0, 1.3), (.9, 1.6), (1.8, 1.3))}, "lantern": {"turn": keys((0, -6), (.9, 6), (1.8, -6))},
              "ring": {"turn": keys((0, 0), (1.8, 360, "linear"))}}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 1.8, "bones": moving}}})


def draw():
    title("battle_win/win", "VICTORY", GOLDEN, 64)
    title("battle_win/battle_end", "BATTLE OVER", GOLDEN, 50)
    title("battle_win/challenge_end", "CHALLENGE OVER", GOLDEN, 41)
    title("battle_lose/battle_lose", "DEFEAT", SILVER, 62)
    title("battle_lose/time_over", "TIME OVER", SILVER)
    title("versus", "VS", GOLDEN, 66)
    stars()
    banner("battle_win", "#5a3f8c", "#2f2656", GOLD)
    banner("battle_lose", "#3a3a60", "#23213d", STEEL)
    small_things()
    advice()
    ornament("win_star", ROSE, "#ffdc8a", GOLD,
             {"texiao01": (0, True), "texiao02": (0, True), "texiao03": (0, False), "texiao04": (0, True)},
             (("texiao05", 8), ("texiao06", 3)))
    ornament("lose_star", SLATE, STEEL, "#8d97ad", {"texiao01": (16, False), "texiao02": (6, False)})
    light("win_light", "#ffd98a", .85)
    light("lose_light", "#8f9fe0", .4)
    hearts()
    confetti()
    loading()


if __name__ == "__main__":
    draw()
