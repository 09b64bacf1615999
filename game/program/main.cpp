#include <random>

#include <QApplication>
#include <QMessageBox>

#include "desktop/Desktop.h"
#include "desktop/Start.h"
#include "engine/plays/TestSwitches.h"
#include "game/LogoForm.h"
#include "game/TavroForm.h"

namespace {

int RunGame(const std::vector<std::string>& arguments) try {
  const std::vector<std::string_view> parameters(arguments.begin(), arguments.end());
  const engine::RTestSwitches switches = engine::ParseTestSwitches(parameters);
  game::TGameProgram program(switches.Seed ? *switches.Seed : std::random_device{}(),
                             storage::TBaseballProfile::GetSettingsName(arguments));
  program.Engine.SetForcedResults(switches.Forced);
  game::TTavroForm window(program);
  window.Start(game::ParseLeagueStart(arguments));
  desktop::RunAfterStart(window, [&] { game::ShowSplashScreen(program.Profile, QApplication::arguments(), window); });
  QApplication::exec();
  return window.GetExitCode();
} catch (const engine::ETableFailure& failure) {
  QMessageBox::critical(nullptr, QObject::tr("Initialization Failed"), failure.what());
  return failure.GetCode();
}

}  // namespace

int main(int argc, char** argv) {
  return desktop::RunProgram(platform::TProgram::Game, argc, argv, RunGame);
}
