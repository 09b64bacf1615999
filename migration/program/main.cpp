#include <QApplication>

#include "desktop/Start.h"
#include "migration/MainWindow.h"

int main(int argc, char** argv) {
  return desktop::RunProgram(platform::TProgram::Migration, argc, argv, [](const auto&) {
    migration::TForm1 window;
    desktop::ShowMainWindow(window);
    return QApplication::exec();
  });
}
