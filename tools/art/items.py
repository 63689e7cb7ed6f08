"""What heroes wear and what fills a bag. Equipment has six grades: name_1 (plain) to name_6 (splendid)."""
from icons import *
from things import jar

GRADES = ("#c9cfe0", "#86cc7a", "#74b2f0", "#ad86ec", "#f7ae4e", "#ee6f69")


def metal(color):
    return mix("#eef2fb", color, .34)


def sword(s, color):
    blade(s, 0, 4, 1.02, 42, metal(color), color)
    s.part(soft([(30, 58), (39, 67), (30, 76), (21, 67)], 2), lighter(color, .4), 1.5, 1, 2.4, False)


def dagger(s, color):
    with s.at(turn=42, about=(48, 48)):
        s.part(path("M 48 -2 C 62 14 62 36 57 52 H 39 C 34 36 38 14 48 -2 Z"), metal(color), 6, 2.6)
        s.stroke(path("M 48 12 V 46"), darker(color, .2), 3, .6)
        s.part(path("M 26 46 Q 48 60 70 46 L 72 56 Q 48 70 24 56 Z"), color, 3, 1.8)
        s.part(box(42, 62, 12, 24, 4), darker(WOOD, .2), 2.5, 1.4)
        s.part(circle(48, 90, 7), color, 2, 1.4)


def axe(s, color):
    with s.at(turn=32, about=(48, 48)):
        s.part(box(42, 2, 11, 94, 5), WOOD, 3, 1.6)
        s.part(path("M 50 14 C 66 14 74 4 82 0 C 94 18 94 42 82 58 C 74 52 66 44 50 44 Z"), metal(color), 6,
               2.6)
        s.part(path("M 46 18 C 34 18 28 14 22 10 C 16 22 16 36 22 48 C 28 42 34 40 46 40 Z"), metal(color), 5,
               2.4)
        s.part(box(38, 14, 19, 30, 5), color, 3, 1.8)


def mace(s, color):
    with s.at(turn=38, about=(48, 48)):
        s.part(box(43, 40, 10, 56, 5), WOOD, 3, 1.6)
        s.part(box(38, 62, 20, 8, 3), color, 2, 1.4)
        s.part(path("M 48 -4 C 72 -4 68 26 78 40 Q 80 48 72 48 H 24 Q 16 48 18 40 C 28 26 24 -4 48 -4 Z"),
               color, 7, 2.8)
        s.stroke(path("M 22 36 Q 48 42 74 36"), darker(color, .45), 3.2)
        s.part(circle(48, 52, 7), SILVER, 2, 1.4)


def spear(s, color):
    with s.at(turn=42, about=(48, 48)):
        s.part(box(44, 14, 8, 92, 4), WOOD, 2.5, 1.4)
        s.part(soft([(48, -14, 3), (62, 14), (53, 34), (43, 34), (34, 14)], 4), metal(color), 5, 2.4)
        s.part(soft([(40, 32), (56, 32), (62, 52, 3), (48, 46), (34, 52, 3)], 3), color, 3, 1.8)


def bow(s, color):
    s.stroke(path("M 26 10 L 86 70"), INK, 6)
    s.stroke(path("M 26 10 L 86 70"), "#fff4dc", 2.4)
    s.rope(path("M 26 10 C 6 34 10 44 22 54 Q 30 60 42 74 C 52 86 62 90 86 70"), color, 11)
    s.rope(path("M 20 50 Q 32 62 46 76"), darker(WOOD, .1), 13)
    with s.at(turn=45, about=(48, 48)):
        s.part(box(45, -10, 6, 92, 2), "#e0b27c", 1.5, 1, 2.6)
        s.part(soft([(48, 106, 2), (60, 84), (36, 84)], 2), SILVER, 3, 1.6)


