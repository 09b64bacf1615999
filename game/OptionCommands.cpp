#include "game/OptionCommands.h"

#include "desktop/Fonts.h"
#include "dialogs/DlgAnnouncerAndSound.h"
#include "dialogs/DlgDisplay.h"
#include "dialogs/DlgPersonalInformation.h"
#include "dialogs/DlgPrinterFont.h"
#include "dialogs/DlgRules.h"
#include "dialogs/DlgSpeedAndConfirmation.h"

namespace game {

namespace {

bool Run(desktop::TDlgBBCommonForm& dialog) {
  dialog.SetPosition(desktop::TDlgJustifyX::djxRight, 0, desktop::TDlgJustifyY::djyTop, 0);
  return dialog.exec() == QDialog::Accepted;
}

// The dialog edits one part of the local options. Only that part changes, in the game as in the settings: what the user
// has hidden for this evening, or set for this series, isn't saved with it.
template <class TPart, class TDialog>
bool EditLocalOptions(TGameProgram& program, QWidget& window, const TPart& shown) {
  TDialog dialog(shown, &window);
  if (!Run(dialog)) return false;
  storage::RLocalOptions options = program.Engine.GetLocalOptions();
  static_cast<TPart&>(options) = dialog.GetOptions();
  program.Engine.SetLocalOptions(options);
  storage::WriteGeneralOptions(program.Profile, dialog.GetOptions());
  return true;
}

}  // namespace

void EditSoundOptions(TGameProgram& program, QWidget& window) {
  dialogs::TDlgAnnouncerAndSoundForm dialog(program.Engine.GetSoundOptions(), &window);
  if (!Run(dialog)) return;
  program.Engine.SetSoundOptions(dialog.GetOptions());
  storage::WriteSoundOptions(program.Profile, dialog.GetOptions());
}

void EditDisplayOptions(TGameProgram& program, QWidget& window) {
  const storage::RDisplayOptions saved = storage::ReadGeneralOptions(program.Profile);
  EditLocalOptions<storage::RDisplayOptions, dialogs::TDlgDisplayForm>(program, window, saved);
}

void EditPersonalInformation(TGameProgram& program, QWidget& window) {
  EditLocalOptions<storage::RPersonalOptions, dialogs::TDlgPersonalInformationForm>(program, window,
                                                                                    program.Engine.GetLocalOptions());
}

void EditPrinterFont(TGameProgram& program, QWidget& window) {
  const bool isChanged = EditLocalOptions<storage::RPrintOptions, dialogs::TDlgPrinterFontForm>(
      program, window, program.Engine.GetLocalOptions());
  if (isChanged) program.ApplyPrintOptions();
}

void EditSpeedOptions(TGameProgram& program, QWidget& window) {
  dialogs::TDlgSpeedAndConfirmationForm dialog(program.Engine.GetSpeedOptions(), &window);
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
