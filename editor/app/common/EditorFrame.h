#pragma once

#include <string>
#include <vector>

#include "editor/leagues/Editing.h"
#include "editor/scouts/Profiles.h"
#include "frame/MainFrame.h"

namespace editor {

class TDraft;

// What is dragged or sent from one window to another.
struct tCopyObject {
  TBBComponent* Component = nullptr;    // with players: the organization of their window
  std::vector<const TPlayer*> Players;  // empty: it is about the component itself
  TTeam* Team = nullptr;                // the roster that they were taken from; none: a pool
};

// The key by which the frame finds the window of that kind for that subject again.
std::string MakeWindowKey(std::string_view kind, const storage::RComponentKey& subject);

// The editor's main window as its child windows know it. They never call each other: they ask it to open a window, and
// hear of changes through its hub.
class TEditorFrame : public frame::TMainFrame, public TEditorUser {
  Q_OBJECT

public:
  ~TEditorFrame() override;

  TChanges& GetChanges() { return FChanges; }
  REditing GetEditing() { return {*this, FChanges}; }
  TProfiles& GetProfiles() { return FProfiles; }  // its scouts and general managers

  // Each of these opens a window, or raises the one that shows its subject already.
  virtual void WMDataDiskEdit(TDataDisk& disk) = 0;
  virtual void WMOrganizationEdit(TOrganization& organization) = 0;
  virtual void WMPlayerListEdit(TOrganization& organization) = 0;
  virtual void WMTeamRosterEdit(TTeam& team, bool withFarm) = 0;
  virtual void WMTeamLineupEdit(TTeam& team) = 0;
  virtual void WMDspRptCompRoster(TBBComponent& component) = 0;
  virtual void WMDspRptTeamRoster(TTeam& team) = 0;
  virtual void WMDspRptTeamLineup(TTeam& team) = 0;
  virtual void WMDspRptTeamStatus(TTeam& team) = 0;
  virtual void WMDspRptInjury(TOrganization& organization) = 0;
  virtual void WMDspRptDrafted(TOrganization& organization) = 0;
  virtual void WMDspRptWaiver(TOrganization& organization) = 0;
  virtual void WMDspRptPlayer(const tCompPlayerRec& player) = 0;

  // Each of these asks the user for a target, and hands the export to the target's window.
  virtual void WMExportOrganization(TOrganization& organization) = 0;
  virtual void WMExportLeagDivTm(TBBComponent& component) = 0;
  virtual void WMExportPlayer(const tCopyObject& players, bool toTeam) = 0;

  virtual bool SaveDisk(TDataDisk& disk) = 0;  // false: it failed, and the user knows why

  // The running drafts.
  virtual TDraft* FindDraft(const TOrganization& organization) const = 0;
  virtual bool IsComputerDrafting() const = 0;                   // picks follow each other quickly, in any draft
  bool IsDraftRunning(const TOrganization& organization) const;  // in it, or in its farm or main organization
  const TTeam* GetTeamNowPicking(const TOrganization& organization, TDraftKind kind) const;

  void ReportFailures();  // the files that windows had to do without, each only once
  void ReportFailuresSoon();

  void Notify(platform::TNoticeKind kind, std::string_view caption, std::string_view text) override;
  bool Ask(std::string_view caption, std::string_view question) override;
  bool AskBeforeLoss(std::string_view caption, std::string_view question) override;
  bool AskOrCancel(std::string_view caption, std::string_view question) override;
  std::optional<std::string> AskNameExtension(const std::string& proposal) override;
  TBBComponent* ChooseTarget(const std::string& caption, const std::vector<TBBComponent*>& targets) override;

protected:
  TEditorFrame(storage::TBaseballProfile& settings, storage::TDataDiskCollection& disks,
               reports::TReportPrinter& printer);

  void EditTransferOptions();
  bool SaveProfiles();  // false: it failed, and the user knows why

private:
  bool AsksForExtension() const;

  TChanges FChanges;
  TProfiles FProfiles;
};

}  // namespace editor
