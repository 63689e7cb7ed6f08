"""Windows, buttons and everything else that a screen is built of.

What may be stretched, and the edges (left, bottom, right, top) that keep their size:

    panel 44          parchment window         panel_dark 24       dusk glass over a scene
    plate 18          small wooden name plate  well 18             sunken field on parchment
    row, row_alt 18   list rows                tip 20              tooltip
    bubble 26         speech, its tail apart   edit 18             text field
    button_* 28       every colour of button   tab 24              tabs
    ribbon* 66,0,66,0 title                    divider 40,0,40,0   line between parts
    bar_back 13,0,13,0 and its fillings bar_gold, bar_green ... 9,0,9,0, four units further in
    slider_back 8,0,8,0 and slider_fill 5,0,5,0
"""
from sketch import *

RED, GREEN, BLUE = "#e8655f", "#6fbf73", "#5f9fe0"


def framed(sketch, x, y, width, height, round, face, edge, band=4, lip=4):
    """A board with a metal edge: dark outline, a lip of shadow below, the edge, and the face."""
    sketch.flat(box(x, y, width, height, round), INK)
    sketch.wash(box(x + 2, y + 2, width - 4, height - 4, round - 2), darker(edge, .25), darker(edge, .5))
    sketch.wash(box(x + 2, y + 2, width - 4, height - 4 - lip, round - 2), lighter(edge, .55), edge)
    inner = 2 + band
    sketch.flat(box(x + inner, y + inner, width - 2 * inner, height - 2 * inner - lip, round - inner),
                darker(edge, .55))
    inner += 1.5
    sketch.flat(box(x + inner, y + inner, width - 2 * inner, height - 2 * inner - lip, round - inner), face)
    return inner


def panels():
    panel = Sketch(128, 128)
    inner = framed(panel, 0, 0, 128, 128, 26, PARCHMENT, GOLD, 6, 5)
    # The paper is lighter in the middle, as if a lamp hung over it.
    panel.flat(box(inner + 2.5, inner + 2.5, 123 - 2 * inner, 118 - 2 * inner, 14), lighter(PARCHMENT, .3))
    panel.flat(box(inner + 5.5, inner + 5.5, 117 - 2 * inner, 112 - 2 * inner, 12), lighter(PARCHMENT, .55))
    # A printed border steps back at each corner to make room for a stud, as in an old story book.
    near, far, low, notch = 17, 111, 106, 13
    panel.stroke(path("M", near + notch, near, "H", far - notch, "A", notch, notch, "0 0 0", far,
                      near + notch, "V", low - notch,
                      "A", notch, notch, "0 0 0", far - notch, low, "H", near + notch, "A", notch, notch,
                      "0 0 0", near, low - notch,
                      "V", near + notch, "A", notch, notch, "0 0 0", near + notch, near, "Z"),
                      mix(GOLD, WOOD, .35), 1.5, .75)
    for x in (near + 1.5, far - 1.5):
        for y in (near + 1.5, low - 1.5):
            panel.part(star(x, y, 7.2, 4.2, 4, 2), GOLD, 1.6, 1, 1.7, outlined=False)
    panel.save("ui/panel")
    panel.save("update_alert_bg")

    dark = Sketch(64, 64)
    dark.flat(box(0, 0, 64, 64, 18), INK, .82)
    dark.stroke(box(2.5, 2.5, 59, 59, 15.5), LAVENDER, 1.6, .7)
    dark.flat(box(5, 5, 54, 54, 13), DUSK, .55)
    dark.save("ui/panel_dark")

    plate = Sketch(64, 44)
    framed(plate, 0, 0, 64, 44, 14, lighter(WOOD, .12), GOLD, 2, 3)
    plate.save("ui/plate")

    well = Sketch(48, 48)
    well.flat(box(0, 0, 48, 48, 14), darker(PARCHMENT, .28))
    well.flat(box(1, 2.5, 46, 45, 13), lighter(PARCHMENT, .6))
    well.flat(box(2, 3, 44, 43, 12), mix(PARCHMENT, WOOD, .14))
    well.save("ui/well")

    for name, color in (("row", lighter(PARCHMENT, .75)), ("row_alt", lighter(PARCHMENT, .2))):
        row = Sketch(56, 56)
        row.flat(box(0, 0, 56, 56, 14), mix(PARCHMENT, WOOD, .55))
        row.flat(box(1.5, 1.5, 53, 50.5, 12.5), WHITE)
        row.flat(box(2, 3, 52, 49, 12), color)
        row.save("ui/" + name)

    tip = Sketch(56, 56)
    framed(tip, 0, 0, 56, 56, 15, "#3a3060", LAVENDER, 1.6, 2)
    tip.save("ui/tip")

    bubble = Sketch(72, 72)
    bubble.flat(box(0, 0, 72, 72, 26), INK)
    bubble.flat(box(2.5, 2.5, 67, 67, 23.5), mix(CREAM, LAVENDER, .35))
    bubble.flat(box(2.5, 2.5, 67, 63, 23.5), CREAM)
    bubble.save("ui/bubble")
    tail = Sketch(30, 26)
    # Its upper edge lies over the bubble's lower outline.
    tail.flat(path("M", 1, 0, "L", 29, 0, "L", 29, 3, "Q", 20, 8, 8, 25, "Q", 9, 12, 1, 3, "Z"), INK)
    tail.flat(path("M", 4, 0, "L", 26, 0, "L", 25.5, 2, "Q", 18, 6.5, 11.5, 15.5, "Q", 11, 8, 4.5, 2, "Z"),
              mix(CREAM, LAVENDER, .35))
    tail.flat(path("M", 4, 0, "L", 26, 0, "L", 25.5, .6, "L", 4.2, .6, "Z"), CREAM)
    tail.save("ui/bubble_tail")


