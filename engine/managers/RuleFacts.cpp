// What the rules can ask about a player: where he stands, his card, his season and this game.

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/game/InPlayDecisions.h"
#include "engine/managers/RuleInterpreter.h"

namespace engine {

namespace {

using storage::RPlayerGameRecord;
using storage::Sum;
using storage::TSeasonStats;

// In the order in which a set of them lists them.
constexpr std::pair<TCardSymbol, int> MarkSymbols[] = {
    {TCardSymbol::M, symbols::MarkM},       {TCardSymbol::L, symbols::MarkL},
    {TCardSymbol::G, symbols::MarkG},       {TCardSymbol::H, symbols::MarkH},
    {TCardSymbol::Z, symbols::MarkZ},       {TCardSymbol::Y, symbols::MarkY},
    {TCardSymbol::X, symbols::MarkX},       {TCardSymbol::W, symbols::MarkW},
    {TCardSymbol::Balk, symbols::BalkMark}, {TCardSymbol::HitBatsman, symbols::HitBatsmanMark}};

TDAT OfRatio(double value, double by) {
  return TDAT::OfReal(by == 0 ? 0.0 : value / by);
}

TDAT GetSeason(TRuleOpcode operation, const TSeasonStats& season) {
  const storage::RBattingRecord& s = season.Batting;
  switch (operation) {
    case TRuleOpcode::SeasonGames:
      return TDAT::OfInteger(s.Games);
    case TRuleOpcode::SeasonAtBats:
      return TDAT::OfInteger(s.AtBats);
    case TRuleOpcode::SeasonRuns:
      return TDAT::OfInteger(s.Runs);
    case TRuleOpcode::SeasonRBI:
      return TDAT::OfInteger(s.RunsBattedIn);
    case TRuleOpcode::SeasonSacrifices:
      return TDAT::OfInteger(s.SacrificeHits);
    case TRuleOpcode::SeasonStrikeouts:
      return TDAT::OfInteger(s.Strikeouts);
    case TRuleOpcode::SeasonWalks:
      return TDAT::OfInteger(s.Walks);
    case TRuleOpcode::SeasonHitByPitch:
      return TDAT::OfInteger(s.HitByPitch);
    case TRuleOpcode::SeasonHits:
      return TDAT::OfInteger(s.Hits);
    case TRuleOpcode::SeasonDoubles:
      return TDAT::OfInteger(s.Doubles);
    case TRuleOpcode::SeasonTriples:
      return TDAT::OfInteger(s.Triples);
    case TRuleOpcode::SeasonHomeRuns:
      return TDAT::OfInteger(s.HomeRuns);
    case TRuleOpcode::SeasonSteals:
      return TDAT::OfInteger(s.StolenBases);
    case TRuleOpcode::SeasonCaughtStealing:
      return TDAT::OfInteger(s.CaughtStealing);
    case TRuleOpcode::SeasonAverage:
      return OfRatio(s.Hits, s.AtBats);
    case TRuleOpcode::SeasonOnBase:
      return OfRatio(s.Hits + s.Walks + s.HitByPitch, s.AtBats + s.Walks + s.HitByPitch);
    case TRuleOpcode::SeasonSlugging:
      return OfRatio(season.TotalBases(), s.AtBats);
    case TRuleOpcode::SeasonFieldingGames:
      return TDAT::OfInteger(s.FieldingGames);
    case TRuleOpcode::SeasonAssists:
      return TDAT::OfInteger(s.Assists);
    case TRuleOpcode::SeasonPutouts:
      return TDAT::OfInteger(s.Putouts);
    default:  // SeasonErrors
      return TDAT::OfInteger(s.Errors);
  }
}

TDAT GetGame(TRuleOpcode operation, const RPlayerGameRecord& g) {
  const int hits = Sum(g.Hits);
  switch (operation) {
    case TRuleOpcode::GameAtBats:
      return TDAT::OfInteger(g.AtBats);
    case TRuleOpcode::GameRuns:
      return TDAT::OfInteger(g.Runs);
    case TRuleOpcode::GameRBI:
      return TDAT::OfInteger(g.RunsBattedIn);
    case TRuleOpcode::GameSacrifices:
      return TDAT::OfInteger(g.SacrificeHits);
    case TRuleOpcode::GameStrikeouts:
      return TDAT::OfInteger(g.Strikeouts);
    case TRuleOpcode::GameWalks:
      return TDAT::OfInteger(g.Walks);
    case TRuleOpcode::GameHitByPitch:
      return TDAT::OfInteger(g.HitByPitch);
    case TRuleOpcode::GameHits:
      return TDAT::OfInteger(hits);
    case TRuleOpcode::GameDoubles:
    case TRuleOpcode::GameTriples:
    case TRuleOpcode::GameHomeRuns:
      return TDAT::OfInteger(g.Hits[static_cast<std::size_t>(operation - TRuleOpcode::GameHits)]);
    case TRuleOpcode::GameSteals:
      return TDAT::OfInteger(Sum(g.StolenBases));
    case TRuleOpcode::GameCaughtStealing:
      return TDAT::OfInteger(Sum(g.CaughtStealing));
    case TRuleOpcode::GameAverage:
      return OfRatio(hits, g.AtBats);
    case TRuleOpcode::GameOnBase:
      return OfRatio(hits + g.Walks + g.HitByPitch, g.AtBats + g.Walks + g.HitByPitch);
    case TRuleOpcode::GameSlugging:
      return OfRatio(hits + g.Hits[1] + 2 * g.Hits[2] + 3 * g.Hits[3], g.AtBats);
    case TRuleOpcode::GameAssists:
      return TDAT::OfInteger(g.Assists);
    case TRuleOpcode::GamePutouts:
      return TDAT::OfInteger(g.Putouts);
    case TRuleOpcode::GameErrors:
      return TDAT::OfInteger(g.Errors);
    default:  // GamePassedBalls
      return TDAT::OfInteger(g.PassedBalls);
  }
}

TDAT GetSeasonPitching(TRuleOpcode operation, const storage::RPitchingRecord& s) {
  switch (operation) {
    case TRuleOpcode::SeasonWins:
      return TDAT::OfInteger(s.Wins);
    case TRuleOpcode::SeasonLosses:
      return TDAT::OfInteger(s.Losses);
    case TRuleOpcode::SeasonSaves:
      return TDAT::OfInteger(s.Saves);
    case TRuleOpcode::SeasonStarts:
      return TDAT::OfInteger(s.GamesStarted);
    case TRuleOpcode::SeasonGamesPitched:
      return TDAT::OfInteger(s.Games);
    case TRuleOpcode::SeasonInnings:
      return TDAT::OfReal(s.Outs / 3.0);
    case TRuleOpcode::SeasonRunsAllowed:
      return TDAT::OfInteger(s.Runs);
    case TRuleOpcode::SeasonEarnedRuns:
      return TDAT::OfInteger(s.EarnedRuns);
    case TRuleOpcode::SeasonStrikeoutsPitched:
      return TDAT::OfInteger(s.Strikeouts);
    case TRuleOpcode::SeasonWalksAllowed:
      return TDAT::OfInteger(s.Walks);
    case TRuleOpcode::SeasonWildPitches:
      return TDAT::OfInteger(s.WildPitches);
    case TRuleOpcode::SeasonHitBatsmen:
      return TDAT::OfInteger(s.HitBatsmen);
    case TRuleOpcode::SeasonBalks:
      return TDAT::OfInteger(s.Balks);
    case TRuleOpcode::SeasonERA:
      return OfRatio(s.EarnedRuns * 27.0, s.Outs);
    case TRuleOpcode::SeasonHitsAllowed:
      return TDAT::OfInteger(s.Hits);
    default:  // SeasonHomeRunsAllowed
      return TDAT::OfInteger(s.HomeRuns);
  }
}

TDAT GetGamePitching(TRuleOpcode operation, const RPlayerGameRecord& g) {
  switch (operation) {
    case TRuleOpcode::GameInnings:
      return TDAT::OfReal(g.OutsPitched / 3.0);
    case TRuleOpcode::GameRunsAllowed:
      return TDAT::OfInteger(g.RunsAllowed);
    case TRuleOpcode::GameEarnedRuns:
      return TDAT::OfInteger(g.EarnedRuns);
    case TRuleOpcode::GameStrikeoutsPitched:
      return TDAT::OfInteger(g.StrikeoutsPitched);
    case TRuleOpcode::GameWalksAllowed:
      return TDAT::OfInteger(g.WalksAllowed);
    case TRuleOpcode::GameWildPitches:
      return TDAT::OfInteger(g.WildPitches);
    case TRuleOpcode::GameHitBatsmen:
      return TDAT::OfInteger(g.HitBatsmen);
    case TRuleOpcode::GameBalks:
      return TDAT::OfInteger(g.Balks);
    case TRuleOpcode::GameERA:
      return OfRatio(g.EarnedRuns * 27.0, g.OutsPitched);
    case TRuleOpcode::GameHitsAllowed:
      return TDAT::OfInteger(Sum(g.HitsAllowed));
    case TRuleOpcode::GameDoublesAllowed:
    case TRuleOpcode::GameTriplesAllowed:
    case TRuleOpcode::GameHomeRunsAllowed:
      return TDAT::OfInteger(g.HitsAllowed[static_cast<std::size_t>(operation - TRuleOpcode::GameHitsAllowed)]);
    default:  // GameBattersFaced
      return TDAT::OfInteger(g.BattersFaced);
  }
}

TDAT GetAIMState(const TPlayerGameStatus& status) {
  if (!status.Condition) return TDAT::OfSymbol(symbols::Rested);
  switch (status.Condition->Condition) {
    case storage::TCondition::None:
    case storage::TCondition::Rested:
      return TDAT::OfSymbol(symbols::Rested);
    case storage::TCondition::Ready:
    case storage::TCondition::Available:
      return TDAT::OfSymbol(symbols::Ready);
    case storage::TCondition::Tired:
    case storage::TCondition::Bushed:
      return TDAT::OfSymbol(symbols::Tired);
    case storage::TCondition::WornOut:
      return TDAT::OfSymbol(symbols::WornOut);
    case storage::TCondition::Itchy:
      return TDAT::OfSymbol(symbols::Itchy);
  }
  return {};
}

}  // namespace

TDAT TRuleInterpreter::PlayerFact(TRuleOpcode operation) {
  const TDAT who = Entry(GetOpcodeInfo(operation).Arity - 1);
  if (!Player(who)) return {};
  const TSide side = who.GetSide();
  const TLineupCardForGame& card = FEngine.GetLineupCard(side);
  const storage::TPlayer* player = card.GetPlayer(who.GetRosterIndex());
  const TPlayerGameStatus* status = card.GetStatus(who.GetRosterIndex());
  if (!player || !status) return {};
  if (operation == TRuleOpcode::EarnedRunsThisHalf || operation == TRuleOpcode::CurrentGrade) {
    if (card.GetPositionPlayer(TPosition::Pitcher) != who.GetRosterIndex()) return {};
    return TDAT::OfInteger(operation == TRuleOpcode::CurrentGrade ? status->RestingGrade
                                                                  : FEngine.GetHalf().EarnedRuns);
  }
  if (operation >= TRuleOpcode::SeasonGames) {
    static const TSeasonStats none;
    const TSeasonStats& season = player->GetSeasonStats() ? *player->GetSeasonStats() : none;
    if (operation < TRuleOpcode::GameAtBats) return GetSeason(operation, season);
    if (operation >= TRuleOpcode::SeasonWins && operation < TRuleOpcode::GameInnings) {
      return GetSeasonPitching(operation, season.Pitching);
    }
    const RPlayerGameRecord& game = card.GetPlayerStats(who.GetRosterIndex())->Now.Record;
    return operation < TRuleOpcode::SeasonWins ? GetGame(operation, game) : GetGamePitching(operation, game);
  }
  switch (operation) {
    case TRuleOpcode::IsPlaying:
      return TDAT::OfBoolean(status->Role == TRole::InGame);
    case TRuleOpcode::IsOnBench:
      return TDAT::OfBoolean(status->Role == TRole::Bench);
    case TRuleOpcode::IsInjured:
      return TDAT::OfBoolean(status->Role == TRole::Injured);
    case TRuleOpcode::IsEjected:
      return TDAT::OfBoolean(status->Role == TRole::Ejected);
    case TRuleOpcode::IsGone:
      return TDAT::OfBoolean(status->Role != TRole::InGame && status->Role != TRole::Bench &&
                             status->Role != TRole::Injured && status->Role != TRole::Ejected);
    case TRuleOpcode::IsFielding:
      return TDAT::OfBoolean(status->Role == TRole::InGame && status->Position != TPosition::None);
    case TRuleOpcode::SlotsUntilDue: {
      if (status->Slot < 1 || status->Slot > BattingSlots) return {};
      return TDAT::OfInteger((status->Slot - FEngine.GetBattingSlot(side) + BattingSlots) % BattingSlots);
    }
    case TRuleOpcode::PositionOf:
      if (status->Position == TPosition::None) return {};
      return TDAT::OfPosition(status->Position);
    case TRuleOpcode::SlotOf:
      return status->Slot >= 1 && status->Slot <= BattingSlots ? TDAT::OfInteger(status->Slot) : TDAT();
    case TRuleOpcode::TeamOf:
      return TDAT::OfTeam(side);
    case TRuleOpcode::OpponentOf:
      return TDAT::OfTeam(storage::Other(side));
    case TRuleOpcode::Condition:
      return GetAIMState(*status);
    case TRuleOpcode::Readiness:
      if (!status->Condition) return TDAT::OfInteger(100);
      if (status->Condition->Grades == storage::TPitchingGrades::None) return {};
      return TDAT::OfInteger(status->Condition->Pitcher.Readiness);
    case TRuleOpcode::IsInSaveSituation:
      return TDAT::OfBoolean(
          card.GetPlayerStats(who.GetRosterIndex())->Now.Record.Is(storage::TGameFlag::SaveSituation));
    default:
      return CardFact(operation, *player);
  }
}

TDAT TRuleInterpreter::CardFact(TRuleOpcode operation, const storage::TPlayer& player) {
  const storage::RPlayerRecord& card = player.GetRecord();
  switch (operation) {
    case TRuleOpcode::IsRatedAt:
    case TRuleOpcode::FieldingRating: {
      const TPosition position = Entry(0).GetPosition();
      if (!HasKind(Entry(0), position != TPosition::None)) return {};
      if (operation == TRuleOpcode::FieldingRating) return TDAT::OfInteger(player.GetFieldingRating(position));
      const TPosition rated = std::min(position, TPosition::LeftField);  // the outfield has one rating
      return TDAT::OfBoolean(card.FieldingRatings[static_cast<std::size_t>(ToInt(rated) - 1)] != 0);
    }
    case TRuleOpcode::Bats:
      return TDAT::OfSymbol(symbols::RightHand + static_cast<int>(card.Bats));
    case TRuleOpcode::Throws:
      return TDAT::OfSymbol(symbols::RightHand + static_cast<int>(card.Throws));
    case TRuleOpcode::CardMarks: {
      RValueList& list = NewList();
      const int marks = card.PitchingCodes | card.ControlCodes << 8;
      for (const auto& [mark, symbol] : MarkSymbols) {
        if ((marks & static_cast<int>(mark)) != 0) list.Values.push_back(TDAT::OfSymbol(symbol));
      }
      return MakeSet(list);
    }
    case TRuleOpcode::PlatoonType:
      return TDAT::OfSymbol(symbols::FirstPlatoonType + card.PlatoonType);
    case TRuleOpcode::PlatoonRating:
      return TDAT::OfInteger(card.PlatoonRating);
    case TRuleOpcode::StartingDurability:
      return TDAT::OfInteger(card.StartingGrade > 0 ? card.StartingDurability : card.ReliefGrade > 0 ? 4 : 7);
    case TRuleOpcode::ReliefDurability:
      return TDAT::OfInteger(card.ReliefGrade > 0     ? card.ReliefDurability
                             : card.StartingGrade > 0 ? card.StartingDurability
                                                      : 3);
    case TRuleOpcode::MoveToFirst:
      return TDAT::OfInteger(card.MoveToFirst);
    case TRuleOpcode::WildPitchRating:
      return TDAT::OfInteger(card.WildPitchRating);
    case TRuleOpcode::PassedBallRating:
      return TDAT::OfInteger(card.PassedBallRating);
    case TRuleOpcode::Speed:
      return TDAT::OfInteger(card.Speed);
    case TRuleOpcode::ThrowingRating:
      return TDAT::OfInteger(card.ThrowingRating);
    case TRuleOpcode::StartingGrade:
      return TDAT::OfInteger(card.StartingGrade);
    case TRuleOpcode::ReliefGrade:
      return TDAT::OfInteger(card.ReliefGrade);
    case TRuleOpcode::Arm:
      return TDAT::OfInteger(card.Arm);
    case TRuleOpcode::HitAndRunRating:
      return TDAT::OfInteger(player.CountCardResult31());
    case TRuleOpcode::StealSuccess:
      return TDAT::OfInteger(card.StealSuccess);
    default:  // PrimaryPosition
      if (card.PrimaryPosition == 0) return {};
      return TDAT::OfPosition(static_cast<TPosition>(card.PrimaryPosition));
  }
}

void TRuleInterpreter::Decide(TDecision decision) {
  if (!FCommands) return Fail(TError::CommandRefused);
  TExCmmd command{decision};
  const auto isOwn = [this](const TDAT& value) {
    return value.GetKind() == TValueKind::RosterPlayer && value.GetSide() == FSide;
  };
  const TLineupCardForGame& card = FEngine.GetLineupCard(FSide);
  const auto getSlot = [&card](const TDAT& player) {
    const TPlayerGameStatus* status = card.GetStatus(player.GetRosterIndex());
    return status ? static_cast<int>(status->Slot) : 0;
  };
  switch (command.Code) {
    case TDecision::Announce:
      if (!isOwn(Entry(2)) || !isOwn(Entry(1))) return Fail(TError::CommandRefused);
      command.Player = Entry(2).GetRosterIndex();
      command.Slot = getSlot(Entry(1));
      command.Position = Entry(0).GetPosition();
      if (command.Slot == 0 || command.Position == TPosition::None) return Fail(TError::CommandRefused);
      break;
    case TDecision::Move:
      if (!isOwn(Entry(1))) return Fail(TError::CommandRefused);
      command.Slot = getSlot(Entry(1));
      command.Position = Entry(0).GetPosition();
      if (command.Slot == 0 || command.Slot == PitchersSlot || command.Position == TPosition::None ||
          command.Position == TPosition::DesignatedHitter) {
        return Fail(TError::CommandRefused);
      }
      if (card.GetSlotPosition(command.Slot) == command.Position) return;  // he stands there already
      break;
    case TDecision::MovePitcher:
      if (!isOwn(Entry(0))) return Fail(TError::CommandRefused);
      command.Slot = getSlot(Entry(0));
      if (command.Slot == 0 || command.Slot == PitchersSlot) return Fail(TError::CommandRefused);
      break;
    default:
      if (command.IsPinchPlayer()) {
        if (!isOwn(Entry(0))) return Fail(TError::CommandRefused);
        command.Player = Entry(0).GetRosterIndex();
      } else if (command.Code >= TDecision::Stop) {
        const std::optional<int> response = GetResponse(command.Code);
        if (!response) return Fail(TError::CommandRefused);
        command.Response = *response;
      }
  }
  if (!FCommands->Add(command)) Fail(TError::CommandRefused);
}

// The button for this answer; none when the play doesn't offer it. Where it asks the other side, the default.
std::optional<int> TRuleInterpreter::GetResponse(TDecision code) const {
  if (FDecision == RPlay::NoDecision) return std::nullopt;
  const RInPlayDecision& decision = GetInPlayDecision(FEngine.GetPABaseSituation(), FDecision);
  const bool isThrow = code >= TDecision::NoThrow;
  if (!(isThrow ? decision.IsForDefense() : decision.IsForOffense())) return RPlay::DefaultChoice;
  const int afterHold = ToInt(code) - ToInt(isThrow ? TDecision::NoThrow : TDecision::Stop);
  const bool skipsFirst = !isThrow && code != TDecision::Stop;  // no runner tries for first
  const auto option = static_cast<TPlayOption>(skipsFirst ? afterHold + 1 : afterHold);
  return decision.Offers(option) ? std::optional(decision.GetButton(option)) : std::nullopt;
}

}  // namespace engine
