#include "bench/Json.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace bench {

class TJson::TParser {
public:
  explicit TParser(std::string_view text) : FRest(text), FText(text) {}

  TJson ParseAll() {
    TJson value = ParseValue();
    if (Peek() != '\0') Fail();
    return value;
  }

private:
  // The next character that isn't blank; 0 at the end.
  char Peek() {
    FRest.remove_prefix(std::min(FRest.find_first_not_of(" \t\r\n"), FRest.size()));
    return FRest.empty() ? '\0' : FRest.front();
  }
  bool Take(char wanted) {
    if (Peek() != wanted) return false;
    FRest.remove_prefix(1);
    return true;
  }
  void Expect(char wanted) {
    if (!Take(wanted)) Fail();
  }
  bool TakeWord(std::string_view word) {
    if (!FRest.starts_with(word)) return false;
    FRest.remove_prefix(word.size());
    return true;
  }

  TJson ParseValue() {
    TJson value;
    switch (Peek()) {
      case '{':
        value.FValue = ParseObject();
        break;
      case '[':
        value.FValue = ParseList();
        break;
      case '"':
        value.FValue = ParseText();
        break;
      default:
        if (TakeWord("true")) {
          value.FValue = true;
        } else if (TakeWord("false")) {
          value.FValue = false;
        } else if (!TakeWord("null")) {
          value.FValue = ParseNumber();
        }
    }
    return value;
  }

  TObject ParseObject() {
    TObject object;
    Expect('{');
    if (Take('}')) return object;
    do {
      std::string key = (Peek(), ParseText());
      Expect(':');
      object.insert_or_assign(std::move(key), ParseValue());
    } while (Take(','));
    Expect('}');
    return object;
  }

  TList ParseList() {
    TList list;
    Expect('[');
    if (Take(']')) return list;
    do list.push_back(ParseValue());
    while (Take(','));
    Expect(']');
    return list;
  }

  std::string ParseText() {
    Expect('"');
    std::string text;
    while (!FRest.empty() && FRest.front() != '"') {
      if (FRest.front() == '\\') FRest.remove_prefix(1);  // games hold no characters beyond quotes and backslashes
      if (FRest.empty()) break;
      text += FRest.front();
      FRest.remove_prefix(1);
    }
    Expect('"');
    return text;
  }

  double ParseNumber() {
    double number = 0;
    const auto [end, error] = std::from_chars(FRest.data(), FRest.data() + FRest.size(), number);
    if (error != std::errc()) Fail();
    FRest.remove_prefix(static_cast<std::size_t>(end - FRest.data()));
    return number;
  }

  [[noreturn]] void Fail() const {
    const std::string_view read = FText.substr(0, FText.size() - FRest.size());
    throw std::runtime_error("No valid JSON in line " + std::to_string(1 + std::ranges::count(read, '\n')) + ".");
  }

  std::string_view FRest, FText;
};

TJson TJson::Parse(std::string_view text) {
  return TParser(text).ParseAll();
}

const TJson& TJson::operator[](std::string_view key) const {
  static const TJson null;
  const TObject& object = Get<TObject>("an object");
  const auto found = object.find(key);
  return found == object.end() ? null : found->second;
}

void TJson::ThrowWrongKind(const char* kind) {
  throw std::runtime_error("The game holds something else where " + std::string(kind) + " should stand.");
}

}  // namespace bench
