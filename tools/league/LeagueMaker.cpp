#include "tools/league/LeagueMaker.h"

#include <algorithm>
#include <functional>
#include <map>
#include <stdexcept>

#include "league/season/schedules/ScheduleGenerator.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Manager.h"
#include "storage/teams/Organization.h"
#include "tools/league/CardMaker.h"
#include "tools/league/ClubMaker.h"
#include "tools/league/Season.h"

namespace starter {

using storage::THand;
using storage::TOrganization;

namespace {

constexpr std::uint32_t Seed = 7;

// How good and how old the players of an organization are, and what their results are worth in the first one.
struct RStandard {
  double Level, Age;
  TChances Worth;
};
constexpr RStandard First = {0, 28.5, {1, 1, 1, 1, 1, 1, 1}};
constexpr RStandard Farm = {-1, 23.5, {1, 0.9, 1.1, 0.75, 0.9, 0.92, 0.95}};

storage::TRules MakeRules(bool usesDesignatedHitter) {
  storage::TRules rules;
  rules.BallparkEffects = true;
  rules.DesignatedHitter = usesDesignatedHitter;
  return rules;
}

TOrganization& MakeOrganization(storage::TDataDisk& disk, const RLeagueSource& league) {
  TOrganization& organization = disk.CreateOrganization(league.Name, league.Abbreviation);
  organization.SetRules(MakeRules(false));
  for (const RConferenceSource& conference : league.Conferences) {
    storage::TConference& added = organization.AddConference(conference.Name, conference.Abbreviation);
    if (conference.UsesDesignatedHitter) added.SetRules(MakeRules(true));
    for (const RDivisionSource& division : conference.Divisions) {
      const storage::TDivision& newDivision = organization.AddDivision(&added, division.Name, division.Abbreviation);
      for (const RTeamSource& team : division.Teams) {
        organization.AddTeam(&newDivision, team.Name, team.City, team.Abbreviation).SetBallparkCode(team.Ballpark);
      }
    }
  }
  return organization;
}

// 30 games against each team of the same division and 18 against the others of the league. The two leagues don't meet:
// only one of them plays with a designated hitter.
void MakeSchedule(storage::TSchedule& schedule, season::TScheduleType type, TChance& chance) {
  storage::RSeasonSettings settings;
  settings.StartDate = {.Day = 1, .Month = 4, .Year = SeasonYear + 1};
  schedule.SetSeasonSettings(settings);
  season::RGenerateOptions options{.ScheduleType = type, .AllStarBreakDays = 3, .NoDoubleheaders = true};
  options.DivisionGames.fill(30);
  options.LeagueGames.fill(18);
  season::BuildSchedule(options, schedule, chance);
}

// Of the team's own league: where pitchers bat, others allow fewer hits without being better.
RLeagueLevel GetLevel(const storage::TTeam& team, const std::vector<RClub>& clubs) {
  int hits = 0, outs = 0, steals = 0, caught = 0;
  for (std::size_t i = 0; i < clubs.size(); ++i) {
    if (team.GetOrganization().GetTeams()[i]->GetConference() != team.GetConference()) continue;
    for (const auto& person : clubs[i].People) {
      hits += person->Season.Pitching.Hits;
      outs += person->Season.Pitching.Outs;
      steals += person->Season.Batting.StolenBases;
      caught += person->Season.Batting.CaughtStealing;
    }
  }
  return {1.0 * hits / (hits + outs), 1.0 * caught / (caught + steals)};
}

// The fielding of all positions together.
void SumUpFielding(storage::TSeasonStats& season) {
  storage::RBattingRecord& batting = season.Batting;
  for (const auto& fielding : season.Extra.Positions) {
    batting.FieldingGames = static_cast<std::uint16_t>(batting.FieldingGames + fielding.Games);
    batting.Putouts = static_cast<std::uint16_t>(batting.Putouts + fielding.Putouts);
    batting.Assists = static_cast<std::uint16_t>(batting.Assists + fielding.Assists);
    batting.Errors = static_cast<std::uint8_t>(batting.Errors + fielding.Errors);
  }
}

using TIds = std::map<const RPerson*, storage::TPlayerId>;

// Puts a team's players on the disk and into its roster; a player who has left it is a free player.
TIds AddPlayers(storage::TTeam& team, const RClub& club, const RLeagueLevel& level, TChance& chance) {
  storage::TDataDisk& disk = team.GetOrganization().GetDataDisk();
  TIds ids;
  for (const auto& person : club.People) {
    const auto season = std::make_shared<storage::TSeasonStats>(person->Season);
    SumUpFielding(*season);
    storage::TPlayer* player = disk.AddPlayer(MakeCard(*person, level, chance), season);
    storage::RPlayerRecord card = player->GetRecord();
    card.Age = static_cast<std::uint8_t>(person->Age);  // a card without an origin has none
    player->SetRecord(card);
    const storage::TPlayerId id = player->GetId();
    if (person->HasLeft()) continue;
    team.AddPlayer(id);
    ids.emplace(person.get(), id);
  }
  return ids;
}

// A lineup that each team has saved, and for how much of a season it plays. All have a designated hitter: where there
// is none, the pitcher bats in his place.
struct RSavedLineup {
  const char* Name;
  THand Opponent;
  double Games;
};
constexpr RSavedLineup SavedLineups[] = {{"vs Right", THand::Right, 0.3},
                                         {"vs Left", THand::Left, 0.2},
                                         {"vs Right 2", THand::Right, 0.2},
                                         {"vs Right 3", THand::Right, 0.2},
                                         {"vs Left 2", THand::Left, 0.1}};

// In which order they take turns. A list as long as the rotation would give each starter the same men behind him.
constexpr const char* TurnsVsRight[] = {"vs Right",   "vs Right 2", "vs Right 3", "vs Right",
                                        "vs Right 2", "vs Right",   "vs Right 3"};
constexpr const char* TurnsVsLeft[] = {"vs Left", "vs Left 2", "vs Left"};

class TLineupMaker {
public:
  TLineupMaker(const RClub& club, const TIds& ids, const storage::TTeam& team)
      : FIds(ids), FUsesDesignatedHitter(team.GetEffectiveRules()->DesignatedHitter) {
    const auto getGrade = [&](const RPerson* starter) {
      return team.GetOrganization().GetDataDisk().GetPlayerById(ids.at(starter))->GetRecord().StartingGrade;
    };
    for (const auto& person : club.People) {
      if (person->HasLeft()) continue;
      FPeople.push_back(person.get());
      if (person->Starts) FStarters.push_back(person.get());
    }
    std::ranges::stable_sort(FStarters, std::greater(), getGrade);
  }

