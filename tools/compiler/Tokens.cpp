#include "tools/compiler/Tokens.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "platform/Files.h"
#include "platform/Text.h"

namespace compiler {

namespace {

bool IsWordCharacter(char c) {
  return platform::IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
}

// Words may begin with a digit: 1b is a position.
TToken CutWordOrNumber(std::string_view text) {
  std::size_t end = 0;
  while (end < text.size() && IsWordCharacter(text[end])) ++end;
  if (!std::all_of(text.begin(), text.begin() + end, platform::IsDigit)) {
    return {TTokenKind::Word, std::string(text.substr(0, end))};
  }
  if (end + 1 < text.size() && text[end] == '.' && platform::IsDigit(text[end + 1])) {
    ++end;
    while (end < text.size() && platform::IsDigit(text[end])) ++end;
  }
  return {TTokenKind::Number, std::string(text.substr(0, end))};
}

}  // namespace

ESourceError::ESourceError(const RPlace& place, std::string_view what)
    : std::runtime_error(place.File + ':' + std::to_string(place.Line) + ": " + std::string(what)) {}

std::vector<TToken> ReadTokens(std::string_view text, const RPlace& place) {
  std::vector<TToken> tokens;
  while (!text.empty() && text.front() != '#') {
    if (text.front() == ' ') {
      text.remove_prefix(1);
      continue;
    }
    if (text.front() == '"') {
      const std::size_t end = text.find('"', 1);
      if (end == text.npos) throw ESourceError(place, "The quotation mark at the end is missing.");
      tokens.push_back({TTokenKind::Text, std::string(text.substr(1, end - 1))});
      text.remove_prefix(end + 1);
      continue;
    }
    if (IsWordCharacter(text.front())) {
      tokens.push_back(CutWordOrNumber(text));
    } else {
      constexpr std::string_view pairs[] = {"..", "<=", ">=", "<>"};
      const bool isPair = std::find(std::begin(pairs), std::end(pairs), text.substr(0, 2)) != std::end(pairs);
      tokens.push_back({TTokenKind::Sign, std::string(text.substr(0, isPair ? 2 : 1))});
    }
    text.remove_prefix(tokens.back().Text.size());
  }
  return tokens;
}

std::vector<RLine> ReadLines(const std::filesystem::path& file) {
  const platform::TBytes bytes = platform::GetDisk().Read(file);
  std::string_view rest(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  std::vector<RLine> lines;
  for (int number = 1; !rest.empty(); ++number) {
    const std::size_t end = std::min(rest.find('\n'), rest.size());
    const std::string_view text = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
    RLine line{{file.string(), number}, {}};
    line.Tokens = ReadTokens(text, line.Place);
    if (!line.Tokens.empty()) lines.push_back(std::move(line));
  }
  return lines;
}

const TToken& TTokenReader::Peek(std::size_t ahead) const {
  static const TToken end;
  return FNext + ahead < FLine.Tokens.size() ? FLine.Tokens[FNext + ahead] : end;
}

bool TTokenReader::Is(std::string_view text) const {
  return Peek().Kind != TTokenKind::Text && Peek().Text == text;
}

bool TTokenReader::Accept(std::string_view text) {
  const bool found = !IsAtEnd() && Is(text);
  FNext += found;
  return found;
}

TToken TTokenReader::Take(TTokenKind kind, std::string_view expected) {
  if (Peek().Kind != kind) FailExpecting(expected);
  return FLine.Tokens[FNext++];
}

int TTokenReader::TakeNumber(std::string_view expected) {
  if (Peek().Kind != TTokenKind::Number) FailExpecting(expected);
  const std::string_view text = FLine.Tokens[FNext++].Text;
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) Fail(std::string(text) + " is no whole number.");
  return number;
}

void TTokenReader::Expect(std::string_view text) {
  if (!Accept(text)) FailExpecting(text);
}

void TTokenReader::ExpectEnd() const {
  if (!IsAtEnd()) FailExpecting("the end of the line");
}

void TTokenReader::FailExpecting(std::string_view what) const {
  std::string message = "Expected is ";
  message.append(what).append(", but ");
  if (IsAtEnd()) {
    message += "the line ends.";
  } else {
    message.append("\"").append(Peek().Text).append("\" stands there.");
  }
  Fail(message);
}

}  // namespace compiler
