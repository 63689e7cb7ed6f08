#!/usr/bin/env python3
"""Fails when a changed source or header doesn't compile by itself. ./test has to have built before.

The build compiles the files of a folder together, so a missing include goes unnoticed until an editor opens the file.
It checks the files that differ from origin/main (or main, without an origin), committed or not: none in a clean checkout.
"""
import json
import os
import re
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent


def git(words):
    return subprocess.run("git " + words, shell=True, cwd=ROOT, capture_output=True, text=True).stdout.split()


def changed():
    # origin/main comes first, since work on main itself is committed but not pushed yet.
    base = git("merge-base HEAD origin/main") or git("merge-base HEAD main") or ["HEAD"]
    files = git("diff --name-only --diff-filter=d " + base[0]) + git("ls-files --others --exclude-standard")
    return [str(ROOT / file) for file in files if file.endswith((".cpp", ".h"))]


def errors_of(file, commands):
    # A header or a new file is compiled with the flags of its nearest neighbour.
    like = max(commands, key=lambda entry: len(os.path.commonprefix([entry["file"], file])))
    source = file if file.endswith(".cpp") else f"-include {file} -x c++ /dev/null"
    command = re.sub(" -MD .* -c .*", " -fsyntax-only " + source, like["command"])
    return subprocess.run(command, shell=True, cwd=like["directory"], capture_output=True, text=True).stderr


if __name__ == "__main__":
    commands = json.loads((ROOT / os.environ.get("BUILD", "build") / "compile_commands.json").read_text())
    with ThreadPoolExecutor(int(os.environ.get("JOBS", os.cpu_count()))) as pool:
        sys.exit("\n".join(filter(None, pool.map(lambda file: errors_of(file, commands), changed()))) or None)
