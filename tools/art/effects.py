"""Pictures that move by themselves: the cover, the logo, motes, what stands in for a hero."""
import random

from people import Creature
from scenes import academy, cloud, sky_lantern
from sheet import *


def mote(pen):
    pen.glow(0, 0, 12, "#fff0c0", .9)
    pen.flat(circle(0, 0, 2.6), "#fffbe8", .95)


def twinkle(pen):
    pen.glow(0, 0, 20, "#ffe9a8", .7)
    pen.flat(sparkle(0, 0, 18), "#fffaf0")


def halo(pen):
    pen.glow(0, 0, 90, "#ffd98a", .8)


def keys(*times):
    return [[round(value, 2) if isinstance(value, float) else value for value in time] for time in times]


def drifting(dice, length, rise, sway):
    """Moves up in a round of its own that begins anywhere: (keys for move, keys for alpha), for a part that fades at both ends."""
    start = dice.uniform(.1, .9) * length
    way = lambda share: [round(sway * math.sin(share * 5), 1), round(rise * share, 1)]
    seam = 1 - start / length
    move = [[0, *way(seam)], [round(start - .01, 2), *way(1), "linear"], [round(start, 2), *way(0), "step"], [length, *way(seam), "linear"]]
    edge = min(start, length - start, length * .2) * .8
    alpha = [[0, 1], [round(start - edge, 2), 1], [round(start, 2), 0], [round(start + edge, 2), 1], [length, 1]]
    return move, alpha


def cover():
    """The academy in the evening: it floats, clouds pass, lanterns rise. As large as the widest screen."""
    path_ = "skeletons/ui_effect/fengmian/fengmian"
    write_sheet(path_, {"academy": floating_academy, "lantern": lambda pen: sky_lantern(pen, 0, 0), "twinkle": twinkle,
                        "cloud": lambda pen: cloud(pen, 0, 34, 236, "#fbc3ac", .9, 4),
                        "haze": lambda pen: cloud(pen, 0, 34, 236, "#ffd9b8", .8, 9)}, 1.5, 0, 1320, 720)
    # The scene at home lends its layers.
    with open(CONTENT / f"{path_}.atlas", "a") as atlas:
        atlas.write("picture images/home/sky.png\nsky 0 0 800 450 400 225\n"
                    "picture images/home/far.png\nfar 0 0 1420 400 710 200\n")
    dice = random.Random(5)
    bones = [{"name": "sky", "scale": [2, 2]}, {"name": "far", "at": [0, -20]}, {"name": "academy", "at": [-200, -128]}]
    slots = [{"name": name, "bone": name, "picture": name} for name in ("sky", "far", "academy")]
    moving = {"far": {"move": keys((0, 0, -3), (6, 0, 5))}, "academy": {"move": keys((0, 0, 5), (4, 0, -5), (8, 0, 5)), "turn": keys((0, -.4), (6, .4))}}
    shown = {}
    for i, (x, y) in enumerate(((-640, 150), (-250, 290), (-90, 320), (130, 330), (330, 230), (560, 320), (700, 180))):
        bones.append({"name": f"star{i}", "at": [x, y]})
        slots.append({"name": f"star{i}", "bone": f"star{i}", "picture": "twinkle", "blend": "add"})
        at = round(dice.uniform(.5, 10), 1)
        moving[f"star{i}"] = {"scale": keys((0, .1), (at, .1), (at + .7, .7, "out"), (at + 1.6, .1, "in")), "turn": keys((0, 0), (12, 90, "linear"))}
        shown[f"star{i}"] = {"alpha": keys((0, 0), (at, 0), (at + .7, 1), (at + 1.6, 0))}
    for i, (x, y, size) in enumerate(((-700, -380, 1.1), (-560, -300, .7), (-330, -420, .9), (-60, -400, .6), (150, -330, 1), (300, -420, .7), (430, -300, .55), (560, -400, 1.2), (700, -320, .8))):
        bones.append({"name": f"lantern{i}", "at": [x, y], "scale": [size, size]})
        slots.append({"name": f"lantern{i}", "bone": f"lantern{i}", "picture": "lantern"})
        move, alpha = drifting(dice, 12, 560 * (.5 + size / 2), 26)
        moving[f"lantern{i}"] = {"move": move, "turn": keys((0, -5), (dice.choice((3, 4, 5)), 5), (6, -5), (9, 5))}
        shown[f"lantern{i}"] = {"alpha": alpha}
    for i, (x, y, size, picture) in enumerate(((-560, -330, 3.2, "haze"), (60, -370, 3.6, "cloud"), (620, -330, 3.3, "haze"))):
        bones.append({"name": f"cloud{i}", "at": [x, y], "scale": [size, size * .8]})
        slots.append({"name": f"cloud{i}", "bone": f"cloud{i}", "picture": picture})
        moving[f"cloud{i}"] = {"move": keys((0, -14, 0), (6, 14, 3))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 12, "cycle": True, "bones": moving, "slots": shown}}})


