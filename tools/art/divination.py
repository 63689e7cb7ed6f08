"""The fortune teller's tent: her table, her lamp and her cards."""
from cards import face, sheet
from icons import *
from scenes import lights, sky_lantern
from things import THINGS

FOLDER, NIGHT = "divination/", "#5a3f86"


def tent(s):
    s.wash(box(0, 0, 420, 260, 22), "#3a2c66", "#7a5aa8")
    for x in (40, 110, 180, 250, 320, 390):
        s.stroke(path("M 210 -30 Q", x, 60, x, 270), "#8f6fc4", 3, .5)
    lights(s, (0, 40), (420, 40), 34, 9, .8)
    s.part(path("M 40 260 Q 44 190 90 186 H 330 Q 376 190 380 260 Z"), CORAL, 8, 2.4)
    s.stroke(path("M 46 232 H 374"), GOLD, 5)
    s.glow(210, 132, 92, "#b9a8ff", .9)
    s.part(path("M 164 190 L 176 168 H 244 L 256 190 Z"), GOLD, 5, 2)
    s.part(circle(210, 124, 54), "#cfe4ff", 9, 2.6)
    with s.at(186, 96, .5):
        THINGS["old lighthouse"](s, "#9a7fe0")
    s.gleam(184, 96, 10)
    for x, turn in ((100, -16), (316, 14)):
        with s.at(x, 168, .46, turn):
            card_back(s)


def card_back(s):
    sheet(s, NIGHT, GOLD)
    s.part(circle(52, 67, 30), lighter(NIGHT, .2), 4, 2)
    s.part(path("M 34 67 Q 52 44 70 67 Q 52 90 34 67 Z"), CREAM, 3, 1.8)
    s.part(circle(52, 67, 8), "#6fcbe0", 2, 1.2)
    for x, y in ((24, 24), (80, 24), (24, 110), (80, 110)):
        s.flat(sparkle(x, y, 9), GOLD)


def card_face(s):
    face(s)
    with s.at(8, 20, .92):
        THINGS["old lighthouse"](s, CORAL)


def draw():
    s = Sketch(420, 260, 2.4, 1.8)
    tent(s)
    s.save(FOLDER + "tent", "windows")
    for name, paint in (("back", card_back), ("face", card_face)):
        s = Sketch(104, 134, 2.2, 0)
        paint(s)
        s.save(FOLDER + name, "windows", zoom=1.7)
    icon(FOLDER + "lamp", lambda s: sky_lantern(s, 48, 52, 1.5), folder="windows")


if __name__ == "__main__":
    draw()
