"""The pencil case: shapes, colours and the one way in which everything in Lanternreach is shaded.

A Sketch is a picture in design units. Each part that is added gets a soft gradient, a light rim
towards the lamp at the top left, a shadow on the far side and a dark outline. A heavier outline
runs around the whole figure, so that it stands out from any ground.

    bottle = Sketch(96, 96)
    bottle.part(circle(48, 56, 28), CORAL)
    bottle.save("icon/items/potion")
"""
import math
import sys
from functools import cache
from pathlib import Path

INK, DUSK, LAVENDER, SKY = "#2b2440", "#4a3f78", "#8f7fd1", "#a8d4f2"
CREAM, PARCHMENT, WOOD, GOLD = "#fff6e3", "#f3dfb8", "#b5794a", "#f5b94a"
CORAL, MINT, STEEL, LEAF = "#ef7a6d", "#7fd1a8", "#c3cbe6", "#7fb56a"
WHITE = "#ffffff"

CONTENT = Path(__file__).resolve().parents[2] / "content"


# Colours

def mix(first, second, share):
    """The colour that lies at share (0 to 1) of the way from the first to the second."""
    def channels(color):
        return [int(color[i:i + 2], 16) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(a + (b - a) * share):02x}" for a,
                         b in zip(channels(first), channels(second)))


def lighter(color, share=0.4):
    return mix(color, "#fffbe8", share)


def darker(color, share=0.3):
    """Shadows lean towards the violet of the dusk sky, never towards black."""
    return mix(color, "#4b2d75", share)


# Path data

def number(value):
    text = (f"{value:.2f}" if abs(value) < 20 else f"{value:.1f}").rstrip("0").rstrip(".")
    return "0" if text == "-0" else text


def path(*pieces):
    """Joins commands and numbers: path("M", 1, 2, "L", 3, 4, "Z")."""
    return " ".join(piece if isinstance(piece, str) else number(piece) for piece in pieces)


def ellipse(x, y, rx, ry=None):
    ry = rx if ry is None else ry
    return path("M", x - rx, y, "a", rx, ry, "0 1 1", 2 * rx, 0, "a", rx, ry, "0 1 1", -2 * rx, 0, "Z")


circle = ellipse


def box(x, y, width, height, round=0):
    round = min(round, width / 2, height / 2)
    if round <= 0:
        return path("M", x, y, "h", width, "v", height, "h", -width, "Z")
    return path("M", x + round, y, "h", width - 2 * round, "a", round, round, "0 0 1", round, round,
                "v", height - 2 * round, "a", round, round, "0 0 1", -round, round,
                "h", 2 * round - width, "a", round, round, "0 0 1", -round, -round,
                "v", 2 * round - height, "a", round, round, "0 0 1", round, -round, "Z")


def soft(points, round=6):
    """A polygon with rounded corners. A point may carry a radius of its own: (x, y, radius)."""
    result = []
    for i, corner in enumerate(points):
        before, after = points[i - 1], points[(i + 1) % len(points)]
        x, y = corner[:2]
        wish = corner[2] if len(corner) > 2 else round
        ends = []
        for other in (before, after):
            length = math.hypot(other[0] - x, other[1] - y) or 1
            share = min(wish, length / 2) / length
            ends.append((x + (other[0] - x) * share, y + (other[1] - y) * share))
        result += ["L" if result else "M", *ends[0], "Q", x, y, *ends[1]]
    return path(*result, "Z")


def flow(points, closed=True, tension=0.5):
    """A smooth line through the points."""
    count = len(points)
    at = (lambda i: points[i % count]) if closed else (lambda i: points[max(0, min(count - 1, i))])
    result = ["M", *at(0)]
    for i in range(count if closed else count - 1):
        a, b, c, d = at(i - 1), at(i), at(i + 1), at(i + 2)
        result += ["C", b[0] + (c[0] - a[0]) * tension / 3, b[1] + (c[1] - a[1]) * tension / 3,
                   c[0] - (d[0] - b[0]) * tension / 3, c[1] - (d[1] - b[1]) * tension / 3, *c]
    return path(*result, *(["Z"] if closed else []))


