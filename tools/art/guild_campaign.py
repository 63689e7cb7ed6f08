"""The rays that turn behind a player who has broken a record of the guild's campaign."""
from battle_effects import Effect
from sheet import *


def draw():
    def rays(pen):
        pen.glow(0, 0, 112, "#ffd35c", .7)
        pen.flat(star(0, 0, 116, 34, 12, 1), "#ffc23c", .45)

    name = "skeletons/ui_effect/common_effect_spin3/common_effect_spin3"
    light = Effect(4)
    light.part("rays", (0, 0), turn=((0, 0), (4, 60, "linear")))
    write_sheet(name, {"rays": rays}, 3, 0)
    write_figure(name, {"bones": light.bones, "slots": light.slots, "animations": {"texiao": light.animation}})


if __name__ == "__main__":
    draw()
