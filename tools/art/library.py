"""The library and the classic view of heroes: presents, the wedding, and the light of an awakening."""
import random

from frames import around, round_frame
from growth import burst, rays
from heroes import flower
from icons import icon, PINK
from scenes import cloud, lights, moon, sky_lantern
from sheet import *


def ring(s, x, y, radius, width, stone):
    s.rope(circle(x, y, radius), GOLD, width)
    s.part(heart(x, y - radius - width * .3, width * 1.5), stone, width * .25, width * .12)
    s.gleam(x - width * .5, y - radius - width * .7, width * .35)


def posy(s):
    for x, y in ((26, 36), (48, 24), (70, 38)):
        s.rope(path("M 48 88 L", x, y), LEAF, 7)
    s.part(soft([(24, 52), (72, 52), (52, 92), (44, 92)], 4), PARCHMENT)
    for x, y, color in ((25, 38, PINK), (71, 38, SKY), (48, 26, CORAL)):
        flower(s, x, y, 1.15, color)
    s.part(box(37, 68, 22, 9, 4), CORAL, 2)


def tea(s):
    s.part(ellipse(48, 80, 40, 9), STEEL)
    s.rope(path("M 72 48 C 94 44 92 70 68 68"), CREAM, 9)
    s.part(path("M 16 40 H 76 C 76 68 66 80 46 80 C 26 80 16 68 16 40 Z"), CREAM)
    s.part(ellipse(46, 40, 30, 7), WOOD, 0, 0)
    for x in (36, 54):
        s.stroke(path("M", x, 28, "q -7 -7 0 -12 q 6 -5 0 -11"), CREAM, 4, .9)


def honey_drops(s):
    for x, y, size in ((48, 34, 24), (27, 64, 23), (69, 66, 23)):
        s.part(drop(x, y, size), GOLD, 5, 2)
        s.gleam(x - 7, y, 4)


def evening(seed):
    scene, dice = Sketch(1280, 720), random.Random(seed)
    scene.wash(box(0, 0, 1280, 720), "#2a2058", "#c97f9f")
    for _ in range(110):
        scene.flat(circle(dice.uniform(0, 1280), dice.uniform(0, 520), dice.choice([.9, 1.3, 2])), "#fff3d6", dice.uniform(.3, .95))
    scene.glow(640, 720, 640, "#ffc99a", .6)
    moon(scene, 1110, 130, 40)
    for _ in range(20):
        sky_lantern(scene, dice.uniform(30, 1250), dice.uniform(90, 560), dice.uniform(.25, .7))
    for number, (x, y, width, color) in enumerate(((160, 690, 640, "#b583b8"), (1130, 680, 660, "#b583b8"), (640, 740, 900, "#f0b4b8"))):
        cloud(scene, x, y, width, color, .9, number + 2)
    return scene, dice


def wedding():
    evening(4)[0].save("library/lantern_night", "windows")

    scene, dice = evening(9)
    lights(scene, (0, 130), (420, 230), 70, 6)
    lights(scene, (860, 230), (1280, 130), 70, 6)
    with scene.above():
        scene.rope(path("M 380 720 V 340 A 260 260 0 0 1 900 340 V 720"), CREAM, 22)
        places = [(640 + 260 * math.cos(math.radians(a)), 340 - 260 * math.sin(math.radians(a))) for a in range(0, 181, 12)]
        for x, y in places + [(x, y) for x in (380, 900) for y in range(396, 720, 56)]:
            scene.part(ellipse(x + dice.uniform(-22, 22), y + dice.uniform(-20, 20), 22, 13), LEAF, 3)
            flower(scene, x + dice.uniform(-9, 9), y, dice.uniform(1.4, 1.9), dice.choice((PINK, CREAM, CORAL, "#ffd0e0")))
    for _ in range(46):
        scene.flat(ellipse(dice.uniform(60, 1220), dice.uniform(120, 700), 7, 4), "#ffd0e0", dice.uniform(.5, .95))
    scene.save("library/arch", "windows")

    rings = Sketch(560, 440, 4, 3)
    rings.glow(280, 230, 215, "#ffe9a8", .8, behind=True)
    ring(rings, 212, 260, 96, 26, PINK)
    ring(rings, 348, 260, 96, 26, SKY)
    for x, y, size in ((90, 120, 18), (470, 100, 24), (280, 70, 14), (500, 330, 13), (60, 320, 15)):
        rings.flat(sparkle(x, y, size), "#fffaf0")
    rings.save("library/rings", "windows")
    burst("skeletons/ui_effect/library/library_married", 520, 1.6, "#ffd0e0")


