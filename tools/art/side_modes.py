"""The isles of the cloud city, the march's great chest, and the titles and clouds of the conquer school."""
from campaign import MEADOW, MOSS, SLATE, books, dome, gate, isle, ring, spire, trees
from effects import halo, keys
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


def draw():
    great_chest()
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
