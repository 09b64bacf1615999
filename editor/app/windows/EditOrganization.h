#pragma once

#include <vector>

#include "editor/app/common/CommonEditForm.h"
#include "editor/app/drafts/DraftRunner.h"
#include "frame/Arrangement.h"

namespace editor {

// The leagues, divisions and teams of an organization, as its standings list them. Its drafts are run from here.
class TEditOrganization final : public TCommonEditForm {
  Q_OBJECT

public:
  TEditOrganization(TEditorFrame& frame, TOrganization& organization);

  TBBComponent* GetComponent() const { return GetComponentAt(FTable->GetCurrentRow()); }  // of the current row
  TTeam* GetTeam() const override { return AsTeam(GetComponent()); }
  QSize sizeHint() const override;  // with room for the columns that a draft adds
  int GetHelpTopic() const override { return help::Organization; }
  QString GetHelpCaption() const override { return tr("&Edit Organization"); }
  QSize FillClientArea(QSize area, QSize whole) const override { return frame::GetStripSize(area, whole); }

  void ReceiveComponent(const TBBComponent& source, TBBComponent* droppedOn = nullptr);

  TDraft* GetDraft() const { return FDrafts.GetDraft(); }
  bool CanClose() override;  // not while that runs

protected:
  void Refill() override;
  void WMComponentChange(TComponentChange change, TBBComponent& component) override;

private:
  struct RRow {
    storage::TComponentId Id;
    TPaperTable::RRowLook Look;
  };

  TBBComponent* GetComponentAt(std::optional<int> row) const;
  TComponentKind GetCurrentKind() const;
  void AddEditMenu();
  void AddDraftMenu();
  void AddReportsMenu();
  TPaperTable::TDrop GetDrop(const tCopyObject* dragged, std::optional<int> row);

  void OpenComponent();
  void AddLeague();
  void AddDivision();
  void AddTeam();
  void Rename();
  void Move();
  void NewRoster();

  TOrganization& FOrganization;
  TPaperTable* FTable;
  TDraftRunner FDrafts{GetFrame(), FOrganization, *this};
  std::vector<RRow> FRows;
  std::optional<storage::TComponentId> FNewest;  // whose row is to become the current one
};

}  // namespace editor
