#include "sound/channels/StateChannel.h"

#include <algorithm>
#include <utility>

#include "sound/sources/WaveGroup.h"

namespace sound {

namespace {

std::shared_ptr<TWaveBuffer> FindLoop(const TWGSource& source, int state) {
  return source.FindTransition(state, state, TLCHMessage::Open);
}

}  // namespace

TSoundResult TLCHAudioSTATE::HandleRecord(const RCommandRecord& record, storage::TObjReader& stream) {
  return record.Code == TCommandCode::SetState ? SetState(record) : TLCHAudioWAVE::HandleRecord(record, stream);
}

TSoundResult TLCHAudioSTATE::SetState(const RCommandRecord& record) {
  switch (record.StateKind) {
    case TStateKind::Change: return MoveTo(RState{record.Source, record.State}, record);
    case TStateKind::Reenter: return MoveTo(FCurrentState, record);
    case TStateKind::ReturnHome: return MoveTo(FBaseState, record);
    case TStateKind::DefineHome: return DefineBaseState({record.Source, record.State});
  }
  return TSoundResult::Invalid;
}

TSoundResult TLCHAudioSTATE::DefineBaseState(RState state) {
  const auto* source = static_cast<const TWGSource*>(FindSource(state.Source));
  if (!source) return TSoundResult::BadSource;
  if (!FindLoop(*source, state.Index)) return TSoundResult::NoState;
  FBaseState = state;
  return TSoundResult::Ok;
}

TSoundResult TLCHAudioSTATE::MoveTo(std::optional<RState> state, const RCommandRecord& record) {
  if (!state) return TSoundResult::NoState;
  const auto* source = static_cast<const TWGSource*>(FindSource(state->Source));
  if (!source) return TSoundResult::BadSource;

  std::unique_ptr<TWAVEMssg> transition;
  if (FCurrentState) {
    if (FCurrentState->Source != state->Source) return TSoundResult::NotHandled;
    const std::int64_t length = source->GetFormat()->FramesOfMilliseconds(record.TransitionTime);
    const auto sound = source->FindTransition(FCurrentState->Index, state->Index, length);
    if (!sound) return TSoundResult::NoTransition;
    transition = MakeMessage(sound, "TRNS", state->Source);
    if (FCurrentState->Index == state->Index) transition->Duration = TimeToPosition(record.TransitionTime);
  }
  const auto sound = FindLoop(*source, state->Index);
  if (!sound) return TSoundResult::NoState;
  auto loop = MakeMessage(sound, "TRNS", state->Source);
  loop->Duration = TLCHMessage::Open;

  FCurrentState = state;
  const std::int64_t at = std::max({FMessages.NextAt(), FPosition, GetVolumes().NextAt()});
  if (transition) Queue(std::move(transition), at);
  Queue(std::move(loop), FMessages.NextAt());
  if (record.Time != 0) QueueRampBy(at, record.Time, record.Level);
  return TSoundResult::Ok;
}

// A loop that follows itself goes on where it was.
void TLCHAudioSTATE::Queue(std::unique_ptr<TWAVEMssg> message, std::int64_t at) {
  const auto* before = static_cast<const TWAVEMssg*>(FMessages.Tail());
  const bool isCutShort = before && before->IsOpen();
  auto& queued = static_cast<TWAVEMssg&>(FMessages.PreEmptiveEnQueue(std::move(message), at));
  if (!before) return;
  const std::int64_t end = before->StartOffset + before->Duration;
  if (before->Buffer == queued.Buffer) {
    queued.StartOffset = end;
  } else if (isCutShort) {
    queued.CutBuffer = before->Buffer;
    queued.CutAt = end;
  }
}

}  // namespace sound
