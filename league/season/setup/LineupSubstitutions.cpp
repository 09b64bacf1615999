#include "league/season/setup/LineupSubstitutions.h"

#include <bitset>
#include <functional>

#include "league/season/setup/BattingOrder.h"
#include "storage/teams/Organization.h"

namespace season {

namespace {

using storage::TCondition;
using storage::TLineup;
using storage::TPlayerSortKey;
using storage::TPosition;
using enum storage::TPosition;

// The positions that are hardest to fill come first.
constexpr TPosition FillOrder[] = {Catcher,     ThirdBase,  SecondBase, Shortstop,
                                   CenterField, RightField, LeftField,  FirstBase};
constexpr TPosition BatterPositions[] = {Catcher,   FirstBase,   SecondBase, ThirdBase,       Shortstop,
                                         LeftField, CenterField, RightField, DesignatedHitter};

// A player who fielded in fewer games than these is no regular, and may be platooned.
int GetRegularsGames(TPosition position) {
  constexpr int games[] = {100, 140, 120, 120, 125, 130, 130, 130};
  return games[ToInt(position) - ToInt(Catcher)];
}

bool HasRestedEnough(const RAthlete& pitcher) {
  const storage::RConditionRecord& condition = *pitcher.Condition;
  const int injuryRating = pitcher.GetCard().InjuryRating;
  if (injuryRating == 0 || condition.DaysOfRest >= 4) return true;
  const int shortfall = static_cast<std::int8_t>(condition.Pitcher.BattersLimit) - condition.Pitcher.Readiness;
  return injuryRating == 1 && condition.DaysOfRest >= 3 && shortfall < 3;
}

// The longer he has played every day, the more of an everyday player he has to be.
bool CanPlayOn(const RAthlete& fielder) {
  const int inARow = fielder.Condition->ConsecutiveGames;
  const auto& usage = fielder.Condition->Fielder;
  const auto reaches = [&](int percent) { return usage.ExpectedUsage >= 10 * percent && usage.PlayingTime >= percent; };
  if (inARow < 5 || reaches(98)) return true;
  if ((inARow > 7 && !reaches(90)) || (inARow > 11 && !reaches(95))) return false;
  return usage.ActualUsage < usage.ExpectedUsage / 100.0 * usage.PlayingTime;
}

bool IsFielder(const RAthlete& athlete) {
  const auto isHis = [&](TPosition position) { return athlete.IsAtHome(position); };
  return std::ranges::any_of(FillOrder, isHis) || athlete.GetRating(FirstBase) != 0 ||
         athlete.GetRating(LeftField) != 0;
}

// At a pinch one infielder stands in for another.
bool CanHelpOut(const RAthlete& fielder, TPosition position) {
  const bool playsInTheMiddle = fielder.GetRating(SecondBase) != 0 || fielder.GetRating(Shortstop) != 0;
  return fielder.GetRating(position) != 0 || (position >= SecondBase && position <= Shortstop && playsInTheMiddle);
}

class TLineupChecker {
public:
  TLineupChecker(const storage::TTeam& team, const storage::TPlayerStatusCollection& statuses,
                 const RLineupCheck& check, platform::TRandom& random, const TLineup& lineup)
      : FCheck(check), FRandom(random) {
    FLineup.FillFrom(lineup, check.DesignatedHitter, true);
    const std::vector<const storage::TPlayer*> players = team.GetRosterPlayers();
    for (std::size_t i = 0; i < std::min(players.size(), statuses.size()); ++i) {
      if (players[i] && statuses[i] && statuses[i]->Condition)
        FRoster.push_back({players[i], &*statuses[i]->Condition});
    }
  }

