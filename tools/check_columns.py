#!/usr/bin/env python3
"""Lists the columns that the code reads and no row fills: a rule behind one of them never runs.

    check_columns.py          called by ./test; fails for one that has neither a row nor a reason
    check_columns.py --list   all of them, as tables name them

The reasons stand in content/tables/EMPTY_COLUMNS.txt.
"""
import collections
import fnmatch
import pathlib
import re
import sys
from string import digits

root = pathlib.Path(__file__).resolve().parent.parent
reasons = root / "content/tables/EMPTY_COLUMNS.txt"


class Source:
    """A file of code, with the words in it and what it calls."""

    def __init__(self, path):
        self.text = re.sub(r"//[^\n]*", "", path.read_text())
        self.words = set(re.findall(r"\w+", self.text))
        self.calls = set(re.findall(r"\b(\w+)\(", self.text))


def filled():
    """The columns of each table that have a cell, by the table's name."""
    columns = collections.defaultdict(set)
    for path in (root / "content/tables").rglob("*.tsv"):
        lines = [l for l in path.read_text().split("\n") if l and not l.startswith("#")]
        if not lines:
            continue
        names = lines[0].split("\t")
        for line in lines[1:]:
            columns[path.name.split(".")[0]].update(
                name for name, cell in zip(names, line.split("\t")) if cell.strip())
    return columns


Struct = collections.namedtuple("Struct", "name base body maker")


def structs(text, outer=None):
    """All structs in a text; one that lies within another is made by that one."""
    for indent, name, base, body in re.findall(
            r"^( *)(?:struct|class) (\w+)(?: : (?:public )?(\w+)[^{\n]*)? \{ *\n(.*?)\n\1\}[^\n]*;",
            text, re.S | re.M):
        inner = list(structs(body, outer or name))
        for table in inner:
            body = body.replace(table.body, "")
        yield Struct(name, base, body, outer)
        yield from inner


def empty():
    sources = [Source(path) for folder in ("src", "server")
               for path in sorted((root / folder).rglob("*")) if path.suffix in (".h", ".cpp")]
    rows = filled()
    numbered = collections.defaultdict(list)  # "prize1" and "prize2" are read as "prize"
    for name in rows:
        numbered[name.rstrip(digits)].append(name)
    variables = collections.defaultdict(set)
    for source in sources:
        for name, variable in re.findall(r"^TABLE\((\w+), (\w+)\)", source.text, re.M):
            variables[name].add(variable)
    found = [table for source in sources for table in structs(source.text)]
    bodies = {table.name: table.body for table in found}
    heirs = collections.defaultdict(list)
    for table in found:
        heirs[table.base].append(table)

    def family(table):
        yield table
        for heir in heirs[table.name]:
            yield from family(heir)

    for table in found:
        if "{this, " not in table.body:
            continue
        # A common name such as "icon" counts only where one of these tables is mentioned.
        names = [name for member in family(table) for name in (member.name, member.maker) if name]
        spoken = set(names).union(*(variables[name] for name in names))
        users = [user for user in sources if spoken & user.words]
        made = "".join([bodies[name] for name in names if name in bodies] +
                       [text for name in names for user in users
                        for text in re.findall(rf"{name}::{name}\(\).*?\n}}", user.text, re.S)])
        tables = [file for name in re.findall(r'(?:\w[({]|= )"(\w+)"', made)
                  for file in numbered.get(name, [name]) if file in rows]
        renamed = {new: old for old, new in re.findall(r'\{"(\w+)", "(\w+)"\}', made)}
        cells = set().union(*(rows[name] for name in tables))
        if not cells:
            continue
        for line in table.body.split(";"):
            if "NumberedColumn" in line:
                continue
            for member, column in re.findall(r'\b(\w+)\{this, "(\w+)"', line):
                isFilled = {column, renamed.get(column)} & cells
                isRead = f"&{member}" in table.body or any(member in user.calls for user in users)
                if isRead and not isFilled:
                    yield f"{tables[0].rstrip(digits)}.{column}"


def main():
    found = sorted(set(empty()))
    if "--list" in sys.argv:
        return print("\n".join(found))
    known = [l.split(":")[0].split() for l in reasons.read_text().split("\n") if l and l[0] != "#"]
    patterns = [pattern for line in known for pattern in line]
    missing = [c for c in found if not any(fnmatch.fnmatch(c, p) for p in patterns)]
    if missing:
        sys.exit("The code reads these columns, but no row has a value there. Add one, or give the reason in "
                 f"{reasons.relative_to(root)}:\n  " + "\n  ".join(missing))


if __name__ == "__main__":
    main()
