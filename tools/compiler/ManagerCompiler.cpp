#include "tools/compiler/ManagerCompiler.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <iterator>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/managers/ManagerRuntime.h"
#include "storage/teams/ManagerFile.h"
#include "tools/compiler/Bytes.h"
#include "tools/compiler/IndexNames.h"
#include "tools/compiler/ManagerWords.h"
#include "tools/compiler/Tokens.h"

namespace compiler {

namespace {

// A rule, with its sets as they are stored: element n is the bit 0x80 >> n % 8 of byte n / 8.
struct RStoredRule {
  static constexpr std::size_t Size = 18;
  std::uint8_t Type = 0;
  std::array<std::uint8_t, 4> Situations{};
  std::array<std::uint8_t, 5> Decisions{};
  std::uint16_t Condition = 0, Weight = 0, Action = 0;  // blocks; 0 is none

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& rule) {
    codec.U8(0, rule.Type);
    codec.Bytes(2, rule.Situations);
    codec.Bytes(6, rule.Decisions);
    codec.U16(12, rule.Condition);
    codec.U16(14, rule.Weight);
    codec.U16(16, rule.Action);
  }
};

template <std::size_t N>
void AddElement(std::array<std::uint8_t, N>& set, int element) {
  set[static_cast<std::size_t>(element / 8)] |= static_cast<std::uint8_t>(0x80 >> element % 8);
}

void Append(TBytes& bytes, const TBytes& more) {
  bytes.insert(bytes.end(), more.begin(), more.end());
}

void AppendWord(TBytes& bytes, std::size_t value) {
  AppendNumber(bytes, static_cast<std::int64_t>(value), 2);
}

void AppendOperation(TBytes& bytes, TRuleOpcode opcode) {
  bytes.push_back(static_cast<std::uint8_t>(opcode));
}

void AppendOperation(TBytes& bytes, TRuleOpcode opcode, std::size_t operand) {
  AppendOperation(bytes, opcode);
  AppendWord(bytes, operand);
}

const RRuleOperation* FindOperation(std::span<const RRuleOperation> operations, std::string_view name) {
  const auto found = std::ranges::find(operations, name, &RRuleOperation::Name);
  return found == operations.end() ? nullptr : &*found;
}

class TManagerCompiler {
public:
  explicit TManagerCompiler(const std::filesystem::path& source) {
    Load(source);
    if (FId.empty()) throw ESourceError({source.string(), 1}, "The line \"manager\" is missing.");
    for (const std::vector<RLine>& lines : FRuleLines) CompileRule(lines);
    for (std::size_t i = 0; i < FCalled.size(); ++i) CompileFunction(*FCalled[i]);  // each may call more
    // He needn't use all the shared ones. But if nothing calls one of his own, its name is wrong.
    for (const auto& [name, function] : FFunctions) {
      if (function.Block != 0 || function.Line.Place.File != source.string()) continue;
      throw ESourceError(function.Line.Place, "Nothing uses \"" + name + "\".");
    }
  }

  void Write(const std::filesystem::path& folder) const {
    TBytes definition, rules, links, code, file;
    AppendRecord(definition, FDefinition);
    for (const RStoredRule& rule : FRules) AppendRecord(rules, rule);
    for (const TBytes& block : FBlocks) {
      AppendNumber(links, static_cast<std::int64_t>(code.size()), 4);
      AppendWord(links, 0);
      Append(code, block);
    }
    for (const TBytes* part : std::initializer_list<const TBytes*>{&rules, &links, &FConstants, &code}) {
      AppendNumber(file, static_cast<std::int64_t>(part->size()), 4);
      Append(file, *part);
    }
    const std::filesystem::path name = folder / ("MGR" + FId);
    if (std::filesystem::exists(name.string() + ".DCT")) {
      throw std::runtime_error("Two managers have the number " + FId + ".");
    }
    platform::GetDisk().CreateFolder(folder);
    platform::GetDisk().Write(name.string() + ".DCT", definition);
    platform::GetDisk().Write(name.string() + ".MOB", file);
  }

private:
  static constexpr std::size_t FirstBlock = engine::TManagerRuntime::FirstBlock,
                               MaxRules = engine::TManagerRuntime::MaxRules;

