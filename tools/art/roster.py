"""The marks on the cards of the roster and the collection, and the lights that call for a tap."""
from effects import keys
from frames import COLORS, STEPS, frame, sun
from growth import burst, light_parts, shining
from icons import blade, icon
from sheet import *

COMMON = "common/hero_common/"
SUIT, SUPER = "#f5a3c4", "#ffd98a"


def small(name, paint, size):
    icon(name, paint, size, "windows", 5, 3)


def plus(color):
    arms = [(36, 8), (60, 8), (60, 36), (88, 36), (88, 60), (60, 60), (60, 88), (36, 88), (36, 60), (8, 60), (8, 36), (36, 36)]
    return lambda s: s.part(soft(arms, 5), color, 6, 3)


def question(s):
    s.rope(path("M 30 34 C 30 8 68 8 68 33 C 68 48 48 46 48 64"), CREAM, 11)
    s.part(circle(48, 84, 8), CREAM, 2, 1)


def steps_badge(name, color, count):
    badge = Sketch(44, 44)
    badge.part(path("M 22 2 L 40 8 V 23 Q 40 36 22 42 Q 4 36 4 23 V 8 Z"), color, 3, 1.4, 2.4, False)
    for x, y in ([(22, 21)], [(15, 21), (29, 21)], [(14, 16), (30, 16), (22, 29)], [(15, 15), (29, 15), (15, 28), (29, 28)])[count - 1]:
        badge.flat(sparkle(x, y, 12 if count == 1 else 8), WHITE)
    badge.save(COMMON + name, "windows")


def marks():
    for number, (quality, step) in enumerate(STEPS, 1):
        if step:
            steps_badge(f"hero_quality_{number}", COLORS[quality], step)
    for level in (2, 3):
        steps_badge(f"hero_quality_suit_{level}", SUIT, level - 1)
    for name, color in (("ur", SUPER), ("gold", GOLD), ("red", CORAL)):
        small(f"{COMMON}small_{name}_bg", lambda s: s.part(star(48, 48, 48, 39, 8, 7), color, 5, 3), 50)
    for name, color in (("bright", "#ff8fb0"), ("dark", "#6d6488")):
        small(f"{COMMON}icon_favor_{name}", lambda s: s.part(heart(48, 50, 43), color, 6, 3), 48)
    for name, color in ((COMMON + "icon_plus_blue", "#67c4f5"), (COMMON + "icon_plus_yellow", "#ffd45e"),
                        ("common/green_plus", "#7fdc76"), ("common/white_plus", WHITE)):
        small(name, plus(color), 64)
    small(COMMON + "icon_question", question, 64)
    small(COMMON + "bg_no_equip", lambda s: s.part(box(0, 0, 96, 96, 16), DUSK, 5, 3), 110)
    small("common/hero_collect_hide", lambda s: (s.part(box(0, 0, 96, 96, 16), DUSK, 5, 3), question(s)), 48)
    small("hero_collect/icon_collocation", lambda s: (s.part(soft([(20, 4), (76, 4), (76, 92), (48, 70), (20, 92)], 6), CORAL, 6, 3),
                                                      s.flat(star(48, 38, 20, 9), CREAM)), 34)
    small("hero_collect/icon_stone", lambda s: s.part(soft([(44, 4), (86, 32), (72, 88), (26, 92), (10, 44)], 7), "#a97fee", 9, 4), 30)
    for name, width, height, color in (("hero_collect/stone_progress", 142, 16, "#6cc470"), ("fumo_window/process", 392, 26, "#a97fee"),
                                       ("fumo_window/process2", 392, 26, "#6cc470")):
        bar = Sketch(width, height)
        bar.wash(box(0, 0, width, height, height / 2), lighter(color, .35), darker(color, .12))
        bar.save(name, "windows")


def wreath(card, width, height, twice):
    for y in (-15, 15) if twice else (0,):
        for x in (10, width - 10):
            sun(card, x, height * .42 + y, twice)


def cards():
    gray = Sketch(172, 252)
    frame(gray, 172, 252, 20, "#8e8a9c", 0, 8)
    gray.save(COMMON + "border_gray", "windows")
    for twice in (False, True):
        card = Sketch(184, 252)
        wreath(card, 184, 252, twice)
        card.save(COMMON + "border_awake" + ("_twice" if twice else ""), "windows")
    plate = Sketch(172, 252)
    with plate.at(turn=180, about=(86, 126)):
        plate.wash(path("M 4 110 H 168 V 22 Q 168 4 150 4 H 22 Q 4 4 4 22 Z"), INK, INK, .95, 0)
    plate.save("hero_collect/bg_hero_name", "windows")
    veil = Sketch(172, 252)
    veil.flat(box(3, 3, 166, 246, 18), INK, .62)
    veil.save("hero_collect/bg_hero_mask", "windows")


def beckoning(name, width, height, color, sparks):
    """A glow that breathes, with sparks around a place of this size."""
    path_ = "skeletons/ui_effect/" + name
    write_sheet(path_, {part: paint for part, paint in light_parts(color).items() if part in ("halo", "twinkle")}, 1.5, 0)
    bones, slots, moving = [{"name": "halo", "scale": [round(width / 130, 2), round(height / 130, 2)]}], [shining("halo", alpha=.2)], {}
    for i in range(sparks):
        spark, turn = f"spark{i}", (i + .5) * math.tau / sparks
        bones.append({"name": spark, "at": [round(width / 2 * math.cos(turn)), round(height / 2 * math.sin(turn))]})
        slots.append(shining(spark, "twinkle", 1))
        moving[spark] = {"scale": keys((0, .1 + i % 2 * .3), (.5 + i % 3 * .2, .4 - i % 2 * .3))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {
        "length": 1.6, "cycle": True, "bones": moving, "slots": {"halo": {"alpha": keys((0, .12), (.8, .45))}}}}})


def podiums():
    for place, color in enumerate((GOLD, STEEL, "#d99a6c"), 1):
        disc = Sketch(230, 70, 2.6, 2.6)
        disc.part(path("M 6 28 V 40 A 109 26 0 0 0 224 40 V 28 Z"), darker(color, .2), 3, 1.4)
        disc.part(ellipse(115, 28, 109, 24), lighter(color, .25), 3, 1.6)
        disc.save(f"hero_recommend/main/circle{place}", "windows")


def enchanted_blade(s):
    s.glow(48, 48, 46, "#b98cf5", .9, behind=True)
    blade(s, turn=40, color="#d9ccff")
    for x, y, size in ((20, 24, 15), (80, 66, 12), (44, 9, 7)):
        s.part(sparkle(x, y, size), "#ffe08a", 1.5, 1)


def draw():
    icon("icon/function/enchant", enchanted_blade)
    podiums()
    beckoning("awake_twice/awake_twice_effect1", 46, 46, CORAL, 6)
    beckoning("effect_awaken_item/effect_awaken_item1", 46, 46, SKY, 6)
    beckoning("star_up_effect/star_up_effect", 140, 26, "#ffe9a8", 8)
    beckoning("common_effect_hero8/common_effect_hero8", 160, 440, "#ffe9a8", 16)
    burst("windows/fumo_window/common_effect_hero2_new", 110, .6, "#d9ccff")
    marks()
    cards()
