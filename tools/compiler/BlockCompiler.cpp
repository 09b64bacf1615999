#include "tools/compiler/BlockCompiler.h"

#include <algorithm>
#include <iterator>
#include <limits>
#include <optional>
#include <span>

#include "engine/plays/TableRecords.h"
#include "engine/plays/Vocabulary.h"
#include "platform/Text.h"
#include "reports/statistics/Catalogue.h"
#include "tools/compiler/Bytes.h"
#include "tools/compiler/IndexNames.h"

namespace compiler {

using engine::RInstruction;
using engine::TOpcode;
using engine::TOperand;

namespace {

// The names of an instruction's cases, if it has names for them. The first case is the next instruction.
struct RWays {
  TOpcode Opcode;
  std::vector<std::string_view> Names;
};

const RWays* FindWays(TOpcode opcode) {
  static const std::vector<std::string_view> classes = {"0", "1", "2", "3", "4", "5", "6"};
  static const RWays ways[] = {
      {TOpcode::Bases, {std::begin(SituationNames), std::end(SituationNames)}},
      {TOpcode::WindStrength, {"0", "1", "2", "3"}},
      {TOpcode::Wind, {"none", "in", "out"}},
      {TOpcode::AnnouncersTeam, {"any", "home", "visitor"}},
      {TOpcode::CardClass, classes},
      {TOpcode::StatClass, classes},
      {TOpcode::Role, {"out", "injured", "other"}},
      {TOpcode::Throw, {"out", "far", "misplay", "safe", "easy"}},
      {TOpcode::Relay, {"out", "far", "misplay", "safe", "easy"}},
  };
  const auto found = std::ranges::find(ways, opcode, &RWays::Opcode);
  return found == std::end(ways) ? nullptr : found;
}

std::optional<int> FindName(std::span<const std::string_view> names, std::string_view name) {
  const auto found = std::ranges::find_if(names, [&](auto each) { return platform::EqualsInAnyCase(each, name); });
  return found == names.end() ? std::nullopt : std::optional(static_cast<int>(found - names.begin()));
}

// The number that a name stands for only where such an operand is expected.
std::optional<int> FindOperandName(TOperand operand, const std::string& name) {
  constexpr std::string_view hands[] = {"right", "left", "both"};
  switch (operand) {
    case TOperand::Side: return FindName(engine::SideSelectorNames, name);
    case TOperand::Player: return FindName(engine::PlayerIdentityNames, "p" + name);
    case TOperand::Hand: return FindName(hands, name);
    case TOperand::Stat: {
      const auto found = std::ranges::find_if(
          engine::PlayerStats, [&](const auto& each) { return platform::EqualsInAnyCase(each.Name.substr(3), name); });
      if (found == std::end(engine::PlayerStats)) return std::nullopt;
      return static_cast<int>(found - std::begin(engine::PlayerStats));
    }
    case TOperand::Statistic: {
      const int id = static_cast<int>(statistics::AIDFromName(name));
      return id == 0 ? std::nullopt : std::optional(id);
    }
    default: return std::nullopt;
  }
}

struct RRange {
  int Low, High;
};

RRange GetRange(TOperand operand) {
  switch (operand) {
    case TOperand::Position: return {1, 9};
    case TOperand::Base: return {0, 3};
    case TOperand::HitBases: return {1, 4};
    case TOperand::Hand: return {0, 2};
    case TOperand::Side: return {0, std::size(engine::SideSelectorNames) - 1};
    case TOperand::Player: return {0, std::size(engine::PlayerIdentityNames) - 1};
    case TOperand::Stat: return {0, std::size(engine::PlayerStats) - 1};
    case TOperand::Signed: return {-128, 127};
    case TOperand::Word:
    case TOperand::Statistic: return {0, 65535};
    case TOperand::Long: return {std::numeric_limits<int>::min(), std::numeric_limits<int>::max()};
    default: return {0, 255};
  }
}

// These never go on to the next instruction.
bool IsLast(TOpcode opcode) {
  return opcode == TOpcode::Skip || opcode == TOpcode::GoTo || opcode == TOpcode::Return || opcode == TOpcode::Stop ||
         opcode == TOpcode::RunningPlay;
}

}  // namespace

// Compiles the statements of one block.
class TBlocks::TCode {
public:
  TCode(TBlocks& blocks, RBlock& block) : FBlocks(blocks), FBlock(block) {}

