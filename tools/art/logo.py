"""The name of the game, written by hand: each letter is the way of a round pen, its foot on y = 0."""
from sketch import *
from ui import lantern

LETTERS = {  # name: (width, way of the pen)
    "L": (62, "M 10 -112 C 2 -70 12 -40 6 -4 C 26 -12 44 4 62 -8"),
    "a": (54, "M 50 -30 A 24 27 0 1 1 2 -30 A 24 27 0 1 1 50 -30 M 50 -55 C 50 -30 48 -8 56 0"),
    "n": (48, "M 3 -54 V 0 M 3 -26 C 4 -64 46 -66 46 -26 V 0"),
    "t": (34, "M 14 -84 V -18 C 14 -2 26 2 36 -4 M -2 -54 H 32"),
    "e": (46, "M 4 -29 H 46 C 46 -66 0 -66 0 -28 C 0 8 38 6 46 -10"),
    "r": (32, "M 3 -54 V 0 M 3 -26 C 6 -48 18 -58 34 -50"),
    "c": (42, "M 42 -44 C 26 -64 0 -54 0 -28 C 0 0 28 6 43 -11"),
    "h": (48, "M 3 -106 V 0 M 3 -26 C 4 -64 46 -66 46 -26 V 0"),
}
SPACE = 28


def write(logo, word, x, y, arch):
    """Letters stand on a gentle arch and lean with it."""
    length = sum(LETTERS[letter][0] + SPACE for letter in word) - SPACE
    places, at = [], 0
    for letter in word:
        width, pen = LETTERS[letter]
        off = (at + width / 2) / length * 2 - 1
        places.append((pen, x + at, y - (1 - off * off) * arch, off * 5, width / 2))
        at += width + SPACE
    gold = logo.paint('<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="0" y1="-110" x2="0" '
                      'y2="6"><stop stop-color="#fff7d0"/>'
                      '<stop offset=".45" stop-color="#ffd670"/><stop offset="1" '
                      'stop-color="#f29a3c"/></linearGradient>')
    for color, width, dx, dy in ((INK, 38, 0, 5), (INK, 38, 0, 0), ("#6a50a8", 29, 0, 4),
                                 ("#8d74cf", 29, 0, 0), ("#a4502e", 20, 0, 2.5), (gold, 18.5, 0, -.5),
                                 ("#fffdf0", 3.4, -4, -5)):
        for pen, left, foot, lean, middle in places:
            with logo.at(left + dx, foot + dy, turn=lean, about=(middle, 0)):
                veil = ' opacity=".5"' if width == 3.4 else ""
                logo.add(f'<path d="{pen}" fill="none" stroke="{color}" stroke-width="{width}"{veil}/>')


def draw():
    logo = Sketch(940, 240)
    write(logo, "Lanternreach", 48, 196, 32)
    lantern(logo, 860, 50, 1.15)
    for x, y, size in ((158, 50, 13), (486, 36, 9), (690, 52, 11)):
        logo.flat(sparkle(x, y, size + 3), INK, .8)
        logo.flat(sparkle(x, y, size), "#fff3c8")
    logo.save("logo")


if __name__ == "__main__":
    draw()
