"""The guide's frames, and the pictures that explain the march."""
from sketch import *


def machine(number, round):
    picture = Sketch(200, 200, 2.4, 2.4)
    picture.rope(box(12, 12, 176, 176, round), GOLD, 9)
    for x, y in ((100, 12), (188, 100), (100, 188), (12, 100)):
        picture.part(star(x, y, 10, tips=4), lighter(GOLD), 1, 1)
    picture.save(f"guide_window/machine{number}", "windows")


def walker(s, x, color, life=None):
    s.part(soft([(x - 34, 190), (x - 22, 128), (x + 22, 128), (x + 34, 190)], 12), color, 4, 2)
    s.part(ellipse(x, 104, 28), lighter(color, .5), 4, 2)
    if life is None:
        return
    s.part(box(x - 44, 40, 88, 18, 9), "#3b3359", 0, 0)
    if life:
        s.flat(box(x - 41, 43, 82 * life, 12, 6), "#8fd06a" if life > .5 else CORAL)


def chest(s, x):
    s.part(box(x - 36, 136, 72, 54, 8), WOOD, 4, 2)
    s.part(box(x - 39, 124, 78, 26, 12), lighter(WOOD, .15), 3, 2)
    s.part(box(x - 8, 142, 16, 20, 4), GOLD, 1.5, 1)


def march(number, paint):
    picture = Sketch(700, 260, 2.6, 2.6)
    picture.flat(box(0, 0, 700, 260, 24), "#cdc3ee")
    picture.flat(box(30, 176, 640, 34, 17), "#e9d7a6")
    paint(picture)
    picture.save(f"march/graphic/img{number}", "windows")


def road(s):
    walker(s, 100, MINT)
    for x in (240, 480):
        walker(s, x, DUSK)
        chest(s, x + 115)


def wounds(s):
    for x, life in ((130, 1), (350, .65), (570, .3)):
        walker(s, x, MINT, life)
    for x in (240, 460):
        s.part(soft([(x - 16, 110), (x + 20, 134), (x - 16, 158)], 5), GOLD, 2, 1.4)


def relief(s):
    walker(s, 200, "#8b869e", 0)
    s.part(soft([(334, 110), (370, 134), (334, 158)], 5), GOLD, 2, 1.4)
    walker(s, 500, CORAL, 1)


def draw():
    machine(1, 30)
    machine(2, 88)
    for number, paint in enumerate((road, wounds, relief), 1):
        march(number, paint)


if __name__ == "__main__":
    draw()
