"""The game's sounds and music, played by small instruments of sines and noise.

Writes content/sound/NAME.ogg; needs oggenc (package vorbis-tools). A note is a list of samples, and
a piece adds notes up at their times. Loops lay what rings on after their end under their beginning.
"""
import math
import random
import struct
import subprocess
import sys
import wave
from functools import lru_cache
from pathlib import Path
from tempfile import TemporaryDirectory

RATE = 32000
SOUNDS = Path(__file__).resolve().parents[2] / "content/sound"
NAMES = {"C": 0, "C#": 1, "D": 2, "D#": 3, "E": 4, "F": 5, "F#": 6, "G": 7, "G#": 8, "A": 9, "A#": 10,
         "B": 11}


def pitch(note):
    """"A4" is 440 Hz."""
    return 440 * 2 ** ((NAMES[note[:-1]] + 12 * int(note[-1]) - 57) / 12)


# Instruments. Each returns the samples of one note.

def tone(frequency, seconds, partials, attack=.004, release=.02):
    """partials: (multiple of the pitch, loudness, seconds until it has fallen to a third)."""
    count = int(seconds * RATE)
    samples = [0.0] * count
    for multiple, loudness, decay in partials:
        step = 2 * math.pi * frequency * multiple / RATE
        if step > 2.6:
            continue
        # A turning pair of numbers makes a fading sine without calling sin for each sample.
        fade = math.exp(-1.1 / (decay * RATE))
        cos, sin = math.cos(step) * fade, math.sin(step) * fade
        x, y = loudness, 0.0
        for i in range(count):
            x, y = x * cos - y * sin, x * sin + y * cos
            samples[i] += y
    return shaped(samples, attack, release)


def shaped(samples, attack, release):
    rise, fall = min(len(samples), int(attack * RATE)), min(len(samples), int(release * RATE))
    for i in range(rise):
        samples[i] *= i / rise
    for i in range(fall):
        samples[-1 - i] *= i / fall
    return samples


@lru_cache(None)
def music_box(note, seconds=1.8):
    return tone(pitch(note), seconds, ((1, .5, .55), (2, .16, .3), (3.01, .1, .16), (5.4, .05, .06)), .002,
                .3)


@lru_cache(None)
def harp(note, seconds=1.3):
    return tone(pitch(note), seconds, ((1, .5, .4), (2, .22, .22), (3, .1, .13), (4, .05, .08)), .003, .2)


@lru_cache(None)
def flute(note, seconds):
    body = tone(pitch(note), seconds + .12, ((1, .42, 9), (2, .07, 6), (3, .03, 3)), .09, .16)
    return [sample * (1 + .1 * math.sin(i * 2 * math.pi * 4.8 / RATE) * min(1, i / 12000)) for i,
            sample in enumerate(body)]


@lru_cache(None)
def strings(note, seconds):
    """Two players, never quite in tune."""
    first = tone(pitch(note) * 1.0022, seconds + .7, ((1, .3, 9), (2, .12, 8), (3, .07, 8), (4, .03, 8)), .55,
                 .8)
    second = tone(pitch(note) * .9979, seconds + .7, ((1, .3, 9), (2, .12, 8), (3, .07, 8)), .7, .8)
    return [a + b for a, b in zip(first, second)]


@lru_cache(None)
def bass(note, seconds=.9):
    return tone(pitch(note), seconds, ((1, .8, .6), (2, .2, .25), (3, .06, .1)), .008, .12)


@lru_cache(None)
def brass(note, seconds):
    return tone(pitch(note), seconds + .08, ((1, .34, 5), (2, .24, 3), (3, .16, 1.6), (4, .09, 1),
                                             (5, .05, .7)), .035, .1)


@lru_cache(None)
def noise(seconds, low, high, attack=.003, decay=.08, seed=1):
    """Breath, paper or a brush: noise whose colour moves from low to high (0 to 1)."""
    dice, count = random.Random(seed), int(seconds * RATE)
    samples, soft, softer = [], 0.0, 0.0
    for i in range(count):
        share = low + (high - low) * i / count
        soft += (dice.uniform(-1, 1) - soft) * share
        softer += (soft - softer) * share * .25
        samples.append((soft - softer) * math.exp(-i / (decay * RATE)) * .9)
    return shaped(samples, attack, .03)


@lru_cache(None)
def drum(start, end, seconds, loudness=1.0):
    """A skin: its pitch falls."""
    samples, turn = [], 0.0
    for i in range(int(seconds * RATE)):
        time = i / RATE
        turn += 2 * math.pi * (end + (start - end) * math.exp(-time * 28)) / RATE
        samples.append(math.sin(turn) * math.exp(-time * 4.5 / seconds) * loudness)
    return shaped(samples, .002, .03)


