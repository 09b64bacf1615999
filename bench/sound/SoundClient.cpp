// soundclient FOLDER [hour | damaged-midi]
//
// Makes a few sounds in the folder, opens a production, and obeys the lines of its input. It prints each result and
// notice with the time of the steady clock.
#include "sound/link/SoundClient.h"

#include <chrono>
#include <cmath>
#include <iostream>
#include <numbers>
#include <poll.h>
#include <sstream>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>

#include "platform/Random.h"
#include "sound/LocalLine.h"
#include "sound/Studio.h"
#include "sound/files/Archive.h"
#include "sound/files/WaveFile.h"
#include "sound/midi/MidiPlayer.h"
#include "tests/support/Damage.h"
#include "tools/music/Song.h"

namespace {

using namespace sound;
using TProductionPtr = std::unique_ptr<TProductionInterface>;

constexpr int Rate = 16000;
constexpr int Loop = 0, Files = 1, Entries = 2, Band = 3;  // the channels; each has one source, of number 1
constexpr int Speaker = 1, Synthesizer = 2;

TSamples MakeTone(int hertz, double seconds) {
  TSamples samples;
  for (int i = 0; i < seconds * Rate; ++i) {
    samples.push_back(static_cast<std::int16_t>(6000 * std::sin(2 * std::numbers::pi * hertz * i / Rate)));
  }
  return samples;
}

platform::TBytes MakeTune(int pitch) {
  return music::MakeMidiFile({{{0, 120}}, {{80, 127, {{8, {pitch}}, {8, {pitch}}, {8, {pitch}}, {8, {pitch}}}}}});
}

// The loop hums at 200 Hz, a file sings at 1,000, the archive has a click and a tone at 3,000.
void MakeSounds(const std::filesystem::path& folder) {
  platform::TFileSystem& disk = platform::GetDisk();
  const RWaveTable table = {{{0, Rate * 7 / 10, "hum"}}, {{0, 0, 0}}, 1, 1};
  disk.CreateFolder(folder);
  disk.Write(folder / "loop.wav", MakeWaveFile(MakePcmFormat(Rate), ToFrames(MakeTone(200, 0.7)), table));
  disk.Write(folder / "tone.wav", MakeWaveFile(MakePcmFormat(Rate), ToFrames(MakeTone(1000, 4))));
  disk.Write(folder / "low.mid", MakeTune(69));
  disk.Write(folder / "high.mid", MakeTune(76));
  TArchiveWriter archive(Rate);
  for (const double seconds : {0.2, 3.0}) archive.Add(TScriptWriter().AddClip(MakeTone(3000, seconds)).TakeBytes());
  archive.Write(folder / "entries");
}

void Tell(const std::string& what, int number) {
  const std::chrono::duration<double> now = std::chrono::steady_clock::now().time_since_epoch();
  std::cout << std::fixed << now.count() << ' ' << what << ' ' << number << std::endl;
}

TSoundResult Open(TSoundClient& client, TProductionPtr& production, const std::filesystem::path& folder,
                  TNoticeHandler handler) {
  const TSoundResult result = client.CreateProduction(production, "Measurement", std::move(handler));
  if (!production) return result;
  production->ConnectDevice(Speaker, TDeviceKind::Wave, TDeviceMode::Continuous, TDeviceSharing::Single);
  for (const auto& [channel, kind, location] : {std::tuple(Loop, TSourceKind::WaveGroup, folder / "loop.wav"),
                                                {Files, TSourceKind::WaveFolder, folder},
                                                {Entries, TSourceKind::Archive, folder / "entries"}}) {
    production->CreateChannel(channel, channel == Loop ? TChannelKind::State : TChannelKind::Message);
    production->AttachSource(channel, 1, kind, location);
    production->PatchChannel(Speaker, AllLetters, channel, AllLetters);
    production->SetVolumeLevel(channel, 0);
    production->RampVolumeFull(channel, 0);
  }
  return production->GetProductionError();
}

TSoundResult Play(TProductionInterface& production, int channel, TMessageKey key, int index) {
  production.BeginMessage(channel).AddMessageItem(1, std::move(key));
  return production.PlayMessage(channel, {NotifyStarted | NotifyEnded, index});
}

// Returns how many of them had their end notice in time.
int OpenAndCloseMany(TSoundClient& client, const std::filesystem::path& folder, int count) {
  int inTime = 0;
  for (int i = 0; i < count; ++i) {
    TProductionPtr other;
    bool hasEnded = false;
    Open(client, other, folder, [&](const RNotice& notice) { hasEnded |= notice.IsEndOfProduction(); });
    Play(*other, Files, "tone.wav", 1);
    Play(*other, Entries, 1, 2);
    inTime += other->DestroyProduction() == TSoundResult::Ok && hasEnded;
  }
  return inTime;
}

int Obey(const std::string& line, TSoundClient& client, TProductionInterface& production,
         const std::filesystem::path& folder) {
  std::istringstream words(line);
  std::string command;
  int a = 0, b = 0, c = 0;
  words >> command >> a >> b >> c;
  if (command == "many") return OpenAndCloseMany(client, folder, a);
  if (command == "ask") return static_cast<int>(client.BroadcastDeviceCommand(0));
  if (command == "show") client.ShowSoundEngineWindow();
  if (command == "loop") production.ChangeState(Loop, 0, 1, 0, 0, 0);
  if (command == "file") Play(production, Files, "tone.wav", a);
  if (command == "entry") Play(production, Entries, b, a);
  if (command == "midi") Play(production, Band, b == 0 ? "low.mid" : "high.mid", a);
  if (command == "ramp") production.RampVolumeBy(a, b, c);
  if (command == "band") {
    production.CreateChannel(Band, TChannelKind::Midi);
    production.AttachSource(Band, 1, TSourceKind::MidiFolder, folder);
    production.ConnectDevice(Synthesizer, TDeviceKind::Midi, TDeviceMode::Block, TDeviceSharing::Single);
    production.PatchChannel(Synthesizer, AllLetters, Band, AllLetters);
  }
  return static_cast<int>(production.GetProductionError());
}

void ObeyInput(const std::filesystem::path& folder) {
  TProgramLine line;
  TSoundClient client(line);
  TProductionPtr production;
  const auto tell = [](const RNotice& notice) {
    Tell(notice.IsEndOfProduction()                ? "over"
         : notice.Status == TNoticeStatus::Started ? "started"
                                                   : "ended",
         notice.Index);
  };
  Tell("open", static_cast<int>(Open(client, production, folder, tell)));
  for (std::string text; production;) {
    pollfd waits[] = {{STDIN_FILENO, POLLIN}, {line.GetLink().GetHandle(), POLLIN}};
    ::poll(waits, std::size(waits), -1);
    line.GetLink().Serve();
    char letter = 0;
    if (waits[0].revents == 0) continue;
    if (::read(STDIN_FILENO, &letter, 1) != 1) return;
    text += letter;
    if (letter == '\n') Tell("result", Obey(std::exchange(text, {}), client, *production, folder));
  }
}

// All three channels sound all the time.
void RenderHour(const std::filesystem::path& folder) {
  constexpr int round = 12'000, hour = 3'600'000;
  std::size_t count = 0;
  TStudio studio([&](auto samples) { count += samples.size(); });
  TLocalLine line(studio.GetEngine());
  TSoundClient client(line);
  TProductionPtr production;
  Open(client, production, folder, {});
  production->ChangeState(Loop, 0, 1, 0, 0, 0);
  for (int time = 0; time < hour; time += round) {
    for (int i = 0; i < 3; ++i) Play(*production, Files, "tone.wav", 1);
    for (int i = 0; i < 4; ++i) Play(*production, Entries, 1, 2);
    for (const int change : {-60, 60}) production->RampVolumeBy(Loop, round / 2, change);
    studio.Run(round);
  }
  Tell("seconds", static_cast<int>(count / Rate));
}

void PlayDamagedMidi(const std::filesystem::path& folder) {
  platform::TRandom random(1);
  TMidiPlayer player(folder / "heard.wav");
  int played = 0;
  for (int copy = 0; copy < 3000; ++copy) {
    platform::GetDisk().Write(folder / "damaged.mid", support::Damage(MakeTune(69), random));
    played += player.PlayMidi(folder / "damaged.mid");
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    player.CloseMidi();
  }
  rusage usage{};
  ::getrusage(RUSAGE_SELF, &usage);
  Tell("played", played);
  Tell("megabytes", static_cast<int>(usage.ru_maxrss / 1024));
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 2) return 2;
  const std::filesystem::path folder = std::filesystem::absolute(argv[1]);
  const std::string_view mode = argc > 2 ? argv[2] : "";
  MakeSounds(folder);
  (mode == "hour" ? RenderHour : mode == "damaged-midi" ? PlayDamagedMidi : ObeyInput)(folder);
}
