#include "dialogs/DlgPrinterFont.h"

#include "dialogs/FontField.h"

namespace dialogs {

TDlgPrinterFontForm::TDlgPrinterFontForm(const storage::RPrintOptions& options, QWidget* parent)
    : TOptionsForm(tr("Printer Font"), 49133, options, parent) {
  auto* font = new TFontField(tr("Set &Font"));
  AddGroup(tr("&Printer Font"))->addRow(font);
  Bind(FOptions.PrintFont, [font](const storage::RFontDescriptor& value) { font->SetFont(value); });
  connect(font, &TFontField::Chosen, this, [this](const auto& value) { FOptions.PrintFont = value; });
  AddCheckBox(tr("Use Color Printing"), FOptions.ColorPrint);
  AddSaveButtons();
}

}  // namespace dialogs
