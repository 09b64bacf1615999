#include "game/Modules.h"

#include <filesystem>

#include "platform/Files.h"
#include "platform/Text.h"
#include "storage/settings/Profile.h"

namespace game {

// Settings of older installations name the program with the ending ".EXE", which it doesn't have here.
platform::TStartedProgram StartModule(const storage::TGenericProfile& settings, platform::TProgram program,
                                      platform::TStartWindow window) {
  const platform::RProgram& usual = platform::GetProgram(program);
  std::filesystem::path name = settings.ReadString(usual.Section, "ModuleName");
  if (platform::EqualsInAnyCase(name.extension().string(), ".EXE")) name.replace_extension();
  return platform::StartProgramFile(name.empty() ? std::string(usual.File) : name.string(), {}, window);
}

}  // namespace game
