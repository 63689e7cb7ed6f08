"""The isles of the cloud city, the march's great chest, the titles and clouds of the conquer school, and the lights of the endless defence."""
from campaign import MEADOW, MOSS, SLATE, books, dome, gate, isle, ring, spire, trees
from effects import halo, keys, mote, twinkle
from icons import chest
from scenes import *
from sheet import write_figure, write_sheet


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


def draw():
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
