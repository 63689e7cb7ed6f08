"""Draws every picture again: python3 tools/art/all.py. Only files whose content changes are written."""
from importlib import import_module
from pathlib import Path

SOUNDS = ("sounds", "voices")  # take minutes, and are played by their own scripts

for script in sorted(Path(__file__).parent.glob("*.py")):
    if script.stem == "all" or script.stem.endswith(SOUNDS):
        continue
    part = import_module(script.stem)
    if hasattr(part, "draw"):
        part.draw()
