#include "dialogs/FontField.h"

#include <QHBoxLayout>

#include "desktop/Fonts.h"
#include "desktop/Text.h"

namespace dialogs {

TFontField::TFontField(const QString& button) : FCaption(new QLabel) {
  auto* choose = new QPushButton(button);
  choose->setAutoDefault(false);
  auto* layout = new QHBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->addWidget(FCaption, 1);
  layout->addWidget(choose);
  setFocusProxy(choose);
  setFocusPolicy(choose->focusPolicy());  // otherwise its label's letter has no effect
  connect(choose, &QPushButton::clicked, this, &TFontField::Choose);
}

void TFontField::SetFont(const storage::RFontDescriptor& font) {
  FFont = desktop::FontToDescriptor(desktop::ApplyFontDescriptor(font));  // with a name, if it had none
  FCaption->setText(desktop::ToQString(ShowFontDescriptor(FFont)));
}

void TFontField::Choose() {
  const auto font = desktop::ChooseFont(FFont, *this);
  if (!font) return;
  SetFont(*font);
  emit Chosen(FFont);
}

}  // namespace dialogs
