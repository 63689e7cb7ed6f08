"""The pictures of the calendar's events, as content/tables/events.txt tells them.

    tools/art/event_pictures.py        draws them all
    tools/art/event_pictures.py 1340   draws those of this event

    images/events/sign/ID     96 x 96     its sign
    images/events/page/ID     400 x 480   the picture of its page
    skeletons/events/ID       what moves over that picture; its middle is the picture's
"""
import csv
import random

from effects import drifting
from scenes import cloud, fir, island, sky_lantern, tree
from sheet import write_figure, write_sheet
from things import *

# How a thing moves over a page: the bone's place, and its keys. The page is 400 x 480, its middle (0, 0).
WAYS = {
    "fly": (4.5, [0, 0], {"move": [[0, -130, 60], [1.1, -50, 130], [2.2, 70, 150], [3.2, 130, 84], [3.9, 20, 40]], "turn": [[0, -14], [1.1, 10], [2.2, 16], [3.2, -10]]}),
    "glide": (7, [0, -104], {"move": [[0, -120, 0], [1.2, -80, 5], [2.4, -40, 0], [3.5, 20, 5], [4.6, 84, 0], [5.8, 20, 5]], "turn": [[0, -4], [1.2, 4], [2.4, -4], [3.5, 4], [4.6, -4], [5.8, 4]]}),
    "swing": (2.4, [112, 172], {"turn": [[0, -15], [1.2, 15]]}),
    "spin": (6, [112, 124], {"turn": [[0, 0], [6, 360, "linear"]], "scale": [[0, 1], [3, 1.08]]}),
    "bob": (2.6, [116, 104], {"move": [[0, 0, -7], [1.3, 0, 9]], "turn": [[0, -5], [1.3, 5]]}),
    "rise": (6, [110, 40], {"move": [[0, 0, -60], [6, 8, 150, "linear"]], "turn": [[0, -6], [3, 6]]}),
    "fall": (6, [60, 40], {"move": [[0, 0, 160], [1.5, 44, 90], [3, -10, 20], [4.5, 34, -50], [6, 0, -120]], "turn": [[0, -30], [1.5, 24], [3, -24], [4.5, 24], [6, -20]]}),
    "pulse": (2, [114, 128], {"scale": [[0, 0.92], [1, 1.12]], "turn": [[0, -3], [1, 3]]}),
    "turn": (3, [114, 118], {"scale": [[0, 1, 1], [0.6, 1, 1], [0.9, 0.05, 1.06, "in"], [1.2, 1, 1, "out"], [2.1, 1, 1], [2.4, 0.05, 1.06, "in"], [2.7, 1, 1, "out"]], "move": [[0, 0, 0], [1.5, 0, 6]]}),
    "roll": (5, [0, -124], {"move": [[0, -130, 0], [2.5, 110, 0]], "turn": [[0, 0], [2.5, 420]]}),
    "hop": (1.6, [112, -122], {"move": [[0, 0, 0], [0.12, 0, 0], [0.42, 0, 34, "out"], [0.72, 0, 0, "in"], [0.84, 0, 9, "out"], [0.96, 0, 0, "in"]],
                               "scale": [[0, 1, 1], [0.12, 1.12, 0.86], [0.3, 0.95, 1.06], [0.66, 1, 1], [0.76, 1.12, 0.88, "out"], [0.96, 1, 1]]}),
}
FADING = "rise", "fall"
SINKING = "petal", "flake", "leaf", "feather"  # the rest rises


