#include "stats/reports/ReportCatalogue.h"

#include <stdexcept>

#include "platform/DataLock.h"
#include "reports/ReportStandings.h"
#include "reports/statistics/PositionText.h"
#include "stats/reports/Leaders.h"
#include "stats/reports/ReportClubs.h"
#include "stats/reports/ReportGameSummaries.h"
#include "stats/reports/ReportLeaderBoards.h"
#include "stats/reports/ReportLeaders.h"
#include "stats/reports/ReportPlayers.h"
#include "storage/disks/DataDisks.h"

namespace stats {

using reports::TReportShell;
using statistics::RSortOrder;
using statistics::TSortListKind;
using storage::TBBComponent;
using storage::TComponentKind;

namespace {

// Each kind of report takes what it needs of a request.
template <class TReport>
TReportShell Create(const TBBComponent& component, const RReportRequest& request) {
  if constexpr (std::is_constructible_v<TReport, const TBBComponent&, RSortOrder, int>) {
    return TReport(component, request.Order, request.SubReport);
  } else if constexpr (std::is_constructible_v<TReport, const TBBComponent&, RSortOrder>) {
    return TReport(component, request.Order);
  } else if constexpr (std::is_constructible_v<TReport, const TBBComponent&, RLeaderBoard>) {
    return TReport(component, request.Board);
  } else {
    return TReport(component);
  }
}

struct RCatalogueEntry {
  const char* Caption;
  TReportShell (*Build)(const TBBComponent&, const RReportRequest&);
  std::optional<TSortListKind> SortList;
};

// In the order of their numbers.
constexpr RCatalogueEntry Catalogue[] = {
    {"&Standings", Create<reports::TReportStandings>},
    {"&Summary Report", Create<tSummaryStatsReport>, TSortListKind::Summary},
    {"&Player Relief Pitching Report", Create<tReliefPitchingReport>, TSortListKind::Relief},
    {"&Team vs Team Report", Create<tTeamVsTeamReport>},
    {"&Club Batting Report", Create<tTeamBattingReport>, TSortListKind::Batting},
    {"&Club Scoring Report", Create<tTeamScoringReport>, TSortListKind::Scoring},
    {"&Club Pitching Report", Create<tTeamPitchingReport>, TSortListKind::Pitching},
    {"&Club Fielding Report", Create<tTeamFieldingReport>, TSortListKind::Fielding},
    {"&Batting Leaders Report", Create<tBattingLeadersReport>},
    {"&Pitching Leaders Report", Create<tPitchingLeadersReport>},
    {"&Fielding Leaders Report", Create<tFieldingLeadersReport>},
    {"&Player Batting Report", Create<tBattingReport>, TSortListKind::Batting},
    {"&Player Pitching Report", Create<tPitchingReport>, TSortListKind::Pitching},
    {"&Player Fielding Report", Create<tFieldingReport>, TSortListKind::Fielding},
    {"&Relief Pitching Leaders Report", Create<tRelieversLeadersReport>},
    {"&Game Summaries Report", Create<tGameSummariesReport>, TSortListKind::GameSummaries},
    {"&Player Leader Board", Create<tPlayerLeaderBoardReport>},
    {"&Team Leader Board", Create<tTeamLeaderBoardReport>},
    {"&Player Streak Leaders Report", Create<tStreaksLeadersReport>},
};

const RCatalogueEntry& GetEntry(TReportKind kind) {
  return Catalogue[static_cast<int>(kind) - 1];
}

}  // namespace

RReportRequest GetBoardRequest(const RLeaderBoard& board) {
  return {.Kind = board.Teams ? TReportKind::TeamLeaderBoard : TReportKind::PlayerLeaderBoard, .Board = board};
}

const char* GetReportCaption(TReportKind kind) {
  return GetEntry(kind).Caption;
}

std::string GetVariant(const RReportRequest& request, TComponentKind component) {
  const bool isWhole = component == TComponentKind::Team;
  const RLeaderBoard& board = request.Board;
  switch (request.Kind) {
    case TReportKind::PlayerBatting: return isWhole ? "" : "Part " + std::to_string(request.SubReport);
    case TReportKind::PlayerFielding:
      return isWhole ? "" : statistics::GetPositionText(request.SubReport, statistics::TPositionForm::Name);
    case TReportKind::PlayerLeaderBoard:
    case TReportKind::TeamLeaderBoard:
      return (board.Teams ? "Teams, " : "Players, ") +
             GetLeaderHeading(board.Statistic, board.Highest,
                              board.Category == TBoardCategory::Fielding ? board.Position : 0);
    default: return "";
  }
}

int GetReportHelpTopic(TReportKind kind) {
  constexpr int beforeTheFirst = 49500;
  return beforeTheFirst + static_cast<int>(kind);
}

std::optional<statistics::RSortList> GetSortList(const RReportRequest& request, TComponentKind component) {
  const std::optional<TSortListKind> kind = GetEntry(request.Kind).SortList;
  if (!kind) return std::nullopt;
  const bool isTeam = component == TComponentKind::Team;
  const auto position = static_cast<storage::TPosition>(request.SubReport);
  switch (request.Kind) {
    case TReportKind::ReliefPitching:
    case TReportKind::PlayerBatting:
    case TReportKind::PlayerPitching:
    case TReportKind::PlayerFielding:
      return statistics::RSortList{.ListKind = *kind,
                                   .PlayerReport = true,
                                   .OfferName = isTeam,
                                   .ShowRange = isTeam || position > storage::TPosition::FirstBase,
                                   .ShowCatcherStats = position == storage::TPosition::Catcher};
    case TReportKind::GameSummaries: return statistics::RSortList{.ListKind = *kind, .OfferName = isTeam};
    default:
      if (isTeam) return std::nullopt;  // it has a single row
      return statistics::RSortList{.ListKind = *kind, .ShowRange = true, .ShowCatcherStats = true};
  }
}

TReportShell CreateReport(const TBBComponent& component, const RReportRequest& request) {
  TReportShell report = GetEntry(request.Kind).Build(component, request);
  report.SetVariant(GetVariant(request, component.GetKind()));
  return report;
}

TReportShell ReadReport(storage::TDataDiskCollection& disks, const storage::RComponentKey& component,
                        const RReportRequest& request) {
  const platform::TDataLock lock;
  disks.CloseAllDataDisks();
  if (const storage::TDataDisk* disk = disks.FindDataDisk(component.Disk))
    disk->CheckOrganization(component.Organization);
  const TBBComponent* found = FindComponentInDataDisks(disks, component);
  if (!found)
    throw std::runtime_error("This report's team or league is no longer on data disk " + component.Disk + ".");
  return CreateReport(*found, request);
}

std::string GetRefusal(const storage::TOrganization& organization) {
  const std::string again = "\rPlease make another selection.";
  if (organization.Is(storage::TOrganizationFlag::StatisticsLocked)) {
    return organization.GetName() + " does not have statistics." + again;
  }
  if (organization.Is(storage::TOrganizationFlag::HasStatistics)) return "";
  return "No games have been played for this Organization." + again;
}

std::string GetComponentName(const TBBComponent& component) {
  return component.GetLongName();
}

}  // namespace stats
