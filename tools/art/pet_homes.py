"""What pets live in, by the item that brings it; the pet stands in front."""
from scenes import *

WIDTH, HEIGHT = 560, 420


def lantern_loft(scene):
    """Below the roof: planks, rafters, a round window on the night, and lanterns."""
    scene.wash(box(0, 0, WIDTH, HEIGHT, 28), "#6b4a6e", "#a9683f")
    for x in range(56, WIDTH, 56):
        scene.stroke(path("M", x, 6, "V 300"), "#4b3157", 2.4, .55)
    scene.part(circle(280, 118, 74), darker(WOOD, .1), 5, 2)
    scene.wash(circle(280, 118, 60), "#27325f", "#6a63ad")
    moon(scene, 302, 100, 20)
    for x, y, size in ((246, 92, 7), (262, 142, 5), (314, 148, 6)):
        scene.flat(sparkle(x, y, size), "#fff3c0")
    scene.rope(path("M 280 60 V 176 M 222 118 H 338"), WOOD, 5, 1.4)
    for x, side in ((0, 1), (WIDTH, -1)):
        scene.rope(path("M", x + side * 16, 214, "L", x + side * 196, 12), WOOD, 20, 2)
    scene.wash(path("M 0 300 H 560 V 392 Q 560 420 532 420 H 28 Q 0 420 0 392 Z"), "#c98a58", "#8a5638")
    for y in (326, 362):
        scene.stroke(path("M 8", y, "H 552"), "#5a3328", 2.2, .5)
    scene.part(ellipse(280, 356, 176, 38), CORAL, 4, 2)
    scene.part(ellipse(280, 354, 130, 25), "#ffe0a8", 2, 1, 1.4, False)
    for x, y, size in ((92, 150, 1.25), (468, 150, 1.25), (160, 76, .9), (400, 76, .9)):
        scene.stroke(path("M", x, 8, "V", y), "#4b3157", 3)
        scene.glow(x, y + 20 * size, 90 * size, GOLD, .5)
        scene.part(box(x - 17 * size, y, 34 * size, 42 * size, 12), "#ffcf5e", 4, 2)
        for cap in (y - 5 * size, y + 39 * size):
            scene.part(box(x - 12 * size, cap, 24 * size, 8 * size, 3), "#b5533c", 1.5, 1, 1.5)
    flower_pot(scene, 492, 330, .9, (CORAL, "#fff0e0", GOLD), 3)


def draw():
    for item, home in ((50123011, lantern_loft),):
        scene = Sketch(WIDTH, HEIGHT, 2.2, 0)
        home(scene)
        scene.save(f"pet_homes/{item}")


if __name__ == "__main__":
    draw()