def staff(s, color):
    with s.at(turn=34, about=(48, 48)):
        s.part(soft([(44, 40), (53, 40), (51, 106), (46, 106)], 3), WOOD, 3, 1.6)
        s.rope(path("M 34 2 C 16 20 28 44 48 46 C 68 44 80 20 62 2"), lighter(WOOD, .15), 8)
        s.glow(48, 16, 30, color, .6)
        s.part(circle(48, 16, 16), color, 5, 2.4)
        s.gleam(42, 9, 5, 3)
        s.part(box(40, 46, 17, 9, 4), GOLD, 2, 1.4)


def wand(s, color):
    with s.at(turn=42, about=(48, 48)):
        s.part(soft([(43, 34), (53, 34), (55, 100), (41, 100)], 4), darker(WOOD, .1), 3, 1.6)
        s.part(box(38, 72, 20, 8, 4), GOLD, 2, 1.4)
        s.part(star(48, 14, 26, 13, 5, 5), color, 5, 2.6)


def round_shield(s, color):
    s.part(circle(48, 48, 43), WOOD, 6, 3)
    s.part(circle(48, 48, 33), color, 0, 0, 3, False)
    s.flat(path("M 48 15 A 33 33 0 0 1 81 48 H 48 Z M 48 81 A 33 33 0 0 1 15 48 H 48 Z"), lighter(color, .45))
    s.stroke(path("M 48 15 V 81 M 15 48 H 81"), width=3)
    s.part(circle(48, 48, 11), GOLD, 3, 1.8, 3, False)
    for turn in range(0, 360, 60):
        with s.at(turn=turn, about=(48, 48)):
            s.flat(circle(48, 10, 2.5), lighter(GOLD, .4))


def hat(s, color):
    s.part(path("M 4 74 C 12 60 84 60 92 74 C 94 90 2 90 4 74 Z"), color, 5, 2.6)
    s.part(path("M 20 70 C 28 52 28 30 44 10 C 52 0 74 8 82 24 C 72 20 66 24 68 34 C 70 50 74 60 76 70 Q 48 "
                "82 20 70 Z"), color, 7, 2.8)
    s.part(path("M 21 66 Q 48 78 75 66 L 73 55 Q 48 66 25 55 Z"), GOLD, 2.5, 1.6, 3, False)
    s.part(star(48, 38, 9, round=2), "#fff2bd", 1.5, 1, 2.4, False)


def armour(s, color):
    s.part(path("M 22 14 Q 34 26 48 26 Q 62 26 74 14 L 88 30 Q 84 50 78 54 L 76 86 Q 48 96 20 86 L 18 54 Q "
                "12 50 8 30 Z"), metal(color), 7, 2.8)
    for flip in (False, True):
        with s.at(flip=flip, about=(48, 0)):
            s.part(path("M 22 10 C 6 14 0 28 4 42 Q 18 44 30 34 Z"), color, 4, 2.4)
    s.stroke(path("M 22 56 Q 34 64 48 60 Q 62 64 74 56 M 48 60 V 90"), darker(color, .4), 3.2)
    s.part(soft([(48, 34), (57, 44), (48, 55), (39, 44)], 2), GOLD, 2, 1.2, 2.6, False)


def robe(s, color):
    s.part(path("M 34 8 H 62 L 92 56 L 78 66 L 70 54 L 80 92 Q 48 98 16 92 L 26 54 L 18 66 L 4 56 Z"), color,
           7, 2.8)
    s.part(path("M 36 8 H 60 L 48 36 Z"), CREAM, 2, 1.4, 2.8, False)
    s.part(path("M 25 54 Q 48 62 71 54 L 72 63 Q 48 71 24 63 Z"), GOLD, 2, 1.4, 2.8, False)
    s.stroke(path("M 48 70 V 94"), darker(color, .4), 3.2)
    s.flat(path("M 18 85 Q 48 92 78 85 L 79 89 Q 48 96 17 89 Z"), lighter(GOLD, .2))


