# Functions for ./play, ./test and ./format, which source this file from the repo's own folder.

say() { printf '\033[1m%s\033[0m\n' "$*"; }

# Installs what packages.txt lists and the machine lacks. Asks for the password only then.
install_missing() {
    local stamp=build/.packages
    [ "$stamp" -nt packages.txt ] && return
    if ! command -v dpkg-query >/dev/null; then
        mkdir -p build
        compgen -G 'build/*/bin/vqr' >/dev/null && return # the game has been built here, so all packages are there
        say "This system has no apt. The build needs what Debian 12 calls:"
        grep -v '^#' packages.txt
        say "It looks for clang++-16, /usr/lib/llvm-16 (cmake/Tools.cmake) and the fonts (Assets/fonts/Fonts.data.yaml) where Debian has them."
        return
    fi
    local missing
    missing=$(grep -v '^#' packages.txt | tr ' ' '\n' | sed '/^$/d' | while read -r name; do
        dpkg-query -W -f='${Status}' "$name" 2>/dev/null | grep -q 'ok installed' || echo "$name"
    done)
    if [ -n "$missing" ]; then
        say "Installing $(echo "$missing" | wc -l) packages"
        local sudo=
        [ "$(id -u)" = 0 ] || sudo=sudo
        $sudo apt-get update -qq
        # shellcheck disable=SC2086
        DEBIAN_FRONTEND=noninteractive $sudo ${sudo:+-E} apt-get install -y --no-install-recommends $missing
    fi
    mkdir -p build && touch "$stamp"
}

# build PRESET TARGET...: configures when needed; ninja shows its progress.
build() {
    local preset=$1
    shift
    [ -f "build/$preset/build.ninja" ] || { say "Configuring"; cmake --preset "$preset" >build/configure.log || { cat build/configure.log; return 1; }; }
    cmake --build "build/$preset" --target "$@"
}
