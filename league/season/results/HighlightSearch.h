#pragma once

#include <set>
#include <string>
#include <vector>

#include "league/season/results/HighlightOptions.h"
#include "storage/season/Schedule.h"

namespace season {

struct RHighlightSearch {
  THighlightSet Kinds = 0;
  std::set<storage::TComponentId> Teams;
};

// A game that was found. It is a copy: the season may go on meanwhile.
struct RHighlightGame {
  struct RSide {
    storage::TComponentId Team = storage::TComponentId::None;
    int Runs = 0;
    THighlightSet Highlights = 0;  // of those that were searched
  };

  int Day = 0, GameOfDay = 1, Innings = 0;
  RSide Home, Visitors;
};

// The games in which one of the teams had one of the highlights itself: by day, then by home team.
std::vector<RHighlightGame> FindHighlights(const storage::TSchedule& schedule, const RHighlightSearch& search);

std::string GetHighlightTitles(THighlightSet kinds);  // "CG, SHO"

}  // namespace season
