#include "game/GameProgram.h"

namespace game {

TGameProgram::TGameProgram(std::uint32_t seed)
    : Tables(engine::TTables::LoadAnnouncerTables(Profile.GetProgramsFolder() / "Tables", Notices)),
      Random(seed),
      WordRandom(seed),
      Symbols(playbyplay::LoadAnnouncerSymbols(Profile.GetDataFolder() / "Audio", Notices)) {
  storage::TRules rules = Engine.GetRules();
  rules.LoadGameDefaults(Profile);
  Engine.SetRules(rules);
  Engine.SetLocalOptions(storage::ReadGeneralOptions(Profile));
  Engine.SetSpeedOptions(storage::ReadSpeedOptions(Profile));
  Engine.SetSoundOptions(storage::ReadSoundOptions(Profile));
}

}  // namespace game
