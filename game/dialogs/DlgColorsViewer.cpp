#include "game/dialogs/DlgColorsViewer.h"

#include "playbyplay/ui/PaletteEntries.h"

namespace game {

namespace {

void DrawViewerSample(dialogs::TSamplePainter& sample) {
  using namespace playbyplay::ViewerColor;
  using namespace playbyplay::PanelColor;

  sample.DrawFrame(Border, Background);
  sample.DrawText(1, 0.5, "Visiting team dynamic decision", VisitorsText);
  sample.DrawText(1, 1.5, "Home team dynamic decision", HomeText);
  sample.DrawText(1, 2.5, "Outcome text", OutcomeText);
  sample.DrawText(1, 3.5, "Commentary text", CommentaryText);
  sample.DrawText(1, 5, " End of Game ", FinalText, FinalBackground);
}

}  // namespace

TDlgColorsViewerForm::TDlgColorsViewerForm(storage::TGenericProfile& settings, const storage::TPalette& colors,
                                           const QFont& font, QWidget* parent)
    : dialogs::TDlgColorsCommonForm(settings, tr("Select Scoreboard Viewer Colors"), storage::TFieldPalette::Viewer,
                                    colors, parent) {
  SetSample(font, {34, 7}, DrawViewerSample);
}

}  // namespace game
