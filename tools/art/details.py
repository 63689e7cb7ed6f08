"""What shows while a picture is still on its way, the battle's bars and signs, and other small things."""
import random

from frames import COLORS, STAR_GOLD, STAR_PINK, hole, mask, small_star
from icons import *
from heroes import cast, figure
from portraits import scenery, silhouette
from scenes import HAZE, academy_layer, isle_with_house, sky_lantern, sky_layer, terrace_layer
from skills import (blessing, bubble, focus, gust, hourglass, ice, life_link, moon_veil, poison, roots, silence, sleep,
                    stun, wall_of_shields)
from ui import button_face, fill, lock, round_face

FLAT = dict(outlined=False)


# A grey tile in the right size stands for what is missing.

def tile(name, width, height, sign=None, round=14, folder="images"):
    picture = Sketch(width, height, 2.5, 0)
    picture.wash(box(0, 0, width, height, round), "#6d5fa8", "#4f4488")
    size = min(width, height) / 96 * (.5 if width * height > 30000 else .62)
    with picture.veil(.38), picture.at(width / 2, height / 2, size), picture.at(-48, -48):
        (sign or (lambda s: lantern(s, 48, 50, 1.6)))(picture)
    picture.save(name, folder)


def anonymous(s):
    with s.at(48, 52, .68):
        silhouette(s)


def placeholders():
    for name, width, height in (("common/hero_card_common", 435, 665), ("common/s_card_common", 172, 252),
                                ("common/small_card_common", 140, 255),
                                ("common/old_small_card_common", 140, 255),
                                ("common/unknown", 200, 200), ("title_system/unknown", 220, 64),
                                ("bust/common", 200, 200), ("maps/map_avatar/10002001", 160, 160),
                                ("server_select/100200", 240, 120),
                                ("icon/transparent_icon/common", 108, 108),
                                ("maps/map_small_bg/sakura02", 320, 180), ("vip_recharge/default", 200, 160),
                                ("main_act/common", 100, 100),
                                ("default_board", 720, 400), ("default_board1", 880, 300)):
        tile(name, width, height)
    tile("icon/black_bg", 108, 108, question)
    tile("activities/1156/blank_icon", 108, 108, folder="windows")
    tile("question_mark", 108, 108, question)
    tile("anonymous", 108, 108, anonymous)
    shadow = Sketch(560, 720, 5, 0)
    with shadow.veil(.5), shadow.at(280, 380, 4):
        silhouette(shadow)
    shadow.save("common/home_card_common")
    picture = Sketch(1280, 720)
    picture.wash(box(0, 0, 1280, 720), "#3a3166", "#5f4f98")
    picture.save("cg/0")
    for name, width, height in (("blank_pet", 140, 255), ("blank_pet_big", 280, 510)):
        card = Sketch(width, height)
        scenery(card, width, height, "pet", height * .8)
        card.save(name)


def chapter_map(scene):
    """Islands above the clouds, one for each stage of a journey."""
    sky_layer(scene)
    for y in (300, 520, 740):
        scene.wash(ellipse(800, y + 120, 1000, 150), "#ffe6cf", "#f3b6a4", .28, fade=0)
    scene.line, scene.ink = 2.2, "#3a2d63"
    stops = ((300, 640), (520, 540), (760, 610), (980, 480), (1180, 560), (1290, 330))
    way = flow(stops, closed=False, tension=1)
    scene.stroke(way, "#5a4588", 13, .45)
    scene.add(f'<path d="{way}" fill="none" stroke="#fff3cf" stroke-width="7" stroke-dasharray=".1 20"/>')
    for i, (x, y) in enumerate(stops):
        isle_with_house(scene, x, y, .62 if i < 5 else .9, 21 + i % 4,
                        ("#5b63ad", CORAL, "#8a5aa0", "#4f8f97")[i % 4])


def desk(scene):
    """A table seen from above, under a lamp: for what is put together or stuck by hand."""
    dice = random.Random(12)
    scene.line, scene.outline = 2.2, 0
    tall = 90
    for row in range(8):
        y = row * tall
        scene.wash(box(0, y, 1280, tall), mix("#a9745a", "#7d5068", row / 9), mix("#9a6753", "#74495f", row / 9))
        for _ in range(7):
            x, length = dice.uniform(-60, 1200), dice.uniform(90, 260)
            at = y + dice.uniform(16, tall - 16)
            scene.stroke(path("M", x, at, "q", length / 2, dice.uniform(-9, 9), length, 0), "#5f3c50", 3, .22)
        scene.stroke(path("M 0", y, "H 1280"), "#4f3148", 4, .6)
        scene.stroke(path("M 0", y + 3.5, "H 1280"), "#dba985", 2, .35)
        x = dice.uniform(150, 1130)
        scene.stroke(path("M", x, y, "v", tall), "#4f3148", 3, .5)
    scene.glow(420, 160, 720, "#ffdf9a", .5)


