// The steps that follow one another until the game waits for a command again.

#include <algorithm>
#include <bitset>
#include <iterator>
#include <utility>

#include "engine/game/Engine.h"
#include "engine/game/SeriesLineup.h"
#include "storage/settings/FieldOptions.h"

namespace engine {

using storage::TSide;

namespace {

// The innings from which a pitcher of each endurance class tires by one step, and by two.
struct REndurance {
  int OneStep, TwoSteps;
};
constexpr int Never = 255;
constexpr REndurance Endurances[] = {{Never, Never}, {9, Never}, {8, 10}, {7, 9}, {7, 8},
                                     {4, 6},         {3, 4},     {3, 3},  {5, 2}, {Never, Never}};
constexpr int MaxFatigue = 30;

constexpr int LongGame = 13, LongPostSeasonGame = 15;  // the inning from which a game is a long one
constexpr int ForfeitRuns = 9;

// How strongly the wind blows on a play: by direction (in, out) and strength 1 to 3, the draws of 100 below which it
// counts 1, 2 and 3.
constexpr int WindLimits[2][3][3] = {{{53, 100, 100}, {44, 92, 99}, {37, 74, 91}},
                                     {{54, 100, 100}, {46, 92, 99}, {39, 75, 91}}};

}  // namespace

void TBaseballEngine::StepGameStart() {
  if (FIsSeries && !LoadSeriesLineups()) {
    FGameState = TGameState::BeforeGame;
    return;
  }
  ResetGame();
  for (const auto& card : FCards) card->StartGame();
  FGameInProgress = true;
  for (const auto& card : FCards) card->RefreshDHInEffect();
  FPark = FNextPark;
  DrawDaysWind();
  FRules.Domed = FPark.Domed;
  FRules.BallparkRating = static_cast<std::int16_t>(FPark.Rating);
  FRules.WindStrength = static_cast<storage::TWindStrength>(FPark.WindStrength);
  FRules.WindDirection = FPark.Wind;
  FGameState = TGameState::NewInning;
  Notify({TGameEvent::GameStarted});
}

void TBaseballEngine::ResetGame() {
  for (const auto& card : FCards) card->EditTeamStats().Totals = {};
  FStartDate = FEndDate = storage::GetToday();
  FStartTime = FEndTime = storage::GetTimeNow();
  FGameEnd = TGameEnd::None;
  FForfeit = FWalkOff = FLongOrLopsided = FGameOverPending = false;
  FForfeitWinner = TSide::None;
  FWarnings = 0;
  FInning = FBalls = FStrikes = FOuts = 0;
  FBattingSide = TSide::Home;  // the first half inning changes sides
  FFieldingSide = TSide::Visitors;
  FBattingSlot = {};
  FBases = {};
  FInnings.clear();
  FBallparkChangedResult = false;
}

// Each game of a series has its starting pitcher; who bats depends on the hand of the other side's.
bool TBaseballEngine::LoadSeriesLineups() {
  if (FSeriesGamesPlayed >= FLocalOptions.DefaultNumberGames) return false;
  const auto game = static_cast<std::size_t>(FSeriesGamesPlayed++);
  const auto getGames = [game](const auto& lineups) {
    return lineups.empty() ? std::nullopt : lineups[game % lineups.size()];
  };
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    const TSide other = storage::Other(side);
    const storage::TLineup opponents =
        MakeSeriesLineup(getGames(FSeriesLineups[Index(other)].Rotation), std::nullopt, FRules.DesignatedHitter);
    const auto* starter = GetLineupCard(other).GetPlayer(GetLineupCard(other).FindPlayer(opponents.GetInfo().Pitcher));
    const bool isLeftHander = starter && starter->GetRecord().Throws != storage::THand::Right;
    const auto& [rotation, right, left] = FSeriesLineups[Index(side)];
    const auto& preferred = isLeftHander ? left : right;
    const auto& batters = preferred.empty() ? (isLeftHander ? right : left) : preferred;
    const storage::TLineup lineup = MakeSeriesLineup(getGames(rotation), getGames(batters), FRules.DesignatedHitter);

    EditLineupCard(side).SetRules(FRules);
    EditLineupCard(side).LoadLineup(&lineup);
  }
  return GetLineupCard(TSide::Visitors).IsComplete() && GetLineupCard(TSide::Home).IsComplete();
}

void TBaseballEngine::DrawDaysWind() {
  FPark.PlayRating = FPark.Rating;
  if (FPark.Domed) FPark.WindStrength = 0;
  const auto& [in, out, none] = FPark.WindWeights;
  const storage::RFieldEffects effects{static_cast<storage::TWindStrength>(FPark.WindStrength), in, out, none};
  FPark.Wind = effects.RandomWind(FRandom);
}

