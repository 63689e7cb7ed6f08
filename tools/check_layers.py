#!/usr/bin/env python3
"""Fails on an include that breaks the include rule of ARCHITECTURE.md, on code that changes the bag directly, on a field
added to the shared misc.h, on a class defined twice, and on foreign punctuation."""
import re
import sys
from pathlib import Path

SOURCES = Path(__file__).resolve().parent.parent / "src"

# From the bottom up. Folders on one line may include each other.
LAYERS = [
    "engine/core", "engine/files", "engine/device", "engine/network", "engine/graphics",
    "engine/scene", "engine/widgets", "engine/pch.h",
    "base names",
    "game/state",
    "game/ui",
    "game/guide game/home game/battle",
    "game/heroes game/items game/modes game/shops game/tasks game/arenas game/social game/guild"
    " game/coop game/campus game/activities game/start",
    "game/events",
    "dev",
    "desktop",
]
# The rules of a fight are also played where nothing is shown: on the server and in tests.
SHOWN = ("engine/graphics", "engine/scene", "engine/widgets", "base/windows", "base/widgets",
         "base/pictures", "base/figures", "game/ui", "game/guide", "game/home", "game/battle")


def lies_in(path, folder):
    return path == folder or path.startswith(folder + "/")


def layer_of(path):
    return next((number for number, folders in enumerate(LAYERS)
                 if any(lies_in(path, folder) for folder in folders.split())), None)


def event_of(path):
    return path.split("/")[2:4] if lies_in(path, "game/events") else None


def fault_of(file, included):
    if layer_of(included) is None:
        return "isn't part of the client"
    if layer_of(included) > layer_of(file):
        return "is in a higher layer (see the include rule in ARCHITECTURE.md)"
    if event_of(included) not in (None, event_of(file)) and not lies_in(included, "game/events/common"):
        return "belongs to another event"
    if (lies_in(file, "game/battle/rules") and not lies_in(included, "game/battle/rules")
            and any(lies_in(included, folder) for folder in SHOWN)):
        return "draws on the screen, but the rules of a fight also run on the server"
    return None


def faults():
    for path in sorted(SOURCES.rglob("*")):
        if path.suffix not in (".h", ".cpp"):
            continue
        file = path.relative_to(SOURCES).as_posix()
        if layer_of(file) is None:
            yield f"src/{file}: its folder is missing from LAYERS in tools/check_layers.py"
            continue
        for included in re.findall(r'^#include "([^"]+)"', path.read_text(), re.MULTILINE):
            if fault := fault_of(file, included):
                yield f"src/{file}: {included} {fault}"


def strays():
    """Deleting an event's folder removes the event: nothing else mentions its activity."""
    users = {}
    for path in sorted(SOURCES.rglob("*")):
        if path.suffix in (".h", ".cpp"):
            for name in set(re.findall(r"\bActivities::(\w+)", path.read_text())):
                users.setdefault(name, []).append(path.relative_to(SOURCES).as_posix())
    for name, files in users.items():
        if any(lies_in(file, "game/events") for file in files):
            for file in files:
                if not lies_in(file, "game/events"):
                    yield f"src/{file}: only its event's folder may use Activities::{name}"


# Who may change the bag without a request or a fight that says so.
BAG_KEEPERS = {
    "game/state/backpack": "the bag itself",
    "game/state/player": "where all that the server grants comes in, and what has run out goes",
    "game/state/hero/equip_plan.cpp": "the server decides which slots it fills, and the hero tells",
    "game/home/profile/avatars.cpp": "faces and frames whose days are over",
    "game/battle/modes/fight_rewards.cpp": "what a fight brings",
}


def hands_in_the_bag():
    """Requests say what they cost and bring, and a fight's result adds to its `rewards`, so that it counts also when
    the window has closed. Only what the server pushes goes into it directly."""
    touch = re.compile(r"(?<!::)(?:handleRewards(?:WithoutShow)?|addHeroWithHeroInfo)\("
                       r"|(?:getBackpack\(\)|\bbag)\.(?:add|remove|del|set|populate)\w*\(")
    for path in sorted((SOURCES / "game").rglob("*.cpp")):
        file = path.relative_to(SOURCES).as_posix()
        if any(lies_in(file, keeper) for keeper in BAG_KEEPERS):
            continue
        for part in re.split(r"\n\n(?=\S)", path.read_text()):
            if not re.search(r"\b(?:OnPush|OnRecharge|const Value& push)\b", part):
                for call in touch.findall(part):
                    yield (f"src/{file}: {call}...) changes the bag directly; let the request say what it costs and "
                           "grants, or add it to the fight's rewards")


def numbers_for_all():
    """A field of misc.h rebuilds most of the program, so a feature's numbers are a MiscRows of its own."""
    fields = re.findall(r'\w+ =\s*\w+\(\s*"', (SOURCES / "base/tables/misc.h").read_text().split("struct MiscTable")[1])
    if len(fields) > 613:
        yield "src/base/tables/misc.h: too many fields; put new ones into a MiscRows in their feature's folder"


def classes_of(text):
    """The full names of the classes that a file defines outside of unnamed namespaces."""
    namespaces = []
    for line in text.splitlines():
        if opened := re.fullmatch(r"namespace ?([\w:]*) \{", line):
            namespaces.append(opened[1])
        elif line.startswith("}  // namespace"):
            del namespaces[-1:]
        elif defined := re.match(r"(?:class|struct|enum class) (\w+)(?: final)?(?: : .*| \{.*)$", line):
            if "" not in namespaces:
                yield "::".join(namespaces + [defined[1]])


def namesakes():
    """The linker takes two classes of one name for the same, and the program crashes much later."""
    first = {}
    for folder in ("src", "server", "walks", "tests"):
        for path in sorted((SOURCES.parent / folder).rglob("*")):
            if path.suffix in (".h", ".cpp"):
                file = path.relative_to(SOURCES.parent)
                for name in classes_of(path.read_text()):
                    if first.setdefault(name, file) != file:
                        yield f"{file}: {name} is already defined in {first[name]}"


def foreign_marks():
    """Texts are English, and so is what the code puts between them."""
    for folder in ("src/base", "src/game", "server"):
        for path in sorted((SOURCES.parent / folder).rglob("*")):
            if path.suffix in (".h", ".cpp"):
                for mark in sorted(set(re.findall("[\u3000-\u303f\uff00-\uffef]", path.read_text()))):
                    yield f"{path.relative_to(SOURCES.parent)}: {mark} isn't English punctuation"


if __name__ == "__main__":
    sys.exit("\n".join([*faults(), *strays(), *hands_in_the_bag(), *numbers_for_all(), *namesakes(),
                        *foreign_marks()]) or None)
