#pragma once

#include "editor/app/common/CommonEditForm.h"
#include "frame/ReportChild.h"

namespace editor {

// A report in a window of the editor, with Jump and Reports menus. It is built again after every change on its data
// disk, and closes with its subject.
class TDRDisplayReportForm : public TCommonEditForm {
  Q_OBJECT

public:
  reports::TDisplayReportForm& GetForm() const { return FReport->GetForm(); }

  int GetHelpTopic() const override { return FReport->GetHelpTopic(); }
  QString GetHelpCaption() const override { return FReport->GetHelpCaption(); }
  void SetScreenFont(const QFont& font) override { FReport->SetScreenFont(font); }
  bool HasContent() const override { return FReport->HasContent(); }

protected:
  // `others` are the reports that its menu offers.
  TDRDisplayReportForm(TEditorFrame& frame, TBBComponent& subject, const reports::TDisplayReportForm::ROptions& options,
                       reports::TDisplayReportForm::TCreateReport create,
                       const std::vector<TReport>& others = {TReport::Roster, TReport::Status, TReport::Lineup});

  void Refill() override { GetForm().RecreateReport(); }

private:
  void OfferCommandsInPopUp();

  frame::TReportChild* FReport;
  std::vector<QAction*> FOffered;
};

// A player's card and seasons. The season in progress is that of the record's component.
class TDRDisplayReportPlayerForm final : public TDRDisplayReportForm {
public:
  TDRDisplayReportPlayerForm(TEditorFrame& frame, const tCompPlayerRec& player);
};

class TDRDisplayReportInjuriesForm final : public TDRDisplayReportForm {
public:
  TDRDisplayReportInjuriesForm(TEditorFrame& frame, TOrganization& organization);
};

class TDRDisplayReportTeamAIMStatusForm final : public TDRDisplayReportForm {
public:
  TDRDisplayReportTeamAIMStatusForm(TEditorFrame& frame, TTeam& team);

protected:
  void WMComponentChange(TComponentChange change, TBBComponent& component) override;
};

class TDRDisplayTeamRosterForm final : public TDRDisplayReportForm {
public:
  TDRDisplayTeamRosterForm(TEditorFrame& frame, TTeam& team);
};

class TDRDisplayTeamLineupForm final : public TDRDisplayReportForm {
public:
  TDRDisplayTeamLineupForm(TEditorFrame& frame, TTeam& team);
};

// The rosters of a league or division. The window closes when that has no team left.
class TDRDisplayLeagueRosterForm final : public TDRDisplayReportForm {
public:
  TDRDisplayLeagueRosterForm(TEditorFrame& frame, TBBComponent& component);
};

}  // namespace editor