def boots(s, color):
    def boot():
        s.part(path("M 26 12 H 54 L 52 52 C 66 56 82 58 82 76 V 86 H 24 Q 20 60 26 12 Z"), color, 6, 2.6)
        s.part(box(20, 82, 64, 10, 4), darker(WOOD, .2), 2, 1.4)
        s.part(box(21, 6, 38, 14, 6), lighter(color, .45), 3, 1.6)
        s.part(circle(58, 56, 5), GOLD, 1.4, 1, 2.2, False)
    with s.at(14, -4, .88):
        boot()
    with s.at(-10, 10, .94):
        boot()


def gloves(s, color):
    s.part(path("M 22 44 C 16 24 28 18 32 30 C 30 8 42 4 46 22 C 48 2 62 4 62 24 C 66 10 78 14 76 32 L 74 58 "
                "H 26 C 14 56 4 38 10 34 C 16 30 20 38 22 44 Z"), color, 6, 2.6)
    s.part(soft([(24, 56), (76, 56), (82, 90), (20, 90)], 6), lighter(color, .3), 5, 2.4)
    s.part(star(50, 73, 10, round=2), GOLD, 1.6, 1.2, 2.4, False)
    s.stroke(path("M 46 24 V 36 M 61 25 V 36"), darker(color, .4), 3)


def cape(s, color):
    s.part(path("M 30 14 H 66 C 82 34 88 64 92 88 L 76 82 L 62 92 L 48 83 L 34 92 L 20 82 L 4 88 C 8 64 14 "
                "34 30 14 Z"), color, 7, 2.8)
    for x, bend in ((30, -8), (48, 0), (66, 8)):
        s.stroke(path("M", 48 + (x - 48) * .5, 34, "Q", x, 54, x + bend, 78), darker(color, .35), 3.2, .7)
    s.part(path("M 24 18 Q 48 -6 72 18 L 66 30 Q 48 14 30 30 Z"), lighter(color, .35), 4, 2.2)
    s.part(circle(48, 27, 8), GOLD, 2.4, 1.6)


def ring(s, color):
    s.add(f'<g fill="none"><circle cx="48" cy="62" r="27" stroke="{INK}" stroke-width="17"/><circle cx="48" '
          f'cy="62" r="27" stroke="{darker(GOLD, .3)}" stroke-width="11"/>'
          f'<circle cx="47" cy="61" r="27" stroke="{lighter(GOLD, .2)}" stroke-width="7"/></g>')
    s.edge('<circle cx="48" cy="62" r="27" fill="none"', 17)
    s.part(soft([(32, 10), (64, 10), (76, 24), (48, 46), (20, 24)], 4), color, 0, 0)
    s.flat(path("M 32 11 L 64 11 L 48 26 Z"), mix(color, WHITE, .65))
    s.flat(path("M 21 24 L 32 11 L 48 26 L 48 45 Z"), mix(color, WHITE, .3))
    s.flat(path("M 75 24 L 64 11 L 48 26 L 48 45 Z"), darker(color, .12))
    s.stroke(soft([(32, 10), (64, 10), (76, 24), (48, 46), (20, 24)], 4))


def amulet(s, color):
    s.rope(path("M 14 8 C 16 40 34 46 48 50 C 62 46 80 40 82 8"), GOLD, 5)
    s.part(circle(48, 66, 26), GOLD, 5, 2.6)
    s.part(drop(48, 68, 16), color, 4, 2, 3, False)
    s.gleam(42, 66, 4, 2.4, -60)


def belt(s, color):
    s.part(path("M 4 38 Q 48 62 92 38 L 92 62 Q 48 86 4 62 Z"), color, 6, 2.8)
    s.stroke(path("M 8 46 Q 48 68 88 46 M 8 58 Q 48 80 88 58"), lighter(color, .5), 2.4, .7)
    s.part(box(29, 40, 38, 36, 9), GOLD, 4, 2.4)
    s.part(box(38, 49, 20, 18, 4), darker(color, .3), 0, 0, 2.8, False)


