#pragma once

#include <memory>
#include <string>
#include <vector>

#include "sound/LocalLine.h"
#include "sound/Studio.h"
#include "sound/files/Archive.h"
#include "sound/files/WaveFile.h"
#include "sound/link/SoundClient.h"
#include "tests/platform/TestFolder.h"

namespace sound {

constexpr int Rate = 16000;
constexpr int Voice = 1, Effects = 2, Crowd = 3;         // channels
constexpr int Archive = 100, Folder = 200, Table = 300;  // sources
constexpr int FirstHeard = 2 * Rate;                     // the sample at which the first command sounds

// Every sample differs from its neighbors, and none is 0.
inline TSamples MakeClip(int count, int first) {
  TSamples samples;
  for (int i = 0; i < count; ++i) samples.push_back(static_cast<std::int16_t>(first + i % 997));
  return samples;
}

// One entry of two, with a pause record between them.
inline platform::TBytes JoinByPause(platform::TBytes first, int frames, const platform::TBytes& second) {
  constexpr int headSize = 16, recordSize = 32;
  const storage::codec::TWriter endRecord{std::span(first).last(recordSize)};
  endRecord.U8(0, TScriptKind::Pause);
  endRecord.I32(1, frames);
  first.insert(first.end(), second.begin() + headSize, second.end());
  return first;
}

// Small sound files of every kind, in a folder whose name isn't plain.
struct RSoundFiles {
  static constexpr int Long = 0, Sentence = 1, Word = 2, Loud = 3;  // entries of the archive

  RSoundFiles() {
    platform::GetDisk().CreateFolder(Path);
    TArchiveWriter archive(Rate);
    archive.Add(TScriptWriter().AddClip(MakeClip(2 * Rate, 1000)).TakeBytes());
    archive.Add(JoinByPause(TScriptWriter().AddClip(MakeClip(1600, 2000)).AddVariable().AddVariable().TakeBytes(), 4800,
                            TScriptWriter().AddClip(MakeClip(8000, 3000)).TakeBytes()));
    archive.Add(TScriptWriter().AddClip(MakeClip(3200, 4000)).TakeBytes());
    archive.Add(TScriptWriter().AddClip(TSamples(4 * Rate, 30000)).TakeBytes());
    archive.Write(Path / "Voice.VAX");
    PutWave("Long.wav", MakeClip(2 * Rate, 1000));

    // Two loops, and a short and a long way from the first to the second.
    TSamples table;
    for (const auto& part : {MakeClip(1234, 100), MakeClip(777, 5000), TSamples(160, 7), TSamples(480, 9)}) {
      table.insert(table.end(), part.begin(), part.end());
    }
    PutWave("Table.wav", table,
            {{{0, 1234, "calm"}, {1234, 777, "loud"}, {2011, 160, "quick"}, {2171, 480, "slow"}},
             {{0, 0, 0}, {1, 1, 1}, {0, 1, 2}, {0, 1, 3}},
             2,
             2});
  }

  void PutWave(const std::string& name, const TSamples& samples, const RWaveTable& table = {}) const {
    platform::GetDisk().Write(Path / name, MakeWaveFile(MakePcmFormat(Rate), ToFrames(samples), table));
  }

  platform::TTestFolder Top;
  std::filesystem::path Path = Top / "J\xC3\xB6rg's games";
};

// One client with one production, and the notices that it got.
struct RBoothClient {
  struct RHeard {
    int Index;
    TNoticeStatus Status;
    std::int64_t Time;
    bool operator==(const RHeard&) const = default;
    friend void PrintTo(const RHeard& heard, std::ostream* out) {
      *out << heard.Index << ":" << static_cast<int>(heard.Status) << " at " << heard.Time;
    }
  };

  RBoothClient(TSoundEngine& engine, std::function<std::int64_t()> getTime) : Line(engine) {
    Client.CreateProduction(Production, "Baseball", [this, getTime](const RNotice& notice) {
      const bool isUnheard = notice.Status == TNoticeStatus::Unheard;
      if (isUnheard || notice.Status == TNoticeStatus::Heard) {
        IsHeard = !isUnheard;
      } else {
        Notices.push_back({notice.Index, notice.Status, getTime()});
      }
    });
  }
  explicit RBoothClient(TStudio& studio) : RBoothClient(studio.GetEngine(), [&studio] { return studio.ClockNow(); }) {}

  // Three channels at full level. Returns the first failure.
  TSoundResult SetUp(const std::filesystem::path& files) {
    TProductionInterface& p = *Production;
    std::vector<TSoundResult> results = {
        p.CreateChannel(Voice, TChannelKind::Message),
        p.CreateChannel(Effects, TChannelKind::Message),
        p.CreateChannel(Crowd, TChannelKind::State),
        p.AttachSource(Voice, Archive, TSourceKind::Archive, files / "voice.vax"),
        p.AttachSource(Effects, Folder, TSourceKind::WaveFolder, "/nowhere;" + files.string()),
        p.AttachSource(Crowd, Table, TSourceKind::WaveGroup, files / "Table.wav"),
        p.ConnectDevice(1, TDeviceKind::Wave, TDeviceMode::Continuous, TDeviceSharing::Single)};
    for (const int channel : {Voice, Crowd, Effects}) {
      results.insert(results.end(), {p.PatchChannel(1, AllLetters, channel, AllLetters), p.SetVolumeLevel(channel, 0),
                                     p.RampVolumeFull(channel, 0)});
    }
    std::erase(results, TSoundResult::Ok);
    return results.empty() ? TSoundResult::Ok : results.front();
  }

  TSoundResult Play(TMessageKey key, RNoticeWish wish = {}) {
    const bool isEntry = std::holds_alternative<int>(key);
    Production->BeginMessage(isEntry ? Voice : Effects).AddMessageItem(isEntry ? Archive : Folder, std::move(key));
    return Production->PlayMessage(isEntry ? Voice : Effects, wish);
  }

  std::vector<RHeard> Notices;
  bool IsHeard = true;
  TLocalLine Line;
  TSoundClient Client{Line};
  std::unique_ptr<TProductionInterface> Production;
};

// A studio that keeps what it records.
class TRecordingStudio : public TStudio {
public:
  TRecordingStudio() : TStudio([this](auto samples) { Heard.insert(Heard.end(), samples.begin(), samples.end()); }) {}

  TSamples Cut(int first, int count) const { return {Heard.begin() + first, Heard.begin() + first + count}; }

  TSamples Heard;
};

}  // namespace sound
