#include "editor/scouts/GMPick.h"

#include <algorithm>
#include <array>

#include "editor/scouts/TeamNeeds.h"
#include "storage/teams/PlayerSort.h"

namespace editor {

using namespace storage::group;

namespace {

struct RCandidate {
  const TPlayer* Player;
  double Value;
};
using TCandidates = std::vector<RCandidate>;

// Finds the players among whom a general manager chooses.
class TCandidateSearch {
public:
  TCandidateSearch(const std::vector<const TPlayer*>& available, const TScoutRating& scout) : FScout(scout) {
    for (const TPlayer* player : available) {
      const int group = player->GetSeasonPositionGroup();
      if (group >= StartingPitcher && group <= ReliefPitcher) FGroups[group].push_back(player);
    }
  }

  // When both strategies apply, the one that ends sooner comes first.
  TCandidates FindByStrategy(const RGMPolicy& policy, int round) const {
    const int starterRounds = policy.TakesBestStarter ? policy.LastStarterRound : 0;
    const int bestRounds = policy.TakesBestPlayer ? policy.LastBestPlayerRound : 0;
    TCandidates found;
    if (round <= bestRounds && (bestRounds < starterRounds || round > starterRounds)) {
      const int last = policy.GetNeed(TNeed::Relievers) > 0 ? ReliefPitcher : Outfield;
      for (int group = StartingPitcher; group <= last; ++group) Add(found, group, false);
    } else if (round <= starterRounds) {
      Add(found, StartingPitcher, false);
    }
    return found;
  }

  // A team that has a designated hitter passes over others of his kind where it needs somebody in the field.
  TCandidates FindByNeed(const TTeamNeeds& needs, bool wantsFielders) const {
    constexpr int BenchLevel = 8;
    TCandidates found;
    for (int level = TTeamNeeds::MostUrgent; level <= TTeamNeeds::NoNeed && found.empty(); ++level) {
      for (int group = StartingPitcher; group <= ReliefPitcher; ++group) {
        if (needs.GetLevel(group) != level) continue;
        const bool isCorner = group == FirstBase || group == ThirdBase || group == Outfield;
        Add(found, group, wantsFielders && isCorner && level < BenchLevel);
      }
    }
    return found;
  }

private:
  void Add(TCandidates& found, int group, bool onlyFielders) const {
    for (const TPlayer* player : FGroups[group]) {
      if (!onlyFielders || !IsMostlyDesignatedHitter(*player)) found.push_back({player, FScout.Rate(*player)});
    }
  }

  const TScoutRating& FScout;
  std::array<std::vector<const TPlayer*>, ReliefPitcher + 1> FGroups;
};

// Leaves the best so many, the best first.
void KeepBest(TCandidates& candidates, std::ptrdiff_t count) {
  const storage::TPlayerGeneralSort byName({storage::TPlayerSortKey::Name});
  const auto end = candidates.begin() + std::min(count, std::ssize(candidates));
  std::ranges::partial_sort(candidates, end, [&byName](const RCandidate& a, const RCandidate& b) {
    return a.Value != b.Value ? a.Value > b.Value : byName.Compare(*a.Player, *b.Player) < 0;
  });
  candidates.erase(end, candidates.end());
}

const TPlayer* ChooseAmong(TCandidates candidates, const RGMPolicy& policy, bool isStarterUrgent,
                           platform::TRandom& random) {
  const auto drawOneOf = [&](std::ptrdiff_t count) {
    KeepBest(candidates, count);
    return candidates[static_cast<std::size_t>(random.Draw(static_cast<int>(count)))].Player;
  };
  if (policy.Type == TGMType::AAA) {
    const double lowest = std::ranges::max(candidates, {}, &RCandidate::Value).Value - policy.WithinPoints;
    return drawOneOf(std::ranges::count_if(candidates, [lowest](const RCandidate& c) { return c.Value >= lowest; }));
  }
  if (policy.Type == TGMType::AA) {
    return drawOneOf(
        std::max<std::ptrdiff_t>(std::min<std::ptrdiff_t>(policy.TopPlayers, std::ssize(candidates)) - 1, 1));
  }

  // A team that is short of starters takes one who is nearly the best, unless the best is a pitcher anyway.
  constexpr int NearlyTheBest = 4;
  KeepBest(candidates, NearlyTheBest);
  const auto getGroup = [](const RCandidate& candidate) { return candidate.Player->GetSeasonPositionGroup(); };
  const auto starter = std::ranges::find(candidates, StartingPitcher, getGroup);
  const bool reaches = isStarterUrgent && starter != candidates.end() && getGroup(candidates.front()) != ReliefPitcher;
  return reaches ? starter->Player : candidates.front().Player;
}

}  // namespace

const TPlayer* SuggestGMPick(const std::vector<const TPlayer*>& available, const TTeam& team, const tUserGM& manager,
                             const TScoutRating& scout, int round, platform::TRandom& random) {
  const RGMPolicy& policy = manager.Settings;
  const TCandidateSearch search(available, scout);
  TCandidates candidates = search.FindByStrategy(policy, round);
  if (!candidates.empty()) return ChooseAmong(std::move(candidates), policy, false, random);

  const TTeamNeeds needs(team.GetRosterPlayers(), policy, scout.GetSeasonGames());
  candidates = search.FindByNeed(needs, needs.HasDesignatedHitter());
  if (candidates.empty()) candidates = search.FindByNeed(needs, false);
  return candidates.empty() ? nullptr : ChooseAmong(std::move(candidates), policy, needs.IsStarterUrgent(), random);
}

}  // namespace editor
