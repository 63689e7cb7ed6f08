"""The battle: its grounds, its buttons and bars, the marks of aiming, and what glows around an avatar."""
import random


from battle_effects import Effect
from details import pointing_hand
from effects import mote, twinkle
from icons import chest, drink, icon
from letters import LETTERS
from scenes import (HAZE, ROOF, WALL, WIDTH, door, flower_pot, gable, lamp_post,
                    lights, meadow, moon, sky, sky_lantern, tower, tree, union, wall, window)
from sheet import *
from ui import BLUE, GREEN, RED, fill, round_button, sign

HORIZON = 440  # where the floor begins, in a scene of 1600 x 900


# Grounds. Fighters stand between 500 and 720.

def paving(scene, light, dark, seed):
    """Flagstones that grow towards the viewer."""
    dice = random.Random(seed)
    scene.wash(box(0, HORIZON, WIDTH, 900 - HORIZON), darker(dark, .25), darker(dark, .4))
    top, height = HORIZON, 15
    for row in range(13):
        near = lambda y: (y - 60) / (HORIZON - 60)
        for column in range(-12, 12):
            left = (column + row % 2 / 2) * 74
            corners = [(800 + (left + dx) * near(y), y) for dx, y in
                       ((1, top + 1), (73, top + 1), (73, top + height - 1), (1, top + height - 1))]
            if corners[1][0] > 140 and corners[0][0] < 1460:
                scene.flat(soft(corners, 3 + row * .4), mix(dark, light, dice.uniform(.45, 1)))
        top, height = top + height, height * 1.14
    scene.wash(box(0, HORIZON, WIDTH, 70), INK, INK, .32, fade=0)


def courtyard(scene):
    """The academy's yard in the evening, under strings of lanterns."""
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    with scene.at(0, 60, .56):
        with scene.at(0, 0, 1.8, about=(0, 300)):
            sky(scene, (800, 520))
    scene.air = (HAZE, .45)
    for x, width, height, roof, color in ((560, 60, 150, 70, ROOF), (1050, 66, 160, 76, CORAL), (680, 50, 120, 60, "#8a5aa0")):
        tower(scene, x, HORIZON - 30, width, height, roof, color, ((.6,),), x)
    scene.air = (HAZE, .16)
    gable(scene, 330, HORIZON, 330, 150, 70, CORAL, 2)
    gable(scene, 1280, HORIZON, 320, 140, 70, ROOF, 3)
    wall(scene, 800, HORIZON, 640, 92, seed=5)
    for x in (220, 330, 440, 1170, 1280, 1390):
        window(scene, x, HORIZON - 52, 34, 62)
    for x in (706, 894):
        tower(scene, x, HORIZON, 70, 150, 78, ROOF, ((.55,),), x)
    wall(scene, 800, HORIZON, 120, 126, seed=7)
    door(scene, 800, HORIZON, 78, 104)
    scene.air = None
    paving(scene, "#c9b3c2", "#9c88b0", 4)
    scene.glow(800, 600, 520, "#ffdca0", .3)
    for x, size, seed in ((560, 1.5, 3), (1046, 1.45, 4)):
        tree(scene, x, HORIZON + 12, size, "#5f9a78", seed)
    for x in (640, 960):
        flower_pot(scene, x, HORIZON + 18, .7, ("#ffd0d6", "#ffe39a", "#d9c6f7"), x)
    for x in (215, 1385):
        lamp_post(scene, x, HORIZON + 62, 1.45)
    lights(scene, (150, 230), (690, 280), 46, 8)
    lights(scene, (910, 280), (1450, 230), 46, 8)


