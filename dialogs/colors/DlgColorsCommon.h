#pragma once

#include <QListWidget>

#include "desktop/DlgBBCommon.h"
#include "dialogs/colors/ColorGrid32.h"
#include "dialogs/colors/ColorSample.h"
#include "storage/settings/FieldOptions.h"
#include "storage/settings/Profile.h"

namespace dialogs {

// With the usual colors for the entries that it lacks.
storage::TPalette CompletePalette(storage::TFieldPalette kind, storage::TPalette colors);

// Chooses the colors of one part of the game: what each is for, a grid to take it from, and a sample of how it will
// look. The grid also has the user's own colors, which the settings keep for all these dialogs.
class TDlgColorsCommonForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  const storage::TPalette& GetPalette() const { return FPalette; }
  // What the button Defaults brings back; those it lacks are the usual ones.
  void SetDefaults(const storage::TPalette& colors) { FDefaults = CompletePalette(FKind, colors); }

protected:
  // The palette that is edited, and its present colors; those it lacks are the usual ones.
  TDlgColorsCommonForm(storage::TGenericProfile& settings, const QString& title, storage::TFieldPalette kind,
                       const storage::TPalette& colors, QWidget* parent);

  // So many digits and lines of this font.
  void SetSample(const QFont& font, QSize digits, TColorSample::TDraw draw);
  void InvalidateSample() { FSample->update(); }

private:
  storage::TColor* GetChosenColor();  // of the palette; none while no category is chosen
  void ChooseCategory();
  void TakeColor();
  void ClearChoice();
  void RestoreDefaults();
  void EditCustomColors();
  void ShowCustomColors();
  std::vector<std::size_t> GetCustomCells() const;  // in the order in which new colors take them

  storage::TGenericProfile& FSettings;
  const storage::TFieldPalette FKind;
  storage::TPalette FDefaults, FPalette;
  QHBoxLayout* FTop;
  TColorSample* FSample = nullptr;
  QListWidget* FCategories;
  TColorGrid32* FGrid;
};

// The grid's colors after the user has changed his own 16. Black stands for none, and what the grid has already isn't
// taken twice.
TColorGrid32::TColors TakeCustomColors(TColorGrid32::TColors colors, const storage::TPalette& custom);

}  // namespace dialogs
