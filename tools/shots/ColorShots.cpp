#include "desktop/Fonts.h"
#include "dialogs/lineups/DlgColorsDlgLineup.h"
#include "game/dialogs/DlgColorsField.h"
#include "game/dialogs/DlgColorsLineups.h"
#include "game/dialogs/DlgColorsScores.h"
#include "game/dialogs/DlgColorsViewer.h"
#include "tests/platform/TestFolder.h"
#include "tests/support/TestLeague.h"
#include "tools/shots/Shots.h"

namespace {

using namespace dialogs;
using namespace game;

// With the custom colors and the largest font of a new installation.
template <class TForm, class... TFonts>
std::unique_ptr<QWidget> Make(const TFonts&... fonts) {
  static const platform::TTestFolder folder;
  folder.Put("Settings.ini",
             "[COMMON]\nCustomPalette=(16,34,28),(60,94,80),(251,246,230),(242,194,87),(143,211,242),(255,163,140),*,*,"
             "*,*,*,*,*,*,*,*");
  static storage::TGenericProfile settings(folder / "Settings.ini");
  return std::make_unique<TForm>(settings, storage::TPalette(), fonts...);
}

const TShot Field("colors-field", [] { return Make<TDlgColorsFieldForm>(desktop::ApplyFontDescriptor({.Size = 13})); });
const TShot Scores("colors-scores",
                   [] { return Make<TDlgColorsScoresForm>(desktop::ApplyFontDescriptor({.Size = 12})); });
const TShot Viewer("colors-viewer",
                   [] { return Make<TDlgColorsViewerForm>(desktop::ApplyFontDescriptor({.Size = 14})); });
const TShot Lineups("colors-lineups",
                    [] { return Make<TDlgColorsLineupsForm>(desktop::ApplyFontDescriptor({.Size = 13})); });
const TShot DlgLineup("colors-dialog", [] {
  return Make<TDlgColorsDlgLineupForm>(desktop::ApplyFontDescriptor({}), desktop::ApplyFontDescriptor({}));
});

}  // namespace
