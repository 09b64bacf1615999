#pragma once

#include "editor/drafts/Draft.h"

namespace editor {

// Those who were cut in this waiver draft, weren't picked again, and are still on no team.
std::vector<const TPlayer*> GetWaiverList(const TOrganization& organization, const TDraftChoices& waivers);

// One stage of a waiver draft, which continues the saved one. Each team has one turn: a person cuts and picks in it as
// often as he may, and then ends it. A computer GM only picks.
class TWaiverDraft final : public TDraft {
public:
  TWaiverDraft(TOrganization& organization, const RDrafting& drafting);

  std::vector<const TPlayer*> GetPool() const override;
  bool AnnouncesPicks() const override { return GetWaiverRules(GetOrganization()).Announce; }
  bool IsComputersTurn() const override;  // a person has to cut for a team without room
  TDraftChoices PlayComputersTurn() override;

  bool IsCutOnly() const { return FRules.Type == TWaiverType::CutOnly; }
  int GetPicksLeft() const override { return IsCutOnly() ? 0 : FRules.Picks - FPicksUsed; }
  int GetRoom() const;  // of the team on turn and its farm team; below 0 when they have too many players
  void EndTurn();

private:
  std::optional<int> GetMinutes() const override;
  void TimeIsUp() override { EndTurn(); }
  void Enter(tDraftChoice pick) override;
  void PlayerWasCut(const TPlayer& player) override;
  void Advance();

  RWaiverRules FRules;  // as they were at the beginning
  std::vector<TTeam*> FTeams;
  std::size_t FNextTeam = 0;
  int FPicksUsed = 0;
};

}  // namespace editor
