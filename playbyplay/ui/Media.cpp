#include "playbyplay/ui/Media.h"

#include "desktop/LoadModule.h"

namespace playbyplay {

TMedia* FindMedia() {
  static auto* const media = static_cast<TMedia*>(desktop::LoadModule(YOLT_MODULE));
  return media;
}

bool TMediaMusic::PlayMidi(const std::filesystem::path& file, int level) {
  if (TMedia* media = FindMedia()) FPlayer = &media->GetMusicPlayer();
  return FPlayer && FPlayer->PlayMidi(file, level);
}

bool TMediaMusic::IsMusicPlaying() const {
  return FPlayer && FPlayer->IsMusicPlaying();
}

void TMediaMusic::StopMidi() {
  if (FPlayer) FPlayer->StopMidi();
}

void TMediaMusic::CloseMidi() {
  if (FPlayer) FPlayer->CloseMidi();
}

}  // namespace playbyplay
