#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

namespace engine {

namespace {

// Beside the nine positions, the tables name these as the fielder of a ball.
constexpr int Infield = 10, WholeDefense = 11;
constexpr int FirstBuntFielder = 12;  // and the next ones: an infielder who charges a bunt, else an outfielder
constexpr struct {
  TPosition OnBunt, Otherwise;
} BuntFielders[] = {{TPosition::ThirdBase, TPosition::LeftField},
                    {TPosition::Pitcher, TPosition::CenterField},
                    {TPosition::FirstBase, TPosition::RightField},
                    {TPosition::Catcher, TPosition::CenterField}};

bool IsPosition(int fielder) {
  return fielder >= 1 && fielder <= FielderCount;
}

bool IsFly(int result) {
  return result >= card::FirstFly && result <= card::LastFly;
}
bool IsEarlyResult(int result) {
  return result >= card::FirstEarlyResult && result <= card::LastEarlyResult;
}

bool HasSecondColumn(const storage::RPlayerRecord& batter) {
  return batter.SecondColumn[0] > 0;
}

bool HasHomeRun(const storage::RPlayerRecord& batter) {
  const auto holds = [](const auto& column) { return std::ranges::find(column, card::HomeRun) != column.end(); };
  return holds(batter.CardResults) || holds(batter.SecondColumn);
}

// Cards with two columns mean something else by some of their extra-base hits.
int RemapForSecondColumn(TBaseSituation bases, int result) {
  if ((bases == TBaseSituation::Third && result == card::Double6) ||
      (bases == TBaseSituation::FirstAndSecond && result == card::Triple)) {
    return card::Double5;
  }
  return bases == TBaseSituation::Loaded && result == card::Double6 ? card::Double4 : result;
}

// Each base situation keeps one or two of the fielders' chances as rolled (bit 0 stands for the first); the others are
// drawn again.
int RedrawChance(TBaseSituation bases, int result, platform::TRandom& random) {
  constexpr std::array<unsigned, 8> kept = {0, 0x002, 0x040, 0x020, 0x010, 0x004, 0x081, 0x008};
  constexpr std::array<int, 9> weights = {1, 1, 1, 2, 1, 2, 1, 2, 1};
  const auto isKept = [&](int index) { return (kept[ToInt(bases)] >> index & 1) != 0; };
  if (isKept(result - card::FirstChance)) return result;

  int sum = 0;
  for (int i = 0; i < std::ssize(weights); ++i) sum += isKept(i) ? 0 : weights[static_cast<std::size_t>(i)];
  int drawn = random.Draw(sum);
  for (int i = 0;; ++i) {
    if (isKept(i)) continue;
    drawn -= weights[static_cast<std::size_t>(i)];
    if (drawn < 0) return card::FirstChance + i;
  }
}

int RedrawEarlyResult(platform::TRandom& random) {
  constexpr std::array<int, 10> results = {36, 36, 37, 38, 39, 39, 40, 40, 40, 41};
  return results[static_cast<std::size_t>(random.Draw(10))];
}

// The table of pitchers keeps a batter's result, names another, or leaves it to the marks on the pitcher's card.
enum TPitchersVerdict : int {
  Unchanged = 0,
  HomeRunIfMOrL = 43,
  HomeRunIfM,
  HomeRunIfL,
  DoubleIfGOrH,
  DoubleIfH,
  DoubleIfG
};

// An easy home run needs a batter who can hit one.
int ApplyPitcher(int verdict, int result, bool hasHomeRun, const TPlayerGameStatus& pitcher) {
  using enum TCardSymbol;
  switch (verdict) {
    case HomeRunIfMOrL: return hasHomeRun && (pitcher.Has(M) || pitcher.Has(L)) ? card::HomeRun : result;
    case HomeRunIfM: return hasHomeRun && pitcher.Has(M) ? card::HomeRun : result;
    case HomeRunIfL: return hasHomeRun && pitcher.Has(L) ? card::HomeRun : result;
    case DoubleIfGOrH: return pitcher.Has(G) || pitcher.Has(H) ? card::Double6 : result;
    case DoubleIfH: return pitcher.Has(H) ? card::Double6 : result;
    case DoubleIfG: return pitcher.Has(G) ? card::Double6 : result;
    default: return verdict != Unchanged && verdict <= card::LastResult ? verdict : result;
  }
}

// The results that a wind blowing in can hold back: those that are home runs with these runners on.
bool CanWindHold(TBaseSituation bases, int result) {
  using namespace card;
  constexpr auto bits = [](auto... results) { return ((1u << results) | ...); };
  constexpr std::array<unsigned, 8> held = {
      bits(HomeRun),          bits(HomeRun, Double3, Double6), bits(HomeRun, Double4),
      bits(HomeRun),          bits(HomeRun, Double3, Double5), bits(HomeRun, Triple, Double4),
      bits(HomeRun, Double5), bits(HomeRun, Double5)};
  return result < 32 && (held[ToInt(bases)] >> result & 1) != 0;
}

// The part of a rating that all fielders of a position share is taken off before it is looked up.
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
  TPlayerGameStatus& pitcher = EditLineupCard(FFieldingSide).EditStatus(FPlay.Pitcher);
  const storage::TPlayerStats& line = GetPlayerGameStats(*this, FFieldingSide, FPlay.Pitcher);
  const storage::RPlayerRecord& batter = GetBatterCard();
  const storage::THand hand = GetCardOf(FFieldingSide, FPlay.Pitcher).Throws;