  void CompileBody(const std::vector<RStatement>& body) {
    for (const RStatement& statement : body) CompileStatement(statement);
  }

private:
  void CompileStatement(const RStatement& statement) {
    const RLine& line = statement.Parts.front().Line;
    TTokenReader reader(line);
    FPlace = &line.Place;
    if (!FIsReachable) reader.Fail("This line is never reached.");
    if (reader.Accept("if")) return CompileIf(statement);
    if (reader.Accept("say")) return CompileSay(reader);

    const std::string name = reader.TakeWord("a statement");
    const RInstruction* instruction = engine::FindInstruction(name);
    if (!instruction || instruction->Opcode == TOpcode::Message || instruction->Opcode == TOpcode::Skip ||
        instruction->Opcode == TOpcode::Far) {
      reader.Fail("No statement is called \"" + name + "\".");
    }
    if (instruction->IsTest()) reader.Fail("\"" + name + "\" is a test: it belongs behind \"if\".");
    if (statement.Parts.size() > 1 || instruction->HasCases()) return CompileCases(statement, *instruction, reader);
    std::vector<int> operands = ReadOperands(*instruction, reader);
    if (instruction->Opcode == TOpcode::Move && reader.Accept("norbi")) {
      if (operands[1] != 0) reader.Fail("Only a run can be without a run batted in.");
      operands[1] = 4;
    }
    reader.ExpectEnd();
    Emit(*instruction, std::move(operands));
  }

  void CompileIf(const RStatement& statement) {
    const int end = NewLabel();
    for (const RStatement::RPart& part : statement.Parts) {
      TTokenReader reader(part.Line);
      FPlace = &part.Line.Place;
      const bool isElse = reader.Accept("else");
      if (!isElse && !reader.Accept("if")) reader.Expect("elif");
      if (!isElse && reader.Accept("is")) {
        if (!IsOneOf(reader)) continue;
        CompileBody(part.Body);
        break;
      }
      const int no = isElse ? NewLabel() : CompileCondition(reader);
      reader.ExpectEnd();
      CompileBody(part.Body);
      if (&part != &statement.Parts.back()) Skip(end);
      PutLabel(no);
    }
    PutLabel(end);
  }

  // "is f p,c" is decided here, not in the game: the block gets only the part that is meant for its values.
  bool IsOneOf(TTokenReader& reader) {
    const int value = FBlocks.FSource.ReadOperand(reader, FBlock.Arguments);
    bool isAmong = false;
    do isAmong |= FBlocks.FSource.ReadOperand(reader, FBlock.Arguments) == value;
    while (reader.Accept(","));
    reader.ExpectEnd();
    return isAmong;
  }

  // Continues if the test is true. Returns the label where it leads otherwise.
  int CompileCondition(TTokenReader& reader) {
    const int yes = NewLabel();
    for (;;) {
      const int no = NewLabel();
      do CompileTest(reader, no);
      while (reader.Accept("and"));
      if (!reader.Accept("or")) {
        PutLabel(yes);
        return no;
      }
      Skip(yes);
      PutLabel(no);
    }
  }

  void CompileTest(TTokenReader& reader, int no) {
    if (reader.Accept("not")) {
      const int holdsNot = NewLabel();
      CompileTest(reader, holdsNot);
      Skip(no);
      PutLabel(holdsNot);
      return;
    }
    const std::string name = reader.TakeWord("a test");
    if (name == "on") {
      const int base = ReadOperand(TOperand::Base, reader);
      constexpr int home = static_cast<int>(engine::TPlayerIdentity::Batter);
      Emit(*engine::FindInstruction("there"), {static_cast<int>(engine::TSideSelector::Offense), home + base}, {no});
      return;
    }
    if (name == "situation") {
      Emit(*engine::FindInstruction(name), {TakeSituation(reader)}, {no});
      return;
    }
    const RInstruction* instruction = engine::FindInstruction(name);
    if (!instruction || !instruction->IsTest()) reader.Fail("No test is called \"" + name + "\".");
    Emit(*instruction, ReadOperands(*instruction, reader), {no});
  }

