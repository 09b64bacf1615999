#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/game/Bases.h"

namespace engine {

// What follows an instruction's number: its operands one after another, little-endian, without gaps.
enum class TOperand : std::uint8_t {
  None,
  Unread,     // a byte of no meaning
  Byte,       // a plain number, like the next three
  Signed,     // a signed byte
  Word,       // 16 bits
  Long,       // 32 bits, signed
  Branch,     // 16 bits, signed: how far from the instruction's own first byte
  Distance,   // a branch of 32 bits
  Cases,      // a byte n, then n - 1 branches; the first case is the next instruction
  Position,   // a byte, 1 to 9
  Base,       // a byte: 0 the batter or home plate, 1 to 3
  HitBases,   // a byte, 1 to 4: from a single to a home run
  Hand,       // a byte: 0 right, 1 left, 2 both
  Side,       // a byte: TSideSelector
  Player,     // a byte: TPlayerIdentity
  Compare,    // a byte: TComparison
  Stat,       // a byte: the place in PlayerStats
  Statistic,  // 16 bits: a statistic's identifier
  Message,    // 32 bits: its number
  Block,      // 32 bits: where it begins
};

constexpr int GetSize(TOperand operand) {
  switch (operand) {
    case TOperand::None:
      return 0;
    case TOperand::Word:
    case TOperand::Branch:
    case TOperand::Statistic:
      return 2;
    case TOperand::Long:
    case TOperand::Distance:
    case TOperand::Message:
    case TOperand::Block:
      return 4;
    default:
      return 1;
  }
}

// What some operands mean.
constexpr int HomeWithoutRBI = 4;  // where `move` takes a runner who scores without a run batted in
enum class TLeaving : std::uint8_t { Ejected, Injured };  // of `fielderout` and `runnerout`
enum class TDirection : std::uint8_t { Down, Up };        // of `grade`, `speed` and `runmodifier`

// The base that a runner leaves to steal this one.
constexpr int GetBaseBefore(int base) {
  return base == HomePlate ? 3 : base - 1;
}

enum class TOpcode : std::uint8_t {
  BalkMark = 34,
  BatsFrom = 35,
  Pause = 36,
  Ask = 37,
  WildThrow = 38,
  Misplay = 39,
  Move = 41,
  Hit = 42,
  Walk = 43,
  Strikeout = 44,
  Putout = 45,
  Assist = 46,
  Sacrifice = 47,
  FieldersChoice = 48,
  Balk = 49,
  WildPitch = 50,
  Strike = 51,
  Ball = 52,
  PassedBall = 53,
  Steal = 54,
  Attempt = 55,
  Error = 56,
  FielderOut = 57,
  RunnerOut = 58,
  CallGame = 59,
  GoesOn = 60,
  HitBatsman = 61,
  MarkW = 62,
  MarkX = 63,
  MarkY = 64,
  MarkZ = 65,
  Outs = 66,
  Slow = 67,
  Fast = 68,
  InfieldIn = 69,
  TwoColumns = 70,
  Caught = 72,
  Balls = 73,
  Strikes = 74,
  Rated = 75,
  HitMark = 76,
  PassedBalls = 77,
  Platoon = 78,
  Stretch = 79,
  CardClass = 80,
  Lead = 81,
  Margin = 82,
  Held = 83,
  InningHits = 84,
  RunningPlay = 85,
  Choose = 86,
  InningErrors = 87,
  WildPitches = 88,
  Grade = 89,
  Result = 90,
  Batters = 91,
  Same = 92,
  Plays = 93,
  TwinKilling = 94,
  LastChance = 95,
  Warn = 96,
  WalkOffRun = 97,
  RunModifier = 98,
  LastPlay = 99,
  Setting = 100,
  Rating = 101,
  Throw = 102,
  Relay = 103,
  NoCharge = 104,
  OutOfPosition = 105,
  Mark = 106,
  Erred = 107,
  Speed = 108,
  PickOff = 109,
  Interference = 110,
  Warned = 111,
  Birthday = 112,
  Stop = 113,
  FreshPitcher = 115,
  WindStrength = 116,
  ParkRating = 117,
  Wind = 118,
  WindEffect = 119,
  ParkChanged = 120,
  Stat = 121,
  Rank = 122,
  TeamStat = 123,
  TeamRank = 124,
  Leader = 125,
  StatsOn = 126,
  TeamTied = 127,
  Tied = 128,
  ParkOn = 129,
  Standing = 130,
  StandingRank = 131,
  AnnouncersTeam = 132,
  WildCards = 133,
  Far = 134,
  TeamLast = 135,
  Streak = 136,
  BattedBall = 150,
  Louder = 151,
  FullVolume = 152,
  HoldVolume = 153,
  Crowd = 154,
  Effect = 155,
  Wait = 156,
  Bases = 160,
  Bats = 162,
  CompareClass = 163,
  Domed = 164,
  There = 165,
  Inning = 168,
  CardStat = 169,
  Primary = 170,
  PlayerStat = 171,
  StatClass = 172,
  Playoffs = 173,
  WinningRun = 174,
  NoRuns = 175,
  SameSide = 176,
  Throws = 177,
  TopHalf = 178,
  ScoringTalk = 180,
  Situation = 181,
  LongGame = 182,
  TyingRun = 183,
  HalfStart = 184,
  OnlyBats = 185,
  Role = 187,
  Slot = 188,
  Scoring = 189,
  InningRuns = 190,
  BenchUsed = 191,
  Starter = 192,
  LeftOnBase = 193,
  Runs = 194,
  TeamPlayerStat = 195,
  Tense = 196,
  TieAtPlate = 197,
  TieOnBase = 198,
  WinAtPlate = 199,
  Message = 200,
  Skip = 201,
  Return = 202,
  GoTo = 203,
  Chance = 254,
  Call = 255,
};

// An instruction as its number, as the source of the plays names it, and as it lies in a block. One that ends with a
// single branch is a test: it goes on when its condition holds and branches when not.
struct RInstruction {
  TOpcode Opcode;
  std::string_view Name;
  std::array<TOperand, 10> Operands;

