#include "sound/channels/MidiChannel.h"

#include <utility>

namespace sound {

std::string TMIDIMssg::Describe() const {
  return "MIDI[" + (Buffer ? std::to_string(SourceId) + "," + Buffer->GetName() : "??,unknown") + "]";
}

void TMIDIMssg::Started() {
  if (AsFirst) AsFirst->Give(TNoticeStatus::Started);
}

void TMIDIMssg::Ended() {
  Started();
  if (AsLast) AsLast->Give(TNoticeStatus::Ended);
  HasEnded = true;
}

TMIDIBlock TLCHAudioMIDI::RequestBlock(std::int64_t time) {
  FPosition = FClock = time;
  DropPastVolumes();
  std::erase_if(FHandedOut, [](const auto& message) { return message->HasEnded; });
  const auto message = std::static_pointer_cast<TMIDIMssg>(std::shared_ptr(FMessages.DeQueueIfDue(time)));
  if (!message) return {};
  if (message->AsFirst) message->AsFirst->Give(TNoticeStatus::PassedOn);
  return FHandedOut.emplace_back(message);
}

TLogChannel::TMessages TLCHAudioMIDI::MakeMessages(const TQNSMssgSeqCollection& entry) {
  TMessages messages;
  for (const TQNSMssgDescriptor& item : entry.Items) {
    TQNSSource* source = FindSource(item.Source);
    const auto file = source ? source->Acquire(item.Key) : nullptr;
    if (!file) continue;
    auto message = std::make_unique<TMIDIMssg>();
    message->Buffer = std::static_pointer_cast<TMDFileBuffer>(file);
    message->SourceId = GetSources().at(item.Source).Source.GetId();
    messages.push_back(std::move(message));
  }
  if (messages.empty()) messages.push_back(std::make_unique<TMIDIMssg>());
  return messages;
}

}  // namespace sound
