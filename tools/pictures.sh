#!/usr/bin/env bash
# Draws the game's pictures: every SVG below content/ becomes a PNG of the same name below the
# target folder, two pixels to a unit. A picture is drawn once on this machine, however often it
# is checked out: the drawn ones are kept by the contents of their SVG.
#   tools/pictures.sh TARGET_FOLDER
set -euo pipefail
target=$(realpath -m "$1")
export drawn=${XDG_CACHE_HOME:-$HOME/.cache}/vyn-pictures
mkdir -p "$target" "$drawn"
cd "$(dirname "$0")/../content"

sums=$target/.sums
find . -name '*.svg' -print0 | sort -z | xargs -0 -r md5sum > "$sums.new"
# Only lines that are new since the last time.
{ [ -f "$sums" ] && comm -13 <(sort "$sums") <(sort "$sums.new") || cat "$sums.new"; } |
  while read -r sum picture; do
    png=${picture#./}
    printf '%s\0%s\0%s\0' "$sum" "$picture" "$target/${png%.svg}.png"
  done | xargs -0 -r -n 3 -P "${JOBS:-$(nproc)}" sh -c '
    mkdir -p "$(dirname "$2")"
    if [ ! -f "$drawn/$0.png" ]; then
      rsvg-convert --zoom 2 "$1" -o "$drawn/$0.$$" && mv "$drawn/$0.$$" "$drawn/$0.png"
    fi
    ln -f "$drawn/$0.png" "$2" 2>/dev/null || cp "$drawn/$0.png" "$2"'
mv "$sums.new" "$sums"
