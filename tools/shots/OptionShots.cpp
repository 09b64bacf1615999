#include "dialogs/DlgRules.h"
#include "tools/shots/Shots.h"

namespace {

using namespace dialogs;

storage::TRules GetLongestRules() {
  storage::TRules rules;
  rules.Name = "Association of the Western Lakeshores";
  rules.SecondText = "Conference of the Northern Harbors";
  rules.ThirdText = "Division East of the Old Lighthouse";
  rules.InjuryRules = storage::TInjuryRules::GameInjuries;
  rules.GamesPerTeam = 162;
  return rules;
}

const TShot Rules("rules", [] {
  return std::make_unique<TDlgRulesForm>(
      GetLongestRules(), TDlgRulesForm::ROptions{.TitleWord = "DEFAULT", .ShowDrop = true, .OKMeansSave = true});
});
const TShot ReadOnlyRules("rules-display", [] {
  return std::make_unique<TDlgRulesForm>(storage::TRules(), TDlgRulesForm::ROptions{.DisplayOnly = true});
});

}  // namespace
