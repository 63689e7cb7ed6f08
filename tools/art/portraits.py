"""Faces and cards of heroes and pets, and the parts of which moving figures are built.

    images/avatars/ID              120 x 120   face
    images/cards/ID                435 x 665   card with scenery
    images/cards/s_ID              172 x 252   small card; small_ID 140 x 255 is its older shape
    images/cards/home_ID           560 x 720   the figure alone
    images/figures/ID/PART         one part each; PARTS says how large, and where its joint lies
"""
from pets import *

# part: (left, top, width, height) around its joint, which is (0, 0)
PARTS = {
    "head": (-125, -235, 250, 350), "head_back": (-125, -200, 250, 340), "body": (-70, -100, 140, 160), "back": (-80, -100, 160, 140),
    "near_arm": (-24, -20, 48, 84), "far_arm": (-24, -20, 48, 84), "near_leg": (-22, -16, 58, 76), "far_leg": (-22, -16, 58, 76),
    "weapon": (-70, -190, 140, 300), "off_hand": (-54, -80, 108, 134),
}
PET_PARTS = {"tail": (-84, -60, 110, 100), "far_wing": (-30, -60, 124, 130), "near_wing": (-94, -60, 124, 130), "body": (-64, -108, 128, 118), "head": (-90, -132, 180, 176)}

LIGHTS = {"strength": ("#ffd9b0", "#e88a72"), "agile": ("#e3f5c8", "#5fae98"), "wise": ("#e6dcff", "#7a78cf"), "pet": ("#fff0c0", "#e2a05f")}


def scenery(s, width, height, kind, horizon):
    """A lit evening behind a card's figure, in the colours of its kind."""
    light, deep = LIGHTS[kind]
    s.wash(box(0, 0, width, height), darker(deep, .45), deep)
    s.glow(width * .46, height * .42, height * .72, light, .95)
    for turn in range(0, 360, 30):
        with s.at(width * .46, height * .42, turn=turn + 8):
            s.flat(path("M 0 0 L", -height * .055, -height, "H", height * .055, "Z"), WHITE, .1)
    unit = width / 435
    for x, y, size in ((52, 120, 1.3), (380, 92, 1.05), (336, 250, .7), (76, 330, .8), (398, 420, 1)):
        with s.at(x * unit, y * height / 665, size * unit):
            s.glow(0, 0, 44, "#ffe0a0", .8)
            s.flat(soft([(-11, -15), (11, -15), (14, 6), (9, 16), (-9, 16), (-14, 6)], 5), "#ffc978")
            s.flat(ellipse(0, 6, 6.5, 7.5), "#fff6d8")
    s.flat(ellipse(width / 2, height * 1.06, width * .85, height * 1.06 - horizon), darker(deep, .3))
    s.flat(ellipse(width / 2, height * 1.075, width * .85, height * 1.06 - horizon), darker(deep, .14))


def cards(id, c, draw_figure):
    """draw_figure(sketch) draws at (0, 0), about 300 tall."""
    kind = c["kind"]
    for name, width, height, size, foot, horizon in ((f"{id}", 435, 665, 1.72, 606, 520), (f"s_{id}", 172, 252, .72, 236, 200), (f"small_{id}", 140, 255, .66, 226, 190)):
        card = Sketch(width, height, 3.4 * size ** .6, 2.4 * size ** .6)
        scenery(card, width, height, kind, horizon)
        card.flat(ellipse(width / 2, foot, 74 * size, 13 * size), INK, .32)
        with card.above(), card.at(width / 2 - 10 * size, foot, size):
            draw_figure(card)
        card.save("cards/" + name)
    home = Sketch(560, 720, 5, 3.4)
    with home.at(262, 690, 1.9):
        draw_figure(home)
    home.save(f"cards/home_{id}")


def avatar(name, kind, draw_head, folder="images", size=.74, y=82):
    picture = Sketch(120, 120, 2.5, 1.6)
    light, deep = LIGHTS[kind]
    picture.wash(box(0, 0, 120, 120), mix(light, deep, .45), deep)
    picture.glow(54, 50, 76, light, .95)
    with picture.above(), picture.at(60, y, size):
        draw_head(picture)
    picture.save(name, folder)


def silhouette(s):
    color = "#6f62a8"
    s.part(soft([(-70, 66), (-50, 18), (50, 18), (70, 66)], 24), color, 4, 2)
    s.part(circle(0, -24, 48), color, 5, 2)
    mark = path("M -14 -38 C -12 -58 18 -56 15 -36 C 13 -26 0 -26 0 -12 M 0 3 V 3.6")
    s.stroke(mark, CREAM, 7.5)


def parts(id, pieces, boxes):
    for name, paint in pieces.items():
        left, top, width, height = boxes[name]
        picture = Sketch(width, height, 3.2, 1.4, origin=(left, top))
        paint(picture)
        picture.save(f"figures/{id}/{name}")


def hero_parts(id, c):
    number = id % 100
    pieces = {part: lambda s, part=part: limb(s, number, c, part) for part in ("near_arm", "far_arm", "near_leg", "far_leg")}
    pieces["head"] = lambda s: head(s, id, c, False)
    pieces["head_back"] = lambda s: head(s, id, c, True)
    pieces["body"] = lambda s: body(s, number, c)
    pieces["back"] = lambda s: back(s, number, c)
    pieces["weapon"] = lambda s: WEAPONS[number - 1](s, c)
    if number in OFF_HAND:
        pieces["off_hand"] = lambda s: OFF_HAND[number](s, c)
    return pieces


def draw():
    people = cast()
    for id in HEADS:
        c = people[id]
        cards(id, c, lambda s: figure(s, id, c))

        def bust(s):
            with s.at(0, 4):
                head(s, id, c, True)
            with s.at(0, 88):
                body(s, id % 100, c)
            with s.at(0, 4):
                head(s, id, c, False)
        avatar(f"avatars/{id}", c["kind"], bust)
        parts(id, hero_parts(id, c), PARTS)
    for id, paint in PETS.items():
        c = people[id]
        big = lambda s: pet_in_size(s, id, c, 1.22)
        cards(id, c, big)
        avatar(f"avatars/{id}", "pet", lambda s: pet(s, id, c), size=.62, y=112)
        face = Sketch(100, 100, 2.5, 1.6)
        with face.at(49, 94, .5):
            pet(face, id, c)
        face.save(f"avatars/pet_{id}")
        parts(id, {part: lambda s, part=part: paint(s, c, part) for part in JOINTS}, PET_PARTS)
    # The guide who leads new players is Wren; whoever is not known yet is a shadow.
    for name, folder in (("avatars/10002003", "images"), ("common/common_avatar", "windows"), ("common/hero_avatar3", "windows")):
        avatar(name, "wise", silhouette, folder)


def pet_in_size(s, id, c, size):
    with s.at(size=size):
        pet(s, id, c)


if __name__ == "__main__":
    draw()