  void CompileSay(TTokenReader& reader) {
    RTexts message{*FPlace, {}};
    if (reader.Peek().Kind == TTokenKind::Text) {
      message.Texts = {{reader.Take(TTokenKind::Text, "a text").Text, *FPlace}};
    } else {
      const std::string name = reader.TakeWord("a message or its text");
      const RTexts* found = FBlocks.FSource.FindMessage(name);
      if (!found) reader.Fail("No message is called \"" + name + "\".");
      FBlocks.FSaid.insert(name);
      message = *found;
    }
    reader.ExpectEnd();

    const int end = NewLabel();
    std::vector<int> others;
    for (std::size_t i = 1; i < message.Texts.size(); ++i) others.push_back(NewLabel());
    if (!others.empty()) Emit(*engine::FindInstruction("choose"), {static_cast<int>(message.Texts.size())}, others);
    for (std::size_t i = 0; i < message.Texts.size(); ++i) {
      if (i > 0) PutLabel(others[i - 1]);
      const auto& [wording, place] = message.Texts[i];
      const std::string text = FBlocks.FSource.FillIn(wording, FBlock.Arguments, place);
      Emit(*engine::FindInstruction("message"), {FBlocks.FMessages.GetNumber(text, place)});
      if (i + 1 < message.Texts.size()) Skip(end);
    }
    PutLabel(end);
  }

  void CompileCases(const RStatement& statement, const RInstruction& instruction, TTokenReader& reader) {
    std::vector<int> operands;
    if (instruction.Opcode == TOpcode::Ask) {  // "ask 3 default 1": stored the other way round
      operands = {0, ReadOperand(TOperand::Byte, reader)};
      reader.Expect("default");
      operands[0] = ReadOperand(TOperand::Byte, reader);
    } else {
      operands = ReadOperands(instruction, reader);
    }
    reader.ExpectEnd();

    // The part for each way that the instruction can go; none: it goes on after the statement.
    std::span<const RStatement::RPart> parts = statement.Parts;
    if (instruction.Opcode != TOpcode::Choose) {
      if (!parts.front().Body.empty()) TTokenReader(parts.front().Body.front().Parts.front().Line).Expect("case");
      parts = parts.subspan(1);
    }
    const std::vector<int> ways = GetPartOfEachWay(instruction, parts);
    if (ways.empty()) reader.Fail("The cases are missing.");
    if (instruction.HasCases()) operands.push_back(static_cast<int>(ways.size()));

    const int end = NewLabel();
    std::vector<int> labels;
    for (std::size_t i = 0; i < parts.size(); ++i) labels.push_back(NewLabel());
    const auto getLabel = [&](int part) { return part < 0 ? end : labels[static_cast<std::size_t>(part)]; };
    std::vector<int> branches;
    for (std::size_t way = 1; way < ways.size(); ++way) branches.push_back(getLabel(ways[way]));
    Emit(instruction, std::move(operands), std::move(branches));
    if (ways.front() != 0) Skip(getLabel(ways.front()));
    for (std::size_t i = 0; i < parts.size(); ++i) {
      PutLabel(labels[i]);
      if (!FIsReachable) throw ESourceError(parts[i].Line.Place, "The other cases leave nothing for this one.");
      CompileBody(parts[i].Body);
      if (i + 1 < parts.size()) Skip(end);
    }
    PutLabel(end);
  }

