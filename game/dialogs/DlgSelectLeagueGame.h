#pragma once

#include <QListWidget>

#include "desktop/DlgBBCommon.h"

namespace storage {
class TOrganization;
struct TGameListCollection;
}  // namespace storage

namespace game {

// Chooses one of the games that the league program offers.
class TDlgSelectLeagueGameForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // The organization that the games belong to; none when its disk isn't installed here.
  TDlgSelectLeagueGameForm(const storage::TGameListCollection& games, const storage::TOrganization* organization,
                           QWidget* parent = nullptr);

  int GetChosenIndex() const { return FGames->currentRow(); }

  void accept() override;  // not without a game

private:
  QListWidget* FGames;
};

}  // namespace game