  struct RFunction {
    RLine Line;
    std::vector<std::string> Parameters;
    std::size_t Block = 0;  // 0: nothing has called it yet
  };

  void Load(const std::filesystem::path& source) {
    for (const RLine& line : ReadLines(source)) {
      TTokenReader reader(line);
      if (reader.Accept("manager")) {
        LoadManager(reader);
      } else if (reader.Accept("use")) {
        const std::string name = reader.TakeWord("the name of a file with rules");
        reader.ExpectEnd();
        Load(source.parent_path() / (name + ".rules"));
      } else if (reader.Accept("fun")) {
        const std::string name = reader.TakeWord("the function's name");
        // A manager's own function replaces a shared one with the same name.
        FFunctions.insert_or_assign(name, RFunction{line, ReadParameters(reader)});
      } else if (reader.Is("rule")) {
        FRuleLines.push_back({line});
      } else if (!FRuleLines.empty() && (reader.Is("if") || reader.Is("weight") || reader.Is("do"))) {
        FRuleLines.back().push_back(line);
      } else {
        reader.FailExpecting("manager, use, fun, rule, or a rule's if, weight or do");
      }
    }
  }

  void LoadManager(TTokenReader& reader) {
    constexpr std::size_t maxId = 5, maxName = 15;
    FId = std::to_string(reader.TakeNumber("the manager's number"));
    storage::RManagerRecord& record = FDefinition.Definition;
    record.FirstName = reader.Take(TTokenKind::Text, "his first name in quotation marks").Text;
    record.LastName = reader.Take(TTokenKind::Text, "his last name in quotation marks").Text;
    record.Kind = storage::TManagerKind::AllModes;
    reader.ExpectEnd();
    if (FId.size() > maxId || record.FirstName.size() > maxName || record.LastName.size() > maxName) {
      reader.Fail("The number or a name is too long.");
    }
  }

  static std::vector<std::string> ReadParameters(TTokenReader& reader) {
    std::vector<std::string> parameters;
    if (reader.Accept("(")) {
      do parameters.push_back(reader.TakeWord("a name"));
      while (reader.Accept(","));
      reader.Expect(")");
    }
    reader.Expect("=");
    return parameters;
  }

  std::uint16_t AddBlock(TBytes code) {
    FBlocks.push_back(std::move(code));
    return static_cast<std::uint16_t>(FirstBlock + FBlocks.size() - 1);
  }

  void CompileFunction(const RFunction& function) {
    TTokenReader reader(function.Line);
    reader.Expect("fun");
    reader.TakeWord("a name");
    FParameters = ReadParameters(reader);
    TBytes code = CompileExpression(reader);
    reader.ExpectEnd();
    AppendOperation(code, TRuleOpcode::Return, FParameters.size() + engine::FrameEntries);
    FBlocks[function.Block - FirstBlock] = std::move(code);
    FParameters.clear();
  }