  // None: the lineup is good as it is.
  std::optional<TLineup> Run() {
    KeepFitPlayers();
    if (FCheck.OnlyPitcher && FStarters[Pitcher]) return {};
    const bool hasGivenPositions = !FCheck.OnlyPitcher && GivePositions();
    const bool needsBatters = !FCheck.OnlyPitcher && std::ranges::any_of(BatterPositions, GetIsOpen());
    if (FStarters[Pitcher] && !needsBatters) return hasGivenPositions ? std::optional(FLineup) : std::nullopt;

    if (!FStarters[Pitcher]) ChoosePitcher();
    if (needsBatters) {
      const bool keepsOrder = HasOnlyGaps();
      ChooseBatters();
      keepsOrder ? FillGaps() : BuildBattingOrder(FStarters, FCheck.DesignatedHitter, FLineup);
    } else if (FStarters[Pitcher]) {
      Place(GetPitchersSlot(), *FStarters[Pitcher]);
    }
    return FLineup;
  }

private:
  using enum TCondition;
  using TTest = std::function<bool(const RAthlete&)>;
  enum class TNeed { Usual, Pressing, Desperate };

  int GetSlotCount() const { return FCheck.DesignatedHitter ? 10 : 9; }
  bool IsOpen(TPosition position) const {
    return !FStarters[position] && (position != DesignatedHitter || FCheck.DesignatedHitter);
  }
  std::function<bool(TPosition)> GetIsOpen() const { return std::bind_front(&TLineupChecker::IsOpen, this); }
  bool NeedsFielder() const { return std::ranges::any_of(FillOrder, GetIsOpen()); }

  bool IsPaused(TCondition condition) const {
    return condition != Itchy && (FCheck.PauseConditions >> static_cast<unsigned>(condition) & 1) != 0;
  }
  bool IsUsable(const RAthlete& athlete) const { return !athlete.IsOut() && !IsPaused(athlete.Condition->Condition); }
  bool IsFit(const RAthlete& athlete) const { return IsUsable(athlete) && !athlete.Is({Tired, WornOut, Bushed}); }

  // None: nobody is there, or he has left the team.
  const RAthlete* FindInSlot(int slot) const {
    const auto found = std::ranges::find(FRoster, FLineup.GetSlot(slot).Player,
                                         [](const RAthlete& athlete) { return athlete.Player->GetId(); });
    return found == FRoster.end() ? nullptr : &*found;
  }

  const RAthlete* FindFit(int slot) const {
    const RAthlete* athlete = FindInSlot(slot);
    return athlete && IsFit(*athlete) && !FStarters.Has(*athlete) ? athlete : nullptr;
  }

  // The first of the list who doesn't start yet and passes a test. The tests are tried one after the other.
  const RAthlete* Pick(const TAthletes& list, std::initializer_list<TTest> tests) const {
    for (const TTest& test : tests) {
      const auto isFree = [&](const RAthlete& athlete) { return !FStarters.Has(athlete) && test(athlete); };
      if (const RAthlete* found = FindFirst(list, isFree)) return found;
    }
    return nullptr;
  }
  static TTest In(TCondition condition) {
    return [=](const RAthlete& athlete) { return athlete.Is({condition}); };
  }
  static bool Anybody(const RAthlete&) { return true; }
  static bool IsFresh(const RAthlete& fielder) { return fielder.Is({Ready, Itchy}); }

  TAthletes GetCandidates(const TTest& test, const storage::TPlayerSortKeys& keys) const {
    TAthletes list;
    for (const RAthlete& athlete : FRoster) {
      if (IsUsable(athlete) && !FLineup.IsListed(athlete.Player->GetId()) && test(athlete)) list.push_back(&athlete);
    }
    SortAthletes(list, keys);
    return list;
  }

  // When no candidate is left, anybody plays who isn't out.
  const RAthlete* PickLastResort(bool toPitch) const {
    TAthletes healthy;
    for (const RAthlete& athlete : FRoster) {
      if (!athlete.IsOut()) healthy.push_back(&athlete);
    }
    std::ranges::stable_partition(healthy, [this](const RAthlete* athlete) { return IsFit(*athlete); });
    const TTest isReliever = [](const RAthlete& athlete) {
      return athlete.Player->GetPitchingRole() != storage::TPitchingGrades::None && !athlete.IsAtHome(Pitcher);
    };
    const TTest isStarter = [](const RAthlete& athlete) { return athlete.IsAtHome(Pitcher); };
    return toPitch ? Pick(healthy, {isReliever, isStarter, Anybody}) : Pick(healthy, {IsFielder, isReliever, Anybody});
  }

