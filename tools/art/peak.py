"""The peak arena: its terrace among the snowy summits, and its sign."""
import random

from battle import HORIZON, paving
from icons import icon
from scenes import HAZE, WALL, WIDTH, beacon, cloud, fir, lights, moon, sky_lantern, wall
from sheet import *

SNOW = "#fff4ee"


def mountain(scene, x, top, half, color, seed, foot=HORIZON + 10):
    """Lit from the left, under a ragged cap of snow."""
    dice = random.Random(seed)
    tall = foot - top
    scene.wash(soft([(x - half, foot), (x - half * .4, top + tall * .46), (x, top, 8), (x + half * .46, top + tall * .42),
                     (x + half, foot)], 4), color, mix(color, HAZE, .6))
    hem = [(x + half * .3 * at, top + tall * (.3 + dice.uniform(.04, .1) * (i % 2) - .03 * (1 - i % 2)))
           for i, at in enumerate((1, .6, .3, 0, -.3, -.55, -.8))]
    scene.flat(soft([(x, top, 8)] + hem, 3), mix(SNOW, color, .12))
    scene.flat(soft([(x, top, 8), (x + half * .46, top + tall * .42), (x + half, foot), (x + half * .2, foot),
                     (x - half * .04, top + tall * .5), (x + half * .07, top + tall * .26)], 3), DUSK, .24)


def terrace(scene):
    dice = random.Random(4)
    scene.line, scene.outline, scene.ink = 2.3, 0, "#372a60"
    scene.wash(box(0, 150, WIDTH, 320), "#28306e", "#f2b4a6")
    for _ in range(50):
        scene.flat(circle(dice.uniform(160, 1440), dice.uniform(170, 300), dice.choice((1, 1.5))), "#fff3d6", .75)
    moon(scene, 560, 226, 24)
    for x, top, half, color, seed in ((640, 290, 200, "#9a8cc8", 1), (1010, 270, 220, "#9588c6", 2),
                                      (1400, 280, 200, "#9588c6", 3), (330, 215, 270, "#6f68b0", 4),
                                      (1230, 205, 280, "#6a64ac", 5), (810, 250, 190, "#7d74ba", 6)):
        mountain(scene, x, top, half, color, seed)
    for x, width, seed in ((280, 380, 3), (620, 300, 5), (1000, 320, 8), (1340, 360, 9)):
        cloud(scene, x, 448, width, "#e8bcc4", .85, seed)
    for x, y, size in ((700, 240, .36), (1060, 228, .44)):
        sky_lantern(scene, x, y, size)
    wall(scene, 800, HORIZON + 4, 1400, 26, mix(WALL, SKY, .4), 3)
    paving(scene, "#e3e2f2", "#a9abd2", 5)
    scene.glow(800, 610, 560, "#fff0c4", .35)
    for radius, width in ((540, 8), (360, 4), (180, 4)):
        scene.stroke(ellipse(800, 630, radius, radius * .25), GOLD, width, .55)
    for x, size in ((190, 2), (262, 1.4), (1340, 1.5), (1412, 2.1)):
        fir(scene, x, HORIZON + 22, size)
    lights(scene, (470, 372), (1130, 372), 22, 12)
    for x in (470, 1130):
        wall(scene, x, HORIZON + 10, 44, 70, mix(WALL, SKY, .3), 7)
        beacon(scene, x, HORIZON - 60, .55)


def summit(s):
    s.stroke(path("M 52 34 V 6"), INK, 4)
    s.part(soft([(53, 5), (80, 14), (53, 24)], 2), CORAL, 3, 1.6)
    s.part(soft([(2, 88), (26, 48), (52, 88)], 5), LAVENDER, 5, 2.4)
    s.part(soft([(14, 90), (52, 26), (94, 90)], 6), "#6f9fd8", 6, 2.8)
    s.part(soft([(52, 26, 6), (71, 55), (61, 51), (53, 61), (45, 51), (35, 55)], 2), SNOW, 3, 1.6)


def draw():
    scene = Sketch(1280, 720, origin=(160, 170))
    terrace(scene)
    scene.save("maps/map_images/peak")
    icon("icon/function/peak", summit, 80)
