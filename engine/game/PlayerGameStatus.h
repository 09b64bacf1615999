#pragma once

#include <array>
#include <cstdint>
#include <limits>

#include "storage/season/PlayerStatus.h"

namespace engine {

using storage::TCardSymbol;

// A pitcher's grade runs from 1 to MaxGrade. It rises and falls by steps, and no rise by a step goes beyond TopGrade.
constexpr int MaxGrade = 30, TopGrade = 20, GradeStep = 5;

// A player's status during a game: above all, how well a pitcher holds up.
struct TPlayerGameStatus : storage::TPlayerStatus {
  bool StartedAsDH = false;
  bool HasBatted = false;
  std::uint8_t RestingGrade = 0;  // 1 to 30 for a pitcher, like the grade for the play
  std::uint8_t PlayGrade = 0;
  std::uint16_t CardSymbols = 0;                 // of TCardSymbol
  std::uint8_t EnduranceClass = 0;               // 0 to 9
  std::uint8_t Fatigue = 0;                      // 0 to 30
  bool MustFaceBatter = false;                   // he can't be replaced yet
  bool EntryBoost = false;                       // a reliever is a step better against his first batter
  bool CanRecover = false;                       // clean innings may raise his grade
  std::int8_t CleanInnings = -1;                 // in a row; -1 until his first half inning ends
  bool GradeMayDrop = false;                     // earned runs may lower it
  std::array<std::uint8_t, 3> LastEarnedRuns{};  // of his last three innings, the most recent first
  std::int8_t InningsPitched = 0;
  std::int32_t BattersLimit =
      std::numeric_limits<std::int32_t>::max();  // from which a pitcher with a condition wears out
  std::int32_t Wear = 0;                         // batters who have reached base since
  bool HasPitched = false;                       // he has thrown a pitch

  bool Has(TCardSymbol symbol) const { return (CardSymbols & static_cast<unsigned>(symbol)) != 0; }
};

}  // namespace engine
