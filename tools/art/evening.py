"""What moves at home by itself: skeletons/home/NAME, each around the place that it belongs to."""
import random

from effects import keys, twinkle
from home import *
from sheet import write_figure, write_sheet


def figure(name, parts, length, bones, slots, moves, shown, line=1.6, largest=260):
    path_ = f"skeletons/home/{name}"
    write_sheet(path_, parts, line, 0, largest)
    animation = {"length": length, "cycle": True, "bones": moves, "slots": shown}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": animation}})


def smoke():
    """Rises from a chimney."""
    bones, slots, moves, shown = [], [], {}, {}
    for i in range(4):
        name, start = f"puff{i}", i * 1.5
        bones.append({"name": name})
        slots.append({"name": name, "bone": name, "picture": "puff"})
        way = lambda share: (round(10 * share + 5 * math.sin(share * 7), 1), round(52 * share, 1))
        # Each puff starts its cycle at another time.
        seam = 1 - start / 6
        moves[name] = {"move": [[0, *way(seam)], *([[start - .01, *way(1), "linear"]] if start else []), [start, *way(0), "step"],
                                [6, *way(seam), "linear"]],
                       "scale": [[0, .3 + seam], *([[start - .01, 1.3, "linear"]] if start else []), [start, .3, "step"],
                                 [6, .3 + seam, "linear"]]}
        fade = lambda share: round(.65 * min(1, share * 6) * (1 - share), 2)
        steps = sorted({0, 6} | {(start + share * 6) % 6 for share in (0, .16, .6, .99)})
        shown[name] = {"alpha": [[round(at, 2), fade((at - start) % 6 / 6), "linear"] for at in steps]}
    figure("smoke", {"puff": lambda pen: pen.flat(circle(0, 0, 9), CREAM)}, 6, bones, slots, moves, shown)


def fall():
    """Water that runs down from an isle's edge."""
    def streak(pen):
        pen.flat(box(-1.3, -9, 2.6, 18, 1.3), WHITE, .9)
    bones, slots, moves, shown = [], [], {}, {}
    for i, (x, start) in enumerate(((-7, 0), (-3, .5), (1, .25), (5, .75), (8, .1))):
        name = f"drop{i}"
        bones.append({"name": name, "at": [x, 0]})
        slots.append({"name": name, "bone": name, "picture": "streak"})
        y = lambda share: round(-58 * share, 1)
        moves[name] = {"move": [[0, 0, y(1 - start)], *([[start - .01, 0, y(1), "linear"]] if start else []), [start, 0, 0, "step"],
                                [1, 0, y(1 - start), "linear"]]}
        fade = lambda share: round(.8 * min(1, share * 5, (1 - share) * 2), 2)
        steps = sorted({0, 1} | {(start + share) % 1 for share in (0, .2, .5, .99)})
        shown[name] = {"alpha": [[round(at, 2), fade((at - start) % 1), "linear"] for at in steps]}
    figure("fall", {"streak": streak}, 1, bones, slots, moves, shown)


def lamp():
    """The light of a street lamp and the moths around it."""
    def moth(pen):
        pen.flat("M 0 1.6 L -3.2 -1.6 L 0 -.4 L 3.2 -1.6 Z", "#fff3d6")
    bones = [{"name": "light"}]
    slots = [{"name": "light", "bone": "light", "picture": "light", "blend": "add"}]
    moves, shown = {}, {"light": {"alpha": keys((0, .35), (1.3, .6), (2.2, .45), (3.9, .7), (5.2, .4), (8, .35))}}
    for i, (width, height, turns, start) in enumerate(((34, 16, 3, 0), (25, 24, -2, 2), (42, 11, 2, 4))):
        name = f"moth{i}"
        bones.append({"name": name})
        slots.append({"name": name, "bone": name, "picture": "moth"})
        path_, beats = [], []
        for step in range(33):
            angle = start + turns * 2 * math.pi * step / 32
            path_.append([step / 4, round(width * math.cos(angle), 1), round(height * math.sin(angle * 1.5 if turns == 2 else angle), 1)])
        for step in range(0, 81):
            beats.append([step / 10, 1 if step % 2 else .3, 1])
        moves[name] = {"move": path_, "scale": beats}
    figure("lamp", {"light": lambda pen: pen.glow(0, 0, 62, "#ffd98a", .8), "moth": moth}, 8, bones, slots, moves, shown)


