#include "reports/statistics/entities/PlayerCondition.h"

#include <algorithm>
#include <cmath>

#include "platform/NumberText.h"
#include "storage/season/InjuryRecord.h"

namespace statistics {

using enum TStatId;
using storage::RConditionRecord;
using storage::TPitchingGrades;

namespace {

// Three tables by role, fatigue and restriction. Their indexes come from files, so Find checks them.
struct RRole {
  const char* Name;
  int Sort;  // relievers before starters before the others
};
constexpr RRole Roles[] = {
    {"None", 9},           {"Starter", 4}, {"Spot Starter", 3}, {"Long Reliever", 2}, {"Stopper", 0},
    {"Short Reliever", 1}, {"Regular", 5}, {"Utility", 6},      {"Platoon", 7},       {"Part Time", 8},
};

struct RFatigue {
  const char* Name;
  const char* Code;
};
constexpr RFatigue FatigueError = {"Error", "X"};
constexpr RFatigue Fatigues[] = {
    FatigueError,      {"Rested", " "}, {"Ready", " "},     {"Tired", "T"},
    {"Worn Out", "W"}, {"Itchy", "I"},  {"Available", " "}, {"Bushed", "B"},
};

constexpr const char* Restrictions[] = {" ", "Injured", "Personal", "7-day DL", "10-day DL", "15-day DL", "60-day DL"};

template <class T, std::size_t N, class TCode>
const T* Find(const T (&table)[N], TCode code) {
  const auto index = static_cast<std::size_t>(code);
  return index < N ? &table[index] : nullptr;
}

std::string GetDaysOfRest(const RConditionRecord& today) {
  constexpr int never = 32767;
  return today.DaysOfRest == never ? "-" : std::to_string(today.DaysOfRest);
}

// Of the share of games that a position player is meant to play.
std::string GetUseToDate(const RConditionRecord::RFielder& fielder) {
  if (fielder.ExpectedUsage <= 0) return "???%";
  return platform::FloatToStrWidth(100.0 * fielder.ActualUsage / fielder.ExpectedUsage, 3, 0) + "%";
}

RNumber GetFielderNumber(TStatId id, const RConditionRecord::RFielder& fielder) {
  switch (id) {
    case colPlayRating: return Whole(fielder.ExpectedUsage);
    case colPlayRatingToDate: return Whole(fielder.ActualUsage);
    case colPlayRatingDifference: return Whole(fielder.ExpectedUsage - fielder.ActualUsage);
    case colBatterValue: return Whole(fielder.PlayingTime);
    default: return {};
  }
}

// The grade that today's condition makes of his card's. As a starter a reliever is worth seven tenths.
RNumber GetAdjustedStartingGrade(const storage::RPlayerRecord& card, const RConditionRecord::RPitcher& pitcher) {
  if (card.StartingGrade != 0) return Whole(card.StartingGrade + pitcher.StartingGrade);
  if (card.ReliefGrade != 0) return Whole(std::max(1, (card.ReliefGrade + pitcher.ReliefGrade) * 7 / 10));
  return {};
}

RNumber GetAdjustedReliefGrade(const storage::RPlayerRecord& card, const RConditionRecord::RPitcher& pitcher) {
  const int grade = card.ReliefGrade != 0 ? card.ReliefGrade : card.StartingGrade;
  return grade != 0 ? Whole(grade + pitcher.ReliefGrade) : RNumber();
}

RNumber GetPitcherNumber(TStatId id, const RConditionRecord::RPitcher& pitcher, const storage::TPlayer* player) {
  switch (id) {
    case colMaxWorkableBatters: return Whole(pitcher.BattersLimit);
    case colReadiness: return Whole(pitcher.Readiness);
    case colStartingWorkableBatters: return Whole(pitcher.WorkingReadiness);
    case colStartingGradeChange: return Whole(pitcher.StartingGrade);
    case colAdjustedStartingGrade: return player ? GetAdjustedStartingGrade(player->GetRecord(), pitcher) : RNumber();
    case colReliefWorkableBatters: return Whole(pitcher.CarriedReadiness);
    case colReliefGradeChange: return Whole(pitcher.ReliefGrade);
    case colAdjustedReliefGrade: return player ? GetAdjustedReliefGrade(player->GetRecord(), pitcher) : RNumber();
    case colMaxBattersFaced: return Whole(pitcher.Allowance);
    case colBattersFacedToDate: return Whole(pitcher.AllowanceUsed);
    case colRecovery: return Whole(pitcher.RecoveryRate);
    default: return {};
  }
}

RNumber GetSeasonNumber(TStatId id, const storage::TPlayerAPMStatus& season) {
  if (season.UsageRole == storage::TUsageRole::None) return {};
  if (IsPositionPlayer(season.UsageRole)) {
    if (id == colPlayRating) return Whole(season.ExpectedUsage);
    if (id == colBatterValue) return Whole(season.PlayingTime);
  } else {
    if (id == colMaxWorkableBatters) return Whole(season.BattersLimit);
    if (id == colMaxBattersFaced) return Whole(season.Allowance);
  }
  return {};
}

}  // namespace

RNumber GetConditionNumber(TStatId id, const RPlayerCondition& condition) {
  if (!condition.Today) return condition.Season ? GetSeasonNumber(id, *condition.Season) : RNumber();
  const RConditionRecord& today = *condition.Today;
  switch (id) {
    case colRoleSort: {
      const RRole* role = Find(Roles, today.UsageRole);
      return role ? Whole(role->Sort) : RNumber();
    }
    case colInjuryDaysRemaining:
      return today.Restriction != storage::TRestriction::None ? Whole(today.RestrictionDays) : RNumber();
    case colGamesToDate: return Whole(today.GamesPlayed);
    case colRemainingUse: return Whole(today.ShareLeft);
    default:
      return today.Grades == TPitchingGrades::None ? GetFielderNumber(id, today.Fielder)
                                                   : GetPitcherNumber(id, today.Pitcher, condition.Player);
  }
}

std::optional<RDataValue> GetConditionText(TStatId id, const RPlayerCondition& condition) {
  if (!condition.Today) return std::nullopt;
  const RConditionRecord& today = *condition.Today;
  switch (id) {
    case colRole: {
      const RRole* role = Find(Roles, today.UsageRole);
      return role ? RDataValue(role->Name) : RDataValue();
    }
    case colFatigue:
    case colFatigueCode: {
      const RFatigue* found = Find(Fatigues, today.Condition);
      const RFatigue& fatigue = found ? *found : FatigueError;
      return RDataValue(id == colFatigue ? fatigue.Name : fatigue.Code);
    }
    case colInjuryStatus: {
      const char* const* restriction = Find(Restrictions, today.Restriction);
      return restriction ? RDataValue(*restriction) : RDataValue();
    }
    case colRemainingUsePercent: return RDataValue(std::to_string(std::lrint(today.ShareLeft / 10.0)) + "%");
    case colDaysOfRest: return RDataValue(GetDaysOfRest(today));
    case colUseToDate:
      return today.Grades == TPitchingGrades::None ? RDataValue(GetUseToDate(today.Fielder)) : RDataValue();
    default: return std::nullopt;
  }
}

}  // namespace statistics
