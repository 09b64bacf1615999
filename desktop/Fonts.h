#pragma once

#include <optional>

#include <QFont>

#include "storage/settings/Fonts.h"

class QPainter;
class QRect;
class QWidget;

namespace desktop {

// Settings hold fonts as descriptors, windows draw with these. Without a name it is the font of panels and reports.
QFont ApplyFontDescriptor(const storage::RFontDescriptor& descriptor);
storage::RFontDescriptor FontToDescriptor(const QFont& font);

// In one line, and drawn narrower if it is too long for the room.
void PaintToFit(QPainter& painter, const QRect& room, Qt::Alignment alignment, const QString& text);

std::optional<storage::RFontDescriptor> ChooseFont(const storage::RFontDescriptor& present, QWidget& owner);

}  // namespace desktop
