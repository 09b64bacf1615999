#pragma once

#include <QComboBox>
#include <QRadioButton>
#include <QWidget>

#include "storage/teams/Manager.h"

namespace desktop {

// Chooses a team's computer manager, and whether he runs the team or the user does.
class TManagerChooser final : public QWidget {
  Q_OBJECT

public:
  explicit TManagerChooser(const QString& title = tr("&Manager"), const QString& modeTitle = tr("Manager Mo&de"));

  // The managers that the team may use. Nobody is chosen when the current one is missing or not among them.
  void FillManagerList(storage::TManagerCollection managers, const storage::TManager* current,
                       storage::TManagerMode mode);

  const storage::TManager* GetSelectedManager() const;  // null when nobody is chosen
  bool IsAutoModeChosen() const { return FAuto->isChecked(); }

private:
  storage::TManagerCollection FManagers;
  QComboBox* FChooser;
  QRadioButton* FManual;
  QRadioButton* FAuto;
};

}  // namespace desktop
