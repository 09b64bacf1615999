#include "reports/ui/ReportWindows.h"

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

}  // namespace reports
