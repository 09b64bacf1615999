#pragma once

#include <memory>

#include "engine/game/LineupCard.h"
#include "storage/season/GameStats.h"

namespace storage {
struct TTeamBoxscore;
}  // namespace storage

namespace engine {

class TBaseballEngine;

// One side's lineup card during a game. It keeps to the rules of substitution, counts what the players do, and knows
// the pitchers of record. The engine owns one for each side.
class TLineupCardForGame final : public TLineupCard {
public:
  // The pitchers who may yet win, lose or save.
  struct RPitchers {
    TRosterIndex Starting = NoPlayer;
    TRosterIndex Last = NoPlayer;  // to enter in relief
    bool StarterEligible = true;   // for the win
    TRosterIndex WinCandidate = NoPlayer;
    TRosterIndex LossCandidate = NoPlayer;
    TRosterIndex Save = NoPlayer;
  };

  TLineupCardForGame(TBaseballEngine& engine, storage::TSide side) : FEngine(engine), FSide(side) {}
  std::unique_ptr<TLineupCard> Clone() const override;

  storage::TSide GetSide() const { return FSide; }
  const RPitchers& GetPitchers() const { return FPitchers; }
  RPitchers& EditPitchers() { return FPitchers; }
  const storage::TTeamStats& GetTeamStats() const { return FTeamStats; }
  storage::TTeamStats& EditTeamStats() { return FTeamStats; }

  // The player's line of this game. Counting goes through EditRecord.
  const storage::TPlayerStats* GetPlayerStats(TRosterIndex player) const;  // none for an empty index or before a game
  storage::RPlayerGameRecord& EditRecord(TRosterIndex player);

  storage::TTeamBoxscore CreateTeamBoxscore() const;

  void RefreshDHInEffect();
  TPositionSet GetSubstitutePositions(int slot) const;  // that a pinch hitter or runner would take in this slot

  void StartGame();

  // The pitchers of record. The winning side's card decides on the win and the save.
  TRosterIndex GetWinningCandidate() const;
  void DecideWinningPitcher();
  void MarkLosingPitcher();
  void MarkCompleteGames();
  void ClearDecisions();

  TRoleSet GetActiveRoles() const override;
  void SetPlayerStatus(TRosterIndex player, TRole role, int value, int slot, TPosition position) override;
  bool IsActivePlayer(TRosterIndex player) const override;
  TPositionSet GetAllowedPositions(int slot, TRosterIndex player) const override;
  void Bench(TRosterIndex player) override;
  void PutInGame(TRosterIndex player, int slot, TPosition position, int base) override;
  int GetCurrentBattingSlot() const override;
  int GetNextBattingSlot() const override;
  int FindPlayerOnBase(TRosterIndex player) const override;
  TRosterIndex GetRunnerOnBase(int base) const override;
  RDialogCommandState GetDialogCommandState(int command, int slot, TRosterIndex player) const override;

private:
  TLineupCardForGame(const TLineupCardForGame&) = default;
  void Clear() override;
  void CheckStatusChange(TRosterIndex player, TRole role) const override;

  storage::TPlayerStats* FindStats(TRosterIndex player);
  void StartPlayer(TRosterIndex player, TPosition position);
  void EnterGame(TRosterIndex player, int slot, TPosition position, int base);
  void EnterToPitch(TRosterIndex player);
  bool IsSaveSituation(TRosterIndex pitcher) const;
  void TakeMound(TRosterIndex pitcher);

  // How well a reliever pitched, to find the one who earned the win.
  TRosterIndex FindMostEffectiveReliever(TRosterIndex winner) const;
  int DetailedReliefScore(TRosterIndex pitcher, int outsBefore) const;
  bool LeadHeldSince(int inning) const;
  int CountRuns(storage::TSide side, int innings) const;

  TBaseballEngine& FEngine;
  storage::TSide FSide;
  bool FIsCopy = false;  // for a dialog: it changes nothing in the engine and draws no random numbers
  int FEntryCounter = 0;
  RPitchers FPitchers;
  storage::TTeamStats FTeamStats;
};

}  // namespace engine
