#include "sound/link/Protocol.h"

#include "storage/files/Record.h"

namespace sound {

platform::TBytes PackNumber(int number) {
  platform::TBytes body(sizeof(std::int32_t));
  storage::codec::TWriter(body).I32(0, number);
  return body;
}

std::optional<int> UnpackNumber(std::span<const std::uint8_t> body) {
  if (body.size() != sizeof(std::int32_t)) return {};
  int number = 0;
  storage::codec::TReader(body).I32(0, number);
  return number;
}

template <class TCodec, class TRecord>
void RCommandRecord::Fields(const TCodec& codec, TRecord& record) {
  using enum TCommandCode;
  codec.U16(0, record.Code);
  codec.U8(2, record.Wish.Flags);
  codec.I32(4, record.Wish.Index);
  codec.I32(8, record.Wish.Offset);
  record.Code == BufferAhead ? codec.U16(12, record.Time) : codec.I32(12, record.Production);
  if (record.IsForDevice() || record.Code == ConnectDevice || record.Code == DisconnectDevice) {
    codec.I32(16, record.Device);
  } else {
    codec.U8(16, record.Channel);
    codec.U8(17, record.ChannelKind);
  }

  switch (record.Code) {
    case ConnectDevice:
      codec.U8(20, record.DeviceKind);
      codec.U8(21, record.Mode);
      codec.U8(22, record.Sharing);
      break;
    case AttachSource:
    case DetachSource:
    case ReleaseSourceMessages:
      codec.I32(20, record.Source);
      codec.U8(24, record.SourceKind);
      break;
    case SetState:
      codec.U8(20, record.StateKind);
      codec.I32(24, record.Source);
      codec.U16(28, record.TransitionTime);
      codec.I16(30, record.State);
      codec.U16(32, record.Time);
      codec.I32(36, record.Level);
      break;
    case SetVolume:
      codec.U8(20, record.VolumeKind);
      codec.U16(22, record.Time);
      codec.I32(24, record.Level);
      break;
    case Patch:
    case Unpatch:
      codec.U8(20, record.DeviceLetter);
      codec.U8(24, record.Channel);
      codec.U8(25, record.ChannelLetter);
      break;
    default: break;
  }
}

template void RCommandRecord::Fields(const storage::codec::TReader&, RCommandRecord&);
template void RCommandRecord::Fields(const storage::codec::TWriter&, const RCommandRecord&);

}  // namespace sound
