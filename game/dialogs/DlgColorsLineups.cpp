#include "game/dialogs/DlgColorsLineups.h"

namespace game {

namespace {

void DrawLineupsSample(dialogs::TSamplePainter& sample) {
  // The places of the palette.
  enum {
    Border,
    Background,
    VisitorsBannerBack,
    VisitorsBannerText,
    Visitors,
    HomeBannerBack,
    HomeBannerText,
    Home,
    AtBat,
    FirstUp,
    NoPosition
  };

  constexpr double Name = 3, Position = 29;  // columns
  sample.DrawFrame(Border, Background);
  sample.DrawText(Name, 0, " VISITOR ", VisitorsBannerText, VisitorsBannerBack);
  sample.DrawText(Name, 1, "VISITING PLAYER", Visitors);
  sample.DrawText(Position, 1, "DH", Visitors);
  sample.DrawText(Name, 2, "PLAYER AT BAT", AtBat);
  sample.DrawText(Position, 2, "LF", AtBat);
  sample.DrawText(Name, 4, " HOME ", HomeBannerText, HomeBannerBack);
  sample.DrawText(Name, 5, "HOME PLAYER", Home);
  sample.DrawText(Position, 5, "P", Home);
  sample.DrawText(1, 6, "*", FirstUp);
  sample.DrawText(Name, 6, "PLAYER UP FIRST", Home);
  sample.DrawText(Name, 7, "PLAYER WITH NO POSITION", Home);
  sample.DrawText(Position, 7, "  *", NoPosition);
}

}  // namespace

TDlgColorsLineupsForm::TDlgColorsLineupsForm(storage::TGenericProfile& settings, const storage::TPalette& colors,
                                             const QFont& font, QWidget* parent)
    : dialogs::TDlgColorsCommonForm(settings, tr("Select Scoreboard Lineups Colors"), storage::TFieldPalette::Lineups,
                                    colors, parent) {
  SetSample(font, {33, 8}, DrawLineupsSample);
}

}  // namespace game
