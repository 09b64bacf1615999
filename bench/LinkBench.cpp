#include <benchmark/benchmark.h>
#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/Link.h"
#include "tests/platform/TestFolder.h"

namespace {

using namespace platform;

struct TEcho final : TLinkHandler {
  std::optional<TBytes> OnProcessGet(TConnectionId, const RLinkItem&, TLinkBlock block) override {
    return TBytes(block.begin(), block.end());
  }
};

// To another process and back.
void TenThousandRequests(benchmark::State& state) {
  const TTestFolder home;
  setenv("YOLT_HOME", home.GetPath().c_str(), 1);
  const pid_t other = fork();
  if (other == 0) {
    TEcho echo;
    for (TLinkServer server(TProgram::League, echo);;) server.Serve(LinkTimeout);
  }
  TLinkClient link;
  while (!link.OpenLink(TProgram::League)) usleep(1000);
  const TBytes block(100, 1);
  for (auto _ : state) {
    for (int i = 0; i < 10'000; ++i) {
      if (link.RequestBlock("Echo", block) != block) state.SkipWithError("A reply is wrong.");
    }
  }
  kill(other, SIGKILL);
  waitpid(other, nullptr, 0);
}
BENCHMARK(TenThousandRequests)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
