#include "editor/app/windows/EditDataDisk.h"

#include <QVBoxLayout>

#include "desktop/Text.h"
#include "editor/app/dialogs/DlgChooseLine.h"
#include "editor/app/dialogs/DlgNameObjects.h"
#include "editor/leagues/Structure.h"

namespace editor {

using desktop::ToQString;

TEditDataDisk::TEditDataDisk(TEditorFrame& frame, TDataDisk& disk)
    : TCommonEditForm(frame, disk), FTable(MakeTable({"&Edit", "&Jump"})) {
  setWindowTitle(ToQString(disk.GetName() + " - Edit"));
  (new QVBoxLayout(this))->addWidget(FTable);
  layout()->setContentsMargins(0, 0, 0, 0);
  setFocusProxy(FTable);
  FTable->EmptyText =
      tr("This data disk has no organization yet. Choose Edit > Add Organization, or drag one here from the window of "
         "another data disk.");
  FTable->OnEnter = [this] {
    Run([this] {
      if (GetOrganization()) GetFrame().WMOrganizationEdit(*GetOrganization());
    });
  };
  FTable->MakeDragged = [this] { return tCopyObject{GetOrganization()}; };
  FTable->GetDrop = [this](const TPaperTable&, const std::any& dragged, std::optional<int>) -> TPaperTable::TDrop {
    const auto* object = std::any_cast<tCopyObject>(&dragged);
    const bool isOrganization = object && object->Players.empty() && !object->Component->GetParent();
    if (!isOrganization || &GetDiskOf(*object->Component) == &GetDataDisk()) return nullptr;
    return [this, source = object->Component] { ReceiveOrganization(source->GetOrganization()); };
  };
  AddMenus();
  Refill();
}

void TEditDataDisk::AddMenus() {
  const auto hasRow = [this] { return GetOrganization() != nullptr; };
  const auto name = [this] { return GetOrganization()->GetName(); };
  AddJumps({TJump::Organization, TJump::ViewPlayers});
  AddCommands({
      {"&Edit", "&Add Organization", "Ins", [this] { AddOrganization(); }},
      {"&Edit", "&Copy", "Ctrl+C", [this] { CopyOrganization(); }, hasRow, name},
      {"&Edit", "&Delete", "Del", [this] { DeleteOrganization(GetEditing(), *GetOrganization()); },
       [this] { return IsIdle(); }, name},
      {"&Edit", "&Export", "Ctrl+E", [this] { GetFrame().WMExportOrganization(*GetOrganization()); }, hasRow, name},
      {"&Edit", "&Rename", "Ctrl+R", [this] { RenameOrganization(); }, [this] { return IsEditable(); }, name},
      {"&Edit", nullptr},
  });
  AddOrganizationCommands();
}

TOrganization* TEditDataDisk::GetOrganization() const {
  const auto row = FTable->GetCurrentRow();
  return row ? GetDataDisk().FindOrganization(FRows[static_cast<std::size_t>(*row)]) : nullptr;
}

void TEditDataDisk::Refill() {
  std::vector<storage::TOrganizationId> ids;
  std::vector<QStringList> rows;
  for (const auto& organization : GetDataDisk().GetOrganizations()) {
    ids.push_back(organization->GetOrganizationId());
    rows.push_back(QStringList(ToQString(organization->GetName()))
                   << CountComponents(*organization) << ToQString(GetStatusText(*organization)));
  }
  FRows = std::move(ids);
  FTable->Fill({{tr("Organization"), false, true},
                {tr("LG"), true},
                {tr("DV"), true},
                {tr("TM"), true},
                {tr("Status"), false, true}},
               std::move(rows));
  if (const auto newest = std::exchange(FNewest, std::nullopt)) {
    FTable->SetCurrentRow(static_cast<int>(std::ranges::find(FRows, *newest) - FRows.begin()));
  }
}

void TEditDataDisk::WMComponentChange(TComponentChange change, TBBComponent& component) {
  if (change == TComponentChange::Added && !component.GetParent() && &GetDiskOf(component) == &GetDataDisk()) {
    FNewest = component.GetOrganization().GetOrganizationId();
  }
  if (change == TComponentChange::Removed && &component == GetOrganization()) {
    FTable->SetCurrentRow(*FTable->GetCurrentRow() - 1);
  }
  TCommonEditForm::WMComponentChange(change, component);
}

void TEditDataDisk::AddOrganization() {
  const auto names =
      AskObjectName(FillNameTransfer("Add Organization", "organization", ListOrganizations(GetDataDisk())),
                    help::AddOrganization, &GetFrame());
  if (!names) return;
  TOrganization& organization = GetDataDisk().CreateOrganization(names->GetName(), names->GetInitials());
  GetFrame().GetChanges().NotifyComponentChange(TComponentChange::Added, organization);
}

void TEditDataDisk::RenameOrganization() {
  TOrganization& organization = *GetOrganization();
  const auto names = AskObjectName(
      FillNameTransfer("Rename Organization ", "organization", ListOrganizations(GetDataDisk()), &organization, true),
      help::RenameOrganization, &GetFrame());
  if (names) RenameComponent(GetEditing(), organization, *names);
}

void TEditDataDisk::ReceiveOrganization(const TOrganization& source) {
  GetFrame().GetArea().RaiseChild(*this);
  ExportOrganization(GetEditing(), source, GetDataDisk());
}

}  // namespace editor
