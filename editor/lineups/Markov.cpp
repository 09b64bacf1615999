#include "editor/lineups/Markov.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numeric>

namespace lineups {

namespace {

using storage::RBattingRecord;
using TSteps = TStateMatrix::value_type;

int CountSingles(const RBattingRecord& season) {
  return season.Hits - season.Doubles - season.Triples - season.HomeRuns;
}

// For each plate appearance.
struct RBatterRates {
  explicit RBatterRates(const RBattingRecord& season) {
    const double appearances = season.AtBats + season.Walks + season.HitByPitch;
    if (appearances <= 0) return;
    Single = CountSingles(season) / appearances;
    Double = season.Doubles / appearances;
    Triple = season.Triples / appearances;
    HomeRun = season.HomeRuns / appearances;
    Walk = (season.Walks + season.HitByPitch) / appearances;
    Strikeout = season.Strikeouts / appearances;
    FieldOut = (season.AtBats - season.Hits - season.Strikeouts) / appearances;
  }
  double Single = 0, Double = 0, Triple = 0, HomeRun = 0, Walk = 0, Strikeout = 0, FieldOut = 0;
};

TSteps GetSteps(const RBatterRates& batter, int state, const TSteps& fieldOuts) {
  const unsigned runners = GetRunners(state);
  const int outs = GetOuts(state), oneMoreOut = GetState(runners, outs + 1);
  const RHitAdvance& advance = GetHitAdvance(state);
  TSteps steps{};
  const auto add = [&](unsigned after, double chance) { steps[GetState(after & Loaded, outs)] += chance; };

  add(runners | (runners + 1), batter.Walk);  // fills the first free base
  const bool hasTwoChoices = (runners & OnFirst) && (runners & OnSecond);
  const double secondScores = hasTwoChoices ? advance.SecondScoresOnSingle : 0;
  add(runners << 1 | OnFirst, batter.Single * advance.OneBaseOnSingle);
  add(OnFirst | OnSecond, batter.Single * secondScores);
  add(runners << 2 | OnFirst, batter.Single * (1 - advance.OneBaseOnSingle - secondScores));
  add(OnSecond | OnThird, batter.Double * advance.FirstStopsOnDouble);
  add(OnSecond, batter.Double * (1 - advance.FirstStopsOnDouble));
  add(OnThird, batter.Triple);
  add(0, batter.HomeRun);
  steps[oneMoreOut] += batter.Strikeout;

  for (int next = 1; next <= LastState; ++next)
    steps[next] = std::max(0.0, steps[next] + batter.FieldOut * fieldOuts[next]);
  steps[oneMoreOut] += 1 - std::accumulate(steps.begin(), steps.end(), 0.0);
  return steps;
}

// How often he runs, in times the usual, and how often he is safe.
struct RThief {
  explicit RThief(const RBattingRecord& season) {
    constexpr double UsualAttempts = 0.1181, MostEagerness = 5;
    const double attempts = season.StolenBases + season.CaughtStealing;
    const int onFirst = CountSingles(season) + season.Walks + season.HitByPitch;
    if (season.StolenBases < FewestSteals || onFirst <= 0) return;
    Eagerness = std::min(attempts / onFirst / UsualAttempts, MostEagerness);
    Success = season.StolenBases / attempts;
  }
  double Eagerness = 0, Success = 0;
};

// By the number of outs.
constexpr double StealAttempts[] = {0.1066941, 0.1191123, 0.1302672};  // for each plate appearance
constexpr double StopsAtSecond[] = {0.9177679, 0.9287383, 0.9199237};  // after a steal; the others reach third

// Running events are chained in whole numbers. Their rounding is part of every value that was ever saved.
constexpr std::int64_t FixedScale = 9871;
using TFixedMatrix = TStateMatrixOf<std::int64_t>;

TFixedMatrix ToFixed(const TStateMatrix& matrix) {
  TFixedMatrix fixed{};
  for (int from = 1; from <= LastState; ++from) {
    for (int to = 1; to <= LastState; ++to) fixed[from][to] = std::llrint(FixedScale * matrix[from][to]);
  }
  return fixed;
}

// (A + 1) times B: B after no event, or after those of A.
TFixedMatrix StepFixed(const TFixedMatrix& a, const TFixedMatrix& b) {
  TFixedMatrix product{};
  for (int from = 1; from <= LastState; ++from) {
    for (int to = 1; to <= LastState; ++to) {
      std::int64_t sum = FixedScale * b[from][to];
      for (int via = 1; via <= LastState; ++via) sum += a[from][via] * b[via][to];
      product[from][to] = sum / FixedScale;
    }
  }
  return product;
}

}  // namespace

tMarkovCollection::tMarkovCollection(const TBatters& batters) {
  for (std::size_t slot = 0; slot < batters.size(); ++slot) {
    if (const storage::TSeasonStats* season = batters[slot]->GetSeasonStats()) FBatters[slot].Season = season->Batting;
  }
}

double tMarkovCollection::Calculate() {
  BuildTransitionMatrices();
  AddNonBatterEvents();
  return RunInningChain();
}

void tMarkovCollection::BuildTransitionMatrices() {
  const TStateMatrix fieldOuts = GetFieldOuts();
  for (RBatter& batter : FBatters) {
    const RBatterRates rates(batter.Season);
    batter.Steps = {};
    for (int state = 1; state <= LastLiveState; ++state) batter.Steps[state] = GetSteps(rates, state, fieldOuts[state]);
    for (int state = InningOver; state <= LastState; ++state) batter.Steps[state][InningOver] = 1;
  }
}

void tMarkovCollection::AddNonBatterEvents() {
  constexpr int MostEventsInARow = 6;
  for (std::size_t slot = 0; slot < FBatters.size(); ++slot) {
    RBatter& batter = FBatters[slot];
    TStateMatrix events = GetRunningEvents();
    AddStealAttempts(slot, events);
    for (int from = 1; from <= LastState; ++from) {
      const double noEvent = 1 - std::accumulate(events[from].begin(), events[from].end(), 0.0);
      for (double& chance : batter.Steps[from]) chance *= noEvent;
    }

    const TFixedMatrix one = ToFixed(events);
    TFixedMatrix chain = one;
    for (int count = 1; count < MostEventsInARow; ++count) chain = StepFixed(chain, one);
    const TFixedMatrix steps = StepFixed(chain, ToFixed(batter.Steps));

    batter.Runs = {};
    for (int from = 1; from <= LastState; ++from) {
      for (int to = 1; to <= LastState; ++to) {
        batter.Steps[from][to] = static_cast<double>(steps[from][to]) / FixedScale;
        if (from <= LastLiveState) batter.Runs[from] += batter.Steps[from][to] * GetRuns(from, to);
      }
    }
  }
}

// The lone man on first is the batter before this one, or one who reached earlier and stayed there while outs were
// made.
void tMarkovCollection::AddStealAttempts(std::size_t batter, TStateMatrix& events) const {
  const auto before = [&](std::size_t places) -> const RBatter& {
    return FBatters[(batter + BatterCount - places) % BatterCount];
  };
  const auto reaches = [&](std::size_t places, int outs) {
    return before(places).Steps[GetState(0, outs)][GetState(OnFirst, outs)];
  };
  const auto strands = [&](std::size_t places, int outs) {  // he makes an out, and the runner stays
    return before(places).Steps[GetState(OnFirst, outs)][GetState(OnFirst, outs + 1)];
  };
  const RThief thieves[] = {RThief(before(1).Season), RThief(before(2).Season), RThief(before(3).Season)};
  const auto waits = [&](std::size_t places, int outs) {
    return 1 - StealAttempts[outs] * thieves[places - 1].Eagerness;
  };
  const std::array<double, 3> weights[] = {{1, 0, 0},
                                           {reaches(1, 1), waits(2, 0) * strands(1, 0) * reaches(2, 0), 0},
                                           {reaches(1, 2), waits(2, 1) * strands(1, 1) * reaches(2, 1),
                                            waits(3, 1) * strands(1, 1) * waits(3, 0) * strands(2, 0) * reaches(3, 0)}};

  for (int outs = 0; outs < 3; ++outs) {
    const double total = std::accumulate(weights[outs].begin(), weights[outs].end(), 0.0);
    if (total <= 0) continue;
    TSteps& row = events[GetState(OnFirst, outs)];
    for (std::size_t runner = 0; runner < std::size(thieves); ++runner) {
      const auto [eagerness, success] = thieves[runner];
      const double attempts = std::clamp(weights[outs][runner] / total, 0.0, 1.0) * StealAttempts[outs] * eagerness;
      row[GetState(0, outs + 1)] += attempts * (1 - success);
      row[GetState(OnSecond, outs)] += attempts * success * StopsAtSecond[outs];
      row[GetState(OnThird, outs)] += attempts * success * (1 - StopsAtSecond[outs]);
    }
  }
}

tMarkovCollection::RInning tMarkovCollection::PlayInning(std::size_t leadoff) const {
  constexpr std::size_t MostBatters = 12;
  RInning inning{FBatters[leadoff].Runs[1]};
  TSteps now = FBatters[leadoff].Steps[1];  // the chance of each state
  double endedBefore = 0;
  for (std::size_t count = 2; count <= MostBatters; ++count) {
    const RBatter& batter = FBatters[(leadoff + count - 1) % BatterCount];
    TSteps next{};
    for (int from = 1; from <= LastState; ++from) {
      if (from <= LastLiveState) inning.Runs += now[from] * batter.Runs[from];
      for (int to = 1; to <= LastState; ++to) next[to] += now[from] * batter.Steps[from][to];
    }
    now = next;
    const double ended = count == MostBatters ? 1 : std::accumulate(now.begin() + InningOver, now.end(), 0.0);
    inning.NextLeadoff[(leadoff + count) % BatterCount] += ended - endedBefore;
    endedBefore = ended;
  }
  return inning;
}

double tMarkovCollection::RunInningChain() const {
  constexpr int Innings = 9;
  constexpr double Correction = 1.004;  // for what the rounding and the limit of batters lose
  std::array<RInning, BatterCount> innings;
  for (std::size_t leadoff = 0; leadoff < innings.size(); ++leadoff) innings[leadoff] = PlayInning(leadoff);

  double runs = 0;
  std::array<double, BatterCount> leadsOff = {1};
  for (int inning = 1; inning <= Innings; ++inning) {
    std::array<double, BatterCount> next{};
    for (std::size_t slot = 0; slot < BatterCount; ++slot) {
      runs += leadsOff[slot] * innings[slot].Runs;
      for (std::size_t other = 0; other < BatterCount; ++other)
        next[other] += leadsOff[slot] * innings[slot].NextLeadoff[other];
    }
    leadsOff = next;
  }
  return std::isfinite(runs) ? runs * Correction : 0;  // a season with more hits than at-bats is worth nothing
}

}  // namespace lineups
