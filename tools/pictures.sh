#!/usr/bin/env bash
# Draws the game's pictures: every SVG below content/ becomes a PNG of the same name below the
# target folder, two pixels to a unit. Only what has changed is drawn again.
#   tools/pictures.sh TARGET_FOLDER
set -euo pipefail
target=$(realpath -m "$1")
cd "$(dirname "$0")/../content"
find . -name '*.svg' -printf '%h\0' | sort -zu | (mkdir -p "$target" && cd "$target" && xargs -0 -r mkdir -p)
find . -name '*.svg' -printf '%P\n' | while read -r picture; do
  png=$target/${picture%.svg}.png
  [ "$png" -nt "$picture" ] || printf '%s\0%s\0' "$picture" "$png"
done | xargs -0 -r -n 2 -P "$(nproc)" sh -c 'rsvg-convert --zoom 2 "$0" -o "$1.new" && mv "$1.new" "$1"'
