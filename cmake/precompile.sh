#!/usr/bin/env bash
# Runs a command that compiles a header to an object, and also precompiles the header for other files (a .pch beside the
# object). The object gets the header's inline functions, so those files needn't compile them.
set -euo pipefail
header=${*: -1}
command=("${@:1:$#-1}")
while [ $# -gt 0 ]; do
  case $1 in
    -o) result=${2%.o}.pch ;;
    -MF) dependencies=$2 ;;
  esac
  shift
done
"${command[@]}" -x c++-header -fpch-instantiate-templates -fpch-codegen -Xclang -fno-pch-timestamp "$header" -o "$result"
"${command[@]}" -x pcm "$result" -Wno-unused-command-line-argument
# One name a line. In the list of dependencies blanks are escaped, but apostrophes aren't.
headers=$(sed "s/^[^ ]*: //; s/\\\\$//; s/'/\\\\&/g" "$dependencies" | xargs printf '%s\n')
# The result names this work tree's paths. In the compiler cache this checksum stands for it (CCACHE_PCH_EXTSUM), so that
# other work trees are served, too.
{ echo "${command[*]//${0%/cmake/*}/}"; tr '\n' '\0' <<< "$headers" | xargs -0 cat; } | sha256sum > "$result.sum"
# A system update brings headers with old times: only the time of their folders tells the build tool of it. What lies in
# /usr/include itself comes with those in its folders.
folders=$(sed 's|/[^/]*$||; \|^/usr/include$|d' <<< "$headers" | sort -u | grep -vF "${0%/cmake/*}/")
sed -i "1s|: |: ${folders//$'\n'/ } |" "$dependencies"
