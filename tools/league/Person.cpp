#include "tools/league/Person.h"

#include <algorithm>
#include <cmath>

namespace starter {

using storage::THand;

namespace {

// What clubs look for at a position, compared with the average player.
RSkills GetUsualSkills(TPosition position) {
  switch (position) {
    case TPosition::Catcher: return {.Contact = -0.3, .Power = -0.1, .Speed = -1.3};
    case TPosition::FirstBase: return {.Contact = 0.2, .Power = 0.8, .Eye = 0.4, .Speed = -0.9};
    case TPosition::SecondBase: return {.Contact = 0.1, .Power = -0.6, .Speed = 0.4};
    case TPosition::ThirdBase: return {.Power = 0.3, .Speed = -0.3};
    case TPosition::Shortstop: return {.Contact = -0.2, .Power = -0.8, .Eye = -0.2, .Speed = 0.5, .Glove = 0.2};
    case TPosition::CenterField: return {.Contact = 0.1, .Power = -0.1, .Speed = 0.9, .Glove = 0.2};
    case TPosition::LeftField: return {.Contact = 0.2, .Power = 0.3, .Speed = 0.1, .Glove = -0.2};
    case TPosition::RightField: return {.Contact = 0.1, .Power = 0.5, .Arm = 0.5};
    default: return {};
  }
}

}  // namespace

RPerson::RPerson() {
  storage::RExtraRecord& extra = Season.Extra;
  for (std::int16_t* count : {&extra.DoublePlaysHitInto, &extra.IntentionalWalks, &extra.SacrificeFlies,
                              &extra.CompleteGames, &extra.IntentionalWalksAllowed, &extra.PassedBalls,
                              &extra.StolenBasesAllowed, &extra.RunnersCaught, &extra.DoublePlaysTurned}) {
    *count = 0;
  }
}

bool RPerson::Plays(TPosition position) const {
  return std::ranges::find(Positions, position) != Positions.end();
}

double RPerson::GetEdge(THand pitcher) const {
  constexpr double usual = 0.045;
  if (Bats == THand::Both) return 0;
  return Bats == pitcher ? -usual * Split : usual * Split;
}

double RPerson::GetValue(THand pitcher) const {
  constexpr TChances runs = {0.33, 0.32, -0.02, 1.4, 1.05, 0.77, 0.46};
  double value = 0;
  for (std::size_t event = 0; event < runs.size(); ++event) value += runs[event] * Chances[event];
  return 600 * value * (1 + GetEdge(pitcher));
}

void GiveSkills(RPerson& person, double level, TChance& chance) {
  constexpr double spread = 0.65;
  const auto draw = [&](double usual) { return chance.DrawAround(usual + level, spread); };
  const RSkills usual = GetUsualSkills(person.Positions.front());
  RSkills& skills = person.Skills;
  skills = {.Contact = draw(usual.Contact),
            .Power = draw(usual.Power),
            .Eye = draw(usual.Eye),
            .Speed = chance.DrawAround(usual.Speed, spread),
            .Glove = chance.DrawAround(usual.Glove + level / 2, spread),
            .Arm = chance.DrawAround(usual.Arm, spread),
            .Stuff = draw(0),
            .Control = draw(0),
            .Stamina = chance.DrawAround(0, spread)};
  constexpr double poorestPitcher = -1.4;  // no club would keep a worse one
  skills.Stuff = std::max(skills.Stuff, poorestPitcher);
  skills.Control = std::max(skills.Control, poorestPitcher);
  // Some are known for one thing, and pay for it with another.
  if (!person.IsPitcher() && chance.Happens(0.3)) {
    double* const known[] = {&skills.Contact, &skills.Power, &skills.Eye, &skills.Speed, &skills.Glove};
    const int best = chance.Draw(5);
    *known[best] += 1;
    *known[(best + 1 + chance.Draw(4)) % 5] -= 0.8;
  }
}

void SetChances(RPerson& person) {
  const RSkills& skills = person.Skills;
  const auto set = [](TChances& chances, TEvent event, double usual, double skill) {
    chances[Index(event)] = usual * std::exp(skill);
  };
  if (person.IsPitcher()) {
    person.Chances = {0.004, 0.035, 0.34, 0.002, 0.001, 0.016, 0.095};
    set(person.Effect, TEvent::HitByPitch, 1, -0.2 * skills.Control);
    set(person.Effect, TEvent::Walk, 1, -0.2 * skills.Control);
    set(person.Effect, TEvent::Strikeout, 1, 0.2 * skills.Stuff);
    set(person.Effect, TEvent::HomeRun, 1, -0.2 * skills.Stuff - 0.1 * skills.Control);
    set(person.Effect, TEvent::Triple, 1, -0.05 * skills.Stuff);
    set(person.Effect, TEvent::Double, 1, -0.08 * skills.Stuff - 0.04 * skills.Control);
    set(person.Effect, TEvent::Single, 1, -0.065 * skills.Stuff - 0.03 * skills.Control);
    return;
  }
  set(person.Chances, TEvent::HitByPitch, 0.0075, 0.2 * skills.Power);
  set(person.Chances, TEvent::Walk, 0.085, 0.2 * skills.Eye + 0.06 * skills.Power);
  set(person.Chances, TEvent::Strikeout, 0.143, 0.1 * skills.Power - 0.25 * skills.Contact);
  set(person.Chances, TEvent::HomeRun, 0.0218, 0.38 * skills.Power + 0.05 * skills.Contact);
  set(person.Chances, TEvent::Triple, 0.0048, 0.45 * skills.Speed);
  set(person.Chances, TEvent::Double, 0.0435, 0.08 * skills.Power + 0.08 * skills.Contact);
  set(person.Chances, TEvent::Single, 0.161, 0.08 * skills.Contact + 0.03 * skills.Speed - 0.03 * skills.Power);
}

}  // namespace starter
