#pragma once

#include <QListWidget>

#include "desktop/DlgBBCommon.h"
#include "dialogs/colors/ColorGrid32.h"
#include "dialogs/colors/ColorSample.h"
#include "storage/settings/FieldOptions.h"
#include "storage/settings/Profile.h"

namespace dialogs {

// Chooses the colours of one part of the game: what each is for, a grid to take it from, and a sample of how it will
// look. The grid also has the user's own colours, which the settings keep for all these dialogs.
class TDlgColorsCommonForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  const storage::TPalette& GetPalette() const { return FPalette; }

protected:
  // The palette that is edited, and its present colours; those it lacks are the usual ones.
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
  void SnapToPalette();  // each colour becomes one that the grid can show

  storage::TGenericProfile& FSettings;
  const storage::TPalette FDefaults;
  storage::TPalette FPalette;
  QHBoxLayout* FTop;
  TColorSample* FSample = nullptr;
  QListWidget* FCategories;
  TColorGrid32* FGrid;
};

// With the usual colours for the entries that it lacks.
storage::TPalette CompletePalette(storage::TFieldPalette kind, storage::TPalette colors);

// The grid's colours after the user has changed his own 16. Black stands for none, and what the grid has already isn't
// taken twice.
TColorGrid32::TColors TakeCustomColors(TColorGrid32::TColors colors, const storage::TPalette& custom);

}  // namespace dialogs
