#include "game/Signals.h"

#include "playbyplay/ui/Media.h"

namespace game {

void PlaySignal(TSignal signal) {
  const QString name = signal == TSignal::Asterisk ? "asterisk" : "exclamation";
  if (playbyplay::TMedia* media = playbyplay::FindMedia()) media->PlaySound("qrc:/game/sounds/" + name + ".wav");
}

}  // namespace game