def floating_academy(pen):
    pen.line, pen.ink = 2.3, "#372a60"
    with pen.at(size=.76):
        academy(pen, 0, 0)
    pen.line, pen.ink = 1.5, INK


def logo():
    """The name of the game: a warm light passes over it, and its lantern flickers."""
    path_ = "effects/common_effect_logo_spin"
    write_sheet(path_, {"halo": halo, "twinkle": twinkle}, 1.5, 0)
    with open(CONTENT / f"{path_}.atlas", "a") as atlas:
        atlas.write("picture images/logo.png\nlogo 0 0 940 240 470 120\n")
    bones = [{"name": "logo", "scale": [.66, .66]}, {"name": "lamp", "in": "logo", "at": [390, 62]}, {"name": "light", "in": "logo", "at": [0, 0], "scale": [3.4, 1.1]}]
    slots = [{"name": "light", "bone": "light", "picture": "halo", "alpha": .4}, {"name": "logo", "bone": "logo", "picture": "logo"},
             {"name": "lamp", "bone": "lamp", "picture": "halo", "blend": "add"}]
    moving = {"logo": {"move": keys((0, 0, -2), (2.4, 0, 3)), "scale": keys((0, 1), (2.4, 1.012))},
              "lamp": {"scale": keys((0, .5), (.5, .62), (.9, .52), (1.5, .66), (2.1, .54), (2.7, .64), (3.6, .5), (4.2, .6))}}
    shown = {"light": {"alpha": keys((0, .28), (2.4, .55))}, "lamp": {"alpha": keys((0, .6), (.5, .85), (1.2, .6), (2, .9), (3, .65), (4, .85))}}
    for i, (x, y) in enumerate(((-420, 40), (-250, 62), (-60, 74), (110, 78), (280, 50), (-340, -20), (30, 6))):
        at = round(.3 + i * .55, 2)
        bones.append({"name": f"spark{i}", "in": "logo", "at": [x, y]})
        slots.append({"name": f"spark{i}", "bone": f"spark{i}", "picture": "twinkle", "blend": "add", "alpha": 0})
        moving[f"spark{i}"] = {"scale": keys((0, .2), (at, .2), (at + .3, 1.5, "out"), (at + .75, .2, "in")), "turn": keys((0, -30), (at, -30), (at + .75, 40, "linear"))}
        shown[f"spark{i}"] = {"alpha": keys((0, 0), (at, 0), (at + .25, 1), (at + .75, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 4.8, "cycle": True, "bones": moving, "slots": shown}}})


