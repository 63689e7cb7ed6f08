"""What players and heroes wear: spirit equipment, titles, chat bubbles, marks of rare skins, and the frames of
large cards. Also the lights that play around icons.
"""
import random

from effects import drifting, halo, keys, mote, twinkle
from frames import COLORS, QUALITIES, frame
from icons import *
from letters import LETTERS
from sheet import *
from skills import moon_veil
from things import big_bell
from ui import round_face

FLAT = dict(outlined=False)


# Words

def write(picture, word, x, foot, height, color=WHITE, ink=INK, pen=15):
    """Centred at x. The strokes are thick and have an outline."""
    gap, zoom = 22, height / 100
    length = sum(LETTERS[letter][0] + gap for letter in word) - gap
    for stroke, width in ((ink, pen + 17), (color, pen)):
        at = x - length * zoom / 2
        for letter in word:
            letter_width, way = LETTERS[letter]
            if way:
                with picture.at(at, foot, zoom):
                    picture.add(f'<path d="{way}" fill="none" stroke="{stroke}" stroke-width="{width}"/>')
            at += (letter_width + gap) * zoom


# Spirit equipment: six petals around a heart. Those on the left are mirrored.

def spirit_bell(s, color, sign):
    big_bell(s, color)
    with s.at(0, 4, .42, 0, (48, 60)):
        sign(s)


def spirit_charm(s, color, sign):
    s.rope("M 14 6 Q 26 30 48 30 Q 70 30 82 6", GOLD, 9)
    s.part(circle(48, 60, 34), color, 6, 3)
    with s.at(0, 12, .5, 0, (48, 48)):
        sign(s)


def spirit_crown(s, color, sign):
    s.part(soft([(8, 34, 5), (28, 52), (48, 20, 5), (68, 52), (88, 34, 5), (82, 86, 6), (14, 86, 6)], 4), color, 6, 3)
    s.part(box(12, 74, 72, 16, 6), GOLD, 3, 2)
    for x in (8, 88):
        s.part(circle(x, 30, 7), GOLD, 2, 1.6)
    with s.at(0, -18, .5, 0, (48, 48)):
        sign(s)


TIPS = (0, 45, 90)  # how far each kind is turned, so that its tip points at the heart


def petal(radius, turned=False):
    """A round leaf with its tip at the lower left."""
    r, t = radius, radius * .22
    if turned:
        return path("M 0", -r, "A", r, r, "0 0 0", -r, 0, "V", r - t, "Q", -r, r, -r + t, r, "H 0 A", r, r, "0 0 0", r, 0,
                    "A", r, r, "0 0 0 0", -r, "Z")
    return path("M 0", -r, "A", r, r, "0 0 1", r, 0, "A", r, r, "0 0 1 0", r, "H", -r + t, "Q", -r, r, -r, r - t, "V 0 A",
                r, r, "0 0 1 0", -r, "Z")


def spirits():
    for kind, turn in enumerate(TIPS, 1):
        # The middle one needs room at its side for the tip.
        x = 52.5 if kind == 2 else 48
        radius = 35 if kind == 2 else 37
        back = Sketch(96, 96)
        with back.at(x, 48, turn=turn):
            back.part(petal(radius), "#4c4280", 0, 0, 0, **FLAT)
            back.flat(petal(radius - 9), "#6e61ab", .6)
        back.save(f"hunqi_border/border_bg_{kind}")
        for grade, (quality, color) in enumerate(zip(QUALITIES, COLORS)):
            ring = Sketch(96, 96)
            with ring.at(x, 48, turn=turn):
                ring.part(petal(radius + 3.5) + petal(radius - 3.5, True), color, 2.2, 1.5, 2.4, **FLAT)
                if grade >= 2:
                    # The better the piece, the more of its tip is set in metal.
                    with ring.at(-radius + 4, radius - 4, turn=45):
                        size = 5 + grade
                        ring.part(soft([(0, -size), (size, 0), (0, size), (-size, 0)], 1.5), lighter(color, .5), 1.6, 1,
                                  2.2, **FLAT)
            ring.save(f"hunqi_border/border_{quality}_{kind}")

    suits = {1001: (RED, energy), 1004: ("#6a7fd8", moon_veil), 1006: ("#5fae7a", leaf)}
    for suit, (color, sign) in suits.items():
        for number, piece in enumerate((spirit_bell, spirit_charm, spirit_crown), 1):
            picture = Sketch(104, 104, 5, 2, origin=(-4 - (5 if number == 2 else 0), -4))
            piece(picture, color, sign)
            picture.save(f"hunqi/{suit}_{number}", zoom=56 / 104)


