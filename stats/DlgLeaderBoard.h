#pragma once

#include <QButtonGroup>
#include <QGroupBox>

#include "desktop/DlgBBCommon.h"
#include "dialogs/StatisticList.h"
#include "stats/reports/LeaderBoard.h"

namespace stats {

// "Leader Board Selection": defines one board after the other. Display leaves it open; Print closes it.
class TLeaderBoardDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // It opens on the players' batting; position and length are those of the last board.
  TLeaderBoardDialog(const QString& header, const RLeaderBoard& last, bool isTeam, QWidget* parent = nullptr);

  RLeaderBoard GetBoard() const;  // all controls as they stand
  void accept() override { emit DisplayRequested(); }

signals:
  void DisplayRequested();
  void PrintRequested();

private:
  QButtonGroup* AddChoices(QBoxLayout& column, const QString& title, const QStringList& captions);
  void AddStatistics(QBoxLayout& column, int top);
  void FillStatistics();
  void ShowOrderCaptions();

  QButtonGroup *FType, *FCategory, *FOrder, *FPosition;
  dialogs::TStatisticList* FStatistics;
  desktop::TNumberField* FTop;
};

}  // namespace stats
