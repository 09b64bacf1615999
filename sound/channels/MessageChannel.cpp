#include "sound/channels/MessageChannel.h"

#include <utility>

#include "sound/sources/ArchiveSource.h"

namespace sound {

// A pause after the last clip is dropped. One without any clip is both the delay and the length of a silent message.
TLogChannel::TMessages TLCHAudioMESSAGE::MakeMessages(const TQNSMssgSeqCollection& entry) {
  RProduced produced;
  Walk(entry, produced);
  if (produced.Messages.empty()) {
    auto silence = std::make_unique<TWAVEMssg>();
    silence->Duration = produced.PendingPause;
    Append(std::move(silence), produced);
  }
  return std::move(produced.Messages);
}

void TLCHAudioMESSAGE::Walk(const TQNSMssgSeqCollection& sequence, RProduced& produced) const {
  for (const TQNSMssgDescriptor& item : sequence.Items) {
    TQNSSource* source = FindSource(item.Source);
    if (!source || produced.Messages.size() >= MostQueued) continue;
    if (source->GetKind() == TSourceKind::Archive) {
      WalkScript(*source, item, produced);
    } else if (const auto file = std::static_pointer_cast<TWaveBuffer>(source->Acquire(item.Key, TLoading::Paged))) {
      Append(MakeMessage(file, "WD", item.Source), produced);
    }
  }
}

void TLCHAudioMESSAGE::WalkScript(TQNSSource& archive, const TQNSMssgDescriptor& item, RProduced& produced) const {
  const auto entry = std::static_pointer_cast<TVAXMssgBuffer>(archive.Acquire(item.Key));
  if (!entry) return;
  std::size_t variable = 0;
  for (const RScriptStep& step : entry->GetScript()) {
    if (produced.Messages.size() >= MostQueued) return;
    if (step.Kind == TScriptKind::Clip) {
      Append(MakeMessage(TVAXMssgBuffer::GetClip(entry, step), "VAX", item.Source), produced);
    } else if (step.Kind == TScriptKind::Pause) {
      produced.PendingPause += step.Frames * GetFormat().Rate / archive.GetFormat()->Rate;
    } else if (const TQNSMssgSeqCollection* filling = item.GetSequence(variable++)) {
      Walk(*filling, produced);
    }
  }
}

void TLCHAudioMESSAGE::Append(std::unique_ptr<TWAVEMssg> message, RProduced& produced) {
  message->Delay = std::exchange(produced.PendingPause, 0);
  produced.Messages.push_back(std::move(message));
}

}  // namespace sound
