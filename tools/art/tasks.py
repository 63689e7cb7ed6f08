"""The cups and the chest of the achievements, and the signs of tasks and the season pass."""
import math

from effects import halo, keys, twinkle
from icons import *
from sheet import write_figure, write_sheet

EFFECTS = "skeletons/ui_effect/achievement/"
SIGNS_OF_CUPS = (crossed_swords, shield, summon, pouch, stall, coin, checklist, lantern_sign,
                 lambda s: coin(s, "#c4475c", swords_on_coin), banner, map_sheet)


def cup(s, color, sign):
    trophy(s, color)
    with s.at(28, 13, .42):
        sign(s)


def open_chest(s):
    s.part(box(10, 12, 76, 40, 14), darker("#b8713f"), 5, 2)
    s.part(box(8, 46, 80, 42, 8), "#b8713f", 6, 2.4)
    for x in (20, 68):
        s.part(box(x, 48, 9, 40), GOLD, 2, 1.2, 2.4, False)
    s.part(box(6, 44, 84, 8, 3), GOLD, 2, 1.4, 2.6, False)


def medal(s):
    s.part(soft([(24, 6), (44, 6), (56, 44), (38, 48)], 3), CORAL, 3, 1.5)
    s.part(soft([(72, 6), (52, 6), (40, 44), (58, 48)], 3), BLUE, 3, 1.5)
    s.part(circle(48, 62, 29), GOLD, 4, 2.4)
    s.part(star(48, 63, 17), "#fff2bd", 2.4, 1.4, 2.6, False)


def sparks(path_, count, reach, bursts=False):
    """Stars that twinkle in a ring, or fly out of a glow once."""
    write_sheet(path_, {"halo": halo, "twinkle": twinkle}, 1.5, 0)
    length = .8 if bursts else 2
    bones, slots, moving, shown = [], [], {}, {}
    if bursts:
        bones.append({"name": "halo"})
        slots.append({"name": "halo", "bone": "halo", "picture": "halo", "blend": "add"})
        shown["halo"] = {"alpha": keys((0, 1), (length, .4))}
    for i in range(count):
        spark, angle = f"spark{i}", (i + .3) * 2 * math.pi / count
        out = [round(reach * math.cos(angle)), round(reach * math.sin(angle))]
        bones.append({"name": spark, "scale": [.6, .6]} | ({} if bursts else {"at": out}))
        slots.append({"name": spark, "bone": spark, "picture": "twinkle", "blend": "add"})
        if bursts:
            moving[spark] = {"move": keys((0, 0, 0), (length, *out, "out"))}
        shown[spark] = {"alpha": keys((0, 1), (length, 0)) if bursts else keys((0, i % 2), (1, 1 - i % 2), (2, i % 2))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": length, "bones": moving, "slots": shown}}})


def moving_chest():
    def centred(paint):
        def draw_part(pen):
            with pen.at(-72, -72, 1.5):
                paint(pen)
        return draw_part

    path_ = EFFECTS + "chest_new"
    write_sheet(path_, {"closed": centred(chest), "opened": centred(open_chest), "halo": halo}, 1.5)
    slots = [{"name": "halo", "bone": "halo", "picture": "halo"}, {"name": "closed", "bone": "chest", "picture": "closed"},
             {"name": "opened", "bone": "chest", "picture": "opened", "alpha": 0}]
    rattle = {"chest": {"turn": keys((0, 0), (.1, -7), (.3, 7), (.4, 0))}}
    opening = {"closed": {"alpha": keys((0, 1), (.45, 0, "step"))}, "opened": {"alpha": keys((0, 0), (.45, 1, "step"))}}
    write_figure(path_, {"bones": [{"name": "halo", "scale": [1.4, 1.4]}, {"name": "chest"}], "slots": slots,
                         "animations": {"texiao01": {"length": 1.4, "bones": rattle},
                                        "texiao02": {"length": .6, "bones": rattle, "slots": opening}}})


def sun_of_the_day(s):
    """For activity points: all kinds of money have a star or a coin already."""
    s.part(star(48, 48, 41, 28, 10, 4), "#ff9142", 5, 2.8)
    s.part(circle(48, 48, 21), "#ffe27a", 5, 2, 2.8, False)


def draw():
    for number, sign in enumerate(SIGNS_OF_CUPS):
        for tier, color in enumerate((BRONZE, SILVER, GOLD), 1):
            icon(f"achievement/{100001 + number}_icon_{tier}", cup, 260, color=color, sign=sign)
    icon("achievement/chest", chest, 156)
    icon("achievement/chest_open", open_chest, 156)
    icon("achievement/light", lambda s: s.glow(48, 48, 50, GOLD, .6), 170)
    icon("achievement/achieve/only_one_icon", lambda s: crown(s), 104, "windows")
    icon("icon/function/achievements", medal, 80)
    icon("icon/function/battle_pass", lambda s: ticket(s, VIOLET), 80)
    icon("icon/eco/activity", sun_of_the_day, 80)
    shelf = Sketch(262, 20, 2.2, 0)
    shelf.part(box(-6, 3, 274, 14, 2), WOOD, 4, 1.5)
    shelf.save("achievement/line", "windows")
    for name, count in ("gold", 6), ("silver", 3), ("gold_star", 10), ("silver_circle", 6):
        sparks(f"{EFFECTS}achievement_cup_{name}", count, 52)
    sparks(EFFECTS + "achievement_baoxiang_spin", 10, 90)
    sparks("skeletons/ui_effect/effect_redpacket/effect_redpacket3", 12, 130, True)
    moving_chest()
