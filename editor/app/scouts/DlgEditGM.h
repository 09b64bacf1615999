#pragma once

#include <array>
#include <vector>

#include "editor/app/scouts/DlgProfiles.h"

namespace editor {

// The computer general managers with their types, their strategies for the first rounds, and their teams' needs.
class TEditGMDlg final : public TDlgProfilesForm<tUserGM> {
public:
  TEditGMDlg(TProfiles& profiles, TProfileUse use, int current, QWidget* parent = nullptr);

private:
  // A number with its label, shown only while the button before it is checked.
  struct RChoice {
    QAbstractButton* Button = nullptr;
    QLabel* Label = nullptr;
    QLineEdit* Field = nullptr;
  };

  RChoice AddChoice(QFormLayout& group, QAbstractButton* button, const QString& label, QLineEdit* field);
  void AddTypes(QBoxLayout& place);
  void AddStrategies(QBoxLayout& place);
  void AddNeeds(QFormLayout& group, const std::vector<std::pair<TNeed, QString>>& needs);
  void SeparateRounds(bool starterGivesWay);

  void ShowSettings() override;
  void Follow() override;
  bool CheckAll() override;

  std::array<RChoice, 4> FTypes;  // by TGMType
  RChoice FStarter, FBestPlayer;
  std::array<QComboBox*, 7> FNeeds{};  // by TNeed
};

}  // namespace editor
