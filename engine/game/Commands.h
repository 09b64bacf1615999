#pragma once

#include <cstdint>

#include "engine/game/InPlayDecisions.h"

namespace engine {

// Everything that moves a game forward, and most of what menus, buttons and keys offer. The numbers are fixed.
enum class TCommand : std::uint8_t {
  None = 0,
  PlayGame = 1,
  PlaySeries = 2,
  PlayLeague = 3,
  StatisticsProgram = 4,
  Exit = 5,
  Rules = 6,
  SelectTeams = 7,
  VisitingLineup = 8,
  HomeLineup = 9,
  EndOfGameOptions = 10,
  SaveStatistics = 11,
  PrintBoxscore = 12,
  BoxscoreToFile = 13,
  PrintScript = 14,
  ScriptToFile = 15,
  InfieldIn = 16,  // toggles, like the next two
  HoldRunner = 17,
  Stretch = 18,
  IntentionalWalk = 19,
  Pitch = 20,
  DefenseSubstitute = 21,
  DefenseBullpen = 22,
  DefenseBench = 23,
  DefenseDefault = 24,  // answers of the fielding side during a play: 24 to 28
  DefenseButton1 = 25,
  HitAway = 29,
  HitAndRun = 30,
  Bunt = 31,
  Steal = 32,
  TimeOut = 33,
  OffenseSubstitute = 34,
  OffenseBullpen = 35,
  BenchBatters = 36,
  BenchRunners = 37,
  OffenseDefault = 38,  // answers of the batting side during a play: 38 to 42
  OffenseButton1 = 39,
  PitcherReport = 43,  // 43 to 51: the fielders at positions 1 to 9
  OnDeckReport = 52,
  BatterReport = 53,
  FirstRunnerReport = 54,  // 54 to 56
  DesignatedHitterReport = 57,
  InstantReplay = 59,
  Script = 60,
  Boxscore = 62,
  Standings = 63,
  VisitorsInjuryReport = 64,
  HomeInjuryReport = 65,
  DisplayOptions = 67,
  PersonalOptions = 68,
  PrinterFont = 69,
  DefaultRules = 70,
  SeriesOptions = 71,
  SpeedOptions = 72,
  SoundOptions = 73,
  SelectBallpark = 74,
  SaveBallpark = 75,
  Pause = 77,
  Resume = 78,
  Credits = 79,
  About = 80,
  CancelGame = 82,
  HelpIndex = 83,  // 83 to 88
};

constexpr int ToInt(TCommand command) {
  return static_cast<int>(command);
}
constexpr TCommand operator+(TCommand command, int n) {
  return static_cast<TCommand>(ToInt(command) + n);
}

// What a command would do right now, if that depends on the game.
enum class TMeaning : std::uint8_t {
  Usual,
  SwitchedOn,         // of a toggle: the infield is in, the runner held, the pitcher in the stretch; a DH bats
  NeedsLineupChange,  // of the pitch and the swing: the side's lineup has a gap
  DisplayOnly,        // the rules or a lineup are shown and can't be edited
  ChangeManager,      // of a lineup: only its manager can be changed
  GameNotOver,        // of leaving the program and of saving statistics: a game or a series is still on
  ResetsGame,         // of cancelling: no game is on, so the field is only cleared
  Reinstates,         // of benching: he was held out, and may play again
  ClosesGap,          // of deleting a slot: it is empty, and those behind it move up
};

// What a button offers while a play waits for its answer.
struct RDecisionOption {
  TPlayOption Option = TPlayOption::Hold;
  bool HasSecondCaption = false;  // a steal in place of a run, a cut-off in place of a throw

  bool operator==(const RDecisionOption&) const = default;
};

// Whether a command is possible now. Menus choose their own words for it.
struct RCommandAnswer {
  bool Enabled = false;
  TMeaning Meaning = TMeaning::Usual;
  RDecisionOption Decision;  // of the buttons that answer a play

  explicit operator bool() const { return Enabled; }
};

}  // namespace engine
