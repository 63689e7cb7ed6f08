"""Frames and grounds by quality, the masks that cut pictures to fit them, and the marks that sit on them.

Two kinds of mask are in use. Avatars of heroes show where their mask is solid ("avatar_mask"); everything
else shows where its mask is empty, so those masks are a solid sheet with a hole.
"""
from icons import *

QUALITIES = ("white", "green", "blue", "purple", "orange", "red")
COLORS = ("#cfd6e6", "#7fca76", "#67aaf0", "#a97fee", "#f8ac42", "#ec6460")
# Hero colours 1 to 16: the quality, and how many steps above its first colour.
STEPS = [(quality, step) for quality, steps in enumerate((1, 2, 3, 5, 3, 2)) for step in range(steps)]


def hole(x, y, width, height, round):
    """A box whose edge runs the other way round: together with a larger box it makes a ring."""
    return path("M", x + round, y, "a", round, round, "0 0 0", -round, round, "v", height - 2 * round, "a",
                round, round, "0 0 0", round, round,
                "h", width - 2 * round, "a", round, round, "0 0 0", round, -round, "v", 2 * round - height,
                "a", round, round, "0 0 0", -round, -round, "Z")


def mask(name, width, height, cut, folder="images"):
    sheet = Sketch(width, height)
    sheet.flat(path("M 0 0 H", width, "V", height, "H 0 Z", cut), INK)
    sheet.save(name, folder)


def frame(s, width, height, round, color, grade, band=7.5, x=0, y=0):
    """grade 0 to 5: the better the quality, the richer the corners."""
    ring = box(x + 1.4, y + 1.4, width - 2.8, height - 2.8, round) + hole(x + band, y + band,
        width - 2 * band, height - 2 * band, round - band * .62)
    s.part(ring, color, 2.4, 1.6, 2.6, False)
    if grade >= 2:
        arm = band * (1.9 + .35 * grade)
        metal = lighter(color, .35) if grade < 4 else lighter(GOLD, .3) if grade == 5 else "#fff0b8"
        for flip_x in (False, True):
            for turned in (False, True):
                with s.at(turn=180 if turned else 0, about=(x + width / 2, y + height / 2)):
                    with s.at(flip=flip_x, about=(x + width / 2, 0)):
                        left, top, thick = x + 1.2, y + 1.2, band + 1.4
                        s.part(path("M", left, top + arm, "V", top + round, "A", round, round, "0 0 1",
                                    left + round, top, "H", left + arm, "L", left + arm - 4, top + thick, "H",
                                    left + thick + 5,
                                    "A 5 5 0 0 0", left + thick, top + thick + 5, "V", top + arm - 4, "Z"),
                                    metal, 1.8, 1.2, 2.4, False)
    if grade >= 4:
        gem_color = CORAL if grade == 4 else "#ffd45e"
        for top in (y + 6, y + height - 6):
            s.part(soft([(x + width / 2 - 9, top), (x + width / 2, top - 6), (x + width / 2 + 9, top),
                         (x + width / 2, top + 6)], 1.5), gem_color, 1.6, 1, 2.2, False)


def ground(s, width, height, color):
    """What lies behind an item: a lit niche in the colour of its quality."""
    s.wash(box(0, 0, width, height), darker(color, .18), darker(color, .42))
    s.glow(width * .46, height * .42, width * .62, lighter(color, .65), .85)
    for turn in range(0, 360, 45):
        with s.at(turn=turn + 12, about=(width * .48, height * .46)):
            s.flat(path("M", width * .48, height * .46, "l", -width * .1, -height, "h", width * .2, "Z"),
                   WHITE, .09)