def star(x, y, outer, inner=None, tips=5, round=3, turn=0):
    inner = outer * 0.52 if inner is None else inner
    points = []
    for i in range(2 * tips):
        angle = math.radians(turn - 90 + i * 180 / tips)
        radius = inner if i % 2 else outer
        points.append((x + radius * math.cos(angle), y + radius * math.sin(angle),
                       round if i % 2 == 0 else round * 0.6))
    return soft(points)


def heart(x, y, size):
    s = size
    return path("M", x, y + s * 0.9, "C", x - s * 1.5, y - s * 0.05, x - s * 0.85, y - s * 1.05, x,
                y - s * 0.4,
                "C", x + s * 0.85, y - s * 1.05, x + s * 1.5, y - s * 0.05, x, y + s * 0.9, "Z")


def drop(x, y, size):
    """A drop whose tip points up."""
    s = size
    return path("M", x, y - s * 1.15, "C", x + s * 0.35, y - s * 0.5, x + s * 0.8, y - s * 0.15, x + s * 0.8,
                y + s * 0.25,
                "A", s * 0.8, s * 0.8, "0 0 1", x - s * 0.8, y + s * 0.25,
                "C", x - s * 0.8, y - s * 0.15, x - s * 0.35, y - s * 0.5, x, y - s * 1.15, "Z")


def sparkle(x, y, size):
    s, w = size, size * 0.16
    return path("M", x, y - s, "Q", x + w, y - w, x + s, y, "Q", x + w, y + w, x, y + s,
                "Q", x - w, y + w, x - s, y, "Q", x - w, y - w, x, y - s, "Z")


# Places

class Place:
    """Where and how large, in a group of parts: a plain 2 x 3 matrix."""

    def __init__(self, a=1.0, b=0.0, c=0.0, d=1.0, x=0.0, y=0.0):
        self.values = a, b, c, d, x, y

    def within(self, outer):
        a, b, c, d, x, y = self.values
        A, B, C, D, X, Y = outer.values
        return Place(A * a + C * b, B * a + D * b, A * c + C * d, B * c + D * d, A * x + C * y + X,
                     B * x + D * y + Y)

    def local(self, dx, dy):
        """A step on the paper, given in the units of this place."""
        a, b, c, d, *_ = self.values
        size = a * d - b * c
        return (d * dx - c * dy) / size, (a * dy - b * dx) / size

    def scale(self):
        a, b, c, d, *_ = self.values
        return math.sqrt(abs(a * d - b * c))

    def attribute(self):
        if self.values == (1, 0, 0, 1, 0, 0):
            return ""
        return ' transform="matrix(' + " ".join(f"{value:.4g}" for value in self.values) + ')"'


def place(x=0, y=0, size=1, turn=0, about=(0, 0), flip=False):
    """Turns (degrees, clockwise) and scales about a point, then moves it to (x, y) from there."""
    angle = math.radians(turn)
    cos, sin = math.cos(angle) * size, math.sin(angle) * size
    sign = -1 if flip else 1
    a, b, c, d = cos * sign, sin * sign, -sin, cos
    return Place(a, b, c, d, x + about[0] - a * about[0] - c * about[1],
                 y + about[1] - b * about[0] - d * about[1])


# The picture

