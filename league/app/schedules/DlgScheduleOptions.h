#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/DateField.h"
#include "league/app/dialogs/RangeField.h"
#include "storage/season/SeasonSettings.h"

namespace league {

// "Set Schedule Options": how a season is played.
class TDlgSetScheduleOptions final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TDlgSetScheduleOptions(const storage::RSeasonSettings& settings, QWidget* parent = nullptr);

  storage::RSeasonSettings GetSettings() const;
  void accept() override;

private:
  // The first four are the injury rules; reduced injuries are all injuries with a flag.
  enum class TInjuries { None, Fatigue, Game, All, Reduced };
  static constexpr std::size_t Conditions = 8;

  void AddSeason(QBoxLayout& column);
  void AddInjuryRules(QBoxLayout& column);
  void AddPregame(QBoxLayout& column);
  TRangeField* AddGames(QFormLayout& group, const QString& caption, std::int16_t& games);

  storage::RSeasonSettings FSettings;
  TInjuries FInjuries;
  std::array<bool, Conditions> FPauses{};
  TDateField* FStartDate = nullptr;
  TRangeField *FGamesPerTeam = nullptr, *FBasedOnGames = nullptr;
};

}  // namespace league
