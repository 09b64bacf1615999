#include "platform/Processes.h"

#include <atomic>
#include <cerrno>
#include <fcntl.h>
#include <fstream>
#include <spawn.h>
#include <sys/eventfd.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "platform/DataLock.h"
#include "platform/Files.h"
#include "platform/Installation.h"
#include "platform/Link.h"
#include "platform/Text.h"

namespace platform {

namespace {

constexpr char MinimizedVariable[] = "YOLT_START_MINIMIZED";

// Each running program holds a shared lock on a file of its kind. It is asked about without being taken, and gone when
// the program is.
THandle OpenMark(TProgram program) {
  return OpenLockFile(std::string(GetProgram(program).File) + ".running", O_RDWR);
}

// Gives the kind of lock that the command leaves in its argument.
short LockWholeFile(const THandle& file, int command, short kind) {
  struct flock lock {};
  lock.l_type = kind;
  lock.l_whence = SEEK_SET;
  while (::fcntl(file.Get(), command, &lock) != 0 && errno == EINTR) {
  }
  return lock.l_type;
}

std::vector<TProgram> GetRivals(TProgram program) {
  switch (program) {
    case TProgram::League: return {program, TProgram::Editor};
    case TProgram::Editor: return {program, TProgram::League};
    case TProgram::Sound: return {program};
    default: return {};
  }
}

void AppendOwnSettings(std::vector<std::string>& arguments) {
  std::ifstream own("/proc/self/cmdline");
  std::string argument;
  std::getline(own, argument, '\0');  // the program itself
  while (std::getline(own, argument, '\0')) {
    if (IsSettingsArgument(argument)) arguments.push_back(argument);
  }
}

std::vector<std::string> MakeEnvironment(TStartWindow window) {
  const std::string minimized = std::string(MinimizedVariable) + "=1";
  std::vector<std::string> variables;
  for (char** variable = environ; *variable; ++variable) {
    if (*variable != minimized) variables.push_back(*variable);
  }
  if (window == TStartWindow::Minimized) variables.push_back(minimized);
  return variables;
}

std::vector<char*> PointAt(std::vector<std::string>& texts) {
  std::vector<char*> pointers;
  for (std::string& text : texts) pointers.push_back(text.data());
  pointers.push_back(nullptr);
  return pointers;
}

// Only a name without a folder is looked for on the search path.
TStartedProgram Spawn(const std::string& file, std::vector<std::string> arguments, TStartWindow window) {
  arguments.insert(arguments.begin(), file);
  std::vector<std::string> variables = MakeEnvironment(window);

  posix_spawnattr_t attributes;
  ::posix_spawnattr_init(&attributes);
  ::posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);  // it outlives this one, and its terminal
  pid_t process = 0;
  const int error = ::posix_spawnp(&process, file.c_str(), nullptr, &attributes, PointAt(arguments).data(),
                                   PointAt(variables).data());
  ::posix_spawnattr_destroy(&attributes);
  if (error != 0) ThrowFileError(file, error);
  return TStartedProgram(process);
}

}  // namespace

TRunningMark::TRunningMark(TProgram program) : FFile(OpenMark(program)) {
  LockWholeFile(FFile, F_OFD_SETLK, F_RDLCK);
}

bool IsRunning(TProgram program) {
  return LockWholeFile(OpenMark(program), F_OFD_GETLK, F_WRLCK) != F_UNLCK;
}

RStartPermit CheckPreviousInstance(TProgram program) {
  const THandle gate = OpenLockFile("start.lock", O_RDWR);  // one start at a time
  LockWholeFile(gate, F_OFD_SETLKW, F_WRLCK);
  for (const TProgram rival : GetRivals(program)) {
    if (IsRunning(rival)) return {.InTheWay = rival};
  }
  return {.Mark = TRunningMark(program)};
}

void FlashProgram(TProgram program) {
  if (TLinkClient link; link.OpenLink(program)) link.Post(FlashMessage);
}

struct TStartedProgram::REnd {
  static constexpr int Running = -1;
  std::atomic<int> ExitCode = Running;
  THandle Bell{::eventfd(0, EFD_CLOEXEC)};
};

// Somebody has to wait for it in any case; otherwise it would stay as a zombie.
TStartedProgram::TStartedProgram(int process) : FEnd(std::make_shared<REnd>()) {
  std::thread([process, end = FEnd] {
    int status = 0;
    while (::waitpid(process, &status, 0) < 0 && errno == EINTR) {
    }
    end->ExitCode = WIFSIGNALED(status) ? 128 + WTERMSIG(status) : WEXITSTATUS(status);
    ::eventfd_write(end->Bell.Get(), 1);
  }).detach();
}

std::optional<int> TStartedProgram::GetExitCode() const {
  const int code = FEnd->ExitCode;
  return code == REnd::Running ? std::nullopt : std::optional(code);
}

int TStartedProgram::GetHandle() const {
  return FEnd->Bell.Get();
}

TStartedProgram StartProgram(TProgram program, std::vector<std::string> arguments, TStartWindow window) {
  return StartProgramFile(std::string(GetProgram(program).File), std::move(arguments), window);
}

TStartedProgram StartProgramFile(const std::string& name, std::vector<std::string> arguments, TStartWindow window) {
  if (!IsPlainFileName(name)) ThrowFileError(name, ENOENT);
  AppendOwnSettings(arguments);
  return Spawn(FindInAnyCase(GetProgramsFolder() / name), std::move(arguments), window);
}

TStartedProgram StartDesktopTool(const char* name, std::vector<std::string> arguments) {
  return Spawn(name, std::move(arguments), TStartWindow::Normal);
}

bool IsSettingsArgument(std::string_view argument) {
  return argument.size() >= 4 && EqualsInAnyCase(argument.substr(0, 2), "/P") && IsPlainFileName(argument.substr(2));
}

TStartWindow GetStartWindow() {
  return std::getenv(MinimizedVariable) ? TStartWindow::Minimized : TStartWindow::Normal;
}

}  // namespace platform
