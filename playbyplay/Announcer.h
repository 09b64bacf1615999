#pragma once

#include <string>

#include "sound/link/MessageTree.h"
#include "storage/files/Ids.h"

namespace engine {
class TBaseballEngineExecutor;
}  // namespace engine
namespace platform {
class TNotices;
class TRandom;
}  // namespace platform

namespace playbyplay {

class TAnnouncerSymbols;
struct RNameIndexes;

// What the announcer needs to speak about a game. He draws his wording from a source of chance of his own, so that the
// game is the same whether he speaks or not.
struct RAnnouncer {
  const engine::TBaseballEngineExecutor& Game;
  const TAnnouncerSymbols& Symbols;
  platform::TRandom& Random;
  platform::TNotices& Notices;
  const RNameIndexes* Names = nullptr;  // without them he only writes
};

struct RAnnouncement {
  std::string Text;
  storage::TSide Side = storage::TSide::None;  // that the line belongs to
  bool IsDecision = false;                     // it tells what this side decides
  sound::TQNSMssgSeqCollection Speech;
};

// Puts a message of the outcome tables into words: names, positions, innings, scores and figures come from the game as
// it stands now. `side` is the line's where the message names none. Empty for a message without a text. A variable that
// can't be filled leaves "??" in the line, and an error in it is reported. Text and speech are made in one go: a
// second one would draw other wordings.
RAnnouncement BuildAnnouncerText(const RAnnouncer& announcer, int message, storage::TSide side = storage::TSide::None);

}  // namespace playbyplay