def items():
    for grade, (quality, color) in enumerate(zip(QUALITIES, COLORS)):
        picture = Sketch(108, 108)
        ground(picture, 108, 108, color)
        picture.save("common/item_bg_" + quality)

        picture = Sketch(108, 108)
        frame(picture, 108, 108, 20, color, grade)
        picture.save("common/item_border_" + quality)

        # Fragments lack two corners, so that nobody takes them for the whole.
        picture = Sketch(108, 108)
        ring = broken(1.4, 31, 20) + broken(9, 27.5, 15, True)
        picture.part(ring, color, 2.4, 1.6, 2.6, False)
        picture.save("fborder-" + quality)

        picture = Sketch(108, 108)
        frame(picture, 108, 108, 30, color, 0, 8.5)
        picture.stroke(box(11, 11, 86, 86, 25), lighter(color, .5), 1.6, .8)
        picture.save("sborder-" + quality)
    picture = Sketch(108, 108)
    frame(picture, 108, 108, 26, lighter(GOLD, .12), 0, 8)
    picture.stroke(box(10.5, 10.5, 87, 87, 21), "#8a5a3a", 1.6, .7)
    picture.save("common/skill_common_border")

    mask("icon_mask2", 108, 108, hole(4.5, 4.5, 99, 99, 17))
    mask("icon_mask", 108, 108, broken(5, 29.5, 17, True))
    mask("icon_mask3", 108, 108, hole(4.5, 4.5, 99, 99, 26))
    mask("icon_mask_active", 300, 300, hole(96 + 4.5, 96 + 4.5, 99, 99, 17))


def broken(inset, cut, round, turned=False):
    far = 108 - inset
    points = [(inset, inset, round), (far - cut, inset, 6), (far, inset + cut, 6), (far, far, round),
              (inset + cut, far, 6), (inset, far - cut, 6)]
    return soft(points[::-1] if turned else points)


def marks():
    """What item frames carry: counts, levels, and the signs of fragments."""
    count = Sketch(108, 28)
    paint = count.paint(f'<linearGradient id="%s"><stop offset=".15" stop-color="{INK}" '
                        f'stop-opacity="0"/><stop offset=".6" stop-color="{INK}" '
                        f'stop-opacity=".82"/></linearGradient>')
    # It ends under the frame.
    count.add(f'<path d="M 0 0 H 103 V 12 A 16 16 0 0 1 87 28 H 0 Z" fill="{paint}"/>')
    count.save("bg_num")

    tag = Sketch(46, 46)
    tag.part(path("M 1.5 16 A 14.5 14.5 0 0 1 16 1.5 H 42 Q 46 1.5 43 5 L 5 43 Q 1.5 46 1.5 42 Z"), CORAL, 2,
             1.4, 2.4, False)
    tag.save("super_equip_tip")

    for name, color, sign in (("f-equip", BLUE, lambda s: blade(s, 0, 2, 1, 40)),
                              ("f-stone", "#8f68d0", lambda s: s.part(star(48, 50, 40, round=5), GOLD, 5, 3)),
                              ("f-pet", "#5fae7a", paw)):
        mark = Sketch(104, 104, 5, 0, origin=(-4, -4))
        mark.part(circle(48, 48, 45), color, 6, 4, 6, False)
        with mark.at(0, 0, .64, 0, (48, 48)):
            sign(mark)
        mark.save(name, zoom=38 / 104)


def small_star(name, color, size, folder="windows"):
    picture = Sketch(104, 104, 7, 0, origin=(-4, -4))
    picture.part(star(48, 52, 46, 27, round=9), color, 8, 5, 8, False)
    picture.save(name, folder, zoom=size / 104)


STAR_GOLD, STAR_PINK = "#ffcb45", "#ff8fc4"


