#include "editor/app/scouts/DlgEditScout.h"

#include <QVBoxLayout>

namespace editor {

TEditScoutDlg::TEditScoutDlg(TProfiles& profiles, TProfileUse use, int current, QWidget* parent)
    : TDlgProfilesForm(profiles, profiles.GetScoutProfiles(),
                       {.Kind = tr("Scout"),
                        .Caption = tr("Edit Scouts"),
                        .Purpose = tr("The more points a scout gives a quality, the more it counts in his ratings."),
                        .SaveAsCaption = "Save New Scout",
                        .SaveAsObject = "New Scout",
                        .ExportCaption = tr("File Name for Saved Scout"),
                        .ImportCaption = tr("Select a Saved Scout"),
                        .ExportPattern = "^[Ss]-.",
                        .Loss = tr("Teams that have him: %1. Without him, they use DEFAULT."),
                        .HelpTopic = 49346,
                        .SaveAsHelpTopic = 49347},
                       use, parent) {
  auto* columns = new QHBoxLayout;
  auto* players = new QVBoxLayout;
  GetBody()->addLayout(columns);
  columns->addLayout(players, 3);
  FPlayerTotal = AddTotal(AddWeights(tr("Player &Rating Points"), TWeightGroup::Player, *players));
  AddWeights(tr("Player &Bonus for Pitching"), TWeightGroup::Bonus, *players);
  FPitcherTotal = AddTotal(AddWeights(tr("&Pitcher Rating Points"), TWeightGroup::Pitcher, *columns));
  columns->setStretch(1, 2);
  Finish(current);
}

// The fields of all groups stand at the right edge.
QFormLayout& TEditScoutDlg::AddWeights(const QString& title, TWeightGroup group, QBoxLayout& place) {
  QFormLayout& form = *AddGroup(title, place);
  for (const RWeight& weight : ScoutWeights) {
    if (weight.Group != group) continue;
    QLineEdit* field = MakeRangeField(FSettings.*weight.Field, weight.Lowest, weight.Highest);
    field->setFixedWidth(fontMetrics().horizontalAdvance("000000"));
    field->setAccessibleName(tr(weight.Label));
    auto* row = new QHBoxLayout;
    row->addWidget(new QLabel(tr(weight.Label)), 1);
    row->addWidget(field);
    form.addRow(row);
  }
  return form;
}

QLabel* TEditScoutDlg::AddTotal(QFormLayout& group) {
  auto* total = new QLabel;
  total->setAlignment(Qt::AlignRight);
  total->setStyleSheet("font-weight: bold; padding-right: 4px");
  group.addRow(total);
  return total;
}

void TEditScoutDlg::Follow() {
  const auto show = [this](QLabel& label, TWeightGroup group) {
    int total = 0;
    for (const RWeight& weight : ScoutWeights) total += weight.Group == group ? FSettings.*weight.Field : 0;
    label.setText(tr("Total  %1").arg(total));
  };
  show(*FPlayerTotal, TWeightGroup::Player);
  show(*FPitcherTotal, TWeightGroup::Pitcher);
}

}  // namespace editor