# Players

def title_plate(name, word, color, jewel, height=21):
    plate = Sketch(220, 64)
    for flip in (False, True):
        with plate.at(flip=flip, about=(110, 0)):
            plate.part(soft([(4, 18), (40, 18), (40, 54), (4, 54), (15, 36)], 3), darker(color, .3), 3, 1.6, 2.4, **FLAT)
    plate.part(box(22, 10, 176, 38, 12), color, 4, 2, 2.8, **FLAT)
    plate.stroke(box(27, 15, 166, 28, 8), lighter(color, .6), 1.6, .8)
    write(plate, word, 110, 29 + height / 2, height, "#fffbe8", darker(color, .75), 14)
    with plate.at(110, 10.5, .84):
        jewel(plate)
    plate.save("title_system/" + name)


def titles():
    gem_of = lambda color: lambda s: s.part(soft([(0, -9), (9, 0), (0, 9), (-9, 0)], 2), color, 2, 1.4, 2.4, **FLAT)
    title_plate("lamp_keeper", "LAMP KEEPER", "#e79a3c", gem_of(CORAL), 19)
    title_plate("star_finder", "STAR FINDER", "#6f7fe0", lambda s: s.part(star(0, 0, 11, round=2.5), "#ffe07a", 2, 1.4, 2.4,
                                                                         **FLAT), 19)
    title_plate("champion", "CHAMPION", "#d8605c", lambda s: s.part(star(0, 0, 12, 6, 8, 2), "#ffe07a", 2, 1.4, 2.4, **FLAT))
    heart_of = lambda color: lambda s: s.part(heart(0, 0, 11), color, 2, 1.4, 2.4, **FLAT)
    title_plate("best_friend", "BEST FRIEND", "#d6568c", heart_of("#ffe07a"), 19)
    star_of = lambda s: s.part(star(0, 0, 11, round=2.5), "#ffe07a", 2, 1.4, 2.4, **FLAT)
    title_plate("night_sky", "NIGHT SKY", "#5b4f9e", star_of, 19)
    title_plate("first_in_class", "FIRST IN CLASS", "#9c548f", star_of, 16)
    title_plate("camp_hero", "CAMP HERO", "#d94a45", star_of, 20)
    title_plate("good_friend", "GOOD FRIEND", "#4fa3a0", heart_of("#ffb3c4"), 19)
    # Which season a champion won.
    for season in "123":
        seal = Sketch(34, 34)
        seal.part(star(17, 17, 15.5, 12.5, 10, 2), GOLD, 2.4, 1.4, 2.4, **FLAT)
        write(seal, season, 17, 23.5, 13, "#fffbe8", darker(GOLD, .7), 15)
        seal.save("title_system/season_" + season)


def speech(number, ground, edge, ornament, sign):
    """A chat bubble. Its corners keep their size, so ornaments sit there and in the clear margin around it."""
    rim = mix(edge, INK, .25)
    bubble = Sketch(140, 104)
    bubble.flat(box(33, 21, 74, 62, 18), rim)
    bubble.flat(box(35, 23, 70, 57, 16), ground)
    with bubble.at(35, 12):
        ornament(bubble)
    with bubble.at(104, 25):
        sign(bubble)
    bubble.save(f"bubble/bg/{number}")
    arrow = Sketch(22, 22)
    arrow.flat(path("M 16 2 L 1 6 Q 6 16 16 20 Z"), rim)
    arrow.flat(path("M 22 2.5 L 4.6 7.2 Q 10 16.5 22 19.5 Z"), ground)
    arrow.save(f"bubble/arrow/{number}")


