#pragma once

#include "sound/basics/Gain.h"
#include "sound/channels/Channel.h"

namespace sound {

// One stretch of a channel's volume curve.
struct TLCHVolume : TFIFOSlottedQueueElement {
  std::string Describe() const;

  RGainRamp Ramp;
};

// A channel with a master gain and a volume curve. Both begin at silence.
class TLCHAudio : public TLogChannel {
public:
  TLCHAudio(TChannelKind kind, RChannelContext context);

  TSoundResult HandleRecord(const RCommandRecord& record, storage::TObjReader& stream) override;

  double GetMaster() const { return FMaster; }
  const TFIFOSlottedQueue<TLCHVolume>& GetVolumes() const { return FVolumes; }

protected:
  // Queues a ramp at that position, or after the ramps that are queued already. Its final level then stays.
  void QueueRampBy(std::int64_t at, int milliseconds, int level);
  void DropPastVolumes();

private:
  void SetVolume(const RCommandRecord& record);
  void QueueRamp(std::int64_t at, int milliseconds, double target);
  double GetLastGain() const { return FVolumes.Tail()->Ramp.StartGain(); }

  double FMaster = 0;
  TFIFOSlottedQueue<TLCHVolume> FVolumes;  // the last one is open
};

}  // namespace sound