def stars():
    for color, label in ((STAR_GOLD, "yellow"), (STAR_PINK, "pink")):
        small_star(f"common/small_{label}_star", color, 22)
    for color, label in ((STAR_GOLD, "hero_star"), (STAR_PINK, "pink_star")):
        small_star("common/hero_common/icon_" + label, color, 34)
        small_star(f"common/hero_common/icon_{label}_small", color, 28)
    small_star("common/star_pink", STAR_PINK, 42)
    small_star("common/star_yellow", STAR_GOLD, 42)
    small_star("common/star_grey", "#9c95b3", 42)
    small_star("battle/star_small2", STAR_GOLD, 20, "images")
    small_star("star", STAR_GOLD, 30, "images")
    for kind, size in (("middle", 28), ("big", 44), ("evolve", 56)):
        for label, color in (("white", "#e4e8f4"), ("yellow", STAR_GOLD), ("purle", "#c98af2")):
            small_star(f"star_{kind}_icon_{label}", color, size, "images")
    bar = Sketch(98, 40)
    bar.flat(box(0, 0, 98, 40, 20), INK, .75)
    for i in range(3):
        bar.flat(star(i * 30 + 19, 21, 13, round=3), "#5a4d86")
    bar.save("star_bg")


# Heroes

def pips(s, middle, y, count, color):
    for i in range(count):
        x = middle + (i - (count - 1) / 2) * 13
        s.part(soft([(x, y - 7), (x + 6.5, y), (x, y + 7), (x - 6.5, y)], 1.5), lighter(color, .55), 1.6, 1,
               2.2, False)


def sun(s, x, y, pink):
    s.part(star(x, y, 14, 8.5, 8, 2), "#ffb3d0" if pink else "#ffe07a", 2, 1.2, 2.2, False)
    s.part(circle(x, y, 4.6), VIOLET if pink else CORAL, 1.4, 1, 2, False)


def awakened(s, width, height, twice):
    """Suns at the upper corners; awakened twice, at all four."""
    for flip in (False, True):
        with s.at(flip=flip, about=(width / 2, 0)):
            for y in (15.5, height - 15.5) if twice else (15.5,):
                sun(s, 15.5, y, twice)


def avatar_frames():
    size = 120
    silver, super_color = "#e8ecf6", "#ffd98a"
    suits = ("#8fd6c0", "#8fb2f5", "#f5a3c4")

    def save_both(name, color, grade, count=0, wings=0):
        """The square frame, and the tall one of a hero's card."""
        square = Sketch(size, size)
        frame(square, size, size, 20, color, grade, 8)
        tall = Sketch(140, 255)
        frame(tall, 140, 255, 18, color, grade, 8)
        for picture in (square, tall):
            if wings:
                awakened(picture, picture.width, picture.height, wings == 2)
            pips(picture, picture.width / 2, 8, count, color)
        square.save("common/avatar" + name, "windows")
        tall.save("common/border" + name, "windows")

    for number, (quality, step) in enumerate(STEPS, 1):
        color = COLORS[quality]
        save_both(str(number), color, quality, step)
        save_both(f"_awake{number}", color, quality, step, 1)
        save_both(f"_awake_twice{number}", color, quality, step, 2)
    save_both("_awake", silver, 2, 0, 1)
    for level, color in enumerate(suits, 1):
        save_both(f"_suit{level}", color, 3 + (level == 3), level)
    save_both("_super", super_color, 5, 0, 2)

    niche = Sketch(size, size)
    niche.part(box(3, 3, size - 6, size - 6, 17), "#8d80c4", 0, 0, 0, False)
    niche.save("common/avatar_mask", "windows")
    niche.save("common/hero_common/avatar_mask", "windows")


