# Installs what packages.txt lists and this machine lacks. Sourced by ./run and ./test.
command -v apt-get > /dev/null || return 0  # on another system, install them yourself
packages=$(paste -sd, packages.txt)
if ! plan=$(apt-get satisfy -s "$packages" 2>/dev/null) || grep -q '^Inst' <<< "$plan"; then
  echo "Installing what packages.txt lists" >&2
  root=(); [ "$(id -u)" = 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq >&2
  DEBIAN_FRONTEND=noninteractive "${root[@]}" apt-get satisfy -y -qq --no-install-recommends "$packages" >&2
fi
