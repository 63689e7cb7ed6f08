"""The signs of the arena's modes, their cards in the schedule, and the leader's mark."""
from icons import AQUA, VIOLET, banner, blade, crossed_swords, crown, icon, question, shield
from sketch import *
from ui import BLUE, RED


def resting(s):
    shield(s, BLUE, False)
    s.rope(path("M 20 78 L 76 18"), RED, 12)


def mirrors(s):
    for x, size, color in ((-26, .62, lighter(AQUA)), (26, .62, lighter(AQUA)), (0, .86, AQUA)):
        shield(s, color, True, x, 0, size)


def trio(s):
    for x, turn in ((-22, -16), (22, 16), (0, 0)):
        blade(s, x, 2, .88, turn)


# By ArenaModeType; the first is for modes that are still to come.
MODES = ((question, "#8d86b8"), (resting, "#7c8fd0"), (banner, "#5fa88f"), (crown, "#d99a4e"),
         (mirrors, VIOLET), (crossed_swords, "#d9706c"), (trio, "#5aa6cf"))


def card(number, sign, color):
    width = 172 if number else 132
    s = Sketch(width, 236)
    s.part(box(4, 4, width - 8, 228, 16), color, 5, 2.4)
    if number:
        s.flat(box(14, 168, width - 28, 52, 10), darker(color, .25))
    with s.above(), s.at(width / 2 - 48, 28 if number else 70):
        sign(s)
    s.save(f"arena/mode/schedule/bg_item{number}", "windows")


def draw():
    icon("arena/mode/lead_icon", crown, 44, "windows", 4, 3)
    for number, (sign, color) in enumerate(MODES):
        icon(f"arena/mode/schedule/title{number}", sign, 104, "windows")
        card(number, sign, color)


if __name__ == "__main__":
    draw()
