#pragma once

#include "editor/app/common/EditorFrame.h"

namespace editor {

// The dialogs that prepare and correct a draft. Each stores what the user has accepted and tells the other windows;
// false: he has cancelled. They work on a copy, so no pick may be made while one is open.
bool EditDraftRules(TEditorFrame& frame, TOrganization& organization);
bool EditWaiverRules(TEditorFrame& frame, TOrganization& organization, bool isDraftRunning);

// With `asks` it is true only when all teams take part, or the user says that they needn't.
bool EditTeamOrder(TEditorFrame& frame, TOrganization& organization, TDraftKind kind, bool asks);

// Those of the saved player draft. Without one they don't open; a damaged one throws.
bool TradePicks(TEditorFrame& frame, TOrganization& organization);
bool EditPicks(TEditorFrame& frame, TOrganization& organization);

}  // namespace editor
