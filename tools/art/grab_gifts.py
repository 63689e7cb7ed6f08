"""Gifts to grab: red letters, lucky packets and kites."""
from icons import *
from tasks import sparks

EFFECTS = "skeletons/ui_effect/effect_redpacket/"


def draw():
    sparks(EFFECTS + "effect_redpacket1", 14, 165)  # around what is still closed
    sparks(EFFECTS + "effect_redpacket2", 9, 96)    # behind the crystals


if __name__ == "__main__":
    draw()
