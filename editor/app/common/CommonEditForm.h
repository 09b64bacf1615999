#pragma once

#include <functional>
#include <string>
#include <vector>

#include <QLabel>
#include <QTimer>

#include "desktop/CommandMenus.h"
#include "editor/app/common/EditorFrame.h"
#include "editor/app/dialogs/HelpTopics.h"
#include "editor/app/dialogs/PaperTable.h"
#include "frame/ChildWindow.h"

namespace editor {

// One item of an editing window's menus.
struct REditCommand {
  const char* Menu;     // "&Edit", or "&Edit>&Add" for a menu inside it
  const char* Caption;  // null: a line between the items
  const char* Key = "";
  std::function<void()> Act;
  std::function<bool()> IsPossible;      // none: always
  std::function<std::string()> Subject;  // what it would work on, shown behind the caption while it is possible
  std::function<bool()> IsChecked;
  std::function<QString()> GetCaption;  // for an item that changes its words
};

// The base of every editing window. It has menus of its own, which stand in the frame's bar while it is active. It
// closes when its subject is deleted, and is refilled once after any number of changes on its data disk.
class TCommonEditForm : public frame::TChildWindow, protected TChangeObserver {
  Q_OBJECT

public:
  ~TCommonEditForm() override;

  TDataDisk& GetDataDisk() const { return FDisk; }
  virtual TOrganization* GetOrganization() const;  // its subject's
  virtual TTeam* GetTeam() const { return AsTeam(FSubject); }
  virtual const TPlayer* GetCurrentPlayer() const { return nullptr; }
  storage::RComponentKey GetStatusObject() const override { return FKey; }
  void SetScreenFont(const QFont& font) override;
  QSize sizeHint() const override;  // with room for what is still to come

  desktop::TCommandMenus& GetMenus() { return FMenus; }
  void RefillIfStale();

protected:
  // The last constructor adds the commands and calls Refill.
  TCommonEditForm(TEditorFrame& frame, TDataDisk& disk);
  TCommonEditForm(TEditorFrame& frame, TBBComponent& subject);

  TEditorFrame& GetFrame() const { return FFrame; }
  REditing GetEditing() const { return FFrame.GetEditing(); }

  virtual void Refill() = 0;  // shows things as they are now, its title too
  void MarkStale();           // it is refilled from the event loop

  // An override calls these, too. After them the window may be closed, and its subject about to go.
  void WMComponentChange(TComponentChange change, TBBComponent& component) override;
  void WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) override;
  void WMRefreshData() override { MarkStale(); }
  void WMDRNewDraftReport(TOrganization& organization, TDraftKind kind) override;
  void WMDeleteDataDisk(TDataDisk& disk) override;
  bool IsClosed() const { return FIsClosed; }
  void closeEvent(QCloseEvent* event) override;

  // Commands. Each is asked whether it is possible when the current row or the data change.
  QAction* AddCommand(REditCommand command);
  void AddCommands(std::vector<REditCommand> commands);
  void Run(std::function<void()> act);  // like a command: from the event loop, and what it throws is shown

  enum class TJump { DataDisk, Organization, ViewPlayers, TeamRoster, TeamLineup, TeamFarmRoster };
  enum class TReport { Roster, Lineup, Status, Injury, Player };
  void AddJumps(const std::vector<TJump>& jumps);
  void AddReports(const std::vector<TReport>& reports);
  void ReportPlayerDisplay();

  // A table whose pop-up menu offers what is possible in these menus; those inside another menu stay menus.
  TPaperTable* MakeTable(std::vector<const char*> popUpMenus);
  virtual void AddToPopUp(QMenu&, const TPaperTable&) {}  // what stands only there
  QLabel* MakeBand();                                     // a caption above a table

  // What the windows of a disk and of an organization both do with GetOrganization().
  void AddOrganizationCommands();  // "Create Farm Organization" and "Affiliate Farm"
  void CopyOrganization();
  bool IsEditable() const;  // there is one, and it isn't protected
  bool IsIdle() const;      // and no draft runs in it

private:
  void ShowPopUp(TPaperTable& table, const std::vector<const char*>& menus, QPoint place);
  void CreateFarmOrganization();
  void AffiliateFarm();

  TEditorFrame& FFrame;
  TDataDisk& FDisk;
  TBBComponent* FSubject = nullptr;  // none: the disk
  storage::RComponentKey FKey;
  desktop::TCommandMenus FMenus{*this};
  QTimer FRefillTimer;  // runs while the window is out of date
  bool FIsClosed = false;
};

}  // namespace editor
