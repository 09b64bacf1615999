#include "sound/Production.h"

#include <algorithm>
#include <utility>

#include "sound/channels/MessageChannel.h"
#include "sound/channels/MidiChannel.h"
#include "sound/channels/StateChannel.h"

namespace sound {

namespace {

std::unique_ptr<TLCHAudio> MakeChannel(TChannelKind kind, const RChannelContext& context) {
  switch (kind) {
    case TChannelKind::Message: return std::make_unique<TLCHAudioMESSAGE>(context);
    case TChannelKind::State: return std::make_unique<TLCHAudioSTATE>(context);
    case TChannelKind::Midi: return std::make_unique<TLCHAudioMIDI>(context);
  }
  return nullptr;
}

}  // namespace

TProduction::TProduction(int id, std::string name, RProductionContext context, TSend send)
    : FId(id), FName(std::move(name)), FContext(std::move(context)), FSend(std::move(send)) {}

TProduction::~TProduction() {
  FSend({.Production = FId});
  while (!FDeviceLinks.empty()) DetachDevice(FDeviceLinks.begin()->first);
  FChannels.FreeAll();
}

TSoundResult TProduction::HandleRecord(const RCommandRecord& record, storage::TObjReader& stream) {
  if (record.IsForDevice()) return HandleDeviceRecord(record);
  if (record.IsForChannel()) {
    TLCHAudio* channel = FChannels.At(record.Channel);
    return channel ? channel->HandleRecord(record, stream) : TSoundResult::BadChannel;
  }
  switch (record.Code) {
    case TCommandCode::CreateChannel: return CreateChannel(record.Channel, record.ChannelKind);
    case TCommandCode::DeleteChannel: return DeleteChannel(record.Channel);
    case TCommandCode::ConnectDevice: return AttachDevice(record);
    case TCommandCode::DisconnectDevice: return DetachDevice(record.Device);
    default: return TSoundResult::NotHandled;
  }
}

bool TProduction::Poll() {
  return std::ranges::any_of(FChannels, [](const auto& entry) { return entry.second->ProcessCommands(); });
}

void TProduction::SetHeard(bool isHeard) {
  if (FDeviceLinks.empty()) return;  // a new one: its client would miss the notice
  if (std::exchange(FIsHeard, isHeard) != isHeard) {
    Notify(NoEvent, isHeard ? TNoticeStatus::Heard : TNoticeStatus::Unheard);
  }
}

// A message without its own event can't report that it was passed on: that would look like the production's end.
void TProduction::Notify(int index, TNoticeStatus status) const {
  const RNotice notice{index, status, FId};
  if (!notice.IsEndOfProduction()) FSend(notice);
}

TSoundResult TProduction::CreateChannel(int id, TChannelKind kind) {
  if (!FChannels.IsFree(id)) return TSoundResult::BadChannel;
  auto channel = MakeChannel(kind, {FContext.Events, FContext.Sources, std::bind_front(&TProduction::Notify, this)});
  if (!channel) return TSoundResult::Invalid;
  FChannels.AddAt(id, std::move(channel));
  return TSoundResult::Ok;
}

TSoundResult TProduction::DeleteChannel(int id) {
  if (!FChannels.At(id)) return TSoundResult::BadChannel;
  for (const auto& [number, device] : FDeviceLinks) device->RemovePatches(FId, id);
  FChannels.Delete(id);
  return TSoundResult::Ok;
}

TSoundResult TProduction::AttachDevice(const RCommandRecord& record) {
  if (record.Device <= 0 || FDeviceLinks.contains(record.Device)) return TSoundResult::BadDevice;
  const std::optional<int> id = FContext.OpenDevice(record);
  if (!id) return TSoundResult::Invalid;
  FDeviceLinks.try_emplace(record.Device, FContext.Devices, *id);
  return TSoundResult::Ok;
}

TSoundResult TProduction::DetachDevice(int number) {
  if (!FDeviceLinks.contains(number)) return TSoundResult::BadDevice;
  FDeviceLinks.at(number)->RemovePatches(FId, TQNSDevice::AllChannels);
  FDeviceLinks.erase(number);
  return TSoundResult::Ok;
}

TSoundResult TProduction::HandleDeviceRecord(const RCommandRecord& record) {
  if (!FDeviceLinks.contains(record.Device)) return TSoundResult::BadDevice;
  TQNSDevice& device = *FDeviceLinks.at(record.Device);
  if (record.Code == TCommandCode::Patch) {
    TLCHAudio* channel = FChannels.At(record.Channel);
    return channel ? device.Connect(record, *channel) : TSoundResult::BadChannel;
  }
  if (record.Code != TCommandCode::Unpatch) return TSoundResult::NotHandled;
  device.RemovePatches(FId, record.Channel, record.DeviceLetter, record.ChannelLetter);
  return TSoundResult::Ok;
}

}  // namespace sound
