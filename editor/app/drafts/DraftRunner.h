#pragma once

#include <memory>

#include <QTimer>

#include "editor/app/common/EditorFrame.h"
#include "editor/drafts/Draft.h"

namespace editor {

// Prepares the drafts of one organization and runs them, for its window. Each step comes from the event loop and waits
// while a dialog is open: turns never nest, and the windows stay alive.
class TDraftRunner final : public QObject, private TChangeObserver {
  Q_OBJECT

public:
  TDraftRunner(TEditorFrame& frame, TOrganization& organization, frame::TChildWindow& window);
  ~TDraftRunner() override;

  TDraft* GetDraft() const { return FDraft.get(); }  // it lasts until its results are kept or thrown away

  void InitializeNewDraft();
  void EditResults();
  void BeginPlayerDraft();
  void ResumePlayerDraft();
  void BeginWaiverDraft();

private:
  bool CheckPlayers();                          // false: there are none, and the user was told how to get some
  bool SaveChanges(std::string_view question);  // true when none are left
  bool ConfirmLossOfSavedDraft();
  bool ConfirmSavedWaivers();
  RDrafting GetDrafting() const;
  void Start(std::unique_ptr<TDraft> draft);
  void MinimizeWindow() const;

  void WMDRNewDraftReport(TOrganization& organization, TDraftKind kind) override;
  void TakeStep();
  void Step();
  void CloseFormerTurn();
  void OfferPause();
  void PlayComputersTurn();
  void OpenPersonsTurn();
  void Pause();
  void Finish();

  TEditorFrame& FFrame;
  TOrganization& FOrganization;
  frame::TChildWindow& FWindow;
  std::unique_ptr<TDraft> FDraft;
  QTimer FStepTimer;
  bool FIsStepping = false;
  bool FPausesAnyway = false;     // between the rounds of this run, whatever the rules say
  int FRound = 0;                 // of the last turn
  TTeam* FPersonsTeam = nullptr;  // whose window had the last turn
};

}  // namespace editor
