#include "storage/disks/ComponentKey.h"

#include "storage/disks/DataDisks.h"

namespace storage {

RComponentKey GetComponentKey(const TDataDisk& disk) {
  return {disk.GetName()};
}

RComponentKey GetComponentKey(const TBBComponent& component) {
  const TOrganization& organization = component.GetOrganization();
  return {organization.GetDataDisk().GetName(), organization.GetOrganizationId(), component.GetKind(),
          component.GetId()};
}

TBBComponent* FindComponentInDataDisks(const TDataDiskCollection& disks, const RComponentKey& key) {
  const TDataDisk* disk = key.Kind == TComponentKind::None ? nullptr : disks.FindDataDisk(key.Disk);
  TOrganization* organization = disk ? disk->FindOrganization(key.Organization) : nullptr;
  if (!organization || key.Kind == TComponentKind::Organization) return organization;
  TBBComponent* component = organization->FindComponent(key.Id);
  return component && component->GetKind() == key.Kind ? component : nullptr;
}

}  // namespace storage
