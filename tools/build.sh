# Shared by ./play, ./test and .ci/run: installs what is missing and builds one configuration.
# Usage after sourcing: install_packages; build_targets FOLDER BUILD_TYPE TARGET...

# The one compiler of release, tests and browser edition.
export CC=clang-16 CXX=clang++-16

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

install_packages() { # those that a file lists; without one, all that the desktop needs
    command -v dpkg-query >/dev/null || return 0    # another distribution: its owner installs the libraries
    local wanted missing
    wanted=$(grep -hv '^#' "${@:-$root/tools/packages.txt}")
    missing=$(comm -23 <(sort -u <<<"$wanted") \
        <(dpkg-query -W -f='${db:Status-Abbrev}${Package}\n' $wanted 2>/dev/null | sed -n 's/^ii *//p' | sort -u))
    [ -n "$missing" ] || return 0
    echo "Installing:" $missing
    local sudo=
    [ "$(id -u)" = 0 ] || sudo=sudo
    $sudo apt-get update -qq
    DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

build_targets() {
    local folder="$root/build/$1" type=$2
    shift 2
    # A folder that another compiler has filled begins anew.
    grep -qs "^CMAKE_CXX_COMPILER:.*[=/]$CXX$" "$folder/CMakeCache.txt" || rm -rf "$folder"
    [ -f "$folder/build.ninja" ] || cmake -S "$root" -B "$folder" -G Ninja -DCMAKE_BUILD_TYPE="$type" >/dev/null
    # Quiet when nothing is to be done, so that a second start is a start and not a build.
    cmake --build "$folder" --target "$@" -- --quiet
}
