#include "stats/DlgReportSelection.h"

#include <QGroupBox>

namespace stats {

TReportSelectionDlg::TReportSelectionDlg(const QString& header, bool teamMode, QWidget* parent)
    : TDlgBBCommonForm(parent) {
  constexpr int HelpTopic = 49402, PositionRows = 3;
  setWindowTitle(tr("Report Selection"));
  SetHead(header, {tr("Check the reports that you want to see or print.")});
  SetHelpTopic(HelpTopic);
  for (const RSelectionBox& box : GetSelectionBoxes(teamMode)) FBoxes.emplace_back(box, nullptr);

  // Group by group, which gives Tab its order.
  const auto addBoxes = [this](TSelectionGroup group, const auto& place) {
    int index = 0;
    for (auto& [box, field] : FBoxes) {
      if (box.Group != group) continue;
      field = new QCheckBox(tr(box.Caption));
      field->setEnabled(box.IsEnabled);
      place(field, index++);
    }
  };
  auto* row = new QHBoxLayout;
  GetBody()->addLayout(row);
  for (const auto& [group, title] : {std::pair(TSelectionGroup::Summary, tr("Summary")),
                                     {TSelectionGroup::Club, tr("Club")},
                                     {TSelectionGroup::Leaders, tr("Leaders In Player")}}) {
    auto* frame = new QGroupBox(title);
    row->addWidget(frame, 1);
    auto* column = new QVBoxLayout(frame);
    addBoxes(group, [column](QCheckBox* field, int) { column->addWidget(field); });
    column->addStretch();
  }
  auto* players = new QGroupBox(tr("Player"));
  GetBody()->addWidget(players);
  auto* grid = new QGridLayout(players);
  grid->setHorizontalSpacing(24);
  addBoxes(TSelectionGroup::Player, [grid](QCheckBox* field, int index) { grid->addWidget(field, index, 0); });
  grid->addWidget(new QLabel(teamMode ? QString() : tr("Fielding At...")), 0, 1);
  addBoxes(TSelectionGroup::FieldingAt, [grid](QCheckBox* field, int index) {
    grid->addWidget(field, 1 + index % PositionRows, 1 + index / PositionRows);
  });

  QPushButton *print = AddButton(tr("&Print")), *display = AddDefaultButton(tr("&Display"));
  connect(print, &QPushButton::clicked, this, [this] { done(Print); });
  AddCancelButton();
  const auto enable = [=, this] {
    for (QPushButton* button : {print, display}) button->setEnabled(!GetSelection().empty());
  };
  for (const auto& [box, field] : FBoxes) connect(field, &QCheckBox::toggled, this, enable);
  enable();
  FBoxes.front().second->setFocus();
}

std::vector<RReportRequest> TReportSelectionDlg::GetSelection() const {
  std::vector<RReportRequest> requests;
  for (const auto& [box, field] : FBoxes) {
    if (field->isChecked()) requests.push_back({box.Kind, box.SubReport});
  }
  return requests;
}

}  // namespace stats
