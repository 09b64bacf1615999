#include <gtest/gtest.h>

#include "tests/engine/TestGame.h"

namespace engine {
namespace {

// Simple baseball by chance: outs, walks, hits, double plays, runners thrown out while the batter is still at bat, and
// runners who ask whether to go on.
class TRandomGame final : public TTestEngine {
public:
  using TTestEngine::TTestEngine;

  int PlateAppearances = 0;

private:
  void RunPlay() override {
    const int draw = FRandom.Draw(100);
    if (draw < 3 && FBases[1].IsOccupied()) {
      PutOut(1);
      FPlay.PAComplete = false;
      return;
    }
    ++PlateAppearances;
    if (draw < 68) {
      PutOut(0);
      if (draw < 10 && FOuts < 3 && FBases[1].IsOccupied()) PutOut(1);
    } else if (draw < 76) {
      FPlay.Walk = FPlay.BatterNotCharged = true;
      ++EditRecord(FBattingSide, FPlay.Batter).Walks;
      Force(0);
    } else {
      FPlay.HitBases = draw < 92 ? 1 : draw < 96 ? 2 : draw < 97 ? 3 : 4;
      ++EditLineupCard(FBattingSide).EditTeamStats().Totals.Hits;
      const bool hasRunnerOnSecond = FBases[2].IsOccupied();
      for (int base = 3; base >= 0; --base) Move(base, base + FPlay.HitBases);
      if (FPlay.HitBases == 1 && hasRunnerOnSecond && FBases[3].IsOccupied()) {
        FPlay.DecisionNumber = 1;
        FGameState = TGameState::OffenseAnswers;
      }
    }
  }

  void RunPlayDecision() override {
    EXPECT_EQ(FPlay.DecisionChoice, RPlay::DefaultChoice);
    Move(3, 4);
  }

  void Force(int base) {
    if (base < 3 && FBases[static_cast<std::size_t>(base) + 1].IsOccupied()) Force(base + 1);
    Move(base, base + 1);
  }

