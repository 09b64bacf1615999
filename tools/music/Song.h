#pragma once

#include <filesystem>
#include <vector>

#include "platform/Files.h"

namespace music {

// Lengths and places count in sixteenths of a whole note.
struct RChord {
  int Length = 0;
  std::vector<int> Keys;  // by their numbers in MIDI: middle C is 60. None: a rest
};

struct RVoice {
  int Instrument = 0;  // of General MIDI, from 1
  int Loudness = 0;    // up to 127
  std::vector<RChord> Chords;
};

struct RTempo {
  int Start = 0;
  int Beats = 0;  // quarters a minute, from there on
};

struct RSong {
  std::vector<RTempo> Tempos;
  std::vector<RVoice> Voices;
};

// Fails where a bar isn't full, or when the voices don't end together.
RSong ReadSong(const std::filesystem::path& file);

platform::TBytes MakeMidiFile(const RSong& song);

}  // namespace music