  pitcher.RestingGrade = pitcher.PlayGrade;
  NotifyFielderChanged(TPosition::Pitcher);
  int grade = pitcher.PlayGrade;
  if (line.StartingPosition() != TPosition::Pitcher || line.Now.Record.EarnedRuns > 0) {
    grade = std::max(1, grade - pitcher.Fatigue);
  }
  // With runners on first and third every pitcher throws from the stretch.
  if (FStretch && FPABaseSituation != TBaseSituation::FirstAndThird) grade = std::max(1, grade - 2);
  const bool isInTrouble =
      FPABaseSituation != TBaseSituation::Empty || FOuts > 0 || FInnings.back().Of(FBattingSide).Runs > 0;
  if (pitcher.EntryBoost && isInTrouble) grade = std::min(TopGrade, grade + GradeStep);
  if (hand == batter.Bats || hand == storage::THand::Both) grade = std::min(MaxGrade, grade + batter.PlatoonRating);

  constexpr std::array<std::int8_t, 40> form = {3, 2, 2, 2, 1, 1, 1, 1, 1, 1, 0,  0,  0,  0,  0,  0,  0,  0,  0,  0,
                                                0, 0, 0, 0, 0, 0, 0, 0, 0, 0, -1, -1, -1, -1, -1, -1, -2, -2, -2, -3};
  grade += form[static_cast<std::size_t>(FRandom.Draw(40))];
  pitcher.PlayGrade = static_cast<std::uint8_t>(std::clamp(grade, 1, MaxGrade));
}

// Now and then a sign is missed.
void TBaseballEngineExecutor::ExpireOffensivePlay() {
  const bool isRunnersSign = FOffensivePlay == TOffensivePlay::HitAndRun || FOffensivePlay == TOffensivePlay::Steal;
  if (!isRunnersSign && FOffensivePlay != TOffensivePlay::Bunt) return;
  const int signsPerMiss = isRunnersSign ? 100 : 200;
  if (FRandom.Draw(signsPerMiss) == signsPerMiss / 2) FOffensivePlay = TOffensivePlay::SwingAway;
}

void TBaseballEngineExecutor::RollPlateAppearance() {
  FCardOverridden = false;
  FBallparkChangedResult = false;
  FPlay.CardResult = FPlay.RunningResult = RPlay::NoResult;
  FPlay.FieldingGrade = TFieldingGrade::None;
  if (FOffensivePlay == TOffensivePlay::IntentionalWalk || FOffensivePlay == TOffensivePlay::Steal) {
    LoadPlayBlock(FTables.GetInitialBlock(FPABaseSituation, FOffensivePlay));
    return;
  }
  const RCardRoll roll = RollCard();
  FPlay.CardResult = ApplyBallpark(roll);
  const int fielder = FTables.GetFielderForResult(FPABaseSituation, FPlay.CardResult);
  const bool isMisplaced = IsPosition(fielder) && IsOutOfPosition(static_cast<TPosition>(fielder));
  FPlay.FieldingGrade = isMisplaced ? TFieldingGrade::Poor : RollFieldingGrade(fielder);
  LoadPlayBlock(
      FTables.GetBattingOutcomeBlock(FOffensivePlay, FPABaseSituation, FPlay.CardResult, FPlay.FieldingGrade));
}

TBaseballEngineExecutor::RCardRoll TBaseballEngineExecutor::RollCard() {
  const storage::RPlayerRecord& record = GetBatterCard();
  const TPlayerGameStatus& batter = GetPlayerGameStatus(*this, FBattingSide, FPlay.Batter);

  // A batter behind in the count strikes out more often, and so does a tired one.
  const auto strikeouts = static_cast<int>(std::ranges::count(record.CardResults, card::Strikeout));
  int range = Dice + strikeouts * 40 * std::max(0, FStrikes - FBalls) / 100;
  if (batter.Condition) range += batter.Condition->Batting;
  const int rolled = FRandom.Draw(std::max(1, range));
  if (rolled >= Dice) return {card::Strikeout, rolled + 1};

  const bool isForced = FForced.Card && FRandom.Draw(2) == 0;
  int result = isForced ? *FForced.Card : record.CardResults[static_cast<std::size_t>(rolled)];
  result = ResolveCardResult(result, false);
  if (result != card::SecondColumn) return {result, rolled + 1};

  // With no result in the second column, the dice would roll forever: the batter is out.
  if (std::ranges::all_of(record.SecondColumn, [](int cell) { return cell == card::SecondColumn; }))
    return {card::Strikeout, 0};
  while (result == card::SecondColumn) {
    result = ResolveCardResult(record.SecondColumn[static_cast<std::size_t>(FRandom.Draw(Dice))], true);
  }
  return {result, 0};
}

int TBaseballEngineExecutor::ResolveCardResult(int result, bool fromSecondColumn) {
  if (IsEarlyResult(result)) return RedrawEarlyResult(FRandom);
  if (result >= card::FirstChance && result <= card::LastChance) return RedrawChance(FPABaseSituation, result, FRandom);
  if ((result < card::HomeRun || result > card::LastGradedResult) && result != card::GradedOut) return result;

  const storage::RPlayerRecord& record = GetBatterCard();
  if (HasSecondColumn(record)) result = RemapForSecondColumn(FPABaseSituation, result);
  // The pitcher can't take these singles away from the second column.
  if (fromSecondColumn && (result == card::LongSingle || result == card::SingleToLeft || result == card::SingleToRight))
    return result;
  const TPlayerGameStatus& pitcher = GetPitcherStatus();
  const int verdict = FTables.GetPitcherCardResult(FPABaseSituation, result, pitcher.PlayGrade);
  FCardOverridden = verdict != Unchanged;
  return ApplyPitcher(verdict, result, HasHomeRun(record), pitcher);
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
    return card::HomeRun;
  }
  if (FRandom.Draw(Dice) >= (visits ? 33 : 18)) return roll.Result;
  const int dice = FRandom.Draw(Dice);
  if (!RollWindCheck() || dice >= -effect) return roll.Result;
  FBallparkChangedResult = true;
  return card::FirstFly + dice % 3;
}

