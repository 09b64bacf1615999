#pragma once

#include <compare>
#include <functional>
#include <vector>

#include <QFont>

#include "reports/ui/DisplayReport.h"

namespace reports {

// The report windows that a program has open, in the order of their opening. They end when the user closes them, or
// with this.
class TReportCollection final : public QObject {
public:
  // A program numbers its kinds of reports, and what they can be about.
  struct RKey {
    int Kind = 0;
    int Subject = 0;
    auto operator<=>(const RKey&) const = default;
  };

  ~TReportCollection() override;

  void SetReportFont(const QFont& font);  // also of windows to come

  // The window that is open already is brought up to date and to the front; false: there is none.
  bool Raise(RKey key) const;
  // Takes the window over, also beside others of its key. One without a report ends at once.
  void Open(RKey key, TDisplayReportForm* window, const QWidget* owner);

  // Reports stay on top, so they are minimized with their program's window, and come back with it.
  void FollowMinimizing(QWidget& window);

  // Windows may close while this goes on.
  void ForEach(const std::function<void(RKey key, TDisplayReportForm& window)>& act) const;

private:
  using TEntry = std::pair<RKey, TDisplayReportForm*>;

  QFont FFont;
  std::vector<TEntry> FWindows;
  std::vector<TEntry> FPutAway;  // minimized by this, not by the user
};

}  // namespace reports