  // With its own byte, but without the branches that Cases adds.
  constexpr int GetLength() const {
    int length = 1;
    for (const TOperand operand : Operands) length += GetSize(operand);
    return length;
  }
  constexpr int CountBranches() const {
    int count = 0;
    for (const TOperand operand : Operands) count += operand == TOperand::Branch;
    return count;
  }
  constexpr bool IsTest() const { return CountBranches() == 1 && Opcode != TOpcode::Skip; }
  constexpr bool HasCases() const {
    for (const TOperand operand : Operands) {
      if (operand == TOperand::Cases) return true;
    }
    return false;
  }
};

namespace instruction_set {
using enum TOperand;
inline constexpr RInstruction Instructions[] = {
    {TOpcode::BalkMark, "balkmark", {Unread, Branch}},
    {TOpcode::BatsFrom, "batsfrom", {Hand, Branch}},
    {TOpcode::Pause, "pause", {Word}},
    {TOpcode::Ask, "ask", {Byte, Byte, Cases}},
    {TOpcode::WildThrow, "wildthrow", {}},
    {TOpcode::Misplay, "misplay", {Position, Branch}},
    {TOpcode::Move, "move", {Base, Byte}},
    {TOpcode::Hit, "hit", {HitBases}},
    {TOpcode::Walk, "walk", {}},
    {TOpcode::Strikeout, "strikeout", {}},
    {TOpcode::Putout, "putout", {Position, Base}},
    {TOpcode::Assist, "assist", {Position}},
    {TOpcode::Sacrifice, "sacrifice", {}},
    {TOpcode::FieldersChoice, "fielderschoice", {}},
    {TOpcode::Balk, "balk", {}},
    {TOpcode::WildPitch, "wildpitch", {}},
    {TOpcode::Strike, "strike", {}},
    {TOpcode::Ball, "ball", {}},
    {TOpcode::PassedBall, "passedball", {}},
    {TOpcode::Steal, "steal", {Base}},
    {TOpcode::Attempt, "attempt", {Base, Branch}},
    {TOpcode::Error, "error", {Position}},
    {TOpcode::FielderOut, "fielderout", {Position, Byte}},
    {TOpcode::RunnerOut, "runnerout", {Base, Byte}},
    {TOpcode::CallGame, "callgame", {Unread, Unread, Unread, Unread}},
    {TOpcode::GoesOn, "goeson", {}},
    {TOpcode::HitBatsman, "hitbatsman", {}},
    {TOpcode::MarkW, "W", {Branch}},
    {TOpcode::MarkX, "X", {Branch}},
    {TOpcode::MarkY, "Y", {Branch}},
    {TOpcode::MarkZ, "Z", {Branch}},
    {TOpcode::Outs, "outs", {Byte, Branch}},
    {TOpcode::Slow, "slow", {Base, Branch}},
    {TOpcode::Fast, "fast", {Base, Branch}},
    {TOpcode::InfieldIn, "infieldin", {Branch}},
    {TOpcode::TwoColumns, "twocolumns", {Branch}},
    {TOpcode::Caught, "caught", {Base}},
    {TOpcode::Balls, "balls", {Byte, Branch}},
    {TOpcode::Strikes, "strikes", {Byte, Branch}},
    {TOpcode::Rated, "rated", {Position, Byte, Branch}},
    {TOpcode::HitMark, "hitmark", {Unread, Branch}},
    {TOpcode::PassedBalls, "passedballs", {Byte, Branch}},
    {TOpcode::Platoon, "platoon", {Byte, Branch}},
    {TOpcode::Stretch, "stretch", {Branch}},
    {TOpcode::CardClass, "cardclass", {Side, Player, Byte, Branch, Branch, Branch, Branch, Branch, Branch}},
    {TOpcode::Lead, "lead", {Long, Long, Branch}},
    {TOpcode::Margin, "margin", {Byte, Unread, Branch}},
    {TOpcode::Held, "held", {Branch}},
    {TOpcode::InningHits, "inninghits", {Compare, Byte, Branch}},
    {TOpcode::RunningPlay, "runningplay", {}},
    {TOpcode::Choose, "choose", {Cases}},
    {TOpcode::InningErrors, "inningerrors", {Compare, Byte, Branch}},
    {TOpcode::WildPitches, "wildpitches", {Byte, Branch}},
    {TOpcode::Grade, "grade", {Side, Byte, Byte}},
    {TOpcode::Result, "result", {Unread, Unread, Unread, Byte, Branch}},
    {TOpcode::Batters, "batters", {Compare, Byte, Branch}},
    {TOpcode::Same, "same", {Side, Player, Side, Player, Branch}},
    {TOpcode::Plays, "plays", {Side, Player, Byte, Branch}},
    {TOpcode::TwinKilling, "twinkilling", {Branch}},
    {TOpcode::LastChance, "lastchance", {Branch}},
    {TOpcode::Warn, "warn", {}},
    {TOpcode::WalkOffRun, "walkoffrun", {Byte, Branch}},
    {TOpcode::RunModifier, "runmodifier", {Side, Player, Byte, Byte}},
    {TOpcode::LastPlay, "lastplay", {Byte, Branch}},
    {TOpcode::Setting, "setting", {Byte, Cases}},
    {TOpcode::Rating, "rating", {Base, Byte, Byte}},
    {TOpcode::Throw, "throw", {Position, Base, Cases}},
    {TOpcode::Relay, "relay", {Position, Base, Base, Cases}},
    {TOpcode::NoCharge, "nocharge", {}},
    {TOpcode::OutOfPosition, "outofposition", {Position, Branch}},
    {TOpcode::Mark, "mark", {}},
    {TOpcode::Erred, "erred", {Branch}},
    {TOpcode::Speed, "speed", {Side, Player, Byte, Byte}},
    {TOpcode::PickOff, "pickoff", {Position, Base}},
    {TOpcode::Interference, "interference", {}},
    {TOpcode::Warned, "warned", {Branch}},
    {TOpcode::Birthday, "birthday", {Byte, Branch}},
    {TOpcode::Stop, "stop", {}},
    {TOpcode::FreshPitcher, "freshpitcher", {Branch}},
    {TOpcode::WindStrength, "windstrength", {Branch, Branch, Branch}},
    {TOpcode::ParkRating, "parkrating", {Compare, Long, Branch}},
    {TOpcode::Wind, "wind", {Branch, Branch}},
    {TOpcode::WindEffect, "windeffect", {Compare, Long, Branch}},
    {TOpcode::ParkChanged, "parkchanged", {Branch}},
    {TOpcode::Stat, "stat", {Side, Player, Byte, Statistic, Compare, Long, Branch}},
    {TOpcode::Rank, "rank", {Side, Player, Byte, Statistic, Compare, Long, Branch}},
    {TOpcode::TeamStat, "teamstat", {Side, Byte, Statistic, Compare, Long, Branch}},
    {TOpcode::TeamRank, "teamrank", {Side, Byte, Statistic, Compare, Long, Branch}},
    {TOpcode::Leader, "leader", {Side, Player, Branch}},
    {TOpcode::StatsOn, "statson", {Branch}},
    {TOpcode::TeamTied, "teamtied", {Side, Byte, Statistic, Branch}},
    {TOpcode::Tied, "tied", {Side, Player, Byte, Statistic, Branch}},
    {TOpcode::ParkOn, "parkon", {Branch}},
    {TOpcode::Standing, "standing", {Side, Byte, Word, Statistic, Compare, Long, Branch}},
    {TOpcode::StandingRank, "standingrank", {Side, Byte, Word, Statistic, Compare, Long, Branch}},
    {TOpcode::AnnouncersTeam, "announcersteam", {Branch, Branch}},
    {TOpcode::WildCards, "wildcards", {Branch}},
    {TOpcode::Far, "far", {Unread, Distance}},
    {TOpcode::TeamLast, "teamlast", {Side, Byte, Statistic, Branch}},
    {TOpcode::Streak, "streak", {Side, Player, Byte, Statistic, Branch}},
    {TOpcode::BattedBall, "battedball", {Byte}},
    {TOpcode::Louder, "louder", {Byte, Signed, Word}},
    {TOpcode::FullVolume, "fullvolume", {Byte, Word}},
    {TOpcode::HoldVolume, "holdvolume", {Byte, Word}},
    {TOpcode::Crowd, "crowd", {Byte, Word, Signed, Word}},
    {TOpcode::Effect, "effect", {Byte, Byte}},
    {TOpcode::Wait, "wait", {Word}},
    {TOpcode::Bases, "bases", {Branch, Branch, Branch, Branch, Branch, Branch, Branch}},
    {TOpcode::Bats, "bats", {Side, Player, Hand, Branch}},
    {TOpcode::CompareClass, "compareclass", {Side, Player, Byte, Stat, Compare, Side, Player, Byte, Stat, Branch}},
    {TOpcode::Domed, "domed", {Branch}},
    {TOpcode::There, "there", {Side, Player, Branch}},
    {TOpcode::Inning, "inning", {Compare, Word, Branch}},
    {TOpcode::CardStat, "cardstat", {Side, Player, Byte, Compare, Long, Branch}},
    {TOpcode::Primary, "primary", {Side, Player, Position, Branch}},
    {TOpcode::PlayerStat, "pstat", {Side, Player, Byte, Stat, Compare, Long, Branch}},
    {TOpcode::StatClass, "statclass", {Side, Player, Byte, Stat, Branch, Branch, Branch, Branch, Branch, Branch}},
    {TOpcode::Playoffs, "playoffs", {Branch}},
    {TOpcode::WinningRun, "winningrun", {Base, Branch}},
    {TOpcode::NoRuns, "noruns", {Branch}},
    {TOpcode::SameSide, "sameside", {Side, Side, Branch}},
    {TOpcode::Throws, "throws", {Side, Player, Hand, Branch}},
    {TOpcode::TopHalf, "tophalf", {Branch}},
    {TOpcode::ScoringTalk, "scoringtalk", {}},
    {TOpcode::Situation, "situation", {Byte, Branch}},
    {TOpcode::LongGame, "longgame", {Branch}},
    {TOpcode::TyingRun, "tyingrun", {Base, Branch}},
    {TOpcode::HalfStart, "halfstart", {Branch}},
    {TOpcode::OnlyBats, "onlybats", {Side, Player, Branch}},
    {TOpcode::Role, "role", {Side, Player, Branch, Branch}},
    {TOpcode::Slot, "slot", {Side, Player, Compare, Byte, Branch}},
    {TOpcode::Scoring, "scoring", {Branch}},
    {TOpcode::InningRuns, "inningruns", {Compare, Long, Branch}},
    {TOpcode::BenchUsed, "benchused", {Side, Byte, Byte, Branch}},
    {TOpcode::Starter, "starter", {Side, Branch}},
    {TOpcode::LeftOnBase, "leftonbase", {Compare, Byte, Branch}},
    {TOpcode::Runs, "runs", {Side, Compare, Long, Branch}},
    {TOpcode::TeamPlayerStat, "teampstat", {Side, Byte, Stat, Compare, Long, Branch}},
    {TOpcode::Tense, "tense", {Branch}},
    {TOpcode::TieAtPlate, "tieatplate", {Branch}},
    {TOpcode::TieOnBase, "tieonbase", {Base, Branch}},
    {TOpcode::WinAtPlate, "winatplate", {Branch}},
    {TOpcode::Message, "message", {Message}},
    {TOpcode::Skip, "skip", {Branch}},
    {TOpcode::Return, "return", {}},
    {TOpcode::GoTo, "goto", {Block}},
    {TOpcode::Chance, "chance", {Word, Word, Branch}},
    {TOpcode::Call, "call", {Block}},
};

}  // namespace instruction_set
using instruction_set::Instructions;

const RInstruction* FindInstruction(std::uint8_t opcode);  // none: no such instruction
const RInstruction* FindInstruction(std::string_view name);

// One instruction read from a block: its operands, and after them the branches of its cases.
struct RDecodedInstruction {
  const RInstruction* Instruction;
  std::vector<std::int32_t> Operands;
  std::vector<std::int32_t> Branches;  // where they lead, counted from the block's first instruction
  std::size_t Next;                    // where the following instruction stands
};

// Throws where no whole instruction stands.
RDecodedInstruction DecodeInstruction(std::span<const std::uint8_t> code, std::size_t position);

}  // namespace engine