def bubbles_of_players():
    speech(10001, WHITE, "#d9b98a", lambda s: None, lambda s: None)

    def leaves(s):
        for shape in ([(65, 65), (55, 66), (51, 58), (59, 58)], [(65, 65), (67, 54), (60, 50), (59, 58)]):
            s.flat(flow(shape), "#a3d99a")
    speech(10002, "#e8f8e6", "#6fb87f", leaves,
           lambda s: s.part(path("M 10 -10 C -4 -10 -12 -2 -11 11 C 4 12 11 2 10 -10 Z"), "#8fd07f", 2, 1.2, 2.2, **FLAT))
    speech(10003, "#e4ecff", "#6f7fe0",
           lambda s: [s.flat(sparkle(x, y, size), "#8fa4ee", .9) for x, y, size in ((9, 60, 5), (17, 63, 2.6), (61, 61, 3.5))],
           lambda s: s.part(path("M 4 -11 A 11 11 0 1 0 11 4 A 9 9 0 0 1 4 -11 Z"), "#ffe07a", 2, 1.2, 2.2, **FLAT))
    speech(10004, "#ffeaf1", "#ef7a9d",
           lambda s: [s.flat(heart(x, y, size), "#f5a0bd", .85) for x, y, size in ((61, 59, 6), (52, 63, 3.2), (10, 20, 4))],
           lambda s: s.part(heart(0, 1, 11), PINK, 2, 1.2, 2.2, **FLAT))

    def bow(s):
        for side in (-1, 1):
            s.part(path("M 0 0 C", side * 5, -10, side * 14, -10, side * 13, 0, "C", side * 14, 9, side * 5, 8, "0 0 Z"), "#e0568c", 2, 1.2, 2.2, **FLAT)
        s.part(circle(0, 0, 4), GOLD, 1.6, 1, 1.8, **FLAT)
    speech(10005, "#fff2f6", "#c9447a",
           lambda s: [s.flat(circle(x, y, size), color, .8) for x, y, size, color in ((60, 60, 3.4, "#f5b94a"), (50, 64, 2.2, "#e0568c"), (66, 52, 2, "#8fb8f0"))], bow)


def room_lantern(s):
    s.part(soft([(48, 6), (84, 36), (12, 36)], 5), "#e0936c", 3, 1.8)
    s.part(soft([(22, 36), (74, 36), (78, 78), (18, 78)], 4), "#ffe9a8", 4, 2)
    s.part(circle(48, 57, 10), GOLD, 2.5, 1.4, 2.6, False)
    s.part(box(10, 76, 76, 14, 5), "#e0936c", 3, 1.8)


def houses():
    """Where a hero lives: a room, the villa, the lounge and the guest house."""
    signs = {"room": room_lantern, "villa": cottage, "lounge": potted_flower, "guest_house": tower_sign}
    for name, sign in signs.items():
        icon("dorm/choose/" + name, sign, 36, line=5, outline=4)


# Cards

def card_frames():
    card = Sketch(435, 665)
    frame(card, 435, 665, 30, "#f0b653", 4, 13)
    card.save("hero/card_border", "windows")
    card = Sketch(435, 665)
    frame(card, 435, 665, 30, "#f2a0bd", 3, 13)
    for y in (14, 651):
        card.part(heart(217.5, y, 17), "#ff7fa6", 3, 1.8, 2.8, **FLAT)
    card.save("hero/card_board_married", "windows")
    for kind, sign, color in (("agile", feather, "#f08fb4"), ("strength", fist, "#f08fb4"), ("wise", open_book, "#f08fb4")):
        icon(f"hero/icon_{kind}_pink", lambda s: badge(s, color, sign), 44, "windows", 4, 2)


def live_button():
    """Sets a card in motion; it glows while the card moves."""
    for state, color in (("normal", BLUE), ("selected", "#f2a23c"), ("disabled", "#a9a3bd")):
        button = round_face(color, lambda s, x, y: s.part(soft([(x - 7, y - 10), (x + 12, y), (x - 7, y + 10)], 3), "#fffbe8",
                                                          2, 1.2, 2.4, **FLAT))
        button.save(f"hero/live-{state}", "windows")


def rare_marks():
    for level, (word, color) in enumerate((("R", BLUE), ("SR", VIOLET), ("SSR", "#f2a23c"), ("UR", "#ec6460")), 2):
        for ending, zoom in (("", 1), ("_2", .5)):
            mark = Sketch(108, 56)
            mark.part(soft([(14, 5), (104, 5), (94, 50), (4, 50)], 9), color, 4, 2.2, 3, **FLAT)
            write(mark, word, 54, 41, 26, "#fffbe8", darker(color, .75), 16)
            mark.flat(sparkle(88, 13, 8), WHITE)
            mark.save(f"icon/rare{level}{ending}", zoom=zoom)


# Lights