  // "rule batting bases first,full innings 7..10 outs 0,1 half bottom", then its lines. All conditions must be true.
  void CompileRule(const std::vector<RLine>& lines) {
    TTokenReader reader(lines.front());
    reader.Expect("rule");
    if (FRules.size() == MaxRules) reader.Fail("A manager can't have more rules.");
    RStoredRule rule;
    constexpr std::string_view types[] = {"", "", "offsub", "batting", "running", "defsub", "pitching", "throwing"};
    const auto type = std::ranges::find(types, reader.TakeWord("what is decided"));
    if (type == std::end(types)) reader.Fail("Decisions are offsub, batting, running, defsub, pitching and throwing.");
    rule.Type = static_cast<std::uint8_t>(type - std::begin(types));
    CompileSituations(reader, rule);

    TBytes condition, weight, action;
    for (const RLine& line : std::span(lines).subspan(1)) {
      TTokenReader part(line);
      if (part.Accept("if")) {
        const TBytes next = CompileExpression(part);
        condition = condition.empty() ? next : Join(condition, TRuleOpcode::JumpKeepingNotTrue, next);
      } else if (part.Accept("weight")) {
        weight = CompileWeight(part);
      } else {
        part.Expect("do");
        do CompileDecision(part, rule, action);
        while (part.Accept(","));
      }
      part.ExpectEnd();
    }
    if (action.empty()) reader.Fail("This rule does nothing.");
    const auto addBlock = [&](TBytes code) {
      if (code.empty()) return std::uint16_t{0};
      AppendOperation(code, TRuleOpcode::End);
      return AddBlock(std::move(code));
    };
    rule.Condition = addBlock(std::move(condition));
    rule.Weight = addBlock(std::move(weight));
    rule.Action = addBlock(std::move(action));
    FRules.push_back(rule);
  }

  // Only a plain number can be judged here.
  TBytes CompileWeight(TTokenReader& reader) {
    constexpr double least = 1, most = 100;
    if (reader.Peek().Kind == TTokenKind::Number && reader.Peek(1).Kind == TTokenKind::End) {
      const double weight = std::stod(reader.Peek().Text);
      if (weight < least || weight > most) reader.Fail("A weight is 1 to 100.");
    }
    return CompileExpression(reader);
  }

  // The situation has one element of each group; a rule applies where its set has all of them.
  static void CompileSituations(TTokenReader& reader, RStoredRule& rule) {
    struct RGroup {
      std::string_view Name;
      engine::RSituationGroup Elements;
      int FirstValue;
      bool IsGiven = false;
    };
    RGroup groups[] = {{"bases", engine::situation::Bases, 0},
                       {"innings", engine::situation::Innings, 1},
                       {"half", engine::situation::Halves, 0},
                       {"outs", engine::situation::Outs, 0}};
    while (!reader.IsAtEnd()) {
      const std::string name = reader.TakeWord("bases, innings, half or outs");
      const auto group = std::ranges::find(groups, name, &RGroup::Name);
      if (group == std::end(groups)) reader.Fail("A rule can't be limited to \"" + name + "\".");
      group->IsGiven = true;
      const auto takeValue = [&] {
        if (name == "bases") return TakeSituation(reader);
        if (name == "half") return reader.Accept("bottom") ? 1 : (reader.Expect("top"), 0);
        const int value = reader.TakeNumber("a number") - group->FirstValue;
        if (value < 0 || value >= group->Elements.Count) reader.Fail("There is no such number of " + name + ".");
        return value;
      };
      do {
        const int first = takeValue();
        const int last = reader.Accept("..") ? takeValue() : first;
        for (int value = first; value <= last; ++value) AddElement(rule.Situations, group->Elements.First + value);
      } while (reader.Accept(","));
    }
    for (const RGroup& group : groups) {
      for (int i = 0; i < group.Elements.Count && !group.IsGiven; ++i)
        AddElement(rule.Situations, group.Elements.First + i);
    }
  }

  void CompileDecision(TTokenReader& reader, RStoredRule& rule, TBytes& action) {
    const std::string name = reader.TakeWord("a decision");
    const RRuleOperation* decision = FindOperation(RuleDecisions, name);
    if (!decision) reader.Fail("No decision is called \"" + name + "\".");
    CompileOperands(reader, name, GetOpcodeInfo(decision->Opcode).Arity, action);
    AppendOperation(action, decision->Opcode);
    if (decision->Opcode != TRuleOpcode::Reject) AddElement(rule.Decisions, ToInt(GetDecision(decision->Opcode)));
  }

