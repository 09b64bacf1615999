#include "editor/app/scouts/ScoutDialogs.h"

#include "editor/app/scouts/DlgAssignProfiles.h"
#include "editor/app/scouts/DlgEditGM.h"
#include "editor/app/scouts/DlgEditScout.h"

namespace editor {

namespace {

// By now the dialog has read its profiles. Profiles that it stores stay stored after Cancel.
bool RunProfileDialog(TEditorFrame& frame, QDialog& dialog) {
  frame.ReportFailures();
  const bool isAccepted = dialog.exec() == QDialog::Accepted;
  frame.GetChanges().NotifyRefresh();
  return isAccepted;
}

template <class TDialog>
std::optional<int> RunProfileEditor(TEditorFrame& frame, TProfileUse use, int current) {
  TDialog dialog(frame.GetProfiles(), use, current, &frame);
  return RunProfileDialog(frame, dialog) ? std::optional(dialog.GetNumber()) : std::nullopt;
}

}  // namespace

void EditScouts(TEditorFrame& frame) {
  RunProfileEditor<TEditScoutDlg>(frame, TProfileUse::Edit, NoProfile);
}

void EditGMs(TEditorFrame& frame) {
  RunProfileEditor<TEditGMDlg>(frame, TProfileUse::Edit, NoProfile);
}

std::optional<int> ChooseScout(TEditorFrame& frame, int current, bool isTimed) {
  return RunProfileEditor<TEditScoutDlg>(frame, isTimed ? TProfileUse::ChooseInTime : TProfileUse::Choose, current);
}

std::optional<int> ChooseGM(TEditorFrame& frame, int current, bool isTimed) {
  return RunProfileEditor<TEditGMDlg>(frame, isTimed ? TProfileUse::ChooseInTime : TProfileUse::Choose, current);
}

void AssignScouts(TEditorFrame& frame, TOrganization& organization) {
  TAssignScoutDlg dialog(frame.GetProfiles(), organization, &frame);
  RunProfileDialog(frame, dialog);
}

void AssignGMs(TEditorFrame& frame, TOrganization& organization) {
  TAssignGMDlg dialog(frame.GetProfiles(), organization, &frame);
  RunProfileDialog(frame, dialog);
}

}  // namespace editor
