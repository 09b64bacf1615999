#include "tools/league/CardMaker.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <vector>

namespace starter {

using storage::RPlayerRecord;
using storage::THand;

namespace {

// How a season becomes a card. Plays and pitchers change a card's results, so these numbers are fitted with simulate
// --players.
struct RFit {
  // An event's share of a card's cells is a linear function of its rate in the season. A factor alone won't do, because
  // pitchers' marks add or take away about the same for every batter.
  struct RLine {
    double Base, Factor;
  };
  RLine Cells[7] = {
      {0, 1.5},        // HitByPitch
      {-0.018, 1.13},  // Walk
      {-0.037, 0.95},  // Strikeout
      {-0.003, 1.14},  // HomeRun
      {0, 1.34},       // Triple
      {0, 1.22},       // Double
      {-0.019, 1.13},  // Single
  };

  // A pitcher of the batter's own hand gains his platoon rating in grades. Each takes away this share of his singles.
  double SinglesOfGrade = 0.022, UsualGrades = 1.1;
  double RightHanders = 0.7;

  // What batters hit against a pitcher of each grade, with a league average of .259.
  struct RGrade {
    int Grade;
    double Average;
  };
  RGrade Grades[8] = {{1, 0.300},  {4, 0.277},  {8, 0.255},  {12, 0.236},
                      {16, 0.221}, {20, 0.208}, {25, 0.188}, {30, 0.15}};
  double UsualAverage = 0.259;

  // The earned runs that usually follow from that many hits, walks and home runs in nine innings. For each additional
  // one a pitcher is graded as if he had allowed a higher average.
  double RunsOfHit = 0.56, RunsOfWalk = 0.2, RunsOfHomer = 0.8, RunsOfNothing = -2.42;
  double AverageOfRun = 0.02;

  // The limits from which a pitcher has the next mark.
  double Strikeouts[3] = {0.140, 0.168, 0.196};  // a batter: none, X, Y, both
  double Walks[2] = {2.5, 3.65};                 // in nine innings: Z, none, W
  double Homers[4] = {0.4, 0.66, 1.22, 2.0};     // the same: H, G, none, L, M
  double ReliefWalks = 0.3;                      // intentional ones, which his manager adds in nine innings

