#!/usr/bin/env bash
# Puts the page together: pack.sh SOURCES BUILD LIBRARIES ASSETS PAGE
set -euo pipefail
sources=$1 build=$2 libraries=$3 assets=$4 page=$5
files=$(mktemp -d)
trap 'rm -rf "$files"' EXIT
cp -r "$assets" "$files/assets"
rm -rf "$files/assets/templates/test"
# The sound player goes by what a file holds, not by its name.
find "$files/assets/sounds" -name '*.wav' -print0 | while IFS= read -rd '' sound; do
    oggenc --quiet --quality 2 --output "$sound.ogg" "$sound"
    mv "$sound.ogg" "$sound"
done
cp "$libraries"/icudt*.dat "$files/assets/cultures.dat"
mkdir -p "$page"
# Without times and names, so that the same files make the same archive, which browsers then need not load again.
pack() { tar -C "$files" --sort=name --mtime=@0 --owner=0 --group=0 --format=ustar -c "$@" | gzip -9n; }
pack --exclude=assets/fonts/others assets > "$page/assets.tar.gz"
pack assets/fonts/others > "$page/scripts.tar.gz" # nobody waits for them
gzip -9nc "$build/pinochle.wasm" > "$page/pinochle.wasm.gz"
cp "$build/pinochle.js" "$sources"/src/platform/browser/page/* "$page"
# Each version has addresses of its own, so that browsers may keep the files and never mix two versions.
version=$(cat "$page"/{page,keyboard,pinochle}.js "$page"/*.gz | sha256sum | cut -c1-12)
sed -i -E "s/(pinochle|page|keyboard)\.js|((assets|scripts)\.tar|pinochle\.wasm)\.gz/&?$version/g" "$page"/{index.html,page.js}
