"""The Long White Night: the hill town's map, and its two lantern machines."""
import random

import campaign
from campaign import bridge, dome, gate, globe, heaven, pond
from effects import halo, keys, twinkle
from grounds import stars
from icons import *
from scenes import *
from sheet import write_figure, write_sheet

FOLDER = "activities/1199/"
EFFECTS = "skeletons/ui_effect/activity_all_night/"
MOON, NIGHT = "#fff6d8", "#4a4f8f"
# By their route: the sky, the hills and the light in the windows.
ROUTES = {"top": (("#2c3079", "#6a72c8", "#b9c0f0", "#f3ecff"), "#5f65b4", "#ffe9a0"),
          "bottom": (("#0b1036", "#213a7c", "#5a9cc8", "#c8ecf6"), "#33518c", "#bfeaff")}


# What the town has

def bell_tower(s):
    s.part(box(-17, -70, 34, 66, 3), WALL, 4, 1.6)
    s.part(box(-11, -64, 22, 22, 8), "#3a3168", 1, 1)
    s.part(path("M -8 -46 Q -8 -60 0 -60 Q 8 -60 8 -46 Z"), GOLD, 2, 1.2, 1.4)
    cone(s, 0, -70, 48, 34, "#7f6fd0", False)
    door(s, 0, -4, 14, 20)


PLACES = {"gate": gate, "bakery": campaign.cottage, "bell_tower": bell_tower, "pond": pond, "bridge": bridge, "observatory": dome, "moon_hill": globe}


def places():
    for route, (_, ground, light) in ROUTES.items():
        for name, house in PLACES.items():
            s = Sketch(200, 200, 2.1, 0)
            s.ink = "#241f52"
            with s.at(100, 130):
                s.glow(0, -30, 74, light, .55)
                island(s, 0, 0, 172, 62, sum(map(ord, name)), ground, lawn=.13)
                house(s)
                if house is not bridge:
                    lamp_post(s, 62, 2, .5)
            s.save(f"{FOLDER}map/{name}" + ("_hard" if route == "bottom" else ""), "windows")


def town(s, colors, ground, light):
    """Hills with houses whose windows are all lit, below a moon that fills half the sky."""
    heaven(s, colors, lighter(colors[3], .3), False)
    stars(s, 110, 480)
    dice = random.Random(7)
    moon(s, 800, 300, 168)
    s.line, s.outline, s.ink = 1.4, 0, "#241f52"
    for row, (y, size) in enumerate(((540, .5), (640, .7), (770, .95))):
        color = mix(ground, colors[1], .55 - row * .25)
        s.wash(path("M 0", y, "Q 300", y - 90, 640, y - 16, "T 1180", y - 34, "T 1600", y - 20, "V 900 H 0 Z"), lighter(color, .12), darker(color, .2))
        for _ in range(13 - 2 * row):
            x = dice.uniform(30, 1570)
            with s.at(x, y + dice.uniform(-20, 40), size):
                wide, tall = dice.uniform(44, 66), dice.uniform(30, 52)
                s.glow(0, -tall / 2, 46, light, .5)
                s.wash(box(-wide / 2, -tall, wide, tall), mix("#d8cbe8", colors[1], .5), mix("#9a90c0", colors[1], .5))
                s.part(soft([(-wide / 2 - 7, -tall), (0, -tall - 30), (wide / 2 + 7, -tall)], 3), mix(dice.choice((CORAL, "#7f6fd0", "#5a8fa8")), colors[1], .4), 3, 1.4)
                for wx in (-wide / 4, wide / 4):
                    s.flat(box(wx - 5, -tall * .7, 10, 14, 4), lighter(light, .2))


def grounds():
    for route, look in ROUTES.items():
        s = Sketch(1280, 720, origin=(160, 90))
        town(s, *look)
        s.save(f"{FOLDER}map/bg_{route}", "windows")
    s = Sketch(1280, 720, origin=(160, 90))
    town(s, *ROUTES["top"])
    s.flat(box(0, 0, 1600, 900), "#1c1548", .3)
    s.save(f"{FOLDER}map_story/bg", "windows")
    for route, (colors, ground, _) in ROUTES.items():
        s = Sketch(380, 300, 2, 0)
        frame = box(3, 3, 374, 294, 18)
        s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">')
        with s.at(-250, 0, .42):
            heaven(s, colors, "#ffffff", False)
        moon(s, 270, 90, 46)
        s.wash(path("M 0 232 Q 190 202 380 232 V 300 H 0 Z"), lighter(ground, .25), darker(ground, .2))
        s.flat(ellipse(190, 271, 76, 13), INK, .3)
        s.add("</g>")
        s.stroke(frame, "#7a4a26", 4)
        s.save(f"{FOLDER}map/place_{route}", "windows")
    s = Sketch(132, 44, 2, 0)
    s.part(ellipse(66, 22, 62, 18), "#d98ab8", 4, 1.8)
    s.flat(ellipse(66, 19, 46, 10), WHITE, .25)
    s.save(f"{FOLDER}map/level_red", "windows")


