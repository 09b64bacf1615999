#include "storage/season/InjuryRecord.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "platform/Clamp.h"

namespace storage {

namespace {

constexpr int NeverPlayed = 32767;  // as days of rest
constexpr int NoLimit = 127;        // of batters, where it is kept in a signed byte
constexpr int SpentReadiness = -6;  // of who has used up his allowance

// Indexes may come from damaged files.
template <class T, std::size_t N, class TIndex>
const T& Pick(const std::array<T, N>& table, TIndex index) {
  return table[std::min(static_cast<std::size_t>(std::max(0, static_cast<int>(index))), N - 1)];
}

// A half goes to the even neighbor.
int Nearest(double value) {
  return platform::ClampToInt(std::nearbyint(value));
}

std::int8_t ToByte(int value) {
  return static_cast<std::int8_t>(std::clamp(value, -127, 127));
}

using TLimits = std::array<std::uint8_t, 10>;
constexpr std::uint8_t Any = TPlayerAPMStatus::NoBattersLimit;

// Batters a rested pitcher may face: for the starting durabilities 0 to 4, then from 6 for the relief durabilities 1
// to 3.
constexpr std::array<TLimits, 4> BattersLimits = {{
    {39, 36, 35, 34, 33, Any, 18, 14, 10, Any},
    {42, 40, 38, 36, 34, Any, 18, 14, 10, Any},
    {42, 40, 38, 36, 34, Any, 18, 14, 10, Any},
    {45, 45, 45, 45, 45, Any, 20, 20, 20, Any},
}};

std::uint8_t GetStarterLimit(const TPlayer& player, TPitcherDurability durability) {
  return Pick(BattersLimits, durability)[std::min<std::size_t>(player.GetRecord().StartingDurability, 4)];
}

// By injury rating.
using TRecovery = std::array<std::uint8_t, 6>;
constexpr std::array<TRecovery, 4> StarterRecovery = {{
    {11, 10, 9, 8, 7, 6},
    {12, 11, 9, 8, 7, 6},
    {13, 12, 10, 9, 8, 7},
    {45, 45, 45, 45, 45, 45},
}};
constexpr std::array<TRecovery, 4> RelieverRecovery = {{
    {7, 6, 5, 4, 3, 2},
    {7, 6, 5, 4, 3, 2},
    {8, 7, 6, 5, 4, 3},
    {20, 20, 20, 20, 20, 20},
}};

// A roster's usage role can't go against the card.
TUsageRole FitToGrades(TUsageRole role, TPitchingGrades grades) {
  const bool starts = role == TUsageRole::Ace || role == TUsageRole::Starter;
  const bool relieves = role >= TUsageRole::LongReliever && role <= TUsageRole::Reliever;
  if (starts && grades == TPitchingGrades::Relief) return TUsageRole::LongReliever;
  if (relieves && grades == TPitchingGrades::Starting) return TUsageRole::Starter;
  return role;
}

int GetBasedOnGames(const RSeasonSettings& settings) {
  return std::max<int>(80, settings.AIMBasedOnGames);
}

TUsageRole GetPitcherRole(const TPlayer& player, int basedOnGames) {
  const RPitchingRecord& season = player.GetSeasonStats()->Pitching;
  if (player.GetSeasonStats()->Batting.PitchingRecord == 0) return TUsageRole::Starter;
  const double games = basedOnGames;
  const double startsPerGame = static_cast<double>(season.GamesStarted) / std::max<int>(1, season.Games);
  const double startsPerTeamGame = season.GamesStarted / games;
  if (player.GetRecord().StartingGrade > 0 && (startsPerGame >= 0.5 || startsPerTeamGame >= 0.08)) {
    return startsPerTeamGame > 0.12 ? TUsageRole::Ace : TUsageRole::Starter;
  }
  const int relieved = season.Games - season.GamesStarted;
  if (relieved <= 0) return TUsageRole::Reliever;
  const double outsPerGame = static_cast<double>(std::max(0, season.Outs - 15 * season.GamesStarted)) / relieved;
  const double decisionsPerGame = static_cast<double>(season.Saves + season.Losses) / relieved;
  if (outsPerGame > 4.5) return TUsageRole::LongReliever;
  return decisionsPerGame <= 0.38 || relieved / games <= 0.2 ? TUsageRole::Reliever : TUsageRole::Closer;
}

void InitPitcher(TPlayerAPMStatus& status, const TPlayer& player, const RSeasonSettings& settings) {
  const RPlayerRecord& card = player.GetRecord();
  const RPitchingRecord& season = player.GetSeasonStats()->Pitching;
  const TPitchingGrades grades = player.GetPitchingRole();
  const int games = GetBasedOnGames(settings);

  status.UsageRole = FitToGrades(GetPitcherRole(player, games), grades);
  const bool starts = status.UsageRole == TUsageRole::Ace || status.UsageRole == TUsageRole::Starter;
  if (starts && grades == TPitchingGrades::Both && 2 * season.GamesStarted <= std::max<int>(1, season.Games)) {
    status.UsageRole = TUsageRole::LongReliever;
  }
  status.BattersLimit = APMBattersFacedLimit(player, settings.PitcherDurability);
  status.Readiness = static_cast<std::int8_t>(status.BattersLimit);

  const double work = season.Outs + season.Hits + season.Walks + season.HitBatsmen;
  const double expected = work * settings.GamesPerTeam / games;
  const bool weak = (grades == TPitchingGrades::Starting && card.StartingGrade <= 2) ||
                    (grades == TPitchingGrades::Relief && card.ReliefGrade <= 5);
  status.Allowance = Nearest(expected) + std::clamp(Nearest((weak ? 0.2 : 0.1) * expected), 5, 125);
}

TUsageRole GetFielderRole(const TPlayer& player, int games, double appearancesPerGame, int basedOnGames) {
  const RPlayerRecord& card = player.GetRecord();
  const auto isRated = [&](TPosition position) {
    return card.FieldingRatings[static_cast<std::size_t>(ToInt(position) - 1)] != 0;
  };
  if (games >= 3 * basedOnGames / 4 || (games >= basedOnGames / 2 && appearancesPerGame >= 3.1)) {
    return TUsageRole::Regular;
  }
  const int places = isRated(TPosition::SecondBase) + isRated(TPosition::ThirdBase) + isRated(TPosition::Shortstop) +
                     (isRated(TPosition::FirstBase) || isRated(TPosition::LeftField));
  if (places >= 3) return TUsageRole::Utility;
  const bool plays = (games >= basedOnGames / 3 && appearancesPerGame >= 3.1) ||
                     (games >= basedOnGames / 2 && appearancesPerGame >= 2.0);
  return card.PlatoonRating >= 3 && plays ? TUsageRole::Platoon : TUsageRole::Reserve;
}

bool IsIdleTooLong(const TPlayerAPMStatus& status) {
  constexpr std::array<int, 10> Limits = {0, 12, 11, 10, 7, 5, 4, 5, 5, 5};  // by usage role
  const int marks = std::accumulate(status.RestMarks.begin() + 1, status.RestMarks.end(), 0);
  return marks > Pick(Limits, status.UsageRole);
}

int GetBattersLimit(const TPlayerAPMStatus& status) {
  return std::min<int>(status.BattersLimit, NoLimit);
}

// How many batters he can face after these days of rest.
int APMPitcherCapacity(const TPlayerAPMStatus& status, TPitchingGrades grades, int daysOfRest,
                       TPitcherDurability durability) {
  const int limit = GetBattersLimit(status);
  if (daysOfRest == NeverPlayed || limit == NoLimit) return limit;
  const bool relieves = grades == TPitchingGrades::Relief || grades == TPitchingGrades::Both;
  if (relieves && status.LastPitchingRole != TPitchingGrades::None) grades = status.LastPitchingRole;
  const int recovered = daysOfRest * APMRecoveryTableValue(durability, grades, status.InjuryRating);
  return std::clamp(recovered + status.Readiness, -127, limit);
}

TCondition APMPitcherCondition(const TPlayerAPMStatus& status, TPitchingGrades grades, int readiness, int shareLeft) {
  if (shareLeft <= 0) return TCondition::WornOut;
  if (IsIdleTooLong(status)) return TCondition::Itchy;
  if (grades == TPitchingGrades::None) return TCondition::None;
  const bool starter = grades == TPitchingGrades::Starting;
  if (readiness > (starter ? 32 : 9)) return TCondition::Rested;
  if (readiness >= (starter ? 30 : 1)) return TCondition::Ready;
  return readiness >= (starter ? 20 : -5) ? TCondition::Tired : TCondition::WornOut;
}

// Usage is how much more than expected he has played.
TCondition APMPositionPlayerCondition(const TPlayerAPMStatus& status, int teamGames, int shareLeft, double usage) {
  // The earlier in the season, the less it says. By the team's games up to 10, 20, 40, 80 and later.
  using TRow = std::array<double, 5>;
  constexpr TRow ready = {1.15, 1.1, 1.05, 1.02, 1.0}, available = {1.3, 1.2, 1.1, 1.05, 1.02};
  constexpr TRow tired = {1.45, 1.3, 1.2, 1.1, 1.05}, bushed = {1.6, 1.45, 1.3, 1.2, 1.1};
  const std::size_t part = (teamGames > 10) + (teamGames > 20) + (teamGames > 40) + (teamGames > 80);
  if (shareLeft == 0 || usage > bushed[part]) return TCondition::WornOut;
  if (usage > tired[part]) return TCondition::Bushed;
  if (usage > available[part]) return TCondition::Tired;
  if (IsIdleTooLong(status)) return TCondition::Itchy;
  return usage > ready[part] ? TCondition::Available : TCondition::Ready;
}

// What a tired arm takes off a starting grade.
int APMGradeAdjustment(int readiness) {
  if (readiness < 10) return -25;
  if (readiness < 20) return -15;
  return readiness < 30 ? -5 : 0;
}

void SetGradeAdjustments(RConditionRecord& condition, const RPlayerRecord& card) {
  const auto limit = [](int adjustment, int grade) { return ToByte(std::clamp(grade + adjustment, 1, 30) - grade); };
  RConditionRecord::RPitcher& pitcher = condition.Pitcher;
  const int reliefLoss = pitcher.Readiness > 0 ? 0 : -5;
  switch (condition.Grades) {
    case TPitchingGrades::None: break;
    case TPitchingGrades::Starting:
      pitcher.StartingGrade = pitcher.ReliefGrade = limit(APMGradeAdjustment(pitcher.Readiness), card.StartingGrade);
      break;
    case TPitchingGrades::Relief: pitcher.ReliefGrade = limit(reliefLoss, card.ReliefGrade); break;
    case TPitchingGrades::Both:
      pitcher.StartingGrade = limit(APMGradeAdjustment(pitcher.WorkingReadiness), card.StartingGrade);
      pitcher.ReliefGrade = limit(reliefLoss, card.ReliefGrade);
      break;
  }
}

void BuildPitcher(RConditionRecord& condition, const TPlayerAPMStatus& status, const TPlayer& player,
                  const RSeasonSettings& settings) {
  const TPitcherDurability durability = settings.PitcherDurability;
  RConditionRecord::RPitcher& pitcher = condition.Pitcher;
  pitcher.BattersLimit = status.BattersLimit;
  pitcher.Allowance = status.Allowance;
  pitcher.AllowanceUsed = status.AllowanceUsed;
  pitcher.RecoveryRate =
      static_cast<std::uint8_t>(APMRecoveryTableValue(durability, condition.Grades, status.InjuryRating));

  condition.ShareLeft = 1000;
  if (settings.EnforceBattersFaced && settings.SeasonSegment == TSeasonSegment::RegularSeason) {
    const double left = static_cast<double>(status.Allowance) - status.AllowanceUsed;
    const double share = status.Allowance < 1 ? 0 : left * 1000 / status.Allowance;
    condition.ShareLeft = static_cast<std::int16_t>(Nearest(std::clamp(share, 0.0, 1000.0)));
  }
  const bool spent = settings.EnforceBattersFaced && condition.ShareLeft == 0;
  const int limit = GetBattersLimit(status);
  const int readiness = spent ? SpentReadiness
                        : durability == TPitcherDurability::Century19
                            ? limit
                            : APMPitcherCapacity(status, condition.Grades, condition.DaysOfRest, durability);
  int working = readiness;
  if (!spent && condition.Grades == TPitchingGrades::Relief) {
    working += durability == TPitcherDurability::Late20thCentury ? 14 : 16;
  } else if (!spent && condition.Grades == TPitchingGrades::Both) {
    working = GetStarterLimit(player, durability) - (limit - readiness);
  }
  pitcher.Readiness = pitcher.CarriedReadiness = ToByte(readiness);
  pitcher.WorkingReadiness = ToByte(working);
  condition.Condition = APMPitcherCondition(status, condition.Grades, readiness, condition.ShareLeft);
  SetGradeAdjustments(condition, player.GetRecord());
}

void BuildFielder(RConditionRecord& condition, const TPlayerAPMStatus& status, const RGameDay& when) {
  const double played = status.GamesPlayed;
  int usage = 0;
  if (when.TeamGames > 0) {
    const int slack = (when.TeamGames < 21 ? 3 : 0) + (when.TeamGames < 11 ? 6 : 0);
    const int ofGames = Nearest(played / (when.TeamGames + slack) * 1000);
    const int ofAppearances = Nearest(status.PlateAppearances / 4.3 / when.TeamGames * 1000);
    usage = std::clamp(std::min(ofGames, ofAppearances), 0, 1000);
  }
  const int seasonGames = std::max(1, when.SeasonGames);
  const double share = status.PlayingTime < 100
                           ? 1 - played / (seasonGames * std::max<int>(1, status.PlayingTime) / 100.0)
                           : 1 - std::min<double>(played, seasonGames - 1) / seasonGames;
  condition.ShareLeft = static_cast<std::int16_t>(std::clamp(Nearest(share * 1000), 0, 1000));
  condition.Fielder.ExpectedUsage = std::max<std::int16_t>(1, status.ExpectedUsage);
  condition.Fielder.ActualUsage = static_cast<std::int16_t>(usage);
  condition.Fielder.PlayingTime = status.PlayingTime;
  condition.Condition = APMPositionPlayerCondition(status, when.TeamGames, condition.ShareLeft,
                                                   static_cast<double>(usage) / condition.Fielder.ExpectedUsage);
}

// What being tired costs any player, and a catcher besides.
struct RLosses {
  int Arm = 0, Speed = 0, Batting = 0, Throwing = 0, PassedBalls = 0;
};
RLosses GetLosses(TCondition condition) {
  switch (condition) {
    case TCondition::Tired: return {-4, -3, 4, -2, 1};
    case TCondition::Bushed: return {-6, -6, 8, -4, 1};
    case TCondition::WornOut: return {-8, -8, 15, -6, 2};
    default: return {};
  }
}

void SetFieldingAdjustments(RConditionRecord& condition, const TPlayer& player) {
  constexpr std::array<int, 7> LeastRatings = {1, 5, 2, 5, 3, 6, 1};
  const auto limit = [](int adjustment, int rating, int lowest, int highest) {
    return ToByte(std::clamp(rating + adjustment, lowest, highest) - rating);
  };
  const RPlayerRecord& card = player.GetRecord();
  const RLosses losses = GetLosses(condition.Condition);
  if (player.GetPrimaryPosition() == ToInt(TPosition::Catcher)) {
    condition.Throwing = limit(losses.Throwing, card.ThrowingRating, -4, 6);
    condition.PassedBalls = limit(losses.PassedBalls, card.PassedBallRating, 0, 3);
  }
  condition.Arm = limit(losses.Arm, card.Arm, 0, 99);
  condition.Speed = limit(losses.Speed, card.Speed, 0, 20);
  condition.Batting = ToByte(losses.Batting);
  if (condition.Condition != TCondition::WornOut) return;
  for (std::size_t i = 0; i < LeastRatings.size(); ++i) {
    const int rating = card.FieldingRatings[i];
    if (rating != 0) condition.Fielding[i] = ToByte(std::clamp(LeastRatings[i] - rating, -1, 0));
  }
}

int GetDaysOfRest(const TPlayerAPMStatus& status, int day) {
  if (status.LastGameDay == TPlayerAPMStatus::NoDay) return NeverPlayed;
  return std::max(0, day - status.LastGameDay - 1);
}

}  // namespace

TPlayerAPMStatus APMInitRecord(const TPlayer& player, const RSeasonSettings& settings) {
  TPlayerAPMStatus status;
  status.Player = player.GetId();
  status.InjuryRating = player.GetRecord().InjuryRating;
  status.Readiness = static_cast<std::int8_t>(status.BattersLimit);
  if (!player.GetSeasonStats()) return status;
  if (player.IsPitcher()) {
    InitPitcher(status, player, settings);
  } else {
    APMInitPositionPlayer(status, player, settings);
  }
  return status;
}

void APMInitPositionPlayer(TPlayerAPMStatus& status, const TPlayer& player, const RSeasonSettings& settings,
                           bool fullSeason) {
  const TSeasonStats* season = player.GetSeasonStats();
  if (!season) return;
  const RBattingRecord& batting = season->Batting;
  const int basedOn = GetBasedOnGames(settings);
  const int appearances = batting.AtBats + batting.Walks + batting.HitByPitch;
  const int games = std::max<int>({1, batting.Games, batting.FieldingGames});
  const double perGame = static_cast<double>(appearances) / games;
  status.UsageRole = GetFielderRole(player, games, perGame, basedOn);

  double usage = std::min(static_cast<double>(games) / basedOn, appearances / (4.3 * basedOn));
  switch (status.UsageRole) {
    case TUsageRole::Regular: usage *= 1.02; break;
    case TUsageRole::Utility:
    case TUsageRole::Platoon: usage *= 1.15; break;
    default: usage *= 1.1;
  }
  if (!settings.NoPR930 && season->SluggingAverage() + season->OnBasePercentage() < 0.6) usage = std::max(usage, 0.93);

  const bool partOfSeason = !fullSeason && status.UsageRole == TUsageRole::Regular && games >= basedOn / 3 &&
                            games <= 3 * basedOn / 4 && perGame >= 3.4;
  status.PlayingTime = static_cast<std::int16_t>(partOfSeason ? Nearest(games * 100.0 / basedOn) : 100);
  status.ExpectedUsage =
      static_cast<std::int16_t>(std::min(1000, Nearest(usage * 1000 / (status.PlayingTime / 100.0))));
}

std::uint8_t APMBattersFacedLimit(const TPlayer& player, TPitcherDurability durability) {
  switch (player.GetPitchingRole()) {
    case TPitchingGrades::None: return TPlayerAPMStatus::NoBattersLimit;
    case TPitchingGrades::Starting: return GetStarterLimit(player, durability);
    case TPitchingGrades::Relief:
    case TPitchingGrades::Both: break;
  }
  return Pick(Pick(BattersLimits, durability), 5 + player.GetRecord().ReliefDurability);
}

int APMRecoveryTableValue(TPitcherDurability durability, TPitchingGrades grades, int injuryRating) {
  if (grades == TPitchingGrades::None) return 0;
  const auto& table = grades == TPitchingGrades::Starting ? StarterRecovery : RelieverRecovery;
  return Pick(Pick(table, durability), injuryRating);
}

int APMInjuryDaysLeft(const TPlayerAPMStatus& status, int day) {
  return status.Restriction == TRestriction::None ? -1 : std::max(0, status.RestrictionEnd - day);
}

RConditionRecord APMBuildGameStatus(TPlayerAPMStatus& status, const TPlayer& player, const RGameDay& when,
                                    const RSeasonSettings& settings) {
  RConditionRecord condition;
  condition.Grades = player.GetPitchingRole();
  status.UsageRole = FitToGrades(status.UsageRole, condition.Grades);
  status.InjuryRating = player.GetRecord().InjuryRating;

  condition.UsageRole = status.UsageRole;
  condition.GamesPlayed = static_cast<std::uint16_t>(status.GamesPlayed);
  condition.DaysOfRest = static_cast<std::uint16_t>(GetDaysOfRest(status, when.Day));
  if (const int left = APMInjuryDaysLeft(status, when.Day); left > 0) {
    condition.Restriction = status.Restriction;
    condition.RestrictionDays = static_cast<std::int16_t>(left);
  } else {
    status.HurtInLastGame = 0;
  }
  condition.Durability = settings.PitcherDurability;
  condition.EnforceLimits = settings.EnforceBattersFaced;
  condition.ConsecutiveGames = status.ConsecutiveGames;
  if (IsPositionPlayer(status.UsageRole)) {
    BuildFielder(condition, status, when);
  } else {
    BuildPitcher(condition, status, player, settings);
  }
  SetFieldingAdjustments(condition, player);
  return condition;
}

}  // namespace storage
