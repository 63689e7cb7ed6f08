"""The school: the boards of its subjects, its signs, and the light in which a course gains a colour."""
from hero_detail import burst, picture
from sheet import *


def sword(pen):
    with pen.at(0, 0, turn=45):
        pen.part(soft([(0, -22), (5, -15), (5, 8), (-5, 8), (-5, -15)], 1), STEEL, 2, 1)
        pen.part(box(-2.5, 10, 5, 11, 2), WOOD, 0, 0)
        pen.part(box(-10, 6, 20, 5, 2), GOLD, 0, 0)


def note(pen):
    pen.rope(path("M 2 11 V -16 Q 6 -8 13 -8"), CREAM, 3.5)
    pen.part(ellipse(-4, 11, 8, 6.5), CREAM, 2, 1)


SUBJECTS = {1: (CORAL, sword), 2: (LAVENDER, lambda pen: pen.part(star(0, 1, 19, 9), GOLD, 2, 1)),
            3: (LEAF, lambda pen: pen.part(heart(0, 1, 16), CORAL, 2, 1)), 4: ("#5fa8d8", note)}


def emblem(pen, subject, x, y, size):
    color, paint = SUBJECTS[subject]
    with pen.at(x, y, size):
        pen.part(circle(0, 0, 28), darker(color, .35), 3, 1.6)
        paint(pen)


def book(pen, x, y, width, height, color):
    pen.part(box(x, y, width, height, 2.5), color, 1.5, 1, 1.6)
    pen.flat(box(x + width * .22, y + height * .22, width * .56, height * .16, 1), CREAM)


def subjects():
    for subject, (color, _) in SUBJECTS.items():
        def board(pen):
            pen.part(box(4, 4, 296, 264, 18), color, 5, 2)
            pen.part(box(12, 70, 280, 190, 12), PARCHMENT, 0, 0, 2, False)
            emblem(pen, subject, 42, 37, .88)
        picture(f"course/main/subject/{subject}", 304, 272, board)
        picture(f"course/course_list/subject_{subject}", 68, 68, lambda pen: emblem(pen, subject, 34, 34, 1))


def signs():
    def frame(pen):
        pen.stroke(box(4, 4, 88, 88, 16), INK, 8)
        pen.stroke(box(4, 4, 88, 88, 16), "#ffe08a", 4.5)
    picture("course/main/select", 96, 96, frame)
    picture("course/mask", 96, 96, lambda pen: pen.flat(box(1, 1, 94, 94, 14), INK, .6))
    picture("course/hero_list/course_icon", 26, 30, lambda pen: book(pen, 4, 4, 18, 22, MINT))
    def hourglass(pen):
        pen.part(soft([(8, 7), (26, 7), (19, 20), (26, 33), (8, 33), (15, 20)], 2), SKY, 0, 0, 1.6)
        pen.flat(soft([(17, 23), (22, 31), (12, 31)], 1), GOLD)
        for y in (4, 32):
            pen.part(box(5, y, 24, 4, 2), WOOD, 0, 0, 1.6)
    picture("course/main/hourglass", 34, 40, hourglass)
    picture("course/main/link", 20, 34, lambda pen: pen.part(box(6, 4, 8, 26, 4), GOLD, 1.5, 1, 1.4, False))
    for name, color in (("ring_back", "#d9c6a0"), ("ring", LEAF)):
        picture("course/course_info/" + name, 88, 88, lambda pen: pen.stroke(circle(44, 44, 37), color, 10))
    def seal(pen):
        pen.part(star(120, 120, 114, 104, 20, 5), GOLD, 4, 2)
        pen.part(circle(120, 120, 94), CREAM, 0, 0, 2, False)
    picture("course/course_list/seal", 240, 240, seal)
    def crate(pen):
        for x, y, color in ((22, 24, CORAL), (40, 16, MINT), (58, 22, LAVENDER)):
            book(pen, x, y, 17, 40, color)
        pen.part(box(14, 48, 68, 34, 5), WOOD, 3, 1.6)
        pen.part(box(37, 57, 22, 13, 3), PARCHMENT, 0, 0, 1.6, False)
    picture("course/book_store/icon_box", 96, 96, crate)
    def desk(pen):
        pen.glow(80, 28, 26, GOLD, .8, True)
        for x in (16, 84):
            pen.part(box(x, 68, 9, 34, 2), darker(WOOD, .15), 0, 0)
        pen.part(box(14, 50, 44, 11, 2), CORAL, 1.5, 1)
        pen.part(box(18, 39, 36, 11, 2), MINT, 1.5, 1)
        pen.part(box(75, 38, 10, 23, 2), CREAM, 1.5, 1)
        pen.part(drop(80, 28, 6), GOLD, 0, 0, 1.4, False)
        pen.part(box(6, 60, 98, 11, 4), WOOD, 2, 1)
    picture("course/studyroom/desk", 110, 108, desk)


def draw():
    subjects()
    signs()
    burst("course/effect_object", GOLD, 100, 30, 14, .9)


if __name__ == "__main__":
    draw()