# What floats: small, light and without outlines.
BITS = {
    "petal": lambda s, c: s.flat("M 0 -9 C 9 -6 9 6 0 10 C -9 6 -9 -6 0 -9 Z", lighter(c, .5), .95),
    "leaf": lambda s, c: (s.flat("M 0 -11 C 9 -5 8 6 0 11 C -8 6 -9 -5 0 -11 Z", mix(c, "#8fd07a", .6)), s.stroke("M 0 -7 V 9", "#5f9a58", 1.6)),
    "feather": lambda s, c: s.flat("M 8 -12 C -6 -10 -10 2 -7 12 C 4 8 10 -2 8 -12 Z", WHITE, .95),
    "flake": lambda s, c: s.flat(circle(0, 0, 5), WHITE, .95),
    "heart": lambda s, c: s.flat(heart(0, 0, 9), "#ff8aa0"),
    "star": lambda s, c: s.flat(star(0, 0, 10, round=2), "#ffe27a"),
    "spark": lambda s, c: (s.glow(0, 0, 15, lighter(c, .5), .9), s.flat(sparkle(0, 0, 10), "#fffbe8")),
    "coin": lambda s, c: (s.flat(circle(0, 0, 8), "#f5b94a"), s.flat(circle(-1, -1, 5), "#ffe49a")),
    "bubble": lambda s, c: (s.flat(circle(0, 0, 8), WHITE, .3), s.stroke(circle(0, 0, 8), WHITE, 2, .95), s.flat(circle(-3, -3, 2), WHITE)),
    "note": lambda s, c: (s.stroke("M -3 6 V -9 L 7 -11 V 3", darker(c, .3), 2.4), s.flat(ellipse(-6, 7, 4, 3), darker(c, .3)), s.flat(ellipse(4, 4, 4, 3), darker(c, .3))),
}


def stands_on_page(s, draw, color, x, foot, size):
    with s.above(), s.at(x, foot, size), s.at(-48, -92):
        draw(s, color)


def sky_of(s, color, place):
    top, bottom = {"night": ("#1f1c4a", mix(color, "#5f58a8", .45)), "snow": (mix(color, "#5f8fd0", .6), "#eaf4ff"),
                   "sea": (mix(color, "#5fb0e8", .55), "#e8f8fb"), "room": (darker(color, .35), mix(color, "#ffe6c4", .45))}.get(place, (mix(color, "#8f86e0", .18), "#fff3dc"))
    frame = path("M 14 466 V 194 A 186 186 0 0 1 386 194 V 466 Q 386 476 376 476 H 24 Q 14 476 14 466 Z")
    s.wash(frame, top, bottom)
    s.glow(200, 230, 180, lighter(color, .7), .8)
    return frame


def page(s, id, color, sign, place):
    dice = random.Random(id)
    frame = sky_of(s, color, place)
    clip = f"c{id}"
    outside, s.body = s.body, []
    if place == "night":
        for _ in range(46):
            s.flat(circle(dice.uniform(20, 380), dice.uniform(20, 330), dice.choice((1, 1.5, 2.2))), "#fff3d6", dice.uniform(.4, .95))
    elif place != "room":
        for x, y, width, seed in ((90, 130, 170, id), (316, 96, 150, id + 1), (200, 330, 300, id + 2)):
            cloud(s, x, y, width, "#ffffff" if place != "isle" else "#fff6ec", .8, seed)
    if place == "room":
        for x in range(-10, 420, 44):
            s.flat(box(x, 0, 20, 480), WHITE, .06)
        for flip in (False, True):
            with s.at(400 if flip else 0, 0, flip=flip):
                s.part(path("M 0 0 H 128 C 104 70 60 130 46 216 Q 28 300 40 400 H 0 Z"), darker(color, .12), 12, 2.4)
                s.stroke("M 40 10 Q 44 90 20 230 M 84 10 Q 66 80 32 170", darker(color, .4), 3, .5)
                s.part(box(-6, 214, 62, 12, 6), GOLD, 3, 1.6)
        s.part(path("M 0 408 Q 200 376 400 408 V 480 H 0 Z"), mix(WOOD, color, .2), 6, 2)
        s.part(path("M 60 346 Q 200 322 340 346 L 352 420 Q 330 432 306 420 Q 282 434 254 422 Q 226 436 200 424 Q 174 436 146 422 Q 118 434 94 420 Q 70 432 48 420 Z"), lighter(color, .45), 7, 2.4)
        s.part(ellipse(200, 346, 142, 23), lighter(color, .7), 4, 2)
        foot = 350
    elif place == "sea":
        for row, y in enumerate((330, 366, 410)):
            water = mix(mix(color, "#4fa8d8", .6), "#2f6fb0", row * .22)
            s.wash(path("M -40", y, "".join(" q 26 -16 52 0 q 26 16 52 0" for _ in range(5)), "V 490 H -40 Z"), lighter(water, .25), water)
            s.stroke(path("M -40", y, "".join(" q 26 -16 52 0 q 26 16 52 0" for _ in range(5))), WHITE, 3, .6)
            if row == 0:
                s.part(flow([(50, 372), (110, 344), (200, 336), (292, 344), (350, 372), (200, 388)], tension=.8), "#f0dcae", 6, 2.2)
                foot = 358
    else:
        grass = {"snow": "#eef6ff", "night": "#5f7fa0"}.get(place, mix("#8fc07a", color, .12))
        island(s, 200, 350, 350, 128, id % 50, grass, lawn=.12)
        if place == "snow":
            for x, size in ((58, 1.3), (338, 1.15)):
                fir(s, x, 342, size, "#6f9fc0")
        else:
            tree(s, 60, 340, .62, mix("#5f9a78", color, .25), id)
            tree(s, 344, 342, .5, mix("#5f9a78", color, .25), id + 1)
        foot = 352
    s.flat(ellipse(204, foot - 2, 92, 12), INK, .2)
    stands_on_page(s, sign, color, 200, foot, 2.1)
    for x, size, name in ((96, .62, dice.choice(("coin", "gift box", "star"))), (306, .58, dice.choice(("three crystals", "jar", "parcel")))):
        stands_on_page(s, THINGS[name], dice.choice((CORAL, GOLD, "#8fb8f0", "#8fd0a8")), x, foot + 26, size)
    for x, y, size in ((64, 84, .8), (334, 66, 1)):
        sky_lantern(s, x, y + 60, size)
    if place == "snow":
        for _ in range(40):
            s.flat(circle(dice.uniform(20, 380), dice.uniform(20, 460), dice.choice((1.6, 2.4, 3.4))), WHITE, .9)
    inside, s.body = s.body, outside
    s.add(f'<clipPath id="{clip}"><path d="{frame}"/></clipPath><g clip-path="url(#{clip})">{"".join(inside)}</g>')
    s.stroke(frame, INK, 8)
    s.stroke(frame, GOLD, 4)


