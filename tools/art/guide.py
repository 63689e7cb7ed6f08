"""The guide's frames, and the pictures that explain the march."""
import monsters
import people
from pose import pose, skeleton
from sketch import *

HEROES = people.figures()
KINDS = {kind.file: kind for kind in monsters.kinds()}


def machine(number, round):
    picture = Sketch(200, 200, 2.4, 2.4)
    picture.rope(box(12, 12, 176, 176, round), GOLD, 9)
    for x, y in ((100, 12), (188, 100), (100, 188), (12, 100)):
        picture.part(star(x, y, 10, tips=4), lighter(GOLD), 1, 1)
    picture.save(f"guide_window/machine{number}", "windows")


def walker(s, x, who, life=None, fallen=False):
    """A hero by name, or a kind of monster."""
    s.flat(ellipse(x, 192, 40, 8), INK, .18)
    with s.above(), s.at(x, 192, .74 if who in HEROES else 1):
        if who in HEROES:
            pose(s, HEROES[who], skeleton(f"skeletons/heroes/{who}/{who}"), mood="hurt" if fallen else "calm")
        else:
            with s.at(flip=True):
                KINDS[who].pose(s)
    if life is None:
        return
    s.part(box(x - 44, 14, 88, 18, 9), "#3b3359", 0, 0)
    if life:
        s.flat(box(x - 41, 17, 82 * life, 12, 6), "#8fd06a" if life > .5 else CORAL)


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
    walker(s, 90, "wren")
    for x, foe in ((250, "pilfer"), (508, "cairn")):
        walker(s, x, foe)
        chest(s, x + 122)


def arrow(s, x, color=GOLD):
    s.part(soft([(x, 96), (x + 32, 118), (x, 140)], 5), color, 2, 1.4)


def wounds(s):
    for x, life in ((120, 1), (350, .65), (580, .3)):
        walker(s, x, "isolde", life, life < .5)
    for x in (220, 450):
        arrow(s, x)


def relief(s):
    walker(s, 190, "isolde", 0, True)
    arrow(s, 334)
    walker(s, 500, "ash", 1)


def draw():
    machine(1, 30)
    machine(2, 88)
    for number, paint in enumerate((road, wounds, relief), 1):
        march(number, paint)


if __name__ == "__main__":
    draw()
