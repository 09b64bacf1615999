#include "reports/ui/ReportWindows.h"

#include <utility>

#include "reports/ReportInjuries.h"
#include "reports/ReportStandings.h"
#include "reports/ReportTeamAIMStatus.h"

namespace reports {

TDisplayReportPlayerForm::TDisplayReportPlayerForm(const TFindPlayer& find, TReportPrinter& printer)
    : TDisplayReportForm(
          [find]() -> std::optional<TReportShell> {
            const TReportPlayer::RSubject subject = find();
            if (!subject.Player) return std::nullopt;
            return TReportPlayer(subject);
          },
          printer, {tr("&Player Detail"), 49531}) {}

TDisplayReportStandingsForm::TDisplayReportStandingsForm(const storage::TBBComponent& component, std::optional<int> day,
                                                         TReportPrinter& printer)
    : TDisplayReportStandingsForm([&component, day] { return TReportStandings(component, day); }, printer) {}

TDisplayReportStandingsForm::TDisplayReportStandingsForm(TCreateReport create, TReportPrinter& printer)
    : TDisplayReportForm(std::move(create), printer, {tr("&Standings"), 49501}) {}

TDisplayReportTeamAIMStatusForm::TDisplayReportTeamAIMStatusForm(const storage::TTeam& team, TReportPrinter& printer)
    : TDisplayReportTeamAIMStatusForm([&team] { return TReportTeamAIMStatus(team); }, printer) {}

TDisplayReportTeamAIMStatusForm::TDisplayReportTeamAIMStatusForm(TCreateReport create, TReportPrinter& printer)
    : TDisplayReportForm(std::move(create), printer, {tr("&Team Status Report"), 49535}) {}

TDisplayReportInjuriesForm::TDisplayReportInjuriesForm(const storage::TOrganization& organization,
                                                       TReportPrinter& printer)
    : TDisplayReportForm([&organization] { return tInjuriesReport(organization); }, printer,
                         {tr("&Injured Players"), 49539}) {}

}  // namespace reports
