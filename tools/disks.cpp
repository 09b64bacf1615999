#include <iostream>

#include "platform/DataFolder.h"
#include "platform/Text.h"
#include "storage/DataDisks.h"
#include "storage/Organization.h"

// Prints the installed data disks with their teams.
int main() {
  try {
    platform::PrepareDataFolder();
    storage::TBaseballProfile settings;
    const storage::TDataDiskCollection disks(settings);
    for (const auto& disk : disks.GetDataDisks()) {
      std::cout << disk->GetName() << '\n';
      for (const auto& organization : disk->GetOrganizations()) {
        std::cout << "  " << platform::ToUtf8(organization->GetName()) << '\n';
        for (const auto& team : organization->GetTeams())
          std::cout << "    " << platform::ToUtf8(team->GetName(7)) << '\n';
      }
    }
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
