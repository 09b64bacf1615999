#pragma once

#include <array>
#include <cstdint>

#include "storage/files/Ids.h"

namespace engine {

using storage::TSide;

// What happened in the game. The numbers are fixed: other programs are told the same ones.
enum class TGameEvent : std::uint16_t {
  AnnouncerMessage = 1225,     // Value: the message's number, Code 1: the cue of a batted ball
  OptionsChanged = 1226,       //
  VolumeChange = 1227,         // Sound
  PlayStateChange = 1228,      // Sound
  TeamChanged = 1229,          // Side
  GameReset = 1230,            //
  PlayCaption = 1231,          // Code: TPlayCaption, Value: with some of them
  Pause = 1232,                // Value: how long; Code 0: in units that the play speed scales, 1: in milliseconds
  BackgroundSound = 1233,      // Code: the channel, Value
  LineupApplied = 1235,        // Side
  LineupSlotChanged = 1236,    // Side, Code: the batting slot
  PlayerStatusChanged = 1239,  // Side, Code: the roster index
  GameStarted = 1244,          //
  InningStarted = 1254,        //
  HalfInningStarted = 1264,    //
  BatterUp = 1274,             // Side at bat, Code: its batting slot
  Pitch = 1284,                //
  BlockStarted = 1289,         // Code: TRunKind
  CommandDone = 1294,          // the engine waits for the next command
  DefenseChange = 1334,        // Side in the field, Code: a command's number or 0, Value
  OffenseChange = 1344,        // Side at bat, Code: a command's number or 0, Value
  ScoreChanged = 1354,         // Side
  CountChanged = 1364,         //
  HitsErrorsChanged = 1374,    // Side, Value: the bases of the hit
  BlockEnded = 1414,           // Code: TRunKind, or 4 when the introductions of a batter are over
  EndOfPlay = 1424,            //
  BatterDone = 1434,           // Side at bat, Code: its batting slot
  EndOfHalfInning = 1444,      //
  EndOfInning = 1454,          //
  GameOver = 1464,             //
};

enum class TPlayCaption : std::uint8_t {
  Sacrifice = 1,
  FieldersChoice = 2,
  Balk = 3,
  WildPitch = 4,
  PassedBall = 5,
  Error = 6,  // Value: the fielder's position
  Paused = 7,
  Warning = 8,
  PlayOver = 9,  // Value: the bases of the hit
  Clear = 10,
  GameOver = 11,  // Value: the game's status
};

struct RSoundChange {
  enum : int { Crowd = 100, Announcer = 200, Stadium = 300 };  // the channels
  enum : int { Louder = 1, FullVolume, HoldVolume };           // the operations

  int Channel = 0;
  int Operation = 0;  // of a volume change
  std::array<int, 4> Values{};
};

struct RGameEvent {
  TGameEvent Kind;
  TSide Side = TSide::None;
  int Code = 0;
  int Value = 0;
  const RSoundChange* Sound = nullptr;  // lives during the call
};

// Read the engine from here, but give it no command: it is in the middle of a step.
class TGameObserver {
public:
  virtual void Handle(const RGameEvent& event) = 0;

protected:
  ~TGameObserver() = default;  // observed, never owned
};

}  // namespace engine
