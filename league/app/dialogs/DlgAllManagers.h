#pragma once

#include <optional>

#include "desktop/DlgBBCommon.h"
#include "desktop/ManagerChooser.h"

namespace storage {
class TTeam;
}  // namespace storage

namespace league {

// Chooses one computer manager, and his mode, for all teams. It opens with those of the given team.
class TdlgAssignAllMgrs final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TdlgAssignAllMgrs(const storage::TTeam& team, QWidget* parent = nullptr);

  std::optional<storage::TManager> GetManager() const;  // in the chosen mode; none when nobody is chosen

private:
  desktop::TManagerChooser* FChooser;
};

// Chooses whether the managers that the teams have run them.
class TdlgSetMgrMode final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TdlgSetMgrMode(storage::TManagerMode mode, QWidget* parent = nullptr);

  storage::TManagerMode GetMode() const { return FMode; }

private:
  storage::TManagerMode FMode;
};

}  // namespace league
