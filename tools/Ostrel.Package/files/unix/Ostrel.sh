#!/bin/sh
# Starts the game. What it logs is shown here, and kept in game.log beside the saved game.
here=$(cd "$(dirname "$(readlink -f "$0")")" && pwd)
data=${XDG_DATA_HOME:-$HOME/.local/share}/Ostrel
[ "$(uname)" != Darwin ] || data="$HOME/Library/Application Support/Ostrel"
mkdir -p "$data"
[ ! -f "$data/game.log" ] || mv -f "$data/game.log" "$data/game-1.log"
"$here/game/Ostrel" "$@" 2>&1 | tee "$data/game.log"
