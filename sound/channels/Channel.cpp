#include "sound/channels/Channel.h"

#include <algorithm>
#include <utility>

namespace sound {

namespace {

void ListDescriptors(const TQNSMssgSeqCollection& sequence, std::vector<const TQNSMssgDescriptor*>& list) {
  for (const TQNSMssgDescriptor& item : sequence.Items) {
    list.push_back(&item);
    for (const auto& variable : item.Variables) {
      if (variable) ListDescriptors(*variable, list);
    }
  }
}

std::string DescribeCommand(const std::string& name, const TQNSMssgSeqCollection& entry) {
  return name + " SQ[" + std::to_string(entry.Items.size()) + "]";
}

}  // namespace

// The command BufferMessages: it goes through its message and loads one sound in each step.
class TLogChannel::TLCHCmmdMessageProcessor final : public TLCHCommand {
public:
  TLCHCmmdMessageProcessor(TLogChannel& channel, TQNSMssgSeqCollection entry)
      : FChannel(channel), FEntry(std::move(entry)) {
    ListDescriptors(FEntry, FItems);
  }

  std::string Describe() const override { return DescribeCommand("BufferMessages", FEntry); }

  TStep Step() override {
    if (FNext == FItems.size()) return TStep::Finished;
    const TQNSMssgDescriptor& item = *FItems[FNext++];
    const auto found = FChannel.FChannelSources.find(item.Source);
    if (found != FChannel.FChannelSources.end() && FChannel.FKind == TChannelKind::Message)
      found->second.Preload(item.Key);
    return TStep::Working;
  }

private:
  TLogChannel& FChannel;
  TQNSMssgSeqCollection FEntry;
  std::vector<const TQNSMssgDescriptor*> FItems;
  std::size_t FNext = 0;
};

class TLogChannel::TPlayCommand final : public TLCHCommand {
public:
  TPlayCommand(TLogChannel& channel, TQNSMssgSeqCollection entry, RNoticeWish wish)
      : FChannel(channel),
        FEntry(std::move(entry)),
        FNotices(std::make_shared<TOwedNotices>(wish, channel.FContext.OnNotify)) {}

  std::string Describe() const override { return DescribeCommand("PlayMessage", FEntry); }

