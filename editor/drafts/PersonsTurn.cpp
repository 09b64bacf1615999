#include "editor/drafts/PersonsTurn.h"

#include <set>

#include "editor/leagues/Rosters.h"

namespace editor {

bool TPersonsTurn::WantsSuggestion() const {
  return FDraft.GetProfiles().FindGM(FTeam) && FDraft.GetPicksLeft() > 0 && (!FWaiver || FWaiver->GetRoom() > 0);
}

std::string TPersonsTurn::GetAdvice() const {
  if (!FWaiver) {
    const TDraftChoices& order = FDraft.GetChoices();
    return "Round " + std::to_string(FDraft.GetRound()) + ", pick " + std::to_string(order[FindOpenPick(order)].Pick) +
           ": choose a player, then Edit > Acquire";
  }
  const int toCut = -FWaiver->GetRoom(), picks = FDraft.GetPicksLeft();
  const std::string cuts = toCut > 0     ? std::to_string(toCut) + " to cut with Edit > Drop, "
                           : IsCutOnly() ? "Cut any players you like with Edit > Drop, "
                                         : "";
  return cuts + (IsCutOnly() ? "" : std::to_string(picks) + (picks == 1 ? " pick left, " : " picks left, ")) +
         "then close this window to end the turn";
}

bool TPersonsTurn::CheckPickIsLeft() const {
  if (FDraft.GetPicksLeft() > 0) return true;
  FEditing.User.Notify(platform::TNoticeKind::Information, "Waiver Draft",
                       IsCutOnly() ? "This is a Waiver Cut round with no player drafting"
                                   : "The allowed number of Waiver Draft choices has already been made");
  return false;
}

void TPersonsTurn::Skip() const {
  if (CheckPickIsLeft() && FEditing.User.Ask("Skip Pick?", "PASS on current player selection?")) FDraft.Pass();
}

void TPersonsTurn::Take(const TPlayer& player) const {
  if (CheckPickIsLeft()) TRosterMoves(FEditing, FDraft.GetKind()).Acquire(FTeam, player);
}

void TPersonsTurn::OfferSuggestion(const tUserGM& manager, std::vector<const TPlayer*> listed) const {
  const std::vector<const TPlayer*> pool = FDraft.GetPool();
  const std::set<const TPlayer*> available(pool.begin(), pool.end());
  std::erase_if(listed, [&available](const TPlayer* player) { return !available.contains(player); });
  const TPlayer* player = FDraft.Suggest(manager, listed);
  if (!player) return;
  const std::string name = GetFullName(*player);
  if (FEditing.User.Ask("Draft Player?", manager.Name + " GM recommends drafting " + name + ".\rDraft " + name +
                                             " onto " + GetFullName(FTeam) + "?")) {
    Take(*player);
  }
}

bool TPersonsTurn::CheckRosterLimit() const {
  if (!FWaiver || FWaiver->GetRoom() >= 0) return true;
  FEditing.User.Notify(platform::TNoticeKind::Warning, "Waiver Draft",
                       GetFullName(FTeam) + " is over the maximum roster size. A player must be cut.");
  return false;
}

bool TPersonsTurn::MayLeave() const {
  if (!FWaiver) {
    RefuseDuringDraft(FEditing.User, TDraftKind::Player);
    return false;
  }
  if (!CheckRosterLimit()) return false;
  return FDraft.GetPicksLeft() == 0 ||
         FEditing.User.Ask("Confirm", GetFullName(FTeam) + " still has waiver picks available.\rClose the window?");
}

void TPersonsTurn::Leave() const {
  if (FWaiver) FWaiver->EndTurn();
}

void RefuseDuringDraft(TEditorUser& user, TDraftKind kind) {
  user.Refuse("ERROR", kind == TDraftKind::Waiver ? "Waiver Draft must be ended before window can be closed. "
                                                  : "Player Draft must be ended before window can be closed. ");
}

}  // namespace editor
