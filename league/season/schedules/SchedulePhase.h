#pragma once

#include <vector>

#include "league/season/schedules/RoundRobin.h"
#include "league/season/schedules/ScheduleDraft.h"
#include "league/season/schedules/SeriesPlan.h"

namespace season {

// The games that the teams of one phase still have to play, for each pair of home team and visitors. Teams are numbered
// by their places in the phase's list.
class TPairGames {
public:
  explicit TPairGames(std::vector<storage::TComponentId> teams);

  const std::vector<storage::TComponentId>& GetTeams() const { return FTeams; }

  // Sets this many games between each two of these teams, half of them in each park. Odd games take turns between the
  // park of the team that is earlier in the list and that of the later one.
  enum class TOddGame { FirstAtEarlier, FirstAtLater };
  void SetGroupPairGames(const std::vector<storage::TBBComponent*>& teams, int games, TOddGame odd);

  int& At(int home, int visitors);

private:
  std::vector<storage::TComponentId> FTeams;
  std::vector<int> FGames;
};

// The break in mid-season. The first phase that reaches it fixes its day; the other phases keep to that day.
struct RAllStarBreak {
  int Day = 0;
  int Length = 0;  // 0: none
  bool IsPending = true;
};

// A day game on weekends and with DayGamesOnly; otherwise a night game two times in three.
storage::TGameKind DrawGameKind(const RGenerateOptions& options, bool isWeekend, platform::TRandom& random);

// Places the games of one phase, round by round. A few may find no place, or be placed twice.
class TSchedulePhase {
public:
  // All but the games are shared by the phases of a season, and outlive them.
  TSchedulePhase(const RGenerateOptions& options, TScheduleDraft& draft, platform::TRandom& random,
                 RAllStarBreak& allStarBreak, TPairGames games, TRoundRobin rounds);

  // Places the rounds from this day on. Returns the day after the last one.
  int FillScheduleDays(int day, const RPhaseGames& games, bool noOffDays);

private:
  struct RRound {
    int Length;  // in games; the longest series
    bool StartsAtOnce;
    bool IsProfessional;
  };

  void PlayRound(TSeries series);
  int GetRoundDays(TSeries series) const;
  int KeepWeekendsBusy(TSeries series, int days);
  bool MeetsBreak(int days) const;
  bool TakeBreak(TSeries series);
  int PlaceRoundSeries(const RRound& round);
  int PlaceSeriesGames();
  void AddExtraGames(const RRound& round, int home, int visitors, int games);
  bool IsFirstAtHome(int first, int second);
  void Add(int day, int home, int visitors);
  void CountSeries(int home, int visitors, int games);

  const RGenerateOptions& FOptions;
  TScheduleDraft& FDraft;
  platform::TRandom& FRandom;
  RAllStarBreak& FBreak;
  TPairGames FGames;
  TRoundRobin FRounds;

  std::vector<int> FStreaks;     // of each team: above 0 series at home, below 0 away
  std::vector<int> FLastSeries;  // of each pair, when there were four days for it

  int FDay = 0;
  int FEachPair = 0;
  int FCycle = 0, FRound = 0, FCounter = 0;
  int FFullRounds = 0;  // in a row, without a day off
  bool FIsOpening = false, FIsLast = false, FIsEnd = false, FNoOffDays = false, FOwesBreak = false, FOwesDayOff = false;
  bool FHasPlaced = false;
};

}  // namespace season
