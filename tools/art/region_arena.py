"""The shields of the region arena's levels, and the signs of its casual matches and its playoffs."""
from icons import AQUA, BRONZE, SILVER, VIOLET, crossed_swords, crown, gem, icon, shield, trophy
from sketch import *


def crystal_shield(s):
    shield(s, AQUA, False)
    gem(s, "#e8fbff", 0, 0, .42)


def crown_shield(s):
    shield(s, VIOLET, False)
    crown(s, GOLD, 0, -3, .46)


def draw():
    for level, color in enumerate(("#8d94a3", BRONZE, SILVER, "#f0a82e"), 1):
        icon(f"region_arena/level{level}", shield, 160, color=color)
    icon("region_arena/level5", crystal_shield, 160)
    icon("region_arena/level6", crown_shield, 160)
    icon("region_arena/casual", crossed_swords, 160)
    icon("region_arena/cup", trophy, 200)
