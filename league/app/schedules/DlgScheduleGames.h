#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/LinesTable.h"
#include "league/season/schedules/ScheduleWeek.h"

namespace league {

// "Schedule Games": a team's home games of one week, all against one visitor. The schedule outlives it.
class TScheduleGameDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // It opens beside the calendar's cell, which is given in the screen's coordinates.
  TScheduleGameDialog(const storage::TSchedule& schedule, const season::RScheduleWeek& week, QRect cell = {},
                      QWidget* parent = nullptr);

  season::RScheduleWeek GetWeek() const;
  void accept() override;

protected:
  void showEvent(QShowEvent* event) override;

private:
  void AddDays();
  void AddTeams();
  void ListVisitors();
  storage::TComponentId GetVisitor() const;

  const storage::TSchedule& FSchedule;
  season::RScheduleWeek FWeek;  // with the visitor that it came with
  QRect FCell;
  std::vector<const storage::TTeam*> FVisitors;
  TLinesTable* FList = new TLinesTable;
};

}  // namespace league
