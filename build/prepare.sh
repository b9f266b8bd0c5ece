# Sourced by run, test and bench: stands in the repository, installs what the machine lacks, and builds.
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 MSBUILDTERMINALLOGGER=off

needed="ffmpeg fontconfig fonts-inter fonts-noto-core fonts-noto-cjk fonts-noto-color-emoji
 libgl1 libegl1 libgl1-mesa-dri libx11-6 libxext6 libxcursor1 libxi6 libxrandr2 libxss1 libxkbcommon0
 libwayland-client0 libwayland-cursor0 libwayland-egl1 libdbus-1-3 libpulse0"
# The app does without these. One of them draws the title bar where a Wayland desktop leaves that to programs. Systems offer one, both or none.
wished="libdecor-0-plugin-1-gtk libdecor-0-plugin-1-cairo"

# Here it tells how far it is.
doings=artifacts/doings
program_sources="src tests build .editorconfig Directory.Build.props Directory.Packages.props"
# What the engine does for the screen makes no difference.
content_sources="src/ContentBuilder src/Characters content"
for part in Animation Assets Graphics Json Maths Objects Physics; do content_sources+=" src/Engine/$part"; done

list_missing() {
  local name have; have=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' 2>/dev/null | sed -n 's/ installed$//p')
  for name in $needed; do grep -qx "$name" <<<"$have" || printf ' %s' "$name"; done
}

# The first that the system offers, unless it has one.
list_wished() {
  local name
  if [[ $(dpkg-query -W -f '${db:Status-Abbrev}' $wished 2>/dev/null) = *ii* ]]; then return 0; fi
  for name in $wished; do
    if apt-cache show "$name" >/dev/null 2>&1; then printf ' %s' "$name"; return 0; fi
  done
}

# fetch PACKAGES OPTION...
fetch() {
  local packages=$1; shift
  if [ -t 2 ]; then printf '\r\033[K' >&2; fi
  echo "Installing:$packages" >&2
  $as apt-get update -qq "$@" >/dev/null \
    && $as env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "$@" --no-install-recommends $packages >/dev/null
}

install_packages() {
  command -v dotnet >/dev/null || { echo "The .NET 10 SDK is needed: https://dot.net" >&2; exit 1; }
  if command -v dpkg-query >/dev/null; then
    local missing try=0 as=""; missing=$(list_missing)
    [ "$(id -u)" = 0 ] || as=sudo
    # A mirror may be out of reach for a moment, or another apt be at work.
    until [ -z "$missing" ] || fetch "$missing" -o Acquire::Retries=3 -o DPkg::Lock::Timeout=300; do
      [ $((++try)) -lt 5 ] || return 1
      sleep $((try * 10))
    done
    # Nobody waits for what is merely wished for, or gives a password.
    missing=$(list_wished) as=${as:+sudo -n}
    [ -z "$missing" ] || fetch "$missing" -o Acquire::Retries=0 || true
  elif ! command -v ffmpeg >/dev/null; then
    echo "Please install ffmpeg, and the fonts Inter, Noto and Noto Color Emoji." >&2
  fi
}

# Each project that is restored or compiled is a line of the log.
compile() { dotnet build "$1" -c Release -v minimal -clp:NoSummary; }

# publish_ahead PROJECT: a program of machine code in artifacts/app, with its runtime (build/Ahead.targets). Without the compiler
# for it, which comes as a package, the program is the usual one.
publish_ahead() {
  local publish=(dotnet publish "$1" -c Release -v minimal -clp:NoSummary -p:IsCompiledAhead=true -o artifacts/app)
  # Dotnet says that all went well when somebody ends it.
  { "${publish[@]}" || "${publish[@]}" -p:SelfContained=false -p:PublishReadyToRun=false; } && [ -x "artifacts/app/Moxaris.$(basename "$1")" ]
}

