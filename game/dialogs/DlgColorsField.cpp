#include "game/dialogs/DlgColorsField.h"

namespace game {

namespace {

void DrawFieldSample(dialogs::TSamplePainter& sample) {
  // The places of the palette.
  enum {
    Border,
    VisitorBack,
    VisitorText,
    VisitorManagerBack,
    VisitorManagerText,
    HomeBack,
    HomeText,
    HomeManagerBack,
    HomeManagerText,
    IneligibleBack,
    IneligibleText,
    DataBorder,
    DataBack,
    DataText,
    StatusBorder,
    StatusBack,
    StatusText,
    BallBorder,
    Ball
  };

  sample.DrawText(2, 1, " VISITING PLAYER ", VisitorText, VisitorBack, Border);
  sample.DrawText(2, 2.5, " VISITING MANAGER ", VisitorManagerText, VisitorManagerBack, Border);
  sample.DrawText(2, 4, " HOME PLAYER ", HomeText, HomeBack, Border);
  sample.DrawText(2, 5.5, " HOME MANAGER ", HomeManagerText, HomeManagerBack, Border);
  sample.DrawText(2, 7, " INELIGIBLE PLAYER ", IneligibleText, IneligibleBack, Border);
  sample.DrawText(2, 8.5, " data ", DataText, DataBack, DataBorder);
  sample.DrawText(10, 8.5, " STATUS ", StatusText, StatusBack, StatusBorder);
  sample.DrawBall(21, 8.5, Ball, BallBorder);
}

}  // namespace

TDlgColorsFieldForm::TDlgColorsFieldForm(storage::TGenericProfile& settings, const storage::TPalette& colors,
                                         const QFont& font, QWidget* parent)
    : dialogs::TDlgColorsCommonForm(settings, tr("Select Fielder Colors"), storage::TFieldPalette::Field, colors,
                                    parent) {
  SetSample(font, {30, 11}, DrawFieldSample);
}

}  // namespace game
