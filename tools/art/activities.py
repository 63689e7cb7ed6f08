"""The activity centre: the plates of its list, the activities' signs, and the isles on their pages."""
from icons import *
from scenes import island, sky_lantern, tree


def hourglass(s):
    s.part(path("M 27 14 H 69 Q 69 38 53 48 Q 69 58 69 82 H 27 Q 27 58 43 48 Q 27 38 27 14 Z"), SKY, 4, 2.4)
    s.flat(path("M 35 30 H 61 Q 57 41 48 46 Q 39 41 35 30 Z"), GOLD)
    s.flat(path("M 32 80 Q 36 66 48 62 Q 60 66 64 80 Z"), GOLD)
    s.stroke(path("M 48 46 V 63"), GOLD, 2)
    for y in (4, 80):
        s.part(box(18, y, 60, 12, 5), WOOD, 3, 1.6)


def seven(s):
    calendar(s, lambda s: s.rope(path("M 35 53 H 61 L 45 80"), CORAL, 7))


def crystals(s):
    for color, x, y, size, turn in ((PINK, -24, 14, .62, -20), (AQUA, 25, 16, .58, 18), (VIOLET, 0, 0, .92, 0)):
        gem(s, color, x, y, size, turn)


def parcel(s):
    gift(s, VIOLET)


SIGNS = {"week": seven, "hourglass": hourglass, "parcel": parcel, "sapling": potted_flower}


def page(name, middle, left, right, light):
    """One great thing and two small ones, each drawn as an icon is, on an isle of their own."""
    scene = Sketch(400, 480, 2.6, 0)
    scene.glow(200, 210, 196, light, .9)
    for x, y, size in ((52, 96, .8), (346, 62, 1), (356, 190, .6)):
        sky_lantern(scene, x, y, size)
    island(scene, 200, 322, 364, 140, sum(map(ord, name)), lawn=.11)
    tree(scene, 66, 312, .5)
    for paint, x, foot, size in ((middle, 204, 322, 2.3), (left, 92, 346, .95), (right, 310, 344, 1)):
        with scene.above(), scene.at(x, foot, size), scene.at(-48, -92):
            paint(scene)
    for x, y, size in ((112, 70, 11), (292, 110, 8), (30, 200, 7)):
        scene.flat(sparkle(x, y, size), "#fffbe0")
    scene.save("activities/page_" + name)


def plate(name, color, width, height, top):
    picture = Sketch(230, 104 if top else height, 2.4, 0)
    picture.part(box(2, top + 2, width - 4, height - 4, 16), color, 5, 2.4)
    picture.stroke(box(8, top + 8, width - 16, height - 16, 11), lighter(color, .5), 1.4, .6)
    picture.save("activities/" + name)


def seal(s, color):
    s.part(star(48, 48, 46, 38, 12, 4), color, 4, 2)


def stamp(s):
    seal(s, "#6fbf7f")
    s.stroke(path("M 29 50 L 43 63 L 68 35"), CREAM, 10)


def forever(s):
    seal(s, AQUA)
    s.stroke(path("M 48 48 C 58 30 76 34 76 48 C 76 62 58 66 48 48 C 38 30 20 34 20 48 C 20 62 38 66 48 48"),
             CREAM, 8)


def finished(s):
    seal(s, STEEL)
    s.stroke(path("M 28 48 H 68"), INK, 10)


def draw():
    plate("common_activity", LAVENDER, 204, 88, 2)
    plate("common_activity_0", GOLD, 230, 112, 0)
    for name, paint in SIGNS.items():
        icon("activities/sign_" + name, paint)
    for name, paint, size in (("stamp", stamp, 76), ("stamp_small", stamp, 52), ("forever", forever, 34),
                              ("finished", finished, 34)):
        icon("activities/" + name, paint, size)
    page("lanterns", gift, parcel, lambda s: gift(s, MINT, CORAL), "#ffd9a0")
    page("calendar", calendar, gift, coin, "#ffe9a8")
    page("clock", hourglass, coin, energy, "#b8e4ff")
    page("crystals", crystals, chest, lambda s: pouch(s, CORAL), "#d9b8ff")


if __name__ == "__main__":
    draw()