def ribbon(name, color, deep):
    """A title's ribbon: it runs from the colour above to the deep one below."""
    ribbon = Sketch(240, 64)
    for flip in (False, True):
        with ribbon.at(flip=flip, about=(120, 0)):
            ribbon.part(soft([(3, 18), (56, 18), (56, 60), (3, 60), (16, 39)], 3), deep, 2, 1, 2.5, outlined=False)
            ribbon.part(soft([(34, 48), (56, 48), (56, 60)], 1), darker(color, .6), 0, 0, 2.5, outlined=False,
                        soft_fill=False)
    ribbon.flat(box(32, 2, 176, 50, 9), INK)
    ribbon.wash(box(34.5, 4.5, 171, 45, 7), lighter(color, .25), deep)
    ribbon.flat(box(34.5, 44.5, 171, 5, 2.5), darker(color, .3))
    ribbon.flat(box(34.5, 4.5, 171, 3, 1.5), lighter(color, .6))
    for y in (10.5, 40):
        ribbon.flat(box(34.5, y, 171, 1.8), lighter(GOLD, .3), .9)
    ribbon.save("ui/" + name)


def ribbons():
    """One for plain titles, and one for each colour mode."""
    ribbon("ribbon", CORAL, mix(CORAL, RED, .5))
    for name, color in (("blue", "#5f9fe0"), ("green", "#6fbf73"), ("red", "#e8655f"), ("yellow", "#f0953a"),
                        ("purple", "#9a76d0"), ("activity", "#ffd27a")):
        ribbon("ribbon_" + name, color, darker(color, .12))


def button_face(color, state="normal", width=96, height=64, round=22):
    face = {"normal": color, "selected": darker(color, .14), "disabled": "#a9a3bd"}[state]
    edge = lighter(GOLD, .2) if state != "disabled" else "#d3cfdf"
    lip, sink = (2, 4) if state == "selected" else (6, 0)
    picture = Sketch(width, height)
    picture.flat(box(0, sink, width, height - sink, round), INK)
    picture.flat(box(2.5, sink + 2.5, width - 5, height - sink - 5, round - 2.5), darker(face, .42))
    picture.flat(box(2.5, sink + 2.5, width - 5, height - sink - 5 - lip, round - 2.5), edge)
    top, tall = sink + 4.5, height - sink - 9 - lip
    picture.flat(box(4.5, top, width - 9, tall, round - 4.5), darker(face, .3))
    picture.wash(box(5.5, top + 1, width - 11, tall - 2, round - 5.5), lighter(face, .3), face)
    if state != "selected":
        picture.wash(box(9, top + 3.5, width - 18, tall * .36, round - 9), lighter(face, .6),
                     lighter(face, .3), .6)
    return picture


def buttons():
    """Three looks of each colour, and the single pictures that tinted buttons use."""
    orange, plain = "#f2a93b", "#b6a6d9"
    for name, color in (("gold", orange), ("green", GREEN), ("blue", BLUE), ("red", RED), ("plain", plain)):
        for state in ("normal", "selected", "disabled"):
            button_face(color, state).save(f"ui/button_{name}-{state}")
    for name, color in (("btn195_1", plain), ("btn195_2", BLUE), ("btn195_green", GREEN),
                        ("btn_orange_italic", orange)):
        button_face(color, width=195, height=68).save("button/" + name, "windows")
    button_face(orange, width=174).save("update_btn_yes")


