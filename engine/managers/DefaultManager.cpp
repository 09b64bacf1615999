#include "engine/managers/DefaultManager.h"

#include <algorithm>
#include <iterator>

namespace engine {

namespace {

// How well a man of each primary position (P, C, 1B, 2B, 3B, SS, OF) suits a position to fill, from the catcher on.
constexpr int Affinity[8][7] = {
    {1, 7, 5, 3, 4, 2, 6}, {1, 2, 7, 4, 5, 3, 6}, {1, 2, 4, 7, 5, 6, 3}, {1, 2, 4, 5, 7, 6, 3},
    {1, 2, 4, 5, 6, 7, 3}, {1, 2, 6, 4, 5, 3, 7}, {1, 2, 6, 4, 5, 3, 7}, {1, 2, 6, 4, 5, 3, 7},
};

constexpr TPosition FillingOrder[] = {TPosition::Catcher,   TPosition::FirstBase,  TPosition::SecondBase,
                                      TPosition::ThirdBase, TPosition::Shortstop,  TPosition::CenterField,
                                      TPosition::LeftField, TPosition::RightField, TPosition::Pitcher};

int ScoreFielder(const storage::TPlayer& player, TPosition position) {
  const storage::RPlayerRecord& card = player.GetRecord();
  if (position == TPosition::Pitcher) return card.ReliefGrade != 0 ? card.ReliefGrade * 100 : card.StartingGrade;
  const int primary = std::clamp<int>(card.PrimaryPosition, 1, 7);
  return player.GetFieldingRating(position) + 100 * Affinity[ToInt(position) - ToInt(TPosition::Catcher)][primary - 1];
}

double ScoreHitter(const storage::TPlayer& player) {
  return player.GetSeasonStats() ? player.GetSeasonStats()->BattingAverage() : 0;
}

}  // namespace

TExCmmdSequenceController TDefaultManager::Decide(TDecisionType type) {
  TExCmmdSequenceController commands(FEngine, FSide, type);
  switch (type) {
    case TDecisionType::OffensiveSubstitution: SubstituteOffense(commands); break;
    case TDecisionType::DefensiveSubstitution: SubstituteDefense(commands); break;
    case TDecisionType::Batting: commands.Add({.Code = TDecision::SwingAway}); break;
    case TDecisionType::Running: commands.Add({.Code = TDecision::Stop}); break;
    case TDecisionType::Pitching: commands.Add({.Code = TDecision::Pitch}); break;
    case TDecisionType::Throwing: commands.Add({.Code = TDecision::NoThrow}); break;
    default: break;
  }
  return commands;
}

// The first of the best, of those on the bench and, when asked, of those in the game without a position.
template <class TScore>
TRosterIndex TDefaultManager::FindBest(const TPlayerSet& chosen, bool alsoInGame, TScore score) const {
  const TLineupCard& card = FEngine.GetLineupCard(FSide);
  TRosterIndex best = NoPlayer;
  decltype(score(*card.GetPlayer(best))) bestScore{};
  for (int i = 0; i < card.GetPlayerCount(); ++i) {
    const auto index = static_cast<TRosterIndex>(i);
    const TPlayerGameStatus* status = card.GetStatus(index);
    if (!status || chosen.test(static_cast<std::size_t>(i))) continue;
    // His status may still name a position that another has taken over.
    const bool isFree = status->Role == TRole::InGame && card.GetPositionPlayer(status->Position) != index;
    if (status->Role != TRole::Bench && !(alsoInGame && isFree)) continue;
    const auto value = score(*card.GetPlayer(index));
    if (best != NoPlayer && value <= bestScore) continue;
    best = index;
    bestScore = value;
  }
  return best;
}

void TDefaultManager::SubstituteOffense(TExCmmdSequenceController& commands) const {
  const TLineupCard& card = FEngine.GetLineupCard(FSide);
  TPlayerSet chosen;
  for (int base = 3; base >= HomePlate; --base) {
    const TPlayerGameStatus* status = card.GetStatus(FEngine.GetBase(base).Runner);
    if (!status || status->Role == TRole::InGame) continue;
    const TRosterIndex best =
        base == HomePlate
            ? FindBest(chosen, false, ScoreHitter)
            : FindBest(chosen, false, [](const storage::TPlayer& player) { return player.GetRecord().Speed; });
    if (best != NoPlayer && commands.Add({.Code = TDecision::PinchHit + base, .Player = best})) {
      chosen.set(static_cast<std::size_t>(best));
    }
  }
}

void TDefaultManager::SubstituteDefense(TExCmmdSequenceController& commands) const {
  const TLineupCard& card = FEngine.GetLineupCard(FSide);
  TPlayerSet chosen;
  for (const TPosition position : FillingOrder) {
    const TPlayerGameStatus* present = card.GetStatus(card.GetPositionPlayer(position));
    if (present && present->Role == TRole::InGame) {
      if (position == TPosition::Pitcher && !card.IsDHInEffect() && present->Slot == PitchersSlot) {
        if (const int slot = FindFreeBattingSlot()) commands.Add({.Code = TDecision::MovePitcher, .Slot = slot});
      }
      continue;
    }
    const TRosterIndex best =
        FindBest(chosen, true, [position](const storage::TPlayer& player) { return ScoreFielder(player, position); });
    const TPlayerGameStatus* status = card.GetStatus(best);
    if (!status) continue;
    TExCmmd command{.Code = TDecision::Announce, .Player = best, .Position = position};
    if (status->Role == TRole::InGame) {
      command = {.Code = TDecision::Move, .Slot = status->Slot, .Position = position};
    } else {
      command.Slot = present ? present->Slot : FindFreeBattingSlot();
    }
    if (command.Slot != 0 && commands.Add(command)) chosen.set(static_cast<std::size_t>(best));
  }
  if (commands.IsEmpty()) SendDesignatedHitterToField(commands);
}

// The last resort, when the bench is empty or the order has no room for a new man. The pitcher bats from then on.
void TDefaultManager::SendDesignatedHitterToField(TExCmmdSequenceController& commands) const {
  const TLineupCard& card = FEngine.GetLineupCard(FSide);
  const TPlayerGameStatus* hitter = card.GetStatus(card.GetPositionPlayer(TPosition::DesignatedHitter));
  if (!hitter || hitter->Role != TRole::InGame) return;
  const TPositionSet open = card.GetMissing().Positions;
  const auto position =
      std::ranges::find_if(FillingOrder, [&](TPosition each) { return open.test(static_cast<std::size_t>(each)); });
  if (position == std::end(FillingOrder)) return;
  commands.Add({.Code = TDecision::Move, .Slot = hitter->Slot, .Position = *position});
  if (*position == TPosition::Pitcher) return;
  if (const int slot = FindFreeBattingSlot()) commands.Add({.Code = TDecision::MovePitcher, .Slot = slot});
}

int TDefaultManager::FindFreeBattingSlot() const {
  const TLineupCard& card = FEngine.GetLineupCard(FSide);
  const int first = std::max(1, FEngine.GetBattingSlot(FSide));
  for (int i = 0; i < BattingSlots; ++i) {
    const int slot = (first - 1 + i) % BattingSlots + 1;
    const TPlayerGameStatus* status = card.GetStatus(card.GetSlotPlayer(slot));
    if (status && (status->Role != TRole::InGame || card.GetSlotPosition(slot) == TPosition::None)) return slot;
  }
  return 0;
}

}  // namespace engine
