"""The room of the shops, its counter, and the coins that only shops take."""
import math

from effects import halo, keys, twinkle
from icons import *
from sheet import write_figure, write_sheet

COINS = {
    "top_coin": ("#8fc7f0", soft([(28, 62), (42, 30), (50, 46), (55, 39), (65, 62)], 2)),
    "region_coin": ("#23808a", soft([(48, 26), (64, 50), (48, 50)], 2) + soft([(44, 32), (44, 50), (32, 50)], 2) + soft([(29, 54), (64, 54), (57, 64), (36, 64)], 2)),
    "paradise_coin": (VIOLET, drop(46, 48, 18)),
    "god_war_coin": (SILVER, star(46, 46, 21, 12, 6)),
    "summon_coin": (AQUA, star(46, 46, 21, 9, 4)),
    "team_dungeon_coin": ("#66753a", soft([(31, 30), (61, 30), (61, 52), (46, 66), (31, 52)], 3)),
    "tutor_coin": ("#bcd64a", box(33, 30, 26, 32, 3)),
    "glory": ("#4d63b5", soft([(31, 29), (61, 29), (57, 46), (50, 52), (50, 58), (58, 64), (34, 64), (42, 58), (42, 52), (35, 46)], 2)),
}
JARS = CORAL, MINT, VIOLET, GOLD, AQUA, PINK


def room():
    s = Sketch(1280, 720, 2.2, 0)
    s.wash(box(0, 0, 1280, 720), "#4d3a5e", "#8a5a48")
    for x in range(0, 1280, 128):
        s.flat(box(x, 0, 3, 720), INK, .18)
    for row, y in enumerate((250, 380, 510)):
        for i, x in enumerate(range(14 + row * 17, 1280, 62)):
            height = 44 + (i * 7 + row * 13) % 4 * 10
            color = mix(JARS[(i + row * 2) % len(JARS)], DUSK, .5)
            s.part(box(x + 10, y - height - 10, 20, 14, 3), darker(WOOD), 1, 0, outlined=False)
            s.part(box(x, y - height, 40, height, 12), color, 4, 2, outlined=False)
        s.part(box(-10, y, 1300, 16, 3), darker(WOOD), 4, 1.5, outlined=False)
    s.glow(190, 330, 330, GOLD, .35)
    s.save("shop/room", "windows")


def counter():
    s = Sketch(392, 170, 2.6, 2.6)
    s.part(box(-10, 44, 380, 140, 4), WOOD, 8, 2)
    for x in range(56, 360, 74):
        s.stroke(path(f"M {x} 56 V 170"), darker(WOOD), 2.4, .6)
    s.part(box(-10, 26, 394, 30, 8), lighter(WOOD, .25), 5, 2)
    s.save("shop/counter", "windows")


def friend_medal(s):
    """Hangs on a ribbon, so that it isn't taken for a friendship coin."""
    for side in (-1, 1):
        s.part(soft([(48 + side * 10, 4), (48 + side * 32, 4), (48 + side * 14, 44), (48 - side * 6, 44)], 2), "#6f8fe0", 4, 2)
    s.part(circle(48, 62, 30), GOLD, 4, 2.4)
    s.part(heart(48, 63, 17), PINK, 2.5, 1.6, 2.6, False)


def gavel(s):
    s.part(box(14, 72, 56, 14, 5), darker(WOOD), 3, 1.5)
    with s.at(turn=-40, about=(48, 44)):
        s.part(box(43, 36, 11, 56, 5), lighter(WOOD, .2), 3, 1.5)
        s.part(box(22, 12, 53, 28, 8), WOOD, 4, 2)
        for x in (28, 61):
            s.part(box(x, 10, 8, 32, 3), GOLD, 2, 1)


def stars(name, count, reach, length, bursts):
    """A glow with stars that fly out of it once, or twinkle around it for ever."""
    path_ = f"skeletons/ui_effect/{name}/{name}"
    write_sheet(path_, {"halo": halo, "twinkle": twinkle}, 1.5, 0)
    bones, slots = [{"name": "halo"}], [{"name": "halo", "bone": "halo", "picture": "halo", "blend": "add", "alpha": 0}]
    moving = {"halo": {"scale": keys((0, .4), (length, 1.6, "out")) if bursts else keys((0, 1.3), (length / 2, 1.5))}}
    shown = {"halo": {"alpha": keys((0, .9), (length, 0)) if bursts else keys((0, .2), (length / 2, .35))}}
    for i in range(count):
        spark, angle = f"spark{i}", i * 2 * math.pi / count
        far = 1 - i % 3 * .15
        out = round(reach[0] * far * math.cos(angle)), round(reach[1] * far * math.sin(angle))
        bones.append({"name": spark})
        slots.append({"name": spark, "bone": spark, "picture": "twinkle", "blend": "add", "alpha": 0})
        moving[spark] = {"move": keys((0, 0, 0), (length, *out, "out")) if bursts else keys((0, out[0], out[1] + 50))}
        shown[spark] = {"alpha": keys((0, 1), (length, 0)) if bursts else keys((0, .1 + i % 2 * .6), (length / 2, .7 - i % 2 * .6))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": length, "bones": moving, "slots": shown}}})


def draw():
    stars("common_effect_summon10", 14, (340, 125), 2.4, False)
    stars("common_effect_bag2", 8, (110, 110), .6, True)
    icon("icon/function/auction", gavel)
    icon("icon/eco/friend_medal", friend_medal, 48)
    room()
    counter()
    for name, (color, sign) in COINS.items():
        icon(f"icon/eco/{name}", lambda s: coin(s, color, raised(sign, lighter(color, .6))), 48)


if __name__ == "__main__":
    draw()
