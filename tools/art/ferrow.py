"""The road to the old lighthouse: what lies by it, and what the party carries."""
from grounds import air, lawn, stars
from icons import *
from scenes import cloud, door, gable, lamp_post, moon, window
from things import THINGS

FOLDER = "activities/1402/"
SEA, SAND, LAMP = "#5fa8c8", "#e8cfa0", "#ffe08a"


# What lies by the road, and isn't known from elsewhere

def letter(s):
    with s.at(6, 14, .78):
        THINGS["envelope"](s, "#f5d9c8")
    s.part(path("M 96 10 Q 60 12 46 30 Q 66 34 96 40 Z"), "#f5a83c", 5, 2)
    s.stroke(path("M 48 30 Q 70 27 94 27"), darker("#f5a83c", .35), 2.4)


def sand_door(s):
    s.flat(ellipse(48, 88, 46, 9), SAND)
    s.glow(48, 84, 34, LAMP, .8)
    s.part(path("M 24 88 V 34 Q 24 8 48 8 Q 72 8 72 34 V 88 Z"), WOOD, 6, 2.6)
    s.part(path("M 32 84 V 36 Q 32 16 48 16 Q 64 16 64 36 V 84 Z"), "#c9764a", 4, 2)
    for x in (42.7, 53.3):
        s.stroke(path("M", x, 20, "V 83"), darker("#c9764a", .3), 2)
    s.part(circle(58, 54, 3.6), GOLD, 1, 1)


def tide_pool(s):
    s.part(flow([(8, 56), (24, 34), (54, 32), (86, 44), (90, 66), (62, 84), (26, 80)]), SAND, 5, 2.4)
    s.part(flow([(18, 56), (32, 42), (56, 41), (78, 50), (80, 64), (58, 75), (30, 71)]), SEA, 5, 2)
    s.stroke(path("M 30 56 Q 38 51 46 56 T 62 56"), WHITE, 3, .8)
    with s.at(54, 24, .34, 12):
        shell(s, "#f7a6b8")
    s.flat(sparkle(36, 62, 7), WHITE)


def milestone(s):
    s.flat(ellipse(48, 88, 42, 8), "#7fae74")
    s.part(path("M 26 88 V 40 Q 26 14 48 14 Q 70 14 70 40 V 88 Z"), "#c3c8d6", 7, 2.6)
    with s.at(28, 30, .42):
        THINGS["old lighthouse"](s, CORAL)
    s.part(flow([(62, 82), (68, 60), (84, 60), (90, 82), (76, 90)]), "#d08a55", 4, 2)
    s.part(box(67, 56, 18, 7, 3), "#f0c890", 2, 1.4)


def campfire(s):
    s.glow(48, 52, 46, "#ffb45a", .75)
    s.part(path("M 48 10 Q 74 38 68 62 Q 62 78 48 78 Q 34 78 28 62 Q 26 48 36 38 Q 38 50 44 46 Q 40 26 48 10 Z"), "#f58a4a", 5, 2.4)
    s.part(path("M 49 40 Q 62 56 58 68 Q 54 76 48 76 Q 40 76 38 66 Q 38 56 49 40 Z"), LAMP, 3, 1.4, 2, False)
    for x, turn in ((48, 14), (48, -14)):
        with s.at(x, 82, turn=turn):
            s.part(box(-32, -6, 64, 12, 6), WOOD, 3, 1.6)


def bottle(s):
    with s.at(0, 0, 1, 38, (48, 48)):
        s.part(path("M 40 8 H 56 V 28 Q 72 36 72 52 V 84 Q 72 92 64 92 H 32 Q 24 92 24 84 V 52 Q 24 36 40 28 Z"), "#a8d8c0", 6, 2.6)
        s.part(box(34, 44, 28, 36, 4), "#fff0d0", 3, 1.6, 2.2, False)
        for y in (54, 62, 70):
            s.stroke(path("M 40", y, "H 56"), WOOD, 2.2)
        s.part(box(39, 2, 18, 12, 3), WOOD, 2, 1.4)


