#pragma once

#include <memory>

#include "editor/app/reports/DRDisplayReport.h"
#include "editor/drafts/ReportDraftPicks.h"

namespace editor {

// The report of an organization's saved draft. It follows a running one, and can be sent to the league by e-mail.
class TDRDisplayPicksForm : public TDRDisplayReportForm {
public:
  QSize sizeHint() const override;  // with room for the names that are still to come

protected:
  // Shared with what builds the report, which begins before this window's own members do.
  using TOptions = std::shared_ptr<TDraftPicksReport::ROptions>;

  TDRDisplayPicksForm(TEditorFrame& frame, TOrganization& organization,
                      const reports::TDisplayReportForm::ROptions& help, const TOptions& options);

  void WMDRNewDraftReport(TOrganization& organization, TDraftKind kind) override;
  void AddSwitch(const char* caption, bool TDraftPicksReport::ROptions::*option, bool value);
  void AddMailCommand();

private:
  void SaveAndSend();

  TOptions FOptions;
};

class TDRDisplayDraftPicksForm final : public TDRDisplayPicksForm {
public:
  TDRDisplayDraftPicksForm(TEditorFrame& frame, TOrganization& organization);
};

class TDRDisplayWaiverDraftPicksForm final : public TDRDisplayPicksForm {
public:
  TDRDisplayWaiverDraftPicksForm(TEditorFrame& frame, TOrganization& organization);
};

}  // namespace editor
