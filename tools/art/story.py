"""What stories need beside their pictures and portraits: what moves on the pages, snow,
sunshine, and the light in which a new part of the game appears."""
import random

from battle_effects import Effect
from effects import halo, twinkle
from scenes import sky_lantern
from sheet import *


# The frames of one round; `turn` goes from 0 to 1.

def lantern(pen, turn):
    pen.glow(0, 0, 44 + 8 * math.sin(turn * math.tau), "#ffd98a", .6)
    sky_lantern(pen, 0, 2 * math.sin(turn * math.tau), 1.3)


def gloom_fire(pen, turn):
    sway = 7 * math.sin(turn * math.tau)
    pen.glow(0, 10, 48, "#8f7cf5", .7)
    for size, color in ((1, "#54478c"), (.6, "#b9a8ff")):
        with pen.at(0, 36 * (1 - size), size):
            pen.flat(path("M", 0, 40, "C", -34, 36, -24, 0, sway, -44, "C", 20, -4, 36, 34, 0, 40, "Z"), color, .9)


def smoke(pen, turn):
    for i in range(5):
        angle = (turn + i) * math.tau / 5
        pen.glow(18 * math.cos(angle), 9 * math.sin(angle), 38, "#241d4a", .4)


def motes(pen, turn):
    dice = random.Random(3)
    for _ in range(7):
        x, y, phase = dice.uniform(-50, 50), dice.uniform(-50, 50), dice.random()
        pen.glow(x, y, 5, "#fff0c0", round(.5 + .45 * math.sin((turn + phase) * math.tau), 2))


def shine(pen, turn):
    pen.glow(0, 0, 52 + 5 * math.sin(turn * math.tau), "#ffe08a", .8)
    for ray in range(6):
        angle = (ray + turn) * math.tau / 6
        pen.flat(sparkle(42 * math.cos(angle), 42 * math.sin(angle), 5), "#fffaf0", .9)


def dark_shine(pen, turn):
    pen.glow(0, 0, 50 + 7 * math.sin(turn * math.tau), "#a06cf0", .55)


def frames():
    rounds = {lantern: ["huo0"], gloom_fire: ["huo010", "huo020", "huo030", "huo040"],
              smoke: ["yanT0", "yanRR0", "yanBL0", "yanr0", "wu0"], motes: ["xuehe0", "L010", "L020", "L030", "040"],
              shine: ["sd0", "zhanduo01fla.swf/"], dark_shine: ["moguang0"]}
    count, size = 8, 120
    sheet, lines = Sketch(count * size, len(rounds) * size, 1.6, 0), []
    for row, (paint, names) in enumerate(rounds.items()):
        for i in range(count):
            with sheet.at((i + .5) * size, (row + .5) * size):
                paint(sheet, i / count)
            place = f"{{{{{2 * i * size},{2 * row * size}}},{{{2 * size},{2 * size}}}}}"
            lines += [f"<key>{name}{i:04}</key><dict><key>frame</key><string>{place}</string></dict>" for name in names]
    sheet.save("start_story", "atlases")
    write_list("atlases/start_story", "<key>frames</key><dict>\n" + "\n".join(lines) + "\n</dict>")


def write_list(name, body):
    (CONTENT / f"{name}.plist").write_text(f'<plist version="1.0"><dict>\n{body}\n</dict></plist>\n')


def particles(name, picture, color, **values):
    speck = Sketch(24, 24)
    speck.glow(12, 12, 12, color, 1)
    speck.flat(circle(12, 12, 4), lighter(color, .6))
    folder, file = name.split("/", 1)
    speck.save(str(Path(file).with_name(picture)), folder)
    values |= {f"{end}Color{channel}": 1 for end in ("start", "finish") for channel in ("Red", "Green", "Blue")}
    write_list(name, "\n".join([f"<key>textureFileName</key><string>{picture}.png</string>"] +
                               [f"<key>{key}</key><real>{value}</real>" for key, value in values.items()]))


