"""Wheels of fortune: eight fields that turn, and what stands around them.

A wheel is 560 wide. Its fields are those of its prizes, the first of them on top.
"""
from things import *

FOLDER = "activities/draws/wheel/"
MIDDLE, FIELDS = 300, 8  # of a sketch of 600 x 600

WHEELS = {
    "1389_1": ("#8d7be0", "#f3ecff", "#b7a6f2", "#fff3d6"),
    "1389_2": ("#5a4bb8", "#ffe9ae", "#8a78dc", "#fff6dc"),
    "1100_1": ("#f7a64f", "#fff4d4", "#fbd06a", "#ffe9c4"),
    "1387_1": ("#8ccb74", "#fbfae2", "#c2e59a", "#ffeef2"),
}


def on_ring(radius, degrees):
    angle = math.radians(degrees)
    return MIDDLE + radius * math.sin(angle), MIDDLE - radius * math.cos(angle)


def ring(outer, inner):
    """The inner edge runs the other way round, so that it is a hole."""
    return path(circle(MIDDLE, MIDDLE, outer), "M", MIDDLE - inner, MIDDLE, "a", inner, inner, "0 1 0", 2 * inner, 0, "a", inner, inner, "0 1 0", -2 * inner, 0, "Z")


def fields(colors):
    """All that turns is lit from its middle, so that no shadow turns along."""
    s = Sketch(600, 600, 2.8, 0)
    for i in range(FIELDS):
        start, end = (on_ring(274, (i + side) * 360 / FIELDS) for side in (-.5, .5))
        s.flat(path("M", MIDDLE, MIDDLE, "L", *start, "A 274 274 0 0 1", *end, "Z"), colors[i % 4])
    s.glow(MIDDLE, MIDDLE, 250, WHITE, .55)
    for i in range(FIELDS):
        s.stroke(path("M", *on_ring(60, (i + .5) * 360 / FIELDS), "L", *on_ring(272, (i + .5) * 360 / FIELDS)), width=3)
    s.stroke(circle(MIDDLE, MIDDLE, 258), WHITE, 4, .5)
    for i in range(FIELDS):
        x, y = on_ring(258, (i + .5) * 360 / FIELDS)
        s.flat(circle(x, y, 10), INK)
        s.flat(circle(x, y, 7), GOLD)
        s.flat(circle(x, y, 3.4), "#fff0b8")
    return s


def rim():
    s = Sketch(600, 600, 3, 2)
    s.part(ring(294, 268), GOLD, 6, 3)
    for i in range(24):
        x, y = on_ring(281, i * 15 + 7.5)
        s.glow(x, y, 15, "#fff3b0", .8)
        s.flat(circle(x, y, 5), "#fffbe6" if i % 2 else "#ff9a86")
        s.stroke(circle(x, y, 5), width=1.6)
    return s


def hub(mark):
    s = Sketch(160, 160, 3, 2)
    s.part(circle(80, 80, 70), GOLD, 6, 3)
    s.part(circle(80, 80, 56), "#fffaf0", 4, 2, 3, False)
    with s.at(80, 80, 1.12), s.at(-48, -48):
        mark(s)
    return s


def moon_mark(s):
    s.flat(circle(48, 48, 46), "#5a4bb8")
    s.part("M 56 16 A 33 33 0 1 0 80 62 A 29 29 0 0 1 56 16 Z", "#fff0b8", 4, 2, 2.6, False)
    for x, y, size in ((70, 34, 8), (80, 50, 5)):
        s.flat(sparkle(x, y, size), WHITE)


def sun_mark(s):
    s.flat(circle(48, 48, 46), "#8fd0f5")
    s.part(star(48, 48, 42, 29, 12, 3), "#f7a13d", 3, 2, 2.6, False)
    s.part(circle(48, 48, 23), "#ffe27a", 4, 2, 2.4, False)


def flower_mark(s):
    for i in range(10):
        with s.at(turn=i * 36, about=(48, 48)):
            s.part(ellipse(48, 12, 11, 15), "#f59ac0" if i % 2 else "#ffd0e0", 3, 1.8, 2.4)
    clock_face(s, 48, 48, 30)


def pointer():
    s = Sketch(84, 110, 3, 2.4)
    s.part(path("M 42 104 L 14 44 A 30 30 0 1 1 70 44 Z"), RED, 6, 3)
    s.part(circle(42, 34, 14), GOLD, 3, 1.6, 2.8, False)
    return s


def stand():
    """Two legs that reach out below the wheel, and a plank."""
    s = Sketch(760, 240, 3, 2)
    for flip in (False, True):
        with s.at(380, 0, flip=flip):
            s.part(soft([(150, 0), (206, 0), (328, 214), (262, 214)], 8), WOOD, 8, 3)
    s.part(box(30, 200, 700, 32, 12), darker(WOOD, .12), 6, 3)
    return s


def draw():
    for name, colors in WHEELS.items():
        fields(colors).save(FOLDER + "fields_" + name, "windows")
    for activity, mark in ((1389, moon_mark), (1100, sun_mark), (1387, flower_mark)):
        hub(mark).save(f"{FOLDER}hub_{activity}", "windows")
    for paint in (rim, pointer, stand):
        paint().save(FOLDER + paint.__name__, "windows")


if __name__ == "__main__":
    draw()
