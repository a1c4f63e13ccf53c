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
# The result names this work tree's paths. In the compiler cache this checksum stands for it (CCACHE_PCH_EXTSUM), so that
# other work trees are served, too.
{ echo "${command[*]//${0%/cmake/*}/}"; sed 's/^[^ ]*: //; s/\\$//' "$dependencies" | xargs cat; } | sha256sum > "$result.sum"
