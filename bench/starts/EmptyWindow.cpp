// The least that a Qt program has to do before its window stands.
#include <QApplication>
#include <QMainWindow>

int main(int argc, char** argv) {
  const QApplication application(argc, argv);
  QMainWindow window;
  window.resize(1024, 768);
  window.show();
  return QApplication::exec();
}
