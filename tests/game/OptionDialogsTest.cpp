#include <gtest/gtest.h>

#include <QLineEdit>
#include <QSlider>
#include <QTest>

#include "game/dialogs/DlgAnnouncerAndSound.h"
#include "game/dialogs/DlgDisplay.h"
#include "game/dialogs/DlgPersonalInformation.h"
#include "game/dialogs/DlgPrinterFont.h"
#include "game/dialogs/DlgSpeedAndConfirmation.h"
#include "storage/settings/Profile.h"
#include "tests/support/Answers.h"
#include "tests/support/TestLeague.h"

namespace game {
namespace {

using support::TAnswers;

template <class TForm>
auto SaveUnchanged(const std::decay_t<decltype(std::declval<TForm>().GetOptions())>& options) {
  TForm form(options);
  form.accept();
  return form.GetOptions();
}

TEST(OptionDialogs, SavingThemUnchangedTwiceChangesNothing) {
  support::TTestHome home;
  storage::TBaseballProfile settings;
  settings.WriteString("BASEBALL", "BroadcastLevel", "4");
  settings.WriteString("BASEBALL", "LevelCrowd", "-290");
  settings.WriteString("BASEBALL", "PrintFont", "\"Arial\",9,700,Italic");
  settings.WriteString("COMMON", "Birthday", "4/30/1961");
  const auto saveAll = [&] {
    const storage::RLocalOptions options = ReadGeneralOptions(settings);
    WriteGeneralOptions(settings, SaveUnchanged<TDlgDisplayForm>(options));
    WriteGeneralOptions(settings, SaveUnchanged<TDlgPersonalInformationForm>(options));
    WriteGeneralOptions(settings, SaveUnchanged<TDlgPrinterFontForm>(options));
    WriteSoundOptions(settings, SaveUnchanged<TDlgAnnouncerAndSoundForm>(ReadSoundOptions(settings)));
    WriteSpeedOptions(settings, SaveUnchanged<TDlgSpeedAndConfirmationForm>(ReadSpeedOptions(settings)));
    return home.GetContent();
  };
  const auto first = saveAll();
  EXPECT_EQ(saveAll(), first);
  EXPECT_EQ(settings.ReadString("BASEBALL", "BroadcastLevel"), "3");
  EXPECT_EQ(settings.ReadString("BASEBALL", "LevelCrowd"), "-300");
  EXPECT_EQ(settings.ReadString("COMMON", "Birthday"), "4/30/1961");
  EXPECT_EQ(settings.ReadFont("BASEBALL", "PrintFont"), (storage::RFontDescriptor{"Arial", 9, 700, true}));
}

TEST(OptionDialogs, SlidersGoFromOffToLoud) {
  TDlgAnnouncerAndSoundForm form({.LevelCrowd = -300});
  auto* crowd = form.findChildren<QSlider*>().front();
  EXPECT_EQ(crowd->value(), crowd->minimum());
  crowd->setValue(crowd->maximum());
  EXPECT_EQ(form.GetOptions().LevelCrowd, 40);
}

TEST(OptionDialogs, KeepTheSpeedWhenSlowerOnesAreEnabled) {
  TDlgSpeedAndConfirmationForm form({.PlaySpeed = 1500, .SlowSpeed = true});
  auto* speed = form.findChild<QSlider*>();
  auto* slower = form.findChild<QCheckBox*>();
  EXPECT_EQ(speed->value(), 500);
  speed->setValue(1600);
  EXPECT_EQ(form.GetOptions().PlaySpeed, 400);
  slower->click();
  EXPECT_EQ(speed->value(), 600);
  EXPECT_EQ(form.GetOptions().PlaySpeed, 400);
  slower->click();
  speed->setValue(0);
  slower->click();
  EXPECT_EQ(form.GetOptions().PlaySpeed, 1000);
}

// The stadium would play its song every day.
TEST(OptionDialogs, ANameAloneBringsNoBirthday) {
  const support::TTestHome home;
  storage::TBaseballProfile settings;
  TDlgPersonalInformationForm form(ReadGeneralOptions(settings));
  form.findChildren<QLineEdit*>().front()->setText("Ana");
  form.accept();
  WriteGeneralOptions(settings, form.GetOptions());
  EXPECT_EQ(ReadGeneralOptions(settings).FirstName, "Ana");
  EXPECT_EQ(ReadGeneralOptions(settings).Birthday, storage::RDate());
}

TEST(OptionDialogs, TodayReplacesABirthday) {
  TDlgPersonalInformationForm form({.Birthday = {30, 4, 1961}});
  form.findChildren<QLineEdit*>().last()->setText(QString::fromStdString(DateText(storage::GetToday())));
  form.accept();
  EXPECT_EQ(form.GetOptions().Birthday, storage::GetToday());
}

TEST(OptionDialogs, RefuseABirthdayThatIsNoDate) {
  const TAnswers ok({Qt::Key_Return, Qt::Key_Return});
  TDlgPersonalInformationForm form({.FirstName = "Ana", .Birthday = {30, 4, 1961}});
  form.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
  auto* birthday = form.findChildren<QLineEdit*>().last();
  birthday->setFocus();
  birthday->selectAll();
  QTest::keyClicks(birthday, "x2/30/2001");
  form.findChildren<QLineEdit*>().front()->setFocus();
  EXPECT_TRUE(QTest::qWaitFor([&] { return ok.GetText() == "\"2/30/2001\" is not a valid birthday."; }));
  EXPECT_EQ(form.focusWidget(), birthday);

  form.accept();
  EXPECT_TRUE(form.isVisible());
  birthday->setText("2/28/2001");
  form.accept();
  EXPECT_FALSE(form.isVisible());
  EXPECT_EQ(form.GetOptions().Birthday, (storage::RDate{28, 2, 2001}));
}

}  // namespace
}  // namespace game