def motes():
    """Specks of light that float over the ground of windows, whose middle lies 155 to the right and 35 below."""
    path_ = "skeletons/ui_effect/sys_bg_effect/bg_effect"
    write_sheet(path_, {"mote": mote, "twinkle": twinkle}, 1.5, 0)
    dice = random.Random(3)
    bones, slots, moving, shown = [], [], {}, {}
    for i in range(26):
        name, size = f"mote{i}", round(dice.uniform(.5, 1.5), 2)
        bones.append({"name": name, "at": [round(155 + dice.uniform(-650, 650)), round(-35 + dice.uniform(-380, 220))], "scale": [size, size]})
        slots.append({"name": name, "bone": name, "picture": "twinkle" if i % 9 == 4 else "mote", "blend": "add"})
        move, alpha = drifting(dice, 14, 120 + 60 * size, dice.choice((-28, 24, 34)))
        moving[name] = {"move": move}
        shown[name] = {"alpha": [[key[0], key[1] * .6, *key[2:]] for key in alpha]}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 14, "cycle": True, "bones": moving, "slots": shown}}})


class LittleLantern(Creature):
    """Waits in the place of a hero whose files are still on their way, and tries to do what the hero would."""
    eye = "#b5602c"
    face_at = (-12, 26, .78)

    def looks(self):
        return {"ears": self.roof, "footNear": self.foot, "footFar": self.foot, "glow": self.light}

    def body(self, pen):
        pen.part(soft([(-27, -24), (27, -24), (33, 28), (-33, 28)], 8), "#ffe3a0", 5)
        pen.glow(2, 6, 40, WHITE, .7)
        for x in (-27, 27):
            pen.stroke(path("M", x * .98, -20, "L", x * 1.15, 24), WOOD, 4.5)
        pen.part(box(-37, 22, 74, 12, 6), WOOD, 3)

    def brows(self, pen, mood, near, far):
        pass

    def roof(self, pen):
        pen.rope(path("M", -12, -24, "C", -14, -46, 14, -46, 12, -24), GOLD, 5)
        pen.part(soft([(0, -34), (38, 3), (-38, 3)], 8), CORAL, 4)
        pen.part(circle(0, -30, 6), GOLD, 2, 1)

    def light(self, pen):
        pen.glow(0, 0, 60, "#fff0b8", 1)


def stand_in():
    lantern = LittleLantern({"skin": "#ffe3a0", "hair": WOOD, "cloth": CORAL, "second": WOOD, "trim": GOLD})
    path_ = "skeletons/common_model/effect_tongyong"
    write_sheet(path_, lantern.parts(), 1.9, 1.5)
    slots = [{"name": slot, "picture": slot} for slot in lantern.looks()]
    write_figure(path_, {"like": "skeletons/heroes/creature", "bones": [{"name": "Pfoot", "scale": [.8, .8]}], "slots": slots})


# What skills show around the one who casts them, in the colours of several skills.

SKILL_COLORS = {"flame": ("#ff9a4a", "#ffe08a"), "star": ("#8f7cf5", "#d9ccff"), "leaf": ("#5fc98a", "#e2f7a0"), "tide": ("#4fb4ea", "#d3f6ff")}