void TBaseballEngine::DrawPlaysWind() {
  int effect = 0;
  if (FPark.WindStrength > 0 && FPark.Wind != RPark::TWind::None) {
    const bool isBlowingIn = FPark.Wind == RPark::TWind::In;
    const auto& limits = WindLimits[isBlowingIn ? 0 : 1][FPark.WindStrength - 1];
    const int draw = FRandom.Draw(100);
    effect = 1 + static_cast<int>(std::ranges::count_if(limits, [draw](int limit) { return limit <= draw; }));
    if (isBlowingIn) effect = -effect;
  }
  FPark.PlayRating = FPark.Rating + effect;
}

void TBaseballEngine::StepNewInning() {
  ++FInning;
  FInnings.emplace_back();
  const bool isPostSeason = FRules.SeasonSegment >= storage::TSeasonSegment::QuarterFinals;
  if (FInning >= (isPostSeason ? LongPostSeasonGame : LongGame)) FLongOrLopsided = true;
  FGameState = TGameState::NewHalfInning;
  Notify({TGameEvent::InningStarted});
}

void TBaseballEngine::StepNewHalfInning() {
  std::swap(FBattingSide, FFieldingSide);
  FBases = {};
  FOuts = 0;
  FHalf = {};
  FHalf.StartLead = GetRunLead(FBattingSide);
  if (CannotContinue(FFieldingSide)) return Forfeit(FBattingSide);
  FGameState = TGameState::NextBatter;
  Notify({TGameEvent::HalfInningStarted});
  RunNextHalfInning();
  if (FGameEnd != TGameEnd::None) FGameState = TGameState::EndOfGame;
}

void TBaseballEngine::Forfeit(TSide winner) {
  FForfeit = true;
  FForfeitWinner = winner;
  FGameState = TGameState::EndOfGame;
}

void TBaseballEngine::StepNextBatter() {
  FBalls = FStrikes = 0;
  Notify({TGameEvent::CountChanged});
  FBattingSlot[Index(FBattingSide)] = GetNextBattingSlot(FBattingSide);
  FBases[HomePlate] = {GetLineupCard(FBattingSide).GetSlotPlayer(GetBattingSlot(FBattingSide))};
  FPAContinues = false;
  ++FHalf.Batters;
  FGameState = TGameState::BatterUp;
}

void TBaseballEngine::StepBatterUp() {
  FPABaseSituation = GetBaseSituation();
  FOffensivePlay = TOffensivePlay::SwingAway;
  NotifyOffenseChange(TCommand::HitAway);
  FInfieldBack = true;
  NotifyDefenseChange(TCommand::InfieldIn);
  FHoldRunner = FBases[1].IsOccupied() && !FBases[2].IsOccupied();
  NotifyDefenseChange(TCommand::HoldRunner);
  FStretch = FPABaseSituation == TBaseSituation::FirstAndThird;
  NotifyDefenseChange(TCommand::Stretch);
  if (CannotContinue(FBattingSide)) return Forfeit(FFieldingSide);
  FGameState = TGameState::DefenseDecides;
  Notify({TGameEvent::BatterUp, FBattingSide, GetBattingSlot(FBattingSide)});
  RunInitPlateAppearance();
}

void TBaseballEngine::StepPlay() {
  FPlay = {};
  FPlay.Batter = FBases[HomePlate].Runner;
  FPlay.Pitcher = GetFielder(FFieldingSide, TPosition::Pitcher);
  FPlay.BasesBefore = FBases;
  for (TBase& base : FPlay.BasesBefore) base.Status = TBase::TStatus::None;
  if (FRules.BallparkEffects) DrawPlaysWind();
  FPlayInProgress = true;
  Notify({TGameEvent::Pitch});
  RunPlay();
  FinishPlayUnlessAsked();
}

void TBaseballEngine::FinishPlayUnlessAsked() {
  if (FGameState == TGameState::Play) FGameState = TGameState::EndOfPlay;
}

