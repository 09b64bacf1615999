#pragma once

#include <QComboBox>

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/RangeField.h"
#include "league/app/players/PlayerStatusList.h"

namespace league {

// What a pitcher's "Max. Readiness Rating" may be: in the role that he has, or in another one.
RRange GetReadinessRange(const tPlyrListElement& pitcher, storage::TUsageRole role,
                         storage::TPitcherDurability durability);

// "Edit Player Status": one player's role and ratings, and whether he is out.
class TEditPlayerAPMDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TEditPlayerAPMDialog(const tPlyrListElement& player, const storage::RSeasonSettings& settings,
                       QWidget* parent = nullptr);

  storage::TPlayerAPMStatus GetStatus() const;

  void accept() override;

private:
  bool IsInitial() const { return FPlayer.IsInitial(); }
  void AddRole();
  void AddRatings(const storage::RSeasonSettings& settings);
  void AddRestriction();
  TRangeField* AddRating(const QString& name, int value, RRange range, int maxLength);
  storage::TUsageRole GetRole() const;
  storage::TRestriction GetRestriction() const;
  bool IsRestrictionTouched() const;
  bool CheckRole();

  tPlyrListElement FPlayer;
  QComboBox *FRole, *FRestriction;
  int FFirstRestriction = 0;  // its place in the list
  TRangeField* FDays = nullptr;
  QFormLayout* FRatings = nullptr;

  // Null where they don't apply.
  TRangeField *FMaxReadiness = nullptr, *FLastReadiness = nullptr, *FBattersFaced = nullptr;
  TRangeField *FPlayRating = nullptr, *FSeasonFactor = nullptr;
};

}  // namespace league