bool TBaseballEngineExecutor::RollLongShot() {
  constexpr int lucky = 34;  // one throw of the 36, twice in a row
  return FRandom.Draw(Dice) == lucky && FRandom.Draw(Dice) == lucky;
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

  int fielder = FTables.GetRunningFielder(FPABaseSituation, FPlay.RunningResult);
  if (const int index = fielder - FirstBuntFielder; index >= 0 && index < std::ssize(BuntFielders)) {
    fielder =
        ToInt(FOffensivePlay == TOffensivePlay::Bunt ? BuntFielders[index].OnBunt : BuntFielders[index].Otherwise);
  }
  FPlay.FieldingGrade = RollFieldingGrade(fielder);
  LoadPlayBlock(
      FTables.GetRunningOutcomeBlock(FOffensivePlay, FPABaseSituation, FPlay.RunningResult, FPlay.FieldingGrade));
}

TFieldingGrade TBaseballEngineExecutor::RollFieldingGrade(int fielder) {
  const TLineupCard& lineup = GetLineupCard(FFieldingSide);
  int fieldingClass = 0;
  if (IsPosition(fielder)) {
    const auto position = static_cast<TPosition>(fielder);
    fieldingClass = GetFieldingClass(position, GetFieldingRating(position));
  } else if (fielder == Infield) {
    fieldingClass = GetTeamClass(lineup.GetInfieldRating(), 30, 35);
  } else if (fielder == WholeDefense) {
    fieldingClass = GetTeamClass(lineup.GetDefenseRating(), 36, 41);
  }
  using enum TFieldingGrade;
  if (fieldingClass == 0) return Poor;
  const int dice = FRandom.Draw(Dice);
  if (dice < TTables::GetFieldingThreshold(fieldingClass, fielder, Good)) return Good;
  return dice < TTables::GetFieldingThreshold(fieldingClass, fielder, Fair) ? Fair : Poor;
}

