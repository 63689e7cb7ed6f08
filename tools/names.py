"""Turns the lists in src/base/names into C++ headers. Called when the build is configured.

    names.py SOURCE_FOLDER TARGET_FOLDER

A header is only written when it changes, so that a new member builds again just what reads it.
"""
import pathlib
import re
import sys

source, target = map(pathlib.Path, sys.argv[1:])


def read(path):
    """Families in the order of the file: name -> {member: number}."""
    families, members = {}, {}
    for number, line in enumerate(path.read_text().splitlines(), 1):
        text = line.split("#")[0].rstrip()
        if not text:
            continue
        words = text.split()
        if path.name == "enums.txt" and not text[0].isspace():
            members = families.setdefault(words[0], {})
            continue
        value = int(words[1], 0) if len(words) > 1 else len(members) + 1
        twin = next((name for name, known in members.items() if known == value), None)
        if twin and words[2:] != ["again"]:
            sys.exit(f"{path}:{number}: {words[0]} and {twin} are both {value}; "
                     f"if that is right, write '{words[0]} {value} again'")
        if not re.fullmatch(r"[A-Za-z_]\w*", words[0]) or words[0] in members:
            sys.exit(f"{path}:{number}: '{words[0]}' isn't a valid name, or appears twice")
        members[words[0]] = value
    return families or {path.stem: members}


def write(name, text):
    path = target / name
    if not path.exists() or path.read_text() != text:
        path.write_text(text)


target.mkdir(parents=True, exist_ok=True)
lookup = []
for path in sorted(source.glob("*.txt")):
    for family, members in read(path).items():
        body = "".join(f"    {name} = {value},\n" for name, value in members.items())
        write(f"{family}.h", f"#pragma once\nnamespace vyn {{\nstruct {family} {{\n  enum Value : int {{\n{body}  }};\n}};\n}}  // namespace vyn\n")
        rows = "".join(f'    {{"{family}", "{name}", {value}}},\n' for name, value in members.items())
        lookup.append(rows)
write("lookup.inc", "".join(lookup))
