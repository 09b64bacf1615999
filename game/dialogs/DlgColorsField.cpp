#include "game/dialogs/DlgColorsField.h"

#include "playbyplay/ui/PaletteEntries.h"

namespace game {

namespace {

void DrawFieldSample(dialogs::TSamplePainter& sample) {
  using namespace playbyplay::FieldColor;

  sample.DrawText(2, 1, " VISITING PLAYER ", VisitingPlayerText, VisitingPlayer, NameBorder);
  sample.DrawText(2, 2.5, " VISITING MANAGER ", VisitingManagerText, VisitingManager, NameBorder);
  sample.DrawText(2, 4, " HOME PLAYER ", HomePlayerText, HomePlayer, NameBorder);
  sample.DrawText(2, 5.5, " HOME MANAGER ", HomeManagerText, HomeManager, NameBorder);
  sample.DrawText(2, 7, " INELIGIBLE PLAYER ", IneligibleText, Ineligible, NameBorder);
  sample.DrawText(2, 8.5, " data ", DataText, Data, DataBorder);
  sample.DrawText(10, 8.5, " STATUS ", StatusText, Status, StatusBorder);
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
