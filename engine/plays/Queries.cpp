#include "engine/plays/Queries.h"

#include <stdexcept>
#include <string>

namespace engine {

namespace {

bool IsSide(TSide side) {
  return side == TSide::Visitors || side == TSide::Home;
}

std::string Describe(TSide side, TPlayerIdentity identity) {
  return "Team=" + std::to_string(ToInt(side)) + ",Role=" + std::to_string(static_cast<int>(identity));
}

// From the first step after the pitch to the end of the game the batter is the play's, even when he stands on a base.
bool IsPlaysBatterMeant(TGameState state) {
  return (state >= TGameState::Play && state <= TGameState::EndOfGame) || state == TGameState::GameOver;
}

TRosterIndex FindPitcherOfRecord(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity) {
  if (engine.GetState() < TGameState::EndOfGame) return NoPlayer;
  const TLineupCardForGame::RPitchers& pitchers = engine.GetLineupCard(side).GetPitchers();
  const int lead = engine.GetRunLead(side);
  if (identity == TPlayerIdentity::LosingPitcher) return lead < 0 ? pitchers.LossCandidate : NoPlayer;
  if (lead <= 0) return NoPlayer;
  return identity == TPlayerIdentity::SavingPitcher ? pitchers.Save : pitchers.WinCandidate;
}

template <class T>
const T& Require(const T* found, TSide side, TRosterIndex player, const char* what) {
  if (found) return *found;
  throw std::out_of_range("BBE Invalid Player " + std::string(what) + " for [" + std::to_string(ToInt(side)) + "," +
                          std::to_string(ToInt(player)) + "].");
}

}  // namespace

TSide ResolveTeamSide(const TBaseballEngine& engine, TSideSelector selector, platform::TRandom& random) {
  switch (selector) {
    case TSideSelector::Defense: return engine.GetFieldingSide();
    case TSideSelector::Offense: return engine.GetBattingSide();
    case TSideSelector::Home: return TSide::Home;
    case TSideSelector::Visitors: return TSide::Visitors;
    case TSideSelector::Ahead: return engine.GetRunLead(TSide::Home) >= 0 ? TSide::Home : TSide::Visitors;
    case TSideSelector::Behind: return engine.GetRunLead(TSide::Home) >= 0 ? TSide::Visitors : TSide::Home;
    case TSideSelector::Announcer: {
      const TSide team = engine.GetSoundOptions().AnnouncersTeam;
      if (team != TSide::None) return team;
      return random.Draw(2) == 0 ? TSide::Visitors : TSide::Home;
    }
  }
  throw std::runtime_error("No team found.[Side=" + std::to_string(static_cast<int>(selector)) + "]");
}

TRosterIndex FindPlayerByIdentity(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity) {
  if (!IsSide(side)) return NoPlayer;
  const int number = static_cast<int>(identity);
  const bool bats = side == engine.GetBattingSide();
  switch (identity) {
    case TPlayerIdentity::Batter:
      if (!bats) return NoPlayer;
      return IsPlaysBatterMeant(engine.GetState()) ? engine.GetPlay().Batter : engine.GetBase(HomePlate).Runner;
    case TPlayerIdentity::OnFirst:
    case TPlayerIdentity::OnSecond:
    case TPlayerIdentity::OnThird:
      return bats ? engine.GetBase(number - static_cast<int>(TPlayerIdentity::Batter)).Runner : NoPlayer;
    case TPlayerIdentity::Substitute: return engine.GetLastLineupChange().Player;
    case TPlayerIdentity::Replaced: {
      const RLineupChange& change = engine.GetLastLineupChange();
      return change.Slot > 0 ? engine.GetLineupCard(change.Side).GetSlotPlayer(change.Slot) : NoPlayer;
    }
    case TPlayerIdentity::SavingPitcher:
    case TPlayerIdentity::WinningPitcher:
    case TPlayerIdentity::LosingPitcher: return FindPitcherOfRecord(engine, side, identity);
    case TPlayerIdentity::OnDeck9: return engine.GetUpcomingBatter(side, BattingSlots);
    default: break;
  }
  if (identity <= TPlayerIdentity::OnDeck1) return engine.GetUpcomingBatter(side, BattingSlots - 1 - number);
  if (identity >= TPlayerIdentity::Pitcher && identity <= TPlayerIdentity::DesignatedHitter) {
    return engine.GetFielder(side, static_cast<TPosition>(number - static_cast<int>(TPlayerIdentity::Pitcher) + 1));
  }
  throw std::runtime_error("Undefined player identity " + std::to_string(number) + ".");
}

TRosterIndex GetPlayerByIdentity(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity) {
  const TRosterIndex player = FindPlayerByIdentity(engine, side, identity);
  if (player == NoPlayer) throw std::runtime_error("No player found.[" + Describe(side, identity) + "]");
  return player;
}

int GetIdentityBattingSlot(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity) {
  if (identity == TPlayerIdentity::Substitute || identity == TPlayerIdentity::Replaced) {
    return engine.GetLastLineupChange().Slot;
  }
  const TRosterIndex player = FindPlayerByIdentity(engine, side, identity);
  return player == NoPlayer ? 0 : GetPlayerGameStatus(engine, side, player).Slot;
}

TPosition GetIdentityPosition(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity) {
  if (identity == TPlayerIdentity::Substitute) return engine.GetLastLineupChange().Position;
  const int slot = GetIdentityBattingSlot(engine, side, identity);
  return slot == 0 ? TPosition::None : engine.GetLineupCard(side).GetSlotPosition(slot);
}

const storage::TPlayer& GetPlayer(const TBaseballEngine& engine, TSide side, TRosterIndex player) {
  return Require(IsSide(side) ? engine.GetLineupCard(side).GetPlayer(player) : nullptr, side, player, "Index");
}

const TPlayerGameStatus& GetPlayerGameStatus(const TBaseballEngine& engine, TSide side, TRosterIndex player) {
  return Require(IsSide(side) ? engine.GetLineupCard(side).GetStatus(player) : nullptr, side, player, "Status");
}

const storage::TPlayerStats& GetPlayerGameStats(const TBaseballEngine& engine, TSide side, TRosterIndex player) {
  return Require(IsSide(side) ? engine.GetLineupCard(side).GetPlayerStats(player) : nullptr, side, player, "Stats");
}

}  // namespace engine
