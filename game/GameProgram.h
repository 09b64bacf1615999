#pragma once

#include "desktop/MessageBoxes.h"
#include "engine/Executor.h"
#include "platform/Random.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "playbyplay/PlayByPlay.h"
#include "storage/DataDisks.h"
#include "storage/Profile.h"

namespace game {

// What the game's window works with. Each thing refers to those above it.
struct TGameProgram {
  explicit TGameProgram(std::uint32_t seed);

  storage::TBaseballProfile Profile;
  storage::TDataDiskCollection DataDisks{Profile};
  desktop::TMessageBoxes Notices;
  engine::TTables Tables;
  platform::TRandom Random, WordRandom;
  engine::TBaseballEngineExecutor Engine{Tables, Random, Notices};
  playbyplay::TAnnouncerSymbols Symbols;
  playbyplay::TPlayByPlay PlayByPlay{{Engine, Symbols, WordRandom, Notices}};
};

}  // namespace game
