#include "engine/plays/GameStatistics.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <numeric>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/game/Engine.h"
#include "platform/Text.h"
#include "reports/statistics/Catalogue.h"
#include "reports/statistics/entities/ReportEntityStandings.h"
#include "reports/statistics/entities/ReportEntityStatsComponent.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "reports/statistics/entities/Standings.h"
#include "reports/statistics/leaders/InGameLeaderboards.h"
#include "storage/season/OrgStats.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace engine {

namespace {

using namespace statistics;
using enum TStatId;
using enum TStatSource;
using storage::TRosterIndex;
using storage::TSide;

constexpr std::string_view SourceNames[] = {"sdsNONE", "sdsYolt", "sdsDD", "sdsQD", "sdsGM", "sdsNOW", "sdsEXTERNAL"};
constexpr std::string_view CategoryNames[] = {"pscSEASON", "pscINGAME", "pscCURRENT", "pscDATADISK",
                                              "pscDUMMY1", "pscDUMMY2", "pscDUMMY3"};

// Rates become whole numbers.
int GetScale(TStatId statistic) {
  switch (statistic) {
    case aidbAVG:
    case aidbOBP:
    case aidbSLG:
    case aidbSOPA:
    case aidbBunt:
    case aidpPCT:
    case aidstnPercent: return 1000;
    case aidruSBP: return 10;
    case aidpER9:
    case aidpSO9:
    case aidpBB9:
    case aidaGIDPAbility: return 100;
    default: return 1;
  }
}

std::optional<int> ToNumber(const RDataValue& value, TStatId statistic) {
  if (statistic == aidaCatcherThrow) return std::atoi(std::string(value.GetText()).c_str());  // a text like " +3"
  if (!value.HasValue() || value.IsText()) return std::nullopt;
  constexpr double largest = 1e9;  // a message may add to it
  const double scaled = std::clamp(DataValueAsReal(value) * GetScale(statistic), -largest, largest);
  return DataValueAsInteger(RDataValue(statistics::Real(0, scaled)));
}

// The team's totals of this game; where it keeps none, those of its players.
std::optional<int> FindGameTotal(const TBaseballEngine& engine, TSide side, TStatId statistic) {
  const storage::TTeamStats& team = engine.GetLineupCard(side).GetTeamStats();
  switch (statistic) {
    case aidbH: return team.Totals.Hits;
    case aidbR: return team.Totals.Runs;
    case aidfE: return team.Totals.Errors;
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
        if (!player) return sum;
        const TReportEntityStatsPlayer line({.GameStats = &*player}, {});
        return sum + static_cast<int>(line.GetNumber({sdsGM, statistic}).Value);
      });
    default: return std::nullopt;
  }
}

std::string GetName(TStatId statistic) {
  return std::string(GetStatistic(statistic).Name);
}

constexpr storage::RStatsRequest WholeSeason = {.Batting = true,
                                                .Positions = storage::RStatsRequest::AllPositions,
                                                .Pitching = storage::TPitchingRole::All,
                                                .SeparateRelief = true,
                                                .Streaks = true,
                                                .Team = true};

}  // namespace

// A team's season in its league, and its players'. Each part is summed when it is first asked for.
class TGameStatistics::TLeagueSeason {
public:
  explicit TLeagueSeason(const storage::TTeam& team) : FTeam(team) {}

  bool HasNoFigures = false, HasNoLeaders = false, HasNoSchedule = false;  // a file they need can't be read

  std::shared_ptr<const storage::TOrgPlayerStats> GetPlayer(TRosterIndex player, storage::TPlayerId id) {
    auto& stats = FPlayers[player];
    if (!stats) stats = std::make_shared<storage::TOrgPlayerStats>(id, FTeam.GetOrganization(), WholeSeason);
    return stats;
  }

  const TInGameLeaderboards& GetLeaders() {
    if (!FLeaders) FLeaders.emplace(FTeam, GetStandings());
    return *FLeaders;
  }

  RDataValue GetTeamValue(TStatId statistic, const storage::TTeam* opponent) {
    if (statistic <= aidtsrRunsRequiredPerWin) {
      if (!FStats) FStats = std::make_shared<storage::TOrgComponentStats>(FTeam, WholeSeason);
      const TReportEntityStatsComponent row(
          {.Component = &FTeam, .Stats = FStats, .Positions = storage::RStatsRequest::AllPositions}, TRunsRow::Own,
          true);
      return row.GetValue({sdsQD, statistic});
    }
    const TStanding* standing = GetStandings().Find(FTeam);
    if (!standing) return {};
    const storage::TSchedule& schedule = FTeam.GetOrganization().GetSchedule();
    const TReportEntityStandings row(*standing,
                                     TReportEntityStandings::RGames{schedule, schedule.GetSeasonLength(), opponent});
    return row.GetValue({sdsQD, statistic, GetOpponentId(statistic, opponent)});
  }

private:
  // Some figures are those against one team, or against its division.
  static int GetOpponentId(TStatId statistic, const storage::TTeam* opponent) {
    if (!opponent) return 0;
    switch (GetStatistic(statistic).Versus) {
      case TVersus::Nobody: return 0;
      case TVersus::Team: return ToInt(opponent->GetId());
      case TVersus::Division: return ToInt(opponent->GetParent()->GetId());
    }
    return 0;
  }

