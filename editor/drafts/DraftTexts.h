#pragma once

#include <string>

#include "editor/drafts/Draft.h"

namespace editor {

// What the user is told during a draft.
std::string DescribePick(const TOrganization& organization, const tDraftChoice& pick);  // who has drafted whom
std::string DescribeEnd(const TDraft& draft);  // and asks whether to save the results
std::string DescribeTimeLeft(int seconds);

}  // namespace editor
