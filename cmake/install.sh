# Installs what packages.txt lists and this machine lacks. Sourced by ./run and ./test.
command -v apt-get > /dev/null || return 0  # on another system, install them yourself
packages=$(paste -sd, packages.txt)
# Without its lists apt knows only what is installed, and answers much faster.
if ! apt-get satisfy -s -o Dir::State::lists=/dev/null "$packages" &> /dev/null; then
  echo "Installing what packages.txt lists" >&2
  root=(); [ "$(id -u)" = 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq >&2
  # Nothing of yours is removed for it: apt names what is in the way, and stops. CI's machine has no user.
  keep=(--no-remove); [ -z "${CI:-}" ] || keep=()
  DEBIAN_FRONTEND=noninteractive "${root[@]}" apt-get satisfy -y -q "${keep[@]}" --no-install-recommends "$packages" >&2
fi
