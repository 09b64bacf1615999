#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

namespace engine {

namespace {

constexpr int Strikeout = 13;

bool IsFly(int result) {
  return result >= 30 && result <= 32;
}
bool IsEarlyResult(int result) {
  return result >= 36 && result <= 41;
}

bool HasSecondColumn(const storage::RPlayerRecord& card) {
  return card.SecondColumn[0] > 0;
}

bool HasHomeRun(const storage::RPlayerRecord& card) {
  const auto holds = [](const auto& column) { return std::ranges::find(column, 1) != column.end(); };
  return holds(card.CardResults) || holds(card.SecondColumn);
}

// Cards with two columns mean something else by some of their extra-base hits.
int RemapForSecondColumn(int baseSituation, int result) {
  if ((baseSituation == 1 && result == 6) || (baseSituation == 5 && result == 2)) return 5;
  return baseSituation == 3 && result == 6 ? 4 : result;
}

// The results 15 to 23 go to a fielder. The bases keep one or two of them as rolled (bit 0 stands for 15); the others
// are drawn anew.
int RedrawChance(int baseSituation, int result, platform::TRandom& random) {
  constexpr std::array<unsigned, 8> kept = {0, 0x002, 0x040, 0x020, 0x010, 0x004, 0x081, 0x008};
  constexpr std::array<int, 9> weights = {1, 1, 1, 2, 1, 2, 1, 2, 1};
  const auto isKept = [&](int index) { return (kept[static_cast<std::size_t>(baseSituation)] >> index & 1) != 0; };
  if (isKept(result - 15)) return result;

  int sum = 0;
  for (int i = 0; i < 9; ++i) sum += isKept(i) ? 0 : weights[static_cast<std::size_t>(i)];
  int drawn = random.Draw(sum);
  for (int i = 0;; ++i) {
    if (isKept(i)) continue;
    drawn -= weights[static_cast<std::size_t>(i)];
    if (drawn < 0) return 15 + i;
  }
}

int RedrawEarlyResult(platform::TRandom& random) {
  constexpr std::array<int, 10> results = {36, 36, 37, 38, 39, 39, 40, 40, 40, 41};
  return results[static_cast<std::size_t>(random.Draw(10))];
}

// What the table of pitchers says to a batter's result: 0 keeps it, 1 to 42 take its place, the rest depends on the
// pitcher's home run marks.
int ApplyPitcher(int verdict, int result, bool hasHomeRun, const TPlayerGameStatus& pitcher) {
  using enum TCardSymbol;
  const bool gives = hasHomeRun;  // an easy home run needs a batter who can hit one
  switch (verdict) {
    case 43:
      return gives && (pitcher.Has(M) || pitcher.Has(L)) ? 1 : result;
    case 44:
      return gives && pitcher.Has(M) ? 1 : result;
    case 45:
      return gives && pitcher.Has(L) ? 1 : result;
    case 46:
      return pitcher.Has(G) || pitcher.Has(H) ? 6 : result;
    case 47:
      return pitcher.Has(H) ? 6 : result;
    case 48:
      return pitcher.Has(G) ? 6 : result;
    default:
      return verdict >= 1 && verdict <= 42 ? verdict : result;
  }
}

// The results that a wind blowing in can hold back: those that are home runs with these runners on.
bool CanWindHold(int baseSituation, int result) {
  constexpr auto bits = [](auto... results) { return ((1u << results) | ...); };
  constexpr std::array<unsigned, 8> held = {bits(1),       bits(1, 3, 6), bits(1, 4), bits(1),
                                            bits(1, 3, 5), bits(1, 2, 4), bits(1, 5), bits(1, 5)};
  return result < 32 && (held[static_cast<std::size_t>(baseSituation)] >> result & 1) != 0;
}

// What fielders of a position have in common is taken off their rating before it is looked up.
int GetFieldingClass(TPosition position, int rating) {
  constexpr std::array<int, 10> bases = {0, 0, 4, 0, 4, 2, 5, 0, 0, 0};
  const int fieldingClass = rating - bases[static_cast<std::size_t>(position)];
  if (fieldingClass < 0 || fieldingClass > 5) throw std::out_of_range("BBE Invalid fielding rating.");
  return fieldingClass;
}

int GetTeamClass(int rating, int good, int best) {
  return rating < good ? 1 : rating < best ? 2 : 3;
}

}  // namespace

void TBaseballEngineExecutor::PreparePitcherForPlay() {
  TPlayerGameStatus& pitcher = EditCard(FFieldingSide).EditStatus(FPlay.Pitcher);
  const storage::TPlayerStats& line = GetPlayerGameStats(*this, FFieldingSide, FPlay.Pitcher);
  const storage::RPlayerRecord& batter = GetBatterCard();
  const storage::THand hand = GetCardOf(FFieldingSide, FPlay.Pitcher).Throws;

  pitcher.RestingGrade = pitcher.PlayGrade;
  NotifyDefenseChange(0, 1);
  int grade = pitcher.PlayGrade;
  if (line.StartingPosition() != TPosition::Pitcher || line.Now.Record.EarnedRuns > 0) {
    grade = std::max(1, grade - pitcher.Fatigue);
  }
  // With runners on first and third every pitcher throws from the stretch.
  if (FStretch && FPABaseSituation != FirstAndThird) grade = std::max(1, grade - 2);
  const bool isInTrouble = FPABaseSituation != 0 || FOuts > 0 || FInnings.back().Of(FBattingSide).Runs > 0;
  if (pitcher.EntryBoost && isInTrouble) grade = std::min(20, grade + 5);
  if (hand == batter.Bats || hand == storage::THand::Both) grade = std::min(30, grade + batter.PlatoonRating);

  constexpr std::array<std::int8_t, 40> form = {3, 2, 2, 2, 1, 1, 1, 1, 1, 1, 0,  0,  0,  0,  0,  0,  0,  0,  0,  0,
                                                0, 0, 0, 0, 0, 0, 0, 0, 0, 0, -1, -1, -1, -1, -1, -1, -2, -2, -2, -3};
  grade += form[static_cast<std::size_t>(FRandom.Draw(40))];
  pitcher.PlayGrade = static_cast<std::uint8_t>(std::clamp(grade, 1, 30));
}

void TBaseballEngineExecutor::ExpireOffensivePlay() {
  const bool expires = FOffensivePlay == TOffensivePlay::Bunt ? FRandom.Draw(200) == 100
                       : FOffensivePlay == TOffensivePlay::HitAndRun || FOffensivePlay == TOffensivePlay::Steal
                           ? FRandom.Draw(100) == 50
                           : false;
  if (expires) FOffensivePlay = TOffensivePlay::SwingAway;
}

void TBaseballEngineExecutor::RollPlateAppearance() {
  FCardOverridden = false;
  FBallparkChangedResult = false;
  FPlay.CardResult = FPlay.FieldingGrade = FPlay.RunningResult = RPlay::NoResult;
  const int play = static_cast<int>(FOffensivePlay);
  if (FOffensivePlay == TOffensivePlay::IntentionalWalk || FOffensivePlay == TOffensivePlay::Steal) {
    LoadPlayBlock(FTables.GetInitialBlock(FPABaseSituation, play));
    return;
  }
  const RCardRoll roll = RollCard();
  FPlay.CardResult = ApplyBallpark(roll);
  const int fielder = FTables.GetFielderForResult(FPABaseSituation, FPlay.CardResult);
  const bool isMisplaced = fielder >= 1 && fielder <= 9 && IsOutOfPosition(static_cast<TPosition>(fielder));
  FPlay.FieldingGrade = isMisplaced ? 2 : RollFieldingGrade(fielder);
  LoadPlayBlock(FTables.GetBattingOutcomeBlock(play, FPABaseSituation, FPlay.CardResult, FPlay.FieldingGrade));
}

TBaseballEngineExecutor::RCardRoll TBaseballEngineExecutor::RollCard() {
  const storage::RPlayerRecord& card = GetBatterCard();
  const TPlayerGameStatus& batter = GetPlayerGameStatus(*this, FBattingSide, FPlay.Batter);

  // A batter behind in the count strikes out more often, and so does a tired one.
  const auto strikeouts = static_cast<int>(std::ranges::count(card.CardResults, Strikeout));
  int range = Dice + strikeouts * 40 * std::max(0, FStrikes - FBalls) / 100;
  if (batter.Condition) range += batter.Condition->Batting;
  const int rolled = FRandom.Draw(std::max(1, range));
  if (rolled >= Dice) return {Strikeout, rolled + 1};

  const bool isForced = FForced.Card && FRandom.Draw(2) == 0;
  int result = isForced ? *FForced.Card : card.CardResults[static_cast<std::size_t>(rolled)];
  result = ResolveCardResult(result, false);
  if (result != 0) return {result, rolled + 1};

  // A 0 sends the roll to the second column. Where that holds nothing it is an out.
  if (std::ranges::all_of(card.SecondColumn, [](int cell) { return cell == 0; })) return {Strikeout, 0};
  while (result == 0) {
    result = ResolveCardResult(card.SecondColumn[static_cast<std::size_t>(FRandom.Draw(Dice))], true);
  }
  return {result, 0};
}

int TBaseballEngineExecutor::ResolveCardResult(int result, bool fromSecondColumn) {
  if (IsEarlyResult(result)) return RedrawEarlyResult(FRandom);
  if (result >= 15 && result <= 23) return RedrawChance(FPABaseSituation, result, FRandom);
  if ((result < 1 || result > 12) && result != 35) return result;

  const storage::RPlayerRecord& card = GetBatterCard();
  if (HasSecondColumn(card)) result = RemapForSecondColumn(FPABaseSituation, result);
  if (fromSecondColumn && (result == 7 || result == 8 || result == 11)) return result;
  const TPlayerGameStatus& pitcher = GetPitcherStatus();
  const int verdict = FTables.GetPitcherCardResult(FPABaseSituation, result, pitcher.PlayGrade);
  FCardOverridden = verdict != 0;
  return verdict == 0 ? result : ApplyPitcher(verdict, result, HasHomeRun(card), pitcher);
}

int TBaseballEngineExecutor::ApplyBallpark(const RCardRoll& roll) {
  // Three cells of a card hold the long flies.
  const bool isLongFly = IsFly(roll.Result) && (roll.Cell == 4 || roll.Cell == 16 || roll.Cell == 28);
  const bool carries = isLongFly && (HasHomeRun(GetBatterCard()) ? RollHomeRunChance() : RollLongShot());
  const int effect = FPark.PlayRating;
  if (!FRules.BallparkEffects || FOffensivePlay != TOffensivePlay::SwingAway || effect == 0) return roll.Result;

  const bool matters = effect > 0 ? carries : CanWindHold(FPABaseSituation, roll.Result);
  if (!matters) return roll.Result;
  if (std::abs(effect) > 40) throw std::runtime_error("BBE Invalid Wind Strength.");

  // The home side knows its park.
  const bool visits = FBattingSide == TSide::Visitors;
  if (effect > 0) {
    if (FRandom.Draw(Dice) >= (visits ? 28 : 16) || FRandom.Draw(Dice) >= effect) return roll.Result;
    FBallparkChangedResult = true;
    return 1;
  }
  if (FRandom.Draw(Dice) >= (visits ? 33 : 18)) return roll.Result;
  const int dice = FRandom.Draw(Dice);
  if (!RollWindCheck() || dice >= -effect) return roll.Result;
  FBallparkChangedResult = true;
  return 30 + dice % 3;
}

bool TBaseballEngineExecutor::RollLongShot() {
  return FRandom.Draw(Dice) == 34 && FRandom.Draw(Dice) == 34;
}

RSeasonPower TBaseballEngineExecutor::GetSeasonPower(TSide side, TRosterIndex player) const {
  const auto find = [&](statistics::TStatId statistic) {
    return FStatistics.FindPlayerStat(side, player, statistics::TStatSource::sdsDD, statistic).value_or(0);
  };
  return {find(statistics::TStatId::aidbHR), find(statistics::TStatId::aidbPA)};
}

bool TBaseballEngineExecutor::RollHomeRunChance() {
  const RSeasonPower season = GetSeasonPower(FBattingSide, FPlay.Batter);
  if (season.HomeRuns <= 0 || season.PlateAppearances < 36) return RollLongShot();
  const int rate = season.HomeRuns * 1296 / season.PlateAppearances;
  return FRandom.Draw(108) < (rate < 36 ? rate : (rate - 36) / 2 + 36);
}

// A wind that holds back any fly gives way to the strongest hitters now and then.
bool TBaseballEngineExecutor::RollWindCheck() {
  const RSeasonPower season = GetSeasonPower(FBattingSide, FPlay.Batter);
  if (season.HomeRuns < 1 || season.PlateAppearances < 36) return true;
  const int rate = season.HomeRuns * 3600 / season.PlateAppearances;
  return rate < 100 || FRandom.Draw(300) < (rate > 300 ? 267 : 300 - (rate - 100) / 2);
}

void TBaseballEngineExecutor::ResolveRunningResult() {
  if (!IsEarlyResult(FPlay.CardResult)) FPlay.CardResult = RedrawEarlyResult(FRandom);
  const bool isForced = FForced.Running && FRandom.Draw(2) == 0;
  FPlay.RunningResult = isForced ? *FForced.Running
                                 : FTables.GetRunningResult(FPABaseSituation, FRandom.Draw(Dice) + 1, FPlay.CardResult);

  // 12 to 15 are infielders who charge a bunt, else outfielders.
  const bool bunts = FOffensivePlay == TOffensivePlay::Bunt;
  int fielder = FTables.GetRunningFielder(FPABaseSituation, FPlay.RunningResult);
  if (fielder == 12) fielder = bunts ? 5 : 7;
  if (fielder == 13) fielder = bunts ? 1 : 8;
  if (fielder == 14) fielder = bunts ? 3 : 9;
  if (fielder == 15) fielder = bunts ? 2 : 8;
  FPlay.FieldingGrade = RollFieldingGrade(fielder);
  LoadPlayBlock(FTables.GetRunningOutcomeBlock(static_cast<int>(FOffensivePlay), FPABaseSituation, FPlay.RunningResult,
                                               FPlay.FieldingGrade));
}

// 10 stands for the infield, 11 for the whole defence.
int TBaseballEngineExecutor::RollFieldingGrade(int fielder) {
  const TLineupCard& card = GetCard(FFieldingSide);
  int fieldingClass = 0;
  if (fielder >= 1 && fielder <= 9) {
    const auto position = static_cast<TPosition>(fielder);
    fieldingClass = GetFieldingClass(position, GetFieldingRating(position));
  } else if (fielder == 10) {
    fieldingClass = GetTeamClass(card.GetInfieldRating(), 30, 35);
  } else if (fielder == 11) {
    fieldingClass = GetTeamClass(card.GetDefenseRating(), 36, 41);
  }
  if (fieldingClass == 0) return 2;
  const int dice = FRandom.Draw(Dice);
  if (dice < TTables::GetFieldingThreshold(fieldingClass, fielder, 0)) return 0;
  return dice < TTables::GetFieldingThreshold(fieldingClass, fielder, 1) ? 1 : 2;
}

bool TBaseballEngineExecutor::IsOutOfPosition(TPosition position) const {
  const auto& ratings = GetFielderCard(position).FieldingRatings;
  const auto isRated = [&](int kind) { return ratings[static_cast<std::size_t>(kind - 1)] != 0; };
  const int kind = std::min(ToInt(position), 7);
  if (isRated(kind)) return false;

  // Second baseman and shortstop can do each other's work, and the third baseman's.
  return kind < 4 || kind > 6 || (!isRated(ToInt(TPosition::SecondBase)) && !isRated(ToInt(TPosition::Shortstop)));
}

void TBaseballEngineExecutor::SettlePitcherFatigue() {
  TPlayerGameStatus& pitcher = EditCard(FFieldingSide).EditStatus(FPlay.Pitcher);
  pitcher.PlayGrade = pitcher.RestingGrade;
  if (FPlay.PAComplete) pitcher.MustFaceBatter = pitcher.EntryBoost = false;

  const auto lower = [&] {
    pitcher.PlayGrade = pitcher.RestingGrade = pitcher.PlayGrade > 5 ? pitcher.PlayGrade - 5 : 1;
    NotifyDefenseChange(0, 1);
  };
  const int earnedRuns = FHalf.EarnedRuns + pitcher.LastEarnedRuns[0] + pitcher.LastEarnedRuns[1];
  if (earnedRuns >= 5 && pitcher.GradeMayDrop) {
    if (pitcher.PlayGrade <= 5) pitcher.CanRecover = false;
    pitcher.LastEarnedRuns[0] = pitcher.LastEarnedRuns[1] = 0;
    FHalf.EarnedRuns = 0;
    pitcher.CleanInnings = -1;
    lower();
  }

  const bool hasCondition = pitcher.Condition && pitcher.Condition->Grades != storage::TPitchingGrades::None;
  const int battersFaced = PitcherRecord().BattersFaced;
  if (hasCondition && battersFaced >= pitcher.BattersLimit && FPlay.BatterReached) {
    if (++pitcher.Wear % 2 == 0) return;
    if (pitcher.PlayGrade <= 5) {
      using enum TCardSymbol;
      pitcher.CardSymbols =
          static_cast<std::uint16_t>(M) | static_cast<std::uint16_t>(L) | static_cast<std::uint16_t>(W);
    }
    pitcher.CanRecover = false;
    lower();
  }
}

}  // namespace engine
