#include "editor/app/reports/DRDisplayDraftPicks.h"

#include <QMessageBox>

#include "desktop/LinkWatch.h"
#include "platform/Mail.h"

namespace editor {

namespace {

using RPicksOptions = TDraftPicksReport::ROptions;
constexpr const char* PicksMenu = "&Picks";

}  // namespace

TDRDisplayPicksForm::TDRDisplayPicksForm(TEditorFrame& frame, TOrganization& organization,
                                         const reports::TDisplayReportForm::ROptions& help, const TOptions& options)
    : TDRDisplayReportForm(frame, organization, help,
                           [&frame, &organization, options] {
                             RPicksOptions now = *options;
                             now.Picking = frame.GetTeamNowPicking(organization, now.Kind);
                             return TDraftPicksReport(ReadSavedDraft(organization, now.Kind), organization,
                                                      frame.GetProfiles(), now);
                           },
                           {}),
      FOptions(options) {}

QSize TDRDisplayPicksForm::sizeHint() const {
  constexpr QSize Filled(640, 520);
  return TDRDisplayReportForm::sizeHint().expandedTo(Filled);
}

void TDRDisplayPicksForm::WMDRNewDraftReport(TOrganization& organization, TDraftKind kind) {
  if (&organization == GetOrganization() && kind == FOptions->Kind) MarkStale();
}

void TDRDisplayPicksForm::AddSwitch(const char* caption, bool RPicksOptions::*option, bool value) {
  const auto choose = [=, this] {
    (*FOptions).*option = value;
    Refill();
  };
  AddCommand({PicksMenu, caption, "", choose, [=, this] { return (*FOptions).*option != value; }});
}

void TDRDisplayPicksForm::AddMailCommand() {
  AddCommand({PicksMenu, "Save and Send as &e-mail", "", [this] { SaveAndSend(); }});
}

// The frame outlives this window, and hears how the mail program has ended.
void TDRDisplayPicksForm::SaveAndSend() {
  TEditorFrame& frame = GetFrame();
  const std::optional<std::filesystem::path> file = GetForm().SaveAs();
  if (!file) return;
  const auto tell = [&frame, name = QString::fromStdString(file->string())](const QString& reason) {
    QMessageBox::critical(&frame, tr("Error"), reason + "\n\n" + tr("Send this file yourself:") + '\n' + name);
  };
  const QString noClient = tr("Unable to open e-mail client. E-mail not sent.");
  try {
    desktop::WhenEnded(platform::StartMailProgram(*file), frame, [=](int exitCode) {
      if (exitCode != 0) tell(noClient);
    });
  } catch (const platform::EFileError& error) {
    const bool isMissing = error.GetKind() == platform::TFileErrorKind::NotFound;
    tell(isMissing ? noClient : tr("Error in sending report as e-mail. E-mail not sent.") + '\n' + error.what());
  }
}

TDRDisplayDraftPicksForm::TDRDisplayDraftPicksForm(TEditorFrame& frame, TOrganization& organization)
    : TDRDisplayPicksForm(frame, organization, {tr("&Drafted Players Report"), 49554},
                          std::make_shared<RPicksOptions>()) {
  AddSwitch("&Draft Order Sort", &RPicksOptions::IsByTeam, false);
  AddSwitch("&Team Sort", &RPicksOptions::IsByTeam, true);
  AddSwitch("&Full Draft", &RPicksOptions::IsFullDraft, true);
  AddSwitch("Drafted &Players", &RPicksOptions::IsFullDraft, false);
  AddMailCommand();
}

TDRDisplayWaiverDraftPicksForm::TDRDisplayWaiverDraftPicksForm(TEditorFrame& frame, TOrganization& organization)
    : TDRDisplayPicksForm(frame, organization, {tr("&Waiver Draft Report"), 49555},
                          std::make_shared<RPicksOptions>(RPicksOptions{.Kind = TDraftKind::Waiver})) {
  AddMailCommand();
}

}  // namespace editor
