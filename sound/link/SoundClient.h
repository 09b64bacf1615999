#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "sound/link/MessageTree.h"
#include "sound/link/SoundLine.h"

namespace sound {

class TProductionInterface;

// Gets a production's notices, and hears of its end, even if the sound program dies or hangs. It may be called in the
// middle of any operation, so it must not send commands or destroy anything.
using TNoticeHandler = std::function<void(const RNotice&)>;

// A program's use of the sound program, which runs from the first production until the last has been destroyed. The
// line outlives the client, and the client its productions.
class TSoundClient {
public:
  explicit TSoundClient(TSoundLine& line);
  ~TSoundClient();

  // The only operation that starts the sound program.
  TSoundResult CreateProduction(std::unique_ptr<TProductionInterface>& production, std::string_view name,
                                TNoticeHandler handler);

  // Makes all devices mix that much further ahead. With 0 it only checks whether the sound program still answers.
  TSoundResult BroadcastDeviceCommand(int milliseconds);

  // The calls are counted: only the first show and the last hide reach the sound program.
  void ShowSoundEngineWindow();
  void HideSoundEngineWindow();
  bool IsSoundEngineWindowShown() const { return FShowCount > 0; }

private:
  friend TProductionInterface;

  bool EnsureSoundProgram() { return FLine.IsOpen() || FLine.Open(); }
  void CloseSoundProgram();  // unless a production is open
  std::optional<int> Request(TSoundMessage message, platform::TLinkBlock body);
  TSoundResult SendBatch(const RCommandRecord& record, platform::TLinkBlock data = {});
  void HandleProductionNotice(const RNotice& notice);
  void EndProductions();

  TSoundLine& FLine;
  std::map<int, TProductionInterface*> FProductions;  // by id; an ended one still gets the notices it is owed
  int FShowCount = 0;
};

// One production in the sound program: channels with their sources, patched to devices. Each operation waits for its
// answer. Once the sound program is lost they all answer NoProgram, at once.
class TProductionInterface {
public:
  ~TProductionInterface();  // destroys the production; the handler isn't told

  TSoundResult DestroyProduction();
  bool IsOpen() const { return FIsOpen; }
  int GetProductionId() const { return FId; }
  TSoundResult GetProductionError() const { return FError; }  // of the last command

  TSoundResult CreateChannel(int channel, TChannelKind kind);
  // The location is an absolute path, or for folders several, joined by ";". An archive may have files with its texts.
  TSoundResult AttachSource(int channel, int source, TSourceKind kind, const std::string& location,
                            const std::string& texts = {});
  TSoundResult ConnectDevice(int device, TDeviceKind kind, TDeviceMode mode, TDeviceSharing sharing);
  TSoundResult PatchChannel(int device, char deviceLetter, int channel, char channelLetter);

  // A new channel is silent until it has been given its level and a ramp to full. Ramps follow one another.
  TSoundResult SetChannelVolume(int channel, TVolumeKind kind, int milliseconds, int level);
  TSoundResult SetVolumeLevel(int channel, int level);
  TSoundResult RampVolumeBy(int channel, int milliseconds, int level);
  TSoundResult HoldVolume(int channel, int milliseconds);
  TSoundResult RampVolumeFull(int channel, int milliseconds);

  // For state channels. With a ramp the volume changes by that much as the transition begins.
  TSoundResult SetChannelState(int channel, TStateKind kind, int transition, int source, int state, int ramp,
                               int change);
  TSoundResult DefineHomeState(int channel, int source, int state);
  TSoundResult ChangeState(int channel, int transition, int source, int state, int ramp, int change);
  TSoundResult ReenterState(int channel, int transition, int ramp, int change);
  TSoundResult ReturnHomeState(int channel, int transition, int ramp, int change);

  // Returns the channel's next message to be filled. One of the three operations below sends it, and then it is gone.
  TQNSMssgSeqCollection& BeginMessage(int channel) { return FMessages[channel] = {}; }
  TSoundResult BufferMessages(int channel);  // its sounds stay in memory
  TSoundResult ReleaseMessages(int channel);
  TSoundResult PlayMessage(int channel, RNoticeWish wish = {});
  TSoundResult ReleaseSourceMessages(int channel, int source);

  // Any command; also those that have no operation here.
  TSoundResult Execute(RCommandRecord record, platform::TLinkBlock data = {});

private:
  friend TSoundClient;

  TProductionInterface(TSoundClient& client, int id, TNoticeHandler handler);
  TSoundResult SendMessage(TCommandCode code, int channel, RNoticeWish wish);
  TSoundResult GetReasonOfEnd() const;

  TSoundClient& FClient;
  const int FId;
  TNoticeHandler FHandler;
  bool FIsOpen = true, FIsLost = false;
  TSoundResult FError = TSoundResult::Ok;
  std::map<int, TQNSMssgSeqCollection> FMessages;  // by channel
};

std::string FormatProductionError(TSoundResult error, int aux);

}  // namespace sound
