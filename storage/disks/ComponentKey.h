#pragma once

#include <compare>
#include <string>

#include "storage/teams/Organization.h"

namespace storage {

class TDataDiskCollection;

// Names a data disk, or an organization, league, division or team on it. Code that may outlive the object keeps this:
// the object can be deleted, or read again.
struct RComponentKey {
  std::string Disk;  // empty: it names nothing
  TOrganizationId Organization = TOrganizationId::None;
  TComponentKind Kind = TComponentKind::None;  // None: the disk itself
  TComponentId Id = TComponentId::None;

  bool IsEmpty() const { return Disk.empty(); }
  auto operator<=>(const RComponentKey&) const = default;
};

RComponentKey GetComponentKey(const TDataDisk& disk);
RComponentKey GetComponentKey(const TBBComponent& component);

// Null if it is gone, or if the key names a disk.
TBBComponent* FindComponentInDataDisks(const TDataDiskCollection& disks, const RComponentKey& key);

}  // namespace storage
