# Shared by ./run and ./test: installs what is missing and builds. Sourced, not run.

fail() {
  printf '\n%s\n' "$*" >&2
  exit 1
}

missing_packages() {
  cat "$@" | while read -r package; do
    [ -z "$package" ] && continue
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || printf '%s ' "$package"
  done
}

install_packages() {
  command -v dpkg-query >/dev/null || { echo "Not a Debian system: the packages of cmake/packages.txt are taken as installed."; return; }
  local missing as_root=""
  missing=$(missing_packages "$@")
  [ -z "$missing" ] && return
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null && sudo -n true 2>/dev/null && as_root="sudo -n" ||
      fail "These packages are missing and this user may not install them. Ask an administrator to run:
  apt-get install $missing"
  fi
  echo "Installing: $missing"
  export DEBIAN_FRONTEND=noninteractive
  local log; log=$(mktemp)
  { $as_root apt-get update -q && $as_root apt-get install -y -q --no-install-recommends $missing; } >"$log" 2>&1 ||
    { tail -n 5 "$log" >&2; fail "The packages could not be installed. Is there a network connection? (Details: $log)"; }
  rm -f "$log"
}

# build PRESET [TARGET]: quiet while it goes well.
build() {
  local dir="build/$1" log="build/$1.log"
  mkdir -p build
  if [ ! -f "$dir/build.ninja" ]; then
    echo "Preparing the build ..."
    cmake --preset "$1" >"$log" 2>&1 || { tail -n 20 "$log" >&2; fail "The build could not be prepared (details: $log)."; }
  fi
  [ -x "$dir/bin/quorvex" ] || echo "Building; the first time this takes some minutes ..."
  cmake --build --preset "$1" ${2:+--target "$2"} >"$log" 2>&1 ||
    { grep -E 'error|FAILED' "$log" | head -n 20 >&2; fail "The build failed (details: $log)."; }
}
