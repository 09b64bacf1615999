#include <QSpinBox>

#include "league/app/dialogs/DateField.h"
#include "league/app/schedules/DlgScheduleOptions.h"
#include "tests/support/Answers.h"

namespace league {
namespace {

using storage::RDate;

// Typed over 12/27/2026, whose field has the keyboard when the dialog opens.
TEST(DateField, TakesTheDateThatIsTypedOrRefusesIt) {
  const struct {
    const char* Typed;
    std::optional<RDate> Date;
  } cases[] = {
      {"4/1/2026", RDate{1, 4, 2026}},
      {"04/05/2026", RDate{5, 4, 2026}},
      {"4/5/26", RDate{5, 4, 2026}},
      {"4/1/27", RDate{1, 4, 2027}},
      {"3/27/1998", RDate{27, 3, 1998}},
      {"3/27/98", RDate{27, 3, 1998}},
      {"12/1/1911", RDate{1, 12, 1911}},
      {"2/30/2026", {}},
      {"4.5.2026", {}},
      {"27/12/2026", {}},
      {"4/1/1", {}},
      {"", {}},
  };
  for (const auto& c : cases) {
    storage::RSeasonSettings settings;
    settings.StartDate = {27, 12, 2026};
    settings.GamesPerTeam = settings.AIMBasedOnGames = 162;
    TDlgSetScheduleOptions dialog(settings);
    dialog.show();
    support::Press(dialog, Qt::Key_Backspace);
    QTest::keyClicks(dialog.focusWidget(), c.Typed);
    const support::TAnswers answers(c.Date ? std::vector<Qt::Key>() : std::vector{Qt::Key_Return});
    QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
    const bool isTaken = dialog.result() == QDialog::Accepted;
    EXPECT_EQ(isTaken ? std::optional(dialog.GetSettings().StartDate) : std::nullopt, c.Date) << c.Typed;
  }
}

TEST(DateField, TakesAYearThatIsTypedIntoItsCalendar) {
  TDateField field({1, 4, 2026}, 0);
  field.show();
  QTimer user;
  QObject::connect(&user, &QTimer::timeout, [&] {
    const QWidget* popUp = QApplication::activePopupWidget();
    if (!popUp) return;
    user.stop();
    popUp->findChild<QAbstractButton*>("qt_calendar_nextmonth")->click();
    popUp->findChild<QAbstractButton*>("qt_calendar_yearbutton")->click();
    auto* year = popUp->findChild<QSpinBox*>("qt_calendar_yearedit");
    year->selectAll();
    QTest::keyClicks(year, "1998");
    QTest::keyClick(year, Qt::Key_Return);
  });
  user.start(0);
  field.showPopup();
  EXPECT_EQ(field.currentText(), "5/1/1998");
}

}  // namespace
}  // namespace league
