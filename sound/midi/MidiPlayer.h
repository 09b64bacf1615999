#pragma once

#include <filesystem>
#include <memory>

#include "sound/link/MusicPlayer.h"

namespace sound {

// Plays MIDI files with a synthesizer of its own.
class TMidiPlayer final : public TMusicPlayer {
public:
  // With a recording what is played goes into that WAVE file, and nothing is heard.
  explicit TMidiPlayer(std::filesystem::path recording = {});
  ~TMidiPlayer();

  bool PlayMidi(const std::filesystem::path& file, int level = 0) override;
  bool IsMusicPlaying() const override;
  void StopMidi() override;
  void CloseMidi() override;
  void SetPaused(bool isPaused);  // paused music counts as playing

private:
  struct RMusic;

  std::filesystem::path FRecording;
  std::unique_ptr<RMusic> FMusic;  // none while no file is open
};

}  // namespace sound
