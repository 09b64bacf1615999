// Lets another process use a program as it is installed. Qt loads this when QT_QPA_GENERIC_PLUGINS says "hands"; it
// then listens at $YOLT_HANDS/PROGRAM.PID.
//
// A request is one line of words with tabs between them: a text that the window must show, then what Hands.h lists, or
// "look", or "menus". The answer begins with the line "yes" or "no". It comes before the deed, which may open a dialog
// and last as long as that does.
#include <QApplication>
#include <QFileInfo>
#include <QGenericPlugin>
#include <QLocalServer>
#include <QLocalSocket>
#include <QTimer>

#include "tests/programs/hands/Eyes.h"
#include "tests/programs/hands/Hands.h"

namespace hands {

namespace {

QString ListMenus(QWidget& window) {
  QString lines;
  for (const RMenuItem& item : GetMenuItems(window)) lines += (item.IsEnabled ? "" : "grey ") + item.Path + '\n';
  return lines;
}

void Answer(QLocalSocket& asker, const QString& text) {
  asker.write(text.toUtf8());
  while (asker.bytesToWrite() > 0 && asker.waitForBytesWritten()) {
  }
  asker.close();
  asker.deleteLater();
}

// Without a window manager nobody else does this when a dialog has closed.
void Activate(QWidget& window) {
  if (!window.isActiveWindow() && !window.inherits("QMenu")) QApplication::setActiveWindow(&window);
}

void Serve(QLocalSocket& asker, QStringList words) {
  const QString sign = words.takeFirst();
  QString seen;
  for (QWidget* window : GetReachableWindows()) {
    const QString description = Describe(*window);
    seen += description;
    if (!description.contains(sign)) continue;
    if (words.value(0) == "look") return Answer(asker, "yes\n" + description);
    if (words.value(0) == "menus") return Answer(asker, "yes\n" + ListMenus(*window));
    Activate(*window);
    if (const TDeed deed = FindDeed(*window, words)) {
      Answer(asker, "yes\n");
      return deed();
    }
  }
  Answer(asker, "no\n" + seen);
}

// By a timer, so that what the last deed has left to the event loop is done first.
void ServeWhenAsked(QLocalSocket* asker) {
  QObject::connect(asker, &QLocalSocket::readyRead, [asker] {
    if (!asker->canReadLine()) return;
    const QStringList words = QString::fromUtf8(asker->readLine().chopped(1)).split('\t');
    QTimer::singleShot(1, qApp, [asker, words] { Serve(*asker, words); });
  });
}

void Listen(QLocalServer* server) {
  QObject::connect(server, &QLocalServer::newConnection, [server] {
    while (QLocalSocket* asker = server->nextPendingConnection()) ServeWhenAsked(asker);
  });
  const QString program = QFileInfo(QApplication::applicationFilePath()).fileName();
  server->listen(qEnvironmentVariable("YOLT_HANDS") + '/' + program + '.' +
                 QString::number(QApplication::applicationPid()));
}

}  // namespace

class THandsPlugin final : public QGenericPlugin {
  Q_OBJECT
  Q_PLUGIN_METADATA(IID QGenericPluginFactoryInterface_iid FILE "Plugin.json")

public:
  QObject* create(const QString&, const QString&) override {
    auto* server = new QLocalServer;  // the application owns it
    QTimer::singleShot(0, server, [server] { Listen(server); });
    return server;
  }
};

}  // namespace hands

#include "Plugin.moc"
