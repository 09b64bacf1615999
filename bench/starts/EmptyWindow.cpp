// empty_window WIDTH HEIGHT: the least that a Qt program has to do before its window is painted.
#include <QApplication>
#include <QMainWindow>

int main(int argc, char** argv) {
  const QApplication application(argc, argv);
  QMainWindow window;
  if (argc > 2) window.resize(std::atoi(argv[1]), std::atoi(argv[2]));
  window.show();
  return QApplication::exec();
}