def library_room(scene):
    """Where people talk: shelves, a window on the evening, a lamp."""
    dice = random.Random(5)
    scene.line, scene.outline, scene.ink = 2.4, 0, "#3a2a4a"
    scene.wash(box(0, 0, 1280, 720), "#8f5f4f", "#6a4350")
    for left in (40, 900):
        scene.part(box(left, 40, 340, 480, 10), "#7a4a3f", 8, 2.4)
        for row in range(4):
            top = 62 + row * 112
            scene.part(box(left + 18, top, 304, 94, 4), "#4f2f38", 0, 0, 2, False)
            x = left + 24
            while x < left + 300:
                width, tall = dice.uniform(13, 24), dice.uniform(56, 82)
                if dice.random() < .12:
                    x += 20
                    continue
                scene.part(box(x, top + 94 - tall, width, tall, 3),
                           dice.choice(("#d9694f", "#5f8fc8", "#6fae7a", "#c99a4a", "#8f68b8", "#e0c9a0")), 3,
                           1.4, 1.8)
                scene.flat(box(x + 2, top + 94 - tall * .8, width - 4, 4), "#ffe9b0", .7)
                x += width + 1
    scene.part(path("M 480 470 V 190 A 160 150 0 0 1 800 190 V 470 Z"), "#b5794a", 8, 2.6)
    scene.wash(path("M 500 452 V 194 A 140 132 0 0 1 780 194 V 452 Z"), "#4a3f86", "#f3a59a")
    for x, y in ((560, 150), (640, 110), (722, 190), (600, 230), (690, 140)):
        scene.flat(sparkle(x, y, 6), "#fff3d6")
    scene.air = (HAZE, .3)
    with scene.at(640, 390, .9):
        isle_with_house(scene, 0, 0, 1, 22, CORAL)
    scene.air = None
    scene.stroke(path("M 640 62 V 452 M 500 260 H 780"), "#8a5a3a", 9)
    scene.glow(640, 420, 620, "#ffd08a", .5)
    scene.wash(box(0, 540, 1280, 180), "#a8705a", "#6f4450")
    scene.part(box(0, 520, 1280, 24), "#5f3a40", 4, 1.6)
    scene.flat(ellipse(640, 640, 430, 62), "#8f4f68")
    scene.flat(ellipse(640, 640, 392, 52), "#b0687a")
    for x in (440, 840):
        lantern(scene, x, 478, 1.5)


def story():
    """How it began: the great lantern goes out, and a girl with a small one lights it again."""
    people = cast()

    def stand(scene, id, x, y, size):
        scene.line, scene.outline, scene.ink = 3.2 * size, 2.2 * size, INK
        with scene.above(), scene.at(x, y, size):
            figure(scene, id, people[id])

    evening = Sketch(1280, 720, origin=(160, 90))
    sky_layer(evening)
    with evening.at(200, 130, .75):
        academy_layer(evening)
    evening.save("story/01")

    dark = Sketch(1280, 720, origin=(160, 90))
    dark.air = ("#241d4a", .66)
    sky_layer(dark)
    with dark.at(0, 62):
        academy_layer(dark)
    dark.air = None
    for x, way in ((330, "M 0 0 L -34 96 L 4 90 L -40 210 L 12 196 L -18 300"),
                   (1290, "M 0 0 L 30 80 L -6 84 L 26 170 L -12 176 L 10 260")):
        with dark.at(x, 90):
            dark.stroke(way, "#cfc2ff", 13, .3)
            dark.stroke(way, "#fff8e0", 4.5)
    dark.save("story/02")

    spark = Sketch(1280, 720, origin=(160, 90))
    spark.air = ("#241d4a", .62)
    sky_layer(spark)
    terrace_layer(spark)
    spark.air = None
    spark.glow(900, 560, 470, "#ffc873", .8)
    stand(spark, 10001001, 800, 790, 1.35)
    spark.save("story/03")

    together = Sketch(1280, 720, origin=(160, 90))
    sky_layer(together)
    terrace_layer(together)
    for x, y, size in ((300, 250, 1.2), (470, 170, .8), (640, 260, 1), (820, 150, .9), (980, 240, 1.25),
                       (1150, 170, .8), (1300, 280, 1.1)):
        sky_lantern(together, x, y, size)
    for id, x, size in ((10001006, 400, 1), (10001002, 1190, 1.02), (10001008, 985, 1),
                        (10001001, 690, 1.12)):
        stand(together, id, x, 760 if id != 10001001 else 785, size)
    together.save("story/04")

    flash = Sketch(1280, 720)
    light = flash.paint('<radialGradient id="%s" r=".72"><stop offset=".55" stop-color="#ffe9b8" '
                        'stop-opacity="0"/><stop offset="1" stop-color="#ffe9b8" '
                        'stop-opacity=".75"/></radialGradient>')
    flash.add(f'<path d="M 0 0 H 1280 V 720 H 0 Z" fill="{light}"/>')
    flash.save("story/outline_03", zoom=.5)


