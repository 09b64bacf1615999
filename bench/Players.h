#pragma once

#include <string_view>

#include "bench/PlayerBook.h"

// How well players repeat the seasons on their cards. A figure outside its limits is marked "off"; one so far outside
// that not even the luck of three seasons explains it, "absurd".
namespace bench {

// For 13 rates: all players against their cards (ratio), the good against the poor (slope), and a player's lasting
// distance from his card (miss) beside what chance does in one season (luck).
void PrintRates(const TPlayerBook& book);

// Whether a season's leaders, the pitchers' work and everybody's playing time are those of a real league.
void PrintExtremes(const TPlayerBook& book);

// Of the first season, each man beside his card.
void PrintLeaders(const TPlayerBook& book);
void PrintTeam(const TPlayerBook& book, std::string_view abbreviation);

// Everybody's ratings, card and average season, separated by commas: what cards are fitted with.
void PrintAllLines(const TPlayerBook& book);

}  // namespace bench
