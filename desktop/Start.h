#pragma once

#include <functional>
#include <string>
#include <vector>

#include <QWidget>

#include "platform/Programs.h"

namespace desktop {

using TProgramBody = std::function<int(const std::vector<std::string>& arguments)>;

// A program's main. It starts the desktop, checks that the program may run beside the others, prepares the data folder,
// and returns the body's exit code. The body makes the windows and runs the event loop; its exceptions are shown.
int RunProgram(platform::TProgram program, int argc, char** argv, const TProgramBody& body);

// Minimized, when the program that started this one asked for that.
void ShowMainWindow(QWidget& window);

}  // namespace desktop
