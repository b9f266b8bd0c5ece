# Sourced by run, test and bench: stands in the repository, installs what the machine lacks, and builds.
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 MSBUILDTERMINALLOGGER=off

packages="ffmpeg fontconfig fonts-inter fonts-noto-core fonts-noto-cjk fonts-noto-color-emoji
 libgl1 libegl1 libgl1-mesa-dri libx11-6 libxext6 libxcursor1 libxi6 libxrandr2 libxss1 libxkbcommon0
 libwayland-client0 libwayland-cursor0 libwayland-egl1 libdbus-1-3 libpulse0"

install_packages() {
  command -v dotnet >/dev/null || { echo "The .NET 10 SDK is needed: https://dot.net" >&2; exit 1; }
  if command -v dpkg-query >/dev/null; then
    local missing="" name
    local have; have=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' 2>/dev/null | sed -n 's/ installed$//p')
    for name in $packages; do grep -qx "$name" <<<"$have" || missing="$missing $name"; done
    [ -n "$missing" ] || return 0
    echo "Installing:$missing" >&2
    local as=""; [ "$(id -u)" = 0 ] || as=sudo
    # A mirror may be out of reach for a moment, or another apt be at work.
    local try options="-qq -o Acquire::Retries=3 -o DPkg::Lock::Timeout=300"
    for try in 1 2 3 4 5; do
      if $as apt-get update $options >/dev/null && $as env DEBIAN_FRONTEND=noninteractive apt-get install -y $options --no-install-recommends $missing >/dev/null; then return 0; fi
      sleep $((try * 10))
    done
    return 1
  elif ! command -v ffmpeg >/dev/null; then
    echo "Please install ffmpeg, and the fonts Inter, Noto and Noto Color Emoji." >&2
  fi
}

compile() { dotnet build "$1" -c Release -v quiet -clp:NoSummary; }

# publish_ahead PROJECT: a program of machine code in artifacts/app, with its runtime (build/Ahead.targets). Without the compiler
# for it, which comes as a package, the program is the usual one.
publish_ahead() {
  local publish=(dotnet publish "$1" -c Release -v quiet -clp:NoSummary --use-current-runtime -o artifacts/app)
  "${publish[@]}" --self-contained -p:PublishReadyToRun=true || "${publish[@]}" --no-self-contained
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

# build PROJECT [HOW]
build() { renew "$(basename "$1")${2:+-$2}" "run_compiler ${2:-compile} $1" src tests build .editorconfig Directory.*; }

run_compiler() {
  local log; log=$(mktemp)
  if ! "$@" >"$log" 2>&1; then
    grep -E 'error|warn' "$log" | sort -u | head -40 >&2 || true
    [ -s "$log" ] && ! grep -qE 'error' "$log" && tail -20 "$log" >&2
    return 1
  fi
  rm -f "$log"
}

# make_content: builds the content tree unless it is there and nothing that makes it changed.
make_content() {
  build src/ContentBuilder
  # What the engine does for the screen makes no difference.
  local sources="src/ContentBuilder src/Characters content"
  for part in Animation Assets Graphics Json Maths Objects Physics; do sources+=" src/Engine/$part"; done
  if [ -n "${ONLY:-}" ] && ! is_current artifacts/stamps/content $sources -type f; then build_content $ONLY; return; fi
  renew content build_content $sources -type f
}

build_content() { artifacts/bin/ContentBuilder/release/Moxaris.ContentBuilder build artifacts/content "$@" >&2; }

# make_seed: what the local services start with, made by using them. It takes seconds, as content/seed keeps the pictures and
# videos of its looks; those that are missing there are taken, which takes a minute for each five.
make_seed() { renew seed "build_seed $1" src/Desktop/Seeding src/LocalServices src/Api content/seed artifacts/stamps/content; }

build_seed() { SDL_VIDEO_DRIVER=offscreen SDL_AUDIO_DRIVER=dummy "$1" seed content/seed artifacts/content/seed >&2; }
