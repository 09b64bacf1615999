#include "sound/link/SoundClient.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "storage/files/ObjectStream.h"

namespace sound {

namespace {

constexpr int ShowWindow = 8, HideWindow = 0;
constexpr TChannelKind KindInChannelCommands{' '};

}  // namespace

TSoundClient::TSoundClient(TSoundLine& line) : FLine(line) {
  FLine.OnNotice = [this](const RNotice& notice) { HandleProductionNotice(notice); };
  FLine.OnClose = [this] { EndProductions(); };
}

TSoundClient::~TSoundClient() {
  CloseSoundProgram();
  FLine.OnNotice = nullptr;
  FLine.OnClose = nullptr;
}

TSoundResult TSoundClient::CreateProduction(std::unique_ptr<TProductionInterface>& production, std::string_view name,
                                            TNoticeHandler handler) {
  production.reset();
  platform::TBytes request(RProductionRequest::Size);
  storage::WriteRecord(RProductionRequest{.Name = std::string(name)}, request);

  if (!EnsureSoundProgram()) return TSoundResult::NoProgram;
  const auto asked = std::chrono::steady_clock::now();
  std::optional<int> id = Request(TSoundMessage::OpenProduction, request);
  // The program that was found may just have been closed by its last client. One that hangs gets no second chance.
  if (!id && std::chrono::steady_clock::now() < asked + platform::LinkTimeout / 2 && EnsureSoundProgram()) {
    id = Request(TSoundMessage::OpenProduction, request);
  }
  if (!id) return TSoundResult::NoProgram;
  if (*id == 0) {
    CloseSoundProgram();
    return TSoundResult::ProductionRefused;
  }
  production.reset(new TProductionInterface(*this, *id, std::move(handler)));
  FProductions[production->GetProductionId()] = production.get();
  return TSoundResult::Ok;
}

TSoundResult TSoundClient::BroadcastDeviceCommand(int milliseconds) {
  return SendBatch({.Code = TCommandCode::BufferAhead, .Time = milliseconds});
}

void TSoundClient::ShowSoundEngineWindow() {
  if (FLine.IsOpen() && FShowCount++ == 0) FLine.Post(TSoundMessage::ShowOrHide, PackNumber(ShowWindow));
}

void TSoundClient::HideSoundEngineWindow() {
  if (FShowCount > 0 && --FShowCount == 0) FLine.Post(TSoundMessage::ShowOrHide, PackNumber(HideWindow));
}

void TSoundClient::CloseSoundProgram() {
  if (std::ranges::any_of(FProductions, [](const auto& entry) { return entry.second->FIsOpen; })) return;
  while (FShowCount > 0) HideSoundEngineWindow();  // it may go on for another client
  if (Request(TSoundMessage::Close, {})) FLine.Close();
}

std::optional<int> TSoundClient::Request(TSoundMessage message, platform::TLinkBlock body) {
  const std::optional<int> answer = FLine.IsOpen() ? FLine.Request(message, body) : std::nullopt;
  if (!answer) {
    FLine.Close();
    EndProductions();
  }
  return answer;
}

TSoundResult TSoundClient::SendBatch(const RCommandRecord& record, platform::TLinkBlock data) {
  platform::TBytes batch(RCommandRecord::Size + data.size() + RCommandRecord::Size);
  if (batch.size() > LongestBatch) return TSoundResult::Invalid;
  storage::WriteRecord(record, batch);
  std::ranges::copy(data, batch.begin() + RCommandRecord::Size);
  storage::WriteRecord(RCommandRecord{TCommandCode::EndOfBatch}, std::span(batch).last(RCommandRecord::Size));
  const std::optional<int> answer = Request(TSoundMessage::ExecuteBatch, batch);
  return answer ? static_cast<TSoundResult>(*answer) : TSoundResult::NoProgram;
}

void TSoundClient::HandleProductionNotice(const RNotice& notice) {
  const auto found = FProductions.find(notice.Production);
  if (found == FProductions.end()) return;
  TProductionInterface& production = *found->second;
  if (notice.IsEndOfProduction()) production.FIsOpen = false;
  if (production.FHandler) production.FHandler(notice);
}

void TSoundClient::EndProductions() {
  FShowCount = 0;
  for (const auto& [id, production] : FProductions) {
    production->FIsLost = true;
    if (production->FIsOpen) HandleProductionNotice({.Production = id});
  }
  FProductions.clear();
}

TProductionInterface::TProductionInterface(TSoundClient& client, int id, TNoticeHandler handler)
    : FClient(client), FId(id), FHandler(std::move(handler)) {}

TProductionInterface::~TProductionInterface() {
  FHandler = nullptr;
  DestroyProduction();
  std::erase_if(FClient.FProductions, [this](const auto& entry) { return entry.second == this; });
}

TSoundResult TProductionInterface::DestroyProduction() {
  if (!FIsOpen) return GetReasonOfEnd();
  if (!FClient.Request(TSoundMessage::CloseProduction, PackNumber(FId))) return TSoundResult::NoProgram;
  FClient.CloseSoundProgram();
  return TSoundResult::Ok;
}

TSoundResult TProductionInterface::CreateChannel(int channel, TChannelKind kind) {
  return Execute({.Code = TCommandCode::CreateChannel, .Channel = channel, .ChannelKind = kind});
}

TSoundResult TProductionInterface::AttachSource(int channel, int source, TSourceKind kind, const std::string& location,
                                                const std::string& texts) {
  storage::TObjWriter data;
  data.Text(location);
  data.Text(texts);
  return Execute({.Code = TCommandCode::AttachSource, .Channel = channel, .Source = source, .SourceKind = kind},
                 data.TakeBytes());
}

TSoundResult TProductionInterface::ConnectDevice(int device, TDeviceKind kind, TDeviceMode mode,
                                                 TDeviceSharing sharing) {
  return Execute(
      {.Code = TCommandCode::ConnectDevice, .Device = device, .DeviceKind = kind, .Mode = mode, .Sharing = sharing});
}

TSoundResult TProductionInterface::PatchChannel(int device, char deviceLetter, int channel, char channelLetter) {
  return Execute({.Code = TCommandCode::Patch,
                  .Channel = channel,
                  .Device = device,
                  .DeviceLetter = deviceLetter,
                  .ChannelLetter = channelLetter});
}

TSoundResult TProductionInterface::SetChannelVolume(int channel, TVolumeKind kind, int milliseconds, int level) {
  return Execute(
      {.Code = TCommandCode::SetVolume, .Channel = channel, .VolumeKind = kind, .Time = milliseconds, .Level = level});
}

TSoundResult TProductionInterface::SetVolumeLevel(int channel, int level) {
  return SetChannelVolume(channel, TVolumeKind::Level, 0, level);
}

TSoundResult TProductionInterface::RampVolumeBy(int channel, int milliseconds, int level) {
  return SetChannelVolume(channel, TVolumeKind::RampBy, milliseconds, level);
}

TSoundResult TProductionInterface::HoldVolume(int channel, int milliseconds) {
  return SetChannelVolume(channel, TVolumeKind::Hold, milliseconds, 0);
}

TSoundResult TProductionInterface::RampVolumeFull(int channel, int milliseconds) {
  return SetChannelVolume(channel, TVolumeKind::RampFull, milliseconds, 0);
}

TSoundResult TProductionInterface::SetChannelState(int channel, TStateKind kind, int transition, int source, int state,
                                                   int ramp, int change) {
  return Execute({.Code = TCommandCode::SetState,
                  .Channel = channel,
                  .Source = source,
                  .StateKind = kind,
                  .State = state,
                  .TransitionTime = transition,
                  .Time = ramp,
                  .Level = change});
}

TSoundResult TProductionInterface::DefineHomeState(int channel, int source, int state) {
  return SetChannelState(channel, TStateKind::DefineHome, 0, source, state, 0, 0);
}

TSoundResult TProductionInterface::ChangeState(int channel, int transition, int source, int state, int ramp,
                                               int change) {
  return SetChannelState(channel, TStateKind::Change, transition, source, state, ramp, change);
}

TSoundResult TProductionInterface::ReenterState(int channel, int transition, int ramp, int change) {
  return SetChannelState(channel, TStateKind::Reenter, transition, 0, 0, ramp, change);
}

TSoundResult TProductionInterface::ReturnHomeState(int channel, int transition, int ramp, int change) {
  return SetChannelState(channel, TStateKind::ReturnHome, transition, 0, 0, ramp, change);
}

TSoundResult TProductionInterface::BufferMessages(int channel) {
  return SendMessage(TCommandCode::BufferMessages, channel, {});
}

TSoundResult TProductionInterface::ReleaseMessages(int channel) {
  return SendMessage(TCommandCode::ReleaseMessages, channel, {});
}

TSoundResult TProductionInterface::PlayMessage(int channel, RNoticeWish wish) {
  return SendMessage(TCommandCode::PlayMessage, channel, wish);
}

TSoundResult TProductionInterface::ReleaseSourceMessages(int channel, int source) {
  return Execute({.Code = TCommandCode::ReleaseSourceMessages, .Channel = channel, .Source = source});
}

TSoundResult TProductionInterface::Execute(RCommandRecord record, platform::TLinkBlock data) {
  record.Production = FId;
  if (record.IsForChannel()) record.ChannelKind = KindInChannelCommands;
  return FError = FIsOpen ? FClient.SendBatch(record, data) : GetReasonOfEnd();
}

TSoundResult TProductionInterface::SendMessage(TCommandCode code, int channel, RNoticeWish wish) {
  const auto message = FMessages.extract(channel);
  if (!message) return FError = FIsOpen ? TSoundResult::NoMessage : GetReasonOfEnd();
  storage::TObjWriter data;
  data.Object(message.mapped());
  return Execute({.Code = code, .Wish = wish, .Channel = channel}, data.TakeBytes());
}

TSoundResult TProductionInterface::GetReasonOfEnd() const {
  return FIsLost ? TSoundResult::NoProgram : TSoundResult::NoProduction;
}

std::string FormatProductionError(TSoundResult error, int aux) {
  return "QNSDLL ErrCode=" + std::to_string(static_cast<int>(error)) + ",AuxCode=" + std::to_string(aux);
}

}  // namespace sound
