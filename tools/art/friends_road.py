"""Old Friends' Road: its places, and the souvenirs that old friends like to find again."""
from icons import *
from scenes import *
from campaign import bridge, cottage, gate, mill, trees
from things import bow_small, button_, frame
from worn import bell_shape, flower_shape

FOLDER = "activities/1395/"
STONE = "#b8adc0"


def stones(s):
    for x, tall in ((-42, 38), (0, 52), (44, 34)):
        s.part(path("M", x - 15, 0, "V", -tall + 12, "Q", x - 15, -tall, x, -tall, "Q", x + 15, -tall, x + 15, -tall + 12, "V 0 Z"), STONE, 4, 1.8)
        s.stroke(path("M", x - 6, -tall + 16, "h 12 m -12 8 h 8"), darker(STONE, .35), 2)


def bell(s):
    for x in (-26, 26):
        s.rope(path("M", x, 2, "V -66"), WOOD, 7)
    s.rope("M -36 -66 H 36", WOOD, 8)
    with s.at(0, -42, 1.5):
        bell_shape(s, GOLD)
    s.part(ellipse(58, 2, 22, 6), "#8fd0e8", 2, 1.2, 1.6)


def inn(s):
    cottage(s)
    lamp_post(s, -26, 2, .5)


def hill(s):
    s.part(path("M -66 4 Q -30 -56 10 -50 Q 50 -44 66 4 Z"), "#9cc47f", 5, 1.8)
    for x, y, w, color in ((-26, -22, 30, CORAL), (10, -36, 34, "#8a6fb0"), (34, -10, 26, GOLD)):
        s.part(box(x - w / 2, y - 18, w, 20, 4), color, 3, 1.6)
        s.stroke(path("M", x - 5, y - 18, "q 5 -8 10 0"), WOOD, 3)


def wall(s):
    tree(s, 20, -16, 1.2, "#74a86f", 4)
    for x, y in ((8, -52), (26, -66), (36, -48)):
        s.part(circle(x, y, 5), CORAL, 1, 1, 1.4)
    for row in range(2):
        for i in range(5):
            s.part(box(-62 + i * 25 + row * 8, -12 - row * 13, 23, 12, 4), STONE, 2, 1.2, 1.4)


def home(s):
    s.glow(0, -30, 80, "#ffe39a", .7)
    gable(s, 0, -8, 92, 40, 38, CORAL, 3)
    door(s, 0, -8, 20, 28)
    for x in (-30, 30):
        window(s, x, -20, 14, 17)
    for x in (-62, 62):
        sky_lantern(s, x, -46, .34)


PLACES = (gate, mill, stones, trees, bell, inn, bridge, hill, wall, home)
NAMES = {trees: "tree"}


def places():
    for place in PLACES:
        s = Sketch(200, 200, 2.1, 0)
        with s.at(100, 130):
            island(s, 0, 0, 172, 60, sum(map(ord, place.__name__)), "#a8cf86", lawn=.13)
            place(s)
        s.save(FOLDER + NAMES.get(place, place.__name__), "windows")


def flower(s):
    s.part(box(14, 8, 68, 80, 6), "#fff6e3", 5, 2.4)
    s.stroke("M 48 78 Q 44 62 48 48", "#6f9a5a", 5)
    flower_shape(s, 48, 38, 13, "#e88fb0")


def photo(s):
    frame(s, "#8fb8e0")


def stub(s):
    s.part(soft([(8, 34), (70, 18), (86, 60), (24, 78)], 4), "#f0c070", 6, 2.4)
    s.stroke("M 62 24 L 74 62", "#a8703a", 3)
    s.part(star(40, 48, 13, round=3), CORAL, 2, 1.4)


def ribbon(s):
    with s.at(0, 0, 2):
        s.part(soft([(20, 24), (12, 44), (20, 40), (24, 26)], 1), "#8a6fd0", 2, 1.2)
        s.part(soft([(28, 24), (36, 44), (28, 40), (24, 26)], 1), "#8a6fd0", 2, 1.2)
        bow_small(s, 24, 22, "#a58fe8")


def button(s):
    button_(s, "#5f9a8a")


def souvenirs():
    for thing in (flower, photo, stub, ribbon, button):
        s = Sketch(96, 96, 2.6, 1.8)
        thing(s)
        s.save(FOLDER + thing.__name__, "windows")


def draw():
    places()
    souvenirs()


if __name__ == "__main__":
    draw()
