#include "league/app/window/LeagueReportDesk.h"

#include <algorithm>
#include <stdexcept>

#include "desktop/WaitCursor.h"
#include "reports/ui/ReportWindows.h"
#include "storage/teams/Organization.h"

namespace league {

using TReportKey = reports::TReportCollection::RKey;

namespace {

constexpr struct RReportWindow {
  TReportKind Kind;
  const char* Caption;
  int HelpTopic;
} ReportWindowRows[] = {
    {TReportKind::Boxscore, "&Boxscore", 49532},
    {TReportKind::TeamSchedule, "&Day-By-Day Scheduled Games", 49542},
    {TReportKind::DayByDay, "&Day-By-Day Scheduled Games", 49542},
    {TReportKind::ScheduleSummary, "&Schedule Summary", 49536},
    {TReportKind::GameStarters, "&Game Starting Pitcher Report", 49541},
    {TReportKind::DayStarters, "&Starting Pitcher Report", 49540},
    {TReportKind::InjuredToDate, "&YTD Injured/DL Players", 49544},
    {TReportKind::Ballparks, "&Ballpark Report", 49586},
};

}  // namespace

reports::TDisplayReportForm& TLeagueReportDesk::OpenReport(TReportKind kind,
                                                           reports::TDisplayReportForm::TCreateReport create) {
  const auto* row = std::ranges::find(ReportWindowRows, kind, &RReportWindow::Kind);
  if (row == std::end(ReportWindowRows)) throw std::logic_error("This report has a window class of its own.");
  const desktop::TWaitCursor wait;
  auto* window =
      new reports::TDisplayReportForm(std::move(create), FProgram.Printer, {QObject::tr(row->Caption), row->HelpTopic});
  RegisterReportWindow(kind, 0, window);
  return *window;
}

void TLeagueReportDesk::RegisterReportWindow(TReportKind kind, int subject, reports::TDisplayReportForm* window) {
  FReports.Open({static_cast<int>(kind), subject}, window, &FWindow);
}

bool TLeagueReportDesk::FindReportWindow(TReportKind kind, int subject) const {
  return FReports.Raise({static_cast<int>(kind), subject});
}

void TLeagueReportDesk::ShowPlayerReport(const storage::TPlayer& player) {
  const storage::TOrganization* organization = FProgram.State.GetOrganization();
  const storage::TPlayerId id = player.GetId();
  if (!organization || FindReportWindow(TReportKind::Player, ToInt(id))) return;
  Open<reports::TDisplayReportPlayerForm>(TReportKind::Player, ToInt(id), [organization, id] {
    return reports::TReportPlayer::RSubject{organization->GetDataDisk().GetPlayerById(id), organization};
  });
}

void TLeagueReportDesk::ShowTeamStatusReport(const storage::TTeam& team) {
  if (FindReportWindow(TReportKind::TeamStatus, ToInt(team.GetId()))) return;
  const desktop::TWaitCursor wait;
  Open<reports::TDisplayReportTeamAIMStatusForm>(TReportKind::TeamStatus, ToInt(team.GetId()), team);
}

void TLeagueReportDesk::ReportLinkClicked(dialogs::TReportRequest report, const storage::TTeam* team,
                                          const storage::TPlayer* player) {
  if (report == dialogs::TReportRequest::PlayerStatistics && team && player) ShowPlayerReport(*player);
  if (report == dialogs::TReportRequest::TeamCondition && team) ShowTeamStatusReport(*team);
}

void TLeagueReportDesk::RecreateTeamStatusReports() {
  FReports.ForEach([](TReportKey key, reports::TDisplayReportForm& window) {
    if (key.Kind == static_cast<int>(TReportKind::TeamStatus)) window.RecreateReport();
  });
}

void TLeagueReportDesk::ClosePlayerReports() {
  FReports.ForEach([](TReportKey key, QWidget& window) {
    if (key.Kind == static_cast<int>(TReportKind::Player)) window.close();
  });
}

void TLeagueReportDesk::CloseReports() {
  FReports.ForEach([](TReportKey, QWidget& window) { window.close(); });
}

}  // namespace league
