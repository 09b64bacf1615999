#pragma once

#include <optional>
#include <string>
#include <vector>

#include "storage/season/BoxscoreFiles.h"

namespace storage {
class TSchedule;
}  // namespace storage

namespace league {

// Games that follow one another in the list, with the same home team and the same visitors.
struct tUnschSeriesElement {
  int First = 0, Count = 1;
  bool Contains(int game) const { return game >= First && game < First + Count; }
};

// Days in a row on which neither of two teams plays.
struct tDateBlock {
  static constexpr int OpenEnded = 32767;  // the Count of the block that never ends
  int Day = 0, Count = 1;
};

using tUnschSeriesCollection = std::vector<tUnschSeriesElement>;  // by home team, visitors, date and time

// An organization's unscheduled games as the panel lists them, those that the user has selected, and the days on which
// their teams are free. It needs no window. The schedule outlives it, or is taken away first.
class TUnscheduledGames {
public:
  void Load(const storage::TSchedule* schedule);  // games that are still there stay selected

  const tUnschSeriesCollection& GetSeries() const { return FSeries; }
  const std::vector<tDateBlock>& GetDateBlocks() const { return FDateBlocks; }
  std::vector<std::string> GetGameLines() const;
  std::vector<std::string> GetSeriesLines() const;
  std::vector<std::string> GetDateLines() const;

  // The selection lies within one series: that of the first game that is new in it.
  void Select(std::vector<int> games);
  void SelectSeries(int series);
  const std::vector<int>& GetSelection() const { return FSelection; }
  std::vector<storage::TUnscheduledGameListElement> GetSelectedGames() const;

  int FindDates(int day) const;  // how many days are free from this one on

private:
  const storage::RGameReport& GetReport(int game) const { return FGames[static_cast<std::size_t>(game)].Report; }
  std::string GetLine(int game) const;
  void BuildSeries();
  void LoadDatesAvailable();

  const storage::TSchedule* FSchedule = nullptr;
  std::vector<storage::TUnscheduledGameListElement> FGames;
  tUnschSeriesCollection FSeries;
  std::vector<int> FSelection;  // ascending
  std::vector<tDateBlock> FDateBlocks;
  bool FAreAllDatesFree = false;
};

}  // namespace league
