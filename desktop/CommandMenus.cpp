#include "desktop/CommandMenus.h"

#include <QApplication>
#include <QMenuBar>

#include "desktop/DlgBBCommon.h"
#include "desktop/MessageBoxes.h"

namespace desktop {

QAction* TCommandMenus::Add(RMenuCommand command) {
  QMenu& menu = GetMenu(command.Menu);
  if (!command.Caption) return menu.addSeparator();
  QAction* action = menu.addAction(QObject::tr(command.Caption));
  action->setShortcuts(QKeySequence::listFromString(command.Key));
  action->setAutoRepeat(false);
  action->setCheckable(command.IsChecked != nullptr);
  if (FMainWindow) FWindow.addAction(action);
  const RMenuCommand& kept = FItems.emplace_back(std::move(command), action).first;
  // Queued: a menu lets go of the keyboard only when it is done with its item, and a command may take long.
  QObject::connect(
      action, &QAction::triggered, &FReceiver,
      [this, &kept] { TDlgBBCommonForm::RunAfterAnswers(FReceiver, [this, &kept] { Act(kept); }); },
      Qt::QueuedConnection);
  return action;
}

QMenu& TCommandMenus::GetMenu(std::string_view name) {
  if (const auto found = FMenus.find(name); found != FMenus.end()) return *found->second;
  const std::size_t last = name.rfind('>');
  const bool isInBar = last == std::string_view::npos;
  const QString title = QObject::tr(std::string(isInBar ? name : name.substr(last + 1)).c_str());
  QMenu* menu =
      isInBar ? FBarMenus.emplace_back(new QMenu(title, &FWindow)) : GetMenu(name.substr(0, last)).addMenu(title);
  if (isInBar && FMainWindow) FMainWindow->menuBar()->addMenu(menu);
  if (isInBar) QObject::connect(menu, &QMenu::aboutToShow, &FReceiver, [this] { Refresh(); });
  FMenus.emplace(name, menu);
  return *menu;
}

void TCommandMenus::Refresh() {
  for (const auto& [command, action] : FItems) {
    action->setEnabled(!command.IsPossible || command.IsPossible());
    if (command.IsChecked) action->setChecked(command.IsChecked());
    if (!command.GetCaption) continue;
    if (const QString caption = command.GetCaption(); !caption.isEmpty()) action->setText(caption);
  }
}

void TCommandMenus::Act(const RMenuCommand& command) {
  Try([&] {
    const bool isPossible = !QApplication::activeModalWidget() && (!command.IsPossible || command.IsPossible());
    if (isPossible && command.Act) command.Act();
  });
  Refresh();
}

}  // namespace desktop
