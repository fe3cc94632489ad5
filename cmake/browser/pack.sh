#!/usr/bin/env bash
# Puts the page together: pack.sh SOURCES BUILD LIBRARIES ASSETS PAGE
set -euo pipefail
sources=$1 build=$2 libraries=$3 assets=$4 page=$5
files=$(mktemp -d)
trap 'rm -rf "$files"' EXIT
cp -r "$assets" "$files/assets"
rm -rf "$files/assets/templates/test" "$files/assets/revision.txt" # that changes alone: index.html has it
# Older iPhones read no Ogg. Browsers go by what a file holds, not by its name.
find "$files/assets/sounds" -name '*.wav' -print0 | while IFS= read -rd '' sound; do
    lame --quiet -V 4 "$sound" "$sound.mp3"
    mv "$sound.mp3" "$sound"
done
cp "$libraries"/icudt*.dat "$files/assets/cultures.dat"
# Of 2,600 symbols the client draws the suits; players write arrows, hearts and stars. The others wait with the scripts.
symbols=NotoSansSymbols2-Regular.ttf
others="$files/others"
mv "$files/assets/fonts/others" "$others"
mv "$files/assets/fonts/$symbols" "$others"
hb-subset --unicodes=2190-21FF,2300-27BF,2B00-2BFF --output-file="$files/assets/fonts/$symbols" "$others/$symbols"

mkdir -p "$page" "$build/packed"
# zopfli finds what gzip misses, but takes its time: only for what has changed.
compress() {
    cat > "$files/$1"
    cmp -s "$files/$1" "$build/packed/$1" && [ -e "$page/$1.gz" ] && return
    zopfli -c --i5 "$files/$1" > "$page/$1.gz"
    mv "$files/$1" "$build/packed/$1"
}
# Without times and names, so that the same files make the same archive, which browsers then need not load again.
pack() { tar -C "$1" --sort=name --mtime=@0 --owner=0 --group=0 --format=ustar -c assets; }
pack "$files" | compress assets.tar &

# Fonts for other scripts lie in font-N.tar.gz, each for the 256 characters from N00 on: a text loads only what it needs.
blocks_of() {
    local range block
    for range in $(fc-query --index 0 --format '%{charset}' "$1"); do
        for ((block = 16#${range%-*} >> 8; block <= 16#${range#*-} >> 8; ++block)); do printf '%x\n' $block; done
    done | sort -u
}
cut_font() { # FONT BLOCK FOLDER
    local name=${1##*/} folder=$3/$2/assets/fonts/others
    mkdir -p "$folder"
    hb-subset --no-hinting --unicodes="${2}00-${2}ff" --output-file="$folder/${name%.*}-$2.ttf" "$1"
}
split_fonts() {
    local sum font block
    sum=$(cat "${BASH_SOURCE[0]}" "$others"/* | sha256sum)
    [ "$sum" != "$(cat "$build/packed/fonts" 2>/dev/null)" ] || [ ! -e "$page/font-4e.tar.gz" ] || return 0
    rm -f "$page"/font-*
    for font in "$others"/*; do
        for block in $(blocks_of "$font"); do printf '%s\0' "$font" "$block" "$files/blocks"; done
    done | xargs -0 -n 3 -P "$(nproc)" bash -c 'cut_font "$@"' cut
    for block in "$files"/blocks/*; do pack "$block" | gzip -9n > "$page/font-${block##*/}.tar.gz"; done
    echo "$sum" > "$build/packed/fonts"
}
export -f cut_font
split_fonts &
compress pinochle.wasm < "$build/pinochle.wasm" &
compress pinochle.js < "$build/pinochle.js"
for job in $(jobs -p); do wait "$job"; done
cp "$sources"/src/platform/browser/page/* "$page"
cp "$assets/icons/pinochle.svg" "$page/icon.svg"
revision=$(cat "$assets/revision.txt" 2>/dev/null || true)
sed -i "/name=\"revision\"/s/content=\"\"/content=\"$revision\"/" "$page/index.html"
# Each version of a file has an address of its own, so that browsers may keep it and never mix two versions. page.js comes
# last: it names the others.
name_version() { # HOW IT IS CALLED, FILES
    local version
    version=$(cat "${@:2}" | sha256sum | cut -c1-12)
    sed -i "s/$1/&?$version/g" "$page"/{index.html,page.js}
}
name_version '-${block}\.tar\.gz' "$page"/font-*
for file in assets.tar.gz pinochle.wasm.gz pinochle.js.gz keyboard.js turning.js page.js; do name_version "${file//./\\.}" "$page/$file"; done
