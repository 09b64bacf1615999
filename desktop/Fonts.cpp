#include "desktop/Fonts.h"

#include <algorithm>

#include <QFontDialog>
#include <QPainter>

#include "desktop/Text.h"

namespace desktop {

namespace {

constexpr const char* PanelFont = "Roboto Condensed";
constexpr int PanelFontSize = 11;

}  // namespace

QFont ApplyFontDescriptor(const storage::RFontDescriptor& descriptor) {
  QFont font(descriptor.Name.empty() ? PanelFont : ToQString(descriptor.Name));
  font.setPointSize(descriptor.Size > 0 ? descriptor.Size : PanelFontSize);
  if (descriptor.Weight > 0) font.setWeight(static_cast<QFont::Weight>(descriptor.Weight));
  font.setItalic(descriptor.Italic);
  font.setUnderline(descriptor.Underline);
  font.setStrikeOut(descriptor.StrikeOut);
  font.setHintingPreference(QFont::PreferNoHinting);
  font.setStyleStrategy(QFont::PreferNoShaping);             // kerning takes as long as painting, and hardly shows
  if (font.family() == PanelFont) font.setWordSpacing(1.5);  // otherwise first and last names run together
  return font;
}

storage::RFontDescriptor FontToDescriptor(const QFont& font) {
  return {.Name = FromQString(font.family()),
          .Size = font.pointSize(),
          .Weight = font.weight(),
          .Italic = font.italic(),
          .Underline = font.underline(),
          .StrikeOut = font.strikeOut()};
}

void PaintToFit(QPainter& painter, const QRect& room, Qt::Alignment alignment, const QString& text) {
  const qreal fit = std::min(1.0, room.width() / (painter.fontMetrics().horizontalAdvance(text) + 1.0));
  painter.save();
  painter.translate(room.topLeft());
  painter.scale(fit, 1);
  painter.drawText(QRectF(0, 0, room.width() / fit, room.height()), static_cast<int>(alignment | Qt::AlignVCenter),
                   text);
  painter.restore();
}

std::optional<storage::RFontDescriptor> ChooseFont(const storage::RFontDescriptor& present, QWidget& owner) {
  bool isChosen = false;
  const QFont font = QFontDialog::getFont(&isChosen, ApplyFontDescriptor(present), &owner);
  return isChosen ? std::optional(FontToDescriptor(font)) : std::nullopt;
}

}  // namespace desktop