  void KeepFitPlayers() {
    for (int slot = 1; slot <= GetSlotCount(); ++slot) {
      const TPosition position = FLineup.GetSlot(slot).Position;
      if (position != TPosition::None && IsOpen(position)) FStarters[position] = FindFit(slot);
      if (position != Pitcher || FStarters[Pitcher]) continue;
      FLineup.ClearSlot(slot);
      FPitchersSlot = slot;
    }
  }

  int GetPitchersSlot() const { return FPitchersSlot != 0 ? FPitchersSlot : GetLastFreeSlot(); }

  int GetLastFreeSlot() const {
    for (int slot = GetSlotCount(); slot > 0; --slot) {
      if (FLineup.GetSlot(slot).Player == storage::TPlayerId::None) return slot;
    }
    return GetSlotCount();
  }

  // Most of the order is there and fit. The others have left the team.
  bool HasOnlyGaps() const {
    int batters = 0;
    for (int slot = 1; slot <= GetSlotCount(); ++slot) {
      const RAthlete* batter = FindInSlot(slot);
      if (batter && !FStarters.Has(*batter)) return false;
      batters += batter != nullptr;
    }
    return 2 * batters > GetSlotCount();
  }

  void FillGaps() {
    for (int slot = 1; slot <= GetSlotCount(); ++slot) {
      const RAthlete* batter = FindInSlot(slot);
      batter ? Place(slot, *batter) : FLineup.ClearSlot(slot);
    }
    const auto isIn = [this](const RAthlete* athlete) { return FLineup.FindPlayerSlot(athlete->Player->GetId()) != 0; };
    if (FStarters[Pitcher] && !isIn(FStarters[Pitcher])) Place(GetPitchersSlot(), *FStarters[Pitcher]);
    for (const RAthlete* batter : FStarters.GetBatters()) {
      if (!isIn(batter)) Place(GetLastFreeSlot(), *batter);
    }
  }

  void Place(int slot, const RAthlete& athlete) {
    FLineup.SetSlot(slot, athlete.Player->GetId(), FStarters.GetPosition(athlete));
  }

  // Gives open positions to batters who have none. True when it gave one.
  bool GivePositions() {
    bool hasGiven = false;
    for (int slot = 1; slot <= GetSlotCount(); ++slot) {
      const RAthlete* batter = FLineup.GetSlot(slot).Position == TPosition::None ? FindFit(slot) : nullptr;
      const TPosition position = batter ? FindOpenPosition(*batter, slot) : TPosition::None;
      if (position == TPosition::None) continue;
      FStarters[position] = batter;
      FLineup.SetSlot(slot, batter->Player->GetId(), position);
      FIsOutfieldNew = FIsOutfieldNew || IsOutfield(position);
      hasGiven = true;
    }
    return hasGiven;
  }

  TPosition FindOpenPosition(const RAthlete& batter, int slot) const {
    if (IsOpen(Pitcher) && (slot == TLineup::SlotCount || batter.IsAtHome(Pitcher))) return Pitcher;
    for (const TPosition position : BatterPositions) {
      if (IsOpen(position) && batter.IsAtHome(position)) return position;
    }
    for (const TPosition position : BatterPositions) {
      if (IsOpen(position) && (batter.GetRating(position) != 0 || position == DesignatedHitter)) return position;
    }
    return TPosition::None;
  }

  void ChoosePitcher() {
    TAthletes list =
        GetCandidates([](const RAthlete& athlete) { return athlete.GetCard().StartingGrade != 0; },
                      {TPlayerSortKey::GamesStarted, TPlayerSortKey::OutsPitched, TPlayerSortKey::RatingInGroup});
    std::erase_if(list, [this](const RAthlete* athlete) { return FStarters.Has(*athlete); });
    const RAthlete* pitcher = nullptr;
    if (!list.empty()) {
      pitcher = FCheck.Durability == storage::TPitcherDurability::Century19 ? DrawPitcher(list) : PickPitcher(list);
    }
    FStarters[Pitcher] = pitcher ? pitcher : PickLastResort(true);
  }

  // A pitcher's chance goes by the games that he started in his season.
  const RAthlete* DrawPitcher(const TAthletes& list) {
    int starts = 0;
    for (const RAthlete* pitcher : list) starts += pitcher->GetSeason().Pitching.GamesStarted;
    if (FCheck.GameNumber == 1 || starts == 0) return list.front();
    int drawn = FRandom.Draw(starts);
    return FindFirst(list,
                     [&](const RAthlete& pitcher) { return (drawn -= pitcher.GetSeason().Pitching.GamesStarted) < 0; });
  }

