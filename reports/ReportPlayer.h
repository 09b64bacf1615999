#pragma once

#include "reports/ReportShell.h"

namespace storage {
class TBBComponent;
class TPlayer;
class TPlayerStats;
}  // namespace storage

namespace reports {

// All about one player: the ratings of his card, and his statistics of the season that it was made from, of the
// league's season and of the game being played.
class TReportPlayer final : public TReportShell {
public:
  struct RSubject {
    const storage::TPlayer* Player = nullptr;
    const storage::TBBComponent* Component = nullptr;  // whose season counts; none: no league's
    const storage::TPlayerStats* GameStats = nullptr;  // none: he isn't playing
  };

  explicit TReportPlayer(const RSubject& subject);
};

}  // namespace reports
