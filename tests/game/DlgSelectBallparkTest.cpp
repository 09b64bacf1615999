#include <gtest/gtest.h>

#include <QFontDialog>
#include <QTest>

#include "game/dialogs/DlgSelectBallpark.h"
#include "tests/support/Answers.h"
#include "tests/support/TestLeague.h"

namespace game {
namespace {

using support::TAnswers;

class SelectBallpark : public testing::Test {
protected:
  SelectBallpark() {
    FHome.Put("Data/Config Files/Yolt_YKZ.INI", "[GRAPHICS.GCI]\nBig=1920,1080,24,Large\nSmall=1024,768,24,Little\n");
    FHome.Put("Data/BallParks/GREEN.DIB", "");
    PutPark("FL-DGENR", "[FIELD]\nName=Memorial Stadium\n[Big]\nField=GREEN\n[Small]\nField=GREEN\nSBMode=Floating\n");
    PutPark("fl-dharb", "[FIELD]\nName=Lighthouse Field\nDomed=Yes\n[Small]\nField=GREEN\nFieldFont=\"Arial\",9,400\n");
    PutPark("FL-DGONE", "[FIELD]\nName=Sunken Park\n[Big]\nField=MISSING\n");
  }
  void PutPark(const std::string& name, const std::string& text) { FHome.Put("Data/BallParks/" + name + ".INI", text); }

  QAbstractButton* Find(const char* caption) {
    for (auto* button : FDialog->findChildren<QAbstractButton*>()) {
      if (button->text().remove('&') == caption) return button;
    }
    return nullptr;
  }
  void Choose(const char* park) {
    auto* parks = FDialog->findChild<QComboBox*>();
    parks->setCurrentText(park);
    emit parks->activated(parks->currentIndex());
  }
  void Open() { FDialog.emplace(*FSettings, storage::TFieldOptions(*FSettings, "FL-DGENR")); }

  support::TTestHome FHome;
  std::optional<storage::TBaseballProfile> FSettings{std::in_place};
  std::optional<TDlgSelectBallparkForm> FDialog;
};

TEST_F(SelectBallpark, TellsAnotherParkOrPictureFromOtherLooks) {
  Open();
  Find("Floating")->click();
  Find("Domed")->click();
  EXPECT_EQ(FDialog->GetOptions().GetLayout().ScoreboardMode, storage::tFOScoreboardMode::fosbFloating);
  EXPECT_TRUE(FDialog->GetOptions().IsDomed());

  Find("Little")->click();
  EXPECT_EQ(FDialog->GetOptions().GraphicsName(), "Small");
  Choose("Memorial Stadium");
  EXPECT_TRUE(Find("Little")->isChecked()) << "It suits the screen.";
  Find("Reset")->click();
  EXPECT_EQ(FDialog->GetOptions().GraphicsName(), "Big");
  EXPECT_FALSE(FDialog->GetOptions().IsDomed());
  EXPECT_TRUE(Find("Large")->isChecked());

  Choose("Lighthouse Field");
  EXPECT_EQ(FDialog->GetOptions().GetName(), "Lighthouse Field");
  EXPECT_TRUE(Find("Domed")->isChecked());
  EXPECT_TRUE(Find("Little")->isChecked());
  EXPECT_FALSE(Find("Large")->isEnabled());
  EXPECT_EQ(FDialog->GetOptions().GetLayout().GetFont(storage::TFieldFont::Scores).Name, "Arial");
}

TEST_F(SelectBallpark, RefusesAParkWithoutPictures) {
  Open();
  const TAnswers ok({Qt::Key_Return});
  Choose("Sunken Park");
  EXPECT_EQ(ok.GetText(), "Sunken Park  is an invalid field.");
  EXPECT_EQ(FDialog->GetOptions().GetName(), "Memorial Stadium");
  EXPECT_EQ(FDialog->findChild<QComboBox*>()->currentText(), "Memorial Stadium");
}

TEST_F(SelectBallpark, TakesAFontFromTheFontDialog) {
  Open();
  QTimer::singleShot(0, [] {
    auto* fonts = qobject_cast<QFontDialog*>(QApplication::activeModalWidget());
    fonts->setCurrentFont(QFont("Liberation Sans", 15, QFont::Bold));
    fonts->accept();
  });
  Find("Set")->click();
  const auto& font = FDialog->GetOptions().GetLayout().GetFont(storage::TFieldFont::Field);
  EXPECT_EQ(font, (storage::RFontDescriptor{"Liberation Sans", 15, 700}));
}

}  // namespace
}  // namespace game
