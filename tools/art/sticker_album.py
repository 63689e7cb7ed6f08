"""The stickers of the album, each cut out with a white edge, and the page that they are stuck on."""
from things import *

FOLDER = "stick_blessing/"
STICKERS = (("leaf", LEAF), ("blossom branch", "#f5a9c8"), ("magic bean", GOLD), ("white snowdrop", MINT),
            ("warm loaf", WOOD), ("steaming pot", CORAL), ("moon cake", GOLD), ("crystal teapot", "#8fd0f0"),
            ("owl", "#a9825a"), ("white dove", WHITE), ("paw print", CORAL), ("teddy bear", "#c98a5a"),
            ("rocket", CORAL), ("rising sun", "#ffd25a"), ("star", GOLD), ("white moon", "#fff0b8"))


def sticker(number, name, color):
    s = Sketch(112, 112, 2.4, 0)
    with s.at(8, 8):
        s.part(circle(48, 48, 53), "#fffdf6", 5, 2.2)
        s.flat(circle(48, 48, 45), lighter(color, .75))
        with s.at(11, 11, .77):
            THINGS[name](s, color)
    s.save(f"{FOLDER}sticker_{number}", "windows")


def page():
    s = Sketch(730, 620, 2.6, 2.6)
    s.part(box(6, 6, 718, 608, 22), "#6fa88a", 10, 3)
    s.part(box(24, 20, 682, 580, 12), "#fff7e2", 5, 2, 2.8, False)
    for y in (90, 230, 390, 530):
        s.part(circle(14, y, 9), STEEL, 2, 1.4)
    s.save(FOLDER + "page", "windows")


def sheet(s):
    s.part(box(14, 6, 68, 84, 8), "#fffdf6", 6, 2.6)
    for x, y, color in ((32, 26, CORAL), (64, 26, GOLD), (32, 54, MINT), (64, 54, "#8fd0f0")):
        s.part(star(x, y, 13, round=3), color, 2.4, 1.4, 2.4, False)
    s.stroke("M 26 76 H 70", "#d9c9a8", 4)


def draw():
    for number, (name, color) in enumerate(STICKERS, 1):
        sticker(number, name, color)
    page()
    icon(FOLDER + "point", lambda s: THINGS["star"](s, MINT), folder="windows")
    icon("icon/item/sticker_sheet", sheet)


if __name__ == "__main__":
    draw()