  const TOrganizationStandings& GetStandings() {
    if (!FStandings) FStandings.emplace(FTeam.GetOrganization());
    return *FStandings;
  }

  const storage::TTeam& FTeam;
  std::map<TRosterIndex, std::shared_ptr<const storage::TOrgPlayerStats>> FPlayers;
  std::shared_ptr<const storage::TOrgComponentStats> FStats;
  std::optional<TOrganizationStandings> FStandings;
  std::optional<TInGameLeaderboards> FLeaders;
};

TGameStatistics::TGameStatistics(const TBaseballEngine& engine, platform::TNotices& notices)
    : FEngine(engine), FNotices(notices) {}
TGameStatistics::~TGameStatistics() = default;

void TGameStatistics::StartGame() {
  FSeasons = {};
}

TGameStatistics::TLeagueSeason* TGameStatistics::FindSeason(TSide side) const {
  const storage::TTeam* team = FEngine.GetLineupCard(side).GetTeam();
  if (!team) return nullptr;
  auto& season = FSeasons[side == TSide::Home ? 1 : 0];
  if (!season) season = std::make_unique<TLeagueSeason>(*team);
  return season.get();
}

template <class TAsk>
auto TGameStatistics::TryFiles(bool& hasFailed, TAsk ask) const -> decltype(ask()) {
  if (hasFailed) return {};
  try {
    return ask();
  } catch (const platform::EFileError& error) {
    hasFailed = true;
    if (FToldFailures.insert(error.what()).second) {
      FNotices.Notify(platform::TNoticeKind::Warning, "Season Statistics",
                      "The game goes on without the season's figures.\n" + platform::FromUtf8(error.what()));
    }
    return {};
  }
}

template <class TAsk>
auto TGameStatistics::AskLeaders(TSide side, TAsk ask) const {
  using TAnswer = std::invoke_result_t<TAsk, const TInGameLeaderboards&>;
  if (!HasLeaders()) return TAnswer();
  TLeagueSeason& season = *FindSeason(side);
  return TryFiles(season.HasNoLeaders, [&] { return ask(season.GetLeaders()); });
}

bool TGameStatistics::IsUnknown(TSide side, TStatSource source) const {
  const TLeagueSeason* season = source == sdsQD || source == sdsNOW ? FindSeason(side) : nullptr;
  return season && season->HasNoFigures;
}

std::optional<int> TGameStatistics::FindPlayerStat(TSide side, TRosterIndex player, TStatSource source,
                                                   TStatId statistic) const {
  const TLineupCardForGame& card = FEngine.GetLineupCard(side);
  const storage::TPlayer* person = card.GetPlayer(player);
  if (!person) return std::nullopt;

  TReportEntityStatsPlayer::RSources sources{
      .Player = person, .SeasonStats = person->GetSeasonStats(), .GameStats = card.GetPlayerStats(player)};
  if (source == sdsQD || source == sdsNOW) {
    if (TLeagueSeason* season = FindSeason(side)) {
      sources.LeagueStats = TryFiles(season->HasNoFigures, [&] { return season->GetPlayer(player, person->GetId()); });
      if (!sources.LeagueStats) return std::nullopt;
    } else if (source == sdsQD) {
      return 0;
    } else {
      source = sdsGM;  // without a league there is only today
    }
  }
  return ToNumber(TReportEntityStatsPlayer(std::move(sources), {}).GetValue({source, statistic}), statistic);
}

int TGameStatistics::GetPlayerStat(TSide side, TRosterIndex player, TStatSource source, TStatId statistic) const {
  const std::optional<int> value = FindPlayerStat(side, player, source, statistic);
  if (value || IsUnknown(side, source)) return value.value_or(0);
  const storage::TPlayer* person = FEngine.GetLineupCard(side).GetPlayer(player);
  if (person && source == sdsDD && !person->GetSeasonStats()) return 0;  // his data disk has no figures of him
  throw std::runtime_error(
      "BBE PlayerStat[Team=" + std::to_string(ToInt(side)) + ",Player=" + std::to_string(ToInt(player)) +
      ",Source=" + std::string(SourceNames[static_cast<std::size_t>(source)]) + ",AID=" + GetName(statistic) +
      (person ? "] invalid statistic." : "] not available for player."));
}

