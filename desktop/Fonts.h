#pragma once

#include <optional>

#include <QFont>

#include "storage/settings/Fonts.h"

class QWidget;

namespace desktop {

// Settings hold fonts as descriptors, windows draw with these. Without a name it is the font of panels and reports.
QFont ApplyFontDescriptor(const storage::RFontDescriptor& descriptor);
storage::RFontDescriptor FontToDescriptor(const QFont& font);

std::optional<storage::RFontDescriptor> ChooseFont(const storage::RFontDescriptor& present, QWidget& owner);

}  // namespace desktop
