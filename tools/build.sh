# Shared by ./play, ./test, .ci/run and the other tools: installs what is missing and builds one configuration.
# Usage after sourcing: install_packages; build_targets FOLDER BUILD_TYPE TARGET...

# The one compiler of release, tests and browser edition.
export CC=clang-16 CXX=clang++-16

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# One at a time: who is started while another one builds the same waits for it.
alone() { # NAME COMMAND...
    mkdir -p "$root/build"
    (
        flock -n 9 || { echo "Waiting for another start that is at work"; flock 9; }
        "${@:2}" 9>&-
    ) 9>"$root/build/$1.lock"
}

# Reads how far apt or ninja is: on a terminal one line counts, a log gets one for each tenth. Errors pass.
show_progress() { # WHAT
    local line percent told=0
    while IFS= read -r line; do
        if [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]]; then
            percent=$((100 * BASH_REMATCH[1] / BASH_REMATCH[2]))
            [ -t 1 ] || [ "${BASH_REMATCH[2]}" -ge 50 ] || continue # done soon
        elif [[ $line =~ ^(dl|pm)status:[^:]*:([0-9]+) ]]; then
            percent=${BASH_REMATCH[2]}
        else
            [[ $line =~ ^(-- |ninja: no work) ]] || echo "$line"
            continue
        fi
        if [ -t 1 ]; then
            printf '\r%s: %d %%\e[K' "$1" "$percent"
        elif [ $((percent / 10)) != "$told" ]; then
            told=$((percent / 10))
            echo "$1: $percent %"
        fi
    done
    [ ! -t 1 ] || printf '\r\e[K'
}

install_packages() { # those that a file lists; without one, all that the desktop needs
    command -v dpkg-query >/dev/null || return 0    # another distribution: its owner installs the libraries
    alone packages install_missing "$(grep -hv '^#' "${@:-$root/tools/packages.txt}" | sort -u)"
}

install_missing() { # PACKAGES, one a line
    local missing as_root=() apt=(apt-get -o DPkg::Lock::Timeout=600)
    missing=$(comm -23 <(echo "$1") \
        <(dpkg-query -W -f='${db:Status-Abbrev}${Package}\n' $1 2>/dev/null | sed -n 's/^ii *//p' | sort -u))
    [ -n "$missing" ] || return 0
    echo "Installing:" $missing
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    "${as_root[@]}" "${apt[@]}" update -qq
    apt+=(install --no-install-recommends $missing)
    # Where nothing else comes along apt does not ask, but begins.
    "${as_root[@]}" env LC_ALL=C "${apt[@]}" --assume-no --download-only | grep -E 'newly installed|^Need|disk space' || true
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive "${apt[@]}" -y -qq -o APT::Status-Fd=1 |
        grep --line-buffered -E '^(dl|pm)status:' | show_progress Installing
}

# `configuration` may hold more options for CMake.
build_targets() { alone "$1" build "$@"; }

build() {
    local folder="$root/build/$1" type=$2
    shift 2
    # A folder that another compiler has filled begins anew.
    grep -qs "^CMAKE_CXX_COMPILER:.*[=/]$CXX$" "$folder/CMakeCache.txt" || rm -rf "$folder"
    if [ ! -f "$folder/build.ninja" ]; then
        echo "Building for the first time: some minutes; without other work three on eight processor cores"
        cmake -S "$root" -B "$folder" -G Ninja -DCMAKE_BUILD_TYPE="$type" "${configuration[@]}" >"$folder.log" 2>&1 || {
            grep -v '^-- ' "$folder.log"
            echo "Is a library missing? tools/packages.txt lists all of them, as Debian 12 calls them."
            return 1
        }
    fi
    NINJA_STATUS='[%f/%t] ' cmake --build "$folder" --target "$@" 2>&1 | show_progress Building
}