# The fight

def battle():
    """Bars lie on two backs of 112 units, hit points above energy."""
    for name, color, width, height in (("hp_bar", GREEN, 104, 9), ("hp_del", "#f7e3a0", 104, 9),
                                       ("sp_bar", "#5fb4f0", 104, 7)):
        fill(Sketch(width, height), "battle/" + name, color, height)
    bar = Sketch(112, 15)
    bar.flat(box(0, 0, 112, 15, 7.5), INK)
    bar.wash(box(2, 2, 108, 11, 5.5), "#3a3166", "#574a87")
    bar.save("common_new/energy-di", "windows")
    icon("common_new/energy", energy, 26, "windows", 5, 4)
    ring = Sketch(112, 112)
    ring.add(f'<circle cx="56" cy="56" r="49" fill="none" stroke="#5fb4f0" stroke-width="9"/><circle cx="56" '
             f'cy="56" r="51" fill="none" stroke="#c9ecff" stroke-width="2" opacity=".8"/>')
    ring.save("battle/pet_sp_bar")
    ring = Sketch(132, 132)
    ring.glow(66, 66, 66, "#ffd970", 1)
    ring.save("battle/pet_sp_full")
    plate = Sketch(120, 120)
    plate.part(circle(60, 60, 56), DUSK, 4, 2, 2.6, **FLAT)
    plate.save("battle/pet_back")
    tile("battle/hide_avatar", 108, 108, question)
    for kind, color in (("water", BLUE), ("fire", RED), ("wind", GREEN), ("god", GOLD), ("devil", VIOLET)):
        header = Sketch(142, 38)
        header.part(path("M 30 5 H 132 Q 139 5 139 12 V 23 Q 139 28 132 28 H 30 Z")
                    + hole(32, 8.5, 103, 16, 4), color, 2, 1.2, 2, **FLAT)
        header.part(circle(19, 24, 12.5), darker(color, .35), 2, 1.4, 2.4, **FLAT)
        header.save(f"battle_hp_border_{kind}")
    back = Sketch(108, 19)
    back.flat(box(0, 0, 108, 19, 5), "#2f2750")
    back.save("battle_progress_bg")
    fill(Sketch(98, 8), "battle_hp_progress", GREEN, 8)
    fill(Sketch(97, 6), "battle_action_progress", GOLD, 6)
    for name, color in (("battle_arrow", CORAL), ("battle_arrow_retrain", "#62a9f0"),
                        ("battle_arrow_retrained", GOLD)):
        icon(name, lambda s: with_turn(s, 180, lambda s: arrow_up(s, color)), 44, line=5, outline=3)
    hits = {"battle_crit": lambda s: (s.part(star(48, 48, 48, 28, 9, 3), "#ff9142", 5, 3),
                                      s.part(star(48, 48, 26, 14, 9, 2), "#ffe27a", 0, 0, 0, False)),
                                      "battle_strong": fist,
            "battle_miss": lambda s: (gust(s)), "battle_buff_miss": lambda s: (shield(s, "#9aa3bf", False),
                s.stroke(path("M 20 20 L 76 76"), INK, 15), s.stroke(path("M 20 20 L 76 76"), RED, 8))}
    for name, sign in hits.items():
        icon(name, sign, 56, line=4, outline=3)

    # What works on a fighter: the first eight raise, the next eight lower, then what binds, harms and helps.
    up = lambda sign, color=GREEN: lambda s: (sign(s), with_place(s, 44, 42, .56,
        lambda s: arrow_up(s, color)))
    down = lambda sign: lambda s: (sign(s), with_place(s, 44, 42, .56,
                                                       lambda s: with_turn(s, 180,
                                                           lambda s: arrow_up(s, RED))))
    base = [SIGNS[name] for name in ("attack", "defence", "magic", "resistance", "speed", "critical",
                                     "healing", "energy")]
    effects = [*map(up, base), *map(down, base), stun, sleep, silence, ice, roots, poison,
               lambda s: energy(s), lambda s: s.part(drop(48, 54, 42), RED, 6, 3),
               lambda s: bubble(s), SIGNS["life"], blessing, focus, hourglass, life_link, wall_of_shields,
               moon_veil]
    for number, sign in enumerate(effects, 1):
        icon(f"battle/buff_icon_{number}", sign, 24, line=6, outline=4)


