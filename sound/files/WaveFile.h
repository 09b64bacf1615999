#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <span>
#include <string>
#include <vector>

#include "sound/files/RiffStream.h"
#include "sound/files/WaveFormat.h"

namespace sound {

// A named stretch of a WAVE file's sound.
struct TWAVEMarker {
  std::int64_t Start = 0, Length = 0;  // in frames
  std::string Name;
};

// The stretch that leads from one state to another. From a state to itself it is that state's loop.
struct TWAVETransition {
  int FromState = 0, ToState = 0;
  std::size_t MarkerIndex = 0;
};

// The chunks "mark" and "trmx", which make a WAVE file a table of states.
struct RWaveTable {
  std::vector<TWAVEMarker> Markers;
  std::vector<TWAVETransition> Transitions;
  int FromStates = 0, ToStates = 0;
};

// An open WAVE file. Its format is playable; the stretches of its table are as stored, so they may lie anywhere.
struct RWaveFile {
  platform::TBytes ReadFrames(std::int64_t first, std::int64_t count) const;

  TObjRIFFStream Stream;
  RWaveFormat Format;
  std::int64_t DataOffset = 0, FrameCount = 0;
  RWaveTable Table;
};

enum class TWithTable { No, Yes };

// Reads all but the sound itself. A file that is missing, damaged or can't be played throws an EFileError.
RWaveFile ReadWaveFile(const std::filesystem::path& file, TWithTable withTable = TWithTable::No);

platform::TBytes MakeWaveFile(const RWaveFormat& format, std::span<const std::uint8_t> frames,
                              const RWaveTable& table = {});

// A WAVE file that is written as its samples come, for a sound that is too long to be kept. A failure throws an
// EFileError.
class TWaveFileWriter {
public:
  TWaveFileWriter(std::filesystem::path file, int rate);

  void Append(std::span<const std::int16_t> samples);
  void Finish();

private:
  void Write(std::span<const std::uint8_t> bytes);

  std::filesystem::path FFile;
  platform::TBytes FHead;
  std::ofstream FStream;
  std::int64_t FDataSize = 0;
};

}  // namespace sound
