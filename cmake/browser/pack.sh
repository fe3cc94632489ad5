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
# Of 2,600 symbols the client draws the suits; players write arrows, hearts and stars. The others wait with the scripts.
symbols=NotoSansSymbols2-Regular.ttf
mv "$files/assets/fonts/$symbols" "$files/assets/fonts/others"
hb-subset --unicodes=2190-21FF,2300-27BF,2B00-2BFF --output-file="$files/assets/fonts/$symbols" "$files/assets/fonts/others/$symbols"

mkdir -p "$page"
# zopfli finds what gzip misses, but takes its time: only for what has changed.
compress() {
    cat > "$files/$1"
    cmp -s "$files/$1" "$build/packed/$1" && [ -e "$page/$1.gz" ] && return
    mkdir -p "$build/packed"
    zopfli -c --i5 "$files/$1" > "$page/$1.gz"
    mv "$files/$1" "$build/packed/$1"
}
# Without times and names, so that the same files make the same archive, which browsers then need not load again.
pack() { tar -C "$files" --sort=name --mtime=@0 --owner=0 --group=0 --format=ustar -c "$@"; }
pack --exclude=assets/fonts/others assets | compress assets.tar &
# Fonts that few players need: the page loads them for the first text that does.
pack --exclude='Droid*' assets/fonts/others | compress scripts.tar &
(cd "$files" && shopt -s nullglob && pack --no-recursion assets/fonts/others/{,Droid*}) | compress asian.tar &
compress pinochle.wasm < "$build/pinochle.wasm" &
compress pinochle.js < "$build/pinochle.js"
for job in $(jobs -p); do wait "$job"; done
cp "$sources"/src/platform/browser/page/* "$page"
# Each version has addresses of its own, so that browsers may keep the files and never mix two versions.
version=$(cat "$page"/{page,keyboard}.js "$page"/*.gz | sha256sum | cut -c1-12)
sed -i -E "s/(page|keyboard)\.js|((assets|scripts|asian)\.tar|pinochle\.(wasm|js))\.gz/&?$version/g" "$page"/{index.html,page.js}