def with_turn(s, turn, paint):
    with s.at(turn=turn, about=(48, 48)):
        paint(s)


def with_place(s, x, y, size, paint):
    with s.at(x, y, size):
        paint(s)


# Windows

def pointing_hand(s):
    """That of the girl with the lantern. The tip of its finger is at the top."""
    skin = "#f7cda3"
    s.part(box(26, 92, 50, 32, 8), "#4f4180", 3.5, 1.6)
    s.part(path("M 24 58 C 22 40 50 38 60 40 C 76 42 84 50 83 64 C 82 84 74 96 52 96 C 32 96 25 78 24 58 Z"), skin, 4, 1.8)
    s.part(path("M 28 70 V 14 C 28 0 48 0 48 14 V 62 C 48 74 28 80 28 70 Z"), skin, 3, 1.8)
    for x, y in ((47, 38), (60, 41), (72, 47)):
        s.part(box(x, y, 14, 28, 7), skin, 3, 1.4)
    s.part(path("M 16 54 C 8 58 8 66 13 72 L 30 88 C 40 94 50 88 46 78 C 42 70 34 70 29 64 L 24 57 C 22 54 19 53 16 54 Z"),
           skin, 3.5, 1.6)
    s.part(box(21, 88, 60, 13, 6.5), GOLD, 3, 1.6)


