#pragma once

#include <QApplication>
#include <QEvent>
#include <QMenuBar>

#include "editor/app/PelsoniForm.h"
#include "editor/app/windows/EditDataDisk.h"
#include "editor/app/windows/EditOrganization.h"
#include "editor/app/windows/TeamEditWindow.h"
#include "tests/editor/StarterDisks.h"

namespace editor {

// The items of a menu bar or a menu, and of all menus inside it.
inline QList<QAction*> GetMenuItems(const QWidget& menu) {
  QList<QAction*> items;
  for (QAction* action : menu.actions()) {
    if (action->menu()) {
      items += GetMenuItems(*action->menu());
    } else if (!action->isSeparator()) {
      items += action;
    }
  }
  return items;
}

// The editor's main window on the starter disks.
struct TSampleEditor : TStarterDisks {
  TSampleEditor() {
    Window.resize(1024, 768);
    Window.show();
    Settle();
  }

  // Commands, refills and what they bring about come from the event loop.
  static void Settle() {
    for (int turn = 0; turn < 5; ++turn) {
      QApplication::processEvents();
      QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
  }

  // Of the menus that stand in the bar now, by the beginning of its caption.
  QAction& GetItem(const QString& caption) const {
    for (QAction* item : GetMenuItems(*Window.menuBar())) {
      if (item->text().startsWith(caption)) return *item;
    }
    throw std::invalid_argument("No menu has " + caption.toStdString());
  }

  void Choose(const QString& caption) const {
    GetItem(caption).trigger();
    Settle();
  }

  void OpenAll(TTeam& team) {
    Window.OpenPlayerList(team.GetOrganization());
    Window.OpenTeam(team).ShowFarm(true);
    Window.OpenDataDisk(GetDiskOf(team));
    Window.OpenOrganization(team.GetOrganization());
    Settle();
  }

  reports::TReportPrinter Printer;
  TPelsoniForm Window{Settings, *Disks, Printer};
};

}  // namespace editor
