#pragma once

#include <chrono>
#include <thread>

#include "sound/midi/MidiPlayer.h"
#include "tests/platform/TestFolder.h"
#include "tools/music/Song.h"

namespace sound {

// A player that nobody hears, and a folder with something to play.
struct TRecordedMusic {
  // A single note. Each sixteenth of it lasts an eighth of a second.
  void PutNote(std::string_view name, int length) const {
    platform::GetDisk().Write(Folder / name, music::MakeMidiFile({{{0, 120}}, {{80, 127, {{length, {69}}}}}}));
  }

  bool WaitForEnd() const {
    constexpr std::chrono::seconds patience(30);  // however busy the machine is
    const auto start = std::chrono::steady_clock::now();
    while (Player.IsMusicPlaying() && std::chrono::steady_clock::now() < start + patience) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return !Player.IsMusicPlaying();
  }

  platform::TTestFolder Folder;
  TMidiPlayer Player{Folder / "recording.wav"};
};

}  // namespace sound
