#include <algorithm>
#include <array>
#include <cstdlib>
#include <stdexcept>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

namespace engine {

namespace {

constexpr int LopsidedLead = 8;

std::size_t At(int base) {
  return static_cast<std::size_t>(base);
}

// Whether an out at this base may belong to a double play, by the bases taken when the batter came up.
bool CanBelongToDoublePlay(TBaseSituation bases, const RFieldingCredit& out) {
  constexpr std::array<int, BaseSituationCount> lastBase = {0, 0, 0, 3, 0, 2, 1, 1};  // whose runner is forced
  const bool isCatcher = out.Position == TPosition::Catcher;
  const bool isExcluded =
      (out.Base == 1 && (isCatcher || out.Position == TPosition::ThirdBase)) || (out.Base == 2 && isCatcher);
  return out.Base != NoBase && out.Base <= lastBase[At(ToInt(bases))] && !isExcluded;
}

}  // namespace

void TBaseballEngineExecutor::RecordFieldingCredit(TCredit kind, TPosition position, int base) {
  if (FPlay.FieldingCount + 1 >= std::ssize(FPlay.FieldingCredits))
    throw std::out_of_range("BBE Too many fielding credits.");
  const RFieldingCredit credit{kind, position, base};
  FPlay.FieldingCredits[At(++FPlay.FieldingCount)] = credit;
  if (kind == TCredit::Assist) {
    ++FPlay.Assists;
    return;
  }
  if (kind == TCredit::Putout) {
    RecordOut(credit);
  } else {
    ++FPlay.Errors;
    Count(EditLineupCard(FFieldingSide).EditTeamStats().Totals.Errors);
    Count(EditInning(FFieldingSide).Errors);
    Count(FielderRecord(position).Errors);
    NotifyErrorCaption(position);
  }
  FPlay.ThrowStart = FPlay.FieldingCount + 1;
}

void TBaseballEngineExecutor::RecordOut(const RFieldingCredit& out) {
  ++FPlay.Outs;
  const bool counts = FPlay.Errors == 0 && CanBelongToDoublePlay(FPABaseSituation, out);
  if (FPlay.Outs == 2 && counts && FPlay.OffenseDecisions == 0) {
    // A ball caught in the air and a runner doubled off is no double play that the batter hit into.
    const RFieldingCredit& first = FPlay.FieldingCredits[1];
    const bool isGrounder = first.Kind == TCredit::Assist || (first.Kind == TCredit::Putout && first.Base != HomePlate);
    const RFieldingCredit& firstOut = FPlay.FieldingCredits[At(FPlay.FindFieldingCredit(1, TCredit::Putout))];
    if (isGrounder && CanBelongToDoublePlay(FPABaseSituation, firstOut)) {
      FPlay.DoublePlay = true;
      FPlay.DoublePlayKind = RPlay::TMultipleOut::DoublePlay;
      FPlay.RunsAfterDoublePlay = false;
    }
  } else if (FPlay.Outs == 3 && counts && !FPlay.RunsAfterDoublePlay) {
    FPlay.DoublePlayKind = RPlay::TMultipleOut::TriplePlay;
  }

  FOuts = std::min(FOuts + 1, 3);
  Notify({.Kind = TGameEvent::CountChanged});
  Count(FielderRecord(out.Position).Putouts);
  Count(PitcherRecord().OutsPitched);
  for (int position = 1; position <= FielderCount; ++position)
    Count(FielderRecord(static_cast<TPosition>(position)).OutsPlayed);
}

void TBaseballEngineExecutor::RecordHit(int bases) {
  const std::size_t kind = At(bases - 1);
  if (kind >= BatterRecord().Hits.size()) throw std::out_of_range("BBE Invalid hit.");
  FPlay.HitBases = bases;
  Count(EditLineupCard(FBattingSide).EditTeamStats().Totals.Hits);
  Count(EditInning(FBattingSide).Hits);
  Count(BatterRecord().Hits[kind]);
  if (bases == RPlay::HomeRunBases && FPABaseSituation == TBaseSituation::Loaded) Count(BatterRecord().GrandSlams);
  Count(PitcherRecord().HitsAllowed[kind]);
}

// A hit that ends the game counts only as many bases as the winning runner had to go.
void TBaseballEngineExecutor::ShortenHit(int base) {
  const TRosterIndex runner = FBases[At(base)].Runner;
  for (int start = 1; start <= 3; ++start) {
    if (FPlay.BasesBefore[At(start)].Runner == runner) base = start;
  }
  const auto taken = At(FPlay.HitBases - 1);
  FPlay.HitBases = std::min(RPlay::HomeRunBases - base, FPlay.HitBases);
  const auto given = At(FPlay.HitBases - 1);
  --BatterRecord().Hits[taken];
  --PitcherRecord().HitsAllowed[taken];
  ++BatterRecord().Hits[given];
  ++PitcherRecord().HitsAllowed[given];
}

bool TBaseballEngineExecutor::ScoreRunner(int base, bool battedIn) {
  const TBase& runner = FBases[At(base)];
  if (!runner.IsOccupied()) throw std::out_of_range("BBE No runner to score.");

  ++FPlay.Runs;
  Count(EditLineupCard(FBattingSide).EditTeamStats().Totals.Runs);
  Count(EditInning(FBattingSide).Runs);
  if (FPlay.DoublePlay) FPlay.RunsAfterDoublePlay = true;
  const int lead = GetRunLead(FBattingSide);
  if (std::abs(lead) >= LopsidedLead) FLongOrLopsided = true;
  Notify({.Kind = TGameEvent::ScoreChanged, .Side = FBattingSide});

  // The game is won at once, but on a home run everybody comes home.
  bool ends = false;
  if (FInning >= RegularInnings && FBattingSide == TSide::Home && lead > 0) {
    FWalkOff = true;
    ends = FPlay.HitBases != RPlay::HomeRunBases;
    if (ends && FPlay.HitBases > 0) ShortenHit(base);
  }

  CountRun(runner, battedIn);
  if (lead == 0) TieGame();
  if (lead == 1) EditLineupCard(FFieldingSide).EditPitchers().LossCandidate = runner.ResponsiblePitcher;
  return ends;
}

void TBaseballEngineExecutor::CountRun(const TBase& runner, bool battedIn) {
  const TLineupCardForGame& card = GetLineupCard(FBattingSide);
  const TRosterIndex ownPitcher = card.GetPositionPlayer(TPosition::Pitcher);
  if (ownPitcher != NoPlayer && ownPitcher == card.GetPitchers().Starting &&
      GetPlayerGameStats(*this, FBattingSide, ownPitcher).PitchingRole() == storage::TPitchingRole::Starting) {
    Count(EditRecord(FBattingSide, ownPitcher).RunSupport);
  }
  if (runner.InheritingPitcher != NoPlayer) {
    Count(EditRecord(FFieldingSide, runner.InheritingPitcher).InheritedRunnersScored);
  }
  Count(EditRecord(FBattingSide, runner.Runner).Runs);
  if (battedIn) Count(BatterRecord().RunsBattedIn);

  TRecord& responsible = EditRecord(FFieldingSide, runner.ResponsiblePitcher);
  Count(responsible.RunsAllowed);
  const int chances = FOuts + EditInning(FFieldingSide).Errors + FHalf.PassedBallBatters;
  const bool isForced = battedIn || !FPlay.NoRBIRunUnearned || FPlay.DoublePlay;
  if (chances < 3 && runner.Status == TBase::TStatus::Earned && isForced && !FPlay.CatcherMisplay) {
    Count(responsible.EarnedRuns);
    if (runner.ResponsiblePitcher == FPlay.Pitcher) ++FHalf.EarnedRuns;
  }
}

// The tying run has scored: the pitchers who stood to win or lose no longer do.
void TBaseballEngineExecutor::TieGame() {
  TRecord& pitcher = PitcherRecord();
  TLineupCardForGame::RPitchers& fielding = EditLineupCard(FFieldingSide).EditPitchers();
  if (pitcher.Is(storage::TGameFlag::Relieved)) {
    fielding.StarterEligible = false;
    fielding.WinCandidate = FPlay.Pitcher;
  }
  if (pitcher.Is(storage::TGameFlag::SaveSituation)) pitcher.Set(storage::TGameFlag::BlownSave);
  TLineupCardForGame::RPitchers& batting = EditLineupCard(FBattingSide).EditPitchers();
  if (batting.Last != NoPlayer) batting.LossCandidate = batting.Last;
}

void TBaseballEngineExecutor::MoveRunner(int from, int to) {
  if (from > 3 || to > HomeWithoutRBI) throw std::out_of_range("BBE Invalid base.");
  TBase& base = FBases[At(from)];
  if (from == HomePlate) {
    const bool isUnearned = FPlay.PassedBall || (FPlay.HitBases == 0 && FPlay.Errors > 0);
    base.ResponsiblePitcher = FPlay.Pitcher;
    base.Status = isUnearned ? TBase::TStatus::Unearned : TBase::TStatus::Earned;
    if (FPlay.PassedBall) ++FHalf.PassedBallBatters;
  }
  bool ends = false;
  if (to >= 1 && to <= 3) {
    FBases[At(to)] = base;
    NotifyRunnerChanged(to);
  } else {
    ends = ScoreRunner(from, to == HomePlate);
  }
  base = {};
  FHalf.Starting = false;
  NotifyRunnerChanged(from);
  if (ends) Stop();
}

void TBaseballEngineExecutor::StealBase(int base) {
  if (base == 1 || base > 3) throw std::out_of_range("BBE Invalid base.");
  const int from = GetBaseBefore(base);
  const std::size_t kind = At(from - 1);  // of second, of third, of home
  bool ends = false;
  if (base == HomePlate) {
    FPlay.NoRBIRunUnearned = false;
    ends = ScoreRunner(from, false);
  }
  Count(RunnerRecord(from).StolenBases[kind]);
  Count(FielderRecord(TPosition::Catcher).StealsAllowedCatching[kind]);
  Count(PitcherRecord().StealsAllowedPitching[kind]);
  if (base != HomePlate) {
    FBases[At(base)] = FBases[At(from)];
    NotifyRunnerChanged(base);
  }
  FBases[At(from)] = {};
  NotifyRunnerChanged(from);
  FPlay.RunnerAdvanced = true;
  if (ends) Stop();
}

void TBaseballEngineExecutor::RecordSacrifice() {
  const RFieldingCredit& first = FPlay.FieldingCredits[1];
  const bool isCaught = first.Kind == TCredit::Putout || first.Kind == TCredit::Error;
  const bool isFly = FPlay.FieldingCount > 0 && (isCaught || FPlay.FieldingCredits[2].Kind == TCredit::Putout) &&
                     FOffensivePlay != TOffensivePlay::Bunt;
  FPlay.BatterNotCharged = true;
  FPlay.Sacrifice = isFly ? RPlay::TSacrifice::Fly : RPlay::TSacrifice::Bunt;
  Count(isFly ? BatterRecord().SacrificeFlies : BatterRecord().SacrificeHits);
  Count(isFly ? PitcherRecord().SacrificeFliesAllowed : PitcherRecord().SacrificeHitsAllowed);
  NotifyPlayCaption(TPlayCaption::Sacrifice);
}

void TBaseballEngineExecutor::InjurePlayer(TSide side, TRosterIndex player) {
  const int days = FTables.GetInjuryDuration(GetCardOf(side, player).InjuryRating, FRandom);
  EditLineupCard(side).SetPlayerStatus(player, TRole::Injured, days, 0, TPosition::None);
  FPlay.InjuredSide = side;
  FPlay.InjuredPlayer = player;
}

}  // namespace engine
