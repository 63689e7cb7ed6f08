"""What is heard on the Night of Sparks: fireworks, and the camera."""
from sounds import *


def sound(name, seconds, parts):
    piece = Piece(seconds)
    for at, samples, loudness, side in parts:
        piece.add(at, samples, loudness, side)
    piece.hall(.5, 1.4).save(name, .55)


def whistle(seconds):
    """A rocket on its way up."""
    samples, turn = [], 0.0
    for i in range(int(seconds * RATE)):
        share = i / (seconds * RATE)
        turn += 2 * math.pi * (700 + 900 * share ** .6) / RATE
        samples.append(math.sin(turn) * .25 * (1 - share))
    return shaped(samples, .08, .08)


if __name__ == "__main__":
    dice = random.Random(2)
    rise = .55  # as its figure
    crackle = [(rise + .45 + dice.random() * 1.1, noise(.02, .9, .95, .001, .004, i), .1 + .16 * dice.random(), dice.uniform(-.6, .6)) for i in range(26)]
    sound("firework_burst", 2.4, [(0, whistle(rise), .3, 0), (rise, drum(150, 38, .7), .95, 0), (rise, noise(.7, .35, .06, .001, .16), .8, 0), *crackle])
    sound("firework_photo", .35, [(0, noise(.03, .95, .9, .001, .008), .8, 0), (.09, noise(.04, .8, .7, .001, .012, 3), .6, 0), (0, drum(900, 500, .03), .3, 0)])
