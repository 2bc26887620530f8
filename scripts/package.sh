# shellcheck shell=bash
# ./check package: makes a folder for each system that runs without the SDK, Node.js and this repository.

packages=$root/artifacts/package
parts=$root/scripts/package

# The name of each folder, and what .NET calls its system.
declare -A runtimes=([linux]=linux-x64 [windows]=win-x64 [mac]=osx-arm64 [mac-intel]=osx-x64)

package_all() {
  local system
  (($# > 0)) || set -- linux windows mac mac-intel
  for system; do [[ -v runtimes[$system] ]] || fail "'$system' is none of: linux windows mac mac-intel."; done

  build src/baker
  bake
  mkdir -p "$packages"
  for system; do package "$system"; done
  [[ " $* " != *" linux "* ]] || try_linux
}

# package SYSTEM: its new folder replaces the last one once it is whole.
package() {
  local system=$1 runtime=${runtimes[$1]} folder=$packages/$1.new game=$packages/$1.new program=lanternloft ending=
  local native=()
  case $system in
    linux)
      can_link || provide "A C compiler, which links native code," clang
      native=(-p:Native=true)
      ;;
    windows) program="Lantern Loft.exe" ending=.exe ;;
    mac*) program="Lantern Loft" game="$folder/Lantern Loft.app/Contents/MacOS" ;;
  esac

  echo "Packaging for $system." >&2
  rm -rf "$folder"
  publish "$game" -r "$runtime" "${native[@]}" || fail "The game could not be built for $system."
  mv "$game/Lanternloft.Desktop$ending" "$game/$program"
  rm -f "$game"/*.{pdb,xml}

  # Linked instead of copied, since the baker never writes into a file that is there. The rest is for servers and the baker.
  mkdir "$game/baked"
  cp -rl "$root"/artifacts/baked/{aa,content,fonts,icon,langpack,tables.bin} "$game/baked/"
  add_notices "$folder/licences" "$runtime"
  add_desktop "$system" "$folder"

  # Some libraries come as if for one user only.
  chmod -R a+rX "$folder"
  rm -rf "${packages:?}/$system"
  mv "$folder" "$packages/$system"
  echo "artifacts/package/$system: $(du -sh --apparent-size "$packages/$system" | cut -f1)"
}

# add_notices FOLDER RUNTIME: those of the fonts and instruments, of .NET, and of every library that brings some.
add_notices() {
  local restored=$root/artifacts/obj/Lanternloft.Desktop/project.assets.json store library notice kind
  store=$(sed -n 's/.*"packagesPath": "\(.*\)".*/\1/p' "$restored")
  cp -r "$root/artifacts/baked/licences" "$1"
  cp "$parts/libraries.txt" "$1/"
  for library in $(sed -n 's/.*"path": "\([^.].*\)".*/\1/p' "$restored") "microsoft.netcore.app.runtime.$2/*"; do
    for notice in "$store"/$library/{LICENSE,THIRD-PARTY}*; do
      kind=${notice##*/} kind=${kind%%.*}
      [[ ! -f $notice ]] || install -m 644 "$notice" "$1/${library%%/*}-${kind,,}.txt"
    done
  done
}

# add_desktop SYSTEM FOLDER: what shows the game among the player's other programs. On Windows that is the program itself.
add_desktop() {
  local icon=$root/artifacts/baked/icon/lanternloft contents="$2/Lantern Loft.app/Contents"
  cp "$parts/README.txt" "$2/"
  case $1 in
    linux) cp "$icon.png" "$parts"/{lanternloft.desktop,add-to-menu} "$2/" ;;
    mac*)
      mkdir "$contents/Resources"
      cp "$icon.icns" "$contents/Resources/"
      cp "$parts/Info.plist" "$contents/"
      ;;
  esac
}

# The program itself plays from its title into the home and through a puzzle. It finds nothing of the SDK or this repository.
try_linux() {
  local walk=$root/tests/walks/home.txt pictures=$packages/linux-pictures options
  mapfile -t options < <(sed -n 's/^#!//p' "$walk" | xargs -n1)
  rm -rf "$pictures"
  mkdir "$pictures"
  (cd "$pictures" && env -i HOME="$pictures" "$packages/linux/lanternloft" --headless --script "$walk" "${options[@]}") ||
    fail "The package for Linux did not play the walk 'home' to its end; its pictures are in $pictures."
  echo "The package for Linux has played the walk 'home'."
}
