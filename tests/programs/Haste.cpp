// Preloaded into a program, this makes its time run a hundred times as fast from the signal SIGUSR1 on. The sound
// program then speaks a whole game in seconds. Its event loop has to be Qt's own (QT_NO_GLIB), which waits with ppoll.
#include <atomic>
#include <csignal>
#include <cstdint>
#include <ctime>
#include <poll.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

constexpr std::int64_t Factor = 100, Second = 1'000'000'000;

std::atomic<std::int64_t> HastySince = 0;  // nanoseconds; 0: not yet

std::int64_t ToNanoseconds(const timespec& time) {
  return time.tv_sec * Second + time.tv_nsec;
}

timespec ToTime(std::int64_t nanoseconds) {
  return {nanoseconds / Second, nanoseconds % Second};
}

void BeginHaste(int) {
  timespec now{};
  syscall(SYS_clock_gettime, CLOCK_MONOTONIC, &now);
  HastySince = ToNanoseconds(now);
}

[[maybe_unused]] const auto FormerHandler = std::signal(SIGUSR1, BeginHaste);

}  // namespace

extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
  const std::int64_t since = HastySince;
  const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
  if (since != 0 && clock == CLOCK_MONOTONIC) *time = ToTime(since + (ToNanoseconds(*time) - since) * Factor);
  return result;
}

extern "C" int ppoll(pollfd* handles, nfds_t count, const timespec* timeout, const sigset_t* signals) {
  timespec shortened = ToTime(timeout ? ToNanoseconds(*timeout) / (HastySince != 0 ? Factor : 1) : 0);
  return static_cast<int>(syscall(SYS_ppoll, handles, count, timeout ? &shortened : nullptr, signals, _NSIG / 8));
}