  TStep Step() override {
    if (!FChannel.IsReadyToPlay()) return TStep::NotReady;
    if (FChannel.FMessages.GetCount() >= MostQueued) return TStep::Finished;
    TMessages messages = FChannel.MakeMessages(FEntry);
    messages.front()->AsFirst = messages.back()->AsLast = FNotices;
    for (std::unique_ptr<TLCHMessage>& message : messages) {
      const std::int64_t at = std::max(FChannel.FMessages.NextAt(), FChannel.FPosition) + message->Delay;
      FChannel.FMessages.PreEmptiveEnQueue(std::move(message), at);
    }
    return TStep::Finished;
  }

private:
  TLogChannel& FChannel;
  TQNSMssgSeqCollection FEntry;
  std::shared_ptr<TOwedNotices> FNotices;
};

void TLCHSource::Preload(const TMessageKey& key) {
  if (auto buffer = Source->Acquire(key)) Buffered[FoldKey(key)] = std::move(buffer);
}

void RMeasure::Add(std::int64_t value) {
  ++Count;
  Total += value;
  Max = std::max(Max, value);
}

TLogChannel::TLogChannel(TChannelKind kind, RChannelContext context)
    : FKind(kind), FContext(std::move(context)), FTimer(FContext.Events) {}

TSoundResult TLogChannel::HandleRecord(const RCommandRecord& record, storage::TObjReader& stream) {
  switch (record.Code) {
    case TCommandCode::AttachSource: return AddSource(record, stream);
    case TCommandCode::DetachSource: return RemoveSource(record.Source);
    case TCommandCode::ReleaseSourceMessages: return ReleaseBuffers(record.Source);
    case TCommandCode::BufferMessages:
    case TCommandCode::ReleaseMessages:
    case TCommandCode::PlayMessage: return HandleMessageTree(record, stream);
    default: return TSoundResult::NotHandled;
  }
}

bool TLogChannel::ProcessCommands() {
  for (auto command = FCommands.begin(); command != FCommands.end(); ++command) {
    const TLCHCommand::TStep step = (*command)->Step();
    if (step == TLCHCommand::TStep::NotReady) continue;
    if (step == TLCHCommand::TStep::Finished) FCommands.erase(command);
    return true;
  }
  return false;
}

TQNSSource* TLogChannel::FindSource(int number) const {
  return FChannelSources.contains(number) ? &*FChannelSources.at(number).Source : nullptr;
}

void TLogChannel::Advance(std::int64_t position, std::int64_t clock) {
  FPosition = position;
  FClock = clock;
  for (const auto& message : FMessages) {
    if (message->At >= position && !message->IsDue(position)) break;
    ScheduleNotices(*message);
  }
  while (const auto message = FMessages.DeQueueIfDue(position)) {
    if (message->AsFirst) message->AsFirst->Give(TNoticeStatus::PassedOn);
  }
}

bool TLogChannel::AcceptsSourceKind(TSourceKind kind) const {
  if (FKind == TChannelKind::Message) return kind == TSourceKind::WaveFolder || kind == TSourceKind::Archive;
  return kind == (FKind == TChannelKind::State ? TSourceKind::WaveGroup : TSourceKind::MidiFolder);
}

TSoundResult TLogChannel::AddSource(const RCommandRecord& record, storage::TObjReader& stream) {
  std::string name, texts;
  stream.Text(name);
  stream.Text(texts);
  if (record.Source <= 0 || FChannelSources.contains(record.Source)) return TSoundResult::BadSource;
  if (!AcceptsSourceKind(record.SourceKind)) return TSoundResult::SourceRefused;
  const std::optional<int> id = FContext.Sources.Open(record.SourceKind, name, texts);
  if (!id) return TSoundResult::SourceUnreadable;
  FChannelSources.try_emplace(record.Source, FContext.Sources, *id);
  return TSoundResult::Ok;
}

TSoundResult TLogChannel::RemoveSource(int number) {
  if (number != AllSources) return FChannelSources.erase(number) > 0 ? TSoundResult::Ok : TSoundResult::BadSource;
  FChannelSources.clear();
  return TSoundResult::Ok;
}

TSoundResult TLogChannel::ReleaseBuffers(int number) {
  for (auto& [attached, source] : FChannelSources) {
    if (number == AllSources || number == attached) source.Buffered.clear();
  }
  return number == AllSources || FChannelSources.contains(number) ? TSoundResult::Ok : TSoundResult::BadSource;
}

TSoundResult TLogChannel::HandleMessageTree(const RCommandRecord& record, storage::TObjReader& stream) {
  std::optional<TQNSMssgSeqCollection> read;
  stream.Object(read);
  TQNSMssgSeqCollection entry = std::move(read).value_or(TQNSMssgSeqCollection());
  if (record.Code == TCommandCode::ReleaseMessages) {
    UnbufferMessages(entry);
  } else if (FCommands.size() >= MostQueued) {
    return TSoundResult::NoRoom;
  } else if (record.Code == TCommandCode::BufferMessages) {
    FCommands.push_back(std::make_unique<TLCHCmmdMessageProcessor>(*this, std::move(entry)));
  } else if (PlaysMessages()) {
    FCommands.push_back(std::make_unique<TPlayCommand>(*this, std::move(entry), record.Wish));
  } else {
    return TSoundResult::PlaysNoMessages;
  }
  return TSoundResult::Ok;
}

void TLogChannel::UnbufferMessages(const TQNSMssgSeqCollection& entry) {
  std::vector<const TQNSMssgDescriptor*> items;
  ListDescriptors(entry, items);
  for (const TQNSMssgDescriptor* item : items) {
    if (FChannelSources.contains(item->Source)) FChannelSources.at(item->Source).Unload(item->Key);
  }
}

// Both notices are scheduled when the sound's beginning is mixed: with a negative offset "ended" comes before its end.
void TLogChannel::ScheduleNotices(TLCHMessage& message) {
  if (std::exchange(message.IsScheduled, true)) return;
  const auto schedule = [this](std::shared_ptr<TOwedNotices> notices, TNoticeStatus status, std::int64_t position) {
    if (!notices || !notices->Owes(status)) return;
    const std::int64_t at = FClock + PositionToTime(position - FPosition) + notices->GetOffset();
    FTimer.Schedule(at, [notices, status] { notices->Give(status); });
  };
  schedule(message.AsFirst, TNoticeStatus::Started, message.At);
  schedule(message.AsLast, TNoticeStatus::Ended, message.GetEnd());
}

}  // namespace sound
