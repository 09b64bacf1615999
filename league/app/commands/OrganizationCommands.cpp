#include "league/app/commands/OrganizationCommands.h"

#include "desktop/Text.h"
#include "desktop/UnsavedLosses.h"
#include "desktop/WaitCursor.h"
#include "league/app/window/CommandContext.h"

namespace league {

bool TestForSave(TCommandContext& context) {
  season::TLeagueState& state = context.Program.State;
  if (!state.HasChanges()) return true;
  const QString question = QObject::tr("Organization \"%1\" has changed. Do you wish to save your changes?")
                               .arg(desktop::ToQString(context.GetOrganization().GetName()));
  const desktop::TUnsaved answer = desktop::AskToSaveDisk(&context.Window, QObject::tr("Warning !"), question,
                                                          context.GetOrganization().GetDataDisk());
  return answer == desktop::TUnsaved::Drop || (answer == desktop::TUnsaved::Save && state.Save());
}

bool MaySaveLosses(TCommandContext& context) {
  return desktop::MaySaveLosses(&context.Window, context.GetOrganization().GetDataDisk());
}

bool SaveFirst(TCommandContext& context) {
  if (!context.Program.State.HasChanges()) return true;
  if (context.Program.State.HasUnsavedLosses()) return MaySaveLosses(context) && context.Program.State.Save();
  const QString question = QObject::tr("Organization \"%1\" has changed. Your changes will be saved. Continue?")
                               .arg(desktop::ToQString(context.GetOrganization().GetName()));
  return context.Ask(QObject::tr("Warning !"), question) && context.Program.State.Save();
}

bool LoadOrganization(TCommandContext& context, const storage::RComponentKey& key) {
  const desktop::TWaitCursor wait;
  TLeagueProgram& program = context.Program;
  if (!FindComponentInDataDisks(program.DataDisks, key)) return false;
  program.Play.SendWaitingHome();
  if (program.State.IsModified()) program.State.DiscardChanges();
  const storage::TBBComponent* component = FindComponentInDataDisks(program.DataDisks, key);  // it may be a new object
  if (!component) return false;

  storage::TOrganization& organization = component->GetOrganization();
  program.State.SetCurrentOrganization(organization);
  context.InitializeDisplay();
  context.SaveProfile();
  context.RecentMenu.AddFile(dialogs::MakeRecentEntry(organization.GetDataDisk(), organization.GetOrganizationId()));
  return true;
}

void SelectLoadOrgClick(TCommandContext& context) {
  if (!TestForSave(context) || !context.SelectDialog.Select(dialogs::TSelectionLevel::Organization)) return;
  const storage::TOrganization* chosen = context.SelectDialog.GetOrganization();
  if (chosen) LoadOrganization(context, GetComponentKey(*chosen));
}

void SelectSaveOrgClick(TCommandContext& context) {
  context.Program.State.Save();
}

void RecentMenu1Click(TCommandContext& context, const std::string& entry) {
  const dialogs::RRecentEntry recent = dialogs::ParseRecentEntry(entry);
  const storage::RComponentKey key{recent.DataDisk, recent.Organization, storage::TComponentKind::Organization,
                                   storage::TComponentId::Organization};
  if (FindComponentInDataDisks(context.Program.DataDisks, key)) {
    if (TestForSave(context)) LoadOrganization(context, key);
    return;
  }
  context.RecentMenu.RemoveFile(entry);
  QMessageBox::information(&context.Window, context.Window.windowTitle(),
                           QObject::tr("This organization on data disk \"%1\" is missing or can't be read. It has been "
                                       "removed from the list.")
                               .arg(desktop::ToQString(recent.DataDisk)));
}

}  // namespace league
