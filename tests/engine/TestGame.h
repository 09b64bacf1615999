#pragma once

#include <gtest/gtest.h>
#include <set>
#include <string>
#include <vector>

#include "engine/game/Engine.h"

namespace engine {

using storage::TSide;

// What an engine has to say, and the answer to all it asks.
class TTestNotices final : public platform::TNotices {
public:
  void Notify(platform::TNoticeKind, std::string_view, std::string_view text) override { Texts.emplace_back(text); }
  bool Ask(std::string_view, std::string_view question) override {
    Texts.emplace_back(question);
    return Answer;
  }

  std::vector<std::string> Texts;
  bool Answer = true;
};

// A team of 25: the fielders from catcher to right field are players 0 to 7, the designated hitter is 8, 9 to 14 sit on
// the bench and 15 to 24 pitch. Player n has the id n + 1.
constexpr TRosterIndex Batter(int n) {
  return static_cast<TRosterIndex>(n);
}
constexpr TRosterIndex Substitute(int n) {
  return static_cast<TRosterIndex>(9 + n);
}
constexpr TRosterIndex Pitcher(int n) {
  return static_cast<TRosterIndex>(15 + n);
}

inline std::vector<storage::TPlayer> MakeTeam() {
  std::vector<storage::TPlayer> players;
  for (int i = 0; i < 25; ++i) {
    storage::RPlayerRecord card;
    card.LastName = "Player" + std::to_string(i);
    card.PrimaryPosition = static_cast<std::uint8_t>(i < 15 ? 2 + i % 6 : 1);
    if (i >= 15) card.StartingGrade = card.ReliefGrade = 12;
    players.emplace_back(static_cast<storage::TPlayerId>(i + 1), card);
  }
  return players;
}

inline void FillLineup(TLineupCard& card) {
  for (int slot = 1; slot <= 8; ++slot) card.AssignSlot(slot, Batter(slot - 1), static_cast<TPosition>(slot + 1));
  if (card.HasDHRule()) card.AssignSlot(9, Batter(8), TPosition::DesignatedHitter);
  card.AssignSlot(card.HasDHRule() ? 10 : 9, Pitcher(0), TPosition::Pitcher);
}

// What must be true of every card: a man has one slot, at most one position, and his status says both.
inline void ExpectConsistency(const TLineupCard& card) {
  std::set<TRosterIndex> inLineup;
  for (int slot = 1; slot <= TLineupCard::SlotCount; ++slot) {
    const TRosterIndex player = card.GetSlotPlayer(slot);
    const TPosition position = card.GetSlotPosition(slot);
    if (player == NoPlayer) {
      ASSERT_EQ(position, TPosition::None);
      continue;
    }
    ASSERT_TRUE(inLineup.insert(player).second) << "Player " << ToInt(player) << " bats twice.";
    const TPlayerGameStatus& status = *card.GetStatus(player);
    ASSERT_EQ(status.Slot, slot);
    ASSERT_EQ(status.Position, position);
    ASSERT_TRUE(position == TPosition::None || card.GetPositionPlayer(position) == player);
  }
  for (int i = 1; i <= TLineupCard::SlotCount; ++i) {
    const TRosterIndex player = card.GetPositionPlayer(static_cast<TPosition>(i));
    ASSERT_TRUE(player == NoPlayer || inLineup.contains(player)) << "Somebody plays who isn't in the lineup.";
  }
  for (int i = 0; i < card.GetPlayerCount(); ++i) {
    const auto player = static_cast<TRosterIndex>(i);
    ASSERT_TRUE(inLineup.contains(player) || card.GetStatus(player)->Slot == 0);
  }
}

// One of the positions that a dialog offers.
inline TPosition Choose(TPositionSet positions, platform::TRandom& random) {
  std::size_t position = static_cast<std::size_t>(random.Draw(16));
  while (!positions.test(position)) position = (position + 1) % positions.size();
  return static_cast<TPosition>(position);
}

// The plainest command of a state.
inline void PlayOneCommand(TBaseballEngine& game) {
  switch (game.GetState()) {
    case TGameState::DefenseDecides: return game.ExecuteCommand(TCommand::Pitch);
    case TGameState::OffenseDecides: return game.ExecuteCommand(TCommand::HitAway);
    case TGameState::DefenseAnswers: return game.ExecuteCommand(TCommand::DefenseDefault);
    case TGameState::OffenseAnswers: return game.ExecuteCommand(TCommand::OffenseDefault);
    default:
      throw std::logic_error("The game takes no command in state " + std::to_string(static_cast<int>(game.GetState())));
  }
}

// An engine without tables: every batter is out, unless a test has it otherwise.
class TTestEngine : public TBaseballEngine {
public:
  explicit TTestEngine(std::uint32_t seed = 1, bool usesDH = true)
      : TBaseballEngine(FOwnRandom, Notices), FOwnRandom(seed) {
    storage::TRules rules;
    rules.DesignatedHitter = usesDH;
    SetRules(rules);
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      EditLineupCard(side).SetTeam(nullptr, MakeTeam());
      FillLineup(EditLineupCard(side));
    }
  }

  // Gives the plainest commands until the game is over.
  void PlayOn() {
    while (IsInProgress()) PlayOneCommand();
  }

  void PlayOneCommand() { engine::PlayOneCommand(*this); }

  TTestNotices Notices;

protected:
  void RunNextHalfInning() override {}
  void RunInitPlateAppearance() override {}
  void RunLineupChange(const RLineupChange&) override {}
  void RunEndOfLineupChanges() override {}
  void RunDefenseSet() override {}
  void RunTimeOut() override {}
  void RunPlay() override { PutOut(0); }
  void RunPlayDecision() override {}
  void RunEndOfPlay() override {}
  void RunEndOfHalfInning() override {}
  void RunEndOfGame() override {}

  // The first baseman retires the runner of a base.
  void PutOut(int base) {
    FPlay.FieldingCredits[static_cast<std::size_t>(++FPlay.FieldingCount)] = {TCredit::Putout, TPosition::FirstBase,
                                                                              base};
    ++FPlay.Outs;
    ++FOuts;
    ++EditRecord(FFieldingSide, GetFielder(FFieldingSide, TPosition::FirstBase)).Putouts;
    ++EditRecord(FFieldingSide, FPlay.Pitcher).OutsPitched;
    FBases[static_cast<std::size_t>(base)] = {};
  }

private:
  platform::TRandom FOwnRandom;
};

}  // namespace engine
