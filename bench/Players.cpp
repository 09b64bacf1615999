#include "bench/Players.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace bench {

using enum TCount;

namespace {

constexpr double OutsInInning = 3, OutsInGame = 27;

struct RLimits {
  double Least, Most;
  double Luck;  // how much further off it may be in a short run

  const char* Judge(double value) const {
    const double beyond = std::max(Least - value, value - Most);
    return beyond > Luck ? "absurd" : beyond > 0 ? "off" : "";
  }
};

struct RRate {
  const char* Name;
  TCount Count, Chances;
  double Scale;      // the rate is for that many chances
  double Noise = 1;  // how much more it varies than coin tosses: a pitcher's troubles come together
};
constexpr RRate Rates[] = {
    {"average", Hits, AtBats, 1000},
    {"doubles", Doubles, Appearances, 600},
    {"triples", Triples, Appearances, 600},
    {"homers", Homers, Appearances, 600},
    {"walks", Walks, Appearances, 600},
    {"strikeouts", Strikeouts, Appearances, 600},
    {"steals", Steals, Appearances, 600},
    {"caught stealing", Caught, Appearances, 600},
    {"earned runs", EarnedRuns, Outs, OutsInGame, 2.6},
    {"hits allowed", HitsAllowed, Outs, OutsInGame, 1.9},
    {"homers allowed", HomersAllowed, Outs, OutsInGame},
    {"walks allowed", WalksAllowed, Outs, OutsInGame, 1.2},
    {"struck out", StrikeoutsPitched, Outs, OutsInGame},
};

// Means over the players who have had chances enough, on the card and in play. x is the card's rate, y that of the
// games.
struct RMoments {
  double X = 0, Y = 0, XX = 0, XY = 0, YY = 0;
  double Noise = 0, Luck = 0;  // the variance that chance gives y, and one season's
};

RMoments GetMoments(const TPlayerBook& book, const RRate& rate) {
  const double enough = rate.Chances == Outs ? 50 * OutsInInning : 300;
  std::vector<std::pair<TLine, TLine>> lines;
  for (const RPlayerLines& player : book.GetPlayers()) {
    const TLine played = player.GetAverage();
    if (std::min(player.Card[rate.Chances], played[rate.Chances]) >= enough) lines.emplace_back(player.Card, played);
  }
  RMoments mean;
  const double share = 1.0 / static_cast<double>(lines.size()), seasons = static_cast<double>(book.CountSeasons());
  for (const auto& [card, played] : lines) {
    const double x = card.GetRate(rate.Count, rate.Chances), y = played.GetRate(rate.Count, rate.Chances);
    mean.X += share * x;
    mean.Y += share * y;
    mean.XX += share * x * x;
    mean.XY += share * x * y;
    mean.YY += share * y * y;
    mean.Noise += share * rate.Noise * y * (1 - y) / (seasons * played[rate.Chances]);
    mean.Luck += share * rate.Noise * x * (1 - x) / card[rate.Chances];
  }
  return mean;
}

// A season's leader, on average.
double GetMost(const TPlayerBook& book, TCount count) {
  double sum = 0;
  for (std::size_t season = 0; season < book.CountSeasons(); ++season) {
    double most = 0;
    for (const RPlayerLines& player : book.GetPlayers()) most = std::max(most, player.Seasons[season][count]);
    sum += most;
  }
  return sum / static_cast<double>(book.CountSeasons());
}

double GetCardsBest(const TPlayerBook& book, TCount count) {
  return std::ranges::max(book.GetPlayers(), {}, [count](const auto& player) { return player.Card[count]; })
      .Card[count];
}

double GetPercent(const TPlayerBook& book, TCount part, TCount whole) {
  TLine sum;
  for (const RPlayerLines& player : book.GetPlayers()) {
    const TLine average = player.GetAverage();
    sum[part] += average[part];
    sum[whole] += average[whole];
  }
  return 100 * sum.GetRate(part, whole);
}

// Those whose card and average season it holds for.
template <class TTest>
double CountMen(const TPlayerBook& book, TTest test) {
  return static_cast<double>(std::ranges::count_if(book.GetPlayers(), [&](const RPlayerLines& player) {
    return !player.IsPitcher() && test(player.Card[Appearances], player.GetAverage()[Appearances]);
  }));
}

// In a season, on average.
double CountIronMen(const TPlayerBook& book) {
  double men = 0;
  for (const RPlayerLines& player : book.GetPlayers()) {
    men += static_cast<double>(std::ranges::count_if(player.Seasons, [](const TLine& it) { return it[Games] >= 160; }));
  }
  return men / static_cast<double>(book.CountSeasons());
}

void PrintRow(const std::string& name, double value, const RLimits& limits) {
  std::printf("%-52s %6.1f   %3.0f to %3.0f  %s\n", name.c_str(), value, limits.Least, limits.Most,
              limits.Judge(value));
}

std::string GetName(TCount count) {
  return std::string(CountNames[static_cast<std::size_t>(count)]);
}

// What is listed of a line: a count, or a rate where it has chances.
struct RFigure {
  const char* Name;
  TCount Count;
  const char* Format = "%.0f";
  double Scale = 1;
  TCount Chances = Count;
  double Enough = 0;  // chances to be a leader

