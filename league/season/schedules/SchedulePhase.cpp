#include "league/season/schedules/SchedulePhase.h"

#include <algorithm>
#include <utility>

#include "storage/teams/Organization.h"

namespace season {

using storage::TGameKind;

namespace {

// Series with days to spare take a long round or a short one; the others always fit their days.
struct RLength {
  int Games, ShortRound, LongRound;
};

constexpr RLength GetLength(TSeries series) {
  switch (series) {
    case TSeries::Professional: return {4, 3, 4};
    case TSeries::Three: return {3, 3, 4};
    case TSeries::Four: return {4, 4, 5};
    case TSeries::Five: return {5, 5, 6};
    case TSeries::Two: return {2, 2, 3};
    case TSeries::OnlyThree: return {3, 3, 3};
    case TSeries::OnlyFour: return {4, 4, 4};
    case TSeries::OnlyFive: return {5, 5, 5};
    case TSeries::Single: return {1, 1, 2};
  }
  return {};
}

constexpr bool HasDaysToSpare(TSeries series) {
  return series >= TSeries::Three && series <= TSeries::Two;
}

std::size_t Index(int number) {
  return static_cast<std::size_t>(number);
}

}  // namespace

TGameKind DrawGameKind(const RGenerateOptions& options, bool isWeekend, platform::TRandom& random) {
  return options.DayGamesOnly || isWeekend || random.Draw(3) == 0 ? TGameKind::Day : TGameKind::Night;
}

TPairGames::TPairGames(std::vector<storage::TComponentId> teams)
    : FTeams(std::move(teams)), FGames(FTeams.size() * FTeams.size()) {}

int& TPairGames::At(int home, int visitors) {
  return FGames.at(Index(home) * FTeams.size() + Index(visitors));
}

void TPairGames::SetGroupPairGames(const std::vector<storage::TBBComponent*>& teams, int games, TOddGame odd) {
  std::vector<int> places;
  for (const storage::TBBComponent* team : teams) {
    places.push_back(static_cast<int>(std::ranges::find(FTeams, team->GetId()) - FTeams.begin()));
  }
  for (std::size_t later = 0; later < places.size(); ++later) {
    for (std::size_t earlier = 0; earlier < later; ++earlier) {
      const bool atEarlier = ((later - earlier) % 2 != 0) == (odd == TOddGame::FirstAtEarlier);
      At(places[earlier], places[later]) = games / 2 + (atEarlier ? games % 2 : 0);
      At(places[later], places[earlier]) = games / 2 + (atEarlier ? 0 : games % 2);
    }
  }
}

TSchedulePhase::TSchedulePhase(const RGenerateOptions& options, TScheduleDraft& draft, platform::TRandom& random,
                               RAllStarBreak& allStarBreak, TPairGames games, TRoundRobin rounds)
    : FOptions(options),
      FDraft(draft),
      FRandom(random),
      FBreak(allStarBreak),
      FGames(std::move(games)),
      FRounds(std::move(rounds)),
      FStreaks(FGames.GetTeams().size()),
      FLastSeries(FStreaks.size() * FStreaks.size()) {}

int TSchedulePhase::FillScheduleDays(int day, const RPhaseGames& games, bool noOffDays) {
  if (games.EachPair <= 0) return day;
  TScheduleType type = FOptions.ScheduleType;
  const std::size_t teams = FStreaks.size();
  if (!games.HasTwoGroups && (teams == 5 || (teams == 3 && type == TScheduleType::Professional))) {
    type = TScheduleType::ThreeGameSeries;
  }
  const RSeriesPlan plan = PlanSeries(type, games);
  FDay = day;
  FEachPair = games.EachPair;
  FIsOpening = games.IsOpening;
  FNoOffDays = noOffDays || plan.NoOffDays;
  FOwesBreak = FBreak.Length > 0;
  for (FCycle = 1; FCycle <= plan.Cycles; ++FCycle) {
    const bool wasLast = std::exchange(FIsLast, FCycle > plan.Cycles - 2);
    const TSeries series = FIsLast ? plan.LastSeries : plan.Series;
    if (FIsLast && !wasLast && series != plan.Series) FOwesDayOff = false;
    for (FRound = 1; FRound <= FRounds.GetRounds(); ++FRound) {
      if (FRound > 1 || FCycle % 2 == 0) {
        ++FCounter;
      } else {
        FCounter = FCycle % 4 == 1 ? 0 : 1;
      }
      FIsEnd = FCycle == plan.Cycles && FRound >= FRounds.GetRounds() - 1;
      PlayRound(series);
      FIsOpening = false;
      FRounds.RotateRoundRobin();
    }
  }
  return FDay;
}

void TSchedulePhase::PlayRound(TSeries series) {
  int days = KeepWeekendsBusy(series, GetRoundDays(series));
  if (MeetsBreak(days) && !TakeBreak(series)) return;

  const bool isProfessional = series == TSeries::Professional;
  FHasPlaced = false;
  if (isProfessional && FIsOpening) {
    days += PlaceSeriesGames();
  } else {
    const int extra = PlaceRoundSeries({.Length = isProfessional ? days : GetLength(series).Games,
                                        .StartsAtOnce = FDraft.IsWeekend(FDay, isProfessional),
                                        .IsProfessional = isProfessional});
    if (FOptions.NoDoubleheaders && FHasPlaced) days += extra;
  }

  if (FIsEnd) FNoOffDays = true;
  if (!FNoOffDays && FDay + days != FBreak.Day) {
    if (HasDaysToSpare(series) || series == TSeries::Single) {
      FFullRounds = 0;
    } else if (FFullRounds >= 2 && !FDraft.IsWeekend(FDay + days, false)) {
      ++days;
      FFullRounds = 0;
    }
  }
  if (FHasPlaced) FDay += days;
}

int TSchedulePhase::GetRoundDays(TSeries series) const {
  const auto teams = FStreaks.size();
  const auto [games, shortRound, longRound] = GetLength(series);
  switch (series) {
    case TSeries::Professional: return FIsOpening ? 5 : shortRound + FCounter % 2;
    case TSeries::Two: return FNoOffDays || teams == 7 ? shortRound : shortRound + std::max(0, FRound % 3 - 1);
    case TSeries::Single: {
      if (FNoOffDays || teams == 7 || teams == 9) return shortRound;
      const int roundsToDayOff = FEachPair == 3 ? 5 : 6;
      return FCounter % roundsToDayOff == roundsToDayOff - 1 ? longRound : shortRound;
    }
    default:
      if (FNoOffDays) return shortRound;
      return FIsOpening || (FCycle + FRound) % 2 != 0 ? longRound : shortRound;
  }
}

// A day off at the end of a round waits for the next round when it would fall on a weekend.
int TSchedulePhase::KeepWeekendsBusy(TSeries series, int days) {
  if (!HasDaysToSpare(series) || FNoOffDays || (series == TSeries::Two && FStreaks.size() == 7)) return days;
  const auto [games, shortRound, longRound] = GetLength(series);
  if (std::exchange(FOwesDayOff, false)) return longRound;
  if (days != longRound || !FDraft.IsWeekend(FDay + days - 1, true)) return days;
  FOwesDayOff = true;
  return shortRound;
}

bool TSchedulePhase::MeetsBreak(int days) const {
  if (FBreak.Length == 0 || FBreak.Day >= FDay + days) return false;
  return FBreak.IsPending || (FOwesBreak && FBreak.Day >= FDay);
}

// True when the round is still to be placed after the break.
bool TSchedulePhase::TakeBreak(TSeries series) {
  if (std::exchange(FBreak.IsPending, false)) FBreak.Day = FDay;
  const int daysLeft = FBreak.Day - FDay;
  const bool fitsTwo = series != TSeries::Five && series != TSeries::OnlyFive && series != TSeries::Single;
  const bool playsBefore = daysLeft > 2 || (daysLeft == 2 && fitsTwo);
  if (playsBefore) {
    PlaceRoundSeries(
        {.Length = daysLeft, .StartsAtOnce = daysLeft > 2 && FDraft.IsWeekend(FDay, false), .IsProfessional = false});
  }
  FDay = FBreak.Day + FBreak.Length;
  FOwesBreak = false;
  FFullRounds = 0;
  return !playsBefore;
}

// Gives the most games that a series was longer than its round.
int TSchedulePhase::PlaceRoundSeries(const RRound& round) {
  ++FFullRounds;
  int mostExtra = 0;
  for (const auto& [first, second] : FRounds.GetPairs()) {
    if (first == TRoundRobin::Nobody || second == TRoundRobin::Nobody) continue;
    const auto [home, visitors] = IsFirstAtHome(first, second) ? std::pair(first, second) : std::pair(second, first);
    const int left = FGames.At(home, visitors);
    int games = std::min(round.Length, left);
    if (round.IsProfessional) {
      int& last = FLastSeries[Index(home) * FStreaks.size() + Index(visitors)];
      const int longer = last == 3 ? 1 : last == 4 ? 0 : FRandom.Draw(2);
      games = std::min(3 + longer, games);
      if (round.Length == 4) last = games;
    }
    if (games < round.Length) FFullRounds = 0;
    const int start = round.StartsAtOnce ? FDay : FDay + round.Length - games;
    for (int game = 0; game < games; ++game) Add(start + game, home, visitors);
    const int extra = FIsLast ? std::min(left - games, round.Length) : 0;
    AddExtraGames(round, home, visitors, extra);
    mostExtra = std::max(mostExtra, extra);
    CountSeries(home, visitors, games + extra);
  }
  return mostExtra;
}

// Where the games that are left decide nothing, the team that was away more often stays at home.
bool TSchedulePhase::IsFirstAtHome(int first, int second) {
  const int atFirst = FGames.At(first, second), atSecond = FGames.At(second, first);
  if (atFirst == 0) return false;
  if (atSecond == 0 || atSecond < atFirst) return true;
  int& firstStreak = FStreaks[Index(first)];
  int& secondStreak = FStreaks[Index(second)];
  const bool isEven = atFirst == atSecond;
  if (isEven && firstStreak <= 2 && (firstStreak < 0 || firstStreak + secondStreak >= 0)) return true;
  ++secondStreak;
  return false;
}

void TSchedulePhase::AddExtraGames(const RRound& round, int home, int visitors, int games) {
  for (int game = 0; game < games; ++game) {
    if (FOptions.NoDoubleheaders) {
      Add(FDay + round.Length + game, home, visitors);
      continue;
    }
    const int day = round.StartsAtOnce ? FDay + game : FDay + round.Length - 1 - game;
    if (TScheduleDraft::RGame* first = FDraft.Find(FGames.GetTeams()[Index(home)], day)) {
      first->Kind = TGameKind::DoubleHeader;
    } else {
      Add(day, home, visitors);  // a short series has left the day free
    }
  }
}

// The first round of a professional season takes five days, with a day off after most openers. Gives the days that it
// takes beyond these.
int TSchedulePhase::PlaceSeriesGames() {
  int moreDays = 0;
  bool isFirst = true;
  for (const auto& [home, visitors] : FRounds.GetPairs()) {
    if (home == TRoundRobin::Nobody || visitors == TRoundRobin::Nobody) continue;
    const bool isLate = !std::exchange(isFirst, false) && FRandom.Draw(2) == 1;
    const int left = FGames.At(home, visitors);
    const int games = FIsLast && (left == 4 || left == 5) ? left : std::min(left, 3);
    constexpr int early[] = {0, 2, 3, 4, 5}, lateOfFour[] = {1, 3, 4, 2}, lateOfFive[] = {1, 3, 4, 6, 5};
    const int* days = !isLate ? early : games == 5 ? lateOfFive : lateOfFour;
    const auto& teams = FGames.GetTeams();
    for (int game = 0; game < games; ++game) {
      FDraft.Add(FDay + days[game], {teams[Index(home)], teams[Index(visitors)], TGameKind::Day});
    }
    if (games == 5) moreDays = 2;
    CountSeries(home, visitors, games);
  }
  return moreDays;
}

void TSchedulePhase::Add(int day, int home, int visitors) {
  const auto& teams = FGames.GetTeams();
  const TGameKind kind = DrawGameKind(FOptions, FDraft.IsWeekend(day, false), FRandom);
  FDraft.Add(day, {teams[Index(home)], teams[Index(visitors)], kind});
}

void TSchedulePhase::CountSeries(int home, int visitors, int games) {
  FGames.At(home, visitors) -= games;
  if (games > 0) FHasPlaced = true;
  ++FStreaks[Index(home)];
  int& streak = FStreaks[Index(visitors)];
  streak = streak <= 0 ? streak - 1 : 0;
}

}  // namespace season
