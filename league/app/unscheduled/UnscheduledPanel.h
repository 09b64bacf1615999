#pragma once

#include <QLabel>
#include <QListWidget>

#include "league/app/unscheduled/UnscheduledGames.h"

namespace league {

// Below the calendar: the unscheduled games, their series, and the dates that are free for the selected ones.
class TUnscheduledPanel final : public QWidget {
  Q_OBJECT

public:
  explicit TUnscheduledPanel(QWidget& parent);

  const TUnscheduledGames& GetGames() const { return FGames; }
  void LoadUnscheduledControls(const storage::TSchedule* schedule);  // while it is hidden it holds nothing
  void SetFonts(QFont captions, QFont lines);                        // in bold

  void setVisible(bool visible) override;  // the first time builds the lists

signals:
  void SelectionChanged();
  void GameDoubleClicked();
  void DayChosen(int day);
  void MenuRequested(int helpTopic, QPoint placeOnScreen);
  void CalendarKeyPressed(QKeyEvent* key);  // in a list: the calendar keeps its keys wherever the user has clicked

protected:
  bool eventFilter(QObject* list, QEvent* event) override;

private:
  // The user has changed the selection of games, series or dates.
  void IDGames();
  void IDBlocks();
  void IDDates();

  void BuildControls();
  void ApplyFonts();
  QListWidget* MakeList(int helpTopic);
  void ShowSelection();

  TUnscheduledGames FGames;
  QFont FCaptionFont, FLineFont;
  QListWidget *FGamesListBox = nullptr, *FBlockListBox = nullptr, *FDatesAvailable = nullptr;
  bool FIsFilling = false;
};

}  // namespace league
