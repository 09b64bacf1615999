#pragma once

#include <functional>
#include <memory>

#include <QApplication>

#include "desktop/HelpWindow.h"
#include "platform/Programs.h"

namespace desktop {

// The application object of every program. An exception that leaves an event handler ends in a message box, and the
// program goes on. F1 shows the help in every window, in those that Qt brings too.
class TDesktop final : public QApplication {
public:
  TDesktop(int& argc, char** argv) : QApplication(argc, argv) { installEventFilter(this); }

  bool notify(QObject* receiver, QEvent* event) override;
  bool eventFilter(QObject* receiver, QEvent* event) override;

  THelpWindow& GetHelp();  // made when it is first asked for

private:
  static void KeepInSight(const QWidget& shown);
  bool IsHeldKey(const QEvent& event);
  void Report(const std::exception& error);

  std::unique_ptr<THelpWindow> FHelp;
  bool FIsReporting = false;
  std::pair<quint32, quint64> FReleasedKey;  // and when
};

// The start of every program: its names and icon, the fonts, colors and style that all of them share. Create no window
// before, and keep the result until the last one is gone.
std::unique_ptr<TDesktop> StartDesktop(platform::TProgram program, int& argc, char** argv);

// For what the first window doesn't show: it runs after that is painted, unless the receiver is gone.
void RunAfterStart(QObject& receiver, const std::function<void()>& act);

}  // namespace desktop
