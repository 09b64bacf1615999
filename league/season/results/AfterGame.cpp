#include "league/season/results/AfterGame.h"

#include <algorithm>
#include <array>
#include <limits>
#include <numeric>

#include "storage/season/Boxscore.h"
#include "storage/season/Schedule.h"
#include "storage/teams/DataDisk.h"

namespace season {

namespace {

using storage::RConditionRecord;
using storage::RPlayerGameRecord;
using storage::RSeasonSettings;
using storage::TCondition;
using storage::TPitchingGrades;
using storage::TPlayerAPMStatus;
using storage::TPosition;
using storage::TRestriction;
using storage::tYTDInjuredPlayer;

// What befalls a tired player, by how tired his last games have left him and a draw. 1 costs a pitcher some of his arm;
// from 2 on he is hurt, the more severely the higher.
constexpr int SoreArm = 1, Severities = 4;
using TOutcomes = std::array<std::array<std::uint8_t, 10>, 5>;
constexpr TOutcomes PitcherOutcomes = {{{0, 0, 0, 0, 0, 0, 0, 0, 0, 0},
                                        {1, 0, 0, 0, 0, 0, 0, 0, 0, 0},
                                        {2, 1, 1, 1, 0, 0, 0, 0, 0, 0},
                                        {4, 4, 3, 3, 2, 2, 1, 1, 0, 0},
                                        {5, 4, 4, 3, 3, 3, 2, 2, 2, 2}}};
constexpr TOutcomes FielderOutcomes = {{{0, 0, 0, 0, 0, 0, 0, 0, 0, 0},
                                        {2, 2, 2, 0, 0, 0, 0, 0, 0, 0},
                                        {3, 2, 2, 2, 2, 0, 0, 0, 0, 0},
                                        {3, 3, 2, 2, 2, 2, 0, 0, 0, 0},
                                        {4, 3, 3, 2, 2, 2, 2, 2, 0, 0}}};

// How many days that keeps him out, by severity.
using TLengths = std::array<std::array<std::uint8_t, 20>, Severities>;
constexpr TLengths SeasonLengths = {
    {{1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 4, 4},
     {5, 5, 5, 5, 5, 6, 6, 6, 6, 7, 7, 7, 7, 8, 8, 8, 9, 9, 10, 10},
     {11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 24, 26, 28, 30, 32, 34, 36, 40},
     {30, 35, 40, 45, 50, 55, 60, 65, 70, 75, 80, 85, 90, 95, 100, 105, 110, 115, 120, 125}}};
constexpr TLengths ShortSeriesLengths = {
    {{1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2},
     {2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 4, 4, 4, 5, 5, 5, 6, 6, 8, 10},
     {2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22, 24, 26, 28, 30, 32, 34, 36, 38, 40}}};
constexpr TLengths ReducedSeasonLengths = {
    {{1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2},
     {2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3},
     {4, 4, 4, 4, 4, 5, 5, 5, 5, 6, 6, 6, 6, 7, 7, 7, 8, 8, 9, 10},
     {11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30}}};
constexpr TLengths ReducedShortSeriesLengths = {{{1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
                                                 {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
                                                 {1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 4, 4, 4, 5, 5, 6, 6},
                                                 {1, 2, 4, 4, 5, 5, 6, 6, 6, 7, 7, 7, 8, 8, 8, 9, 9, 9, 10, 10}}};

const TLengths& GetLengths(const RSeasonSettings& settings) {
  const bool inSeason = settings.SeasonSegment == storage::TSeasonSegment::RegularSeason;
  if (settings.ReducedInjuries) return inSeason ? ReducedSeasonLengths : ReducedShortSeriesLengths;
  return inSeason ? SeasonLengths : ShortSeriesLengths;
}

std::int8_t ToArm(int readiness) {
  return static_cast<std::int8_t>(std::clamp(readiness, -127, 127));
}

template <class TNumber>
void Increase(TNumber& count) {
  if (count < std::numeric_limits<TNumber>::max()) ++count;
}

// What is known of one player's game.
struct RPlayerGame {
  const storage::TPlayer& Player;
  RConditionRecord Before;
  const storage::TPlayerStatus& Status;
  const storage::TPlayerStats& Stats;

  bool TookPart() const { return Stats.Now.Record.SlotAtEntry != 0; }
};

class TPlayerUpdate {
public:
  TPlayerUpdate(TPlayerAPMStatus& record, const RPlayerGame& game, int day, const RSeasonSettings& settings,
                platform::TRandom& random)
      : FRecord(record), FGame(game), FLine(game.Stats.Now.Record), FDay(day), FSettings(settings), FRandom(random) {}

  // Whether he was hurt, and how.
  std::optional<tYTDInjuredPlayer::TSource> Run() {
    FRecord.HurtInLastGame = 0;
    BeginGame(FRecord.FatiguePoints);
    BeginGame(FRecord.RestMarks);
    if (FGame.TookPart()) {
      FRecord.RestMarks = {};
      IsPositionPlayer(FRecord.UsageRole) ? AddFielder() : AddPitcher();
    } else {
      AddRest();
    }
    if (FGame.Before.Restriction != TRestriction::None) return std::nullopt;
    FRecord.Restriction = TRestriction::None;
    FRecord.RestrictionLength = 0;
    FRecord.RestrictionEnd = TPlayerAPMStatus::NoDay;
    if (WasHurtInPlay()) {
      Hurt(FGame.Status.Value);
      return tYTDInjuredPlayer::TSource::Reported;
    }
    if (!DrawInjury()) return std::nullopt;
    FRecord.HurtInLastGame = storage::TPlayerAPMStatus::Hurt;
    return tYTDInjuredPlayer::TSource::Game;
  }

private:
  using TGames = std::array<std::uint8_t, 8>;

  static void BeginGame(TGames& games) {
    std::ranges::rotate(games, games.begin() + 1);
    games.back() = 0;
  }

  void CountGame() {
    FRecord.LastGameDay = static_cast<std::int16_t>(FDay);
    Increase(FRecord.GamesPlayed);
    Increase(FRecord.ConsecutiveGames);
    FRecord.ConsecutiveMissed = 0;
    FRecord.PlateAppearances += FLine.AtBats + FLine.Walks + FLine.HitByPitch;
  }

  void AddRest() {
    FRecord.ConsecutiveGames = 0;
    Increase(FRecord.ConsecutiveMissed);
    const TCondition before = FGame.Before.Condition;
    if (before == TCondition::Rested || before == TCondition::Itchy) FRecord.RestMarks.back() = 2;
    if (before == TCondition::Ready || before == TCondition::Available) FRecord.RestMarks.back() = 1;
  }

  void AddFielder() {
    constexpr std::array<std::uint8_t, 8> points = {0, 0, 0, 4, 10, 2, 1, 7};  // by his TCondition before the game
    CountGame();
    FRecord.FatiguePoints.back() = points[GetCondition()];
  }

  void AddPitcher() {
    const auto positions = FGame.Stats.GetPositionsPlayed();
    if (std::ranges::find(positions, TPosition::Pitcher) == positions.end()) {
      FRecord.Readiness = FGame.Before.Pitcher.Readiness;
      return;
    }
    const bool started = FGame.Stats.StartingPosition() == TPosition::Pitcher;
    CountGame();
    FRecord.LastPitchingRole = started ? TPitchingGrades::Starting : TPitchingGrades::Relief;
    FRecord.AllowanceUsed += FLine.BattersFaced;
    FRecord.Readiness = ToArm(GetReadiness(started));
    FRecord.FatiguePoints.back() = GetPitchersFatigue(started);
  }

  // A reliever who starts loses twice as much for the batters above his limit as a starter.
  int GetReadiness(bool started) const {
    const RConditionRecord::RPitcher& before = FGame.Before.Pitcher;
    if (!started) return before.CarriedReadiness - FLine.BattersFaced;
    const int left = before.WorkingReadiness - FLine.BattersFaced;
    if (FGame.Player.GetPitchingRole() == TPitchingGrades::Starting) return left;
    constexpr int tolerated = 3;
    return before.Readiness - FLine.BattersFaced - (left < -tolerated ? -left : 0);
  }

  std::uint8_t GetPitchersFatigue(bool started) const {
    constexpr std::array<std::uint8_t, 8> points = {0, 0, 1, 5, 20, 0, 0, 0};  // by his TCondition before the game
    constexpr int longGame = 33;                                               // outs
    int fatigue = points[GetCondition()];
    if (FLine.RunsAllowed > (started ? 7 : 5)) fatigue += 10;
    if (FLine.OutsPitched > longGame) fatigue += (FLine.OutsPitched - longGame) / 3 * 4;
    return static_cast<std::uint8_t>(std::min(fatigue, 255));
  }

  // As an index of the tables above. A damaged file may hold a condition that doesn't exist.
  std::size_t GetCondition() const { return static_cast<std::size_t>(FGame.Before.Condition) & 7; }

  bool WasHurtInPlay() const {
    return FSettings.InjuryRules >= storage::TInjuryRules::GameInjuries &&
           FGame.Status.Role == storage::TRole::Injured && FGame.Status.Value > 0;
  }

  void Hurt(int days) {
    FRecord.Restriction = TRestriction::Injured;
    FRecord.RestrictionLength = static_cast<std::int16_t>(days);
    FRecord.RestrictionEnd = static_cast<std::int16_t>(FDay + days + 1);
  }

  // Only a tired player who takes part can be hurt by this.
  bool DrawInjury() {
    const TCondition before = FGame.Before.Condition;
    const bool wasTired = before == TCondition::Tired || before == TCondition::WornOut || before == TCondition::Bushed;
    if (FSettings.InjuryRules != storage::TInjuryRules::AllInjuries || !FGame.TookPart() || !wasTired) return false;

    const TOutcomes& outcomes = IsPositionPlayer(FRecord.UsageRole) ? FielderOutcomes : PitcherOutcomes;
    const int points = std::accumulate(FRecord.FatiguePoints.begin() + 1, FRecord.FatiguePoints.end(), 0);
    const auto& draws = outcomes[static_cast<std::size_t>(std::min(points / 5, 4))];
    const int outcome = draws[static_cast<std::size_t>(FRandom.Draw(std::ssize(draws)))];
    if (outcome == SoreArm) {
      const int recovery =
          APMRecoveryTableValue(FSettings.PitcherDurability, FRecord.LastPitchingRole, FRecord.InjuryRating);
      FRecord.Readiness = ToArm(FRecord.Readiness - 2 * recovery);
    }
    if (outcome <= SoreArm) return false;
    const auto& lengths = GetLengths(FSettings)[static_cast<std::size_t>(outcome - SoreArm - 1)];
    Hurt(lengths[static_cast<std::size_t>(FRandom.Draw(std::ssize(lengths)))]);
    return true;
  }

  TPlayerAPMStatus& FRecord;
  const RPlayerGame& FGame;
  const RPlayerGameRecord& FLine;
  int FDay;
  const RSeasonSettings& FSettings;
  platform::TRandom& FRandom;
};

// A game that was played before injury management was switched on has no conditions in its boxscore. Those of an owner
// who has begun his records anew, or has old ones, lack games that are known here.
RConditionRecord GetConditionBefore(const storage::TSchedule& schedule, const storage::TTeam& team,
                                    const storage::TPlayer& player, const storage::TPlayerStatus& status, int day,
                                    int gamesPlayed) {
  if (status.Condition && status.Condition->GamesPlayed >= gamesPlayed) return *status.Condition;
  return *schedule.GetTeamAIMStatuses(team, {&player}, day).front()->Condition;
}

TPlayerAPMStatus GetCurrentRecord(const storage::TSchedule& schedule, const storage::TPlayer& player) try {
  return schedule.GetAPMManager()->GetPlayerStatus(player, storage::TAimRecordKind::Current);
} catch (const platform::EFileError& error) {
  throw EAimUpdateError(player, error);
}

}  // namespace

EAimUpdateError::EAimUpdateError(const storage::TPlayer& player, const std::exception& cause)
    : runtime_error(cause.what()), Player(player.GetName(storage::TNameFormat::LastFirst)) {}

RAfterGame UpdateAfterGame(const storage::TSchedule& schedule, const storage::TBoxscore& boxscore, int day,
                           platform::TRandom& random) {
  RAfterGame result;
  const storage::TOrganization& organization = schedule.GetOrganization();
  for (const storage::TTeamBoxscore* side : {&boxscore.Visitors, &boxscore.Home}) {
    const storage::TTeam& team = *organization.FindTeam(side->Key.Team);
    const std::size_t count = std::min({side->Players.size(), side->Statuses.size(), side->Stats.Players.size()});
    for (std::size_t i = 0; i < count; ++i) {
      const auto& status = side->Statuses[i];
      const auto& stats = side->Stats.Players[i];
      // Not the boxscore's copy, whose ratings are those of that day.
      const storage::TPlayer* player =
          side->Players[i] ? organization.GetDataDisk().GetPlayerById(side->Players[i]->GetId()) : nullptr;
      if (!player || !status || !stats) continue;

      auto& record = result.Records.emplace_back(GetCurrentRecord(schedule, *player));
      const RPlayerGame game{*player, GetConditionBefore(schedule, team, *player, *status, day, record.GamesPlayed),
                             *status, *stats};
      const auto source = TPlayerUpdate(record, game, day, schedule.GetSeasonSettings(), random).Run();
      if (!source) continue;
      result.Injuries.push_back({.Player = record.Player,
                                 .Team = team.GetId(),
                                 .UsageRole = record.UsageRole,
                                 .FirstDay = static_cast<std::int16_t>(day),
                                 .Length = record.RestrictionLength,
                                 .Source = *source});
    }
  }
  return result;
}

const storage::TTeam* FindTeamOfPlayer(const storage::TOrganization& organization, storage::TPlayerId player) {
  std::vector<storage::TTeam*> teams = organization.GetTeamsOfPlayer(player);
  if (teams.empty() && organization.HasFarm()) teams = organization.GetPartner()->GetTeamsOfPlayer(player);
  return teams.empty() ? nullptr : teams.front();
}

}  // namespace season
