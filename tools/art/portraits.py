"""Faces and cards of heroes and pets.

    images/avatars/ID              120 x 120   face
    images/cards/ID                435 x 665   card with scenery
    images/s_card/ID               172 x 252   small card; small_card/ID is its older, slimmer shape
    images/home_card/ID            560 x 720   the figure alone
"""
from pets import *
from rows import table, write
from sheet import opaque_boxes

HOME_PLACE = 262, 690, 1.9  # of the figure on its home card
LIGHTS = {"strength": ("#ffe0b8", "#f0957a", "#b4566a"), "agile": ("#f0fbd0", "#6cc0a0", "#2f7f86"),
          "wise": ("#f0e6ff", "#8c86e2", "#5646a8"), "pet": ("#fff4cc", "#f0b46c", "#b9705a")}


def scenery(s, width, height, kind, horizon):
    """A lit evening behind a card's figure, in the colours of its kind."""
    light, deep, dark = LIGHTS[kind]
    s.wash(box(0, 0, width, height), dark, deep)
    s.glow(width * .46, height * .42, height * .66, light, .9)
    for turn in range(0, 360, 30):
        with s.at(width * .46, height * .42, turn=turn + 8):
            s.flat(path("M 0 0 L", -height * .055, -height, "H", height * .055, "Z"), WHITE, .1)
    unit = width / 435
    for x, y, size in ((52, 120, 1.3), (380, 92, 1.05), (336, 250, .7), (76, 330, .8), (398, 420, 1)):
        with s.at(x * unit, y * height / 665, size * unit):
            s.glow(0, 0, 44, "#ffe0a0", .8)
            s.flat(soft([(-11, -15), (11, -15), (14, 6), (9, 16), (-9, 16), (-14, 6)], 5), "#ffc978")
            s.flat(ellipse(0, 6, 6.5, 7.5), "#fff6d8")
    s.flat(ellipse(width / 2, height * 1.06, width * .85, height * 1.06 - horizon), mix(deep, dark, .75))
    s.flat(ellipse(width / 2, height * 1.075, width * .85, height * 1.06 - horizon), mix(deep, dark, .45))


def reach(draw_figure):
    """How far it reaches from where it stands: to the left, up and to the right."""
    probe = Sketch(800, 800)
    with probe.at(400, 700):
        draw_figure(probe)
    left, top, right, _ = opaque_boxes(probe.markup(), 1, 1, 800, 128)[0, 0]
    return 400 - left, 700 - top, right - 400


def cards(id, c, draw_figure):
    """draw_figure(sketch) draws at (0, 0), about 300 tall. What it holds stays inside the frame."""
    kind = c["kind"]
    left, up, right = reach(draw_figure)
    for name, width, height, size, foot, horizon in ((f"cards/{id}", 435, 665, 1.72, 606, 520),
                                                     (f"s_card/{id}", 172, 252, .72, 236, 200),
                                                     (f"small_card/{id}", 140, 255, .66, 226, 190)):
        frame = .05 * width
        size = min(size, (width - 2 * frame) / (left + right), (foot - frame) / up)
        x = min(max(width / 2 - 20 * size, frame + left * size), width - frame - right * size)
        card = Sketch(width, height, 3.4 * size ** .6, 2.4 * size ** .6)
        scenery(card, width, height, kind, horizon)
        card.flat(ellipse(x + 20 * size, foot, 74 * size, 13 * size), INK, .32)
        with card.above(), card.at(x, foot, size):
            draw_figure(card)
        card.save(name)
    home = Sketch(560, 720, 4.6, 2.8)
    with home.at(*HOME_PLACE):
        draw_figure(home)
    home.save(f"home_card/{id}")


