#include "league/app/window/QueuedNotices.h"

#include <algorithm>

namespace league {

void TQueuedNotices::Notify(platform::TNoticeKind kind, std::string_view caption, std::string_view text) {
  RNotice notice{kind, std::string(caption), std::string(text)};
  if (std::ranges::find(FNotices, notice) != FNotices.end()) return;
  FNotices.push_back(std::move(notice));
  if (FNotices.size() == 1)
    QMetaObject::invokeMethod(
        &FReceiver, [this] { ShowAll(); }, Qt::QueuedConnection);
}

void TQueuedNotices::ShowAll() {
  for (; !FNotices.empty(); FNotices.pop_front()) {
    const RNotice& notice = FNotices.front();
    FBoxes.Notify(notice.Kind, notice.Caption, notice.Text);
  }
}

}  // namespace league
