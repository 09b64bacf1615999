#pragma once

#include <QCheckBox>
#include <QWidget>

#include "game/BitmapFile.h"
#include "storage/settings/Profile.h"

namespace game {

// The picture that the program starts with. It goes by itself; the user can tell it not to come again. The settings
// outlive it.
class TLogoForm final : public QWidget {
  Q_OBJECT

public:
  TLogoForm(storage::TGenericProfile& settings, const TPendingPicture& picture, QWidget& window);

protected:
  void paintEvent(QPaintEvent* event) override;
  void hideEvent(QHideEvent* event) override;

private:
  storage::TGenericProfile& FSettings;
  TPendingPicture FPicture;
  QCheckBox FNotAgain;
};

// Shows it over the program's window, unless the settings turn it off or an argument contains "NoLogo".
void ShowSplashScreen(storage::TBaseballProfile& settings, const QStringList& arguments, QWidget& window);

}  // namespace game
