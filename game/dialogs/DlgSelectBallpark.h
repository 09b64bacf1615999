#pragma once

#include <array>

#include <QComboBox>

#include "desktop/DlgBBCommon.h"
#include "dialogs/FontField.h"
#include "storage/settings/FieldOptions.h"
#include "storage/settings/Profile.h"

namespace game {

// Chooses the ballpark that the game window draws, and how it draws it. The settings outlive the dialog.
class TDlgSelectBallparkForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TDlgSelectBallparkForm(const storage::TBaseballProfile& settings, const storage::TFieldOptions& current,
                         QWidget* parent = nullptr);

  const storage::TFieldOptions& GetOptions() const { return FWorkingOptions; }

private:
  struct RResolution {
    std::string Graphics;
    QRadioButton* Button;
  };

  void AddParks();
  void AddResolutions();
  void AddScoreboardMode();
  void AddFonts();
  void ResetControls();
  void ShowParkFields();
  void UpdateResolutionButtons();
  void SelectResolution(const std::string& graphics);
  void ChoosePark();
  void ChangeLayout(const std::function<void(storage::RFieldLayout&)>& change);

  const storage::TBaseballProfile& FSettings;
  const storage::TFieldOptions FCurrentOptions;
  storage::TFieldOptions FWorkingOptions;

  QComboBox* FParks;
  QLabel* FLocation;
  QCheckBox* FDomed;
  std::vector<RResolution> FResolutions;
  QRadioButton *FGrouped, *FFloating;
  std::array<dialogs::TFontField*, 5> FFonts;  // by TFieldFont
};

}  // namespace game
