#include "playbyplay/ui/ReportOnFieldStatistics.h"

#include "engine/plays/Queries.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/OrgStats.h"
#include "storage/teams/Organization.h"

namespace playbyplay {

using enum statistics::TStatId;
using enum statistics::TStatSource;
using statistics::TStatDef;

namespace {

constexpr TStatDef BattingColumns[] = {{sdsNOW, aidbAVG}, {sdsNOW, aidbOBP}, {sdsNOW, aidbSLG}, {sdsNOW, aidbHR}};
constexpr TStatDef PitchingColumns[] = {
    {sdsNOW, aidpER9}, {sdsGM, aidpIP}, {sdsGM, aidpBF}, {sdsGM, aidpBB}, {sdsGM, aidpSO}};

constexpr storage::TColor HeadingColor = storage::MakeColor(60, 70, 66);

std::shared_ptr<const storage::TOrgPlayerStats> FindLeagueStats(const storage::TTeam* team, storage::TPlayerId player,
                                                                bool isPitching) {
  if (!team) return nullptr;
  storage::RStatsRequest request{.Batting = !isPitching};
  if (isPitching) request.Pitching = storage::TPitchingRole::All;
  try {
    return std::make_shared<storage::TOrgPlayerStats>(player, team->GetOrganization(), request);
  } catch (const platform::EFileError&) {  // the game tells the user
    return nullptr;
  }
}

}  // namespace

TReportOnFieldStatistics::TReportOnFieldStatistics(const engine::TBaseballEngine& game, storage::TSide side,
                                                   storage::TRosterIndex player, storage::TColor ground)
    : TReportShell("Fld Stats", {.X = 6, .Y = 3}) {
  const bool isPitching = side == game.GetFieldingSide();
  const storage::TPlayer& person = engine::GetPlayer(game, side, player);
  const storage::TTeam* team = game.GetLineupCard(side).GetTeam();
  const auto leagueStats = FindLeagueStats(team, person.GetId(), isPitching);
  const statistics::TReportEntityStatsPlayer row({.Player = &person,
                                                  .SeasonStats = person.GetSeasonStats(),
                                                  .LeagueStats = leagueStats,
                                                  .GameStats = &engine::GetPlayerGameStats(game, side, player)},
                                                 {.Position = isPitching ? 1 : 0});

  reports::TEntyMajorLine table;
  const auto addColumns = [&](const auto& columns) {
    for (TStatDef column : columns) {
      if (team && !leagueStats && column.Source == sdsNOW) column.Source = sdsQD;  // unknown, rather than today's alone
      table.AddColumn(column, {.HAlign = reports::THAlign::Right, .Width = 4});
    }
  };
  isPitching ? addColumns(PitchingColumns) : addColumns(BattingColumns);
  constexpr double Spacing = 0.85;  // two lines need less air than a page of them
  table.AddRow(statistics::TTitleEntity(false),
               {.TextColor = HeadingColor, .BackColor = ground, .SpacingFactor = Spacing});
  table.AddRow(row, {.TextColor = reports::Ink, .BackColor = ground, .SpacingFactor = Spacing});
  Add(std::move(table));
}

}  // namespace playbyplay
