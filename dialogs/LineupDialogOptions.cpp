#include "dialogs/LineupDialogOptions.h"

#include "desktop/Fonts.h"
#include "desktop/ManagerChooser.h"
#include "dialogs/DlgColorsDlgLineup.h"
#include "engine/LineupCard.h"
#include "storage/DataDisk.h"
#include "storage/Organization.h"

namespace dialogs {

using storage::TManagerMode;

void FillManagerList(desktop::TManagerChooser& chooser, const engine::TLineupCard& card) {
  storage::TManagerCollection managers;
  if (card.GetTeam()) {
    const storage::TDataDisk& disk = card.GetTeam()->GetOrganization().GetDataDisk();
    managers = storage::CreateManagerCollection(disk.GetFolder().filename().string(),
                                                static_cast<std::uint16_t>(disk.GetNumber()));
  }
  chooser.FillManagerList(std::move(managers), card.GetManager(), card.GetManagerMode());
}

void SetChosenManager(engine::TLineupCard& card, const desktop::TManagerChooser& chooser) {
  card.SetManager(chooser.GetSelectedManager());
  card.SetManagerMode(chooser.IsAutoModeChosen() ? TManagerMode::Auto : TManagerMode::Manual);
}

std::optional<storage::TPalette> ChooseLineupColors(const RLineupDialogOptions& options, QWidget* parent) {
  const QFont font = desktop::ApplyFontDescriptor({});  // that of all boards
  TDlgColorsDlgLineupForm dialog(*options.Settings, options.Colors, font, font, parent);
  return dialog.exec() == QDialog::Accepted ? std::optional(dialog.GetPalette()) : std::nullopt;
}

}  // namespace dialogs
