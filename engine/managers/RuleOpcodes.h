#pragma once

#include <cstddef>
#include <cstdint>

// The bytecode of a computer manager's rules, for those who run it and those who write it. Rule files fix all numbers.

namespace engine {

// What a manager may decide.
enum class TDecision : std::uint8_t {
  None = 0,
  Pitch = 1,
  IntentionalWalk = 2,
  Hold = 3,
  NoHold = 4,
  Stretch = 5,
  NoStretch = 6,
  In = 7,
  Deep = 8,
  SwingAway = 9,
  Bunt = 10,
  HitAndRun = 11,
  Steal = 12,
  Announce = 13,
  Move = 16,
  MovePitcher = 18,
  PinchHit = 19,
  PinchRunAtFirst = 20,
  PinchRunAtSecond = 21,
  PinchRunAtThird = 22,
  PinchHitForDH = 23,
  Stop = 24,
  TryForSecond = 25,
  TryForThird = 26,
  TryForHome = 27,
  NoThrow = 28,
  ThrowToFirst = 29,
  ThrowToSecond = 30,
  ThrowToThird = 31,
  ThrowHome = 32,
};
constexpr int ToInt(TDecision decision) {
  return static_cast<int>(decision);
}
constexpr TDecision operator+(TDecision decision, int n) {
  return static_cast<TDecision>(ToInt(decision) + n);
}

enum class TRuleOpcode : std::uint8_t {
  // Values and sets.
  Null = 0,
  NoOperation = 2,
  SetWith = 3,
  SetOf = 4,
  Filter = 5,
  Member = 6,
  OtherNoOperation = 7,

  // Arithmetic and logic. The rule files know two numbers for "and", "or" and null.
  Negate = 8,
  Not = 9,
  Add = 10,
  Subtract = 11,
  Multiply = 12,
  Divide = 13,
  Power = 14,
  And = 15,
  OtherAnd = 16,
  Or = 17,
  OtherOr = 18,
  Equal = 19,
  Unequal = 20,
  Less = 21,
  Greater = 22,
  AtMost = 23,
  AtLeast = 24,

  // More of sets.
  IsMember = 25,
  Intersection = 26,
  Union = 27,
  Difference = 28,
  OtherNull = 29,
  EmptySet = 30,
  CountMembers = 31,
  FirstMembers = 32,
  LastMembers = 33,
  Sort = 34,
  Fold = 35,
  Reject = 36,

  // The game.
  HomeTeam = 37,
  VisitingTeam = 38,
  OwnTeam = 39,
  OtherTeam = 40,
  FieldingTeam = 41,
  BattingTeam = 42,
  Inning = 43,
  IsBottomHalf = 44,
  Outs = 45,
  Balls = 46,
  Strikes = 47,
  IsHolding = 48,
  IsStretching = 49,
  IsInfieldIn = 50,
  HasBatterReached = 51,
  DataDisk = 52,
  Runs = 53,
  RunsInInning = 54,
  UsesDH = 55,
  Roster = 56,
  OpenPositions = 57,

  // Who is where.
  IsPlaying = 58,
  IsOnBench = 59,
  IsInjured = 60,
  IsEjected = 61,
  IsGone = 62,
  IsFielding = 63,
  Batter = 64,
  FieldersLastBatter = 65,
  RunnerOn = 66,
  BatterDue = 67,
  SlotsUntilDue = 68,
  PlayerAt = 70,
  PositionOf = 71,
  PlayerInSlot = 72,
  SlotOf = 73,
  Pitcher = 74,
  IsStarterPitching = 75,
  Catcher = 76,  // then the other positions, up to the next one
  RightFielder = 83,
  DesignatedHitter = 84,
  RunnerCount = 85,

  // A play that waits for an answer.
  WasHit = 86,
  WasHitAndRun = 87,
  WasBunt = 88,
  WasSteal = 89,
  BallHandlers = 90,
  BallHolder = 91,
  FurthestBase = 92,
  IsTrailingRunner = 93,
  AdvanceRating = 94,
  ThrowTargets = 95,
  IsCutoff = 96,
  BaseThrownTo = 97,

  // A player and his card.
  TeamOf = 98,
  OpponentOf = 99,
  IsRatedAt = 100,
  FieldingRating = 101,
  Bats = 102,
  Throws = 103,
  CardMarks = 104,
  PlatoonType = 105,
  PlatoonRating = 106,
  StartingDurability = 107,
  ReliefDurability = 108,
  MoveToFirst = 109,
  WildPitchRating = 110,
  PassedBallRating = 111,
  Speed = 112,
  ThrowingRating = 113,
  StartingGrade = 114,
  ReliefGrade = 115,
  CurrentGrade = 116,
  Arm = 117,
  HitAndRunRating = 118,
  StealSuccess = 119,
  Condition = 120,
  PrimaryPosition = 121,
  Readiness = 122,
  IsInSaveSituation = 123,

