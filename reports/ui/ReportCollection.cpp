#include "reports/ui/ReportCollection.h"

#include <utility>

namespace reports {

TReportCollection::~TReportCollection() {
  for (const auto& [key, window] : std::exchange(FWindows, {})) delete window;
}

void TReportCollection::SetReportFont(const QFont& font) {
  FFont = font;
  ForEach([&](RKey, TDisplayReportForm& window) { window.SetReportFont(font); });
}

bool TReportCollection::Raise(RKey key) const {
  const auto found = FWindows.find(key);
  if (found == FWindows.end()) return false;
  found->second->showNormal();
  found->second->raise();
  found->second->activateWindow();
  return true;
}

// A closed window is gone at once, though it may be deleted only when the game lets go of the program.
void TReportCollection::Open(RKey key, TDisplayReportForm* window, const QWidget* owner) {
  connect(window, &TDisplayReportForm::Closed, this, [this, key] { FWindows.erase(key); });
  FWindows[key] = window;
  window->SetReportFont(FFont);
  window->OpenAt(owner);
}

void TReportCollection::ForEach(const std::function<void(RKey key, TDisplayReportForm& window)>& act) const {
  for (const auto& [key, window] : std::map(FWindows)) {
    if (FWindows.contains(key)) act(key, *window);
  }
}

}  // namespace reports
