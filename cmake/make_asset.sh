#!/bin/sh
# make_asset.sh TOOL SOURCE FOLDER KIT...: makes what one source describes, and leaves nothing else in the folder. What was made
# before from the same source with the same kit and tool, in this work tree or another, is taken from the cache.
set -eu
tool=$1 source=$2 folder=$3
shift 3
cache=${XDG_CACHE_HOME:-$HOME/.cache}/vqr-assets
bundle=$(basename "$(dirname "$folder")")
key=$({ echo "$bundle/$(basename "$source")"; cat "$tool" "$source" "$@"; } | md5sum | cut -c1-32)
mkdir -p "$cache"

if ! [ -f "$cache/$key.tar" ]; then
    made=$(mktemp -d)
    trap 'rm -rf "$made"' EXIT
    "$tool" "$source" "$made"
    tar -cf "$cache/$key.$$" -C "$made" .
    mv "$cache/$key.$$" "$cache/$key.tar"
fi
rm -rf "$folder"
mkdir -p "$folder"
tar -xf "$cache/$key.tar" -C "$folder" --no-same-owner
touch "$cache/$key.tar"
