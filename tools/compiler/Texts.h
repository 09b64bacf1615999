#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/compiler/Tokens.h"

namespace compiler {

// The numbers of messages or of number phrases. Equal texts share one.
class TTextNumbers {
public:
  struct RText {
    std::string Text;
    RPlace Place;  // where it is first said
  };

  // Recorded speech knows a text by its number. The lock file holds, each on a line, the numbers that must last with
  // their texts; what is new gets a number behind them.
  void LoadLock(const std::filesystem::path& file);
  void SaveLock(const std::filesystem::path& file) const;

  int GetNumber(const std::string& text, const RPlace& place);
  const std::vector<RText>& GetTexts() const { return FTexts; }  // by their numbers; empty where none has the number

private:
  static constexpr std::size_t MaxNumber = 32767;  // the symbol file holds no larger ones

  std::vector<RText> FTexts = {{}};  // tables that say nothing hold 0
  std::map<std::string, int, std::less<>> FNumbers;
};

}  // namespace compiler
