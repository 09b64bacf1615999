#pragma once

#include "editor/players/PlayerPool.h"
#include "reports/ReportShell.h"

namespace editor {

// A player list on paper: the rows that are in sight, with the columns of its view.
class TPrintReport final : public reports::TReportShell {
public:
  TPrintReport(const TDraftCDS& pool, const TOrganization& organization);
};

}  // namespace editor