  // What is left of a runner's chance by his letter, A to G and none: outside the letter's situations he often gets a
  // poor jump. And what the usual catcher and pitcher take from it, of 36.
  double JumpByLetter[8] = {0.97, 1, 0.98, 0.89, 0.86, 0.77, 0.77, 0.7};
  double UsualBattery = 2;
};
constexpr RFit Fit;

constexpr int CellCount = 36;

using TResults = std::vector<std::uint8_t>;

std::uint8_t Limit(double value, int least, int most) {
  return static_cast<std::uint8_t>(std::clamp(static_cast<int>(std::lround(value)), least, most));
}

double Ratio(double part, double whole) {
  return whole > 0 ? part / whole : 0;
}

// The place of a value among limits, each higher than the one before.
template <std::size_t count>
std::uint8_t CountPassed(double value, const double (&limits)[count]) {
  return static_cast<std::uint8_t>(std::ranges::count_if(limits, [value](double limit) { return value >= limit; }));
}

void Add(TResults& results, int count, std::uint8_t result) {
  results.insert(results.end(), static_cast<std::size_t>(std::max(count, 0)), result);
}

template <class TList>
void AddInTurn(TResults& results, int count, const TList& list) {
  for (int i = 0; i < count; ++i) results.push_back(list[static_cast<std::size_t>(i) % std::size(list)]);
}

// The ballpark and the wind look at these cells only, and expect flies to the outfield there.
void PutFliesWhereTheWindBlows(TResults& results) {
  constexpr std::size_t windy[] = {3, 15, 27};
  const auto isFly = [](std::uint8_t result) { return result >= 30 && result <= 32; };
  for (const std::size_t cell : windy) {
    if (isFly(results[cell])) continue;
    for (std::size_t i = 0; i < results.size(); ++i) {
      if (!isFly(results[i]) || std::ranges::count(windy, i) != 0) continue;
      std::swap(results[cell], results[i]);
      break;
    }
  }
}

// The two columns of results.
void WriteResults(RPlayerRecord& card, const RPerson& person, const RLeagueLevel& league, TChance& chance) {
  const storage::RBattingRecord& season = person.Season.Batting;
  const double appearances =
      season.AtBats + season.Walks + season.HitByPitch + season.SacrificeHits + person.Season.Extra.SacrificeFlies;
  const auto getCells = [&](int times, TEvent event) {
    const auto [base, factor] = Fit.Cells[Index(event)];
    return CellCount * std::max(0.0, base + factor * league.Worth[Index(event)] * Ratio(times, appearances));
  };
  const double doubles = getCells(season.Doubles, TEvent::Double);
  const double triples = getCells(season.Triples, TEvent::Triple);
  const double homers = getCells(season.HomeRuns, TEvent::HomeRun);
  const double grades = card.PlatoonRating * (card.Bats == THand::Left ? 1 - Fit.RightHanders : Fit.RightHanders);
  const double singles = getCells(season.Hits - season.Doubles - season.Triples - season.HomeRuns, TEvent::Single) *
                         (1 + Fit.SinglesOfGrade * (grades - Fit.UsualGrades));

  // A 0 sends the batter to the second column: one of its cells is 36 times finer.
  const double extraBases = doubles + triples + homers;
  const int doors = std::max(1, static_cast<int>(std::ceil(extraBases + singles - std::floor(singles))));
  constexpr std::uint8_t singlesThere[] = {7, 8, 11}, singlesHere[] = {8, 9, 7, 11, 10};
  TResults second;
  const auto addFine = [&](double count, std::uint8_t result) {
    Add(second, static_cast<int>(std::lround(CellCount * count / doors)), result);
  };
  addFine(homers, 1);
  addFine(triples, 2);
  addFine(doubles, 6);
  second.resize(std::min<std::size_t>(second.size(), CellCount));
  const int rest = CellCount - static_cast<int>(second.size());
  AddInTurn(second, rest, singlesThere);

  TResults first;
  Add(first, doors, 0);
  AddInTurn(first, static_cast<int>(std::lround(singles - 1.0 * rest * doors / CellCount)), singlesHere);
  Add(first, static_cast<int>(std::lround(getCells(season.Walks, TEvent::Walk))), 14);
  Add(first, static_cast<int>(std::lround(getCells(season.Strikeouts, TEvent::Strikeout))), 13);
  Add(first, chance.Round(getCells(season.HitByPitch, TEvent::HitByPitch)), 42);
  for (int i = 0; i < 3; ++i) first.push_back(static_cast<std::uint8_t>(15 + chance.Draw(9)));
  constexpr std::uint8_t beforeContact[] = {36, 38, 39, 40};
  first.push_back(beforeContact[chance.Draw(4)]);
  Add(first, Limit(1.2 + person.Skills.Contact, 0, 4), 31);  // his hit and run

  constexpr std::uint8_t grounders[] = {24, 26, 27, 25, 28, 29, 12}, flies[] = {30, 32, 33, 34, 35, 30, 32};
  first.resize(std::min<std::size_t>(first.size(), CellCount));
  const int outs = CellCount - static_cast<int>(first.size());
  const int onGround = Limit(outs * (0.5 - 0.06 * person.Skills.Power), 0, outs);
  AddInTurn(first, onGround, grounders);
  AddInTurn(first, outs - onGround, flies);

  chance.Shuffle(first);
  chance.Shuffle(second);
  PutFliesWhereTheWindBlows(first);
  std::ranges::copy(first, card.CardResults.begin());
  std::ranges::copy(second, card.SecondColumn.begin());
}

void WriteRunning(RPlayerRecord& card, const RPerson& person) {
  const storage::RBattingRecord& season = person.Season.Batting;
  const int tries = season.StolenBases + season.CaughtStealing;
  const double timesOnFirst =
      season.Hits - season.Doubles - season.Triples - season.HomeRuns + season.Walks + season.HitByPitch;
  const double attempts = Ratio(tries, timesOnFirst);
  constexpr double letters[] = {0.025, 0.05, 0.08, 0.12, 0.18, 0.25, 0.35};  // from G up to A
  constexpr std::uint8_t seldom = 7, never = 8;
  card.Speed = Limit(9 + 3.3 * person.Skills.Speed, 1, 20);
  card.StealAllowance = tries == 0 ? never : static_cast<std::uint8_t>(seldom - CountPassed(attempts, letters));
  if (tries == 0) return;
  const double needed = Ratio(season.StolenBases, tries) / Fit.JumpByLetter[card.StealAllowance];
  card.StealSuccess = Limit(36 * needed + Fit.UsualBattery, 1, 36);
}

void WriteFielding(RPlayerRecord& card, const RPerson& person, const RLeagueLevel& league) {
  // Ratings at a position: the usual one, and the least and the most that there are.
  constexpr struct {
    double Usual;
    int Least, Most;
  } ranges[] = {{1.5, 1, 2}, {7, 5, 9}, {3.5, 2, 5}, {7, 5, 9}, {4.5, 3, 6}, {8, 6, 10}, {2, 1, 3}};
  const RSkills& skills = person.Skills;
  card.PrimaryPosition = Limit(ToInt(person.Positions.front()), 1, 7);
  double strange = 0;
  for (const TPosition position : person.Positions) {
    const std::size_t place = Limit(ToInt(position), 1, 7) - 1u;
    const auto& range = ranges[place];
    const double better = skills.Glove * (range.Most - range.Least) / 4.0;
    if (card.FieldingRatings[place] == 0) {
      card.FieldingRatings[place] = Limit(range.Usual + better - strange, range.Least, range.Most);
    }
    strange = 0.7;
  }
  constexpr std::uint8_t pitchersArm = 20;
  card.Arm = person.IsPitcher() ? pitchersArm : Limit(30 + 4 * skills.Arm, pitchersArm + 1, 40);
  if (person.Positions.front() != TPosition::Catcher) return;
  const storage::RExtraRecord& season = person.Season.Extra;
  const int tries = season.StolenBasesAllowed + season.RunnersCaught;
  const double caught = tries < 25 ? league.CaughtStealing : Ratio(season.RunnersCaught, tries);
  card.ThrowingRating =
      static_cast<std::int8_t>(std::clamp(std::lround(36 * (caught - league.CaughtStealing)) + 1, -4l, 6l));
  constexpr double passedBalls[] = {0.03, 0.07, 0.12};  // a game
  card.PassedBallRating = CountPassed(Ratio(season.PassedBalls, season.Positions[1].Games), passedBalls);
}

std::uint8_t GetGrade(double hits, const RLeagueLevel& league) {
  const double comparable = hits * Ratio(Fit.UsualAverage, league.Hits * league.Worth[Index(TEvent::Single)]);
  if (comparable >= Fit.Grades[0].Average) return 1;
  for (std::size_t i = 1; i < std::size(Fit.Grades); ++i) {
    const auto& worse = Fit.Grades[i - 1];
    const auto& better = Fit.Grades[i];
    if (comparable < better.Average) continue;
    const double part = (worse.Average - comparable) / (worse.Average - better.Average);
    return Limit(worse.Grade + part * (better.Grade - worse.Grade), 1, 30);
  }
  return 30;
}

void WritePitching(RPlayerRecord& card, const RPerson& person, const RLeagueLevel& league) {
  const storage::RPitchingRecord& season = person.Season.Pitching;
  const double outs = season.Outs;
  const auto perNine = [outs](int count) { return Ratio(27.0 * count, outs); };
  const auto allows = [&](int count, TEvent event) { return perNine(count) / league.Worth[Index(event)]; };
  const double usualRuns = Fit.RunsOfNothing + Fit.RunsOfHit * perNine(season.Hits) +
                           Fit.RunsOfWalk * perNine(season.Walks) + Fit.RunsOfHomer * perNine(season.HomeRuns);
  const double moreRuns = perNine(season.EarnedRuns) - usualRuns;
  const std::uint8_t grade = GetGrade(Ratio(season.Hits, outs + season.Hits) + Fit.AverageOfRun * moreRuns, league);
  const int reliefGames = season.Games - season.GamesStarted;
  if (season.GamesStarted > 0 && (person.Starts || season.GamesStarted >= 5)) {
    constexpr double shorter[] = {18, 19.5, 21};  // outs a start
    const double length = person.Starts ? Ratio(outs, season.Games) : 0;
    card.StartingGrade = grade;
    card.StartingDurability = static_cast<std::uint8_t>(4 - CountPassed(length, shorter));
  }
  if (reliefGames > 0) {
    constexpr double longer[] = {4, 6};
    card.ReliefGrade = grade;
    card.ReliefDurability = static_cast<std::uint8_t>(3 - CountPassed(Ratio(outs, season.Games), longer));
  }

  constexpr std::uint8_t w = 0x80, x = 0x40, y = 0x20, z = 0x10, h = 8, g = 4, l = 2, m = 1;
  constexpr std::uint8_t strikeoutCodes[] = {0, x, y, x | y}, controlCodes[] = {z, 0, w},
                         homerCodes[] = {h, g, 0, l, m};
  const double strikeouts =
      Ratio(season.Strikeouts, outs + season.Hits + season.Walks) / league.Worth[Index(TEvent::Strikeout)];
  const double walks = allows(season.Walks, TEvent::Walk) - (person.Starts ? 0 : Fit.ReliefWalks);
  card.PitchingCodes = strikeoutCodes[CountPassed(strikeouts, Fit.Strikeouts)] |
                       controlCodes[CountPassed(walks, Fit.Walks)] |
                       homerCodes[CountPassed(allows(season.HomeRuns, TEvent::HomeRun), Fit.Homers)];

  constexpr double wild[] = {0.2, 0.4, 0.7};
  card.WildPitchRating = CountPassed(perNine(season.WildPitches), wild);
  const storage::RExtraRecord& extra = person.Season.Extra;
  const int tries = extra.StolenBasesAllowed + extra.RunnersCaught;
  constexpr double holds[] = {0.25, 0.35, 0.5};
  card.MoveToFirst = tries < 8 ? 1 : CountPassed(Ratio(extra.RunnersCaught, tries), holds);
  constexpr std::uint8_t hitsNobody = 0x80, neverBalks = 0x40;
  if (perNine(season.HitBatsmen) < 0.15) card.ControlCodes |= hitsNobody;
  if (season.Balks == 0) card.ControlCodes |= neverBalks;
}

}  // namespace

RPlayerRecord MakeCard(const RPerson& person, const RLeagueLevel& league, TChance& chance) {
  RPlayerRecord card;
  card.FirstName = person.FirstName;
  card.LastName = person.LastName;
  card.Bats = person.Bats;
  card.Throws = person.Throws;
  constexpr double daysHurt[] = {1, 10, 25, 50};
  card.InjuryRating = CountPassed(person.DaysHurt, daysHurt);

  // The pitchers he hits best: none in particular, left-handers, right-handers, or both as he turns around.
  constexpr std::uint8_t all = 0, left = 1, right = 2, both = 3;
  card.PlatoonRating = person.Bats == THand::Both ? 0 : Limit(2 * person.Split, 0, 5);
  card.PlatoonType = person.Bats == THand::Both   ? both
                     : card.PlatoonRating < 2     ? all
                     : person.Bats == THand::Left ? right
                                                  : left;
  WriteResults(card, person, league, chance);
  WriteRunning(card, person);
  WriteFielding(card, person, league);
  if (person.IsPitcher()) WritePitching(card, person, league);
  return card;
}

}  // namespace starter
