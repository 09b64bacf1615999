#include "editor/app/windows/EditOrganization.h"

#include <QVBoxLayout>

#include "desktop/Colors.h"
#include "desktop/Text.h"
#include "editor/app/dialogs/DlgNameObjects.h"
#include "editor/leagues/Rosters.h"
#include "editor/leagues/Structure.h"
#include "reports/ReportColors.h"
#include "reports/statistics/entities/Standings.h"

namespace editor {

using desktop::ToQString;
using enum TComponentKind;

namespace {

TPaperTable::RRowLook GetStandingLook(const statistics::TStanding& standing) {
  const TComponentKind kind = standing.Component->GetKind();
  if (kind == Team) return {.Indent = standing.IndentLevel()};
  return {desktop::ToQColor(kind == Conference ? reports::Red : reports::Green), true, standing.IndentLevel()};
}

QStringList GetStaffNames(const TProfiles& profiles, const TTeam& team) {
  const tUserGM* manager = profiles.FindGM(team);
  return {ToQString(profiles.GetScout(team).Name), manager ? ToQString(manager->Name) : QObject::tr("Manual")};
}

}  // namespace

TEditOrganization::TEditOrganization(TEditorFrame& frame, TOrganization& organization)
    : TCommonEditForm(frame, organization), FOrganization(organization), FTable(MakeTable({"&Edit"})) {
  (new QVBoxLayout(this))->addWidget(FTable);
  layout()->setContentsMargins(0, 0, 0, 0);
  setFocusProxy(FTable);
  FTable->RowsWanted = 36;
  FTable->EmptyText =
      tr("This organization is empty. Choose Edit > Add for a league or a team, or drag one here from the window of "
         "another organization.");
  FTable->GetLook = [this](int row) { return FRows[static_cast<std::size_t>(row)].Look; };
  FTable->OnEnter = [this] { Run([this] { OpenComponent(); }); };
  FTable->MakeDragged = [this] { return tCopyObject{GetComponent()}; };
  FTable->GetDrop = [this](const TPaperTable&, const std::any& dragged, std::optional<int> row) {
    return GetDrop(std::any_cast<tCopyObject>(&dragged), row);
  };
  AddJumps({TJump::DataDisk, TJump::ViewPlayers, TJump::TeamRoster, TJump::TeamLineup, TJump::TeamFarmRoster});
  AddEditMenu();
  AddDraftMenu();
  AddReportsMenu();
  Refill();
}

QSize TEditOrganization::sizeHint() const {
  const int staffWidth = FTable->fontMetrics().averageCharWidth() * 30;
  return TCommonEditForm::sizeHint() + QSize(GetFrame().IsDraftRunning(FOrganization) ? 0 : staffWidth, 0);
}

void TEditOrganization::AddEditMenu() {
  const auto name = [this] { return GetFullName(*GetComponent()); };
  const auto canChange = [this] { return IsEditable() && GetComponent(); };
  const auto canAddLeague = [this] {
    return IsIdle() && (!GetComponent() || GetComponent()->GetParent() == &FOrganization);
  };
  const auto canAddDivision = [this] {
    return IsIdle() && (GetCurrentKind() == Conference || GetCurrentKind() == Division);
  };
  const auto canDelete = [this] {
    return IsIdle() && GetComponent() && !FOrganization.Is(storage::TOrganizationFlag::HasStatistics);
  };
  AddCommands({
      {"&Edit>&Add", "&League", "", [this] { AddLeague(); }, canAddLeague},
      {"&Edit>&Add", "&Division", "", [this] { AddDivision(); }, canAddDivision},
      {"&Edit>&Add", "&Team", "", [this] { AddTeam(); }, [this] { return IsIdle() && CanAddTeamAt(GetComponent()); }},
      {"&Edit", "&Delete", "Del", [this] { DeleteComponent(GetEditing(), *GetComponent()); }, canDelete, name},
      {"&Edit", "&Export", "Ctrl+E", [this] { GetFrame().WMExportLeagDivTm(*GetComponent()); },
       [this] { return GetComponent() != nullptr; }, name},
      {"&Edit", "&Move", "Ctrl+M", [this] { Move(); },
       [this, canChange] { return canChange() && !GetMoveTargets(*GetComponent()).empty(); }, name},
      {"&Edit", "&Rename", "Ctrl+R", [this] { Rename(); }, canChange, name},
      {"&Edit", nullptr},
      {"&Edit", "&Copy", "Ctrl+C", [this] { CopyOrganization(); }, nullptr, [this] { return FOrganization.GetName(); }},
  });
  AddOrganizationCommands();
  AddCommands({
      {"&Edit", nullptr},
      {"&Edit", "&New Roster", "", [this] { NewRoster(); },
       [this] { return IsIdle() && GetTeam() && !GetTeam()->GetRoster().empty(); }, name},
      {"&Edit", "&Unaffiliate All Players", "", [this] { TRosterMoves(GetEditing()).UnaffiliateAll(FOrganization); },
       [this] { return IsIdle() && Has(FOrganization, Team); }},
  });
}

void TEditOrganization::AddReportsMenu() {
  AddCommand(
      {"&Reports", "&Roster", "",
       [this] {
         GetTeam() ? GetFrame().WMDspRptTeamRoster(*GetTeam()) : GetFrame().WMDspRptCompRoster(*GetComponent());
       },
       [this] { return GetTeam() ? !GetTeam()->GetRoster().empty() : GetComponent() && Has(*GetComponent(), Team); },
       [this] { return GetFullName(*GetComponent()); }});
  AddReports({TReport::Lineup, TReport::Status, TReport::Injury});
  AddCommands({{"&Reports", "&Draft", "", [this] { GetFrame().WMDspRptDrafted(FOrganization); },
                [this] { return HasSavedDraft(FOrganization, TDraftKind::Player); }},
               {"&Reports", "&Waiver", "", [this] { GetFrame().WMDspRptWaiver(FOrganization); },
                [this] { return HasSavedDraft(FOrganization, TDraftKind::Waiver); }}});
}

TBBComponent* TEditOrganization::GetComponentAt(std::optional<int> row) const {
  return row ? FOrganization.FindComponent(FRows[static_cast<std::size_t>(*row)].Id) : nullptr;
}

TComponentKind TEditOrganization::GetCurrentKind() const {
  return GetComponent() ? GetComponent()->GetKind() : None;
}

void TEditOrganization::Refill() {
  setWindowTitle(ToQString(GetDataDisk().GetName() + " - " + FOrganization.GetName() + " Edit"));
  const statistics::TOrganizationStandings standings(FOrganization,
                                                     statistics::TOrganizationStandings::RWithoutSchedule());
  const bool isDrafting = GetFrame().IsDraftRunning(FOrganization);
  std::vector<QStringList> lines;
  FRows.clear();
  for (const statistics::TStanding* standing : standings.ByGamesBehind()) {
    FRows.push_back({standing->Component->GetId(), GetStandingLook(*standing)});
    QStringList& line = lines.emplace_back();
    for (const std::string& text : dialogs::GetStandingTexts(*standing)) line << ToQString(text).trimmed();
    if (!standing->Team()) continue;
    if (standing->Wins + standing->Losses == 0) line[3] = "0.000";
    if (isDrafting) line << GetStaffNames(GetFrame().GetProfiles(), *standing->Team());
    line << ToQString(GetStatusText(*standing->Team()));
  }
  std::vector<TPaperTable::RColumn> columns = {
      {tr("Organization"), false, true}, {tr("W"), true}, {tr("L"), true}, {tr("PCT"), true}, {tr("GB"), true}};
  if (isDrafting) columns.insert(columns.end(), {{tr("Scout")}, {tr("GM")}});
  columns.push_back({tr("Status"), false, true});
  FTable->Fill(std::move(columns), std::move(lines));
  if (const auto newest = std::exchange(FNewest, std::nullopt)) {
    FTable->SetCurrentRow(static_cast<int>(std::ranges::find(FRows, *newest, &RRow::Id) - FRows.begin()));
  }
}

void TEditOrganization::WMComponentChange(TComponentChange change, TBBComponent& component) {
  const bool isNews = change == TComponentChange::Added || change == TComponentChange::Changed;
  if (isNews && FOrganization.Contains(component)) FNewest = component.GetId();
  TCommonEditForm::WMComponentChange(change, component);
}

// An empty organization has no row to drop on, and takes a drop anywhere.
TPaperTable::TDrop TEditOrganization::GetDrop(const tCopyObject* dragged, std::optional<int> row) {
  if (!dragged || !dragged->Players.empty() || !IsIdle()) return nullptr;
  TBBComponent *component = dragged->Component, *target = FRows.empty() ? &FOrganization : GetComponentAt(row);
  if (!target || !CanDropOn(*component, *target)) return nullptr;
  if (FOrganization.Contains(*component)) return [=, this] { MoveComponent(GetEditing(), *component, *target); };
  return [=, this] { ReceiveComponent(*component, target); };
}

void TEditOrganization::ReceiveComponent(const TBBComponent& source, TBBComponent* droppedOn) {
  GetFrame().GetArea().RaiseChild(*this);
  ExportComponent(GetEditing(), source, FOrganization, droppedOn);
}

void TEditOrganization::OpenComponent() {
  if (GetTeam()) return GetFrame().WMTeamRosterEdit(*GetTeam(), false);
  GetFrame().WMPlayerListEdit(FOrganization);
}

void TEditOrganization::AddLeague() {
  const auto names =
      AskObjectName(FillNameTransfer("Add New League", "league", FOrganization.CreateComponentList(Conference)),
                    help::AddComponent, &GetFrame());
  if (!names) return;
  TBBComponent& league = FOrganization.AddConference(names->GetName(), names->GetInitials());
  GetFrame().GetChanges().NotifyComponentChange(TComponentChange::Added, league);
}

void TEditOrganization::AddDivision() {
  const TBBComponent& league = GetPlaceAt(Division, *GetComponent());
  const auto names =
      AskObjectName(FillNameTransfer("Add New Division", "division", league.CreateComponentList(Division)),
                    help::AddComponent, &GetFrame());
  if (!names) return;
  TBBComponent& division = FOrganization.AddDivision(league.GetConference(), names->GetName(), names->GetInitials());
  GetFrame().GetChanges().NotifyComponentChange(TComponentChange::Added, division);
}

void TEditOrganization::AddTeam() {
  TBBComponent& parent = GetComponent() ? GetPlaceAt(Team, *GetComponent()) : FOrganization;
  TNameTeamsDlg dialog(FillTeamNameTransfer("Add New Team", FOrganization, nullptr), help::AddComponent,
                       GetFrame().GetSettings(), &GetFrame());
  if (dialog.exec() == QDialog::Accepted) editor::AddTeam(GetEditing(), parent, dialog.GetNames());
}

void TEditOrganization::Rename() {
  TBBComponent& component = *GetComponent();
  if (const TTeam* team = GetTeam()) {
    TNameTeamsDlg dialog(FillTeamNameTransfer("Rename Team", FOrganization, team), help::RenameTeam,
                         GetFrame().GetSettings(), &GetFrame());
    if (dialog.exec() == QDialog::Accepted) RenameComponent(GetEditing(), component, dialog.GetNames());
    return;
  }
  const bool isLeague = component.GetKind() == Conference;
  const auto names =
      AskObjectName(FillNameTransfer(isLeague ? "Rename League" : "Rename Division", isLeague ? "league" : "division",
                                     component.GetParent()->CreateComponentList(component.GetKind()), &component, true),
                    isLeague ? help::RenameLeague : help::RenameDivision, &GetFrame());
  if (names) RenameComponent(GetEditing(), component, *names);
}

void TEditOrganization::Move() {
  TBBComponent& component = *GetComponent();
  TBBComponent* target = GetFrame().ChooseTarget("Move " + GetFullName(component), GetMoveTargets(component));
  if (target) MoveComponent(GetEditing(), component, *target);
}

void TEditOrganization::NewRoster() {
  TTeam& team = *GetTeam();
  if (GetFrame().AskOrCancel("Confirm Roster Delete",
                             "Drop all existing roster players from " + GetFullName(team) + "?")) {
    RemoveAllRosterPlayers(GetFrame().GetChanges(), team);
  }
}

}  // namespace editor
