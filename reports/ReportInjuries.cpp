#include "reports/ReportInjuries.h"

#include <memory>

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/Schedule.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TStatId;
using storage::TOrganization;
using storage::TRestriction;

namespace {

constexpr char InjuriesTitle[] = "Athlete Injury Management - Injured Players";

// A player who is or was out. As a row it answers for sorting; GetCells answers for showing.
class TInjuredRow final : public statistics::TReportEntity {
public:
  TInjuredRow(const storage::TPlayer& player, const TOrganization& organization,
              const storage::RConditionRecord& condition, const storage::tYTDInjuredPlayer* injury = nullptr)
      : FStatus{.Condition = condition},
        FInjury(injury),
        FCells({.Player = &player, .Component = &organization, .PlayerStatus = &FStatus, .Injury = injury},
               {.Source = statistics::TStatSource::sdsQD, .Position = player.GetPrimaryPosition()},
               statistics::TRowName::LastFirst) {}

  bool IsInjured() const { return FStatus.Condition->Restriction == TRestriction::Injured; }
  statistics::TReportEntityStatsPlayer& GetCells() { return FCells; }

  // Dates go by their days: as texts, January would come before December.
  statistics::RDataValue GetValue(const statistics::TStatDef& def) const override {
    if (FInjury && def.Id == colInjuryStart) return statistics::Whole(FInjury->FirstDay);
    if (FInjury && def.Id == colInjuryEnd) return statistics::Whole(FInjury->FirstDay + FInjury->Length);
    return FCells.GetValue({statistics::TStatSource::sdsQD, def.Id});
  }
  bool Differs(const TInjuredRow& other, TStatId id) const {
    return DataValueCompare(GetValue({.Id = id}), other.GetValue({.Id = id})) != 0;
  }

private:
  storage::TPlayerStatus FStatus;
  const storage::tYTDInjuredPlayer* FInjury;
  statistics::TReportEntityStatsPlayer FCells;
};

using TInjuredRows = std::vector<std::unique_ptr<TInjuredRow>>;

struct RInjuredGroup {
  const char* Name;
  bool IsInjured;
  std::vector<TInjuredRow*> Rows;

  std::string GetCount() const {
    return std::to_string(Rows.size()) + Name + (Rows.size() == 1 ? " player." : " players.");
  }
};

std::array<RInjuredGroup, 2> SplitInjured(const TInjuredRows& rows) {
  std::array<RInjuredGroup, 2> groups = {{{" Injured", true, {}}, {" Disabled List", false, {}}}};
  for (const auto& row : rows) groups[row->IsInjured() ? 0 : 1].Rows.push_back(row.get());
  return groups;
}

void AddInjuredCount(TReportShell& report, const RInjuredGroup& group, const std::string& count) {
  const std::string none = std::string("          There are no") + group.Name + " players.          ";
  if (!group.IsInjured) report.AddGap();
  TTitleLine line = MakeLine(group.Rows.empty() ? none : count, Blue, 3);
  line.Cell.HAlign = THAlign::Center;
  line.PageBreak = TPageBreak::Group;
  report.Add(std::move(line));
}

TEntyMajorLine BeginInjuredTable(std::initializer_list<TStatId> columns) {
  TEntyMajorLine table;
  for (const TStatId id : columns) {
    const bool isDays = id == colInjuryDaysRemaining || id == colInjuryDays;
    const bool isDate = id == colInjuryStart || id == colInjuryEnd;
    table.AddColumn({.Id = id},
                    {.Text = id == aidIdentity ? "Player" : "",
                     .HAlign = isDays || id == colInjuryType || id == colInjuryEnd ? THAlign::Right : THAlign::Left,
                     .TextColor = id == aidIdentity                 ? Blue
                                  : isDays || id == colInjuryStatus ? Red
                                  : isDate || id == colInjuryType   ? Green
                                                                    : Ink,
                     .Width = WidthByPlace,
                     .Suppress = true});
  }
  table.AddHeadings();
  return table;
}

// A player of a farm team belongs to the team that has the farm.
const storage::TTeam* FindClub(const TOrganization& organization, storage::TPlayerId player) {
  if (const auto teams = organization.GetTeamsOfPlayer(player); !teams.empty()) return teams.front();
  if (!organization.HasFarm()) return nullptr;
  const auto farms = organization.GetPartner()->GetTeamsOfPlayer(player);
  return !farms.empty() && farms.front()->IsFarm() ? farms.front()->GetPartner() : nullptr;
}

storage::RConditionRecord GetNextCondition(const storage::TSchedule& schedule, const storage::TPlayer& player) {
  const storage::RSeasonSettings& settings = schedule.GetSeasonSettings();
  if (const storage::TTeam* club = FindClub(schedule.GetOrganization(), player.GetId())) {
    const int day =
        schedule.GetNextPlayDay(club->GetId(), settings.LeaguePlay ? storage::TSchedule::LeaguePlaySpan : 1);
    return *schedule.GetTeamAIMStatuses(*club, {&player}, day).at(0)->Condition;
  }
  auto record = schedule.GetAPMManager()->GetPlayerStatus(player, storage::TAimRecordKind::Current);
  return APMBuildGameStatus(record, player, {.Day = schedule.GetCurrentDay(), .SeasonGames = settings.GamesPerTeam},
                            settings);
}

std::vector<statistics::TReportAttrSort::RKey> GetInjuryKeys(statistics::RSortOrder order) {
  if (order.Statistic == TStatId::None) return {{{.Id = colInjuryStart}}, {{.Id = aidIdentity}}};
  const statistics::TReportAttrSort::RKey chosen{{.Id = order.Statistic}, order.Descending};
  const statistics::TReportAttrSort::RKey team{{.Id = colInjuryTeam}}, name{{.Id = aidIdentity}};
  if (order.Statistic == colInjuryStart) return {chosen, {{.Id = colInjuryLeague}}, team, name};
  const bool hasManyTies = order.Statistic == aidaSpecialPositionSort || order.Statistic == colRoleSort ||
                           (order.Statistic >= colInjuryType && order.Statistic <= colInjuryLeague);
  if (hasManyTies) return {chosen, {{.Id = colInjuryStart}, true}, team, name};
  return {chosen, name};
}

std::string GetInjuryOrderName(TStatId id) {
  switch (id) {
    case aidIdentity: return "Player Name";
    case aidaSpecialPositionSort: return "Position";
    case colRoleSort: return "Role";
    default: return std::string(statistics::GetStatistic(id).LongName);
  }
}

}  // namespace