def rays(pen, color, radius):
    light = pen.paint(f'<radialGradient id="%s" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="{radius}"><stop offset=".3" '
                      f'stop-color="{lighter(color, .5)}" stop-opacity=".9"/><stop offset="1" stop-color="{color}" '
                      f'stop-opacity="0"/></radialGradient>')
    for i in range(12):
        wide = (5, 2.6)[i % 2]
        with pen.at(turn=i * 30):
            pen.add(f'<path d="M 0 0 L {-wide * 2.4} {-radius} H {wide * 2.4} Z" fill="{light}"/>')


def glows():
    """Behind items: a slow wheel of light, with sparks that rise from it."""
    for number, color, size in ((4, "#67b6ff", 2), (5, "#b98cff", 1), (6, "#ffb648", 1)):
        path_ = f"skeletons/ui_effect/common_effect_summon{number}/common_effect_summon{number}"
        write_sheet(path_, {"rays": lambda pen: rays(pen, color, 84), "halo": lambda pen: pen.glow(0, 0, 84, color, .95), "twinkle": twinkle}, 1.5, 0)
        bones = [{"name": "all", "scale": [size, size]}, {"name": "halo", "in": "all"}, {"name": "rays", "in": "all"},
                 {"name": "back", "in": "all"}]
        slots = [{"name": "halo", "bone": "halo", "picture": "halo"}, {"name": "rays", "bone": "rays", "picture": "rays", "blend": "add"},
                 {"name": "back", "bone": "back", "picture": "rays", "blend": "add", "alpha": .6}]
        moving = {"rays": {"turn": keys((0, 0), (6, 60, "linear"))}, "back": {"turn": keys((0, 30), (6, -30, "linear")), "scale": keys((0, .9), (3, 1.04))},
                  "halo": {"scale": keys((0, .96), (1.5, 1.06), (3, .96), (4.5, 1.06))}}
        shown = {}
        dice = random.Random(number)
        for i in range(7):
            name, angle = f"spark{i}", i * 2 * math.pi / 7
            bones.append({"name": name, "in": "all", "at": [round(54 * math.cos(angle)), round(54 * math.sin(angle))]})
            slots.append({"name": name, "bone": name, "picture": "twinkle", "blend": "add", "alpha": 0})
            at = round(dice.uniform(.1, 4.6), 1)
            moving[name] = {"move": keys((0, 0, 0), (at, 0, 0), (at + 1.3, 0, 16, "linear")), "scale": keys((0, .2), (at, .2), (at + .5, .8, "out"), (at + 1.3, .1, "in"))}
            shown[name] = {"alpha": keys((0, 0), (at, 0), (at + .4, 1), (at + 1.3, 0))}
        write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 6, "bones": moving, "slots": shown}}})


def sparks_of_elements():
    """Dance around the badge of an element whose own core is at work."""
    for element, color in enumerate(("#ffb04a", "#b9a8ff", "#8fdcff"), 1):
        path_ = f"skeletons/ui_effect/element_equip/element_{element}xiao"
        def spark(pen, color=color):
            pen.glow(0, 0, 11, color, .95)
            pen.flat(sparkle(0, 0, 8), "#fffbe8")
        write_sheet(path_, {"spark": spark}, 1.5, 0)
        bones, slots, moving, shown = [], [], {}, {}
        for i in range(3):
            name, start = f"spark{i}", i * .6
            bones.append({"name": name + "turn"})
            bones.append({"name": name, "in": name + "turn", "at": [0, 17]})
            slots.append({"name": name, "bone": name, "picture": "spark", "blend": "add"})
            moving[name + "turn"] = {"turn": keys((0, i * 120), (1.8, i * 120 + 360, "linear"))}
            moving[name] = {"scale": keys((0, .5 + .2 * i), (.9, 1.1 - .2 * i), (1.8, .5 + .2 * i))}
        write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 1.8, "bones": moving, "slots": shown}}})


def with_pictures(path_, *lines):
    with open(CONTENT / f"{path_}.atlas", "a") as atlas:
        atlas.write("".join(line + "\n" for line in lines))


