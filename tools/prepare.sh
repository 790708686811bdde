# Sourced by ./play and ./test: installs what is missing, configures and builds.
# shellcheck shell=bash

say() { printf '%s\n' "$*" >&2; }

# jobs_of MEGABYTES [MOST]: how many processes of that size run side by side; without MOST, no more than there are processors.
jobs_of() {
    local room most=${2:-$(nproc)}
    room=$(awk -v size="$1" '/^MemAvailable:/ { print int($2 / 1024 / size) }' /proc/meminfo)
    room=${room:-$most}
    echo $((room < 1 ? 1 : room < most ? room : most))
}

# Installs the Debian packages of tools/packages.txt that this machine lacks.
install_packages() {
    local names=() reasons=() missing=() name reason i installed release
    release=$(. /etc/os-release 2> /dev/null && echo "${VERSION_ID:-}") || true
    while read -r name reason; do
        [[ -z $name || $name == \#* ]] && continue
        # The usual Boost of Debian 12 is too old; it has a newer one beside it.
        [[ $release == 12 && $name == libboost* ]] && name=${name%-dev}1.81-dev
        names+=("$name") reasons+=("$reason")
    done < "$root/tools/packages.txt"
    # Other architectures' packages don't help, and may lie beside those of this one.
    installed=$(dpkg-query -W -f='|${Package} ${Architecture} ${Status}|' "${names[@]}" 2> /dev/null) || true
    installed=${installed// $(dpkg --print-architecture) / all }
    for i in "${!names[@]}"; do
        [[ $installed == *"|${names[i]} all install ok installed|"* ]] && continue
        missing+=("${names[i]}")
        say "missing: ${names[i]} (${reasons[i]})"
    done
    [[ ${#missing[@]} == 0 ]] && return

    local as_root=() status=0 by_hand="Please install these packages as root, then start again: apt-get install ${missing[*]}"
    if [[ $(id -u) != 0 ]]; then
        command -v sudo > /dev/null || { say "$by_hand"; exit 1; }
        as_root=(sudo)
        say "Installing them needs administrator rights, so sudo may ask for your password."
    fi
    "${as_root[@]}" apt-get update -qq > /dev/null || status=$?
    # apt-get's own failures have other numbers.
    [[ $status == 1 && ${#as_root[@]} != 0 ]] && { say "$by_hand"; exit 1; }
    [[ $status == 0 ]] || say "The package lists could not be refreshed; trying with the old ones."
    # What the machine has already stays: its owner decides whether it may go.
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-remove --no-install-recommends "${missing[@]}" > /dev/null \
        || { say "Installing the packages failed. $by_hand"; exit 1; }
}

# Shows which step a build has reached, where somebody is watching: the first one takes long.
show_progress() {
    local line
    while IFS= read -r line; do
        [[ -t 2 && $line =~ ^\[[0-9]+/[0-9]+\] ]] && printf '\r%s ' "${BASH_REMATCH[0]}" >&2
    done
    [[ ! -t 2 ]] || printf '\r\033[K' >&2
}

# build PRESET TARGET...: builds what changed, quietly unless something fails.
build() {
    local preset=$1; shift
    install_packages
    local folder="$root/build/$preset" log="$root/build/$preset.log" foreign
    mkdir -p "$root/build"
    foreign=$(find "$root/build" -maxdepth 2 ! -type l ! -writable -print -quit)
    [[ -z $foreign ]] || { say "$foreign belongs to $(stat -c %U "$foreign"). Please remove $root/build, then start again."; exit 1; }
    # Compiled files are kept in the home folder, where there is one.
    [[ -n ${CCACHE_DIR:-} || -w ${HOME:-} ]] || export CCACHE_DIR=$root/build/ccache
    # ./play and ./test may run side by side; one waits while the other builds.
    exec 9> "$root/build/$preset.lock"
    flock 9
    # A build knows its folder, and begins anew in another one.
    grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$folder/CMakeCache.txt" || rm -rf "$folder"
    # What was never built is compiled in batches, which takes half the time; cmake/Build.cmake tells more.
    local first=()
    [[ -e $folder/CMakeCache.txt ]] || first=(-D BATCHES=ON)
    if ! env -u CXX cmake --preset "$preset" -S "$root" "${first[@]}" > "$log" 2>&1; then
        cat "$log" >&2; say "Configuring the $preset build failed."; exit 1
    fi
    say "Building ($preset) ..."
    local batches errors
    until cmake --build "$folder" -j "${BUILD_JOBS:-$(jobs_of 700)}" --target "$@" 2>&1 | tee "$log" | show_progress; do
        # Names may clash within a batch. Compiled by themselves, its files show whether they are sound.
        mapfile -t batches < <(sed -n 's/^FAILED: .*\/\(batches\/.*\.cpp\)\.o.*/\1/p' "$log")
        if [[ ${#batches[@]} == 0 ]]; then
            errors=$(grep -avE '^(/usr/bin/cmake|: &&) ' "$log" | grep -aE 'error|undefined reference' -A 6) || errors=$(tail -n 40 "$log")
            head -n 60 <<< "$errors" >&2
            say "The $preset build failed; everything it said stands in $log."
            exit 1
        fi
        say "These don't compile together, so they are compiled one by one:"
        (cd "$folder" && sed -n 's/^#include "\(.*\)"/\1/p' "${batches[@]}" | tee -a loners.txt >&2 && cmake . > /dev/null)
    done
    exec 9>&-
}
