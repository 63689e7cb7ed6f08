"""How bosses come in: the word in the column `entrance` of content/tables/monsters.txt.

Each is a figure's own "summon", as long as everybody's, so no fight changes. It faces right and comes from behind itself.
lands: when its weight is felt, how much, and whether the lights go out before it.
"""
from sheet import *

PUFFS = 8
CALM = [[0, "fierce"], [.7, "happy"], [.94, "calm"]]
SQUASH = lambda at: [[at + .08, 1.2, .78, "out"], [at + .22, .95, 1.06], [at + .36, 1, 1]]


def entrance(figure, shadow=(), lands=(.36, 1.6, False), puffs=None, face=CALM, **more):
    """puffs: (when, how far and high they fly), or those that gather instead."""
    bones, slots = {"figure": figure, **more}, {"face": {"picture": face}}
    ground = {"scale": [list(key) for key in shadow]} if shadow else {}
    way = figure.pop("way", [[key[0], key[1], 0, *key[3:]] for key in figure.get("move", [])])
    if any(key[1] for key in way):  # its shadow comes along
        ground["move"] = way
    if ground:
        bones["ground"] = ground
    for i in range(PUFFS if puffs else 0):
        at, wide, high = puffs
        side = (i + .5) / PUFFS * 2 - 1
        x, y = round(wide * side), round(high * (1.2 - side * side) * (1 if i % 2 else .6))
        if wide < 0:  # they gather
            bones[f"puff{i}"] = {"move": [[0, x, y], [at, 0, 40, "in"]], "scale": [[0, .5], [at, 1.1]]}
            slots[f"puff{i}"] = {"alpha": [[0, 0], [.1, .9], [at, .9], [at + .06, 0]]}
        else:
            bones[f"puff{i}"] = {"move": [[0, round(12 * side), 4], [at, round(12 * side), 4, "step"], [at + .5, x, y, "out"]],
                                 "scale": [[0, .5], [at, .5, "step"], [at + .2, 1.2, "out"], [at + .5, .4]]}
            slots[f"puff{i}"] = {"alpha": [[0, 0], [at, .95, "step"], [at + .25, .8], [at + .5, 0]]}
    return {"lands": lands, "summon": {"length": 1, "mix": 0, "bones": bones, "slots": slots}}


def rolling(far=-210, until=.6, height=44):
    """Turns about its middle as it comes."""
    moves, turns, way = [], [], []
    for step in range(25):
        share = step / 24
        angle = -540 * (1 - share) ** 1.6
        turn = math.radians(angle)
        moves.append([round(until * share, 3), round(far * (1 - share) ** 1.6 - height * math.sin(turn), 1), round(height * (1 - math.cos(turn)), 1), "linear"])
        turns.append([round(until * share, 3), round(angle, 1), "linear"])
        way.append([round(until * share, 3), round(far * (1 - share) ** 1.6, 1), 0, "linear"])
    return {"way": way, "move": moves, "turn": [*turns, [.74, 9, "out"], [.9, -3], [1, 0]]}


ENTRANCES = {
    # Out of its own shadow, when the lights have gone out.
    "shadow": entrance({"scale": [[0, 1.3, 0], [.3, 1.3, .02], [.6, .84, 1.2, "out"], [.8, 1.06, .95], [1, 1, 1]]},
                       [(0, .2), (.25, 1.8, "out"), (.6, 1.5), (1, 1)], (.45, 1, True), (.32, 80, 46)),
    # The ground bulges, and breaks.
    "ground": entrance({"scale": [[0, 1.2, 0], [.12, 1.15, .3, "out"], [.3, 1.2, .2], [.56, .86, 1.16, "out"], [.76, 1.06, .94], [1, 1, 1]]},
                       [(0, .4), (.3, 1.2), (.6, 1)], (.34, 1.6, False), (.32, 84, 60), [[0, "blink"], *CALM[1:]]),
    "rolls": entrance(rolling(), (), (.6, 1.2, False), (.5, 76, 28), [[0, "blink"], *CALM[1:]]),
    # Suddenly there.
    "appears": entrance({"scale": [[0, 0, 0], [.4, .9, 1.1, "step"], [.55, 1.04, .97], [.7, 1, 1]]}, [(0, 0), (.4, 1, "step")], (.4, 0, True)),
    "slides": entrance({"move": [[0, -230, 0], [.62, 8, 0, "out"], [.8, 0, 0]], "turn": [[0, -13], [.45, -11], [.7, 9], [.88, -3], [1, 0]]},
                       (), (.62, 0, False), (.42, 84, 24)),
    # With heavy steps.
    "marches": entrance({"move": [[0, -168, 0], *([round(.2 * i + dt, 2), -168 + 42 * i + dx, y] for i in range(4) for dt, dx, y in ((.1, 25, 12), (.2, 42, 0)))],
                         "turn": [[0, -5], [.2, 5], [.4, -5], [.6, 5], [.8, 0]], "scale": [[0, 1, 1], [.8, 1, 1], [.88, 1.08, .9, "out"], [1, 1, 1]]},
                        (), (.8, 1.2, False), (.8, 66, 18)),
    # Out of water, cocoa or ink.
    "splashes": entrance({"move": [[0, 0, 0], [.1, 0, 0], [.32, 0, 84, "out"], [.56, 0, 0, "in"]],
                          "scale": [[0, .7, 0], [.1, .7, 0], [.2, .8, 1.3], [.5, .92, 1.1], *SQUASH(.56)]},
                         [(0, 1.7), (.32, .7), (.56, 1.1)], (.56, 1.2, False), (.1, 80, 110)),
    "leaps": entrance({"move": [[0, -210, 10], [.13, -155, 76, "linear"], [.26, -100, 102, "linear"], [.38, -45, 76, "linear"], [.5, 0, 0, "linear"]],
                       "turn": [[0, -24], [.26, 0], [.5, 20, "in"], [.6, 0, "out"]], "scale": [[0, 1.1, .92], [.5, 1.1, .92], *SQUASH(.5)]},
                      [(0, .3), (.5, 1.1, "in"), (.6, 1)], (.5, 1.6, False), (.5, 84, 28)),
    "floats": entrance({"move": [[0, -26, 210], [.3, 18, 130], [.58, -10, 54], [.86, 0, 0]], "turn": [[0, 14], [.3, -14], [.58, 10], [.86, 0]]},
                       [(0, .3), (.86, 1)], (.86, 0, False)),
    # From ash, sheets or sparks that fly together.
    "gathers": entrance({"scale": [[0, 0, 0], [.36, .05, .05], [.6, 1.14, 1.14, "out"], [.78, .96, .96], [1, 1, 1]], "turn": [[0, -200], [.6, 0, "out"]]},
                        [(0, .2), (.6, 1)], (.6, .8, False), (.42, -110, 110)),
}


def puff(color):
    shape = path("M -11 4 C -15 -5 -6 -11 0 -8 C 6 -13 15 -5 11 3 C 12 11 2 12 -2 8 C -7 12 -12 9 -11 4 Z")
    return lambda pen: pen.part(shape, lighter(color, .2), 3, 1.2, 0, outlined=False)


def puff_bones():
    return [{"name": f"puff{i}", "in": "Pfoot"} for i in range(PUFFS)]


def puff_slots():
    return [{"name": f"puff{i}", "bone": f"puff{i}", "picture": "puff", "alpha": 0, "depth": 9} for i in range(PUFFS)]
