#pragma once

#include <filesystem>
#include <memory>

namespace sound {

// Plays MIDI files, one at a time. The music goes on by itself until it is over.
class TMidiPlayer {
public:
  // With a recording what is played goes into that WAVE file, and nothing is heard.
  explicit TMidiPlayer(std::filesystem::path recording = {});
  ~TMidiPlayer();

  // Whether it plays: there may be no such music, or nothing to hear it with. The level is in tenths of a decibel.
  bool PlayMidi(const std::filesystem::path& file, int level = 0);
  bool IsMusicPlaying() const;
  void SetPaused(bool isPaused);  // paused music counts as playing
  void StopMidi();                // lets the last notes die away
  void CloseMidi();               // silent at once

private:
  struct RMusic;

  std::filesystem::path FRecording;
  std::unique_ptr<RMusic> FMusic;  // none while no file is open
};

}  // namespace sound
