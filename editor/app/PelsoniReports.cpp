// The lineup window and the reports of the editor.
#include "editor/app/PelsoniForm.h"

namespace editor {

void TPelsoniForm::WMTeamLineupEdit(TTeam&) {}
void TPelsoniForm::WMDspRptCompRoster(TBBComponent&) {}
void TPelsoniForm::WMDspRptTeamRoster(TTeam&) {}
void TPelsoniForm::WMDspRptTeamLineup(TTeam&) {}
void TPelsoniForm::WMDspRptTeamStatus(TTeam&) {}
void TPelsoniForm::WMDspRptInjury(TOrganization&) {}
void TPelsoniForm::WMDspRptPlayer(const tCompPlayerRec&) {}

}  // namespace editor
