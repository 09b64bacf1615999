#pragma once

#include "reports/ReportShell.h"
#include "storage/teams/Organization.h"

// The editor's reports on rosters and lineups. Ratings are those of the cards, figures those of the cards' seasons.
namespace lineups {

// Ratings, pitching, batting and defense of everybody on the roster.
class TTeamRosterReport final : public reports::TReportShell {
public:
  explicit TTeamRosterReport(const storage::TTeam& team);
};

// The saved lineups, what each is good at, what it leaves on the bench, and the pitching staff.
class TTeamLineupReport final : public reports::TReportShell {
public:
  explicit TTeamLineupReport(const storage::TTeam& team);
};

// The pitchers and players of every team in an organization, a league or a division, in the order of the standings.
class TLeagueRosterReport final : public reports::TReportShell {
public:
  explicit TLeagueRosterReport(const storage::TBBComponent& component);
};

}  // namespace lineups
