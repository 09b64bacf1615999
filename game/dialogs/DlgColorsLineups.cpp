#include "game/dialogs/DlgColorsLineups.h"

#include "playbyplay/ui/PaletteEntries.h"

namespace game {

namespace {

void DrawLineupsSample(dialogs::TSamplePainter& sample) {
  using namespace playbyplay::LineupsColor;
  using namespace playbyplay::PanelColor;

  constexpr double Name = 3, Position = 29;  // columns
  sample.DrawFrame(Border, Background);
  sample.DrawText(Name, 0, " VISITOR ", VisitorsBannerText, VisitorsBanner);
  sample.DrawText(Name, 1, "VISITING PLAYER", VisitorsText);
  sample.DrawText(Position, 1, "DH", VisitorsText);
  sample.DrawText(Name, 2, "PLAYER AT BAT", AtBatText);
  sample.DrawText(Position, 2, "LF", AtBatText);
  sample.DrawText(Name, 4, " HOME ", HomeBannerText, HomeBanner);
  sample.DrawText(Name, 5, "HOME PLAYER", HomeText);
  sample.DrawText(Position, 5, "P", HomeText);
  sample.DrawText(1, 6, "*", FirstUpMark);
  sample.DrawText(Name, 6, "PLAYER UP FIRST", HomeText);
  sample.DrawText(Name, 7, "PLAYER WITH NO POSITION", HomeText);
  sample.DrawText(Position, 7, "  *", NoPositionMark);
}

}  // namespace

TDlgColorsLineupsForm::TDlgColorsLineupsForm(storage::TGenericProfile& settings, const storage::TPalette& colors,
                                             const QFont& font, QWidget* parent)
    : dialogs::TDlgColorsCommonForm(settings, tr("Select Scoreboard Lineups Colors"), storage::TFieldPalette::Lineups,
                                    colors, parent) {
  SetSample(font, {33, 8}, DrawLineupsSample);
}

}  // namespace game
