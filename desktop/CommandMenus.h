#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include <QAction>
#include <QMainWindow>
#include <QMenu>

namespace desktop {

// One item of a main window's menus, with its key.
struct RMenuCommand {
  const char* Menu;      // "&Reports", or "&Reports>&Team" for a menu inside it
  const char* Caption;   // null: a line between the items
  const char* Key = "";  // several are joined by "; "
  std::function<void()> Act;
  std::function<bool()> IsPossible;     // none: always
  std::function<bool()> IsChecked;      // none: the item has no mark
  std::function<QString()> GetCaption;  // none, or an empty one: the caption stays
};

// A main window's menus, made from rows of a table; a member of that window. Menus appear in the order in which they
// are first named. Keys work even while the menus are hidden.
//
// A command runs from the event loop, after its menu has closed. IsPossible is checked again at that moment, because
// things may have changed. No command runs while a dialog is open. Exceptions are shown in a box.
class TCommandMenus {
public:
  explicit TCommandMenus(QMainWindow& window) : FWindow(window), FMainWindow(&window) {}

  // For a window inside the main window. Its keys work while its menus are in the main window's menu bar.
  explicit TCommandMenus(QWidget& child) : FWindow(child) {}
  const std::vector<QMenu*>& GetBarMenus() const { return FBarMenus; }

  QAction* Add(RMenuCommand command);  // returns the item, or the line between items

  QMenu& GetMenu(std::string_view name);  // made when it is first asked for

  // Updates the state of every command. This also happens when a menu opens and after each command. Call it when
  // something else has made commands possible: until then, the keys of gray items do nothing.
  void Refresh();

private:
  void Act(const RMenuCommand& command);

  QWidget& FWindow;
  QMainWindow* FMainWindow = nullptr;  // the same window, if it has its own menu bar
  std::vector<QMenu*> FBarMenus;
  std::map<std::string, QMenu*, std::less<>> FMenus;
  std::deque<std::pair<RMenuCommand, QAction*>> FItems;
  QObject FReceiver;  // queued commands are dropped when it is destroyed
};

}  // namespace desktop
