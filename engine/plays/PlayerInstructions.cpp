#include <array>
#include <cstdlib>
#include <stdexcept>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

// Tests of who the players are.

namespace engine {

namespace {

constexpr int SlowRunner = 6, FastRunner = 15;

// Whether the batter bats from this side against the pitcher. A switch hitter turns to the other one.
bool BatsFrom(storage::THand hand, storage::THand bats, storage::THand throws) {
  if (bats > storage::THand::Both) throw std::runtime_error("BBE-CMMDBats Invalid handedness case.");
  return bats == storage::THand::Both ? throws != hand : bats == hand;
}

int GetPlatoonEdge(int platoonType, storage::THand throws) {
  constexpr std::array<std::array<int, 3>, 4> edges = {{{0, 0, 0}, {1, 1, 1}, {2, 2, 2}, {2, 1, 1}}};
  return edges.at(static_cast<std::size_t>(platoonType)).at(static_cast<std::size_t>(throws));
}

// On a card, left field stands for the whole outfield.
bool IsPrimaryPosition(const storage::RPlayerRecord& card, TPosition position) {
  const auto primary = static_cast<TPosition>(card.PrimaryPosition);
  const bool isOutfield = position >= TPosition::LeftField && position <= TPosition::RightField;
  return primary == position || (primary == TPosition::LeftField && isOutfield);
}

}  // namespace

bool TBaseballEngineExecutor::RunPlayerInstruction(TOpcode opcode) {
  const auto hasMark = [&](TCardSymbol mark) { return !FCardOverridden && GetPitcherStatus().Has(mark); };
  switch (opcode) {
    // The pitcher and the batter.
    case TOpcode::BalkMark:
      FCode.Byte();
      Test(GetPitcherStatus().Has(TCardSymbol::Balk));
      break;
    case TOpcode::HitMark:
      FCode.Byte();
      Test(GetPitcherStatus().Has(TCardSymbol::HitBatsman));
      break;
    case TOpcode::MarkW: Test(hasMark(TCardSymbol::W)); break;
    case TOpcode::MarkX: Test(hasMark(TCardSymbol::X)); break;
    case TOpcode::MarkY: Test(hasMark(TCardSymbol::Y)); break;
    case TOpcode::MarkZ: Test(hasMark(TCardSymbol::Z)); break;
    case TOpcode::WildPitches: Test(GetFielderCard(TPosition::Pitcher).WildPitchRating == FCode.Byte()); break;
    case TOpcode::FreshPitcher: Test(!GetPitcherStatus().HasPitched); break;
    case TOpcode::TwoColumns: Test(GetBatterCard().SecondColumn[0] > 0); break;
    case TOpcode::BatsFrom: {
      const auto hand = static_cast<storage::THand>(FCode.Byte());
      Test(BatsFrom(hand, GetBatterCard().Bats, GetFielderCard(TPosition::Pitcher).Throws));
      break;
    }
    case TOpcode::Platoon: {
      const int edge = FCode.Byte();
      Test(GetPlatoonEdge(GetBatterCard().PlatoonType, GetFielderCard(TPosition::Pitcher).Throws) == edge);
      break;
    }

    // Runners and fielders.
    case TOpcode::Slow: {
      const int base = ReadBase();
      Test(FBases[base].IsOccupied() && GetRunnerCard(base).Speed <= SlowRunner);
      break;
    }
    case TOpcode::Fast: {
      const int base = ReadBase();
      Test(FBases[base].IsOccupied() && GetRunnerCard(base).Speed >= FastRunner);
      break;
    }
    case TOpcode::PassedBalls: Test(GetFielderCard(TPosition::Catcher).PassedBallRating == FCode.Byte()); break;
    case TOpcode::Rated: {
      const int rating = GetFieldingRating(ReadPosition());
      Test(rating >= FCode.Byte());
      break;
    }
    case TOpcode::OutOfPosition: Test(IsOutOfPosition(ReadPosition())); break;

    // Anybody.
    case TOpcode::There: Test(ReadPlayerIfAny().Player != NoPlayer); break;
    case TOpcode::Same: {
      const RSidePlayer first = ReadPlayerIfAny();
      const RSidePlayer second = ReadPlayerIfAny();
      Test(first.Player != NoPlayer && first.Side == second.Side && first.Player == second.Player);
      break;
    }
    case TOpcode::SameSide: {
      const TSide first = ReadSide();
      Test(ReadSide() == first);
      break;
    }
    case TOpcode::Bats: {
      const storage::RPlayerRecord& card = ReadCard();
      Test(static_cast<int>(card.Bats) == FCode.Byte());
      break;
    }
    case TOpcode::Throws: {
      const storage::RPlayerRecord& card = ReadCard();
      Test(static_cast<int>(card.Throws) == FCode.Byte());
      break;
    }
    case TOpcode::Primary: {
      const storage::RPlayerRecord& card = ReadCard();
      Test(IsPrimaryPosition(card, static_cast<TPosition>(FCode.Byte())));
      break;
    }
    case TOpcode::Plays: {
      const RIdentity who = ReadIdentity();
      Test(ToInt(GetIdentityPosition(*this, who.Side, who.Identity)) == FCode.Byte() + 1);
      break;
    }
    case TOpcode::Slot: {
      const RIdentity who = ReadIdentity();
      const int slot = GetIdentityBattingSlot(*this, who.Side, who.Identity);
      const bool fits = CompareByte(slot);
      Test(slot > 0 && fits);
      break;
    }
    case TOpcode::Role: {
      const RSidePlayer who = ReadPlayerIfAny();
      const TPlayerGameStatus* status =
          who.Player == NoPlayer ? nullptr : GetLineupCard(who.Side).GetStatus(who.Player);
      const TRole role = status ? status->Role : TRole::None;
      FCode.Choose(role == TRole::Ejected ? 0 : role == TRole::Injured ? 1 : 2, 2);
      break;
    }
    case TOpcode::OnlyBats: {
      const RSidePlayer who = ReadPlayer();
      const TRecord& line = GetPlayerGameStats(*this, who.Side, who.Player).Now.Record;
      Test(line.HitByPitch == 0 && line.SacrificeHits == 0 && line.SacrificeFlies == 0);
      break;
    }
    case TOpcode::BenchUsed: {
      const TSide side = ReadSide();
      const int first = FCode.Byte();
      Test(HasSubstitute(side, first, FCode.Byte()));
      break;
    }
    case TOpcode::Starter: {
      const TSide side = ReadSide();
      Test(IsStarter(side, GetFielder(side, TPosition::Pitcher)));
      break;
    }
    case TOpcode::Birthday: {
      const auto side = static_cast<TSide>(FCode.Byte());
      const storage::RDate today = storage::GetToday(), &birthday = FLocalOptions.Birthday;
      Test(GetLineupCard(side).GetManagerMode() == TManagerMode::Manual && today.Day == birthday.Day &&
           today.Month == birthday.Month);
      break;
    }
    default: return false;
  }
  return true;
}

bool TBaseballEngineExecutor::IsStarter(TSide side, TRosterIndex player) const {
  const storage::TPlayerStats* line = GetLineupCard(side).GetPlayerStats(player);
  return line && line->Now.Record.Is(storage::TGameFlag::Started);
}

// Whether somebody who didn't start, or nobody, bats in one of these slots of the order.
bool TBaseballEngineExecutor::HasSubstitute(TSide side, int firstSlot, int count) const {
  for (int i = 0; i < count; ++i) {
    const int slot = (firstSlot - 1 + i) % BattingSlots + 1;
    if (!IsStarter(side, GetLineupCard(side).GetSlotPlayer(slot))) return true;
  }
  return false;
}

}  // namespace engine
