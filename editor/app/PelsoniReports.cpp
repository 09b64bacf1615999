// The lineup window and the reports of the editor.
#include "editor/app/PelsoniForm.h"
#include "editor/app/lineups/LineupEditWindow.h"
#include "editor/app/lineups/VoslinDialogs.h"
#include "editor/app/reports/DRDisplayDraftPicks.h"
#include "editor/app/reports/DRDisplayReport.h"

namespace editor {

void TPelsoniForm::WMTeamLineupEdit(TTeam& team) {
  Open<TLineupEditWindow>("lineup", team);
}

void TPelsoniForm::EditVoslinOptions() {
  TVoslinOptionsDlg dialog(lineups::ReadVoslinOptions(GetSettings()), this);
  if (dialog.exec() == QDialog::Accepted) lineups::WriteVoslinOptions(GetSettings(), dialog.GetOptions());
}

void TPelsoniForm::WMDspRptCompRoster(TBBComponent& component) {
  GetArea().OpenChild("", [&] { return std::make_unique<TDRDisplayLeagueRosterForm>(*this, component); });
}

void TPelsoniForm::WMDspRptTeamRoster(TTeam& team) {
  Open<TDRDisplayTeamRosterForm>("roster report", team);
}

void TPelsoniForm::WMDspRptTeamLineup(TTeam& team) {
  Open<TDRDisplayTeamLineupForm>("lineup report", team);
}

void TPelsoniForm::WMDspRptTeamStatus(TTeam& team) {
  Open<TDRDisplayReportTeamAIMStatusForm>("status report", team);
}

void TPelsoniForm::WMDspRptInjury(TOrganization& organization) {
  Open<TDRDisplayReportInjuriesForm>("injury report", organization);
}

void TPelsoniForm::WMDspRptDrafted(TOrganization& organization) {
  Open<TDRDisplayDraftPicksForm>("draft report", organization);
}

void TPelsoniForm::WMDspRptWaiver(TOrganization& organization) {
  Open<TDRDisplayWaiverDraftPicksForm>("waiver report", organization);
}

void TPelsoniForm::WMDspRptPlayer(const tCompPlayerRec& player) {
  const std::string kind = "player " + std::to_string(ToInt(player.Player.GetId()));
  GetArea().OpenChild(MakeWindowKey(kind, storage::GetComponentKey(player.Component.GetOrganization())),
                      [&] { return std::make_unique<TDRDisplayReportPlayerForm>(*this, player); });
}

}  // namespace editor
