#pragma once

#include <functional>
#include <string>
#include <vector>

#include <QMenu>

#include "dialogs/pickers/RecentList.h"

namespace dialogs {

// The recent files as numbered items at the end of a menu, which owns this. They are read whenever the menu opens.
// They are called by their data disks. Where an item opens an organization, its name stands beside that.
class TRecentMenu final : public QObject {
public:
  using TOnClick = std::function<void(const std::string& entry)>;

  enum class TOpens { DataDisk, Organization };
  TRecentMenu(QMenu& menu, TOnClick onClick, TOpens opens = TOpens::Organization);

  void AddFile(const std::string& entry);
  void RemoveFile(std::string_view entryOrFolder);

private:
  void Rebuild();

  QMenu& FMenu;
  TOnClick FOnClick;
  TOpens FOpens;
  std::vector<QAction*> FItems;
};

}  // namespace dialogs
