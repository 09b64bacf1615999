#pragma once

#include <initializer_list>

#include "reports/statistics/DataValue.h"

// The words for what a lineup has as a whole. The lineup window and the lineup report use the same.
namespace lineups {

using TGrades = std::initializer_list<statistics::RGrade>;

inline const TGrades InfieldGrades = {{29, "Poor"}, {34, "Avg"}, {41, "Good"}};
inline const TGrades DefenseGrades = {{35, "Poor"}, {40, "Avg"}, {50, "Good"}};
inline const TGrades ArmGrades = {{84, "Bad"}, {90, "Poor"}, {96, "Avg"}, {102, "Good"}, {120, "Excl"}};
inline const TGrades RunsCreatedGrades = {{4.2, "Bad"}, {4.7, "Poor"}, {5.2, "Avg"}, {5.7, "Good"}, {100, "Excl"}};
inline const TGrades PlatoonGrades = {{2, "Excl"}, {6, "Good"}, {9, "Avg"}, {14, "Poor"}, {100, "Bad"}};
inline const TGrades SpeedGrades = {{7.5, "V Slow"}, {9.5, "Slow"}, {11.5, "Avg"}, {13.5, "Fast"}, {20, "V Fast"}};
inline const TGrades StealingGrades = {{60, "Bad"}, {66, "Poor"}, {69, "Avg"}, {72, "Good"}, {100, "Excl"}};

}  // namespace lineups
