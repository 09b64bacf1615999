#pragma once

#include <vector>

#include "editor/app/common/CommonEditForm.h"
#include "frame/Arrangement.h"

namespace editor {

// The organizations of a data disk.
class TEditDataDisk final : public TCommonEditForm {
  Q_OBJECT

public:
  TEditDataDisk(TEditorFrame& frame, TDataDisk& disk);

  TOrganization* GetOrganization() const override;  // of the current row
  int GetHelpTopic() const override { return help::DataDisk; }
  QString GetHelpCaption() const override { return tr("&Edit Data Disk"); }
  QSize FillClientArea(QSize area, QSize whole) const override { return frame::GetStripSize(area, whole); }

  void ReceiveOrganization(const TOrganization& source);

protected:
  void Refill() override;
  void WMComponentChange(TComponentChange change, TBBComponent& component) override;

private:
  void AddMenus();
  void AddOrganization();
  void RenameOrganization();

  TPaperTable* FTable;
  std::vector<storage::TOrganizationId> FRows;
  std::optional<storage::TOrganizationId> FNewest;  // whose row is to become the current one
};

}  // namespace editor
