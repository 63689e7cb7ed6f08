"""The pumpkin that watches over what the academy brews."""
from things import *


def draw():
    s = Sketch(280, 290, 2.6, 2.6)
    s.glow(140, 150, 138, "#ffb35c", .7, behind=True)
    with s.at(20, 30, 2.5):
        THINGS["grinning pumpkin"](s, "#f39a3d")
    for x, y, size in ((40, 50, 11), (238, 66, 9), (226, 250, 12), (34, 236, 8)):
        s.flat(sparkle(x, y, size), "#fff0b8", .9)
    s.save("halloween/pumpkin", "windows")


if __name__ == "__main__":
    draw()
