#include "league/app/players/DlgAIMEdit.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QMessageBox>
#include <QScrollBar>

#include "desktop/Text.h"
#include "league/app/players/DlgDisabledList.h"
#include "league/app/players/DlgEditPlayerAPM.h"
#include "league/app/players/PlayerStatusTexts.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace league {

namespace {

constexpr QColor UnsavedGround(0xfb, 0xe9, 0xb7);  // yellow
constexpr char FarmNoteInk[] = "#ffa38c";          // the red of dark grounds

std::set<int> GetNumberColumns() {
  using enum TStatusColumn;
  std::set<int> columns;
  for (const TStatusColumn column : {PlayRating, SeasonFactor, MaxReadiness, Readiness, MaxBatters, Days, Rest}) {
    columns.insert(static_cast<int>(column));
  }
  return columns;
}

}  // namespace

TEditAIMDialog::TEditAIMDialog(storage::TSchedule& schedule, storage::TAimRecordKind kind, const storage::TTeam* team,
                               QWidget* parent)
    : TDlgBBCommonForm(parent),
      FPlayers(schedule, kind, team),
      FListGroup(new QGroupBox),
      FList(new TLinesTable(GetStatusHeadings(), GetNumberColumns())) {
  QString title = tr("Edit %1 Player Management Status").arg(FPlayers.IsInitial() ? tr("INITIAL") : tr("CURRENT"));
  if (team) title += tr(" for ") + desktop::ToQString(team->GetFullName());
  setWindowTitle(title);
  QStringList lines = {tr("NOTE : Pitcher's readiness rating (RR) is NOT adjusted for days of rest (DOR).")};
  if (FPlayers.IsInitial()) {
    lines = {tr("NOTE : Editing a player's initial status DOES effect the player's current status,"),
             tr("UNLESS the player played or was eligible to play in a completed game.")};
  }
  if (FPlayers.IncludesFarm())
    lines << QString("<font color=%1>%2</font>").arg(FarmNoteInk, tr("Includes Farm Team players"));
  const QList<QLabel*> labels = SetHead(tr("Select Player To Edit"), lines);
  if (FPlayers.IncludesFarm()) labels.last()->setTextFormat(Qt::RichText);
  SetHelpTopic(49201);
  AddList();
  AddButtons();
  FillList();
  FList->setFocus();
}

void TEditAIMDialog::AddList() {
  FList->SetEmptyText(tr("No player has any of the roles checked below."));
  FList->setMinimumSize(910, 300);  // names stay whole beside the longest status
  FList->header()->setStretchLastSection(false);
  FList->header()->setSectionResizeMode(0, QHeaderView::Stretch);
  FList->installEventFilter(this);
  connect(FList, &QTreeWidget::itemDoubleClicked, this, &TEditAIMDialog::ShowStats);

  FList->setContextMenuPolicy(Qt::ActionsContextMenu);
  const std::pair<QString, void (TEditAIMDialog::*)()> items[] = {{tr("&Edit"), &TEditAIMDialog::EditPlayer},
                                                                  {tr("&DL List"), &TEditAIMDialog::PlaceOnList},
                                                                  {tr("&Show Stats"), &TEditAIMDialog::ShowStats}};
  for (const auto& [caption, act] : items) connect(FList->addAction(caption), &QAction::triggered, this, act);

  (new QVBoxLayout(FListGroup))->addWidget(FList);
  GetBody()->addWidget(FListGroup, 1);
  GetBody()->addWidget(MakeRoleBoxes());
}

QWidget* TEditAIMDialog::MakeRoleBoxes() {
  auto* group = new QGroupBox(tr("&View"));
  auto* layout = new QGridLayout(group);
  layout->addWidget(new QLabel(tr("Pitchers")), 0, 0);
  layout->addWidget(new QLabel(tr("Players")), 1, 0);
  int columns[2] = {};
  for (const storage::TUsageRole role : UsageRoles) {
    auto* box = FRoles[role] = new QCheckBox(GetRoleName(role));
    box->setChecked(true);
    const int row = IsPositionPlayer(role) ? 1 : 0;
    layout->addWidget(box, row, ++columns[row]);
    connect(box, &QCheckBox::toggled, this, &TEditAIMDialog::FillList);
  }
  return group;
}

