#pragma once

#include <string>
#include <vector>

#include "reports/statistics/leaders/LeaderBoardStats.h"

namespace statistics {

struct RStatChoice {
  std::string Text;
  TStatId Id = TStatId::None;
};

void SortByText(std::vector<RStatChoice>& choices);  // alphabetically, in any letter case

enum class TSortListKind { Batting, Pitching, Relief, Fielding, Scoring, Summary, GameSummaries, Injuries = 43 };

// The report that is to be sorted.
struct RSortList {
  TSortListKind ListKind = TSortListKind::Batting;
  bool PlayerReport = false;      // its rows are players, not teams
  bool OfferName = false;         // it is about one team: the players' names, or the opponents' figures
  bool ShowRange = false;         // of fielders
  bool ShowCatcherStats = false;  // of fielders
};

// What it can be sorted by, in alphabetical order. "DEFAULT" stands for no statistic.
std::vector<RStatChoice> GetSortChoices(const RSortList& list);

}  // namespace statistics
