"""What is heard at A Hundred Presents: the die on its table, and the hen as she lays."""
from sounds import *


def sound(name, seconds, parts):
    piece = Piece(seconds)
    for at, samples, loudness in parts:
        piece.add(at, samples, loudness)
    piece.hall(.2, .6).save(name, .55)


def knock(low, seed):
    """Wood on wood."""
    return [a + b for a, b in zip(drum(low, low * .8, .05), noise(.05, .7, .5, .001, .01, seed))]


def cluck(low, seconds=.12):
    samples, turn = [], 0.0
    for i in range(int(seconds * RATE)):
        share = i / (seconds * RATE)
        turn += 2 * math.pi * low * (1 + .5 * math.sin(math.pi * share)) / RATE
        samples.append(.3 * (math.sin(turn) + .5 * math.sin(2 * turn) + .35 * math.sin(3 * turn)))
    return shaped(samples, .01, .05)


if __name__ == "__main__":
    dice = random.Random(5)
    at, clacks = 0.0, []
    for i in range(11):  # slower and softer until it lies still
        clacks.append((at, knock(dice.uniform(420, 760), i), .6 - .035 * i))
        at += .05 + .009 * i + dice.random() * .03
    sound("dice_roll", 1.4, clacks)
    sound("hen_lays", .9, [(0, cluck(430), .5), (.14, cluck(430), .5), (.28, cluck(620, .26), .7), (.56, drum(300, 760, .07), .6)])
