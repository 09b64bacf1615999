#include "engine/managers/ManagerRuntime.h"

#include <algorithm>
#include <bit>
#include <set>
#include <stdexcept>

namespace engine {

namespace {

constexpr int RuleSize = 18, LinkSize = 6, DepthLimit = 8;

[[noreturn]] void Refuse(const char* what) {
  throw std::runtime_error(what);
}

// Element i of a stored set is the bit 0x80 >> (i mod 8) of byte i div 8.
std::uint64_t ReadSet(std::span<const std::uint8_t> bytes, int count) {
  std::uint64_t set = 0;
  for (int i = 0; i < count; ++i) {
    if (bytes[static_cast<std::size_t>(i / 8)] & (0x80 >> (i % 8))) set |= std::uint64_t{1} << i;
  }
  return set;
}

}  // namespace

// Takes the file's parts one after another and refuses to go beyond its end.
class TManagerRuntime::TReader {
public:
  explicit TReader(std::span<const std::uint8_t> bytes) : FBytes(bytes) {}

  std::size_t GetPosition() const { return FAt; }
  std::size_t GetLeft() const { return FBytes.size() - FAt; }

  std::span<const std::uint8_t> Take(std::size_t size) {
    if (size > GetLeft()) Refuse("TManagerRuntime.Create - The file ends too early.");
    FAt += size;
    return FBytes.subspan(FAt - size, size);
  }
  template <class T>
  T Number() {
    const auto bytes = Take(sizeof(T));
    std::make_unsigned_t<T> value = 0;
    for (std::size_t i = sizeof(T); i-- > 0;) value = static_cast<decltype(value)>(value << 8 | bytes[i]);
    return static_cast<T>(value);
  }
  std::span<const std::uint8_t> Segment() {
    const auto size = Number<std::int32_t>();
    if (size < 0) Refuse("TManagerRuntime.Create - Invalid segment size.");
    return Take(static_cast<std::size_t>(size));
  }

private:
  std::span<const std::uint8_t> FBytes;
  std::size_t FAt = 0;
};

TManagerRuntime::TManagerRuntime(std::span<const std::uint8_t> file) {
  TReader reader(file);
  const auto rules = reader.Segment(), links = reader.Segment(), data = reader.Segment(), code = reader.Segment();
  ReadRuleTable(TReader(rules));
  ReadDataSeg(TReader(data));
  FCode.assign(code.begin(), code.end());
  ReadLinkSeg(TReader(links), FCode);
}

void TManagerRuntime::ReadRuleTable(TReader rules) {
  if (rules.GetLeft() % RuleSize != 0 || rules.GetLeft() / RuleSize > MaxRules)
    Refuse("TManagerRuntime.ReadRuleTable - Invalid table size.");
  while (rules.GetLeft() > 0) {
    const auto type = rules.Number<std::uint8_t>();
    if (type >= std::size(FRules)) Refuse("TManagerRuntime.ReadRuleTable - Invalid decision type.");
    TRule rule;
    rule.Type = static_cast<TDecisionType>(type);
    rules.Take(1);
    rule.Situations = static_cast<std::uint32_t>(ReadSet(rules.Take(4), 32));
    rule.Commands = ReadSet(rules.Take(5), 33);
    rules.Take(1);
    rule.Condition = rules.Number<std::uint16_t>();
    rule.Weight = rules.Number<std::uint16_t>();
    rule.Action = rules.Number<std::uint16_t>();
    FRules[type].push_back(rule);
  }
}

// A block ends where the next larger offset begins.
void TManagerRuntime::ReadLinkSeg(TReader links, std::span<const std::uint8_t> code) {
  if (links.GetLeft() % LinkSize != 0) Refuse("TManagerRuntime.ReadLinkSeg - Invalid table size.");
  std::vector<std::int32_t> offsets;
  while (links.GetLeft() > 0) {
    offsets.push_back(links.Number<std::int32_t>());
    links.Take(2);
  }
  std::set<std::int32_t> ends(offsets.begin(), offsets.end());
  ends.insert(static_cast<std::int32_t>(code.size()));
  for (const std::int32_t offset : offsets) {
    if (offset < 0) {
      FBlocks.emplace_back();
      continue;
    }
    const auto end = ends.upper_bound(offset);
    if (end == ends.end() || *end > static_cast<std::int32_t>(code.size()))
      Refuse("TManagerRuntime.ReadCodeSeg - Code block not found.");
    FBlocks.push_back(code.subspan(static_cast<std::size_t>(offset), static_cast<std::size_t>(*end - offset)));
  }
}

void TManagerRuntime::ReadDataSeg(TReader data) {
  FConstantAt.assign(std::min<std::size_t>(data.GetLeft(), 65536), -1);
  while (data.GetLeft() > 0) {
    const std::size_t at = data.GetPosition();
    const TDAT value = ReadValue(data, 0);
    if (at >= FConstantAt.size()) continue;  // no code can name it
    FConstantAt[at] = static_cast<int>(FConstants.size());
    FConstants.push_back(value);
  }
}

TDAT TManagerRuntime::ReadValue(TReader& data, int depth) {
  if (depth > DepthLimit) Refuse("TManagerRuntime.ReadDataSeg - Invalid Set.");
  switch (static_cast<TValueKind>(data.Number<std::uint8_t>())) {
    case TValueKind::Null: data.Take(1); return {};
    case TValueKind::Integer: {
      const auto value = data.Number<std::int32_t>();
      data.Take(1);
      return TDAT::OfInteger(value);
    }
    case TValueKind::Real: {
      data.Take(2);  // how many digits a listing would show
      const auto value = std::bit_cast<float>(data.Number<std::uint32_t>());
      data.Take(1);
      return TDAT::OfReal(value);
    }
    case TValueKind::Player: {
      const auto player = static_cast<storage::TPlayerId>(data.Number<std::uint16_t>());
      data.Take(3);
      return TDAT::OfPlayer(player);
    }
    case TValueKind::Team: {
      const auto side = static_cast<storage::TSide>(data.Number<std::uint8_t>());
      if (side != storage::TSide::Visitors && side != storage::TSide::Home)
        Refuse("TManagerRuntime.ReadDataSeg - Invalid DAT.");
      return TDAT::OfTeam(side);
    }
    case TValueKind::Set: {
      data.Take(1);  // the members' kind
      const auto count = data.Number<std::uint16_t>();
      data.Take(8);
      return TDAT::OfSet(ReadMembers(data, count, depth));
    }
    case TValueKind::Symbol: {
      const auto count = data.Number<std::uint8_t>();
      const auto id = data.Number<std::uint16_t>();
      data.Take(std::size_t{4} * count);
      return TDAT::OfSymbol(id, count > 0 ? ReadMembers(data, count, depth) : nullptr);
    }
    default: Refuse("TManagerRuntime.ReadDataSeg - Invalid data segement object.");
  }
}

const RValueList* TManagerRuntime::ReadMembers(TReader& data, int count, int depth) {
  RValueList members;
  for (int i = 0; i < count; ++i) members.Values.push_back(ReadValue(data, depth + 1));
  members.Measure();
  return &FMembers.emplace_back(std::move(members));
}

const TManagerRuntime& TManagerLibrary::GetRuntimeObject(const storage::TManager& definition) {
  auto& manager = FManagers[{definition.GetFolder(), definition.GetIdText()}];
  if (!manager) manager = std::make_unique<TManagerRuntime>(platform::GetDisk().Read(definition.GetFile(".MOB")));
  return *manager;
}

}  // namespace engine
