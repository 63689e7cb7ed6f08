# Sourced by the two commands: installs what is missing and builds.
cd "$(dirname "${BASH_SOURCE[0]}")/.."

install_packages() {
  local missing=() package
  while read -r package; do
    dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
  done < packages.txt
  [ ${#missing[@]} = 0 ] && return
  echo "Installing: ${missing[*]}"
  local as_root=()
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}" > /dev/null
}

# build FOLDER TARGET [CMAKE OPTION...]
build() {
  local folder=$1 target=$2
  shift 2
  [ -f "$folder/build.ninja" ] || cmake -S . -B "$folder" -G Ninja "$@" > /dev/null
  cmake --build "$folder" --target "$target" ${JOBS:+-j "$JOBS"}
}
