#include "playbyplay/MessageParser.h"

#include <charconv>
#include <utility>

#include "platform/Text.h"

namespace playbyplay {

namespace {

constexpr std::size_t MaxBrackets = 10;

bool IsLetter(char c) {
  return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_';
}
bool IsQuote(char c) {
  return c == '"' || c == '\'';
}

class TMessageParser {
public:
  explicit TMessageParser(std::string_view text) : FText(text) {}

  RParsedMessage Parse() {
    RParsedMessage message;
    try {
      message.Result = ParseMessage() ? TParseResult::Parsed : TParseResult::Empty;
      message.Components = std::move(FComponents);
    } catch (TParseResult error) {
      message.Result = error;
      message.ErrorPosition = FPosition + 1;
    }
    return message;
  }

private:
  static constexpr char End = 0;

  char Peek() const {
    if (FPosition == FText.size()) return End;
    const char c = FText[FPosition];
    if (c < 32) throw TParseResult::InvalidCharacter;  // those above 127 are negative
    return c;
  }
  void SkipBlanks() {
    while (Peek() == ' ') ++FPosition;
  }

  // False when nothing but blanks, comments and a bracket group stood there.
  bool ParseMessage() {
    for (bool grouped = false;;) {
      SkipBlanks();
      const char c = Peek();
      if (c == End) return false;
      if (c == '{') {
        SkipComment();
      } else if (c == '[' && !grouped) {
        SkipBrackets();
        grouped = true;
      } else {
        break;
      }
    }
    ParseText();
    return true;
  }

  void ParseText() {
    std::string text;
    const auto emit = [&] {
      if (!text.empty()) FComponents.emplace_back(TMSGComponent::TKind::Text, std::exchange(text, {}));
    };
    for (char c = Peek(); c != End; c = Peek()) {
      if (c == '[' || c == ']') throw TParseResult::UnexpectedCharacter;
      if (c == '{') {
        SkipComment();
      } else if (c == '&') {
        emit();
        ParseVariable();
      } else {
        text += IsQuote(c) ? '\'' : c;
        ++FPosition;
      }
    }
    emit();
  }

  void ParseVariable() {
    const std::size_t start = FPosition++;
    while (IsLetter(Peek()) || platform::IsDigit(Peek())) ++FPosition;
    const char c = Peek();
    if (c == '[' || c == ']') throw TParseResult::UnexpectedCharacter;
    if (FPosition == start + 1) throw TParseResult::InvalidVariable;
    FComponents.emplace_back(TMSGComponent::TKind::Variable, std::string(FText.substr(start, FPosition - start)));
    if (c != '(' && c != ':') return;
    ++FPosition;
    ParseParameters(c == '(');
  }

  // After "(" the list ends with ")". After ":" it ends before the first character that can't belong to it.
  void ParseParameters(bool inParentheses) {
    for (;;) {
      if (inParentheses) SkipBlanks();
      FComponents.back().AddParameter(ParseParameter(inParentheses));
      if (inParentheses) SkipBlanks();
      const char c = Peek();
      if (c != ':' && !inParentheses) return;
      if (c == End) throw TParseResult::OpenParameters;
      if (c == '&') throw TParseResult::InvalidVariable;
      if (c != ':' && c != ',' && c != ')') throw TParseResult::UnexpectedCharacter;
      ++FPosition;
      if (c == ')') return;
    }
  }

  std::optional<TMSGParameter> ParseParameter(bool inParentheses) {
    if (IsQuote(Peek())) return TMSGParameter{TParameterKind::Quoted, ParseQuoted()};
    const std::size_t start = FPosition;
    if (inParentheses && Peek() == '%') ++FPosition;
    bool number = FPosition == start;
    for (; IsLetter(Peek()) || platform::IsDigit(Peek()); ++FPosition) number = number && platform::IsDigit(Peek());
    if (FPosition == start) return std::nullopt;
    if (IsQuote(Peek())) throw TParseResult::UnexpectedCharacter;
    const std::string_view word = FText.substr(start, FPosition - start);
    if (!number) return TMSGParameter{TParameterKind::Word, std::string(word)};

    std::int32_t value = 0;
    if (std::from_chars(word.data(), word.data() + word.size(), value).ec != std::errc()) {
      throw TParseResult::InvalidNumber;
    }
    return TMSGParameter{TParameterKind::Number, std::to_string(value)};
  }

  // A doubled quote stands for one.
  std::string ParseQuoted() {
    const char quote = Peek();
    std::string text;
    for (;;) {
      ++FPosition;
      if (Peek() == End) throw TParseResult::OpenQuote;
      if (Peek() == quote) {
        ++FPosition;
        if (Peek() != quote) return text;
      }
      text += Peek();
    }
  }

  void SkipComment() {
    do {
      ++FPosition;
      const char c = Peek();
      if (c == End) throw TParseResult::OpenGroup;
      if (c == '&') throw TParseResult::InvalidVariable;
      if (c == '{' || c == '[' || c == ']') throw TParseResult::UnexpectedCharacter;
    } while (Peek() != '}');
    ++FPosition;
  }

  void SkipBrackets() {
    std::string open;
    do {
      const char c = Peek();
      if (c == End) throw TParseResult::OpenGroup;
      if (c == '&') throw TParseResult::InvalidVariable;
      if (c == '[' || c == '(') {
        if (open.size() == MaxBrackets) throw TParseResult::TooManyBrackets;
        open += c;
      } else if (c == ']' || c == ')') {
        if (open.back() != (c == ']' ? '[' : '(')) throw TParseResult::OpenGroup;
        open.pop_back();
      } else if (c != ' ' && c != ',' && !IsLetter(c) && !platform::IsDigit(c)) {
        throw TParseResult::UnexpectedCharacter;
      }
      ++FPosition;
    } while (!open.empty());
  }

  std::string_view FText;
  std::size_t FPosition = 0;
  std::vector<TMSGComponent> FComponents;
};

}  // namespace

TParameterKind TMSGComponent::ParameterKind(std::size_t index) const {
  if (index >= FParameters.size() || !FParameters[index] || FParameters[index]->Text.empty()) {
    return TParameterKind::None;
  }
  return FParameters[index]->Kind;
}

std::string_view TMSGComponent::ParameterText(std::size_t index) const {
  return ParameterKind(index) == TParameterKind::None ? std::string_view() : FParameters[index]->Text;
}

std::string TMSGComponent::AsText() const {
  if (FParameters.empty()) return FText;
  std::string text = FText;
  char separator = '(';
  for (const std::optional<TMSGParameter>& parameter : FParameters) {
    text += std::exchange(separator, ',');
    if (!parameter) continue;
    if (parameter->Kind != TParameterKind::Quoted) {
      text += parameter->Text;
      continue;
    }
    text += '\'';
    for (const char c : parameter->Text) text.append(c == '\'' ? 2 : 1, c);
    text += '\'';
  }
  return text + ')';
}

RParsedMessage ParseMessageText(std::string_view text) {
  return TMessageParser(text).Parse();
}

}  // namespace playbyplay
