# Sourced by ./play and ./test: installs what is missing, configures and builds.
# shellcheck shell=bash

say() { printf '%s\n' "$*" >&2; }

# Installs the Debian packages of tools/packages.txt that this machine lacks.
install_packages() {
    local missing=() name reason
    while read -r name reason; do
        [[ -z $name || $name == \#* ]] && continue
        [[ $(dpkg-query -W -f='${Status}' "$name" 2>/dev/null) == "install ok installed" ]] && continue
        missing+=("$name")
        say "missing: $name ($reason)"
    done < "$root/tools/packages.txt"
    [[ ${#missing[@]} == 0 ]] && return

    local as_root=()
    if [[ $(id -u) != 0 ]]; then
        command -v sudo > /dev/null || { say "Please install these packages as root, then start again: ${missing[*]}"; exit 1; }
        as_root=(sudo)
        say "Installing them needs administrator rights, so sudo may ask for your password."
    fi
    "${as_root[@]}" apt-get update -qq > /dev/null || say "The package lists could not be refreshed; trying with the old ones."
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" > /dev/null \
        || { say "Installing the packages failed."; exit 1; }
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
    local log="$root/build/$preset.log"
    mkdir -p "$root/build"
    # ./play and ./test may run side by side; one waits while the other builds.
    exec 9> "$root/build/$preset.lock"
    flock 9
    # What was never built is compiled in batches, which takes half the time; cmake/Build.cmake tells more.
    local first=()
    [[ -e $root/build/$preset/CMakeCache.txt ]] || first=(-D BATCHES=ON)
    if ! cmake --preset "$preset" -S "$root" "${first[@]}" > "$log" 2>&1; then
        cat "$log" >&2; say "Configuring the $preset build failed."; exit 1
    fi
    say "Building ($preset) ..."
    local batches
    until cmake --build "$root/build/$preset" -j "${BUILD_JOBS:-$(nproc)}" --target "$@" 2>&1 | tee "$log" | show_progress; do
        # Names may clash within a batch. Compiled by themselves, its files show whether they are sound.
        mapfile -t batches < <(sed -n 's/^FAILED: .*\/\(batches\/.*\.cpp\)\.o.*/\1/p' "$log")
        if [[ ${#batches[@]} == 0 ]]; then
            grep -avE '^(/usr/bin/cmake|: &&) ' "$log" | grep -aE 'error|undefined reference' -A 6 | head -n 60 >&2
            say "The $preset build failed; everything it said stands in $log."
            exit 1
        fi
        say "These don't compile together, so they are compiled one by one:"
        (cd "$root/build/$preset" && sed -n 's/^#include "\(.*\)"/\1/p' "${batches[@]}" | tee -a loners.txt >&2 && cmake . > /dev/null)
    done
    exec 9>&-
}
