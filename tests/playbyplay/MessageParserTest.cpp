#include <gtest/gtest.h>
#include <string>
#include <string_view>

#include "playbyplay/MessageParser.h"

namespace playbyplay {
namespace {

// Each component as it was written; those that follow are set off by "|".
std::string Describe(const RParsedMessage& message) {
  std::string text;
  for (const TMSGComponent& component : message.Components) {
    if (!text.empty()) text += '|';
    text += component.AsText();
  }
  return text;
}

TEST(ParseMessageText, CutsMessagesIntoTextAndVariables) {
  const struct {
    std::string_view Text, Components;
  } cases[] = {
      {"&0 singles.", "&0| singles."},
      {"&NUMS:7, then", "&NUMS(7)|, then"},
      {"&A:1:2 x", "&A(1,2)| x"},
      {"&A:1,2", "&A(1)|,2"},
      {"&A:&B", "&A()|&B"},
      {"&A()", "&A()"},
      {"&A( 007 ,, x1 : 12ab)", "&A(7,,x1,12ab)"},
      {"&BATTER(FIRST,\"O'V\"\"ell\")!", "&BATTER(FIRST,'O''V\"ell')|!"},
      {"a \"big\" swing}", "a 'big' swing}"},
      {"  [one, (2)] {note} text{note} goes on", "text goes on"},
  };
  for (const auto& c : cases) {
    const RParsedMessage message = ParseMessageText(c.Text);
    EXPECT_EQ(message.Result, TParseResult::Parsed) << c.Text;
    EXPECT_EQ(Describe(message), c.Components) << c.Text;
  }
}

TEST(ParseMessageText, SaysWhereAndWhyATextIsWrong) {
  const struct {
    std::string_view Text;
    TParseResult Result;
    std::size_t Position;
  } cases[] = {
      {"  {note}", TParseResult::Empty, 0},
      {"caf\xe9", TParseResult::InvalidCharacter, 4},
      {"&", TParseResult::InvalidVariable, 2},
      {"a & b", TParseResult::InvalidVariable, 4},
      {"&A(&B)", TParseResult::InvalidVariable, 4},
      {"x [a]", TParseResult::UnexpectedCharacter, 3},
      {"[a][b]", TParseResult::UnexpectedCharacter, 4},
      {"&A(1'x')", TParseResult::UnexpectedCharacter, 5},
      {"&A(99999999999)", TParseResult::InvalidNumber, 15},
      {"&A('x", TParseResult::OpenQuote, 6},
      {"&A(1", TParseResult::OpenParameters, 5},
      {"[a(b]", TParseResult::OpenGroup, 5},
      {"{a", TParseResult::OpenGroup, 3},
      {"[((((((((((", TParseResult::TooManyBrackets, 11},
  };
  for (const auto& c : cases) {
    const RParsedMessage message = ParseMessageText(c.Text);
    EXPECT_EQ(message.Result, c.Result) << c.Text;
    EXPECT_EQ(message.ErrorPosition, c.Position) << c.Text;
  }
}

TEST(MessageComponent, ReadsAnEmptyParameterAsAbsent) {
  const RParsedMessage message = ParseMessageText("&A(,'',X)");
  ASSERT_EQ(message.Components.size(), 1u);
  const TMSGComponent& variable = message.Components.front();
  EXPECT_EQ(variable.VariableName(), "A");
  EXPECT_EQ(variable.ParameterKind(0), TParameterKind::None);
  EXPECT_EQ(variable.ParameterKind(1), TParameterKind::None);
  EXPECT_EQ(variable.ParameterKind(2), TParameterKind::Word);
  EXPECT_EQ(variable.ParameterText(2), "X");
  EXPECT_EQ(variable.ParameterKind(3), TParameterKind::None);
}

}  // namespace
}  // namespace playbyplay