void TBaseballEngine::StepEndOfPlay() {
  if (FPlay.HitBases != 0)
    Notify({.Kind = TGameEvent::HitsErrorsChanged, .Side = FBattingSide, .HitBases = FPlay.HitBases});
  if (FPlay.HasHitIntoDoublePlay()) ++EditRecord(FBattingSide, FPlay.Batter).DoublePlaysHitInto;
  CreditAssists();
  if (FPlay.Errors > 0) Notify({TGameEvent::HitsErrorsChanged, FFieldingSide});
  if (FPlay.SecondBaseMisplay && FBases[2].IsOccupied()) FBases[2].Status = TBase::TStatus::Unearned;
  if (FPlay.ThirdBaseMisplay && FBases[3].IsOccupied()) FBases[3].Status = TBase::TStatus::Unearned;
  if (FPlay.Outs >= 2) CreditMultiplePlay();
  if (!FBases[HomePlate].IsOccupied()) FPlay.PAComplete = true;
  if (FPlay.PAComplete) ++EditRecord(FFieldingSide, FPlay.Pitcher).BattersFaced;

  if (CannotContinue(FFieldingSide)) {
    FForfeit = true;
    FForfeitWinner = FBattingSide;
  } else {
    if (FOuts < 3 && FPlay.FieldersChoice) NotifyPlayCaption(TPlayCaption::FieldersChoice);
    Notify({.Kind = TGameEvent::PlayCaption, .Caption = TPlayCaption::PlayOver, .HitBases = FPlay.HitBases});
  }
  FGameOverPending = FGameEnd != TGameEnd::None || FForfeit || FWalkOff;

  if (FGameOverPending || FPlay.PAComplete) {
    FGameState = TGameState::PlateAppearanceOver;
  } else if (FOuts < 3) {
    FPAContinues = true;
    FGameState = TGameState::BatterUp;
  } else {
    // The third out came before the batter's turn was over: he leads off the next inning.
    int& slot = FBattingSlot[Index(FBattingSide)];
    slot = slot == 1 ? BattingSlots : slot - 1;
    FGameState = TGameState::EndOfHalfInning;
  }
  FPlayInProgress = false;
  Notify({TGameEvent::EndOfPlay});
  RunEndOfPlay();
}

// An assist counts once an out or an error has come of it.
void TBaseballEngine::CreditAssists() {
  std::bitset<TLineupCard::SlotCount + 1> credited;
  bool hasLedToOut = false;
  for (int i = FPlay.FieldingCount; i >= 1; --i) {
    const auto& [kind, position, base] = FPlay.FieldingCredits[i];
    const auto bit = static_cast<std::size_t>(position);
    if (kind != TCredit::Assist) {
      hasLedToOut = true;
    } else if (hasLedToOut && !credited.test(bit)) {
      credited.set(bit);
      ++EditRecord(FFieldingSide, GetFielder(FFieldingSide, position)).Assists;
      if (position >= TPosition::LeftField) ++EditLineupCard(FFieldingSide).EditTeamStats().Totals.OutfieldAssists;
    }
  }
}

void TBaseballEngine::CreditMultiplePlay() {
  const bool isTriple = FPlay.Outs > 2;
  storage::RTeamTotals& totals = EditLineupCard(FFieldingSide).EditTeamStats().Totals;
  ++(isTriple ? totals.TriplePlays : totals.DoublePlays);
  std::bitset<TLineupCard::SlotCount + 1> credited;
  for (int i = 1; i <= FPlay.FieldingCount; ++i) {
    const auto& [kind, position, base] = FPlay.FieldingCredits[i];
    const auto bit = static_cast<std::size_t>(position);
    if (kind == TCredit::Error || credited.test(bit)) continue;
    credited.set(bit);
    storage::RPlayerGameRecord& record = EditRecord(FFieldingSide, GetFielder(FFieldingSide, position));
    ++(isTriple ? record.TriplePlays : record.DoublePlays);
    ++FHalf.DoublePlayFielders;
  }
}

void TBaseballEngine::StepPlateAppearanceOver() {
  if (FPlay.PAComplete) {
    EditLineupCard(FBattingSide).EditStatus(FPlay.Batter).HasBatted = true;
    ++EditInning(FBattingSide).Batters;
    storage::RPlayerGameRecord& record = EditRecord(FBattingSide, FPlay.Batter);
    if (!FPlay.BatterNotCharged) ++record.AtBats;
    const bool isOnBase = FindPlayerOnBase(FBattingSide, FPlay.Batter) != NoBase;
    if (FPlay.Sacrifice != RPlay::TSacrifice::Bunt && isOnBase == FPlay.FieldersChoice) {
      record.LeftOnBase = static_cast<std::uint8_t>(record.LeftOnBase + CountOccupiedBases());
    }
    FHalf.LastPlayCode = GetPlayResultCode();
  }
  FGameState = FGameOverPending || FOuts >= 3 ? TGameState::EndOfHalfInning : TGameState::NextBatter;
  Notify({TGameEvent::BatterDone, FBattingSide, GetBattingSlot(FBattingSide)});
}

