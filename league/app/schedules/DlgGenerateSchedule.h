#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/season/schedules/ScheduleGenerator.h"

namespace league {

// "Generate Schedule Options". It changes nothing in the schedule.
class TGenerateScheduleDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // The total and whether the leagues meet are shown as the schedule has them.
  TGenerateScheduleDialog(const storage::TSchedule& schedule, const season::RGenerateOptions& options,
                          QWidget* parent = nullptr);

  season::RGenerateOptions GetOptions() const;
  bool IsInterLeague() const { return FIsInterLeague; }
  void accept() override;

private:
  void AddStyle(QBoxLayout& column);
  void AddCounts(QBoxLayout& column, const storage::TOrganization& organization);
  desktop::TNumberField* AddSwitchedNumber(QFormLayout& group, const QString& option, bool& isOn,
                                           const QString& caption, int& number, int most);
  bool Refuse(const QString& text, QWidget* field);  // always false
  bool Confirm(const QString& warning);
  bool CheckNumbers();

  season::RGenerateOptions FOptions;
  bool FIsInterLeague, FHasBreak;
  desktop::TNumberField *FBreakDays = nullptr, *FTotalGames = nullptr, *FFirstCount = nullptr;
};

// Which counts can't be played as whole series of the chosen length, at home and away: "League Games". Empty: all can.
QString GetUnevenCounts(const season::RGenerateOptions& options);

}  // namespace league
