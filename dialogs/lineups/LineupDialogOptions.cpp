#include "dialogs/lineups/LineupDialogOptions.h"

#include "desktop/Fonts.h"
#include "desktop/ManagerChooser.h"
#include "dialogs/lineups/Board.h"
#include "dialogs/lineups/DlgColorsDlgLineup.h"
#include "engine/game/LineupCard.h"
#include "storage/settings/FieldOptions.h"
#include "storage/settings/Profile.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace dialogs {

using storage::TManagerMode;

storage::TPalette ReadLineupColors(const storage::TBaseballProfile& settings) try {
  const storage::TFieldOptions park(settings, settings.ReadString("BASEBALL", "Field", "FL-DGENR"));
  return park.GetLayout().GetPalette(storage::TFieldPalette::DlgLineup);
} catch (const platform::EFileError&) {
  return {};
}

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

void ShowLineupColors(const RLineupDialogOptions& options, const QWidget& dialog) {
  const TLineupColors colors(options.Side, options.Colors);
  for (TBoard* board : dialog.findChildren<TBoard*>()) board->SetColors(colors);
}

void ChangeLineupColors(RLineupDialogOptions& options, const storage::TPalette& colors, const QWidget& dialog) {
  options.Colors = colors;
  ShowLineupColors(options, dialog);
  if (options.OnColorsChanged) options.OnColorsChanged(colors);
}

void EditLineupColors(RLineupDialogOptions& options, QWidget& dialog) {
  const QFont font = desktop::ApplyFontDescriptor({});  // that of all boards
  TDlgColorsDlgLineupForm form(*options.Settings, options.Colors, font, font, &dialog);
  form.SetDefaults(options.DefaultColors);
  if (form.exec() == QDialog::Accepted) ChangeLineupColors(options, form.GetPalette(), dialog);
}

}  // namespace dialogs