# renew NAME COMMAND SOURCE...: runs the command unless no source changed since the last time. A folder is newer when a file was taken out of
# it. While another run in this folder does the same, this one waits, and finds it done.
renew() {
  local stamp=artifacts/stamps/$1 command=$2; shift 2
  if is_current "$stamp" "$@"; then return 0; fi
  mkdir -p artifacts/stamps
  (
    if command -v flock >/dev/null; then flock 9; fi
    if is_current "$stamp" "$@"; then exit 0; fi
    touch "$stamp.new"
    # Compilers stay as servers, which would keep the lock.
    if ! $command 9>&-; then rm -f "$stamp.new"; exit 1; fi
    mv "$stamp.new" "$stamp"
  ) 9>"artifacts/stamps/${command%% *}.lock" || exit 1
}

is_current() { local stamp=$1; shift; [ -f "$stamp" ] && [ -z "$(find "$@" -newer "$stamp" -print -quit)" ]; }

# is_built PROJECT [HOW]
is_built() { is_current "artifacts/stamps/$(basename "$1")${2:+-$2}" $program_sources; }

# build PROJECT [HOW]
build() {
  if is_built "$@"; then return 0; fi
  stop_building_later
  renew "$(basename "$1")${2:+-$2}" "run_compiler ${2:-compile} $1" $program_sources
}

# build_later PROJECT HOW: goes on behind whatever comes next, with the time that this leaves. The next build ends it.
build_later() (
  set -m
  (
    renice -n 19 $BASHPID
    doings+=/later; export MSBUILDDISABLENODEREUSE=1
    renew "$(basename "$1")-$2" "run_compiler $2 $1" $program_sources
    rm -f artifacts/stamps/later.pid
  ) </dev/null >/dev/null 2>&1 &
  echo $! >artifacts/stamps/later.pid
)

stop_building_later() {
  local later; later=$(cat artifacts/stamps/later.pid 2>/dev/null) || return 0
  rm -f artifacts/stamps/later.pid
  # After a restart of the computer, somebody else may have its number.
  if ps -o args= -p "$later" 2>/dev/null | grep -qw run; then kill -- "-$later" 2>/dev/null || true; fi
}

run_compiler() {
  local log=$doings/compiler
  mkdir -p "$doings"
  if ! "$@" >"$log" 2>&1; then
    echo >&2
    grep -E 'error|warn' "$log" | sort -u | head -40 >&2 || true
    [ -s "$log" ] && ! grep -qE 'error' "$log" && tail -20 "$log" >&2
    return 1
  fi
}

# make_content: builds the content tree unless it is there and nothing that makes it changed.
make_content() {
  if is_current artifacts/stamps/content $content_sources -type f; then return 0; fi
  build src/ContentBuilder
  if [ -n "${ONLY:-}" ]; then build_content $ONLY; else renew content build_content $content_sources -type f; fi
}

# Tells in its log how far it is, a line for each percent.
build_content() {
  mkdir -p $doings
  artifacts/bin/ContentBuilder/release/Moxaris.ContentBuilder build artifacts/content "$@" >$doings/content
}

# build_with_content PROJECT: the content is made from the moment when its builder is there, while the compiler goes on.
build_with_content() {
  # The log of the last time tells of a builder that may be out of date.
  rm -f $doings/compiler
  build "$1" & local compiler=$! has_builder="grep -qs ContentBuilder.-> $doings/compiler"
  while kill -0 $compiler 2>/dev/null && ! $has_builder; do sleep 0.1; done
  if [ -z "${ONLY:-}" ] && $has_builder; then renew content build_content $content_sources -type f; fi
  wait $compiler
}

# make_seed: what the local services start with, made by using them. It takes seconds, as content/seed keeps the pictures and
# videos of its looks; those that are missing there are taken, which takes a minute for each five.
make_seed() { renew seed "build_seed $1" src/Desktop/Seeding src/LocalServices src/Api content/seed artifacts/stamps/content; }

build_seed() { SDL_VIDEO_DRIVER=offscreen SDL_AUDIO_DRIVER=dummy "$1" seed content/seed artifacts/content/seed >&2; }