def arena(scene):
    """A ring of sand high above the clouds, with the pennants of its champions."""
    dice = random.Random(9)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    scene.wash(box(0, 150, WIDTH, 320), "#3a3478", "#e9a0a0")
    for _ in range(40):
        scene.flat(circle(dice.uniform(160, 1440), dice.uniform(170, 280), dice.choice((1, 1.5))), "#fff3d6", .7)
    moon(scene, 1010, 232, 26)
    for x, y, size in ((420, 236, .5), (560, 262, .36), (1180, 250, .44)):
        sky_lantern(scene, x, y, size)
    # The stands rise towards both sides; each row is lower than the one behind.
    for row, color in enumerate(("#6d5c9e", "#7f6aa8", "#927ab2")):
        rim = lambda x: 312 + row * 30 - ((x - 800) / 640) ** 2 * (74 - row * 14)
        for x in range(150, 1460, 19):
            cloth = mix(dice.choice((CORAL, GOLD, MINT, SKY, LAVENDER)), color, .45)
            hop = dice.uniform(0, 5)
            if dice.random() < .86:
                scene.flat(ellipse(x, rim(x) + 1 - hop, 8, 11), cloth)
                scene.flat(circle(x, rim(x) - 13 - hop, 6), mix("#ffdfc0", color, dice.uniform(.25, .55)))
        edge = flow([(x, rim(x)) for x in range(100, 1501, 100)], closed=False, tension=1)
        scene.wash(path(edge, "V", HORIZON, "H 100 Z"), color, darker(color, .3))
        scene.stroke(edge, lighter(color, .4), 3)
    wall(scene, 800, HORIZON + 4, 1400, 52, mix(WALL, HAZE, .3), 3)
    for x, color in zip(range(230, 1400, 190), (BLUE, BLUE, GOLD, None, GOLD, RED, RED)):
        if not color:
            continue
        scene.part(soft([(x - 24, 384), (x + 24, 384), (x + 24, 436), (x, 424), (x - 24, 436)], 2), color, 3, 1.4)
        scene.flat(star(x, 404, 11, 5), CREAM, .9)
    wall(scene, 800, HORIZON + 4, 130, 104, mix(WALL, HAZE, .2), 6)
    door(scene, 800, HORIZON + 4, 84, 88)
    scene.wash(box(0, HORIZON + 4, WIDTH, 460), "#c9a58e", "#e6c79c")
    scene.wash(box(0, HORIZON + 4, WIDTH, 60), INK, INK, .3, fade=0)
    scene.glow(800, 610, 560, "#fff0c4", .4)
    for radius, width in ((560, 9), (520, 3), (150, 5)):
        scene.stroke(ellipse(800, 630, radius, radius * .25), "#fff3d9", width, .5)
    scene.flat(soft([(800 + math.sin(i * math.pi / 4) * (54 if i % 2 else 130), 630 + math.cos(i * math.pi / 4) * (13 if i % 2 else 32))
                     for i in range(8)], 2), "#fff3d9", .4)
    for _ in range(70):
        y = dice.uniform(470, 880)
        scene.flat(ellipse(dice.uniform(160, 1440), y, dice.uniform(3, 10) * y / 600, dice.uniform(1, 3) * y / 600), "#a9826f", .35)
    for x in (205, 1395):
        lamp_post(scene, x, HORIZON + 66, 1.45)


def grounds():
    for name, paint in (("meadow", lambda scene: meadow(scene, True)), ("meadow_dusk", lambda scene: meadow(scene, False)),
                        ("courtyard", courtyard), ("arena", arena)):
        scene = Sketch(1280, 720, origin=(160, 170))
        paint(scene)
        scene.save("maps/map_images/" + name)
    wide = Sketch(1600, 720, origin=(0, 170))  # the endless defence slides along it
    meadow(wide, False)
    wide.save("maps/shxm")


# Bars and buttons

def mark(name, shape, size=48, width=6, solid=None):
    picture = Sketch(size, size, 2.4, 0)
    if solid:
        with picture.at(size / 2, size / 2):
            picture.stroke(solid, INK, 6)
            picture.flat(solid, CREAM)
    if shape:
        sign(shape, width)(picture, size / 2, size / 2)
    picture.save("battle/" + name)


def bars():
    back = Sketch(90, 14)
    back.flat(box(0, 0, 90, 14, 7), INK, .9)
    back.save("battle_bar_bg")
    dusk = Sketch(90, 14)
    dusk.flat(box(0, 0, 90, 14, 7), "#0a061c", .55)
    dusk.save("bar_dusk")
    for name, color in (("hp_bar1", GREEN), ("hp_bar2", "#fff0b8"), ("hp_bar3", RED), ("buff_bar", "#9fe0ff")):
        bar = Sketch(90, 14)
        bar.wash(box(2.5, 2.5, 85, 9, 4.5), lighter(color, .35), darker(color, .1))
        bar.save("battle_" + name)
    fill(Sketch(106, 9), "battle/sp_full", "#ffc94f", 9)
    for number, color in enumerate((RED, "#f08a4b", "#b57be8"), 1):
        fill(Sketch(490, 20), f"battle/boss_bar_{number}", color, 20)
    icon("battle/hp_icon", lambda s: s.part(heart(48, 48, 42), RED, 6, 3), 19, line=7, outline=5)
    frame = Sketch(84, 84, 2.6, 0)
    frame.part(box(2, 2, 80, 80, 18), RED, 4, 2)
    frame.flat(box(7, 7, 70, 70, 13), DUSK)
    frame.save("battle/boss_frame")
    veil = Sketch(108, 108)
    veil.flat(box(0, 0, 108, 108, 16), "#0a061c", .6)
    veil.save("battle/avatar_dusk")
    area = Sketch(72, 72)
    area.stroke(box(4, 4, 64, 64, 18), INK, 7, .3)
    area.stroke(box(4, 4, 64, 64, 18), MINT, 3.5)
    area.save("battle/summon_area")


