# Installs what packages.txt lists and this machine lacks. Sourced by ./run and ./test.
command -v dpkg-query > /dev/null || return 0  # on another system, install them yourself
missing=()
while read -r package; do
  # A line for each architecture it is known for.
  dpkg-query -W -f='${db:Status-Status}\n' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
done < packages.txt
if [ ${#missing[@]} -gt 0 ]; then
  echo "Installing: ${missing[*]}" >&2
  root=(); [ "$(id -u)" = 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq >&2
  DEBIAN_FRONTEND=noninteractive "${root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >&2
fi
