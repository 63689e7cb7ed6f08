"""The bodies that enemies have: a file each, with a class of the same name."""
import importlib
from pathlib import Path


def all_bodies():
    """name -> its class."""
    names = sorted(file.stem for file in Path(__file__).parent.glob("*.py") if file.stem not in ("__init__", "monster"))
    return {name: getattr(importlib.import_module(f"bodies.{name}"), name.capitalize()) for name in names}
