#include "game/reports/ReportWhosePitching.h"

#include "game/reports/SituationText.h"
#include "platform/Text.h"
#include "reports/statistics/PositionText.h"
#include "reports/statistics/entities/PlayerCondition.h"
#include "storage/files/Texts.h"
#include "storage/teams/Organization.h"

namespace game {

using engine::TSide;
using storage::TCondition;

namespace {

// No pitcher should be in another condition than these.
std::string GetConditionWord(const storage::RConditionRecord& today) {
  if (today.Condition < TCondition::Rested || today.Condition > TCondition::Itchy) return "Weird";
  return std::string(statistics::GetConditionText(statistics::TStatId::colFatigue, {.Today = &today})->GetText());
}

// "Emil Munoz a right-handed, 12 XZ and Rested Pitcher."
std::string DescribePitcher(const engine::TLineupCard& card) {
  const engine::TRosterIndex index = card.GetPositionPlayer(engine::TPosition::Pitcher);
  const storage::TPlayer* player = card.GetPlayer(index);
  if (!player) return "   Pitcher has not been announced.   ";
  storage::TPlayerStatus status = *card.GetStatus(index);  // working out the grade changes it
  const storage::RPitcherGrade grade = GetPitcherGradeAndFatigue(*player, status, false, nullptr);
  const storage::RPlayerRecord& record = player->GetRecord();

  std::string text = player->GetName(storage::TNameFormat::FirstLast);
  if (record.Throws == storage::THand::Both) {
    text += " an amazing switch-handed, ";
  } else if (const std::string hand = GetHandText(record.Throws); !hand.empty()) {
    text += " a " + hand + ", ";
  }
  if (status.Condition && status.Condition->Condition == TCondition::Itchy) text += "approximately ";
  text += std::to_string(grade.Grade) + " " + GetLettersText(grade.CardSymbols);
  if (status.Condition) text += " and " + GetConditionWord(*status.Condition);
  text += " " + statistics::GetCardPositionText(player->GetPrimaryPosition(), statistics::TPositionForm::Player);
  return "   " + storage::CollapseSpaces(text) + ".  ";
}

}  // namespace

TReportWhosePitching::TReportWhosePitching(const engine::TBaseballEngine& game, TSide side)
    : TReportShell("Pre-Game Situation", {.X = 40, .Y = 40}) {
  const reports::TColor color = reports::GetTeamColor(side);
  const engine::TLineupCard& card = game.GetLineupCard(side);
  const std::string nickname = card.GetTeam() ? card.GetTeam()->GetName() : "";
  const std::string name = (nickname.empty() ? "" : "the ") + (card.GetTeam() ? card.GetTeam()->GetFullName() : "");
  Add(reports::MakeBanner(platform::ToUpper("   Pitching today for " + name + "   "), color, 3));
  reports::TTitleLine pitcher = reports::MakeLine(DescribePitcher(card), color, 2);
  pitcher.Cell.HAlign = reports::THAlign::Center;
  Add(std::move(pitcher));
}

}  // namespace game
