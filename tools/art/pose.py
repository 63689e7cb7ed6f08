"""Stands a figure up as its skeleton says: for portraits, and to look at a body without building the game.

    tools/art/pose.py croaker            all kinds of this body at rest       -> /tmp/croaker.png
    tools/art/pose.py croaker run dead   one of them through these animations -> /tmp/croaker_run.png
    tools/art/pose.py                    every body, and as a black shape     -> /tmp/bodies.png
"""
import json
import subprocess
import sys

from sheet import *

EASES = {"linear": lambda s: s, "in": lambda s: s * s, "out": lambda s: 1 - (1 - s) ** 2, "step": lambda s: 0,
         "over": lambda s: 1 + 2.70158 * (s - 1) ** 3 + 1.70158 * (s - 1) ** 2, "smooth": lambda s: s * s * (3 - 2 * s)}


def skeleton(path, own=None):
    """Bones, slots and animations of a skeleton and all that it is like."""
    own = own or json.loads((CONTENT / f"{path}.json").read_text())
    whole = skeleton(own["like"]) if "like" in own else {"bones": {}, "slots": {}, "animations": {}}
    for key in ("bones", "slots"):
        for item in own.get(key, []):
            whole[key][item["name"]] = {**whole[key].get(item["name"], {}), **item}
    whole["animations"].update(own.get("animations", {}))
    return whole


def value_at(keys, time, end):
    """What a timeline says at a time; after its last key it stays, or goes on to its first with a cycle."""
    before = next((key for key in reversed(keys) if key[0] <= time), None)
    after = next((key for key in keys if key[0] > time), None)
    if before and not after and end:
        after = [end, *keys[0][1:]]
    if before is None or after is None or isinstance(before[1], str):
        still = (before or keys[0])[1:]
        return still[:1] if isinstance(still[0], str) else [value for value in still if not isinstance(value, str)]
    way = after[-1] if isinstance(after[-1], str) else "smooth"
    share = EASES.get(way, EASES["smooth"])((time - before[0]) / (after[0] - before[0]))
    return [a + (b - a) * share for a, b in zip(before[1:], after[1:]) if not isinstance(a, str) and not isinstance(b, str)]


def pose(pen, figure, bones, animation="", time=0.0, mood="calm"):
    """Draws a figure's parts with its feet at (0, 0). `bones`: what skeleton() gives."""
    moves = bones["animations"].get(animation, {})
    end = moves.get("length") if moves.get("cycle") else None
    places = {}
    for name, bone in bones["bones"].items():
        track = {channel: value_at(keys, time, end) for channel, keys in moves.get("bones", {}).get(name, {}).items()}
        (x, y), turn, scale = bone.get("at", (0, 0)), bone.get("turn", 0), bone.get("scale", (1, 1))
        move, grown = track.get("move", (0, 0)), track.get("scale", [1])
        angle = math.radians(turn + track.get("turn", [0])[0])
        cos, sin, sx, sy = math.cos(angle), math.sin(angle), scale[0] * grown[0], scale[1] * grown[-1]
        here = Place(cos * sx, sin * sx, -sin * sy, cos * sy, x + move[0], -y - move[1])
        places[name] = here.within(places[bone["in"]]) if "in" in bone else here
    shown = []
    for slot in bones["slots"].values():
        track = moves.get("slots", {}).get(slot["name"], {})
        picture, depth, alpha = slot.get("picture"), slot.get("depth", 0), slot.get("alpha", 1)
        if slot["name"] == "face" and not animation:
            picture = mood
        if "picture" in track:
            picture = value_at(track["picture"], time, None)[0]
        if "alpha" in track:
            alpha = value_at(track["alpha"], time, end)[0]
        if "depth" in track:
            depth = value_at(track["depth"], time, None)[0]
        if picture and alpha > .05:
            shown.append((depth, len(shown), picture, places[slot["bone"]], alpha))
    parts = figure.parts()
    for _, _, picture, at, alpha in sorted(shown, key=lambda part: part[:2]):
        if picture in parts and abs(at.values[0] * at.values[3] - at.values[1] * at.values[2]) > 1e-4:
            with pen.on(at):
                if alpha < 1:
                    with pen.veil(round(alpha, 2)):
                        parts[picture](pen)
                else:
                    parts[picture](pen)


def sheet_of(file, shots, wide=190, high=230, columns=8, ground="#b9c7a0"):
    """shots: functions that draw on a pen whose (0, 0) is the ground below a figure."""
    rows = -(-len(shots) // columns)
    sheet = Sketch(wide * min(columns, len(shots)), high * rows, 1.9, 1.5)
    sheet.flat(box(0, 0, sheet.width, sheet.height), ground)
    for i, shot in enumerate(shots):
        with sheet.above(), sheet.at(wide * (i % columns + .5), high * (i // columns + 1) - 26):
            shot(sheet)
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{sheet.width}" height="{sheet.height}">{sheet.markup()}</svg>'
    subprocess.run(["rsvg-convert", "--zoom", "1.25", "-o", file], input=svg.encode(), check=True)
    print(file)


if __name__ == "__main__":
    import monsters
    kinds = monsters.kinds()
    name, animation = (sys.argv[1:] + ["", ""])[:2]
    if not name:
        firsts = list({kind.body: kind for kind in reversed(kinds)}.values())[::-1]
        def black(kind):
            def shot(pen):
                pen.add('<filter id="black"><feColorMatrix values="0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 1 0"/></filter>')
                with pen.above(), pen.at(size=.55):
                    kind.pose(pen)
                pen.body.append(f'<g filter="url(#black)">{pen.body.pop()}</g>')
            return shot
        sheet_of("/tmp/bodies.png", [kind.pose for kind in firsts] + [black(kind) for kind in firsts], columns=len(firsts))
    elif animation:
        kind = next(kind for kind in kinds if name in kind.names)
        shots = []
        for track in sys.argv[2:]:
            length = kind.bones()["animations"][track]["length"]
            shots += [lambda pen, at=length * i / 10, track=track: kind.pose(pen, track, at) for i in range(10)]
        sheet_of(f"/tmp/{name}_{animation}.png", shots, columns=10)
    else:
        sheet_of(f"/tmp/{name}.png", [kind.pose for kind in kinds if name in kind.names])
