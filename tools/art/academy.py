"""The academy arena: one great isle of many lands, the fog over its regions, and its signs.

The lands are those of supremacy_map.tsv. Each is a six-sided field whose borders wander a little;
two neighbours share theirs exactly.
"""
import csv

import campaign
import icons
from home import pennant
from scenes import *

FOLDER = "academy_arena/"
GROUNDS = {1: "#dfe8f5", 2: "#b9cf72", 3: "#7fb0a4", 4: "#b3a6dc", 5: "#86c49a", 6: "#97a6e0", 7: "#d8cf80",
           8: "#6fae78", 9: "#a5d184", 10: "#dcb98a", 11: "#f0d9a0",
           12: "#e6b3cf", 13: "#ecdc8c", 14: "#93cf86", 15: "#94d0d8", 16: "#eab183"}
BANNERS = {12: "#f07ad8", 13: "#f2d43c", 14: "#4fc25a", 15: "#45cbe0", 16: "#f2913a"}
SIGHTS = {12: campaign.firs, 15: campaign.stump, 16: campaign.hives, 23: campaign.caps, 33: campaign.bigcap,
          24: campaign.ring, 25: campaign.ink, 31: campaign.pond, 32: campaign.bridge, 37: campaign.books,
          42: campaign.mill, 52: campaign.cottage, 45: campaign.firs, 56: campaign.hives, 53: campaign.trees,
          55: campaign.pond, 43: campaign.trees, 44: campaign.cottage, 35: campaign.shelves}
CORNERS = ((0, -66), (80, -34), (80, 34), (0, 66), (-80, 34), (-80, -34))


def read_lands():
    lines = (CONTENT / "tables/arenas/academy/supremacy_map.tsv").read_text().splitlines()
    rows = csv.DictReader((line for line in lines if not line.startswith("#")), delimiter="\t")
    return {int(row["id"]): {key: int(row[key]) for key in ("type", "manor", "buff")} for row in rows}


def middle(land):
    row, column = divmod(land, 10)
    return 160 * column + (0 if row % 2 else 80), 52 + 100 * row


def borders(land):
    x, y = middle(land)
    corners = [(x + dx, y + dy) for dx, dy in CORNERS]
    return list(zip(corners, corners[1:] + corners[:1]))


def wander(start, end):
    """The points of a border, the same from whichever side it is walked."""
    first, last = sorted((start, end))
    dice = random.Random(str((first, last)))
    between = [(first[0] + (last[0] - first[0]) * share + dice.uniform(-5, 5),
                first[1] + (last[1] - first[1]) * share + dice.uniform(-5, 5)) for share in (.33, .66)]
    return [start, *(between if start == first else between[::-1]), end]


def field(land):
    return soft([point for border in borders(land) for point in wander(*border)[:-1]], 9)


def paint_sight(s, land, row):
    if row["manor"]:
        color = BANNERS[row["type"]]
        for x in (-42, 42):
            tower(s, x, -8, 26, 52, 30, color, ((.4,),), land)
        gable(s, 0, -4, 66, 40, 30, color, land)
        door(s, 0, -4, 18, 28)
    elif row["buff"]:
        wall(s, 0, -4, 40, 46, seed=land)
        door(s, 0, -4, 16, 26)
        beacon(s, 0, -50, .62)
        tree(s, -50, -6, .6, seed=land)
    elif row["type"] in BANNERS:
        campaign.gate(s)
        pennant(s, -52, -6, BANNERS[row["type"]], 60)
    else:
        SIGHTS[land](s)


def isle(lands):
    s = Sketch(1280, 720, 1.8, 0)
    sides = {}
    for land in lands:
        for border in borders(land):
            sides.setdefault(tuple(sorted(border)), []).append(lands[land]["type"])
    for land in lands:  # the rock under the shore
        x, y = middle(land)
        dice = random.Random(land)
        if any(len(sides[tuple(sorted(border))]) == 1 for border in borders(land)[2:4]):
            for dx, deep in ((-48, 96), (48, 96), (0, 136)):
                deep += dice.uniform(-12, 12)
                s.part(soft([(x + dx - 33, y + 20), (x + dx + 33, y + 20), (x + dx * .9 + 26, y + deep * .7),
                             (x + dx * .8, y + deep), (x + dx * .9 - 28, y + deep * .72)], 9),
                       mix(ROCK, "#c096a4", dice.uniform(0, .3)), 10, 2)
    for land in lands:
        with s.at(0, 7):
            s.part(field(land), darker(GROUNDS[lands[land]["type"]], .45), 0, 0)
    for land, row in lands.items():
        ground = GROUNDS[row["type"]]
        s.wash(field(land), lighter(ground, .2), darker(ground, .06))
        dice, (x, y) = random.Random(land), middle(land)
        for _ in range(14):
            s.stroke(path("M", x + dice.uniform(-68, 62), y + dice.uniform(-36, 42), "l 2 3 l 2 -4"),
                     darker(ground, .3), 1.2, .55)
    for border, regions in sides.items():
        line = flow(wander(*border), closed=False)
        if len(regions) == 1:
            s.stroke(line, INK, 2.6)
        elif regions[0] == regions[1]:
            s.add(f'<path d="{line}" fill="none" stroke="{DUSK}" stroke-width="1.8" stroke-dasharray="5 6" '
                  'opacity=".6"/>')
    rivers = " ".join(flow(wander(*border), closed=False) for border, regions in sides.items()
                      if len(set(regions)) == 2)
    for color, width in (("#4f6aa8", 8), ("#8fd0e8", 5), ("#e3f6ff", 1.2)):
        s.stroke(rivers, color, width)
    for land, row in lands.items():
        x, y = middle(land)
        s.flat(ellipse(x - 10, y + 16, 48, 9), DUSK, .16)
        with s.at(x - 10, y + 20, .62):
            paint_sight(s, land, row)
    s.save(FOLDER + "map/isle", "windows", zoom=1.5)


