#include "tools/sounds/Ballpark.h"

#include <algorithm>
#include <cmath>
#include <fluidsynth.h>
#include <memory>
#include <stdexcept>

#include "playbyplay/SoundSources.h"
#include "sound/files/WaveFile.h"
#include "tools/music/Song.h"
#include "tools/sounds/Noises.h"

namespace soundmaker {

namespace {

// The announcer talks over effects, so they stay well below him. He is silent for the two songs.
constexpr float EffectLevel = -35, SongLevel = -24;
constexpr float EchoTime = 0.6f, LongestEffect = 6;

bool IsWholeSong(const std::string& name) {
  return name == "Anthem" || name == "Stretch";
}

template <class T>
auto Own(T* thing, void (*destroy)(T*)) {
  return std::unique_ptr<T, void (*)(T*)>(thing, destroy);
}

TSignal PlayOrgan(const music::RSong& song, const std::filesystem::path& soundFont) {
  fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
  const auto settings = Own(new_fluid_settings(), delete_fluid_settings);
  fluid_settings_setnum(settings.get(), "synth.sample-rate", Rate);
  fluid_settings_setint(settings.get(), "synth.reverb.active", 0);
  fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
  const auto synthesizer = Own(new_fluid_synth(settings.get()), delete_fluid_synth);
  if (fluid_synth_sfload(synthesizer.get(), soundFont.c_str(), 1) == FLUID_FAILED) {
    throw std::runtime_error(soundFont.string() + " is no sound font.");
  }
  const auto player = Own(new_fluid_player(synthesizer.get()), delete_fluid_player);
  const platform::TBytes midi = music::MakeMidiFile(song);
  fluid_player_add_mem(player.get(), midi.data(), midi.size());
  fluid_player_play(player.get());

  constexpr int count = 512;
  TSignal sound;
  while (fluid_player_get_status(player.get()) != FLUID_PLAYER_DONE) {
    float left[count], right[count];
    fluid_synth_write_float(synthesizer.get(), count, left, 0, 1, right, 0, 1);
    for (int i = 0; i < count; ++i) sound.push_back(left[i] + right[i]);
  }
  constexpr float silence = 1e-3f;
  while (!sound.empty() && std::abs(sound.back()) < silence) sound.pop_back();
  return sound;
}

// By its loudest second, for an effect that dies away has much more power at its beginning.
TSignal AtEffectLevel(TSignal sound) {
  const std::size_t second = std::min(CountSamples(1), sound.size());
  double power = 0, most = 0;
  for (std::size_t i = 0; i < sound.size(); ++i) {
    power += sound[i] * sound[i] - (i >= second ? sound[i - second] * sound[i - second] : 0);
    most = std::max(most, power);
  }
  const auto gain = static_cast<float>(std::pow(10, EffectLevel / 20) / std::sqrt(most / static_cast<double>(second)));
  for (float& x : sound) x *= gain;
  return sound;
}

// An unchanged file keeps its time, so that no home copies it again.
void Install(const std::filesystem::path& file, const platform::TBytes& bytes) {
  platform::GetDisk().CreateFolder(file.parent_path());
  if (platform::ReadIfPresent(file) != bytes) platform::GetDisk().Write(file, bytes);
}

void InstallEffect(const std::filesystem::path& installation, const std::string& name, TSignal sound) {
  const std::size_t length = sound.size() + CountSamples(EchoTime);
  if (length > CountSamples(LongestEffect) && !IsWholeSong(name)) {
    throw std::runtime_error("The effect " + name + " is too long: the game would have to wait for it.");
  }
  sound.resize(length + CountSamples(1));  // so that no echo comes round to the beginning
  sound = InPark(sound, 0.15f);
  sound.resize(length);
  sound = Faded(IsWholeSong(name) ? AtLevel(sound, SongLevel) : AtEffectLevel(sound), 0.004f, EchoTime / 2);
  Install(installation / "Sfx" / (name + ".WAV"),
          sound::MakeWaveFile(sound::MakePcmFormat(Rate), sound::ToFrames(ToSamples(sound))));
}

}  // namespace

void MakeBallparkSounds(const std::filesystem::path& data, const std::filesystem::path& soundFont,
                        const std::filesystem::path& installation) {
  TCrowd crowd;
  Install(installation / playbyplay::SpeechFolder / playbyplay::GetAudioFile(playbyplay::CrowdSource).UsualName,
          MakeCrowdTable(crowd));
  for (const auto& [name, noise] : MakeNoises(crowd)) InstallEffect(installation, name, noise);
  for (const std::filesystem::path file : platform::FindFiles(data / "music", "*.song")) {
    InstallEffect(installation, file.stem(), PlayOrgan(music::ReadSong(data / "music" / file), soundFont));
  }
}

}  // namespace soundmaker
