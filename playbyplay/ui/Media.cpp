#include "playbyplay/ui/Media.h"

#include <dlfcn.h>

#include <QtDebug>

namespace playbyplay {

namespace {

TMedia* LoadMedia() {
  void* module = ::dlopen("libyoltmedia.so", RTLD_LAZY);
  void* door = module ? ::dlsym(module, "GetYoltMedia") : nullptr;
  if (door) return reinterpret_cast<decltype(&GetYoltMedia)>(door)();
  qWarning() << "No music, signals or video:" << ::dlerror();
  return nullptr;
}

}  // namespace

TMedia* FindMedia() {
  static TMedia* const media = LoadMedia();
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
