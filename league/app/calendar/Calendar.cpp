#include "league/app/calendar/Calendar.h"

#include <algorithm>

#include "platform/Files.h"
#include "platform/Text.h"
#include "reports/statistics/entities/Standings.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace league {

void TCalendar::InitializeDisplay(const storage::TSchedule* schedule) {
  FSchedule = schedule;
  FLines.clear();
  FTeamMap.clear();
  FFocusRow = 0;
  FFocusDay = schedule ? schedule->GetCurrentDay() : 0;
  FFirstDay = std::max(0, FFocusDay - 1);
  if (schedule) {
    const statistics::TOrganizationStandings standings(schedule->GetOrganization());
    for (const statistics::TStanding* standing : standings.ByGamesBehind()) {
      RCalendarLine& line = FLines.emplace_back();
      line.Component = standing->Component->GetId();
      line.IndentLevel = standing->IndentLevel();
      if (standing->Team()) {
        line.Row = CountRows();
        FTeamMap.push_back(line.Component);
      } else {
        const bool isDivision = standing->Component->GetKind() == storage::TComponentKind::Division;
        line.Kind = isDivision ? RCalendarLine::TKind::Division : RCalendarLine::TKind::Conference;
      }
    }
  }
  Invalidate();
}

void TCalendar::ReadLine(RCalendarLine& line) const {
  const storage::TTeam* team = GetRowTeam(line.Row);
  if (!team) {
    const storage::TBBComponent* heading = FSchedule->GetOrganization().FindComponent(line.Component);
    if (heading) line.Name = heading->GetName() + (heading->GetRecord().HasRules ? "(r)" : "");
    return;
  }
  line.Name = team->GetCity();
  line.Abbreviation = team->GetAbbreviation();
  line.Ballpark = platform::ToUpper(team->GetBallparkCode());
  line.Manager.clear();
  const storage::TTeamSchedule* defaults = FSchedule->GetTeamScheduleById(line.Component);
  if (defaults && defaults->Manager && defaults->Manager->GetMode() != storage::TManagerMode::Manual) {
    const storage::RManagerRecord& manager = defaults->Manager->GetDefinition();
    line.Manager = manager.FirstName + " " + manager.LastName;
  }
}

void TCalendar::SetDetailView(bool on) {
  FOptions.DetailView = on;
  FCells.clear();
}

void TCalendar::SetMarkedHighlights(std::uint32_t kinds) {
  FOptions.MarkedHighlights = kinds;
  FCells.clear();
}

storage::TTeam* TCalendar::GetRowTeam(int row) const {
  if (row < 0 || row >= CountRows()) return nullptr;
  return FSchedule->GetOrganization().FindTeam(FTeamMap[static_cast<std::size_t>(row)]);
}

int TCalendar::GetTeamRow(storage::TComponentId team) const {
  const auto found = std::ranges::find(FTeamMap, team);
  return found == FTeamMap.end() ? -1 : static_cast<int>(found - FTeamMap.begin());
}

const storage::TGame* TCalendar::GetCellGame(int row, int day) const {
  const storage::TTeam* team = GetRowTeam(row);
  return team ? FSchedule->GetTeamGame(team->GetId(), day) : nullptr;
}

const RCalendarCell& TCalendar::GetCell(int row, int day) const {
  // A day that can't be read stays an empty cell, and isn't tried again at each painting.
  const auto [place, isNew] = FCells.try_emplace({row, day});
  if (const storage::TTeam* team = isNew ? GetRowTeam(row) : nullptr) {
    RCellOptions options = FOptions;
    options.HasFile = [this](const std::string& file) { return HasFile(file); };
    place->second = MakeCalendarCell(*FSchedule, team->GetId(), day, options);
  }
  return place->second;
}

bool TCalendar::HasFile(std::string_view pattern) const {
  if (!FSchedule) return false;
  if (!FFiles) FFiles = FSchedule->GetOrganization().GetFiles().Find("*.*");
  if (pattern.find_first_of("?*") == std::string_view::npos) {
    return std::ranges::binary_search(*FFiles, platform::ToUpper(pattern));
  }
  return std::ranges::any_of(*FFiles, [&](const std::string& file) { return platform::MatchesPattern(file, pattern); });
}

void TCalendar::HScrollBy(int days) {
  if (FSchedule) FFirstDay = std::max(0, FFirstDay + days);
}

void TCalendar::HScrollDayLeft(int day) {
  if (!IsDayVisible(day)) HScrollBy(day - FFirstDay);
}

void TCalendar::HScrollMakeDayVisible(int day) {
  HScrollBy(std::clamp(FFirstDay, day - GetDaysVisible() + 1, day) - FFirstDay);
}

void TCalendar::HScrollToEnd() {
  if (FSchedule) HScrollBy(FSchedule->GetSeasonLength() - GetDaysVisible() - FFirstDay);
}

void TCalendar::HScrollMonthBack() {
  if (FSchedule) HScrollBy(-FSchedule->GetDate(FFirstDay - 1).Day);
}

void TCalendar::HScrollMonthOn() {
  if (!FSchedule) return;
  const storage::RDate first = FSchedule->GetDate(FFirstDay);
  HScrollBy(storage::DaysInMonth(first.Month, first.Year) - first.Day + 1);
}

void TCalendar::SetFocus(int row, int day) {
  if (!FSchedule) return;
  FFocusRow = std::max(0, std::min(row, CountRows() - 1));
  FFocusDay = std::max(0, day);
}

void TCalendar::InvalidateGame(storage::TComponentId team, int day) {
  const storage::TGame* game = FSchedule ? FSchedule->GetTeamGame(team, day) : nullptr;
  if (!game) return;
  FCells.erase({GetTeamRow(game->Home.Team), day});
  FCells.erase({GetTeamRow(game->Visitors.Team), day});
  if (IsFinal(game->GetGameState(1))) FFiles.reset();  // it may have left a boxscore
}

void TCalendar::Invalidate() {
  FCells.clear();
  FFiles.reset();
  for (RCalendarLine& line : FLines) ReadLine(line);
}

}  // namespace league
