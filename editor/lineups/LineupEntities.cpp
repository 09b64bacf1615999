#include "editor/lineups/LineupEntities.h"

#include "editor/lineups/Grades.h"
#include "storage/teams/DataDisk.h"

namespace lineups {

using statistics::RNumber;
using statistics::TStatDef;
using statistics::TStatId;

namespace {

const TGrades* FindGrades(TStatId id) {
  switch (id) {
    case TStatId::aidbRCpG: return &RunsCreatedGrades;
    case TStatId::aidruSBP: return &StealingGrades;
    case TStatId::aidaOFArms: return &ArmGrades;
    case TStatId::aidaSpeed: return &SpeedGrades;
    case TStatId::aidaPlatoonVsLeft:
    case TStatId::aidaPlatoonVsRight: return &PlatoonGrades;
    case TStatId::aidaDefAsgnRating: return &DefenseGrades;
    case TStatId::aidaIFDefAsgnRating: return &InfieldGrades;
    default: return nullptr;
  }
}

}  // namespace

statistics::TReportEntityStatsPlayer MakePlayerRow(const TPlayer* player, int position) {
  return {{.Player = player, .SeasonStats = player ? player->GetSeasonStats() : nullptr},
          {.Source = statistics::TStatSource::sdsDD, .Position = position},
          statistics::TRowName::LastFirst};
}

TReportEntityStatsPlayerSPC::TReportEntityStatsPlayerSPC(const TPlayers& players, std::string caption)
    : TReportEntityStatsPlayerTotals({}, std::move(caption), {.Source = statistics::TStatSource::sdsDD}) {
  for (const TPlayer* player : players) FMembers.push_back({player});
}

// The average of a rate is that of the players' own rates, and not the rate of their sums.
RNumber TReportEntityStatsPlayerSPC::GetNumber(const TStatDef& def) const {
  return def.Param == statistics::PerPlayer ? SumStatistic(def) : TReportEntityStatsPlayerTotals::GetNumber(def);
}

statistics::RDataValue TReportEntityStatsPlayerSPC::GetValue(const TStatDef& def) const {
  statistics::RDataValue value = TReportEntityStatsPlayerTotals::GetValue(def);
  const TGrades* grades = FindGrades(def.Id);
  if (grades && value.HasValue()) statistics::DataValueSetGradeText(value, 0, *grades);
  return value;
}

RNumber TReportEntityStatsPlayerSPC::SumStatistic(const TStatDef& def) const {
  RNumber total = statistics::Whole(0), one;
  int count = 0;
  for (std::size_t member = 0; member < FMembers.size(); ++member) {
    const tLineupSpot& spot = FMembers[member];
    if (!spot.Player || !Counts(def.Id, member)) continue;
    const RNumber own = MakePlayerRow(spot.Player, ToInt(spot.Position)).GetNumber({def.Source, def.Id});
    if (!own.HasValue()) continue;
    one = own;
    total.Value += own.Value;
    ++count;
  }
  if (def.Param != statistics::PerPlayer) return one.IsWhole ? total : statistics::Real(one.Decimals, total.Value);
  return count == 0 ? RNumber() : statistics::Real(one.IsWhole ? 1 : one.Decimals, total.Value / count);
}

TEntityStatsPlayerLineup::TEntityStatsPlayerLineup(const storage::TLineup& lineup, const storage::TTeam& team)
    : TReportEntityStatsPlayerSPC({}, lineup.GetName()) {
  for (int slot = 1; slot <= PitchersSlot; ++slot) {
    const auto [id, position] = lineup.GetSlot(slot);
    const TPlayer* player = team.GetRosterIndex(id) ? team.GetOrganization().GetDataDisk().GetPlayerById(id) : nullptr;
    FMembers.push_back({player, position});
  }
}

// Ratings in the field need no rule here: a player has none for a position that he doesn't play.
bool TEntityStatsPlayerLineup::Counts(TStatId id, std::size_t member) const {
  const TPosition position = FMembers[member].Position;
  const bool isBatting = id <= TStatId::aidruSBP || (id >= TStatId::aidaBatsLeft && id <= TStatId::aidaBatsBoth) ||
                         id == TStatId::aidaPlatoonVsLeft || id == TStatId::aidaPlatoonVsRight ||
                         id == TStatId::aidaSpeed;
  if (isBatting) return member < LastBattingSlot;
  if (id <= TStatId::aidfDER) return position != TPosition::DesignatedHitter;
  const bool isPitching = id <= TStatId::aidrpPCT || id == TStatId::aidaThrowsLeft || id == TStatId::aidaThrowsRight;
  return !isPitching || position == TPosition::Pitcher;
}

}  // namespace lineups
