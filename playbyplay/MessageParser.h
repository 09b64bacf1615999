#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace playbyplay {

enum class TParameterKind : std::uint8_t { None, Number, Word, Quoted };

struct TMSGParameter {
  TParameterKind Kind;
  std::string Text;  // of a number: its value in decimal
};

// A piece of a message: literal text, or a language variable such as "&P(LAST,DEFENSE)".
class TMSGComponent {
public:
  enum class TKind : std::uint8_t { Text, Variable };

  TMSGComponent(TKind kind, std::string text) : FKind(kind), FText(std::move(text)) {}
  void AddParameter(std::optional<TMSGParameter> parameter) { FParameters.push_back(std::move(parameter)); }

  bool IsText() const { return FKind == TKind::Text; }
  bool IsVariable() const { return FKind == TKind::Variable; }
  std::string_view GetText() const { return IsText() ? std::string_view(FText) : std::string_view(); }
  std::string_view VariableName() const {
    return IsVariable() ? std::string_view(FText).substr(1) : std::string_view();
  }

  // Counted from 0. One that is left out, empty or beyond the list has the kind None and no text.
  TParameterKind ParameterKind(std::size_t index) const;
  std::string_view ParameterText(std::size_t index) const;
  std::size_t GetParameterCount() const { return FParameters.size(); }

  std::string AsText() const;  // as it was written

private:
  TKind FKind;
  std::string FText;  // a variable's begins with "&"
  std::vector<std::optional<TMSGParameter>> FParameters;
};

enum class TParseResult : std::uint8_t {
  Parsed = 0,
  Empty = 1,
  InvalidCharacter = 2,
  InvalidVariable = 5,  // one where none may stand, or one without a name
  UnexpectedCharacter = 6,
  InvalidNumber = 7,
  OpenQuote = 8,
  OpenParameters = 9,
  OpenGroup = 10,  // a comment or a bracket that is not closed, or closed in the wrong order
  TooManyBrackets = 11,
};

struct RParsedMessage {
  TParseResult Result = TParseResult::Parsed;
  std::size_t ErrorPosition = 0;          // counted from 1; behind the last character where the text ended too early
  std::vector<TMSGComponent> Components;  // none after an error

  explicit operator bool() const { return Result <= TParseResult::Empty; }
};

// Cuts a message into literal text and language variables. A variable is written "&NAME", "&NAME(A,B)" or "&NAME:A:B";
// {comments} say nothing, nor does one [group in brackets] before the text.
RParsedMessage ParseMessageText(std::string_view text);

}  // namespace playbyplay
