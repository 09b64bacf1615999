#include "playbyplay/LanguageVariables.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <span>
#include <stdexcept>
#include <string>

#include "engine/plays/Vocabulary.h"
#include "platform/Text.h"
#include "reports/statistics/Catalogue.h"

namespace playbyplay {

namespace {

constexpr std::string_view PersonNames[] = {"FIRST", "LAST", "NICKNAME", "BOTH"};
constexpr std::string_view TeamNames[] = {"CITY", "NAME", "MEMBER", "FULL"};
constexpr std::string_view Stresses[] = {"NOSTRESS", "EXCITED"};
constexpr std::string_view WFNouns[] = {"VERBCLAUSE", "NOUN"};

std::optional<int> FindName(std::span<const std::string_view> names, std::string_view name) {
  const auto found =
      std::find_if(names.begin(), names.end(), [&](auto each) { return platform::EqualsInAnyCase(each, name); });
  return found == names.end() ? std::nullopt : std::optional(static_cast<int>(found - names.begin()));
}

std::optional<int> FindNumberForm(std::string_view name) {
  constexpr std::string_view forms[] = {
      "CARDINAL", "ORDINAL", "ADVERBIAL", "AVERAGE", "DIGIT2", "INNINGSPITCHED", "SEASONINNINGSPITCHED", "GAMESBEHIND"};
  return FindName(forms, platform::EqualsInAnyCase(name, "CONSECUTIVEIP") ? "INNINGSPITCHED" : name);
}

std::optional<int> FindPlayerStat(std::string_view name) {
  const auto found = std::find_if(std::begin(engine::PlayerStats), std::end(engine::PlayerStats),
                                  [&](const auto& each) { return platform::EqualsInAnyCase(each.Name, name); });
  if (found == std::end(engine::PlayerStats)) return std::nullopt;
  return static_cast<int>(found - std::begin(engine::PlayerStats));
}

std::optional<int> FindStatistic(std::string_view name) {
  const statistics::TStatId id = statistics::AIDFromName(name);
  return id == statistics::TStatId::None ? std::nullopt : std::optional(static_cast<int>(id));
}

struct RFamily {
  TKeyword Keyword;
  std::string_view Name;  // in error messages
  std::optional<int> (*Find)(std::string_view name);
  bool IsRequired = false;
};

constexpr RFamily Families[] = {
    {TKeyword::PersonName, "PersonName", [](std::string_view name) { return FindName(PersonNames, name); }},
    {TKeyword::TeamName, "TeamName", [](std::string_view name) { return FindName(TeamNames, name); }},
    {TKeyword::Stress, "Stress", [](std::string_view name) { return FindName(Stresses, name); }},
    {TKeyword::TeamSide, "TeamSide", [](std::string_view name) { return FindName(engine::SideSelectorNames, name); }},
    {TKeyword::PlayerIdentity, "PlayerIdentity",
     [](std::string_view name) { return FindName(engine::PlayerIdentityNames, name); }, true},
    {TKeyword::PlayerStat, "PlayerStat", FindPlayerStat, true},
    {TKeyword::NumberForm, "NumberForm", FindNumberForm},
    {TKeyword::WFNoun, "WFNoun", [](std::string_view name) { return FindName(WFNouns, name); }},
    {TKeyword::StatAID, "Stat AID", FindStatistic, true},
};

[[noreturn]] void Fail(std::string_view family, std::string_view what, std::string_view text) {
  std::string message = "SVC Invalid ";
  message.append(family).append(what).append("\"").append(text).append("\".");
  throw std::runtime_error(message);
}

std::optional<int> ReadNumber(const TMSGComponent& variable, std::size_t index) {
  const std::string_view text = variable.ParameterText(index);
  if (variable.ParameterKind(index) == TParameterKind::None) return std::nullopt;
  if (variable.ParameterKind(index) != TParameterKind::Number) Fail("Number", "-Type ", text);
  int value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

}  // namespace

const RLanguageVariable* FindVariable(std::string_view name) {
  const auto found = std::find_if(std::begin(Variables), std::end(Variables),
                                  [&](const auto& each) { return platform::EqualsInAnyCase(each.Name, name); });
  return found == std::end(Variables) ? nullptr : found;
}

std::optional<int> ReadKeyword(const TMSGComponent& variable, std::size_t index, TKeyword keyword) {
  if (keyword == TKeyword::Number) return ReadNumber(variable, index);
  const auto family = std::find_if(std::begin(Families), std::end(Families),
                                   [&](const RFamily& each) { return each.Keyword == keyword; });
  const TParameterKind kind = variable.ParameterKind(index);
  const std::string_view text = variable.ParameterText(index);
  if (kind == TParameterKind::None && !family->IsRequired) return std::nullopt;
  if (kind == TParameterKind::None && keyword == TKeyword::StatAID) throw std::runtime_error("SVC Stat AID missing.");
  if (kind != TParameterKind::Word) Fail(family->Name, "-Type ", text);
  const std::optional<int> value = family->Find(text);
  if (!value && keyword != TKeyword::TeamSide) {
    Fail(family->Name, keyword == TKeyword::TeamName ? "-Type " : "-Name ", text);
  }
  return value;
}

}  // namespace playbyplay
