// The player pool while a draft runs.
#include <algorithm>

#include "editor/app/windows/PlayerEditWindow.h"
#include "editor/drafts/Draft.h"

namespace editor {

namespace {

// Both are in the order of the players' ids.
std::vector<const TPlayer*> GetPlayersOnlyIn(const std::vector<const TPlayer*>& these,
                                             const std::vector<const TPlayer*>& others) {
  std::vector<const TPlayer*> players;
  std::ranges::set_difference(these, others, std::back_inserter(players), {}, &TPlayer::GetId, &TPlayer::GetId);
  return players;
}

}  // namespace

TDraft* TPlayerEditWindow::GetTurn() const {
  TDraft* draft = IsClosed() ? nullptr : GetFrame().FindDraft(*GetOrganization());
  return draft && draft->IsPersonsTurn() && draft->GetTeam() == GetTeam() ? draft : nullptr;
}

bool TPlayerEditWindow::IsTurnTimed() const {
  return GetTurn() && GetTurn()->GetSecondsLeft();
}

TRosterMoves TPlayerEditWindow::GetMoves() const {
  return TRosterMoves(GetEditing(), GetTurn() ? GetTurn()->GetKind() : TDraftKind::None);
}

void TPlayerEditWindow::AddEndDraft() {
  const auto getDraft = [this] { return GetFrame().FindDraft(*GetOrganization()); };
  AddCommands({{"&Draft", nullptr},
               {"&Draft", "&End Draft", "", [=] { getDraft()->Cancel(); },
                [=, this] { return GetTeam() ? GetTurn() != nullptr : FDraftPool && getDraft(); }}});
}

std::vector<const TPlayer*> TPlayerEditWindow::CollectDraftPool() const {
  return GetTurn() ? GetTurn()->GetPool() : TTeamsOfPlayers(*GetOrganization()).CollectFreePlayers(GetDataDisk());
}

void TPlayerEditWindow::ShowDraftPool() {
  if (!GetFrame().FindDraft(*GetOrganization())) return;
  FDraftPool = CollectDraftPool();
  FPool.SetPlayerList(*FDraftPool);
  SetRatingMode(true);
}

// A saved list keeps its players, and shows who has taken them.
void TPlayerEditWindow::FollowDraft() {
  if (!GetFrame().FindDraft(*GetOrganization())) FDraftPool.reset();
  FPool.ShowsTeams = !FDraftPool || !FPool.GetListName().empty();
  if (FPool.ShowsTeams) return;
  const std::vector<const TPlayer*> former = *std::exchange(FDraftPool, CollectDraftPool());
  FPool.RemovePlayers(GetPlayersOnlyIn(former, *FDraftPool));
  FPool.AddPlayers(GetPlayersOnlyIn(*FDraftPool, former));
}

}  // namespace editor
