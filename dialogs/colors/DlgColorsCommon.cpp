#include "dialogs/colors/DlgColorsCommon.h"

#include <algorithm>
#include <numeric>

#include <QColorDialog>

#include "desktop/Colors.h"
#include "desktop/HelpWindow.h"

namespace dialogs {

using desktop::FromQColor;
using desktop::ToQColor;
using storage::TColor;
using storage::TPalette;

namespace {

constexpr int ColorsTopic = 49137, CustomColorsTopic = 49138;
constexpr int CategoriesWidth = 240;
constexpr int CustomCount = TColorGrid32::CellCount - TColorGrid32::FirstCustom;
constexpr char Section[] = "COMMON", Key[] = "CustomPalette";

}  // namespace

TPalette CompletePalette(storage::TFieldPalette kind, TPalette colors) {
  const auto entries = GetPaletteEntries(kind);
  for (std::size_t i = colors.size(); i < entries.size(); ++i) colors.push_back(entries[i].Default);
  colors.resize(entries.size());
  return colors;
}

TColorGrid32::TColors TakeCustomColors(TColorGrid32::TColors colors, const TPalette& custom) {
  for (std::size_t i = 0; i < custom.size(); ++i) {
    const auto cell = colors.begin() + TColorGrid32::FirstCustom + static_cast<std::ptrdiff_t>(i);
    if (custom[i] == storage::MakeColor(0, 0, 0)) {
      *cell = TColor::None;
    } else if (std::find(colors.begin(), cell, custom[i]) == cell) {
      *cell = custom[i];
    }
  }
  return colors;
}

TDlgColorsCommonForm::TDlgColorsCommonForm(storage::TGenericProfile& settings, const QString& title,
                                           storage::TFieldPalette kind, const TPalette& colors, QWidget* parent)
    : TDlgBBCommonForm(parent),
      FSettings(settings),
      FKind(kind),
      FDefaults(CompletePalette(kind, {})),
      FPalette(CompletePalette(kind, colors)),
      FTop(new QHBoxLayout),
      FCategories(new QListWidget),
      FGrid(new TColorGrid32) {
  SetSubject(title, ColorsTopic, {tr("In the list, choose what to color. Then click a color.")});
  FCategories->setObjectName("lines");
  for (const storage::RPaletteEntry& entry : GetPaletteEntries(kind)) FCategories->addItem(entry.Name);
  FCategories->setMinimumSize(CategoriesWidth, FCategories->count() * FCategories->sizeHintForRow(0) + 8);
  ShowCustomColors();

  FTop->setSpacing(12);
  FTop->addWidget(FCategories, 1);
  GetBody()->addLayout(FTop, 1);
  GetBody()->addWidget(FGrid, 0, Qt::AlignHCenter);
  FCategories->setFocus();
  connect(FCategories, &QListWidget::itemSelectionChanged, this, &TDlgColorsCommonForm::ChooseCategory);
  connect(FGrid, &TColorGrid32::Picked, this, &TDlgColorsCommonForm::TakeColor);
  connect(AddButton(tr("&Defaults")), &QPushButton::clicked, this, &TDlgColorsCommonForm::RestoreDefaults);
  connect(AddButton(tr("Custom")), &QPushButton::clicked, this, &TDlgColorsCommonForm::EditCustomColors);
  AddOKAndCancel();
}

void TDlgColorsCommonForm::SetSample(const QFont& font, QSize digits, TColorSample::TDraw draw) {
  FSample = new TColorSample(FPalette, font, digits, std::move(draw));
  FTop->insertWidget(0, FSample, 0, Qt::AlignTop);
}

void TDlgColorsCommonForm::ShowCustomColors() {
  const TPalette custom = FSettings.ReadPalette(Section, Key, TPalette(CustomCount, TColor::None));
  TColorGrid32::TColors colors = FGrid->GetColors();
  std::ranges::copy(custom, colors.begin() + TColorGrid32::FirstCustom);
  FGrid->SetColors(colors);
}

TColor* TDlgColorsCommonForm::GetChosenColor() {
  const QModelIndexList chosen = FCategories->selectionModel()->selectedIndexes();
  return chosen.isEmpty() ? nullptr : &FPalette[static_cast<std::size_t>(chosen.front().row())];
}

void TDlgColorsCommonForm::ChooseCategory() {
  const TColor* color = GetChosenColor();
  if (color && *color != TColor::None) FGrid->SelectForegroundColor(*color);
}

void TDlgColorsCommonForm::TakeColor() {
  if (TColor* color = GetChosenColor()) *color = FGrid->ForegroundColor();
  InvalidateSample();
}

void TDlgColorsCommonForm::ClearChoice() {
  FCategories->clearSelection();
  FGrid->SetForegroundIndex(TColorGrid32::NoCell);
  InvalidateSample();
}

void TDlgColorsCommonForm::RestoreDefaults() {
  FPalette = FDefaults;
  ClearChoice();
}

// First the empty ones, and last those whose colors are in use here.
std::vector<std::size_t> TDlgColorsCommonForm::GetCustomCells() const {
  std::vector<std::size_t> cells(CustomCount);
  std::iota(cells.begin(), cells.end(), TColorGrid32::FirstCustom);
  std::ranges::stable_sort(cells, {}, [this](std::size_t cell) {
    const TColor color = FGrid->GetColors()[cell];
    return color == TColor::None ? 0 : 1 + std::ranges::count(FPalette, color);
  });
  return cells;
}

// Qt's dialog puts the colors that are added into its first places.
void TDlgColorsCommonForm::EditCustomColors() {
  const TColorGrid32::TColors before = FGrid->GetColors();
  const std::vector<std::size_t> cells = GetCustomCells();
  for (int i = 0; i < CustomCount; ++i) {
    const QColor color = ToQColor(before[cells[static_cast<std::size_t>(i)]]);
    QColorDialog::setCustomColor(i, color.isValid() ? color : Qt::white);
  }
  QColorDialog dialog(this);
  desktop::SetHelpTopic(dialog, CustomColorsTopic);
  if (dialog.exec() != QDialog::Accepted) return;

  TPalette custom(CustomCount);
  for (int i = 0; i < CustomCount; ++i) {
    custom[cells[static_cast<std::size_t>(i)] - TColorGrid32::FirstCustom] = FromQColor(QColorDialog::customColor(i));
  }
  TColorGrid32::TColors colors = TakeCustomColors(before, custom);
  const TColor chosen = FromQColor(dialog.selectedColor());
  const auto place = std::ranges::find_if(cells, [&](std::size_t cell) { return colors[cell] == before[cell]; });
  if (std::ranges::count(colors, chosen) == 0 && place != cells.end()) colors[*place] = chosen;
  FGrid->SetColors(colors);
  FSettings.WritePalette(Section, Key, TPalette(colors.begin() + TColorGrid32::FirstCustom, colors.end()));

  // A color that was taken out of the grid goes from the picture, too.
  for (const std::size_t cell : cells) {
    if (before[cell] == TColor::None || colors[cell] != TColor::None) continue;
    std::ranges::replace(FPalette, before[cell], FGrid->NearestColor(before[cell]));
  }
  ClearChoice();
}

}  // namespace dialogs
