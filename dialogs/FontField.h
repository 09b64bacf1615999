#pragma once

#include <QLabel>
#include <QPushButton>

#include "storage/settings/Fonts.h"

namespace dialogs {

// Names a font and lets the user choose another one.
class TFontField final : public QWidget {
  Q_OBJECT

public:
  explicit TFontField(const QString& button);

  void SetFont(const storage::RFontDescriptor& font);

signals:
  void Chosen(const storage::RFontDescriptor& font);

private:
  void Choose();

  storage::RFontDescriptor FFont;
  QLabel* FCaption;
};

}  // namespace dialogs
