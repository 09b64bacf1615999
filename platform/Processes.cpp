#include "platform/Processes.h"

#include <cerrno>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "platform/Files.h"
#include "platform/Installation.h"

namespace platform {

namespace {

// Each running program holds a shared lock on a file of its kind. It is asked about without being taken, and gone when
// the program is.
int OpenMark(TProgram program) {
  GetDisk().CreateFolder(GetHomeFolder());
  const std::filesystem::path file = GetHomeFolder() / (std::string(GetProgram(program).File) + ".running");
  const int handle = ::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
  if (handle < 0) ThrowFileError(file, errno);
  return handle;
}

struct flock WholeFile(short kind) {
  struct flock lock {};
  lock.l_type = kind;
  lock.l_whence = SEEK_SET;
  return lock;
}

}  // namespace

TRunningMark::TRunningMark(TProgram program) : FHandle(OpenMark(program)) {
  struct flock lock = WholeFile(F_RDLCK);
  ::fcntl(FHandle, F_OFD_SETLK, &lock);
}

TRunningMark::~TRunningMark() {
  ::close(FHandle);
}

bool IsRunning(TProgram program) {
  const int handle = OpenMark(program);
  struct flock lock = WholeFile(F_WRLCK);
  ::fcntl(handle, F_OFD_GETLK, &lock);
  ::close(handle);
  return lock.l_type != F_UNLCK;
}

bool IsInstalled(TProgram program) {
  return GetDisk().Exists(GetProgramsFolder() / GetProgram(program).File);
}

void StartProgram(TProgram program, const std::vector<std::string>& arguments) {
  const std::string file = GetProgramsFolder() / GetProgram(program).File;
  std::vector<char*> texts = {const_cast<char*>(file.c_str())};
  for (const std::string& argument : arguments) texts.push_back(const_cast<char*>(argument.c_str()));
  texts.push_back(nullptr);

  posix_spawnattr_t attributes;
  ::posix_spawnattr_init(&attributes);
  ::posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);  // it outlives this one, and its terminal
  pid_t process = 0;
  const int error = ::posix_spawn(&process, file.c_str(), nullptr, &attributes, texts.data(), environ);
  ::posix_spawnattr_destroy(&attributes);
  if (error != 0) ThrowFileError(file, error);
  std::thread([process] { ::waitpid(process, nullptr, 0); }).detach();  // else it would stay as a zombie
}

}  // namespace platform
