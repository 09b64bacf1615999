#include "sound/devices/MidiDevice.h"

#include <utility>

namespace sound {

namespace {

constexpr int MidiLookTime = 60;   // milliseconds between two looks at the output
constexpr int AheadOfMidi = 2000;  // sampled sound goes on while the synthesizer gets ready

}  // namespace

void TMMMIDIOutDevice::AddBlock(TMIDIBlock block) {
  FBlocks.push_back(std::move(block));
  Play();
}

void TMMMIDIOutDevice::SetPaused(bool isPaused) {
  FIsPaused = isPaused;
  if (FOutput) FOutput->SetPaused(isPaused);
}

RMediaStatus TMMMIDIOutDevice::GetStatus() const {
  return {!FOutput ? TMediaState::Closed : FIsPaused ? TMediaState::Idle : TMediaState::Playing, FError};
}

void TMMMIDIOutDevice::Play() {
  while (!FBlocks.empty() && !PlayHead()) {
    if (const auto message = FBlocks.front().lock()) message->Ended();
    FBlocks.pop_front();
    FOutput.reset();
  }
  FTimer.CancelEvents();
  if (!FBlocks.empty()) FTimer.Schedule(FSystem.ClockNow() + MidiLookTime, [this] { Play(); });
}

// Starts the first block or looks how it plays. False: that block is over.
bool TMMMIDIOutDevice::PlayHead() {
  using TState = TMidiOutput::TState;
  const auto message = FBlocks.front().lock();
  if (!message || !message->Buffer) return false;
  if (FIsPaused && !FOutput) return true;
  if (!FOutput) {
    FOutput = FSystem.OpenMidiOutput(message->Buffer->GetPath());
    FOpenedAt = FSystem.ClockNow();
  }
  TState state = FOutput ? FOutput->GetState() : TState::Failed;
  if (state == TState::Opening && FSystem.ClockNow() >= FOpenedAt + OutputPatience) state = TState::Failed;
  FError = state == TState::Failed ? TDeviceError::OutputFailed : TDeviceError::None;
  if (state == TState::Playing) message->Started();
  return state == TState::Opening || state == TState::Playing;
}

bool TQNSDeviceMIDI::Poll() {
  FPosition = FClock = ClockNow();
  for (auto& [ids, patch] : FPatches) {
    TMIDIBlock block = static_cast<TLCHAudioMIDI&>(patch.Channel).RequestBlock(FClock);
    if (block.expired()) continue;
    FContext.Broadcast(AheadOfMidi);
    FOutput.AddBlock(std::move(block));
    patch.RequestTime.Add(ClockNow() - FClock);
    return true;
  }
  return false;
}

}  // namespace sound
