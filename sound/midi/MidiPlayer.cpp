#include "sound/midi/MidiPlayer.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <fluidsynth.h>
#include <string>
#include <utility>

#include "platform/Files.h"
#include "sound/midi/SoundServer.h"

namespace sound {

namespace {

template <auto Delete>
struct TDeleter {
  void operator()(auto* thing) const { Delete(thing); }
};

}  // namespace

// Each part uses those above it.
struct TMidiPlayer::RMusic {
  std::unique_ptr<fluid_settings_t, TDeleter<delete_fluid_settings>> Settings{new_fluid_settings()};
  std::unique_ptr<fluid_synth_t, TDeleter<delete_fluid_synth>> Synthesizer;
  std::unique_ptr<fluid_player_t, TDeleter<delete_fluid_player>> Player;
  std::unique_ptr<fluid_audio_driver_t, TDeleter<delete_fluid_audio_driver>> Output;
  bool IsPaused = false;
  int Tick = 0;  // where it was last seen
  std::chrono::steady_clock::time_point LastMove = std::chrono::steady_clock::now();
};

TMidiPlayer::TMidiPlayer(std::filesystem::path recording) : FRecording(std::move(recording)) {}

TMidiPlayer::~TMidiPlayer() = default;

bool TMidiPlayer::PlayMidi(const std::filesystem::path& file, int level) {
  constexpr double usualGain = 0.8;
  constexpr int ahead = 4096;  // samples: enough for a busy computer
  CloseMidi();
  for (const int kind : {FLUID_ERR, FLUID_WARN, FLUID_INFO}) fluid_set_log_function(kind, nullptr, nullptr);
  std::error_code error;  // a pipe has no size
  if (std::filesystem::file_size(file, error) > platform::LargestFile || error) return false;
  if (!fluid_is_midifile(file.c_str())) return false;
  if (FRecording.empty() && !HasSoundOutput()) return false;

  auto music = std::make_unique<RMusic>();
  fluid_settings_t* settings = music->Settings.get();
  fluid_settings_setnum(settings, "synth.gain", usualGain * std::pow(10, level / 200.0));
  fluid_settings_setint(settings, "audio.period-size", ahead);
  fluid_settings_setstr(settings, "audio.driver", FRecording.empty() ? "pulseaudio" : "file");
  fluid_settings_setstr(settings, "audio.file.name", FRecording.c_str());
  std::string instruments(FILENAME_MAX, '\0');
  fluid_settings_copystr(settings, "synth.default-soundfont", instruments.data(), static_cast<int>(instruments.size()));

  music->Synthesizer.reset(new_fluid_synth(settings));
  if (fluid_synth_sfload(music->Synthesizer.get(), instruments.c_str(), 1) == FLUID_FAILED) return false;
  music->Player.reset(new_fluid_player(music->Synthesizer.get()));
  music->Output.reset(new_fluid_audio_driver(settings, music->Synthesizer.get()));
  if (!music->Output) return false;
  fluid_player_add(music->Player.get(), file.c_str());
  fluid_player_play(music->Player.get());
  FMusic = std::move(music);
  return true;
}

// The player gives the last notes three seconds to die away. Where it was stopped, they may still sound. When the sound
// server has gone, nothing moves any longer.
bool TMidiPlayer::IsMusicPlaying() const {
  constexpr std::chrono::seconds patience(5);
  if (!FMusic || FMusic->IsPaused) return FMusic != nullptr;
  fluid_player_t* player = FMusic->Player.get();
  const auto now = std::chrono::steady_clock::now();
  const int tick = fluid_player_get_current_tick(player);
  if (std::exchange(FMusic->Tick, tick) != tick) FMusic->LastMove = now;
  return now < FMusic->LastMove + patience && (fluid_player_get_status(player) != FLUID_PLAYER_DONE ||
                                               fluid_synth_get_active_voice_count(FMusic->Synthesizer.get()) > 0);
}

void TMidiPlayer::SetPaused(bool isPaused) {
  if (!FMusic || FMusic->IsPaused == isPaused) return;
  if (isPaused && fluid_player_get_status(FMusic->Player.get()) == FLUID_PLAYER_DONE) return;
  isPaused ? fluid_player_stop(FMusic->Player.get()) : fluid_player_play(FMusic->Player.get());
  FMusic->IsPaused = isPaused;
  FMusic->LastMove = std::chrono::steady_clock::now();
}

void TMidiPlayer::StopMidi() {
  if (FMusic) fluid_player_stop(FMusic->Player.get());
}

void TMidiPlayer::CloseMidi() {
  FMusic.reset();
}

}  // namespace sound
