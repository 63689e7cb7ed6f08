"""Whose Voice Is It: the actors behind their masks, and the plates with their names."""
from icons import *

FOLDER = "cv_link/"


def mask(color, mouth, eyes="M 26 42 q 8 -9 16 0 M 54 42 q 8 -9 16 0", extra=None):
    """A player's mask on a ribbon; the mouth tells how the actor speaks."""
    def paint(s):
        s.stroke(path("M 12 40 Q -2 62 10 84 M 84 40 Q 98 62 86 84"), darker(color, .25), 6)
        s.part(path("M 14 20 Q 48 4 82 20 Q 90 62 48 92 Q 6 62 14 20 Z"), color, 7, 3)
        s.flat(path("M 22 24 Q 36 16 50 16 Q 30 24 24 44 Z"), WHITE, .5)
        s.stroke(path(eyes), INK, 4.4)
        for x in (24, 72):
            s.flat(ellipse(x, 54, 7, 4.5), darker(color, .2), .7)
        mouth(s)
        if extra:
            extra(s)
    return paint


def lips(shape, width=4.4):
    return lambda s: s.stroke(path(shape), INK, width)


def open_mouth(shape):
    def paint(s):
        s.part(path(shape), "#8a3348", 2, 2)
    return paint


def hush(s):
    s.stroke(path("M 40 66 h 16"), INK, 4)
    s.part(path("M 44 92 V 56 q 4 -7 8 0 V 92 Z"), "#f7d9bd", 2, 2)


def note(x, y, size=1.0):
    def paint(s):
        with s.at(x, y, size):
            s.stroke(path("M 8 22 V 2 l 12 4"), INK, 3.4)
            s.flat(ellipse(4, 23, 5, 4), INK)
    return paint


ACTORS = {
    "cordelia": mask("#ffc36b", open_mouth("M 30 58 Q 48 64 66 58 Q 62 80 48 80 Q 34 80 30 58 Z"), "M 24 44 q 9 -12 18 0 M 54 44 q 9 -12 18 0"),
    "hollis": mask("#7f8fd0", open_mouth("M 40 60 Q 48 56 56 60 Q 60 80 48 82 Q 36 80 40 60 Z"), "M 24 40 h 18 M 54 40 h 18"),
    "ivy": mask("#8fd0a0", open_mouth("M 48 58 a 9 10 0 1 1 -.1 0 Z"), "M 24 40 q 9 8 18 0 M 54 40 q 9 8 18 0", note(70, 2, .9)),
    "barnaby": mask("#c9a98a", lips("M 30 68 q 6 -8 12 0 t 12 0 t 12 0"), "M 24 42 q 8 -9 18 2 M 54 44 q 8 -11 18 -2"),
    "rosalind": mask("#e58aa0", lips("M 34 68 H 62 l 4 3"), "M 24 36 L 42 42 M 72 36 L 54 42"),
    "jasper": mask("#6fcbe0", lips("M 28 64 L 38 74 L 48 62 L 58 74 L 70 58"), "M 24 44 q 9 -12 18 0 M 56 40 h 14"),
    "saffron": mask("#b49ae8", hush, "M 24 42 h 16 M 56 42 h 16"),
}


def plate(name, color):
    picture = Sketch(170, 58, 2.4, 2.2)
    picture.part(path("M 6 6 H 164 L 156 28 L 164 50 H 6 L 14 28 Z"), color, 5, 2.4)
    picture.stroke(path("M 20 12 H 150"), WHITE, 2.4, .5)
    picture.save(FOLDER + name, "windows")


def stage():
    """The hall where the heroes speak: curtains, and a shell that carries every whisper."""
    scene = Sketch(1280, 720, 2.4, 0)
    scene.wash(box(0, 0, 1280, 720), "#4a3f86", "#8a6bb0")
    scene.glow(640, 250, 520, "#ffe0b0", .5)
    for i in range(13):
        turn = -66 + i * 11
        with scene.at(640, 600, 1, turn):
            scene.part(path("M -30 0 Q -66 -330 0 -470 Q 66 -330 30 0 Z"), "#7262ae" if i % 2 else "#8070bc", 6, 2)
    scene.part(box(-10, 590, 1300, 140, 4), "#7a5648", 6, 2)
    for i in range(9):
        scene.stroke(path("M", i * 160, 596, "L", i * 180 - 80, 720), INK, 2, .25)
    for side, flip in ((0, 1), (1280, -1)):
        for i in range(5):
            x = side + flip * (i * 44 - 10)
            scene.part(path("M", x, -10, "q", flip * 64, 0, flip * 60, 0, "q", flip * (10 - i * 6), 360, flip * (-20 - i * 8), 740,
                            "h", flip * -60, "Z"), mix("#a83a5a", "#7a2a4a", i / 6), 5, 2)
    scene.part(path("M -10 -10 H 1290 V 60 " + " ".join(f"q -40 44 -80 0" for _ in range(16)) + " Z"), "#c24a68", 6, 2.2)
    scene.save(FOLDER + "stage", "windows")


def draw():
    stage()
    for name, paint in ACTORS.items():
        icon(FOLDER + name, paint, folder="windows")
    for name, color in (("name", "#b49ae8"), ("name_right", "#7fd0a0"), ("name_wrong", "#ef8a8a")):
        plate(name, color)


if __name__ == "__main__":
    draw()
