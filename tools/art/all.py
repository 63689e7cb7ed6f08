"""Draws every picture anew: python3 tools/art/all.py. Only files whose content changes are written."""
from importlib import import_module
from pathlib import Path

SOUNDS = "sounds"  # take minutes, and are played by their own script

for script in sorted(Path(__file__).parent.glob("*.py")):
    if script.stem in ("all", SOUNDS):
        continue
    part = import_module(script.stem)
    if hasattr(part, "draw"):
        part.draw()
