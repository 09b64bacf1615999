#pragma once

#include "desktop/LinkWatch.h"
#include "desktop/MessageBoxes.h"
#include "engine/plays/Executor.h"
#include "platform/Random.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "playbyplay/Broadcast.h"
#include "playbyplay/Effects.h"
#include "playbyplay/PlayByPlay.h"
#include "playbyplay/ui/Media.h"
#include "reports/ui/ReportPrinter.h"
#include "storage/disks/DataDisks.h"
#include "storage/settings/Profile.h"

namespace game {

// What the game's window works with, set as the user has set it. Each thing refers only to those above it.
struct TGameProgram {
  TGameProgram(std::uint32_t seed, std::string_view settingsName = storage::TBaseballProfile::UsualName);

  void ApplyPrintOptions();  // gives the printer the font and color choice of the game's options

  storage::TBaseballProfile Profile;
  storage::TDataDiskCollection DataDisks{Profile};
  storage::TRules DefaultRules;  // the user's own, for games without others
  desktop::TMessageBoxes Notices;
  reports::TReportPrinter Printer;
  engine::TTables Tables;
  platform::TRandom Random, WordRandom;
  engine::TBaseballEngineExecutor Engine{Tables, Random, Notices};
  playbyplay::TAnnouncerSymbols Symbols;
  playbyplay::TPlayByPlay PlayByPlay{{Engine, Symbols, WordRandom, Notices}};
  playbyplay::TMediaMusic Music;
  playbyplay::TSFXCategoryCollection Effects{Profile, Random.GetSeed()};
  sound::TProgramLine SoundLine;
  desktop::TLinkWatch SoundWatch{SoundLine.GetLink()};
  sound::TSoundClient SoundClient{SoundLine};
  playbyplay::TBroadcast Broadcast{Engine, PlayByPlay, SoundClient, Profile, Notices};
};

}  // namespace game