  void Move(int from, int to) {
    TBase& base = FBases[static_cast<std::size_t>(from)];
    if (!base.IsOccupied() || FWalkOff) return;
    if (to < 4) {
      FBases[static_cast<std::size_t>(to)] = base;
    } else {
      ++EditRecord(FBattingSide, base.Runner).Runs;
      ++EditRecord(FFieldingSide, FPlay.Pitcher).RunsAllowed;
      ++EditInning(FBattingSide).Runs;
      ++EditLineupCard(FBattingSide).EditTeamStats().Totals.Runs;
      FWalkOff = FInning >= 9 && FBattingSide == TSide::Home && GetRunLead(TSide::Home) > 0;
    }
    base = {};
  }
};

template <class TGet>
int AddUp(const TBaseballEngine& game, TSide side, TGet get) {
  int sum = 0;
  for (const auto& player : game.GetLineupCard(side).GetTeamStats().Players) {
    if (player) sum += get(player->Now.Record);
  }
  return sum;
}

void ExpectBalance(const TRandomGame& game) {
  int batters = 0;
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    const TSide other = storage::Other(side);
    storage::TInningStats::RHalf sum;
    for (const auto& inning : game.GetInnings()) {
      sum.Runs = static_cast<std::uint8_t>(sum.Runs + inning.Of(side).Runs);
      sum.Batters = static_cast<std::uint8_t>(sum.Batters + inning.Of(side).Batters);
      sum.LeftOnBase = static_cast<std::uint8_t>(sum.LeftOnBase + inning.Of(side).LeftOnBase);
    }
    ASSERT_EQ(sum.Runs, game.GetRuns(side));
    ASSERT_EQ(AddUp(game, side, [](const auto& r) { return r.Runs; }), sum.Runs);
    ASSERT_EQ(AddUp(game, other, [](const auto& r) { return r.RunsAllowed; }), sum.Runs);
    ASSERT_EQ(sum.LeftOnBase, game.GetLineupCard(side).GetTeamStats().Totals.LeftOnBase);

    // Every batter is out, scores or is left on base.
    const int outs = AddUp(game, other, [](const auto& r) { return r.OutsPitched; });
    ASSERT_EQ(outs, AddUp(game, other, [](const auto& r) { return r.Putouts; }));
    ASSERT_EQ(sum.Batters, outs + sum.Runs + sum.LeftOnBase);
    ASSERT_EQ(AddUp(game, side, [](const auto& r) { return r.AtBats + r.Walks; }), sum.Batters);
    ASSERT_EQ(AddUp(game, other, [](const auto& r) { return r.BattersFaced; }), sum.Batters);
    batters += sum.Batters;
  }
  ASSERT_EQ(batters, game.PlateAppearances);
}

// Changes as a dialog allows them at this moment, by chance.
void Substitute(TBaseballEngine& game, platform::TRandom& random) {
  const TSide side = game.GetDecidingSide();
  const TLineupCardForGame& card = game.GetLineupCard(side);
  const auto player = static_cast<TRosterIndex>(random.Draw(card.GetPlayerCount()));
  if (side == game.GetBattingSide()) {
    const int base = random.Draw(4);
    const auto state = card.GetDialogCommandState(LineupCommand::PinchHit + base, 0, player);
    if (!state.Enabled) return;
    game.AssignSlotInGame(side, card.GetStatus(game.GetBase(base).Runner)->Slot, player,
                          Choose(state.Positions, random));
    game.ExecuteCommand(TCommand::OffenseSubstitute);
  } else {
    const int slot = 1 + random.Draw(card.GetSlotsInUse());
    const auto state = card.GetDialogCommandState(LineupCommand::Announce, slot, player);
    if (!state.Enabled) return;
    game.AssignSlotInGame(side, slot, player, Choose(state.Positions, random));
    game.ExecuteCommand(TCommand::DefenseSubstitute);
  }
}

// Gives the free positions to those who have none; a new pitcher comes from the bench. When the pitcher bats, the
// designated hitter has to play in the field.
void CompleteDefense(TBaseballEngine& game) {
  const TSide side = game.GetFieldingSide();
  const TLineupCardForGame& card = game.GetLineupCard(side);
  const auto findSlot = [&card](TPosition position) {
    int slot = 1;
    while (slot <= 9 && card.GetSlotPosition(slot) != position) ++slot;
    return slot;
  };
  while (!game.IsDefenseValid()) {
    const auto missing = card.GetMissing();
    int position = 1;
    while (!missing.Positions.test(static_cast<std::size_t>(position))) ++position;
    const int free = findSlot(TPosition::None);
    const int slot = free <= 9 ? free : findSlot(TPosition::DesignatedHitter);
    TRosterIndex player = card.GetSlotPlayer(slot);
    for (int i = 0; position == 1 && i < 10; ++i) {
      if (card.IsOnBench(Pitcher(i))) player = Pitcher(i);
    }
    game.AssignSlotInGame(side, slot, player, static_cast<TPosition>(position));
  }
}

TEST(Game, EndsProperlyWithSubstitutionsAtAnyMoment) {
  int pitchers = 0;
  for (std::uint32_t seed = 1; seed <= 150; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    platform::TRandom random(seed);
    TRandomGame game(seed, seed % 2 == 0);
    game.ExecuteCommand(TCommand::PlayGame);
    while (game.IsInProgress()) {
      const bool isBeforePitch =
          game.GetState() == TGameState::DefenseDecides || game.GetState() == TGameState::OffenseDecides;
      if (isBeforePitch && random.Draw(12) == 0) Substitute(game, random);
      if (game.GetState() == TGameState::DefenseDecides) CompleteDefense(game);
      for (const TSide side : {TSide::Visitors, TSide::Home}) ExpectConsistency(game.GetLineupCard(side));
      ASSERT_FALSE(HasFatalFailure());
      game.PlayOneCommand();
    }
    ASSERT_EQ(game.GetGameStatus(), TGameStatus::Final);
    ASSERT_GE(game.GetInning(), 9);
    ExpectBalance(game);
    ASSERT_FALSE(HasFatalFailure());
    pitchers += AddUp(game, TSide::Home, [](const auto& r) { return r.BattersFaced > 0 ? 1 : 0; });
  }
  EXPECT_GT(pitchers, 180);
}

}  // namespace
}  // namespace engine
