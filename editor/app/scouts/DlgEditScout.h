#pragma once

#include "editor/app/scouts/DlgProfiles.h"

namespace editor {

// The scouts with their weights, and what these add up to.
class TEditScoutDlg final : public TDlgProfilesForm<tUserScout> {
public:
  TEditScoutDlg(TProfiles& profiles, TProfileUse use, int current, QWidget* parent = nullptr);

private:
  QFormLayout& AddWeights(const QString& title, TWeightGroup group, QBoxLayout& place);
  static QLabel* AddTotal(QFormLayout& group);
  void Follow() override;

  QLabel *FPlayerTotal, *FPitcherTotal;
};

}  // namespace editor
