#pragma once

#include <functional>
#include <string>
#include <vector>

#include "reports/ReportBoxscore.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/Boxscore.h"

namespace reports {

// What all forms of a boxscore are made of. Boxscore and game outlive it.
class TBoxscoreParts {
public:
  static constexpr int NameWidth = -1, FatigueWidth = -2;  // the same in all tables
  enum class TLineScore { Full, Compact };                 // the compact one ends with runs, hits and errors

  TBoxscoreParts(const storage::TBoxscore& boxscore, const TReportBoxscore::RGame& game)
      : FBoxscore(boxscore), FGame(game) {}

  bool HasConditions() const;  // of the players
  bool HasSeason() const;      // averages and pitchers' records

  TReportShell MakeSheet() const;  // with its title, and empty
  void AddLineScore(TReportShell& report, TLineScore form) const;
  void AddGameData(TReportShell& report) const;  // and the ballpark's

  // His season as it stood after the game, if the boxscore has kept it.
  const storage::tPlayerStatsToDate* FindStatsToDate(const storage::TTeamBoxscore& team,
                                                     const storage::TBoxscoreElement& player) const;
  statistics::TReportEntityStatsPlayer GetPlayerRow(const storage::TTeamBoxscore& team,
                                                    const storage::TBoxscoreElement& player,
                                                    statistics::TLineName name) const;
  void ForEachBatter(const storage::TTeamBoxscore& team,
                     const std::function<void(const statistics::TReportEntity& row,
                                              const storage::RPlayerGameRecord& line)>& add) const;

private:
  TEntyMajorLine MakeInnings(int first, int last, bool withTotals, TLineScore form) const;
  void AddBallpark(TReportShell& report) const;

  const storage::TBoxscore& FBoxscore;
  const TReportBoxscore::RGame& FGame;
};

// The notes below a team's table, as "INJURIES  :   A. Smith (3 days), B. Jones (1 day)". Without entries one is empty.
std::string MakeNote(std::string label, const std::vector<std::string>& entries);
std::string GetNoteName(const storage::TBoxscoreElement& player);
std::vector<std::string> GetNames(const storage::TTeamBoxscore& team,
                                  bool (*isMeant)(const storage::TBoxscoreElement&));
std::string GetEjectionsNote(const storage::TTeamBoxscore& team);
std::string GetInjuriesNote(const storage::TTeamBoxscore& team);

}  // namespace reports
