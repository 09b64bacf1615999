#include <gtest/gtest.h>

#include "desktop/ManagerChooser.h"
#include "tests/support/TestLeague.h"

namespace desktop {
namespace {

TEST(ManagerChooser, AutoModeHasAManager) {
  const support::TTestHome home;  // without managers: the user's own would have names
  const storage::TManager first("", "1", 0), second("", "2", 0), stranger("", "3", 0);
  TManagerChooser chooser;
  chooser.FillManagerList({second, first}, &second, storage::TManagerMode::Auto);
  EXPECT_TRUE(chooser.IsAutoModeChosen());
  EXPECT_EQ(chooser.GetSelectedManager()->GetIdText(), "2");

  chooser.FillManagerList({second, first}, &stranger, storage::TManagerMode::Manual);
  EXPECT_FALSE(chooser.IsAutoModeChosen());
  EXPECT_EQ(chooser.GetSelectedManager(), nullptr);

  chooser.findChildren<QRadioButton*>().last()->click();
  EXPECT_EQ(chooser.GetSelectedManager()->GetIdText(), "1");
}

}  // namespace
}  // namespace desktop
