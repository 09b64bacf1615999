#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>

#include "platform/Link.h"
#include "sound/Production.h"

namespace sound {

// A sender of requests. It reaches only its own productions. Call DropClient before it is destroyed.
class TEngineClient {
public:
  virtual void SendNotify(int message, const RNotice& notice) = 0;

protected:
  ~TEngineClient() = default;
};

// All productions with their sources and devices. It has no thread and no timer: its owner calls Work after each
// request, and again at the time that Work returns. The system outlives it.
class TSoundEngine {
public:
  explicit TSoundEngine(TSoundSystem& system) : FSystem(system) {}

  // The answer to a request that opens or closes a production, or has a batch executed. None: it isn't such a request.
  std::optional<int> Answer(TEngineClient& client, TSoundMessage message, platform::TLinkBlock body);
  void DropClient(TEngineClient& client);
  void CancelAllProductions();

  // Carries out commands and fires the events that are due. None: there is nothing to do until the next request.
  std::optional<std::int64_t> Work();

  bool IsPaused() const { return FIsPaused; }
  void SetPaused(bool isPaused);

  const TQNSSourceCollection& GetSources() const { return FSources; }
  const TQNSDeviceCollection& GetDevices() const { return FDevices; }
  const TObjIDCollection<TProduction>& GetProductions() const { return FProductions; }

private:
  int OpenProduction(TEngineClient& client, platform::TLinkBlock request);
  bool CloseProduction(TEngineClient& client, int id);
  TSoundResult ExecuteBatch(TEngineClient& client, platform::TLinkBlock batch);
  TSoundResult HandleRecord(TEngineClient& client, const RCommandRecord& record, storage::TObjReader& stream);
  bool IsOwner(const TEngineClient& client, int id) const { return FOwners.contains(id) && FOwners.at(id) == &client; }
  std::optional<int> OpenDevice(const RCommandRecord& request);
  bool IsHeard() const;
  void Broadcast(int milliseconds);
  bool Poll();

  TSoundSystem& FSystem;
  bool FIsPaused = false;
  TFIFOSortedQueue FEvents;
  TQNSSourceCollection FSources;
  TQNSDeviceCollection FDevices;
  TObjIDCollection<TProduction> FProductions{1};
  std::map<int, TEngineClient*> FOwners;  // by production
};

}  // namespace sound
