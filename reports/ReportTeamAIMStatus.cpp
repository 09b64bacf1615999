#include "reports/ReportTeamAIMStatus.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "reports/statistics/ReportAttrSort.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TReportAttrSort;
using statistics::TReportEntityStatsPlayer;
using statistics::TStatId;
using TKeys = std::vector<TReportAttrSort::RKey>;

namespace {

class TStatusBuilder {
public:
  TStatusBuilder(TReportShell& report, const storage::TTeam& team)
      : FReport(report),
        FTeam(team),
        FSchedule(team.GetOrganization().GetSchedule()),
        FSettings(FSchedule.GetSeasonSettings()),
        FDay(FSchedule.GetNextGameDay(team.GetId())) {}

  void Build() {
    if (!FSchedule.IsAIMOn()) {
      FReport.Add(TTitleLine{.Cell = {.Text = "This season is played without injury management."}});
      return;
    }
    AddTeam(FTeam, FTeam.GetFullName(), true);
    if (!FTeam.HasFarm()) return;
    FReport.AddGap(0.5);
    AddTeam(*FTeam.GetPartner(), "FARM TEAM - " + FTeam.GetPartner()->GetFullName(), false);
  }

private:
  static constexpr int NamesWidth = -1;  // shared by all tables
  using TRows = std::vector<std::unique_ptr<TReportEntityStatsPlayer>>;

  void AddTeam(const storage::TTeam& team, std::string name, bool withGamesPlayed) {
    const auto players = team.GetRosterPlayers();
    const auto statuses = FSchedule.GetTeamAIMStatuses(FTeam, players, FDay);
    TRows batters, pitchers;
    for (std::size_t i = 0; i < players.size(); ++i) {
      if (!players[i] || !statuses[i]) continue;
      const int position = players[i]->GetPrimaryPosition();
      (position == 1 ? pitchers : batters)
          .push_back(std::make_unique<TReportEntityStatsPlayer>(
              TReportEntityStatsPlayer::RSources{.Player = players[i], .PlayerStatus = &*statuses[i]},
              TReportEntityStatsPlayer::ROptions{.Position = position}, statistics::TRowName::LastInitial));
    }
    FLastWidth = NamesWidth;
    TTitleLine heading = MakeBanner(std::move(name), Blue);
    heading.PageBreak = TPageBreak::Group;
    FReport.Add(std::move(heading));
    if (withGamesPlayed && FSettings.GamesPerTeam > 0) AddGamesPlayed();
    AddBatters(std::move(batters));
    FReport.AddGap();
    AddPitchers(std::move(pitchers));
  }

  void AddGamesPlayed() {
    const int games = FSettings.GamesPerTeam, played = FTeam.GetGamesPlayed();
    TTitleLine line = MakeLine("Games Played: " + std::to_string(played) + " of " + std::to_string(games) + " - " +
                                   std::to_string(std::lrint(100.0 * (games - played) / games)) + "% remaining",
                               Blue, 1.5);
    line.Cell.HAlign = THAlign::Center;
    FReport.Add(std::move(line));
  }

  void AddBatters(TRows rows) {
    TEntyMajorLine table;
    table.AddColumn({.Id = aidIdentity},
                    {.Text = CountText(rows.size(), "Player"), .TextColor = Ink, .Width = NamesWidth});
    AddTexts(table, {aidaPrimePosition, colRole, colFatigue});
    AddFigures(table, {colGamesToDate, colDaysOfRest, colPlayRating, colBatterValue, colRemainingUsePercent,
                       colUseToDate, colInjuryStatus, colInjuryDaysRemaining});
    Fill(table, std::move(rows), Blue,
         {{{.Id = aidaSpecialPositionSort}},
          {{.Id = colPlayRatingToDate}, true},
          {{.Id = colPlayRatingDifference}, true},
          {{.Id = aidIdentity}}});
  }

  void AddPitchers(TRows rows) {
    const bool isLimited = FSettings.PitcherDurability != storage::TPitcherDurability::Century19;
    TEntyMajorLine table;
    table.AddColumn({.Id = aidIdentity},
                    {.Text = CountText(rows.size(), "Pitcher"), .TextColor = Ink, .Width = NamesWidth});
    AddFigures(table, {aidaBothPitGrades});
    AddTexts(table, {aidaReliefIndicator, colRole, colFatigue});
    AddFigures(table, {colGamesToDate, colDaysOfRest});
    if (isLimited) AddFigures(table, {colMaxWorkableBatters});
    AddFigures(table, {colRecovery});
    if (FSettings.EnforceBattersFaced) AddFigures(table, {colRemainingUsePercent});
    if (isLimited) AddFigures(table, {colStartingWorkableBatters});
    AddFigures(table, {colAdjustedStartingGrade});
    if (isLimited) AddFigures(table, {colReliefWorkableBatters});
    AddFigures(table, {colAdjustedReliefGrade, colMaxBattersFaced, colInjuryStatus, colInjuryDaysRemaining});
    Fill(table, std::move(rows), Red, {{{.Id = aidaSRGradeSort}, true}, {{.Id = aidIdentity}}});
  }

  void AddTexts(TEntyMajorLine& table, std::initializer_list<TStatId> statistics) {
    for (const TStatId id : statistics) table.AddColumn({.Id = id}, {.TextColor = Ink, .Width = --FLastWidth});
  }
  void AddFigures(TEntyMajorLine& table, std::initializer_list<TStatId> statistics) {
    for (const TStatId id : statistics) table.AddColumn({.Id = id}, {.HAlign = THAlign::Right, .Width = --FLastWidth});
  }

  void Fill(TEntyMajorLine& table, TRows rows, TColor color, TKeys keys) {
    table.AddHeadings(1.5);
    TReportAttrSort(std::move(keys)).Sort(rows);
    for (const auto& row : rows) table.AddRow(*row, {.TextColor = color});
    FReport.Add(std::move(table));
  }

  TReportShell& FReport;
  const storage::TTeam& FTeam;
  const storage::TSchedule& FSchedule;
  const storage::RSeasonSettings& FSettings;
  const int FDay;
  int FLastWidth = 0;  // the farm team's columns are as wide as the team's: they get the same numbers
};

}  // namespace

TReportTeamAIMStatus::TReportTeamAIMStatus(const storage::TTeam& team)
    : TReportShell("Athlete Injury Management - Team Status - " + team.GetFullName()) {
  TStatusBuilder(*this, team).Build();
}

}  // namespace reports
