#pragma once

#include "editor/drafts/SavedDraft.h"
#include "editor/scouts/Profiles.h"
#include "reports/ReportShell.h"

namespace editor {

// The picks of a player draft by round or by team, or the cuts and picks of a waiver draft by stage.
class TDraftPicksReport final : public reports::TReportShell {
public:
  struct ROptions {
    TDraftKind Kind = TDraftKind::Player;
    bool IsFullDraft = true;         // otherwise only the picks that are made
    bool IsByTeam = false;           // of a player draft
    const TTeam* Picking = nullptr;  // whose turn it is
  };

  TDraftPicksReport(TDraftChoices choices, const TOrganization& organization, const TProfiles& profiles,
                    const ROptions& options);
};

}  // namespace editor
