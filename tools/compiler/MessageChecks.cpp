#include "tools/compiler/MessageChecks.h"

#include <algorithm>
#include <exception>
#include <optional>
#include <string_view>

#include "engine/plays/Vocabulary.h"
#include "playbyplay/LanguageVariables.h"

namespace compiler {

using engine::TTable;
using playbyplay::TKeyword;
using playbyplay::TMSGComponent;

namespace {

// The tables from which variables take further messages.
constexpr struct {
  std::string_view Variable;
  TTable Table;
} PhraseTables[] = {
    {"SCORE", TTable::MTScoreAnnounce},
    {"HALFINNING", TTable::MTHalfInningAnn},
    {"NEXTHALF", TTable::MTHalfInningAnn},
    {"INNINGSPLAYED", TTable::MTInningsPlayed},
    {"BASESITUATION", TTable::MTBaseSituation},
    {"OUTSITUATION", TTable::MTOutSituationA},
    {"RDEF", TTable::MTAnnPosNames},
    {"SDEF", TTable::MTAnnPosNames},
    {"BASE", TTable::MTAnnBaseNames},
    {"DAYSPERFORMANCE", TTable::MTDaysPerforman},
    {"RUNSHITSERRORS", TTable::MTRunsHitsError},
};

class TMessageCheck {
public:
  explicit TMessageCheck(const engine::TTables& tables) : FTables(tables) {}

  RMessageFacts Check(int number) const {
    RMessageFacts facts;
    const playbyplay::RParsedMessage message = playbyplay::ParseMessageText(FTables.ReadAnnouncerMessage(number));
    if (!message) {
      facts.Error = "This message can't be read from character " + std::to_string(message.ErrorPosition) + " on.";
      return facts;
    }
    try {
      for (const TMSGComponent& component : message.Components) {
        facts.Width +=
            component.IsText() ? static_cast<int>(component.GetText().size()) : CheckVariable(component, facts);
      }
    } catch (const std::exception& error) {
      facts.Error = error.what();
    }
    return facts;
  }

private:
  // Gives its width.
  int CheckVariable(const TMSGComponent& component, RMessageFacts& facts) const {
    const playbyplay::RLanguageVariable* variable = playbyplay::FindVariable(component.VariableName());
    if (!variable) throw std::runtime_error("There is no variable " + component.AsText() + ".");
    if (component.GetParameterCount() > variable->Parameters.size()) {
      throw std::runtime_error("The variable " + component.AsText() + " has too many parameters.");
    }
    const std::size_t last = component.GetParameterCount();
    if (last > 0 && component.ParameterKind(last - 1) == playbyplay::TParameterKind::None) {
      throw std::runtime_error("The sign after " + component.AsText() + " begins its parameters, but there are none.");
    }
    std::optional<int> side, player;
    constexpr int numberWidth = 3, nameWidth = 8;
    int width = numberWidth;
    for (std::size_t i = 0; i < variable->Parameters.size(); ++i) {
      const TKeyword keyword = variable->Parameters[i];
      const bool isGiven = component.ParameterKind(i) != playbyplay::TParameterKind::None;
      if (keyword == TKeyword::None && isGiven) {
        throw std::runtime_error("The variable " + component.AsText() + " has too many parameters.");
      }
      if (keyword == TKeyword::None) continue;
      const std::optional<int> value = playbyplay::ReadKeyword(component, i, keyword);
      if (isGiven && !value) throw std::runtime_error("There is no such side in " + component.AsText() + ".");
      if (keyword == TKeyword::TeamSide) side = value;
      if (keyword == TKeyword::PlayerIdentity) player = value;
      if (keyword == TKeyword::PersonName)
        width = value == static_cast<int>(playbyplay::TPersonName::Both) ? 2 * nameWidth : nameWidth;
      if (keyword == TKeyword::TeamName)
        width = value == static_cast<int>(playbyplay::TTeamName::Full) ? 2 * nameWidth : nameWidth;
    }
    constexpr int batter = static_cast<int>(engine::TPlayerIdentity::Batter);
    const std::string_view name = variable->Name;
    if (name >= "0" && name <= "3" && name.size() == 1) player = batter + name[0] - '0';
    const bool isOffense = !side || *side == static_cast<int>(engine::TSideSelector::Offense);
    if (player && isOffense && *player >= batter && *player <= batter + 3) facts.Bases |= 1u << (*player - batter);
    if (name == "O" || name == "D") return 0;
    const auto phrases = std::ranges::find_if(PhraseTables, [&](const auto& each) { return each.Variable == name; });
    return phrases == std::end(PhraseTables) ? width : GetWidestPhrase(phrases->Table);
  }

  int GetWidestPhrase(TTable table) const {
    int width = 0;
    for (const std::int32_t number : FTables.GetElements(table)) {
      width = std::max(width, Check(number).Width);
    }
    return width;
  }

  const engine::TTables& FTables;
};

}  // namespace

std::vector<RMessageFacts> CheckMessages(const engine::TTables& tables) {
  std::vector<RMessageFacts> messages;
  const TMessageCheck check(tables);
  for (int number = 0; number < tables.GetMessageCount(); ++number) messages.push_back(check.Check(number));
  return messages;
}

}  // namespace compiler
