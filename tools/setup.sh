# Sourced by ./play and ./test: installs what is missing and builds.
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export JOBS=${JOBS:-$(nproc)}

install_packages() {
  local installed missing
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
  missing=$(grep -vxF "$installed" packages.txt) || return 0
  local as_root=()
  if [ "$(id -u)" != 0 ]; then
    as_root=(sudo)
    if ! command -v sudo > /dev/null; then
      echo "Some packages are missing. Ask an administrator to run:"
      echo "  apt-get install" $missing
      return 1
    fi
  fi
  echo Installing: $missing
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq $missing > /dev/null
}

# build quick|release|sanitize TARGET...
# Sets `folder` to where the targets are. Without a terminal it prints only what went wrong.
build() {
  local kind=$1 options
  shift
  folder=${BUILD:-build}/$kind
  case $kind in
    quick) options=(-DCMAKE_BUILD_TYPE=Debug) ;;
    release) options=(-DCMAKE_BUILD_TYPE=Release) ;;
    sanitize) options=(-DCMAKE_BUILD_TYPE=Debug -DSANITIZE=ON) ;;
  esac
  # A second build in this folder waits for the first.
  mkdir -p "$folder"
  local lock
  exec {lock}> "$folder/lock"
  flock "$lock"
  # In a copied or moved checkout, CMake's cache still names the old folder.
  if [ ! -f "$folder/build.ninja" ] ||
      ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt"; then
    cmake --fresh -S . -B "$folder" -G Ninja "${options[@]}" > /dev/null
  fi
  local editors=${BUILD:-build}/compile_commands.json
  if [ $kind = quick ] && [ "$folder/build.ninja" -nt "$editors" ]; then
    tools/compile_commands.py "$folder" "$editors"
  fi
  if [ -t 1 ]; then
    ninja -C "$folder" -j "$JOBS" "$@"
  elif ! ninja -C "$folder" -j "$JOBS" --quiet "$@" > "$folder/build.log" 2>&1; then
    # Without the command lines and CMake's chatter.
    grep -vE '^(-- |: && |[^ ]*/tools/compile\.sh )' "$folder/build.log"
    return 1
  fi
  exec {lock}>&-
}
