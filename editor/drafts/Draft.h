#pragma once

#include <optional>
#include <string>
#include <vector>

#include "editor/drafts/DraftRules.h"
#include "editor/drafts/RosterUndo.h"
#include "editor/drafts/SavedDraft.h"
#include "editor/scouts/Profiles.h"
#include "platform/Random.h"

namespace editor {

enum class TDraftEnd { Completed, RosterLimit, AllDrafted, Cancelled };

// What a draft works with. Both outlive it.
struct RDrafting {
  TChanges& Changes;
  const TProfiles& Profiles;
  std::uint32_t Seed = 0;  // the same one gives the same picks
};

// A running draft: whose turn it is, and what has been picked. It has no questions for the user and no clock: its
// caller tells it what happens, and everybody hears of each step through WMDRNewDraftReport.
//
// A person picks and cuts by roster moves that carry the draft's kind. Rosters and saved draft always change together,
// in memory: after any save of the disk the draft can go on, and keeping the results is just such a save.
class TDraft : private TChangeObserver {
public:
  virtual ~TDraft();
  TDraft(const TDraft&) = delete;
  TDraft& operator=(const TDraft&) = delete;

  TOrganization& GetOrganization() const { return FOrganization; }
  TDraftKind GetKind() const { return FKind; }
  const TProfiles& GetProfiles() const { return FDrafting.Profiles; }
  const TDraftChoices& GetChoices() const { return FChoices; }
  virtual std::vector<const TPlayer*> GetPool() const;  // who can be picked
  virtual bool AnnouncesPicks() const = 0;

  // The turn. After the end there is no team.
  TTeam* GetTeam() const { return FTeam; }
  int GetRound() const { return FRound; }  // of a waiver draft: its stage
  std::optional<TDraftEnd> GetEnd() const { return FEnd; }
  bool IsPaused() const { return FIsPaused; }

  virtual bool IsComputersTurn() const;
  virtual TDraftChoices PlayComputersTurn() = 0;  // gives the picks that the GM made

  // A person's turn takes picks, and counts down, from when it is begun.
  void BeginPersonsTurn();
  bool IsPersonsTurn() const { return FIsPersonsTurn; }
  virtual int GetPicksLeft() const { return 1; }
  const TPlayer* Suggest(const tUserGM& manager, const std::vector<const TPlayer*>& players);
  void Pass() { RecordPersonsPick(nullptr, ""); }
  void PickFuturePlayer(std::string name);

  std::optional<int> GetSecondsLeft() const { return FSecondsLeft; }  // none: no count-down runs
  void CountSecond();
  void ActAtTimeLimit();  // nothing while there is time left

  void SetPaused(bool isPaused);
  void Cancel();

  // After the end: everybody who was picked or cut since the beginning is back where he was, and so is the saved draft.
  void ThrowAway();

protected:
  // Throws when a roster, a lineup or the saved draft can't be read.
  TDraft(TOrganization& organization, TDraftKind kind, const RDrafting& drafting);

  virtual std::optional<int> GetMinutes() const = 0;  // of a person's turn
  virtual void TimeIsUp() = 0;
  virtual void Enter(tDraftChoice pick) = 0;  // a made one, still without its number
  virtual void PlayerWasCut(const TPlayer&) {}

  void GiveTurn(TTeam& team, int round);
  void End(TDraftEnd reason);
  void Store();  // writes the choices to the saved draft, and tells everybody

  // The team on turn takes the player whom the GM suggests. None: he suggests nobody, or the roster is full.
  const TPlayer* TakeSuggestion(const tUserGM& manager);
  tDraftChoice MakePick(const TPlayer* player, const tUserGM* manager = nullptr) const;

  TDraftChoices FChoices;

private:
  void WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) override;
  void RecordPersonsPick(const TPlayer* player, std::string note);
  void TellOfStep() const { FDrafting.Changes.NotifyDraftChange(FOrganization, FKind); }

  TOrganization& FOrganization;
  TDraftKind FKind;
  RDrafting FDrafting;
  platform::TRandom FRandom;
  int FSeasonGames;
  TRosterUndo FUndo;
  std::optional<platform::TBytes> FFileAtBeginning;

  TTeam* FTeam = nullptr;
  int FRound = 0;
  bool FIsPersonsTurn = false, FIsPaused = false;
  std::optional<int> FSecondsLeft;
  std::optional<TDraftEnd> FEnd;
};

}  // namespace editor
