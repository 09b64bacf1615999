#include "league/season/setup/GameSetup.h"

#include "league/season/setup/LineupSubstitutions.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace season {

using storage::TComponentId;
using storage::TGame;
using storage::TLineup;
using storage::TPlayerId;
using storage::TRules;
using storage::TSchedule;

namespace {

std::size_t GetGameIndex(int gameOfDay) {
  return gameOfDay == 2 ? 1 : 0;
}

TRules AddSeasonSettings(TRules rules, const storage::RSeasonSettings& settings) {
  rules.SeasonSegment = settings.SeasonSegment;
  rules.InjuryRules = settings.InjuryRules;
  rules.GamesPerTeam = settings.GamesPerTeam;
  rules.PausePregameConditions = settings.PausePregameConditions;
  return rules;
}

// The entry for the team's game, or for one that many games later.
const TLineup* TakeTurn(const storage::TLineupList& list, const TSchedule& schedule, TComponentId team, int day,
                        int gameOfDay, int later = 0) {
  const TGame* game = schedule.GetTeamGame(team, day);
  if (!game || list.empty()) return nullptr;
  const auto number = static_cast<std::size_t>(std::max(0, game->GetSide(team).Number + gameOfDay - 1 + later));
  const auto& entry = list[number % list.size()];
  return entry ? &*entry : nullptr;
}

// For how many days before his turn a starting pitcher stays out of games.
int GetRestDays(const storage::RSeasonSettings& settings) {
  if (!settings.IsAIMOn()) return 3;
  if (settings.PitcherDurability == storage::TPitcherDurability::Century19) return 0;
  return settings.PitcherDurability == storage::TPitcherDurability::Early20thCentury ? 2 : 3;
}

int CountGamesAhead(const TSchedule& schedule, TComponentId team, int day, int gameOfDay, int days) {
  const auto isWaiting = [&](int on) { return schedule.GetGameState(team, on, 2) == storage::TGameStatus::NotReady; };
  int games = gameOfDay == 1 && isWaiting(day);
  for (int later = day + 1; later <= day + days; ++later) {
    games += (schedule.GetGameState(team, later, 1) == storage::TGameStatus::Ready) + isWaiting(later);
  }
  return games;
}

bool IsRotationPitcherFree(const storage::TTeam& team, const RSideSetup& side, TPlayerId pitcher) {
  if (side.Lineup.FindPlayerSlot(pitcher) != 0) return false;
  const auto index = static_cast<std::size_t>(team.GetRosterIndex(pitcher).value_or(storage::TRosterIndex::None));
  if (index >= side.Statuses.size() || !side.Statuses[index]) return true;
  const auto& condition = side.Statuses[index]->Condition;
  return !condition || condition->Restriction == storage::TRestriction::None;
}

// Puts one game together. Without a source of chance it knows nothing of the players' condition.
class TSetupBuilder {
public:
  TSetupBuilder(const TSchedule& schedule, const TGame& game, int day, int gameOfDay, platform::TRandom* random)
      : FSchedule(schedule), FGame(game), FDay(day), FGameOfDay(gameOfDay), FRandom(random) {}

  // The starters first: each team's batters depend on the other one's.
  RGameSetup Build(const TRules& defaults) {
    FSetup.Rules = GetGameRules(FSchedule, FGame.Home.Team, FDay, FGameOfDay, defaults);
    FSetup.Home = BeginSide(FGame.Home.Team);
    FSetup.Visitors = BeginSide(FGame.Visitors.Team);
    if (GetSettings().PregameAutoSub) {
      CheckStarter(FSetup.Home, false);
      CheckStarter(FSetup.Visitors, StartsLeftHander(FSetup.Home));
    }
    AddBatters(FSetup.Home, FSetup.Visitors);
    AddBatters(FSetup.Visitors, FSetup.Home);
    return FSetup;
  }

  RGameSetup Prepare(const TRules& defaults) {
    Build(defaults);
    if (GetSettings().PregamePlatoon) {
      for (RSideSetup* side : {&FSetup.Visitors, &FSetup.Home}) Check(*side, {.OnlyPitcher = true});
    }
    if (GetSettings().PregameAutoSub) {
      CheckAgainst(FSetup.Visitors, FSetup.Home);
      CheckAgainst(FSetup.Home, FSetup.Visitors);
    }
    if (GetSettings().BenchRotation) {
      for (RSideSetup* side : {&FSetup.Home, &FSetup.Visitors})
        ReserveRotationStarters(FSchedule, *side, FDay, FGameOfDay);
    }
    return FSetup;
  }

private:
  const storage::RSeasonSettings& GetSettings() const { return FSchedule.GetSeasonSettings(); }
  const storage::TTeam& GetTeam(TComponentId team) const { return *FSchedule.GetOrganization().FindTeam(team); }
  const storage::TRare<TLineup>& GetAssignedLineup(TComponentId team) const {
    return FGame.GetSide(team).Lineups[GetGameIndex(FGameOfDay)];
  }

