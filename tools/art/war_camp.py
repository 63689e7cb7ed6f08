"""Suns and Moons: the sky over which two camps fight, its cities, flags and goods."""
from campaign import bridge, cottage, dome, flowers, gate, globe, mill, spire, trees
from icons import *
from scenes import *
from things import moon_mark, sun_mark

FOLDER = "war_camp/"
SUNS, MOONS = "#d94a45", "#4a5fb0"


def castle(roof, mark):
    def paint(s):
        for x in (-46, 46):
            tower(s, x, -2, 26, 46, 24, roof, ((.5,),), 2)
        tower(s, 0, -8, 46, 62, 34, roof, ((.35,),), 4)
        door(s, 0, -6, 20, 26)
        with s.at(0, -58, 1.1):
            mark(s)
    return paint


def market(s):
    for x, color in ((-40, CORAL), (10, GOLD), (52, MINT)):
        s.part(box(x - 18, -26, 36, 24, 3), "#fff0d8", 3, 1.6)
        s.part(soft([(x - 24, -24), (x - 16, -42), (x + 16, -42), (x + 24, -24)], 3), color, 3, 1.6)


def beacon_hill(s):
    s.part(path("M -60 2 Q -24 -34 0 -34 Q 30 -34 60 2 Z"), "#9cc47f", 5, 1.8)
    tower(s, 0, -30, 26, 40, 22, CORAL, ((.5,),), 3)
    s.part(circle(0, -58, 7), "#ffe27a", 1.4, 1.2, 1.6)


CITIES = {"sun_court": (castle(SUNS, sun_mark), "#b8cf7f"), "moon_court": (castle(MOONS, moon_mark), "#8fb3c4"),
          "orchards": (trees, "#a8cf86"), "mill": (mill, "#a8cf86"), "market": (market, "#d9c489"),
          "bridge": (bridge, "#b3c7a0"), "beacon": (beacon_hill, "#a8cf86"), "spire": (spire, "#9fb8c0"),
          "dome": (dome, "#9fb8c0"), "gate": (gate, "#a3bfa8")}


def cities():
    for number, (name, (thing, grass)) in enumerate(CITIES.items()):
        s = Sketch(200, 200, 2.1, 0)
        with s.at(100, 132):
            island(s, 0, 0, 172, 60, number + 3, grass, lawn=.13)
            thing(s)
        s.save(FOLDER + name, "windows")


def sky_of_war():
    """Warm where the suns live, cool where the moons do."""
    s = Sketch(1280, 720, origin=(160, 90))
    heaven_of(s)
    for x, y, width, color, opacity, seed in (
            (330, 700, 700, "#ffd9b8", .7, 4), (420, 300, 420, "#ffe9d2", .5, 8), (1180, 690, 700, "#c4cdf2", .7, 9),
            (1240, 290, 420, "#d6dcf8", .5, 3), (800, 830, 900, "#eddbe6", .8, 6), (150, 860, 700, "#ffd0b0", .8, 10),
            (1450, 860, 700, "#b8c2ee", .8, 12)):
        cloud(s, x, y, width, color, opacity, seed)
    s.save(FOLDER + "sky", "windows")


def heaven_of(s):
    paint = s.paint('<linearGradient id="%s"><stop offset=".1" stop-color="#f0a878"/><stop offset=".42" stop-color="#e8a9ae"/>'
                    '<stop offset=".62" stop-color="#a590cc"/><stop offset=".92" stop-color="#4f5fa8"/></linearGradient>')
    s.add(f'<path d="{box(160, 90, 1280, 720)}" fill="{paint}"/>')
    s.glow(300, 240, 330, "#fff0b8", .95)
    s.flat(circle(300, 240, 50), "#fff3c8")
    moon(s, 1300, 230, 44)
    for i in range(46):
        s.flat(circle(980 + i * 137 % 450, 100 + i * 71 % 380, 1.2 + i % 3 * .5), "#fff3d6", .75)


def flag(name, color, mark):
    s = Sketch(64, 84, 2.4, 2)
    s.rope("M 12 80 V 6", WOOD, 6)
    s.part(soft([(14, 8), (58, 12), (50, 27), (58, 42), (14, 46)], 3), color, 4, 2)
    with s.at(32, 27, 1.15):
        mark(s)
    s.save(FOLDER + name, "windows")


def war_coin(s):
    s.part(circle(48, 48, 36), GOLD, 5, 2.4)
    s.part("M 48 18 A 30 30 0 0 1 48 78 Z", MOONS, 2, 1.4)
    s.part("M 48 18 A 30 30 0 0 0 48 78 Z", SUNS, 2, 1.4)
    s.part(star(48, 48, 13, round=2), "#ffe27a", 2, 1.6)


def horn_of_dawn(s):
    s.part(path("M 12 38 Q 16 76 48 78 Q 80 76 84 26 L 56 24 Q 56 54 40 56 Q 26 54 22 34 Z"), "#f0d29a", 5, 2.6)
    s.stroke("M 32 54 L 25 70 M 55 48 L 72 64", SUNS, 5)
    s.part(soft([(50, 16), (90, 18), (88, 31), (51, 29)], 4), GOLD, 3, 2)


def draw():
    cities()
    sky_of_war()
    flag("flag_suns", SUNS, sun_mark)
    flag("flag_moons", MOONS, moon_mark)
    for name, thing in (("coin", war_coin), ("horn", horn_of_dawn), ("swords", crossed_swords)):
        s = Sketch(96, 96, 2.6, 1.8)
        thing(s)
        s.save(FOLDER + name, "windows")


if __name__ == "__main__":
    draw()
