#include <QApplication>

#include "desktop/LinkWatch.h"
#include "desktop/Start.h"
#include "editor/app/PelsoniForm.h"

namespace {

int RunEditor(const std::vector<std::string>& arguments) {
  storage::TBaseballProfile settings(storage::TBaseballProfile::GetSettingsName(arguments));
  storage::TDataDiskCollection disks(settings);
  reports::TReportPrinter printer;
  editor::TPelsoniForm window(settings, disks, printer);
  const desktop::TFlashListener secondStart(platform::TProgram::Editor, window);
  desktop::ShowMainWindow(window);
  return QApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
  return desktop::RunProgram(platform::TProgram::Editor, argc, argv, RunEditor);
}
