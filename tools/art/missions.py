"""What the activities with missions show: pendants, tokens, and the places that a player who returns sees again."""
from badges import write
from icons import *
from scenes import cloud, sky_lantern

PENDANTS = (("moon", "#8f9de8", lambda s: s.part(path("M 54 46 A 16 16 0 1 0 62 72 A 20 20 0 0 1 54 46 Z"), CREAM, 2, 1, 2.4, False)),
            ("sun", "#f39a3d", lambda s: s.part(star(48, 62, 17, 10, 10, 2), "#ffe27a", 2, 1, 2.4, False)),
            ("leaf", "#6fbf7f", lambda s: s.part(path("M 34 74 Q 32 48 62 48 Q 64 76 34 74 Z"), "#d6f5b0", 2, 1, 2.4, False)),
            ("wave", "#4aa3d8", lambda s: s.stroke("M 30 66 Q 38 52 47 62 Q 56 72 66 58", WHITE, 6)),
            ("flame", "#e5594f", lambda s: s.part(drop(48, 60, 15), "#ffd27a", 2, 1, 2.4, False)),
            ("star", "#a97fe0", lambda s: s.part(star(48, 62, 17), "#fff0b8", 2, 1, 2.4, False)))


def pendant(s, color, sign):
    s.stroke("M 12 4 C 16 30 34 34 48 40 C 62 34 80 30 84 4", GOLD, 5)
    s.part(circle(48, 62, 30), GOLD, 6, 2.8)
    s.part(circle(48, 62, 23), color, 4, 0, 2.6, False)
    sign(s)


def token(s):
    coin(s, BRONZE)
    s.part(star(46, 46, 19, round=3), "#ffe9b0", 3, 1.6, 2.6, False)


def points(s):
    s.part(circle(48, 48, 36), "#8ad27a", 6, 2.6)
    s.part(star(48, 48, 25, round=3), CREAM, 4, 1.6, 2.6, False)


def seal_energy(s):
    s.part(star(48, 48, 42, 34, 12, 4), "#ac92e9", 5, 2.6)
    bolt(s)


PLACES = (("YOUR HEROES", "#7a8ff0", "#ffd9c0", helmet), ("THE LIBRARY", "#5fa39a", "#ffe9b8", open_book),
          ("SUPER HEROES", "#a06fc9", "#ffd0e0", crown))


def place_again(number, words, top, bottom, sign):
    scene = Sketch(560, 132, 2.6, 0)
    scene.part(box(3, 3, 554, 126, 18), top, 0, 0)
    scene.wash(box(9, 9, 542, 114, 13), top, bottom)
    for x, y, width in ((330, 104, 130), (500, 92, 90), (230, 112, 100)):
        cloud(scene, x, y, width, "#ffffff", .5, number)
    scene.glow(112, 66, 62, "#fff3cc", .9)
    sky_lantern(scene, 36, 50, .7)
    with scene.at(112, 66, 1.06), scene.at(-48, -48):
        sign(scene)
    scene.save(f"activities/recall_{number}")
    caption = Sketch(300, 60, 2.6, 0)
    write(caption, words, 150, 44, 300 / max(12, len(words)) * 1.1, CREAM)
    caption.save(f"activities/recall_word_{number}")


def draw():
    for number, (_, color, sign) in enumerate(PENDANTS, 1):
        icon(f"icon/item/pendant_{number}", lambda s: pendant(s, color, sign))
    icon("icon/item/bargain_token", token)
    icon("activities/points", points)
    icon("activities/seal_energy", seal_energy)
    for number, place in enumerate(PLACES, 1):
        place_again(number, *place)


if __name__ == "__main__":
    draw()