def moving(id, color, thing_, way, bit):
    path_ = f"skeletons/events/{id}"
    def small(pen):
        with pen.at(size=.72), pen.at(-48, -10 if way == "swing" else -48):
            THINGS[thing_](pen, color)
    write_sheet(path_, {"thing": small, "bit": lambda pen: BITS[bit](pen, color)}, 2.2, 1.8)
    length, at, keys = WAYS[way]
    rounds = 1 if way in (*FADING, "spin") else math.ceil(6 / length)
    whole = round(rounds * length, 2)
    moves = {"thing": {track: [[round(key[0] + i * length, 2), *key[1:]] for i in range(rounds) for key in line] for track, line in keys.items()}}
    shown = {"thing": {"alpha": [[0, 0], [length * .15, 1], [length * .85, 1], [length, 0]]}} if way in FADING else {}
    bones, slots = [{"name": "thing", "at": at}], [{"name": "thing", "bone": "thing", "picture": "thing"}]
    dice, sinks = random.Random(id), bit in SINKING
    for i, x in enumerate((-150, -84, 4, 80, 152)):
        bones.append({"name": f"bit{i}", "at": [x, 150 if sinks else -130], "scale": [.8 + i % 3 * .25] * 2})
        slots.append({"name": f"bit{i}", "bone": f"bit{i}", "picture": "bit"})
        move, alpha = drifting(dice, whole, -260 if sinks else 250, 16)
        moves[f"bit{i}"] = {"move": move}
        shown[f"bit{i}"] = {"alpha": alpha}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": whole, "cycle": True, "bones": moves, "slots": shown}}})


def events():
    lines = [line for line in (CONTENT / "tables/events.txt").read_text().splitlines() if not line.startswith("#")]
    return list(csv.DictReader(lines, delimiter="\t"))


def draw(wanted=()):
    for event in events():
        id, color, sign = int(event["id"]), event["colour"], THINGS[event["sign"]]
        if wanted and str(id) not in wanted:
            continue
        icon(f"events/sign/{id}", lambda s: sign(s, color))
        scene = Sketch(400, 480, 2.6, 0)
        page(scene, id, color, sign, event["place"])
        scene.save(f"events/page/{id}")
        moving(id, color, event["moves"], event["how"], event["floats"])


if __name__ == "__main__":
    draw(asked_for([event["id"] for event in events()]))
