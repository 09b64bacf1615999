#pragma once

#include <deque>
#include <string>

#include <QObject>

#include "desktop/MessageBoxes.h"

namespace league {

// Notices come while a game program waits for its answer. These are shown later, from the event loop, one box at a
// time; one that is waiting or shown already isn't repeated.
class TQueuedNotices final : public platform::TNotices {
public:
  void SetWindow(QWidget* window) { FBoxes.SetWindow(window); }

  void Notify(platform::TNoticeKind kind, std::string_view caption, std::string_view text) override;
  bool Ask(std::string_view caption, std::string_view question) override { return FBoxes.Ask(caption, question); }
  bool AskBeforeLoss(std::string_view caption, std::string_view question) override {
    return FBoxes.AskBeforeLoss(caption, question);
  }

private:
  struct RNotice {
    platform::TNoticeKind Kind;
    std::string Caption, Text;
    bool operator==(const RNotice&) const = default;
  };

  void ShowAll();

  desktop::TMessageBoxes FBoxes;
  std::deque<RNotice> FNotices;
  QObject FReceiver;  // what is queued for it ends with it
};

}  // namespace league
