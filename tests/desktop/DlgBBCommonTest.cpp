#include <gtest/gtest.h>

#include <QLineEdit>
#include <QScreen>
#include <QTest>

#include "desktop/DlgBBCommon.h"

namespace desktop {
namespace {

struct RSample {
  bool IsOn = true;
  int Seconds = 15;
  std::uint8_t Games = 7;
  std::string Name = "Pe\xF1\x61";

  bool operator==(const RSample&) const = default;
};

class TSampleDialog final : public TDlgBBCommonForm {
public:
  explicit TSampleDialog(QWidget* parent = nullptr) : TDlgBBCommonForm(parent) {
    AddGroup("Fields");
    AddCheckBox("On", FSample.IsOn);
    AddRadioButtons<int>({{"20 seconds", 20}, {"15 seconds", 15}, {"10 seconds", 10}}, FSample.Seconds);
    AddSpinBox("Games", FSample.Games, 1, 99);
    AddLineEdit("Name", FSample.Name, 15);
    FReset = AddResetButton();
  }

  const RSample& GetSample() const { return FSample; }
  QPushButton* FReset;

private:
  RSample FSample;
};

TEST(DialogBase, FieldsWriteIntoTheCopyUntilResetTakesItBack) {
  TSampleDialog dialog;
  const RSample before;
  for (auto* button : dialog.findChildren<QRadioButton*>())
    EXPECT_EQ(button->isChecked(), button->text() == "15 seconds");

  dialog.findChild<QCheckBox*>()->click();
  dialog.findChildren<QRadioButton*>().last()->click();
  dialog.findChild<QSpinBox*>()->setValue(3);
  auto* name = dialog.findChildren<QLineEdit*>().last();
  EXPECT_EQ(name->text(), QString::fromUtf8("Peña"));
  name->setText(QString::fromUtf8("Müller"));
  EXPECT_EQ(dialog.GetSample(), (RSample{false, 10, 3,
                                         "M\xFC"
                                         "ller"}));

  dialog.FReset->click();
  EXPECT_EQ(dialog.GetSample(), before);
  EXPECT_TRUE(dialog.findChild<QCheckBox*>()->isChecked());
  EXPECT_EQ(name->text(), QString::fromUtf8("Peña"));
}

TEST(DialogBase, StandsWhereItsOwnerWantsIt) {
  using enum TDlgJustifyX;
  using enum TDlgJustifyY;
  QWidget owner;
  owner.setGeometry(100, 50, 600, 500);
  owner.show();
  const int width = 300, height = 200;  // with the frame
  const QSize screen = owner.screen()->size();
  const struct {
    TDlgJustifyX X;
    int OffsetX;
    TDlgJustifyY Y;
    int OffsetY;
    QPoint Place;
  } cases[] = {
      {djxLeft, 0, djyTop, 0, {100, 50}},
      {djxRight, 0, djyBottom, 0, {400, 350}},
      {djxCenter, 9, djyCenter, 9, {250, 200}},
      {djxRelative, 20, djyRelative, 30, {120, 80}},
      {djxRelative, 5000, djyRelative, 5000, {screen.width() - width, screen.height() - height}},
      {djxRelative, -5000, djyRelative, -5000, {0, 0}},
      {djxLeft, 0, djyNone, 0, {250, 200}},  // one direction alone: in the middle
  };
  for (const auto& c : cases) {
    TDlgBBCommonForm dialog(&owner);
    dialog.setFixedSize(QSize(width, height) - (owner.frameSize() - owner.size()));
    dialog.SetPosition(c.X, c.OffsetX, c.Y, c.OffsetY);
    dialog.show();
    EXPECT_EQ(dialog.pos(), c.Place) << static_cast<int>(c.X) << ' ' << c.OffsetX;
  }
}

TEST(DialogBase, OpensAsWideAsItsContentsAreWhereTheScreenHasRoom) {
  class TWide final : public QLineEdit {
    QSize sizeHint() const override { return {screen()->size().width() * 5 / 6, 20}; }
  };
  class TWideDialog final : public TDlgBBCommonForm {
  public:
    TWideDialog() { GetBody()->addWidget(FWide = new TWide); }
    TWide* FWide;
  };
  TWideDialog dialog;
  for (int time = 0; time < 2; ++time) {
    dialog.show();
    EXPECT_EQ(dialog.FWide->width(), dialog.screen()->size().width() * 5 / 6);
    dialog.hide();
  }
}

}  // namespace
}  // namespace desktop
