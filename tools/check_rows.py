#!/usr/bin/env python3
"""Fails when a table that a script of tools/art writes from other rows no longer matches them. Called by ./test."""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parent / "art"))
sys.dont_write_bytecode = True

import monsters
import people
import rows

failed = False
for script in (monsters, people):
    for file in rows.outdated(script.tables()):
        print(f"content/tables/{file} is out of date; run python3 tools/art/{script.__name__}.py")
        failed = True
sys.exit(failed)