def windows():
    empty = Sketch(32, 32)
    empty.save("login/transparent", "windows")
    for name in ("playerwindow/locked", "hunqi/detail/lock"):
        padlock = Sketch(48, 56)
        lock(padlock)
        padlock.save(name, "windows", zoom=.7)
    for number, width in ((1, 70), (2, 84), (3, 76)):
        snow = Sketch(width, 20, 2, 0)
        snow.part(flow([(2, 12), (width * .2, 4), (width * .5, 2), (width * .8, 5), (width - 2, 12),
                        (width * .8, 15), (width * .6, 12), (width * .4, 17), (width * .2, 13)]), "#f4f9ff",
                        3, 1.4, 0, False)
        snow.save(f"main_top_window/winter_{number}", "windows")

    line = Sketch(60, 3)
    fade = line.paint('<linearGradient id="%s"><stop stop-opacity="0"/><stop offset=".3"/><stop '
                      'offset=".7"/><stop offset="1" stop-opacity="0"/></linearGradient>')
    line.add(f'<path d="M 0 0 H 60 V 3 H 0 Z" fill="{fade}"/>')
    line.save("line_mask")
    # White, so that a line can have any colour.
    dotted = Sketch(12, 3)
    dotted.flat(box(1, 0, 7, 3, 1.5), WHITE)
    dotted.save("common/icons/bg_split_line", "windows")
    solid = Sketch(12, 3)
    solid.flat(box(0, 0, 12, 3), WHITE)
    solid.save("common/icons/bg_split_line_solid", "windows")

    spot = Sketch(16, 16)
    spot.part(circle(8, 8, 6), CORAL, 1.5, 1, 1.8, **FLAT)
    spot.save("circle")
    socket = Sketch(38, 38)
    socket.part(circle(19, 19, 17), "#f7c3d8", 2.4, 1.4, 2.4, **FLAT)
    socket.save("skin_bg")
    flash = Sketch(1280, 720)
    flash.glow(640, 360, 760, WHITE, .95)
    flash.save("shanguang", zoom=.25)
    chosen = Sketch(287, 440)  # around a hero's card
    for width, color, opacity in ((20, "#ffd75e", .3), (14, "#ffd75e", .6), (8, "#ffb52e", 1), (3, "#fff3b8", 1)):
        chosen.stroke(box(10, 12, 267, 416, 18), color, width, opacity)
    chosen.save("activities/1040/glow", "windows")

    tick = path("M -14 1 L -4 11 L 15 -11")
    cross = path("M -10 -10 L 10 10 M 10 -10 L -10 10")
    for name, mark, color in (("sure", tick, GREEN), ("agree", tick, GREEN), ("cancel", cross, RED),
                              ("reject", cross, RED)):
        picture = Sketch(56, 44)
        with picture.at(28, 22):
            picture.stroke(mark, INK, 14)
            picture.stroke(mark, "#fffbe8", 8)
        picture.save("text/txt_" + name)
    # What else an alert's buttons can say: by hand or by chance, ten or one, another team.
    around = path("M 12 -7 A 14 14 0 1 0 14 3 M 14 -16 V -6 H 4")
    swap = path("M -16 -7 H 15 L 7 -14 M 16 7 H -15 L -7 14")
    ten, one = path("M -19 -9 L -13 -14 V 14 M 9 -14 A 8 14 0 1 0 9.1 -14"), path("M -5 -9 L 2 -14 V 14")
    hand = path("M -4 8 V -14 M 3 8 V -2 M 10 8 V 1 M -13 0 L -5 10 L -2 14 H 8 L 10 8 H -4")
    for name, mark in (("activities/1104/main/change_team_text", swap), ("activities/1116/hand_choose", hand),
                       ("activities/1148/hand_choose", hand), ("activities/1116/auto_choose", around),
                       ("activities/1148/auto_choose", around), ("stick_bless_word/main_wnd/word_ten", ten),
                       ("stick_bless_word/main_wnd/word_one", one)):
        picture = Sketch(56, 44)
        with picture.at(28, 22):
            picture.stroke(mark, INK, 12)
            picture.stroke(mark, "#fffbe8", 6)
        picture.save(name, "windows")

    hand = Sketch(96, 132, line=2.6, outline=2.4)
    with hand.at(3, 4):
        pointing_hand(hand)
    hand.save("guide/hand")
    tail = Sketch(34, 28)  # of the speech bubble; its upper edge lies on that of the bubble
    tail.flat(path("M 1 0 H 33 Q 20 9 11 28 Q 13 12 1 0 Z"), INK)
    tail.flat(path("M 5.5 0 H 28 Q 18.5 7 13.5 17 Q 14 9 5.5 0 Z"), CREAM)
    tail.save("guide/tail")

    for name, sign in (("orange", cottage), ("new_orange", cottage)):
        icon("dorm/choose/" + name, sign, 36, line=5, outline=4)
    for name, color in (("btn_plus", GREEN), ("btn_plus_white", "#a9a3bd")):
        round_face(color, sign_plus, size=40).save("hero/" + name, "windows")
    button_face(BLUE, width=174).save("hero/btn_blue", "windows")
    for name, (color, sign) in {"icon_strength": (RED, fist), "icon_agile": ("#5fae7a", feather),
                                "icon_wise": (BLUE, open_book)}.items():
        icon("hero/" + name, lambda s: badge(s, color, sign), 44, "windows", 4, 2)
    # The four houses of the academy.
    houses = {"wei": (BLUE, ice), "shu": (GREEN, leaf), "wu": (RED, lambda s: energy(s)),
              "qun": (VIOLET, lambda s: plain_star(s))}
    for name, (color, sign) in houses.items():
        icon(f"hero/icon_{name}", lambda s: (shield(s, color, False), with_place(s, 24, 22, .5, sign)), 48,
             "windows", 4, 2.4)
    small_star("hero/icon_star", STAR_GOLD, 30)
    small_star("hero/icon_star_pink", STAR_PINK, 30)
    point = Sketch(24, 24)
    point.part(circle(12, 12, 9), GREEN, 2.5, 1.2, 2, **FLAT)
    point.save("hero/icon_green_point", "windows")
    mask("hero/skill_icon_mask", 108, 108, hole(4.5, 4.5, 99, 99, 22), "windows")
    for name, color in ((*[(str(i), color) for i, color in enumerate(COLORS, 1)], ("suit", "#f5a3c4"),
                         ("super", "#ffd98a"))):
        plate = Sketch(240, 48)
        plate.part(soft([(18, 3), (222, 3), (237, 24), (222, 45), (18, 45), (3, 24)], 7), darker(color, .2),
                   3, 1.8, 2.6, **FLAT)
        plate.save("hero/bg_name_" + name, "windows")


def sign_plus(picture, x, y):
    with picture.at(x, y):
        mark = path("M 0 -7 V 7 M -7 0 H 7")
        picture.stroke(mark, INK, 10)
        picture.stroke(mark, CREAM, 5.5)


def draw():
    placeholders()
    battle()
    windows()
    journey = Sketch(1280, 720, origin=(160, 90))
    chapter_map(journey)
    journey.save("maps/chapter_bg1")
    room = Sketch(1280, 720)
    library_room(room)
    room.save("library/dialog/bg", "windows")
    table = Sketch(1280, 720)
    desk(table)
    table.save("ui/desk")
    story()


if __name__ == "__main__":
    draw()
