#include "reports/statistics/entities/LeagueCounts.h"

#include "reports/statistics/Formula.h"
#include "reports/statistics/PositionText.h"

namespace statistics {

using enum TStatId;
using storage::TBattingCounts;
using storage::TFieldingCounts;
using storage::TPitchingCounts;

namespace {

// What it takes to qualify, against the games that the player's team has played.
constexpr int AppearancesPerTenGames = 31;
constexpr int GamesPerSteal = 8, GamesPerPitchersPlay = 5, GamesPerDecision = 9, GamesPerReliefDecision = 27;
constexpr double GamesPerSaveOpportunity = 10.8, GamesPerInheritedRunner = 6.5, GamesPerFinish = 4.5;
constexpr double OutsPlayedPerGame = 11.11;

int GetHits(const TBattingCounts& counts) {
  using enum storage::TBattingCount;
  return counts[Singles] + counts[Doubles] + counts[Triples] + counts[HomeRuns];
}

int GetStolenBases(const TBattingCounts& counts) {
  using enum storage::TBattingCount;
  return counts[StolenSecond] + counts[StolenThird] + counts[StolenHome];
}

int GetCaughtStealing(const TBattingCounts& counts) {
  using enum storage::TBattingCount;
  return counts[CaughtAtSecond] + counts[CaughtAtThird] + counts[CaughtAtHome];
}

std::optional<int> GetBattingCount(TStatId id, const TBattingCounts& counts) {
  using enum storage::TBattingCount;
  switch (id) {
    case aidbG:
      return counts[Games];
    case aidbGS:
      return counts[GamesStarted];
    case aidbAB:
      return counts[AtBats];
    case aidbH:
      return GetHits(counts);
    case aidbR:
      return counts[Runs];
    case aidbB2:
      return counts[Doubles];
    case aidbB3:
      return counts[Triples];
    case aidbHR:
      return counts[HomeRuns];
    case aidbRBI:
      return counts[RunsBattedIn];
    case aidbSO:
      return counts[Strikeouts];
    case aidbBB:
      return counts[Walks];
    case aidbHBP:
      return counts[HitByPitch];
    case aidbSH:
      return counts[SacrificeHits];
    case aidbIBB:
      return counts[IntentionalWalks];
    case aidbSF:
      return counts[SacrificeFlies];
    case aidbGIDP:
      return counts[DoublePlaysHitInto];
    case aidbLOB:
      return counts[LeftOnBase];
    case aidbGSHR:
      return counts[GrandSlams];
    case aidbAFOE:
      return counts[Interferences];
    case aidbMHG:
      return counts[MultiHitGames];
    case aidruSB:
      return GetStolenBases(counts);
    case aidruCS:
      return GetCaughtStealing(counts);
    default:
      return std::nullopt;
  }
}

std::optional<int> GetFieldingCount(TStatId id, const TFieldingCounts& counts) {
  using enum storage::TFieldingCount;
  switch (id) {
    case aidfG:
      return counts[Games];
    case aidfGS:
      return counts[GamesStarted];
    case aidfOP:
      return counts[OutsPlayed];
    case aidfPO:
      return counts[Putouts];
    case aidfA:
      return counts[Assists];
    case aidfE:
      return counts[Errors];
    case aidfDP:
      return counts[DoublePlays];
    case aidfTP:
      return counts[TriplePlays];
    case aidfPB:
      return counts[PassedBalls];
    case aidfOSB:
      return counts[StolenSecond] + counts[StolenThird] + counts[StolenHome];
    case aidfOCS:
      return counts[CaughtAtSecond] + counts[CaughtAtThird] + counts[CaughtAtHome];
    case aidfOPCK:
      return counts[PickedOffFirst] + counts[PickedOffSecond] + counts[PickedOffThird];
    default:
      return std::nullopt;
  }
}

std::optional<int> GetPitchingCount(TStatId id, const TPitchingCounts& counts) {
  using enum storage::TPitchingCount;
  switch (id) {
    case aidpG:
      return counts[Games];
    case aidpW:
      return counts[Wins];
    case aidpL:
      return counts[Losses];
    case aidpOP:
      return counts[OutsPitched];
    case aidpH:
      return counts[Singles] + counts[Doubles] + counts[Triples] + counts[HomeRuns];
    case aidpB2:
      return counts[Doubles];
    case aidpB3:
      return counts[Triples];
    case aidpHR:
      return counts[HomeRuns];
    case aidpR:
      return counts[Runs];
    case aidpER:
      return counts[EarnedRuns];
    case aidpBB:
      return counts[Walks];
    case aidpIBB:
      return counts[IntentionalWalks];
    case aidpSO:
      return counts[Strikeouts];
    case aidpHB:
      return counts[HitBatsmen];
    case aidpWP:
      return counts[WildPitches];
    case aidpBK:
      return counts[Balks];
    case aidpBF:
      return counts[BattersFaced];
    case aidpSH:
      return counts[SacrificeHits];
    case aidpSF:
      return counts[SacrificeFlies];
    case aidpOSB:
      return counts[StolenSecond] + counts[StolenThird] + counts[StolenHome];
    case aidpOCS:
      return counts[CaughtAtSecond] + counts[CaughtAtThird] + counts[CaughtAtHome];

    case aidpCG:
      return counts[CompleteGames];
    case aidpSHOG:
      return counts[Shutouts];
    case aidpQS:
      return counts[QualityStarts];
    case aidpSUP:
      return counts[RunSupport];
    case aidpGF:
      return counts[GamesFinished];
    case aidpS:
      return counts[Saves];
    case aidpHLD:
      return counts[Holds];
    case aidpBS:
      return counts[BlownSaves];
    case aidpSOP:
      return counts[SaveOpportunities];
    case aidpIR:
      return counts[InheritedRunners];
    case aidpIRS:
      return counts[InheritedRunnersScored];
    default:
      return std::nullopt;
  }
}

}  // namespace

std::optional<int> GetLeagueCount(TStatId id, const RLeagueCounts& counts) {
  if (id <= aidruSBP) return GetBattingCount(id, counts.Batting);
  if (id <= aidfDER) return GetFieldingCount(id, counts.Fielding);
  if (id == aidspG) return counts.Pitching[storage::TPitchingCount::GamesStarted];
  const int family = GetPitchingFamily(id);
  const auto twin = static_cast<TStatId>(ToInt(id) - family);
  if (family == 0) return GetPitchingCount(id, counts.Pitching);
  const auto relief = GetPitchingCount(twin, counts.Relief);
  if (family == InRelief || !relief) return relief;
  return *GetPitchingCount(twin, counts.Pitching) - *relief;
}

bool IsQualified(const tLBStatDef& statistic, const RLeagueCounts& counts, int teamGames, int position) {
  using storage::TBattingCount;
  using storage::TFieldingCount;
  using storage::TPitchingCount;
  const TBattingCounts& batting = counts.Batting;
  const TFieldingCounts& fielding = counts.Fielding;
  const TPitchingCounts &pitching = counts.Pitching, &relief = counts.Relief;

  const int appearances = batting[TBattingCount::AtBats] + batting[TBattingCount::Walks] +
                          batting[TBattingCount::HitByPitch] + batting[TBattingCount::SacrificeHits] +
                          batting[TBattingCount::SacrificeFlies];
  const int steals = GetStolenBases(batting) + GetCaughtStealing(batting);
  const int outsPlayed = fielding[TFieldingCount::OutsPlayed];
  const int decisions = pitching[TPitchingCount::Wins] + pitching[TPitchingCount::Losses];
  const int reliefDecisions = relief[TPitchingCount::Wins] + relief[TPitchingCount::Losses];
  const int outs = pitching[TPitchingCount::OutsPitched], reliefOuts = relief[TPitchingCount::OutsPitched];
  const bool hasPitched = pitching[TPitchingCount::Games] != 0, hasRelieved = relief[TPitchingCount::Games] != 0;
  // Before a team's first game none of its players qualifies.
  const auto isEnough = [&](double amount) { return teamGames != 0 && amount >= teamGames; };

  switch (statistic.Qualification) {
    case TQualification::Everyone:
      return true;
    case TQualification::Batters:
      return appearances != 0;
    case TQualification::RegularBatters: {
      const int all = appearances + batting[TBattingCount::Interferences];
      if (all == 0 || teamGames == 0 || all < (teamGames * AppearancesPerTenGames + 5) / 10) return false;
      if (statistic.Id == aidbPAHR) return batting[TBattingCount::HomeRuns] != 0;
      if (statistic.Id == aidbPABB) return batting[TBattingCount::Walks] != 0;
      return statistic.Id != aidbPASO || batting[TBattingCount::Strikeouts] != 0;
    }
    case TQualification::Runners:
      return steals != 0;
    case TQualification::RegularRunners:
      return steals != 0 && isEnough(steals * GamesPerSteal);
    case TQualification::Fielders:
      return outsPlayed != 0;
    case TQualification::RegularFielders:
      if (position == ToInt(storage::TPosition::Pitcher))
        return isEnough((fielding[TFieldingCount::Putouts] + fielding[TFieldingCount::Assists]) * GamesPerPitchersPlay);
      return !IsFieldPosition(position) || isEnough(outsPlayed / OutsPlayedPerGame);
    case TQualification::Pitchers:
      return hasPitched;
    case TQualification::DecisionPitchers:
      return isEnough(decisions * GamesPerDecision);
    case TQualification::InningPitchers:
      return hasPitched && isEnough(GetInnings(outs));
    case TQualification::OutPitchers:
      return hasPitched && isEnough(outs + outs % 3);
    case TQualification::Starters:
      return pitching[TPitchingCount::Games] != relief[TPitchingCount::Games];
    case TQualification::DecisionStarters:
      return isEnough((decisions - reliefDecisions) * GamesPerDecision);
    case TQualification::InningStarters:
      return hasPitched && isEnough(GetInnings(outs) - GetInnings(reliefOuts));
    case TQualification::Relievers:
      return hasRelieved;
    case TQualification::DecisionRelievers:
      return isEnough(reliefDecisions * GamesPerReliefDecision);
    case TQualification::OutRelievers:
      return hasRelieved && isEnough(reliefOuts + reliefOuts % 3);
    case TQualification::Savers:
      return isEnough(pitching[TPitchingCount::SaveOpportunities] * GamesPerSaveOpportunity);
    case TQualification::Inheritors:
      return isEnough(pitching[TPitchingCount::InheritedRunners] * GamesPerInheritedRunner);
    case TQualification::Finishers:
      return isEnough(pitching[TPitchingCount::GamesFinished] * GamesPerFinish);
    case TQualification::StarterStreaks:
      return pitching[TPitchingCount::GamesStarted] != 0;
    case TQualification::SaverStreaks:
      return relief[TPitchingCount::SaveOpportunities] != 0;
    case TQualification::FielderStreaks:
      return outsPlayed != 0;
    case TQualification::BatterStreaks:
      return batting[TBattingCount::AtBats] != 0;
    case TQualification::RunnerStreaks:
      return steals != 0;
  }
  return true;
}

}  // namespace statistics
