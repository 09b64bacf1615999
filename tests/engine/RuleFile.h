#pragma once

#include <vector>

#include "engine/managers/ManagerRuntime.h"
#include "platform/Files.h"

namespace engine::rules {

using platform::TBytes;

// Writes a rule file byte by byte.
class TRuleFile {
public:
  int Block(const TBytes& code) {
    FBlocks.push_back(code);
    return TManagerRuntime::FirstBlock + static_cast<int>(FBlocks.size()) - 1;
  }

  void Rule(TDecisionType type, const TBytes& condition, const TBytes& action, TBytes commands,
            const TBytes& weight = {}) {
    TBytes rule = {static_cast<std::uint8_t>(type), 0, 0xff, 0xff, 0xff, 0xff};
    commands.resize(5);
    Append(rule, commands);
    rule.push_back(0);
    for (const int block :
         {condition.empty() ? 0 : Block(condition), weight.empty() ? 0 : Block(weight), Block(action)})
      Append(rule, Word(block));
    Append(FRules, rule);
  }

  // The code that pushes the number.
  TBytes Integer(int value) {
    const TBytes code = Join({0xf5}, Word(static_cast<int>(FData.size())));
    Append(FData, Join({1}, Long(value)));
    FData.push_back(0);
    return code;
  }

  TBytes GetBytes() const {
    TBytes links, code;
    for (const TBytes& block : FBlocks) {
      Append(links, Join(Long(static_cast<int>(code.size())), {0, 0}));
      Append(code, block);
    }
    TBytes file;
    for (const TBytes* part : std::initializer_list<const TBytes*>{&FRules, &links, &FData, &code}) {
      Append(file, Long(static_cast<int>(part->size())));
      Append(file, *part);
    }
    return file;
  }

  static void Append(TBytes& bytes, const TBytes& more) { bytes.insert(bytes.end(), more.begin(), more.end()); }
  static TBytes Join(TBytes bytes, const TBytes& more) {
    Append(bytes, more);
    return bytes;
  }
  static TBytes Word(int value) { return {static_cast<std::uint8_t>(value), static_cast<std::uint8_t>(value >> 8)}; }
  static TBytes Long(int value) { return Join(Word(value), Word(value >> 16)); }

private:
  TBytes FRules, FData;
  std::vector<TBytes> FBlocks;
};

inline TBytes operator+(const TBytes& a, const TBytes& b) {
  return TRuleFile::Join(a, b);
}
inline TBytes Symbol(int id) {
  return TBytes{0xf7} + TRuleFile::Word(id);
}
inline TBytes Call(int arguments) {
  return TBytes{0xfa} + TRuleFile::Word(arguments);
}
inline TBytes Return(int arguments) {
  return TBytes{0xfb} + TRuleFile::Word(arguments + 2);
}
inline TBytes Argument(int n) {
  return TBytes{0xf6} + TRuleFile::Word(n);
}
inline const TBytes End = {0xfe};

// Functions that each call the next twice, with a number so that no result is remembered. The last runs `code`.
inline TBytes CallTwice(TRuleFile& file, int functions, const TBytes& code) {
  int next = file.Block(code + Return(1));
  while (--functions > 0) {
    const TBytes call = Symbol(next) + Argument(1) + Call(1);
    next = file.Block(call + call + TBytes{19} + Return(1));
  }
  return Symbol(next) + file.Integer(1) + Call(1);
}

// Code that wants all time, all memory, or what lies beyond the stack.
struct RHostileCode {
  const char* What;
  TBytes (*Make)(TRuleFile& file);
};
inline const RHostileCode HostileCodes[] = {
    {"a jump by 0",
     [](TRuleFile&) {
       return TBytes{240, 0, 0};
     }},
    {"a branch by 0", [](TRuleFile&) { return TBytes{0, 241, 0, 0, 0, 0}; }},
    {"rosters without end",
     [](TRuleFile& file) {
       return CallTwice(file, 40, {39, 56});
     }},
    {"sets within sets",
     [](TRuleFile&) {
       const TBytes wrapped = TBytes{30} + TBytes(600'000, 4);
       return wrapped + wrapped + TBytes{19};
     }},
    {"sets that share their members",
     [](TRuleFile& file) {
       const int doubled = file.Block(Argument(1) + TBytes{4} + Argument(1) + TBytes{4, 3} + Return(1));
       TBytes set = {39, 56};
       for (int i = 0; i < 15; ++i) set = Symbol(doubled) + set + Call(1);
       return set + set + TBytes{19};
     }},
    {"an argument that was popped",
     [](TRuleFile& file) {
       return Symbol(file.Block(TBytes{19, 19} + Argument(2))) + TBytes{39, 39} + Call(2);
     }},
};

}  // namespace engine::rules
