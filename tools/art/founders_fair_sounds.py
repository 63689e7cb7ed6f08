"""What is heard at the Founders' Fair: the hammer on a mole, on a helmet and on the grass, and a coin in the pool."""
from sounds import *


def sound(name, seconds, parts):
    piece = Piece(seconds)
    for at, samples, loudness in parts:
        piece.add(at, samples, loudness)
    piece.hall(.15, .5).save(name, .55)


if __name__ == "__main__":
    grass = noise(.14, .25, .1, .002, .035, 3)
    squeak = tone(880, .12, ((1, .5, 9), (2, .2, 12)), .01, .05)
    clang = tone(1180, .5, ((1, .5, 7), (2.76, .35, 9), (5.4, .2, 14)), .001, .05)
    sound("mole_hit", .5, [(0, drum(420, 120, .12), .9), (0, grass, .5), (.05, squeak, .35)])
    sound("mole_helmet", .8, [(0, clang, .6), (0, drum(300, 160, .08), .5)])
    sound("mole_missed", .35, [(0, grass, .9), (0, drum(150, 70, .1), .6)])
    sound("pool_coin", 1.1, [(0, tone(1568, .3, ((1, .4, 8), (2, .2, 10))), .4), (.28, drum(260, 780, .09), .8), (.3, noise(.3, .5, .2, .01, .09, 8), .4),
                             (.46, drum(420, 1050, .05), .35)])
