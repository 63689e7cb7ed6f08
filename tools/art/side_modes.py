"""The isles of the cloud city, the march's great chest, the titles and clouds of the conquer school, and the lights of the endless defence."""
import random

from campaign import MEADOW, MOSS, SLATE, books, dome, gate, isle, ring, spire, trees
from effects import halo, keys, mote, twinkle
from icons import chest, icon
from scenes import *
from sheet import write_figure, write_sheet
from things import THINGS


def big_isle(name, house, grass, zoom):
    s = Sketch(200, 200, 2.1, 0)
    s.ink = "#3a2c63"
    with s.at(100, 130):
        isle(s, house, grass)
    s.save(name, "windows", zoom)


def great_chest():
    def centred(pen):
        with pen.at(-72, -72, 1.5):
            chest(pen)

    name = "skeletons/ui_effect/effect_baoxiang/baoxiang01"
    write_sheet(name, {"chest": centred, "halo": halo}, 1.5)
    rattle = {"chest": {"turn": keys((0, 0), (.1, -7), (.3, 7), (.4, 0))}}
    write_figure(name, {"bones": [{"name": "halo", "scale": [1.4, 1.4]}, {"name": "chest"}],
                        "slots": [{"name": part, "bone": part, "picture": part} for part in ("halo", "chest")],
                        "animations": {"texiao": {"length": 1.4, "bones": rattle}}})