  // His season at bat and in the field.
  SeasonGames = 124,
  SeasonAtBats = 125,
  SeasonRuns = 126,
  SeasonRBI = 127,
  SeasonSacrifices = 128,
  SeasonStrikeouts = 129,
  SeasonWalks = 130,
  SeasonHitByPitch = 131,
  SeasonHits = 132,
  SeasonDoubles = 133,
  SeasonTriples = 134,
  SeasonHomeRuns = 135,
  SeasonSteals = 136,
  SeasonCaughtStealing = 137,
  SeasonAverage = 138,
  SeasonOnBase = 139,
  SeasonSlugging = 140,
  SeasonFieldingGames = 141,
  SeasonAssists = 142,
  SeasonPutouts = 143,
  SeasonErrors = 144,

  // The same in this game.
  GameAtBats = 145,
  GameRuns = 146,
  GameRBI = 147,
  GameSacrifices = 148,
  GameStrikeouts = 149,
  GameWalks = 150,
  GameHitByPitch = 151,
  GameHits = 152,
  GameDoubles = 153,
  GameTriples = 154,
  GameHomeRuns = 155,
  GameSteals = 156,
  GameCaughtStealing = 157,
  GameAverage = 158,
  GameOnBase = 159,
  GameSlugging = 160,
  GameAssists = 161,
  GamePutouts = 162,
  GameErrors = 163,
  GamePassedBalls = 164,

  // His season on the mound.
  SeasonWins = 165,
  SeasonLosses = 166,
  SeasonSaves = 167,
  SeasonStarts = 168,
  SeasonGamesPitched = 169,
  SeasonInnings = 170,
  SeasonRunsAllowed = 171,
  SeasonEarnedRuns = 172,
  SeasonStrikeoutsPitched = 173,
  SeasonWalksAllowed = 174,
  SeasonWildPitches = 175,
  SeasonHitBatsmen = 176,
  SeasonBalks = 177,
  SeasonERA = 178,
  SeasonHitsAllowed = 179,
  SeasonHomeRunsAllowed = 180,

  // The same in this game.
  GameInnings = 181,
  GameRunsAllowed = 182,
  GameEarnedRuns = 183,
  GameStrikeoutsPitched = 184,
  GameWalksAllowed = 185,
  GameWildPitches = 186,
  GameHitBatsmen = 187,
  GameBalks = 188,
  GameERA = 189,
  GameHitsAllowed = 190,
  GameDoublesAllowed = 191,
  GameTriplesAllowed = 192,
  GameHomeRunsAllowed = 193,
  GameBattersFaced = 194,
  EarnedRunsThisHalf = 195,

  // Decisions: see GetOpcode.
  NoDecision = 200,
  LastDecision = 232,

  // What steers the machine. Each has an operand of 16 bits, a branch two, and End none.
  Jump = 240,
  JumpWhenTrue = 241,
  JumpWhenNotTrue = 242,
  JumpKeepingTrue = 243,
  JumpKeepingNotTrue = 244,
  PushConstant = 245,
  PushArgument = 246,
  PushSymbol = 247,
  Call = 250,
  Return = 251,
  End = 254,
};
constexpr int operator-(TRuleOpcode a, TRuleOpcode b) {
  return static_cast<int>(a) - static_cast<int>(b);
}

constexpr TRuleOpcode GetOpcode(TDecision decision) {
  return static_cast<TRuleOpcode>(static_cast<int>(TRuleOpcode::NoDecision) + ToInt(decision));
}
constexpr TDecision GetDecision(TRuleOpcode opcode) {
  return static_cast<TDecision>(opcode - TRuleOpcode::NoDecision);
}

// In bytes, with the opcode.
constexpr std::size_t SteeringSize = 3, BranchSize = 5;

// A call's frame takes so many entries of the stack. The operand of Return counts them with the arguments.
constexpr int FrameEntries = 2;

// What an operation is about. None: the opcode steers the machine, or is invalid.
enum class TOpcodeGroup : std::uint8_t {
  None,
  NoResult,
  Null,
  Arithmetic,
  Logic,
  Collection,
  Situation,
  Play,
  Team,
  Player,
  Decision
};

struct ROpcodeInfo {
  TOpcodeGroup Group = TOpcodeGroup::None;
  std::uint8_t Arity = 0;  // how many entries it takes from the stack
};
ROpcodeInfo GetOpcodeInfo(TRuleOpcode opcode);

}  // namespace engine
