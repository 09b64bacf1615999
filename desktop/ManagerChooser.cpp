#include "desktop/ManagerChooser.h"

#include <algorithm>

#include <QGroupBox>
#include <QHBoxLayout>

#include "desktop/Text.h"

namespace desktop {

TManagerChooser::TManagerChooser(const QString& title, const QString& modeTitle)
    : FChooser(new QComboBox), FManual(new QRadioButton(tr("Manual"))), FAuto(new QRadioButton(tr("Auto"))) {
  auto* manager = new QGroupBox(title);
  (new QHBoxLayout(manager))->addWidget(FChooser);
  auto* mode = new QGroupBox(modeTitle);
  auto* modes = new QHBoxLayout(mode);
  modes->addWidget(FManual);
  modes->addWidget(FAuto);
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->setSpacing(10);
  layout->addWidget(manager);
  layout->addWidget(mode);

  setFocusProxy(FChooser);
  FChooser->setPlaceholderText(tr("Nobody"));
  FManual->setChecked(true);
  // A user who chooses a manager wants him to run the team.
  connect(FChooser, &QComboBox::activated, FAuto, [this] { FAuto->setChecked(true); });
  // Somebody has to run the team then.
  connect(FAuto, &QRadioButton::toggled, this, [this](bool isOn) {
    if (isOn && FChooser->currentIndex() < 0 && FChooser->count() > 0) FChooser->setCurrentIndex(0);
  });
}

void TManagerChooser::FillManagerList(storage::TManagerCollection managers, const storage::TManager* current,
                                      storage::TManagerMode mode) {
  FManagers = std::move(managers);
  std::ranges::stable_sort(FManagers, std::less<>(), &storage::TManager::GetDisplayName);
  FChooser->clear();
  int chosen = -1;
  for (const storage::TManager& manager : FManagers) {
    if (current && !(manager < *current) && !(*current < manager)) chosen = FChooser->count();
    FChooser->addItem(ToQString(manager.GetDisplayName()));
  }
  FChooser->setCurrentIndex(chosen);

  // Managers' files know four modes. With the third one the buttons stay as they are.
  constexpr auto LeavesChoice = static_cast<storage::TManagerMode>(2);
  if (mode != LeavesChoice) (mode == storage::TManagerMode::Auto ? FAuto : FManual)->setChecked(true);
}

const storage::TManager* TManagerChooser::GetSelectedManager() const {
  const int chosen = FChooser->currentIndex();
  return chosen < 0 ? nullptr : &FManagers[static_cast<std::size_t>(chosen)];
}

}  // namespace desktop
