#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <stdexcept>

#include "playbyplay/LanguageVariables.h"

namespace playbyplay {
namespace {

TMSGComponent Parse(std::string_view text) {
  return ParseMessageText(text).Components.at(0);
}

TEST(ReadKeyword, TurnsTheWordsOfAVariableIntoNumbers) {
  const struct {
    std::string_view Text;
    TKeyword Keyword;
    std::optional<int> Value;
  } cases[] = {
      {"&P(first)", TKeyword::PersonName, 0},
      {"&P()", TKeyword::PersonName, std::nullopt},
      {"&P(SIDEWAYS)", TKeyword::TeamSide, std::nullopt},
      {"&P(BEHIND)", TKeyword::TeamSide, 5},
      {"&STD(pON3RD)", TKeyword::PlayerIdentity, 11},
      {"&STD(psnHR)", TKeyword::PlayerStat, 8},
      {"&STD(CONSECUTIVEIP)", TKeyword::NumberForm, 5},
      {"&STD(GAMESBEHIND)", TKeyword::NumberForm, 7},
      {"&STD(12)", TKeyword::Number, 12},
      {"&STD(aidbHR)", TKeyword::StatAID, 8},
  };
  for (const auto& c : cases) EXPECT_EQ(ReadKeyword(Parse(c.Text), 0, c.Keyword), c.Value) << c.Text;
}

TEST(ReadKeyword, SaysWhatIsWrong) {
  const struct {
    std::string_view Text;
    TKeyword Keyword;
    std::string_view Error;
  } cases[] = {
      {"&P(7)", TKeyword::PersonName, "SVC Invalid PersonName-Type \"7\"."},
      {"&P(EVERY)", TKeyword::PersonName, "SVC Invalid PersonName-Name \"EVERY\"."},
      {"&STD()", TKeyword::PlayerIdentity, "SVC Invalid PlayerIdentity-Type \"\"."},
      {"&STD(X)", TKeyword::Number, "SVC Invalid Number-Type \"X\"."},
      {"&STD()", TKeyword::StatAID, "SVC Stat AID missing."},
      {"&STD(psnHR)", TKeyword::StatAID, "SVC Invalid Stat AID-Name \"psnHR\"."},
  };
  for (const auto& c : cases) {
    EXPECT_THAT([&] { ReadKeyword(Parse(c.Text), 0, c.Keyword); },
                testing::ThrowsMessage<std::runtime_error>(std::string(c.Error)))
        << c.Text;
  }
}

}  // namespace
}  // namespace playbyplay
