#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/plays/TableLayout.h"
#include "tools/compiler/BlockCompiler.h"

namespace compiler {

// What the sources assign to tables and symbols. Later lines win.
class TTableCompiler {
public:
  struct RTable {
    engine::RTableLayout Layout;
    std::vector<std::int32_t> Elements;
  };
  struct RSymbol {
    std::string Name;
    int Number;
  };

  TTableCompiler(const TPlaySource& source, TBlocks& blocks, TTextNumbers& messages, TTextNumbers& phrases);

  void Compile();                                              // all assignments of the source
  void PlaceBlocks(const std::vector<std::int32_t>& offsets);  // until then elements hold the blocks' numbers

  const std::vector<RTable>& GetTables() const { return FTables; }  // the last: days out with an injury
  const std::vector<RSymbol>& GetSymbols() const { return FSymbols; }

private:
  void Assign(TTokenReader& reader);
  void AssignCells(RTable& table, std::size_t index, TTokenReader reader, std::size_t cell, std::size_t place,
                   TNumbers& local);
  void AssignPitcherRows(TTokenReader& reader);

  const TPlaySource& FSource;
  TBlocks& FBlocks;
  TTextNumbers& FMessages;
  TTextNumbers& FPhrases;
  std::vector<RTable> FTables;
  std::vector<RSymbol> FSymbols;
};

}  // namespace compiler