def scroll(s, color):
    s.part(soft([(20, 18), (76, 18), (76, 80), (20, 80)], 3), "#f9e6bc", 5, 2.4)
    for y, end in ((34, 64), (45, 58), (56, 66)):
        s.stroke(path("M 31", y, "H", end), mix(WOOD, PARCHMENT, .25), 4, .7)
    for y in (16, 80):
        s.part(box(10, y - 9, 76, 18, 9), "#f3d8a0", 4, 2)
        for x in (4, 80):
            s.part(box(x, y - 7, 12, 14, 5), WOOD, 2, 1.4)
    s.part(box(42, 22, 12, 50), color, 2, 1, 2.8, False)
    s.part(circle(48, 48, 12), color, 3, 1.8, 3, False)
    s.flat(star(48, 48, 6.5, round=1), lighter(color, .7))


def book(s, color):
    with s.at(turn=-8, about=(48, 48)):
        s.part(box(16, 12, 70, 76, 8), darker(color, .2), 5, 2)
        s.part(box(20, 74, 64, 12, 3), "#fff3da", 2, 0, 2.8, False)
        s.part(box(10, 6, 70, 72, 8), color, 6, 2.6)
        s.part(box(10, 6, 13, 72, 4), darker(color, .2), 2, 1.2, 2.8, False)
        s.part(circle(51, 41, 17), GOLD, 3, 1.8, 2.8, False)
        s.part(star(51, 41, 10, round=2), "#fff2bd", 1.4, 1, 2.2, False)


def rune(s, color):
    s.part(soft([(24, 8), (70, 6), (88, 40), (74, 88), (26, 90), (8, 46)], 10), "#8d86b0", 7, 2.8)
    s.glow(48, 48, 34, color, .7)
    mark = path("M 48 24 V 72 M 48 40 L 66 28 M 48 54 L 32 42 M 48 72 L 62 60")
    s.stroke(mark, INK, 10)
    s.stroke(mark, lighter(color, .5), 5)


def key(s, color):
    with s.at(turn=-42, about=(48, 48)):
        s.part(" ".join((box(42, 36, 12, 62, 4), box(52, 70, 18, 9, 3), box(52, 85, 13, 9, 3))), color, 4, 2)
        s.part(" ".join((ellipse(48, 4, 15), ellipse(33, 24, 14), ellipse(63, 24, 14))), color, 5, 0, 0)
        s.stroke(path("M 41 35 A 14 14 0 1 1 33.5 10 A 15 15 0 1 1 62.5 10 A 14 14 0 1 1 55 35"))
        for at in ((48, 5), (33, 24), (63, 24)):
            s.part(circle(*at, 4.6), DUSK, 0, 0, 2.4, False)


def bag(s, color):
    pouch(s, color, lambda s: s.part(star(48, 62, 15, round=3), "#ffe9a0", 2.4, 1.4, 2.8, False))


def egg(s, color):
    s.part(path("M 48 4 C 72 4 84 40 84 60 C 84 80 68 92 48 92 C 28 92 12 80 12 60 C 12 40 24 4 48 4 Z"),
           lighter(color, .45), 8, 3)
    for x, y, r in ((34, 34, 8), (62, 50, 10), (36, 68, 9), (66, 76, 5), (56, 22, 4)):
        s.flat(ellipse(x, y, r, r * 1.1), color)
    s.gleam(30, 30, 6, 10, 24, .5)


def chest_in(s, color):
    chest(s)
    s.part(soft([(48, 20), (56, 28), (48, 36), (40, 28)], 2), color, 2, 1.2, 2.4, False)


def cake(s, color):
    s.part(path("M 8 50 L 60 28 Q 84 32 90 50 V 80 H 8 Z"), "#f7dca8", 6, 2.4)
    s.part(path("M 8 62 H 90 V 70 H 8 Z"), color, 0, 0, 2.6, False)
    s.part(path("M 6 50 L 58 26 Q 88 28 92 50 Q 92 58 85 58 Q 80 66 73 58 H 55 Q 50 68 43 58 H 27 Q 20 66 14 "
                "58 Q 6 58 6 50 Z"), "#fff4e6", 4, 2)
    s.part(circle(62, 22, 11), RED, 3, 2)
    s.stroke(path("M 62 12 Q 64 4 72 4"), width=3.4)


