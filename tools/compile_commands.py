#!/usr/bin/env python3
"""Tells editors how each source is compiled: compile_commands.py BUILD_FOLDER FILE

The files of a folder are compiled together, so the build's own list names only batches. Here each
source has an entry with its batch's flags. The precompiled header is included as text: an editor's
compiler may be another one, and the header just edited.
"""
import json
import os
import re
import subprocess
import sys

build, result = sys.argv[1:]
commands = json.loads(subprocess.check_output(["ninja", "-C", build, "-t", "compdb"]))
root = os.getcwd()
entries = []
for entry in commands:
    source, command = entry["file"], entry["command"]
    if not source.endswith(".cpp") or " -c " not in command:
        continue
    command = re.sub(r"^\S*/compile\.sh ", "", command)
    command = re.sub(r"-Xclang -include-pch -Xclang (\S+)\.pch", r"-include \1", command)
    sources = [source]
    if "/batches/" in source and os.path.exists(source):
        with open(source) as batch:
            sources = re.findall(r'#include "(.+\.cpp)"', batch.read())
    for each in sources:
        path = os.path.join(root, each)
        entries.append({"directory": entry["directory"], "file": path,
                        "command": command.replace(source, path)})
with open(result, "w") as file:
    json.dump(entries, file, indent=1)