class Sketch:
    def __init__(self, width, height, line=2.2, outline=2.2, origin=(0, 0)):
        """line: the pen inside the figure; outline: how far the heavy outline reaches beyond it."""
        self.width, self.height, self.origin = width, height, origin
        self.line, self.outline = line, outline
        self.under, self.edges, self.body = [], [], []
        self.count, self.paints, self.drawn = 0, {}, {}
        self.places = [Place()]
        self.ink = INK
        self.air = None
        self.lids = None

    def seen(self, color):
        """What a colour looks like from afar. air = (its colour, how much of it lies between)."""
        return mix(color, *self.air) if self.air else color

    def name(self):
        self.count += 1
        return f"p{self.count}"

    def paint(self, gradient):
        """The name of a gradient that is written once however often it is used. %s stands for its name."""
        if gradient not in self.paints:
            self.paints[gradient] = f"g{len(self.paints)}"
        return f"url(#{self.paints[gradient]})"

    # Groups: with sketch.at(x, y, turn=30): ...
    def at(self, x=0, y=0, size=1, turn=0, about=(0, 0), flip=False):
        return _Group(self, place(x, y, size, turn, about, flip))

    def on(self, plane):
        """The same in any Place, such as the slanted side of a box."""
        return _Group(self, plane)

    def veil(self, opacity):
        """Everything inside is as transparent as one piece: with sketch.veil(.5): ..."""
        return _Veil(self, opacity)

    def above(self):
        """A figure with an outline of its own, over what is there: with sketch.above(): ..."""
        return _Above(self)

    def part(self, shape, color, depth=3.0, rim=1.4, line=None, outlined=True, shade=None, light=None,
             soft_fill=True):
        """A solid piece: depth is the width of its shadow, rim that of its light edge, both on the paper."""
        here = self.places[-1]
        line = self.line if line is None else line
        # A shape that was drawn before is only referenced.
        signature = shape, color, depth, rim, line, shade, light, soft_fill, self.air, here.values[:4]
        if signature in self.drawn:
            key = self.drawn[signature]
            self.add(f'<use href="#{key}w"/>')
            if outlined and self.outline:
                self.edge(f'<use href="#{key}"', line)
            return
        key = self.drawn[signature] = self.name()
        scale = here.scale()
        shade, light, color = (self.seen(c) for c in (shade or darker(color), light or lighter(color, 0.55),
                                                      color))
        ink = self.seen(self.ink)
        fill = color
        if soft_fill:
            fill = self.paint(f'<linearGradient id="%s" x1=".15" y1="0" x2=".6" y2="1"><stop '
                              f'stop-color="{lighter(color, .22)}"/>'
                              f'<stop offset=".65" stop-color="{color}"/><stop offset="1" '
                              f'stop-color="{darker(color, .08)}"/></linearGradient>')
        pieces = [f'<g id="{key}w"><defs><path id="{key}" d="{shape}"/><clipPath id="{key}c"><use '
                  f'href="#{key}"/></clipPath>']
        if rim:
            x, y = here.local(rim, rim)
            pieces.append(f'<clipPath id="{key}r"><use href="#{key}" transform="translate({number(x)} '
                          f'{number(y)})"/></clipPath>')
        pieces.append(f'</defs><g clip-path="url(#{key}c)">')
        shaded = f'<use href="#{key}" fill="{shade}"/>' if depth else ""
        x, y = here.local(-depth, -depth)
        moved = f' transform="translate({number(x)} {number(y)})"' if depth else ""
        shaded += f'<use href="#{key}" fill="{fill}"{moved}/>'
        if rim:
            pieces.append(f'<use href="#{key}" fill="{light}"/><g clip-path="url(#{key}r)">{shaded}</g>')
        else:
            pieces.append(shaded)
        pieces.append("</g>")
        if line:
            pieces.append(f'<use href="#{key}" fill="none" stroke="{ink}" '
                          f'stroke-width="{number(line / scale)}"/>')
        self.add("".join(pieces) + "</g>")
        if outlined and self.outline:
            self.edge(f'<use href="#{key}"', line)

    def edge(self, start, width):
        """One piece of the heavy outline, which lies under everything."""
        here = self.places[-1]
        width = number((width + 2 * self.outline) / here.scale())
        self.edges.append(f'{start} stroke-width="{width}"{here.attribute()}/>')

    def flat(self, shape, color, opacity=1.0):
        """A plain patch without outline: a gleam, a cheek, a pattern."""
        veil = f' opacity="{opacity}"' if opacity < 1 else ""
        self.add(f'<path d="{shape}" fill="{self.seen(color)}"{veil}/>')

    def wash(self, shape, top, bottom, opacity=1.0, fade=1.0):
        """A patch that runs from one colour at its top to another at its foot, which may fade away."""
        end = f' stop-opacity="{fade}"' if fade < 1 else ""
        color = self.paint(f'<linearGradient id="%s" x2="0" y2="1"><stop stop-color="{self.seen(top)}"/>'
                           f'<stop offset="1" stop-color="{self.seen(bottom)}"{end}/></linearGradient>')
        veil = f' opacity="{opacity}"' if opacity < 1 else ""
        self.add(f'<path d="{shape}" fill="{color}"{veil}/>')

    def stroke(self, shape, color=None, width=None, opacity=1.0):
        """A line of the pen, with round ends."""
        width = (self.line if width is None else width) / self.places[-1].scale()
        veil = f' opacity="{opacity}"' if opacity < 1 else ""
        self.add(f'<path d="{shape}" fill="none" stroke="{self.seen(color or self.ink)}" '
                 f'stroke-width="{number(width)}"{veil}/>')

    def rope(self, shape, color, width, line=None):
        """A thick line with an outline of its own: a handle, a cord, a limb."""
        here = self.places[-1]
        scale = here.scale()
        line = self.line if line is None else line
        x, y = here.local(-width * 0.12, -width * 0.12)
        color = self.seen(color)
        self.add(f'<g fill="none"><path d="{shape}" stroke="{self.seen(self.ink)}" '
                 f'stroke-width="{number((width + line) / scale)}"/>'
                 f'<path d="{shape}" stroke="{darker(color)}" '
                 f'stroke-width="{number((width - line) / scale)}"/>'
                 f'<path d="{shape}" stroke="{lighter(color, .12)}" '
                 f'stroke-width="{number((width - line) * .62 / scale)}" transform="translate({number(x)} '
                 f'{number(y)})"/></g>')
        self.edge(f'<path d="{shape}" fill="none"', width + line)

    def glow(self, x, y, radius, color=GOLD, opacity=0.7, behind=False):
        """A soft light, in front of what is there or behind the whole figure."""
        if self.air:
            color, opacity = self.seen(color), round(opacity * (1 - self.air[1]), 2)
        paint = self.paint(f'<radialGradient id="%s"><stop stop-color="{color}" '
                           f'stop-opacity="{opacity}"/><stop offset=".5" stop-color="{color}" '
                           f'stop-opacity="{opacity * .35:.2f}"/><stop offset="1" stop-color="{color}" '
                           f'stop-opacity="0"/></radialGradient>')
        light = f'<circle cx="{number(x)}" cy="{number(y)}" r="{number(radius)}" fill="{paint}"/>'
        if behind:
            self.under.append(f"<g{self.places[-1].attribute()}>{light}</g>")
        else:
            self.add(light)

    def gleam(self, x, y, rx, ry=None, turn=-35, opacity=0.85):
        """The wet highlight of glass and gems."""
        self.add(f'<ellipse cx="{number(x)}" cy="{number(y)}" rx="{number(rx)}" '
                 f'ry="{number(ry or rx * .55)}" fill="#fff" '
                 f'opacity="{opacity}" transform="rotate({turn} {number(x)} {number(y)})"/>')

    def add(self, markup):
        self.body.append(markup)

    def markup(self):
        paints = "".join(gradient % name for gradient, name in self.paints.items())
        paints = f"<defs>{paints}</defs>" if paints else ""
        return f'{paints}<g stroke-linecap="round" stroke-linejoin="round">{self.layers()}</g>'

    def layers(self):
        ink = self.seen(self.ink)
        edges = f'<g fill="{ink}" stroke="{ink}">{"".join(self.edges)}</g>' if self.edges else ""
        return f'{"".join(self.under)}{edges}\n{"".join(self.body)}'

    def save(self, name, folder="images", zoom=1):
        save(name, self.width, self.height, self.markup(), folder, self.origin, zoom)


