#include <gtest/gtest.h>

#include <QTest>

#include "game/Modules.h"
#include "storage/settings/Profile.h"
#include "tests/support/TestLeague.h"

namespace game {

TEST(Modules, AreStartedByTheirNamesInTheSettingsFromTheProgramsFolderOnly) {
  const support::TTestHome home;
  home.Put("Installation.ini", "[Folders]\nProgramFolder=" + (home / "Programs").string());
  for (const auto& [file, exitCode] : {std::pair("Programs/Gorvel", "3"), {"Programs/Other", "4"}, {"Outside", "5"}}) {
    home.Put(file, std::string("#!/bin/sh\nexit ") + exitCode);
    std::filesystem::permissions(home / file, std::filesystem::perms::owner_all);
  }
  storage::TBaseballProfile settings;
  const auto run = [&](const std::string& name) {
    settings.WriteString("QUORANT", "ModuleName", name);
    const platform::TStartedProgram program = StartModule(settings, platform::TProgram::Statistics);
    return QTest::qWaitFor([&] { return program.GetExitCode().has_value(); }, 60'000) ? *program.GetExitCode() : -1;
  };
  EXPECT_EQ(run(""), 3);
  EXPECT_EQ(run("OTHER.exe"), 4);
  for (const std::string& name : {std::string("../Outside"), (home / "Outside").string(), std::string("true")}) {
    EXPECT_THROW(run(name), platform::EFileError) << name;
  }
}

}  // namespace game
