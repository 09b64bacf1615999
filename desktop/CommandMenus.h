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

// The menus of a main window, made from rows; a member of that window. Menus stand in the order in which they are first
// named. Keys work with hidden menus, too.
//
// A command runs from the event loop, after its menu has closed. Whether it is possible is asked again then, for things
// may have moved on; none runs while a dialog waits for the user. Exceptions are shown in a box.
class TCommandMenus {
public:
  explicit TCommandMenus(QMainWindow& window) : FWindow(window), FMainWindow(&window) {}

  // Those of a window inside another one. Their keys work while that window's bar holds them.
  explicit TCommandMenus(QWidget& child) : FWindow(child) {}
  const std::vector<QMenu*>& GetBarMenus() const { return FBarMenus; }

  QAction* Add(RMenuCommand command);  // for a line between the items: that line

  QMenu& GetMenu(std::string_view name);  // made when it is first asked for

  // Asks every command for its state. It happens by itself when a menu opens and after a command. Call it when anything
  // else has changed what is possible: the key of a gray item does nothing.
  void Refresh();

private:
  void Act(const RMenuCommand& command);

  QWidget& FWindow;
  QMainWindow* FMainWindow = nullptr;  // the same, when it has a bar of its own
  std::vector<QMenu*> FBarMenus;
  std::map<std::string, QMenu*, std::less<>> FMenus;
  std::deque<std::pair<RMenuCommand, QAction*>> FItems;
  QObject FReceiver;  // what is queued for it ends with it
};

}  // namespace desktop
