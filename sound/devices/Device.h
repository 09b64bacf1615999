#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "sound/basics/SoundSystem.h"
#include "sound/channels/Channel.h"
#include "sound/devices/MediaDevice.h"

namespace sound {

// What a device uses of its engine, which outlives it.
struct RDeviceContext {
  TFIFOSortedQueue& Events;
  TSoundSystem& System;
  std::function<void(int milliseconds)> Broadcast;  // has all devices buffer ahead
};

// Outputs of a channel that are joined to the device's outputs of the same letters.
struct TMDVPatch {
  TLogChannel& Channel;
  std::int64_t Offset;  // how far the channel's position is ahead of the device's
  std::string Letters;
  RMeasure RequestTime;
};

// One output, which productions may share. A channel is unpatched before it is destroyed.
class TQNSDevice {
public:
  static constexpr int AllChannels = -1;
  using TMDVPatchCollection = std::map<std::pair<int, int>, TMDVPatch>;  // by the ids of production and channel

  TQNSDevice(const RCommandRecord& request, RDeviceContext context);
  virtual ~TQNSDevice() = default;

  bool Matches(const RCommandRecord& request) const;  // whether that request can share this device
  TSoundResult Connect(const RCommandRecord& record, TLogChannel& channel);
  void RemovePatches(int production, int channel, char deviceLetter = AllLetters, char channelLetter = AllLetters);

  virtual void BufferAhead(int /*milliseconds*/) {}
  virtual bool Poll() { return false; }  // whether it did any work
  virtual void SetPaused(bool isPaused) = 0;

  TDeviceKind GetKind() const { return FKind; }
  TDeviceMode GetMode() const { return FMode; }  // only shown: the kind alone decides how a device works
  TDeviceSharing GetSharing() const { return FSharing; }
  std::int64_t GetPosition() const { return FPosition; }
  std::int64_t GetClock() const { return FClock; }  // when that position will be heard
  const TMDVPatchCollection& GetPatches() const { return FPatches; }
  virtual RMediaStatus GetStatus() const = 0;

protected:
  virtual TSoundResult SetChannelFormat(TLogChannel&) { return TSoundResult::Ok; }
  virtual std::string GetOutputLetters() const = 0;

  std::int64_t ClockNow() const { return FContext.System.ClockNow(); }

  RDeviceContext FContext;
  TCallback FTimer;
  TMDVPatchCollection FPatches;
  std::int64_t FPosition = 0, FClock = 0;

private:
  bool AcceptsChannel(const TLogChannel& channel) const;
  void AddPatch(const RCommandRecord& record, TLogChannel& channel, char letter);

  const TDeviceKind FKind;
  const TDeviceMode FMode;
  const TDeviceSharing FSharing;
};

// The devices of all productions.
class TQNSDeviceCollection : public TSharedCollection<TQNSDevice> {
public:
  std::optional<int> FindDevice(const RCommandRecord& request) const;  // the highest id that the request can share
  int AddDevice(std::unique_ptr<TQNSDevice> device);                   // gives its id; the caller has to take a TUse
};

}  // namespace sound
