#include <gtest/gtest.h>

#include "tests/sound/RecordedMusic.h"

namespace sound {
namespace {

TEST(MidiPlayer, PlaysUntilTheMusicIsOverOrStopped) {
  TRecordedMusic music;
  music.PutNote("short.mid", 1);
  music.PutNote("long.mid", 10'000);
  EXPECT_FALSE(music.Player.IsMusicPlaying());
  EXPECT_TRUE(music.Player.PlayMidi(music.Folder / "long.mid"));
  EXPECT_TRUE(music.Player.PlayMidi(music.Folder / "short.mid")) << "It takes the other's place.";
  EXPECT_TRUE(music.WaitForEnd());
  EXPECT_TRUE(music.Player.PlayMidi(music.Folder / "long.mid"));
  EXPECT_TRUE(music.Player.IsMusicPlaying());
  music.Player.StopMidi();
  EXPECT_TRUE(music.WaitForEnd());
}

TEST(MidiPlayer, SaysWhenThereIsNothingToPlay) {
  TRecordedMusic music;
  music.Folder.Put("text.mid", "la la la");
  for (const char* file : {"text.mid", "missing.mid"}) {
    EXPECT_FALSE(music.Player.PlayMidi(music.Folder / file)) << file;
    EXPECT_FALSE(music.Player.IsMusicPlaying()) << file;
  }
}

}  // namespace
}  // namespace sound
