#include "tools/compiler/PlaySource.h"

#include <algorithm>
#include <utility>

#include "engine/plays/Instructions.h"

namespace compiler {

namespace {

// Positions and bases, wherever a number may stand.
const TNumbers& GetCommonNumbers() {
  static const TNumbers numbers = {{"p", 1},  {"c", 2},  {"1b", 3}, {"2b", 4},  {"3b", 5},     {"ss", 6},
                                   {"lf", 7}, {"cf", 8}, {"rf", 9}, {"dh", 10}, {"batter", 0}, {"home", 0}};
  return numbers;
}

// The lines of a source, and how far they are read.
class TLines {
public:
  explicit TLines(std::vector<RLine> lines) : FLines(std::move(lines)) {}

  bool IsAtEnd() const { return FNext == FLines.size(); }
  const RLine& Peek() const { return FLines[FNext]; }
  RLine Take() { return std::move(FLines[FNext++]); }

  // Up to the line "end", or a line that begins another part of the enclosing statement. A line that can't be in a
  // block shows that "end" is missing.
  std::vector<RStatement> TakeBody(const RPlace& opened, std::initializer_list<std::string_view> separators = {}) {
    std::vector<RStatement> body;
    constexpr std::string_view others[] = {"block", "message", "words", "map", "number", "table", "pitcher", "symbol"};
    for (;;) {
      const std::string_view word = IsAtEnd() ? "" : std::string_view(Peek().Tokens.front().Text);
      if (IsAtEnd() || std::ranges::find(others, word) != std::end(others)) {
        throw ESourceError(opened, "The \"end\" that belongs to this line is missing.");
      }
      if (word == "end" || std::find(separators.begin(), separators.end(), word) != separators.end()) return body;
      body.push_back(TakeStatement());
    }
  }

private:
  RStatement TakeStatement() {
    RStatement statement;
    const std::string word = Peek().Tokens.front().Text;
    const engine::RInstruction* instruction = engine::FindInstruction(word);
    const auto takePart = [&](std::initializer_list<std::string_view> separators) {
      RStatement::RPart part{Take(), {}};
      part.Body = TakeBody(part.Line.Place, separators);
      statement.Parts.push_back(std::move(part));
    };
    if (word == "if") {
      do takePart({"elif", "else"});
      while (Peek().Tokens.front().Text != "end");
    } else if (word == "choose") {
      do takePart({"or"});
      while (Peek().Tokens.front().Text != "end");
    } else if (instruction && (instruction->HasCases() || instruction->CountBranches() > 1)) {
      do takePart({"case"});
      while (Peek().Tokens.front().Text != "end");
    } else {
      statement.Parts.push_back({Take(), {}});
      return statement;
    }
    Take();  // "end"
    return statement;
  }

