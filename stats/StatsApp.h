#pragma once

#include "frame/MainFrame.h"
#include "stats/StatsReportDesk.h"

namespace stats {

// The statistics program's main window. What the status line shows is what the Reports menu is about: the subject of
// the active report, or what the user has just selected. It keeps only keys; every command reads the disks again.
class TMainStats final : public frame::TMainFrame {
  Q_OBJECT

public:
  TMainStats(storage::TBaseballProfile& settings, storage::TDataDiskCollection& disks,
             reports::TReportPrinter& printer);

  TStatsReportDesk& GetDesk() { return FDesk; }

private:
  using TKind = storage::TComponentKind;
  struct RLevel;
  static const RLevel Levels[];

  void BuildMenus();
  void AddReportsMenu(const RLevel& level);
  void ShowLevelCaptions();

  const storage::TBBComponent* FindCurrent(TKind kind) const;
  bool HasAny(TKind kind) const;
  bool Accept(const storage::TOrganization& organization);  // or tells the user why not

  void SelectComponent(const RLevel& level);
  void OpenRecent(const std::string& entry);
  bool PopUpReports(const storage::TBBComponent& component, QMenu& menu);  // false: nothing was chosen
  void RunReportCommand(TKind kind, const std::function<void(const storage::RComponentKey&)>& command);
  void SaveActiveReport();

  TStatsReportDesk FDesk{*this};
  dialogs::TRecentMenu* FRecent = nullptr;
};

}  // namespace stats
