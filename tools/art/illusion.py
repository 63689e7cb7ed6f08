"""The illusion: the mirror lake on which teams gather and fight, and the light in which a picked hero appears."""
import math
import random

import scenes
from effects import keys
from hero_detail import picture
from sheet import *

SHORE = 330


def crystal(scene, x, y, height, color, turn=0, glows=True):
    with scene.at(x, y, height / 100, turn):
        if glows:
            scene.glow(0, -50, 80, color, .35, behind=True)
        scene.part(soft([(-15, 0), (-21, -68), (0, -100), (21, -68), (15, 0)], 2), color, 4, 1.6)
        scene.flat(soft([(0, -96), (17, -67), (11, -4), (3, -4)], 1), WHITE, .3)


def lake(scene):
    dice = random.Random(5)
    scene.wash(box(0, 0, 1280, SHORE + 2), "#2d2760", "#b984c4")
    for _ in range(70):
        scene.flat(circle(dice.uniform(0, 1280), dice.uniform(0, 250), dice.uniform(.8, 2.1)), CREAM, dice.uniform(.3, .9))
    scenes.moon(scene, 1010, 150, 52)
    for x, y, width, seed in ((210, 200, 300, 2), (700, 250, 380, 4), (1160, 262, 260, 6)):
        scenes.cloud(scene, x, y, width, "#cfa6dc", .45, seed)
    for color, tall in (("#7a62aa", 84), ("#5d4c96", 44)):
        ridge = [(x, SHORE - dice.uniform(.25, 1) * tall) for x in range(-80, 1400, 120)]
        scene.flat(path(flow(ridge, closed=False), "V", SHORE + 2, "H -80 Z"), color)
    scene.wash(box(0, SHORE, 1280, 720 - SHORE), "#a77fc4", "#3d3a7e")
    for _ in range(46):
        y = dice.uniform(SHORE + 8, 710)
        scene.flat(ellipse(dice.uniform(0, 1280), y, dice.uniform(20, 70) * y / 500, 1.6), "#f1dcff", dice.uniform(.12, .35))
    scene.glow(640, 480, 520, "#e9ccff", .3)
    for x, y, height, color, turn in ((62, 400, 190, LAVENDER, -7), (118, 404, 112, SKY, 12), (20, 412, 96, SKY, -20),
                                      (1226, 404, 170, SKY, 6), (1168, 402, 100, LAVENDER, -14)):
        crystal(scene, x, y, height, color, turn)
    for x, y, size in ((330, 120, .6), (420, 210, .42), (860, 96, .5)):
        scenes.sky_lantern(scene, x, y, size)


def stand(pen):
    pen.flat(ellipse(76, 26, 70, 20), "#f1dcff", .25)
    pen.stroke(ellipse(76, 26, 70, 20), "#f1dcff", 3, .8)
    pen.stroke(ellipse(76, 26, 52, 14), "#ffe08a", 2, .7)


def summoning():
    path_ = "skeletons/ui_effect/effect_summon/effect_summon"
    def pillar(pen):
        fade = pen.paint('<linearGradient id="%s" x2="0" y2="1"><stop stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#e9ccff"/></linearGradient>')
        pen.add(f'<path d="M -46 -110 H 46 L 66 100 A 66 16 0 0 1 -66 100 Z" fill="{fade}"/>')
    def spark(pen):
        pen.glow(0, 0, 16, "#ffe08a", .8)
        pen.flat(sparkle(0, 0, 10), WHITE)
    write_sheet(path_, {"pillar": pillar, "spark": spark}, 1.5, 0)
    bones, slots = [{"name": "pillar"}], [{"name": "pillar", "bone": "pillar", "picture": "pillar", "blend": "add", "alpha": 0}]
    moving, shown = {"pillar": {"move": keys((0, 0, 100))}}, {"pillar": {"alpha": keys((0, 0), (.25, 1), (.8, 0))}}
    for i in range(7):
        name, x = f"spark{i}", 56 * math.cos(i * 2.4)
        bones.append({"name": name})
        slots.append({"name": name, "bone": name, "picture": "spark", "blend": "add", "alpha": 0})
        moving[name] = {"move": keys((0, x, 0), (.8, x, 110 + 16 * i))}
        shown[name] = {"alpha": keys((0, 0), (.2, 1), (.8, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {
        "length": .8, "bones": moving, "slots": shown, "events": [[.25, "hit"]]}}})


def sign(pen):
    crystal(pen, 30, 84, 46, SKY, -20, False)
    crystal(pen, 68, 84, 52, SKY, 18, False)
    crystal(pen, 48, 86, 78, LAVENDER, glows=False)
    pen.flat(sparkle(78, 20, 10), GOLD)


def draw():
    picture("icon/function/illusion", 96, 96, sign, "images")
    picture("maps/map_images/team_hhx", 1280, 720, lake, "images")
    picture("illusion/stand", 152, 52, stand, "images")
    summoning()
