#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "engine/plays/Executor.h"
#include "tests/engine/TableFiles.h"
#include "tests/engine/TestGame.h"

namespace engine {

// A block as it is stored in a file: the numbers of instructions and their operands, byte by byte.
class TCode {
public:
  template <class... TBytes>
  TCode& operator()(TOpcode opcode, TBytes... operands) {
    FBytes += static_cast<char>(opcode);
    ((FBytes += static_cast<char>(operands)), ...);
    return *this;
  }
  // Behind the operands of an instruction.
  TCode& Branch(int distance) {
    FBytes += static_cast<char>(distance);
    FBytes += static_cast<char>(distance >> 8);
    return *this;
  }
  const std::string& GetBytes() const { return FBytes; }

private:
  std::string FBytes;
};

// Tables that answer every pitch with one block, and have nothing to say between plays.
inline TTables MakePlayTables(std::string_view blocks) {
  TTestNotices notices;
  return LoadTables(MakeTableFiles(blocks,
                                   [](const RTableLayout& layout, int) {
                                     const bool isPlay = layout.Id == TTable::InitialOT || layout.Id == TTable::BOT;
                                     return layout.Element == TTableElement::Block && !isPlay ? -1 : 0;
                                   }),
                    notices);
}

struct RSituation {
  std::vector<int> Runners;
  int Outs = 0;
  int Inning = 1;
  int Lead = 0;  // of the side at bat
  TSide Batting = TSide::Visitors;
};

// A game between two equal teams of ordinary players. A test may put it into any situation before a pitch. The player
// on base n is the batter's place plus n in the roster.
class TPlayedGame : public TBaseballEngineExecutor, private TGameObserver {
public:
  explicit TPlayedGame(const TTables& tables, std::uint32_t seed = 1, bool usesDH = false)
      : TBaseballEngineExecutor(tables, Random, Notices), Random(seed) {
    SetObserver(this);
    storage::TRules rules;
    rules.DesignatedHitter = usesDH;
    rules.BallparkEffects = true;
    SetRules(rules);
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      EditLineupCard(side).SetTeam(nullptr, MakeTeam());
      FillLineup(EditLineupCard(side));
      for (int i = 0; i < 25; ++i) EditLineupCard(side).EditPlayer(Batter(i)).SetRecord(MakeCard(side, Batter(i)));
    }
  }

  void Start(const RSituation& situation = {}) {
    ExecuteCommand(TCommand::PlayGame);
    FInning = situation.Inning;
    FInnings.resize(static_cast<std::size_t>(FInning));
    FBattingSide = situation.Batting;
    FFieldingSide = storage::Other(FBattingSide);
    FBattingSlot = {1, 1};
    FOuts = situation.Outs;
    EditLineupCard(FBattingSide).EditTeamStats().Totals.Runs = static_cast<std::uint16_t>(10 + situation.Lead);
    EditLineupCard(FFieldingSide).EditTeamStats().Totals.Runs = 10;
    FBases = {};
    FBases[0].Runner = Batter(0);
    for (const int base : situation.Runners) {
      FBases[static_cast<std::size_t>(base)] = {Batter(base), NoPlayer, Pitcher(0), TBase::TStatus::Earned};
    }
    FPABaseSituation = GetBaseSituation();
    FHoldRunner = FStretch = false;
    Messages.clear();
  }

  void SetCount(int balls, int strikes) {
    FBalls = balls;
    FStrikes = strikes;
  }

  void Play(TCommand sign = TCommand::HitAway) {
    ExecuteCommand(TCommand::Pitch);
    ExecuteCommand(sign);
  }

  template <class TChange>
  void ChangeCard(TSide side, TRosterIndex player, TChange change) {
    storage::RPlayerRecord card = GetLineupCard(side).GetPlayer(player)->GetRecord();
    change(card);
    EditLineupCard(side).EditPlayer(player).SetRecord(card);
  }

  const storage::RPlayerGameRecord& GetLine(TSide side, TRosterIndex player) const {
    return GetLineupCard(side).GetPlayerStats(player)->Now.Record;
  }
  const storage::RPlayerGameRecord& GetBattersLine(int base = 0) const { return GetLine(FBattingSide, Batter(base)); }
  const storage::RPlayerGameRecord& GetPitchersLine() const { return GetLine(FFieldingSide, Pitcher(0)); }

  platform::TRandom Random;
  TTestNotices Notices;
  std::vector<int> Messages;

private:
  void Handle(const RGameEvent& event) override {
    if (event.Kind == TGameEvent::AnnouncerMessage) Messages.push_back(event.Message);
  }

  storage::RPlayerRecord MakeCard(TSide side, TRosterIndex player) const {
    storage::RPlayerRecord card = GetLineupCard(side).GetPlayer(player)->GetRecord();
    const int position = std::clamp(ToInt(GetLineupCard(side).GetStatus(player)->Position), 1, 7);
    card.PrimaryPosition = static_cast<std::uint8_t>(position);
    constexpr std::array<std::uint8_t, 7> ratings = {1, 7, 3, 7, 4, 8, 2};
    card.FieldingRatings = {};
    card.FieldingRatings[static_cast<std::size_t>(position - 1)] = ratings[static_cast<std::size_t>(position - 1)];
    card.Arm = 30;
    card.Speed = 9;
    card.StealAllowance = 4;
    card.StealSuccess = 24;
    card.CardResults = {0,  13, 14, 30, 8, 24, 13, 26, 9,  33, 15, 0,  14, 27, 13, 32, 11, 25,
                        28, 13, 7,  35, 0, 14, 18, 34, 13, 31, 8,  29, 38, 13, 24, 22, 12, 0};
    card.SecondColumn = {1, 6, 7, 6, 8, 1, 6, 11, 7, 6, 8, 6, 1, 7, 6, 11, 8, 2,
                         6, 1, 7, 6, 8, 6, 1, 11, 7, 6, 8, 6, 1, 7, 6, 11, 8, 6};
    return card;
  }
};

}  // namespace engine
