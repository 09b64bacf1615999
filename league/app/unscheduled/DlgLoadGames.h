#pragma once

#include "desktop/DlgBBCommon.h"

namespace storage {
class TTeam;
}  // namespace storage

namespace league {

// "Confirm Schedule Games": so many unscheduled games of these teams are to count. A team that is gone is none.
class TLoadGameDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TLoadGameDialog(const storage::TTeam* home, const storage::TTeam* visitors, int games, QWidget* parent = nullptr);
};

}  // namespace league