def route_signs():
    for name, color in (("icon_normal", MOON), ("icon_challenge", "#a8dcf5")):
        s = Sketch(96, 96, 2.6, 1.8)
        s.part(circle(48, 48, 36), color, 7, 2.4)
        for x, y, r in ((36, 38, 7), (60, 58, 9), (58, 30, 5)):
            s.flat(circle(x, y, r), darker(color, .15), .7)
        s.save(f"{FOLDER}map/{name}", "windows")


# What the machines and the guest of the night take

def moon_coin(s):
    s.part(circle(48, 48, 38), MOON, 6, 2.4)
    s.part(circle(48, 48, 28), lighter(GOLD, .3), 3, 1.6)
    s.part(path("M 58 28 A 22 22 0 1 0 66 62 A 18 18 0 0 1 58 28 Z"), MOON, 2, 1.4)


def night_coin(s):
    s.part(circle(48, 48, 38), NIGHT, 6, 2.4)
    s.part(circle(48, 48, 28), darker(NIGHT, .35), 3, 1.6)
    s.part(path("M 58 28 A 22 22 0 1 0 66 62 A 18 18 0 0 1 58 28 Z"), "#c9b8ff", 2, 1.4)
    s.flat(sparkle(64, 40, 8), WHITE)


def bell(s):
    s.part(box(43, 8, 10, 18, 4), WOOD, 2, 1.4)
    s.part(path("M 22 72 Q 28 62 28 46 Q 28 24 48 24 Q 68 24 68 46 Q 68 62 74 72 Z"), GOLD, 7, 2.4)
    s.part(circle(48, 78, 8), darker(GOLD, .3), 2, 1.4)
    s.gleam(38, 40, 8)


# The machines

def lantern_machine(body, glass, trim):
    """Around the middle of its glass. A ball leaves it at (0, 178)."""
    def paint(s):
        s.part(box(-150, 226, 300, 26, 10), darker(body, .3), 4, 2)
        s.part(soft([(-128, 230), (-112, 96), (112, 96), (128, 230)], 14), body, 12, 3)
        s.part(path("M -44 226 V 172 A 44 44 0 0 1 44 172 V 226 Z"), "#2c2350", 0, 0)
        s.glow(0, -20, 168, glass, .7, behind=True)
        s.part(ellipse(0, -24, 142, 128), glass, 12, 3)
        dice = random.Random(4)
        for i, (x, y) in enumerate(((-70, -50), (-4, -62), (66, -54), (-96, 4), (-34, -4), (30, 0), (94, 6), (-64, 48), (0, 54), (62, 50))):
            with s.at(x, y, turn=dice.uniform(-50, 50)):
                s.part(circle(0, 0, 30), ("#f7a6c8", "#b49cf0", "#8fc4f5")[i % 3], 4, 1.6, outlined=False)
                s.flat(ellipse(0, 0, 30, 7), WHITE, .45)
        for x in (-88, -34, 34, 88):
            s.stroke(path("M", x * .3, -150, "Q", x * 1.5, -24, x * .3, 104), trim, 4, .55)
        s.part(box(-118, 84, 236, 26, 12), trim, 4, 2)
        s.part(path("M -62 -134 Q -58 -168 0 -168 Q 58 -168 62 -134 Z"), body, 5, 2)
        s.rope(path("M -14 -168 Q 0 -196 14 -168"), trim, 7)
        s.flat(path("M -112 -34 Q -104 -92 -48 -122 L -50 -104 Q -92 -80 -96 -30 Z"), WHITE, .6)
    return paint


def egg(color):
    def paint(s):
        s.glow(0, 0, 44, color, .8)
        s.part(circle(0, 0, 31), color, 5, 2)
        s.flat(ellipse(0, 0, 31, 7), WHITE, .5)
        s.gleam(-12, -14, 7)
    return paint