def new_look():
    """The flatter frames of team selection and results, and the badges that hang on them."""
    base = "common/hero_common/"
    for quality, color in enumerate(COLORS, 1):
        for plus, name in ((False, f"bg_hero_border2_{quality}"), (True, f"bg_hero_border_{quality}")):
            picture = Sketch(120, 120)
            frame(picture, 120, 120, 20, color, 1 if not plus else 2, 6.5)
            picture.save(base + name, "windows")
    picture = Sketch(120, 120)
    frame(picture, 120, 120, 20, "#ffd98a", 5, 6.5)
    picture.save(base + "bg_hero_border2_super", "windows")
    for twice in (False, True):
        # On the right, where no badge hangs.
        picture = Sketch(120, 120)
        for y in (34, 62) if twice else (46,):
            sun(picture, 109, y, twice)
        picture.save(base + "bg_hero_border_awake" + ("_twice" if twice else ""), "windows")
    for number, (quality, step) in enumerate(STEPS, 1):
        if step:
            picture = Sketch(20 + step * 12, 30)
            color = COLORS[quality]
            picture.part(box(1.5, 4, 17 + step * 12, 22, 11), darker(color, .35), 2, 1.2, 2.4, False)
            for i in range(step):
                x = 16 + i * 12
                picture.part(soft([(x, 8), (x + 6, 15), (x, 22), (x - 6, 15)], 1.5), lighter(color, .6), 1.2,
                             .8, 1.8, False)
            picture.save(f"{base}border_quality_{number}", "windows")

    # Small hero cards (172 x 252). Codes 1 and 2 are the full suit and the super hero, 3 to 8 the qualities.
    for code, color in enumerate(("#f5a3c4", "#ffd98a", *COLORS), 1):
        for kind in ("hero", "equip"):
            card = Sketch(172, 252)
            grade = (4, 5, 0, 1, 2, 3, 4, 5)[code - 1]
            frame(card, 172, 252, 20, color, grade, 8 if kind == "hero" else 6.5)
            card.save(f"{base}border_{kind}_{code}", "windows")

    elements = ((RED, energy), ("#7a68d8", bolt), ("#4f9fe0", lambda s: (s.part(drop(48, 54, 42), "#a5ddf8",
        6, 3), s.gleam(36, 52, 6, 11, 20))))
    for element, (color, sign) in enumerate(elements, 1):
        for special in ("", "sp"):
            for kind, size in (("small", 34), ("big", 64)):
                picture = Sketch(104, 104, 5, 0, origin=(-4, -4))
                if special:
                    picture.part(star(48, 48, 51, 42, 10, 4), "#ffe07a", 4, 3, 5, False)
                picture.part(circle(48, 48, 39 if special else 46), color, 6, 4, 5, False)
                with picture.at(0, 0, .56 if special else .64, 0, (48, 48)):
                    sign(picture)
                picture.save(f"{base}{kind}_element_{element}{special}", "windows", zoom=size / 104)
    for name, color in (("big_gold_bg", GOLD), ("big_red_bg", RED)):
        picture = Sketch(80, 80)
        picture.part(star(40, 40, 38, 31, 8, 6), color, 4, 2.4, 2.6, False)
        picture.save(base + name, "windows")

    kinds = {"icon_attr_li": (RED, fist), "icon_attr_min": ("#5fae7a", feather),
             "icon_attr_zhi": (BLUE, open_book)}
    for name, (color, sign) in kinds.items():
        icon(base + name, lambda s: badge(s, color, sign), 40, "windows", 4, 2)
    roles = {"attacker": (RED, lambda s: blade(s, 0, 0, 1, 40)),
             "defencer": (BLUE, lambda s: shield(s, "#b0b9d4", False)),
             "assistant": ("#5fae7a", lambda s: s.part(heart(48, 50, 43), PINK, 6, 3)),
             "physical": (VIOLET, lambda s: s.part(star(48, 50, 44, round=5), GOLD, 6, 3))}
    for name, (color, sign) in roles.items():
        icon("hero_type_" + name, lambda s: badge(s, color, sign), 40, line=4, outline=2)
    classes = {"fire": (RED, energy), "water": ("#4f9fe0", lambda s: s.part(drop(48, 54, 42), "#a5ddf8", 6,
        3)), "wind": ("#5fae7a", leaf),
               "god": (GOLD, lambda s: s.part(star(48, 48, 46, 22, 8, 3), "#fff2bd", 5, 3)),
               "devil": ("#6a4a9e",
                         lambda s: s.part(path("M 70 12 A 42 42 0 1 0 90 62 A 34 34 0 0 1 70 12 Z"),
                                          "#f59ac0", 6, 3))}
    for name, (color, sign) in classes.items():
        for kind, size in (("middle", 40), ("big", 64)):
            icon(f"{name}_class_hero_{kind}_icon", lambda s: badge(s, color, sign), size, line=4, outline=2)


