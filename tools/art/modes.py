"""The signs of what shares a place or a menu at home: each has one of its own."""
from icons import BRONZE, blade, energy, icon
from monsters import kinds
from things import *

SIGNS = {"march": ("buckled boots", BRONZE), "endless_defence": ("sand glass", CORAL), "memories": ("gilded frame", GOLD),
         "conquer_school": ("school bell", GOLD), "gift_code": ("price tag", CORAL)}
# Whose head, and where its feet would be
BOSSES = {"world_boss": ("the_gloom_king", 46, 88, .86), "nian": ("the_nian", 46, 84, .5),
          "lantern_thief": ("the_lantern_thief", 54, 86, .68)}


def trials(s):
    """A blade in its stone, for whoever dares."""
    blade(s, 0, -4, .88, 180)
    s.part(soft([(2, 92), (14, 72), (40, 62), (72, 66), (94, 92)], 8), "#9aa3bf", 6, 2.8)


def draw():
    for name, (sign, color) in SIGNS.items():
        def thing(s):
            with s.at(6, 5, .9):
                THINGS[sign](s, color)
        icon("icon/function/" + name, thing, 80)
    icon("icon/function/trials", trials, 80)
    icon("icon/function/spirit_trial", lambda s: energy(s, "#6f8fe8", "#b9e6ff"), 80)
    cast = {kind.file: kind for kind in kinds()}
    for name, (boss, *place) in BOSSES.items():
        def head(s):
            with s.at(*place):
                cast[boss].pose(s)
        icon("icon/function/" + name, head, 80)


if __name__ == "__main__":
    draw()
