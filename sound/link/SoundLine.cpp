#include "sound/link/SoundLine.h"

#include <chrono>
#include <thread>

#include "platform/Processes.h"
#include "storage/files/Record.h"

namespace sound {

TProgramLine::TProgramLine() {
  FLink.OnPost = [this](const platform::RLinkItem& item, platform::TLinkBlock body) {
    const bool isNotice = item.Number == static_cast<int>(TSoundMessage::Notice) && body.size() == RNotice::Size;
    if (isNotice && OnNotice) OnNotice(storage::ReadRecord<RNotice>(body));
  };
  FLink.OnClose = [this] {
    if (OnClose) OnClose();
  };
}

// A sound program that runs but doesn't listen is just starting for another client, or just ending.
bool TProgramLine::Open() try {
  using platform::TProgram;
  constexpr std::chrono::milliseconds pause(20);
  const auto deadline = std::chrono::steady_clock::now() + platform::LinkTimeout;
  while (!FLink.OpenLink(TProgram::Sound)) {
    if (std::chrono::steady_clock::now() > deadline) return false;
    if (platform::IsRunning(TProgram::Sound)) {
      std::this_thread::sleep_for(pause);
      continue;
    }
    const platform::TStartedProgram started = platform::StartProgram(TProgram::Sound, {HideArgument});
    if (FLink.OpenLink(TProgram::Sound, started)) return true;
    if (started.GetExitCode() != 0) return false;  // with 0 it has given way to another one
  }
  return true;
} catch (const platform::EFileError&) {
  return false;
}

std::optional<int> TProgramLine::Request(TSoundMessage message, platform::TLinkBlock body) {
  const auto answer = FLink.RequestBlock(static_cast<int>(message), body);
  return answer ? UnpackNumber(*answer) : std::nullopt;
}

void TProgramLine::Post(TSoundMessage message, platform::TLinkBlock body) {
  FLink.Post(static_cast<int>(message), body);
}

}  // namespace sound
