#pragma once

#include <compare>
#include <functional>
#include <map>

#include <QFont>

#include "reports/ui/DisplayReport.h"

namespace reports {

// The report windows that a program has open, at most one on each subject. They end when the user closes them, or with
// this.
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

  // The window that is open already comes to the front; false: there is none.
  bool Raise(RKey key) const;
  void Open(RKey key, TDisplayReportForm* window, const QWidget* owner);  // takes the window over

  // Windows may close while this goes on.
  void ForEach(const std::function<void(RKey key, TDisplayReportForm& window)>& act) const;

private:
  QFont FFont;
  std::map<RKey, TDisplayReportForm*> FWindows;
};

}  // namespace reports
