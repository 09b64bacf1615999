#include "game/dialogs/DlgColorsViewer.h"

namespace game {

namespace {

void DrawViewerSample(dialogs::TSamplePainter& sample) {
  // The places of the palette.
  enum { Border, Background, VisitorsDecision, HomeDecision, Outcome, Commentary, EndOfGameBack, EndOfGameText };

  sample.DrawFrame(Border, Background);
  sample.DrawText(1, 0.5, "Visiting team dynamic decision", VisitorsDecision);
  sample.DrawText(1, 1.5, "Home team dynamic decision", HomeDecision);
  sample.DrawText(1, 2.5, "Outcome text", Outcome);
  sample.DrawText(1, 3.5, "Commentary text", Commentary);
  sample.DrawText(1, 5, " End of Game ", EndOfGameText, EndOfGameBack);
}

}  // namespace

TDlgColorsViewerForm::TDlgColorsViewerForm(storage::TGenericProfile& settings, const storage::TPalette& colors,
                                           const QFont& font, QWidget* parent)
    : dialogs::TDlgColorsCommonForm(settings, tr("Select Scoreboard Viewer Colors"), storage::TFieldPalette::Viewer,
                                    colors, parent) {
  SetSample(font, {34, 7}, DrawViewerSample);
}

}  // namespace game
