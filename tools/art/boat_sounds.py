"""What is heard at a regatta: the drums that keep the time, the paddles, and the water."""
from sounds import *


def dragon_boat_bgm():
    """Big drums, a flute over the water, and plucked strings that hurry after them."""
    beat = 60 / 150
    bars = "Em Em D Em G D C D Em G D Em C D Em Em".split()
    piece = Piece(len(bars) * 4 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 4 * beat
        for step, loudness in ((0, .95), (1, .5), (1.5, .5), (2, .85), (3, .55)) + (((3.5, .6), (3.75, .5)) if bar % 4 == 3 else ()):
            piece.add(at + step * beat, drum(120, 52, .32), loudness)
            piece.add(at + step * beat, noise(.03, .4, .3, .001, .012), loudness * .3)
        for step in range(8):
            piece.add(at + step * beat / 2, drum(520, 430, .05), .16 if step % 2 else .07, .4)
            piece.add(at + step * beat / 2, harp(notes[(2, 3, 4, 3)[step % 4]], .4), .2 if step % 4 == 0 else .13, -.4)
        piece.add(at, bass(notes[0], .9), .42)
    theme = ("E5:1 G5:1 B5:2 | A5:1 G5:.5 A5:.5 B5:2 | D6:1 B5:1 A5:2 | G5:1 E5:1 E5:2 | G5:1 B5:1 D6:2 | A5:1 B5:.5 A5:.5 F#5:2 | "
             "E5:1 G5:1 C6:2 | B5:1 A5:1 F#5:2 | E6:1.5 D6:.5 B5:2 | D6:1 B5:1 G5:2 | A5:1 B5:1 D6:1 A5:1 | B5:3 -:1 | "
             "C6:1 B5:1 G5:2 | A5:1 F#5:1 D5:2 | E5:1 G5:1 B5:1 G5:1 | E5:3 -:1")
    melody(piece, flute, theme, beat, loudness=.4, side=.15)
    piece.hall(.3).save("dragon_boat_bgm", .6, 2)


def strokes():
    def sound(name, seconds, parts):
        piece = Piece(seconds)
        for at, samples, loudness in parts:
            piece.add(at, samples, loudness)
        piece.hall(.15, .5).save(name, .6)
    sound("dragon_boat_stroke", .3, [(0, drum(190, 90, .1), .7), (.01, noise(.16, .7, .3, .004, .05), .55)])
    sound("dragon_boat_slip", .5, [(0, noise(.34, .3, .1, .002, .12, 4), .8), (.03, drum(130, 50, .2), .6)])
    sound("dragon_boat_count", .5, [(0, drum(160, 70, .3), 1)])
    sound("dragon_boat_start", 1.4, [(0, tone(pitch("G4"), 1.2, ((1, .5, .7), (2.4, .3, .5), (3.8, .2, .3), (5.1, .12, .2)), .002, .3), .8), (0, drum(120, 48, .4), .9)])
    sound("dragon_boat_goal", 1.6, [*run(brass, "G4 B4 D5", .11, .34, seconds=.12), (.34, brass("G5", .6), .36), (0, drum(120, 48, .4), .7), (.34, drum(120, 48, .5), .9),
                                    *run(music_box, "D6 G6 B6", .08, .3, .4, seconds=.9)])


if __name__ == "__main__":
    strokes()
    dragon_boat_bgm()
