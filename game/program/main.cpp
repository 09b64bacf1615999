#include <random>

#include <QMessageBox>

#include "desktop/Desktop.h"
#include "engine/plays/TestSwitches.h"
#include "game/LogoForm.h"
#include "game/TavroForm.h"
#include "platform/DataFolder.h"
#include "platform/Processes.h"

int main(int argc, char** argv) {
  const auto desktop = desktop::StartDesktop(platform::TProgram::Game, argc, argv);
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    const platform::TRunningMark mark(platform::TProgram::Game);
    platform::PrepareDataFolder();
    const std::vector<std::string_view> parameters(arguments.begin(), arguments.end());
    const engine::RTestSwitches switches = engine::ParseTestSwitches(parameters);
    game::TGameProgram program(switches.Seed ? *switches.Seed : std::random_device{}(),
                               storage::TBaseballProfile::GetSettingsName(arguments));
    program.Engine.SetForcedResults(switches.Forced);
    game::TTavroForm window(program);
    window.show();
    game::ShowSplashScreen(program.Profile, QApplication::arguments(), window);
    return QApplication::exec();
  } catch (const engine::ETableFailure& failure) {
    QMessageBox::critical(nullptr, QObject::tr("Initialization Failed"), failure.what());
    return failure.GetCode();
  } catch (const std::exception& error) {
    desktop::ShowError(QObject::tr("The game can't be started."), error);
    return 1;
  }
}
