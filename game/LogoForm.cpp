#include "game/LogoForm.h"

#include <QPainter>
#include <QScreen>
#include <QTimer>

#include "platform/Programs.h"

namespace game {

namespace {

constexpr std::string_view SplashSection = platform::GetProgram(platform::TProgram::Game).Section, Key = "SplashScreen";

}  // namespace

TLogoForm::TLogoForm(storage::TGenericProfile& settings, const TPendingPicture& picture, QWidget& window)
    : QWidget(&window, Qt::Dialog | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus),
      FSettings(settings),
      FPicture(picture),
      FNotAgain(tr("Don't show splash screen on startup"), this) {
  constexpr int Seconds = 3;
  setAttribute(Qt::WA_ShowWithoutActivating);  // the keys are for the game
  setFixedSize(FPicture.GetSize());
  move(screen()->availableGeometry().center() - rect().center());
  FNotAgain.setStyleSheet("color: white");
  FNotAgain.adjustSize();
  FNotAgain.move((width() - FNotAgain.width()) / 2, height() - FNotAgain.height() - 4);
  QTimer::singleShot(Seconds * 1000, this, &QWidget::hide);
}

void TLogoForm::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);  // a fine screen shows it larger than it is
  painter.drawImage(rect(), FPicture.GetImage());
}

void TLogoForm::hideEvent(QHideEvent*) {
  FSettings.WriteBool(SplashSection, Key, !FNotAgain.isChecked());
}

void ShowSplashScreen(storage::TBaseballProfile& settings, const QStringList& arguments, QWidget& window) {
  if (arguments.join(' ').contains("NoLogo") || !settings.ReadBool(SplashSection, Key, true)) return;
  const TBitmapFile file(settings.SearchFile(storage::TSearchList::Programs, "YoltBaseball.DIB").value_or(""));
  if (file.IsNull()) return;
  auto* logo = new TLogoForm(settings, file.Read(file.GetSize()), window);
  logo->show();
  logo->repaint();  // before anything else keeps the program busy
}

}  // namespace game
