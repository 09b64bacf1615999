#include "tools/league/LeagueSource.h"

#include <algorithm>
#include <iterator>
#include <set>

namespace starter {

namespace {

using compiler::TTokenKind;
using compiler::TTokenReader;

std::string TakeText(TTokenReader& reader, std::string_view expected, std::size_t limit) {
  const std::string text = reader.Take(TTokenKind::Text, expected).Text;
  if (text.empty() || text.size() > limit) {
    reader.Fail("A " + std::string(expected) + " has 1 to " + std::to_string(limit) + " characters.");
  }
  if (std::ranges::any_of(text, [](char c) { return c < ' ' || c > '~'; })) reader.Fail("Names have plain letters.");
  return text;
}

std::string TakePlayersName(TTokenReader& reader) {
  constexpr std::size_t longest = 15;
  return TakeText(reader, "name", longest);
}

std::string TakeCode(TTokenReader& reader, std::string_view expected) {
  constexpr std::size_t longest = 4;
  const std::string code = reader.TakeWord(expected);
  if (code.size() > longest) reader.Fail(code + " has more than 4 letters.");
  return code;
}

RNamed TakeNamed(TTokenReader& reader) {
  constexpr std::size_t longest = 35;
  std::string name = TakeText(reader, "name", longest);
  return {std::move(name), TakeCode(reader, "abbreviation")};
}

template <class TValue, std::size_t count>
TValue TakeOneOf(TTokenReader& reader, const std::pair<std::string_view, TValue> (&values)[count],
                 std::string_view expected) {
  const std::string word = reader.TakeWord(expected);
  const auto found = std::ranges::find(values, word, &std::pair<std::string_view, TValue>::first);
  if (found == std::end(values)) reader.Fail(word + " is no " + std::string(expected) + ".");
  return found->second;
}

storage::THand TakeHand(TTokenReader& reader) {
  using enum storage::THand;
  constexpr std::pair<std::string_view, storage::THand> hands[] = {{"right", Right}, {"left", Left}, {"both", Both}};
  return TakeOneOf(reader, hands, "hand");
}

std::pair<double RSkills::*, double> TakeSkill(TTokenReader& reader) {
  using S = RSkills;
  constexpr std::pair<std::string_view, double RSkills::*> skills[] = {
      {"contact", &S::Contact}, {"power", &S::Power},     {"eye", &S::Eye},
      {"speed", &S::Speed},     {"glove", &S::Glove},     {"arm", &S::Arm},
      {"stuff", &S::Stuff},     {"control", &S::Control}, {"stamina", &S::Stamina}};
  constexpr double usual = 50, step = 18;
  constexpr int most = 100;
  double RSkills::*skill = TakeOneOf(reader, skills, "skill");
  const int value = reader.TakeNumber("how good he is");
  if (value > most) reader.Fail("A skill is 0 to 100.");
  return {skill, (value - usual) / step};
}

}  // namespace

RLeagueSource LoadLeague(const std::filesystem::path& file) {
  constexpr std::size_t longestCity = 25;
  RLeagueSource league;
  std::set<std::string> teams;
  for (const compiler::RLine& line : compiler::ReadLines(file)) {
    TTokenReader reader(line);
    if (reader.Accept("organization")) {
      static_cast<RNamed&>(league) = TakeNamed(reader);
    } else if (reader.Accept("conference")) {
      RConferenceSource conference{TakeNamed(reader)};
      conference.UsesDesignatedHitter = reader.Accept("dh");
      league.Conferences.push_back(std::move(conference));
    } else if (reader.Accept("division")) {
      if (league.Conferences.empty()) reader.Fail("A division lies in a conference.");
      league.Conferences.back().Divisions.push_back({TakeNamed(reader), {}});
    } else {
      reader.Expect("team");
      if (league.Conferences.empty() || league.Conferences.back().Divisions.empty()) {
        reader.Fail("A team lies in a division.");
      }
      const std::string city = TakeText(reader, "city", longestCity);
      RTeamSource team{TakeNamed(reader), city, "", line.Place};
      team.Ballpark = TakeCode(reader, "ballpark");
      if (!teams.insert(team.Abbreviation).second) reader.Fail("Another team is called " + team.Abbreviation + ".");
      league.Conferences.back().Divisions.back().Teams.push_back(std::move(team));
    }
    reader.ExpectEnd();
  }
  return league;
}

void CheckBallparks(const RLeagueSource& league, const std::filesystem::path& parks) {
  std::set<std::string> codes;
  for (const compiler::RLine& line : compiler::ReadLines(parks)) {
    TTokenReader reader(line);
    if (reader.Accept("park") && reader.Accept("(")) codes.insert(reader.TakeWord("the ballpark's code"));
  }
  for (const RConferenceSource& conference : league.Conferences) {
    for (const RDivisionSource& division : conference.Divisions) {
      for (const RTeamSource& team : division.Teams) {
        if (codes.contains(team.Ballpark)) continue;
        throw compiler::ESourceError(team.Place, "No ballpark is called " + team.Ballpark + ".");
      }
    }
  }
}

std::vector<ROrigin> LoadNames(const std::filesystem::path& file) {
  constexpr int all = 100;
  int shares = 0;
  std::vector<ROrigin> origins;
  for (const compiler::RLine& line : compiler::ReadLines(file)) {
    TTokenReader reader(line);
    if (reader.Accept("origin")) {
      reader.TakeWord("the origin's name");
      origins.push_back({reader.TakeNumber("its share"), {}, {}});
      reader.ExpectEnd();
      shares += origins.back().Share;
      if (shares > all) reader.Fail("With this one the origins' shares are more than 100.");
      continue;
    }
    if (origins.empty()) reader.Fail("Names belong to an origin.");
    const bool isFirst = reader.Accept("first");
    if (!isFirst) reader.Expect("last");
    auto& names = isFirst ? origins.back().FirstNames : origins.back().LastNames;
    do names.push_back(TakePlayersName(reader));
    while (!reader.IsAtEnd());
  }
  return origins;
}

std::vector<RStar> LoadStars(const std::filesystem::path& file) {
  using enum TPosition;
  constexpr std::pair<std::string_view, TPosition> positions[] = {
      {"c", Catcher},    {"1b", FirstBase},   {"2b", SecondBase}, {"3b", ThirdBase}, {"ss", Shortstop},
      {"lf", LeftField}, {"cf", CenterField}, {"rf", RightField}, {"sp", Pitcher},   {"rp", Pitcher}};
  std::vector<RStar> stars;
  for (const compiler::RLine& line : compiler::ReadLines(file)) {
    TTokenReader reader(line);
    reader.Expect("star");
    RStar star;
    star.Team = TakeCode(reader, "team");
    star.Starts = reader.Is("sp");
    star.Position = TakeOneOf(reader, positions, "position");
    star.FirstName = TakePlayersName(reader);
    star.LastName = TakePlayersName(reader);
    star.Age = reader.TakeNumber("age");
    reader.Expect("bats");
    star.Bats = TakeHand(reader);
    reader.Expect("throws");
    star.Throws = TakeHand(reader);
    while (!reader.IsAtEnd()) star.Skills.push_back(TakeSkill(reader));
    stars.push_back(std::move(star));
  }
  return stars;
}

}  // namespace starter
