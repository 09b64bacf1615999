#include "reports/ui/ReportCollection.h"

#include <algorithm>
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
  const auto found = std::ranges::find(FWindows, key, &TEntry::first);
  if (found == FWindows.end()) return false;
  found->second->showNormal();
  found->second->raise();
  found->second->activateWindow();
  return true;
}

// A window leaves the list as soon as it closes. It is deleted later, when no call of its own is running.
void TReportCollection::Open(RKey key, TDisplayReportForm* window, const QWidget* owner) {
  if (!window->HasReport()) return delete window;
  const TEntry entry(key, window);
  connect(window, &TDisplayReportForm::Closed, this, [this, entry] { std::erase(FWindows, entry); });
  FWindows.push_back(entry);
  window->SetReportFont(FFont);
  window->OpenAt(owner);
}

void TReportCollection::SetMinimized(bool isMinimized) {
  if (!isMinimized) {
    for (const TEntry& entry : std::exchange(FPutAway, {})) {
      QWidget* window = std::ranges::count(FWindows, entry) > 0 ? entry.second : nullptr;
      if (window) window->setWindowState(window->windowState() & ~Qt::WindowMinimized);
    }
    return;
  }
  for (const TEntry& entry : FWindows) {
    if (entry.second->isMinimized()) continue;
    FPutAway.push_back(entry);
    entry.second->showMinimized();
  }
}

void TReportCollection::ForEach(const std::function<void(RKey key, TDisplayReportForm& window)>& act) const {
  for (const TEntry& entry : std::vector(FWindows)) {
    if (std::ranges::count(FWindows, entry) > 0) act(entry.first, *entry.second);
  }
}

}  // namespace reports
