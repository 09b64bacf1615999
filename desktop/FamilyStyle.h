#pragma once

#include <QProxyStyle>

namespace desktop {

// Fusion with an own arrow for the menus that a narrow menu bar has no room for. Qt's is dark on the dark band, and
// reading it loads every picture plug-in before the first window stands.
class TFamilyStyle final : public QProxyStyle {
public:
  TFamilyStyle() : QProxyStyle("Fusion") {}

  QIcon standardIcon(StandardPixmap kind, const QStyleOption* option, const QWidget* widget) const override;
};

}  // namespace desktop
