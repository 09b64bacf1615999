#pragma once

#include <string>

#include "editor/drafts/PlayerDraft.h"
#include "editor/drafts/WaiverDraft.h"
#include "editor/leagues/Rosters.h"
#include "tests/editor/StarterDisks.h"

namespace editor {

// Teams "A", "B", ... without players, on the user's disk with that many of the starter disk's players.
inline TOrganization& MakeDraftLeague(TStarterDisks& disks, int teams, std::size_t players) {
  disks.FillDisk(disks.GetOwn(), players);
  TOrganization& league = disks.GetOwn().CreateOrganization("Draft League");
  for (char letter = 'A'; letter < 'A' + teams; ++letter) league.AddTeam(nullptr, "Nine", std::string(1, letter));
  return league;
}

// All teams take part in both drafts, in the order of their ids, and have this GM.
inline void EnterAllTeams(TOrganization& league, const tUserGM* manager) {
  int position = 0;
  for (const auto& team : league.GetTeams()) {
    SetDraftPosition(*team, TDraftKind::Player, ++position);
    SetDraftPosition(*team, TDraftKind::Waiver, position);
    AssignGM(*team, manager);
  }
}

inline void InitializeDraft(TOrganization& league, const RDraftRules& rules) {
  SetDraftRules(league, rules);
  WriteSavedDraft(league, TDraftKind::Player, BuildDraftOrder(league));
}

// An emptied league and farm, saved and ready for "Begin Player Draft": 25 serpentine rounds without pauses.
inline void PrepareWholeDraft(TOrganization& league, const tUserGM& manager) {
  TTestUser user;
  TRosterMoves(user.Editing).UnaffiliateAll(league);
  EnterAllTeams(league, &manager);
  InitializeDraft(league, {.Type = TDraftType::Serpentine, .Rounds = 25, .Pauses = TDraftPauses::None});
  storage::SaveDataDisk(league.GetDataDisk());
}

inline void PlayComputersTurns(TDraft& draft) {
  while (draft.IsComputersTurn()) draft.PlayComputersTurn();
}

}  // namespace editor