def covers(land):
    """What dims a land, and the white rim that the game tints."""
    x, y = middle(land)
    gray, light = (Sketch(176, 148, origin=(x - 88, y - 74)) for _ in range(2))
    gray.flat(field(land), "#3a3358", .42)
    gray.save(f"{FOLDER}map/{land}_gray", "windows")
    with light.at(size=.93, about=(x, y)):
        light.flat(field(land), WHITE, .24)
        light.stroke(field(land), WHITE, 5, .95)
    light.save(f"{FOLDER}map/{land}_light", "windows")


def fog(region, lands):
    xs, ys = zip(*map(middle, lands))
    s = Sketch(max(xs) - min(xs) + 210, max(ys) - min(ys) + 170, origin=(min(xs) - 105, min(ys) - 85))
    dice = random.Random(region)
    puffs = [(x + dx + dice.uniform(-4, 4), y + dy + dice.uniform(-4, 4), radius) for x, y in map(middle, lands)
             for dx, dy, radius in ((0, -28, 40), (-46, -6, 40), (46, -6, 40), (-22, 20, 42), (24, 20, 42))]
    with s.veil(.8):
        s.flat(union(*(circle(*puff) for puff in puffs)), "#8f82c4")
        for x, y, radius in puffs:
            s.wash(ellipse(x - 5, y - 8, radius * .8, radius * .66), "#c9bdec", "#8f82c4", .6, fade=0)
    s.save(f"{FOLDER}map/fog{region}", "windows")


def candy(s):
    with s.at(turn=-28, about=(48, 48)):
        for tip, root in ((0, 30), (96, 66)):
            s.part(soft([(root, 48), (tip, 28), (tip + (root - tip) * .2, 48), (tip, 68)], 4), GOLD, 3, 1.6)
        s.part(ellipse(48, 48, 27, 23), CORAL, 5, 2.4)
        for x in (36, 52):
            s.stroke(path("M", x, 30, "q 12 18 2 36"), CREAM, 5, .9)


def water(s):
    s.part(drop(48, 58, 33), icons.AQUA, 6, 2.6)
    s.gleam(35, 58, 9, 4, -65)


def flower(s):
    for turn in range(0, 360, 72):
        with s.at(turn=turn, about=(48, 50)):
            s.part(ellipse(48, 25, 17, 20), icons.PINK, 4, 2)
    s.part(circle(48, 50, 14), GOLD, 3, 1.6, outlined=False)


def flag(s, torn=False):
    edge = [(84, 14), (62, 26), (78, 36), (56, 44), (70, 58)] if torn else [(88, 14), (74, 36), (88, 58)]
    s.part(soft([(26, 12), *edge, (26, 58)], 3), CORAL if torn else MINT, 5, 2.2)
    s.rope(path("M 24 8 V 90"), WOOD, 8)


def tent(s):
    s.part(soft([(48, 12), (92, 84), (4, 84)], 6), PARCHMENT, 6, 2.4)
    s.part(soft([(48, 44), (64, 84), (32, 84)], 2), DUSK, 0, 0, outlined=False)


def march(s):
    with s.at(turn=90, about=(48, 48)):
        icons.arrow_up(s)


def eye(s, shut=False):
    s.part(circle(48, 48, 43), icons.BLUE, 5, 2.4)
    s.part(path("M 16 48 Q 48 14 80 48 Q 48 82 16 48 Z"), CREAM, 2, 0, outlined=False)
    s.flat(circle(48, 48, 11), INK)
    if shut:
        s.stroke(path("M 24 72 L 72 24"), INK, 7)


def emblem(s):
    icons.map_sheet(s)
    with s.at(20, -18, .62, about=(48, 48)):
        flag(s)


def arrow(name, color):
    s = Sketch(32, 13)
    shape = path("M 1 4 H 19 V 1 L 31 6.5 L 19 12 V 9 H 1 Z")
    s.flat(shape, color)
    s.stroke(shape, INK, 1.3)
    s.save(FOLDER + name, "windows")


def draw():
    lands = read_lands()
    isle(lands)
    for land in lands:
        covers(land)
    for region in GROUNDS:
        fog(region, [land for land, row in lands.items() if row["type"] == region])
    heaven = Sketch(WIDTH, HEIGHT)
    sky_layer(heaven)
    heaven.save(FOLDER + "sky", "windows", zoom=.5)

    for name, paint in (("icon_action_p", candy), ("icon_summon_p", water), ("icon_agility_p", flower),
                        ("icon_linked", flag), ("icon_cut_off", lambda s: flag(s, True)),
                        ("show_bars", eye), ("hide_bars", lambda s: eye(s, True)), ("command/icon_free", tent),
                        ("command/icon_attack", icons.crossed_swords), ("command/icon_move", march)):
        icons.icon(FOLDER + name, paint, 60, "windows")
    icons.icon("icon/function/academy_arena", emblem)
    arrow("arrow_move", "#6fe07c")
    arrow("arrow_attack", "#ff5d55")
    bar = Sketch(96, 9)
    bar.wash(box(0, 0, 96, 9), "#9be89a", "#4fae5c")
    bar.save(FOLDER + "hp_bar", "windows")


if __name__ == "__main__":
    draw()
