#include "reports/statistics/entities/ReportEntityStatsPlayerTotals.h"

#include "storage/season/Boxscore.h"

namespace statistics {

using enum TStatId;

namespace {

constexpr int AsCatcher = ToInt(storage::TPosition::Catcher);  // so that nobody's passed balls are left out

// All counts are summed, and the ratings whose sum or average says something of a lineup.
bool IsSummed(TStatId id) {
  switch (id) {
    case aidaStartGrade:
    case aidaReliefGrade:
    case aidaStartDurability:
    case aidaReliefDurability:
    case aidaBatsLeft:
    case aidaBatsRight:
    case aidaBatsBoth:
    case aidaThrowsLeft:
    case aidaThrowsRight:
    case aidaPlatoon:
    case aidaPlatoonVsLeft:
    case aidaPlatoonVsRight:
    case aidaHitandRun:
    case aidaGIDPAbility:
    case aidaSpeed:
    case aidaStealSuccess:
    case aidaInjury:
    case aidaArm:
    case aidaIFArms:
    case aidaOFArms:
    case aidaDefAsgnRating:
    case aidaIFDefAsgnRating:
    case aidaOFDefAsgnRating: return true;
    default: return id <= aidrpPCT;
  }
}

}  // namespace

TReportEntityStatsPlayerTotals::TReportEntityStatsPlayerTotals(std::vector<const storage::TPlayer*> players,
                                                               std::string caption, ROptions options)
    : TReportEntityStatsPlayer({}, options), FPlayers(std::move(players)), FCaption(std::move(caption)) {}

RDataValue TReportEntityStatsPlayerTotals::GetValue(const TStatDef& def) const {
  if (def.Id != aidIdentity) return TReportEntityStatsPlayer::GetValue(def);
  return FCaption.empty() ? RDataValue() : RDataValue(FCaption);
}

RNumber TReportEntityStatsPlayerTotals::GetCount(const TStatDef& def) const {
  return IsSummed(def.Id) ? SumStatistic(def) : TReportEntityStatsPlayer::GetCount(def);
}

RNumber TReportEntityStatsPlayerTotals::SumStatistic(const TStatDef& def) const {
  ROptions options = GetOptions();
  options.Position = AsCatcher;
  RNumber total = Whole(0);
  int count = 0;
  for (const storage::TPlayer* player : FPlayers) {
    if (!player) continue;
    const TReportEntityStatsPlayer row({.Player = player, .SeasonStats = player->GetSeasonStats()}, options);
    DataValueAdd(total, row.GetNumber(def));
    ++count;
  }
  if (def.Param != PerPlayer || count == 0) return total;
  return Real(total.IsWhole ? 1 : total.Decimals, total.Value / count, total.Status);
}

TReportEntityStatsPlayerTotalsGame::TReportEntityStatsPlayerTotalsGame(const storage::TTeamBoxscore& team)
    : TReportEntityStatsPlayerTotals({}, "Game Totals", {.Source = TStatSource::sdsGM, .OwnRatingsOnly = true}),
      FTeam(team),
      FElements(team.BuildElements(storage::TTeamBoxscore::TOrder::Entry)) {}

// A game's averages say little: these stay empty, as does what only one player has.
RDataValue TReportEntityStatsPlayerTotalsGame::GetValue(const TStatDef& def) const {
  switch (def.Id) {
    case colLineName: return RDataValue("Totals");
    case aidbLOB:
    case aidbAVG:
    case aidpER9:
    case colBattingOrder:
    case colPosition:
    case colPositionName:
    case colPositionsPlayed: return {};
    default: return TReportEntityStatsPlayerTotals::GetValue(def);
  }
}

RNumber TReportEntityStatsPlayerTotalsGame::SumStatistic(const TStatDef& def) const {
  // Several fielders have a part in each of these.
  if (def.Id == aidfDP) return Whole(FTeam.Stats.Totals.DoublePlays);
  if (def.Id == aidfTP) return Whole(FTeam.Stats.Totals.TriplePlays);
  ROptions options = GetOptions();
  options.Position = AsCatcher;
  RNumber total = Whole(0);
  for (const storage::TBoxscoreElement& element : FElements) {
    const TReportEntityStatsPlayer row({.Player = element.Player, .GameStats = element.Stats}, options);
    DataValueAdd(total, row.GetNumber(def));
  }
  return total;
}

}  // namespace statistics
