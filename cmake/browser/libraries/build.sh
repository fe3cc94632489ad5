#!/usr/bin/env bash
# Makes what the browser edition is compiled with, from Debian's packages alone: build.sh FOLDER
# Takes minutes; tools/web keeps the folder between builds.
set -euo pipefail
here=$(cd "$(dirname "${BASH_SOURCE[0]}")" && pwd)
source "$here/../../../tools/build.sh"
export PATH=$PATH:/usr/sbin # icupkg: ordinary users do not look there
folder=$1
rm -rf "$folder"
mkdir -p "$folder"
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

echo "Fetching the libraries' sources"
mkdir -p "$work"/{apt/lists/partial,apt/cache/archives/partial,apt/parts,packages,sources}
# Asks for sources where the machine gets Debian's packages, and leaves its own lists alone. The main archive comes first:
# the one for security drops what both have.
apt-get indextargets --format '$(ORIGIN) deb-src $(REPO_URI) $(RELEASE) $(COMPONENT)' 'Created-By: Packages' |
    sed -n 's/^Debian deb-src /deb-src /p' | sort -ru > "$work/apt/parts/debian.list"
apt=(apt-get -qq -o Dir::Etc::sourcelist=/dev/null -o Dir::Etc::sourceparts="$work/apt/parts"
    -o Dir::State::lists="$work/apt/lists" -o Dir::Cache="$work/apt/cache" -o APT::Sandbox::User=root)
"${apt[@]}" update
cd "$work/packages"
"${apt[@]}" source --download-only fmtlib freetype harfbuzz icu libmd libsdl2 libsdl2-image llvm-toolchain-16 \
    pugixml spdlog
for package in *.dsc; do
    name=${package%%_*}
    [ "$name" = llvm-toolchain-16 ] || dpkg-source --no-check --no-copy -x "$package" "$work/sources/$name" >/dev/null &
done
tar -xf llvm-toolchain-16_*.orig.tar.* -C "$work/sources" --strip-components=1 --wildcards '*/libcxx/src' '*/libcxx/include'
wait

# Emscripten links; Clang 16 with its own standard library compiles.
tools=$folder/emscripten
mkdir -p "$tools/bin"
cp -rs /usr/share/emscripten/cache/. "$tools"
for tool in clang clang++ wasm-ld; do ln -s "/usr/bin/$tool-16" "$tools/bin/$tool"; done
for tool in /usr/bin/llvm-*-14; do ln -s "$tool" "$tools/bin/$(basename "${tool%-14}")"; done
cat > "$tools/config" <<CONFIG
EMSCRIPTEN_ROOT = '/usr/share/emscripten'
LLVM_ROOT = '$tools/bin'
LLVM_ADD_VERSION = ''
CLANG_ADD_VERSION = ''
BINARYEN_ROOT = '/usr'
NODE_JS = 'node'
CACHE = '$tools'
FROZEN_CACHE = True
CONFIG
headers=$tools/sysroot/include/c++/v1
rm -rf "$headers" "$tools/sysroot/lib/wasm32-emscripten/libc++-except.a"
cp -r "$work/sources/libcxx/include" "$headers"
cp /usr/share/emscripten/cache/sysroot/include/c++/v1/*cxxabi*.h "$headers"
cp "$here/libcxx.h" "$headers/__config_site"
mkdir -p "$folder/include"
cp -r /usr/include/nlohmann "$folder/include"

cmake -S "$here" -B "$work/build" -G Ninja -DCMAKE_BUILD_TYPE=Release -DCMAKE_INSTALL_PREFIX="$folder" \
    -DCMAKE_TOOLCHAIN_FILE="$here/../toolchain.cmake" -Dpage_libraries="$folder" -Dsources="$work/sources" >/dev/null 2>&1
NINJA_STATUS='[%f/%t] ' cmake --build "$work/build" --target install | show_progress "Building them"

data=$(echo "$work"/sources/icu/source/data/in/icudt*l.dat)
mkdir -p "$work/data/brkitr"
cd "$work/data"
genrb -q -d brkitr "$here/breaks.txt"
echo brkitr/root.res > added.txt
icupkg -l "$data" | grep -vE -f <(grep -v '^#' "$here/icu.txt") > removed.txt
icupkg -r removed.txt -a added.txt -s . "$data" "$folder/$(basename "$data")"
touch "$folder/complete"