bool TBaseballEngineExecutor::IsOutOfPosition(TPosition position) const {
  const auto& ratings = GetFielderCard(position).FieldingRatings;
  const auto isRated = [&](TPosition at) { return ratings[static_cast<std::size_t>(ToInt(at) - 1)] != 0; };
  if (isRated(std::min(position, TPosition::LeftField))) return false;  // the outfield has one rating

  // Second baseman and shortstop can do each other's work, and the third baseman's.
  const bool canBeCovered = position >= TPosition::SecondBase && position <= TPosition::Shortstop;
  return !canBeCovered || (!isRated(TPosition::SecondBase) && !isRated(TPosition::Shortstop));
}

void TBaseballEngineExecutor::SettlePitcherFatigue() {
  TPlayerGameStatus& pitcher = EditLineupCard(FFieldingSide).EditStatus(FPlay.Pitcher);
  pitcher.PlayGrade = pitcher.RestingGrade;
  if (FPlay.PAComplete) pitcher.MustFaceBatter = pitcher.EntryBoost = false;

  const auto lower = [&] {
    pitcher.PlayGrade = pitcher.RestingGrade = pitcher.PlayGrade > GradeStep ? pitcher.PlayGrade - GradeStep : 1;
    NotifyFielderChanged(TPosition::Pitcher);
  };
  constexpr int tooManyRuns = 5;  // in this inning and the two before it
  const int earnedRuns = FHalf.EarnedRuns + pitcher.LastEarnedRuns[0] + pitcher.LastEarnedRuns[1];
  if (earnedRuns >= tooManyRuns && pitcher.GradeMayDrop) {
    if (pitcher.PlayGrade <= GradeStep) pitcher.CanRecover = false;
    pitcher.LastEarnedRuns[0] = pitcher.LastEarnedRuns[1] = 0;
    FHalf.EarnedRuns = 0;
    pitcher.CleanInnings = -1;
    lower();
  }

  const bool hasCondition = pitcher.Condition && pitcher.Condition->Grades != storage::TPitchingGrades::None;
  const int battersFaced = PitcherRecord().BattersFaced;
  if (hasCondition && battersFaced >= pitcher.BattersLimit && FPlay.BatterReached) {
    if (++pitcher.Wear % 2 == 0) return;
    if (pitcher.PlayGrade <= GradeStep) {
      using enum TCardSymbol;
      pitcher.CardSymbols =
          static_cast<std::uint16_t>(M) | static_cast<std::uint16_t>(L) | static_cast<std::uint16_t>(W);
    }
    pitcher.CanRecover = false;
    lower();
  }
}

}  // namespace engine
