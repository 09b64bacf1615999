#include "game/dialogs/DlgPrinterFont.h"

#include "dialogs/FontField.h"
#include "reports/ui/ReportPrinter.h"

namespace game {

TDlgPrinterFontForm::TDlgPrinterFontForm(const storage::RPrintOptions& options, QWidget* parent)
    : TOptionsForm(tr("Printer Font"), HelpTopic, options, parent) {
  auto* font = new dialogs::TFontField(tr("Set &Font"));
  AddGroup(tr("&Printer Font"))->addRow(font);
  Bind(FOptions.PrintFont,
       [font](const storage::RFontDescriptor& value) { font->SetFont(reports::CompletePrintFont(value)); });
  connect(font, &dialogs::TFontField::Chosen, this, [this](const auto& value) { FOptions.PrintFont = value; });
  AddCheckBox(tr("Use Color Printing"), FOptions.ColorPrint);
  AddSaveButtons();
}

}  // namespace game
