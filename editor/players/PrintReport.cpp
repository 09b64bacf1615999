#include "editor/players/PrintReport.h"

#include "platform/Text.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"

namespace editor {

namespace {

using enum statistics::TStatId;
using statistics::TStatId;
using statistics::TStatSource;

struct RPrintedColumns {
  std::vector<TStatId> Card, Season;
};

RPrintedColumns GetPrintedColumns(TDraftCDS::TView view) {
  using TView = TDraftCDS::TView;
  const std::vector<TStatId> batter = {aidaPrimeRating, aidaBats, aidaSpeed};
  switch (view) {
    case TView::BattingAverage:
    case TView::SluggingAverage:
    case TView::OnBasePercentage:
    case TView::IsolatedPower:
    case TView::AtBats:
    case TView::HomeRuns: return {batter, {aidbAB, aidbHR, aidbAVG, aidbOBP, aidbSLG, aidbPRO, aidbISO}};
    case TView::TotalAverage: return {batter, {aidbAB, aidbHR, aidbBB, aidruSB, aidbTB, aidbTA, aidbRCpG, aidbRCt}};
    case TView::RunsCreatedPerGame:
    case TView::RunsCreated: return {batter, {aidbAB, aidbBB, aidruSB, aidbRCpG, aidbRCt}};
    case TView::Speed:
    case TView::Stealing:
      return {{aidaPrimeRating, aidaBats, aidaSpeed, aidaStealAllowance, aidaStealSuccess},
              {aidruSB, aidruCS, aidruSBP}};
    case TView::EarnedRunAverage:
    case TView::OutsPitched:
    case TView::GamesStarted:
    case TView::WalksPerNine:
    case TView::StrikeoutsPerNine:
      return {{aidaThrows, aidaBothPitGrades, aidaReliefIndicator, aidaFullCOntrol, aidaHomeRuns},
              {aidspG, aidpIP, aidpER9, aidpBB9, aidpSO9}};
    case TView::PositionGroup:
    case TView::Value:
      return {{aidaPrimeRating, aidaBothPitGrades, aidaReliefIndicator},
              {aidbAB, aidbHR, aidbAVG, aidbOBP, aidbSLG, aidspG, aidpIP, aidpER9}};
    default:
      return {{aidaPrimeRating, aidaBats, aidaSpeed, aidaCatcherThrow, aidaArm, aidaThrows, aidaBothPitGrades,
               aidaReliefIndicator, aidaFullCOntrol, aidaHomeRuns},
              {}};
  }
}

void AddPrintedColumns(reports::TEntyMajorLine& table, const TDraftCDS& pool) {
  const auto add = [&table](TStatSource source, const std::vector<TStatId>& ids) {
    for (const TStatId id : ids) {
      reports::RColumnFormat format{.HAlign = reports::THAlign::Right, .TextColor = reports::Ink};
      if (id == aidaReliefIndicator) format.HAlign = reports::THAlign::Left;
      if (id == aidaPrimePosition || id == colTeamInitials || id == colTeamLeagueInitials) {
        format.HAlign = reports::THAlign::Center;
        format.Width = 6;
      }
      table.AddColumn({source, id}, std::move(format));
    }
  };
  const bool isByRating = pool.ShowsRating && pool.GetLastSort().Field == TField::Rating;
  const RPrintedColumns columns = GetPrintedColumns(isByRating ? TDraftCDS::TView::Value : pool.GetSortKind());
  table.AddColumn({.Id = aidIdentity}, {.Text = "Player Name", .TextColor = reports::Ink});
  add(TStatSource::sdsYolt, {colAge, aidaPrimePosition});
  add(TStatSource::sdsYolt, columns.Card);
  add(TStatSource::sdsDD, columns.Season);
  if (pool.ShowsAIM) {
    add(TStatSource::sdsNONE, {colPlayRating, colBatterValue, colMaxWorkableBatters, colRecovery, colMaxBattersFaced});
  }
  if (pool.ShowsRating) add(TStatSource::sdsNONE, {colPlayerRank});
  add(TStatSource::sdsNONE, {colTeamInitials, colTeamLeagueInitials});
}

}  // namespace

TPrintReport::TPrintReport(const TDraftCDS& pool, const TOrganization& organization)
    : TReportShell(platform::ToUpper(organization.GetDataDisk().GetName() + " - " + organization.GetName()) +
                   " Player List") {
  reports::TEntyMajorLine table;
  AddPrintedColumns(table, pool);
  table.AddHeadings();
  const storage::TAPMManager* manager = pool.ShowsAIM ? organization.GetSchedule().GetAPMManager() : nullptr;
  int rank = 0;
  for (const TPlayer* player : pool.CollectVisiblePlayers()) {
    std::optional<storage::TPlayerAPMStatus> status;
    if (manager) status = manager->GetPlayerStatus(*player, storage::TAimRecordKind::Current);
    statistics::TReportEntityStatsPlayer row({.Player = player,
                                              .Component = &organization,
                                              .SeasonStats = player->GetSeasonStats(),
                                              .AimRecord = status ? &*status : nullptr},
                                             {.Position = player->GetPrimaryPosition(), .OwnRatingsOnly = true},
                                             statistics::TRowName::LastFirst);
    row.RankNumber = ++rank;
    if (pool.Scout) row.Draft.ScoutValue = pool.Scout->Rate(*player);
    table.AddRow(row, {.TextColor = reports::Ink});
  }
  Add(std::move(table));
}

}  // namespace editor