@lru_cache(None)
def air(heights, seconds, loudest=.4, seed=1):
    """Moving air: a narrow band of noise whose middle runs through the heights, in Hz. It is loudest after that share
    of the time; 0 is a crack."""
    dice, count, low, band, samples = random.Random(seed), int(seconds * RATE), 0.0, 0.0, []
    for i in range(count):
        share = i / count
        leg = share * (len(heights) - 1)
        start, end = heights[int(leg)], heights[min(int(leg) + 1, len(heights) - 1)]
        step = 2 * math.sin(math.pi * start * (end / start) ** (leg % 1) / RATE)
        low += step * band
        band += step * (dice.uniform(-1, 1) - low - .5 * band)
        swell = (share / loudest if share < loudest else (1 - share) / (1 - loudest)) ** 2
        samples.append(band * swell)
    return shaped(samples, .001, .005)


def crack(height, seconds=.045):
    return air((height, height), seconds, 0)


MATTERS = {"wood": (.03, (1, 2.57, 4.9)), "metal": (.07, (1, 1.47, 2.09, 2.76, 4.1)), "glass": (.2, (1, 2.32, 4.25, 6.6))}


@lru_cache(None)
def struck(matter, height, seconds=None):
    """A struck thing: the higher its partials, the shorter they ring."""
    ring, multiples = MATTERS[matter]
    return tone(height, seconds or 5 * ring, [(multiple, .5 / multiple ** .7, ring / multiple ** .5) for multiple in multiples],
                .001, .02)


# Pieces

class Piece:
    def __init__(self, seconds, loop=False):
        self.count, self.loop = int(seconds * RATE), loop
        self.left, self.right = [0.0] * self.count, [0.0] * self.count

    def add(self, at, samples, loudness=1.0, side=0.0):
        """side: -1 is left, 1 is right."""
        start = int(at * RATE)
        for channel, share in ((self.left, loudness * (1 - max(0, side))),
                               (self.right, loudness * (1 + min(0, side)))):
            end = min(len(samples), self.count - start)
            channel[start:start + end] = [a + b * share for a, b in zip(channel[start:start + end], samples)]
            if self.loop and end < len(samples):
                rest = samples[end:]
                channel[:len(rest)] = [a + b * share for a, b in zip(channel, rest)]

    def hall(self, wet=.25, size=1.0):
        """Echoes of a stone hall."""
        for channel, shift in ((self.left, 0), (self.right, 23)):
            echo = [0.0] * self.count
            for delay, keep in ((1557, .74), (1617, .73), (1491, .75), (1277, .76)):
                length = int(delay * size) + shift
                line, dull, at = [0.0] * length, 0.0, 0
                # A loop is heard twice, so that its beginning already carries the echo of its end.
                for run in range(2 if self.loop else 1):
                    for i, sample in enumerate(channel):
                        heard = line[at]
                        dull += (heard - dull) * .55
                        line[at] = sample + dull * keep
                        at = at + 1 if at + 1 < length else 0
                        if run or not self.loop:
                            echo[i] += heard
            channel[:] = [dry + wet * .25 * far for dry, far in zip(channel, echo)]
        return self

    def room(self, wet=.3):
        """Echoes of the walls of a small room, left and right by turns."""
        dry = self.left[:], self.right[:]
        for number, delay in enumerate((.009, .017, .026, .035, .046, .058)):
            start, share = int(delay * RATE), wet * .8 ** number
            side, heard = (self.left, dry[1]) if number % 2 == 0 else (self.right, dry[0])
            side[start:] = [a + b * share for a, b in zip(side[start:], heard)]
        return self

    def press(self, strength):
        """Lifts what follows a peak, as a small speaker would: a knock of the same height is heard better."""
        loudest = max(max(map(abs, self.left)), max(map(abs, self.right)))
        for channel in (self.left, self.right):
            channel[:] = [math.tanh(strength * sample / loudest) for sample in channel]
        return self

    def heard(self):
        """The loudest tenth of a second in dB, on a phone whose speaker gives little below 450 Hz."""
        samples = [(a + b) / 2 for a, b in zip(self.left, self.right)]
        width = math.tan(math.pi * 450 / RATE)
        scale = 1 / (1 + math.sqrt(2) * width + width * width)
        back, further = 2 * (width * width - 1) * scale, (1 - math.sqrt(2) * width + width * width) * scale
        for _ in range(2):
            x1 = x2 = y1 = y2 = 0.0
            for i, x in enumerate(samples):
                y = (x - 2 * x1 + x2) * scale - back * y1 - further * y2
                x1, x2, y1, y2 = x, x1, y, y1
                samples[i] = y
        tenth = RATE // 10
        power, loudest = 0.0, 1e-12
        for i, y in enumerate(samples):
            power += y * y - (samples[i - tenth] ** 2 if i >= tenth else 0)
            loudest = max(loudest, power)
        return 10 * math.log10(loudest / tenth)

    def save(self, name, peak=.7, quality=2):
        loudest = max(max(map(abs, self.left)), max(map(abs, self.right))) or 1
        scale = peak * 32767 / loudest
        both = [0] * (2 * self.count)
        both[::2] = [int(sample * scale) for sample in self.left]
        both[1::2] = [int(sample * scale) for sample in self.right]
        with TemporaryDirectory() as folder:
            file = Path(folder) / "sound.wav"
            with wave.open(str(file), "wb") as out:
                out.setnchannels(2)
                out.setsampwidth(2)
                out.setframerate(RATE)
                out.writeframes(struct.pack(f"<{len(both)}h", *both))
            target = SOUNDS / f"{name}.ogg"
            target.parent.mkdir(parents=True, exist_ok=True)
            subprocess.run(["oggenc", "-Q", "-s", "1", "-q", str(quality), "-o", str(target), str(file)], check=True)


