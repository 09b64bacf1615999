#include "editor/app/drafts/DlgDraftRules.h"

#include <QVBoxLayout>

#include "desktop/Text.h"
#include "storage/season/Schedule.h"

namespace editor {

namespace {

constexpr RRuleRange GamesPerTeamRange{1, 999}, RoleGamesRange{20, 200};
constexpr int UsualGames = 162, UsualRounds = 26, UsualWaiverLimit = 26;

}  // namespace

QLineEdit* TDlgDraftRulesForm::AddNumber(QFormLayout& group, const QString& caption, int& number, RRuleRange range,
                                         int whenEmpty) {
  QLineEdit* field = MakeRangeField(number, range.Low, range.High);
  group.addRow(caption, field);
  FUsual.push_back({field, &number, whenEmpty});
  return field;
}

void TDlgDraftRulesForm::accept() {
  for (const auto& [field, number, whenEmpty] : FUsual) {
    if (!field->text().isEmpty()) continue;
    *number = whenEmpty;
    ShowNumber(*field);
  }
  if (!CheckFields()) return;
  Store();
  QDialog::accept();
}

TDraftRulesDlg::TDraftRulesDlg(TOrganization& organization, QWidget* parent)
    : TDlgDraftRulesForm(tr("Draft Rules"), 49345, parent),
      FOrganization(organization),
      FRules(GetDraftRules(organization)),
      FGamesPerTeam(organization.GetSchedule().GetSeasonSettings().GamesPerTeam),
      FRoleGames(organization.GetSchedule().GetSeasonSettings().AIMBasedOnGames) {
  SetHead(windowTitle(), {desktop::ToQString(organization.GetName()),
                          tr("Type, length and roster limit take effect when the draft is initialized.")});
  auto* columns = new QHBoxLayout;
  auto *left = new QVBoxLayout, *right = new QVBoxLayout;
  GetBody()->addLayout(columns);
  columns->addLayout(left);
  columns->addLayout(right);
  AddOrder(*left);
  AddTurns(*right);
  AddOKAndCancel();
}

void TDraftRulesDlg::AddOrder(QBoxLayout& column) {
  AddGroup(tr("&Draft Type"), column);
  AddRadioButtons({{tr("Straight Draft"), TDraftType::Straight}, {tr("Serpentine"), TDraftType::Serpentine}},
                  FRules.Type);
  findChildren<QRadioButton*>().at(static_cast<int>(FRules.Type))->setFocus();

  QFormLayout& length = *AddGroup(tr("&Length"), column);
  AddRadioButtons({{tr("Set Number of Rounds"), TDraftLength::SetRounds},
                   {tr("Stop at Roster Limit"), TDraftLength::RosterLimit},
                   {tr("All Players are Drafted"), TDraftLength::AllPlayers}},
                  FRules.Length);
  const auto* byRounds = length.parentWidget()->findChild<QRadioButton*>();
  QLineEdit* rounds = AddNumber(length, tr("&Rounds"), FRules.Rounds, RoundsRange, UsualRounds);
  rounds->setEnabled(byRounds->isChecked());
  connect(byRounds, &QRadioButton::toggled, rounds, &QWidget::setEnabled);

  AddNumber(*AddGroup(tr("Roster Limit"), column), tr("&Maximum Roster Size"), FRules.RosterLimit, RosterLimitRange,
            RosterLimitRange.High);
}

void TDraftRulesDlg::AddTurns(QBoxLayout& column) {
  AddGroup(tr("O&ptions"), column);
  AddRadioButtons(
      {{tr("Pause Between Rounds"), TDraftPauses::BetweenRounds}, {tr("NO Pause Between Rounds"), TDraftPauses::None}},
      FRules.Pauses);
  AddCheckBox(tr("&Announce Auto-GM Picks"), FRules.Announce);

  QFormLayout& time = *AddGroup(tr("Time L&imit"), column);
  AddRadioButtons({{tr("No Time Limit"), TTimeLimit::None},
                   {tr("Default Player at Time Limit"), TTimeLimit::DefaultPlayer},
                   {tr("Pass at Time Limit"), TTimeLimit::Pass}},
                  FRules.TimeLimit);
  AddNumber(time, tr("&Time (Min)"), FRules.Minutes, MinutesRange, MinutesRange.Low);

  QFormLayout& games = *AddGroup(tr("Schedule Games"), column);
  AddNumber(games, tr("&Games per Team"), FGamesPerTeam, GamesPerTeamRange, UsualGames);
  AddNumber(games, tr("Player Role and &Status Games"), FRoleGames, RoleGamesRange, UsualGames);
}

void TDraftRulesDlg::Store() {
  SetDraftRules(FOrganization, FRules);
  SetSeasonLength(FOrganization, FGamesPerTeam, FRoleGames);
}

TWaiverRulesDlg::TWaiverRulesDlg(TOrganization& organization, bool isDraftRunning, QWidget* parent)
    : TDlgDraftRulesForm(tr("Waiver Draft Rules"), 49355, parent),
      FOrganization(organization),
      FRules(GetWaiverRules(organization)) {
  SetHead(windowTitle(), {desktop::ToQString(organization.GetName()),
                          tr("The roster size counts a team and its farm team together:\n"
                             "with 25 players on each, a maximum of 26 makes a team cut 24.")});
  AddGroup(tr("Waiver &Draft Type"));
  AddRadioButtons({{tr("Pre-Waiver Roster Cut to Waiver List"), TWaiverType::CutOnly},
                   {tr("Cut/Draft Players from Waiver List"), TWaiverType::FromWaiverList},
                   {tr("Cut/Draft Players from Available"), TWaiverType::FromAvailable}},
                  FRules.Type);
  findChildren<QRadioButton*>().at(static_cast<int>(FRules.Type))->setFocus();

  QFormLayout& limits = *AddGroup(tr("Limits"));
  AddNumber(limits, tr("# of Waiver &Picks/Team"), FRules.Picks, WaiverPicksRange, WaiverPicksRange.Low);
  AddNumber(limits, tr("&Maximum Roster Size"), FRules.RosterLimit, RosterLimitRange, UsualWaiverLimit);
  limits.parentWidget()->setEnabled(!isDraftRunning);

  QFormLayout& time = *AddGroup(tr("Time &Limit"));
  AddRadioButtons({{tr("No Time Limit"), false}, {tr("Time Limit"), true}}, FRules.HasTimeLimit);
  AddNumber(time, tr("&Time (Min)"), FRules.Minutes, MinutesRange, MinutesRange.Low);
  AddGroup(tr("Options"));
  AddCheckBox(tr("&Announce Auto-GM Picks"), FRules.Announce);
  AddOKAndCancel();
}

}  // namespace editor
