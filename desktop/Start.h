#pragma once

#include <functional>
#include <string>
#include <vector>

#include <QWidget>

#include "platform/Programs.h"

namespace desktop {

using TProgramBody = std::function<int(const std::vector<std::string>& arguments)>;

// A program's main. It starts the desktop, sees to it that the program may run beside the others, prepares the data
// folder, and gives the body's exit code. The body makes the windows and runs the event loop; what it throws is shown.
int RunProgram(platform::TProgram program, int argc, char** argv, const TProgramBody& body);

// Minimized, when the program that started this one asked for that.
void ShowMainWindow(QWidget& window);

}  // namespace desktop
