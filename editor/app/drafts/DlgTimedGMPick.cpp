#include "editor/app/drafts/DlgTimedGMPick.h"

#include "desktop/Text.h"
#include "editor/drafts/DraftTexts.h"

namespace editor {

TTimedGMPickDlg::TTimedGMPickDlg(TDraft& draft, QWidget* parent)
    : TDlgBBCommonForm(parent),
      FDraft(draft),
      FManagers(new QComboBox),
      FRecommended(new QLineEdit),
      FTime(new QLabel) {
  SetSubject(tr("GM Suggests"), 49351, {desktop::ToQString(GetFullName(*draft.GetTeam()))});
  for (const tUserGM& manager : draft.GetProfiles().GetGMProfiles().GetAll()) {
    FManagers->addItem(desktop::ToQString(manager.Name), manager.Number);
  }
  const tUserGM* own = draft.GetProfiles().FindGM(*draft.GetTeam());
  FManagers->setCurrentIndex(FManagers->findData(own ? own->Number : DefaultProfileNumber));
  FRecommended->setReadOnly(true);
  FRecommended->setMinimumWidth(fontMetrics().averageCharWidth() * 32);

  QFormLayout* fields = AddGroup(tr("Recommendation"));
  fields->addRow(tr("Selected &GM:"), FManagers);
  fields->addRow(tr("Recommends drafting:"), FRecommended);
  GetBody()->addWidget(FTime);
  AddDefaultButton(tr("&Accept"));
  AddCancelButton();
  connect(FManagers, &QComboBox::currentIndexChanged, this, &TTimedGMPickDlg::Recommend);
  Recommend();
  ShowSecondsLeft(draft.GetSecondsLeft().value_or(0));
}

void TTimedGMPickDlg::Recommend() {
  const tUserGM* manager = FDraft.GetProfiles().GetGMProfiles().Find(FManagers->currentData().toInt());
  FPlayer = FDraft.Suggest(*manager, FDraft.GetPool());
  FRecommended->setText(FPlayer ? desktop::ToQString(FPlayer->GetName(storage::TNameFormat::LastFirst)) : "");
}

void TTimedGMPickDlg::ShowSecondsLeft(int seconds) {
  constexpr int LastSeconds = 4;
  FTime->setText(QString::fromStdString(DescribeTimeLeft(seconds)).trimmed());
  if (seconds <= LastSeconds && isVisible()) reject();
}

}  // namespace editor
