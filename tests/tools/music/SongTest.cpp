#include <gtest/gtest.h>

#include "tests/sound/RecordedMusic.h"
#include "tools/compiler/Tokens.h"

namespace music {
namespace {

RSong Read(std::string_view text) {
  const platform::TTestFolder folder;
  folder.Put("x.song", text);
  return ReadSong(folder / "x.song");
}

// How often a recording swings in a second, between two moments of it.
double GetPitch(const platform::TBytes& recording, double start, double end) {
  constexpr std::size_t header = 44, frame = 4;  // both channels in 16 bits
  constexpr double rate = 44100;
  const auto getSample = [&](std::size_t place) {
    const std::size_t offset = header + place * frame;
    return static_cast<std::int16_t>(recording.at(offset) | recording.at(offset + 1) << 8);
  };
  int swings = 0;
  for (auto i = static_cast<std::size_t>(start * rate); i < static_cast<std::size_t>(end * rate); ++i) {
    swings += getSample(i) < 0 && getSample(i + 1) >= 0;
  }
  return swings / (end - start);
}

TEST(Song, SoundsAsItIsWritten) {
  sound::TRecordedMusic music;
  platform::GetDisk().Write(music.Folder / "x.mid", MakeMidiFile(Read("bar 8 upbeat 4\n"
                                                                      "tempo 120\n"
                                                                      "tempo 60 at 1\n"
                                                                      "voice 80 127   # an ocarina\n"
                                                                      " a4 | 4 af4 as4 |\n")));
  ASSERT_TRUE(music.Player.PlayMidi(music.Folder / "x.mid"));
  ASSERT_TRUE(music.WaitForEnd());
  music.Player.CloseMidi();
  const platform::TBytes recording = platform::GetDisk().Read(music.Folder / "recording.wav");
  EXPECT_NEAR(GetPitch(recording, 0.1, 0.5), 440, 5);
  EXPECT_NEAR(GetPitch(recording, 0.7, 1.4), 415, 5);
  EXPECT_NEAR(GetPitch(recording, 1.7, 2.4), 466, 5);
}

TEST(Song, IsRefusedWhereItCantBePlayed) {
  const struct {
    const char* Text;
    const char* Problem;
  } cases[] = {
      {"bar 8\nvoice 1 99\n 4 c4 d4 |\n e4 |", "x.song:4: A bar ends at 12 instead of 16."},
      {"voice 1 99\n h4", "x.song:2: h4 is no note."},
      {"voice 1 99\n 4 c4 e4\nvoice 2 99\n 4 c3", "x.song: The voices don't end together."},
  };
  for (const auto& c : cases) {
    try {
      Read(c.Text);
      ADD_FAILURE() << c.Text;
    } catch (const std::exception& error) {
      EXPECT_NE(std::string(error.what()).find(c.Problem), std::string::npos) << error.what();
    }
  }
}

}  // namespace
}  // namespace music