  // The first has the best men. In the others, pitchers who are still owed starts come first, so that in the end
  // everybody starts about as often as he did last season.
  std::vector<storage::TLineup> MakeLineups() const {
    constexpr double everyDay = 750, most = 0.85;  // times at bat, and the share of the starts
    constexpr double runsForSeasonOwed = 400;
    std::vector<storage::TLineup> lineups;
    std::map<const RPerson*, double> starts;
    for (const auto& [name, opponent, games] : SavedLineups) {
      const RBattingOrder order = PickBattingOrder(FPeople, opponent, *FStarters.front(), true);
      lineups.push_back(MakeLineup(name, order));
      for (const auto& [player, position] : order.Slots) {
        if (position != TPosition::DesignatedHitter || FUsesDesignatedHitter) starts[player] += games;
      }
      for (RPerson* person : FPeople) {
        const storage::RBattingRecord& season = person->Season.Batting;
        const double due = std::min(most, (season.AtBats + season.Walks) / everyDay);
        person->Form = runsForSeasonOwed * (due - starts[person]);
      }
    }
    for (RPerson* person : FPeople) person->Form = 0;
    return lineups;
  }

  // A lineup for each starter that holds only him, the best one first.
  storage::TLineupList MakeRotation() const {
    storage::TLineupList rotation;
    for (const RPerson* starter : FStarters) {
      rotation.emplace_back(storage::TLineup())->SetSlot(PitchersSlot, FIds.at(starter), TPosition::Pitcher);
    }
    return rotation;
  }

private:
  static constexpr int PitchersSlot = storage::TLineup::SlotCount;

  storage::TLineup MakeLineup(std::string_view name, const RBattingOrder& order) const {
    storage::TLineup lineup(name);
    int slot = 0;
    for (const auto& [player, position] : order.Slots) lineup.SetSlot(++slot, FIds.at(player), position);
    lineup.SetSlot(PitchersSlot, FIds.at(FStarters.front()), TPosition::Pitcher);
    return lineup;
  }

