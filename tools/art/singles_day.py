"""Two by Two: the mittens, letters for two, and hearts."""
from icons import *
from things import THINGS

FOLDER, ROSE = "single_day/", "#e983a4"


def drawn(name, size, paint):
    """Lines stay as thin as on small pictures."""
    thin = min(1, 110 / size)
    icon(FOLDER + name, paint, size, "windows", 3.2 * thin, 2.6 * thin)


def draw():
    drawn("mittens", 190, lambda s: THINGS["paired mittens"](s, ROSE))
    drawn("letter", 170, lambda s: THINGS["envelope"](s, ROSE))
    for name, size in (("heart", 62), ("little_heart", 34)):
        drawn(name, size, lambda s: s.part(heart(48, 48, 40), "#f0708f", 7, 3.4))


if __name__ == "__main__":
    draw()
