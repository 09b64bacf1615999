#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "editor/leagues/Changes.h"

namespace editor {

using storage::TComponentId;

// One entry of a draft: a pick, open or made, or a player's cut to the waiver list.
struct tDraftChoice {
  TComponentId Team = TComponentId::None;          // that owns it; none: it is void
  TComponentId OriginalTeam = TComponentId::None;  // none: it was never traded
  TPlayerId Player = TPlayerId::None;              // none while it is open, for a pass and for a future pick
  std::string Note;                                // of a future pick: the name in brackets
  int Round = 0;                                   // from 1; in a waiver draft the stage
  int Pick = 0;                                    // counted through all rounds, from 1; 0 for a cut
  int Scout = 0;                                   // the number of the team's scout
  int GM = 0;                                      // the computer GM's number + 1; 0: a person picked
  bool Made = false;
  bool Cut = false;

  bool operator==(const tDraftChoice&) const = default;
};

// The whole order of a player draft, or the cuts and picks of a waiver draft as they happened.
using TDraftChoices = std::vector<tDraftChoice>;

// The saved drafts are DRAFT.ORG and WDRAFT.ORG among the organization's files. Changes can be read here at once, and
// reach the disk with its next save, together with the rosters. A running draft writes after every pick.
std::string_view GetDraftFileName(TDraftKind kind);
bool HasSavedDraft(const TOrganization& organization, TDraftKind kind);  // be it damaged

// Empty without a file; a damaged one throws. Every entry has a team of the organization, and no player whom the disk
// lacks.
TDraftChoices ReadSavedDraft(const TOrganization& organization, TDraftKind kind);
void WriteSavedDraft(TOrganization& organization, TDraftKind kind, const TDraftChoices& choices);
void DeleteSavedDraft(TOrganization& organization, TDraftKind kind);

// The place of the first open pick; their number when all are made.
std::size_t FindOpenPick(const TDraftChoices& order);

inline bool IsFinished(const TDraftChoices& order) {
  return !order.empty() && FindOpenPick(order) == order.size();
}

// The picks at the end of a waiver draft that belong to this stage: 0 when another one came last.
int CountPicksOfStage(const TDraftChoices& waivers, int stage);

}  // namespace editor