tInjuriesReport::tInjuriesReport(const TOrganization& organization) : TReportShell(InjuriesTitle, {.X = 20, .Y = 20}) {
  const storage::TSchedule& schedule = organization.GetSchedule();
  if (!schedule.IsAIMOn()) {
    Add(MakeLine("This season is played without injury management.", Ink));
    return;
  }
  TInjuredRows rows;
  for (const auto& player : organization.GetDataDisk().GetPlayers()) {
    const storage::RConditionRecord condition = GetNextCondition(schedule, *player);
    if (condition.Restriction == TRestriction::None) continue;
    rows.push_back(std::make_unique<TInjuredRow>(*player, organization, condition));
  }
  statistics::TReportAttrSort({{{.Id = colTeamLeagueInitials}}, {{.Id = colTeamInitials}}, {{.Id = aidIdentity}}})
      .Sort(rows);

  Add(MakeBanner(organization.GetName(), Blue));
  for (const RInjuredGroup& group : SplitInjured(rows)) {
    AddInjuredCount(*this, group, (group.Rows.size() == 1 ? "There is " : "There are ") + group.GetCount());
    if (group.Rows.empty()) continue;
    TEntyMajorLine table = BeginInjuredTable({colTeamLeagueInitials, colTeamInitials, aidIdentity, aidaPrimePosition,
                                              colRole, colFatigue, colInjuryStatus, colInjuryDaysRemaining});
    const TInjuredRow* previous = nullptr;
    for (TInjuredRow* row : group.Rows) {
      if (previous && (row->Differs(*previous, colTeamLeagueInitials) || row->Differs(*previous, colTeamInitials))) {
        table.AddRow(*row, {.SpacingFactor = 0.75, .Suppress = true});  // stays empty
      }
      table.AddRow(row->GetCells(), {.TextColor = Ink});
      previous = row;
    }
    Add(std::move(table));
  }
}

tYTDInjuriesReport::tYTDInjuriesReport(const TOrganization& organization,
                                       const std::vector<storage::tYTDInjuredPlayer>& injuries,
                                       statistics::RSortOrder order)
    : TReportShell(InjuriesTitle, {.X = 20, .Y = 20}) {
  TInjuredRows rows;
  for (const storage::tYTDInjuredPlayer& injury : injuries) {
    const storage::TPlayer* player = organization.GetDataDisk().GetPlayerById(injury.Player);
    const storage::RConditionRecord condition{.UsageRole = injury.UsageRole, .Restriction = injury.Restriction};
    if (player) rows.push_back(std::make_unique<TInjuredRow>(*player, organization, condition, &injury));
  }
  statistics::TReportAttrSort(GetInjuryKeys(order)).Sort(rows);

  if (order.Statistic != TStatId::None && order.Statistic != colInjuryStart) {
    const char* direction = order.Descending ? " - Descending" : " - Ascending";
    Add(MakeBanner("Injured List sorted by " + GetInjuryOrderName(order.Statistic) + direction, Blue));
  }
  Add(MakeBanner(organization.GetName(), Blue));
  for (const RInjuredGroup& group : SplitInjured(rows)) {
    AddInjuredCount(*this, group, group.GetCount());
    if (group.IsInjured) Add(MakeLine("KEY : A = AIM, G = GAME", Ink));
    if (group.Rows.empty()) continue;
    if (!group.IsInjured) Add(MakeLine("KEY: A = AIM, G = GAME", Ink));
    TEntyMajorLine table =
        BeginInjuredTable({colInjuryStart, colInjuryLeague, colInjuryTeam, aidIdentity, colInjuryDays, colInjuryType,
                           colBlank, aidaPrimePosition, colRole, colInjuryEnd});
    const TInjuredRow* previous = nullptr;
    for (TInjuredRow* row : group.Rows) {
      row->GetCells().ShowInjuryStart = !previous || row->Differs(*previous, colInjuryStart);
      table.AddRow(row->GetCells(), {.TextColor = Ink});
      previous = row;
    }
    Add(std::move(table));
  }
}

}  // namespace reports
