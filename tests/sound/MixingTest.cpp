#include <algorithm>
#include <cmath>
#include <gmock/gmock.h>
#include <numbers>

#include "tests/sound/SoundBooth.h"

namespace sound {
namespace {

using enum TNoticeStatus;
using testing::Each;
using testing::ElementsAre;
using THeard = RBoothClient::RHeard;

class Mixing : public testing::Test {
protected:
  void SetUp() override { ASSERT_EQ(Game.SetUp(Files.Path), TSoundResult::Ok); }

  RSoundFiles Files;
  TRecordingStudio Studio;
  RBoothClient Game{Studio};
  TProductionInterface& Production = *Game.Production;
};

TEST_F(Mixing, GivesClipsSampleForSampleAcrossPagesAndBlocks) {
  Game.Play(RSoundFiles::Word);  // so that pages and blocks aren't in step
  Game.Play(RSoundFiles::Long);
  Studio.Run(3000);
  Production.BeginMessage(Effects).AddMessageItem(Folder, "missing.wav");
  Production.PlayMessage(Effects);
  Files.PutWave("Short.wav", MakeClip(333, 1));
  Game.Play("short.WAV");
  Game.Play("long.WAV");
  Studio.Run(5000);
  EXPECT_THAT(Studio.Cut(0, FirstHeard), Each(0));
  EXPECT_EQ(Studio.Cut(FirstHeard + 3200, 2 * Rate), MakeClip(2 * Rate, 1000));
  EXPECT_EQ(Studio.Cut(FirstHeard + 3 * Rate + 333, 2 * Rate), MakeClip(2 * Rate, 1000));
  EXPECT_THAT(Studio.Cut(FirstHeard + 5 * Rate + 333, Rate), Each(0));
}

TEST_F(Mixing, PutsVariablesAndPausesAtTheirSamplesAndNoticesAtTheirTimes) {
  TQNSMssgDescriptor& sentence = Production.BeginMessage(Voice).AddMessageItem(Archive, RSoundFiles::Sentence);
  sentence.AddVariableSequence(1)->AddMessageItem(Archive, RSoundFiles::Word);
  Production.PlayMessage(Voice, {NotifyPassedOn | NotifyStarted | NotifyEnded, 7});
  Game.Play(RSoundFiles::Long, {NotifyEnded, 8, -1250});
  Studio.Run(6000);
  EXPECT_EQ(Studio.Cut(FirstHeard, 1600), MakeClip(1600, 2000));
  EXPECT_EQ(Studio.Cut(FirstHeard + 1600, 3200), MakeClip(3200, 4000));
  EXPECT_THAT(Studio.Cut(FirstHeard + 4800, 4800), Each(0));
  EXPECT_EQ(Studio.Cut(FirstHeard + 9600, 8000), MakeClip(8000, 3000));
  EXPECT_THAT(Game.Notices, ElementsAre(THeard{7, PassedOn, 450}, THeard{7, Started, 2000}, THeard{7, Ended, 3100},
                                        THeard{8, Ended, 3850}));
}

TEST_F(Mixing, LoopsWithoutAHoleAndChangesStateThroughTheNearestTransition) {
  Production.ChangeState(Crowd, 0, Table, 0, 0, 0);
  Studio.Run(1000);
  Production.ReenterState(Crowd, 500, 0, 0);
  Production.ChangeState(Crowd, 20, Table, 1, 0, 0);  // 320 samples: as near to the one as to the other
  Studio.Run(3000);
  const TSamples calm = MakeClip(1234, 100), loud = MakeClip(777, 5000);
  constexpr int change = FirstHeard + Rate + Rate / 2, fade = Rate / 200;
  for (int at = FirstHeard; at < change; ++at) ASSERT_EQ(Studio.Heard[at], calm[(at - FirstHeard) % 1234]) << at;
  for (int at = change; at < change + fade; ++at) {
    ASSERT_LE(std::abs(Studio.Heard[at] - Studio.Heard[at - 1]), 20) << "The joint clicks.";
  }
  EXPECT_THAT(Studio.Cut(change + fade, 480 - fade), Each(9));
  for (int at = 0; at < Rate; ++at) ASSERT_EQ(Studio.Heard[change + 480 + at], loud[at % 777]) << at;
}

TEST_F(Mixing, SaturatesAndDoesNotWrap) {
  Files.PutWave("Loud.wav", TSamples(Rate, 30000));
  Game.Play(RSoundFiles::Loud);
  Game.Play("Loud.wav");
  Studio.Run(1000);
  Production.SetVolumeLevel(Voice, 2'000'000'000);
  Studio.Run(3000);
  EXPECT_THAT(Studio.Cut(FirstHeard, 3 * Rate), Each(32767));
}

TEST_F(Mixing, RampsWithoutAJumpOneAfterTheOther) {
  Game.Play(RSoundFiles::Loud);
  Production.RampVolumeBy(Voice, 2000, -400);
  Production.HoldVolume(Voice, 250);
  Production.RampVolumeFull(Voice, 1000);
  Studio.Run(6000);
  const TSamples ramp = Studio.Cut(FirstHeard, 4 * Rate);
  for (std::size_t i = 1; i < ramp.size(); ++i) ASSERT_LE(std::abs(ramp[i] - ramp[i - 1]), 300) << i;
  EXPECT_EQ(ramp.front(), 30000);
  EXPECT_NEAR(ramp[Rate], 15150, 300);
  EXPECT_NEAR(ramp[2 * Rate + 2000], 300, 1);
  EXPECT_EQ(ramp.back(), 30000);
}

TEST_F(Mixing, KeepsPitchAndLengthOfOtherFormats) {
  for (const RWaveFormat& format : {MakePcmFormat(44100, 2), MakePcmFormat(11025, 1, 8)}) {
    platform::TBytes frames;
    for (int i = 0; i < format.Rate * format.Channels; ++i) {
      const int sample =
          static_cast<int>(20000 * std::cos(2 * std::numbers::pi * 440 * (i / format.Channels) / format.Rate));
      if (format.Bits == 16) frames.push_back(static_cast<std::uint8_t>(sample));
      frames.push_back(static_cast<std::uint8_t>((sample >> 8) + (format.Bits == 8 ? 128 : 0)));
    }
    platform::GetDisk().Write(Files.Path / "Tone.wav", MakeWaveFile(format, frames));
    const int start = static_cast<int>(Studio.Heard.size());
    Game.Play("Tone.wav");
    Studio.Run(4000);
    for (int i = 0; i < Rate - 2; ++i) {
      ASSERT_NEAR(Studio.Heard[start + i], 20000 * std::cos(2 * std::numbers::pi * 440 * i / Rate), 500) << format.Rate;
    }
    EXPECT_THAT(Studio.Cut(start + Rate, Rate), Each(0));
  }
}

TEST_F(Mixing, ASecondGameJoinsLateAndLeavesWithoutHarm) {
  Studio.Run(10'000);
  {
    RBoothClient other(Studio);
    ASSERT_EQ(other.SetUp(Files.Path), TSoundResult::Ok);
    other.Play(RSoundFiles::Word, {NotifyEnded, 1});
    Studio.Run(3000);
    EXPECT_THAT(other.Notices, ElementsAre(THeard{1, Ended, 12'200}));
    EXPECT_EQ(Studio.Cut(12 * Rate, 3200), MakeClip(3200, 4000));
    EXPECT_EQ(Studio.GetEngine().GetSources().GetCount(), 3u) << "They are shared.";
    other.Play(RSoundFiles::Loud, {NotifyEnded, 2});
    Game.Play(RSoundFiles::Long);
    other.Line.Close();
    EXPECT_EQ(other.Play(RSoundFiles::Word), TSoundResult::NoProgram);
    EXPECT_EQ(other.Notices.back().Index, NoEvent);
  }
  Studio.Run(5000);
  EXPECT_EQ(Studio.Cut(15 * Rate, 2 * Rate), MakeClip(2 * Rate, 1000));
}

TEST_F(Mixing, AnUnpatchedChannelIsSilentAndGoesOnWhereItWasWhenPatchedAgain) {
  Game.Play(RSoundFiles::Long, {NotifyEnded, 1});
  Studio.Run(1000);
  Production.Execute(
      {.Code = TCommandCode::Unpatch, .Channel = Voice, .Device = 1, .DeviceLetter = '*', .ChannelLetter = '*'});
  Production.Execute({.Code = TCommandCode::DetachSource, .Channel = Voice, .Source = AllSources});
  EXPECT_EQ(Studio.GetEngine().GetSources().GetCount(), 2u);
  Studio.Run(1000);
  Production.PatchChannel(1, AllLetters, Voice, AllLetters);
  Studio.Run(4000);
  TSamples expected = MakeClip(2 * Rate, 1000);
  expected.insert(expected.begin() + Rate, Rate, 0);
  EXPECT_EQ(Studio.Cut(FirstHeard, 3 * Rate), expected);
  EXPECT_EQ(Game.Notices.size(), 1u);
}

TEST_F(Mixing, PauseLosesNothingAndBufferingAheadOnlyDelays) {
  Game.Play(RSoundFiles::Long);
  Studio.Run(1000);
  Studio.GetEngine().SetPaused(true);
  Studio.Run(60'000);
  EXPECT_EQ(Studio.Heard.size(), FirstHeard + Rate);
  Studio.GetEngine().SetPaused(false);
  for (int twice = 0; twice < 2; ++twice) Game.Client.BroadcastDeviceCommand(1700);
  EXPECT_EQ(Studio.Heard.size(), FirstHeard + 3 * Rate);
  Studio.Run(4000);
  EXPECT_EQ(Studio.Heard.size(), FirstHeard + 5 * Rate);
  EXPECT_EQ(Studio.Cut(FirstHeard, 2 * Rate), MakeClip(2 * Rate, 1000));
}

}  // namespace
}  // namespace sound
