"""The occult: each chapter's map, and what stands on its isles."""
import csv
import random

import scenes
from hero_detail import picture
from sheet import *

STONE, UNLIT = "#9a93b8", "#5d5880"
# By chapter: the sky from above to below, the ground, and what grows there.
LANDS = {"wood": ("#1f2f52", "#5f9a9a", "#6fae7a", "#3f7d6c"),
         "stair": ("#2b3a7a", "#b4c8f0", "#e4eefc", "#7fa8cf"),
         "archive": ("#3a1f42", "#e08a62", "#c9906c", "#a8505a")}


def isles(chapter):
    with open(CONTENT / "tables/coop/occult/creats_campaign.tsv") as table:
        rows = csv.DictReader((line for line in table if not line.startswith("#")), delimiter="\t")
        return [(int(row["x"]), 720 - int(row["y"])) for row in rows if int(row["chapter_id"]) == chapter]


def night(scene, top, bottom, dice):
    scene.wash(box(0, 0, 1280, 720), top, bottom)
    for _ in range(80):
        scene.flat(circle(dice.uniform(0, 1280), dice.uniform(0, 420), dice.uniform(.8, 2)), CREAM, dice.uniform(.25, .8))


def chart(chapter, top, bottom, ground, plants):
    def paint(scene):
        dice = random.Random(chapter)
        night(scene, top, bottom, dice)
        scenes.moon(scene, 560, 150, 40)
        for x, y, width in ((140, 560, 380), (560, 600, 460), (1040, 570, 440), (960, 190, 280), (130, 200, 240)):
            scenes.cloud(scene, x, y, width, lighter(bottom, .3), .35, x)
        for seed, (x, y) in enumerate(isles(chapter)):
            scenes.island(scene, x, y + 14, 176, 86, seed + chapter, ground, .2)
            scenes.fir(scene, x - 66, y - 2, .42, plants)
    return paint


def gate(pen, light):
    pen.part(path("M 14 92 V 44 A 34 34 0 0 1 82 44 V 92 Z"), STONE)
    pen.part(path("M 29 92 V 46 A 19 19 0 0 1 67 46 V 92 Z"), light)


def lantern(pen, light):
    pen.part(box(44, 50, 8, 42, 2), WOOD)
    pen.part(box(32, 22, 32, 34, 8), light)
    pen.part(soft([(26, 26), (48, 6), (70, 26)], 3), DUSK)


def camp(pen, light):
    pen.part(soft([(6, 92), (48, 24), (90, 92)], 4), CORAL)
    pen.part(soft([(34, 92), (48, 54), (62, 92)], 2), light)


def chest(pen, light):
    pen.part(box(16, 60, 64, 32, 4), WOOD)
    pen.part(path("M 16 62 V 54 Q 16 38 34 38 H 62 Q 80 38 80 54 V 62 Z"), lighter(WOOD, .15))
    pen.part(box(41, 54, 14, 18, 3), light)


def spring(pen, light):
    pen.part(box(12, 70, 72, 22, 8), STONE)
    pen.part(drop(48, 46, 22), SKY if light == GOLD else light)


def shrine(pen, light):
    pen.part(box(24, 44, 48, 48, 3), STONE)
    pen.part(soft([(10, 48), (48, 14), (86, 48)], 4), LAVENDER)
    pen.part(drop(48, 70, 12), light)


def tunnel(pen, light):
    pen.part(soft([(4, 92), (16, 50), (46, 32), (80, 48), (92, 92)], 12), STONE)
    pen.part(path("M 31 92 V 74 A 17 17 0 0 1 65 74 V 92 Z"), light)


def throne(pen, light):
    pen.part(soft([(22, 92), (20, 12), (35, 28), (48, 4), (61, 28), (76, 12), (74, 92)], 3), DUSK)
    pen.part(box(14, 68, 68, 24, 5), STONE)
    pen.part(star(48, 46, 13), light)


def lit(paint):
    def with_glow(pen):
        pen.glow(48, 52, 46, GOLD, .6, behind=True)
        paint(pen, GOLD)
    return with_glow


def swords(pen):
    for turn in (-40, 40):
        with pen.at(24, 25, 1, turn):
            pen.part(soft([(-4, 10), (-4, -17), (0, -24), (4, -17), (4, 10)], 1), STEEL, 1.5, 1)
            pen.part(box(-2.5, 10, 5, 12, 2), WOOD, 1, 1)
            pen.part(box(-9, 8, 18, 5, 2), GOLD, 1, 1)


def draw():
    def image(name, width, height, paint):
        picture(name, width, height, paint, "images")
    for chapter, (name, colors) in enumerate(LANDS.items(), 1):
        image(f"occult/map_{name}", 1280, 720, chart(chapter, *colors))
    for paint in (gate, lantern, camp, chest, spring, shrine, tunnel, throne):
        image(f"occult/{paint.__name__}", 96, 96, lambda pen: paint(pen, UNLIT))
        image(f"occult/{paint.__name__}_lit", 96, 96, lit(paint))
    image("occult/stone", 26, 20, lambda pen: pen.part(ellipse(13, 10, 9, 6), PARCHMENT, 2, 1))
    image("occult/swords", 48, 48, swords)
    for name, color in (("ring", CREAM), ("ring_own", GOLD)):
        image(f"occult/{name}", 52, 52, lambda pen: pen.part(circle(26, 26, 22), color, 1, 1))
    image("icon/function/occult", 96, 96, lit(gate))
