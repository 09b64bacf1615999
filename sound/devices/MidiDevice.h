#pragma once

#include <deque>
#include <memory>

#include "sound/channels/MidiChannel.h"
#include "sound/devices/Device.h"

namespace sound {

// Plays MIDI files one after the other. One that can't be played ends at once, and the next has its turn.
class TMMMIDIOutDevice {
public:
  TMMMIDIOutDevice(TSoundSystem& system, TFIFOSortedQueue& events) : FSystem(system), FTimer(events) {}

  void AddBlock(TMIDIBlock block);
  void SetPaused(bool isPaused);
  RMediaStatus GetStatus() const;

private:
  void Play();  // schedules itself again until no block is left
  bool PlayHead();

  TSoundSystem& FSystem;
  TCallback FTimer;
  std::deque<TMIDIBlock> FBlocks;
  std::unique_ptr<TMidiOutput> FOutput;  // of the first block
  std::int64_t FOpenedAt = 0;
  bool FIsPaused = false;
  TDeviceError FError = TDeviceError::None;  // of the last block
};

class TQNSDeviceMIDI final : public TQNSDevice {
public:
  TQNSDeviceMIDI(const RCommandRecord& request, RDeviceContext context)
      : TQNSDevice(request, std::move(context)), FOutput(FContext.System, FContext.Events) {}

  bool Poll() override;
  void SetPaused(bool isPaused) override { FOutput.SetPaused(isPaused); }
  RMediaStatus GetStatus() const override { return FOutput.GetStatus(); }

private:
  std::string GetOutputLetters() const override { return "B"; }

  TMMMIDIOutDevice FOutput;
};

}  // namespace sound
