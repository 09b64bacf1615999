#include "editor/scouts/TeamNeeds.h"

#include <algorithm>
#include <cmath>

namespace editor {

using namespace storage::group;

namespace {

constexpr int MenMissing = 1, FarTooLittle = 2, TooLittle = 3;

// The level is FarTooLittle while the share of the need that is covered lies below the first of these, and one more for
// each that it has reached.
using TCoverSteps = std::array<double, TTeamNeeds::NoNeed - FarTooLittle>;
constexpr TCoverSteps BattingSteps{0.7, 0.85, 1, 1.2, 1.5, 2, 2.5, 3.25, 4, 5};
constexpr TCoverSteps PitchingSteps{0.67, 0.85, 0.97, 1.02, 1.08, 1.15, 1.3, 1.6, 2, 2.5};

int GetCoverLevel(const TCoverSteps& steps, double covered) {
  return FarTooLittle + static_cast<int>(std::ranges::upper_bound(steps, covered) - steps.begin());
}

}  // namespace

bool IsMostlyDesignatedHitter(const TPlayer& player) {
  constexpr int GamesWithoutGlove = 75;
  const storage::TSeasonStats* season = player.GetSeasonStats();
  return season && season->Batting.Games >= season->Batting.FieldingGames + GamesWithoutGlove;
}

TTeamNeeds::TTeamNeeds(const std::vector<const TPlayer*>& roster, const RGMPolicy& policy, int seasonGames)
    : FRosterSize(static_cast<int>(roster.size())), FGames(seasonGames) {
  for (const TPlayer* player : roster) {
    const int group = player ? player->GetSeasonPositionGroup() : 0;
    if (group < StartingPitcher || group > ReliefPitcher) continue;
    ++FGroups[group].Count;
    const storage::TSeasonStats* season = player->GetSeasonStats();
    if (!season) continue;
    const storage::RBattingRecord& batting = season->Batting;
    const bool pitches = group == StartingPitcher || group == ReliefPitcher;
    FGroups[group].Work +=
        pitches ? season->Pitching.Outs : batting.AtBats + batting.Walks + batting.HitByPitch + batting.SacrificeHits;
  }
  // An outfield that lacks men isn't looked at any closer.
  FHasDesignatedHitter = std::ranges::any_of(roster, [this](const TPlayer* player) {
    const int group = player ? player->GetSeasonPositionGroup() : 0;
    const bool counts =
        group == Outfield ? FGroups[Outfield].Count >= 3 : group > StartingPitcher && group < ReliefPitcher;
    return counts && IsMostlyDesignatedHitter(*player);
  });

  // The first baseman and the three outfielders share the designated hitter's work.
  const double extra = policy.GetNeed(TNeed::DesignatedHitter) / 4;
  const double relief = policy.GetNeed(TNeed::Relievers);
  FLevels[StartingPitcher] = PitchingNeed(StartingPitcher, policy.GetNeed(TNeed::Starters));
  FLevels[Catcher] = CatcherNeed(policy.GetNeed(TNeed::Catcher));
  FLevels[FirstBase] = PositionNeed(FirstBase, policy.GetNeed(TNeed::FirstBase) + extra);
  for (const int group : {SecondBase, ThirdBase, Shortstop}) {
    FLevels[group] = PositionNeed(group, policy.GetNeed(TNeed::Infielders));
  }
  FLevels[Outfield] = PositionNeed(Outfield, policy.GetNeed(TNeed::Outfielders) + extra);
  FLevels[ReliefPitcher] = relief > 0 ? PitchingNeed(ReliefPitcher, relief) : NoNeed;
}

int TTeamNeeds::PositionNeed(int group, double appearancesPerGame) const {
  const int places = group == Outfield ? 3 : 1;
  if (FGroups[group].Count < places) return MenMissing;
  return GetCoverLevel(BattingSteps, FGroups[group].Work / (appearancesPerGame * FGames * places));
}

// However much the first catcher can play, a roster that is nearly full wants a second, and a large one a third.
int TTeamNeeds::CatcherNeed(double appearancesPerGame) const {
  const int level = PositionNeed(Catcher, appearancesPerGame), count = FGroups[Catcher].Count;
  if (level <= TooLittle) return level;
  if (count == 1 && FRosterSize > 22) return FarTooLittle;
  if (count == 1 && FRosterSize > 20) return TooLittle;
  return count < 3 && FRosterSize > 26 ? TooLittle + 1 : level;
}

int TTeamNeeds::PitchingNeed(int group, double inningsPerGame) {
  const bool starts = group == StartingPitcher;
  const int count = FGroups[group].Count;
  int outs = FGroups[group].Work;

  // Many arms count for more than their innings, so that a staff doesn't fill the whole roster.
  if (FRosterSize > 16 && count >= 6 && 2 * count >= FRosterSize / 2) {
    const bool isPlenty = count >= FRosterSize / 10 + 5 + (FRosterSize > 35);
    outs = static_cast<int>(std::nearbyint(outs * (starts ? (isPlenty ? 1.3 : 1.15) : (isPlenty ? 1.4 : 1.25))));
  }
  const int innings = outs / 3;
  const int level = GetCoverLevel(PitchingSteps, innings / (FGames * inningsPerGame));
  if (!starts) return level == FarTooLittle && count < 3 ? MenMissing : level;

  if (level == FarTooLittle && count < 4) {
    constexpr std::array lateFrom{0, 7, 10, 15};  // the roster size at which so few starters are too few
    FIsStarterUrgent = count == 0 ? FRosterSize == 2 : FRosterSize >= lateFrom[count];
    return count == 0 && FRosterSize == 3 ? MostUrgent : MenMissing;
  }
  FIsStarterUrgent = level == TooLittle && count == 4 && FRosterSize > 18;
  return level;
}

}  // namespace editor