def cookie(s, color):
    s.part(circle(48, 48, 41), "#dba25e", 7, 3)
    for x, y, r in ((34, 30, 6), (60, 26, 5), (70, 50, 7), (46, 54, 7), (26, 58, 5), (54, 76, 6)):
        s.part(circle(x, y, r), color, 2, 1.2, 2.4, False)


def fish(s, color):
    s.part(soft([(70, 48), (94, 24, 5), (88, 48), (94, 72, 5)], 4), darker(color, .1), 4, 2)
    s.part(path("M 4 50 C 16 22 50 18 76 48 C 50 80 16 78 4 50 Z"), color, 6, 2.8)
    s.part(flow([(34, 26), (48, 8), (58, 30)]), darker(color, .1), 3, 1.6)
    s.stroke(path("M 34 34 Q 42 50 34 64 M 48 42 q 5 6 0 12 M 58 44 q 4 5 0 9"), darker(color, .4), 3)
    s.flat(circle(20, 44, 4.5), INK)
    s.flat(circle(18.6, 42.4, 1.5), WHITE)


def letter(s, color):
    with s.at(turn=-10, about=(48, 48)):
        envelope(s)


EQUIPMENT = {"sword": sword, "dagger": dagger, "axe": axe, "mace": mace, "spear": spear, "bow": bow,
             "staff": staff, "wand": wand, "shield": round_shield, "hat": hat,
             "armour": armour, "robe": robe, "boots": boots, "gloves": gloves, "cape": cape, "ring": ring,
             "amulet": amulet, "belt": belt}

# name: (how it is drawn, the colours it comes in by their number; 0 for the only one). More is in belongings.py
SUPPLIES = {
    "potion": (vial, {0: "#62a9f0"}),
    "scroll": (scroll, {1: "#ef7a6d", 2: "#5f9fe0", 3: "#9a7fe0", 4: "#f5b94a"}),
    "book": (book, {1: "#6fb56a", 2: "#5b86d8", 3: "#8f68d0", 4: "#e58a3c", 5: "#d9564f"}),
    "shard": (shard, {1: "#86cc7a", 4: "#f7ae4e"}),
    "gem": (gem, {3: "#ad86ec", 4: "#f7ae4e"}),
    "key": (key, {1: "#cf8f5c", 2: "#cdd5ea", 3: "#f5b94a"}),
    "chest": (chest_in, {1: "#74b2f0", 2: "#ad86ec", 3: "#ee6f69"}),
    "bag": (bag, {1: "#ef7a6d", 2: "#7fbf8f", 3: "#8f7fd1"}),
    "ticket": (ticket, {0: "#ef7a6d"}),
    "gift": (gift, {1: "#ef7a6d", 2: "#7fbf8f", 3: "#8f7fd1"}),
    "egg": (egg, {1: "#f0a868", 2: "#74b2f0", 3: "#ad86ec"}),
    "cake": (cake, {0: "#f59ac0"}), "cookie": (cookie, {0: "#7a4a35"}), "fish": (fish, {0: "#74b2f0"}),
    "letter": (letter, {0: "#ef7a6d"}),
    "sun_jar": (lambda s, color: jar(s, color, (GOLD, "#ffe9a0", "#f0a83c", "#ffd97a")), {0: "#c98a4a"}),
    "fragment": (fragment, {4: GRADES[3]}),
}


def draw():
    for name, paint in EQUIPMENT.items():
        for grade, color in enumerate(GRADES, 1):
            in_frame(f"icon/item/{name}_{grade}", paint, color=color)
    for name, (paint, colors) in SUPPLIES.items():
        for number, color in colors.items():
            in_frame(f"icon/item/{name}_{number}" if number else "icon/item/" + name, paint, color=color)


if __name__ == "__main__":
    draw()
