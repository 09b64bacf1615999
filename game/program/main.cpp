#include <random>

#include "desktop/Desktop.h"
#include "game/LogoForm.h"
#include "game/TavroForm.h"
#include "platform/DataFolder.h"
#include "platform/Processes.h"

int main(int argc, char** argv) {
  const auto desktop = desktop::StartDesktop(platform::TProgram::Game, argc, argv);
  try {
    const platform::TRunningMark mark(platform::TProgram::Game);
    platform::PrepareDataFolder();
    game::TGameProgram program(std::random_device{}());
    game::TTavroForm window(program);
    window.show();
    game::ShowSplashScreen(program.Profile, QApplication::arguments(), window);
    return QApplication::exec();
  } catch (const std::exception& error) {
    desktop::ShowError(QObject::tr("The game can't be started."), error);
    return 1;
  }
}
