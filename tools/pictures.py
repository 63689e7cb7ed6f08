#!/usr/bin/env python3
"""Draws the game's pictures. Called by every build.

    pictures.py TARGET_FOLDER

Every SVG below content/ becomes a PNG of the same name below the target folder, two pixels to a
unit. A picture is drawn once on this machine, however often it is checked out: the drawn ones are
cached by the contents of their SVG.
"""
import hashlib
import json
import os
import pathlib
import shutil
import subprocess
import sys
import threading
from concurrent.futures import ThreadPoolExecutor

content = pathlib.Path(__file__).resolve().parent.parent / "content"
target = pathlib.Path(sys.argv[1])
cache = pathlib.Path(os.environ.get("XDG_CACHE_HOME") or pathlib.Path.home() / ".cache") / "vyn-pictures"


def stamps():
    """Path below content/ -> what changes when the file does."""
    found = {}
    for folder, _, names in os.walk(content):
        for name in names:
            if name.endswith(".svg"):
                path = os.path.join(folder, name)
                status = os.stat(path)
                found[path[len(str(content)) + 1:]] = [status.st_mtime_ns, status.st_size]
    return found


def png_of(name):
    return (target / name).with_suffix(".png")


def draw(name):
    """False when the SVG is broken; the converter has then said why."""
    svg, png = content / name, png_of(name)
    cached = cache / (hashlib.md5(svg.read_bytes()).hexdigest() + ".png")
    if not cached.exists():
        # Another checkout may be drawing the same picture.
        draft = cached.with_suffix(f".{threading.get_native_id()}")
        if subprocess.run(["rsvg-convert", "--zoom", "2", svg, "-o", draft]).returncode:
            draft.unlink(missing_ok=True)
            return False
        draft.replace(cached)
    png.parent.mkdir(parents=True, exist_ok=True)
    png.unlink(missing_ok=True)
    try:
        os.link(cached, png)
    except OSError:
        shutil.copyfile(cached, png)
    return True


target.mkdir(parents=True, exist_ok=True)
cache.mkdir(parents=True, exist_ok=True)
record = target / ".stamps"
before = json.loads(record.read_text()) if record.exists() else {}
now = stamps()
if now != before:
    for name in before.keys() - now.keys():
        png_of(name).unlink(missing_ok=True)
    changed = [name for name in now if now[name] != before.get(name)]
    with ThreadPoolExecutor(int(os.environ.get("JOBS") or os.cpu_count())) as pool:
        broken = [name for name, drawn in zip(changed, pool.map(draw, changed)) if not drawn]
    if broken:
        sys.exit("Can't draw " + ", ".join(broken))
    record.write_text(json.dumps(now))
