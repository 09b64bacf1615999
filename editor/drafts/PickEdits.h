#pragma once

#include <vector>

#include "editor/drafts/SavedDraft.h"

namespace editor {

// Picks of the saved player draft while the user trades or voids them. Nothing changes before Apply, and the disk's
// next save takes the draft and the rosters together. Picks are named by their place in GetPicks.
class TPickTrades {
public:
  explicit TPickTrades(TOrganization& organization);  // reads the saved draft

  const TDraftChoices& GetPicks() const { return FPicks; }  // open and made
  void Trade(std::size_t pick, const TTeam& team);
  void Void(std::size_t pick);
  void Reset() { FPicks = FSaved; }
  bool IsChanged() const { return FPicks != FSaved; }

  // The player of a traded pick goes with it, unless he has left its team since; that of a voided pick stays. It throws
  // before it changes anything when a roster would overflow.
  void Apply(const TChanges& changes) const;

private:
  void SetOwner(std::size_t pick, TComponentId team);

  TOrganization& FOrganization;
  TDraftChoices FSaved, FPicks;
};

// The made picks of the saved player draft while the user gives them other players. Nothing changes before Apply.
class TPickEdits {
public:
  explicit TPickEdits(TOrganization& organization);  // reads the saved draft

  const TDraftChoices& GetPicks() const { return FPicks; }  // open and made
  bool IsChanged() const { return FPicks != FSaved; }
  bool IsChanged(std::size_t pick) const { return FPicks.at(pick) != FSaved.at(pick); }
  const std::vector<const TPlayer*>& GetUndrafted() const { return FUndrafted; }  // by last and first name

  // The pick's former player joins the undrafted ones, unless he plays for another team by now.
  void Replace(std::size_t pick, const TPlayer& undrafted);

  void Apply(const TChanges& changes) const;  // throws like that of the trades

private:
  TOrganization& FOrganization;
  TDraftChoices FSaved, FPicks;
  std::vector<const TPlayer*> FUndrafted;
};

}  // namespace editor
