// Ends a program as soon as its main window has been painted, and says so on its standard output. Qt loads this when
// QT_QPA_GENERIC_PLUGINS says "stopwatch".
#include <unistd.h>

#include <QApplication>
#include <QGenericPlugin>
#include <QTimer>
#include <QWidget>

namespace {

class TPaintWatch final : public QObject {
  bool eventFilter(QObject* receiver, QEvent* event) override {
    if (event->type() != QEvent::Paint || !receiver->isWidgetType()) return false;
    const bool isMainWindow = !static_cast<QWidget*>(receiver)->window()->parentWidget();  // not the splash screen
    if (isMainWindow) QTimer::singleShot(0, this, [] { _exit(write(STDOUT_FILENO, "!", 1) == 1 ? 0 : 1); });
    return false;
  }
};

}  // namespace

class TStopwatchPlugin final : public QGenericPlugin {
  Q_OBJECT
  Q_PLUGIN_METADATA(IID QGenericPluginFactoryInterface_iid FILE "Stopwatch.json")

public:
  QObject* create(const QString&, const QString&) override {
    auto* watch = new TPaintWatch;  // the application owns it
    QCoreApplication::instance()->installEventFilter(watch);
    return watch;
  }
};

#include "Stopwatch.moc"
