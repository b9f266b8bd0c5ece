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

# build PROJECT [HOW]: builds it unless nothing changed since the last time. A folder is newer when a file was taken out of it.
build() {
  local stamp="artifacts/stamps/$(basename "$1")"
  if [ -f "$stamp" ] && [ -z "$(find src tests build .editorconfig Directory.* -newer "$stamp" -print -quit)" ]; then return 0; fi
  mkdir -p artifacts/stamps; touch "$stamp.new"
  local log; log=$(mktemp)
  if ! "${2:-compile}" "$1" >"$log" 2>&1; then
    grep -E 'error|warn' "$log" | sort -u | head -40 >&2 || true
    [ -s "$log" ] && ! grep -qE 'error' "$log" && tail -20 "$log" >&2
    rm -f "$stamp.new"; exit 1
  fi
  mv "$stamp.new" "$stamp"; rm -f "$log"
}

# make_content: builds the content tree unless it is there and nothing that makes it changed.
make_content() {
  build src/ContentBuilder
  local stamp=artifacts/stamps/content
  # What the engine does for the screen makes no difference.
  local sources="src/ContentBuilder src/Characters content"
  for part in Animation Assets Graphics Json Maths Objects Physics; do sources+=" src/Engine/$part"; done
  if [ -f "$stamp" ] && [ -z "$(find $sources -newer "$stamp" -type f -print -quit)" ]; then return 0; fi
  if [ -n "${ONLY:-}" ]; then artifacts/bin/ContentBuilder/release/Moxaris.ContentBuilder build artifacts/content $ONLY >&2; return; fi
  touch "$stamp.new"
  artifacts/bin/ContentBuilder/release/Moxaris.ContentBuilder build artifacts/content >&2 || exit 1
  mv "$stamp.new" "$stamp"
}

# make_seed: what the local services start with, made by using them. It takes seconds, as content/seed keeps the pictures and
# videos of its looks; those that are missing there are taken, which takes a minute for each five.
make_seed() {
  local stamp=artifacts/stamps/seed
  if [ -f "$stamp" ] && [ -z "$(find src/Desktop/Seeding src/LocalServices src/Api content/seed artifacts/stamps/content -newer "$stamp" -print -quit)" ]; then return 0; fi
  touch "$stamp.new"
  SDL_VIDEO_DRIVER=offscreen SDL_AUDIO_DRIVER=dummy "$1" seed content/seed artifacts/content/seed >&2 || exit 1
  mv "$stamp.new" "$stamp"
}