def opened_chest():
    """Its lid is up, and light comes out."""
    def open_chest(pen):
        with pen.at(-72, -72, 1.5):
            pen.part(path("M 6 34 V 22 Q 8 2 30 2 H 66 Q 88 2 90 22 V 34 Z"), darker("#d08a4c", .35), 5, 2.4)
            pen.part(ellipse(48, 44, 40, 12), "#ffe9a0", 0, 0, 2.6, False)
            for x, y, size in ((28, 38, 9), (46, 33, 11), (66, 38, 9)):
                pen.part(circle(x, y, size), GOLD, 2.4, 1.4, 2.4, False)
            pen.part(box(8, 44, 80, 44, 8), "#b8713f", 6, 2.4)
            for x in (20, 68):
                pen.part(path("M", x, 44, "h 9 v 43 h -9 Z"), GOLD, 2, 1.2, 2.4, False)
            pen.part(box(38, 46, 20, 20, 6), lighter(GOLD, .25), 3, 1.6, 2.8, False)

    name = "skeletons/ui_effect/effect_baoxiang/baoxiang02"
    write_sheet(name, {"chest": open_chest, "halo": halo, "twinkle": twinkle}, 1.5)
    bones = [{"name": "halo", "scale": [1.6, 1.6]}, {"name": "chest"}]
    slots = [{"name": "halo", "bone": "halo", "picture": "halo"}, {"name": "chest", "bone": "chest", "picture": "chest"}]
    moving = {"chest": {"scale": [[0, 1.16, .84], [.12, .92, 1.1], [.26, 1, 1]]}, "halo": {"scale": keys((0, .6), (.2, 1.15, "out"), (.8, 1))}}
    shown = {}
    for i, (x, y) in enumerate(((-44, 96), (0, 124), (46, 92), (-20, 70), (24, 80))):
        spark, start = f"spark{i}", round(.04 + i * .05, 2)
        bones.append({"name": spark, "at": [0, 24]})
        slots.append({"name": spark, "bone": spark, "picture": "twinkle", "blend": "add", "alpha": 0})
        moving[spark] = {"move": keys((0, 0, 0), (start, 0, 0), (start + .5, x, y, "out")), "scale": keys((0, .5), (start + .25, 1.3), (start + .5, .4))}
        shown[spark] = {"alpha": keys((0, 0), (start, 0), (start + .08, 1), (start + .3, 1), (start + .5, 0))}
    write_figure(name, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": .85, "bones": moving, "slots": shown}}})


def cycle(name, parts, bones, slots, length, moving, shown):
    name = f"skeletons/ui_effect/incubus_choose/{name}"
    write_sheet(name, parts, 1.5, 0)
    write_figure(name, {"bones": bones, "slots": slots,
                        "animations": {"texiao": {"length": length, "cycle": True, "bones": moving, "slots": shown}}})


def chosen_frame():
    """Breathes around the hero who is about to be called."""
    def frame(pen):
        for color, width, opacity in ((GOLD, 12, .35), (GOLD, 7, 1), ("#fffaf0", 2.5, 1)):
            pen.stroke(box(-53, -53, 106, 106, 18), color, width, opacity)

    cycle("incubus_choose1", {"frame": frame}, [{"name": "frame"}], [{"name": "frame", "bone": "frame", "picture": "frame"}], 1,
          {"frame": {"scale": keys((0, .98), (.5, 1.02))}}, {"frame": {"alpha": keys((0, .75), (.5, 1))}})


def chosen_sparks():
    """Two sparks chase each other along that frame."""
    corners = ((-50, 50), (50, 50), (50, -50), (-50, -50))
    names = ("first", "second")
    way = lambda start: keys(*((i * .4, *corners[(start + i) % 4], "linear") for i in range(5)))
    cycle("incubus_choose2.spine", {"twinkle": twinkle}, [{"name": name} for name in names],
          [{"name": name, "bone": name, "picture": "twinkle"} for name in names], 1.6,
          {name: {"move": way(2 * i), "turn": keys((0, 0), (1.6, 360, "linear"))} for i, name in enumerate(names)}, {})


def energy_light():
    """There is enough for a summons: the sign shines, and motes run along the bar. The sign is 227 to the left and 12 up."""
    bones = [{"name": "sign", "at": [-227, 12]}]
    slots = [{"name": "sign", "bone": "sign", "picture": "halo", "blend": "add"}]
    moving, shown = {"sign": {"scale": keys((0, .35), (.6, .6))}}, {}
    for i in range(5):
        name = f"mote{i}"
        bones.append({"name": name, "at": [-200 + 132 * i, 12], "scale": [1.3, 1.3]})
        slots.append({"name": name, "bone": name, "picture": "mote", "blend": "add"})
        moving[name] = {"move": keys((0, 0, 0), (1.2, 132, 0, "linear"))}
        shown[name] = {"alpha": keys((0, 0), (.3, 1), (.9, 1), (1.2, 0))}
    cycle("energy_effect", {"halo": halo, "mote": mote}, bones, slots, 1.2, moving, shown)


def marks():
    area = Sketch(400, 200)
    area.flat(ellipse(200, 100, 196, 96), CORAL, .25)
    area.stroke(ellipse(200, 100, 196, 96), CORAL, 5, .9)
    area.save("battle/mission_di", "windows")
    count = Sketch(34, 34, 1.6, 1.2)
    count.part(circle(17, 17, 14), CORAL, 2, 1)
    count.save("digit_bg")


def compass(s, x, y, size, color="#b5794a"):
    """The rose of a chart."""
    with s.at(x, y, size):
        s.stroke(circle(0, 0, 44), color, 3, .6)
        s.stroke(circle(0, 0, 37), color, 1.6, .5)
        for turn, long, share in ((45, 40, .3), (0, 62, .34)):
            for quarter in range(4):
                with s.at(turn=turn + 90 * quarter):
                    s.flat(path("M 0", -long, "L", long * share * .5, -long * share * .5, "L 0 0 Z"), color, .85)
                    s.flat(path("M 0", -long, "L", -long * share * .5, -long * share * .5, "L 0 0 Z"), "#e0b98a", .9)


# Where the isles of the chart lie, in the window's points from the top left
HUNTS = ((160, 190), (452, 176), (744, 190), (300, 408), (610, 402))


def treasure_chart():
    """An old chart on a table, with the way from isle to isle and on to the flag."""
    s = Sketch(1280, 720, 2.4, 0)
    s.ink = "#3a2340"
    dice = random.Random(6)
    s.wash(box(0, 0, 1280, 720), "#6a4a5a", "#4f3550")
    for row in range(7):
        y = row * 106 - 12
        s.flat(box(0, y, 1280, 104), "#7f5a5f" if row % 2 else "#74525c", .55)
        s.stroke(path("M 0", y, "H 1280"), "#3a2340", 3, .6)
        for _ in range(9):
            x, at = dice.uniform(0, 1200), y + dice.uniform(14, 90)
            s.stroke(path("M", x, at, "q", dice.uniform(30, 60), dice.uniform(-5, 5), dice.uniform(80, 160), 0), "#4a3048", 2, .4)
    # What lies about in the dusk is seen while there are few teams.
    s.air = "#5c4058", .5
    for name, color, x, turn in (("crossed shovels", WOOD, 430, -8), ("folded map", MINT, 700, 9), ("sand glass", GOLD, 800, -4), ("cocoa cup", CORAL, 1070, 5)):
        with s.at(x, 592, 1, turn, (48, 48)):
            s.flat(ellipse(52, 92, 44, 9), "#2a1836", .5)
            THINGS[name](s, color)
    s.air = None
    edge = [(22 + dice.uniform(-4, 4), y) for y in range(556, 90, -58)] + [(x, 80 + dice.uniform(-3, 4)) for x in range(30, 1260, 76)]
    edge += [(1258 + dice.uniform(-4, 4), y) for y in range(92, 560, 58)] + [(x, 568 + dice.uniform(-4, 3)) for x in range(1250, 30, -76)]
    paper = flow(edge, tension=.7)
    with s.at(5, 9):
        s.flat(paper, "#2a1836", .45)
    s.part(paper, "#f1dcb0", 7, 3)
    for _ in range(26):
        x, y = dice.uniform(60, 1220), dice.uniform(110, 540)
        s.flat(ellipse(x, y, dice.uniform(20, 70), dice.uniform(8, 26)), dice.choice(("#fff3d2", "#dfc08a")), .22)
    s.stroke(box(42, 98, 1196, 452, 14), "#b5794a", 2.4, .5)
    for x in range(141, 1238, 100):
        s.stroke(path("M", x, 98, "V 550"), "#b5794a", 1.2, .16)
    for y in range(173, 550, 75):
        s.stroke(path("M 42", y, "H 1238"), "#b5794a", 1.2, .16)
    # Clouds, as chart makers draw them
    for x, y, size in ((306, 250, 1), (600, 272, .8), (100, 360, .9), (880, 180, .8), (452, 486, .8), (150, 486, .9), (1180, 330, .8), (300, 136, .7)):
        with s.at(x, y, size):
            s.stroke("M -44 8 Q -52 -10 -32 -14 Q -26 -34 -6 -26 Q 10 -42 26 -24 Q 46 -24 42 -4 Q 50 6 36 8 M -20 -8 Q -10 -18 0 -8 M 12 -4 Q 20 -14 30 -6", "#b5794a", 3, .42)
    compass(s, 822, 462, .86)
    way = flow([(74, 552), HUNTS[0], HUNTS[3], HUNTS[1], HUNTS[4], HUNTS[2], (930, 300), (1070, 330)], False, 1)
    s.add(f'<path d="{way}" fill="none" stroke="#c0503f" stroke-width="6" stroke-dasharray="15 14" opacity=".75"/>')
    s.save("treasure/chart", "windows")


def search_point():
    def paint(s):
        s.part(circle(48, 48, 40), GOLD, 6, 2.6)
        s.part(circle(48, 48, 29), "#fff6e3", 3, 1.6, 2.6, False)
        with s.at(48, 48, turn=38):
            s.part(path("M 0 -25 L 9 0 L -9 0 Z"), CORAL, 2, 1.2, 2.2, False)
            s.part(path("M 0 25 L 9 0 L -9 0 Z"), DUSK, 2, 1.2, 2.2, False)
        s.flat(circle(48, 48, 3.4), GOLD)
    icon("treasure/point", paint, folder="windows")


def raid_flag():
    s = Sketch(190, 210, 2.4, 2)
    s.rope("M 52 200 V 22", WOOD, 9)
    s.part(circle(52, 16, 8), GOLD, 2, 1.4)
    s.part(path("M 56 30 Q 96 14 130 32 Q 156 44 180 32 Q 170 64 180 112 Q 152 126 126 110 Q 92 94 56 112 Z"), CORAL, 8, 2.6)
    with s.at(117, 72, .8, 6):
        for turn in (-42, 42):
            with s.at(turn=turn):
                s.part(path("M -5 18 V -38 L 0 -46 L 5 -38 V 18 Z"), "#fff6e3", 2, 1.2, 2, False)
                s.part(box(-13, 16, 26, 7, 3), GOLD, 1.6, 1, 2, False)
                s.part(box(-4, 22, 8, 15, 3), WOOD, 1.6, 1, 2, False)
    s.save("treasure/flag", "windows")


def tower():
    """A storey of the sky tower, which stands on the one below, and its window with and without light."""
    stone = "#cdb9c6"
    s = Sketch(300, 112, 2, 0)
    s.ink = "#372a60"
    s.wash(box(14, 0, 272, 112), lighter(stone, .25), stone)
    dice = random.Random(11)
    for row in range(4):
        for column in range(-1, 5):
            x, y = 14 + (column + row % 2 / 2) * 62, row * 25
            left, right = max(x + 2, 18), min(x + 60, 282)
            if right - left > 12:
                s.flat(box(left, y + 2, right - left, 21, 5), mix(stone, dice.choice((WHITE, "#7f6a9a")), dice.uniform(.05, .2)), .6)
    s.wash(box(14, 0, 272, 16), darker(stone, .5), stone, .55, 0)
    for x, way in ((14, 1), (286, -1)):
        s.flat(path("M", x, 0, "h", way * 12, "V 112 h", -way * 12, "Z"), darker(stone, .4), .3)
        s.stroke(path("M", x, 0, "V 112"), width=3)
    s.part(box(3, 98, 294, 13, 5), lighter(stone, .3), 4, 1.8, 2.4)
    s.save("tower/storey")
    s = Sketch(300, 84, 2, 0)
    s.ink = "#372a60"
    for i in range(5):
        s.part(box(10 + i * 59, 24, 44, 50, 4), mix(stone, "#7f6a9a", .08 * (i % 2)), 5, 1.8, 2.4)
    s.part(box(3, 58, 294, 27, 5), lighter(stone, .2), 4, 1.8, 2.4)
    s.save("tower/top")
    arch = path("M 8 74 V 33 A 25 25 0 0 1 58 33 V 74 Z")
    for name, colors in (("lit", ("#fff0b8", "#ffb85c")), ("dark", ("#4b4379", "#2f2a5a"))):
        s = Sketch(66, 84, 2.2, 0)
        s.ink = "#372a60"
        s.stroke(arch, "#372a60", 12)
        s.stroke(arch, lighter(stone, .45), 7.5)
        s.wash(arch, *colors)
        s.stroke("M 33 9 V 74 M 8 44 H 58", "#6a4a5c" if name == "lit" else "#232046", 2.4)
        s.part(box(2, 72, 62, 9, 3), lighter(stone, .3), 2, 1.2, 2)
        s.save("tower/" + name)


def draw():
    treasure_chart()
    search_point()
    raid_flag()
    tower()
    great_chest()
    opened_chest()
    chosen_frame()
    chosen_sparks()
    energy_light()
    marks()
    for number, (house, grass) in enumerate(((spire, SLATE), (ring, MOSS), (dome, SLATE)), 1):
        big_isle(f"cloud_city/img_{number}", house, grass, 1.8)
    regions = ((gate, MEADOW), (books, SLATE), (trees, MEADOW), (spire, SLATE), (dome, SLATE))
    for number, (house, grass) in enumerate(regions, 1):
        big_isle(f"conquer_school/conquer_main/region_title_{number}", house, grass, .5)
    s = Sketch(260, 150)
    cloud(s, 130, 130, 230, "#fff4ec", 1, 4)
    s.save("conquer_school/yun", "windows")


if __name__ == "__main__":
    draw()
