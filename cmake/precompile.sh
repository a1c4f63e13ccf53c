#!/usr/bin/env bash
# Runs a command that compiles a header to an object, and also precompiles the header for other files (a .pch beside the
# object). The object gets the header's inline functions, so those files needn't compile them.
set -euo pipefail
header=${*: -1} object=${*: -3:1}  # the command ends with: -o OBJECT -c HEADER
command=("${@:1:$#-1}" -Wno-unused-command-line-argument)
result=${object%.o}.pch
"${command[@]}" -x c++-header -fpch-instantiate-templates -fpch-codegen -Xclang -fno-pch-timestamp "$header" -o "$result"
"${command[@]}" -x pcm "$result"
# The result names this work tree's paths. In the compiler cache a checksum of the headers' text stands for it
# (CCACHE_PCH_EXTSUM), so that other work trees are served, too.
"${command[@]}" -E -dD "$header" -o - | sed '/^# /s/".*"//' | sha256sum > "$result.sum"
# A system update brings headers with old times: only the time of their folders tells the build tool of it. What lies in
# /usr/include itself comes with those in its folders.
sed -Ei 's, (/[^ ]*/include/[^ ]*/)[^ ]*, \1&,g' "$object.d"
