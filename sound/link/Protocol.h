#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "platform/Files.h"

// What the sound program and its clients say to each other. All numbers are fixed. Times are milliseconds, levels
// tenths of a decibel.
namespace sound {

enum class TSoundMessage {
  Close = 16,              // request: the program may end
  OpenProduction = 1124,   // request with an RProductionRequest; answers the production's id, or 0
  CloseProduction = 1125,  // request with that id
  ExecuteBatch = 1126,     // request with command records and their data; answers a TSoundResult
  ShowOrHide = 1132,       // post with a number: 0 hides the window
  Notice = 1724,           // post of the sound program with an RNotice, unless the client asked for another number
};

constexpr std::size_t LongestBatch = 65536;
constexpr char HideArgument[] = "Hide";

// The body of a message or an answer that is just a number.
platform::TBytes PackNumber(int number);
std::optional<int> UnpackNumber(std::span<const std::uint8_t> body);

enum class TSoundResult {
  Ok = 0,
  EmptyBatch = 12,
  NoProduction = 50,
  ProductionRefused = 51,
  BadChannel = 100,  // taken, or not there
  BadChannelLetter = 101,
  BadSource = 102,
  SourceUnreadable = 103,
  SourceRefused = 104,  // not for this kind of channel
  NoFormat = 105,
  NoMessage = 109,
  PlaysNoMessages = 110,
  NoState = 112,
  NoTransition = 113,
  BadDevice = 200,
  BadDeviceLetter = 202,
  Mismatch = 203,
  Invalid = 900,
  NoProgram = 901,
  NoRoom = 902,
  NotHandled = 903,
};

struct RProductionRequest {
  static constexpr std::size_t Size = 268;
  int NotifyMessage = static_cast<int>(TSoundMessage::Notice);
  std::string Name;

  // There is room for a window and a process at 0 and 8. They are ignored: the connection is the client.
  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& request) {
    codec.I32(4, request.NotifyMessage);
    codec.ZeroText(12, 256, request.Name);
  }
};

// The notices that a message can give. Each is asked for by its flag, and comes once. The last two come unasked, and
// tell a whole production that the sound output has gone, or is back.
enum class TNoticeStatus : std::uint16_t { PassedOn = 1, Started = 2, Ended = 3, Unheard = 4, Heard = 5 };
constexpr int GetFlag(TNoticeStatus status) {
  return 1 << (static_cast<int>(status) - 1);
}
constexpr int NotifyPassedOn = GetFlag(TNoticeStatus::PassedOn);  // when it has been mixed, long before it is heard
constexpr int NotifyStarted = GetFlag(TNoticeStatus::Started);
constexpr int NotifyEnded = GetFlag(TNoticeStatus::Ended);
constexpr int NoEvent = -1;

struct RNoticeWish {
  int Flags = 0;
  int Index = NoEvent;  // the client's own number: it comes back in the notices
  int Offset = 0;       // added to the times of "started" and "ended"
};

struct RNotice {
  static constexpr std::size_t Size = 8;
  int Index = NoEvent;
  TNoticeStatus Status = TNoticeStatus::PassedOn;
  int Production = 0;

  bool IsEndOfProduction() const { return Index == NoEvent && Status == TNoticeStatus::PassedOn; }

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& notice) {
    codec.I32(0, notice.Index);
    codec.U16(4, notice.Status);
    codec.U16(6, notice.Production);
  }
};

enum class TCommandCode : std::uint16_t {
  BufferAhead = 1,
  EndOfBatch = 198,
  FirstOfProduction = 200,
  CreateChannel = 220,
  DeleteChannel = 221,
  ConnectDevice = 222,
  DisconnectDevice = 223,
  FirstOfChannel = 400,
  AttachSource = 420,  // two texts follow
  DetachSource = 421,
  BufferMessages = 422,   // a message follows
  ReleaseMessages = 423,  // a message follows
  ReleaseSourceMessages = 424,
  PlayMessage = 430,  // a message follows
  SetState = 431,
  SetVolume = 440,
  FirstOfDevice = 700,
  Patch = 720,
  Unpatch = 721,
  LastOfProduction = 799,
};

enum class TChannelKind : std::uint8_t { Message = 1, State, Midi };
enum class TSourceKind : std::uint8_t { WaveGroup = 1, WaveFolder, Archive, MidiFolder };
enum class TDeviceKind : std::uint8_t { Wave = 1, Midi };
enum class TDeviceMode : std::uint8_t { Continuous = 1, Block };
enum class TDeviceSharing : std::uint8_t { Multiple = 1, Single, Exclusive };
enum class TVolumeKind : std::uint8_t { RampBy = 1, Hold, RampFull, Level };
enum class TStateKind : std::uint8_t { Change = 1, Reenter, ReturnHome, DefineHome };

constexpr int AllSources = -1;
constexpr char AllLetters = '*';  // outputs are named 'B' (both ears), or 'L' and 'R'

// One command of a batch. Its code says which of the fields count.
struct RCommandRecord {
  static constexpr std::size_t Size = 40;
  TCommandCode Code{};
  RNoticeWish Wish = {.Index = 0};
  int Production = 0;

  int Channel = 0;
  TChannelKind ChannelKind{};
  int Source = 0;
  TSourceKind SourceKind{};

  int Device = 0;  // the client's own number for it
  TDeviceKind DeviceKind{};
  TDeviceMode Mode{};
  TDeviceSharing Sharing{};
  char DeviceLetter = 0, ChannelLetter = 0;

  TStateKind StateKind{};
  int State = 0;
  int TransitionTime = 0;
  TVolumeKind VolumeKind{};
  int Time = 0;  // of a change of volume, or to buffer ahead
  int Level = 0;

  bool IsForChannel() const { return Code >= TCommandCode::FirstOfChannel && Code < TCommandCode::FirstOfDevice; }
  bool IsForDevice() const { return Code >= TCommandCode::FirstOfDevice && Code <= TCommandCode::LastOfProduction; }

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& record);
};

}  // namespace sound
