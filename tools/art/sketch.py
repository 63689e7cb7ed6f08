"""The pencil case: shapes, colours and the one way in which everything in Lanternreach is shaded.

A Sketch is a picture in design units. Each part that is added gets a soft gradient, a light rim
towards the lamp at the top left, a shadow on the far side and a dark outline. A heavier outline
runs around the whole figure, so that it stands out from any ground.

    bottle = Sketch(96, 96)
    bottle.part(circle(48, 56, 28), CORAL)
    bottle.save("icon/items/potion")
"""
import math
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
    return "#" + "".join(f"{round(a + (b - a) * share):02x}" for a, b in zip(channels(first), channels(second)))


def lighter(color, share=0.4):
    return mix(color, "#fffbe8", share)


def darker(color, share=0.3):
    """Shadows lean towards the violet of the dusk sky, never towards black."""
    return mix(color, "#4b2d75", share)


# Path data

def number(value):
    text = f"{value:.2f}".rstrip("0").rstrip(".")
    return "0" if text == "-0" else text


def path(*pieces):
    """Joins commands and numbers: path("M", 1, 2, "L", 3, 4, "Z")."""
    return " ".join(piece if isinstance(piece, str) else number(piece) for piece in pieces)


def ellipse(x, y, rx, ry=None):
    ry = rx if ry is None else ry
    return path("M", x - rx, y, "a", rx, ry, "0 1 0", 2 * rx, 0, "a", rx, ry, "0 1 0", -2 * rx, 0, "Z")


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
        points.append((x + radius * math.cos(angle), y + radius * math.sin(angle), round if i % 2 == 0 else round * 0.6))
    return soft(points)


def heart(x, y, size):
    s = size
    return path("M", x, y + s * 0.9, "C", x - s * 1.5, y - s * 0.05, x - s * 0.85, y - s * 1.05, x, y - s * 0.4,
                "C", x + s * 0.85, y - s * 1.05, x + s * 1.5, y - s * 0.05, x, y + s * 0.9, "Z")