class _Group:
    def __init__(self, sketch, inner):
        self.sketch, self.inner = sketch, inner

    def __enter__(self):
        self.sketch.places.append(self.inner.within(self.sketch.places[-1]))
        self.outside, self.sketch.body = self.sketch.body, []

    def __exit__(self, *_):
        self.sketch.places.pop()
        inside, self.sketch.body = self.sketch.body, self.outside
        self.sketch.body.append(f"<g{self.inner.attribute()}>{''.join(inside)}</g>")


class _Veil:
    def __init__(self, sketch, opacity):
        self.sketch, self.opacity = sketch, opacity

    def __enter__(self):
        self.outside, self.sketch.body = self.sketch.body, []

    def __exit__(self, *_):
        inside, self.sketch.body = self.sketch.body, self.outside
        self.sketch.body.append(f'<g opacity="{self.opacity}">{"".join(inside)}</g>')


class _Above:
    def __init__(self, sketch):
        self.sketch = sketch

    def __enter__(self):
        s = self.sketch
        self.outside = s.under, s.edges, s.body
        s.under, s.edges, s.body = [], [], []

    def __exit__(self, *_):
        figure = self.sketch.layers()
        self.sketch.under, self.sketch.edges, self.sketch.body = self.outside
        self.sketch.body.append(figure)


