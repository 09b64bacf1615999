#include "tools/compiler/TableCompiler.h"

#include <algorithm>
#include <iterator>
#include <span>

#include "engine/plays/CardResults.h"
#include "tools/compiler/IndexNames.h"

namespace compiler {

using engine::RTableIndex;
using engine::TTableElement;

namespace {

constexpr std::int32_t Nothing = -1;

constexpr engine::RTableLayout InjuryLayout = {
    engine::TTable::InitialOT, "IDT", TTableElement::Code, {{{"dice", 36, 1}, {"injury rating", 4, 1}}}};

// Where the value stands among those of the index, from 0.
int ReadPlace(const RTableIndex& index, TTokenReader& reader, const TPlaySource& source, const TNumbers& local) {
  const std::span<const std::string_view> names = GetValueNames(index);
  const bool isName = !names.empty() && reader.Peek().Kind == TTokenKind::Word && !local.contains(reader.Peek().Text);
  int place = 0;
  if (isName) {
    const std::string name = TakeValueName(reader);
    place = static_cast<int>(std::ranges::find(names, name) - names.begin());
  } else {
    place = source.ReadOperand(reader, local) - index.First;
    if (index.Name == "pitcher row" && place == engine::card::GradedOut) place = engine::card::LastGradedResult + 1;
  }
  if (place < 0 || place >= index.Count) {
    std::string message = "There is no such ";
    reader.Fail(message.append(index.Name).append("."));
  }
  return place;
}

// "*", or values and ranges: "1,4..9".
std::vector<int> ReadPlaces(const RTableIndex& index, TTokenReader& reader, const TPlaySource& source,
                            const TNumbers& local) {
  std::vector<int> places;
  if (reader.Accept("*")) {
    for (int place = 0; place < index.Count; ++place) places.push_back(place);
    return places;
  }
  do {
    const int first = ReadPlace(index, reader, source, local);
    const int last = reader.Accept("..") ? ReadPlace(index, reader, source, local) : first;
    for (int place = first; place <= last; ++place) places.push_back(place);
  } while (reader.Accept(","));
  return places;
}

}  // namespace

TTableCompiler::TTableCompiler(const TPlaySource& source, TBlocks& blocks, TTextNumbers& messages,
                               TTextNumbers& phrases)
    : FSource(source), FBlocks(blocks), FMessages(messages), FPhrases(phrases) {
  const auto add = [&](const engine::RTableLayout& layout) {
    const std::int32_t initial = layout.Element == TTableElement::Code ? 0 : Nothing;
    FTables.push_back({layout, std::vector(static_cast<std::size_t>(layout.GetElementCount()), initial)});
  };
  for (const engine::RTableLayout& layout : engine::layout::Tables) add(layout);
  add(InjuryLayout);
}

void TTableCompiler::Compile() {
  for (const RLine& line : FSource.GetAssignments()) {
    TTokenReader reader(line);
    if (reader.Accept("table")) {
      Assign(reader);
    } else if (reader.Accept("pitcher")) {
      AssignPitcherRows(reader);
    } else {
      reader.Expect("symbol");
      const std::string name = reader.TakeWord("the symbol's name");
      const std::string text = reader.Take(TTokenKind::Text, "its text").Text;
      reader.ExpectEnd();
      FSymbols.push_back({name, FMessages.GetNumber(text, line.Place)});
    }
  }
}

void TTableCompiler::Assign(TTokenReader& reader) {
  const std::string name = reader.TakeWord("the table's name");
  const auto table = std::ranges::find(FTables, name, [](const RTable& each) { return each.Layout.Name; });
  if (table == FTables.end()) reader.Fail("No table is called \"" + name + "\".");
  TNumbers local;
  AssignCells(*table, 0, reader, 0, 0, local);
}

// The line goes on with the values of this index; `place` is that of the last one read. "name:values" names the value
// that an element belongs to.
void TTableCompiler::AssignCells(RTable& table, std::size_t index, TTokenReader reader, std::size_t cell,
                                 std::size_t place, TNumbers& local) {
  if (index < static_cast<std::size_t>(table.Layout.GetIndexCount())) {
    const RTableIndex& each = table.Layout.Indexes[index];
    std::string name;
    if (reader.Peek(1).Text == ":") {
      name = reader.TakeWord("a name");
      reader.Expect(":");
    }
    for (const int next : ReadPlaces(each, reader, FSource, local)) {
      if (!name.empty()) local[name] = next + each.First;
      const auto offset = static_cast<std::size_t>(next);
      AssignCells(table, index + 1, reader, cell * static_cast<std::size_t>(each.Count) + offset, offset, local);
    }
    local.erase(name);
    return;
  }

  reader.Expect("=");
  std::int32_t& element = table.Elements[cell];
  switch (table.Layout.Element) {
    case TTableElement::Code:
      element = FSource.ReadValue(reader, local);
      if (element < 0 || element > 255) reader.Fail(std::to_string(element) + " is too much for this table.");
      break;
    case TTableElement::Block: element = reader.Accept("none") ? Nothing : FBlocks.GetNumber(reader, local); break;
    default: {  // several texts take turns along the last index
      std::vector<std::string> texts;
      while (!reader.IsAtEnd()) texts.push_back(reader.Take(TTokenKind::Text, "a text").Text);
      if (texts.empty()) reader.FailExpecting("a text");
      const std::string text = FSource.FillIn(texts[place % texts.size()], local, reader.GetPlace());
      element =
          (table.Layout.Element == TTableElement::Phrase ? FPhrases : FMessages).GetNumber(text, reader.GetPlace());
    }
  }
  reader.ExpectEnd();
}

// How a good pitcher changes a batter's result: "pitcher 2..6 18 to 600 gives 30 32 marks 44 43". For each point of his
// grade, 18 out of a thousand become one of the results given, up to 600. A quarter of the rest becomes each of the
// results under "marks". With "below 5", it is poor pitchers who give something away: the poorer, the more.
void TTableCompiler::AssignPitcherRows(TTokenReader& reader) {
  RTable& table = FTables[static_cast<std::size_t>(engine::TTable::PCT)];
  const std::vector<int> rows = ReadPlaces(engine::layout::PitcherRow, reader, FSource, {});
  const int rate = FSource.ReadOperand(reader, {});
  const int most = reader.Accept("to") ? FSource.ReadOperand(reader, {}) : 1000;
  const int below = reader.Accept("below") ? FSource.ReadOperand(reader, {}) : 0;
  const auto readResults = [&] {
    std::vector<int> results;
    while (reader.Peek().Kind == TTokenKind::Number) results.push_back(FSource.ReadOperand(reader, {}));
    return results;
  };
  reader.Expect("gives");
  const std::vector<int> results = readResults();
  if (results.empty()) reader.FailExpecting("a result");
  const std::vector<int> marks = reader.Accept("marks") ? readResults() : std::vector<int>();
  reader.ExpectEnd();

  constexpr int grades = engine::layout::PitcherGrade.Count;
  for (std::size_t cell = 0; cell < table.Elements.size(); ++cell) {
    const int grade = static_cast<int>(cell) % grades + 1;
    const int row = static_cast<int>(cell) / grades % engine::layout::PitcherRow.Count;
    const int situation = static_cast<int>(cell) / grades / engine::layout::PitcherRow.Count;
    if (std::ranges::find(rows, row) == rows.end()) continue;
    // Each cell has its own threshold. These factors share the chances evenly among neighboring grades and all base
    // situations.
    const int threshold = (grade * 9 + situation * 3 + row * 11) % 16 * 1000 / 16 + 1000 / 32;
    const int chance = std::min(most, rate * std::max(0, below > 0 ? below - grade : grade));
    const auto quarter = static_cast<std::size_t>((1000 - threshold) / 250);
    std::int32_t& element = table.Elements[cell];
    element = 0;
    if (threshold < chance) {
      element = results[static_cast<std::size_t>(grade + situation + row) % results.size()];
    } else if (quarter < marks.size()) {
      element = marks[quarter];
    }
  }
}

void TTableCompiler::PlaceBlocks(const std::vector<std::int32_t>& offsets) {
  for (RTable& table : FTables) {
    if (table.Layout.Element != TTableElement::Block) continue;
    for (std::int32_t& element : table.Elements) {
      if (element != Nothing) element = offsets[static_cast<std::size_t>(element)];
    }
  }
}

}  // namespace compiler