def keepers_cat(s):
    s.part(path("M 70 86 Q 96 74 88 48 Q 84 40 78 46 Q 84 64 66 70 Z"), "#6b6480", 4, 2)
    s.part(path("M 24 90 Q 20 58 38 50 H 58 Q 76 58 72 90 Z"), "#6b6480", 6, 2.4)
    s.part(flow([(22, 34), (24, 8), (38, 18), (58, 18), (72, 8), (74, 34), (62, 54), (34, 54)], tension=.3), "#7b7492", 5, 2.4)
    for x in (38, 58):
        s.flat(ellipse(x, 33, 4.4, 5.6), LAMP)
        s.flat(ellipse(x, 33, 1.5, 4.8), INK)
    s.stroke(path("M 44 42 L 48 45 L 52 42"), INK, 2.4)
    s.part(box(32, 52, 32, 7, 3.5), CORAL, 2, 1.2)
    s.part(circle(48, 60, 5), GOLD, 1.6, 1.2)


def wave(s):
    s.part(path("M 4 86 Q 4 30 50 14 Q 84 6 90 34 Q 90 50 74 50 Q 80 36 66 34 Q 48 36 50 58 Q 54 80 92 86 Z"), SEA, 7, 2.6)
    s.stroke(path("M 16 80 Q 18 42 52 28"), WHITE, 4, .7)
    for x, y, r in ((86, 62, 5), (74, 66, 3.6), (90, 20, 4)):
        s.part(circle(x, y, r), "#e8f8ff", 1, 1)


def mussel_hail(s):
    s.part(flow([(8, 34), (18, 14), (42, 16), (58, 6), (82, 16), (90, 34), (70, 44), (26, 44)]), "#8f93b8", 6, 2.4)
    for x, y, turn in ((26, 62, 20), (52, 72, -14), (76, 58, 30)):
        with s.at(x, y, .9, turn):
            s.part(drop(0, 0, 13), "#4a5688", 3, 1.6)
            s.stroke(path("M -4 2 Q 0 7 4 2"), "#a8b4e0", 2)


def fog(s):
    for y, x, wide, color in ((26, 20, 56, "#d4dcec"), (44, 8, 74, "#c0cade"), (62, 18, 68, "#d4dcec"), (78, 12, 50, "#e4eaf4")):
        s.part(box(x, y - 8, wide, 15, 7.5), color, 3, 1.8)
    for x in (42, 56):
        s.flat(circle(x, 44, 3.4), INK)


def dune_lights(s):
    s.part(path("M 2 90 Q 22 58 48 72 Q 72 44 94 74 V 90 Z"), SAND, 5, 2.4)
    for x, y, r in ((24, 38, 8), (50, 22, 10), (74, 42, 7)):
        s.glow(x, y, r * 2.6, LAMP, .9)
        s.part(circle(x, y, r), "#fff3c0", 2, 1.4)


# What the party carries

def lamp_oil(s):
    s.part(path("M 62 34 L 84 18 L 92 24 L 76 56 Z"), "#d9a04a", 4, 2)
    s.part(path("M 16 88 Q 10 42 30 32 H 62 Q 78 42 74 88 Z"), "#e8b45a", 7, 2.6)
    s.part(box(30, 18, 30, 15, 5), "#d9a04a", 3, 1.8)
    s.part(drop(45, 60, 13), LAMP, 3, 1.6, 2.4, False)


def sandwich(s):
    s.part(soft([(8, 66), (48, 18), (88, 66)], 6), "#f5e2b8", 6, 2.4)
    s.part(flow([(8, 68), (28, 62), (48, 70), (68, 62), (88, 68), (86, 76), (10, 76)]), GREEN, 3, 1.6)
    s.part(box(10, 72, 76, 12, 6), "#e0a868", 4, 2)


def ships_biscuit(s):
    s.part(circle(48, 48, 38), "#e0b070", 7, 2.6)
    for x in (34, 48, 62):
        for y in (36, 50, 64):
            s.flat(circle(x, y, 2.8), darker("#e0b070", .4))


