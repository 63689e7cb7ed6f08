"""Night of Sparks: the sky over the academy, three kinds of fireworks, and what the camera sees of them."""
import random

from effects import keys, twinkle
from icons import *
from scenes import academy, fir, lights, moon
from sheet import *
from things import rocket

FOLDER = "firework/"
EFFECTS = "skeletons/ui_effect/activity_firework/yanhua0"

# The colours of the sparks from the middle outwards, and how they fly.
KINDS = {1: ("red", ("#ffd8a0", "#ff7a5a", "#ff4f6a"), "ball"), 2: ("yellow", ("#fff6c8", "#ffd04f", "#ffa93a"), "willow"),
         3: ("color", ("#8ff0ff", "#c79aff", "#ff8fd0"), "rings")}


def spark(color):
    def draw(pen):
        pen.glow(0, 0, 26, color, 1)
        pen.flat(circle(0, 0, 6), lighter(color, .3))
        pen.flat(circle(0, 0, 3.4), WHITE)
    return draw


def streak(color):
    """Lies along the way outwards."""
    def draw(pen):
        pen.glow(0, 0, 22, color, .9)
        pen.flat(soft([(0, -4.6), (54, -.8), (54, .8), (0, 4.6)], 1), color, .9)
        pen.flat(circle(0, 0, 4.8), WHITE)
    return draw


def flash(color):
    def draw(pen):
        pen.glow(0, 0, 120, color, .9)
        pen.glow(0, 0, 50, WHITE, 1)
    return draw


RISE = .55  # seconds until it opens


def bursts():
    for number, (name, colors, shape) in KINDS.items():
        path_ = EFFECTS + str(number)
        write_sheet(path_, {"rocket": spark("#ffe2a0"), "flash": flash(colors[1]), **{f"spark{i}": (streak if shape == "willow" else spark)(color) for i, color in enumerate(colors)}}, 1.5, 0)
        bones, slots = [{"name": "all", "scale": [1.25, 1.25]}, {"name": "rocket", "in": "all"}, {"name": "flash", "in": "all"}], [{"name": part, "bone": part, "picture": part, "blend": "add", "alpha": 0} for part in ("rocket", "flash")]
        moving = {"rocket": {"move": keys((0, 8, -300), (RISE, 0, 0, "out")), "scale": keys((0, 1.3), (RISE, .5))},
                  "flash": {"scale": keys((0, .2), (RISE, .2), (RISE + .12, 1.3, "out"), (RISE + .6, .7))}}
        shown = {"rocket": {"alpha": keys((0, 0), (.06, 1), (RISE - .05, 1), (RISE, 0))}, "flash": {"alpha": keys((0, 0), (RISE - .02, 0), (RISE + .05, 1), (RISE + .6, 0))}}
        rings = {"ball": ((10, 56, 0), (16, 104, 1), (20, 148, 2)), "willow": ((8, 70, 0), (13, 120, 1), (16, 150, 2)),
                 "rings": ((10, 46, 0), (18, 96, 1), (24, 156, 2))}[shape]
        for count, reach, color in rings:
            for i in range(count):
                bone, angle = f"s{color}_{i}", 2 * math.pi * (i + color * .5) / count
                x, y = reach * math.cos(angle), reach * math.sin(angle)
                fall = {"ball": 34, "willow": 110, "rings": 14}[shape]
                bones.append({"name": bone, "in": "all", "turn": round(180 - math.degrees(angle), 1) if shape == "willow" else 0})
                slots.append({"name": bone, "bone": bone, "picture": f"spark{color}", "blend": "add", "alpha": 0})
                open_, end = RISE + .75, (3 if shape == "willow" else 2.7) - .12 * color
                moving[bone] = {"move": keys((RISE, 0, 0), (open_, x, y, "out"), (end, x * 1.1, y * 1.08 - fall, "in")), "scale": keys((RISE, .6), (open_, 1.25), (end, .35))}
                blink = [] if shape != "rings" else [(open_ + .35 + i % 3 * .12, .35), (open_ + .6 + i % 3 * .12, 1)]
                shown[bone] = {"alpha": keys((0, 0), (RISE - .01, 0), (RISE + .04, 1), (open_ + .25, 1), *blink, (end, 0))}
        write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 3, "bones": moving, "slots": shown}}})


def still(s, x, y, size, number):
    """The same in a picture."""
    _, colors, shape = KINDS[number]
    s.glow(x, y, 130 * size, colors[1], .55)
    for color, (count, reach) in zip(colors, ((10, 44), (18, 92), (24, 138))):
        for i in range(count):
            angle = 2 * math.pi * (i + reach) / count
            inner = reach * (.72 if shape == "rings" else .5)
            ends = [(x + r * size * math.cos(angle), y + r * size * math.sin(angle) + (r * r * size / 700 if shape == "willow" else 0)) for r in (inner, reach)]
            s.stroke(path("M", *ends[0], "L", *ends[1]), color, 3 * size, .8)
            s.flat(circle(*ends[1], 4.5 * size), lighter(color, .6))