def card_masks():
    for name, width, height in (("small_card_mask", 140, 255), ("card_mask", 280, 510)):
        edge = width * .03
        mask(name, width, height, hole(edge, edge, width - 2 * edge, height - 2 * edge, width * .1))
    # Masks for animated cards.
    for name, width, height in (("dynamic_card", 435, 665), ("dynamic_card_small", 172, 252),
                                ("dynamic_card_small_old", 140, 255)):
        edge = width * .015
        mask(name, width, height, hole(edge, edge, width - 2 * edge, height - 2 * edge, width * .07))


# Players

def round_frame(name, size, opening, color, ornament=None, folder="images"):
    half = size / 2
    picture = Sketch(size, size)
    turned = path("M", half - opening, half, "a", opening, opening, "0 1 0", 2 * opening, 0, "a", opening,
                  opening, "0 1 0", -2 * opening, 0, "Z")
    picture.part(circle(half, half, opening + 9.5) + turned, color, 2.6, 1.8, 2.8, False)
    picture.stroke(circle(half, half, opening + 4.6), darker(color, .35), 1.4, .55)
    if ornament:
        ornament(picture, half, opening + 5)
    picture.save(name, folder)


def around(turns, draw_one):
    def ornament(s, half, radius):
        for turn in turns:
            with s.at(turn=turn, about=(half, half)):
                with s.at(half, half - radius):
                    draw_one(s)
    return ornament


