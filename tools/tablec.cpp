#include <algorithm>
#include <filesystem>
#include <iostream>
#include <string_view>
#include <vector>

#include "tools/compiler/PlayFiles.h"

namespace {

// In the order of their names, so that the same sources always give the same files.
std::vector<std::filesystem::path> FindSources(const std::filesystem::path& folder, std::string_view extension) {
  std::vector<std::filesystem::path> sources;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() == extension) sources.push_back(entry.path());
  }
  std::ranges::sort(sources);
  return sources;
}

void Compile(const std::filesystem::path& data, const std::filesystem::path& installation) {
  std::vector<std::filesystem::path> plays = FindSources(data / "plays", ".play");
  std::ranges::copy(FindSources(data / "words", ".play"), std::back_inserter(plays));
  compiler::CompilePlays(plays, data / "messages.lock", installation);
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string_view> words(arguments + 1, arguments + count);
  try {
    if (words.size() == 2) {
      Compile(words[0], words[1]);
      return 0;
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
  std::cerr << "tablec DATA INSTALLATION   compiles the plays, words and managers of the folder DATA\n";
  return 2;
}