  void CompileOperands(TTokenReader& reader, const std::string& name, std::size_t count, TBytes& code) {
    std::size_t given = 0;
    if (reader.Accept("(") && !reader.Accept(")")) {
      do {
        Append(code, CompileExpression(reader));
        ++given;
      } while (reader.Accept(","));
      reader.Expect(")");
    }
    if (given != count) reader.Fail("\"" + name + "\" takes " + std::to_string(count) + " values.");
  }

  // The second part runs only if the first leaves it open. A first that is null stays null.
  static TBytes Join(TBytes first, TRuleOpcode jump, const TBytes& second) {
    AppendOperation(first, jump, engine::BranchSize + second.size());
    AppendWord(first, engine::BranchSize + second.size());
    Append(first, second);
    return first;
  }

  TBytes CompileExpression(TTokenReader& reader) {
    TBytes code = CompileConjunction(reader);
    while (reader.Accept("or")) code = Join(std::move(code), TRuleOpcode::JumpKeepingTrue, CompileConjunction(reader));
    return code;
  }

  TBytes CompileConjunction(TTokenReader& reader) {
    TBytes code = CompileNegation(reader);
    while (reader.Accept("and")) code = Join(std::move(code), TRuleOpcode::JumpKeepingNotTrue, CompileNegation(reader));
    return code;
  }

  TBytes CompileNegation(TTokenReader& reader) {
    if (!reader.Accept("not")) return CompileBinary(reader, 0);
    TBytes code = CompileNegation(reader);
    AppendOperation(code, TRuleOpcode::Not);
    return code;
  }

  // From the loosest to the tightest.
  TBytes CompileBinary(TTokenReader& reader, std::size_t level) {
    struct RSign {
      std::string_view Text;
      TRuleOpcode Opcode;
    };
    static const std::vector<RSign> levels[] = {{{"=", TRuleOpcode::Equal},
                                                 {"<>", TRuleOpcode::Unequal},
                                                 {"<=", TRuleOpcode::AtMost},
                                                 {">=", TRuleOpcode::AtLeast},
                                                 {"<", TRuleOpcode::Less},
                                                 {">", TRuleOpcode::Greater}},
                                                {{"+", TRuleOpcode::Add}, {"-", TRuleOpcode::Subtract}},
                                                {{"*", TRuleOpcode::Multiply}, {"/", TRuleOpcode::Divide}}};
    if (level == std::size(levels)) return CompileOperand(reader);
    TBytes code = CompileBinary(reader, level + 1);
    for (;;) {
      const auto sign =
          std::ranges::find_if(levels[level], [&](const RSign& each) { return reader.Accept(each.Text); });
      if (sign == levels[level].end()) return code;
      Append(code, CompileBinary(reader, level + 1));
      AppendOperation(code, sign->Opcode);
    }
  }

  TBytes CompileOperand(TTokenReader& reader) {
    TBytes code;
    if (reader.Accept("-")) {
      code = CompileOperand(reader);
      AppendOperation(code, TRuleOpcode::Negate);
    } else if (reader.Accept("(")) {
      code = CompileExpression(reader);
      reader.Expect(")");
    } else if (reader.Peek().Kind == TTokenKind::Number) {
      const std::string text = reader.Peek().Text;
      if (text.find('.') != text.npos) {
        reader.Take(TTokenKind::Number, "a number");
        AppendOperation(code, TRuleOpcode::PushConstant, GetRealConstant(text));
      } else {
        AppendOperation(code, TRuleOpcode::PushConstant, GetConstant(text, reader.TakeNumber("a number")));
      }
    } else {
      CompileName(reader, reader.TakeWord("a value"), code);
    }
    return code;
  }

