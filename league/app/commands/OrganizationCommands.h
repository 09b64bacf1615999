#pragma once

#include <string>

// Which organization the program works on, and when its changes are saved.
namespace storage {
struct RComponentKey;
}  // namespace storage

namespace league {

struct TCommandContext;

// Asks whether unsaved changes are to be saved. False: the user cancelled, or saving failed.
bool TestForSave(TCommandContext& context);

// Play and other commands save what is pending without a question, but not what the user has deleted: that he can still
// bring back. False: he would rather not save it.
bool MaySaveLosses(TCommandContext& context);

// For what saves the organization on its way. False: the user would rather not, or saving failed.
bool SaveFirst(TCommandContext& context);

// Makes it the current one, also for the next start. Unsaved changes are dropped. False: there is no such organization.
bool LoadOrganization(TCommandContext& context, const storage::RComponentKey& key);

void SelectLoadOrgClick(TCommandContext& context);
void SelectSaveOrgClick(TCommandContext& context);
void RecentMenu1Click(TCommandContext& context, const std::string& entry);

}  // namespace league
