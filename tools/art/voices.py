"""The heroes' voices: a breath through a throat, in syllables without a language.

One actor speaks for several heroes. What an actor keeps in every part is the pitch, the size of the
throat, the pace and the tune; only the words are the hero's own.
"""
from sounds import *

VOWELS = {"a": (800, 1200, 2500), "e": (480, 1900, 2550), "i": (310, 2250, 2950), "o": (470, 850, 2450), "u": (330, 760, 2250)}

# pitch in Hz, size of the throat (above 1 is smaller), seconds of a syllable, breath (0 to 1), trembling,
# and the tune: semitones above the pitch, syllable by syllable
ACTORS = {
    "cordelia": (330, 1.28, .13, .06, .012, (0, 4, 2, 7, 5, 9)),
    "hollis": (88, .84, .3, .08, .01, (0, -1, -1, -3)),
    "ivy": (235, 1.1, .27, .1, .035, (0, 4, 7, 5, 4, 0)),
    "barnaby": (132, .95, .21, .2, .075, (2, -2, 5, -3, 1)),
    "rosalind": (196, 1.06, .17, .02, .004, (0, 0, 0, -5)),
    "jasper": (158, 1.0, .14, .03, .012, (0, 5, -2, 7, 1, 9)),
    "saffron": (172, 1.04, .24, .85, .01, (0, -2, 0, -4)),
}
PARTS = {
    "nettie": ("cordelia", "ia eia oi ie"), "linnet": ("cordelia", "eo ia ieu ai i"), "pip": ("cordelia", "aia ua iei o"),
    "bram": ("hollis", "uo oa uo"), "marrow": ("hollis", "ao uu oa"),
    "mirelle": ("ivy", "oa ie ua e"), "wren": ("ivy", "ai oe ia"),
    "orrin": ("barnaby", "oe ua oi a"), "ash": ("barnaby", "ao ea uo"),
    "isolde": ("rosalind", "ea ie a"), "juno": ("rosalind", "ia eo ie a"), "greta": ("rosalind", "ue a ua e"),
    "tovi": ("jasper", "ai oi ea iou a"), "caspian": ("jasper", "oa ia uai e"),
    "sable": ("saffron", "ue ia u"), "kestrel": ("saffron", "ea ui o"), "fennick": ("saffron", "ui ea ie"),
}


# Three quick syllables, for a hero who is chosen or wins
CALLS = {"cordelia": "iea", "hollis": "uoa", "ivy": "oia", "barnaby": "aoe", "rosalind": "eia", "jasper": "aie", "saffron": "uea"}


def speak(actor, words, pace=None):
    pitch, throat, usual, breath, tremble, tune = ACTORS[actor]
    pace = pace or usual
    dice, samples, number = random.Random(words), [], 0
    states = [[0.0, 0.0] for _ in range(3)]
    turn = 0.0
    for word in words.split():
        for place, vowel in enumerate(word):
            count = int(RATE * pace * (1.5 if place == len(word) - 1 else 1))
            half = tune[number % len(tune)]
            number += 1
            filters = []
            for formant, width, loudness in zip(VOWELS[vowel], (90, 120, 180), (1, .6, .3)):
                radius = math.exp(-math.pi * width / RATE)
                angle = 2 * math.pi * formant * throat / RATE
                filters.append((2 * radius * math.cos(angle), -radius * radius, (1 - radius) * loudness))
            for i in range(count):
                time = i / count
                wave = math.sin(2 * math.pi * 5.5 * len(samples) / RATE)
                turn += pitch * 2 ** ((half - 1.5 * time) / 12) * (1 + tremble * wave) / RATE
                turn -= int(turn)
                source = (1 - breath) * (1 - 2 * turn) * (1 - turn) + breath * .5 * dice.uniform(-1, 1)
                heard = 0.0
                for state, (first, second, share) in zip(states, filters):
                    state[0], state[1] = first * state[0] + second * state[1] + source * share, state[0]
                    heard += state[0]
                # A word begins like a consonant, and its syllables run into each other.
                rise = min(1, i / (RATE * (.012 if place == 0 else .03)) + (.55 if place else 0))
                fall = min(1, (count - i) / (RATE * .04) + (0 if place == len(word) - 1 else .55))
                samples.append(heard * rise * fall)
        samples += [0.0] * int(RATE * pace * .45)
    return samples


def main():
    for actor, word in CALLS.items():
        spoken = speak(actor, word, .1)
        piece = Piece(len(spoken) / RATE)
        # Lips let the high tones out: without them a phone plays next to nothing.
        piece.add(0, [sample - .96 * before for before, sample in zip([0.0, *spoken], spoken)])
        piece.room().press(3)
        # The digit tells which of a hero's sayings it is.
        piece.save(f"fighters/{actor}1", peak_of("hero", piece), 1)
    for hero, (actor, words) in PARTS.items():
        spoken = speak(actor, words)
        piece = Piece(len(spoken) / RATE + .15)
        piece.add(0, spoken)
        piece.hall(.12, .5).save(f"voice_{hero}", .75, 1)
        print(hero, actor, round(len(spoken) / RATE, 2))


if __name__ == "__main__":
    main()
