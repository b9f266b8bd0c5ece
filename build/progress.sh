# Sourced by run after prepare.sh: from the first second on, one line says what the start waits for, and how far that is.

# The program, and all that it is made of.
projects=12

begin_telling() {
  if [ ! -t 2 ]; then is_built src/Desktop || echo "Getting Moxaris ready. The first time, this takes a minute or two." >&2; return 0; fi
  rm -f $doings/{compiler,content}
  (while sleep 0.3; do tell; done) & teller=$!
}

end_telling() {
  [ -n "${teller:-}" ] || return 0
  kill $teller; wait $teller 2>/dev/null || true
  printf '\r\033[K' >&2
}

tell() {
  local doing="installing what is missing" restored compiled made=0
  restored=$(grep -cs ' Restored ' $doings/compiler || true) compiled=$(grep -cs ' -> ' $doings/compiler || true)
  compiled=$((compiled >= projects ? 100 : compiled > 0 ? compiled * 100 / projects : restored * 10 / projects))
  local share=$compiled
  if [ -e $doings/compiler ]; then doing="compiling"; fi
  if [ -e $doings/content ]; then
    doing="making clothes and scenes" made=$(tail -n 1 $doings/content); made=${made% %}
    if [ $compiled -lt 100 ]; then doing="compiling, and $doing"; fi
  fi
  # The content takes longer than the program.
  if [ -e $doings/content ] || [ ! -e artifacts/stamps/content ]; then share=$(((3 * compiled + 7 * made) / 10)); fi
  printf '\r\033[KGetting Moxaris ready: %d %% (%s, %d s)' $share "$doing" $SECONDS >&2
}
