#include "tools/league/Season.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "storage/teams/Organization.h"
#include "tools/league/SeasonGame.h"

namespace starter {

namespace {

// When too many are hurt already, the others play on.
void GetHurt(RClub& club, int day, TChance& chance) {
  constexpr int most = 4;
  const auto isHurt = [day](const auto& person) { return person->HurtUntil > day; };
  auto hurt = std::ranges::count_if(club.People, isHurt);
  for (const auto& person : club.People) {
    if (isHurt(person)) {
      ++person->DaysHurt;
    } else if (hurt < most && chance.Happens(0.0012 + 0.00015 * std::max(0, person->Age - 28))) {
      person->HurtUntil = day + 4 + static_cast<int>(40 * chance.DrawPart() * chance.DrawPart());
      ++hurt;
    }
  }
}

// Nobody plays every day: least of all catchers, and older men.
double DrawForm(const RPerson& person, TChance& chance) {
  constexpr double spread = 12, tired = -60;
  const double usual = person.Positions.front() == TPosition::Catcher ? 0.2 : 0.05;
  const bool needsRest = chance.Happens(usual + 0.01 * std::max(0, person.Age - 32));
  return chance.DrawAround(needsRest ? tired : 0, spread);
}

// A pitcher often needs a day off after one day's work, and always after two.
bool MayRelieve(const RPerson& person, int day, TChance& chance) {
  return person.LastPitched < day - 1 || (person.PitchedInARow < 2 && chance.Happens(0.35));
}

double GetReliefValue(const RPerson* person) {
  return person->Skills.Stuff + 0.7 * person->Skills.Control;
}

TSeasonGame::RTeam PickTeam(RClub& club, int day, TChance& chance) {
  constexpr int restOfStarter = 4;
  TSeasonGame::RTeam team;
  std::vector<RPerson*> pitchers;
  for (const auto& person : club.People) {
    if (person->HurtUntil > day || person->Arrives > day || person->Leaves <= day) continue;
    if (!person->IsPitcher()) {
      person->Form = DrawForm(*person, chance);
      team.Bench.push_back(person.get());
      continue;
    }
    pitchers.push_back(person.get());
    if (!person->Starts && MayRelieve(*person, day, chance)) team.Bullpen.push_back(person.get());
  }
  // The starter who has rested longest. When none is rested, somebody else has to help out.
  team.Pitcher = *std::ranges::min_element(pitchers, {}, [day](const RPerson* pitcher) {
    const bool isDue = pitcher->Starts && day - pitcher->LastPitched >= restOfStarter;
    return std::pair(!isDue, pitcher->LastPitched);
  });
  std::erase(team.Bullpen, team.Pitcher);
  std::ranges::sort(team.Bullpen, std::greater(), GetReliefValue);
  return team;
}

void PickOrder(TSeasonGame::RTeam& team, const RPerson& opponent, bool usesDesignatedHitter) {
  team.Order = PickBattingOrder(team.Bench, opponent.Throws, *team.Pitcher, usesDesignatedHitter);
  for (const auto& slot : team.Order.Slots) std::erase(team.Bench, slot.Player);
}

}  // namespace

void PlaySeason(const storage::TSchedule& schedule, std::vector<RClub>& clubs, TChance& chance) {
  const storage::TOrganization& organization = schedule.GetOrganization();
  const auto getClub = [&](storage::TComponentId id) -> RClub& {
    const auto& teams = organization.GetTeams();
    const auto team = std::ranges::find_if(teams, [id](const auto& it) { return it->GetId() == id; });
    return clubs.at(static_cast<std::size_t>(team - teams.begin()));
  };
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (RClub& club : clubs) GetHurt(club, day, chance);
    for (const auto& game : schedule.GetGames(day)) {
      const auto rules = organization.FindTeam(game->Home.Team)->GetEffectiveRules();
      auto visitors = PickTeam(getClub(game->Visitors.Team), day, chance);
      auto home = PickTeam(getClub(game->Home.Team), day, chance);
      const bool usesDesignatedHitter = rules && rules->DesignatedHitter;
      PickOrder(visitors, *home.Pitcher, usesDesignatedHitter);
      PickOrder(home, *visitors.Pitcher, usesDesignatedHitter);
      TSeasonGame(std::move(visitors), std::move(home), day, chance).Play();
    }
  }
  for (RClub& club : clubs) {
    for (const auto& person : club.People) person->Form = 0;
  }
}

}  // namespace starter
