#pragma once

#include <QCheckBox>
#include <QWidget>

#include "game/PendingPicture.h"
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

// Null when the settings turn the splash screen off, or an argument contains "NoLogo".
TPendingPicture ReadSplashPicture(const storage::TBaseballProfile& settings, const QStringList& arguments);

// Shows it over the program's window, unless the picture is null.
void ShowSplashScreen(storage::TGenericProfile& settings, const TPendingPicture& picture, QWidget& window);

}  // namespace game
