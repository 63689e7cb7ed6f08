"""Numbers for fights, levels and ranks: written with a round pen and cast in bright sugar.

A font is one picture, and a text file beside it that says where each letter lies.
"""
from letters import LETTERS
from sheet import pack
from sketch import *

SIGNS = "0123456789+-%/.,:xG"
# A blow that hit hard: in "#120" this burst stands before the number.
HARD = "#"

FONTS = {  # name: (height of a digit, its colours from head to foot, the colour under it, with the burst)
    "physical": (30, ("#fffdf0", "#ffdf9a", "#ff9a4a"), "#a23c2c", False),
    "physical_hard": (42, ("#fffbd0", "#ffb838", "#f2432e"), "#8c1f38", True),
    "magic": (30, ("#fbf4ff", "#cfb4ff", "#8a6cf0"), "#4a2f9a", False),
    "magic_hard": (42, ("#fff4ff", "#e58cff", "#7a4cf0"), "#3d1f8c", True),
    "cure": (30, ("#fbffe0", "#a9ec74", "#38b06a"), "#17694f", False),
    "energy": (28, ("#f2feff", "#8fe0fb", "#3f92ea"), "#22509e", False),
    "energy_loss": (28, ("#eef0fb", "#a7b2d8", "#6a70ac"), "#3d3f78", False),
    "gold": (30, ("#fffbd8", "#ffd84f", "#f29a26"), "#97501c", False),
    "harm": (30, ("#fff0e4", "#ff8f7a", "#e0364a"), "#861f42", False),
    "level": (13, ("#fffdf4", "#fff0cc", "#f7d490"), "#6d4a52", False),
    "rank": (26, ("#fffbe4", "#ffdf86", "#e8973a"), "#8a4a26", False),
}

# Digits that are a picture each: images/color_num/STYLE_SIGN.png. The signs have names that a file can have.
PICTURES = {"yellow1": (30, ("#fffbe0", "#ffdc6a", "#f2952e"), "#97501c")}
SIGN_NAMES = {**{digit: digit for digit in "0123456789"}, ".": "p", "%": "per"}

PEN, BODY, OUTLINE = 21, 6, 14  # widths, for letters that are 100 high


def write(sheet, way, colors, under, outline=OUTLINE):
    """An outline, a dark body that shows below, the sugar, and a gleam on its upper edge."""
    top, middle, foot = colors
    sugar = sheet.paint(f'<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="0" y1="-108" x2="0" y2="8">'
                        f'<stop stop-color="{top}"/><stop offset=".5" stop-color="{middle}"/>'
                        f'<stop offset="1" stop-color="{foot}"/></linearGradient>')
    for color, width, down in ((INK, PEN + 2 * outline, BODY), (INK, PEN + 2 * outline, 0),
                               (under, PEN + 3, BODY), (under, PEN + 3, 0), (sugar, PEN, 0)):
        # Rings are dark inside: a hole that small would only flicker.
        fill = INK if color == INK and way.endswith("Z") else "none"
        sheet.add(f'<path d="{way}" fill="{fill}" stroke="{color}" stroke-width="{width}" transform="translate(0 {down})"/>')
    sheet.add(f'<path d="{way}" fill="none" stroke="#fff" stroke-width="4.5" opacity=".75" transform="translate(-3 -5)"/>')


def burst(sheet, colors, under):
    """A star that bursts, with an exclamation mark in it. Its middle stands on the middle of the digits."""
    middle = 58
    for size, color, down in ((78, INK, BODY), (78, INK, 0), (64, under, BODY), (64, under, 0), (60, colors[1], 0), (40, colors[0], 0)):
        sheet.flat(star(middle, -52 + down, size, size * .62, 9, 4, 8), color)
    for color, width in ((INK, 30), (colors[2], 16)):
        sheet.add(f'<path d="M {middle + 4} -82 L {middle + 1} -50 M {middle - 1} -24 H {middle + 1}" '
                  f'fill="none" stroke="{color}" stroke-width="{width}"/>')


def font(name, height, colors, under, hard):
    size = height / 100
    reach = PEN / 2 + OUTLINE
    boxes = {sign: (-reach, -100 - reach, LETTERS[sign][0] + 2 * reach, 100 + 2 * reach + BODY) for sign in SIGNS}
    if hard:
        boxes[HARD] = (-24, -134, 164, 170)
    boxes[","] = (-reach, -40, 8 + 2 * reach, 40 + 16 + reach + BODY)
    # Whole units, so that no letter catches a pixel of its neighbour.
    sizes = {letter: (math.ceil(box[2] * size) + 1, math.ceil(box[3] * size) + 1) for letter, box in boxes.items()}
    wide = 256 if height > 20 else 128
    places, high = pack(sizes, wide)

    sheet = Sketch(wide, high)
    line = round(height * 1.5)
    base = round(height * 1.22)
    rows = [f'info face="{name}" size={line}',
            f'common lineHeight={line} base={base} scaleW={wide} scaleH={number(high)} pages=1',
            f'page id=0 file="{name}.png"']
    for letter in sorted(boxes):
        left, top = boxes[letter][:2]
        x, y = places[letter]
        with sheet.at(x - left * size, y - top * size, size):
            if letter == HARD:
                burst(sheet, colors, under)
            else:
                write(sheet, LETTERS[letter][1], colors, under)
        # Neighbours share the outline that lies between them.
        advance = 112 if letter == HARD else LETTERS[letter][0] + PEN + OUTLINE
        rows.append(f"char id={ord(letter)} x={number(x)} y={number(y)} width={sizes[letter][0]} height={sizes[letter][1]} "
                    f"xoffset={number((left + (PEN + OUTLINE) / 2) * size)} yoffset={number(base + top * size)} "
                    f"xadvance={number(advance * size)} page=0")
    rows.append(f"char id=32 x=0 y=0 width=0 height=0 xoffset=0 yoffset=0 xadvance={number(34 * size)} page=0")
    sheet.save(name, "fonts")
    (CONTENT / "fonts" / f"{name}.fnt").write_text("\n".join(rows) + "\n")


def sign_picture(sign, height, colors, under):
    size, outline = height / 100, OUTLINE / 2  # neighbours stand side by side, each with its own outline
    reach = PEN / 2 + outline
    width, way = LETTERS[sign]
    picture = Sketch(math.ceil((width + 2 * reach) * size), math.ceil((100 + 2 * reach + BODY) * size))
    with picture.at(reach * size, (100 + reach) * size, size):
        write(picture, way, colors, under, outline)
    return picture


def digit_pictures(style, *look):
    for sign, name in SIGN_NAMES.items():
        sign_picture(sign, *look).save(f"color_num/{style}_{name}")


def draw():
    for name, look in FONTS.items():
        font(name, *look)
    for style, look in PICTURES.items():
        digit_pictures(style, *look)


if __name__ == "__main__":
    draw()
