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

TRuleValue OfRatio(double value, double by) {
  return TRuleValue::OfReal(by == 0 ? 0.0 : value / by);
}

TRuleValue GetSeason(int operation, const TSeasonStats& season) {
  const storage::RBattingRecord& s = season.Batting;
  switch (operation) {
    case 124:
      return TRuleValue::OfInteger(s.Games);
    case 125:
      return TRuleValue::OfInteger(s.AtBats);
    case 126:
      return TRuleValue::OfInteger(s.Runs);
    case 127:
      return TRuleValue::OfInteger(s.RunsBattedIn);
    case 128:
      return TRuleValue::OfInteger(s.SacrificeHits);
    case 129:
      return TRuleValue::OfInteger(s.Strikeouts);
    case 130:
      return TRuleValue::OfInteger(s.Walks);
    case 131:
      return TRuleValue::OfInteger(s.HitByPitch);
    case 132:
      return TRuleValue::OfInteger(s.Hits);
    case 133:
      return TRuleValue::OfInteger(s.Doubles);
    case 134:
      return TRuleValue::OfInteger(s.Triples);
    case 135:
      return TRuleValue::OfInteger(s.HomeRuns);
    case 136:
      return TRuleValue::OfInteger(s.StolenBases);
    case 137:
      return TRuleValue::OfInteger(s.CaughtStealing);
    case 138:
      return OfRatio(s.Hits, s.AtBats);
    case 139:
      return OfRatio(s.Hits + s.Walks + s.HitByPitch, s.AtBats + s.Walks + s.HitByPitch);
    case 140:
      return OfRatio(season.TotalBases(), s.AtBats);
    case 141:
      return TRuleValue::OfInteger(s.FieldingGames);
    case 142:
      return TRuleValue::OfInteger(s.Assists);
    case 143:
      return TRuleValue::OfInteger(s.Putouts);
    default:
      return TRuleValue::OfInteger(s.Errors);
  }
}

TRuleValue GetGame(int operation, const RPlayerGameRecord& g) {
  const int hits = Sum(g.Hits);
  switch (operation) {
    case 145:
      return TRuleValue::OfInteger(g.AtBats);
    case 146:
      return TRuleValue::OfInteger(g.Runs);
    case 147:
      return TRuleValue::OfInteger(g.RunsBattedIn);
    case 148:
      return TRuleValue::OfInteger(g.SacrificeHits);
    case 149:
      return TRuleValue::OfInteger(g.Strikeouts);
    case 150:
      return TRuleValue::OfInteger(g.Walks);
    case 151:
      return TRuleValue::OfInteger(g.HitByPitch);
    case 152:
      return TRuleValue::OfInteger(hits);
    case 153:
    case 154:
    case 155:
      return TRuleValue::OfInteger(g.Hits[static_cast<std::size_t>(operation - 152)]);
    case 156:
      return TRuleValue::OfInteger(Sum(g.StolenBases));
    case 157:
      return TRuleValue::OfInteger(Sum(g.CaughtStealing));
    case 158:
      return OfRatio(hits, g.AtBats);
    case 159:
      return OfRatio(hits + g.Walks + g.HitByPitch, g.AtBats + g.Walks + g.HitByPitch);
    case 160:
      return OfRatio(hits + g.Hits[1] + 2 * g.Hits[2] + 3 * g.Hits[3], g.AtBats);
    case 161:
      return TRuleValue::OfInteger(g.Assists);
    case 162:
      return TRuleValue::OfInteger(g.Putouts);
    case 163:
      return TRuleValue::OfInteger(g.Errors);
    default:
      return TRuleValue::OfInteger(g.PassedBalls);
  }
}

TRuleValue GetSeasonPitching(int operation, const storage::RPitchingRecord& s) {
  switch (operation) {
    case 165:
      return TRuleValue::OfInteger(s.Wins);
    case 166:
      return TRuleValue::OfInteger(s.Losses);
    case 167:
      return TRuleValue::OfInteger(s.Saves);
    case 168:
      return TRuleValue::OfInteger(s.GamesStarted);
    case 169:
      return TRuleValue::OfInteger(s.Games);
    case 170:
      return TRuleValue::OfReal(s.Outs / 3.0);
    case 171:
      return TRuleValue::OfInteger(s.Runs);
    case 172:
      return TRuleValue::OfInteger(s.EarnedRuns);
    case 173:
      return TRuleValue::OfInteger(s.Strikeouts);
    case 174:
      return TRuleValue::OfInteger(s.Walks);
    case 175:
      return TRuleValue::OfInteger(s.WildPitches);
    case 176:
      return TRuleValue::OfInteger(s.HitBatsmen);
    case 177:
      return TRuleValue::OfInteger(s.Balks);
    case 178:
      return OfRatio(s.EarnedRuns * 27.0, s.Outs);
    case 179:
      return TRuleValue::OfInteger(s.Hits);
    default:
      return TRuleValue::OfInteger(s.HomeRuns);
  }
}

