#pragma once

#include "editor/leagues/Editing.h"

namespace editor {

// These three change a roster without a question, and notify all windows.
void AddRosterPlayer(const TChanges& changes, TTeam& team, const TPlayer& player, TDraftKind draft = TDraftKind::None);
void RemoveRosterPlayer(const TChanges& changes, TTeam& team, const TPlayer& player,
                        TDraftKind draft = TDraftKind::None);
void RemoveAllRosterPlayers(const TChanges& changes, TTeam& team);

// The user's moves of players, each with its checks and its question. True: the move was made.
// In a protected organization nothing moves.
class TRosterMoves {
public:
  explicit TRosterMoves(const REditing& editing, TDraftKind draft = TDraftKind::None)
      : FUser(editing.User), FChanges(editing.Changes), FDraft(draft) {}

  // From the pool, or from `formerTeam`, which releases him.
  bool Acquire(TTeam& team, const TPlayer& player, TTeam* formerTeam = nullptr) const;
  bool Release(TTeam& team, const TPlayer& player) const;
  bool Promote(TTeam& team, const TPlayer& player) const;  // from its farm team
  bool SendDown(TTeam& team, const TPlayer& player) const;

  // From another window: `source` is its organization, `sourceTeam` the roster that he was taken from. Gives him as the
  // team's disk has him; none: he didn't come.
  const TPlayer* Transfer(TTeam& team, const TPlayer& player, const TOrganization& source, TTeam* sourceTeam) const;

  void Unaffiliate(const TOrganization& organization, const TPlayer& player) const;  // asks for each of his teams
  void UnaffiliateAll(const TOrganization& organization) const;

private:
  bool HasRoomFor(const TTeam& team, const TPlayer& player) const;
  const TPlayer* TransferFromOtherDisk(TTeam& team, const TPlayer& player, const TDataDisk& source) const;
  void Move(const TPlayer& player, TTeam& from, TTeam& to) const;
  void TellOfGaps(const TPlayer& player, const TTeam& team, const std::string& lineups) const;

  TEditorUser& FUser;
  const TChanges& FChanges;
  TDraftKind FDraft;
};

}  // namespace editor
