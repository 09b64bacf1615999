#include <gmock/gmock.h>

#include "desktop/Desktop.h"
#include "tests/support/HiddenScreen.h"

// Tests of windows run on a desktop of an ordinary size that nobody sees.
int main(int argc, char** argv) {
  QTemporaryFile screen;
  support::ChooseHiddenScreen(screen, {1280, 1024});
  testing::InitGoogleMock(&argc, argv);
  const auto desktop = desktop::StartDesktop(platform::TProgram::Game, argc, argv);
  return RUN_ALL_TESTS();
}
