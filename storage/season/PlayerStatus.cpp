#include "storage/season/PlayerStatus.h"

#include <algorithm>
#include <stdexcept>

namespace storage {

namespace {

// How far an itchy pitcher is off his grade.
using TGradeDraws = std::array<std::int8_t, 10>;
constexpr TGradeDraws PitcherDraws = {-7, -5, -2, -2, -2, -2, 0, 0, 0, 5};
constexpr TGradeDraws StartingRelieverDraws = {-3, -3, -2, -2, -1, -1, 0, 0, 0, 3};

int Draw(const TGradeDraws& draws, platform::TRandom* random) {
  return random ? draws[static_cast<std::size_t>(random->Draw(static_cast<int>(draws.size())))] : 0;
}

std::uint8_t Adjust(std::uint8_t rating, std::int8_t adjustment, int lowest = 0) {
  return static_cast<std::uint8_t>(std::clamp(rating + adjustment, lowest, 255));
}

std::uint8_t ToGrade(int grade) {
  return static_cast<std::uint8_t>(std::clamp(grade, 1, 30));
}

void AdjustRatings(RPlayerRecord& record, const RConditionRecord& condition) {
  const auto grades = condition.Grades;
  if (!IsPositionPlayer(condition.UsageRole)) {
    if (grades == TPitchingGrades::Starting || grades == TPitchingGrades::Both) {
      record.StartingGrade = Adjust(record.StartingGrade, condition.Pitcher.StartingGrade, 1);
    }
    if (grades == TPitchingGrades::Relief || grades == TPitchingGrades::Both) {
      record.ReliefGrade = Adjust(record.ReliefGrade, condition.Pitcher.ReliefGrade, 1);
    }
  }
  record.ThrowingRating = static_cast<std::int8_t>(std::clamp(record.ThrowingRating + condition.Throwing, -128, 127));
  record.PassedBallRating = Adjust(record.PassedBallRating, condition.PassedBalls);
  record.Arm = Adjust(record.Arm, condition.Arm);
  record.Speed = Adjust(record.Speed, condition.Speed);
  for (std::size_t i = 0; i < record.FieldingRatings.size(); ++i) {
    record.FieldingRatings[i] = Adjust(record.FieldingRatings[i], condition.Fielding[i]);
  }
}

}  // namespace

void ApplyAIMStatusToPlayer(TPlayerStatus& status, TPlayer& player, const TPlayerStatus& source, bool capInjury) {
  if (source.Condition) {
    status.Condition = source.Condition;
    if (source.Condition->Restriction != TRestriction::None) status.Role = TRole::Restricted;
  }
  if (!status.Condition) return;
  if (player.IsAIMApplied()) {
    throw std::logic_error("The condition of " + player.GetName(TNameFormat::FirstLast) + " was applied twice.");
  }
  RPlayerRecord record = player.GetRecord();
  AdjustRatings(record, *status.Condition);
  if (capInjury) record.InjuryRating = std::min<std::uint8_t>(record.InjuryRating, 1);
  player.SetRecord(record);
  player.MarkAIMApplied();
}

RPitcherGrade GetPitcherGradeAndFatigue(const TPlayer& player, TPlayerStatus& status, bool inGame,
                                        platform::TRandom* random) {
  const RPlayerRecord& card = player.GetRecord();
  const TPitchingGrades grades = player.GetPitchingGrades();
  RPitcherGrade pitcher;
  if (grades == TPitchingGrades::None) {
    pitcher.CardSymbols = static_cast<unsigned>(TCardSymbol::W) | static_cast<unsigned>(TCardSymbol::L);
    pitcher.EnduranceClass = 7;
    pitcher.CanRecover = false;
    return pitcher;
  }

  // A pitcher with both grades starts with the one and relieves with the other. One who only relieves can start, but
  // not as well.
  const bool relieving = grades == TPitchingGrades::Relief || (inGame && grades == TPitchingGrades::Both);
  const bool relieverStarts = relieving && !inGame;
  pitcher.CardSymbols = card.GetCardSymbols();
  pitcher.EntryBoost = inGame;
  if (relieverStarts) {
    pitcher.Grade = ToGrade(card.ReliefGrade * 7 / 10);
    pitcher.EnduranceClass = 4;
  } else if (relieving) {
    pitcher.Grade = card.ReliefGrade;
    pitcher.EnduranceClass = static_cast<std::uint8_t>(card.ReliefDurability + 4);
  } else {
    pitcher.Grade = card.StartingGrade;
    pitcher.EnduranceClass = card.StartingDurability;
  }

  // A fielder who can also pitch has a condition that knows nothing of his arm.
  if (!status.Condition || IsPositionPlayer(status.Condition->UsageRole)) return pitcher;
  RConditionRecord& condition = *status.Condition;
  std::int8_t& adjustment = relieving ? condition.Pitcher.ReliefGrade : condition.Pitcher.StartingGrade;
  pitcher.BattersLimit = inGame ? condition.Pitcher.CarriedReadiness : condition.Pitcher.WorkingReadiness;
  int change = 0;
  if (condition.Condition == TCondition::Itchy) {
    change = Draw(relieverStarts ? StartingRelieverDraws : PitcherDraws, random);
    pitcher.Grade = ToGrade(pitcher.Grade + change);
  }
  if (relieverStarts) change = pitcher.Grade - card.ReliefGrade;
  adjustment = static_cast<std::int8_t>(std::clamp(adjustment + change, -128, 127));
  return pitcher;
}

}  // namespace storage
