#pragma once

#include <filesystem>

#include "storage/files/DataGroup.h"
#include "storage/teams/Organization.h"

namespace storage {

// ORG.DAT: an organization's own record and those of its conferences, divisions and teams, found by their ids.
class TOrganizationGroup : public TDataGroup<RComponentRecord> {
public:
  explicit TOrganizationGroup(const std::filesystem::path& folder)
      : TDataGroup(folder / "ORG.DAT", {{.Parts = {{.At = 0, .Type = TKeyType::Word}}, .KeysPerNode = 50}}) {}
};

}  // namespace storage