def skill_effects():
    def gathering(glow, light):
        def circle_on_ground(pen):
            for radius, width, color in ((88, 9, glow), (88, 3, light), (66, 6, glow), (66, 2, light)):
                pen.add(f'<ellipse rx="{radius}" ry="{radius * .3:.1f}" fill="none" stroke="{color}" stroke-width="{width}" opacity=".9"/>')
            for turn in range(0, 360, 45):
                x, y = 77 * math.cos(math.radians(turn)), 23 * math.sin(math.radians(turn))
                pen.flat(sparkle(x, y, 10), glow)
                pen.flat(sparkle(x, y, 7), WHITE)
        def pillar(pen):
            fade = pen.paint(f'<linearGradient id="%s" x2="0" y2="1"><stop stop-color="{light}" stop-opacity="0"/><stop offset="1" stop-color="{glow}" stop-opacity=".8"/></linearGradient>')
            pen.add(f'<path d="M -62 -118 H 62 L 80 112 A 80 15 0 0 1 -80 112 Z" fill="{fade}"/>')
        def spark(pen):
            pen.glow(0, 0, 17, glow, .8)
            pen.flat(drop(0, 0, 7), light)
        def flash(pen):
            pen.glow(0, 0, 90, glow, 1)
            pen.flat(star(0, 0, 80, 30, 10, 2), glow, .95)
            pen.flat(star(0, 0, 62, 26, 10, 2, 6), light)
            pen.flat(star(0, 0, 42, 18, 10, 2, 18), WHITE, .95)
        return {"circle": circle_on_ground, "pillar": pillar, "spark": spark, "flash": flash}
    def sweep(glow, light):
        def arc(pen):
            pen.flat(path("M", -40, -96, "C", 70, -96, 112, 4, 40, 86, "C", 74, 10, 34, -64, -40, -96, "Z"), glow, .85)
            pen.flat(path("M", -14, -90, "C", 70, -76, 96, 8, 46, 70, "C", 74, 8, 44, -56, -14, -90, "Z"), light, .95)
            pen.flat(path("M", 14, -78, "C", 70, -56, 84, 10, 52, 54, "C", 72, 6, 56, -42, 14, -78, "Z"), WHITE, .95)
        def spark(pen):
            pen.glow(0, 0, 18, glow, .9)
            pen.flat(sparkle(0, 0, 15), light)
        return {"arc": arc, "spark": spark}
    for name, colors in SKILL_COLORS.items():
        for shape in (gathering, sweep):
            path_ = f"skeletons/effects/{shape.__name__}_{name}"
            write_sheet(path_, shape(*colors), 1.5, 0)
            write_figure(path_, {"like": f"skeletons/effects/{shape.__name__}"})

    # The great blow of a figure lands 1.05 seconds after its beginning.
    part = lambda name, **more: {"name": name, "bone": name, "picture": name, "alpha": 0, **more}
    bones = [{"name": "circle"}, {"name": "rise"}, {"name": "pillar", "in": "rise", "at": [0, 110]}, {"name": "flash", "at": [96, 86]}]
    slots = [part("circle"), part("pillar", blend="add"), part("flash")]
    moving = {"circle": {"scale": keys((0, .2), (.35, 1, "over"), (1.05, 1.05), (1.3, 1.5, "out"))},
              "rise": {"scale": keys((0, .7, .1), (.7, 1, .9, "out"), (1.05, .5, 1.1, "in"))},
              "flash": {"scale": keys((0, .2), (1.03, .2), (1.15, 1.1, "out"), (1.4, 1.3)), "turn": keys((0, 0), (1.03, 0), (1.4, 40))}}
    shown = {"circle": {"alpha": keys((0, 0), (.2, 1), (1.05, 1), (1.35, 0))}, "pillar": {"alpha": keys((0, 0), (.3, .35), (.95, .45), (1.08, 0))},
             "flash": {"alpha": keys((0, 0), (1.03, 0), (1.08, 1), (1.4, 0))}}
    for i in range(9):
        name, x, start = f"spark{i}", round(70 * math.sin(i * 2.4)), round(.12 + i * .08, 2)
        bones.append({"name": name, "at": [x, 6 + 14 * math.cos(i * 2.4)]})
        slots.append(part(name, picture="spark"))
        moving[name] = {"move": keys((0, 0, 0), (start, 0, 0), (start + .5, -x * .5, 150, "in")), "scale": keys((0, .7), (start, .7), (start + .5, 1.2))}
        shown[name] = {"alpha": keys((0, 0), (start, 0), (start + .1, 1), (start + .4, 1), (start + .5, 0))}
    write_figure("skeletons/effects/gathering", {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 1.45, "bones": moving, "slots": shown}}})

    # A skill's blow lands after 0.56 seconds.
    bones, slots = [{"name": "arc", "at": [58, 82]}], [part("arc")]
    moving = {"arc": {"scale": keys((0, .5), (.46, .5), (.56, 1, "out"), (.85, 1.25)), "turn": keys((0, -70), (.46, -70), (.58, 8, "out"), (.85, 20)),
                      "move": keys((0, 0, 0), (.5, 0, 0), (.85, 46, 0, "out"))}}
    shown = {"arc": {"alpha": keys((0, 0), (.46, 0), (.5, 1), (.64, 1), (.85, 0))}}
    for i in range(7):
        name, angle = f"spark{i}", -.9 + i * .3
        bones.append({"name": name, "at": [96, 82]})
        slots.append(part(name, picture="spark"))
        moving[name] = {"move": keys((0, 0, 0), (.54, 0, 0), (.9, 90 * math.cos(angle), 90 * math.sin(angle), "out")), "scale": keys((0, 1), (.54, 1.1), (.9, .3))}
        shown[name] = {"alpha": keys((0, 0), (.54, 0), (.57, 1), (.75, 1), (.9, 0))}
    write_figure("skeletons/effects/sweep", {"bones": bones, "slots": slots, "animations": {"texiao": {"length": .92, "bones": moving, "slots": shown}}})


