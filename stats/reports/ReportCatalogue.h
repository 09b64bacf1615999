#pragma once

#include <optional>

#include "reports/ReportShell.h"
#include "stats/reports/LeaderBoard.h"
#include "storage/disks/ComponentKey.h"

namespace stats {

enum class TReportKind {
  Standings = 1,
  Summary,
  ReliefPitching,
  TeamVsTeam,
  ClubBatting,
  ClubScoring,
  ClubPitching,
  ClubFielding,
  BattingLeaders,
  PitchingLeaders,
  FieldingLeaders,
  PlayerBatting,
  PlayerPitching,
  PlayerFielding,
  ReliefLeaders,
  GameSummaries,
  PlayerLeaderBoard,
  TeamLeaderBoard,
  StreakLeaders,
};

// All that tells one report on a component from another.
struct RReportRequest {
  TReportKind Kind = TReportKind::Standings;
  int SubReport = 1;  // the part of player batting, the position of player fielding
  RLeaderBoard Board;
  statistics::RSortOrder Order;
};

RReportRequest GetBoardRequest(const RLeaderBoard& board);

const char* GetReportCaption(TReportKind kind);  // as a menu item

// "Shortstop", "Part 2", "Teams, highest Batting Average": which one of several reports of its kind it is. Empty where
// there is one.
std::string GetVariant(const RReportRequest& request, storage::TComponentKind component);

int GetReportHelpTopic(TReportKind kind);

// What Sort By offers. None: the report can't be sorted.
std::optional<statistics::RSortList> GetSortList(const RReportRequest& request, storage::TComponentKind component);

reports::TReportShell CreateReport(const storage::TBBComponent& component, const RReportRequest& request);

// The report as the files are now, all of one moment. Objects read from the disks before are gone then. Throws when
// the component is gone or a file is damaged.
reports::TReportShell ReadReport(storage::TDataDiskCollection& disks, const storage::RComponentKey& component,
                                 const RReportRequest& request);

// Why there are no reports on the organization. Empty: there are.
std::string GetRefusal(const storage::TOrganization& organization);

std::string GetComponentName(const storage::TBBComponent& component);  // for captions and heads

}  // namespace stats