def awakening():
    """Light gathers, frame by frame: the frame animation "juexing/"."""
    count, columns, size = 12, 4, 120
    sheet, frames = Sketch(columns * size, count // columns * size), []
    for i in range(count):
        left, top, progress = i % columns * size, i // columns * size, i / count
        with sheet.at(left + size / 2, top + size / 2):
            sheet.glow(0, 0, 30 + 22 * math.sin(progress * math.pi), "#d9ccff", 1)
            sheet.stroke(circle(0, 0, 54 - 46 * progress), "#fff3c4", 1.2, round(math.sin(progress * math.pi), 2))
            for spark in range(8):
                angle, reach = (spark + progress * 2) * math.pi / 4, 50 * (1 - (progress + spark / 8) % 1)
                sheet.flat(sparkle(reach * math.cos(angle), reach * math.sin(angle), 4), "#fffaf0")
        frames.append(f"<key>juexing/{i:04}.png</key><dict><key>frame</key>"
                      f"<string>{{{{{2 * left},{2 * top}}},{{{2 * size},{2 * size}}}}}</string></dict>")
    sheet.save("awakening", "effects")
    rows = "\n".join(frames)
    (CONTENT / "effects/awakening.plist").write_text(f'<plist version="1.0"><dict><key>frames</key><dict>\n{rows}\n</dict></dict></plist>\n')

    ground = Sketch(320, 180)
    ground.wash(box(0, 0, 320, 180), "#1d1840", "#5a4390")
    ground.glow(160, 100, 120, "#ffd08a", .6)
    ground.save("awake_result_bg")
    light = Sketch(320, 320, origin=(-160, -160))
    rays(light, 158, "#fff0c0")
    light.save("awake_light")


def slots():
    Sketch(8, 8).save("clear")
    empty = Sketch(96, 96)
    empty.flat(box(2, 2, 92, 92, 16), INK, .55)
    empty.stroke(box(2, 2, 92, 92, 16), LAVENDER, 2.5, .7)
    empty.save("skill_button-disabled")
    chosen = Sketch(108, 108)
    for width, opacity in ((10, .3), (4.5, 1)):
        chosen.stroke(box(6, 6, 96, 96, 18), "#ffe07a", width, opacity)
    chosen.save("skill_highlight_bg")


def broken_heart(s):
    s.part(heart(48, 48, 38), "#a9a3bd", 5, 2.6)
    s.stroke("M 50 22 L 40 40 L 56 52 L 46 76", "#2b2440", 5)


def draw():
    icon("library/gift_box/heart_broken", broken_heart, 48, "windows")
    for name, paint in (("posy", posy), ("tea", tea), ("honey_drops", honey_drops), ("vow_ring", lambda s: ring(s, 48, 60, 27, 12, PINK))):
        icon("icon/item/" + name, paint)
    round_frame("avatar_frames/120001018", 148, 50, GOLD, around((-16, 16), lambda s: s.part(heart(0, 0, 11), PINK, 2, 1.2, 2.2, False)))
    wedding()
    awakening()
    slots()
    evening(21)[0].save("scene_bg")


if __name__ == "__main__":
    draw()
