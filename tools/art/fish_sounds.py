"""What is heard at the reef: a shanty for the fights, and the water around the angler."""
from sounds import *


def douyu_bgm():
    """A jig for flute and music box, as it is played on a pier."""
    beat = 60 / 176  # an eighth; six make a bar
    bars = "Em Em G D Em C D Em Em G D Em C G D Em G D Em C G D C D G D Em B C D Em Em".split()
    piece = Piece(len(bars) * 6 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 6 * beat
        for step, index in ((0, 0), (3, 1)):
            piece.add(at + step * beat, bass(notes[index], .6), .46)
            piece.add(at + step * beat, drum(110, 60, .22), .3)
        for step in (2, 5):
            piece.add(at + step * beat, noise(.07, .8, .8, .001, .03), .2, .3)
        for step, index in enumerate((2, 3, 4, 3, 4, 3)):
            piece.add(at + step * beat, harp(notes[index], .5), .22 if step % 3 == 0 else .13, -.4)
    first = ("E5:1 F#5:1 G5:1 B5:2 G5:1 | A5:1 G5:1 F#5:1 E5:3 | D5:1 G5:1 B5:1 D6:2 B5:1 | A5:1 F#5:1 D5:1 A5:3 |"
             "G5:1 F#5:1 E5:1 B5:2 E5:1 | C6:1 B5:1 A5:1 G5:2 E5:1 | F#5:1 A5:1 F#5:1 D5:2 F#5:1 | E5:5 -:1 |"
             "E5:1 F#5:1 G5:1 B5:2 G5:1 | B5:1 C6:1 D6:1 B5:2 G5:1 | A5:1 B5:1 A5:1 F#5:2 D5:1 | E5:1 G5:1 B5:1 E6:3 |"
             "C6:1 E6:1 C6:1 G5:2 C6:1 | B5:1 D6:1 B5:1 G5:2 B5:1 | A5:1 F#5:1 D5:1 F#5:1 E5:1 D5:1 | E5:5 -:1")
    end = melody(piece, flute, first, beat, loudness=.42, side=.1)
    second = ("B5:2 D6:1 G6:2 D6:1 | F#6:2 E6:1 D6:3 | E6:2 B5:1 G5:2 B5:1 | C6:2 E6:1 G6:3 |"
              "B5:2 D6:1 G6:2 D6:1 | A5:2 D6:1 F#6:3 | E6:1 D6:1 C6:1 G5:3 | A5:2 B5:1 A5:3 |"
              "B5:2 D6:1 G6:2 D6:1 | F#6:2 E6:1 D6:3 | E6:2 B5:1 G5:2 B5:1 | F#5:2 B5:1 D#6:3 |"
              "E6:1 C6:1 G5:1 C6:3 | D6:1 A5:1 F#5:1 A5:3 | B5:1 G5:1 E5:1 B5:1 G5:1 E5:1 | E5:5 -:1")
    melody(piece, music_box, second, beat, end, .4, .2, 1.2)
    piece.hall(.3).save("douyu_bgm", .62, 2)


def water():
    def sound(name, seconds, parts):
        piece = Piece(seconds)
        for at, samples, loudness in parts:
            piece.add(at, samples, loudness)
        piece.hall(.2, .6).save(name, .7)
    sound("reef_cast", .9, [(0, noise(.28, .9, .5, .1, .1), .35), (.55, noise(.3, .6, .2, .002, .09, 5), .6), (.55, drum(420, 160, .12), .35)])
    sound("reef_bite", .7, [(at, drum(300 + 90 * i, 620, .09), .5) for i, at in enumerate((0, .12, .26, .38))] + [(0, noise(.5, .5, .3, .01, .14, 7), .35)])
    sound("reef_reel", .9, [(i * .045, noise(.02, .95, .9, .001, .006, i), .5) for i in range(14)] + [(.3, noise(.4, .7, .3, .01, .12, 9), .4)])


if __name__ == "__main__":
    douyu_bgm()
    water()
