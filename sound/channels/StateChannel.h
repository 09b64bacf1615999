#pragma once

#include <optional>

#include "sound/channels/WaveChannel.h"

namespace sound {

// Plays the loop of one state of a WAVE table without end, and moves to other states through their transitions.
class TLCHAudioSTATE final : public TLCHAudioWAVE {
public:
  explicit TLCHAudioSTATE(RChannelContext context) : TLCHAudioWAVE(TChannelKind::State, std::move(context)) {}

  TSoundResult HandleRecord(const RCommandRecord& record, storage::TObjReader& stream) override;

private:
  struct RState {
    int Source, Index;
  };

  TSoundResult SetState(const RCommandRecord& record);
  TSoundResult DefineBaseState(RState state);
  TSoundResult MoveTo(std::optional<RState> state, const RCommandRecord& record);
  void Queue(std::unique_ptr<TWAVEMssg> message, std::int64_t at);

  std::optional<RState> FBaseState, FCurrentState;
};

}  // namespace sound