def buttons():
    round_button("battle/pause", "#6b5cb0", sign("M -7 -9 V 9 M 7 -9 V 9"), 64)
    round_button("battle/round_button", "#6b5cb0", lambda picture, x, y: None, 96)
    lit = Sketch(132, 132)
    lit.glow(66, 66, 66, "#ffd970", .9)
    lit.wash(circle(66, 66, 39.5), "#ffd76a", "#f0953f")
    lit.flat(ellipse(65, 46, 20, 9), WHITE, .35)
    lit.save("battle/round_lit")
    mark("speed", None, 60, solid=union(soft([(-22, -16), (0, 0), (-22, 16)], 3), soft([(0, -16), (22, 0), (0, 16)], 3)))
    mark("music", "M -5 12 V -14 L 15 -18 V 8", 60, 5, union(ellipse(-11, 13, 8, 6.5), ellipse(9, 9, 8, 6.5)))
    mark("sound", "M 9 -8 Q 14 0 9 8 M 17 -14 Q 26 0 17 14", 64, 4, soft([(-22, -7), (-12, -7), (1, -18), (1, 18), (-12, 7), (-22, 7)], 2))
    off = Sketch(64, 64)
    off.stroke("M 10 10 L 54 54", INK, 12)
    off.stroke("M 10 10 L 54 54", RED, 7)
    off.save("battle/off")
    icon("battle/clock", lambda s: (s.part(circle(48, 48, 40), CREAM, 5, 2), s.stroke("M 48 24 V 50 L 65 60", INK, 3)), 34, line=6, outline=3)
    icon("battle/award", chest, 40)
    icon("battle/medicine", drink, 64)
    arrow = Sketch(150, 130, 3, 3)
    arrow.glow(75, 65, 64, "#fff0b8", .8, behind=True)
    arrow.part(soft([(16, 44), (70, 44), (70, 14), (138, 65), (70, 116), (70, 86), (16, 86)], 9), GOLD, 7, 3)
    arrow.save("battle/next_wave")
    word = Sketch(112, 44)
    for color, width in ((INK, 11), ("#dff3ff", 5.5)):
        x = 10
        for letter in "MISS":
            with word.at(x, 36, .28):
                word.stroke(LETTERS[letter][1], color, width)
            x += LETTERS[letter][0] * .28 + 11
    word.save("battle/float_text/word_miss")


def ground_ring(name, width, color, inner=False):
    ring = Sketch(width, width * .4)
    oval = lambda share: ellipse(width / 2, width * .2, (width / 2 - 5) * share, (width * .2 - 5) * share)
    ring.flat(oval(1), color, .28)
    ring.stroke(oval(1), color, 6)
    ring.stroke(oval(1), WHITE, 2, .8)
    if inner:
        ring.stroke(oval(.6), color, 3, .8)
    ring.save(name)


def aiming():
    line = Sketch(200, 22)
    line.flat(box(0, 3, 200, 16), GOLD, .45)
    line.flat(box(0, 8, 200, 6), "#fff3c4")
    line.save("battle_manual_1_1")
    ground_ring("battle_manual_1_2", 140, GOLD)
    ground_ring("battle_manual_1_3", 150, CORAL, True)
    ground_ring("battle_manual_2_1", 400, CORAL, True)
    arrow = Sketch(420, 90)
    shape = soft([(4, 32), (320, 26), (306, 5), (416, 45), (306, 85), (320, 64), (4, 58)], 4)
    arrow.flat(shape, GOLD, .6)
    arrow.stroke(shape, "#fff3c4", 3)
    arrow.save("battle_manual_3_1")
    for name, shape in (("ring", circle(48, 48, 42)), ("frame", box(6, 6, 84, 84, 14))):
        frame = Sketch(96, 96)
        frame.stroke(shape, GOLD, 9, .5)
        frame.stroke(shape, "#fff3c4", 4)
        frame.save("guide/" + name)


# Effects

def outline(shape, color):
    def draw(pen):
        for width, opacity in ((20, .14), (13, .25), (7, .7)):
            pen.stroke(shape, color, width, opacity)
        pen.stroke(shape, "#fffbe8", 3)
    return draw


def write(effect, path_, pictures):
    path_ = "skeletons/ui_effect/" + path_
    write_sheet(path_, pictures, 1.8, 0)
    write_figure(path_, {"bones": effect.bones, "slots": effect.slots, "animations": {"texiao": effect.animation}})


