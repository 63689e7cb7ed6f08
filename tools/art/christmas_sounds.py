"""What is heard under the great fir: a ride with small bells."""
from sounds import *


@lru_cache(None)
def glockenspiel(note, seconds=1.1):
    return tone(pitch(note), seconds, ((1, .42, .5), (2.76, .16, .22), (5.4, .07, .08)), .001, .2)


def sleigh_bells(seed):
    return noise(.12, .95, 1, .001, .035, seed)


def christmas_bgm():
    beat = 60 / 126
    bars = "D D G D Em A D A D Bm G Em A A D D Bm F#m G D Em G A A D Bm G A D G A D".split()
    piece = Piece(len(bars) * 4 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 4 * beat
        for step, index in ((0, 0), (2, 1)):
            piece.add(at + step * beat, bass(notes[index], .7), .36)
        for step in (1, 3):
            for index in (2, 3, 4):
                piece.add(at + step * beat, harp(notes[index], .5), .12, -.35)
        for step in range(8):
            piece.add(at + step * beat / 2, sleigh_bells(step % 3), .13 if step % 2 == 0 else .07, .45)
        if bar >= 16:
            for index, side in ((2, -.4), (3, .4)):
                piece.add(at, strings(notes[index], 4 * beat), .07, side)
    first = ("D5:.5 F#5:.5 A5:1 F#5:.5 A5:.5 D6:1 | C#6:.5 B5:.5 A5:1 F#5:2 | B5:1 G5:.5 B5:.5 D6:1 B5:1 | A5:3 -:1 | "
             "G5:.5 F#5:.5 E5:1 G5:1 B5:1 | A5:.5 G5:.5 E5:1 C#5:2 | D5:.5 E5:.5 F#5:1 A5:1 F#5:1 | E5:3 -:1 | "
             "D5:.5 F#5:.5 A5:1 F#5:.5 A5:.5 D6:1 | D6:.5 C#6:.5 B5:1 F#5:2 | G5:1 B5:1 D6:.5 B5:.5 G5:1 | E5:1 G5:1 B5:2 | "
             "C#6:1 A5:.5 B5:.5 C#6:1 E6:1 | C#6:.5 B5:.5 A5:1 G5:1 E5:1 | F#5:1 E5:.5 F#5:.5 D5:2 | D5:2 -:2")
    end = melody(piece, glockenspiel, first, beat, loudness=.42, side=.15, ring=1.1)
    second = ("F#5:2 D5:1 F#5:1 | A5:3 -:1 | B5:2 G5:1 B5:1 | A5:2 F#5:2 | G5:2 E5:1 G5:1 | B5:2 D6:2 | C#6:2 B5:1 A5:1 | E5:3 -:1 | "
              "F#5:1 A5:1 D6:2 | D6:1 C#6:1 B5:2 | G5:1 B5:1 D6:1 B5:1 | A5:2 C#6:2 | D6:1 A5:1 F#5:2 | B5:1 G5:1 B5:2 | A5:1 G5:1 E5:1 C#5:1 | D5:3 -:1")
    melody(piece, flute, second, beat, end, .38, .1)
    piece.hall(.4, 1.1).save("christmas_bgm", .6, 0)


if __name__ == "__main__":
    christmas_bgm()
