#include <gtest/gtest.h>

#include "dialogs/DlgRules.h"

namespace dialogs {
namespace {

QString GetHead(const TDlgRulesForm& dialog) {
  QStringList lines;
  for (const QLabel* label : dialog.findChild<QFrame*>("head")->findChildren<QLabel*>()) lines << label->text();
  return lines.join('\n');
}

TEST(RulesDialog, EditsACopy) {
  storage::TRules rules;
  rules.SkillLevel = 12000;
  TDlgRulesForm dialog(rules, {.TitleWord = "DEFAULT", .ShowDrop = true, .OKMeansSave = true});
  EXPECT_EQ(dialog.windowTitle(), "Set DEFAULT Rules");
  for (QCheckBox* box : dialog.findChildren<QCheckBox*>()) box->click();
  for (const auto& [button, caption] : {std::pair(1, "Semi-Pro - 15 sec."), std::pair(0, "Amateur - 20 sec.")}) {
    auto* choice = dialog.findChildren<QRadioButton*>()[button];
    EXPECT_EQ(choice->text(), caption);
    EXPECT_EQ(choice->isChecked(), button == 1);
  }
  EXPECT_EQ(dialog.GetRules().SkillLevel, 15000);
  EXPECT_TRUE(dialog.GetRules().DesignatedHitter);
  EXPECT_TRUE(dialog.GetRules().InfieldInWithThirdEmpty);
  EXPECT_FALSE(dialog.GetRules().ExitDuringGame);
  EXPECT_FALSE(rules.DesignatedHitter);
}

TEST(RulesDialog, ShowsWhatCannotBeChanged) {
  storage::TRules rules;
  rules.ThirdText = "East Division";
  rules.SeasonSegment = storage::TSeasonSegment::SemiFinals;
  rules.InjuryRules = storage::TInjuryRules::GameInjuries;
  rules.GamesPerTeam = 162;
  TDlgRulesForm dialog(rules, {.DisplayOnly = true});
  EXPECT_EQ(dialog.windowTitle(), "Display Rules");
  EXPECT_EQ(GetHead(dialog), QString::fromUtf8("Organization Rules\nSystem Default Rules  ·  East Division\n"
                                               "Semi-Finals  ·  AIM Game Injuries for 162 Game Schedule"));
  for (const QCheckBox* box : dialog.findChildren<QCheckBox*>()) EXPECT_FALSE(box->isEnabled());

  rules.InjuryRules = storage::TInjuryRules(7);
  EXPECT_THROW(TDlgRulesForm(rules, {}), std::out_of_range);
}

}  // namespace
}  // namespace dialogs
