"""A hero's detail screen: its signs and sockets, and the lights in which a hero grows."""
from effects import halo, keys, mote
import letters
from sheet import *

LETTERS = {**letters.LETTERS, "V": (56, "M 2 -98 L 28 0 L 54 -98"), "X": (52, "M 2 -98 L 50 0 M 50 -98 L 2 0")}
PINK, GREEN, VIOLET = "#f58bb4", "#8fd67a", "#b9a0f2"


def picture(name, width, height, paint, folder="windows"):
    pen = Sketch(width, height)
    paint(pen)
    pen.save(name, folder)


def words(pen, text, x, y, height, color):
    """Its middle at x, its foot at y."""
    size, gap = height / 100, 26
    widths = [LETTERS[letter][0] if letter != " " else 20 for letter in text]
    for ink, width in ((INK, 40), (color, 20)):
        left = x - (sum(widths) + gap * (len(text) - 1)) * size / 2
        for letter, advance in zip(text, widths):
            if letter != " ":
                with pen.at(left, y, size):
                    pen.add(f'<path d="{LETTERS[letter][1]}" fill="none" stroke="{ink}" stroke-width="{width}" '
                            'stroke-linecap="round" stroke-linejoin="round"/>')
            left += (advance + gap) * size


def signs():
    def sign(name, paint=lambda pen: None, color=DUSK):
        picture(name, 64, 64, lambda pen: (pen.part(circle(32, 32, 28), color, 3, 1.6), paint(pen)))
    def card(pen):
        with pen.at(32, 31, turn=10):
            pen.part(box(-12, -17, 24, 34, 4), CREAM, 2, 1)
            pen.flat(star(0, 0, 9, 4.2, round=1), GOLD)
    def house(pen):
        pen.part(box(19, 28, 26, 18, 2), CREAM, 2, 1)
        pen.part(soft([(13, 31), (32, 13), (51, 31)], 3), CORAL, 2, 1)
    def forum(pen):
        pen.part(path("M 20 17 H 44 Q 49 17 49 22 V 35 Q 49 40 44 40 H 32 L 23 48 V 40 H 20 Q 15 40 15 35 V 22 Q 15 17 20 17 Z"), CREAM, 2, 1)
        for x in (24, 32, 40):
            pen.flat(circle(x, 29, 2.3), DUSK)
    def turn(pen):
        pen.stroke(path("M 44 27 A 13 13 0 1 0 44 38"), CREAM, 5)
        pen.flat(soft([(35, 29), (50, 30), (48, 15)], 1), CREAM)
    sign("hero/sign")
    sign("hero/sign_card", card)
    sign("hero/sign_dorm", house)
    sign("hero/sign_forum", forum)
    sign("hero/sign_super", lambda pen: pen.part(star(32, 31, 19, 9), PINK, 2, 1))
    sign("hero/sign_spirit", lambda pen: pen.part(drop(32, 32, 15), SKY, 2, 1))
    sign("button/switch_button1", turn, LAVENDER)
    sign("button/switch_button2", turn)
    sign("hero/icon_sx", lambda pen: words(pen, "SX", 32, 42, 20, CREAM), CORAL)
    for name, color in (("gray", "#a9a3bd"), ("red", CORAL)):
        picture("hero/heart_" + name, 44, 40, lambda pen: pen.part(heart(22, 20, 17), color, 2, 1))
    picture("hero/heart_married", 44, 40, lambda pen: (pen.part(heart(22, 20, 17), PINK, 2, 1), pen.rope(circle(22, 19, 6), GOLD, 3)))
    for name, color in (("off", "#a9a3bd"), ("on", GOLD)):
        picture("hero/like_" + name, 64, 64, lambda pen: pen.part(soft([(21, 15), (43, 15), (43, 48), (32, 39), (21, 48)], 2), color, 2, 1))


def plates():
    for name, color in (("bg_awake", SKY), ("bg_awake_twice", GOLD)):
        def wings(pen):
            for flip in (False, True):
                with pen.at(210, 42, flip=flip):
                    for turn, length in ((14, 50), (-10, 58), (-34, 52)):
                        with pen.at(146, 4, turn=turn):
                            pen.part(ellipse(length / 2, 0, length / 2, 9), lighter(color), 2, 1)
        picture("hero/" + name, 420, 84, wings)
    base = "common/hero_common/"
    picture(base + "big_ur_bg", 80, 80, lambda pen: pen.part(star(40, 40, 38, 31, 8, 6), PINK, 4, 2.4, 2.6, False))