int TGameStatistics::GetTeamStat(TSide side, TStatisticCategory category, TStatId statistic) const {
  if (category == TStatisticCategory::InGame) {
    if (const std::optional<int> total = FindGameTotal(FEngine, side, statistic)) return *total;
    throw std::runtime_error("BBE Unimplemented in team game statistic[" + std::to_string(static_cast<int>(sdsGM)) +
                             "," + GetName(statistic) + "].");
  }
  std::optional<int> value;
  const char* failure = "] not available for category.";
  if (category == TStatisticCategory::Season) {
    TLeagueSeason* season = FindSeason(side);
    if (!season) return 0;
    const storage::TTeam* opponent = FEngine.GetLineupCard(storage::Other(side)).GetTeam();
    value =
        TryFiles(season->HasNoFigures, [&] { return ToNumber(season->GetTeamValue(statistic, opponent), statistic); });
    if (season->HasNoFigures) return 0;
    failure = "] invalid statistic.";
  }
  if (value) return *value;
  throw std::runtime_error(
      "BBE TeamStat[Team=" + std::to_string(ToInt(side)) + ",Source=" +
      std::string(CategoryNames[std::min(static_cast<std::size_t>(category), std::size(CategoryNames) - 1)]) +
      ",AID=" + GetName(statistic) + failure);
}

bool TGameStatistics::HasLeaders() const {
  const storage::TTeam* visitors = FEngine.GetLineupCard(TSide::Visitors).GetTeam();
  const storage::TTeam* home = FEngine.GetLineupCard(TSide::Home).GetTeam();
  if (!visitors || !home || !FBroadcastStatistics || FEngine.GetSoundOptions().BroadcastLevel < 2) return false;
  if (FindSeason(TSide::Visitors)->HasNoLeaders || FindSeason(TSide::Home)->HasNoLeaders) return false;
  const storage::TOrganization& league = home->GetOrganization();
  return &league == &visitors->GetOrganization() && !league.Is(storage::TOrganizationFlag::StatisticsLocked);
}

bool TGameStatistics::IsLeader(TSide side, TRosterIndex player) const {
  return AskLeaders(side, [&](const TInGameLeaderboards& leaders) { return leaders.PlayerHasLeaderEntries(player); });
}

std::optional<RLeaderPlace> TGameStatistics::FindPlayerPlace(TSide side, TRosterIndex player, int category,
                                                             TStatId statistic) const {
  return AskLeaders(side, [&](const TInGameLeaderboards& leaders) -> std::optional<RLeaderPlace> {
    const int rank = leaders.GetPlayerLeaderRank(player, category, statistic);
    if (rank == TInGameLeaderboards::NotRanked) return std::nullopt;
    return RLeaderPlace{rank, leaders.GetPlayerLeaderTied(player, category, statistic)};
  });
}

std::optional<RLeaderPlace> TGameStatistics::FindTeamPlace(TSide side, int category, TStatId statistic) const {
  return AskLeaders(side, [&](const TInGameLeaderboards& leaders) -> std::optional<RLeaderPlace> {
    const int rank = leaders.GetTeamLeaderRank(category, statistic);
    if (rank == TInGameLeaderboards::NotRanked) return std::nullopt;
    return RLeaderPlace{rank, leaders.GetTeamLeaderTied(category, statistic)};
  });
}

bool TGameStatistics::IsTeamLast(TSide side, int category, TStatId statistic) const {
  return AskLeaders(side, [&](const TInGameLeaderboards& leaders) { return leaders.TeamIsLast(category, statistic); });
}

std::optional<int> TGameStatistics::FindPlayerBoardCount(TSide side, int category, TStatId counted,
                                                         TStatId statistic) const {
  return AskLeaders(side, [&](const TInGameLeaderboards& leaders) -> std::optional<int> {
    return leaders.GetPlayerLeaderboardCount(category, counted, statistic);
  });
}

std::optional<int> TGameStatistics::FindTeamBoardCount(TSide side, int category, TStatId counted,
                                                       TStatId statistic) const {
  return AskLeaders(side, [&](const TInGameLeaderboards& leaders) -> std::optional<int> {
    return leaders.GetTeamLeaderboardCount(category, counted, statistic);
  });
}

bool TGameStatistics::HasWildCards() const {
  const storage::TTeam* team = FEngine.GetLineupCard(TSide::Home).GetTeam();
  return team && TryFiles(FindSeason(TSide::Home)->HasNoSchedule, [team]() -> bool {
           return team->GetOrganization().GetSchedule().GetSeasonSettings().WildCardTeams;
         });
}

TStatSource GetStatSource(TStatisticCategory category) {
  switch (category) {
    case TStatisticCategory::Season: return sdsQD;
    case TStatisticCategory::InGame: return sdsGM;
    case TStatisticCategory::Current: return sdsNOW;
    case TStatisticCategory::DataDisk: return sdsDD;
  }
  return sdsNONE;
}

}  // namespace engine
