# Shared by ./play, ./test and ./format: finds the SDK, installs what the system lacks, builds and cooks only what changed.
set -euo pipefail
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_CLI_UI_LANGUAGE=en
OUT="$PWD/artifacts"
mkdir -p "$OUT"

fail() { echo "$*" >&2; exit 1; }

find_sdk() {
  for candidate in "$(command -v dotnet || true)" "${DOTNET_ROOT:-}/dotnet" "${HOME:-}/.dotnet/dotnet" /usr/share/dotnet/dotnet /usr/lib/dotnet/dotnet; do
    if [ -x "$candidate" ] && "$candidate" --list-sdks | grep -q '^10\.'; then
      DOTNET="$candidate"
      export DOTNET_ROOT="${DOTNET_ROOT:-$(dirname "$(readlink -f "$candidate")")}"
      return
    fi
  done
  fail "The .NET 10 SDK was not found. Install it (package dotnet-sdk-10.0, or from the .NET download page) and try again."
}

# Debian package names; other systems bring these libraries with their desktop.
need_packages() {
  command -v dpkg-query >/dev/null || return 0
  local missing=()
  for package in "$@"; do
    dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return 0
  if [ "$(id -u)" = 0 ]; then
    echo "Installing ${missing[*]}"
    { apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}"; } >"$OUT/apt.log" 2>&1 \
      || { tail -n 20 "$OUT/apt.log" >&2; fail "These packages could not be installed: ${missing[*]}"; }
  else
    fail "Some system packages are missing. Install them with:  sudo apt-get install ${missing[*]}"
  fi
}

# True when anything below the named places is newer than the stamp file.
changed_since() {
  local stamp="$1"; shift
  [ ! -e "$stamp" ] || [ -n "$(find "$@" -newer "$stamp" -print -quit 2>/dev/null)" ]
}

# build STAMP PROJECT PLACES...
build() {
  local stamp="$OUT/$1.built" project="$2"; shift 2
  changed_since "$stamp" Directory.Build.{props,targets} Directory.Packages.props .editorconfig "$@" || return 0
  touch "$stamp.new"
  if [ -t 1 ]; then echo "Building, which takes a minute or two the first time"; fi
  "$DOTNET" build "$project" -c Release -v q --nologo -clp:NoSummary >"$OUT/build.log" 2>&1 \
    || { grep -E 'error|warn' "$OUT/build.log" | sort -u | head -n 40 >&2; rm -f "$stamp.new"; fail "The build failed; all of it is in artifacts/build.log."; }
  mv "$stamp.new" "$stamp"
}

# Turns the assemblies of the game and the realm into machine code, so that their start need not. What can't be turned stays as it is, and the game starts later.
# They are compiled as one with the framework, so that its code for our own types is there too: a change of any, or another framework, compiles all anew.
precompile() {
  local places=("$OUT/bin/Client/release" "$OUT/bin/Realm/release") done="$OUT/precompiled" compiler runtime place assembly name changed=
  runtime=$("$DOTNET" --list-runtimes | sed -nE 's/^Microsoft.NETCore.App (10\.[^ ]+) \[(.*)\]$/\2\/\1/p' | tail -n 1)
  [ "$(cat "$done/stamp" 2>/dev/null)" = "$runtime" ] || changed=1
  [ -n "$changed" ] || changed_since "$done/stamp" "${places[@]}" || return 0
  mkdir -p "$done/plain" "$done/code"
  # Whatever ends this early leaves the plain assemblies in their places.
  for place in "${places[@]}"; do
    for assembly in "$place"/*.dll; do
      name=$(basename "$assembly")
      if cmp -s "$assembly" "$done/code/$name"; then cp "$done/plain/$name" "$assembly"; fi
      if ! cmp -s "$assembly" "$done/plain/$name"; then cp "$assembly" "$done/plain/$name" && changed=1; fi
    done
  done
  if [ -n "$changed" ]; then
    rm -f "$done/stamp" "$done/code"/*
    compiler=$("$DOTNET" msbuild tools/Precompiler.proj -restore -t:Find -getProperty:Precompiler 2>"$OUT/precompile.log") || compiler=
    local options=(-O --inputbubble --compilebubblegenerics '--non-local-generics-module:*')
    for place in "$runtime" "$done/plain"; do options+=(-r "$place/*.dll" "--inputbubbleref:$place/*.dll"); done
    # Code for vectors as wide as this processor's.
    if grep -qs avx2 /proc/cpuinfo; then options+=(--instruction-set:x86-64-v3); fi
    for assembly in "$done/plain"/*.dll; do
      name="$done/code/$(basename "$assembly")"
      if [ -x "$compiler" ]; then { "$compiler" "$assembly" -o "$name.new" "${options[@]}" && mv "$name.new" "$name"; } >>"$OUT/precompile.log" 2>&1 & fi
    done
    wait
  fi
  for place in "${places[@]}"; do
    for assembly in "$done/code"/*.dll; do
      name="$place/$(basename "$assembly")"
      if [ -e "$name" ]; then cp "$assembly" "$name"; fi
    done
  done
  echo "$runtime" >"$done/stamp"
}

# formatter format|check PLACES...; its version is pinned in .config/dotnet-tools.json.
formatter() {
  "$DOTNET" csharpier --version >/dev/null 2>&1 || "$DOTNET" tool restore >"$OUT/formatter.log" 2>&1 \
    || fail "The formatter could not be installed; see artifacts/formatter.log."
  "$DOTNET" csharpier "$@"
}

cook() {
  changed_since "$OUT/cooked" content "$OUT/bin/Cook" "$OUT/bin/Client/release/"{Core,Verdanth}.dll || return 0
  touch "$OUT/cooked.new"
  "$DOTNET" "$OUT/bin/Cook/release/Cook.dll" content "$OUT/content" || { rm -f "$OUT/cooked.new"; fail "The content has errors (see above)."; }
  mv "$OUT/cooked.new" "$OUT/cooked"
}

LIBRARIES=(libgl1 libgl1-mesa-dri libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6 libxss1 libfontconfig1 fonts-noto-core fonts-noto-cjk)
