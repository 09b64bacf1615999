#include "sound/outputs/SynthesizerOutput.h"

#include <atomic>
#include <chrono>
#include <thread>

#include "sound/midi/MidiPlayer.h"

namespace sound {

struct TSynthesizerOutput::RShared {
  std::atomic<TState> State = TState::Opening;
  std::atomic<bool> IsPaused = false, IsClosed = false;
};

TSynthesizerOutput::TSynthesizerOutput(const std::filesystem::path& file) : FShared(std::make_shared<RShared>()) {
  std::thread(Play, file, FShared).detach();
}

TSynthesizerOutput::~TSynthesizerOutput() {
  FShared->IsClosed = true;
}

TMidiOutput::TState TSynthesizerOutput::GetState() const {
  return FShared->State;
}

void TSynthesizerOutput::SetPaused(bool isPaused) {
  FShared->IsPaused = isPaused;
}

void TSynthesizerOutput::Play(const std::filesystem::path& file, const std::shared_ptr<RShared>& shared) {
  constexpr std::chrono::milliseconds lookTime(50);
  TMidiPlayer player;
  if (!player.PlayMidi(file)) {
    shared->State = TState::Failed;
    return;
  }
  shared->State = TState::Playing;
  while (!shared->IsClosed && player.IsMusicPlaying()) {
    player.SetPaused(shared->IsPaused);
    std::this_thread::sleep_for(lookTime);
  }
  shared->State = TState::Done;
}

}  // namespace sound
