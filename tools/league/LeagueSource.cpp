#include "tools/league/LeagueSource.h"

#include <iterator>

#include "platform/Text.h"
#include "tools/compiler/Tokens.h"

namespace starter {

namespace {

using compiler::TTokenKind;
using compiler::TTokenReader;

std::string TakeText(TTokenReader& reader, std::string_view expected, std::size_t limit) {
  const std::string text = platform::FromUtf8(reader.Take(TTokenKind::Text, expected).Text);
  if (text.empty() || text.size() > limit) {
    reader.Fail("A " + std::string(expected) + " has 1 to " + std::to_string(limit) + " characters.");
  }
  return text;
}

RNamed TakeNamed(TTokenReader& reader) {
  constexpr std::size_t longestName = 35, longestAbbreviation = 4;
  RNamed named;
  named.Name = TakeText(reader, "name", longestName);
  named.Abbreviation = reader.TakeWord("abbreviation");
  if (named.Abbreviation.size() > longestAbbreviation) reader.Fail("An abbreviation has at most 4 letters.");
  return named;
}

}  // namespace

RLeagueSource LoadLeague(const std::filesystem::path& file) {
  constexpr std::size_t longestCity = 25, longestBallpark = 4;
  RLeagueSource league;
  for (const compiler::RLine& line : compiler::ReadLines(file)) {
    TTokenReader reader(line);
    if (reader.Accept("organization")) {
      static_cast<RNamed&>(league) = TakeNamed(reader);
    } else if (reader.Accept("conference")) {
      league.Conferences.push_back({TakeNamed(reader), {}});
    } else if (reader.Accept("division")) {
      if (league.Conferences.empty()) reader.Fail("A division lies in a conference.");
      league.Conferences.back().Divisions.push_back({TakeNamed(reader), {}});
    } else {
      reader.Expect("team");
      if (league.Conferences.empty() || league.Conferences.back().Divisions.empty()) {
        reader.Fail("A team lies in a division.");
      }
      const std::string city = TakeText(reader, "city", longestCity);
      const RNamed named = TakeNamed(reader);
      const std::string ballpark = reader.TakeWord("ballpark");
      if (ballpark.size() > longestBallpark) reader.Fail("A ballpark's code has at most 4 letters.");
      league.Conferences.back().Divisions.back().Teams.push_back({named, city, ballpark});
    }
    reader.ExpectEnd();
  }
  return league;
}

std::vector<ROrigin> LoadNames(const std::filesystem::path& file) {
  constexpr std::size_t longestName = 15;
  std::vector<ROrigin> origins;
  for (const compiler::RLine& line : compiler::ReadLines(file)) {
    TTokenReader reader(line);
    if (reader.Accept("origin")) {
      reader.TakeWord("the origin's name");
      origins.push_back({reader.TakeNumber("its share"), {}, {}});
      reader.ExpectEnd();
      continue;
    }
    if (origins.empty()) reader.Fail("Names belong to an origin.");
    const bool isFirst = reader.Accept("first");
    if (!isFirst) reader.Expect("last");
    auto& names = isFirst ? origins.back().FirstNames : origins.back().LastNames;
    do names.push_back(TakeText(reader, "name", longestName));
    while (!reader.IsAtEnd());
  }
  return origins;
}

}  // namespace starter
