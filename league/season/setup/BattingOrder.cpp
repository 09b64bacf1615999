#include "league/season/setup/BattingOrder.h"

namespace season {

namespace {

using storage::TPlayerSortKey;

class TOrderBuilder {
public:
  TOrderBuilder(const TStarters& starters, storage::TLineup& lineup)
      : FStarters(starters), FLineup(lineup), FLeft(starters.GetBatters()) {}

  void Build() {
    PlaceSluggers();
    PlaceTableSetters();
    FillSlots(4, 6, TPlayerSortKey::SluggingAverage);
    FillSlots(7, 9, TPlayerSortKey::BattingAverage);
  }

private:
  void Place(int slot, const RAthlete* batter) {
    FLineup.SetSlot(slot, batter->Player->GetId(), FStarters.GetPosition(*batter));
    std::erase(FLeft, batter);
  }

  // A fast one is saved for the top of the order, unless he drives in the most runs.
  void PlaceSluggers() {
    constexpr int fast = 10, veryFast = 15;
    if (FLeft.empty()) return;
    SortAthletes(FLeft, {TPlayerSortKey::SluggingAverage});
    Place(3, FLeft.front());
    int mostRuns = 0;
    for (const RAthlete* batter : FLeft) mostRuns = std::max<int>(mostRuns, batter->GetSeason().Batting.RunsBattedIn);
    for (int step = 1, skipped = 0; step <= 3 && skipped < std::ssize(FLeft); ++step) {
      const RAthlete* batter = FLeft[static_cast<std::size_t>(skipped)];
      const int speed = batter->GetCard().Speed;
      const bool isSaved = (step > 1 || speed > veryFast) && speed > fast + skipped &&
                           batter->GetSeason().Batting.RunsBattedIn != mostRuns;
      if (isSaved) {
        ++skipped;
      } else {
        Place(3 + step - skipped, batter);
      }
    }
  }

  void PlaceTableSetters() {
    SortAthletes(FLeft, {TPlayerSortKey::OnBasePercentage});
    for (int slot = 1; slot <= 2 && !FLeft.empty(); ++slot) {
      const RAthlete* batter = FLeft[0];
      if (FLeft.size() > 1 && FLeft[1]->GetCard().Speed > batter->GetCard().Speed) batter = FLeft[1];
      if (slot == 1 && FLeft.size() > 2 && FLeft[2]->GetCard().Speed > batter->GetCard().Speed + 2) batter = FLeft[2];
      Place(slot, batter);
    }
  }

  void FillSlots(int first, int last, TPlayerSortKey key) {
    SortAthletes(FLeft, {key});
    for (int slot = first; slot <= last && !FLeft.empty(); ++slot) {
      if (FLineup.GetSlot(slot).Player == storage::TPlayerId::None) Place(slot, FLeft.front());
    }
  }

  const TStarters& FStarters;
  storage::TLineup& FLineup;
  TAthletes FLeft;
};

}  // namespace

void BuildBattingOrder(const TStarters& starters, bool usesDesignatedHitter, storage::TLineup& lineup) {
  for (int slot = 1; slot <= storage::TLineup::SlotCount; ++slot) lineup.ClearSlot(slot);
  if (const RAthlete* pitcher = starters[storage::TPosition::Pitcher]) {
    lineup.SetSlot(usesDesignatedHitter ? 10 : 9, pitcher->Player->GetId(), storage::TPosition::Pitcher);
  }
  TOrderBuilder(starters, lineup).Build();
}

}  // namespace season
