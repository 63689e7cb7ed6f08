"""Master Orrin's Exams: the head of each paper, and the notes that help."""
from icons import *
from campaign import shelf, toadstool
from scenes import *
from things import clock_face, quill

FOLDER = "tutor/"
PAPER = "#fff6e3"


def sums(s):
    clock_face(s, -34, 0, 34)
    for i, row in enumerate(("M 20 -26 h 44", "M 20 -8 h 30", "M 20 10 h 44")):
        s.stroke(row, "#9c548f", 6)
    s.stroke("M 12 30 H 72", WOOD, 5)


def botany(s):
    for x, size, color in ((-44, 1, CORAL), (0, 1.5, "#9c548f"), (44, .9, GOLD)):
        toadstool(s, x, 40, size, color)


def silence(s):
    with s.at(-36, 44):
        shelf(s, 0, 0, 3, 5)
    with s.at(4, -38, .8):
        quill(s, "#9c548f")


def stonework(s):
    for x, y, w in ((-56, 18, 54), (2, 18, 56), (-30, -10, 58), (-8, -38, 40)):
        s.part(box(x, y, w, 27, 6), "#b8adc0", 4, 2)


def question_(s):
    s.glow(0, 0, 76, "#ffe39a", .8)
    with s.at(-48, -50):
        question(s, "#9c548f")


def paper(name, paint, color):
    s = Sketch(196, 150, 2.4, 0)
    s.part(box(6, 6, 184, 138, 12), color, 6, 2.4)
    with s.at(98, 75):
        paint(s)
    s.save(FOLDER + name, "windows")


def notes(name, color):
    s = Sketch(120, 120, 2.8, 2.2)
    with s.at(0, 0, 1.2):
        s.part(soft([(22, 14), (80, 10), (84, 84), (26, 90)], 6), color, 6, 2.6)
        s.part(soft([(28, 82), (82, 77), (84, 84), (29, 90)], 2), PAPER, 2, 1.4)
        s.part(soft([(34, 26), (70, 23), (71, 42), (35, 45)], 4), PAPER, 2, 1.6)
        s.stroke("M 41 33 L 64 31 M 41 39 L 58 37", WOOD, 2.4)
        s.part(star(54, 62, 11, round=2), GOLD, 2, 1.4)
    s.save(FOLDER + name, "windows")


def draw():
    paper("exam1", sums, "#f6e4c4")
    paper("exam2", botany, "#dcebc6")
    paper("exam3", silence, "#e3d8ee")
    paper("exam4", stonework, "#d8e2ea")
    paper("exam5", question_, "#f4d4d0")
    notes("book1", "#c9483f")
    notes("book2", "#8a6fb0")


if __name__ == "__main__":
    draw()
