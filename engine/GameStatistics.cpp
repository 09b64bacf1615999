#include "engine/GameStatistics.h"

#include <cmath>
#include <cstdlib>
#include <numeric>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/Engine.h"
#include "reports/statistics/Catalogue.h"
#include "reports/statistics/PlayerCounts.h"
#include "reports/statistics/ReportEntityStatsPlayer.h"

namespace engine {

namespace {

using namespace statistics;
using enum TStatId;
using enum TStatSource;
using storage::TRosterIndex;
using storage::TSide;

constexpr std::string_view SourceNames[] = {"sdsNONE", "sdsYolt", "sdsDD", "sdsQD", "sdsGM", "sdsNOW", "sdsEXTERNAL"};

// Rates become whole numbers.
int GetScale(TStatId statistic) {
  switch (statistic) {
    case aidbAVG:
    case aidbOBP:
    case aidbSLG:
    case aidbSOPA:
    case aidbBunt:
    case aidpPCT:
      return 1000;
    case aidruSBP:
      return 10;
    case aidpER9:
    case aidpSO9:
    case aidpBB9:
    case aidaGIDPAbility:
      return 100;
    default:
      return 1;
  }
}

std::optional<int> ToNumber(const RDataValue& value, TStatId statistic) {
  if (statistic == aidaCatcherThrow) return std::atoi(std::string(value.GetText()).c_str());  // a text like " +3"
  if (!value.HasValue() || value.IsText()) return std::nullopt;
  return static_cast<int>(std::nearbyint(DataValueAsReal(value) * GetScale(statistic)));
}

// The team's totals of this game; where it keeps none, those of its players.
std::optional<int> FindGameTotal(const TBaseballEngine& engine, TSide side, TStatId statistic) {
  const storage::TTeamStats& team = engine.GetCard(side).GetTeamStats();
  switch (statistic) {
    case aidbH:
      return team.Totals.Hits;
    case aidbR:
      return team.Totals.Runs;
    case aidfE:
      return team.Totals.Errors;
    case aidtsrLOBTotal: {
      const auto& innings = engine.GetInnings();
      return std::accumulate(innings.begin(), innings.end(), 0, [&](int sum, const storage::TInningStats& inning) {
        return sum + inning.Of(side).LeftOnBase;
      });
    }
    case aidbB2:
    case aidbB3:
    case aidbHR:
    case aidbBB:
    case aidbHBP:
    case aidbSH:
    case aidruSB:
    case aidruCS:
    case aidpUER:
      return std::accumulate(team.Players.begin(), team.Players.end(), 0, [&](int sum, const auto& player) {
        return player ? sum + static_cast<int>(GetGameCount(statistic, *player).Value) : sum;
      });
    default:
      return std::nullopt;
  }
}

std::string GetName(TStatId statistic) {
  return std::string(GetStatistic(statistic).Name);
}

}  // namespace

TStatSource GetStatSource(TStatisticCategory category) {
  switch (category) {
    case TStatisticCategory::Season:
      return sdsQD;
    case TStatisticCategory::InGame:
      return sdsGM;
    case TStatisticCategory::Current:
      return sdsNOW;
    case TStatisticCategory::DataDisk:
      return sdsDD;
  }
  return sdsNONE;
}

std::optional<int> TGameStatistics::FindPlayerStat(TSide side, TRosterIndex player, TStatSource source,
                                                   TStatId statistic) const {
  const TLineupCardForGame& card = FEngine.GetCard(side);
  const storage::TPlayer* person = card.GetPlayer(player);
  if (!person) return std::nullopt;

  // Without a league's season there is only today.
  if (source == sdsQD) return 0;
  if (source == sdsNOW) source = sdsGM;
  const TReportEntityStatsPlayer row(
      {.Player = person, .SeasonStats = person->GetSeasonStats(), .GameStats = card.GetPlayerStats(player)}, {});
  return ToNumber(row.GetValue({source, statistic}), statistic);
}

int TGameStatistics::GetPlayerStat(TSide side, TRosterIndex player, TStatSource source, TStatId statistic) const {
  const std::optional<int> value = FindPlayerStat(side, player, source, statistic);
  if (value) return *value;
  throw std::runtime_error("BBE PlayerStat[Team=" + std::to_string(ToInt(side)) +
                           ",Player=" + std::to_string(ToInt(player)) +
                           ",Source=" + std::string(SourceNames[static_cast<std::size_t>(source)]) +
                           ",AID=" + GetName(statistic) + "] invalid statistic.");
}

int TGameStatistics::GetTeamStat(TSide side, TStatisticCategory category, TStatId statistic) const {
  if (category == TStatisticCategory::Season) return 0;  // without a league's season
  if (category == TStatisticCategory::InGame) {
    if (const std::optional<int> total = FindGameTotal(FEngine, side, statistic)) return *total;
  }
  throw std::runtime_error("BBE TeamStat[Team=" + std::to_string(ToInt(side)) +
                           ",Source=" + std::string(SourceNames[static_cast<std::size_t>(GetStatSource(category))]) +
                           ",AID=" + GetName(statistic) + "] not available in game.");
}

}  // namespace engine
