#pragma once

#include <array>
#include <vector>

#include "editor/leagues/Model.h"
#include "editor/scouts/UserGM.h"

namespace editor {

// He batted in many more games than he fielded.
bool IsMostlyDesignatedHitter(const TPlayer& player);

// How badly a roster needs another man of each position group, in the eyes of one general manager.
class TTeamNeeds {
public:
  static constexpr int MostUrgent = 0, NoNeed = 12;

  TTeamNeeds(const std::vector<const TPlayer*>& roster, const RGMPolicy& policy, int seasonGames);

  int GetLevel(int group) const { return FLevels.at(static_cast<std::size_t>(group)); }
  bool HasDesignatedHitter() const { return FHasDesignatedHitter; }
  bool IsStarterUrgent() const { return FIsStarterUrgent; }

private:
  struct RGroup {
    int Count = 0;
    int Work = 0;  // plate appearances, or outs pitched
  };

  int PositionNeed(int group, double appearancesPerGame) const;
  int CatcherNeed(double appearancesPerGame) const;
  int PitchingNeed(int group, double inningsPerGame);

  int FRosterSize, FGames;
  std::array<RGroup, storage::group::ReliefPitcher + 1> FGroups{};
  std::array<int, storage::group::ReliefPitcher + 1> FLevels{};
  bool FHasDesignatedHitter = false, FIsStarterUrgent = false;
};

}  // namespace editor
