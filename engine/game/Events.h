#pragma once

#include <cstdint>

#include "engine/game/Bases.h"
#include "engine/game/Commands.h"
#include "storage/files/Ids.h"
#include "storage/season/GameResult.h"

namespace engine {

using storage::TSide;

// What happened in the game, and the fields of RGameEvent that it fills. Events up to BackgroundSound also concern the
// announcer; the others only concern what is shown.
enum class TGameEvent : std::uint16_t {
  AnnouncerMessage = 1225,     // Message, IsCue
  OptionsChanged = 1226,       //
  VolumeChange = 1227,         // Channel, Volume
  PlayStateChange = 1228,      // Crowd
  TeamChanged = 1229,          // Side
  GameReset = 1230,            //
  PlayCaption = 1231,          // Caption, and what TPlayCaption says
  Pause = 1232,                // Duration, Unit
  BackgroundSound = 1233,      // Channel, Effect
  LineupApplied = 1235,        // Side
  LineupSlotChanged = 1236,    // Side, Slot
  PlayerStatusChanged = 1239,  // Side, Player
  GameStarted = 1244,          //
  InningStarted = 1254,        //
  HalfInningStarted = 1264,    //
  BatterUp = 1274,             // Side, Slot
  Pitch = 1284,                //
  BlockStarted = 1289,         // Run
  CommandDone = 1294,          // the engine waits for the next command
  DefenseChange = 1334,        // Side, Command, Position
  OffenseChange = 1344,        // Side, Command, Base
  ScoreChanged = 1354,         // Side
  CountChanged = 1364,         //
  HitsErrorsChanged = 1374,    // Side, HitBases
  BlockEnded = 1414,           // Run
  EndOfPlay = 1424,            //
  BatterDone = 1434,           // Side, Slot
  EndOfHalfInning = 1444,      //
  EndOfInning = 1454,          //
  GameOver = 1464,             //
};

// What the scorer has to say.
enum class TPlayCaption : std::uint8_t {
  None,
  Sacrifice,
  FieldersChoice,
  Balk,
  WildPitch,
  PassedBall,
  Error,  // with Position
  Paused,
  Warning,
  PlayOver,  // with HitBases
  Clear,
  GameOver,  // with Status
};

// What a block of instructions is run for.
enum class TRunKind : std::uint8_t {
  Play,
  LineupChange,
  Step,
  Introduction,
  AllIntroductions,  // only ends: the batter has been introduced completely
};

enum class TPauseUnit : std::uint8_t { PlaySpeed, Milliseconds };  // the user chooses how long the first one is

enum class TSoundChannel : std::uint8_t { Crowd, Announcer, Stadium };

// Levels are in tenths of a decibel, times in milliseconds.
struct RVolumeChange {
  enum class TOperation : std::uint8_t { Louder, FullVolume, HoldVolume };

  TOperation Operation = TOperation::Louder;
  int Level = 0;  // by how much it gets louder
  int Time = 0;
};

struct RCrowdChange {
  enum class TState : std::uint8_t { Murmur, Cheer, Groan, Boos, Clapping, Applause };  // as its sound file has them

  TState State = TState::Murmur;
  int TransitionTime = 0;
  int Level = 0, RampTime = 0;  // the change of volume that comes with it
};

struct RGameEvent {
  TGameEvent Kind;

  // Whom it is about.
  TSide Side = TSide::None;
  int Slot = 0;  // in the batting order
  storage::TRosterIndex Player = storage::TRosterIndex::None;
  storage::TPosition Position = storage::TPosition::None;
  int Base = NoBase;
  TCommand Command = TCommand::None;  // that caused the change; None: the play did

  // The score.
  TPlayCaption Caption = TPlayCaption::None;
  int HitBases = 0;
  storage::TGameStatus Status = storage::TGameStatus::None;

  // Words and sounds.
  TRunKind Run = TRunKind::Play;
  int Message = 0;
  bool IsCue = false;  // the crack of the bat: nobody waits for it
  int Duration = 0;
  TPauseUnit Unit = TPauseUnit::PlaySpeed;
  TSoundChannel Channel = TSoundChannel::Crowd;
  int Effect = 0;
  RVolumeChange Volume;
  RCrowdChange Crowd;
};

// Read the engine from here, but give it no command: it is in the middle of a step.
class TGameObserver {
public:
  virtual void Handle(const RGameEvent& event) = 0;

protected:
  ~TGameObserver() = default;  // observed, never owned
};

}  // namespace engine
