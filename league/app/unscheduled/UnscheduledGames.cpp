#include "league/app/unscheduled/UnscheduledGames.h"

#include <algorithm>
#include <cstdio>
#include <numeric>

#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace league {

namespace {

std::string FormatTimeOfDay(const storage::RTime& time) {
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d", time.Hour, time.Minute);
  return text;
}

}  // namespace

void TUnscheduledGames::Load(const storage::TSchedule* schedule) {
  const std::vector<storage::TUnscheduledGameListElement> selected = GetSelectedGames();
  FGames = schedule ? storage::CreateUnscheduledGameList(schedule->GetOrganization()) : decltype(FGames)();
  FSchedule = schedule;
  FSelection.clear();
  BuildSeries();
  std::vector<int> still;
  for (int game = 0; game < std::ssize(FGames); ++game) {
    const std::string& file = FGames[static_cast<std::size_t>(game)].File;
    if (std::ranges::count(selected, file, &storage::TUnscheduledGameListElement::File) > 0) still.push_back(game);
  }
  Select(std::move(still));
}

// The games come by date and time, so those of the same two teams keep that order.
void TUnscheduledGames::BuildSeries() {
  const auto getTeams = [this](int game) { return std::pair(GetReport(game).HomeTeam, GetReport(game).VisitingTeam); };
  FSeries.clear();
  for (int game = 0; game < std::ssize(FGames); ++game) {
    if (game > 0 && getTeams(game) == getTeams(game - 1)) {
      ++FSeries.back().Count;
    } else {
      FSeries.push_back({game});
    }
  }
  std::ranges::stable_sort(FSeries, {}, [&](const tUnschSeriesElement& series) { return getTeams(series.First); });
}

void TUnscheduledGames::Select(std::vector<int> games) {
  std::ranges::sort(games);
  const auto added =
      std::ranges::find_if(games, [&](int game) { return !std::ranges::binary_search(FSelection, game); });
  if (added != games.end()) {
    const auto series = *std::ranges::find_if(FSeries, [&](const auto& other) { return other.Contains(*added); });
    std::erase_if(games, [&](int game) { return !series.Contains(game); });
  }
  FSelection = std::move(games);
  LoadDatesAvailable();
}

void TUnscheduledGames::SelectSeries(int series) {
  const tUnschSeriesElement& chosen = FSeries.at(static_cast<std::size_t>(series));
  FSelection.resize(static_cast<std::size_t>(chosen.Count));
  std::iota(FSelection.begin(), FSelection.end(), chosen.First);
  LoadDatesAvailable();
}

std::vector<storage::TUnscheduledGameListElement> TUnscheduledGames::GetSelectedGames() const {
  std::vector<storage::TUnscheduledGameListElement> games;
  for (const int game : FSelection) games.push_back(FGames[static_cast<std::size_t>(game)]);
  return games;
}

void TUnscheduledGames::LoadDatesAvailable() {
  FDateBlocks.clear();
  FAreAllDatesFree = false;
  if (FSelection.empty()) return;
  const storage::RGameReport& game = GetReport(FSelection.front());
  const auto isBusy = [&](int day) {
    return FSchedule->GetTeamGame(game.HomeTeam, day) || FSchedule->GetTeamGame(game.VisitingTeam, day);
  };
  const int length = std::max(FSchedule->GetLength(game.HomeTeam), FSchedule->GetLength(game.VisitingTeam));
  FAreAllDatesFree = length == 1 && !isBusy(0);

  // The day behind their last game begins the last block.
  const int first = FSchedule->GetCurrentDay();
  for (int day = first; day <= std::max(first, length); ++day) {
    if (isBusy(day)) continue;
    if (day > first && !isBusy(day - 1)) {
      ++FDateBlocks.back().Count;
    } else {
      FDateBlocks.push_back({day});
    }
  }
  FDateBlocks.back().Count = tDateBlock::OpenEnded;
}

int TUnscheduledGames::FindDates(int day) const {
  for (const tDateBlock& block : FDateBlocks) {
    if (day >= block.Day && day < block.Day + block.Count) return block.Day + block.Count - day;
  }
  return 0;
}

std::string TUnscheduledGames::GetLine(int game) const {
  const storage::RGameReport& report = GetReport(game);
  const auto getName = [this](storage::TComponentId id) {
    const storage::TTeam* team = FSchedule->GetOrganization().FindTeam(id);
    return team ? team->GetFullName() : "????????";
  };
  return storage::DateText(report.Result.StartDate) + " " + FormatTimeOfDay(report.Result.StartTime) + "   " +
         getName(report.VisitingTeam) + " at " + getName(report.HomeTeam);
}

std::vector<std::string> TUnscheduledGames::GetGameLines() const {
  std::vector<std::string> lines;
  for (int game = 0; game < std::ssize(FGames); ++game) lines.push_back(GetLine(game));
  return lines;
}

std::vector<std::string> TUnscheduledGames::GetSeriesLines() const {
  std::vector<std::string> lines;
  for (const auto& [first, count] : FSeries) {
    lines.push_back(GetLine(first) + "  -  " + std::to_string(count) + (count == 1 ? " game" : " games"));
  }
  return lines;
}

std::vector<std::string> TUnscheduledGames::GetDateLines() const {
  if (FAreAllDatesFree) return {"All Dates are available."};
  const auto getDate = [this](int day) { return storage::MonthDayYearText(FSchedule->GetDate(day), true); };
  std::vector<std::string> lines;
  for (const auto& [day, count] : FDateBlocks) {
    constexpr std::size_t CountWidth = 5;
    const bool isOpen = count == tDateBlock::OpenEnded;
    std::string line = isOpen ? "" : std::to_string(count);
    line.insert(0, CountWidth - line.size(), ' ');
    line += "  " + getDate(day);
    if (count > 1) line += " to " + (isOpen ? "End of Season" : getDate(day + count - 1));
    lines.push_back(line);
  }
  return lines;
}

}  // namespace league
