#pragma once

#include <string>
#include <vector>

#include "platform/Programs.h"

namespace platform {

// While it lives, the other programs see that this one runs.
class TRunningMark {
public:
  explicit TRunningMark(TProgram program);
  ~TRunningMark();
  TRunningMark(const TRunningMark&) = delete;
  TRunningMark& operator=(const TRunningMark&) = delete;

private:
  int FHandle;
};

bool IsRunning(TProgram program);
bool IsInstalled(TProgram program);

// Starts a program from the programs' own folder and doesn't wait for it. Throws an EFileError when it can't be
// started.
void StartProgram(TProgram program, const std::vector<std::string>& arguments = {});

}  // namespace platform