def sky_and_roofs():
    sky = Sketch(1280, 720, 1.5, 0)
    sky.wash(box(0, 0, 1280, 720), "#0f1038", "#6a4a96")
    dice = random.Random(7)
    for _ in range(170):
        sky.flat(circle(dice.uniform(0, 1280), 560 * dice.random() ** 1.3, dice.choice((1, 1.3, 2))), "#fff3d6", round(dice.uniform(.3, .9), 2))
    moon(sky, 846, 190, 40)
    sky.save(FOLDER + "sky", "windows")

    # In front of the bursts: the academy's dark outline, with people on the terrace.
    front = Sketch(1280, 330, 1.5, 0)
    front.wash(path("M 0 210 C 160 150 330 190 460 160 C 640 120 820 190 980 150 C 1100 124 1200 160 1280 140 V 330 H 0 Z"), "#3a2f6e", "#2a2152")
    for x, width, high, roof in ((90, 44, 120, 52), (150, 70, 74, 40), (250, 40, 150, 60), (330, 84, 86, 44), (430, 46, 118, 54), (520, 96, 60, 40),
                                 (640, 50, 168, 70), (720, 90, 92, 46), (820, 44, 130, 56), (900, 80, 70, 40), (1010, 48, 140, 60), (1100, 90, 80, 44), (1200, 46, 112, 52)):
        front.flat(box(x - width / 2, 250 - high, width, high), "#2b2358")
        front.flat(soft([(x - width / 2 - 8, 251 - high), (x, 250 - high - roof), (x + width / 2 + 8, 251 - high)], 2), "#221b49")
        for row in range(int(high // 36)):
            for column in ((0,) if width < 60 else (-18, 18)):
                if dice.random() < .7:
                    front.glow(x + column, 272 - high + row * 34, 15, "#ffc566", .6)
                    front.flat(box(x + column - 4, 266 - high + row * 34, 8, 13, 4), "#ffdf9a")
    front.flat(box(0, 240, 1280, 90), "#1c1640")
    for x in range(20, 1280, 46):
        size, shade = dice.uniform(15, 20), dice.choice(("#120e2e", "#17123a", "#0f0b28"))
        front.flat(circle(x, 250 - size * .3, size), shade)
        front.flat(path("M", x - size * 1.5, 292, "C", x - size * 1.4, 252, x + size * 1.4, 252, x + size * 1.5, 292, "Z"), shade)
    front.save(FOLDER + "roofs", "windows")


def camera(s):
    s.part(box(8, 28, 80, 54, 11), "#6c78c8", 6, 2.6)
    s.part(soft([(30, 29), (37, 15), (59, 15), (66, 29)], 4), "#8a96e0", 3, 1.8)
    s.part(circle(48, 55, 21), "#e9e6ff", 3, 1.8)
    s.part(circle(48, 55, 13), "#2b2f6a", 2, 0, 2.4, False)
    s.gleam(43, 49, 4.4)
    s.part(box(14, 34, 13, 9, 3), GOLD, 1, .8, 2.2, False)


def photo(number):
    picture = Sketch(360, 270, 1.5, 0)
    picture.wash(box(0, 0, 360, 270, 6), "#14154a", "#5a4a96")
    dice = random.Random(number)
    for _ in range(40):
        picture.flat(circle(dice.uniform(8, 352), dice.uniform(8, 190), 1.2), "#fff3d6", .7)
    for x, y, size in ((108, 112, .62), (254, 92, .74), (186, 168, .46)):
        still(picture, x, y, size, number)
    picture.flat(path("M 0 246 C 60 226 120 240 170 230 C 240 214 300 240 360 226 V 264 Q 360 270 354 270 H 6 Q 0 270 0 264 Z"), "#1c1640")
    picture.save(f"{FOLDER}firework_result/firework_{KINDS[number][0]}", "windows")


def pictures():
    finder = Sketch(820, 470)
    for x, y in ((0, 0), (1, 0), (0, 1), (1, 1)):
        dx, dy = 1 - 2 * x, 1 - 2 * y
        finder.stroke(path("M", 8 + 804 * x + dx * 70, 8 + 454 * y, "H", 8 + 804 * x, "v", dy * 70), WHITE, 8, .9)
    finder.stroke(path("M 390 235 H 430 M 410 215 V 255"), WHITE, 4, .8)
    finder.flat(circle(770, 44, 9), "#ff5a5a")
    finder.save(FOLDER + "finder", "windows")
    bar = Sketch(208, 20)
    bar.wash(box(0, 0, 208, 20, 10), "#ffb0c8", "#f0506a")
    bar.flat(box(7, 4, 194, 3, 1.5), WHITE, .5)
    bar.save(FOLDER + "fever", "windows")
    icon(FOLDER + "photo", camera, 96, "windows")
    icon(FOLDER + "ticket", lambda s: ticket(s, "#8f7fd1"), 96, "windows")
    for number, color in ((1, CORAL), (2, GOLD), (3, "#b98af0")):
        icon(f"{FOLDER}rocket_{number}", lambda s: rocket(s, color), 96, "windows")
        photo(number)
    failed = Sketch(360, 270, 1.5, 0)
    failed.wash(box(0, 0, 360, 270, 6), "#14154a", "#3a346e")
    for x, y in ((90, 90), (250, 120), (180, 60)):
        failed.glow(x, y, 60, "#a8a0d8", .3)
    failed.flat(path("M 0 246 C 60 226 120 240 170 230 C 240 214 300 240 360 226 V 264 Q 360 270 354 270 H 6 Q 0 270 0 264 Z"), "#1c1640")
    failed.save(FOLDER + "firework_result/failure", "windows")


def draw():
    bursts()
    sky_and_roofs()
    pictures()


if __name__ == "__main__":
    draw()
