#include <QApplication>

#include "desktop/Start.h"
#include "migration/MainWindow.h"

int main(int argc, char** argv) {
  return desktop::RunProgram(platform::TProgram::Migration, argc, argv, [](const auto&) {
    migration::TMigrationWindow window;
    desktop::ShowMainWindow(window);
    return QApplication::exec();
  });
}
