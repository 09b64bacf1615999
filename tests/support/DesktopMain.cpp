#include <gmock/gmock.h>

#include "desktop/Desktop.h"

// Tests of windows run on a desktop that nobody sees.
int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  testing::InitGoogleMock(&argc, argv);
  const auto desktop = desktop::StartDesktop(platform::TProgram::Game, argc, argv);
  return RUN_ALL_TESTS();
}
