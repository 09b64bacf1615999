#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/compiler/Tokens.h"

namespace compiler {

// A statement of a block. Those that branch, like "if" and "choose", have several parts: each begins with a line of its
// own ("elif", "else", "or", "case") and holds the statements up to the next.
struct RStatement {
  struct RPart {
    RLine Line;
    std::vector<RStatement> Body;
  };
  std::vector<RPart> Parts;
};

struct RBlockSource {
  RPlace Place;
  std::vector<std::string> Parameters;
  std::vector<RStatement> Body;
};

struct RTexts {
  struct RText {
    std::string Text;
    RPlace Place;
  };
  RPlace Place;
  std::vector<RText> Texts;
  int First = 0;  // the number that the first word of a list stands for
};

using TNumbers = std::map<std::string, int, std::less<>>;

// What the sources of plays and words say, before any of it is compiled.
class TPlaySource {
public:
  void Load(const std::filesystem::path& file);

  const RBlockSource* FindBlock(const std::string& name) const { return Find(FBlocks, name); }
  const RTexts* FindMessage(const std::string& name) const { return Find(FMessages, name); }
  const RTexts* FindWords(const std::string& name) const { return Find(FWords, name); }
  const std::map<std::string, RBlockSource>& GetBlocks() const { return FBlocks; }
  const std::map<std::string, RTexts>& GetMessages() const { return FMessages; }
  const std::vector<RLine>& GetAssignments() const { return FAssignments; }  // "table", "pitcher" and "symbol"

  // A sum, or only one operand of a statement: sums then need parentheses. `local` knows the names of the place.
  int ReadValue(TTokenReader& reader, const TNumbers& local) const;
  int ReadOperand(TTokenReader& reader, const TNumbers& local) const;

  // A text with its braces filled in: {LIST VALUE} is a word of a list, {VALUE} the number itself.
  std::string FillIn(const std::string& text, const TNumbers& local, const RPlace& place) const;

private:
  template <class T>
  static const T* Find(const std::map<std::string, T>& map, const std::string& name) {
    const auto found = map.find(name);
    return found == map.end() ? nullptr : &found->second;
  }
  int ReadProduct(TTokenReader& reader, const TNumbers& local) const;
  void LoadMap(TTokenReader& reader);

  std::map<std::string, RBlockSource> FBlocks;
  std::map<std::string, RTexts> FMessages, FWords;
  std::map<std::string, std::map<int, int>> FMaps;
  TNumbers FNumbers;
  std::vector<RLine> FAssignments;
};

}  // namespace compiler
