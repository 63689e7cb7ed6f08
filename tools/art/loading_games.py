"""The bridge game that passes the time while an update arrives, and the frame of its progress."""
from icons import crown
from scenes import *
from ui import button_face, fill, framed, ribbon, track

FOLDER = "loading_games/"
FLOOR = 203  # how high the blocks stand


def ground():
    scene = Sketch(1280, 720, origin=(160, 90))
    sky_layer(scene)
    scene.line, scene.outline, scene.ink = 1.5, 0, "#5a4588"
    scene.air = (HAZE, .6)
    isle_with_house(scene, 330, 470, .6, 21, "#5b63ad")
    isle_with_house(scene, 1270, 410, .72, 22, CORAL)
    scene.air = (HAZE, .45)
    isle_with_house(scene, 830, 560, .5, 23, "#8a5aa0")
    scene.air = None
    cloud(scene, 420, 800, 620, "#fbc3ac", .85, 4)
    cloud(scene, 1150, 812, 700, "#fbc3ac", .85, 9)
    scene.save(FOLDER + "game_bg")


def floors():
    """Pillars of old masonry that come up out of the clouds, with a lawn on top."""
    for kind, width in enumerate((110, 180, 220, 290, 330), 1):
        scene, dice = Sketch(width, FLOOR, 2.3, 0), random.Random(kind)
        scene.part(box(7, 16, width - 14, FLOOR, 4), ROCK, 12, 2.4)
        for row in range(5):
            y, x = 44 + row * 34, 7 + dice.uniform(14, 40)
            scene.stroke(path("M 9", y, "H", width - 9), darker(ROCK, .45), 1.8, .5)
            while x < width - 22:
                scene.stroke(path("M", x, y, "v 34"), darker(ROCK, .45), 1.8, .5)
                x += dice.uniform(38, 66)
        for _ in range(width // 40):
            scene.flat(box(dice.uniform(16, width - 50), dice.uniform(56, 170), 24, 12, 3), lighter(ROCK, .3), .4)
        count = max(3, width // 32)
        edge = [(2 + (width - 4) * i / count, 26 + (11 if i % 2 else 0)) for i in range(count + 1)]
        scene.part(flow([(2, 8), *edge, (width - 2, 8), (width / 2, 1.5)], tension=.7), GRASS, 5, 2.4)
        for _ in range(width // 26):
            x = dice.uniform(12, width - 12)
            scene.stroke(path("M", x - 3, 11, "l 2 4 l 3 -5"), darker(GRASS, .3), 1.5, .6)
        scene.save(f"{FOLDER}floor{kind}")


def bridge():
    plank = Sketch(24, 50, 2, 0)
    plank.part(box(1.5, 1.5, 21, 47, 4), lighter(WOOD, .1), 4, 1.8)
    plank.save(FOLDER + "bridge1")


def tip():
    """Without words: hold, the bridge grows; let go, and it falls."""
    scene = Sketch(420, 92, 2.2, 0)
    scene.flat(box(0, 0, 420, 92, 26), INK, .5)

    def finger(x, y, pressed):
        with scene.at(x, y, .5):
            if pressed:
                scene.stroke(circle(0, -6, 30), CREAM, 4, .8)
            scene.part(path("M -9 0 A 9 9 0 0 1 9 0 V 30 Q 36 30 36 50 L 30 84 H -14 L -28 52 Q -26 42 -9 50 Z"),
                       "#ffd9b8", 4, 2)

    def banks(x, y):
        for left, width in ((x, 34), (x + 92, 34)):
            scene.part(box(left, y, width, 20, 4), GRASS, 3, 1.4)

    banks(64, 62)
    scene.part(box(92, 18, 7, 44, 2), WOOD, 2, 1)
    scene.stroke(path("M 114 46 V 22 M 107 30 L 114 22 L 121 30"), CREAM, 4)
    finger(36, 36, True)
    banks(272, 62)
    scene.part(box(300, 55, 72, 7, 2), WOOD, 2, 1)
    scene.stroke(path("M 312 22 Q 342 22 350 42 M 341 36 L 350 43 L 356 33"), CREAM, 4)
    finger(244, 26, False)
    scene.save(FOLDER + "show_tip")


def board():
    plate = Sketch(150, 52)
    framed(plate, 0, 0, 150, 52, 16, "#3a3060", GOLD, 2, 3)
    plate.save(FOLDER + "label_back")
    paper = Sketch(128, 128)
    inner = framed(paper, 0, 0, 128, 128, 26, PARCHMENT, GOLD, 6, 5)
    paper.flat(box(inner + 5.5, inner + 5.5, 117 - 2 * inner, 112 - 2 * inner, 12), lighter(PARCHMENT, .55))
    paper.save(FOLDER + "box")
    for state, number in (("normal", 1), ("selected", 2)):
        button_face("#6fbf73", state, 174).save(f"{FOLDER}middle_button{number}")

    again = Sketch(56, 44, 2, 0)
    turn = path("M 41 15 A 15 15 0 1 0 43 25")
    for color, width in ((INK, 10.5), (CREAM, 6)):
        again.stroke(turn, color, width)
    again.part(soft([(33, 17), (49, 19), (46, 4)], 2), CREAM, 0, 0, 2.4)
    again.save(FOLDER + "label_replay")

    end = Sketch(240, 76, 2.4, 2)
    end.part(path("M 20 30 H 220 L 204 50 L 220 70 H 20 L 36 50 Z"), CORAL, 5, 2)
    for x, size in ((82, 15), (158, 15)):
        end.part(star(x, 50, size), GOLD, 2.5, 1.4)
    end.part(star(120, 40, 30), GOLD, 4, 2)
    end.save(FOLDER + "label_end")

    badge = Sketch(76, 76, 2.4, 2)
    badge.part(star(38, 38, 36, 29, 12, 3), CORAL, 4, 2)
    crown(badge, GOLD, -10, -10, .44)
    badge.save(FOLDER + "new_record")


def progress():
    strip = Sketch(100, 70)
    strip.flat(box(0, 0, 100, 70), INK, .78)
    strip.flat(box(0, 0, 100, 3), GOLD)
    strip.save(FOLDER + "bottom_back1")
    track(Sketch(70, 26), FOLDER + "loading_bar_back", 26)
    bar = Sketch(920, 26)
    bar.wash(box(5, 5, 910, 16, 8), lighter(GOLD, .35), GOLD)
    bar.flat(box(12, 7.5, 896, 3.5, 1.7), WHITE, .55)
    bar.save(FOLDER + "loading_bar")


def draw():
    ground()
    floors()
    bridge()
    tip()
    board()
    progress()


if __name__ == "__main__":
    draw()