  double Get(const TLine& line) const {
    return Scale * (Chances == Count ? line[Count] : line.GetRate(Count, Chances));
  }
  std::string Compare(const RPlayerLines& player) const {
    char played[16], card[16];
    std::snprintf(played, sizeof played, Format, Get(player.Seasons.front()));
    std::snprintf(card, sizeof card, Format, Get(player.Card));
    return std::string(played) + " (" + card + ")";
  }
};
constexpr RFigure BattingFigures[] = {{"G", Games},    {"PA", Appearances}, {"AVG", Hits, "%.3f", 1, AtBats, 450},
                                      {"R", Runs},     {"H", Hits},         {"2B", Doubles},
                                      {"3B", Triples}, {"HR", Homers},      {"RBI", RunsBattedIn},
                                      {"BB", Walks},   {"SO", Strikeouts},  {"SB", Steals},
                                      {"CS", Caught},  {"E", Errors}};
constexpr RFigure PitchingFigures[] = {{"GP", GamesPitched},
                                       {"GS", Starts},
                                       {"CG", CompleteGames},
                                       {"W", Wins},
                                       {"L", Losses},
                                       {"SV", Saves},
                                       {"IP", Outs, "%.0f", 1 / OutsInInning},
                                       {"ERA", EarnedRuns, "%.2f", OutsInGame, Outs, 162 * OutsInInning},
                                       {"HA", HitsAllowed},
                                       {"HRA", HomersAllowed},
                                       {"BBA", WalksAllowed},
                                       {"K", StrikeoutsPitched}};

void PrintLeadersIn(const TPlayerBook& book, const RFigure& figure) {
  constexpr std::size_t shown = 5;
  std::vector<const RPlayerLines*> players;
  for (const RPlayerLines& player : book.GetPlayers()) {
    if (player.Seasons.front()[figure.Chances] >= figure.Enough) players.push_back(&player);
  }
  const double order = figure.Count == EarnedRuns ? 1 : -1;
  std::ranges::stable_sort(players, {},
                           [&](const auto* player) { return order * figure.Get(player->Seasons.front()); });
  players.resize(std::min(shown, players.size()));
  std::printf("%-4s", figure.Name);
  for (const RPlayerLines* player : players) {
    std::printf("%s%s %s", player == players.front() ? "" : ", ", player->Name.c_str(),
                figure.Compare(*player).c_str());
  }
  std::printf("\n");
}

void PrintMen(const TPlayerBook& book, std::string_view team, bool pitchers, std::span<const RFigure> figures) {
  const auto getWidth = [](const RFigure& figure) { return figure.Chances == figure.Count ? 10 : 14; };
  std::printf("%-24s", "");
  for (const RFigure& figure : figures) std::printf("%*s", getWidth(figure), figure.Name);
  std::printf("\n");
  for (const RPlayerLines& player : book.GetPlayers()) {
    if (player.Team != team || player.IsPitcher() != pitchers) continue;
    std::printf("%-24s", player.Name.c_str());
    for (const RFigure& figure : figures) std::printf("%*s", getWidth(figure), figure.Compare(player).c_str());
    std::printf("\n");
  }
}

}  // namespace