TRuleValue GetGamePitching(int operation, const RPlayerGameRecord& g) {
  switch (operation) {
    case 181:
      return TRuleValue::OfReal(g.OutsPitched / 3.0);
    case 182:
      return TRuleValue::OfInteger(g.RunsAllowed);
    case 183:
      return TRuleValue::OfInteger(g.EarnedRuns);
    case 184:
      return TRuleValue::OfInteger(g.StrikeoutsPitched);
    case 185:
      return TRuleValue::OfInteger(g.WalksAllowed);
    case 186:
      return TRuleValue::OfInteger(g.WildPitches);
    case 187:
      return TRuleValue::OfInteger(g.HitBatsmen);
    case 188:
      return TRuleValue::OfInteger(g.Balks);
    case 189:
      return OfRatio(g.EarnedRuns * 27.0, g.OutsPitched);
    case 190:
      return TRuleValue::OfInteger(Sum(g.HitsAllowed));
    case 191:
    case 192:
    case 193:
      return TRuleValue::OfInteger(g.HitsAllowed[static_cast<std::size_t>(operation - 190)]);
    default:
      return TRuleValue::OfInteger(g.BattersFaced);
  }
}

TRuleValue GetAIMState(const TPlayerGameStatus& status) {
  if (!status.Condition) return TRuleValue::OfSymbol(symbols::Rested);
  switch (status.Condition->Condition) {
    case storage::TCondition::None:
    case storage::TCondition::Rested:
      return TRuleValue::OfSymbol(symbols::Rested);
    case storage::TCondition::Ready:
    case storage::TCondition::Available:
      return TRuleValue::OfSymbol(symbols::Ready);
    case storage::TCondition::Tired:
    case storage::TCondition::Bushed:
      return TRuleValue::OfSymbol(symbols::Tired);
    case storage::TCondition::WornOut:
      return TRuleValue::OfSymbol(symbols::WornOut);
    case storage::TCondition::Itchy:
      return TRuleValue::OfSymbol(symbols::Itchy);
  }
  return {};
}

}  // namespace

TRuleValue TRuleInterpreter::PlayerFact(int operation) {
  const bool hasPosition = operation == 100 || operation == 101;
  const TRuleValue who = Entry(hasPosition ? 1 : 0);
  if (!Player(who)) return {};
  const TSide side = who.GetSide();
  const TLineupCardForGame& card = FEngine.GetCard(side);
  const storage::TPlayer* player = card.GetPlayer(who.GetRosterIndex());
  const TPlayerGameStatus* status = card.GetStatus(who.GetRosterIndex());
  if (!player || !status) return {};
  if (operation == EarnedRunsNow || operation == 116) {
    if (card.GetPositionPlayer(TPosition::Pitcher) != who.GetRosterIndex()) return {};
    return TRuleValue::OfInteger(operation == 116 ? status->RestingGrade : FEngine.GetHalf().EarnedRuns);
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
      return TRuleValue::OfBoolean(status->Role == TRole::InGame);
    case 59:
      return TRuleValue::OfBoolean(status->Role == TRole::Bench);
    case 60:
      return TRuleValue::OfBoolean(status->Role == TRole::Injured);
    case 61:
      return TRuleValue::OfBoolean(status->Role == TRole::Ejected);
    case 62:
      return TRuleValue::OfBoolean(status->Role != TRole::InGame && status->Role != TRole::Bench &&
                                   status->Role != TRole::Injured && status->Role != TRole::Ejected);
    case 63:
      return TRuleValue::OfBoolean(status->Role == TRole::InGame && status->Position != TPosition::None);
    case 68: {
      if (status->Slot < 1 || status->Slot > 9) return {};
      return TRuleValue::OfInteger((status->Slot - FEngine.GetBattingSlot(side) + 9) % 9);
    }
    case 71:
      if (status->Position == TPosition::None) return {};
      return TRuleValue::OfSymbol(symbols::FirstPosition + static_cast<int>(status->Position) - 1);
    case 73:
      return status->Slot >= 1 && status->Slot <= 9 ? TRuleValue::OfInteger(status->Slot) : TRuleValue();
    case 98:
      return TRuleValue::OfTeam(side);
    case 99:
      return TRuleValue::OfTeam(storage::Other(side));
    case 120:
      return GetAIMState(*status);
    case 122:
      if (!status->Condition) return TRuleValue::OfInteger(100);
      if (status->Condition->Grades == storage::TPitchingGrades::None) return {};
      return TRuleValue::OfInteger(status->Condition->Pitcher.Readiness);
    case 123:
      return TRuleValue::OfBoolean(
          card.GetPlayerStats(who.GetRosterIndex())->Now.Record.Is(storage::TGameFlag::SaveSituation));
    default:
      return CardFact(operation, *player);
  }
}

