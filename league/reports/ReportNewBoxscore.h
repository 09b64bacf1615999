#pragma once

#include "reports/ReportBoxscore.h"

namespace reports {

// A league's game as a newspaper prints it: the two teams' batters side by side, with notes in place of most columns.
class TReportNewBoxscore final : public TReportShell {
public:
  TReportNewBoxscore(const storage::TBoxscore& boxscore, const TReportBoxscore::RGame& game,
                     const storage::TOrganization& organization);
};

// A note of more than 54 characters goes on in a new line after the next comma.
std::vector<std::string> WrapNote(std::string note);

}  // namespace reports
