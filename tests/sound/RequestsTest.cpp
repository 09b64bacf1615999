#include <gmock/gmock.h>
#include <sys/stat.h>

#include "sound/Status.h"
#include "tests/sound/SoundBooth.h"
#include "tests/support/Damage.h"

namespace sound {
namespace {

using enum TSoundResult;
using testing::Each;

// More for a run by hand.
int GetDamagedCopies() {
  const char* copies = std::getenv("YOLT_DAMAGED_COPIES");
  return copies ? std::atoi(copies) : 300;
}

TEST(SoundRequests, GetTheResultThatTellsWhatIsWrong) {
  const RSoundFiles files;
  ::mkfifo((files.Path / "pipe.wav").c_str(), 0600);
  TArchiveWriter(22050).Write(files.Path / "Fast.VAX");
  TRecordingStudio studio;
  RBoothClient game(studio);
  TProductionInterface& p = *game.Production;
  ASSERT_EQ(game.SetUp(files.Path), Ok);
  constexpr int spare = 7;
  const auto attach = [&](int channel, TSourceKind kind, const std::string& at) {
    return p.AttachSource(channel, 1, kind, at);
  };
  const auto connect = [&](int device, TDeviceKind kind) {
    return p.ConnectDevice(device, kind, TDeviceMode::Continuous, TDeviceSharing::Exclusive);
  };

  const std::pair<TSoundResult, TSoundResult> steps[] = {
      {p.CreateChannel(Voice, TChannelKind::Message), BadChannel},
      {p.CreateChannel(255, TChannelKind::Message), BadChannel},
      {p.CreateChannel(spare, TChannelKind{4}), Invalid},
      {p.SetVolumeLevel(spare, 0), BadChannel},
      {p.CreateChannel(spare, TChannelKind::Message), Ok},
      {p.AttachSource(Voice, Archive, TSourceKind::WaveFolder, files.Path), BadSource},
      {attach(Crowd, TSourceKind::Archive, files.Path / "Voice.VAX"), SourceRefused},
      {attach(Voice, TSourceKind::Archive, files.Path / "None.VAX"), SourceUnreadable},
      {attach(Voice, TSourceKind::WaveFolder, "."), SourceUnreadable},
      {attach(Crowd, TSourceKind::WaveGroup, files.Path / "pipe.wav"), SourceUnreadable},
      {p.ReleaseSourceMessages(Voice, 5), BadSource},
      {connect(1, TDeviceKind::Wave), BadDevice},
      {connect(2, TDeviceKind{3}), Invalid},
      {p.PatchChannel(2, '*', Voice, '*'), BadDevice},
      {connect(2, TDeviceKind::Wave), Ok},
      {p.PatchChannel(2, '*', spare, '*'), NoFormat},
      {connect(3, TDeviceKind::Midi), Ok},
      {p.PatchChannel(3, '*', Voice, '*'), Mismatch},
      {p.PatchChannel(1, 'L', spare, '*'), BadDeviceLetter},
      {p.PatchChannel(1, '*', spare, 'R'), BadChannelLetter},
      {attach(spare, TSourceKind::Archive, files.Path / "Fast.OLD.VAX"), Ok},
      {p.PatchChannel(1, '*', spare, '*'), Mismatch},
      {p.PlayMessage(Voice), NoMessage},
      {(p.BeginMessage(Crowd), p.PlayMessage(Crowd)), PlaysNoMessages},
      {p.ReenterState(Voice, 0, 0, 0), NotHandled},
      {p.ReenterState(Crowd, 0, 0, 0), NoState},
      {p.ReturnHomeState(Crowd, 0, 0, 0), NoState},
      {p.DefineHomeState(Crowd, Table, 2), NoState},
      {p.ChangeState(Crowd, 0, Table, 1, 0, 0), Ok},
      {p.ChangeState(Crowd, 0, Table, 0, 0, 0), NoTransition},
      {p.Execute({TCommandCode{150}}), Invalid},
      {p.Execute({TCommandCode{300}}), NotHandled},
      {p.Execute({.Code = TCommandCode::PlayMessage, .Channel = Voice}), Invalid},  // the end record is no message
      {p.DestroyProduction(), Ok},
      {p.SetVolumeLevel(Voice, 0), NoProgram},  // it was the last
  };
  for (const auto& step : steps) EXPECT_EQ(step.first, step.second) << "step " << &step - steps;
  EXPECT_EQ(studio.GetEngine().GetSources().GetCount() + studio.GetEngine().GetDevices().GetCount(), 0u);
  EXPECT_FALSE(studio.GetEngine().Work()) << "No timer runs without a production.";
}

TEST(SoundRequests, NamesLeadToNothingButFilesInTheFolders) {
  const RSoundFiles files;
  ::mkfifo((files.Path / "pipe.wav").c_str(), 0600);
  platform::GetDisk().Write(files.Path / "text.wav", platform::ToBytes("RIFF and raff"));
  std::filesystem::copy(files.Path / "Long.wav", files.Top / "Outside.wav");
  TRecordingStudio studio;
  RBoothClient game(studio);
  game.SetUp(files.Path);
  const std::vector<TMessageKey> keys = {
      "../Outside.wav", (files.Top / "Outside.wav").string(), "pipe.wav", "text.wav", "", 99, -1};
  for (const TMessageKey& key : keys) EXPECT_EQ(game.Play(key, {NotifyEnded, 1}), Ok);
  studio.Run(2100);
  EXPECT_THAT(studio.Heard, Each(0));
  EXPECT_EQ(game.Notices.size(), keys.size());
}

TEST(SoundRequests, ReachOnlyTheClientsOwnProductions) {
  TRecordingStudio studio;
  RBoothClient game(studio), other(studio);
  const int id = game.Production->GetProductionId();
  platform::TBytes batch(2 * RCommandRecord::Size);
  storage::WriteRecord(
      RCommandRecord{.Code = TCommandCode::CreateChannel, .Production = id, .ChannelKind = TChannelKind::Midi}, batch);
  EXPECT_EQ(other.Line.Request(TSoundMessage::ExecuteBatch, batch), 50);
  EXPECT_EQ(other.Line.Request(TSoundMessage::CloseProduction, PackNumber(id)), 0);
  EXPECT_EQ(game.Line.Request(TSoundMessage::ExecuteBatch, batch), 900) << "It has no end record.";
  EXPECT_EQ(game.Production->CreateChannel(0, TChannelKind::Midi), BadChannel) << "Its first record took effect.";
  for (int twice = 0; twice < 2; ++twice)
    EXPECT_EQ(game.Line.Request(TSoundMessage::CloseProduction, PackNumber(id)), 1);
  EXPECT_EQ(game.Line.Request(TSoundMessage::CloseProduction, PackNumber(9)), 0);
  EXPECT_EQ(RBoothClient(studio).Production->GetProductionId(), id);
}

TEST(SoundRequests, AProductionGivesAllItOwesAsItEnds) {
  const RSoundFiles files;
  TRecordingStudio studio;
  RBoothClient game(studio);
  game.SetUp(files.Path);
  constexpr int all = NotifyPassedOn | NotifyStarted | NotifyEnded, unpatched = 7;
  game.Play(RSoundFiles::Loud, {all, 1});
  game.Play(RSoundFiles::Word, {all, 2});
  game.Production->CreateChannel(unpatched, TChannelKind::Message);
  game.Production->BeginMessage(unpatched);
  game.Production->PlayMessage(unpatched, {all, 3});
  studio.Run(1000);
  EXPECT_EQ(game.Production->DestroyProduction(), Ok);
  EXPECT_FALSE(game.Production->IsOpen());
  studio.Run(10'000);
  ASSERT_EQ(game.Notices.size(), 10u);
  EXPECT_EQ(game.Notices.front().Index, NoEvent);
  for (const int index : {1, 2, 3}) EXPECT_EQ(std::ranges::count(game.Notices, index, &RBoothClient::RHeard::Index), 3);
}

TEST(SoundRequests, BufferedSoundsStayInMemoryUntilTheyAreReleased) {
  const RSoundFiles files;
  TRecordingStudio studio;
  RBoothClient game(studio);
  game.SetUp(files.Path);
  const auto getBytes = [&] { return DescribeEngine(studio.GetEngine())[0].Tables[0].Rows[1][3]; };
  game.Production->BeginMessage(Effects)
      .AddMessageItem(Folder, "none")
      .AddVariableSequence()
      .AddMessageItem(Folder, "long.wav");
  game.Production->BufferMessages(Effects);
  game.Play("Long.wav");
  studio.Run(5000);
  EXPECT_EQ(getBytes(), "64,000");
  game.Production->BeginMessage(Effects).AddMessageItem(Folder, "LONG.WAV");
  game.Production->ReleaseMessages(Effects);
  EXPECT_EQ(getBytes(), "0");
}

// Whatever is made of the file, the game hears that its sounds have ended.
TEST(SoundRequests, DamagedFilesAreRefusedOrPlayed) {
  const RSoundFiles files;
  TArchiveWriter archive(Rate);  // small files, so that the damage hits their structure
  for (int entry = 0; entry < 2; ++entry) {
    archive.Add(JoinByPause(TScriptWriter().AddClip(MakeClip(9, 1)).AddVariable().TakeBytes(), 9,
                            TScriptWriter().AddClip(MakeClip(9, 1)).TakeBytes()));
  }
  archive.Write(files.Path / "Voice.VAX");
  files.PutWave("Long.wav", MakeClip(20, 1));
  files.PutWave("Table.wav", MakeClip(30, 1), {{{0, 10, "a"}, {10, 20, "b"}}, {{0, 0, 0}, {1, 1, 1}, {0, 1, 1}}, 2, 2});

  for (const char* name : {"Long.wav", "Table.wav", "Voice.VAX", "Voice.V00"}) {
    const platform::TBytes whole = platform::GetDisk().Read(files.Path / name);
    const auto play = [&](const platform::TBytes& bytes) {
      platform::GetDisk().Write(files.Path / name, bytes);
      TStudio studio([](auto) {});
      RBoothClient game(studio);
      const bool isOpen = game.SetUp(files.Path) == Ok;
      for (const int state : {0, 1}) game.Production->ChangeState(Crowd, 100, Table, state, 100, -60);
      for (const TMessageKey& key : std::vector<TMessageKey>{0, 1, "Long.wav"}) game.Play(key, {NotifyEnded, 1});
      studio.Run(3000);
      if (isOpen) {
        EXPECT_TRUE(studio.RunUntil([&] { return game.Notices.size() == 3; }, 300'000)) << name;
      }
      DescribeEngine(studio.GetEngine());
      ReadWaveFile(files.Path / "Long.wav");
      if (!isOpen || !TArchiveReader(files.Path / "Voice").IsComplete()) {
        throw platform::EFileError(platform::TFileErrorKind::Damaged, name, "refused");
      }
    };
    support::ExpectSurvivesDamage(whole, play, GetDamagedCopies());
    platform::GetDisk().Write(files.Path / name, whole);
  }
}

TEST(SoundRequests, DamagedBatchesAreRefusedOrPlayed) {
  const RSoundFiles files;
  TQNSMssgSeqCollection message;
  message.AddMessageItem(Archive, RSoundFiles::Sentence).AddVariableSequence().AddMessageItem(5, "Long.wav");
  storage::TObjWriter batch;
  const auto add = [&](RCommandRecord record) {
    record.Production = 1;
    batch.Record(record);
  };
  using Code = TCommandCode;
  add({.Code = Code::AttachSource, .Channel = Voice, .Source = 5, .SourceKind = TSourceKind::WaveFolder});
  batch.Text(files.Path);
  batch.Text("");
  for (const Code code : {Code::BufferMessages, Code::PlayMessage, Code::ReleaseMessages}) {
    add({.Code = code, .Wish = {NotifyStarted | NotifyEnded, 1}, .Channel = Voice});
    batch.Object(message);
  }
  add({.Code = Code::SetState,
       .Channel = Crowd,
       .Source = Table,
       .StateKind = TStateKind::Change,
       .Time = 9,
       .Level = 9});
  add({.Code = Code::SetVolume, .Channel = Voice, .VolumeKind = TVolumeKind::RampBy, .Time = 9, .Level = 9});
  add({.Code = Code::Unpatch, .Channel = Effects, .Device = 1, .DeviceLetter = '*', .ChannelLetter = 'B'});
  add({.Code = Code::DeleteChannel, .Channel = Effects});
  add({.Code = Code::EndOfBatch});

  const auto play = [&](const platform::TBytes& bytes) {
    TStudio studio([](auto) {});
    RBoothClient game(studio);
    game.SetUp(files.Path);
    const auto answer = game.Line.Request(TSoundMessage::ExecuteBatch, bytes);
    studio.Run(3000);
    if (answer != 0) throw platform::EFileError(platform::TFileErrorKind::Damaged, "batch", "refused");
  };
  support::ExpectSurvivesDamage(batch.TakeBytes(), play, GetDamagedCopies());
}

}  // namespace
}  // namespace sound
