"""Lays the parts of a figure out on one picture, and writes it with its atlas (see src/engine/scene/skeleton_file.h).

A part is drawn around its bone: (0, 0) is the joint, x points right and y down. Each solid part
also gives a ring, "NAME.edge", that is drawn beneath the whole figure: so the figure has one heavy
outline however its parts move.
"""
import json
import struct
import subprocess
import zlib

from sketch import *

GAP = 2


def opaque_boxes(markup, columns, rows, size, least=3):
    """Where something is drawn in each cell of a grid, as (left, top, right, bottom) in units.

    What is fainter than least, of 255, doesn't count."""
    zoom = 0.5
    seen = bytes([0] * least + [1] * (256 - least))
    view = f'width="{columns * size * zoom}" height="{rows * size * zoom}" viewBox="0 0 {columns * size} {rows * size}"'
    png = subprocess.run(["rsvg-convert"], input=f'<svg xmlns="http://www.w3.org/2000/svg" {view}>{markup}</svg>'.encode(),
                         capture_output=True, check=True).stdout
    cell = int(size * zoom)
    boxes = {}
    for y, row in enumerate(alpha_rows(png)):
        if not any(row):
            continue
        for column in range(columns):
            part = row[column * cell:(column + 1) * cell].translate(seen)
            left = part.find(b"\1")
            if left < 0:
                continue
            key = (y // cell, column)
            box = boxes.setdefault(key, [cell, y % cell, 0, 0])
            box[0], box[2], box[3] = min(box[0], left), max(box[2], part.rfind(b"\1") + 1), y % cell + 1
    return {key: [value / zoom for value in box] for key, box in boxes.items()}


def alpha_rows(png):
    """The alpha of each row of an RGBA picture."""
    at, data, width = 8, b"", 0
    while at < len(png):
        length, kind = struct.unpack(">I4s", png[at:at + 8])
        if kind == b"IHDR":
            width = struct.unpack(">I", png[at + 8:at + 12])[0]
        if kind == b"IDAT":
            data += png[at + 8:at + 8 + length]
        at += length + 12
    data = zlib.decompress(data)
    stride = width * 4 + 1
    above = bytearray(width)
    for start in range(0, len(data), stride):
        way, row = data[start], bytearray(data[start + 4:start + stride:4])
        if way == 2:
            row = bytearray((a + b) & 255 for a, b in zip(row, above))
        elif way:
            left = corner = 0
            for i, up in enumerate(above):
                if way == 1:
                    guess = left
                elif way == 3:
                    guess = (left + up) // 2
                else:
                    a, b, c = abs(up - corner), abs(left - corner), abs(left + up - 2 * corner)
                    guess = left if a <= b and a <= c else up if b <= c else corner
                left = row[i] = (row[i] + guess) & 255
                corner = up
        above = row
        yield bytes(row)


def pack(sizes, wide):
    """Shelves, the tallest parts first. Gives the places and the height of the whole."""
    places, x, y, shelf = {}, GAP, GAP, 0
    for name, (width, height) in sorted(sizes.items(), key=lambda item: (-item[1][1], item[0])):
        if x + width + GAP > wide:
            x, y, shelf = GAP, y + shelf + GAP, 0
        places[name] = (x, y)
        x, shelf = x + width + GAP, max(shelf, height)
    return places, y + shelf + GAP


def write_sheet(path, parts, line=2.0, outline=2.0, largest=260, width=512):
    """parts: name -> a function that draws the part on a Sketch. Writes content/PATH.svg and .atlas.

    largest: no part is wider or higher; width: that of the whole sheet.
    """
    columns = min(8, len(parts))
    rows = -(-len(parts) // columns)
    trial = Sketch(0, 0, line, outline)
    for i, draw in enumerate(parts.values()):
        with trial.at((i % columns + .5) * largest, (i // columns + .5) * largest):
            draw(trial)
    trial.edges, trial.under = [], []
    found = opaque_boxes(trial.markup(), columns, rows, largest)

    boxes, sizes = {}, {}
    reach = math.ceil(outline)
    for i, name in enumerate(parts):
        left, top, right, bottom = (value - largest / 2 for value in found[i // columns, i % columns])
        boxes[name] = (left - 2, top - 2, right + 2, bottom + 2)
        sizes[name] = (right - left + 4, bottom - top + 4)

    sheet = Sketch(0, 0, line, outline)
    rings = {}
    for name, draw in parts.items():
        sheet.edges = []
        draw(sheet)
        if sheet.edges:
            rings[name] = sheet.edges
            left, top, right, bottom = boxes[name]
            boxes[name + ".edge"] = (left - reach, top - reach, right + reach, bottom + reach)
            sizes[name + ".edge"] = (right - left + 2 * reach, bottom - top + 2 * reach)
    places, height = pack(sizes, width)

    sheet = Sketch(width, height, line, outline)
    atlas = [f"picture {path.rsplit('/', 1)[-1]}.png"]
    for name, (x, y) in places.items():
        left, top = boxes[name][:2]
        atlas.append(" ".join([name, *map(number, (x, y, *sizes[name], -left, -top))]))
    for name, draw in parts.items():
        x, y = places[name]
        sheet.edges = []
        with sheet.at(x - boxes[name][0], y - boxes[name][1]):
            draw(sheet)
        if name in rings:
            ring = name + ".edge"
            dx = places[ring][0] - boxes[ring][0] - x + boxes[name][0]
            dy = places[ring][1] - boxes[ring][1] - y + boxes[name][1]
            sheet.add(f'<g fill="none" stroke="{INK}" transform="translate({number(dx)} {number(dy)})">{"".join(sheet.edges)}</g>')
    sheet.edges = []
    sheet.save(path.split("/", 1)[1], path.split("/", 1)[0])
    (CONTENT / f"{path}.atlas").write_text("\n".join(atlas) + "\n")


def rows(value, depth=0):
    """JSON that reads well: a line for each bone, slot and timeline."""
    space = "  " * (depth + 1)
    end = "\n" + "  " * depth
    if isinstance(value, dict) and value and depth < 4 and any(isinstance(item, (dict, list)) for item in value.values()):
        return "{\n" + ",\n".join(f"{space}{json.dumps(key)}: {rows(item, depth + 1)}" for key, item in value.items()) + end + "}"
    if isinstance(value, list) and value and isinstance(value[0], dict):
        return "[\n" + ",\n".join(space + json.dumps(item) for item in value) + end + "]"
    return json.dumps(value)


def write_figure(path, figure):
    (CONTENT / f"{path}.json").write_text(rows(figure) + "\n")