void PrintRates(const TPlayerBook& book) {
  constexpr RLimits ratios{0.95, 1.05, 0.06}, slopes{0.85, 1.15, 0.2}, missesByLuck{0, 1, 0.3};
  std::printf("%-16s %7s %7s %7s %7s %14s %7s %7s\n", "", "cards", "games", "ratio", "", "slope       ", "miss",
              "luck");
  for (const RRate& rate : Rates) {
    const RMoments m = GetMoments(book, rate);
    const double cards = m.XX - m.X * m.X, games = m.YY - m.Y * m.Y, both = m.XY - m.X * m.Y;
    const double ratio = m.Y / m.X, slope = both / cards;
    const double miss = std::sqrt(std::max(0.0, cards + games - 2 * both - m.Noise)), luck = std::sqrt(m.Luck);
    std::printf("%-16s %7.2f %7.2f %7.3f %-7s %7.2f %-6s %7.2f %7.2f %s\n", rate.Name, rate.Scale * m.X,
                rate.Scale * m.Y, ratio, ratios.Judge(ratio), slope, slopes.Judge(slope), rate.Scale * miss,
                rate.Scale * luck, missesByLuck.Judge(miss / luck));
  }
}

void PrintExtremes(const TPlayerBook& book) {
  PrintRow("most games pitched", GetMost(book, GamesPitched), {0, 90, 10});
  PrintRow("most innings in relief", GetMost(book, ReliefOuts) / OutsInInning, {0, 150, 20});
  for (const TCount count : {Steals, Caught, Errors, Doubles, Hits, Homers}) {
    const double best = GetCardsBest(book, count);
    PrintRow("most " + GetName(count) + ", where the cards' best is " + std::to_string(std::lround(best)),
             GetMost(book, count), {0, 1.3 * best, 0.2 * best});
  }
  PrintRow("complete games, of 100 starts", GetPercent(book, CompleteGames, Starts), {6, 12, 3});
  PrintRow("most runs off a starter in one game", GetMost(book, MostRunsInAStart), {0, 12, 1});
  PrintRow("taken out without a hit after six innings, of 100", GetPercent(book, HitlessStartsCutShort, HitlessStarts),
           {0, 20, 40});
  PrintRow("500 appearances on the card, under 300 in play",
           CountMen(book, [](double card, double played) { return card >= 500 && played < 300; }), {0, 0, 1});
  PrintRow("100 on the card, under a quarter of them in play",
           CountMen(book, [](double card, double played) { return card >= 100 && played < card / 4; }), {0, 0, 1});
  PrintRow("men with 160 games or more", CountIronMen(book), {0, 30, 10});
}

void PrintLeaders(const TPlayerBook& book) {
  std::printf("The leaders of one season; in brackets their cards\n");
  for (const RFigure& figure : BattingFigures) PrintLeadersIn(book, figure);
  for (const RFigure& figure : PitchingFigures) PrintLeadersIn(book, figure);
}

void PrintTeam(const TPlayerBook& book, std::string_view abbreviation) {
  if (std::ranges::count(book.GetPlayers(), abbreviation, &RPlayerLines::Team) == 0) {
    throw std::runtime_error("No team is called " + std::string(abbreviation) + ".");
  }
  PrintMen(book, abbreviation, false, BattingFigures);
  PrintMen(book, abbreviation, true, PitchingFigures);
}

void PrintAllLines(const TPlayerBook& book) {
  std::printf("name,team,position,starting grade,relief grade,marks,steal letter");
  for (const std::string_view name : CountNames) std::printf(",card %s,%s", name.data(), name.data());
  std::printf("\n");
  for (const RPlayerLines& player : book.GetPlayers()) {
    const storage::RPlayerRecord& ratings = player.Ratings;
    std::printf("%s,%s,%d,%d,%d,%d,%d", player.Name.c_str(), player.Team.c_str(), ratings.PrimaryPosition,
                ratings.StartingGrade, ratings.ReliefGrade, ratings.PitchingCodes, ratings.StealAllowance);
    const TLine average = player.GetAverage();
    for (std::size_t i = 0; i < std::size(CountNames); ++i) {
      std::printf(",%.0f,%.2f", player.Card[static_cast<TCount>(i)], average[static_cast<TCount>(i)]);
    }
    std::printf("\n");
  }
}

}  // namespace bench
