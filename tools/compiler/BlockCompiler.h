#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/plays/Instructions.h"
#include "tools/compiler/PlaySource.h"
#include "tools/compiler/Texts.h"

namespace compiler {

// The blocks of a source that something refers to: one for each set of arguments.
class TBlocks {
public:
  TBlocks(const TPlaySource& source, TTextNumbers& messages) : FSource(source), FMessages(messages) {}

  // Reads "name(arguments)" and returns the block's number. It is compiled later, with all that it refers to.
  int GetNumber(TTokenReader& reader, const TNumbers& local);
  void Compile();

  // After Compile: where each block begins, and the bytes of all.
  std::vector<std::int32_t> GetOffsets() const;
  std::vector<std::uint8_t> GetBytes() const;

  bool IsUsed(const std::string& block) const;  // with any arguments
  bool IsSaid(const std::string& message) const { return FSaid.contains(message); }

  // The place in the source for an offset in those bytes.
  std::map<std::int32_t, RPlace> GetPlaces() const;

private:
  struct RItem {
    const engine::RInstruction* Instruction;
    std::vector<int> Operands;  // as they are read; a block is its number
    std::vector<int> Labels;    // where its branches lead
    RPlace Place;

    int GetLength() const;
  };
  struct RBlock {
    std::string Name;
    RPlace Place;
    TNumbers Arguments;
    std::vector<RItem> Items;
    std::map<int, std::size_t> Labels;  // each stands before an item, or at the end
  };
  class TCode;

  const TPlaySource& FSource;
  TTextNumbers& FMessages;
  std::map<std::pair<std::string, std::vector<int>>, int> FNumbers;
  std::vector<RBlock> FBlocks;
  std::set<std::string> FSaid;
};

}  // namespace compiler
