// Files as other programs write them: they use what our own writers never do.
#include <gmock/gmock.h>

#include "sound/files/Archive.h"
#include "sound/files/WaveFile.h"
#include "tests/platform/TestFolder.h"

namespace sound {
namespace {

using namespace std::string_literals;

std::string MakeChunk(const std::string& id, const std::string& body) {
  return id + static_cast<char>(body.size()) + "\0\0\0"s + body + std::string(body.size() % 2, '\0');
}

TEST(WaveFile, IsReadWhateverLiesAroundItsChunks) {
  const std::string pcm = "\1\0\1\0\x40\x1F\0\0\x40\x1F\0\0\1\0\x08\0"s;  // mono, 8,000 Hz, 8 bits
  const std::string format = MakeChunk("fmt ", pcm), data = MakeChunk("data", "abc");
  const auto form = [](const std::string& chunks) { return MakeChunk("RIFF", "WAVE" + chunks); };
  const struct {
    const char* What;
    std::string File, Outcome;
  } cases[] = {
      {"the sound first", form(data + format), "abc"},
      {"a longer format", form(MakeChunk("fmt ", pcm + "\0\0"s) + data), "abc"},
      {"a chunk of odd length", form(MakeChunk("LIST", "x") + format + data), "abc"},
      {"other chunks before the form", MakeChunk("JUNK", "x") + MakeChunk("RIFF", "AVI ") + form(format + data), "abc"},
      {"a chunk after the form", form(format + data) + MakeChunk("data", "xyz"), "abc"},
      {"cut off", form(format + data).substr(0, 46), "ab"},
      {"another form", MakeChunk("RIFF", "AVI " + format + data), "MMIO Init Error. Code=265"},
      {"floating point", form(MakeChunk("fmt ", "\3" + pcm.substr(1)) + data), "Unsupported WAVE FORMAT."},
  };
  const platform::TTestFolder folder;
  for (const auto& c : cases) {
    platform::GetDisk().Write(folder / "Sound.wav", platform::ToBytes(c.File));
    try {
      const RWaveFile wave = ReadWaveFile(folder / "Sound.wav");
      EXPECT_EQ(wave.ReadFrames(0, wave.FrameCount), platform::ToBytes(c.Outcome)) << c.What;
    } catch (const platform::EFileError& error) {
      EXPECT_THAT(error.what(), testing::EndsWith(c.Outcome)) << c.What;
    }
  }
}

TEST(SoundArchive, FindsEntriesInAllItsPartsAndTheirTexts) {
  const platform::TTestFolder folder;
  const auto put = [&](const char* name, const std::string& bytes) {
    platform::GetDisk().Write(folder / name, platform::ToBytes(bytes));
  };
  const auto entry = [](char part, char at, char length) { return std::string{part, at, 0, 0, 0, length, 0, 0, 0}; };
  put("Names.VAX", "\1\0\1\0\x40\x1F\0\0\x80\x3E\0\0\2\0\0\0\4\0\0\0"s + std::string(50, '\0') + entry(7, 1, 2) +
                       entry(0, 0, 1) + entry(3, 0, 1) + entry(0, 0, 0));
  put("NAMES.V00", "a");
  put("names.v07", "bcd");
  put("Names.VXY", "no part");
  put("Words.MSX", "\3\0\0\0\3\0\0\0\0\0\3\0\0\0"s);  // two texts, and two bytes over
  put("Words.MSG", "onetwo");

  const TArchiveReader archive(folder / "Names.OLD.VAX", folder / "Words.MSG");
  EXPECT_EQ(archive.GetFormat().Bits, 16);
  EXPECT_EQ(archive.LoadEntry(0), platform::ToBytes("cd"));
  EXPECT_EQ(archive.LoadEntry(1), platform::ToBytes("a"));
  for (const int number : {2, 3, 4}) EXPECT_FALSE(archive.LoadEntry(number)) << number;
  EXPECT_FALSE(archive.IsComplete());
  EXPECT_EQ(archive.GetMessageText(0), "two");
  EXPECT_EQ(archive.GetMessageText(2), "");
}

}  // namespace
}  // namespace sound
