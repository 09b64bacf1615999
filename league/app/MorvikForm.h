#pragma once

#include <future>

#include <QMainWindow>
#include <QTimer>

#include "desktop/CommandMenus.h"
#include "league/app/window/CommandContext.h"

namespace league {

// The league program's window: the menus above the calendar of the loaded organization. It runs the commands of
// MorvikMenu.cpp, and follows what they and the game programs do. The program outlives it.
class TMorvikForm final : public QMainWindow, private season::TLeagueObserver {
  Q_OBJECT

public:
  explicit TMorvikForm(TLeagueProgram& program);  // loads the organization that was used last
  ~TMorvikForm() override;

  bool IsCommandValid(TCommand command) const;
  void RunCommand(TCommand command);  // when it is valid

signals:
  void Closed();

protected:
  void closeEvent(QCloseEvent* event) override;
  void changeEvent(QEvent* event) override;

private:
  struct RPopupItem {
    const char* Caption;
    TCommand Command;
  };

  dialogs::TRecentMenu& BuildMenus();
  void BuildCenter();
  void LoadDefaultOrganization();
  void LoadFranchiseSettings();
  void Run(TCommand command, const std::function<void()>& act);
  void ShowPopup(std::initializer_list<RPopupItem> items, int helpTopic, QPoint place);
  void PopupMenu1Popup(const TCalendarView::RHit& hit, QPoint place);
  void popUnschedPopup(int helpTopic, QPoint place);
  void FormDblClick(const TCalendarView::RHit& hit);
  TCommand GetBoxscoreCommand() const;

  void OrganizationChanging() override;
  void OrganizationChanged() override;
  void GameChanged(storage::TComponentId home, int day) override;
  void DayChanged() override;
  void PlayChanged() override;
  void UnscheduledGamesChanged() override;

  void ShowAll();
  void ShowStatus();

  TLeagueProgram& FProgram;
  std::future<void> FReadAhead;          // has the data disks to itself until LoadDefaultOrganization
  QWidget* FCenter = new QWidget(this);  // parents first: a widget that gets another is styled again, with all in it
  TCalendarView* FCalendar = new TCalendarView(*FCenter);
  TUnscheduledPanel* FUnscheduled = new TUnscheduledPanel(*FCenter);
  desktop::TCommandMenus FMenus{*this};
  TCommandContext FContext;
  QTimer FStatusTimer;  // many changes in a row show the status once
  int FUnscheduledGames = 0;
  int FLastDay = 0;  // the current day before it changes
  bool FWasActive = false;
};

}  // namespace league
