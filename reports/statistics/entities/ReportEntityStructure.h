#pragma once

#include "reports/statistics/ReportEntity.h"

namespace storage {
class TBBComponent;
class TDataDisk;
}  // namespace storage

namespace statistics {

// A place in the structure of a data disk, with the names of all that lies above it. What it refers to outlives it.
class tStructureEntity final : public TReportEntity {
public:
  explicit tStructureEntity(const storage::TDataDisk& disk) : FDisk(disk) {}
  explicit tStructureEntity(const storage::TBBComponent& component);

  // Levels below the place have no value. A league or division that there isn't at all is "None".
  RDataValue GetValue(const TStatDef& def) const override;

private:
  RDataValue GetComponentValue(TStatId id) const;

  const storage::TDataDisk& FDisk;
  const storage::TBBComponent* FComponent = nullptr;
};

}  // namespace statistics