  static std::vector<int> GetPartOfEachWay(const RInstruction& instruction, std::span<const RStatement::RPart> parts) {
    const RWays* known = FindWays(instruction.Opcode);
    std::vector<int> ways(known ? known->Names.size() : parts.size(), -1);
    int otherwise = -1;
    for (std::size_t part = 0; part < parts.size(); ++part) {
      if (!known) {
        ways[part] = static_cast<int>(part);
        continue;
      }
      TTokenReader reader(parts[part].Line);
      reader.Expect("case");
      if (reader.Accept("else")) {
        otherwise = static_cast<int>(part);
      } else {
        do {
          const std::string name = TakeValueName(reader);
          const std::optional<int> way = FindName(known->Names, name);
          if (!way) reader.Fail("No case of this statement is called \"" + name + "\".");
          ways[static_cast<std::size_t>(*way)] = static_cast<int>(part);
        } while (reader.Accept(","));
      }
      reader.ExpectEnd();
    }
    // A throw knows an easy arrival only where the source tells it from a safe one.
    if (known && instruction.HasCases() && ways.back() < 0) ways.pop_back();
    std::ranges::replace(ways, -1, otherwise);
    return ways;
  }

  std::vector<int> ReadOperands(const RInstruction& instruction, TTokenReader& reader) {
    std::vector<int> operands;
    for (const TOperand operand : instruction.Operands) {
      if (operand == TOperand::None || operand == TOperand::Branch || operand == TOperand::Cases) break;
      if (operand != TOperand::Unread) operands.push_back(ReadOperand(operand, reader));
    }
    return operands;
  }

  int ReadOperand(TOperand operand, TTokenReader& reader) {
    for (const std::string_view word : {"at", "to", "of"}) reader.Accept(word);
    if (operand == TOperand::Block) return FBlocks.GetNumber(reader, FBlock.Arguments);
    if (operand == TOperand::Compare) {
      const std::optional<int> comparison = FindName(engine::ComparisonNames, reader.Peek().Text);
      if (!comparison) reader.FailExpecting("<, <=, =, >=, > or <>");
      reader.Take(TTokenKind::Sign, "a comparison");
      return *comparison;
    }
    const TToken& next = reader.Peek();
    if (next.Kind == TTokenKind::Word && !FBlock.Arguments.contains(next.Text)) {
      if (const std::optional<int> value = FindOperandName(operand, next.Text)) {
        reader.TakeWord("a name");
        return *value;
      }
    }
    const int value = FBlocks.FSource.ReadOperand(reader, FBlock.Arguments);
    const RRange range = GetRange(operand);
    if (value < range.Low || value > range.High) reader.Fail(std::to_string(value) + " can't stand there.");
    return value;
  }

  int NewLabel() { return FNextLabel++; }

  void PutLabel(int label) {
    FBlock.Labels[label] = FBlock.Items.size();
    FIsReachable = FIsReachable || FBranchedTo.contains(label);
  }

  void Skip(int label) {
    if (FIsReachable) Emit(*engine::FindInstruction("skip"), {}, {label});
  }

  void Emit(const RInstruction& instruction, std::vector<int> operands, std::vector<int> labels = {}) {
    FBranchedTo.insert(labels.begin(), labels.end());
    FBlock.Items.push_back({&instruction, std::move(operands), std::move(labels), *FPlace});
    if (IsLast(instruction.Opcode)) FIsReachable = false;
  }

