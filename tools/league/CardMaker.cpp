#include "tools/league/CardMaker.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace starter {

namespace {

// Cells of a card for each time out of 36 that the season had it. What plays and pitchers make of a result isn't always
// what the card says: simulate --players measures it.
constexpr struct {
  double Single = 1.065, Double = 1.28, Triple = 1.54, Homer = 0.965, Walk = 0.985, Strikeout = 0.795,
         HitByPitch = 1.48;
} Cells;

constexpr int CellCount = 36;

using TResults = std::vector<std::uint8_t>;

void Add(TResults& results, int count, std::uint8_t result) {
  results.insert(results.end(), static_cast<std::size_t>(std::max(count, 0)), result);
}

template <class TList>
void AddInTurn(TResults& results, int count, const TList& list) {
  for (int i = 0; i < count; ++i) results.push_back(list[static_cast<std::size_t>(i) % std::size(list)]);
}

// The ballpark and the wind look at these cells only, and want to find flies to the outfield there.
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

}  // namespace

void MakeCardResults(storage::RPlayerRecord& player, const storage::RBattingRecord& season, TChance& chance) {
  const double appearances = season.AtBats + season.Walks + season.HitByPitch + season.SacrificeHits;
  const auto cells = [&](int times, double each) { return CellCount * each * times / appearances; };
  const double doubles = cells(season.Doubles, Cells.Double);
  const double triples = cells(season.Triples, Cells.Triple);
  const double homers = cells(season.HomeRuns, Cells.Homer);
  const double singles = cells(season.Hits - season.Doubles - season.Triples - season.HomeRuns, Cells.Single);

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
  Add(first, static_cast<int>(std::lround(cells(season.Walks, Cells.Walk))), 14);
  Add(first, static_cast<int>(std::lround(cells(season.Strikeouts, Cells.Strikeout))), 13);
  Add(first, chance.Round(cells(season.HitByPitch, Cells.HitByPitch)), 42);
  for (int i = 0; i < 3; ++i) first.push_back(static_cast<std::uint8_t>(15 + chance.Draw(9)));
  constexpr std::uint8_t beforeContact[] = {36, 38, 39, 40};
  first.push_back(beforeContact[chance.Draw(4)]);
  Add(first, chance.Draw(4), 31);
  constexpr std::uint8_t outs[] = {30, 24, 32, 26, 33, 27, 34, 25, 35, 28, 30, 29, 32, 12};
  first.resize(std::min<std::size_t>(first.size(), CellCount));
  AddInTurn(first, CellCount - static_cast<int>(first.size()), outs);

  chance.Shuffle(first);
  chance.Shuffle(second);
  PutFliesWhereTheWindBlows(first);
  std::ranges::copy(first, player.CardResults.begin());
  std::ranges::copy(second, player.SecondColumn.begin());
}

}  // namespace starter
