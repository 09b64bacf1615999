#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <stdexcept>

#include "engine/plays/Tables.h"

namespace engine {

// A place in a block: where a caller goes on after a call.
struct TICStackElement {
  RCodeBlock Block;
  std::size_t Next = 0;
};

// Reads instructions and their operands one after another. Nothing is read beyond the block, and no branch leaves it.
class TCodeReader {
public:
  void Enter(const RCodeBlock& block) { FPlace = {block, 0}; }
  void GoOn(const TICStackElement& place) { FPlace = place; }
  void Leave() { FPlace = {}; }

  const TICStackElement& GetPlace() const { return FPlace; }
  bool IsAtEnd() const { return FPlace.Next >= FPlace.Block.Code.size(); }

  // The number of the instruction at this place; its operands come next.
  std::uint8_t BeginInstruction() {
    FInstruction = FPlace.Next;
    return Byte();
  }
  void RepeatInstruction() { FPlace.Next = FInstruction; }

  std::uint8_t Byte() { return *Take(1); }
  std::int8_t Signed() { return static_cast<std::int8_t>(Byte()); }
  std::uint16_t Word() {
    const std::uint8_t* bytes = Take(2);
    return static_cast<std::uint16_t>(bytes[0] | bytes[1] << 8);
  }
  std::int32_t Long() {
    const std::uint8_t* bytes = Take(4);
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(bytes[0]) | static_cast<std::uint32_t>(bytes[1]) << 8 |
                                     static_cast<std::uint32_t>(bytes[2]) << 16 |
                                     static_cast<std::uint32_t>(bytes[3]) << 24);
  }
  int Branch() { return static_cast<std::int16_t>(Word()); }

  // Distances count from the instruction's own first byte.
  void Jump(int distance) {
    const auto target = static_cast<std::ptrdiff_t>(FInstruction) + distance;
    if (target < 0 || target > std::ssize(FPlace.Block.Code)) ThrowInvalidPosition();
    FPlace.Next = static_cast<std::size_t>(target);
  }
  // Beyond the end the block is over.
  void Skip(int distance) { Jump(std::min(distance, static_cast<int>(FPlace.Block.Code.size() - FInstruction))); }

  // Of the `count` branches at this place, case 0 goes on after them and the others follow theirs.
  void Choose(int chosen, int count) {
    const std::size_t first = FPlace.Next;
    Take(2 * static_cast<std::size_t>(count));
    if (chosen <= 0) return;
    if (chosen > count) ThrowInvalidPosition();
    FPlace.Next = first + 2 * static_cast<std::size_t>(chosen - 1);
    Jump(Branch());
  }

private:
  [[noreturn]] static void ThrowInvalidPosition() { throw std::out_of_range("Invalid code position"); }

  const std::uint8_t* Take(std::size_t count) {
    const auto& code = FPlace.Block.Code;
    if (count > code.size() - std::min(FPlace.Next, code.size())) ThrowInvalidPosition();
    const std::uint8_t* bytes = code.data() + FPlace.Next;
    FPlace.Next += count;
    return bytes;
  }

  TICStackElement FPlace;
  std::size_t FInstruction = 0;
};

}  // namespace engine
