#include "sound/devices/Device.h"

#include <utility>

namespace sound {

namespace {

// Empty: it isn't offered.
std::string ChooseLetters(char wanted, const std::string& offered) {
  if (wanted == AllLetters) return offered;
  return offered.find(wanted) != std::string::npos ? std::string(1, wanted) : "";
}

}  // namespace

TQNSDevice::TQNSDevice(const RCommandRecord& request, RDeviceContext context)
    : FContext(std::move(context)),
      FTimer(FContext.Events),
      FKind(request.DeviceKind),
      FMode(request.Mode),
      FSharing(request.Sharing) {}

bool TQNSDevice::Matches(const RCommandRecord& request) const {
  return request.DeviceKind == FKind && request.Sharing != TDeviceSharing::Exclusive &&
         FSharing != TDeviceSharing::Exclusive;
}

TSoundResult TQNSDevice::Connect(const RCommandRecord& record, TLogChannel& channel) {
  if (!AcceptsChannel(channel)) return TSoundResult::Mismatch;
  if (const TSoundResult result = SetChannelFormat(channel); result != TSoundResult::Ok) return result;
  const std::string letters = ChooseLetters(record.DeviceLetter, GetOutputLetters());
  if (letters.empty()) return TSoundResult::BadDeviceLetter;
  const std::string channelLetters = ChooseLetters(record.ChannelLetter, channel.GetOutputLetters());
  if (channelLetters.empty()) return TSoundResult::BadChannelLetter;
  if (letters != channelLetters) return TSoundResult::Mismatch;

  for (const char letter : letters) AddPatch(record, channel, letter);
  return TSoundResult::Ok;
}

void TQNSDevice::AddPatch(const RCommandRecord& record, TLogChannel& channel, char letter) {
  const TMDVPatch fresh{channel, channel.GetPosition() - FPosition};
  TMDVPatch& patch = FPatches.try_emplace({record.Production, record.Channel}, fresh).first->second;
  if (patch.Letters.find(letter) == std::string::npos) patch.Letters += letter;
}

void TQNSDevice::RemovePatches(int production, int channel, char deviceLetter, char channelLetter) {
  for (auto& [ids, patch] : FPatches) {
    if (ids.first != production || (channel != AllChannels && ids.second != channel)) continue;
    for (const char letter : ChooseLetters(deviceLetter, ChooseLetters(channelLetter, patch.Letters))) {
      std::erase(patch.Letters, letter);
    }
  }
  std::erase_if(FPatches, [](const auto& entry) { return entry.second.Letters.empty(); });
}

bool TQNSDevice::AcceptsChannel(const TLogChannel& channel) const {
  return (FKind == TDeviceKind::Midi) == (channel.GetKind() == TChannelKind::Midi);
}

std::optional<int> TQNSDeviceCollection::FindDevice(const RCommandRecord& request) const {
  std::optional<int> found;
  for (const auto& [id, device] : *this) {
    if (device->Matches(request)) found = id;
  }
  return found;
}

int TQNSDeviceCollection::AddDevice(std::unique_ptr<TQNSDevice> device) {
  const int id = GetFreeId();
  AddAt(id, std::move(device));
  return id;
}

}  // namespace sound
