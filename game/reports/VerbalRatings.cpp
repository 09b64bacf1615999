#include "game/reports/VerbalRatings.h"

#include "game/reports/SituationText.h"
#include "platform/NumberText.h"
#include "reports/ReportShell.h"
#include "storage/files/Texts.h"
#include "storage/teams/Organization.h"

namespace game {

using enum statistics::TStatId;
using engine::TSide;
using statistics::RDataValue;
using statistics::TStatDef;

RDataValue TReportEntityStatsPlayerVerbal::GetValue(const TStatDef& def) const {
  const bool isSpeed = def.Id == aidaSpeed || def.Id == aidaVerbalSpeedSort;
  RDataValue value = TReportEntityStatsPlayer::GetValue({def.Source, isSpeed ? aidaSpeed : def.Id, def.Param});
  if (value.Status != statistics::TValueStatus::Valid) return value;
  switch (def.Id) {
    case aidruSBP:
      DataValueSetGradeText(value, 0, {{50, "Bad"}, {62, "Poor"}, {72, "Avg"}, {83, "Good"}, {100, "Excl"}});
      break;
    case aidaStrikeouts: DataValueMapText(value, {{"", "Avg"}, {"Y", "Good"}, {"X", "Excl"}, {"XY", "Super"}}); break;
    case aidaControl: DataValueMapText(value, {{"W", "Poor"}, {"", "Avg"}, {"Z", "Good"}, {"ZZ", "Excl"}}); break;
    case aidaHitandRun:
      DataValueSetGradeText(value, 1, {{1, "Poor"}, {2, "Avg"}, {3, "Good"}, {4, "Excl"}, {5, "Super"}});
      break;
    case aidaGIDPAbility:
      DataValueSetGradeText(value, 0, {{3.5, "Excl"}, {4.25, "Good"}, {5.25, "Avg"}, {6, "Poor"}, {36, "Bad"}});
      break;
    case aidaSpeed:
      DataValueSetGradeText(value, 1, {{3, "V Slow"}, {6, "Slow"}, {14, "Avg"}, {17, "Fast"}, {20, "V Fast"}});
      break;
    case aidaVerbalSpeedSort:
      DataValueSetGradeText(value, 1, {{3, "1"}, {6, "2"}, {14, "3"}, {17, "4"}, {20, "5"}});
      break;
    case aidaArm:
      DataValueSetGradeText(value, 20, {{26, "V Weak"}, {28, "Weak"}, {32, "Avg"}, {34, "Strong"}, {40, "V Strong"}});
      break;
    default: break;
  }
  return value;
}

RDataValue TReportEntitySituation::GetValue(const TStatDef& def) const {
  switch (def.Id) {
    case aidIdentity: return RDataValue("Game Situation");
    case colInning:
      return RDataValue((FGame.GetBattingSide() == TSide::Visitors ? "Top of the " : "Bottom of the ") +
                        platform::GetOrdinal(FGame.GetInning()));
    case colOuts: return RDataValue(GetOutsText(FGame.GetOuts()));
    case colRunners: {
      const std::string bases = GetBasesText(FGame.GetBaseSituation());
      return RDataValue(bases.find(" and ") == std::string::npos ? bases : "Runners on " + bases);
    }
    case colScore: return RDataValue(GetScore());
    case colPitcher: return RDataValue(GetPitcher());
    default: return {};
  }
}

std::string TReportEntitySituation::GetScore() const {
  const int lead = FGame.GetRunLead(FSide);
  if (lead == 0) return "Tied at " + std::to_string(FGame.GetRuns(FSide));
  const storage::TTeam* team = FGame.GetLineupCard(FSide).GetTeam();
  const auto margin = static_cast<std::size_t>(std::abs(lead));
  return (team ? team->GetCity() : "") + (lead > 0 ? " Ahead by " : " Behind by ") + reports::CountText(margin, "run");
}

std::string TReportEntitySituation::GetPitcher() const {
  const auto& card = FGame.GetLineupCard(FGame.GetFieldingSide());
  const engine::TRosterIndex index = card.GetPositionPlayer(engine::TPosition::Pitcher);
  const storage::TPlayer* player = card.GetPlayer(index);
  if (!player) return "No pitcher on the mound";
  const engine::TPlayerGameStatus& status = *card.GetStatus(index);
  return storage::CollapseSpaces(player->GetRecord().LastName + " a " + GetHandText(player->GetRecord().Throws) + " " +
                                 std::to_string(status.PlayGrade) + " " + GetLettersText(status.CardSymbols) +
                                 " on the mound");
}

}  // namespace game
