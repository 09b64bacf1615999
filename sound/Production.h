#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "sound/channels/AudioChannel.h"
#include "sound/devices/Device.h"

namespace sound {

// What a production uses of its engine, which outlives it.
struct RProductionContext {
  TFIFOSortedQueue& Events;
  TQNSSourceCollection& Sources;
  TQNSDeviceCollection& Devices;
  std::function<std::optional<int>(const RCommandRecord&)> OpenDevice;  // gives its id
};

// One client's channels, and the devices that the client has attached under numbers of its own.
class TProduction {
public:
  using TSend = std::function<void(const RNotice&)>;

  TProduction(int id, std::string name, RProductionContext context, TSend send);
  ~TProduction();  // reports its end, and then sends all notices that are still owed

  TSoundResult HandleRecord(const RCommandRecord& record, storage::TObjReader& stream);
  bool Poll();  // whether a channel had work
  void SetHeard(bool isHeard);

  const std::string& GetName() const { return FName; }
  const TObjIDCollection<TLCHAudio>& GetChannels() const { return FChannels; }

private:
  static constexpr int MostChannels = 255;

  void Notify(int index, TNoticeStatus status) const;
  TSoundResult CreateChannel(int id, TChannelKind kind);
  TSoundResult DeleteChannel(int id);
  TSoundResult AttachDevice(const RCommandRecord& record);
  TSoundResult DetachDevice(int number);
  TSoundResult HandleDeviceRecord(const RCommandRecord& record);

  const int FId;
  const std::string FName;
  RProductionContext FContext;
  TSend FSend;
  bool FIsHeard = true;
  TObjIDCollection<TLCHAudio> FChannels{0, MostChannels};
  std::map<int, TQNSDeviceCollection::TUse> FDeviceLinks;
};

}  // namespace sound