def blessing():
    """Leaves of light that circle somebody as long as a blessing lasts."""
    path_ = "skeletons/effects/blessing"
    def leaf(pen):
        pen.glow(0, 0, 16, "#b7f29a", .8)
        pen.flat(path("M", -11, 0, "Q", 0, -9, 11, 0, "Q", 0, 9, -11, 0, "Z"), "#f1ffd0")
    def ring(pen):
        for width, color, opacity in ((8, "#8fe39a", .35), (2.4, "#f1ffd0", .9)):
            pen.add(f'<ellipse rx="56" ry="15" fill="none" stroke="{color}" stroke-width="{width}" opacity="{opacity}"/>')
    write_sheet(path_, {"ring": ring, "leaf": leaf}, 1.5, 0)
    bones, slots = [{"name": "ring"}], [{"name": "ring", "bone": "ring", "picture": "ring", "blend": "add", "alpha": .5}]
    moving, shown = {"ring": {"scale": keys((0, .94), (.8, 1.06))}}, {"ring": {"alpha": keys((0, .4), (.8, .85))}}
    for i in range(6):
        name = f"leaf{i}"
        bones.append({"name": name})
        slots.append({"name": name, "bone": name, "picture": "leaf", "blend": "add"})
        way, size = [], []
        for step in range(9):
            angle = (step / 8 + i / 6) * 2 * math.pi
            way.append([.3 * step, 54 * math.cos(angle), 16 * math.sin(angle) + 22 * math.sin(angle * 2 + i), "linear"])
            size.append([.3 * step, .85 - .3 * math.sin(angle), "linear"])
        moving[name] = {"move": keys(*way), "scale": keys(*size), "turn": keys((0, 0), (2.4, 360, "linear"))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": 2.4, "bones": moving, "slots": shown}}})


def energy():
    """A fighter gathers strength for its great blow."""
    path_ = "skeletons/ui_effect/common_effect_battle/common_effect_battle8"
    def ring(pen):
        pen.stroke(circle(0, 0, 52), "#ffd979", 9, .5)
        pen.stroke(circle(0, 0, 52), "#fffbe8", 3.5)
    write_sheet(path_, {"halo": halo, "ring": ring, "twinkle": twinkle}, 1.5, 0)
    bones, slots = [{"name": "halo"}, {"name": "ring"}], [{"name": name, "bone": name, "picture": name, "blend": "add", "alpha": 0} for name in ("halo", "ring")]
    moving = {"halo": {"scale": keys((0, .3), (.45, 1.3, "out"), (.8, 1.5))}, "ring": {"scale": keys((0, 1.9), (.4, .2, "in"), (.42, .3, "step"), (.8, 2, "out"))}}
    shown = {"halo": {"alpha": keys((0, 0), (.4, .35), (.8, 0))}, "ring": {"alpha": keys((0, 0), (.2, .8), (.42, 1), (.8, 0))}}
    for i in range(8):
        name, angle = f"spark{i}", i * math.pi / 4
        out = [round(86 * math.cos(angle)), round(86 * math.sin(angle))]
        bones.append({"name": name})
        slots.append({"name": name, "bone": name, "picture": "twinkle", "blend": "add", "alpha": 0})
        moving[name] = {"move": keys((0, *out), (.4, 0, 0, "in"), (.8, out[0] * 1.2, out[1] * 1.2, "out")), "scale": keys((0, .5), (.4, .9), (.8, .2))}
        shown[name] = {"alpha": keys((0, 0), (.15, 1), (.6, 1), (.8, 0))}
    write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": .8, "bones": moving, "slots": shown}}})


def guest():
    """Around the guest of a first fight: a glow behind its title, a burst behind its card, and the light that flies to its slot."""
    def lights(path_, length, halo_scale, reach, count):
        write_sheet(path_, {"halo": halo, "twinkle": twinkle}, 1.5, 0)
        bones, slots = [{"name": "halo"}], [{"name": "halo", "bone": "halo", "picture": "halo", "blend": "add", "alpha": 0}]
        moving = {"halo": {"scale": keys(*halo_scale)}}
        shown = {"halo": {"alpha": keys((0, 0), (.12, 1), (length * .8, .9), (length, 0))}}
        for i in range(count):
            name, angle, start = f"spark{i}", i * 2.4, length * .5 * i / count
            bones.append({"name": name})
            slots.append({"name": name, "bone": name, "picture": "twinkle", "blend": "add", "alpha": 0})
            end = start + length * .5
            moving[name] = {"move": keys((0, 0, 0), (start + .01, 0, 0), (end, reach[0] * math.cos(angle), reach[1] * math.sin(angle), "out")),
                            "scale": keys((0, 1.6), (end, .7))}
            shown[name] = {"alpha": keys((0, 0), (start + .01, 0), (start + .1, 1), (end - .15, 1), (end, 0))}
        write_figure(path_, {"bones": bones, "slots": slots, "animations": {"texiao": {"length": length, "bones": moving, "slots": shown}}})
    lights("skeletons/ui_effect/assist_hero/zhuzhan01", 2.0, ((0, 1, .4), (.4, 4, .9, "out")), (330, 50), 12)
    lights("skeletons/ui_effect/summon_hero/common_effect_summon12_02", 1.4, ((0, 2), (.4, 6.5, "out")), (440, 480), 24)
    lights("skeletons/ui_effect/assist_hero/zhuzhan02", 1.3, ((0, 2.4, 3.2), (1.2, .9, .9, "out")), (90, 90), 14)


def level_up():
    """A burst of stars, frame by frame: the frame animation "a_0"."""
    count, columns, size = 12, 4, 120
    sheet, frames = Sketch(columns * size, count // columns * size), []
    for i in range(count):
        left, top, progress = i % columns * size, i // columns * size, (i + 1) / count
        opacity, reach = round(min(1, 2.4 * (1 - progress) + .05), 2), 50 * (1 - (1 - progress) ** 2)
        with sheet.at(left + size / 2, top + size / 2):
            sheet.glow(0, 0, 14 + reach * .8, "#ffe08a", opacity)
            sheet.stroke(circle(0, 0, reach * .85), "#fff3c4", 5 * (1 - progress) + .6, opacity)
            for ray in range(8):
                angle = (ray + progress * .5) * math.pi / 4
                sheet.flat(sparkle(reach * math.cos(angle), reach * math.sin(angle), 9 - 5 * progress), "#fffaf0", opacity)
        frames.append(f"<key>a_0{i:04}.png</key><dict><key>frame</key>"
                      f"<string>{{{{{2 * left},{2 * top}}},{{{2 * size},{2 * size}}}}}</string></dict>")
    sheet.save("level_up", "effects")
    rows = "\n".join(frames)
    (CONTENT / "effects/level_up.plist").write_text(
        f'<plist version="1.0"><dict><key>frames</key><dict>\n{rows}\n</dict></dict></plist>\n')


def draw():
    cover()
    logo()
    motes()
    stand_in()
    energy()
    skill_effects()
    blessing()
    guest()
    level_up()


if __name__ == "__main__":
    draw()
