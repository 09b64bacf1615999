#pragma once

#include <filesystem>
#include <vector>

#include "engine/plays/Tables.h"
#include "tools/compiler/BlockCompiler.h"
#include "tools/compiler/PlaySource.h"
#include "tools/compiler/TableCompiler.h"
#include "tools/compiler/Texts.h"

namespace compiler {

// The plays and words of an installation, compiled from their sources. Faults in a source throw a message with a line
// for each: its file, its line and what it is.
class TPlays {
public:
  using TFiles = std::vector<std::filesystem::path>;

  // The folder may hold lock files, which keep the numbers of messages and number phrases.
  TPlays(const TFiles& sources, const std::filesystem::path& locks);
  TPlays(const TPlays&) = delete;
  TPlays& operator=(const TPlays&) = delete;

  // Writes the folders "Tables" and "Audio", reads the tables back as the game does, and tries every play.
  void WriteInstallation(const std::filesystem::path& installation) const;

  void SaveLocks(const std::filesystem::path& folder) const;

private:
  void CheckUse() const;
  void WriteTables(const std::filesystem::path& folder) const;
  void WriteSymbols(const std::filesystem::path& folder) const;
  void Check(const std::filesystem::path& installation) const;

  TPlaySource FSource;
  TTextNumbers FMessages, FPhrases;
  TBlocks FBlocks{FSource, FMessages};
  TTableCompiler FTables{FSource, FBlocks, FMessages, FPhrases};
};

// The tables of an installation, loaded as the game does it.
engine::TTables LoadInstalledTables(const std::filesystem::path& installation);

}  // namespace compiler
