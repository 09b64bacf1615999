#include "editor/app/common/EditorFrame.h"

#include <QMessageBox>
#include <QTimer>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "editor/app/dialogs/DlgChooseLine.h"
#include "editor/app/dialogs/DlgNameObjects.h"
#include "editor/drafts/Draft.h"

namespace editor {

namespace {

constexpr std::string_view EditorSection = platform::GetProgram(platform::TProgram::Editor).Section;
constexpr std::string_view ExtensionKey = "CopyPlayerExt";

}  // namespace

std::string MakeWindowKey(std::string_view kind, const storage::RComponentKey& subject) {
  return std::string(kind) + ' ' + subject.Disk + ' ' + std::to_string(ToInt(subject.Organization)) + ' ' +
         std::to_string(ToInt(subject.Id));
}

TEditorFrame::TEditorFrame(storage::TBaseballProfile& settings, storage::TDataDiskCollection& disks,
                           reports::TReportPrinter& printer)
    : TMainFrame(platform::TProgram::Editor, settings, disks, printer), FProfiles(settings.GetDataFolder(), &disks) {}

TEditorFrame::~TEditorFrame() {
  GetArea().disconnect(this);
  GetArea().DeleteChildren();
}

bool TEditorFrame::IsDraftRunning(const TOrganization& organization) const {
  return FindDraft(organization) || (organization.GetPartner() && FindDraft(*organization.GetPartner()));
}

const TTeam* TEditorFrame::GetTeamNowPicking(const TOrganization& organization, TDraftKind kind) const {
  const TDraft* draft = FindDraft(organization);
  return draft && draft->GetKind() == kind ? draft->GetTeam() : nullptr;
}

void TEditorFrame::ReportFailures() {
  QStringList failures;
  for (const auto& disk : GetDisks().GetDataDiskList()) {
    for (const std::string& failure : disk->GetFailures().TakeUntold()) failures << QString::fromStdString(failure);
  }
  for (const std::string& failure : FProfiles.TakeFailures()) failures << QString::fromStdString(failure);
  if (failures.isEmpty()) return;
  QMessageBox::warning(this, windowTitle(),
                       tr("These could not be read and were left out:") + "\n\n" + failures.join('\n'));
}

void TEditorFrame::ReportFailuresSoon() {
  QTimer::singleShot(0, this, &TEditorFrame::ReportFailures);
}

bool TEditorFrame::SaveProfiles() {
  return desktop::Try(tr("The scouts and general managers could not be saved."), [&] { FProfiles.SaveProfiles(); });
}

void TEditorFrame::Notify(platform::TNoticeKind kind, std::string_view caption, std::string_view text) {
  desktop::TMessageBoxes(this).Notify(kind, caption, text);
}

bool TEditorFrame::Ask(std::string_view caption, std::string_view question) {
  return desktop::TMessageBoxes(this).Ask(caption, question);
}

bool TEditorFrame::AskBeforeLoss(std::string_view caption, std::string_view question) {
  return desktop::TMessageBoxes(this).AskBeforeLoss(caption, question);
}

bool TEditorFrame::AskOrCancel(std::string_view caption, std::string_view question) {
  return QMessageBox::question(this, desktop::ToQString(caption), desktop::ToQString(question),
                               QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel,
                               QMessageBox::No) == QMessageBox::Yes;
}

bool TEditorFrame::AsksForExtension() const {
  return GetSettings().ReadBool(EditorSection, ExtensionKey, true);
}

std::optional<std::string> TEditorFrame::AskNameExtension(const std::string& proposal) {
  if (!AsksForExtension()) return "";
  TNameExtensionDlg dialog(proposal, this);
  return dialog.exec() == QDialog::Accepted ? std::optional(dialog.GetExtension()) : std::nullopt;
}

void TEditorFrame::EditTransferOptions() {
  TCopyPlayerDlg dialog(AsksForExtension(), this);
  if (dialog.exec() == QDialog::Accepted) GetSettings().WriteBool(EditorSection, ExtensionKey, dialog.Asks());
}

TBBComponent* TEditorFrame::ChooseTarget(const std::string& caption, const std::vector<TBBComponent*>& targets) {
  const auto line = TMoveCompDlg(caption, targets, this).Choose();
  return line ? targets[*line] : nullptr;
}

}  // namespace editor
