#include "league/season/schedules/ScheduleMending.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "league/season/schedules/ScheduleLimits.h"
#include "league/season/schedules/SchedulePhase.h"

namespace season {

using storage::TComponentId;
using storage::TGameKind;

namespace {

class TMeetingsMender {
public:
  TMeetingsMender(TScheduleDraft& draft, const RGenerateOptions& options, platform::TRandom& random)
      : FDraft(draft), FOptions(options), FRandom(random) {
    for (int day = 0; day < draft.GetLength(); ++day) {
      for (const TScheduleDraft::RGame& game : draft.GetGames(day)) {
        RHosted& hosted = FHosted[{game.Home, game.Visitors}];
        hosted.Games += CountGames(game.Kind);
        hosted.Days.push_back(day);
      }
    }
  }

  // A game too many goes where the pair plays more often, a missing one comes to the other place.
  void Settle(const RMeetings& pair) {
    const TVisit atFirst{pair.First, pair.Second}, atSecond{pair.Second, pair.First};
    const int &first = FHosted[atFirst].Games, &second = FHosted[atSecond].Games;
    while (first + second > pair.Games) RemoveGame(first > second ? atFirst : atSecond);
    while (first + second < pair.Games) AddGame(first <= second ? atFirst : atSecond);
  }

  // Each phase may have an odd game, and all of them may have given it to the same park. Then the last series changes
  // places.
  void SharePark(const RMeetings& pair) {
    constexpr int MostMore = 1;
    TVisit visit{pair.First, pair.Second}, other{pair.Second, pair.First};
    if (FHosted[visit].Games < FHosted[other].Games) std::swap(visit, other);
    RHosted &more = FHosted[visit], &fewer = FHosted[other];
    while (more.Games - fewer.Games > MostMore) {
      const std::vector<int> series = FindLastSeries(visit);
      int games = 0;
      for (const int day : series) games += CountGames(FDraft.Find(visit.first, day)->Kind);
      if (games == 0 || games >= more.Games - fewer.Games) return;
      for (const int day : series) {
        TScheduleDraft::RGame& game = *FDraft.Find(visit.first, day);
        std::swap(game.Home, game.Visitors);
      }
      more.Days.resize(more.Days.size() - series.size());
      more.Games -= games;
      fewer.Games += games;
    }
  }

  // Each visit that is owed becomes a series; the one that can begin soonest comes first.
  void PlaceOwedGames(int firstDay) {
    std::map<TComponentId, int> freeFrom;
    for (int day = 0; day < FDraft.GetLength(); ++day) {
      for (const auto& game : FDraft.GetGames(day)) freeFrom[game.Home] = freeFrom[game.Visitors] = day + 1;
    }
    const auto getStart = [&](const auto& owed) {
      return std::max({firstDay, freeFrom[owed.first.first], freeFrom[owed.first.second]});
    };
    while (!FOwed.empty()) {
      const auto next = std::ranges::min_element(FOwed, {}, getStart);
      const auto [home, visitors] = next->first;
      const int start = getStart(*next), end = start + next->second;
      for (int day = start; day < end; ++day) FDraft.Add(day, {home, visitors, DrawKind(day)});
      freeFrom[home] = freeFrom[visitors] = end;
      FOwed.erase(next);
    }
  }

private:
  using TVisit = std::pair<TComponentId, TComponentId>;  // the home team, the visitors
  struct RHosted {
    int Games = 0;
    std::vector<int> Days;
  };

  std::vector<int> FindLastSeries(const TVisit& visit) {
    const std::vector<int>& days = FHosted[visit].Days;
    auto first = days.end();
    while (first != days.begin() && (first == days.end() || *(first - 1) == *first - 1)) --first;
    return {first, days.end()};
  }

  TGameKind DrawKind(int day) { return DrawGameKind(FOptions, FDraft.IsWeekend(day, false), FRandom); }

  bool IsDoubleheader(TComponentId team, int day) {
    const TScheduleDraft::RGame* game = FDraft.Find(team, day);
    return game && game->Kind == TGameKind::DoubleHeader;
  }

  void RemoveGame(const TVisit& visit) {
    RHosted& hosted = FHosted[visit];
    --hosted.Games;
    for (auto day = hosted.Days.rbegin(); day != hosted.Days.rend(); ++day) {
      if (!IsDoubleheader(visit.first, *day)) continue;
      FDraft.Find(visit.first, *day)->Kind = DrawKind(*day);
      return;
    }
    FDraft.Remove(visit.first, hosted.Days.back());
    hosted.Days.pop_back();
  }

  void AddGame(const TVisit& visit) {
    ++FHosted[visit].Games;
    if (FOptions.NoDoubleheaders || !AddSecondGame(visit)) ++FOwed[visit];
  }

  // Nobody gets doubleheaders on two days running by this.
  bool AddSecondGame(const TVisit& visit) {
    const std::vector<int>& days = FHosted[visit].Days;
    const auto fits = [&](int day) {
      return std::ranges::none_of(std::array{day - 1, day, day + 1}, [&](int near) {
        return IsDoubleheader(visit.first, near) || IsDoubleheader(visit.second, near);
      });
    };
    const auto day = std::find_if(days.rbegin(), days.rend(), fits);
    if (day == days.rend()) return false;
    FDraft.Find(visit.first, *day)->Kind = TGameKind::DoubleHeader;
    return true;
  }

  TScheduleDraft& FDraft;
  const RGenerateOptions& FOptions;
  platform::TRandom& FRandom;
  std::map<TVisit, RHosted> FHosted;
  std::map<TVisit, int> FOwed;
};

std::set<TComponentId> FindTeamsToPutOff(const TScheduleDraft& draft, int firstDay, int days) {
  std::set<TComponentId> teams;
  for (std::size_t known = 0;; known = teams.size()) {
    for (int day = firstDay; day < draft.GetLength(); ++day) {
      for (const TScheduleDraft::RGame& game : draft.GetGames(day)) {
        if (day < firstDay + days || teams.contains(game.Home) || teams.contains(game.Visitors)) {
          teams.insert({game.Home, game.Visitors});
        }
      }
    }
    if (teams.size() == known) return teams;
  }
}

}  // namespace

void SettleMeetings(TScheduleDraft& draft, const std::vector<RMeetings>& wanted, int firstDay,
                    const RGenerateOptions& options, platform::TRandom& random) {
  TMeetingsMender mender(draft, options, random);
  for (const RMeetings& pair : wanted) {
    mender.Settle(pair);
    mender.SharePark(pair);
  }
  mender.PlaceOwedGames(firstDay);
}

void KeepDaysFree(TScheduleDraft& draft, int firstDay, int days) {
  const std::set<TComponentId> teams = FindTeamsToPutOff(draft, firstDay, days);
  for (int day = draft.GetLength() - 1; day >= firstDay; --day) {
    for (TScheduleDraft::RGame game : std::vector(draft.GetGames(day))) {
      if (!teams.contains(game.Home)) continue;
      draft.Remove(game.Home, day);
      if (game.Kind == TGameKind::Night && draft.IsWeekend(day + days, false)) game.Kind = TGameKind::Day;
      draft.Add(day + days, game);
    }
  }
}

}  // namespace season