def drop(x, y, size):
    """A drop whose tip points up."""
    s = size
    return path("M", x, y - s * 1.15, "C", x + s * 0.35, y - s * 0.5, x + s * 0.8, y - s * 0.15, x + s * 0.8, y + s * 0.25,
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
        return Place(A * a + C * b, B * a + D * b, A * c + C * d, B * c + D * d, A * x + C * y + X, B * x + D * y + Y)

    def local(self, dx, dy):
        """A step on the paper, told in the units of this place."""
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
    return Place(a, b, c, d, x + about[0] - a * about[0] - c * about[1], y + about[1] - b * about[0] - d * about[1])


# The picture

class Sketch:
    def __init__(self, width, height, line=2.2, outline=2.2, origin=(0, 0)):
        """line: the pen inside the figure; outline: how far the heavy outline reaches beyond it."""
        self.width, self.height, self.origin = width, height, origin
        self.line, self.outline = line, outline
        self.under, self.edges, self.body = [], [], []
        self.count = 0
        self.places = [Place()]

    def name(self):
        self.count += 1
        return f"p{self.count}"

    # Groups: with sketch.at(x, y, turn=30): ...
    def at(self, x=0, y=0, size=1, turn=0, about=(0, 0), flip=False):
        return _Group(self, place(x, y, size, turn, about, flip))

    def part(self, shape, color, depth=3.0, rim=1.4, line=None, outlined=True, ink=INK, shade=None, light=None, soft_fill=True):
        """A solid piece: depth is the width of its shadow, rim that of its light edge, both on the paper."""
        here, key = self.places[-1], self.name()
        line = self.line if line is None else line
        scale = here.scale()
        shade, light = shade or darker(color), light or lighter(color, 0.55)
        fill = color
        gradient = ""
        if soft_fill:
            gradient = (f'<linearGradient id="{key}g" x1=".15" y1="0" x2=".6" y2="1"><stop stop-color="{lighter(color, .22)}"/>'
                        f'<stop offset=".65" stop-color="{color}"/><stop offset="1" stop-color="{darker(color, .08)}"/></linearGradient>')
            fill = f"url(#{key}g)"
        pieces = [f'<defs><path id="{key}" d="{shape}"/>{gradient}<clipPath id="{key}c"><use href="#{key}"/></clipPath>']
        if rim:
            x, y = here.local(rim, rim)
            pieces.append(f'<clipPath id="{key}r"><use href="#{key}" transform="translate({x:.2f} {y:.2f})"/></clipPath>')
        pieces.append(f'</defs><g clip-path="url(#{key}c)">')
        shaded = f'<use href="#{key}" fill="{shade}"/>' if depth else ""
        x, y = here.local(-depth, -depth)
        shaded += f'<use href="#{key}" fill="{fill}" transform="translate({x:.2f} {y:.2f})"/>' if depth else f'<use href="#{key}" fill="{fill}"/>'
        if rim:
            pieces.append(f'<use href="#{key}" fill="{light}"/><g clip-path="url(#{key}r)">{shaded}</g>')
        else:
            pieces.append(shaded)
        pieces.append("</g>")
        if line:
            pieces.append(f'<use href="#{key}" fill="none" stroke="{ink}" stroke-width="{line / scale:.2f}" stroke-linejoin="round"/>')
        self.add("".join(pieces))
        if outlined and self.outline:
            self.edges.append(f'<use href="#{key}" stroke-width="{2 * self.outline / scale + line / scale:.2f}"{here.attribute()}/>')

    def flat(self, shape, color, opacity=1.0):
        """A plain patch without outline: a gleam, a cheek, a pattern."""
        veil = f' opacity="{opacity}"' if opacity < 1 else ""
        self.add(f'<path d="{shape}" fill="{color}"{veil}/>')

    def wash(self, shape, top, bottom, opacity=1.0):
        """A patch that runs from one colour at its top to another at its foot."""
        key = self.name()
        veil = f' opacity="{opacity}"' if opacity < 1 else ""
        self.add(f'<linearGradient id="{key}" x2="0" y2="1"><stop stop-color="{top}"/><stop offset="1" stop-color="{bottom}"/>'
                 f'</linearGradient><path d="{shape}" fill="url(#{key})"{veil}/>')

    def stroke(self, shape, color=INK, width=None, opacity=1.0):
        """A line of the pen, with round ends."""
        width = (self.line if width is None else width) / self.places[-1].scale()
        veil = f' opacity="{opacity}"' if opacity < 1 else ""
        self.add(f'<path d="{shape}" fill="none" stroke="{color}" stroke-width="{width:.2f}" stroke-linecap="round" stroke-linejoin="round"{veil}/>')

    def rope(self, shape, color, width, line=None):
        """A thick line with an outline of its own: a handle, a cord, a limb."""
        here = self.places[-1]
        scale = here.scale()
        line = self.line if line is None else line
        x, y = here.local(-width * 0.12, -width * 0.12)
        common = 'fill="none" stroke-linecap="round" stroke-linejoin="round"'
        self.add(f'<g {common}><path d="{shape}" stroke="{INK}" stroke-width="{(width + line) / scale:.2f}"/>'
                 f'<path d="{shape}" stroke="{darker(color)}" stroke-width="{(width - line) / scale:.2f}"/>'
                 f'<path d="{shape}" stroke="{lighter(color, .12)}" stroke-width="{(width - line) * .62 / scale:.2f}" transform="translate({x:.2f} {y:.2f})"/></g>')
        self.edges.append(f'<path d="{shape}" fill="none" stroke-linecap="round" stroke-width="{(width + line + 2 * self.outline) / scale:.2f}"{here.attribute()}/>')

    def glow(self, x, y, radius, color=GOLD, opacity=0.7, behind=False):
        """A soft light, in front of what is there or behind the whole figure."""
        key = self.name()
        light = (f'<radialGradient id="{key}"><stop stop-color="{color}" stop-opacity="{opacity}"/><stop offset=".5" stop-color="{color}" '
                 f'stop-opacity="{opacity * .35:.2f}"/><stop offset="1" stop-color="{color}" stop-opacity="0"/></radialGradient>'
                 f'<circle cx="{number(x)}" cy="{number(y)}" r="{number(radius)}" fill="url(#{key})"/>')
        if behind:
            self.under.append(f"<g{self.places[-1].attribute()}>{light}</g>")
        else:
            self.add(light)

    def gleam(self, x, y, rx, ry=None, turn=-35, opacity=0.85):
        """The wet highlight of glass and gems."""
        self.add(f'<ellipse cx="{number(x)}" cy="{number(y)}" rx="{number(rx)}" ry="{number(ry or rx * .55)}" fill="#fff" '
                 f'opacity="{opacity}" transform="rotate({turn} {number(x)} {number(y)})"/>')

    def add(self, markup):
        attribute = self.places[-1].attribute()
        self.body.append(f"<g{attribute}>{markup}</g>" if attribute else markup)

    def markup(self):
        edges = f'<g fill="{INK}" stroke="{INK}" stroke-linejoin="round">{"".join(self.edges)}</g>' if self.edges else ""
        return "".join(self.under) + edges + "\n".join(self.body)

    def save(self, name, folder="images"):
        save(name, self.width, self.height, self.markup(), folder, self.origin)


class _Group:
    def __init__(self, sketch, inner):
        self.sketch, self.inner = sketch, inner

    def __enter__(self):
        self.sketch.places.append(self.inner.within(self.sketch.places[-1]))

    def __exit__(self, *_):
        self.sketch.places.pop()


def save(name, width, height, markup, folder="images", origin=(0, 0)):
    """Writes content/FOLDER/NAME.svg, unless it is there already with the same content."""
    file = CONTENT / folder / f"{name}.svg"
    view = f' viewBox="{number(origin[0])} {number(origin[1])} {number(width)} {number(height)}"'
    text = f'<svg xmlns="http://www.w3.org/2000/svg" width="{number(width)}" height="{number(height)}"{view}>\n{markup}\n</svg>\n'
    if not file.exists() or file.read_text() != text:
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(text)
