"""What the draws of events come in, and the stage that it stands on, in the event's colour.

    images/events/draw/ID_shut, ID_open   as it waits, and as it shows what is inside
    images/events/draw/ID                 the stage, 820 x 330
"""
import random

from event_pictures import events
from scenes import fir, sky_lantern
from things import *

PAPER = "#fffaf0"


def light_inside(s, x=48, y=40, size=44):
    s.glow(x, y, size, "#fff0b0", 1)
    for dx, dy, reach in ((-30, -14, 8), (4, -30, 10), (31, -10, 7)):
        s.flat(sparkle(x + dx, y + dy, reach), "#fffbe0")


def letter(s, c, is_open):
    if not is_open:
        with s.at(0, 8):
            THINGS["envelope"](s, c)
        return
    s.part(soft([(6, 36), (48, 4), (90, 36)], 6), darker(c, .12), 4, 2)
    s.part(box(17, 8, 62, 60, 5), PAPER, 4, 2)
    s.part(heart(48, 27, 12), RED, 3, 1.6, 2.4, False)
    s.part(path("M 6 34 L 48 62 L 90 34 V 76 Q 90 84 82 84 H 14 Q 6 84 6 76 Z"), lighter(c, .25), 6, 2.4)
    s.stroke("M 8 82 L 38 56 M 88 82 L 58 56", darker(c, .2), 2.4, .7)


def chest(s, c, is_open, has_lock=False):
    if not is_open:
        THINGS["chest"](s, c)
        if has_lock:
            with s.above():
                s.rope("M 40 56 V 48 C 40 38 56 38 56 48 V 56", SILVER, 5)
                s.part(box(34, 54, 28, 24, 6), "#ffe49a", 4, 2)
                s.flat(path("M 48 61 a 4 4 0 0 1 2 7.4 V 73 h -4 v -4.6 A 4 4 0 0 1 48 61 Z"), INK)
        return
    s.part(path("M 10 40 V 22 Q 10 2 30 2 H 66 Q 86 2 86 22 V 40 Z"), darker(c, .42), 4, 2)
    for x in (20, 68):
        s.part(path("M", x, 3, "h 9 v 37 h -9 Z"), darker(GOLD, .25), 2, 1, 2.4, False)
    light_inside(s, 48, 36, 46)
    for x, y, size in ((30, 42, 9), (66, 42, 9), (48, 38, 11)):
        s.part(circle(x, y, size), GOLD, 2, 1.4, 2.4, False)
    s.part(star(48, 30, 13, round=3), "#fff0b8", 2.4, 1.6, 2.6)
    s.part(box(8, 44, 80, 44, 8), c, 7, 2.6)
    for x in (20, 67):
        s.part(box(x, 44, 9, 44), GOLD, 2, 1.2, 2.4, False)
    s.part(box(6, 42, 84, 8, 3), GOLD, 2, 1.4, 2.6)


def bag(s, c, is_open):
    if not is_open:
        return THINGS["lucky bag"](s, c)
    light_inside(s, 48, 26, 46)
    for x, y, size in ((34, 26, 10), (62, 26, 10), (48, 20, 12)):
        s.part(circle(x, y, size), GOLD, 2, 1.4, 2.4)
    s.part(path("M 22 34 C 6 44 2 90 24 90 H 72 C 94 90 90 44 74 34 Z"), c, 7, 2.8)
    s.part(path("M 18 28 Q 32 38 48 34 Q 64 38 78 28 L 76 42 Q 48 50 20 42 Z"), lighter(c, .2), 3, 2)
    s.part(star(48, 64, 15, round=3), "#ffe49a", 2.4, 1.4, 2.6, False)


def lot(s, c, is_open):
    """Two digits below a foil."""
    with s.at(0, 4, 1, -8, (48, 48)):
        s.part(box(4, 20, 88, 58, 8), c, 6, 2.6)
        s.part(box(12, 28, 72, 34, 5), PAPER, 3, 1.6, 2.6, False)
        for x in (30, 66):
            if is_open:
                s.part(star(x, 45, 14, round=3), "#ffce4a", 2.4, 1.4, 2.4, False)
            else:
                s.part(box(x - 15, 31, 30, 28, 4), "#b9b0d8", 2, 1.4, 2.4, False)
                s.stroke(path("M", x - 5, 41, "a 5 5 0 1 1 7 5 q -2 1 -2 4"), WHITE, 3.6)
                s.flat(circle(x, 54.5, 2.2), WHITE)
        for x in range(16, 84, 9):
            s.flat(circle(x, 70, 2.4), lighter(c, .7))
    if is_open:
        for x, y, size in ((10, 12, 9), (86, 10, 11), (90, 88, 8)):
            s.flat(sparkle(x, y, size), "#fffbe0")


def contract(s, c, is_open):
    if is_open:
        s.part(soft([(18, 12), (78, 12), (76, 84), (20, 84)], 4), "#fff3d6", 5, 2.4)
        s.part(star(48, 34, 16, round=3), GOLD, 3, 1.6, 2.6, False)
        for y, end in ((56, 66), (66, 54)):
            s.stroke(path("M 30", y, "H", end), "#b79fb0", 3)
        for y in (10, 86):
            s.part(box(8, y - 8, 80, 16, 8), lighter(PARCHMENT, .2), 4, 2)
        return
    with s.at(0, 8, 1, -16, (48, 48)):
        s.part(box(2, 32, 92, 32, 12), "#fff3d6", 6, 2.6)
        for x in (11, 85):
            s.part(ellipse(x, 48, 7, 15), PARCHMENT, 2, 1.4, 2.6, False)
        s.part(box(40, 31, 16, 34), c, 2, 1.4, 2.6)
    with s.above(), s.at(20, 28, .58):
        THINGS["starry seal"](s, c)


