"""What the crystal shop sells: six heaps of crystals, each larger than the one before, and a card."""
from icons import *

# How many lie in each row of a heap, the lowest row first.
HEAPS = (1,), (2, 1), (3, 2, 1), (4, 3, 2), (5, 4, 3, 1), (6, 5, 4, 3, 1)
TINTS = VIOLET, "#b08af0", VIOLET, PINK, "#8a74dd", VIOLET, AQUA


def heap(number, rows):
    picture = Sketch(190, 160, 2.2, 2.4)
    picture.glow(95, 92, 40 + 9 * number, "#d9b8ff", .95, behind=True)
    size = (.95, .72, .6, .53, .45, .4)[number - 1]
    step, rise = 62 * size, 50 * size
    placed = 0
    # Those in front hide the feet of those behind.
    for row in reversed(range(len(rows))):
        count = rows[row]
        for i in range(count):
            x = 95 + (i - (count - 1) / 2) * step
            y = 150 - 44 * size - row * rise + (i % 2) * 4
            turn = ((i * 37 + row * 53 + number * 11) % 5 - 2) * 9
            gem(picture, TINTS[placed * 3 % len(TINTS)], x - 48, y - 48, size, turn)
            placed += 1
    for x, y, size in ((30, 40, 9), (158, 30, 11), (168, 96, 6), (18, 92, 6))[:1 + number // 2]:
        picture.flat(sparkle(x, y, size), "#fffbe0")
    picture.save(f"vip_recharge/heap_{number}", "windows")


def card(name, edge, face):
    picture = Sketch(230, 170, 2.6, 2.6)
    picture.glow(115, 85, 112, "#ffd66b", .9, behind=True)
    with picture.at(turn=-6, about=(115, 85)):
        picture.part(box(28, 28, 174, 114, 14), edge, 7, 2.6)
        picture.part(box(38, 38, 154, 94, 8), face, 0, 0, 2, False)
        picture.part(box(28, 104, 174, 18), GOLD, 3, 1.6, 2.2, False)
        crown(picture, GOLD, 67, 24, .8)
    for x, y, size in ((16, 22, 9), (216, 24, 11), (214, 146, 7)):
        picture.flat(sparkle(x, y, size), "#ffd66b")
    picture.save(f"vip_recharge/{name}", "windows")


def draw():
    for number, rows in enumerate(HEAPS, 1):
        heap(number, rows)
    card("card", "#6d5bc4", "#8a74dd")
    card("card_month", "#3f7fc4", "#5e9fe0")
    card("card_week", "#3f9c78", "#5fbb94")
    card("card_energy", "#cf5f48", "#e8805f")


if __name__ == "__main__":
    draw()
