#include "sound/SoundEngine.h"

#include <algorithm>
#include <string>

#include "sound/devices/MidiDevice.h"
#include "sound/devices/WaveDevice.h"

namespace sound {

namespace {

constexpr int LongestWork = 20;          // milliseconds of commands before requests have their turn again
constexpr std::size_t MostDevices = 32;  // each has an output of the system

}  // namespace

std::optional<int> TSoundEngine::Answer(TEngineClient& client, TSoundMessage message, platform::TLinkBlock body) {
  switch (message) {
    case TSoundMessage::OpenProduction: return OpenProduction(client, body);
    case TSoundMessage::CloseProduction: return CloseProduction(client, UnpackNumber(body).value_or(0));
    case TSoundMessage::ExecuteBatch: return static_cast<int>(ExecuteBatch(client, body));
    default: return {};
  }
}

void TSoundEngine::DropClient(TEngineClient& client) {
  for (const auto& [id, owner] : std::map(FOwners)) CloseProduction(client, id);
}

void TSoundEngine::CancelAllProductions() {
  FProductions.FreeAll();
  FOwners.clear();
}

std::optional<std::int64_t> TSoundEngine::Work() {
  const std::int64_t start = FSystem.ClockNow();
  bool hasWork = true;
  while (hasWork && FSystem.ClockNow() < start + LongestWork) hasWork = Poll();
  FEvents.FireDue(FSystem.ClockNow());
  const bool isHeard = IsHeard();
  for (const auto& [id, production] : FProductions) production->SetHeard(isHeard);
  return hasWork ? start : FEvents.HeadAt();
}

// A sound that a MIDI device can't play is over at once.
bool TSoundEngine::IsHeard() const {
  return std::ranges::none_of(FDevices, [](const auto& entry) {
    const TQNSDevice& device = *entry.second;
    return device.GetKind() == TDeviceKind::Wave && device.GetStatus().Error != TDeviceError::None;
  });
}

void TSoundEngine::SetPaused(bool isPaused) {
  FIsPaused = isPaused;
  for (const auto& [id, device] : FDevices) device->SetPaused(isPaused);
}

int TSoundEngine::OpenProduction(TEngineClient& client, platform::TLinkBlock request) {
  if (request.size() < RProductionRequest::Size) {
    FSystem.ReportError("SYSTEM ERROR", "Invalid message. wParam=" + std::to_string(request.size()) + "lParam=0");
    return 0;
  }
  const int id = FProductions.GetFreeId();
  if (id == FProductions.NoId) return 0;
  const auto wish = storage::ReadRecord<RProductionRequest>(request);
  const RProductionContext context{FEvents, FSources, FDevices, std::bind_front(&TSoundEngine::OpenDevice, this)};
  const auto send = std::bind_front(&TEngineClient::SendNotify, &client, wish.NotifyMessage);
  FProductions.AddAt(id, std::make_unique<TProduction>(id, wish.Name, context, send));
  FOwners[id] = &client;
  return id;
}

bool TSoundEngine::CloseProduction(TEngineClient& client, int id) {
  if (!IsOwner(client, id)) return FProductions.WasGivenOut(id) && !FProductions.At(id);
  FOwners.erase(id);
  FProductions.Delete(id);
  return true;
}

// The records before one that fails have taken effect.
TSoundResult TSoundEngine::ExecuteBatch(TEngineClient& client, platform::TLinkBlock batch) try {
  if (batch.empty()) return TSoundResult::EmptyBatch;
  if (batch.size() > LongestBatch) return TSoundResult::Invalid;
  storage::TObjReader stream(batch, "batch");
  for (;;) {
    RCommandRecord record;
    stream.Record(record);
    if (record.Code == TCommandCode::EndOfBatch) return TSoundResult::Ok;
    if (const TSoundResult result = HandleRecord(client, record, stream); result != TSoundResult::Ok) return result;
  }
} catch (const platform::EFileError&) {
  return TSoundResult::Invalid;
}

TSoundResult TSoundEngine::HandleRecord(TEngineClient& client, const RCommandRecord& record,
                                        storage::TObjReader& stream) {
  if (record.Code == TCommandCode::BufferAhead) {
    Broadcast(record.Time);
    return TSoundResult::Ok;
  }
  if (record.Code < TCommandCode::FirstOfProduction || record.Code > TCommandCode::LastOfProduction) {
    return TSoundResult::Invalid;
  }
  if (!IsOwner(client, record.Production)) return TSoundResult::NoProduction;
  return FProductions.At(record.Production)->HandleRecord(record, stream);
}

std::optional<int> TSoundEngine::OpenDevice(const RCommandRecord& request) {
  const std::optional<int> shared = FDevices.FindDevice(request);
  if (shared || FDevices.GetCount() >= MostDevices) return shared;

  const RDeviceContext context{FEvents, FSystem, std::bind_front(&TSoundEngine::Broadcast, this)};
  std::unique_ptr<TQNSDevice> device;
  if (request.DeviceKind == TDeviceKind::Wave) device = std::make_unique<TQNSDeviceWAVE>(request, context);
  if (request.DeviceKind == TDeviceKind::Midi) device = std::make_unique<TQNSDeviceMIDI>(request, context);
  if (!device) return {};
  device->SetPaused(FIsPaused);
  return FDevices.AddDevice(std::move(device));
}

void TSoundEngine::Broadcast(int milliseconds) {
  for (const auto& [id, device] : FDevices) device->BufferAhead(milliseconds);
}

// Each device and production has one turn, so that none can keep the others waiting.
bool TSoundEngine::Poll() {
  bool hadWork = false;
  for (const auto& [id, device] : FDevices) hadWork |= device->Poll();
  for (const auto& [id, production] : FProductions) hadWork |= production->Poll();
  return hadWork;
}

}  // namespace sound