  const RAthlete* PickPitcher(const TAthletes& list) {
    const auto isDue = [](TCondition one, TCondition other, int starts) -> TTest {
      return [=](const RAthlete& pitcher) {
        return pitcher.Is({one, other}) && HasRestedEnough(pitcher) &&
               pitcher.GetSeason().Pitching.GamesStarted >= starts;
      };
    };
    const RAthlete* pitcher = FRandom.Draw(5) == 0 ? Pick(list, {isDue(Itchy, Itchy, 6)}) : nullptr;
    const TTest isRested = [](const RAthlete& athlete) { return athlete.Is({Rested, Ready, Itchy}); };
    if (!pitcher) pitcher = Pick(list, {isDue(Rested, Itchy, 2), isDue(Ready, Ready, 2), isRested});
    if (!pitcher && !IsPaused(Tired)) pitcher = Pick(list, {In(Tired), In(Bushed), Anybody});
    return pitcher;
  }

  void ChooseBatters() {
    FFielders = GetCandidates(
        IsFielder, {TPlayerSortKey::FieldingGames, TPlayerSortKey::RatingInGroup, TPlayerSortKey::BattingAverage});
    for (const TPosition position : FillOrder) {
      if (!IsOpen(position)) continue;
      FStarters[position] = PickBackup(position);
      FIsOutfieldNew = FIsOutfieldNew || position == CenterField || position == RightField;
    }
    FillFromBench(TNeed::Usual);
    ShiftStarters();
    FillWithBestHitters();
    if (FStarters[DesignatedHitter]) LetBetterGloveField();
    if (FIsOutfieldNew) ArrangeOutfield();
  }

  // A fresh man whose position it is.
  const RAthlete* PickBackup(TPosition position) const {
    const TTest suits = [=](const RAthlete& fielder) { return fielder.IsAtHome(position) && IsFresh(fielder); };
    const RAthlete* backup = Pick(FFielders, {[&](const RAthlete& f) { return suits(f) && CanPlayOn(f); }, suits});
    const bool isPlatooned = backup && backup->GetCard().Bats == FCheck.PlatoonAgainst &&
                             backup->GetSeason().Batting.FieldingGames < GetRegularsGames(position);
    if (!isPlatooned) return backup;
    const RAthlete* partner =
        Pick(FFielders, {[&](const RAthlete& f) { return suits(f) && f.GetCard().Bats != FCheck.PlatoonAgainst; }});
    return partner ? partner : backup;
  }

  // Fills the open positions with players who are rated there, the freshest first.
  void FillFromBench(TNeed need) {
    const auto fill = [this](const std::function<bool(const RAthlete&, TPosition)>& test) {
      for (const TPosition position : FillOrder) {
        if (IsOpen(position))
          FStarters[position] = Pick(FFielders, {[&](const RAthlete& f) { return test(f, position); }});
      }
    };
    fill([](const RAthlete& f, TPosition at) { return f.GetRating(at) != 0 && f.Is({Rested, Ready, Itchy}); });
    fill([](const RAthlete& f, TPosition at) { return f.GetRating(at) != 0 && f.Is({Available}); });
    if (need == TNeed::Usual) return;
    fill([](const RAthlete& f, TPosition at) { return f.GetRating(at) != 0 && f.Is({Tired}); });
    if (need == TNeed::Pressing || IsPaused(Bushed)) return;
    fill([](const RAthlete& f, TPosition at) { return CanHelpOut(f, at) && !f.Is({Bushed, WornOut}); });
    fill([](const RAthlete& f, TPosition at) { return CanHelpOut(f, at) && f.Is({Bushed}); });
  }

