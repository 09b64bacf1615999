#include "game/dialogs/DlgSelectBBGameTeams.h"

#include <QGridLayout>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"

namespace game {

TDlgSelectBBGameTeamsForm::TDlgSelectBBGameTeamsForm(storage::TDataDiskCollection& disks,
                                                     storage::TBaseballProfile& settings, QWidget* parent)
    : dialogs::TDlgSelectBBObjectForm(disks, settings, parent) {
  BuildControls();
  SetHelpTopic(49016);
  setWindowTitle(tr("Select Teams"));
  auto* teams = new QGridLayout;
  FVisitors = AddPlace(teams, 0, tr("&Visiting"), "visitors");
  FHome = AddPlace(teams, 1, tr("Ho&me"), "home");
  teams->setColumnStretch(1, 1);
  auto* clear = new QPushButton(tr("Clear Teams"));
  clear->setAutoDefault(false);
  teams->addWidget(clear, 0, 2, 2, 1);
  AddGroup(tr("Teams"))->addRow(teams);
  AddStandings();
  ShowTeams();

  connect(FVisitors.Button, &QRadioButton::toggled, this, &TDlgSelectBBGameTeamsForm::ShowTeams);
  connect(clear, &QPushButton::clicked, this, &TDlgSelectBBGameTeamsForm::ClearTeams);
  connect(GetStandingsList(), &dialogs::TStandingsList::StandingChosen, this, &TDlgSelectBBGameTeamsForm::ChooseTeam);
  connect(GetStandingsList(), &QTreeWidget::itemDoubleClicked, this, &TDlgSelectBBGameTeamsForm::GoToHomeTeam);
}

TDlgSelectBBGameTeamsForm::RPlace TDlgSelectBBGameTeamsForm::AddPlace(QGridLayout* layout, int row,
                                                                      const QString& caption, const char* look) {
  const RPlace place{new QRadioButton(caption), new QLabel, {}};
  place.Name->setObjectName(look);
  layout->addWidget(place.Button, row, 0);
  layout->addWidget(place.Name, row, 1);
  connect(place.Button, &QRadioButton::clicked, GetStandingsList(), qOverload<>(&QWidget::setFocus));
  return place;
}

void TDlgSelectBBGameTeamsForm::ShowTeams() {
  for (const RPlace* place : {&FVisitors, &FHome}) {
    const storage::TTeam* team = GetDisks().FindTeam(place->Team);
    const QString waiting = place->Button->isChecked() ? tr("Waiting for a team from the list") : "";
    place->Name->setText(
        team ? desktop::ToQString(dialogs::FormatTeamCaption(team->GetFullName(), team->GetOrganization())) : waiting);
  }
  const bool hasBoth = GetVisitingTeam() && GetHomeTeam();
  SetHead(windowTitle(), {hasBoth ? tr("Press OK, or \"Clear Teams\" to choose two others.")
                                  : tr("Double-click the visitors in the list, then click the home team.")});
}

void TDlgSelectBBGameTeamsForm::ResetControls() {
  dialogs::TDlgSelectBBObjectForm::ResetControls();
  try {
    GetVisitingTeam();
    GetHomeTeam();
  } catch (const platform::EFileError&) {  // the user has been told: he can still choose others
    FVisitors.Team = FHome.Team = {};
  }
  if (GetSelectedOrganization()) GetStandingsList()->setFocus();
  ShowTeams();
  if (!GetVisitingTeam()) {
    FVisitors.Button->setChecked(true);
  } else if (!GetHomeTeam()) {
    FHome.Button->setChecked(true);
  }
}

void TDlgSelectBBGameTeamsForm::ChooseTeam() {
  const statistics::TStanding* row = GetSelectedStanding();
  const storage::TTeam* team = row ? row->Team() : nullptr;
  if (!team) return;
  RPlace& place = FVisitors.Button->isChecked() ? FVisitors : FHome;
  place.Team = storage::GetTeamKey(*team);
  ShowTeams();
}

void TDlgSelectBBGameTeamsForm::GoToHomeTeam() {
  if (FVisitors.Button->isChecked() && GetVisitingTeam() && !GetHomeTeam()) FHome.Button->setChecked(true);
}

void TDlgSelectBBGameTeamsForm::ClearTeams() {
  FVisitors.Team = FHome.Team = {};
  FVisitors.Button->setChecked(true);
  ShowTeams();
}

bool TDlgSelectBBGameTeamsForm::ValidateSelection() {
  for (const RPlace* place : {&FVisitors, &FHome}) {
    if (const storage::TTeam* team = GetDisks().FindTeam(place->Team)) {
      team->GetRosterPlayers();  // throws while there is still time to choose another
      continue;
    }
    place->Button->setChecked(true);
    GetStandingsList()->setFocus();
    return false;
  }
  for (const std::string& warning : dialogs::GetTeamsWarnings(*GetVisitingTeam(), *GetHomeTeam())) {
    if (!desktop::TMessageBoxes(this).Ask("Warning !", warning)) return false;
  }
  return true;
}

}  // namespace game
