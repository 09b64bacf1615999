#pragma once

#include <cstdint>
#include <string>

#include "storage/DateTime.h"

namespace storage {

// The user's options, as the settings file keeps them and the game uses them.

struct RLocalOptions {
  std::string LastName, FirstName;
  RDate Birthday;
  bool Animation = true;
  bool OutcomeText = true;
  bool NoAutoDecisions = false;
  bool ShowSBLineups = false;  // on the scoreboard
  bool ShowButtons = false;
  bool ShowStats = false;
  bool RunMaximized = false;
  bool SplashScreen = false;
  bool PauseBetweenGames = true;  // of a series
  int DefaultNumberGames = 1;     // of a series

  // At the end of a game.
  bool SaveStats = false;
  bool PrintBoxscore = false;
  bool ToFileBoxscore = false;
  bool PrintScript = false;
  bool ToFileScript = false;
  bool ColorPrint = false;
};

struct RSpeedOptions {
  std::uint16_t PlaySpeed = 600;
  bool SlowSpeed = false;
  bool ConfirmPBats = false;
  bool ConfirmIW = true;
  bool ConfirmSACWith2Outs = true;
  bool ConfirmExit = true;
  bool ConfirmManagerDefault = false;
};

struct RSoundOptions {
  bool Voice = false;
  bool Music = false;
  int LevelCrowd = -160;
  int LevelAnnouncer = 0;
  int LevelStadium = 0;
  std::uint8_t AnnouncersTeam = 2;  // 1 the visitors', 2 the home team's, 0 either
  std::uint8_t BroadcastLevel = 2;  // 1 to 4: how much is said between plays
  bool SignalPReady = false;
  bool SignalBaseAdv = false;
  bool SignalLUDialog = false;
};

}  // namespace storage