def tea(s):
    THINGS["crystal teapot"](s, "#7fb0d8")


def salts(s):
    vial(s, "#c9a0f5")


def peppermint(s):
    s.part(soft([(4, 34), (26, 44), (26, 54), (4, 64)], 3), "#e8f8f0", 3, 1.8)
    s.part(soft([(92, 34), (70, 44), (70, 54), (92, 64)], 3), "#e8f8f0", 3, 1.8)
    s.part(circle(48, 49, 26), "#f2fffa", 5, 2.4)
    for turn in range(0, 360, 90):
        with s.at(48, 49, turn=turn):
            s.flat(path("M 0 0 Q 6 -12 0 -24 Q 12 -22 17 -17 Q 10 -8 0 0 Z"), "#5fc0a0")


# Behind the lighthouse

def small_house(scene):
    """A summer night on the rocks: the keeper's house with its windows lit, and the sea around."""
    scene.line, scene.outline, scene.ink = 2.4, 0, "#1f2350"
    air(scene, "#1a1f52", "#3f5a98", "#8fa8d0")
    stars(scene, 90, 420)
    moon(scene, 1270, 290, 46)
    cloud(scene, 420, 300, 380, "#5f78b0", .55, 3)
    cloud(scene, 1150, 380, 420, "#6f88ba", .5, 6)
    scene.wash(box(150, 430, 1300, 110), "#3f6498", "#2c4478")
    for row in range(4):
        for i in range(13):
            scene.stroke(path("M", 160 + i * 104 + row * 34, 444 + row * 18, "q 18 -11 36 0 q 18 11 36 0"), "#a8c4ea", 3, .55)
    lawn(scene, "#4f7f78", "#3a6468", "#86b8a4", y=520)
    with scene.at(690, 572, .82):
        scene.glow(0, -90, 230, LAMP, .45)
        scene.part(box(60, -312, 34, 74, 3), "#8a7f9a", 4, 2)
        gable(scene, 0, 0, 300, 150, 120, CORAL)
        for x in (-92, 92):
            scene.glow(x, -80, 60, LAMP, .8)
            window(scene, x, -56, 50, 58)
        door(scene, 0, 0, 56, 92)
        for y, r in ((-334, 12), (-362, 17), (-398, 22)):
            scene.flat(circle(80 + (y + 334) * -.3, y, r), "#c9d4ee", .5)
    lamp_post(scene, 214, 600, 1.2)


def thing(name, color):
    return lambda s: THINGS[name](s, color)


EVENTS = {"letter": letter, "net": thing("knotted rope", "#b08a5a"), "door": sand_door, "pool": tide_pool, "crate": thing("market crate", "#d9905a"),
          "milestone": milestone, "boat": thing("parcel boat", CORAL), "signpost": thing("wooden signpost", CORAL), "fire": campfire,
          "shell": thing("pink shell", "#f7a6b8"), "bottle": bottle, "cat": keepers_cat, "wave": wave, "hail": mussel_hail, "fog": fog,
          "lights": dune_lights, "cart": thing("lantern stall", CORAL), "lighthouse": thing("old lighthouse", "#b5573f")}
ITEMS = {"oil": lamp_oil, "sandwich": sandwich, "biscuit": ships_biscuit, "tea": tea, "salts": salts, "mint": peppermint, "rope": thing("knotted rope", "#d9a868"),
         "key_white": thing("iron key", "#f0ead8"), "key_black": thing("iron key", "#5a5478")}


def draw():
    for folder, pictures in (("event", EVENTS), ("item", ITEMS)):
        for name, paint in pictures.items():
            icon(FOLDER + folder + "/" + name, paint, folder="windows")
    scene = Sketch(1280, 720, origin=(160, 170))
    small_house(scene)
    scene.save(FOLDER + "house", "windows")
    icon(FOLDER + "shell", lambda s: shell(s, "#f7c86a"), folder="windows")


if __name__ == "__main__":
    draw()
