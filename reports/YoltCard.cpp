#include "reports/YoltCard.h"

#include <algorithm>
#include <bit>

#include "reports/statistics/PositionText.h"
#include "reports/statistics/entities/PlayerRatings.h"
#include "storage/teams/Player.h"

namespace reports {

using enum statistics::TStatId;
using storage::RPlayerRecord;
using storage::TPosition;

namespace {

constexpr int Pitcher = ToInt(TPosition::Pitcher), Outfielder = statistics::CardOutfield;

std::string GetPlayerNoun(int position) {
  constexpr const char* nouns[] = {"",          "Pitcher",   "Catcher", "Firstbaseman", "Secondbaseman", "Thirdbaseman",
                                   "Shortstop", "Outfielder"};
  return statistics::IsOnCard(position) ? nouns[position] : "";
}

// "(2B-7)"
std::string GetRatingAt(int position, int rating) {
  if (!statistics::IsOnCard(position)) return "";
  return "(" + statistics::GetCardPositionText(position, statistics::TPositionForm::Short) + "-" +
         std::to_string(rating) + ")";
}

std::string GetCardText(const storage::TPlayer& player, statistics::TStatId id) {
  return std::string(statistics::GetRatingText({.Id = id}, player, 0)->GetText());
}

// "(XY)(Z)": strikeouts, then control.
std::string GetLetters(const storage::TPlayer& player) {
  const std::string strikeouts = GetCardText(player, aidaStrikeouts), control = GetCardText(player, aidaControl);
  std::string text = strikeouts.empty() ? "" : "(" + strikeouts + ")";
  for (const char letter : {'Z', 'W'}) {
    if (control.find(letter) != std::string::npos) text += {'(', letter, ')'};
  }
  return text;
}

std::string GetGrade(const RPlayerRecord& card) {
  const std::string starting = std::to_string(card.StartingGrade), relief = std::to_string(card.ReliefGrade);
  if (card.ReliefGrade == 0 || card.ReliefGrade == card.StartingGrade) return starting;
  return card.StartingGrade == 0 ? relief + "*" : starting + "(" + relief + "*)";
}

std::string GetOtherPositions(const storage::TPlayer& player) {
  const RPlayerRecord& card = player.GetRecord();
  std::string text;
  for (int position = Pitcher + 1; position <= Outfielder; ++position) {
    const bool isRated = (player.GetPositionMask() >> position & 1) != 0;
    if (isRated && position != card.PrimaryPosition)
      text += GetRatingAt(position, player.GetFieldingRating(TPosition(position)));
  }
  if (card.PrimaryPosition == Pitcher || (card.StartingGrade == 0 && card.ReliefGrade == 0)) return text;
  return text + "(" + std::to_string(std::max(card.StartingGrade, card.ReliefGrade)) +
         (card.ReliefGrade < card.StartingGrade ? " P-" : "* P-") +
         std::to_string(player.GetFieldingRating(TPosition::Pitcher)) + ")" + GetLetters(player);
}

std::string GetDurability(const RPlayerRecord& card) {
  std::string text = "Dur: ";
  if (card.StartingGrade != 0) text += "Q" + std::to_string(card.StartingDurability) + "  ";
  if (card.ReliefGrade != 0) text += "Q" + std::to_string(card.ReliefDurability) + "*";
  return text;
}

}  // namespace

std::string GetFieldingLine(const storage::TPlayer& player) {
  constexpr int slow = 6, fast = 15;
  const RPlayerRecord& card = player.GetRecord();
  const std::string speed = card.Speed <= slow ? "(S)" : card.Speed >= fast ? "(F)" : "";
  const auto rating = static_cast<int>(statistics::GetRating(aidaPrimeRating, player, 0).Value);

  // With many positions there is no room for words.
  constexpr int many = 4;
  if (std::popcount(player.GetPositionMask()) >= many)
    return speed + GetRatingAt(card.PrimaryPosition, rating) + GetOtherPositions(player);
  const bool isPitcher = card.PrimaryPosition == Pitcher;
  return speed + (isPitcher ? "Grade " + GetGrade(card) + " " : "") + GetPlayerNoun(card.PrimaryPosition) + "(" +
         std::to_string(rating) + ")" + (isPitcher ? GetLetters(player) : "") + GetOtherPositions(player);
}

RYoltCard::RYoltCard(const storage::TPlayer& player)
    : FirstName(player.GetRecord().FirstName),
      LastName(player.GetRecord().LastName),
      Fielding(GetFieldingLine(player)),
      HasSecondColumn(player.GetRecord().SecondColumn[0] != 0),
      InjuryRating("J-" + std::to_string(player.GetRecord().InjuryRating)) {
  const RPlayerRecord& card = player.GetRecord();
  const auto get = [&](statistics::TStatId id) { return GetCardText(player, id); };
  const auto number = [](int value) { return std::to_string(value); };

  const RRating bats{"Bats:", get(aidaBats) + " " + get(aidaType) + "-" + number(card.PlatoonRating)};
  const RRating throws{"Throws:", get(aidaThrows) + " " + number(card.Arm)};
  const RRating speed{"Speed:", number(card.Speed)};
  const RRating steal{"Steal:", get(aidaStealAllowance) + "-" + number(card.StealSuccess)};
  if (player.GetPitchingGrades() == storage::TPitchingGrades::None) {
    Ratings = {{bats, {}, throws}, {speed}, {steal}};
  } else {
    Ratings = {{bats, RRating{"HR:", get(aidaHomeRuns)}, throws},
               {speed, RRating{"HB:", get(aidaHitsBatsmen)}, RRating{"WP:", number(card.WildPitchRating)}},
               {steal, RRating{"MF:", number(card.MoveToFirst)}, RRating{"BK:", get(aidaBalk)}}};
    Durability = GetDurability(card);
  }

  // 11, 31 and 51 stand in the first line, 21, 41 and 61 in the seventh.
  for (std::size_t line = 0; line < Results.size(); ++line) {
    for (std::size_t column = 0; column < 3; ++column) {
      const std::size_t first = 2 * column + line / 6, second = line % 6, index = 6 * first + second;
      Results[line][column] = {static_cast<int>(10 * (first + 1) + second + 1), card.CardResults[index],
                               card.SecondColumn[index]};
    }
  }
}

}  // namespace reports