def blink(model, id, c):
    """The part of a home card where the eyes are, with both shut. Returns its row: where it lies on the card."""
    s = Sketch(0, 0, 4.6, 2.8)
    s.lids = []
    size = SIZES.get(id % 100, 1)
    with s.at(*HOME_PLACE), s.at(size=size), s.at(*joints(id % 100)["neck"]):
        head(s, id, c, False)
    if not s.lids:
        return []
    x, y = s.lids[0]
    unit = 1.9 * size
    left, top = round(x - 30 * unit), round(y - 9 * unit)
    s.origin, s.width, s.height = (left, top), round(74 * unit), round(35 * unit)
    s.save(f"home_card/blink/{model}")
    return [(model, left, 720 - top - s.height)]


def avatar(name, kind, draw_head, folder="images", size=.74, y=82):
    picture = Sketch(120, 120, 2.5, 1.6)
    light, deep, dark = LIGHTS[kind]
    picture.wash(box(0, 0, 120, 120), mix(light, deep, .5), mix(deep, dark, .35))
    picture.glow(54, 50, 76, light, .95)
    with picture.above(), picture.at(60, y, size):
        draw_head(picture)
    picture.save(name, folder)


def price_of(id):
    """The face cut like a piece, small enough to stand beside a price."""
    face = (CONTENT / f"images/avatars/{id}.svg").read_text().split(">", 1)[1].rsplit("</svg>", 1)[0]
    edge = soft([(10, 10), (82, 10), (110, 38), (110, 110), (38, 110), (10, 82)], 10)
    text = (f'<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 120 120">\n<clipPath id="edge"><path d="{edge}"/></clipPath>'
            f'<g clip-path="url(#edge)">{face}</g><path d="{edge}" fill="none" stroke="{INK}" stroke-width="18"/>'
            f'<path d="{edge}" fill="none" stroke="#a985f0" stroke-width="9"/>\n</svg>\n')
    file = CONTENT / f"images/avatars/price/{id}.svg"
    file.parent.mkdir(exist_ok=True)
    file.write_text(text)


def silhouette(s):
    color = "#6f62a8"
    s.part(soft([(-70, 66), (-50, 18), (50, 18), (70, 66)], 24), color, 4, 2)
    s.part(circle(0, -24, 48), color, 5, 2)
    mark = path("M -14 -38 C -12 -58 18 -56 15 -36 C 13 -26 0 -26 0 -12 M 0 3 V 3.6")
    s.stroke(mark, CREAM, 7.5)


def draw():
    people = cast()
    blinks = []
    for model, c in {**{id: people[id] for id in HEADS}, **looks()}.items():
        id = int(c.get("like", model))
        cards(model, c, lambda s: figure(s, id, c))
        blinks += blink(model, id, c)
        if model == 10001001:  # she leads new players
            card = (CONTENT / f"images/cards/{id}.svg").read_text()
            (CONTENT / "images/cards/10001051.svg").write_text(card)

        def bust(s):
            with s.at(0, 4):
                head(s, id, c, True)
            with s.at(0, 88):
                body(s, id % 100, c)
            with s.at(0, 4):
                head(s, id, c, False)
        avatar(f"avatars/{model}", c["kind"], bust)
        if model < 10002000:  # only they have pieces
            price_of(model)
    write({"base/blink.tsv": table("Where the shut eyes of images/home_card/blink lie on the home card of that name, from below. "
                                   "Written by tools/art/portraits.py", "card x y", blinks)})
    for id, paint in PETS.items():
        c = people[id]
        big = lambda s: pet_in_size(s, id, c, 1.22)
        cards(id, c, big)
        avatar(f"avatars/{id}", "pet", lambda s: pet(s, id, c), size=.8, y=138)
        price_of(id)
        face = Sketch(124, 106, 2.5, 1.6)
        with face.at(61, 99, .45):
            pet(face, id, c)
        face.save(f"avatars/pet_{id}")
    # Heroes that aren't known yet are shadows.
    for name, folder in (("avatars/10002003", "images"), ("common/common_avatar", "windows"),
                         ("common/hero_avatar3", "windows")):
        avatar(name, "wise", silhouette, folder)


def pet_in_size(s, id, c, size):
    with s.at(size=size):
        pet(s, id, c)


if __name__ == "__main__":
    draw()