def pages():
    picture("hero/icon_star_gray", 30, 30, lambda pen: pen.flat(star(15, 16, 14, 7), "#d9c6a0"))
    picture("hero/enchant_star", 20, 20, lambda pen: pen.part(star(10, 10.5, 7.5, 3.8, round=1), SKY, 0, 0, 1.4, False))
    picture("hero/arrow_up", 28, 30, lambda pen: pen.part(soft([(14, 3), (25, 16), (19, 16), (19, 27), (9, 27), (9, 16), (3, 16)], 1.5), GREEN, 2, 1, 1.8, False))
    for name, color in (("green", GREEN), ("gold", GOLD)):
        picture("hero/bar_" + name, 242, 18, lambda pen: (pen.flat(box(0, 0, 242, 18, 9), color), pen.flat(box(6, 2.5, 230, 5, 2.5), WHITE, .35)))
    def pedestal(pen):
        pen.part(ellipse(120, 38, 112, 24), darker(LAVENDER, .2), 0, 0)
        pen.part(ellipse(120, 28, 112, 24), lighter(LAVENDER, .45), 3, 1.6)
        pen.stroke(ellipse(120, 28, 90, 17), GOLD, 2.4)
    picture("hero/pedestal", 240, 66, pedestal)
    def cover(pen):
        pen.part(box(3, 3, 86, 86, 13), DUSK, 3, 1.6)
        pen.glow(46, 46, 36, LAVENDER, .9)
        pen.flat(sparkle(46, 46, 26), lighter(LAVENDER, .6))
    picture("hero/awake_cover", 92, 92, cover)
    def lock(pen):
        pen.flat(box(1, 1, 68, 68, 11), INK, .55)
        pen.rope(path("M 27 34 V 28 A 8 8 0 0 1 43 28 V 34"), STEEL, 4)
        pen.part(box(22, 32, 26, 20, 4), GOLD, 2, 1)
    picture("hero/skill_cover", 70, 70, lock)
    def corners(x, y, radius):
        return [(x + radius * math.cos(i * math.pi / 3), y + radius * math.sin(i * math.pi / 3)) for i in range(6)]
    def chart(pen):
        pen.flat(soft(corners(116, 104, 112), 3), LAVENDER, .55)
        for radius in (37, 73, 110):
            pen.stroke(soft(corners(116, 104, radius), 2), DUSK, 1.4, .5)
        for x, y in corners(116, 104, 110):
            pen.stroke(path("M 116 104 L", x, y), DUSK, 1, .35)
    picture("hero/chart", 232, 208, chart)
    def runes(pen):
        pen.part(circle(135, 135, 130), DUSK, 5, 2)
        pen.stroke(circle(135, 135, 116), LAVENDER, 2.4)
        pen.stroke(path("M 135 49 L 55 181 H 215 Z"), LAVENDER, 4)
        pen.flat(sparkle(135, 137, 22), LAVENDER)
    picture("hero/rune_circle", 270, 270, runes)
    picture("hero/rune_socket", 100, 100, lambda pen: (pen.part(circle(50, 50, 46), GOLD, 3, 1.6), pen.part(circle(50, 50, 38), darker(DUSK), 0, 0, 1.6, False)))
    picture("text/txt_levelup", 220, 50, lambda pen: words(pen, "LEVEL UP", 110, 40, 30, "#ffe08a"), "images")


# -- Lights

def lights(name, parts, length, things):
    """things: (picture, keys of its bone, keys of its alpha). They lie on paper as well, so none is added."""
    path_ = "skeletons/ui_effect/" + name
    write_sheet(path_, parts, 1.5, 0, largest=330, width=700)
    names = [f"light{i}" for i in range(len(things))]
    write_figure(path_, {
        "bones": [{"name": bone} for bone in names],
        "slots": [{"name": bone, "bone": bone, "picture": thing[0], "alpha": 0} for bone, thing in zip(names, things)],
        "animations": {"texiao": {"length": length,
                                  "bones": {bone: {kind: keys(*way) for kind, way in thing[1].items()} for bone, thing in zip(names, things)},
                                  "slots": {bone: {"alpha": keys(*thing[2])} for bone, thing in zip(names, things)}}}})


def spark(color):
    def paint(pen):
        pen.glow(0, 0, 18, color, .9)
        pen.flat(sparkle(0, 0, 16), color)
        pen.flat(sparkle(0, 0, 10), WHITE)
    return paint