def avatar_effects():
    square, ring = box(-55, -55, 110, 110, 16), circle(0, 0, 60)
    for name, shape, color in (("common_effect_battle7", square, "#ffc94f"), ("effect_pet_battle1", ring, "#ffc94f"),
                               ("common_effect_battle9", square, "#7fd8ff")):
        ready = Effect(1.2, True)
        ready.part("edge", alpha=((0, 1), (.6, .55)), scale=((0, 1), (.6, 1.04)))
        for i, x in enumerate((-44, 20, 48, -14)):
            at = .02 + i * .14
            ready.part("twinkle", (x, 20 + i % 2 * 18), ((0, 0), (at, 0), (at + .2, 1), (at + .7, 0)), "add",
                       move=((0, 0, 0), (at, 0, 0), (at + .7, 0, 40)), scale=((0, .6),))
        write(ready, "common_effect_battle/" + name, {"edge": outline(shape, color), "twinkle": twinkle})
    for name, shape in (("common_effect_battle5", square), ("effect_pet_battle2", ring)):
        cast = Effect(.45)
        cast.part("light", alpha=((0, 1), (.4, 0)), blend="add", scale=((0, 1), (.4, 1.6, "out")))
        cast.part("edge", alpha=((0, 1), (.45, 0)), scale=((0, 1), (.45, 1.6, "out")))
        write(cast, "common_effect_battle/" + name,
              {"edge": outline(shape, "#ffc94f"), "light": lambda pen: pen.glow(0, 0, 80, "#fff3c4", 1)})
    warning = Effect(.8, True)
    warning.part("edge", alpha=((0, 1), (.4, .2)))
    write(warning, "common_effect_battle/common_effect_battle6",
          {"edge": lambda pen: (pen.stroke(box(-56, -7, 112, 14, 7), RED, 9, .4), pen.stroke(box(-56, -7, 112, 14, 7), RED, 3))})

    def hand(pen):
        with pen.at(-30, -4, .75):
            pointing_hand(pen)
    tapping = Effect(1, True)
    tapping.part("ring", alpha=((0, 0), (.4, 0), (.45, 1), (.95, 0)), scale=((0, .3), (.4, .3), (.95, 1, "out")))
    tapping.part("hand", move=((0, 14, -18), (.4, 0, 0)), turn=((0, -25),))
    write(tapping, "common_effect_battle/common_effect_guide1", {"ring": outline(circle(0, 0, 40), GOLD), "hand": hand})


def field_effects():
    for path_, color in (("common_effect_aim/common_effect_aim", CORAL), ("effect_skill/effect_skill2", "#ffc94f")):
        circle_ = Effect(1, True)
        circle_.part("ring", alpha=((0, 1), (.5, .6)), scale=((0, 1), (.5, 1.1)))
        write(circle_, path_, {"ring": outline(ellipse(0, 0, 70, 24), color)})

    def small_chest(pen):
        pen.line, pen.outline = 2.6, 2
        with pen.at(-36, -36, .75):
            chest(pen)
    loot = Effect(1.4, True)
    loot.part("light", alpha=((0, .9), (.7, .5)), blend="add", scale=((0, 1), (.7, 1.15)))
    loot.part("chest", move=((0, 0, 0), (.7, 0, 5)))
    for i, at in enumerate(((-30, 26), (32, 10))):
        loot.part("twinkle", at, ((0, 0), (.1 + i * .6, 0), (.35 + i * .6, 1), (.7 + i * .6, 0)), "add", scale=((0, .7),))
    write(loot, "common_effect_shine_box/common_effect_shine_box",
          {"light": lambda pen: pen.glow(0, 0, 62, "#ffe08a", .9), "chest": small_chest, "twinkle": twinkle})

    sights = Effect(.8)
    sights.part("sights", alpha=((0, 0), (.15, 1), (.7, 1), (.8, 0)), scale=((0, 5), (.35, 1.8, "out"), (.5, 2.1), (.65, 1.8)),
                turn=((0, -90), (.35, 0, "out")))
    write(sights, "zhunxing/zhunxing",
          {"sights": outline(union(circle(0, 0, 76), "M -104 0 H -52 M 104 0 H 52 M 0 -104 V -52 M 0 104 V 52"), CORAL)})
    shine = Effect(.7)
    shine.part("light", alpha=((0, 0), (.2, .8), (.7, 0)), blend="add", move=((0, -170, 0), (.7, 170, 0)), scale=((0, 3),))
    write(shine, "show_backgroud/show_backgroud", {"light": mote})
    sweat = Effect(1.2)
    for i in range(3):
        at = .01 + i * .25
        sweat.part("drop", (-40, -40), ((0, 0), (at, 0), (at + .1, 1), (at + .5, 1), (at + .65, 0)),
                   move=((0, 0, 0), (at, 0, 0), (at + .25, 22, 20 - i * 10, "out"), (at + .65, 46, -16 - i * 8, "in")))
    write(sweat, "library/expression/bq_liuhan", {"drop": lambda pen: pen.part(drop(0, 0, 12), SKY, 2.5, 1.4)})


def draw():
    grounds()
    bars()
    buttons()
    aiming()
    avatar_effects()
    field_effects()


if __name__ == "__main__":
    draw()
