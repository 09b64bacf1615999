#pragma once

#include <functional>

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/LinesTable.h"
#include "league/season/schedules/RainOuts.h"

namespace league {

// A list above the season's current and last date, and a button that reschedules. The schedule outlives it.
class TDlgRescheduleForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

protected:
  TDlgRescheduleForm(storage::TSchedule& schedule, const QStringList& headings, QWidget* parent);
  void ShowLastDay();

  storage::TSchedule& FSchedule;
  TLinesTable* FList;

private:
  QLabel* FLastDay = new QLabel;
};

// "Reschedule Game": the days on which one postponed game can be made up. With OK it is in the schedule.
class TRainDateDialog final : public TDlgRescheduleForm {
  Q_OBJECT

public:
  TRainDateDialog(storage::TSchedule& schedule, const season::RPostponedGame& game, QWidget* parent = nullptr);
  void accept() override;

private:
  void LoadSelectGameControl();  // lists the dates

  season::RPostponedGame FGame;
  std::vector<season::RMakeUpDate> FDates;
};

// Asked before a game gets a new date, with a box above the given widget if need be.
using TMayReschedule = std::function<bool(QWidget&)>;

// "Reschedule Games": all postponed games of the season.
class TAllRainDialog final : public TDlgRescheduleForm {
  Q_OBJECT

public:
  explicit TAllRainDialog(
      storage::TSchedule& schedule, QWidget* parent = nullptr,
      TMayReschedule mayReschedule = [](QWidget&) { return true; });
  void accept() override;  // reschedules the current game, and stays open

private:
  void ListGames(int current);

  const TMayReschedule FMayReschedule;
  std::vector<season::RPostponedGame> FGames;
  bool FIsByTeam = false;
};

// Asks for the game's make-up day. When it has one already, a box with that caption names it.
void RescheduleGame(storage::TSchedule& schedule, const season::RPostponedGame& game, const QString& caption,
                    QWidget& parent, const TMayReschedule& mayReschedule);

}  // namespace league