def weather():
    for name, count in (("xuehua_yuan_particle_texture", 150), ("xueqian", 50)):
        particles(f"skeletons/ui_effect/common_effect_snow/{name}", "flake", WHITE, maxParticles=count, duration=-1,
                  particleLifespan=9, particleLifespanVariance=2, angle=255, angleVariance=14, speed=95, speedVariance=35,
                  startParticleSize=13, startParticleSizeVariance=7, finishParticleSize=9, startColorAlpha=.9,
                  finishColorAlpha=.3, sourcePositionVariancex=1280)
    particles("atlases/start_story_2", "start_story_2", GOLD, maxParticles=60, duration=2, particleLifespan=3,
              angle=90, angleVariance=180, speed=190, speedVariance=90, startParticleSize=22, finishParticleSize=6,
              startColorAlpha=1, finishColorAlpha=0)


def rays(color):
    def draw(pen):
        pen.glow(0, 0, 120, color, .55)
        pen.flat(star(0, 0, 122, 34, 12, 2), color, .4)
    return draw


def signs():
    light = Sketch(260, 260)
    with light.at(130, 130):
        rays("#fff3c4")(light)
        light.glow(0, 0, 128, WHITE, 1)
        light.glow(0, 0, 90, WHITE, 1)
    light.save("cg_show/light")

    more = Sketch(36, 30)
    more.part(soft([(4, 4), (32, 4), (18, 26)], 4), GOLD, 2, 1)
    more.save("story/more")

    skip = Sketch(130, 84)
    skip.part(box(10, 16, 104, 54, 27), DUSK, 3, 1.4)
    for x in (36, 56):
        skip.flat(soft([(x, 29), (x + 23, 43), (x, 57)], 3), CREAM)
    skip.flat(box(81, 30, 6, 26, 2), CREAM)
    skip.save("start_story/btn_skip", "windows")


def function_show():
    def write(number, pictures, effects):
        """The effects share their bones and slots, and differ in what they show and move."""
        name = f"skeletons/ui_effect/function_show/gongnengtanchuang{number}"
        first = next(iter(effects.values()))
        write_sheet(name, pictures, 1.8, 0)
        write_figure(name, {"bones": first.bones, "slots": first.slots,
                            "animations": {track: effect.animation for track, effect in effects.items()}})

    gathering, resting = Effect(.6), Effect(2.4, cycle=True)
    gathering.part("halo", blend="add", scale=((0, .1), (.25, 3.2, "out"), (.6, 1.8)))
    resting.part("halo", blend="add", scale=((0, 1.8), (1.2, 2.1)))
    write(1, {"halo": halo}, {"texiao01": gathering, "texiao02": resting})

    variants = {}
    for number, seconds in enumerate((14, 9, 5)):
        variants[f"texiao0{number}"] = turning = Effect(seconds)
        turning.part("rays", scale=((0, 1.7),), turn=((0, 0), (seconds, 120, "linear")))
    write(2, {"rays": rays("#ffe08a")}, variants)

    sparks, dice = Effect(2.4, cycle=True), random.Random(4)
    for i in range(9):
        angle, at = i * math.tau / 9, dice.uniform(.1, 1.3)
        sparks.part("twinkle", (dice.uniform(120, 210) * math.cos(angle), dice.uniform(100, 150) * math.sin(angle)), blend="add",
                    scale=((0, 0), (at, 0), (at + .4, 1, "out"), (at + 1, 0, "in")))
    write(3, {"twinkle": twinkle}, {"texiao": sparks})


def sunshine():
    """Rays from the upper left corner of the stage, whose middle it stands at."""
    def sun(pen):
        pen.glow(0, 0, 120, "#fff3c4", .1)
        pen.flat(star(0, 0, 122, 14, 12, 1), "#fff3c4", .07)

    name = "skeletons/ui_effect/common_effect_sunshine/common_effect_sunshine"
    light = Effect(30)
    light.part("sun", (-620, 380), blend="add", scale=((0, 6.5),), turn=((0, 0), (30, 60, "linear")))
    write_sheet(name, {"sun": sun}, 3, 0)
    write_figure(name, {"bones": light.bones, "slots": light.slots, "animations": {"texiao": light.animation}})


def draw():
    for part in (frames, weather, sunshine, signs, function_show):
        part()


if __name__ == "__main__":
    draw()
