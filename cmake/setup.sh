# Sourced by ./play and ./test: what both do first. Stands in the project's folder afterwards.
cd "$(dirname "$0")" || exit 1

# Installs what is missing of packages.txt. Only this step needs root.
install_packages() {
  local missing=() package root=()
  for package in $(grep -v '^#' packages.txt); do
    [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return
  [ "$(id -u)" -eq 0 ] || root=(sudo)
  echo "Installing ${missing[*]}"
  "${root[@]}" apt-get update -qq
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET [TARGET...]: silent where nothing is to do.
build() {
  local preset=$1 log
  shift
  [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >/dev/null
  cmake --build --preset "$preset" ${1:+--target "$@"}
}

install_packages
