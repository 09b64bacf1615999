#pragma once

#include <filesystem>

namespace sound {

// Plays MIDI files without the sound program, one at a time. The music goes on by itself until it is over.
class TMusicPlayer {
public:
  // Whether it plays: there may be no such music, or nothing to hear it with. The level is in tenths of a decibel.
  virtual bool PlayMidi(const std::filesystem::path& file, int level) = 0;
  virtual bool IsMusicPlaying() const = 0;
  virtual void StopMidi() = 0;   // lets the last notes die away
  virtual void CloseMidi() = 0;  // silent at once

protected:
  ~TMusicPlayer() = default;  // lent, never owned
};

}  // namespace sound