  // A starter moves to an open position, and the bench may have somebody for his. After the first round each position
  // is given up only once, so this ends.
  void ShiftStarters() {
    std::bitset<ToInt(DesignatedHitter) + 1> givenUp;
    for (bool isFirstRound = true; NeedsFielder(); isFirstRound = false) {
      bool hasMoved = false;
      for (const TPosition open : BatterPositions) {
        if (open == DesignatedHitter || !IsOpen(open)) continue;
        const auto from = std::ranges::find_if(BatterPositions, [&](TPosition at) {
          return FStarters[at] && FStarters[at]->GetRating(open) != 0 && !(IsOutfield(at) && IsOutfield(open)) &&
                 (isFirstRound || !givenUp[static_cast<std::size_t>(at)]);
        });
        if (from == std::end(BatterPositions)) continue;
        std::swap(FStarters[open], FStarters[*from]);
        givenUp.set(static_cast<std::size_t>(*from));
        hasMoved = true;
        FillFromBench(isFirstRound ? TNeed::Pressing : TNeed::Desperate);
      }
      if (!hasMoved) return FillFromBench(TNeed::Desperate);
    }
  }

  // Fills what is still open without regard to ratings. The last reserve catcher is spared as long as possible.
  void FillWithBestHitters() {
    constexpr int enoughCatchers = 3;
    auto catchers = std::ranges::count_if(FFielders, [](const RAthlete* f) { return f->IsAtHome(Catcher); });
    SortAthletes(FFielders, {TPlayerSortKey::RunsCreated, TPlayerSortKey::SluggingAverage});
    for (const TPosition position : BatterPositions) {
      if (!IsOpen(position)) continue;
      TAthletes list = FFielders;
      if (catchers < enoughCatchers) std::erase_if(list, [](const RAthlete* f) { return f->IsAtHome(Catcher); });
      const RAthlete* batter = Pick(list, {IsFresh, In(Available), In(Tired), In(Bushed)});
      if (!batter) batter = Pick(FFielders, {Anybody});
      if (!batter) batter = PickLastResort(false);
      if (batter && batter->IsAtHome(Catcher)) --catchers;
      FStarters[position] = batter;
    }
  }

  void LetBetterGloveField() {
    const RAthlete& hitter = *FStarters[DesignatedHitter];
    for (const TPosition position :
         {Catcher, FirstBase, SecondBase, ThirdBase, Shortstop, RightField, CenterField, LeftField}) {
      if (!hitter.IsAtHome(position) || !FStarters[position]) continue;
      if (hitter.GetRating(position) <= FStarters[position]->GetRating(position)) continue;
      std::swap(FStarters[position], FStarters[DesignatedHitter]);
      FIsOutfieldNew = FIsOutfieldNew || IsOutfield(position);
      return;
    }
  }

  // The best or the fastest plays center, the stronger arm right.
  void ArrangeOutfield() {
    constexpr int bestRating = 3;
    const RAthlete *&left = FStarters[LeftField], *&center = FStarters[CenterField], *&right = FStarters[RightField];
    if (!left || !center || !right) return;
    const auto rating = [](const RAthlete* fielder) { return fielder->GetRating(CenterField); };
    const auto isFasterEqual = [&](const RAthlete* fielder) {
      return rating(fielder) == rating(center) && fielder->GetCard().Speed > center->GetCard().Speed;
    };
    if (rating(center) != bestRating) {
      if (rating(left) > rating(center) && rating(left) >= rating(right)) {
        std::swap(center, left);
      } else if (rating(right) > rating(center)) {
        std::swap(center, right);
      } else if (isFasterEqual(left) || isFasterEqual(right)) {
        std::swap(center, isFasterEqual(left) ? left : right);
      }
    }
    if (left->GetCard().Arm > right->GetCard().Arm) std::swap(left, right);
  }

  const RLineupCheck& FCheck;
  platform::TRandom& FRandom;
  TLineup FLineup;
  std::vector<RAthlete> FRoster;
  TAthletes FFielders;  // who may come from the bench; starters among them are passed over
  TStarters FStarters;
  int FPitchersSlot = 0;  // of the one who was taken out
  bool FIsOutfieldNew = false;
};

}  // namespace

void CheckPregameLineup(const storage::TTeam& team, const storage::TPlayerStatusCollection& statuses,
                        const RLineupCheck& check, platform::TRandom& random, storage::TLineup& lineup) {
  if (auto checked = TLineupChecker(team, statuses, check, random, lineup).Run()) lineup = std::move(*checked);
}

}  // namespace season
