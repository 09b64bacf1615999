#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/Handle.h"
#include "platform/Programs.h"

namespace platform {

// While it lives, the other programs see that this one runs.
class TRunningMark {
public:
  explicit TRunningMark(TProgram program);

private:
  THandle FFile;
};

bool IsRunning(TProgram program);

// One of the two is set.
struct RStartPermit {
  std::optional<TRunningMark> Mark;
  std::optional<TProgram> InTheWay;
};

// Checks whether the program may start, and marks it as running, in one step. The league program, the editor and the
// sound program run only once, and the first two never together.
RStartPermit CheckPreviousInstance(TProgram program);

// Asks the program that was in the way to show itself.
void FlashProgram(TProgram program);

// Tells when and how a started program ends. Deleting this object doesn't affect the program.
class TStartedProgram {
public:
  explicit TStartedProgram(int process);

  std::optional<int> GetExitCode() const;  // none while it runs; ended by a signal: 128 and the signal's number
  int GetHandle() const;                   // readable once it has ended

private:
  struct REnd;
  std::shared_ptr<REnd> FEnd;
};

enum class TStartWindow { Normal, Minimized };

// Starts a program from the programs' own folder, with the settings of this one ("/P"), and doesn't wait for it. Throws
// an EFileError when it can't be started.
TStartedProgram StartProgram(TProgram program, std::vector<std::string> arguments = {},
                             TStartWindow window = TStartWindow::Normal);

// The same by a file's name, in any letter case. A name with a folder in it is refused.
TStartedProgram StartProgramFile(const std::string& name, std::vector<std::string> arguments, TStartWindow window);

// The same for one of the desktop's tools, such as xdg-open, which is found on the search path.
TStartedProgram StartDesktopTool(const char* name, std::vector<std::string> arguments);

TStartWindow GetStartWindow();  // what this program's starter asked for

// "/PNAME" names other settings. A path that begins like that doesn't.
bool IsSettingsArgument(std::string_view argument);

}  // namespace platform
