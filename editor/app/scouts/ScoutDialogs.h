#pragma once

#include <optional>

#include "editor/app/common/EditorFrame.h"

namespace editor {

// The dialogs of scouts and general managers. Afterwards all windows show what was changed in them.
void EditScouts(TEditorFrame& frame);
void EditGMs(TEditorFrame& frame);

// The same editors, to choose a profile by its number; none: cancelled. In a timed turn they only show the profiles.
std::optional<int> ChooseScout(TEditorFrame& frame, int current, bool isTimed = false);
std::optional<int> ChooseGM(TEditorFrame& frame, int current, bool isTimed = false);

void AssignScouts(TEditorFrame& frame, TOrganization& organization);
void AssignGMs(TEditorFrame& frame, TOrganization& organization);

}  // namespace editor
