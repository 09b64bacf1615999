#pragma once

#include "sound/SoundEngine.h"
#include "sound/link/SoundLine.h"

namespace sound {

// Joins a client to an engine in its own process. The engine outlives it.
class TLocalLine final : public TSoundLine, private TEngineClient {
public:
  explicit TLocalLine(TSoundEngine& engine) : FEngine(engine) {}
  ~TLocalLine() override { FEngine.DropClient(*this); }

  bool Open() override { return FIsOpen = true; }
  bool IsOpen() const override { return FIsOpen; }
  void Close() override;
  std::optional<int> Request(TSoundMessage message, platform::TLinkBlock body) override;
  void Post(TSoundMessage, platform::TLinkBlock) override {}

private:
  void SendNotify(int message, const RNotice& notice) override;

  TSoundEngine& FEngine;
  bool FIsOpen = false;
};

}  // namespace sound
