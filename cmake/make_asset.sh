#!/bin/sh
# make_asset.sh TOOL SOURCE FOLDER KIT...: empties the folder, and fills it with what the tool makes from one source. If the same
# tool has made the same source with the same kit before, in any work tree, the result comes from the cache.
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
touch "$cache/$key.tar" # its date tells whoever cleans the cache that it is still in use
