#pragma once

#include <functional>
#include <optional>

#include "platform/Link.h"
#include "sound/link/Protocol.h"

namespace sound {

// A client's way to a sound engine.
class TSoundLine {
public:
  virtual ~TSoundLine() = default;

  virtual bool Open() = 0;
  virtual bool IsOpen() const = 0;
  virtual void Close() = 0;

  // Notices arrive while it waits, too. None: there was no answer.
  virtual std::optional<int> Request(TSoundMessage message, platform::TLinkBlock body) = 0;
  virtual void Post(TSoundMessage message, platform::TLinkBlock body) = 0;

  std::function<void(const RNotice&)> OnNotice;
  std::function<void()> OnClose;  // called whichever end has closed the line
};

// The line to the sound program. Opening it finds that program, or starts it hidden.
class TProgramLine final : public TSoundLine {
public:
  TProgramLine();

  platform::TLinkClient& GetLink() { return FLink; }  // notices arrive when it is served

  bool Open() override;
  bool IsOpen() const override { return FLink.IsOpen(); }
  void Close() override { FLink.CloseLink(); }
  std::optional<int> Request(TSoundMessage message, platform::TLinkBlock body) override;
  void Post(TSoundMessage message, platform::TLinkBlock body) override;

private:
  platform::TLinkClient FLink{platform::TWhileWaiting::DeliverPosts};
};

}  // namespace sound