def beacon():
    """The light on the tower swells."""
    bones = [{"name": "light"}]
    figure("beacon", {"light": lambda pen: pen.glow(0, 0, 90, "#ffd98a", .8)}, 5, bones,
           [{"name": "light", "bone": "light", "picture": "light", "blend": "add"}],
           {"light": {"scale": keys((0, .8, .8), (2.5, 1.1, 1.1), (5, .8, .8))}}, {"light": {"alpha": keys((0, .3), (2.5, .7), (5, .3))}})


def sky():
    """Stars twinkle, some birds fly home, and now and then a star falls."""
    dice = random.Random(4)
    length = 40

    def bird(pen):
        pen.flat("M -14 -6 Q -7 -8 0 1 Q 7 -8 14 -6 Q 7 -4 0 5 Q -7 -4 -14 -6 Z", "#e9dcff", .9)

    def falling(pen):
        pen.wash(path("M 0 0 L 2.4 -4 L 92 -1 Z"), "#fff3d6", "#fff3d6", .7)
        pen.flat(circle(1, -2, 2.8), WHITE)
    bones, slots, moves, shown = [], [], {}, {}
    for i, (x, y) in enumerate(((-590, 215), (-300, 175), (-215, 330), (-40, 345), (100, 290), (105, 120), (330, 315), (470, 180), (560, 110), (-480, 60))):
        name = f"star{i}"
        bones.append({"name": name, "at": [x, y]})
        slots.append({"name": name, "bone": name, "picture": "twinkle", "blend": "add"})
        at, second = round(dice.uniform(.5, 17), 1), round(dice.uniform(21, 37), 1)
        moves[name] = {"scale": [[0, .1], *(key for t in (at, second) for key in ([t, .1], [t + .7, .5, "out"], [t + 1.6, .1, "in"]))]}
        shown[name] = {"alpha": [[0, 0], *(key for t in (at, second) for key in ([t, 0], [t + .7, 1], [t + 1.6, 0]))]}
    for i, (x, y, size) in enumerate(((0, 0, 1), (-34, 14, .85), (-40, -16, .9), (-78, 22, .7), (-92, -6, .75))):
        name, start = f"bird{i}", 5 + i * .17
        bones.append({"name": name, "at": [-760 + x, 120 + y], "scale": [size, size]})
        slots.append({"name": name, "bone": name, "picture": "bird"})
        flaps = []
        for beat in range(34):  # five beats of the wings, then they sail
            at = round(start + beat * .55 + beat // 5 * .3, 2)
            flaps += [[at, 1, 1], [round(at + .22, 2), 1, -.55]]
        moves[name] = {"move": [[start, 0, 0, "step"], [start + 10, 730, 90 + 12 * math.sin(i)], [start + 21, 1620, 150]], "scale": [[0, 1, 1], *flaps]}
        shown[name] = {"alpha": [[0, 0], [start, 1, "step"], [start + 21, 0, "step"]]}
    bones.append({"name": "falling", "at": [420, 330], "turn": -24})
    slots.append({"name": "falling", "bone": "falling", "picture": "falling", "blend": "add"})
    moves["falling"] = {"move": [[31, 0, 0, "step"], [32.1, -420, -187, "linear"]]}
    shown["falling"] = {"alpha": [[0, 0], [31, 0], [31.2, 1], [31.7, 1], [32.1, 0]]}
    figure("sky", {"bird": bird, "falling": falling, "twinkle": twinkle}, length, bones, slots, moves, shown)


def draw():
    for paint in (smoke, fall, lamp, beacon, sky):
        paint()


if __name__ == "__main__":
    draw()
