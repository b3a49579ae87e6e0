# Sourced by the scripts that start something.

# Brings in the Debian packages that are missing, or says in one line which they are.
need_packages() {
    command -v dotnet >/dev/null || { echo "Tolerance needs the .NET 10 SDK: install it and try again." >&2; exit 1; }
    command -v dpkg-query >/dev/null || return 0   # another system: its own libraries serve
    local missing=()
    for package in "$@"; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return 0
    if [ "$(id -u)" = 0 ] && { apt-get update -qq && apt-get install -y -qq "${missing[@]}"; } >/dev/null 2>&1; then return 0; fi
    echo "Please install what is missing: sudo apt-get install ${missing[*]}" >&2
    exit 1
}

# Builds in silence, unless something is wrong.
build() {
  local said
  said=$(dotnet build "$@" --nologo -v q 2>&1) || { echo "$said" | sort -u; exit 1; }
}

# Builds a program into its folder bin/ready, compiled ahead: code that is compiled while it runs makes the first visit to every place long.
# Where the compiler for that can't be had, it still runs.
build_ready() {
  local publish=(publish "$1" -c Release -o "$1/bin/ready" --nologo -v q) said
  dotnet "${publish[@]}" --use-current-runtime --no-self-contained -p:PublishReadyToRun=true \
    '-p:PublishReadyToRunCrossgen2ExtraArgs=--opt-cross-module:*%3B--non-local-generics-module:*' >/dev/null 2>&1 ||
    said=$(dotnet "${publish[@]}" 2>&1) || { echo "$said" | sort -u; exit 1; }
}
