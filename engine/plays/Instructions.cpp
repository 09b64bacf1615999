#include "engine/plays/Instructions.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <string>

#include "storage/files/Record.h"

namespace engine {

namespace {

std::int32_t ReadOperand(std::span<const std::uint8_t> code, std::size_t at, TOperand operand) {
  const storage::codec::TReader reader(code);
  std::int32_t value = 0;
  switch (operand) {
    case TOperand::Signed: reader.I8(at, value); break;
    case TOperand::Branch: reader.I16(at, value); break;
    default:
      if (GetSize(operand) == 1) reader.U8(at, value);
      if (GetSize(operand) == 2) reader.U16(at, value);
      if (GetSize(operand) == 4) reader.I32(at, value);
  }
  return value;
}

}  // namespace

const RInstruction* FindInstruction(std::uint8_t opcode) {
  const auto found = std::lower_bound(
      std::begin(Instructions), std::end(Instructions), opcode,
      [](const RInstruction& each, std::uint8_t wanted) { return static_cast<std::uint8_t>(each.Opcode) < wanted; });
  const bool exists = found != std::end(Instructions) && static_cast<std::uint8_t>(found->Opcode) == opcode;
  return exists ? found : nullptr;
}

const RInstruction* FindInstruction(std::string_view name) {
  const auto found = std::find_if(std::begin(Instructions), std::end(Instructions),
                                  [&](const RInstruction& each) { return each.Name == name; });
  return found == std::end(Instructions) ? nullptr : found;
}

RDecodedInstruction DecodeInstruction(std::span<const std::uint8_t> code, std::size_t position) {
  if (position >= code.size()) throw std::out_of_range("Invalid code position");
  const std::uint8_t opcode = code[position];
  RDecodedInstruction decoded{FindInstruction(opcode), {}, {}, position + 1};
  if (!decoded.Instruction) throw std::runtime_error("Invalid OpCode=" + std::to_string(opcode));

  const auto read = [&](TOperand operand) {
    const std::size_t at = decoded.Next;
    decoded.Next += static_cast<std::size_t>(GetSize(operand));
    if (decoded.Next > code.size()) throw std::out_of_range("Invalid code position");
    const std::int32_t value = ReadOperand(code, at, operand);
    if (operand == TOperand::Branch || operand == TOperand::Distance) {
      decoded.Branches.push_back(static_cast<std::int32_t>(position) + value);
    } else if (operand != TOperand::Unread) {
      decoded.Operands.push_back(value);
    }
    return value;
  };
  for (const TOperand operand : decoded.Instruction->Operands) {
    if (operand == TOperand::None) break;
    const std::int32_t value = read(operand);
    for (int i = 1; operand == TOperand::Cases && i < value; ++i) read(TOperand::Branch);
  }
  return decoded;
}

}  // namespace engine