  std::vector<RLine> FLines;
  std::size_t FNext = 0;
};

RTexts TakeTexts(TLines& lines, const RPlace& place) {
  RTexts texts{place, {}, 0};
  while (!lines.IsAtEnd() && lines.Peek().Tokens.front().Kind == TTokenKind::Text) {
    const RLine line = lines.Take();
    TTokenReader reader(line);
    while (!reader.IsAtEnd()) {
      texts.Texts.push_back({reader.Take(TTokenKind::Text, "a text in quotation marks").Text, line.Place});
    }
  }
  if (texts.Texts.empty()) throw ESourceError(place, "The texts are missing.");
  return texts;
}

std::vector<std::string> ReadParameters(TTokenReader& reader) {
  std::vector<std::string> parameters;
  if (!reader.Accept("(")) return parameters;
  do parameters.push_back(reader.TakeWord("a name"));
  while (reader.Accept(","));
  reader.Expect(")");
  return parameters;
}

template <class T>
void Add(std::map<std::string, T>& map, const std::string& name, T value) {
  const RPlace place = value.Place;
  if (!map.emplace(name, std::move(value)).second) throw ESourceError(place, "There is another \"" + name + "\".");
}

}  // namespace

void TPlaySource::Load(const std::filesystem::path& file) {
  TLines lines(ReadLines(file));
  while (!lines.IsAtEnd()) {
    const RLine line = lines.Take();
    TTokenReader reader(line);
    if (reader.Is("table") || reader.Is("pitcher") || reader.Is("symbol")) {
      FAssignments.push_back(line);
    } else if (reader.Accept("message")) {
      const std::string name = reader.TakeWord("the message's name");
      reader.ExpectEnd();
      Add(FMessages, name, TakeTexts(lines, line.Place));
    } else if (reader.Accept("words")) {
      const std::string name = reader.TakeWord("the list's name");
      const int first = ReadValue(reader, {});
      reader.ExpectEnd();
      RTexts words = TakeTexts(lines, line.Place);
      words.First = first;
      Add(FWords, name, std::move(words));
    } else if (reader.Accept("map")) {
      LoadMap(reader);
    } else if (reader.Accept("number")) {
      const std::string name = reader.TakeWord("the number's name");
      FNumbers[name] = ReadValue(reader, {});
      reader.ExpectEnd();
    } else if (reader.Accept("block")) {
      const std::string name = reader.TakeWord("the block's name");
      RBlockSource block{line.Place, ReadParameters(reader), {}};
      reader.ExpectEnd();
      block.Body = lines.TakeBody(line.Place);
      lines.Take();  // "end"
      Add(FBlocks, name, std::move(block));
    } else {
      reader.FailExpecting("message, words, map, number, block, table, pitcher or symbol");
    }
  }
}

void TPlaySource::LoadMap(TTokenReader& reader) {
  std::map<int, int>& map = FMaps[reader.TakeWord("the map's name")];
  while (!reader.IsAtEnd()) {
    const int key = ReadOperand(reader, {});
    reader.Expect(":");
    map[key] = ReadOperand(reader, {});
  }
}

int TPlaySource::ReadValue(TTokenReader& reader, const TNumbers& local) const {
  int value = ReadProduct(reader, local);
  for (;;) {
    if (reader.Accept("+")) {
      value += ReadProduct(reader, local);
    } else if (reader.Accept("-")) {
      value -= ReadProduct(reader, local);
    } else {
      return value;
    }
  }
}

int TPlaySource::ReadProduct(TTokenReader& reader, const TNumbers& local) const {
  int value = ReadOperand(reader, local);
  for (;;) {
    if (reader.Accept("*")) {
      value *= ReadOperand(reader, local);
    } else if (reader.Accept("/")) {
      const int divisor = ReadOperand(reader, local);
      if (divisor == 0) reader.Fail("Nothing can be divided by 0.");
      value /= divisor;
    } else {
      return value;
    }
  }
}

int TPlaySource::ReadOperand(TTokenReader& reader, const TNumbers& local) const {
  if (reader.Accept("-")) return -ReadOperand(reader, local);
  if (reader.Accept("(")) {
    const int value = ReadValue(reader, local);
    reader.Expect(")");
    return value;
  }
  if (reader.Peek().Kind == TTokenKind::Number) return reader.TakeNumber("a number");
  const std::string name = reader.TakeWord("a number or a name");
  if (const auto map = FMaps.find(name); map != FMaps.end()) {
    reader.Expect("(");
    const int key = ReadValue(reader, local);
    reader.Expect(")");
    const auto found = map->second.find(key);
    if (found == map->second.end()) reader.Fail("The map " + name + " has nothing for " + std::to_string(key) + ".");
    return found->second;
  }
  for (const TNumbers* numbers : {&local, &FNumbers, &GetCommonNumbers()}) {
    if (const auto found = numbers->find(name); found != numbers->end()) return found->second;
  }
  reader.Fail("Nothing is called \"" + name + "\".");
}

std::string TPlaySource::FillIn(const std::string& text, const TNumbers& local, const RPlace& place) const {
  std::string filled;
  std::string_view rest = text;
  for (std::size_t open = rest.find('{'); open != rest.npos; open = rest.find('{')) {
    const std::size_t close = rest.find('}', open);
    if (close == rest.npos) throw ESourceError(place, "A brace isn't closed in \"" + text + "\".");
    const RLine inner{place, ReadTokens(rest.substr(open + 1, close - open - 1), place)};
    TTokenReader reader(inner);
    const RTexts* words = FindWords(reader.Peek().Text);
    if (words) reader.TakeWord("a list");
    const int value = ReadValue(reader, local);
    reader.ExpectEnd();
    filled += rest.substr(0, open);
    if (words) {
      const int index = value - words->First;
      if (index < 0 || index >= static_cast<int>(words->Texts.size())) {
        throw ESourceError(place, "The list has no word for " + std::to_string(value) + ".");
      }
      filled += words->Texts[static_cast<std::size_t>(index)].Text;
    } else {
      filled += std::to_string(value);
    }
    rest.remove_prefix(close + 1);
  }
  return filled.append(rest);
}

}  // namespace compiler