void TBaseballEngine::StepEndOfHalfInning() {
  const int left = CountOccupiedBases() - (FPlay.PAComplete ? 0 : 1);
  storage::RTeamTotals& totals = EditLineupCard(FBattingSide).EditTeamStats().Totals;
  totals.LeftOnBase = static_cast<std::uint8_t>(totals.LeftOnBase + left);
  storage::TInningStats::RHalf& half = EditInning(FBattingSide);
  half.LeftOnBase = static_cast<std::uint8_t>(half.LeftOnBase + left);
  TirePitcher();

  const int homeLead = GetRunLead(TSide::Home);
  const bool isBottom = FBattingSide == TSide::Home;
  if (FInning >= RegularInnings && (isBottom ? homeLead != 0 : homeLead > 0)) FGameOverPending = true;
  RunEndOfHalfInning();
  FOffensivePlay = TOffensivePlay::SwingAway;
  FGameState = isBottom || FGameOverPending ? TGameState::EndOfInning : TGameState::NewHalfInning;
  Notify({TGameEvent::EndOfHalfInning});
}

void TBaseballEngine::TirePitcher() {
  TPlayerGameStatus& pitcher = EditLineupCard(FFieldingSide).EditStatus(FPlay.Pitcher);
  if (pitcher.InningsPitched < 127) ++pitcher.InningsPitched;
  if (FHalf.EarnedRuns > 0) {
    pitcher.CleanInnings = 0;
  } else if (pitcher.CleanInnings < 127) {
    ++pitcher.CleanInnings;
  }

  // Innings without an earned run restore a pitcher: a top one can no longer drop, another rises by a step.
  const int grade = pitcher.RestingGrade, clean = pitcher.CleanInnings;
  if (pitcher.CanRecover && grade >= TopGrade && clean > 7) pitcher.GradeMayDrop = false;
  if (pitcher.CanRecover && grade < TopGrade && clean > 4 && GradeStep * (clean - 4) >= grade) {
    pitcher.RestingGrade = pitcher.PlayGrade = static_cast<std::uint8_t>(std::min(TopGrade, grade + GradeStep));
    NotifyFielderChanged(TPosition::Pitcher);
  }

  auto& runs = pitcher.LastEarnedRuns;
  runs = {static_cast<std::uint8_t>(FHalf.EarnedRuns), runs[0], runs[1]};

  const REndurance& endurance = Endurances[std::min<std::size_t>(pitcher.EnduranceClass, std::size(Endurances) - 1)];
  if (pitcher.InningsPitched >= endurance.OneStep) {
    const int steps = pitcher.InningsPitched < endurance.TwoSteps ? 1 : 2;
    pitcher.Fatigue = static_cast<std::uint8_t>(std::min(MaxFatigue, pitcher.Fatigue + steps));
  }
  pitcher.MustFaceBatter = false;
}

void TBaseballEngine::StepEndOfInning() {
  FGameState = FGameOverPending ? TGameState::EndOfGame : TGameState::NewInning;
  Notify({TGameEvent::EndOfInning});
}

void TBaseballEngine::StepEndOfGame() {
  FGameInProgress = false;
  FEndDate = storage::GetToday();
  FEndTime = storage::GetTimeNow();
  FFinalStatus = DecideStatus();
  DecidePitchers();
  NotifyGameOverCaption();
  FGameState = TGameState::GameOver;
  RunEndOfGame();
  Notify({TGameEvent::GameOver});

  if (!FIsSeries || FSeriesGamesPlayed >= FLocalOptions.DefaultNumberGames) return;
  if (FLocalOptions.PauseBetweenGames) {
    FGameState = TGameState::BetweenGames;
  } else {
    StartNextGame();
  }
}

void TBaseballEngine::DecidePitchers() {
  const bool isRegulation = IsRegulation(FFinalStatus);
  if (isRegulation) {
    for (const auto& card : FCards) card->MarkCompleteGames();
  }
  if (FForfeit && GetRunLead(FForfeitWinner) <= 0) {
    EditLineupCard(FForfeitWinner).EditTeamStats().Totals.Runs = ForfeitRuns;
    EditLineupCard(storage::Other(FForfeitWinner)).EditTeamStats().Totals.Runs = 0;
  } else if (isRegulation) {
    const TSide winner = GetRunLead(TSide::Home) > 0 ? TSide::Home : TSide::Visitors;
    EditLineupCard(winner).DecideWinningPitcher();
    EditLineupCard(storage::Other(winner)).MarkLosingPitcher();
    return;
  }
  for (const auto& card : FCards) card->ClearDecisions();
}

}  // namespace engine
