#include "tools/league/ClubMaker.h"

#include <algorithm>
#include <stdexcept>

namespace starter {

using storage::THand;
using enum TPosition;

namespace {

// The men of a club, and what is expected of each: 0 of a usual regular. A player who left during the season is a free
// player now; the one before him took his place.
struct RRole {
  std::vector<TPosition> Positions;
  double Level;
  bool Starts = false;
  bool HasLeft = false;
};

const std::vector<RRole>& GetRoles() {
  constexpr bool starts = true, hasLeft = true;
  static const std::vector<RRole> roles = {
      {{Catcher}, 0},
      {{FirstBase}, 0},
      {{SecondBase}, 0},
      {{ThirdBase}, 0},
      {{Shortstop}, 0},
      {{LeftField, RightField}, 0},
      {{CenterField, LeftField, RightField}, 0},
      {{RightField, LeftField}, 0},
      {{FirstBase, LeftField}, 0.1},
      {{ThirdBase, FirstBase, SecondBase}, -0.4},
      {{CenterField, LeftField, RightField}, -0.5},
      {{Catcher}, -0.6},
      {{Catcher}, -1, false, hasLeft},
      {{Shortstop, SecondBase, ThirdBase}, -0.7},
      {{SecondBase, Shortstop, ThirdBase}, -1, false, hasLeft},
      {{LeftField, RightField, FirstBase}, -0.5},
      {{RightField, LeftField, CenterField}, -0.9, false, hasLeft},
      {{Pitcher}, 0.9, starts},
      {{Pitcher}, 0.4, starts},
      {{Pitcher}, 0, starts},
      {{Pitcher}, -0.3, starts},
      {{Pitcher}, -0.6, starts},
      {{Pitcher}, -0.8, starts, hasLeft},
      {{Pitcher}, 1.3},
      {{Pitcher}, 0.7},
      {{Pitcher}, 0.2},
      {{Pitcher}, 0},
      {{Pitcher}, -0.3},
      {{Pitcher}, -0.5, false, hasLeft},
      {{Pitcher}, -0.5},
      {{Pitcher}, -0.7, false, hasLeft},
  };
  return roles;
}

double GetQuality(const RPerson& person) {
  const RSkills& skills = person.Skills;
  return person.IsPitcher() ? (skills.Stuff + skills.Control) / 2 : (skills.Contact + skills.Power + skills.Eye) / 3;
}

}  // namespace

TClubMaker::TClubMaker(std::vector<ROrigin> origins, std::vector<RStar> stars, TChance& chance)
    : FOrigins(std::move(origins)), FStars(std::move(stars)), FChance(chance) {
  for (const RStar& star : FStars) FStarNames.push_back(star.LastName);
}

RClub TClubMaker::Make(std::string_view abbreviation, double level, double usualAge) {
  RClub club;
  const double strength = level + FChance.DrawAround(0, 0.12);
  double surplus = 0;
  for (const RRole& role : GetRoles()) {
    auto person = std::make_unique<RPerson>();
    person->Positions = role.Positions;
    person->Starts = role.Starts;
    constexpr double youngest = 18, olderWhenHeLeft = 3.5;
    const double age = FChance.DrawAround(usualAge + (role.HasLeft ? olderWhenHeLeft : 0), 3.3);
    person->Age = static_cast<int>(std::max(youngest, age));
    Name(*person);
    GiveHands(*person);
    // A club that has already paid for good men finds worse ones for the rest.
    constexpr double thrift = 0.15;
    GiveSkills(*person, role.Level + strength - thrift * surplus, FChance);
    surplus += GetQuality(*person) - role.Level - strength;
    if (role.HasLeft) {
      person->Leaves = 35 + FChance.Draw(55);
      club.People.back()->Arrives = person->Leaves;
    }
    club.People.push_back(std::move(person));
  }
  PlaceStars(club, abbreviation);
  for (const auto& person : club.People) SetChances(*person);
  return club;
}

void TClubMaker::Name(RPerson& person) {
  constexpr int tries = 100'000;
  for (int i = 0; i < tries; ++i) {
    int share = FNamesChance.Draw(100);
    const auto origin = std::ranges::find_if(FOrigins, [&](const ROrigin& it) { return (share -= it.Share) < 0; });
    if (origin == FOrigins.end()) throw std::runtime_error("The shares of the names' origins don't add up to 100.");
    person.FirstName = FNamesChance.Pick(origin->FirstNames);
    person.LastName = FNamesChance.Pick(origin->LastNames);
    if (FLastNames.contains(person.LastName) || std::ranges::count(FStarNames, person.LastName) > 0) continue;
    if (!FNames.insert(person.FirstName + ' ' + person.LastName).second) continue;
    FLastNames.insert(person.LastName);
    return;
  }
  throw std::runtime_error("There are too few last names for the players of an organization.");
}

void TClubMaker::GiveHands(RPerson& person) {
  const TPosition position = person.Positions.front();
  const double leftHanders = position == Pitcher ? 0.3 : position == FirstBase || position >= LeftField ? 0.3 : 0;
  person.Throws = FChance.Happens(leftHanders) ? THand::Left : THand::Right;
  person.Bats = person.Throws;
  if (position != Pitcher && person.Bats == THand::Right && FChance.Happens(0.3)) {
    person.Bats = FChance.Happens(0.35) ? THand::Both : THand::Left;
  }
  person.Split = std::max(0.0, FChance.DrawAround(1, 0.7));
}

void TClubMaker::PlaceStars(RClub& club, std::string_view abbreviation) {
  std::vector<const RPerson*> replaced;
  const auto findPlace = [&](const RStar& star) {
    return std::ranges::find_if(club.People, [&](const auto& person) {
      return person->Positions.front() == star.Position && person->Starts == star.Starts &&
             std::ranges::find(replaced, person.get()) == replaced.end();
    });
  };
  std::erase_if(FStars, [&](const RStar& star) {
    const auto place = star.Team == abbreviation ? findPlace(star) : club.People.end();
    if (place == club.People.end()) return false;
    RPerson& person = **place;
    replaced.push_back(&person);
    person.FirstName = star.FirstName;
    person.LastName = star.LastName;
    person.Age = star.Age;
    person.Bats = star.Bats;
    person.Throws = star.Throws;
    for (const auto& [skill, value] : star.Skills) person.Skills.*skill = value;
    return true;
  });
}

void TClubMaker::CheckStars() const {
  if (FStars.empty()) return;
  const RStar& star = FStars.front();
  throw std::runtime_error(star.FirstName + ' ' + star.LastName + " has found no place in the team " + star.Team + '.');
}

}  // namespace starter
