#pragma once

#include <vector>

#include "frame/MainFrame.h"
#include "stats/reports/ReportCatalogue.h"

namespace stats {

// Asks which reports on a component are wanted, and shows or prints them. The frame outlives it.
class TStatsReportDesk {
public:
  explicit TStatsReportDesk(frame::TMainFrame& frame) : FFrame(frame) {}

  void ShowReportSelection(const storage::RComponentKey& component, bool allTeams);
  void ShowLeaderBoardDialog(const storage::RComponentKey& component);

  // Each report for each component. The user can cancel the run. Reports that can't be made are named at its end.
  using TComponents = std::vector<storage::RComponentKey>;
  void DisplayReports(const TComponents& components, const std::vector<RReportRequest>& requests);
  void PrintReports(const TComponents& components, const std::vector<RReportRequest>& requests, QWidget& parent);

private:
  void DisplayReport(const storage::RComponentKey& component, const RReportRequest& request);

  frame::TMainFrame& FFrame;
  RLeaderBoard FBoard;  // as it was defined last
};

}  // namespace stats
