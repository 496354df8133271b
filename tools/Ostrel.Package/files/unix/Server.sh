#!/bin/sh
# Starts a server for friends. Its database friends.sqlite3, with copies and a log, lies beside the saved game.
here=$(cd "$(dirname "$(readlink -f "$0")")" && pwd)
data=${XDG_DATA_HOME:-$HOME/.local/share}/Ostrel
[ "$(uname)" != Darwin ] || data="$HOME/Library/Application Support/Ostrel"
mkdir -p "$data"
exec "$here/game/Ostrel.Server" --address 0.0.0.0 --http 7000 --services 7001 --relay 7002 --database "$data/friends.sqlite3" "$@"
