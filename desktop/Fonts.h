#pragma once

#include <optional>

#include <QFont>

#include "storage/settings/Fonts.h"

class QPainter;
class QRect;
class QWidget;

namespace desktop {

// Settings store fonts as descriptors; windows draw with these. Without a name it is the font of panels and reports.
QFont ApplyFontDescriptor(const storage::RFontDescriptor& descriptor);
storage::RFontDescriptor FontToDescriptor(const QFont& font);

// On one line, and drawn narrower if the text is too long for the space.
void PaintToFit(QPainter& painter, const QRect& room, Qt::Alignment alignment, const QString& text);

std::optional<storage::RFontDescriptor> ChooseFont(const storage::RFontDescriptor& present, QWidget& owner);

}  // namespace desktop
