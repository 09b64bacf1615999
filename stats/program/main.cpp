#include <QApplication>

#include "desktop/Start.h"
#include "stats/StatsApp.h"

namespace {

int RunStatistics(const std::vector<std::string>& arguments) {
  storage::TBaseballProfile settings(storage::TBaseballProfile::GetSettingsName(arguments));
  storage::TDataDiskCollection disks(settings);
  reports::TReportPrinter printer;
  stats::TMainStats window(settings, disks, printer);
  desktop::ShowMainWindow(window);
  return QApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
  return desktop::RunProgram(platform::TProgram::Statistics, argc, argv, RunStatistics);
}
