"""A Hundred Presents: what friends give each other, and the party hall."""
from icons import *
from things import THINGS

FOLDER = "activities/1232/"

# The presents, from the smallest to the largest, and their colours.
PRESENTS = {"balloon": "#ff6f7f", "cocoa": "#e78aa8", "book": "#5f8fe0", "paired mittens": "#e8574f",
            "bouquet": "#f49ac1", "teddy": "#c98f5a", "music box": "#8a6fd6", "pendant": "#58b8c9"}


def presents():
    for number, (name, color) in enumerate(PRESENTS.items(), 1):
        icon(f"{FOLDER}party/present_{number}", lambda s: THINGS[name](s, color), folder="windows")


def draw():
    presents()


if __name__ == "__main__":
    draw()