def tabs():
    for state, face in (("normal", "#8d7fc0"), ("selected", lighter(PARCHMENT, .5)), ("disabled", "#a9a3bd")):
        chosen = state == "selected"
        tab = Sketch(72, 60)
        tab.flat(box(0, 0, 72, 60, 18), INK)
        tab.wash(box(2.5, 2.5, 67, 55, 15.5), lighter(GOLD, .5) if chosen else lighter(face, .3),
                 GOLD if chosen else darker(face, .3))
        tab.flat(box(5.5, 5.5, 61, 49, 12.5), darker(face, .3))
        tab.wash(box(6.5, 7, 59, 46, 11.5), lighter(face, .25), face)
        tab.save("ui/tab-" + state)


def round_face(color, draw, state="normal", size=56):
    face, metal, sink, half = color, GOLD, 0, size / 2
    if state == "selected":
        face, sink = darker(color, .15), 2
    if state == "disabled":
        face, metal = "#a9a3bd", "#bcb6cc"
    picture = Sketch(size, size, 2.5, 0)
    picture.flat(circle(half, half, half), INK)
    picture.flat(circle(half, half, half - 2.5), darker(metal, .4))
    picture.wash(circle(half, half - 1.5 + sink * .5, half - 4), lighter(metal, .6), metal)
    picture.flat(circle(half, half - 1 + sink * .5, half - 7), darker(face, .45))
    picture.wash(circle(half, half - 1 + sink, half - 8.2), lighter(face, .3), face)
    if not sink:
        picture.flat(ellipse(half - 1, half - half * .42, half * .42, half * .2), WHITE, .3)
    with picture.at(0, sink * .7):
        draw(picture, half, half - 1)
    return picture


def round_button(name, color, draw, size=56):
    for state in ("normal", "selected", "disabled"):
        round_face(color, draw, state, size).save(f"{name}-{state}")


def sign(shape, width=6.5):
    """A cream mark with a dark edge, for round buttons."""
    def draw(picture, x, y):
        with picture.at(x, y):
            picture.stroke(shape, INK, width + 4.5)
            picture.stroke(shape, CREAM, width)
    return draw


