#include "game/OptionCommands.h"

#include "desktop/Fonts.h"
#include "dialogs/DlgRules.h"
#include "game/dialogs/DlgAnnouncerAndSound.h"
#include "game/dialogs/DlgDisplay.h"
#include "game/dialogs/DlgPersonalInformation.h"
#include "game/dialogs/DlgPrinterFont.h"
#include "game/dialogs/DlgSeriesAndEndOfGame.h"
#include "game/dialogs/DlgSpeedAndConfirmation.h"

namespace game {

namespace {

bool Run(desktop::TDlgBBCommonForm& dialog) {
  dialog.SetPosition(desktop::TDlgJustifyX::djxRight, 0, desktop::TDlgJustifyY::djyTop, 0);
  return dialog.exec() == QDialog::Accepted;
}

// The dialog edits one part of the local options. Only that part changes, in the game as in the settings: what the user
// has hidden for now, or set for this series, isn't saved with it.
template <class TPart, class TDialog>
bool EditLocalOptions(TGameProgram& program, TDialog&& dialog) {
  if (!Run(dialog)) return false;
  storage::RLocalOptions options = program.Engine.GetLocalOptions();
  static_cast<TPart&>(options) = dialog.GetOptions();
  program.Engine.SetLocalOptions(options);
  storage::WriteGeneralOptions(program.Profile, dialog.GetOptions());
  return true;
}

}  // namespace

void EditSoundOptions(TGameProgram& program, QWidget& window) {
  TDlgAnnouncerAndSoundForm dialog(program.Engine.GetSoundOptions(), &window);
  if (!Run(dialog)) return;
  program.Engine.SetSoundOptions(dialog.GetOptions());
  storage::WriteSoundOptions(program.Profile, dialog.GetOptions());
}

void EditDisplayOptions(TGameProgram& program, QWidget& window) {
  const storage::RDisplayOptions saved = storage::ReadGeneralOptions(program.Profile);
  EditLocalOptions<storage::RDisplayOptions>(program, TDlgDisplayForm(saved, &window));
}

void EditPersonalInformation(TGameProgram& program, QWidget& window) {
  EditLocalOptions<storage::RPersonalOptions>(program,
                                              TDlgPersonalInformationForm(program.Engine.GetLocalOptions(), &window));
}

void EditPrinterFont(TGameProgram& program, QWidget& window) {
  if (EditLocalOptions<storage::RPrintOptions>(program,
                                               TDlgPrinterFontForm(program.Engine.GetLocalOptions(), &window))) {
    program.ApplyPrintOptions();
  }
}

void EditSeriesOptions(TGameProgram& program, QWidget& window) {
  EditLocalOptions<storage::RSeriesOptions>(program,
                                            TDlgSeriesAndEndOfGameForm(program.Engine.GetLocalOptions(), {}, &window));
}

void EditSpeedOptions(TGameProgram& program, QWidget& window) {
  TDlgSpeedAndConfirmationForm dialog(program.Engine.GetSpeedOptions(), &window);
  if (!Run(dialog)) return;
  program.Engine.SetSpeedOptions(dialog.GetOptions());
  storage::WriteSpeedOptions(program.Profile, dialog.GetOptions());
}

bool EditDefaultRules(TGameProgram& program, QWidget& window) {
  dialogs::TDlgRulesForm dialog(program.DefaultRules, {.TitleWord = "DEFAULT"}, &window);
  if (!Run(dialog)) return false;
  program.DefaultRules = dialog.GetRules();
  program.DefaultRules.SaveGameDefaults(program.Profile);
  return true;
}

}  // namespace game
