#include "dialogs/DlgSortStatsBy.h"

namespace dialogs {

TReportSortDialog::TReportSortDialog(const statistics::RSortList& list, statistics::RSortOrder current, QWidget* parent)
    : TDlgBBCommonForm(parent), RSDStatList(new TStatisticList), RSDDirection(new QCheckBox(tr("&Descending"))) {
  constexpr int HelpTopic = 49421;
  SetSubject(tr("Sort By"), HelpTopic, {tr("DEFAULT is the order that the report opens with.")});

  auto* label = new QLabel(tr(" &Statistic"));
  label->setBuddy(RSDStatList);
  GetBody()->addWidget(label);
  GetBody()->addWidget(RSDStatList, 1);
  GetBody()->addWidget(RSDDirection);
  AddOKAndCancel();

  RSDStatList->Fill(GetSortChoices(list));
  RSDStatList->Select(current.Statistic);
  RSDStatList->setFocus();
  RSDDirection->setChecked(current.Descending);
  connect(RSDStatList, &QListWidget::itemDoubleClicked, this, &QDialog::accept);
}

}  // namespace dialogs
