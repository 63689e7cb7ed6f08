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


def point(s):
    s.part(circle(48, 48, 43), "#fffdf6", 5, 2.6)
    with s.at(16, 16, .66):
        THINGS["leaf"](s, LEAF)


def page():
    """Four sets, a row each, with a ticket at the row's end for what the whole row brings."""
    s = Sketch(1016, 548, 2.6, 2.6)
    s.part(box(6, 6, 1004, 536, 22), "#6fa88a", 10, 3)
    s.part(box(26, 17, 970, 512, 12), "#fff7e2", 5, 2, 2.8, False)
    for y in (86, 210, 334, 458):
        s.part(circle(15, y, 9), STEEL, 2, 1.4)
    for row, color in enumerate((LEAF, CORAL, WOOD, "#6f7fd0")):
        y = 28 + row * 124
        s.wash(box(38, y, 946, 116, 14), mix(color, "#fff7e2", .62), mix(color, "#fff7e2", .74))
        for column in range(4):
            s.flat(circle(38 + 78 + 155 * column, y + 48, 44), "#fffaf0", .75)
        s.part(soft([(668, y), (984, y), (984, y + 116), (668, y + 116)], 14), mix(color, "#fff7e2", .86), 4, 2, 2)
        for dot in range(8):
            s.flat(circle(668, y + 9 + dot * 14, 4), mix(color, "#fff7e2", .66))
    s.save(FOLDER + "page", "windows")


def halo():
    """Behind a sticker that has just come."""
    s = Sketch(140, 140, 2.4, 0)
    s.glow(70, 70, 70, "#ffc23d", 1)
    s.part(circle(70, 70, 51), "#ffd25a", 3, 2, 2.2)
    for x, y, size in ((18, 34, 11), (121, 108, 11), (22, 110, 8)):
        s.part(star(x, y, size, size * .4, 4, 1), "#fff3b8", 1, .8, 1.4)
    s.save(FOLDER + "new", "windows")


def sheet(s):
    s.part(box(14, 6, 68, 84, 8), "#fffdf6", 6, 2.6)
    for x, y, color in ((32, 26, CORAL), (64, 26, GOLD), (32, 54, MINT), (64, 54, "#8fd0f0")):
        s.part(star(x, y, 13, round=3), color, 2.4, 1.4, 2.4, False)
    s.stroke("M 26 76 H 70", "#d9c9a8", 4)


def draw():
    for number, (name, color) in enumerate(STICKERS, 1):
        sticker(number, name, color)
    page()
    halo()
    icon(FOLDER + "point", point, folder="windows")
    icon("icon/item/sticker_sheet", sheet)


if __name__ == "__main__":
    draw()
