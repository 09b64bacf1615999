#include "sound/LocalLine.h"

#include <utility>

namespace sound {

void TLocalLine::Close() {
  if (!std::exchange(FIsOpen, false)) return;
  FEngine.DropClient(*this);
  if (OnClose) OnClose();
}

std::optional<int> TLocalLine::Request(TSoundMessage message, platform::TLinkBlock body) {
  if (message == TSoundMessage::Close) return 0;
  const std::optional<int> answer = FEngine.Answer(*this, message, body);
  FEngine.Work();
  return answer;
}

void TLocalLine::SendNotify(int, const RNotice& notice) {
  if (FIsOpen && OnNotice) OnNotice(notice);
}

}  // namespace sound
