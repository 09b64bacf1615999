#include <QTimer>

#include "dialogs/DlgSortStatsBy.h"
#include "frame/DlgDraftPref.h"
#include "stats/DlgLeaderBoard.h"
#include "stats/DlgReportSelection.h"
#include "stats/StatsApp.h"
#include "tests/midseason/Season.h"
#include "tools/shots/Shots.h"

namespace {

using stats::TReportKind;

// What the statistics program finds in the middle of a season.
struct TSeasonDisks {
  TSeasonDisks() {
    Settings.WriteString("Data Disks", "32768", "0,,Halcyon Baseball Union,Halcyon,0");
    Disks.emplace(Settings);
  }
  storage::TOrganization& GetOrganization() const { return *Disks->GetDataDiskList()[0]->GetOrganizations()[0]; }

  midseason::TSeason Season{60};
  storage::TBaseballProfile Settings;
  std::optional<storage::TDataDiskCollection> Disks;
  reports::TReportPrinter Printer;
};

std::unique_ptr<QWidget> MakeStatistics(std::vector<stats::RReportRequest> requests, frame::TWindowDisplay mode) {
  const auto sample = std::make_shared<TSeasonDisks>();
  auto window = std::make_unique<stats::TMainStats>(sample->Settings, *sample->Disks, sample->Printer);
  KeepWith(*window, sample);
  window->SetPreferences({.ReportDisplay = mode});
  const auto team = GetComponentKey(*sample->GetOrganization().GetTeams()[0]);
  QTimer::singleShot(0, window.get(), [=, &desk = window->GetDesk()] { desk.DisplayReports({team}, requests); });
  return window;
}

const TShot StatisticsEmpty("statistics-empty", [] { return MakeStatistics({}, frame::TWindowDisplay::Cascaded); });
const TShot StatisticsCascaded("statistics", [] {
  return MakeStatistics({{TReportKind::GameSummaries}, {TReportKind::PlayerBatting}, {TReportKind::BattingLeaders}},
                        frame::TWindowDisplay::Cascaded);
});
const TShot StatisticsTiled("statistics-tiled", [] {
  return MakeStatistics({{TReportKind::ClubScoring},
                         {TReportKind::PlayerPitching},
                         {TReportKind::PlayerFielding},
                         {TReportKind::PlayerLeaderBoard},
                         {TReportKind::TeamVsTeam}},
                        frame::TWindowDisplay::HorizontallyTiled);
});
const TShot SelectComponent("select-component", [] {
  const auto sample = std::make_shared<TSeasonDisks>();
  auto picker = std::make_unique<dialogs::TDlgSelectBBSubComponentForm>(*sample->Disks, sample->Settings);
  picker->SetLevel(dialogs::TSelectionLevel::Division);
  picker->SetOptions(picker->OfferDivision);
  picker->SetComponent(sample->GetOrganization().GetTeams()[5].get());
  KeepWith(*picker, sample);
  return picker;
});
const TShot SetOptions("set-options", [] { return std::make_unique<frame::TdlgDraftPref>(frame::tMDIPreferences()); });
const TShot SortBy("sort-by", [] {
  return std::make_unique<dialogs::TReportSortDialog>(statistics::RSortList{statistics::TSortListKind::Pitching, true},
                                                      statistics::RSortOrder{statistics::TStatId::aidpER9, false});
});
const TShot ReportSelection("report-selection", [] {
  return std::make_unique<stats::TReportSelectionDlg>("Halcyon Baseball Union", false);
});
const TShot LeaderBoard("leader-board", [] {
  return std::make_unique<stats::TLeaderBoardDialog>("Halcyon Baseball Union", stats::RLeaderBoard(), false);
});

}  // namespace