def burst(name, color, reach, rise, count, length):
    """A ring that widens, and sparks that fly off and upwards."""
    def ring(pen):
        pen.stroke(circle(0, 0, 52), color, 9, .55)
        pen.stroke(circle(0, 0, 52), "#fffbe8", 3)
    things = [("ring", {"scale": ((0, .2), (length * .6, reach / 52, "out"))}, ((0, 1), (length * .6, 0)))]
    for i in range(count):
        angle, start = i * 2.4, .01 + length * .35 * i / count
        end = start + length * .6
        far = (reach * math.cos(angle), reach * math.sin(angle) * .7 + rise)
        things.append(("spark", {"move": ((0, 0, -rise / 2), (start, 0, -rise / 2), (end, *far, "out")), "scale": ((0, 1.3), (end, .5))},
                       ((0, 0), (start, 0), (start + .06, 1), (end - .15, 1), (end, 0))))
    lights(name, {"ring": ring, "spark": spark(color)}, length, things)


def around(name, color, width, height, round):
    """An edge that breathes, and sparks that go along it."""
    def edge(pen):
        pen.stroke(box(-width / 2, -height / 2, width, height, round), color, 8, .55)
        pen.stroke(box(-width / 2, -height / 2, width, height, round), "#fffbe8", 2.4)
    x, y = width / 2 - round / 4, height / 2 - round / 4
    way, things = [(-x, y), (x, y), (x, -y), (-x, -y)], [("edge", {"scale": ((0, 1), (1.2, 1.03), (2.4, 1))}, ((0, .35), (1.2, 1), (2.4, .35)))]
    turn = 1.2 * width / (width + height)
    for first in (0, 2):
        steps = [(time, *way[(first + i) % 4], "linear") for i, time in enumerate((0, turn, 1.2, 1.2 + turn, 2.4))]
        things.append(("spark", {"move": steps, "scale": ((0, .75),)}, ((0, 1),)))
    lights(name, {"edge": edge, "spark": spark(color)}, 2.4, things)


def draw():
    signs()
    plates()
    pages()
    burst("common_effect_hero2/common_effect_hero2_new", GOLD, 70, 0, 8, .7)
    burst("common_effect_hero3/common_effect_hero3", VIOLET, 150, 50, 18, 1.2)
    burst("common_effect_hero4/common_effect_hero4", GOLD, 150, 60, 18, 1.2)
    burst("common_effect_exp_lv_up/common_effect_exp_lv_up", GREEN, 80, 70, 9, .7)
    around("common_effect_hero12/new_advanced", GOLD, 246, 56, 22)
    around("hero/star_up", GOLD, 118, 46, 20)
    around("effect_awaken_item/effect_awaken_item_new", SKY, 92, 92, 14)
    around("awake_twice/awake_twice_effect2_new", CORAL, 92, 92, 14)
    def orbit(radius, count):
        return [("spark", {"move": [(.2 * step, radius * math.cos((step / 12 + i / count) * 2 * math.pi),
                                     radius * math.sin((step / 12 + i / count) * 2 * math.pi), "linear") for step in range(13)],
                           "scale": ((0, .6),)}, ((0, 1),)) for i in range(count)]
    lights("huizhang/fuwenlizi", {"spark": spark(GOLD)}, 2.4, orbit(44, 3))
    for element, color in enumerate(("#ffb04a", "#b9a8ff", "#8fdcff"), 1):
        lights(f"element_equip/element_{element}", {"spark": spark(color)}, 2.4, orbit(32, 3))
    def bond(pen):
        for color, width, opacity in ((GOLD, 10, .5), ("#fffbe8", 3.5, 1)):
            pen.stroke(path("M 0 -86 L -80 46 H 80 Z"), color, width, opacity)
            pen.stroke(circle(0, 0, 116), color, width * .6, opacity)
    lights("huizhang/fuwenxian2", {"bond": bond}, .8, [("bond", {"scale": ((0, .3), (.6, 1, "out"))}, ((0, 0), (.5, 1)))])
    lights("hero/hero_bg_effect01", {"halo": halo}, 6, [("halo", {"move": ((0, 50, -260),), "scale": ((0, 3.6), (3, 4), (6, 3.6))}, ((0, .45), (3, .65), (6, .45)))])
    lights("hero/hero_bg_effect02", {"mote": mote}, 6,
           [("mote", {"move": ((0, -170 + i * 48, -520 + i * 97 % 300), (6, -150 + i * 48, -330 + i * 97 % 300, "linear"))},
             ((0, 0), (.5 + i % 3, .9), (3.4 + i % 2, .9), (6, 0))) for i in range(10)])


if __name__ == "__main__":
    draw()
