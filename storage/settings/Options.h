#pragma once

#include <string>

#include "storage/files/DateTime.h"
#include "storage/files/Ids.h"
#include "storage/settings/Fonts.h"

namespace storage {

class TGenericProfile;

// The user's options, with the defaults that apply if the settings have none.

struct RPersonalOptions {  // of the local manager
  std::string LastName = " YOU ", FirstName;
  RDate Birthday;  // day 0: not given
};

struct RDisplayOptions {
  bool Animation = true;
  bool OutcomeText = true;
  bool NoAutoDecisions = false;
  bool ShowSBLineups = true;
  bool ShowButtons = true;
  bool ShowStats = true;
  bool RunMaximized = false;
  bool SplashScreen = true;
};

struct RSeriesOptions {
  int DefaultNumberGames = 5;
  bool PauseBetweenGames = true;

  // At the end of any game.
  bool SaveStats = true;
  bool PrintBoxscore = false, ToFileBoxscore = false;
  bool PrintScript = false, ToFileScript = false;
};

struct RPrintOptions {
  RFontDescriptor PrintFont;
  bool ColorPrint = false;
};

// The game uses them all; each of the four has a dialog of its own.
struct RLocalOptions : RPersonalOptions, RDisplayOptions, RSeriesOptions, RPrintOptions {};

struct RSpeedOptions {
  int PlaySpeed = 1000;  // the unit of pauses, in milliseconds
  bool SlowSpeed = false;
  bool ConfirmPBats = false;  // the pitcher comes to bat
  bool ConfirmIW = true;      // an intentional walk
  bool ConfirmSACWith2Outs = true;
  bool ConfirmExit = true;             // during a game
  bool ConfirmManagerDefault = false;  // the computer manager falls back on his default
};

struct RSoundOptions {
  static constexpr int LevelOff = -300;  // the lowest that can be chosen: nothing is heard

  bool Voice = false, Music = false;
  int LevelCrowd = -160, LevelAnnouncer = 0, LevelStadium = 0;  // in tenths of a decibel
  TSide AnnouncersTeam = TSide::None;                           // None: he is for either side by chance
  int BroadcastLevel = 2;                                       // 1 to 4
  bool SignalPReady = false;                                    // a pitcher has warmed up
  bool SignalBaseAdv = false;                                   // runners may advance
  bool SignalLUDialog = false;                                  // the lineup has to be changed
};

RLocalOptions ReadGeneralOptions(const TGenericProfile& profile);
RSpeedOptions ReadSpeedOptions(const TGenericProfile& profile);
RSoundOptions ReadSoundOptions(const TGenericProfile& profile);
void WriteGeneralOptions(TGenericProfile& profile, const RPersonalOptions& options);
void WriteGeneralOptions(TGenericProfile& profile, const RDisplayOptions& options);
void WriteGeneralOptions(TGenericProfile& profile, const RSeriesOptions& options);
void WriteGeneralOptions(TGenericProfile& profile, const RPrintOptions& options);
void WriteSpeedOptions(TGenericProfile& profile, const RSpeedOptions& options);
void WriteSoundOptions(TGenericProfile& profile, const RSoundOptions& options);

}  // namespace storage