def small_things():
    cross = path("M -7.5 -7.5 L 7.5 7.5 M 7.5 -7.5 L -7.5 7.5")
    round_button("ui/close", CORAL, sign(cross))
    round_button("ui/back", BLUE, sign(path("M 4 -9 L -5 0 L 4 9")))
    round_face(BLUE, sign(path("M 4 -9 L -5 0 L 4 9"))).save("button/btn_return", "windows")
    round_button("ui/next", BLUE, sign(path("M -4 -9 L 5 0 L -4 9")))
    round_button("ui/plus", GREEN, sign(path("M 0 -7 V 7 M -7 0 H 7"), 5.5), 40)
    round_face(GREEN, sign(path("M 0 -7 V 7 M -7 0 H 7"), 5.5), size=40).save("button/btn_add_eco", "windows")
    round_button("ui/minus", GREEN, sign(path("M -7 0 H 7"), 5.5), 40)
    round_button("ui/help", LAVENDER,
                 sign(path("M -5 -5.5 C -4.5 -13 7 -11.5 5.5 -4.5 C 4.5 -1 0 -1 0 3.5 M 0 9.8 V 9.9"), 5), 44)

    arrow = Sketch(40, 48)
    arrow.part(soft([(30, 4), (34, 8), (20, 24), (34, 40), (30, 44), (22, 44), (6, 24), (22, 4)], 5), GOLD,
               2.5)
    arrow.save("ui/arrow")

    lens = Sketch(32, 32)
    lens.rope(path("M 20 20 L 27 27"), WOOD, 6, 2)
    lens.part(circle(13, 13, 10), GOLD, 2, 1, 2)
    lens.part(circle(13, 13, 5.5), "#d5ecff", 1.5, 1, 1.8, outlined=False)
    lens.save("ui/search")

    for on in (False, True):
        check = Sketch(44, 44)
        check.flat(box(2, 4, 38, 38, 11), INK)
        check.wash(box(4.5, 6.5, 33, 33, 8.5), lighter(GOLD, .45), GOLD)
        check.flat(box(7.5, 9.5, 27, 27, 6), darker(PARCHMENT, .4))
        check.flat(box(7.5, 11.5, 27, 25, 6), CREAM)
        if on:
            tick = path("M 12 23 L 19 31 L 36 7")
            check.stroke(tick, INK, 11)
            check.stroke(tick, GREEN, 6)
            check.stroke(path("M 13 22.5 L 19 29 L 35 7"), lighter(GREEN, .6), 1.8)
        check.save("ui/check_" + ("on" if on else "off"))

        switch = Sketch(84, 44)
        color = GREEN if on else "#9a92b5"
        switch.flat(box(0, 3, 84, 38, 19), INK)
        switch.wash(box(2.5, 5.5, 79, 33, 16.5), darker(color, .35), color)
        switch.part(circle(62 if on else 22, 22, 18), CREAM, 3, 1.5, 2.5, outlined=False)
        switch.part(star(62 if on else 22, 22, 8, round=2), GOLD if on else "#cfc8dd", 0, 0, 0,
                    outlined=False)
        switch.save("ui/switch_" + ("on" if on else "off"))

    track(Sketch(32, 16), "ui/slider_back", 16)
    fill(Sketch(24, 10), "ui/slider_fill", GOLD, 10)
    thumb = Sketch(40, 40)
    thumb.part(circle(20, 20, 15), GOLD, 3, 1.5, 2.5, False)
    thumb.part(circle(20, 20, 7), CREAM, 1.5, .8, 1.8, False)
    thumb.save("ui/slider_thumb")

    track(Sketch(52, 26), "ui/bar_back", 26)
    for name, color in (("gold", GOLD), ("green", GREEN), ("blue", BLUE), ("red", RED), ("violet", LAVENDER)):
        fill(Sketch(40, 18), "ui/bar_" + name, color, 18)

    track(Sketch(55, 20), "update_progress_bg", 20)
    fill(Sketch(598, 12), "update_progress", GOLD, 12)

    more = Sketch(44, 22)
    more.flat(box(0, 0, 44, 22, 11), INK, .85)
    more.stroke(path("M 14 7 L 22 14 L 30 7"), lighter(GOLD, .35), 4)
    more.save("ui/more")

    for folder, name in (("images", "ui/red_point"), ("windows", "common/red_point")):
        point = Sketch(28, 28)
        point.flat(circle(14, 14, 13), CREAM)
        point.part(circle(14, 14, 10.5), RED, 2.5, 1.2, 0, False)
        point.gleam(10.5, 10, 3, 2)
        point.save(name, folder)
    point = Sketch(24, 24)
    point.part(circle(12, 12, 9), GREEN, 2.5, 1.2, 2, outlined=False)
    point.gleam(9, 8.6, 2.4, 1.6)
    point.save("green_point")

    lock(Sketch(48, 56)).save("ui/lock")

    ring = Sketch(96, 96)
    for i in range(8):
        with ring.at(turn=i * 45, about=(48, 48)):
            ring.flat(circle(48, 11, 8.5 - i * .55), INK, 1 - i * .1)
            ring.flat(circle(48, 11, 6.2 - i * .55), mix(GOLD, LAVENDER, i / 8), 1 - i * .09)
    ring.save("ui/spinner_ring")
    lantern(Sketch(56, 56)).save("ui/spinner_lantern")

    edit = Sketch(56, 52)
    edit.flat(box(0, 0, 56, 52, 15), darker(WOOD, .25))
    edit.flat(box(2, 2, 52, 48, 13), lighter(GOLD, .35))
    edit.flat(box(4, 4, 48, 44, 11), darker(PARCHMENT, .25))
    edit.flat(box(4, 6.5, 48, 41.5, 11), CREAM)
    edit.save("edit_name_box")
    edit.save("input_box")

    divider = Sketch(200, 20)
    for flip in (False, True):
        with divider.at(flip=flip, about=(100, 0)):
            divider.flat(path("M 2 10 L 40 8.8 L 88 8.8 L 88 11.2 L 40 11.2 Z"), darker(GOLD, .3))
            divider.flat(circle(84, 10, 2.6), darker(GOLD, .3))
    divider.part(soft([(100, 2), (108, 10), (100, 18), (92, 10)], 2), GOLD, 1.5, 1, 1.6, outlined=False)
    divider.save("ui/divider")

    dot = Sketch(12, 12)
    dot.flat(circle(6, 6, 5.5), INK, .75)
    dot.flat(circle(6, 6, 3.9), lighter(GOLD, .5))
    dot.save("update_p")
    dot.save("ui/dot")


