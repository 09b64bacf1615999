#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <string>
#include <string_view>

#include "engine/managers/ManagerRuntime.h"
#include "engine/managers/RuleInterpreter.h"
#include "engine/managers/RuleSolver.h"
#include "tests/engine/TestGame.h"
#include "tests/platform/TestFolder.h"
#include "tools/compiler/ManagerCompiler.h"

namespace compiler {
namespace {

using engine::TDAT;
using engine::TSide;

engine::TManagerRuntime Compile(std::string_view rules) {
  const platform::TTestFolder folder;
  folder.Put("common.rules",
             "fun patience = 3\nfun lead = runs(us) - runs(them)\nfun unused = missing\n"
             "fun sum(a, b) = a + b\nfun difference(a, b) = a - b\nfun thrower(p) = startgrade(p) > 0\n");
  folder.Put("x.mgr", "use common\nmanager 7 \"Ann\" \"Vo\"\n" + std::string(rules));
  CompileManager(folder / "x.mgr", folder.GetPath());
  return engine::TManagerRuntime(platform::GetDisk().Read(folder / "MGR7.MOB"));
}

// The home side's manager, before the first pitch.
TEST(ManagerCompiler, MakesRulesThatTheInterpreterUnderstands) {
  engine::TTestEngine game;
  game.ExecuteCommand(engine::TCommand::PlayGame);
  constexpr auto truth = [](bool value) { return TDAT::OfBoolean(value); };
  const struct {
    std::string_view Expression;
    TDAT Value;
  } cases[] = {
      {"2 + 3 * 4 - 6 / 2", TDAT::OfReal(11)},
      {"-(2 - 5)", TDAT::OfInteger(3)},
      {"patience * 2", TDAT::OfInteger(6)},
      {"sum(1, difference(9, 4))", TDAT::OfInteger(6)},
      {"not 1 > 2 and 2 >= 2", truth(true)},
      {"1 = 2 or 1 <> 2 and inning <= 1", truth(true)},
      {"1 = 2 and null", truth(false)},
      {"null and 1 = 1", {}},
      {"choose(lead < 0, 5, 6)", TDAT::OfInteger(6)},
      {"choose(lead = 0, 5, 6)", TDAT::OfInteger(5)},
      {"choose(null, 5, 6)", {}},
      {"position(pitcher(us)) = p", truth(true)},
      {"count(filter(roster(us), thrower))", TDAT::OfInteger(10)},
      {"slot(item(sort(filter(roster(us), playing), slot, down), 1))", TDAT::OfInteger(9)},
      {"fold(set(4), 1, sum)", TDAT::OfReal(5)},
      {"0.25 * 4", TDAT::OfReal(1)},
  };
  for (const auto& c : cases) {
    const engine::TManagerRuntime manager =
        Compile("rule pitching\n weight " + std::string(c.Expression) + "\n do pitch\n");
    engine::TRuleInterpreter interpreter(game);
    interpreter.Attach(manager, TSide::Home);
    const auto result = interpreter.Run(manager.GetRules(engine::TDecisionType::Pitching)[0].Weight, 0, nullptr);
    EXPECT_EQ(result.Outcome, engine::TRuleInterpreter::TOutcome::Done) << c.Expression;
    EXPECT_EQ(result.Value, c.Value) << c.Expression;
  }
}

TEST(ManagerCompiler, LimitsRulesToTheirSituations) {
  engine::TTestEngine game;
  game.ExecuteCommand(engine::TCommand::PlayGame);
  const struct {
    std::string_view Rule;
    bool Applies;
  } cases[] = {
      {"", true},
      {"bases none..second innings 1 outs 0,1 half top", true},
      {"bases first", false},
      {"innings 2..10", false},
      {"outs 1..2", false},
      {"half bottom", false},
      {"\n if inning = 1\n if inning = 2", false},
      {"\n if inning = 1\n if outs = 0", true},
  };
  for (const auto& c : cases) {
    const engine::TManagerRuntime manager = Compile("rule pitching " + std::string(c.Rule) + "\n do walk\n");
    engine::TRuleSolver solver(game);
    solver.Attach(manager, TSide::Home);
    const auto commands = solver.Decide(engine::TDecisionType::Pitching, 0);
    EXPECT_EQ(commands.GetCommands().size(), c.Applies ? 1u : 0u) << c.Rule;
  }
}

TEST(ManagerCompiler, RefusesWithFileAndLine) {
  const struct {
    std::string_view Rules, Error;
  } cases[] = {
      {"rule fishing\n do pitch", "x.mgr:3: Decisions are offsub"},
      {"rule pitching\n if true", "x.mgr:3: This rule does nothing."},
      {"rule pitching\n do pitch(1)", "x.mgr:4: \"pitch\" takes 0 values."},
      {"rule pitching\n if spede(batter) > 3\n do pitch", "x.mgr:4: Nothing is called \"spede\"."},
      {"rule pitching\n if (inning > 3\n do pitch", "x.mgr:4: Expected is ), but the line ends."},
      {"rule pitching innings 11\n do pitch", "x.mgr:3: There is no such number of innings."},
      {"rule pitching\n weight 190\n do pitch", "x.mgr:4: A weight is 1 to 100."},
      {"fun patiense = 4\nrule pitching\n if patience > 3\n do pitch", "x.mgr:3: Nothing uses \"patiense\"."},
      {"fun a = b\nrule pitching\n if a\n do pitch", "x.mgr:3: Nothing is called \"b\"."},
  };
  for (const auto& c : cases) {
    EXPECT_THAT([&] { Compile(c.Rules); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(c.Error)))
        << c.Rules;
  }
}

}  // namespace
}  // namespace compiler
