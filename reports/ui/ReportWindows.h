#pragma once

#include "reports/ReportPlayer.h"
#include "reports/ui/DisplayReport.h"

namespace storage {
class TBBComponent;
class TOrganization;
class TTeam;
}  // namespace storage

namespace reports {

// The report windows that several programs open. Each says what it is about; RecreateReport brings it up to date.

class TDisplayReportPlayerForm final : public TDisplayReportForm {
public:
  // Looks for the player whenever the report is built. The window closes when there is none any more.
  using TFindPlayer = std::function<TReportPlayer::RSubject()>;

  TDisplayReportPlayerForm(const TFindPlayer& find, TReportPrinter& printer);
};

class TDisplayReportStandingsForm final : public TDisplayReportForm {
public:
  // Without a day as they are now. The component outlives the window.
  TDisplayReportStandingsForm(const storage::TBBComponent& component, std::optional<int> day, TReportPrinter& printer);
  TDisplayReportStandingsForm(TCreateReport create, TReportPrinter& printer);  // of what it reads itself
};

class TDisplayReportTeamAIMStatusForm final : public TDisplayReportForm {
public:
  TDisplayReportTeamAIMStatusForm(const storage::TTeam& team, TReportPrinter& printer);  // the team outlives it
  TDisplayReportTeamAIMStatusForm(TCreateReport create, TReportPrinter& printer);        // of what it reads itself
};

class TDisplayReportInjuriesForm final : public TDisplayReportForm {
public:
  TDisplayReportInjuriesForm(const storage::TOrganization& organization, TReportPrinter& printer);  // which outlives it
};

}  // namespace reports