def track(sketch, name, height):
    width = sketch.width
    sketch.flat(box(0, 0, width, height, height / 2), INK)
    sketch.flat(box(1.8, 1.8, width - 3.6, height - 3.6, height / 2), lighter(GOLD, .15))
    sketch.wash(box(3.4, 3.4, width - 6.8, height - 6.8, height / 2), "#2f2750", "#574a87")
    sketch.save(name)


def fill(sketch, name, color, height):
    width = sketch.width
    sketch.wash(box(0, 0, width, height, height / 2), lighter(color, .2), darker(color, .2))
    sketch.wash(box(0, 0, width, height * .8, height / 2), lighter(color, .35), color)
    sketch.flat(box(height * .3, height * .17, width - height * .6, height * .2, height * .1), WHITE, .55)
    sketch.save(name)


def lock(sketch):
    sketch.rope(path("M 14 28 V 18 A 10 10 0 0 1 34 18 V 28"), STEEL, 7)
    sketch.part(box(7, 24, 34, 27, 9), GOLD, 3.5)
    sketch.part(path("M 24 33 A 3.6 3.6 0 1 1 24.01 33 Z M 22.3 38 L 25.7 38 L 27 45 L 21 45 Z"), INK, 0, 0,
                1, False, soft_fill=False)
    return sketch


def lantern(sketch, x=28, y=28, size=1.0):
    """The academy's lantern: it is the sign of the whole game."""
    with sketch.at(x - 28 * size, y - 28 * size, size):
        sketch.glow(28, 32, 27, GOLD, .65, behind=True)
        sketch.rope(path("M 21 14 C 21 3 35 3 35 14"), GOLD, 3.6, 2)
        sketch.part(soft([(19, 20), (37, 20), (41, 42), (15, 42)], 5), "#ffdf8a", 2.5)
        sketch.glow(28, 32, 12, WHITE, .95)
        sketch.flat(drop(28, 33, 6), "#ff9d4a")
        sketch.flat(drop(28, 34.5, 3.4), CREAM)
        for side in (22.6, 33.4):
            sketch.stroke(path("M", side, 21, "L", side + (side - 28) * .35, 41), INK, 1.8)
        sketch.part(soft([(28, 9), (41, 21), (15, 21)], 4), CORAL, 2.2)
        sketch.part(box(12.5, 40, 31, 8, 3.5), WOOD, 2.2)
    return sketch


def sleeping_lantern():
    """For empty lists: nobody has lit it, so it dozes on a tuft of grass."""
    sketch = Sketch(128, 112, outline=1.2)
    sketch.flat(ellipse(58, 101, 50, 7), WOOD, .3)
    with sketch.at(30, 49, 1.5, turn=-9, about=(28, 48)):
        sketch.rope(path("M 21 14 C 21 3 35 3 35 14"), GOLD, 3.6, 2)
        sketch.part(soft([(19, 20), (37, 20), (41, 42), (15, 42)], 5), mix(PARCHMENT, LAVENDER, .35), 2.5)
        sketch.part(soft([(28, 9), (41, 21), (15, 21)], 4), CORAL, 2.2)
        sketch.part(box(12.5, 40, 31, 8, 3.5), WOOD, 2.2)
        for x in (22.5, 33.5):
            sketch.stroke(path("M", x - 2.8, 30, "Q", x, 33, x + 2.8, 30), INK, 2)
            sketch.flat(ellipse(x + (x - 28) * .25, 35, 2, 1.3), CORAL, .6)
        sketch.stroke("M 26.5 35.5 Q 28 36.8 29.5 35.5", INK, 1.6)
    for x, lean in ((14, -5), (20, -2), (92, 2), (98, 5), (104, 8)):
        sketch.part(soft([(x - 4, 104), (x + lean, 88), (x + 4, 104)], 2), LEAF, 1.5)
    for x, y, size in ((92, 48, 9), (105, 30, 12)):
        sketch.stroke(path("M", x, y, "h", size, "l", -size, size, "h", size), mix(WOOD, INK, .3), 3)
    sketch.save("ui/nothing")


def draw():
    panels()
    ribbons()
    buttons()
    tabs()
    small_things()
    sleeping_lantern()


if __name__ == "__main__":
    draw()
