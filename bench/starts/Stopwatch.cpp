// Ends a program as soon as its main window has been painted, and writes its size to its standard output. Qt loads this
// when QT_QPA_GENERIC_PLUGINS says "stopwatch".
#include <cstdio>
#include <cstdlib>

#include <QApplication>
#include <QGenericPlugin>
#include <QTimer>
#include <QWidget>

namespace {

class TPaintWatch final : public QObject {
  bool eventFilter(QObject* receiver, QEvent* event) override {
    if (event->type() != QEvent::Paint || !receiver->isWidgetType()) return false;
    const QWidget* window = static_cast<QWidget*>(receiver)->window();
    if (window->parentWidget()) return false;  // the splash screen
    QTimer::singleShot(0, this, [size = window->size()] {
      std::printf("%d %d\n", size.width(), size.height());
      std::fflush(stdout);
      std::_Exit(0);
    });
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
