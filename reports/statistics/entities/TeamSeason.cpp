#include "reports/statistics/entities/TeamSeason.h"

#include <algorithm>
#include <cstdlib>

#include "reports/statistics/StatId.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace statistics {

using storage::TGame;
using storage::TGameHistory;
using storage::TGameStatus;
using storage::TSchedule;
using storage::TSide;

namespace {

bool IsDecided(TGameStatus status) {
  return IsFinal(status) && status != TGameStatus::Tie && status != TGameStatus::RainOut;
}

TSide GetSide(const TGame& game, storage::TComponentId team) {
  return game.IsAway(team) ? TSide::Visitors : TSide::Home;
}

storage::TComponentId GetOpponent(const TGame& game, storage::TComponentId team) {
  return game.IsAway(team) ? game.Home.Team : game.Visitors.Team;
}

// Games are counted from the latest back: the current streak ends where it was first broken.
class TStreakCount {
public:
  explicit TStreakCount(RGameStreak& streak) : FStreak(streak) {}

  void Count(bool goesOn) {
    FIsCurrent = FIsCurrent && goesOn;
    FRunning = goesOn ? FRunning + 1 : 0;
    if (FIsCurrent) ++FStreak.Current;
    FStreak.Longest = std::max(FStreak.Longest, FRunning);
  }

private:
  RGameStreak& FStreak;
  bool FIsCurrent = true;
  int FRunning = 0;
};

class TSeasonCount {
public:
  explicit TSeasonCount(RTeamSeason& season)
      : FSeason(season), FWins(season.Wins), FLosses(season.Losses), FErrorless(season.Errorless) {}

  void Count(const TGame& game, int gameOfDay, const storage::TTeam& team) {
    const TGameHistory* history = game.GetGameHistory(gameOfDay);
    if (!history || !history->Result || !history->Applied || !IsDecided(history->GetState())) return;
    const TSide side = GetSide(game, team.GetId());
    const auto &own = history->Result->Of(side), &other = history->Result->Of(storage::Other(side));

    const bool isWin = own.Runs > other.Runs;
    FWins.Count(isWin);
    FLosses.Count(!isWin);
    FErrorless.Count(own.Errors == 0);
    if (other.Runs == 0) ++FSeason.Shutouts;

    const auto add = [&](RGamePair& pair) { ++(isWin ? pair.First : pair.Second); };
    add(side == TSide::Home ? FSeason.Home : FSeason.Away);
    if (std::abs(own.Runs - other.Runs) == 1) add(FSeason.OneRun);
    if (history->Result->Inning >= ExtraInnings) add(FSeason.ExtraInnings);
    if (++FGames <= RecentGames) add(FSeason.LastTen);

    const storage::TComponentId opponent = GetOpponent(game, team.GetId());
    add(FSeason.AgainstTeams[opponent]);
    const storage::TTeam* found = team.GetOrganization().FindTeam(opponent);
    if (found && found->GetDivision()) add(FSeason.AgainstDivisions[found->GetDivision()->GetId()]);
  }

private:
  static constexpr int RecentGames = 10;

  RTeamSeason& FSeason;
  TStreakCount FWins, FLosses, FErrorless;
  int FGames = 0;
};

void CountScheduledGame(const TGame& game, const storage::TTeam& team, RTeamSeason& season) {
  const bool isAway = game.IsAway(team.GetId());
  const int games = game.Kind == storage::TGameKind::DoubleHeader ? 2 : 1;
  const auto add = [&](RGamePair& pair) { (isAway ? pair.Second : pair.First) += games; };
  add(season.Games);
  const storage::TComponentId opponent = GetOpponent(game, team.GetId());
  add(season.GamesAgainstTeams[opponent]);
  const storage::TTeam* found = team.GetOrganization().FindTeam(opponent);
  if (found && found->GetDivision()) add(season.GamesAgainstDivisions[found->GetDivision()->GetId()]);
}

void CountSeriesGame(const TGame& game, int gameOfDay, TSide side, RTeamSeason& season) {
  const TGameStatus state = game.GetGameState(gameOfDay);
  const TGameHistory* history = game.GetGameHistory(gameOfDay);
  const bool isOver = history && history->Result && history->Applied && IsFinal(state);
  if (!isOver) {
    const bool isToCome = gameOfDay == 2 ? game.Kind == storage::TGameKind::DoubleHeader : state == TGameStatus::Ready;
    season.SeriesGames += isToCome;
    return;
  }
  if (state == TGameStatus::RainOut || state == TGameStatus::EarlyForfeit) return;
  ++season.SeriesGames;
  if (state == TGameStatus::Tie) return;
  const bool isWin = history->Result->Of(side).Runs > history->Result->Of(storage::Other(side)).Runs;
  ++(isWin ? season.Series.First : season.Series.Second);
}

// The days around the current one on which the same two teams meet at the same place. Days off don't part them.
void CountSeries(const TSchedule& schedule, storage::TComponentId team, RTeamSeason& season) {
  const TGame& today = *schedule.GetTeamGame(team, schedule.GetCurrentDay());
  const TSide side = GetSide(today, team);
  const auto isInSeries = [&](int day) {
    const TGame* game = schedule.GetTeamGame(team, day);
    return !game || (GetSide(*game, team) == side && GetOpponent(*game, team) == GetOpponent(today, team));
  };
  int first = schedule.GetCurrentDay(), last = first;
  while (first > 0 && isInSeries(first - 1)) --first;
  while (last + 1 < schedule.GetLength(team) && isInSeries(last + 1)) ++last;

  season.SeriesGames = 0;
  for (int day = first; day <= last; ++day) {
    const TGame* game = schedule.GetTeamGame(team, day);
    if (!game) continue;
    for (const int gameOfDay : {1, 2}) CountSeriesGame(*game, gameOfDay, side, season);
  }
}

}  // namespace

RTeamSeason CountSeason(const TSchedule& schedule, const storage::TTeam& team, int lastDay,
                        const storage::TTeam* opponent) {
  RTeamSeason season;
  TSeasonCount count(season);
  for (int day = schedule.GetLength(team.GetId()) - 1; day >= 0; --day) {
    const TGame* game = schedule.GetTeamGame(team.GetId(), day);
    if (!game) continue;
    CountScheduledGame(*game, team, season);
    if (day > lastDay) continue;
    for (const int gameOfDay : {2, 1}) count.Count(*game, gameOfDay, team);
  }
  const TGame* today = opponent ? schedule.GetTeamGame(team.GetId(), schedule.GetCurrentDay()) : nullptr;
  if (today && today->Has(opponent->GetId())) CountSeries(schedule, team.GetId(), season);
  return season;
}

RGamePair CountRecord(const TSchedule& schedule, storage::TComponentId team, int lastDay) {
  RGamePair record;
  for (int day = std::min(lastDay, schedule.GetLength(team) - 1); day >= 0; --day) {
    const TGame* game = schedule.GetTeamGame(team, day);
    if (!game) continue;
    for (const int gameOfDay : {1, 2}) {
      const TGameHistory* history = game->GetGameHistory(gameOfDay);
      if (!history || !history->Result || !IsDecided(history->GetState())) continue;
      const TSide side = GetSide(*game, team);
      const bool isWin = history->Result->Of(side).Runs > history->Result->Of(storage::Other(side)).Runs;
      ++(isWin ? record.First : record.Second);
    }
  }
  return record;
}

}  // namespace statistics
