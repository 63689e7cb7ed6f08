"""The golden hand, which turns crystals into gold: a gauntlet that stands in its own treasure."""
from icons import *


def gauntlet(s):
    """An open hand, its palm towards the player. The wrist stands at (0, 0)."""
    for x, top, turn in ((-27, -128, -9), (-9, -142, -3), (10, -140, 3), (28, -124, 10)):
        with s.at(x, -62, turn=turn):
            s.part(box(-9.5, top + 62, 19, -top - 40, 9.5), GOLD, 4, 2)
            for joint in (.36, .66):  # the plates of a finger
                y = top + 62 - (top + 40) * joint
                s.stroke(path("M -7.5", y, "Q 0", y + 4, "7.5", y), darker(GOLD, .45), 1.8)
    with s.at(38, -44, turn=48):
        s.part(box(-10, -50, 20, 62, 10), GOLD, 4, 2)
        s.stroke(path("M -8 -24 Q 0 -20 8 -24"), darker(GOLD, .45), 1.8)
    s.part(path("M -40 -70 Q -38 -84 -24 -84 H 24 Q 40 -84 42 -66 Q 44 -34 28 -12 H -26 Q -42 -36 -40 -70 Z"),
           GOLD, 7, 2.6)
    s.part(soft([(-36, -14), (36, -14), (48, 34), (-48, 34)], 7), mix(GOLD, CORAL, .22), 6, 2.4)
    s.part(soft([(-39, -20), (39, -20), (42, -7), (-42, -7)], 6), lighter(GOLD, .35), 3, 1.6)
    s.flat(star(0, 10, 11, 5), "#ffe9a8")


def heap(s, coins):
    for x, y, size in coins:
        with s.at(x, y, size):
            s.part(ellipse(0, 7, 22, 11), darker(GOLD, .35), 0, 0)
            s.part(ellipse(0, 0, 22, 11), GOLD, 2.5, 1.6)
            s.part(ellipse(0, 0, 14, 6.5), lighter(GOLD, .3), 0, 0, 1.6, False)


def hand():
    picture = Sketch(260, 250, 2.6, 2.6, origin=(0, 28))
    picture.glow(130, 146, 118, "#ffd66b", 1, behind=True)
    heap(picture, ((66, 214, .95), (196, 212, .95), (96, 204, .9), (166, 204, .9)))
    with picture.at(130, 206):
        gauntlet(picture)
        # The crystal in the palm is what it feeds on.
        picture.glow(0, -48, 34, VIOLET, .9)
        gem(picture, VIOLET, -48, -96, .42)
    heap(picture, ((40, 236, 1), (218, 236, 1), (84, 232, 1.05), (176, 232, 1.05), (130, 238, 1.15),
                   (62, 250, 1), (198, 250, 1), (104, 252, 1.05), (156, 252, 1.05)))
    for x, y, size in ((40, 92, 10), (218, 70, 12), (226, 150, 7), (30, 160, 7)):
        picture.flat(sparkle(x, y, size), "#fffbe0")
    picture.save("golden_hand/hand", "windows")


def draw():
    hand()


if __name__ == "__main__":
    draw()
