#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "reports/statistics/ReportEntityStatistical.h"
#include "reports/statistics/entities/PlayerCondition.h"

namespace storage {
class TBBComponent;
class TOrgPlayerStats;
class TPlayer;
class TPlayerStats;
class TSeasonStats;
class TTeam;
struct TPlayerAPMStatus;
struct tYTDInjuredPlayer;
struct TPlayerStatus;
}  // namespace storage

namespace statistics {

// How a row names its player.
enum class TRowName { None, FirstLast, LastInitial, LastFirst };

std::string GetInitialLast(const storage::TPlayer& player);  // J. Smith

// How a line of a boxscore names him.
enum class TLineName {
  None,
  WithPositions,  // J. Smith, 2b-ss
  Indented,       // the same for one who came in for another
  WithDecision,   // J. Smith,  W, 12- 3
};

// What a draft report says of a player's row.
struct RDraftNotes {
  std::string SubstituteName;  // in place of a name when there is no player
  bool PassFlag = false, VoidFlag = false, CutFlag = false;
  std::string Scout, GeneralManager, OriginalTeam;
  std::optional<double> ScoutValue;
};

// The row of one player. It answers from the sources it was given; what it has no source for has no value.
class TReportEntityStatsPlayer : public TReportEntityStatistical {
public:
  // What the plain pointers point to outlives the row.
  struct RSources {
    const storage::TPlayer* Player = nullptr;
    const storage::TBBComponent* Component = nullptr;  // the team or league that the row is about
    const storage::TSeasonStats* SeasonStats = nullptr;
    std::shared_ptr<const storage::TOrgPlayerStats> LeagueStats;
    const storage::TPlayerStats* GameStats = nullptr;
    const storage::TPlayerStatus* PlayerStatus = nullptr;
    const storage::TPlayerAPMStatus* AimRecord = nullptr;
    const storage::tYTDInjuredPlayer* Injury = nullptr;
  };

  TReportEntityStatsPlayer(RSources sources, ROptions options, TRowName name = TRowName::None,
                           TLineName lineName = TLineName::None);

  RDataValue GetValue(const TStatDef& def) const override;

  // Whether his league season puts him on a leader board, by the games his team has played. `position` is the one that
  // a fielding board is about.
  bool IsLeaderQualified(TStatId id, int teamGames, int position = 0) const;

  int RankNumber = 0;           // for the column "Rank"; 0: none
  bool ShowInjuryStart = true;  // off: the row above has the same date
  RDraftNotes Draft;

protected:
  RNumber GetCount(const TStatDef& def) const override;

private:
  RPlayerCondition GetCondition() const;
  RNumber GetSeasonRecovery() const;
  RNumber GetSourceCount(const TStatDef& def) const;
  RNumber GetCountToDate(TStatId id) const;
  bool IsCredited(const TStatDef& def, const RNumber& count) const;

  std::string GetIdentity(TStatSource source) const;
  RDataValue GetLineColumn(const TStatDef& def) const;
  std::string GetLineName(TStatSource source) const;
  std::string GetPitchingDecision(TStatSource source) const;
  std::vector<storage::TTeam*> GetTeams() const;
  RDataValue GetTeamColumn(TStatId id) const;
  RDataValue GetInjuryColumn(TStatId id) const;
  RDataValue GetSourceColumn(TStatSource source) const;

  RSources FSources;
  TRowName FNameFormat;
  TLineName FLineNameFormat;
};

}  // namespace statistics
