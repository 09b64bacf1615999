#include "sound/channels/AudioChannel.h"

#include <utility>

namespace sound {

namespace {

constexpr double LevelsInDecibel = 10;

std::unique_ptr<TLCHVolume> MakeVolume(double gain, std::int64_t duration = TLCHVolume::Open) {
  auto volume = std::make_unique<TLCHVolume>();
  volume->Duration = duration;
  volume->Ramp.SetGain(gain);
  return volume;
}

}  // namespace

std::string TLCHVolume::Describe() const {
  return "From " + WithOneDecimal(Ramp.StartGainDecibels()) + " to " + WithOneDecimal(Ramp.EndGainDecibels());
}

TLCHAudio::TLCHAudio(TChannelKind kind, RChannelContext context) : TLogChannel(kind, std::move(context)) {
  FVolumes.EnQueue(MakeVolume(0));
}

TSoundResult TLCHAudio::HandleRecord(const RCommandRecord& record, storage::TObjReader& stream) {
  if (record.Code != TCommandCode::SetVolume) return TLogChannel::HandleRecord(record, stream);
  SetVolume(record);
  return TSoundResult::Ok;
}

void TLCHAudio::QueueRampBy(std::int64_t at, int milliseconds, int level) {
  QueueRamp(at, milliseconds, DecibelsToAmplitude(AmplitudeToDecibels(GetLastGain()) + level / LevelsInDecibel));
}

void TLCHAudio::DropPastVolumes() {
  while (FVolumes.DeQueueIfDue(FPosition)) {
  }
}

void TLCHAudio::SetVolume(const RCommandRecord& record) {
  switch (record.VolumeKind) {
    case TVolumeKind::RampBy:
      if (record.Time != 0 && record.Level != 0) QueueRampBy(FPosition, record.Time, record.Level);
      break;
    case TVolumeKind::Hold:
      if (record.Time != 0) QueueRamp(FPosition, record.Time, GetLastGain());
      break;
    case TVolumeKind::RampFull: QueueRamp(FPosition, record.Time, 1); break;
    case TVolumeKind::Level: FMaster = DecibelsToAmplitude(record.Level / LevelsInDecibel); break;
  }
}

void TLCHAudio::QueueRamp(std::int64_t at, int milliseconds, double target) {
  auto ramp = MakeVolume(GetLastGain(), TimeToPosition(milliseconds));
  ramp->Ramp.SetGainRamp(ramp->Duration, target);
  FVolumes.PreEmptiveEnQueue(std::move(ramp), at);
  FVolumes.EnQueue(MakeVolume(target));
}

}  // namespace sound
