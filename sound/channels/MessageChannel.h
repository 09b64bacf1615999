#pragma once

#include "sound/channels/WaveChannel.h"

namespace sound {

// Plays messages one after the other: WAVE files, and scripts of archives with their variables filled in. A message
// waits until the channel has been patched, for only then is it known how long its sounds are.
class TLCHAudioMESSAGE final : public TLCHAudioWAVE {
public:
  explicit TLCHAudioMESSAGE(RChannelContext context) : TLCHAudioWAVE(TChannelKind::Message, std::move(context)) {}

private:
  struct RProduced {
    TMessages Messages;
    std::int64_t PendingPause = 0;  // since the last clip
  };

  bool PlaysMessages() const override { return true; }
  bool IsReadyToPlay() const override { return GetFormat().Rate > 0; }
  TMessages MakeMessages(const TQNSMssgSeqCollection& entry) override;

  void Walk(const TQNSMssgSeqCollection& sequence, RProduced& produced) const;
  void WalkScript(TQNSSource& archive, const TQNSMssgDescriptor& item, RProduced& produced) const;
  static void Append(std::unique_ptr<TWAVEMssg> message, RProduced& produced);
};

}  // namespace sound
