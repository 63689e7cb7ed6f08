"""The tune of the Wandering Fair: a barrel organ that has seen many roads."""
from functools import lru_cache

from sounds import *


@lru_cache(None)
def pipe(note, seconds):
    """Two pipes a little apart, with the breath of the bellows."""
    body = tone(pitch(note), seconds + .05, ((1, .4, 6), (2, .2, 5), (3, .1, 3), (4, .05, 2)), .02, .05)
    other = tone(pitch(note) * 1.004, seconds + .05, ((1, .28, 6), (2, .12, 5), (5, .04, 2)), .03, .05)
    return [(a + b) * (1 + .07 * math.sin(i * 2 * math.pi * 6.2 / RATE)) for i, (a, b) in enumerate(zip(body, other))]


def fair_bgm():
    beat = 60 / 168
    bars = ("C C G G G G C C C C F F G G C C Am Am Em Em F F C C Am Am Em Em F G C C").split()
    chords = {"C": ("C3", "E4", "G4"), "G": ("G2", "D4", "B4"), "F": ("F2", "C4", "A4"), "Am": ("A2", "C4", "E4"), "Em": ("E2", "B3", "G4")}
    piece = Piece(len(bars) * 3 * beat, loop=True)
    for bar, chord in enumerate(bars):
        low, *high = chords[chord]
        at = bar * 3 * beat
        piece.add(at, bass(low, .5), .5)
        piece.add(at, drum(120, 60, .16), .35)
        for step in (1, 2):
            for note in high:
                piece.add(at + step * beat, pipe(note, round(beat * .45, 3)), .13, -.3)
            piece.add(at + step * beat, noise(.05, .9, .8, .001, .014), .12, .4)
    first = ("G5:1 E5:1 G5:1 | C6:2 G5:1 | F5:1 D5:1 F5:1 | B5:2 -:1 | A5:1 B5:1 A5:1 | G5:1 F5:1 D5:1 | E5:2 G5:1 | C5:2 -:1 |"
             "G5:1 E5:1 G5:1 | C6:2 E6:1 | D6:1 C6:1 A5:1 | F5:2 A5:1 | G5:1 B5:1 D6:1 | F6:1 D6:1 B5:1 | C6:2 G5:1 | C6:2 -:1")
    end = melody(piece, pipe, first, beat, loudness=.3, side=.15)
    second = ("C6:1.5 B5:.5 A5:1 | E5:2 A5:1 | B5:1.5 A5:.5 G5:1 | E5:3 | A5:1 C6:1 F6:1 | E6:1 D6:1 C6:1 | E6:2 C6:1 | G5:3 |"
              "C6:1.5 B5:.5 A5:1 | E5:2 A5:1 | B5:1.5 A5:.5 G5:1 | B5:3 | A5:1 C6:1 F6:1 | D6:1 B5:1 G5:1 | C6:2 E6:1 | C6:2 -:1")
    melody(piece, pipe, second, beat, end, .26, .15)
    melody(piece, music_box, second, beat, end, .2, .4, .9)
    piece.hall(.25).save("fair_bgm", .5, 2)


if __name__ == "__main__":
    fair_bgm()
