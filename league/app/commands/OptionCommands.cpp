#include "league/app/commands/OptionCommands.h"

#include "dialogs/DlgAbout.h"
#include "league/app/dialogs/DlgScreenOptions.h"
#include "league/app/window/CommandContext.h"

namespace league {

void OptionsShowDetailClick(TCommandContext& context) {
  const bool wasFocusVisible = context.Calendar.IsFocusVisible();
  context.Program.Options.DetailView = !context.Program.Options.DetailView;
  context.ApplyOptions();
  if (wasFocusVisible) context.Calendar.MakeFocusVisible();
}

void OptionsNewspaperBoxscoresClick(TCommandContext& context) {
  context.Program.Options.NewspaperBoxscores = !context.Program.Options.NewspaperBoxscores;
}

void OptionsPreferencesClick(TCommandContext& context) {
  TLeagueProgram& program = context.Program;
  TScreenOptionsDialog dialog(program.Options, &context.Window);
  if (dialog.exec() != QDialog::Accepted) return;
  program.Options = dialog.GetOptions();
  context.ApplyOptions();
  program.Profile.Change([&] { WriteScreenOptions(program.Profile, program.Options); });
}

void HelpAboutClick(TCommandContext& context) {
  dialogs::TAboutBox(context.Window.windowTitle(), &context.Window).exec();
}

}  // namespace league
