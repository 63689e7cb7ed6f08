"""The blossom weeks: what is cooked and folded there, and where the signpost points."""
import random

from things import *

SAKURA = "sakura/"


def outing():
    dial = Sketch(190, 190, 2.6, 2.6)
    dial.part(circle(95, 95, 86), "#c9dba6", 8, 2.8)
    dial.part(circle(95, 95, 70), lighter(WOOD, .35), 4, 2, 2.8, False)
    for turn in range(0, 360, 45):
        with dial.at(95, 95, 1, turn):
            dial.part(circle(0, -78, 4), GOLD, 1, 1, 2)
    dial.save(SAKURA + "dial", "windows")
    arm = Sketch(70, 220, 2.6, 2.6)
    with arm.at(35, 110, 1, -90):
        arm.part(soft([(-78, -17), (44, -17), (44, -30, 3), (100, 0), (44, 30, 3), (44, 17), (-78, 17), (-66, 0)], 4), "#79a8f0", 7, 2.8)
        arm.stroke("M -48 0 H 62", "#eaf3ff", 6)
        arm.part(circle(0, 0, 13), GOLD, 4, 2, 2.8, False)
    arm.save(SAKURA + "arm", "windows")


def wish_sky():
    """A dusk below a blossoming branch, on which wishes float away."""
    s = Sketch(340, 520, 2.6, 0)
    s.add('<clipPath id="pane"><path d="' + box(2, 2, 336, 516, 18) + '"/></clipPath><g clip-path="url(#pane)">')
    s.wash(box(0, 0, 340, 520), "#5a4aa0", "#f3a9c4")
    s.glow(170, 300, 190, "#fff0dc", .8)
    dice = random.Random(4)
    for _ in range(34):
        s.flat(circle(dice.uniform(8, 332), dice.uniform(8, 250), dice.choice((1.2, 1.8, 2.6))), "#fff3d6", dice.uniform(.5, 1))
    s.part(flow([(-30, 420), (90, 396), (230, 412), (380, 390), (380, 560), (-30, 560)], tension=.6), "#6f5a9c", 8, 2.4)
    s.rope("M -10 70 C 80 66 150 40 250 6 M 110 56 Q 130 84 170 92", "#6a4658", 11)
    for x, y, size in ((30, 62, 15), (78, 74, 17), (120, 44, 16), (168, 94, 16), (206, 28, 15), (140, 70, 12), (246, 10, 16), (50, 90, 11)):
        flower_shape(s, x, y, size, "#ffd3e2")
    for x, y, turn in ((60, 210, 20), (286, 170, -30), (250, 330, 60), (40, 350, -10), (300, 70, 40)):
        with s.at(x, y, .16, turn):
            s.flat(path("M 0 44 C -38 16 -30 -34 -8 -42 L 0 -30 L 8 -42 C 30 -34 38 16 0 44 Z"), "#ffd9e6", .9)
    s.add("</g>")
    s.stroke(box(2, 2, 336, 516, 18), INK, 3)
    s.save(SAKURA + "wish_sky", "windows")


def draw():
    wish_sky()
    outing()


if __name__ == "__main__":
    draw()