  RSideSetup BeginSide(TComponentId team) const {
    RSideSetup side;
    side.Team = team;
    if (const storage::TManager* manager = FSchedule.GetGameManager(team, FDay, FGameOfDay)) side.Manager = *manager;
    if (FRandom && FSchedule.IsAIMOn()) {
      side.Statuses = FSchedule.GetTeamAIMStatuses(GetTeam(team), GetTeam(team).GetRosterPlayers(), FDay);
    }
    if (const auto& assigned = GetAssignedLineup(team)) {
      side.Lineup = *assigned;
      side.Lineup.SetProtected(false);
    } else if (const TLineup* entry = GetRotationEntry(FSchedule, team, FDay, FGameOfDay)) {
      side.Lineup.FillFrom(*entry, FSetup.Rules.DesignatedHitter, true);
    }
    return side;
  }

  bool StartsLeftHander(const RSideSetup& side) const {
    const storage::TDataDisk& disk = FSchedule.GetOrganization().GetDataDisk();
    const storage::TPlayer* pitcher = disk.GetPlayerById(side.Lineup.GetInfo().Pitcher);
    return pitcher && pitcher->GetRecord().Throws != storage::THand::Right;
  }

  void CheckStarter(RSideSetup& side, bool againstLeft) {
    if (side.Statuses.empty()) return;
    const TLineup* usual = GetDefaultLineup(FSchedule, side.Team, againstLeft, FDay, FGameOfDay);
    const TPlayerId pitcher = usual ? usual->GetInfo().Pitcher : TPlayerId::None;
    if (side.Lineup.GetInfo().Pitcher == TPlayerId::None && pitcher != TPlayerId::None) {
      side.Lineup.SetSlot(usual->FindPlayerSlot(pitcher), pitcher, storage::TPosition::Pitcher);
    }
    Check(side, {.OnlyPitcher = true});
  }

  void AddBatters(RSideSetup& side, const RSideSetup& opponent) const {
    const TLineup* usual = GetDefaultLineup(FSchedule, side.Team, StartsLeftHander(opponent), FDay, FGameOfDay);
    if (usual && !GetAssignedLineup(side.Team)) side.Lineup.FillFrom(*usual, FSetup.Rules.DesignatedHitter, true);
  }

  void CheckAgainst(RSideSetup& side, const RSideSetup& opponent) {
    RLineupCheck check;
    if (GetSettings().PregamePlatoon) {
      check.PlatoonAgainst = StartsLeftHander(opponent) ? storage::THand::Left : storage::THand::Right;
    }
    Check(side, check);
  }

  void Check(RSideSetup& side, RLineupCheck check) {
    if (side.Statuses.empty()) return;
    check.DesignatedHitter = FSetup.Rules.DesignatedHitter;
    check.GameNumber = FGame.GetSide(side.Team).Number + FGameOfDay - 1;
    check.PauseConditions = GetSettings().PausePregameConditions;
    check.Durability = GetSettings().PitcherDurability;
    CheckPregameLineup(GetTeam(side.Team), side.Statuses, check, *FRandom, side.Lineup);
  }

  const TSchedule& FSchedule;
  const TGame& FGame;
  const int FDay, FGameOfDay;
  platform::TRandom* const FRandom;
  RGameSetup FSetup;
};

// None also when one of its teams has left the organization.
const TGame* FindPlayableGame(const TSchedule& schedule, TComponentId team, int day) {
  const TGame* game = schedule.GetTeamGame(team, day);
  const storage::TOrganization& organization = schedule.GetOrganization();
  return game && organization.FindTeam(game->Home.Team) && organization.FindTeam(game->Visitors.Team) ? game : nullptr;
}

}  // namespace

const storage::TPlayer* RSideSetup::FindStarter(const storage::TOrganization& organization) const {
  const storage::TTeam* team = organization.FindTeam(Team);
  const storage::TPlayerId pitcher = Lineup.GetInfo().Pitcher;
  return team && team->GetRosterIndex(pitcher) ? organization.GetDataDisk().GetPlayerById(pitcher) : nullptr;
}

