"""What is heard at Bubble Reef: a tune of wooden bars, and fish that plop the higher the longer their path."""
from sounds import *


@lru_cache(None)
def marimba(note, seconds=.7):
    return tone(pitch(note), seconds, ((1, .6, .3), (4, .16, .07), (9.2, .05, .03)), .002, .1)


def beach_bgm():
    beat = 60 / 116
    bars = "D D G A D Bm Em A G A F#m Bm Em A D D".split()
    piece = Piece(len(bars) * 4 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 4 * beat
        for step, index in ((0, 0), (1.5, 1), (3, 0)):
            piece.add(at + step * beat, bass(notes[index], .6), .42)
        for step in (.5, 1, 2, 2.5, 3.5):
            for index in (2, 3, 4):
                piece.add(at + step * beat, harp(notes[index], .3), .08, -.4)
        for step in range(8):
            piece.add(at + step * beat / 2, noise(.05, .9, .95, .001, .018), .16 if step % 2 else .09, .5)
        piece.add(at + 2 * beat, drum(300, 190, .12), .2, .3)
    theme = ("F#5:1 A5:.5 F#5:1 D5:.5 E5:1 | F#5:.5 A5:1 B5:.5 A5:2 | B5:1 D6:.5 B5:1 G5:.5 B5:1 | A5:.5 E5:1 A5:.5 C#6:2 | "
             "D6:1 A5:.5 F#5:1 A5:.5 D6:1 | C#6:.5 B5:1 F#5:.5 B5:2 | G5:.5 B5:.5 E6:1 D6:.5 B5:.5 G5:1 | A5:1 E5:.5 A5:.5 C#6:1 E6:1 | "
             "D6:1 B5:.5 G5:1 B5:.5 D6:1 | E6:.5 C#6:1 A5:.5 E5:2 | F#5:1 A5:.5 C#6:1 A5:.5 F#5:1 | B5:.5 D6:1 F#6:.5 D6:2 | "
             "E6:1 B5:.5 G5:1 E5:.5 G5:1 | A5:.5 C#6:.5 E6:.5 G6:.5 E6:1 C#6:1 | D6:1 A5:.5 F#5:1 A5:.5 F#5:1 | D5:2 -:2")
    melody(piece, marimba, theme, beat, loudness=.5, side=.1, ring=.7)
    piece.hall(.3).save("beach_bgm", .6, 2)


def effects():
    def sound(name, seconds, parts):
        piece = Piece(seconds)
        for at, samples, loudness in parts:
            piece.add(at, samples, loudness)
        piece.hall(.2, .5).save(name, .6)
    for step, low in enumerate((300, 336, 377, 400, 449, 504, 565), 1):
        sound(f"beach_connect_{step}", .25, [(0, drum(low, low * 1.9, .11), .8), (0, noise(.04, .6, .8, .001, .012), .15)])
    for name, low, wet in (("pink", 520, .5), ("blue", 400, .35), ("red", 300, .65)):
        sound(f"beach_{name}_explode", .5, [(0, noise(.2, .8, .3, .001, .05, low), wet), (0, drum(low, low * .4, .12), .7),
                                            *((.07 + i * .05, drum(low * 1.4 + 120 * i, low * 2.6, .06), .3) for i in range(4))])


if __name__ == "__main__":
    effects()
    beach_bgm()
