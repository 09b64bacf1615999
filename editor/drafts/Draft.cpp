#include "editor/drafts/Draft.h"

#include <algorithm>

#include "editor/leagues/Rosters.h"
#include "editor/scouts/GMPick.h"
#include "storage/files/Texts.h"

namespace editor {

TDraft::TDraft(TOrganization& organization, TDraftKind kind, const RDrafting& drafting)
    : FChoices(ReadSavedDraft(organization, kind)),
      FOrganization(organization),
      FKind(kind),
      FDrafting(drafting),
      FRandom(drafting.Seed),
      FSeasonGames(GetSeasonGames(organization)),
      FUndo(organization),
      FFileAtBeginning(organization.GetFiles().Read(GetDraftFileName(kind))) {
  FDrafting.Changes.Add(*this);
}

TDraft::~TDraft() {
  FDrafting.Changes.Remove(*this);
}

std::vector<const TPlayer*> TDraft::GetPool() const {
  return TTeamsOfPlayers(FOrganization).CollectFreePlayers(FOrganization.GetDataDisk());
}

bool TDraft::IsComputersTurn() const {
  const tUserGM* manager = FTeam && !FIsPersonsTurn ? GetProfiles().FindGM(*FTeam) : nullptr;
  return manager && manager->PicksByHimself();
}

void TDraft::BeginPersonsTurn() {
  constexpr int SecondsPerMinute = 60;
  if (!FTeam || std::exchange(FIsPersonsTurn, true)) return;
  if (const std::optional<int> minutes = GetMinutes()) FSecondsLeft = *minutes * SecondsPerMinute;
  TellOfStep();
}

const TPlayer* TDraft::Suggest(const tUserGM& manager, const std::vector<const TPlayer*>& players) {
  if (!FTeam) return nullptr;
  return SuggestGMPick(players, *FTeam, manager, {GetProfiles().GetScout(*FTeam), FSeasonGames}, FRound, FRandom);
}

// A comma would end the note's field in the saved draft, a line break its line.
void TDraft::PickFuturePlayer(std::string name) {
  std::ranges::replace_if(
      name, [](char letter) { return letter == ',' || letter == '\r' || letter == '\n'; }, ' ');
  RecordPersonsPick(nullptr, '(' + storage::CollapseSpaces(name) + ')');
}

void TDraft::RecordPersonsPick(const TPlayer* player, std::string note) {
  if (!FIsPersonsTurn || GetPicksLeft() == 0) return;
  if (player) FSecondsLeft.reset();
  tDraftChoice pick = MakePick(player);
  pick.Note = std::move(note);
  Enter(std::move(pick));
}

// A pick for the farm team, and a cut from it, count as those of the team on turn.
void TDraft::WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) {
  if (record.Draft != FKind || !FIsPersonsTurn) return;
  if (&record.Component != FTeam && &record.Component != FTeam->GetPartner()) return;
  if (change == TPlayerChange::Added) {
    FUndo.Note(record.Player);
    RecordPersonsPick(&record.Player, "");
  } else if (change == TPlayerChange::Removed && FKind == TDraftKind::Waiver) {
    FUndo.Note(record.Player);
    PlayerWasCut(record.Player);
  }
}

void TDraft::CountSecond() {
  if (FSecondsLeft > 0) --*FSecondsLeft;
}

void TDraft::ActAtTimeLimit() {
  if (FSecondsLeft == 0) TimeIsUp();
}

void TDraft::SetPaused(bool isPaused) {
  FIsPaused = isPaused && !FEnd;
  TellOfStep();
}

void TDraft::Cancel() {
  if (FEnd) return;
  End(TDraftEnd::Cancelled);
  TellOfStep();
}

void TDraft::ThrowAway() {
  FUndo.Undo(FDrafting.Changes);
  if (FFileAtBeginning) {
    FOrganization.MarkModified();
    FOrganization.GetFiles().Write(GetDraftFileName(FKind), *FFileAtBeginning);
  } else {
    DeleteSavedDraft(FOrganization, FKind);
  }
  TellOfStep();
}

void TDraft::GiveTurn(TTeam& team, int round) {
  FTeam = &team;
  FRound = round;
  FIsPersonsTurn = false;
  FSecondsLeft.reset();
}

void TDraft::End(TDraftEnd reason) {
  FEnd = reason;
  FTeam = nullptr;
  FIsPersonsTurn = FIsPaused = false;
  FSecondsLeft.reset();
}

void TDraft::Store() {
  WriteSavedDraft(FOrganization, FKind, FChoices);
  TellOfStep();
}

const TPlayer* TDraft::TakeSuggestion(const tUserGM& manager) {
  const TPlayer* player = RosterIsFull(*FTeam) ? nullptr : Suggest(manager, GetPool());
  if (!player) return nullptr;
  FUndo.Note(*player);
  AddRosterPlayer(FDrafting.Changes, *FTeam, *player);
  return player;
}

tDraftChoice TDraft::MakePick(const TPlayer* player, const tUserGM* manager) const {
  return {.Team = FTeam->GetId(),
          .Player = player ? player->GetId() : TPlayerId::None,
          .Round = FRound,
          .Scout = GetProfiles().GetScout(*FTeam).Number,
          .GM = manager ? manager->Number + 1 : 0,
          .Made = true};
}

}  // namespace editor
