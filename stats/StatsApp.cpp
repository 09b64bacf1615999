#include "stats/StatsApp.h"

#include <QScopeGuard>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "frame/ReportChild.h"
#include "platform/Files.h"

namespace stats {

using storage::RComponentKey;
using storage::TBBComponent;

struct TMainStats::RLevel {
  TKind Kind;
  const char* Select;  // its item in the Select menu
  const char* Menu;
  const char* Caption;  // of that menu, before the component's name
  const char* Multi;    // none for a team
};

const TMainStats::RLevel TMainStats::Levels[] = {
    {TKind::Organization, "&Open", "&Reports>&Organization", "&Organization\t", "&Organization Team Reports"},
    {TKind::Conference, "&League", "&Reports>&League", "&League      \t", "&League Team Reports"},
    {TKind::Division, "&Division", "&Reports>&Division", "&Division    \t", "&Division Team Reports"},
    {TKind::Team, "&Team", "&Reports>&Team", "&Team        \t", nullptr}};

namespace {

dialogs::TSelectionLevel GetSelectionLevel(storage::TComponentKind kind) {
  return static_cast<dialogs::TSelectionLevel>(kind);  // both count from the organization, which is 1
}

}  // namespace

TMainStats::TMainStats(storage::TBaseballProfile& settings, storage::TDataDiskCollection& disks,
                       reports::TReportPrinter& printer)
    : TMainFrame(platform::TProgram::Statistics, settings, disks, printer) {
  GetPicker().SetCheck([this](const storage::TOrganization& organization) { return Accept(organization); });
  GetArea().SetEmptyText(
      tr("Follow your season"),
      tr("Choose Select > Open (Ctrl+O) for the standings, leaders and statistics of an organization, or select one of "
         "its leagues, divisions or teams.\n\nAll reports are about league games. Play those in %1: start it with "
         "./play league.")
          .arg(desktop::ToQString(platform::GetProgram(platform::TProgram::League).Caption)));
  BuildMenus();
}

void TMainStats::BuildMenus() {
  constexpr RHelpMenu Help = {"&Quorant", 49403, 49404, 49407};
  desktop::TCommandMenus& menus = GetMenus();
  for (const RLevel& level : Levels) {
    menus.Add({"&Select", level.Select, &level == Levels ? "Ctrl+O" : "", [this, &level] { SelectComponent(level); }});
  }
  menus.Add({"&Select", nullptr});
  menus.Add({"&Select", "E&xit", "", [this] { close(); }});
  FRecent = new dialogs::TRecentMenu(menus.GetMenu("&Select"), [this](const std::string& entry) {
    // The menu that was clicked closes before the next one pops up.
    QMetaObject::invokeMethod(
        this, [this, entry] { OpenRecent(entry); }, Qt::QueuedConnection);
  });

  for (const RLevel& level : Levels) AddReportsMenu(level);
  connect(&menus.GetMenu("&Reports"), &QMenu::aboutToShow, this, &TMainStats::ShowLevelCaptions);
  for (const RLevel& level : Levels) {
    if (!level.Multi) continue;
    const auto command = [this](const RComponentKey& component) { FDesk.ShowReportSelection(component, true); };
    menus.Add({"&Multi", level.Multi, "", [=, this] { RunReportCommand(level.Kind, command); },
               [this, &level] { return HasAny(level.Kind); }});
  }
  menus.Add({"&Options", "&Preferences", "", [this] { EditPreferences(); }});
  AddWindowMenu("C&lose All");
  AddHelpMenu(Help);

  auto* saveAs = new QAction(tr("Save As"), this);
  saveAs->setEnabled(false);
  connect(saveAs, &QAction::triggered, this, &TMainStats::SaveActiveReport);
  connect(&GetArea(), &frame::TChildArea::ActiveChildChanged, saveAs,
          [this, saveAs] { saveAs->setEnabled(GetArea().GetActiveChild() != nullptr); });
  AddToolBar(*menus.GetMenu("&Select").actions().first(), *saveAs);
}

void TMainStats::AddReportsMenu(const RLevel& level) {
  const auto add = [this, &level](const char* caption, const std::function<void(const RComponentKey&)>& command) {
    GetMenus().Add({level.Menu, caption, "", [this, &level, command] { RunReportCommand(level.Kind, command); },
                    [this, &level] { return HasAny(level.Kind); }});
  };
  add("&Standard Reports", [this](const RComponentKey& component) { FDesk.ShowReportSelection(component, false); });
  add("&Custom Leader Boards", [this](const RComponentKey& component) { FDesk.ShowLeaderBoardDialog(component); });
}

void TMainStats::ShowLevelCaptions() {
  for (const RLevel& level : Levels) {
    const TBBComponent* current = FindCurrent(level.Kind);
    const QString name = current ? desktop::ToQString(GetComponentName(*current)).replace('&', "&&") : QString();
    GetMenus().GetMenu(level.Menu).setTitle((tr(level.Caption) + name).trimmed());
  }
}

// Menus ask this, too: a damaged file is for the command to report that needs it.
const TBBComponent* TMainStats::FindCurrent(TKind kind) const try {
  const TBBComponent* component = FindComponentInDataDisks(GetDisks(), GetStatusLine().UseCurRptEntity());
  while (component && component->GetKind() != kind) component = component->GetParent();
  return component;
} catch (const platform::EFileError&) {
  return nullptr;
}

// Without an organization everything can be chosen: it leads to the picker.
bool TMainStats::HasAny(TKind kind) const try {
  const TBBComponent* organization = FindCurrent(TKind::Organization);
  if (!organization) organization = GetPicker().GetOrganization();
  return !organization || !organization->CreateComponentList(kind).empty();
} catch (const platform::EFileError&) {
  return true;
}

bool TMainStats::Accept(const storage::TOrganization& organization) {
  const std::string refusal = GetRefusal(organization);
  if (refusal.empty()) return true;
  QWidget* owner = GetPicker().isVisible() ? static_cast<QWidget*>(&GetPicker()) : this;
  desktop::TMessageBoxes(owner).Notify(platform::TNoticeKind::Information, "Information", refusal);
  return false;
}

void TMainStats::SelectComponent(const RLevel& level) {
  GetDisks().CloseAllDataDisks();
  if (!GetPicker().Select(GetSelectionLevel(level.Kind))) return;
  const storage::TOrganization& organization = *GetPicker().GetOrganization();
  const std::string entry = dialogs::MakeRecentEntry(organization.GetDataDisk(), organization.GetOrganizationId());
  if (PopUpReports(*GetPicker().GetComponent(), GetMenus().GetMenu(level.Menu))) FRecent->AddFile(entry);
}

void TMainStats::OpenRecent(const std::string& entry) {
  GetDisks().CloseAllDataDisks();
  const dialogs::RRecentEntry recent = dialogs::ParseRecentEntry(entry);
  const storage::TDataDisk* disk = GetDisks().FindDataDisk(recent.DataDisk);
  if (!disk) disk = GetDisks().OpenDataDisk(recent.DataDisk);  // another program may have made it meanwhile
  if (disk) disk->CheckOrganization(recent.Organization);      // a damaged one isn't gone
  const storage::TOrganization* organization = disk ? disk->FindOrganization(recent.Organization) : nullptr;
  if (!organization) return FRecent->RemoveFile(entry);
  if (!Accept(*organization)) return;
  GetPicker().SetComponent(organization);
  SaveSettings();
  FRecent->AddFile(entry);
  PopUpReports(*organization, GetMenus().GetMenu("&Reports"));
}

// The chosen command runs afterwards, like any other, and finds the component in the status line.
bool TMainStats::PopUpReports(const TBBComponent& component, QMenu& menu) {
  constexpr QPoint BelowReports(61, 0);
  GetStatusLine().SetObject(GetComponentKey(component));
  GetMenus().Refresh();
  if (QAction* first = menu.actions().first(); !first->menu()) menu.setActiveAction(first);  // Enter takes it
  const bool isChosen = menu.exec(centralWidget()->mapToGlobal(BelowReports)) != nullptr;
  if (!isChosen) ShowActiveChild();
  return isChosen;
}

// A cancelled picker still gives what it held before.
void TMainStats::RunReportCommand(TKind kind, const std::function<void(const RComponentKey&)>& command) {
  const auto restore = qScopeGuard([this] { ShowActiveChild(); });
  GetDisks().CloseAllDataDisks();
  const TBBComponent* component = FindCurrent(kind);
  if (!component) {
    GetPicker().Select(GetSelectionLevel(kind));
    component = GetPicker().GetComponent();
  }
  if (!component) return;
  const RComponentKey key = GetComponentKey(*component);
  GetStatusLine().SetObject(key);
  command(key);
}

void TMainStats::SaveActiveReport() {
  if (const auto* report = qobject_cast<frame::TReportChild*>(GetArea().GetActiveChild())) report->GetForm().SaveAs();
}

}  // namespace stats
