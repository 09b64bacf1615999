#pragma once

#include "editor/drafts/Draft.h"

namespace editor {

// The open picks of a new player draft, by the organization's rules and its teams' positions.
TDraftChoices BuildDraftOrder(const TOrganization& organization);

// The saved player draft, from its first open pick on. Each turn is one pick.
class TPlayerDraft final : public TDraft {
public:
  TPlayerDraft(TOrganization& organization, const RDrafting& drafting);

  bool AnnouncesPicks() const override { return GetDraftRules(GetOrganization()).Announce; }
  TDraftChoices PlayComputersTurn() override;  // a GM who can't take anybody passes

private:
  std::optional<int> GetMinutes() const override;
  void TimeIsUp() override;
  void Enter(tDraftChoice pick) override;
  void Advance();
};

}  // namespace editor
