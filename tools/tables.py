#!/usr/bin/env python3
"""Writes the source files in which each TABLE() of a header is compiled. Called by every build.

    tables.py TARGET_FOLDER FOLDER...

One file for each of the folders, and only written when it changes.
"""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parent.parent
target = pathlib.Path(sys.argv[1])

for folder in sys.argv[2:]:
    includes, tables = "", set()
    for header in sorted((root / folder).rglob("*.h")):
        found = re.findall(r"^TABLE\(([\w:]+),", header.read_text(), re.MULTILINE)
        if found:
            includes += f'#include "{header.relative_to(root)}"\n'
            tables.update(found)
    text = includes + "".join(f"template void vyn::Lazy<vyn::{t}>::build();\n" for t in sorted(tables))
    path = target / folder / "tables.cpp"
    if not path.exists() or path.read_text() != text:
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text)
