#!/bin/bash
# power-cuts.sh ORDEAL [CUTS], as root: a league is played on ext4 in an image file. A copy of the image is the disk
# after a power cut. CUTS come right after a save has returned, and as many at random moments.
set -euo pipefail
ordeal=$1 cuts=${2:-60}
scratch=$(mktemp -d)
trap 'umount -q "$scratch/live" "$scratch/cut" || true; rm -rf --one-file-system "$scratch"' EXIT
cd "$scratch"
mkdir live cut
truncate -s 48M live.img
mkfs.ext4 -q -b 4096 -E lazy_itable_init=0,lazy_journal_init=0 live.img
mount -o loop,commit=600 live.img live  # only what is synced reaches the image while it is copied
YOLT_HOME=$scratch/live "$ordeal" install
sync -f live

# The kernel stops writing at once, as if the power had gone. So the copy shows one moment, however busy the machine is.
cut_power() {
  python3 -c 'import fcntl, os, struct
no_flush, shut_down = struct.pack("I", 2), 0x8004587D
fcntl.ioctl(os.open("live", os.O_RDONLY), shut_down, no_flush)'
  umount live
  cp live.img cut.img
  mount -o loop,commit=600 live.img live
}

lost=0 leftovers=0
check() {  # the number of confirmed games
  e2fsck -fy cut.img > /dev/null 2>&1 || [ $? -le 1 ]
  mount -o loop cut.img cut
  found=$(YOLT_HOME=$scratch/cut "$ordeal" check)
  [ "$found" -ge "$1" ] || lost=$((lost + 1))
  [ -z "$(find cut -name '~save*')" ] || leftovers=$((leftovers + 1))
  umount cut
}

for _ in $(seq "$cuts"); do
  confirmed=$(YOLT_HOME=$scratch/live "$ordeal" play 1)
  cut_power
  check "$confirmed"
done
for _ in $(seq "$cuts"); do
  rm -f confirmed
  YOLT_HOME=$scratch/live "$ordeal" play 8 > confirmed &
  until [ -s confirmed ]; do sleep 0.01; done
  sleep "0.0$((RANDOM % 10))$((RANDOM % 10))"
  kill -KILL $! 2> /dev/null || true
  wait $! 2> /dev/null || true
  cut_power
  check "$(tail -1 confirmed)"
done
echo "$((2 * cuts)) cuts in $found games: $lost lost a confirmed game, $leftovers left side files"
[ $lost -eq 0 ]
