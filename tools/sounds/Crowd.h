#pragma once

#include <vector>

#include "tools/sounds/Signal.h"

namespace soundmaker {

enum class TShout { Yeah, Aw, Boo, Ooh };

// What many people do, as loops of that length, without the ballpark's echo.
class TCrowd {
public:
  TCrowd();

  TSignal Murmur(float seconds);
  TSignal Shouts(TShout kind, float seconds);
  TSignal Claps(int people, float seconds, float beat = 0);  // with a beat all clap on it, give or take
  TSignal Whistles(float seconds);

private:
  TDice FDice{1};
  std::vector<TSignal> FTalk;
};

// A WAVE table with a loop for murmur, cheer, groan, boos, rhythmic clapping and applause, and every change between
// them.
platform::TBytes MakeCrowdTable(TCrowd& crowd);

}  // namespace soundmaker
