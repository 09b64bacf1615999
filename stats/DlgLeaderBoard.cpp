#include "stats/DlgLeaderBoard.h"

#include "desktop/Text.h"
#include "reports/statistics/PositionText.h"

namespace stats {

namespace {

enum { PlayersButton, TeamsButton };
enum { HighestButton, FewestButton };
constexpr int LongestBoard = 1000, TopWhenEmpty = 10;
constexpr int OutfieldButton = 9;  // after those of the nine positions

QStringList GetPositionCaptions() {
  QStringList captions;
  for (int button = 0; button <= OutfieldButton; ++button) {
    const int position = button == OutfieldButton ? statistics::Outfield : button + 1;
    captions << desktop::ToQString(GetPositionText(position, statistics::TPositionForm::Name));
  }
  return captions;
}

// "most " becomes " Most ".
QString LeaderOrderCaptions(statistics::TWording wording, bool highest) {
  const QString word = desktop::ToQString(LeaderWord(wording, highest));
  return ' ' + word.left(1).toUpper() + word.mid(1);
}

}  // namespace

TLeaderBoardDialog::TLeaderBoardDialog(const QString& header, const RLeaderBoard& last, bool isTeam, QWidget* parent)
    : TDlgBBCommonForm(parent),
      FStatistics(new dialogs::TStatisticList),
      FTop(new desktop::TNumberField(0, LongestBoard, TopWhenEmpty)) {
  constexpr int HelpTopic = 49401;
  setWindowTitle(tr("Leader Board Selection"));
  SetHead(header, {tr("Press Close when done displaying and printing reports.")});
  SetHelpTopic(HelpTopic);

  auto* row = new QHBoxLayout;
  auto *left = new QVBoxLayout, *middle = new QVBoxLayout, *right = new QVBoxLayout;
  GetBody()->addLayout(row);
  row->addLayout(left);
  row->addLayout(middle);
  row->addLayout(right, 1);
  FType = AddChoices(*left, tr("&Type"), {tr("Players"), tr("Teams")});
  FCategory = AddChoices(*left, tr("C&ategory"),
                         {tr("Batting"), tr("Baserunning"), tr("Pitching"), tr("Starting Pitching"),
                          tr("Relief Pitching"), tr("Fielding"), tr("Team")});
  FOrder = AddChoices(*left, tr("&Order"), {tr("Highest"), tr("Fewest")});
  FPosition = AddChoices(*middle, tr("Positio&n"), GetPositionCaptions());
  middle->addStretch();
  AddStatistics(*right, last.Top);
  FType->button(TeamsButton)->setEnabled(!isTeam);
  FPosition->button(std::min(last.Position - 1, OutfieldButton))->setChecked(true);

  connect(AddButton(tr("&Print")), &QPushButton::clicked, this, [this] {
    emit PrintRequested();
    reject();
  });
  AddDefaultButton(tr("&Display"));
  AddCancelButton(tr("&Close"));

  for (QButtonGroup* group : {FType, FCategory, FPosition}) {
    connect(group, &QButtonGroup::idToggled, this, [this](int, bool isOn) {
      if (isOn) FillStatistics();
    });
  }
  connect(FStatistics, &QListWidget::itemSelectionChanged, this, &TLeaderBoardDialog::ShowOrderCaptions);
  connect(FStatistics, &QListWidget::itemDoubleClicked, this, &QDialog::accept);
  FillStatistics();
  FStatistics->setFocus();
}

QButtonGroup* TLeaderBoardDialog::AddChoices(QBoxLayout& column, const QString& title, const QStringList& captions) {
  auto* frame = new QGroupBox(title);
  column.addWidget(frame);
  auto* layout = new QVBoxLayout(frame);
  auto* group = new QButtonGroup(frame);
  for (const QString& caption : captions) {
    auto* button = new QRadioButton(caption);
    group->addButton(button, layout->count());
    layout->addWidget(button);
  }
  group->button(0)->setChecked(true);
  return group;
}

void TLeaderBoardDialog::AddStatistics(QBoxLayout& column, int top) {
  auto* label = new QLabel(tr("&Statistic"));
  label->setBuddy(FStatistics);
  column.addWidget(label);
  column.addWidget(FStatistics, 1);
  FTop->setValue(top);
  auto* length = new QFormLayout;
  column.addLayout(length);
  length->addRow(tr("&Include the Top"), FTop);
}

RLeaderBoard TLeaderBoardDialog::GetBoard() const {
  return {.Teams = FType->checkedId() == TeamsButton,
          .Highest = FOrder->checkedId() == HighestButton,
          .Category = static_cast<TBoardCategory>(FCategory->checkedId()),
          .Position = FPosition->checkedId() == OutfieldButton ? statistics::Outfield : FPosition->checkedId() + 1,
          .Statistic = FStatistics->GetSelected(),
          .Top = FTop->value()};
}

void TLeaderBoardDialog::FillStatistics() {
  const RLeaderBoard board = GetBoard();
  FCategory->button(static_cast<int>(TBoardCategory::Team))->setEnabled(board.Teams);
  if (!board.Teams && board.Category == TBoardCategory::Team) {
    return FCategory->button(static_cast<int>(TBoardCategory::Batting))->setChecked(true);  // which calls this again
  }
  static_cast<QWidget*>(FPosition->parent())->setEnabled(board.Category == TBoardCategory::Fielding);
  FStatistics->Fill(GetBoardChoices(board));
  FStatistics->setCurrentRow(0);
}

void TLeaderBoardDialog::ShowOrderCaptions() {
  if (FStatistics->selectedItems().empty()) return FStatistics->currentItem()->setSelected(true);  // a board needs one
  const statistics::TWording wording = GetLeaderBoardStat(FStatistics->GetSelected()).Wording;
  FOrder->button(HighestButton)->setText(LeaderOrderCaptions(wording, true));
  FOrder->button(FewestButton)->setText(LeaderOrderCaptions(wording, false));
}

}  // namespace stats