  TBlocks& FBlocks;
  RBlock& FBlock;
  const RPlace* FPlace = nullptr;
  std::set<int> FBranchedTo;
  int FNextLabel = 0;
  bool FIsReachable = true;
};

int TBlocks::RItem::GetLength() const {
  return Instruction->GetLength() + (Instruction->HasCases() ? 2 * static_cast<int>(Labels.size()) : 0);
}

int TBlocks::GetNumber(TTokenReader& reader, const TNumbers& local) {
  const std::string name = reader.TakeWord("a block");
  const RBlockSource* source = FSource.FindBlock(name);
  if (!source) reader.Fail("No block is called \"" + name + "\".");
  std::vector<int> arguments;
  if (reader.Accept("(")) {
    do arguments.push_back(FSource.ReadValue(reader, local));
    while (reader.Accept(","));
    reader.Expect(")");
  }
  if (arguments.size() != source->Parameters.size()) {
    reader.Fail("The block " + name + " takes " + std::to_string(source->Parameters.size()) + " values.");
  }
  const auto [found, isNew] = FNumbers.emplace(std::pair(name, arguments), static_cast<int>(FBlocks.size()));
  if (isNew) {
    RBlock block{name, source->Place, {}, {}, {}};
    for (std::size_t i = 0; i < arguments.size(); ++i) {
      block.Name.append(".").append(std::to_string(arguments[i]));
      block.Arguments[source->Parameters[i]] = arguments[i];
    }
    FBlocks.push_back(std::move(block));
  }
  return found->second;
}

bool TBlocks::IsUsed(const std::string& block) const {
  const auto found = FNumbers.lower_bound({block, {}});
  return found != FNumbers.end() && found->first.first == block;
}

void TBlocks::Compile() {
  for (std::size_t i = 0; i < FBlocks.size(); ++i) {  // each may ask for more
    RBlock block = FBlocks[i];
    TCode(*this, block).CompileBody(FSource.FindBlock(block.Name.substr(0, block.Name.find('.')))->Body);
    FBlocks[i] = std::move(block);
  }
}

std::vector<std::int32_t> TBlocks::GetOffsets() const {
  std::vector<std::int32_t> offsets;
  std::int32_t offset = 0;
  for (const RBlock& block : FBlocks) {
    offsets.push_back(offset);
    offset += engine::RNamedHeader::Size;
    for (const RItem& item : block.Items) offset += item.GetLength();
  }
  return offsets;
}

std::vector<std::uint8_t> TBlocks::GetBytes() const {
  const std::vector<std::int32_t> offsets = GetOffsets();
  std::vector<std::uint8_t> bytes;
  for (const RBlock& block : FBlocks) {
    const std::size_t start = bytes.size();
    std::vector<int> places;  // of the items, and of the block's end
    int place = 0;
    for (const RItem& item : block.Items) places.push_back(std::exchange(place, place + item.GetLength()));
    places.push_back(place);

    bytes.resize(start + engine::RNamedHeader::Size);
    for (std::size_t i = 0; i < block.Items.size(); ++i) {
      const RItem& item = block.Items[i];
      bytes.push_back(static_cast<std::uint8_t>(item.Instruction->Opcode));
      auto value = item.Operands.begin();
      auto label = item.Labels.begin();
      const auto appendBranch = [&] {
        const int distance = places[block.Labels.at(*label++)] - places[i];
        if (distance > std::numeric_limits<std::int16_t>::max())
          throw ESourceError(item.Place, "The block is too long.");
        AppendNumber(bytes, distance, GetSize(TOperand::Branch));
      };
      for (const TOperand operand : item.Instruction->Operands) {
        if (operand == TOperand::None) break;
        if (operand == TOperand::Branch) {
          appendBranch();
        } else if (operand == TOperand::Unread) {
          bytes.push_back(0);
        } else {
          AppendNumber(bytes, operand == TOperand::Block ? offsets[static_cast<std::size_t>(*value)] : *value,
                       GetSize(operand));
          ++value;
        }
      }
      while (label != item.Labels.end()) appendBranch();
    }
    engine::RNamedHeader header{static_cast<std::int32_t>(bytes.size() - start), {}};
    std::copy_n(block.Name.begin(), std::min(block.Name.size(), header.Name.size() - 1), header.Name.begin());
    storage::WriteRecord(header, std::span(bytes).subspan(start));
  }
  return bytes;
}

std::map<std::int32_t, RPlace> TBlocks::GetPlaces() const {
  const std::vector<std::int32_t> offsets = GetOffsets();
  std::map<std::int32_t, RPlace> places;
  for (std::size_t i = 0; i < FBlocks.size(); ++i) {
    places[offsets[i]] = FBlocks[i].Place;
    std::int32_t offset = offsets[i] + engine::RNamedHeader::Size;
    for (const RItem& item : FBlocks[i].Items) {
      places[offset] = item.Place;
      offset += item.GetLength();
    }
  }
  return places;
}

}  // namespace compiler
