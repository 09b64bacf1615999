// What the rules can ask about a player: where he stands, his card, his season and this game.

#include "engine/game/InPlayDecisions.h"
#include "engine/managers/RuleInterpreter.h"

namespace engine {

namespace {

using storage::RPlayerGameRecord;
using storage::Sum;
using storage::TSeasonStats;

constexpr int FirstSeason = 124, FirstGame = 145, FirstSeasonPitching = 165, FirstGamePitching = 181,
              EarnedRunsNow = 195;

TDAT OfRatio(double value, double by) {
  return TDAT::OfReal(by == 0 ? 0.0 : value / by);
}

TDAT GetSeason(int operation, const TSeasonStats& season) {
  const storage::RBattingRecord& s = season.Batting;
  switch (operation) {
    case 124:
      return TDAT::OfInteger(s.Games);
    case 125:
      return TDAT::OfInteger(s.AtBats);
    case 126:
      return TDAT::OfInteger(s.Runs);
    case 127:
      return TDAT::OfInteger(s.RunsBattedIn);
    case 128:
      return TDAT::OfInteger(s.SacrificeHits);
    case 129:
      return TDAT::OfInteger(s.Strikeouts);
    case 130:
      return TDAT::OfInteger(s.Walks);
    case 131:
      return TDAT::OfInteger(s.HitByPitch);
    case 132:
      return TDAT::OfInteger(s.Hits);
    case 133:
      return TDAT::OfInteger(s.Doubles);
    case 134:
      return TDAT::OfInteger(s.Triples);
    case 135:
      return TDAT::OfInteger(s.HomeRuns);
    case 136:
      return TDAT::OfInteger(s.StolenBases);
    case 137:
      return TDAT::OfInteger(s.CaughtStealing);
    case 138:
      return OfRatio(s.Hits, s.AtBats);
    case 139:
      return OfRatio(s.Hits + s.Walks + s.HitByPitch, s.AtBats + s.Walks + s.HitByPitch);
    case 140:
      return OfRatio(season.TotalBases(), s.AtBats);
    case 141:
      return TDAT::OfInteger(s.FieldingGames);
    case 142:
      return TDAT::OfInteger(s.Assists);
    case 143:
      return TDAT::OfInteger(s.Putouts);
    default:
      return TDAT::OfInteger(s.Errors);
  }
}

TDAT GetGame(int operation, const RPlayerGameRecord& g) {
  const int hits = Sum(g.Hits);
  switch (operation) {
    case 145:
      return TDAT::OfInteger(g.AtBats);
    case 146:
      return TDAT::OfInteger(g.Runs);
    case 147:
      return TDAT::OfInteger(g.RunsBattedIn);
    case 148:
      return TDAT::OfInteger(g.SacrificeHits);
    case 149:
      return TDAT::OfInteger(g.Strikeouts);
    case 150:
      return TDAT::OfInteger(g.Walks);
    case 151:
      return TDAT::OfInteger(g.HitByPitch);
    case 152:
      return TDAT::OfInteger(hits);
    case 153:
    case 154:
    case 155:
      return TDAT::OfInteger(g.Hits[static_cast<std::size_t>(operation - 152)]);
    case 156:
      return TDAT::OfInteger(Sum(g.StolenBases));
    case 157:
      return TDAT::OfInteger(Sum(g.CaughtStealing));
    case 158:
      return OfRatio(hits, g.AtBats);
    case 159:
      return OfRatio(hits + g.Walks + g.HitByPitch, g.AtBats + g.Walks + g.HitByPitch);
    case 160:
      return OfRatio(hits + g.Hits[1] + 2 * g.Hits[2] + 3 * g.Hits[3], g.AtBats);
    case 161:
      return TDAT::OfInteger(g.Assists);
    case 162:
      return TDAT::OfInteger(g.Putouts);
    case 163:
      return TDAT::OfInteger(g.Errors);
    default:
      return TDAT::OfInteger(g.PassedBalls);
  }
}

TDAT GetSeasonPitching(int operation, const storage::RPitchingRecord& s) {
  switch (operation) {
    case 165:
      return TDAT::OfInteger(s.Wins);
    case 166:
      return TDAT::OfInteger(s.Losses);
    case 167:
      return TDAT::OfInteger(s.Saves);
    case 168:
      return TDAT::OfInteger(s.GamesStarted);
    case 169:
      return TDAT::OfInteger(s.Games);
    case 170:
      return TDAT::OfReal(s.Outs / 3.0);
    case 171:
      return TDAT::OfInteger(s.Runs);
    case 172:
      return TDAT::OfInteger(s.EarnedRuns);
    case 173:
      return TDAT::OfInteger(s.Strikeouts);
    case 174:
      return TDAT::OfInteger(s.Walks);
    case 175:
      return TDAT::OfInteger(s.WildPitches);
    case 176:
      return TDAT::OfInteger(s.HitBatsmen);
    case 177:
      return TDAT::OfInteger(s.Balks);
    case 178:
      return OfRatio(s.EarnedRuns * 27.0, s.Outs);
    case 179:
      return TDAT::OfInteger(s.Hits);
    default:
      return TDAT::OfInteger(s.HomeRuns);
  }
}

TDAT GetGamePitching(int operation, const RPlayerGameRecord& g) {
  switch (operation) {
    case 181:
      return TDAT::OfReal(g.OutsPitched / 3.0);
    case 182:
      return TDAT::OfInteger(g.RunsAllowed);
    case 183:
      return TDAT::OfInteger(g.EarnedRuns);
    case 184:
      return TDAT::OfInteger(g.StrikeoutsPitched);
    case 185:
      return TDAT::OfInteger(g.WalksAllowed);
    case 186:
      return TDAT::OfInteger(g.WildPitches);
    case 187:
      return TDAT::OfInteger(g.HitBatsmen);
    case 188:
      return TDAT::OfInteger(g.Balks);
    case 189:
      return OfRatio(g.EarnedRuns * 27.0, g.OutsPitched);
    case 190:
      return TDAT::OfInteger(Sum(g.HitsAllowed));
    case 191:
    case 192:
    case 193:
      return TDAT::OfInteger(g.HitsAllowed[static_cast<std::size_t>(operation - 190)]);
    default:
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

TDAT TRuleInterpreter::PlayerFact(int operation) {
  const bool hasPosition = operation == 100 || operation == 101;
  const TDAT who = Entry(hasPosition ? 1 : 0);
  if (!Player(who)) return {};
  const TSide side = who.GetSide();
  const TLineupCardForGame& card = FEngine.GetLineupCard(side);
  const storage::TPlayer* player = card.GetPlayer(who.GetRosterIndex());
  const TPlayerGameStatus* status = card.GetStatus(who.GetRosterIndex());
  if (!player || !status) return {};
  if (operation == EarnedRunsNow || operation == 116) {
    if (card.GetPositionPlayer(TPosition::Pitcher) != who.GetRosterIndex()) return {};
    return TDAT::OfInteger(operation == 116 ? status->RestingGrade : FEngine.GetHalf().EarnedRuns);
  }
  if (operation >= FirstSeason) {
    static const TSeasonStats none;
    const TSeasonStats& season = player->GetSeasonStats() ? *player->GetSeasonStats() : none;
    if (operation < FirstGame) return GetSeason(operation, season);
    if (operation >= FirstSeasonPitching && operation < FirstGamePitching) {
      return GetSeasonPitching(operation, season.Pitching);
    }
    const RPlayerGameRecord& game = card.GetPlayerStats(who.GetRosterIndex())->Now.Record;
    return operation < FirstSeasonPitching ? GetGame(operation, game) : GetGamePitching(operation, game);
  }
  switch (operation) {
    case 58:
      return TDAT::OfBoolean(status->Role == TRole::InGame);
    case 59:
      return TDAT::OfBoolean(status->Role == TRole::Bench);
    case 60:
      return TDAT::OfBoolean(status->Role == TRole::Injured);
    case 61:
      return TDAT::OfBoolean(status->Role == TRole::Ejected);
    case 62:
      return TDAT::OfBoolean(status->Role != TRole::InGame && status->Role != TRole::Bench &&
                             status->Role != TRole::Injured && status->Role != TRole::Ejected);
    case 63:
      return TDAT::OfBoolean(status->Role == TRole::InGame && status->Position != TPosition::None);
    case 68: {
      if (status->Slot < 1 || status->Slot > 9) return {};
      return TDAT::OfInteger((status->Slot - FEngine.GetBattingSlot(side) + 9) % 9);
    }
    case 71:
      if (status->Position == TPosition::None) return {};
      return TDAT::OfSymbol(symbols::FirstPosition + static_cast<int>(status->Position) - 1);
    case 73:
      return status->Slot >= 1 && status->Slot <= BattingSlots ? TDAT::OfInteger(status->Slot) : TDAT();
    case 98:
      return TDAT::OfTeam(side);
    case 99:
      return TDAT::OfTeam(storage::Other(side));
    case 120:
      return GetAIMState(*status);
    case 122:
      if (!status->Condition) return TDAT::OfInteger(100);
      if (status->Condition->Grades == storage::TPitchingGrades::None) return {};
      return TDAT::OfInteger(status->Condition->Pitcher.Readiness);
    case 123:
      return TDAT::OfBoolean(
          card.GetPlayerStats(who.GetRosterIndex())->Now.Record.Is(storage::TGameFlag::SaveSituation));
    default:
      return CardFact(operation, *player);
  }
}

TDAT TRuleInterpreter::CardFact(int operation, const storage::TPlayer& player) {
  const storage::RPlayerRecord& card = player.GetRecord();
  switch (operation) {
    case 100:
    case 101: {
      const TDAT symbol = Entry(0);
      if (!Symbol(symbol)) return {};
      const int position = symbol.GetSymbolId() - symbols::FirstPosition + 1;
      if (position < 1 || position > 10) {
        Fail(TError::WrongOperand);
        return {};
      }
      if (operation == 101) return TDAT::OfInteger(player.GetFieldingRating(static_cast<TPosition>(position)));
      return TDAT::OfBoolean(card.FieldingRatings[static_cast<std::size_t>(std::min(position, 7) - 1)] != 0);
    }
    case 102:
      return TDAT::OfSymbol(symbols::RightHand + static_cast<int>(card.Bats));
    case 103:
      return TDAT::OfSymbol(symbols::RightHand + static_cast<int>(card.Throws));
    case 104: {
      // M, L, G, H, Z, Y, X, W, and the marks for balks and hit batsmen
      constexpr int Codes[] = {282, 281, 279, 280, 278, 277, 276, 275, 0, 0, 0, 0, 0, 0, 284, 283};
      RValueList& list = NewList();
      const int marks = card.PitchingCodes | card.ControlCodes << 8;
      for (int i = 0; i < 16; ++i) {
        if ((marks >> i & 1) != 0 && Codes[i] != 0) list.Values.push_back(TDAT::OfSymbol(Codes[i]));
      }
      return MakeSet(list);
    }
    case 105:
      return TDAT::OfSymbol(symbols::FirstPlatoonType + card.PlatoonType);
    case 106:
      return TDAT::OfInteger(card.PlatoonRating);
    case 107:
      return TDAT::OfInteger(card.StartingGrade > 0 ? card.StartingDurability : card.ReliefGrade > 0 ? 4 : 7);
    case 108:
      return TDAT::OfInteger(card.ReliefGrade > 0     ? card.ReliefDurability
                             : card.StartingGrade > 0 ? card.StartingDurability
                                                      : 3);
    case 109:
      return TDAT::OfInteger(card.MoveToFirst);
    case 110:
      return TDAT::OfInteger(card.WildPitchRating);
    case 111:
      return TDAT::OfInteger(card.PassedBallRating);
    case 112:
      return TDAT::OfInteger(card.Speed);
    case 113:
      return TDAT::OfInteger(card.ThrowingRating);
    case 114:
      return TDAT::OfInteger(card.StartingGrade);
    case 115:
      return TDAT::OfInteger(card.ReliefGrade);
    case 117:
      return TDAT::OfInteger(card.Arm);
    case 118:
      return TDAT::OfInteger(player.CountCardResult31());
    case 119:
      return TDAT::OfInteger(card.StealSuccess);
    default:  // 121
      if (card.PrimaryPosition == 0) return {};
      return TDAT::OfSymbol(symbols::FirstPosition + card.PrimaryPosition - 1);
  }
}

// The commands that rules choose: operation 200 + the decision's number.
void TRuleInterpreter::Decide(int operation) {
  if (!FCommands) return Fail(TError::CommandRefused);
  TExCmmd command;
  command.Code = static_cast<TDecision>(operation - 200);
  const auto isOwn = [this](const TDAT& value) {
    return value.GetKind() == TValueKind::RosterPlayer && value.GetSide() == FSide;
  };
  const TLineupCardForGame& card = FEngine.GetLineupCard(FSide);
  const auto getSlot = [&card](const TDAT& player) {
    const TPlayerGameStatus* status = card.GetStatus(player.GetRosterIndex());
    return status ? static_cast<int>(status->Slot) : 0;
  };
  const auto getPosition = [](const TDAT& symbol) {
    const int position = symbol.GetSymbolId() - symbols::FirstPosition + 1;
    return position >= 1 && position <= 10 ? static_cast<TPosition>(position) : TPosition::None;
  };
  switch (command.Code) {
    case TDecision::Announce:
      if (!isOwn(Entry(2)) || !isOwn(Entry(1))) return Fail(TError::CommandRefused);
      command.Player = Entry(2).GetRosterIndex();
      command.Slot = getSlot(Entry(1));
      command.Position = getPosition(Entry(0));
      if (command.Slot == 0 || command.Position == TPosition::None) return Fail(TError::CommandRefused);
      break;
    case TDecision::Move:
      if (!isOwn(Entry(1))) return Fail(TError::CommandRefused);
      command.Slot = getSlot(Entry(1));
      command.Position = getPosition(Entry(0));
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
      if (command.Code >= TDecision::PinchHit && command.Code < TDecision::PinchHitForDH) {
        if (!isOwn(Entry(0))) return Fail(TError::CommandRefused);
        command.Player = Entry(0).GetRosterIndex();
      } else if (command.Code >= TDecision::Stop) {
        command.Response = GetResponse(command.Code);
      }
  }
  if (command.Response < 0 || !FCommands->Add(command)) Fail(TError::CommandRefused);
}

// The button that answers so; -1 when the play's decision doesn't offer it.
int TRuleInterpreter::GetResponse(TDecision code) const {
  if (FDecision == 0) return -1;
  const RInPlayDecision& decision = GetInPlayDecision(FEngine.GetPABaseSituation(), FDecision);
  const auto getButton = [&decision](int option) {
    const int button = decision.Buttons[static_cast<std::size_t>(option)];
    return button > 0 ? button : -1;
  };
  if (code >= TDecision::NoThrow) {
    return decision.IsForDefense() ? getButton(ToInt(code) - ToInt(TDecision::NoThrow)) : 0;
  }
  const int option = code == TDecision::Stop ? 0 : ToInt(code) - ToInt(TDecision::Stop) + 1;
  return decision.IsForOffense() ? getButton(option) : 0;
}

}  // namespace engine
