#include "game/GameProgram.h"

namespace game {

TGameProgram::TGameProgram(std::uint32_t seed, std::string_view settingsName)
    : Profile(settingsName),
      Tables(engine::TTables::LoadAnnouncerTables(Profile.GetProgramsFolder() / "Tables", Notices)),
      Random(seed),
      WordRandom(seed),
      Symbols(playbyplay::LoadAnnouncerSymbols(Profile.GetProgramsFolder() / "Audio", Notices)) {
  DefaultRules.LoadGameDefaults(Profile);
  Engine.SetLocalOptions(storage::ReadGeneralOptions(Profile));
  Engine.SetSpeedOptions(storage::ReadSpeedOptions(Profile));
  Engine.SetSoundOptions(storage::ReadSoundOptions(Profile));
  Engine.SetBattedBallMessage(Symbols.BattedBall);
  ApplyPrintOptions();
}

void TGameProgram::ApplyPrintOptions() {
  const storage::RPrintOptions& options = Engine.GetLocalOptions();
  Printer.SetPrinterFontDescriptor(options.PrintFont);
  Printer.SetPrintInColor(options.ColorPrint);
}

}  // namespace game