def moving_title():
    path_ = "skeletons/title_system/night_sky"
    write_sheet(path_, {"twinkle": twinkle, "halo": halo}, 1.5, 0)
    with_pictures(path_, "picture images/title_system/night_sky.png", "plate 0 0 220 64 110 32")
    bones, slots = [{"name": "plate"}], [{"name": "plate", "bone": "plate", "picture": "plate"}]
    moving, shown = {"plate": {"scale": keys((0, 1), (1.5, 1.03))}}, {}
    for i, (x, y) in enumerate(((-84, 10), (-40, -16), (-6, 22), (38, 14), (72, -12), (92, 16))):
        name, at = f"spark{i}", round(.2 + i * .42, 2)
        bones.append({"name": name, "at": [x, y]})
        slots.append({"name": name, "bone": name, "picture": "twinkle", "blend": "add", "alpha": 0})
        moving[name] = {"scale": keys((0, .2), (at, .2), (at + .3, .9, "out"), (at + .7, .2, "in")), "turn": keys((0, -30), (3, 60, "linear"))}
        shown[name] = {"alpha": keys((0, 0), (at, 0), (at + .25, 1), (at + .7, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 3, "cycle": True, "bones": moving, "slots": shown}}})


def moving_cards():
    """Wren's lantern throws its light over her card."""
    path_ = "skeletons/cards/10001001/10001001"
    write_sheet(path_, {"mote": mote, "halo": halo}, 1.5, 0)
    with_pictures(path_, "picture images/cards/10001001.png", "card 0 0 435 665 217.5 332.5",
                  "picture images/home_card/10001001.png", "home 0 0 560 720 280 360")
    dice = random.Random(8)
    bones = [{"name": "picture"}, {"name": "lamp", "at": [180, 12]}]
    slots = [{"name": "picture", "bone": "picture"}, {"name": "lamp", "bone": "lamp", "picture": "halo", "blend": "add", "alpha": .5}]
    moving = {"picture": {"scale": keys((0, 1.01), (4, 1.04)), "turn": keys((0, -.3), (4, .3))},
              "lamp": {"scale": keys((0, 1), (.6, 1.3), (1.3, 1.05), (2.2, 1.4), (3, 1.1), (4.2, 1.35), (5.4, 1.05), (6.6, 1.3))}}
    shown = {"lamp": {"alpha": keys((0, .5), (.6, .8), (1.3, .55), (2.2, .85), (3, .6), (4.2, .85), (5.4, .55), (6.6, .8))}}
    for i in range(18):
        name, size = f"mote{i}", round(dice.uniform(.8, 1.9), 2)
        bones.append({"name": name, "at": [round(dice.uniform(-200, 200)), round(dice.uniform(-320, 120))], "scale": [size, size]})
        slots.append({"name": name, "bone": name, "picture": "mote", "blend": "add"})
        move, alpha = drifting(dice, 8, 150 + 50 * size, dice.choice((-22, 18, 26)))
        moving[name] = {"move": move}
        shown[name] = {"alpha": alpha}
    animations = {track: {"length": 8, "cycle": True, "bones": moving, "slots": {**shown, "picture": {"picture": [[0, part]]}}}
                  for track, part in (("texiao01", "card"), ("texiao02", "home"), ("texiao03", "home"))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": animations})


def moving_avatar():
    """A face of 96 units with lanterns in the night."""
    path_ = "skeletons/avatars/lantern_night"
    write_sheet(path_, {"mote": mote, "twinkle": twinkle}, 1.5, 0)
    with_pictures(path_, "picture images/avatars/10001010.png", "face 0 0 120 120 60 60")
    dice = random.Random(2)
    bones, slots = [{"name": "face", "scale": [.84, .84]}], [{"name": "face", "bone": "face", "picture": "face"}]
    moving, shown = {"face": {"scale": keys((0, 1), (2, 1.05)), "turn": keys((0, -2), (2, 2))}}, {}
    for i in range(8):
        name = f"mote{i}"
        bones.append({"name": name, "at": [round(dice.uniform(-44, 44)), round(dice.uniform(-50, -10))], "scale": [.9, .9]})
        slots.append({"name": name, "bone": name, "picture": "twinkle" if i % 4 == 1 else "mote", "blend": "add"})
        move, alpha = drifting(dice, 4, 80, dice.choice((-8, 8)))
        moving[name] = {"move": move}
        shown[name] = {"alpha": alpha}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 4, "cycle": True, "bones": moving, "slots": shown}}})


def draw():
    spirits()
    titles()
    bubbles_of_players()
    houses()
    card_frames()
    live_button()
    rare_marks()
    glows()
    sparks_of_elements()
    moving_title()
    moving_cards()
    moving_avatar()


if __name__ == "__main__":
    draw()