def players():
    petal = lambda s: s.part(ellipse(0, 0, 6, 9), "#ffc2d8", 1.8, 1.2, 2.2, False)
    both_leaves = lambda s: (s.part(flow([(0, 2), (-15, 3), (-19, -8), (-7, -7)]), "#8fd07f", 1.8, 1.2, 2.2,
                                    False), s.part(flow([(0, 2), (15, 3), (19, -8), (7, -7)]), "#8fd07f", 1.8,
                                                   1.2, 2.2, False))
    gem_top = lambda s: s.part(soft([(0, -9), (9, 0), (0, 9), (-9, 0)], 2), CORAL, 2, 1.2, 2.4, False)
    golden = lambda s: s.part(star(0, 0, 11, round=2.5), "#ffe07a", 1.8, 1.2, 2.2, False)
    for number, (color, ornament) in enumerate(((GOLD, around((0,), gem_top)),
                                                ("#b9835a", around((140, 180, 220), both_leaves)),
                                                ("#8f9ee8", around((0, 90, 180, 270), golden)),
                                                ("#f2a3bd", around(range(0, 360, 45), petal)),
                                                (VIOLET, around((-38, 0, 38), golden))), 1):
        round_frame(f"avatar_frames/12000100{number}", 148, 50, color, ornament)
    for number, (quality, step) in enumerate(STEPS, 1):
        ornament = around([(i - (step - 1) / 2) * 17 for i in range(step)],
                          lambda s: s.part(soft([(0, -6), (6, 0), (0, 6), (-6, 0)], 1.5), "#fff2bd", 1.2, .8,
                                           2, False))
        round_frame(f"battle/b_pet_avatar_border_{number}", 100, 39, COLORS[quality], ornament)
        round_frame(f"battle/b_pet_awake_avatar_border_{number}", 100, 39, COLORS[quality],
                    lambda s, half, radius: (ornament(s, half, radius),
                                             around((62, -62),
                                                    lambda s: s.part(star(0, 0, 10, round=2), "#ffe07a", 1.6,
                                                        1, 2, False))(s, half, radius)))

    def round_hole(half, radius):
        return path("M", half - radius, half, "a", radius, radius, "0 1 0", 2 * radius, 0, "a", radius,
                    radius, "0 1 0", -2 * radius, 0, "Z")
    mask("avatars/mask1", 120, 120, round_hole(60, 59))
    mask("avatars/touxiang_clip", 316, 316, round_hole(158, 59))

    level = Sketch(40, 40)
    # Numbers stand a little above its middle.
    level.part(circle(19.2, 18.6, 17), lighter(GOLD, .5), 2.4, 1.6, 2.6, False)
    level.stroke(circle(19.2, 18.6, 12.8), mix(GOLD, WOOD, .4), 1.4, .7)
    level.save("level_bg")
    # The conquer school's badge grows richer with every round.
    for loop, color in enumerate(("#d9a06a", "#cfd6e6", "#f5c04e", "#7fca76", "#67aaf0", "#a97fee", "#f28cb6",
                                  "#ec6460"), 1):
        picture = Sketch(52, 52)
        tips = 6 + loop // 2
        picture.part(star(26, 26, 24.5, 20, tips, 4), color, 3, 1.8, 2.6, False)
        picture.part(circle(26, 26, 15), lighter(color, .65), 0, 0, 1.8, False)
        picture.save("conquer_lev" + (str(loop) if loop > 1 else ""))
    corner = Sketch(50, 28)
    corner.flat(path("M 0 0 H 36 A 14 14 0 0 1 36 28 H 0 Z"), INK, .78)
    corner.save("common/lv_di", "windows")

    for place, color in enumerate((GOLD, SILVER, BRONZE), 1):
        medal = Sketch(64, 70)
        for turn in (-16, 16):
            with medal.at(turn=turn, about=(32, 30)):
                medal.part(soft([(23, 34), (41, 34), (41, 66), (32, 60), (23, 66)], 1.5),
                           CORAL if turn < 0 else darker(CORAL, .12), 2, 1.2, 2.4, False)
        medal.part(star(32, 28, 26.5, 23, 12, 2), color, 3, 1.8, 2.6, False)
        medal.part(circle(32, 28, 17), lighter(color, .45), 0, 0, 2, False)
        numeral = ("M 27 22 L 33 18 V 38", "M 26 22 C 28 15 40 17 38 25 C 36 30 30 32 26 38 H 39",
                   "M 26 19 H 38 L 31 26 C 41 26 40 39 31 39 Q 27 39 25 36")[place - 1]
        medal.stroke(numeral, INK, 6.5)
        medal.stroke(numeral, "#fffbe8", 3)
        medal.save(f"common/rank/{place}", "windows")


def plates():
    """Small strips for names; their corners of 5 units stay when they are stretched."""
    for name in ("name_label_bg", "bg_pet_name"):
        plate = Sketch(30, 25)
        plate.flat(box(0, 0, 30, 25, 5), INK, .78)
        plate.stroke(box(1.2, 1.2, 27.6, 22.6, 4), LAVENDER, 1.2, .7)
        plate.save("common/" + name, "windows")
    # It ends under the frame of a card.
    bar = Sketch(140, 46)
    bar.wash(path("M 3 0 H 137 V 28 A 15 15 0 0 1 122 43 H 18 A 15 15 0 0 1 3 28 Z"), mix(INK, DUSK, .2), INK, .8)
    bar.flat(box(3, 0, 134, 2), lighter(GOLD, .2), .9)
    bar.save("arena/bottom", "windows")
    icon("hero_list/married_icon", lambda s: (s.part(heart(48, 50, 43), PINK, 6, 3),
                                              s.part(star(48, 46, 15, round=3), "#fff2bd", 2, 1.4, 3, False)),
                                              48, "windows")


def draw():
    items()
    marks()
    stars()
    avatar_frames()
    new_look()
    card_masks()
    players()
    plates()


if __name__ == "__main__":
    draw()
