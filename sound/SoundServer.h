#pragma once

#include <functional>
#include <map>
#include <memory>

#include "platform/Link.h"
#include "sound/SoundEngine.h"

namespace sound {

// What the sound program's window hears of its clients. The calls come while the link is served: open no box.
class TServerObserver {
public:
  virtual void OnRequest() = 0;  // the engine has work, or has changed
  virtual void OnShowOrHide(bool isShown) = 0;
  virtual void OnSecondStart() = 0;
  virtual void OnNotNeeded() = 0;  // the program is to end

protected:
  ~TServerObserver() = default;
};

// The sound program's end of the link. Each connection is a client of the engine, whose productions end with it.
// Engine and observer outlive the server.
class TSoundServer final : private platform::TLinkHandler {
public:
  // A program that was started by a client is no longer needed when its last client has gone.
  TSoundServer(TSoundEngine& engine, TServerObserver& observer, bool isForClients);
  ~TSoundServer();

  platform::TLinkServer& GetLink() { return FLink; }
  bool HasClients() const { return !FClients.empty(); }

private:
  class TConnection;

  void OnClose(platform::TConnectionId id) override;
  std::optional<platform::TBytes> OnProcessGet(platform::TConnectionId id, const platform::RLinkItem& item,
                                               platform::TLinkBlock body) override;
  void OnPost(platform::TConnectionId id, const platform::RLinkItem& item, platform::TLinkBlock body) override;

  TSoundEngine& FEngine;
  TServerObserver& FObserver;
  const bool FIsForClients;
  platform::TLinkServer FLink{platform::TProgram::Sound, *this};
  std::map<platform::TConnectionId, std::unique_ptr<TConnection>> FClients;  // those that have made a request
};

}  // namespace sound