void TEditAIMDialog::AddButtons() {
  auto* row = new QHBoxLayout;
  static_cast<QVBoxLayout*>(FListGroup->layout())->addLayout(row);
  const auto add = [&](const QString& caption, bool isEnabled, auto act) {
    auto* button = new QPushButton(caption);
    button->setAutoDefault(false);
    button->setEnabled(isEnabled);
    row->addWidget(button);
    connect(button, &QPushButton::clicked, this, act);
  };
  add(tr("&Edit"), true, &TEditAIMDialog::EditPlayer);
  add(tr("&DL List"), true, &TEditAIMDialog::PlaceOnList);
  row->addStretch(1);
  add(tr("&All to SF=100"), FPlayers.IsInitial(), [this] { ChangeSeasonFactors(true); });
  add(tr("All to O&riginal SF"), FPlayers.IsInitial(), [this] { ChangeSeasonFactors(false); });
  connect(AddButton(tr("&Save")), &QPushButton::clicked, this, &TEditAIMDialog::Save);
  AddOKAndCancel();
}

void TEditAIMDialog::FillList() {
  FListed.clear();
  std::vector<QStringList> lines;
  for (std::size_t i = 0; i < FPlayers.GetElements().size(); ++i) {
    const tPlyrListElement& player = FPlayers.GetElements()[i];
    const auto role = FRoles.find(player.Status.UsageRole);
    if (role != FRoles.end() && !role->second->isChecked()) continue;
    FListed.push_back(i);
    lines.push_back(GetStatusTexts(player, FPlayers.GetSchedule().GetSeasonSettings()));
  }
  const int scrolled = FList->verticalScrollBar()->value();
  FList->SetLines(lines, std::max(0, FList->GetCurrentLine()));
  for (std::size_t line = 0; line < FListed.size(); ++line) {
    if (FPlayers.GetElements()[FListed[line]].IsModified) FList->SetLineGround(static_cast<int>(line), UnsavedGround);
  }
  FList->verticalScrollBar()->setValue(scrolled);
  FList->scrollToItem(FList->currentItem());
  FListGroup->setTitle(tr("&Players (%1)").arg(FListed.size()));
}

std::optional<std::size_t> TEditAIMDialog::GetSelected() const {
  const int line = FList->GetCurrentLine();
  return line < 0 ? std::nullopt : std::optional(FListed[static_cast<std::size_t>(line)]);
}

template <class TDialog, class TWith>
void TEditAIMDialog::EditSelected(const TWith& with) {
  const auto selected = GetSelected();
  if (!selected || !FPlayers.GetElements()[*selected].HasRecord()) return;
  TDialog dialog(FPlayers.GetElements()[*selected], with, this);
  if (dialog.exec() == Accepted) {
    FPlayers.Change(*selected, dialog.GetStatus());
    FillList();
  }
  FList->setFocus();
}

void TEditAIMDialog::EditPlayer() {
  EditSelected<TEditPlayerAPMDialog>(FPlayers.GetSchedule().GetSeasonSettings());
}

void TEditAIMDialog::PlaceOnList() {
  EditSelected<TDisabledListDlg>(FPlayers.GetSchedule());
}

void TEditAIMDialog::ShowStats() {
  if (const auto selected = GetSelected()) emit PlayerReportRequested(*FPlayers.GetElements()[*selected].Player);
}

// Enter in the list shows the player, and doesn't close the dialog.
bool TEditAIMDialog::eventFilter(QObject* watched, QEvent* event) {
  if (watched != FList) return TDlgBBCommonForm::eventFilter(watched, event);
  const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event)->key() : 0;
  if (key != Qt::Key_Return && key != Qt::Key_Enter) return false;
  ShowStats();
  return true;
}

void TEditAIMDialog::ChangeSeasonFactors(bool fullSeason) {
  const QString question = (FPlayers.IsChanged() ? tr("Pending changes will be saved if you continue.\n") : "") +
                           tr("Click [OK] if you wish to change the Season Factor for all players to ") +
                           (fullSeason ? tr("SF = 100") : tr("original values"));
  if (QMessageBox::question(this, tr("Confirm"), question, QMessageBox::Ok | QMessageBox::Cancel,
                            QMessageBox::Cancel) != QMessageBox::Ok) {
    return;
  }
  FPlayers.RecomputeSeasonFactors(fullSeason);
  FillList();
}

void TEditAIMDialog::Save() {
  if (!FPlayers.IsChanged()) return;
  FPlayers.Save();
  FillList();
}

void TEditAIMDialog::accept() {
  Save();
  QDialog::accept();
}

void TEditAIMDialog::reject() {
  if (FPlayers.IsChanged()) {
    const auto answer = QMessageBox::question(
        this, tr("Warning !"), tr("Your changes to player status have not been saved. Do you wish to save them now?"),
        QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel);
    if (answer == QMessageBox::Cancel) return;
    if (answer == QMessageBox::Yes) Save();
  }
  QDialog::reject();
}

}  // namespace league