def present(s, c, is_open):
    if not is_open:
        return THINGS["gift box"](s, c)
    with s.at(10, -16, .82, 16, (48, 28)):
        s.part(box(7, 28, 82, 16, 6), lighter(c, .15), 4, 2.4)
        s.part(box(39, 28, 18, 16), GOLD, 2, 1, 2.4, False)
    light_inside(s, 44, 42, 44)
    s.part(star(42, 38, 15, round=3), "#ffe27a", 2.6, 1.6)
    s.part(box(14, 46, 68, 44, 6), c, 6, 2.4)
    s.part(box(40, 46, 16, 44), GOLD, 2, 1, 2.4, False)


def fountain(s, c, is_open):
    THINGS["fountain"](s, c)
    if is_open:
        s.glow(48, 20, 34, "#fff6c8", 1)
        s.part(star(48, 18, 17, round=4), "#ffe27a", 2.6, 1.6)
        for x, y in ((16, 14), (82, 18), (12, 40), (86, 42)):
            s.part(drop(x, y, 5), "#c8f4ff", 1, .8, 2)


# By event: what it is, where it stands.
DRAWS = {1340: letter, 1341: bag, 1453: lot, 1454: lot, 1460: chest, 1461: chest,
         1220: lambda s, c, is_open: chest(s, c, is_open, True), 1223: contract, 1027: present, 1308: fountain}


def backdrop(s, color, place, id):
    dice = random.Random(id)
    whole = box(0, 0, 820, 330, 18)
    s.wash(whole, "#463878", mix("#8f62a0", color, .3))
    for i in range(12):  # light fans out from behind the table
        left, right = math.radians(i * 30 - 6), math.radians(i * 30 + 8)
        s.flat(path("M 410 190 L", 410 + 620 * math.cos(left), 190 + 620 * math.sin(left),
                    "L", 410 + 620 * math.cos(right), 190 + 620 * math.sin(right), "Z"), lighter(color, .5), .12)
    s.glow(410, 190, 300, lighter(color, .6), .8)
    if place in ("night", "snow"):
        for _ in range(60):
            s.flat(circle(dice.uniform(10, 810), dice.uniform(8, 250), dice.choice((1.4, 2, 3))), "#fff8e0", dice.uniform(.4, .95))
        ground = {"snow": "#eef6ff", "night": "#5a639c"}[place]
        s.part(path("M -20 296 Q 200 250 410 262 Q 620 250 840 296 V 360 H -20 Z"), ground, 6, 3)
        if place == "snow":
            for x, size in ((70, 1.7), (170, 1.15), (664, 1.25), (756, 1.8)):
                fir(s, x, 296, size, "#5f9a90")
    else:
        for flip in (False, True):
            with s.at(820 if flip else 0, 0, flip=flip):
                s.part(path("M -10 -10 H 214 C 190 50 120 96 92 170 Q 70 230 84 350 H -10 Z"), darker(color, .22), 10, 2.4)
                s.stroke("M 70 0 Q 70 90 30 190 M 140 0 Q 120 70 62 140", darker(color, .45), 3, .5)
                s.part(box(-8, 168, 108, 13, 6), GOLD, 3, 1.6)
        s.part(path("M -10 286 Q 410 262 830 286 V 360 H -10 Z"), mix(WOOD, color, .2), 6, 2)
    cloth = lighter(color, .45)
    s.part(path("M 246 250 L 232 306 Q 262 326 292 308 Q 322 328 351 310 Q 381 330 410 311 Q 439 330 469 310 Q 498 328 528 308 Q 558 326 588 306 L 574 250 Z"), cloth, 7, 2.4)
    s.part(ellipse(410, 250, 166, 25), lighter(color, .7), 4, 2)
    s.flat(ellipse(410, 250, 92, 11), INK, .2)
    for x, y, size in ((254, 92, 1.1), (566, 92, 1.1)):
        sky_lantern(s, x, y, size)


def stage(id, color, place):
    s = Sketch(820, 330, 2.6, 0)
    outside, s.body = s.body, []
    backdrop(s, color, place, id)
    inside, s.body = s.body, outside
    frame = box(2, 2, 816, 326, 18)
    s.add(f'<clipPath id="frame"><path d="{frame}"/></clipPath><g clip-path="url(#frame)">{"".join(inside)}</g>')
    s.stroke(frame, INK, 4)
    s.save(f"events/draw/{id}")


def draw():
    for event in events():
        id, color = int(event["id"]), event["colour"]
        if id not in DRAWS:
            continue
        stage(id, color, event["place"])
        for name, is_open in (("shut", False), ("open", True)):
            icon(f"events/draw/{id}_{name}", lambda s: DRAWS[id](s, color, is_open), 210)


if __name__ == "__main__":
    draw()
