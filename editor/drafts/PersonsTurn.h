#pragma once

#include "editor/drafts/WaiverDraft.h"
#include "editor/leagues/Editing.h"

namespace editor {

// What a person may do in his turn of a draft, each with its check and its question. It lasts no longer than a command.
class TPersonsTurn {
public:
  TPersonsTurn(TDraft& draft, const REditing& editing)
      : FDraft(draft), FWaiver(dynamic_cast<TWaiverDraft*>(&draft)), FTeam(*draft.GetTeam()), FEditing(editing) {}

  bool IsCutOnly() const { return FWaiver && FWaiver->IsCutOnly(); }
  bool WantsSuggestion() const;  // his team has a GM, and may take a player

  std::string GetAdvice() const;  // where the draft stands, and what he is to do

  bool CheckPickIsLeft() const;  // tells him when there is none
  void Skip() const;
  void Take(const TPlayer& player) const;
  void OfferSuggestion(const tUserGM& manager, std::vector<const TPlayer*> listed) const;  // of those in the pool

  bool CheckRosterLimit() const;  // tells him when he has to cut a player
  bool MayLeave() const;          // never in a player draft; a waiver turn asks while picks are left
  void Leave() const;             // ends a waiver turn

private:
  TDraft& FDraft;
  TWaiverDraft* FWaiver;  // the same, when it is one
  TTeam& FTeam;
  REditing FEditing;
};

// Tells the user that nothing can be closed under a running draft.
void RefuseDuringDraft(TEditorUser& user, TDraftKind kind);

}  // namespace editor
