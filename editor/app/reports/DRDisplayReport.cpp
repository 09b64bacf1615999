#include "editor/app/reports/DRDisplayReport.h"

#include <QVBoxLayout>

#include "editor/lineups/TeamReports.h"
#include "reports/ReportInjuries.h"
#include "reports/ReportPlayer.h"
#include "reports/ReportTeamAIMStatus.h"

namespace editor {

using reports::TDisplayReportForm;

TDRDisplayReportForm::TDRDisplayReportForm(TEditorFrame& frame, TBBComponent& subject,
                                           const TDisplayReportForm::ROptions& options,
                                           TDisplayReportForm::TCreateReport create, const std::vector<TReport>& others)
    : TCommonEditForm(frame, subject),
      FReport(new frame::TReportChild(
          std::make_unique<TDisplayReportForm>(std::move(create), frame.GetPrinter(), options), GetStatusObject())) {
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->addWidget(FReport);
  setFocusProxy(FReport);
  setWindowTitle(FReport->windowTitle());
  connect(FReport, &QWidget::windowTitleChanged, this, &QWidget::setWindowTitle);
  connect(FReport, &frame::TChildWindow::Closed, this, &QWidget::close);

  GetForm().GetItem(TDisplayReportForm::TItem::SaveToFile).setText(tr("Save to HTML &file"));
  GetForm().SetSaveFolder(platform::FindInAnyCase(GetOrganization()->GetFolder()));
  AddJumps({TJump::DataDisk, TJump::Organization, TJump::ViewPlayers, TJump::TeamRoster, TJump::TeamLineup});
  AddReports(others);
  connect(&GetForm().GetAuxMenu(), &QMenu::aboutToShow, this, &TDRDisplayReportForm::OfferCommandsInPopUp);
}

void TDRDisplayReportForm::OfferCommandsInPopUp() {
  QMenu& popUp = GetForm().GetAuxMenu();
  for (QAction* item : std::exchange(FOffered, {})) item->isSeparator() ? delete item : popUp.removeAction(item);
  GetMenus().Refresh();
  QAction* const first = popUp.actions().first();
  for (const QMenu* menu : GetMenus().GetBarMenus()) {
    for (QAction* item : menu->actions()) {
      if (item->isEnabled()) popUp.insertAction(first, FOffered.emplace_back(item));
    }
    FOffered.push_back(popUp.insertSeparator(first));
  }
}

TDRDisplayReportPlayerForm::TDRDisplayReportPlayerForm(TEditorFrame& frame, const tCompPlayerRec& player)
    : TDRDisplayReportForm(frame, player.Component, {tr("&Player Detail"), help::PlayerReport}, [player] {
        return reports::TReportPlayer({&player.Player, &player.Component});
      }) {}

TDRDisplayReportInjuriesForm::TDRDisplayReportInjuriesForm(TEditorFrame& frame, TOrganization& organization)
    : TDRDisplayReportForm(frame, organization, {tr("&Injured Players"), help::InjuryReport},
                           [&organization] { return reports::tInjuriesReport(organization); }, {}) {}

TDRDisplayReportTeamAIMStatusForm::TDRDisplayReportTeamAIMStatusForm(TEditorFrame& frame, TTeam& team)
    : TDRDisplayReportForm(frame, team, {tr("&Team Status Report"), help::StatusReport},
                           [&team] { return reports::TReportTeamAIMStatus(team); },
                           {TReport::Roster, TReport::Lineup}) {}

// It is about the farm team, too.
void TDRDisplayReportTeamAIMStatusForm::WMComponentChange(TComponentChange change, TBBComponent& component) {
  if (change == TComponentChange::Removed && GetTeam()->GetPartner() == &component) {
    close();
  } else {
    TDRDisplayReportForm::WMComponentChange(change, component);
  }
}

TDRDisplayTeamRosterForm::TDRDisplayTeamRosterForm(TEditorFrame& frame, TTeam& team)
    : TDRDisplayReportForm(frame, team, {tr("&Team Report"), help::RosterReport},
                           [&team] { return lineups::TTeamRosterReport(team); }, {TReport::Status, TReport::Lineup}) {}

TDRDisplayTeamLineupForm::TDRDisplayTeamLineupForm(TEditorFrame& frame, TTeam& team)
    : TDRDisplayReportForm(frame, team, {tr("&Lineup Report"), help::LineupReport},
                           [&team] { return lineups::TTeamLineupReport(team); }, {TReport::Roster, TReport::Status}) {}

TDRDisplayLeagueRosterForm::TDRDisplayLeagueRosterForm(TEditorFrame& frame, TBBComponent& component)
    : TDRDisplayReportForm(frame, component, {tr("&Team Rosters Report"), help::LeagueRosterReport},
                           [&component]() -> std::optional<reports::TReportShell> {
                             if (!Has(component, TComponentKind::Team)) return std::nullopt;
                             return lineups::TLeagueRosterReport(component);
                           }) {}

}  // namespace editor