CHORDS = {"D": ("D3", "A3", "D4", "F#4", "A4"), "Bm": ("B2", "F#3", "B3", "D4", "F#4"),
          "G": ("G2", "D3", "B3", "D4", "G4"), "A": ("A2", "E3", "A3", "C#4", "E4"),
          "F#m": ("F#2", "C#3", "A3", "C#4", "F#4"), "Em": ("E2", "B2", "G3", "B3", "E4"),
          "C": ("C3", "G3", "C4", "E4", "G4"), "Am": ("A2", "E3", "A3", "C4", "E4"),
          "B": ("B2", "F#3", "B3", "D#4", "F#4")}


def melody(piece, play, text, beat, start=0.0, loudness=1.0, side=0.0, ring=None):
    """text: notes with their beats, as in "F#5:2 A5:1"; "-" is a rest, bars are separated by "|"."""
    at = start
    for word in text.replace("|", " ").split():
        note, beats = word.split(":")
        length = float(beats) * beat
        if note != "-":
            piece.add(at, play(note, ring or round(length, 3)), loudness, side)
        at += length
    return at


def home_bg_music():
    """Lanterns are lit one by one: a slow waltz for music box, harp and strings."""
    beat = 60 / 96
    bars = "D Bm G A D F#m G A Bm F#m G D Em G A D G A F#m Bm G Em A A".split()
    piece = Piece(len(bars) * 3 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 3 * beat
        piece.add(at, bass(notes[0], 1.7), .34)
        for step, index in enumerate((1, 2, 3, 4, 3, 2)):
            piece.add(at + step * beat / 2 + .004 * (step % 2), harp(notes[index]),
                      (.26, .17, .2, .22, .17, .15)[step], -.35)
        for index, side in ((1, -.4), (2, .4), (3, .1)):
            piece.add(at, strings(notes[index], 3 * beat), .085, side)
    first = ("F#5:2 A5:1 | D6:1.5 C#6:.5 B5:1 | B5:1 A5:.5 G5:.5 B5:1 | A5:2 E5:1 | F#5:2 A5:1 | C#6:1.5 "
             "B5:.5 A5:1 | G5:1 A5:.5 B5:.5 D6:1 | C#6:2 -:1 |"
             "D6:1.5 C#6:.5 B5:1 | A5:2 F#5:1 | G5:1 B5:1 D6:1 | A5:3 | G5:1 F#5:1 E5:1 | B5:1.5 A5:.5 G5:1 "
             "| E5:1 A5:1 C#6:1 | D6:3")
    end = melody(piece, music_box, first, beat, loudness=.4, side=.25, ring=1.8)
    second = ("B4:2 D5:1 | C#5:2 E5:1 | F#5:1.5 E5:.5 C#5:1 | D5:3 |"
              "G5:1 F#5:1 D5:1 | E5:2 G5:1 | F#5:1 E5:1 C#5:1 | E5:2.5 -:.5")
    melody(piece, flute, second, beat, end, .42, .1)
    # The music box answers the flute from afar.
    melody(piece, music_box,
           "-:2 G6:1 | -:2 A6:1 | -:2 F#6:1 | -:1 D6:1 F#6:1 | -:2 B5:1 | -:2 E6:1 | -:2 A5:1 | -:1 C#6:1 "
           "E6:1", beat, end, .16, .5, 1.8)
    piece.hall(.5, 1.25).save("home_bg_music", .62, 3)


def start():
    """For the picture book: the music box alone, with a harp beneath it."""
    beat = 60 / 72
    bars = "D Bm G A Bm F#m Em A G D Em A D D".split()
    piece = Piece(len(bars) * 3 * beat + 2)
    for bar, chord in enumerate(bars):
        for step, index in enumerate((0, 2, 3)):
            piece.add((bar * 3 + step) * beat, harp(CHORDS[chord][index]), .24, -.3)
    melody(piece, music_box,
           "A5:2 F#5:1 | B5:2 D6:1 | B5:1 A5:1 G5:1 | A5:3 | F#5:2 D5:1 | C#5:2 F#5:1 | E5:2 G5:1 | E5:3 |"
           "G5:1 B5:1 D6:1 | F#6:2 D6:1 | E6:1 D6:1 B5:1 | C#6:2 E6:1 | D6:3", beat, loudness=.4, side=.25, ring=1.8)
    piece.hall(.5, 1.25).save("start", .28, 1)


def battle_bg_music_1():
    """Up and at them, but nobody gets hurt: a march for plucked bass, brass and small drums."""
    beat = 60 / 128
    bars = "Em C G D Em C Am B Em C G D C D Em Em Am Em C G Am Em C B".split()
    piece = Piece(len(bars) * 4 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 4 * beat
        for step, index in ((0, 0), (1.5, 0), (2, 1), (3, 0), (3.5, 1)):
            piece.add(at + step * beat, bass(notes[index], .5), .5)
        for step, index in enumerate((2, 4, 3, 4, 2, 4, 3, 4)):
            piece.add(at + step * beat / 2, harp(notes[index], .6), .2 if step % 2 else .27, -.4)
        for index, side in ((2, -.3), (3, .3)):
            piece.add(at, strings(notes[index], 4 * beat), .08, side)
        for step in (0, 2) if bar % 4 != 3 else (0, 2, 2.5, 3):
            piece.add(at + step * beat, drum(120, 52, .3), .55)
        for step in (1, 3):
            piece.add(at + step * beat, noise(.16, .5, .35, .002, .045), .32, .15)
            piece.add(at + step * beat, drum(230, 170, .1), .16, .15)
        for step in range(8):
            piece.add(at + step * beat / 2, noise(.05, .95, .95, .001, .012, 3), .1 if step % 2 else .055,
                      .45)
    theme = ("E5:1.5 F#5:.5 G5:1 B5:1 | C6:1.5 B5:.5 G5:2 | D5:1 G5:1 B5:1 A5:1 | A5:1.5 G5:.5 F#5:2 | "
             "E5:1.5 F#5:.5 G5:1 B5:1 | E6:1.5 D6:.5 C6:2 | C6:1 B5:1 A5:1 E5:1 | F#5:2 D#5:1 B4:1 |"
             "E5:1.5 F#5:.5 G5:1 B5:1 | C6:1.5 B5:.5 G5:2 | B5:1 D6:1 B5:1 G5:1 | A5:2 F#5:2 | G5:1 A5:.5 "
             "B5:.5 C6:2 | A5:1 B5:.5 C6:.5 D6:2 | B5:3 G5:1 | E5:3 -:1")
    end = melody(piece, brass, theme, beat, loudness=.3, side=.1)
    melody(piece, music_box,
           "E6:.5 C6:.5 A5:1 E6:2 | B5:.5 G5:.5 E5:1 B5:2 | C6:.5 G5:.5 E5:1 G5:2 | D6:1 B5:1 G5:2 | E6:.5 "
           "C6:.5 A5:1 E6:2 | G6:.5 E6:.5 B5:1 E6:2 | C6:1 D6:1 E6:1 G6:1 | F#6:2 D#6:2",
           beat, end, .36, .2, 1.4)
    piece.hall(.3).save("battle_bg_music_1", .66, 3)


def boss_bg_music():
    """Something large is coming, and it is in no hurry: a low march."""
    beat = 60 / 100
    bars = "Em Em C B Em Em Am B G D C B Em C B Em".split()
    piece = Piece(len(bars) * 4 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 4 * beat
        for step in (0, .75, 1.5, 2, 2.75, 3.5):
            piece.add(at + step * beat, bass(notes[0], .45), .36 if step % 2 == 0 else .24)
        for step in (0, 2):
            piece.add(at + step * beat, drum(110, 42, .45), .5)
        for step in (1, 3, 3.25, 3.5, 3.75) if bar % 4 == 3 else (1, 3):
            piece.add(at + step * beat, drum(210, 120, .14), .3, -.2)
            piece.add(at + step * beat, noise(.2, .4, .2, .002, .06), .26, .2)
        for index, side in ((1, -.4), (2, .4), (3, 0)):
            piece.add(at, strings(notes[index], 4 * beat), .1, side)
        # A clock that goes a little too fast.
        for step in range(8):
            piece.add(at + step * beat / 2, harp(notes[4 if step % 2 else 3], .35), .16, .5)
    theme = ("E4:2 F#4:.5 G4:.5 F#4:1 | E4:3 B3:1 | C4:1.5 E4:.5 G4:1 E4:1 | F#4:2 D#4:2 | E4:2 F#4:.5 G4:.5 A4:1 | B4:3 G4:1 | "
             "C5:1.5 B4:.5 A4:1 E4:1 | F#4:3 -:1 | B4:2 A4:.5 G4:.5 D4:1 | A4:3 F#4:1 | G4:1.5 E4:.5 C4:1 E4:1 | D#4:2 F#4:2 | "
             "G4:1 F#4:1 E4:1 B3:1 | C4:2 G4:2 | F#4:1 A4:1 D#4:2 | E4:3 -:1")
    melody(piece, brass, theme, beat, loudness=.42, side=-.1)
    piece.hall(.4, 1.2).save("boss_bg_music", .57, 1)


def wake():
    """A light swells for a good second, and a hero stands in it."""
    piece, there = Piece(6), 1.2
    piece.add(0, air((220, 700, 3200), there + .1, .92), .25)
    for step, note in enumerate("D4 F#4 A4 D5 F#5 A5 D6 F#6".split()):
        piece.add(there * (step / 8) ** .8, harp(note), .14 + .02 * step, .3 * (-1) ** step)
    for note, side in (("D3", 0), ("A3", -.4), ("D4", .4), ("F#4", -.2), ("A4", .2)):
        piece.add(.3, strings(note, 4), .2, side)
    piece.add(there, struck("metal", 587, 1.4), .22)
    for beat, notes in ((0, "D5 A5 D6 F#6"), (1.2, "E5 B5"), (2.1, "F#5 D6"), (3, "A5 F#6")):
        for note, side in zip(notes.split(), (0, -.3, .3, .1)):
            piece.add(there + beat, music_box(note, 1.6), .3 if beat == 0 else .2, side)
    piece.hall(.5, 1.25).save("wake", .5, 1)


def dorm_bg_music():
    """Slippers by the door: a lullaby for the music box."""
    beat = 60 / 76
    bars = "G Em C D G Em Am D C G Am Em C D G G".split()
    piece = Piece(len(bars) * 3 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 3 * beat
        for step, index in enumerate((0, 2, 3)):
            piece.add(at + step * beat, harp(notes[index]), .24, -.3)
        piece.add(at, strings(notes[1], 3 * beat), .08, .3)
    melody(piece, music_box,
           "B5:2 D6:1 | B5:2 G5:1 | E5:1 G5:1 C6:1 | A5:3 | B5:2 D6:1 | G6:2 E6:1 | C6:1 B5:1 A5:1 | D5:2 F#5:1 | "
           "G5:1 C6:1 E6:1 | D6:2 B5:1 | C6:1 A5:1 E5:1 | G5:3 | E5:1 G5:1 C6:1 | B5:1 A5:1 F#5:1 | G5:3 | -:3",
           beat, loudness=.34, side=.2, ring=1.8)
    piece.hall(.45, 1.2).save("dorm_bg_music", .35, 1)


# Short sounds: each is a list of (when, samples, loudness).

def run(play, notes, gap, loudness=.5, start=0.0, **options):
    return [(start + i * gap, play(note, **options), loudness) for i, note in enumerate(notes.split())]


def effects():
    tok = lambda height, loudness=.6: (0, drum(height * 1.5, height, .07), loudness)
    sparkle = lambda start, seed=1: [(start + i * .045, music_box(note, .5), .12) for i,
                                     note in enumerate(random.Random(seed).sample(["E7", "G6", "B6", "D7",
                                         "A6", "F#7"], 6))]
    return {
        "ui_close_window": [tok(400, .4), *run(harp, "G5 D5", .06, .3, seconds=.3)],
        "ui_open_window": [tok(400, .3), *run(harp, "D5 A5", .06, .3, seconds=.35)],
        "ui_tips": run(music_box, "A5 E6", .08, .35, seconds=.5),
        "gain_window_sound": [*run(music_box, "D5 F#5 A5 D6 F#6", .075, .4, seconds=1.2), *sparkle(.42)],
        "draw_item_sound": run(music_box, "A5 C#6 E6", .06, .35, seconds=.7),
        "click_drop_items": [tok(330, .4), *run(music_box, "E6 A6", .05, .3, seconds=.4)],
        "bell_ring": [(0, tone(pitch("G5"), 1.6, ((1, .5, .7), (2.4, .25, .4), (3.8, .14, .2), (.5, .2, .9)),
                               .002, .4), .7)],
        "train_exp_up": run(harp, "G5 B5", .05, .35, seconds=.35),
        "train_exp_max": run(harp, "G5 B5 D6 G6", .06, .4, seconds=.6),
        "train_lv_up": [*run(brass, "D4 F#4 A4", .1, .3, seconds=.12), (.3, brass("D5", .5), .36),
                        (.3, brass("A4", .5), .22), *sparkle(.32, 2)],
        "hero_upgrade": [(0, noise(.5, .08, .6, .2, .4), .45), *run(music_box, "D5 F#5 A5 D6", .09, .4, .12,
            seconds=1.1), *sparkle(.5, 3)],
        "hero_upstar": [*run(music_box, "D6 F#6 A6 D7", .08, .42, seconds=1), (.3, strings("D5", .4), .16),
                        *sparkle(.34, 4)],
        "hero_upskill": [(0, noise(.3, .1, .8, .1, .2), .4),
                         *run(harp, "A4 D5 A5 D6", .055, .4, seconds=.8)],
        "hero_equip": [(0, tone(1240, .5, ((1, .4, .12), (2.76, .3, .09), (5.4, .18, .05)), .001), .55),
                       (.01, noise(.05, .9, .9, .001, .015), .5)],
        "hero_combine_equip": [(0, tone(880, .4, ((1, .4, .1), (2.76, .3, .08)), .001), .5),
                               (.16, tone(1180, .6, ((1, .4, .16), (2.76, .3, .1)), .001), .55),
                               *sparkle(.26, 5)],
        "summon_draw_card": [(0, noise(1.1, .03, .7, .7, .9), .7),
                             *run(harp, "D4 A4 D5 F#5 A5 D6 F#6 A6", .085, .3, seconds=1),
                             (.75, music_box("D7", 1.4), .4), *sparkle(.8, 6)],
        "magic": [(0, noise(.4, .15, .6, .08, .2), .4),
                  *run(music_box, "B5 F#6 D#6 B6", .05, .3, seconds=.6)],
        "heal": [*run(harp, "C5 E5 G5 B5", .07, .32, seconds=.9), (.1, strings("E5", .3), .14)],
        "battle_energy_full": run(music_box, "E6 B6", .07, .34, seconds=.7),
        "battle_loot": [tok(300, .4), *run(music_box, "G5 C6 E6", .06, .34, seconds=.6)],
        **{f"battle_star_{number}": [(0, music_box(note, .8), .42), tok(500, .25)]
           for number, note in enumerate(("D6", "F#6", "A6"), 1)},
        "battle_win": [*run(brass, "A4 A4", .1, .32, seconds=.08), (.2, brass("D5", .16), .36), (.2, brass("F#4", .16), .2),
                       *[(.42, brass(note, .55), loudness) for note, loudness in (("F#5", .4), ("D5", .26), ("A4", .22))],
                       (.42, drum(120, 48, .5), .5), *run(music_box, "D6 F#6 A6 D7", .07, .26, .5, seconds=.7)],
        "battle_lose": [*[(i * .34, flute(note, .36), .34) for i, note in enumerate(("E5", "D5", "C5"))],
                        (1.02, flute("A4", 1.0), .36), (1.02, strings("E4", .8), .13),
                        (0, strings("A3", 1.6), .12)],
    }


def near():
    """What happens under the finger or in a fight: short, and heard in a small room."""
    return {
        "ui_button_click": [(0, struck("wood", 640), .7), (0, crack(3000), .35), (.004, music_box("E6", .14), .1)],
        "ui_switch_page": [(0, air((3200, 1500), .05), .7), (.055, air((1700, 4400), .13), .8)],
        "error": [(at, struck("wood", height), loudness) for at, tone_of in ((0, 698), (.12, 523))
                  for height, loudness in ((tone_of, .5), (tone_of / 2, .5))],
        "coin": [(at, struck("metal", height), .4) for at, height in ((0, 2093), (.05, 2637), (.1, 2349), (.17, 3136))],
        "gain_crystal": [(i * .07, struck("glass", pitch(note)), .4) for i, note in enumerate(("A5", "D6", "F#6", "A6"))],
        "gain_item": [(0, air((500, 1400, 700), .16), .5), (.05, struck("wood", 330), .4),
                      *run(harp, "D5 A5 D6", .06, .35, .08, seconds=.5)],

        "swing": [(0, air((450, 1900, 800), .17), 1)],
        "hit": [(0, drum(560, 190, .11), .8), (0, drum(190, 75, .15), .6), (0, crack(2200), .6)],
        "hit_blade": [(0, crack(3400), .8), (0, struck("metal", 1480, .3), .4), (0, drum(420, 170, .1), .5)],
        "hit_arrow": [(0, crack(2600), .8), (.004, harp("E4", .3), .7), (0, drum(480, 200, .08), .4)],
        "hit_light": [(0, air((1500, 4200), .16, .2), .5), (.01, struck("glass", 1175, .35), .4),
                      (.04, struck("glass", 1760, .35), .35)],
        "hit_heavy": [(0, drum(640, 150, .14), .8), (0, drum(150, 48, .25), .7), (0, crack(1700, .07), 1),
                      (.03, air((1800, 600), .28, .1), .5)],
        "fighters/falls": [(0, air((1500, 420), .36, .25), .5), (0, flute("D5", .06), .2), (.1, flute("A4", .08), .2),
                          (.3, drum(260, 90, .2), .6)],
        "battle_use_skill": [(0, drum(520, 110, .25), .8), *[(.01, brass(note, .26), .3) for note in ("E4", "B4", "E5")],
                             (0, air((900, 3000, 1200), .42), .4)],
    }


def summons():
    """Who knows the sounds knows the card before it has turned."""
    chord = run(music_box, "D5 A5 D6 F#6", .03, .36, seconds=1.2)
    bell = [(.02, struck("metal", 1175, 1.2), .2), (.1, music_box("A6", 1.4), .3)]
    return {
        "summon_gather": [(0, air((250, 3600), .8, .9), .5), *run(harp, "D4 A4 D5 F#5 A5 D6 F#6 A6", .09, .3, seconds=.6)],
        **{f"summon_note_{place}": [(0, music_box(note, .6), .4), (0, harp(note, .4), .2)]
           for place, note in enumerate("D5 E5 F#5 A5 B5 D6 E6 F#6 A6 B6".split(), 1)},
        "summon_turn_1": chord,
        "summon_turn_2": [*chord, *bell, *run(harp, "D5 F#5 A5 D6", .06, .25, .1, seconds=1)],
        "summon_turn_3": [(0, drum(180, 55, .5), .45), (0, struck("metal", 587, 1.5), .3), *bell,
                          *run(music_box, "D5 F#5 A5 D6 F#6 A6 D7", .07, .36, .05, seconds=1.5),
                          *[(.05, strings(note, 1.3), .16) for note in ("D4", "A4", "F#5")]],
    }


def flying():
    """The flying game: each partner flaps in a way of its own."""
    flap = lambda low, high, *notes: [(0, noise(.16, low, high, .02, .07), .75), *notes]
    return {
        "flappy_tianshi": flap(.3, .8, (.02, music_box("E6", .3), .14)),
        "flappy_jingling": flap(.4, .9, (.01, harp("B5", .25), .18)),
        "flappy_emo": flap(.2, .6, (.01, drum(190, 120, .1), .3)),
        "flappy_longqishi": flap(.15, .5, (.02, bass("E4", .2), .3)),
        "flappy_daojishi": [*[(i * .8, music_box("A5", .5), .45) for i in range(3)], (2.4, music_box("A6", .9), .45),
                            (2.4, harp("E6", .8), .3)],
        "flappy_pengzhuang": [(0, drum(190, 60, .2), .9), (0, noise(.12, .5, .2, .001, .04), .6), (.05, bass("C4", .25), .3)],
        "flappy_shengming": run(harp, "G5 C6 E6", .06, .34, seconds=.6),
        "flappy_jinbi": run(music_box, "B6 E7", .06, .34, seconds=.5),
        "flappy_zuanshi": run(music_box, "E6 G#6 B6 E7", .05, .32, seconds=.7),
        "flappy_shifangjineng": [(0, noise(.45, .08, .8, .2, .3), .5), *run(harp, "E5 B5 E6 G#6", .05, .32, .06, seconds=.7)],
        "flappy_jinenglengquehao": run(music_box, "G6 D7", .07, .28, seconds=.5),
        "flappy_youxijieshu": [*[(i * .2, harp(note, .7), .36) for i, note in enumerate(("G5", "E5", "D5", "C5"))],
                               (.8, strings("C4", .8), .16)],
    }


def feast():
    """The Cocoa Feast: the basket, a bomb, and the reels."""
    return {
        "fruit_catch": [(0, drum(300, 180, .06), .4), *run(music_box, "G6 C7", .05, .32, seconds=.4)],
        "fruit_burst": [(0, drum(170, 45, .3), 1), (0, noise(.28, .5, .12, .001, .09), .8)],
        "slot_stop": [(0, drum(420, 260, .07), .6), (.01, music_box("E6", .25), .24)],
        "slot_win": [*run(brass, "G4 C5 E5", .09, .28, seconds=.12), (.28, brass("G5", .5), .34),
                     *run(music_box, "C6 E6 G6 C7 E7", .06, .28, .3, seconds=.8)],
    }


def flappy_bgm():
    """Wind under the wings: quick harps, a flute that never lands."""
    beat = 60 / 132
    bars = "D A Bm G D A G A Bm F#m G D G D Em A".split()
    piece = Piece(len(bars) * 4 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 4 * beat
        for step, index in enumerate((1, 2, 3, 4, 3, 4, 2, 3)):
            piece.add(at + step * beat / 2, harp(notes[index], .6), .2 if step % 2 else .26, -.35)
        for step in (0, 1.5, 2.5):
            piece.add(at + step * beat, bass(notes[0], .5), .38)
        for step in range(4):
            piece.add(at + (step + .5) * beat, noise(.06, .9, .95, .001, .014, 3), .1, .4)
        piece.add(at, strings(notes[2], 4 * beat), .07, .3)
    theme = ("F#5:1 A5:1 D6:1.5 C#6:.5 | E6:1.5 C#6:.5 A5:2 | B5:1 D6:1 F#6:1.5 E6:.5 | D6:1 B5:1 G5:2 | F#5:1 A5:1 "
             "D6:1.5 E6:.5 | C#6:2 A5:2 | B5:1 D6:1 G6:1 F#6:1 | E6:3 -:1 | F#6:1.5 E6:.5 D6:1 B5:1 | C#6:1.5 A5:.5 F#5:2 | "
             "G5:1 B5:1 D6:1.5 B5:.5 | A5:2 F#5:2 | B5:1 D6:1 G6:2 | F#6:1 D6:1 A5:2 | G5:1 B5:1 E6:1 G6:1 | E6:2 C#6:2")
    melody(piece, flute, theme, beat, loudness=.34, side=.15)
    melody(piece, music_box, theme, beat, loudness=.14, side=.4, ring=1)
    piece.hall(.35).save("flappy_bgm", .6, 2)


def loading():
    """While an update arrives: the harp and the music box take turns, in no hurry."""
    beat = 60 / 88
    bars = "G D Em Bm C G Am D".split()
    piece = Piece(len(bars) * 3 * beat, loop=True)
    for bar, chord in enumerate(bars):
        notes, at = CHORDS[chord], bar * 3 * beat
        for step, index in enumerate((0, 2, 3, 4, 3, 2)):
            piece.add(at + step * beat / 2, harp(notes[index]), .22, -.3)
        piece.add(at, strings(notes[1], 3 * beat), .08, .2)
    melody(piece, music_box, "B5:2 D6:1 | A5:2 F#5:1 | G5:1 B5:1 E6:1 | D6:3 | E6:2 C6:1 | D6:1 B5:1 G5:1 | C6:1 B5:1 A5:1 "
           "| F#5:2 A5:1", beat, loudness=.36, side=.25, ring=1.6)
    piece.hall(.4, 1.1).save("loading", .55, 2)


# How many dB a sound stands above the music of its place. The others are as loud as they can be without clipping.
OVER_HOME = {"ui_button_click": 4, "ui_open_window": 4, "ui_close_window": 4, "ui_switch_page": 5, "error": 4, "coin": 7,
             "gain_crystal": 7, "gain_item": 7, "hero_upgrade": 8, "hero_upstar": 8, "hero_upskill": 8, "train_lv_up": 8, "hero": 6, "summon_gather": 6,
             **{f"summon_note_{place}": 5 for place in range(1, 11)}, "summon_turn_1": 6, "summon_turn_2": 7, "summon_turn_3": 9}
OVER_BATTLE = {"swing": -1, "hit": 6, "hit_blade": 6, "hit_arrow": 6, "hit_light": 6, "hit_heavy": 8, "fighters/falls": 5,
               "magic": 5, "heal": 6, "battle_energy_full": 6, "battle_use_skill": 9, "battle_loot": 8, "battle_star_1": 8,
               "battle_star_2": 8, "battle_star_3": 8, "battle_win": 8, "battle_lose": 8}
# The loudness of the two themes, as heard() measures it, less what the mixer takes from sounds but not from music.
HOME, BATTLE = -22.7, -27.5


def peak_of(name, piece):
    usual = .38 if name.startswith("ui_") else .55
    wanted = HOME + OVER_HOME[name] if name in OVER_HOME else BATTLE + OVER_BATTLE[name] if name in OVER_BATTLE else None
    if wanted is None:
        return usual
    loudest = max(max(map(abs, piece.left)), max(map(abs, piece.right)))
    return min(.7, loudest * 10 ** ((wanted - piece.heard()) / 20))


def draw(only=()):
    close = near()
    for name, notes in (effects() | summons() | flying() | feast() | close).items():
        if not only or name in only:
            piece = Piece(max(at + len(samples) / RATE for at, samples, _ in notes) + (.06 if name in close else .12))
            for at, samples, loudness in notes:
                piece.add(at, samples, loudness)
            piece.room().press(3) if name in close else piece.hall(.22, .7)
            piece.save(name, peak_of(name, piece), 1)
    for music in (home_bg_music, start, battle_bg_music_1, boss_bg_music, wake, dorm_bg_music, flappy_bgm, loading):
        if not only or music.__name__ in only:
            music()


if __name__ == "__main__":
    draw(sys.argv[1:])
