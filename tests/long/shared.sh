# Helpers for the other scripts here: runs many plays at once, each with its own data folder.
set -euo pipefail
cd "$(dirname "$0")/../.."
tools/build build play
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
export data game=build/play road=tests/plays/road/one-night.play
export LP_NUM_THREADS=0  # the other plays need the processors

# play NAME [OPTION …]: runs a play from standard input. If it fails, the play and the log are kept.
play() {
  local name=$1 kept=${TMPDIR:-/tmp}
  shift
  cat >"$data/$name.play"
  "$game" --content content --headless --data "$data/$name" --play "$data/$name.play" "$@" >"$data/$name.log" 2>&1 && return
  cp "$data/$name.play" "$data/$name.log" "$kept"
  echo "$name failed: $kept/$name.play, $kept/$name.log"
  grep -E 'play:|^warning|ERROR|SUMMARY|runtime error' "$data/$name.log" | sort -u | head -n 40 | cut -c1-400
  return 1
}

# each FUNCTION: calls it with the words of every line of standard input, in parallel on all processors.
each() { xargs -P "$(nproc)" -L 1 bash -c "$1 \"\$@\"" "$1"; }
export -f play
