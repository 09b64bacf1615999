#pragma once

#include <array>
#include <cstdint>

#include "engine/game/Bases.h"
#include "engine/game/InPlayDecisions.h"
#include "storage/files/Ids.h"

namespace engine {

// What is called for on the next pitch.
enum class TOffensivePlay : std::uint8_t { SwingAway, Bunt, HitAndRun, IntentionalWalk, Steal };

// How a plate appearance ended. Blocks of instructions test for these numbers.
enum class TPlayResult : std::uint8_t {
  Single = 0,  // then double, triple, home run
  Walk = 4,
  IntentionalWalk = 5,
  SacrificeBunt = 6,
  SacrificeFly = 7,
  HitBatsman = 8,
  FieldersChoice = 9,
  Strikeout = 10,
  WildPitch = 11,
  PassedBall = 12,
  StolenBase = 13,
  DoublePlay = 17,
  PitchersError = 18,  // then the errors of the other eight positions
  Balk = 27,
  Out = 68,
  None = 69,
};
constexpr TPlayResult operator+(TPlayResult result, int n) {
  return static_cast<TPlayResult>(static_cast<int>(result) + n);
}

// How well a fielder handles the ball; the tables have a block for each.
enum class TFieldingGrade : std::uint8_t { Good, Fair, Poor, None = 255 };

enum class TCredit : std::uint8_t { None, Assist, Putout, Error };

struct RFieldingCredit {
  TCredit Kind = TCredit::None;
  storage::TPosition Position = storage::TPosition::None;
  int Base = NoBase;  // of a putout: where the runner stood
};

// The current play, from the pitch on. Each play begins with a new one.
struct RPlay {
  static constexpr int NoResult = 255;
  static constexpr int HomeRunBases = 4;
  enum class TSacrifice : std::uint8_t { None, Bunt, Fly };
  enum class TMultipleOut : std::uint8_t { None, DoublePlay, TriplePlay };

  storage::TRosterIndex Batter = storage::TRosterIndex::None, Pitcher = storage::TRosterIndex::None;
  std::array<TBase, 4> BasesBefore;
  std::array<int, 4> AdvanceRatings{};  // by base: how well the ball lets that runner advance
  int CardResult = 0;                   // see CardResults.h
  TFieldingGrade FieldingGrade = TFieldingGrade::Poor;
  int RunningResult = 0;

  int HitBases = 0;  // 1 to 4: single to home run
  bool BatterReached = false;
  bool Walk = false, HitBatsman = false, WildPitch = false, PassedBall = false, Strikeout = false;
  bool FieldersChoice = false, RunnerAdvanced = false, Balk = false;
  TSacrifice Sacrifice = TSacrifice::None;
  bool DoublePlay = false;  // the first two outs were forced
  TMultipleOut DoublePlayKind = TMultipleOut::None;
  bool RunsAfterDoublePlay = false;
  int Assists = 0, Outs = 0, Errors = 0, Runs = 0;
  int OffenseDecisions = 0;      // how often the batting side was asked
  bool NoRBIRunUnearned = true;  // false after a balk, a wild pitch or a steal of home: such runs are earned
  bool SecondBaseMisplay = false, ThirdBaseMisplay = false, CatcherMisplay = false;
  bool PAComplete = true;         // the plate appearance is over
  bool BatterNotCharged = false;  // with an at-bat
  bool ThrowMade = false;

  int FieldingCount = 0;
  int ThrowStart = 1;                               // the first credit after the last putout or error
  std::array<RFieldingCredit, 21> FieldingCredits;  // from 1

  // Decisions count from 1, and so do the buttons that answer them.
  static constexpr int NoDecision = 0, DefaultChoice = 0;
  int DecisionNumber = NoDecision;                                         // that the play waits for
  int DecisionChoice = DefaultChoice;                                      // the button that has answered it
  std::array<int, RInPlayDecision::MaxNumber + 1> DecisionSettings = [] {  // by decision: the button that was chosen
    constexpr int beforeAnswer = 2;
    std::array<int, RInPlayDecision::MaxNumber + 1> settings;
    settings.fill(beforeAnswer);
    return settings;
  }();
  TPlayOption ChosenOption = TPlayOption::Hold;  // by the fielding side, when it was last asked
  int LastAdvanceBase = NoBase;                  // that a runner last tried to steal
  storage::TSide InjuredSide = storage::TSide::None;
  storage::TRosterIndex InjuredPlayer = storage::TRosterIndex::None;

  // The first credit of the kind from `start` on; 0: none.
  int FindFieldingCredit(int start, TCredit kind) const;
  storage::TPosition GetCreditPosition(int number) const { return FieldingCredits[number].Position; }
  storage::TPosition GetLastCreditPosition() const { return GetCreditPosition(FieldingCount); }  // None without any
  bool HasHitIntoDoublePlay() const { return DoublePlay && DoublePlayKind == TMultipleOut::DoublePlay; }
};

// Counted from the start of each half inning.
struct RHalfInning {
  int StartLead = 0;                             // the batting side's runs less the other's
  int PassedBallBatters = 0;                     // who reached base on a passed ball
  int Batters = 0;                               // who came to the plate
  int EarnedRuns = 0;                            // charged to the current pitcher
  int DoublePlayFielders = 0;                    // who had a hand in double and triple plays
  bool Starting = true;                          // until a runner is moved
  TPlayResult LastPlayCode = TPlayResult::None;  // of the last plate appearance
};

}  // namespace engine