def machine(name, *look):
    """It trembles, a ball of the best prize's colour comes out and opens. Played at half the speed."""
    where = EFFECTS + name
    eggs = {"fenqiu": "#ff9ac4", "ziqiu": "#a884f2", "lanqiu": "#6fb4f5"}
    write_sheet(where, {"machine": lantern_machine(*look), "halo": halo, "spark": twinkle, **{key: egg(color) for key, color in eggs.items()}}, 2, 2, 700, 1024)
    bones = [{"name": "machine", "at": [0, 0]}, {"name": "halo", "at": [0, -180]}]
    slots = [{"name": "machine", "bone": "machine", "picture": "machine"}]
    for key in eggs:
        bones.append({"name": key, "at": [0, -180]})
        slots.append({"name": key, "bone": key, "picture": key, "alpha": 0})
    slots.append({"name": "halo", "bone": "halo", "picture": "halo", "blend": "add", "alpha": 0})
    for i in range(8):
        bones.append({"name": f"spark{i}", "at": [0, -60]})
        slots.append({"name": f"spark{i}", "bone": f"spark{i}", "picture": "spark", "alpha": 0})
    animations = {}
    for key in eggs:
        moving = {"machine": {"turn": keys((0, 0), (.06, -3), (.12, 3), (.18, -3), (.24, 3), (.3, -2), (.36, 0))},
                  key: {"move": keys((0, 0, 34), (.36, 0, 34), (.5, 0, 0, "in"), (.56, 0, 16, "out"), (.62, 0, 0, "in"), (.85, 0, 120, "out")),
                        "scale": keys((0, .6), (.36, .6), (.5, 1), (.62, 1), (.85, 2.4, "out"), (1.05, 3))},
                  "halo": {"move": keys((0, 0, 120), (1.1, 0, 120)), "scale": keys((0, .3), (.75, .3), (1.05, 2.6, "out"))}}
        shown = {key: {"alpha": keys((0, 0), (.35, 0), (.38, 1), (.9, 1), (1.05, 0))},
                 "halo": {"alpha": keys((0, 0), (.7, 0), (.9, 1), (1.1, 0))}}
        for i in range(8):
            angle = math.radians(45 * i + 17)
            moving[f"spark{i}"] = {"move": keys((0, 0, 0), (.85, 0, 0), (1.1, round(math.cos(angle) * 190), round(math.sin(angle) * 190), "out"))}
            shown[f"spark{i}"] = {"alpha": keys((0, 0), (.84, 0), (.88, 1), (1.1, 0))}
        animations[key] = {"length": 1.1, "bones": moving, "slots": shown, "events": [[.95, "hit"]]}
    write_figure(where, {"bones": bones, "slots": slots, "animations": animations})


def full_chest():
    """The box that the dark machine's draws fill, once it can be opened."""
    def box_(s):
        with s.at(-48, -48):
            chest(s)
    where = EFFECTS + "baoxiang"
    write_sheet(where, {"chest": box_, "halo": halo, "spark": twinkle}, 2, 2)
    bones = [{"name": "halo", "at": [0, 0]}, {"name": "chest", "at": [0, 0]}, {"name": "spark0", "at": [-34, 30]}, {"name": "spark1", "at": [38, 18]}]
    slots = [{"name": "halo", "bone": "halo", "picture": "halo", "blend": "add"}, {"name": "chest", "bone": "chest", "picture": "chest"},
             {"name": "spark0", "bone": "spark0", "picture": "spark"}, {"name": "spark1", "bone": "spark1", "picture": "spark"}]
    write_figure(where, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 1.6, "cycle": True, "bones": {
        "chest": {"turn": keys((0, 0), (.1, -9), (.2, 9), (.3, -9), (.4, 9), (.5, 0), (1.6, 0)), "scale": keys((0, 1), (.25, 1.1), (.5, 1), (1.6, 1))},
        "halo": {"scale": keys((0, .7), (.8, .95), (1.6, .7))}}, "slots": {
        "spark0": {"alpha": keys((0, 0), (.4, 1), (.8, 0), (1.6, 0))}, "spark1": {"alpha": keys((0, 0), (.8, 0), (1.2, 1), (1.6, 0))}}}}})


def hall():
    """Where the machines stand: a stall in the town's square, by lamplight or without."""
    for name, colors, light in (("light", ROUTES["top"][0], "#ffe9a0"), ("dark", ("#0b0a26", "#27205a", "#5a3f86", "#a070a8"), "#c9a8ff")):
        s = Sketch(1280, 720, origin=(160, 90))
        heaven(s, colors, lighter(colors[3], .3), False)
        stars(s, 110, 480)
        moon(s, 1240, 240, 90 if name == "light" else 46)
        s.wash(path("M 0 700 Q 800 640 1600 700 V 900 H 0 Z"), mix(colors[1], "#8a7fc0", .4), darker(colors[1], .3))
        lights(s, (-20, 200), (800, 170), 80, 9)
        lights(s, (800, 170), (1620, 200), 80, 9)
        for x, y, size in ((240, 690, 1.3), (1390, 690, 1.3)):
            s.glow(x, y - 100, 120, light, .5)
            lamp_post(s, x, y, size)
        s.save(f"{FOLDER}gacha/{name}", "windows")


def draw():
    places()
    grounds()
    route_signs()
    hall()
    for name, paint in (("coin_2", moon_coin), ("coin_1", night_coin), ("bell", bell)):
        s = Sketch(96, 96, 2.6, 1.8)
        paint(s)
        s.save(FOLDER + "gacha/" + name, "windows")
    machine("niudanji", "#8f86e0", "#e6ecff", GOLD)
    machine("anniudanji", "#4a3a78", "#8f7fd0", "#d98ab8")
    full_chest()


if __name__ == "__main__":
    draw()
