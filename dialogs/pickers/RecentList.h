#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "storage/files/Ids.h"

namespace storage {
class TDataDisk;
}  // namespace storage

namespace dialogs {

// What league program, editor and statistics program opened last, the most recent first. They share one list in the
// home folder, so every operation looks at the file. Entries count in any letter case.
constexpr std::size_t MaxNumberOfFiles = 5;
std::vector<std::string> ReadRecentFiles();
void AddRecentFile(const std::string& entry);
void RemoveRecentFile(std::string_view entryOrFolder);  // a folder stands for all its entries

// An entry is the folder of a data disk, "=" and the number of an organization.
std::string MakeRecentEntry(const storage::TDataDisk& disk, storage::TOrganizationId organization);

struct RRecentEntry {
  std::string DataDisk;  // its name
  storage::TOrganizationId Organization = storage::TOrganizationId::None;
};
RRecentEntry ParseRecentEntry(std::string_view entry);
std::string_view GetEntryFolder(std::string_view entry);

}  // namespace dialogs
