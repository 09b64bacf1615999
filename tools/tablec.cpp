#include <algorithm>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

#include "tools/compiler/Dump.h"
#include "tools/compiler/ManagerCompiler.h"
#include "tools/compiler/PlayFiles.h"

namespace {

using TPath = std::filesystem::path;

// In the order of their names, so that the same sources always give the same files.
std::vector<TPath> FindSources(const TPath& folder, std::string_view extension) {
  std::vector<TPath> sources;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() == extension) sources.push_back(entry.path());
  }
  std::ranges::sort(sources);
  return sources;
}

std::vector<TPath> FindPlays(const TPath& data) {
  std::vector<TPath> plays = FindSources(data / "plays", ".play");
  std::ranges::copy(FindSources(data / "words", ".play"), std::back_inserter(plays));
  return plays;
}

void Compile(const TPath& data, const TPath& installation) {
  compiler::TPlays(FindPlays(data), data).WriteInstallation(installation);
  const TPath managers = installation / "Managers";
  std::filesystem::remove_all(managers);  // those without a source are gone
  for (const TPath& manager : FindSources(data / "managers", ".mgr")) {
    compiler::CompileManager(manager, managers);
  }
}

void Print(const TPath& installation, std::string_view name) {
  const std::string text = compiler::Dump(compiler::LoadInstalledTables(installation), name);
  if (text.empty()) throw std::runtime_error("No block or table is called \"" + std::string(name) + "\".");
  std::cout << text;
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string_view> words(arguments + 1, arguments + count);
  try {
    if (words.size() == 3 && words[0] == "-d") return Print(words[1], words[2]), 0;
    if (words.size() == 2 && words[0] == "--lock")
      return compiler::TPlays(FindPlays(words[1]), words[1]).SaveLocks(words[1]), 0;
    if (words.size() == 2) return Compile(words[0], words[1]), 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
  std::cerr << "tablec DATA INSTALLATION      compiles the plays, words and managers of the folder DATA\n"
               "tablec -d INSTALLATION NAME   prints a block or a table\n"
               "tablec --lock DATA            keeps the numbers that texts have now, for recorded speech\n";
  return 2;
}
