// bench_reports [FOLDER]: how long the statistics program's reports take at the end of a season. With a folder, it also
// writes each report there as a picture of its window, a web page and a PDF file, and adds a copy of the season.

#include <chrono>
#include <cstdio>
#include <sys/resource.h>

#include <QCoreApplication>

#include "desktop/Desktop.h"
#include "desktop/Fonts.h"
#include "reports/ReportHtml.h"
#include "reports/ui/DisplayReport.h"
#include "stats/StatsApp.h"
#include "stats/reports/ReportSelection.h"
#include "tests/midseason/Season.h"

namespace {

namespace fs = std::filesystem;
using storage::RComponentKey;

// In milliseconds: by the clock, and of the processor.
template <class TWork>
std::pair<double, double> Measure(TWork work) {
  const auto start = std::chrono::steady_clock::now();
  const std::clock_t used = std::clock();
  work();
  return {std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count(),
          1000.0 * static_cast<double>(std::clock() - used) / CLOCKS_PER_SEC};
}

std::vector<stats::RReportRequest> GetRequests(bool teamMode) {
  std::vector<stats::RReportRequest> requests;
  for (const stats::RSelectionBox& box : stats::GetSelectionBoxes(teamMode)) {
    if (box.IsEnabled) requests.push_back({box.Kind, box.SubReport});
  }
  if (!teamMode) requests.insert(requests.end(), {stats::GetBoardRequest({}), stats::GetBoardRequest({.Teams = true})});
  return requests;
}

// From the files to the painted window. Goal: 300 ms.
void MeasureEach(stats::TMainStats& window, const RComponentKey& organization) {
  for (const stats::RReportRequest& request : GetRequests(false)) {
    const auto [clock, processor] = Measure([&] {
      window.GetDesk().DisplayReports({organization}, {request});
      window.grab();
    });
    std::printf("%5.0f ms (%4.0f of the processor)  %s %d\n", clock, processor, GetReportCaption(request.Kind) + 1,
                request.SubReport);
    window.GetArea().CloseAll();
  }
}

// Goal: 20 s and 500 MB for 500 windows.
void MeasureMulti(stats::TMainStats& window, const std::vector<RComponentKey>& teams) {
  const auto [clock, processor] = Measure([&] {
    window.GetDesk().DisplayReports(teams, GetRequests(true));
    window.grab();
  });
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  std::printf("%zu windows: %.0f ms (%.0f of the processor), at most %ld MB\n", window.GetArea().GetChildren().size(),
              clock, processor, usage.ru_maxrss / 1024);
  std::printf("closing them: %.0f ms\n", Measure([&] { window.GetArea().CloseAll(); }).first);
}

void WriteAll(const storage::TBBComponent& component, const fs::path& prefix) {
  for (const stats::RReportRequest& request : GetRequests(false)) {
    const std::string file = prefix.string() + '-' + std::to_string(static_cast<int>(request.Kind)) + '-' +
                             std::to_string(request.SubReport);
    const reports::TReportShell report = CreateReport(component, request);
    SaveReportAsHTML(report, file + ".html");
    reports::TReportPrinter unused;
    reports::TDisplayReportForm window([&] { return report; }, unused, {});
    window.OpenAt(nullptr);
    window.resize(1280, 800);
    QCoreApplication::processEvents();  // scroll bars go only then
    window.grab().save(QString::fromStdString(file + ".png"));
    QPrinter printer(QPrinter::HighResolution);
    printer.setOutputFileName(QString::fromStdString(file + ".pdf"));
    PrintPages(report, printer, {desktop::ApplyFontDescriptor(reports::CompletePrintFont({})), true});
  }
}

void WriteSamples(storage::TOrganization& league, const fs::path& folder) {
  fs::create_directories(folder);
  fs::copy(league.GetDataDisk().GetFolder(), folder / "Halcyon.WDD",
           fs::copy_options::recursive | fs::copy_options::overwrite_existing);
  WriteAll(league, folder / "organization");
  WriteAll(*league.GetConferences().front(), folder / "league");
  WriteAll(*league.GetDivisions().front(), folder / "division");
  WriteAll(*league.GetTeams().front(), folder / "team");
  for (const auto& team : league.GetTeams()) team->SetParentComponent(league);
  while (!league.GetConferences().empty()) league.RemoveComponent(*league.GetConferences().front());
  WriteAll(league, folder / "flat");
}

// A second organization with the same season, for twice as many teams; and players up to the limit.
void Enlarge(storage::TOrganization& league) {
  storage::TDataDisk& disk = league.GetDataDisk();
  fs::copy(league.GetFolder(), disk.GetFolder() / "ORG00099", fs::copy_options::recursive);
  for (int number = 0; !disk.IsFull(); ++number) disk.AddPlayer({.LastName = "Reserve " + std::to_string(number)});
  SaveDataDisk(disk);
}

}  // namespace

int main(int argc, char** argv) {
  setenv("QT_QPA_PLATFORM", "offscreen", 0);
  const auto desktop = desktop::StartDesktop(platform::TProgram::Statistics, argc, argv);
  const midseason::TSeason season(INT_MAX);
  storage::TOrganization& league = season.GetOrganization();
  if (argc > 1) {
    WriteSamples(league, argv[1]);
    return 0;
  }
  storage::TBaseballProfile settings;
  settings.WriteString("Data Disks", "32768", "0,,Halcyon Baseball Union,Halcyon,0");
  storage::TDataDiskCollection disks(settings);
  reports::TReportPrinter printer;
  stats::TMainStats window(settings, disks, printer);
  window.show();
  MeasureEach(window, GetComponentKey(league));
  Enlarge(league);
  std::printf("With %zu players on the disk:\n", league.GetDataDisk().GetPlayers().size());
  MeasureEach(window, GetComponentKey(league));

  std::vector<RComponentKey> teams;
  for (const auto& team : league.GetTeams()) {
    teams.insert(teams.end(), 2, GetComponentKey(*team));
    teams.back().Organization = storage::TOrganizationId(99);
  }
  MeasureMulti(window, teams);
}