@cache
def item_pictures():
    """What is shown in the frame of an item. Faces and such fill theirs."""
    found = set()
    for table in (CONTENT / "tables").rglob("item*.tsv"):
        rows = [line.split("\t") for line in table.read_text().splitlines() if line and line[0] != "#"]
        if "icon" in rows[0]:
            at = rows[0].index("icon")
            found |= {row[at].removesuffix(".png") for row in rows[1:] if len(row) > at}
    return {name for name in found if not name.startswith(("images/avatar", "images/hunqi"))}


def room_around(path_):
    """What must stay free around a square picture, and is left free where it doesn't, as shares of its side."""
    if path_ in item_pictures():  # the frame covers that much
        return 9 / 108, 10.5 / 108
    return (.01, .01) if path_.startswith(("images/icon/function/", "images/events/sign/")) else None


def whole_view(markup, x, y, size, covered, air):
    """The view of a picture, moved and widened until nothing but its glow is covered or cut off."""
    from sheet import opaque_boxes
    reach = size / 4
    drawn = opaque_boxes(f'<g transform="translate({reach - x} {reach - y})">{markup}</g>', 1, 1, size + 2 * reach, 128)[0, 0]
    left, top, right, bottom = (edge - reach for edge in drawn)
    if min(left, top, size - right, size - bottom) >= covered * size:
        return x, y, size
    whole = max(size, (right - left) / (1 - 2 * air), (bottom - top) / (1 - 2 * air))
    def begin(first, last):
        return min(max((size - whole) / 2, last - whole * (1 - air)), first - whole * air)
    return x + begin(left, right), y + begin(top, bottom), whole


def save(name, width, height, markup, folder="images", origin=(0, 0), zoom=1):
    """Writes content/FOLDER/NAME.svg, unless it is there already with the same content."""
    file = CONTENT / folder / f"{name}.svg"
    size = f'width="{number(width * zoom)}" height="{number(height * zoom)}"'
    if width == height and (room := room_around(f"{folder}/{name}")):
        *origin, width = whole_view(markup, *origin, width, *room)
        height = width
    view = f' viewBox="{number(origin[0])} {number(origin[1])} {number(width)} {number(height)}"'
    text = f'<svg xmlns="http://www.w3.org/2000/svg" {size}{view}>\n{markup}\n</svg>\n'
    if not file.exists() or file.read_text() != text:
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(text)


def asked_for(known):
    """The names that a script was called with; without any, it draws all. Exits with a message for an unknown one."""
    for name in sys.argv[1:]:
        if name not in known:
            raise SystemExit(f"{sys.argv[0]}: there is no drawing called '{name}'")
    return sys.argv[1:]
