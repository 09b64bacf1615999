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

  // Recorded speech knows a text by its number. The lock file lists the numbers that must never change, one per line
  // with its text. New texts get higher numbers.
  void LoadLock(const std::filesystem::path& file);
  void SaveLock(const std::filesystem::path& file) const;

  int GetNumber(const std::string& text, const RPlace& place);
  const std::vector<RText>& GetTexts() const { return FTexts; }  // by their numbers; empty where none has the number

private:
  static constexpr std::size_t MaxNumber = 32767;  // the symbol file holds no larger ones

  std::vector<RText> FTexts = {{}};  // tables use 0 to say nothing
  std::map<std::string, int, std::less<>> FNumbers;
};

}  // namespace compiler