  const TIds& FIds;
  const bool FUsesDesignatedHitter;
  std::vector<RPerson*> FPeople, FStarters;
};

void GiveLineups(storage::TTeam& team, const RClub& club, const TIds& ids) {
  const TLineupMaker maker(club, ids, team);
  team.SetLineups(maker.MakeLineups());
  const auto takeTurns = [&team](const auto& names) {
    storage::TLineupList turns;
    for (const char* name : names) turns.emplace_back(*team.FindLineup(name));
    return turns;
  };
  storage::TTeamSchedule& schedule = team.GetOrganization().GetSchedule().EditTeamSchedule(team.GetId());
  schedule.Rotation = maker.MakeRotation();
  schedule.AgainstRight = takeTurns(TurnsVsRight);
  schedule.AgainstLeft = takeTurns(TurnsVsLeft);
}

// The computer managers take turns.
void GiveManagers(TOrganization& organization) {
  const storage::TDataDisk& disk = organization.GetDataDisk();
  const auto managers = storage::CreateManagerCollection(disk.GetName(), static_cast<std::uint16_t>(disk.GetNumber()));
  if (managers.empty()) throw std::runtime_error("There is no computer manager for the teams.");
  std::size_t next = 0;
  for (const auto& team : organization.GetTeams()) {
    auto& manager = organization.GetSchedule().EditTeamSchedule(team->GetId()).Manager;
    manager = managers[next++ % managers.size()];
    manager->SetMode(storage::TManagerMode::Auto);
  }
}

// An organization whose players have a season behind them.
TOrganization& FillOrganization(storage::TDataDisk& disk, const RLeagueSource& league, const RStandard& standard,
                                TClubMaker& maker, TChance& chance) {
  TOrganization& organization = MakeOrganization(disk, league);
  storage::TSchedule& schedule = organization.GetSchedule();
  MakeSchedule(schedule, season::TScheduleType::Professional, chance);
  std::vector<RClub> clubs;
  maker.BeginOrganization();
  for (const auto& team : organization.GetTeams())
    clubs.push_back(maker.Make(team->GetAbbreviation(), standard.Level, standard.Age));
  PlaySeason(schedule, clubs, chance);
  // The season to come has series of three, with which everybody has a day off after twelve days at the latest.
  season::ClearRemainingSchedule(schedule);
  TChance next(Seed);
  MakeSchedule(schedule, season::TScheduleType::ThreeGameSeries, next);
  for (std::size_t i = 0; i < clubs.size(); ++i) {
    storage::TTeam& team = *organization.GetTeams()[i];
    RLeagueLevel level = GetLevel(team, clubs);
    level.Worth = standard.Worth;
    GiveLineups(team, clubs[i], AddPlayers(team, clubs[i], level, chance));
  }
  GiveManagers(organization);
  return organization;
}

void ConnectWithFarm(TOrganization& organization, TOrganization& farm) {
  using enum storage::TAffiliation;
  const auto connect = [](auto& owner, auto ownerId, auto& its, auto farmId) {
    owner.SetAffiliation(HasFarm, static_cast<std::uint16_t>(farmId));
    its.SetAffiliation(IsFarm, static_cast<std::uint16_t>(ownerId));
  };
  connect(organization, organization.GetOrganizationId(), farm, farm.GetOrganizationId());
  for (std::size_t i = 0; i < std::min(organization.GetTeams().size(), farm.GetTeams().size()); ++i) {
    storage::TTeam& team = *organization.GetTeams()[i];
    storage::TTeam& its = *farm.GetTeams()[i];
    connect(team, team.GetId(), its, its.GetId());
  }
}

}  // namespace

void MakeLeague(storage::TDataDisk& disk, const std::filesystem::path& texts) {
  const auto load = [&texts](const char* file) {
    RLeagueSource league = LoadLeague(texts / file);
    CheckBallparks(league, texts.parent_path() / "parks" / "CMakeLists.txt");
    return league;
  };
  TChance chance(Seed);
  TClubMaker maker(LoadNames(texts / "names.txt"), LoadStars(texts / "stars.txt"), chance);
  TOrganization& organization = FillOrganization(disk, load("teams.txt"), First, maker, chance);
  maker.CheckStars();
  TOrganization& farm = FillOrganization(disk, load("farm.txt"), Farm, maker, chance);
  ConnectWithFarm(organization, farm);
}

}  // namespace starter
