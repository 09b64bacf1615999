#include "game/Signals.h"

#include <QCoreApplication>
#include <QSoundEffect>

namespace game {

// Each is made when it is first needed, and ends with the program.
void PlaySignal(TSignal signal) {
  QObject* owner = QCoreApplication::instance();
  const QString name = signal == TSignal::Asterisk ? "asterisk" : "exclamation";
  auto* sound = owner->findChild<QSoundEffect*>(name);
  if (!sound) {
    sound = new QSoundEffect(owner);
    sound->setObjectName(name);
    sound->setSource(QString("qrc:/game/sounds/%1.wav").arg(name));
  }
  sound->play();
}

}  // namespace game
