#include "tools/compiler/Dump.h"

#include <algorithm>
#include <iterator>
#include <span>

#include "engine/plays/Instructions.h"
#include "engine/plays/Vocabulary.h"
#include "tools/compiler/IndexNames.h"

namespace compiler {

using engine::TOperand;

namespace {

std::string Quote(std::string_view text) {
  return std::string("\"").append(text).append("\"");
}

std::string GetName(std::span<const std::string_view> names, int value) {
  return static_cast<std::size_t>(value) < names.size() ? std::string(names[static_cast<std::size_t>(value)])
                                                        : std::to_string(value);
}

std::string DumpOperand(const engine::TTables& tables, TOperand operand, int value) {
  constexpr std::string_view positions[] = {"0", "p", "c", "1b", "2b", "3b", "ss", "lf", "cf", "rf"};
  switch (operand) {
    case TOperand::Position: return GetName(positions, value);
    case TOperand::Side: return GetName(engine::SideSelectorNames, value);
    case TOperand::Player: return GetName(engine::PlayerIdentityNames, value);
    case TOperand::Compare: return GetName(engine::ComparisonNames, value);
    case TOperand::Message: return std::to_string(value) + ' ' + Quote(tables.ReadAnnouncerMessage(value));
    case TOperand::Block: return std::string(tables.LoadCodeBlock(value)->Name);
    default: return std::to_string(value);
  }
}

std::string DumpBlock(const engine::TTables& tables, const engine::RCodeBlock& block, int offset) {
  std::string text = "block " + std::string(block.Name) + " at " + std::to_string(offset) + '\n';
  for (std::size_t place = 0; place < block.Code.size();) {
    const engine::RDecodedInstruction decoded = engine::DecodeInstruction(block.Code, place);
    text.append(std::to_string(place)).append(" ").append(decoded.Instruction->Name);
    auto value = decoded.Operands.begin();
    for (const TOperand operand : decoded.Instruction->Operands) {
      const bool isStored = operand != TOperand::None && operand != TOperand::Unread && operand != TOperand::Branch &&
                            operand != TOperand::Distance;
      if (isStored) text.append(" ").append(DumpOperand(tables, operand, *value++));
    }
    if (!decoded.Branches.empty()) text += " ->";
    for (const int branch : decoded.Branches) text.append(" ").append(std::to_string(branch));
    text += '\n';
    place = decoded.Next;
  }
  return text;
}

std::string DumpElement(const engine::TTables& tables, engine::TTableElement kind, int value) {
  switch (kind) {
    case engine::TTableElement::Block: return value < 0 ? "none" : std::string(tables.LoadCodeBlock(value)->Name);
    case engine::TTableElement::Message: return Quote(tables.ReadAnnouncerMessage(value));
    case engine::TTableElement::Phrase: return Quote(tables.ReadNumberPhraseText(value));
    default: return std::to_string(value);
  }
}

std::string DumpTable(const engine::TTables& tables, const engine::RTableLayout& layout) {
  std::string text;
  const std::span<const std::int32_t> elements = tables.GetElements(layout.Id);
  for (std::size_t i = 0; i < elements.size(); ++i) {
    std::string line;
    int place = static_cast<int>(i);
    for (int index = layout.GetIndexCount() - 1; index >= 0; --index) {
      const engine::RTableIndex& each = layout.Indexes[static_cast<std::size_t>(index)];
      const int value = place % each.Count;
      place /= each.Count;
      const std::span<const std::string_view> names = GetValueNames(each);
      line.insert(0, ' ' + (names.empty() ? std::to_string(value + each.First) : GetName(names, value)));
    }
    text.append("table ").append(layout.Name).append(line).append(" = ");
    text.append(DumpElement(tables, layout.Element, elements[i])).append("\n");
  }
  return text;
}

}  // namespace

std::string Dump(const engine::TTables& tables, std::string_view name) {
  const auto layout = std::ranges::find(engine::layout::Tables, name, &engine::RTableLayout::Name);
  if (layout != std::end(engine::layout::Tables)) return DumpTable(tables, *layout);
  std::string text;
  for (int offset = 0; offset < tables.GetBlockFileSize();) {
    const engine::RCodeBlock block = *tables.LoadCodeBlock(offset);
    if (block.Name == name) text += DumpBlock(tables, block, offset);
    offset += engine::RTableLayout::HeaderSize + static_cast<int>(block.Code.size());
  }
  return text;
}

}  // namespace compiler
