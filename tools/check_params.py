#!/usr/bin/env python3
"""Fails on a key that is sent to a window and that its code doesn't read, and on one that is read and that nobody
sends: a misspelt key is silently 0."""
import collections
import fnmatch
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent

# Keys that may lack their other half, and why.
KNOWN = {
    "attacker* defender*": "the window makes these names of the side and the field",
    "callbackParams awaken_not_show change_height default_id firstIn getInfo hide_counts isAll loaded nextGuideID noBlock"
    " nodeSize no_click_avatar showGuide show_region split": "an option that the window offers and no caller needs yet",
    "is_push": "the offers that the game makes have a window of their own",
    "addBuffHeros add_buff_ids xixueBuff": "no challenge of the trials helps its fighters yet",
}

OPENING = re.compile(r"\b(?:openWindow|openAnnotherWindow|openFeature)\(")


def code_in(folder):
    return {path.relative_to(ROOT / folder).as_posix(): re.sub(r"//[^\n]*", "", path.read_text())
            for path in sorted((ROOT / folder).rglob("*")) if path.suffix in (".h", ".cpp")}


SOURCES = code_in("src")
ALL = "\n".join(SOURCES.values())


def arguments(text, start):
    """What stands between the bracket before `start` and its partner, split at the commas."""
    found, depth, begin = [], 0, start
    for token in re.finditer(r'"(?:\\.|[^"\\])*"|[][(){},]', text[start:]):
        place = start + token.start()
        if token[0] in "([{":
            depth += 1
        elif token[0] == "," and depth == 0 or token[0] in ")]}" and depth == 0:
            found.append(text[begin:place].strip())
            begin = place + 1
            if token[0] != ",":
                break
        elif token[0] in ")]}":
            depth -= 1
    return found


def keys_of(params):
    """Those of {{"id", 5}, {"name", {{"first", "A"}}}} without the inner ones, and of what .set() adds."""
    entries = arguments(params, 1) if params.startswith("{") else []
    keys = [match[1] for entry in entries if (match := re.match(r'\{\s*"(\w+)",', entry))]
    return set(keys) | set(re.findall(r'\.set\(\s*"(\w+)"', params))


def classes():
    """The classes that each window may be made of."""
    made_of = collections.defaultdict(set)
    for path in (ROOT / "content/tables").rglob("window*.tsv"):
        rows = [line.split("\t") for line in path.read_text().split("\n") if line and line[0] != "#"]
        if rows and rows[0][:2] == ["win_name", "class"]:
            for row in rows[1:]:
                made_of[row[0]].add(row[1])
    variant = r'Registered<WindowVariant>[^;]*?(?:\.window = |\{)\s*("\w+"|WindowName::\w+),.*?make<(\w+)>'
    for window, name in re.findall(variant, ALL, re.S):
        made_of[window_name(window)].add(name)
    return made_of


CONSTANTS = dict(re.findall(r'(\w+) = "(\w+)"', SOURCES["base/names/window_names.h"]))


def window_name(written):
    return CONSTANTS.get(written.split("::")[-1], written.strip('"'))


def folders():
    """The folders of each class, with those of what it derives from and includes."""
    home, bases = {}, collections.defaultdict(set)
    for file, text in SOURCES.items():
        for name, parents in re.findall(r"^(?:class|struct) (\w+)(?: final)?(?:\s+: ([^{;]*))?\s+\{", text, re.M):
            home[name] = file
            bases[name].update(re.findall(r"\b[A-Z]\w+", parents))
    near = {file: {file.rpartition("/")[0]} | {include.rpartition("/")[0] for include in
                   re.findall(r'^#include "(game/[^"]+)"', text, re.M)} for file, text in SOURCES.items()}

    def of(name, seen=()):
        if name not in home or name in seen or name in ("BaseWindow", "LayoutHost", "Node"):
            return set()
        return near[home[name]].union(*(of(parent, (*seen, name)) for parent in bases[name]))
    return {name: of(name) for name in home}


def words_by_folder():
    """The strings of each folder, without the keys that it only sends."""
    words = collections.defaultdict(set)
    for file, text in SOURCES.items():
        received = re.sub(r'\{\s*"\w+",(?!\s*")|\.set\(\s*"\w+"', "", text)
        words[file.rpartition("/")[0]].update(re.findall(r'"(\w+)"', received))
    return words


def unread():
    made_of, behind, words = classes(), folders(), words_by_folder()
    everywhere = set().union(*words.values())
    del made_of["battle_select_team"]  # which hands its params on to the fight
    for file, text in SOURCES.items():
        for opening in OPENING.finditer(text):
            window, *more = arguments(text, opening.end())
            names = made_of.get(window_name(window), ())
            near = {folder for name in names for folder in behind.get(name, ())}
            read = set().union(words["base/windows"], *(words[folder] for folder in near)) if near else everywhere
            for key in keys_of(more[0]) - read if more else ():
                yield key, f"src/{file}: the window {window_name(window)} never reads the param \"{key}\""


def unsent():
    asks = re.compile(r'\b\w*params_?(?:\[|\.has\()"(\w+)"')
    tables = "".join(path.read_text() for path in (ROOT / "content/tables").rglob("*")
                     if path.name in ("walks.txt", "battle_end.tsv"))
    others = "\n".join([asks.sub("", ALL), *code_in("server").values()])
    sent = set(re.findall(r'"(\w+)"', others) + re.findall(r"\w+", tables))
    for file, text in SOURCES.items():
        for key in sorted(set(asks.findall(text)) - sent):
            yield key, f"src/{file}: reads the param \"{key}\", which nothing sends"


if __name__ == "__main__":
    known = " ".join(KNOWN).split()
    sys.exit("\n".join(sorted({fault for key, fault in [*unread(), *unsent()]
                               if not any(fnmatch.fnmatch(key, one) for one in known)})) or None)
