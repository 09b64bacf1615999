// Who wins, loses and saves a game.

#include <algorithm>
#include <vector>

#include "engine/game/Engine.h"

namespace engine {

using storage::RPlayerGameRecord;
using storage::Sum;
using storage::TGameFlag;
using storage::TSide;

namespace {

// The score of a reliever whose side has not been ahead ever since he came in.
int SimpleReliefScore(const RPlayerGameRecord& record) {
  const int outs = record.OutsPitched, scored = record.InheritedRunnersScored, earned = record.EarnedRuns;
  if (outs > 3) return 1;
  if (outs == 3) return 5 - (scored + earned);
  if (scored > 0 && earned > 1) return 4 - (scored + earned);
  if (scored == 0 || earned != 1) return 4 - earned;
  return std::min(outs - record.BattersFaced + 5, 5 - (scored + earned));
}

// Of a reliever who came later. The longer he pitched, the more it takes to pass for the best.
int AdjustedReliefScore(int score, int outs, int best) {
  if (outs <= 2) return score;
  if (outs <= 5) return score > 0 ? 5 : score;
  if (outs <= 8) return score > 4 ? 5 : score;
  if (outs <= 14) {
    const bool isShort = outs <= 11;
    if (score > (isShort ? 11 : 14) && 2 * best < score) return score;
    return score > (isShort ? 6 : 9) ? 5 : std::min(score, 4);
  }
  if (score > 20) return score;
  return 3 * outs / 4 < score ? 5 : std::min(score, 4);
}

}  // namespace

TRosterIndex TLineupCardForGame::GetWinningCandidate() const {
  const storage::TPlayerStats* starter = GetPlayerStats(FPitchers.Starting);
  if (!FPitchers.StarterEligible || !starter) return FPitchers.WinCandidate;
  const int outs = starter->Now.Record.OutsPitched;
  const bool isLongEnough = outs > 14 || (outs > 11 && FEngine.GetInning() < 6);
  return isLongEnough ? FPitchers.Starting : FPitchers.WinCandidate;
}

void TLineupCardForGame::DecideWinningPitcher() {
  TRosterIndex& winner = FPitchers.WinCandidate;
  winner = GetWinningCandidate();
  if (winner == NoPlayer) return;
  if (EditRecord(winner).Is(TGameFlag::Relieved)) winner = FindMostEffectiveReliever(winner);

  storage::TPlayerStats& stats = *FindStats(winner);
  stats.Now.Record.Set(TGameFlag::Win);
  stats.ClearMarksInChain();
  if (stats.Now.Record.Is(TGameFlag::CompleteGame) && FEngine.GetRuns(storage::Other(FSide)) == 0) {
    stats.Now.Record.Set(TGameFlag::Shutout);
  }

  if (FPitchers.Last == NoPlayer || FPitchers.Last == winner) return;
  RPlayerGameRecord& last = EditRecord(FPitchers.Last);
  const bool hasKeptLead = last.Is(TGameFlag::SaveSituation) && last.OutsPitched > 0;
  if (!last.Is(TGameFlag::GameFinished) || (!hasKeptLead && last.OutsPitched <= 9)) return;
  last.Set(TGameFlag::Save);
  last.Set(TGameFlag::SaveSituation);
  FPitchers.Save = FPitchers.Last;
}

// A winner who pitched badly hands the win to a later reliever who was clearly better.
TRosterIndex TLineupCardForGame::FindMostEffectiveReliever(TRosterIndex winner) const {
  const auto getRecord = [this](TRosterIndex player) -> const RPlayerGameRecord& {
    return GetPlayerStats(player)->Now.Record;
  };
  const storage::TPlayerStats* starter = GetPlayerStats(FPitchers.Starting);
  int outs = starter ? starter->Now.Record.OutsPitched : 0;
  int best = LeadHeldSince(outs / 3) ? DetailedReliefScore(winner, outs) : SimpleReliefScore(getRecord(winner));
  if (best >= 1) return winner;

  const auto getEntry = [this](TRosterIndex player) { return GetPlayerStats(player)->Now.PitchingEntry; };
  std::vector<TRosterIndex> later;
  for (int i = 0; i < GetPlayerCount(); ++i) {
    const auto player = static_cast<TRosterIndex>(i);
    if (!GetPlayerStats(player) || !getRecord(player).Is(TGameFlag::Relieved)) continue;
    if (getEntry(player) > getEntry(winner)) later.push_back(player);
  }
  std::ranges::sort(later, {}, getEntry);

  TRosterIndex winnerSoFar = winner;
  outs += getRecord(winner).OutsPitched;
  for (const TRosterIndex player : later) {
    const int own = getRecord(player).OutsPitched;
    const int score = AdjustedReliefScore(DetailedReliefScore(player, outs), own, best);
    if (best + best / 3 + 1 < score) {
      best = score;
      winnerSoFar = player;
    }
    outs += own;
  }
  return winnerSoFar;
}

int TLineupCardForGame::DetailedReliefScore(TRosterIndex pitcher, int outsBefore) const {
  const RPlayerGameRecord& record = GetPlayerStats(pitcher)->Now.Record;
  const int outs = record.OutsPitched, earned = record.EarnedRuns, runs = record.RunsAllowed;
  const int inherited = record.InheritedRunners, scored = record.InheritedRunnersScored;

  const int trouble =
      record.WalksAllowed - record.IntentionalWalksAllowed + record.HitBatsmen + Sum(record.HitsAllowed) + earned;
  int score = outs == 0 ? -100 : 3 * outs / 2 - trouble;
  if (outs < 3 && trouble > 0 && outsBefore % 3 + outs < 3) return score;

  const bool isHome = FSide == TSide::Home;
  const int ownAtEntry = isHome ? record.HomeRunsAtEntry : record.VisitorsRunsAtEntry;
  const int otherAtEntry = isHome ? record.VisitorsRunsAtEntry : record.HomeRunsAtEntry;
  const int lead = ownAtEntry - otherAtEntry;
  const bool isClose = lead <= 3;
  const int otherAfter = otherAtEntry + scored + runs;

  int lastInning = std::max(0, (outsBefore + outs) / 3 - 1);
  if (!isHome && lastInning < FEngine.GetInning() - 1) ++lastInning;
  const int ownRuns = CountRuns(FSide, lastInning + 1);
  const int otherRuns = CountRuns(storage::Other(FSide), outsBefore / 3 + 1);
  const int charged = runs > 0 ? std::min(runs, otherRuns - (otherAtEntry + scored)) : runs;

  if (isClose && outs >= 3) {
    if (inherited == 0 || inherited > scored) score += 4 - lead;
    score += inherited - 2 * scored;
  } else if (outs / 3 >= earned && outs >= 3 && outs <= 6 && scored == 0) {
    score += 1;
  } else {
    score += inherited - 2 * scored;
  }
  if (!isClose && outs >= 3) {
    if (lead - (charged + scored) <= 2) {
      score -= 1;
    } else if ((ownRuns - otherAfter >= lead && earned > 0) || (lead >= 7 && ownRuns - otherAfter >= 7)) {
      score += earned / 2;
    }
  }
  if (isClose && outs >= 3 && charged > 0 && outsBefore % 3 > 0) score -= 1;
  return score;
}

int TLineupCardForGame::CountRuns(TSide side, int innings) const {
  const auto& lines = FEngine.GetInnings();
  const auto count = std::min(static_cast<std::size_t>(innings), lines.size());
  int runs = 0;
  for (std::size_t i = 0; i < count; ++i) runs += lines[i].Of(side).Runs;
  return runs;
}

// Whether the side has been ahead ever since this inning, counted from 0.
bool TLineupCardForGame::LeadHeldSince(int inning) const {
  const auto& lines = FEngine.GetInnings();
  const TSide other = storage::Other(FSide);
  int own = FEngine.GetRuns(FSide), others = FEngine.GetRuns(other);
  int held = static_cast<int>(lines.size());
  for (int i = held - 1; i >= inning; --i) {
    const storage::TInningStats& line = lines[static_cast<std::size_t>(i)];
    if (FSide == TSide::Home) own -= line.Home.Runs;
    if (own <= others) break;
    if (FSide == TSide::Visitors) own -= line.Visitors.Runs;
    others -= line.Of(other).Runs;
    --held;
  }
  return held <= inning;
}

void TLineupCardForGame::MarkLosingPitcher() {
  if (FPitchers.LossCandidate == NoPlayer) return;
  storage::TPlayerStats& stats = *FindStats(FPitchers.LossCandidate);
  stats.Now.Record.Set(TGameFlag::Loss);
  stats.ClearHold();
}

void TLineupCardForGame::MarkCompleteGames() {
  if (const storage::TPlayerStats* starter = GetPlayerStats(FPitchers.Starting)) {
    const auto* start = starter->GetStartingStint();
    const bool isQualityStart = start && start->Record.OutsPitched > 17 && start->Record.RunsAllowed <= 3;
    RPlayerGameRecord& record = EditRecord(FPitchers.Starting);
    if (FPitchers.Last == NoPlayer) record.Set(TGameFlag::CompleteGame);
    if (isQualityStart) record.Set(TGameFlag::QualityStart);
  }
  if (FPitchers.Last != NoPlayer && FPitchers.Last != FPitchers.Starting) {
    EditRecord(FPitchers.Last).Set(TGameFlag::GameFinished);
  }
}

void TLineupCardForGame::ClearDecisions() {
  FPitchers.WinCandidate = FPitchers.LossCandidate = FPitchers.Save = NoPlayer;
}

}  // namespace engine
