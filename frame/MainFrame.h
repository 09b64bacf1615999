#pragma once

#include <QMainWindow>

#include "desktop/CommandMenus.h"
#include "dialogs/pickers/DlgSelectBBSubComponent.h"
#include "dialogs/pickers/RecentMenu.h"
#include "frame/ChildArea.h"
#include "frame/StatusLine.h"
#include "platform/Programs.h"
#include "reports/ui/ReportPrinter.h"

namespace frame {

// The main window of editor and statistics program: child windows above a status line, with the picker, the preferences
// and the menus that both have. A program adds its own menus and these in the order in which they stand.
//
// Settings, disks and printer outlive it. A derived frame with members that child windows refer to calls
// GetArea().DeleteChildren() in its destructor.
class TMainFrame : public QMainWindow {
  Q_OBJECT

public:
  TMainFrame(platform::TProgram program, storage::TBaseballProfile& settings, storage::TDataDiskCollection& disks,
             reports::TReportPrinter& printer);
  ~TMainFrame() override;

  TChildArea& GetArea() const { return *FArea; }
  tStatusLine& GetStatusLine() const { return *FStatusLine; }
  dialogs::TDlgSelectBBSubComponentForm& GetPicker() const { return *FPicker; }
  desktop::TCommandMenus& GetMenus() { return FMenus; }
  storage::TBaseballProfile& GetSettings() const { return FSettings; }
  storage::TDataDiskCollection& GetDisks() const { return FDisks; }
  reports::TReportPrinter& GetPrinter() const { return FPrinter; }

  const tMDIPreferences& GetPreferences() const { return FPreferences; }
  void SetPreferences(const tMDIPreferences& preferences);
  void EditPreferences();  // "Set Options"
  void SaveSettings();     // as on exit: the picker's selection, the window's place, the preferences

  // Status line and menus follow the active window by themselves. Call this when its subject has changed.
  void ShowActiveChild();

protected:
  struct RHelpMenu {
    const char* Caption;  // of the item for F1 while no window has its own
    int Topic, HowDoITopic, WhatsNewTopic;
  };
  void AddWindowMenu(const char* closeAllCaption);
  void AddHelpMenu(const RHelpMenu& help);
  // After the Window menu: buttons for these two commands and for the three arrangements.
  void AddToolBar(QAction& open, QAction& save);

  virtual bool CanClose() { return true; }  // asked when all child windows have agreed
  void closeEvent(QCloseEvent* event) override;

private:
  const platform::RProgram& FProgram;
  storage::TBaseballProfile& FSettings;
  storage::TDataDiskCollection& FDisks;
  reports::TReportPrinter& FPrinter;
  tMDIPreferences FPreferences, FStoredPreferences;
  TChildArea* FArea;
  tStatusLine* FStatusLine;
  dialogs::TDlgSelectBBSubComponentForm* FPicker;
  desktop::TCommandMenus FMenus{*this};
  std::vector<QAction*> FArrangements;
};

}  // namespace frame
