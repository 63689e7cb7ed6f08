"""The blossom weeks: what is cooked and folded there, and where the signpost points."""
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


def draw():
    outing()


if __name__ == "__main__":
    draw()
