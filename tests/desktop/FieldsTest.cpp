#include <gtest/gtest.h>

#include <QApplication>
#include <QClipboard>
#include <QTest>

#include "desktop/Fields.h"

namespace desktop {
namespace {

// The field counts from 0 up to 999, and 10 when it is empty; before, it held 162.
TEST(NumberField, IsWhatStandsThereAlsoBeforeItIsLeft) {
  const struct {
    int From;
    const char* Typed;
    int Number;
  } cases[] = {{0, "", 10}, {0, "0", 0}, {1, "0", 1}, {0, "85", 85}, {0, "1,5", 1}, {0, "1.5", 1}, {0, "1234", 123}};
  for (const auto& c : cases) {
    TNumberField field(c.From, 999, 10);
    field.setValue(162);
    field.selectAll();
    QTest::keyClick(&field, Qt::Key_Delete);
    QTest::keyClicks(&field, c.Typed);
    EXPECT_EQ(field.value(), c.Number) << c.Typed;
    QTest::keyClick(&field, Qt::Key_Return);
    EXPECT_EQ(field.text(), QString::number(c.Number)) << c.Typed;
  }
}

TEST(LineEdit, TakesAPastedTextAsOneLineThatFits) {
  const struct {
    const char* Characters;
    int MaxLength;
    const char *Pasted, *Text;
  } cases[] = {{"[0-9]", 3, " 154\r\n", "154"},
               {"[0-9]", 3, "1540", ""},
               {"[0-9]", 3, "1,5", ""},
               {".", 0, "\n Port\tEllis\r\nGulls \n", "Port Ellis Gulls"}};
  for (const auto& c : cases) {
    QLineEdit field;
    AllowOnly(field, c.Characters, c.MaxLength);
    QApplication::clipboard()->setText(c.Pasted);
    QTest::keyClick(&field, Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(field.text(), c.Text) << c.Pasted;
  }
}

TEST(LineEdit, KeepsLettersWithoutTheMarksThatItLacks) {
  const struct {
    const char *Characters, *Typed, *Text;
  } cases[] = {{"[ -~]", "İbrahim Yığşoß", "Ibrahim Yigsoss"},
               {"[ -~ü]", "Müller-Ødegård Ж", "Müller-Odegard "},
               {"[0-9]", "1ş2", "12"}};
  for (const auto& c : cases) {
    QLineEdit field;
    AllowOnly(field, c.Characters);
    for (const QChar letter : QString(c.Typed)) QTest::sendKeyEvent(QTest::Click, &field, Qt::Key_unknown, letter, {});
    EXPECT_EQ(field.text(), c.Text);
  }
}

}  // namespace
}  // namespace desktop