  // A function with parameters is itself a value if no arguments follow: for filter, sort and fold.
  void CompileName(TTokenReader& reader, const std::string& name, TBytes& code) {
    const auto parameter = std::ranges::find(FParameters, name);
    const auto symbol = std::ranges::find(RuleSymbols, name);
    if (parameter != FParameters.end()) {
      AppendOperation(code, TRuleOpcode::PushArgument, static_cast<std::size_t>(parameter - FParameters.begin()) + 1);
    } else if (const auto function = FFunctions.find(name); function != FFunctions.end()) {
      const std::size_t count = function->second.Parameters.size();
      AppendOperation(code, TRuleOpcode::PushSymbol, GetBlock(function->second));
      if (count > 0 && !reader.Is("(")) return;
      CompileOperands(reader, name, count, code);
      AppendOperation(code, TRuleOpcode::Call, count);
    } else if (name == "choose") {
      CompileChoice(reader, code);
    } else if (const RRuleOperation* operation = FindOperation(RuleOperations, name)) {
      if (GetOpcodeInfo(operation->Opcode).Arity > 0 && !reader.Is("("))
        return AppendOperation(code, TRuleOpcode::PushSymbol, static_cast<std::size_t>(operation->Opcode));
      CompileOperands(reader, name, GetOpcodeInfo(operation->Opcode).Arity, code);
      AppendOperation(code, operation->Opcode);
    } else if (symbol != std::end(RuleSymbols)) {
      AppendOperation(code, TRuleOpcode::PushSymbol,
                      static_cast<std::size_t>(engine::symbols::False + (symbol - std::begin(RuleSymbols))));
    } else {
      reader.Fail("Nothing is called \"" + name + "\".");
    }
  }

  // "choose(condition, value, other value)"
  void CompileChoice(TTokenReader& reader, TBytes& code) {
    reader.Expect("(");
    Append(code, CompileExpression(reader));
    reader.Expect(",");
    const TBytes value = CompileExpression(reader);
    reader.Expect(",");
    const TBytes other = CompileExpression(reader);
    reader.Expect(")");
    AppendOperation(code, TRuleOpcode::JumpWhenNotTrue, engine::BranchSize + value.size() + engine::SteeringSize);
    AppendWord(code, engine::BranchSize + value.size() + engine::SteeringSize + other.size());
    Append(code, value);
    AppendOperation(code, TRuleOpcode::Jump, engine::SteeringSize + other.size());
    Append(code, other);
  }

  std::size_t GetBlock(RFunction& function) {
    if (function.Block == 0) {
      function.Block = AddBlock({});
      FCalled.push_back(&function);
    }
    return function.Block;
  }

  // A constant's number is its place among the stored ones.
  std::size_t GetConstant(const std::string& text, int value) {
    constexpr std::uint8_t kind = static_cast<std::uint8_t>(engine::TValueKind::Integer);
    const auto [found, isNew] = FConstantPlaces.emplace(text, FConstants.size());
    if (isNew) {
      FConstants.push_back(kind);
      AppendNumber(FConstants, value, 4);
      FConstants.push_back(0);
    }
    return found->second;
  }

  std::size_t GetRealConstant(const std::string& text) {
    constexpr std::uint8_t kind = static_cast<std::uint8_t>(engine::TValueKind::Real);
    constexpr std::uint8_t digits = 4, decimals = 3;  // for listings
    const auto [found, isNew] = FConstantPlaces.emplace(text, FConstants.size());
    if (isNew) {
      FConstants.insert(FConstants.end(), {kind, digits, decimals});
      AppendNumber(FConstants, std::bit_cast<std::uint32_t>(std::stof(text)), 4);
      FConstants.push_back(0);
    }
    return found->second;
  }

  std::string FId;
  storage::RDefinitionFile FDefinition;
  std::map<std::string, RFunction> FFunctions;
  std::vector<std::vector<RLine>> FRuleLines;
  std::vector<RFunction*> FCalled;
  std::vector<std::string> FParameters;  // of the function that is compiled

  std::vector<RStoredRule> FRules;
  std::vector<TBytes> FBlocks;
  std::map<std::string, std::size_t> FConstantPlaces;
  TBytes FConstants;
};

}  // namespace

void CompileManager(const std::filesystem::path& source, const std::filesystem::path& folder) {
  TManagerCompiler(source).Write(folder);
}

}  // namespace compiler