TRules ApplySeasonRules(const TSchedule& schedule, const storage::TBBComponent& component, const TRules& defaults) {
  return AddSeasonSettings(component.GetEffectiveRules().value_or(defaults), schedule.GetSeasonSettings());
}

std::optional<TRules> GetAssignedGameRules(const TSchedule& schedule, TComponentId team, int day, int gameOfDay) {
  const TGame* game = FindPlayableGame(schedule, team, day);
  if (!game || game->IsAway(team)) return {};
  if (!game->Rules[GetGameIndex(gameOfDay)]) gameOfDay = 1;
  const storage::TRare<TRules>& own = game->Rules[GetGameIndex(gameOfDay)];
  if (!own) return {};
  TRules rules = *own;
  const storage::TOrganization& organization = schedule.GetOrganization();
  rules.Name = organization.GetName();
  rules.SecondText =
      organization.FindTeam(game->Visitors.Team)->GetFullName() + " at " + organization.FindTeam(team)->GetFullName();
  if (game->Kind == storage::TGameKind::DoubleHeader) rules.SecondText += " Game " + std::to_string(gameOfDay);
  rules.ThirdText = MonthDayYearText(schedule.GetDate(day), false);
  return rules;
}

TRules GetGameRules(const TSchedule& schedule, TComponentId team, int day, int gameOfDay, const TRules& defaults) {
  std::optional<TRules> rules = GetAssignedGameRules(schedule, team, day, gameOfDay);
  const storage::TTeam* component = schedule.GetOrganization().FindTeam(team);
  if (!rules && component) rules = component->GetEffectiveRules();
  return AddSeasonSettings(rules.value_or(defaults), schedule.GetSeasonSettings());
}

const TLineup* GetRotationEntry(const TSchedule& schedule, TComponentId team, int day, int gameOfDay) {
  const storage::TTeamSchedule* lists = schedule.GetTeamScheduleById(team);
  return lists ? TakeTurn(lists->Rotation, schedule, team, day, gameOfDay) : nullptr;
}

const TLineup* GetDefaultLineup(const TSchedule& schedule, TComponentId team, bool againstLeft, int day,
                                int gameOfDay) {
  const storage::TTeamSchedule* lists = schedule.GetTeamScheduleById(team);
  if (!lists) return nullptr;
  const bool takesLeft = againstLeft ? !lists->AgainstLeft.empty() : lists->AgainstRight.empty();
  return TakeTurn(takesLeft ? lists->AgainstLeft : lists->AgainstRight, schedule, team, day, gameOfDay);
}

std::optional<RGameSetup> GetGameSetup(const TSchedule& schedule, TComponentId team, int day, int gameOfDay,
                                       const TRules& defaults) {
  const TGame* game = FindPlayableGame(schedule, team, day);
  if (!game) return {};
  return TSetupBuilder(schedule, *game, day, gameOfDay, nullptr).Build(defaults);
}

std::optional<RGameSetup> PrepareGame(const TSchedule& schedule, TComponentId team, int day, int gameOfDay,
                                      const TRules& defaults, platform::TRandom& random) {
  const TGame* game = FindPlayableGame(schedule, team, day);
  if (!game) return {};
  return TSetupBuilder(schedule, *game, day, gameOfDay, &random).Prepare(defaults);
}

void ReserveRotationStarters(const TSchedule& schedule, RSideSetup& side, int day, int gameOfDay) {
  const int restDays = GetRestDays(schedule.GetSeasonSettings());
  const storage::TTeamSchedule* lists = schedule.GetTeamScheduleById(side.Team);
  const storage::TTeam* team = schedule.GetOrganization().FindTeam(side.Team);
  if (restDays == 0 || !lists || !team) return;
  const int others = static_cast<int>(lists->Rotation.size()) - 1;
  const int games = std::min(CountGamesAhead(schedule, side.Team, day, gameOfDay, restDays), others);
  for (int later = 1; later <= games; ++later) {
    const TLineup* entry = TakeTurn(lists->Rotation, schedule, side.Team, day, gameOfDay, later);
    const TPlayerId pitcher = entry ? entry->GetInfo().Pitcher : TPlayerId::None;
    if (IsRotationPitcherFree(*team, side, pitcher)) side.Lineup.AddListed(pitcher);
  }
}

}  // namespace season
