#pragma once

#include <optional>

#include "reports/ReportShell.h"
#include "storage/season/GameResult.h"

namespace storage {
class TBoxscore;
class TOrganization;
}  // namespace storage

namespace reports {

// The boxscore of a game, while it is played or afterwards: the line score, what each team's batters and pitchers did,
// and under what conditions.
class TReportBoxscore final : public TReportShell {
public:
  // What the boxscore itself doesn't tell.
  struct RGame {
    storage::RGameResult Result;
    std::optional<storage::RDate> Date;  // none: nobody knows when it was played
    bool IsOver = true;
    int VisitorsNumber = 0, HomeNumber = 0;  // the game's in the season of each team; 0 outside league play

    // The league whose statistics give averages and pitchers' records. They include this game once it is over. None:
    // the season has gone on since, and only what is stored with the boxscore tells them.
    const storage::TOrganization* Season = nullptr;
  };

  TReportBoxscore(const storage::TBoxscore& boxscore, const RGame& game);
};

}  // namespace reports
