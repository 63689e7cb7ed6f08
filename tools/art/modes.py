"""The signs of the modes that share a place at home, each with one of its own."""
from icons import BRONZE, energy, icon
from monsters import kinds
from things import *

SIGNS = {"march": ("buckled boots", BRONZE), "endless_defence": ("sand glass", CORAL), "memories": ("gilded frame", GOLD),
         "conquer_school": ("school bell", GOLD)}
# Whose head, and where its feet would be
BOSSES = {"world_boss": ("the_gloom_king", 46, 88, .86), "nian": ("the_nian", 44, 84, .54),
          "lantern_thief": ("the_lantern_thief", 50, 86, .74)}


def draw():
    for name, (sign, color) in SIGNS.items():
        def thing(s):
            with s.at(6, 5, .9):
                THINGS[sign](s, color)
        icon("icon/function/" + name, thing, 80)
    icon("icon/function/spirit_trial", lambda s: energy(s, "#6f8fe8", "#b9e6ff"), 80)
    cast = {kind.file: kind for kind in kinds()}
    for name, (boss, *place) in BOSSES.items():
        def head(s):
            with s.at(*place):
                cast[boss].pose(s)
        icon("icon/function/" + name, head, 80)


if __name__ == "__main__":
    draw()
