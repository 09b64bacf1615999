#include "playbyplay/DisplayState.h"

#include <iterator>

namespace playbyplay {

using engine::TGameState;
using storage::RPlayerRecord;
using storage::tFOFieldPosition;
using storage::THand;
using storage::TPosition;
using storage::TRole;
using storage::TSide;

namespace {

using TGame = const engine::TBaseballEngine&;

constexpr int ToInt(tFOFieldPosition position) {
  return static_cast<int>(position);
}

bool IsOnField(TGame game) {
  return game.IsInProgress() || game.GetState() == TGameState::BetweenGames || game.GetState() == TGameState::GameOver;
}

std::string GetFieldersRating(TGame game, const RDisplayState& label, TPosition position) {
  const engine::TLineupCard& card = game.GetLineupCard(label.Side);
  const storage::TPlayer& player = *card.GetPlayer(label.Player);
  const RPlayerRecord& record = player.GetRecord();
  const std::string rating = std::to_string(player.GetFieldingRating(position));
  if (position == TPosition::Pitcher) {
    constexpr char Hands[] = {'R', 'L', 'B'};
    const auto hand = static_cast<std::size_t>(record.Throws);
    return rating + "  " + (hand < std::size(Hands) ? Hands[hand] : '?') +
           std::to_string(card.GetStatus(label.Player)->PlayGrade);
  }
  if (position == TPosition::Catcher)
    return rating + " th " + (record.ThrowingRating > 0 ? "+" : "") + std::to_string(record.ThrowingRating);
  return position >= TPosition::LeftField ? rating + " a" + std::to_string(record.Arm) : rating;
}

RDisplayState GetPlayerState(TGame game, TSide side, storage::TRosterIndex index) {
  const engine::TLineupCard& card = game.GetLineupCard(side);
  const storage::TPlayer* player = card.GetPlayer(index);
  if (!player) return {};
  RDisplayState label{.Side = side, .Player = index, .Name = player->GetRecord().LastName};
  const TRole role = card.GetStatus(index)->Role;
  label.IsEligible = role == TRole::InGame;
  if (!label.IsEligible) label.Detail = role == TRole::Ejected ? "Ejected" : role == TRole::Injured ? "Injured" : "?";
  return label;
}

RDisplayState GetFielderState(TGame game, TPosition position) {
  const TSide side = game.GetFieldingSide();
  RDisplayState label = GetPlayerState(game, side, game.GetFielder(side, position));
  if (label.Side == TSide::None) return label;
  if (label.IsEligible) label.Detail = GetFieldersRating(game, label, position);
  label.HasBall = game.GetDecisionFielder() == position;
  return label;
}

// A batter who hits from both sides faces the pitcher from the other one.
bool BatsLeft(TGame game, const RPlayerRecord& batter) {
  if (batter.Bats != THand::Both) return batter.Bats == THand::Left;
  const TSide side = game.GetFieldingSide();
  const storage::TPlayer* pitcher = game.GetLineupCard(side).GetPlayer(game.GetFielder(side, TPosition::Pitcher));
  return !pitcher || pitcher->GetRecord().Throws == THand::Right;
}

RDisplayState GetRunnerState(TGame game, int base) {
  const TSide side = game.GetBattingSide();
  RDisplayState label = GetPlayerState(game, side, game.GetBase(base).Runner);
  if (label.Side == TSide::None) return label;
  const RPlayerRecord& record = game.GetLineupCard(side).GetPlayer(label.Player)->GetRecord();
  if (base == 0) {
    constexpr const char* Platoons[] = {"SA ", "PL ", "PR ", "PB "};
    if (label.IsEligible && record.PlatoonType < std::size(Platoons))
      label.Detail = Platoons[record.PlatoonType] + std::to_string(record.PlatoonRating);
    label.BatsLeft = BatsLeft(game, record);
  } else if (label.IsEligible) {
    label.Detail = std::to_string(record.Speed);
  }
  if (base == 1 && game.IsHoldingRunner()) label.Action = "HOLD";
  if (base == 3 && game.IsPitchingFromStretch()) label.Action = "STRETCH";
  return label;
}

RDisplayState GetManagerState(TGame game, TSide side) {
  if (!game.HasTeam(side)) return {};
  RDisplayState label{.Side = side, .Name = game.GetManagerName(side)};
  if (side == game.GetFieldingSide()) {
    if (!game.IsInfieldBack()) label.Action = "IN";
  } else if (game.GetOffensivePlay() == engine::TOffensivePlay::HitAndRun) {
    label.Action = "HIT & RUN";
  } else if (game.GetOffensivePlay() == engine::TOffensivePlay::Steal) {
    label.Action = "STEAL";
  }
  return label;
}

// The pitcher's and the batter's figures are there between the pitches. Nobody could read them in a game that rushes
// by.
RDisplayState GetStatisticsState(TGame game, TSide side) {
  const TGameState state = game.GetState();
  const bool isBetweenPitches =
      state == TGameState::DefenseDecides || state == TGameState::OffenseDecides || state == TGameState::Paused;
  if (!game.IsInProgress() || !isBetweenPitches) return {};
  if (game.IsComputerVsComputer() && game.GetSpeedOptions().PlaySpeed == 0) return {};
  const auto player = side == game.GetFieldingSide() ? game.GetFielder(side, TPosition::Pitcher)
                                                     : game.GetBase(engine::HomePlate).Runner;
  return player == engine::NoPlayer ? RDisplayState() : RDisplayState{.Side = side, .Player = player};
}

}  // namespace

RDisplayState GetDisplayState(TGame game, tFOFieldPosition position) {
  if (position == tFOFieldPosition::foAwayStats) return GetStatisticsState(game, TSide::Visitors);
  if (position == tFOFieldPosition::foHomeStats) return GetStatisticsState(game, TSide::Home);
  if (!IsOnField(game)) return {};
  if (position == tFOFieldPosition::foAwayManager) return GetManagerState(game, TSide::Visitors);
  if (position == tFOFieldPosition::foHomeManager) return GetManagerState(game, TSide::Home);
  if (position >= tFOFieldPosition::foBatter)
    return GetRunnerState(game, ToInt(position) - ToInt(tFOFieldPosition::foBatter));
  return GetFielderState(game, static_cast<TPosition>(ToInt(position) + 1));
}

}  // namespace playbyplay
