#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "sound/files/RiffStream.h"
#include "sound/files/WaveFormat.h"

// A sound archive is an index, NAME.VAX, of numbered entries that lie in the parts NAME.V00 to NAME.V99. Each entry is
// a script of clips, pauses and gaps for variables. NAME.MSX and NAME.MSG may hold a text for each.
namespace sound {

enum class TScriptKind : std::uint8_t { End = 1, Clip, Variable, Pause };

struct RScriptStep {
  TScriptKind Kind = TScriptKind::End;
  std::int64_t Frames = 0;  // of a clip or a pause
  std::size_t At = 0;       // where a clip's frames begin in the entry
};

// The steps before the script's end. A damaged record ends the script, too.
std::vector<RScriptStep> ReadScript(std::span<const std::uint8_t> entry, const RWaveFormat& format);

// Puts an entry together. Its clips are mono, with 16 bits.
class TScriptWriter {
public:
  TScriptWriter();

  TScriptWriter& AddClip(std::span<const std::int16_t> samples);
  TScriptWriter& AddVariable();
  platform::TBytes TakeBytes();

private:
  platform::TBytes FBytes;
};

// The path without all that follows the first full stop of its name.
std::filesystem::path GetArchiveBase(const std::filesystem::path& file);

class TArchiveReader {
public:
  // A missing or damaged index or text file throws an EFileError. A missing part only makes its entries unreadable.
  explicit TArchiveReader(const std::filesystem::path& archive, const std::filesystem::path& texts = {});

  const RWaveFormat& GetFormat() const { return FFormat; }
  int GetCount() const;
  bool IsComplete() const;  // whether its parts hold all that the index names
  std::optional<platform::TBytes> LoadEntry(int number) const;
  std::string GetMessageText(int number) const;  // empty: there is none

private:
  RWaveFormat FFormat;
  platform::TBytes FIndex, FTextIndex;
  std::map<int, TObjMMIOStream> FParts;
  std::optional<TObjMMIOStream> FTexts;
};

// Writes an archive that has one part.
class TArchiveWriter {
public:
  explicit TArchiveWriter(int rate) : FFormat(MakePcmFormat(rate)) {}

  int Add(std::span<const std::uint8_t> entry);  // gives its number
  void Write(const std::filesystem::path& archive) const;

private:
  RWaveFormat FFormat;
  platform::TBytes FIndex, FPart;
};

}  // namespace sound
