#pragma once

#include <exception>

#include <QPointer>
#include <QString>
#include <QWidget>

#include "platform/Notices.h"

namespace desktop {

// What the rooms without windows have to say, as message boxes over the program's window. A minimized window is
// restored first: a box over it might never be seen.
class TMessageBoxes final : public platform::TNotices {
public:
  explicit TMessageBoxes(QWidget* window = nullptr) : FWindow(window) {}
  void SetWindow(QWidget* window) { FWindow = window; }  // when it comes later than those who have something to say

  void Notify(platform::TNoticeKind kind, std::string_view caption, std::string_view text) override;
  bool Ask(std::string_view caption, std::string_view question) override;

private:
  void RestoreWindow() const;

  QPointer<QWidget> FWindow;
};

// What the user's command ran into: first what could not be done, then why.
void ShowError(const QString& text, const std::exception& error);

}  // namespace desktop