TRuleValue TRuleInterpreter::CardFact(int operation, const storage::TPlayer& player) {
  const storage::RPlayerRecord& card = player.GetRecord();
  switch (operation) {
    case 100:
    case 101: {
      const TRuleValue symbol = Entry(0);
      if (!Symbol(symbol)) return {};
      const int position = symbol.GetSymbolId() - symbols::FirstPosition + 1;
      if (position < 1 || position > 10) {
        Fail(TError::WrongOperand);
        return {};
      }
      if (operation == 101) return TRuleValue::OfInteger(player.GetFieldingRating(static_cast<TPosition>(position)));
      return TRuleValue::OfBoolean(card.FieldingRatings[static_cast<std::size_t>(std::min(position, 7) - 1)] != 0);
    }
    case 102:
      return TRuleValue::OfSymbol(symbols::RightHand + static_cast<int>(card.Bats));
    case 103:
      return TRuleValue::OfSymbol(symbols::RightHand + static_cast<int>(card.Throws));
    case 104: {
      // M, L, G, H, Z, Y, X, W, and the marks for balks and hit batsmen
      constexpr int Codes[] = {282, 281, 279, 280, 278, 277, 276, 275, 0, 0, 0, 0, 0, 0, 284, 283};
      RValueList& list = NewList();
      const int marks = card.PitchingCodes | card.ControlCodes << 8;
      for (int i = 0; i < 16; ++i) {
        if ((marks >> i & 1) != 0 && Codes[i] != 0) list.Values.push_back(TRuleValue::OfSymbol(Codes[i]));
      }
      return MakeSet(list);
    }
    case 105:
      return TRuleValue::OfSymbol(symbols::FirstPlatoonType + card.PlatoonType);
    case 106:
      return TRuleValue::OfInteger(card.PlatoonRating);
    case 107:
      return TRuleValue::OfInteger(card.StartingGrade > 0 ? card.StartingDurability : card.ReliefGrade > 0 ? 4 : 7);
    case 108:
      return TRuleValue::OfInteger(card.ReliefGrade > 0     ? card.ReliefDurability
                                   : card.StartingGrade > 0 ? card.StartingDurability
                                                            : 3);
    case 109:
      return TRuleValue::OfInteger(card.MoveToFirst);
    case 110:
      return TRuleValue::OfInteger(card.WildPitchRating);
    case 111:
      return TRuleValue::OfInteger(card.PassedBallRating);
    case 112:
      return TRuleValue::OfInteger(card.Speed);
    case 113:
      return TRuleValue::OfInteger(card.ThrowingRating);
    case 114:
      return TRuleValue::OfInteger(card.StartingGrade);
    case 115:
      return TRuleValue::OfInteger(card.ReliefGrade);
    case 117:
      return TRuleValue::OfInteger(card.Arm);
    case 118:
      return TRuleValue::OfInteger(player.CountCardResult31());
    case 119:
      return TRuleValue::OfInteger(card.StealSuccess);
    default:  // 121
      if (card.PrimaryPosition == 0) return {};
      return TRuleValue::OfSymbol(symbols::FirstPosition + card.PrimaryPosition - 1);
  }
}

// The commands that rules choose: operation 200 + the decision's number.
void TRuleInterpreter::Decide(int operation) {
  if (!FCommands) return Fail(TError::CommandRefused);
  TExCmmd command;
  command.Code = static_cast<TDecision>(operation - 200);
  const auto isOwn = [this](const TRuleValue& value) {
    return value.GetKind() == TValueKind::RosterPlayer && value.GetSide() == FSide;
  };
  const TLineupCardForGame& card = FEngine.GetCard(FSide);
  const auto getSlot = [&card](const TRuleValue& player) {
    const TPlayerGameStatus* status = card.GetStatus(player.GetRosterIndex());
    return status ? static_cast<int>(status->Slot) : 0;
  };
  const auto getPosition = [](const TRuleValue& symbol) {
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
      if (command.Slot == 0 || command.Slot == 10 || command.Position == TPosition::None ||
          command.Position == TPosition::DesignatedHitter) {
        return Fail(TError::CommandRefused);
      }
      if (card.GetSlotPosition(command.Slot) == command.Position) return;  // he stands there already
      break;
    case TDecision::MovePitcher:
      if (!isOwn(Entry(0))) return Fail(TError::CommandRefused);
      command.Slot = getSlot(Entry(0));
      if (command.Slot == 0 || command.Slot == 10) return Fail(TError::CommandRefused);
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
