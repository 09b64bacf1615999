#pragma once

#include <functional>

#include <QSocketNotifier>
#include <QWidget>

#include "platform/Link.h"
#include "platform/Processes.h"

namespace desktop {

// Serves one end of the link from the event loop, even while a dialog or a box is open. The end must outlive it.
class TLinkWatch {
public:
  explicit TLinkWatch(platform::TLinkEnd& end);

private:
  QSocketNotifier FNotifier;
};

// Answers platform::FlashMessage: the user may not know that the program runs, so its window comes forward. If his
// desktop keeps it behind another one, its button in the task bar flashes.
void FlashWindow(QWidget& window);

// The server of a program that gets messages only from its own second start.
class TFlashListener final : private platform::TLinkHandler {
public:
  TFlashListener(platform::TProgram program, QWidget& window) : FWindow(window), FServer(program, *this) {}

private:
  void OnPost(platform::TConnectionId, const platform::RLinkItem& item, platform::TLinkBlock) override;

  QWidget& FWindow;
  platform::TLinkServer FServer;
  TLinkWatch FWatch{FServer};
};

// Reports the program's exit code from the event loop, unless the owner is gone by then.
void WhenEnded(const platform::TStartedProgram& program, QObject& owner, std::function<void(int exitCode)> tell);

}  // namespace desktop
