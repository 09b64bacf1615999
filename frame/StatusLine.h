#pragma once

#include <QFrame>
#include <QLabel>

#include "storage/disks/ComponentKey.h"

namespace frame {

// The band at the bottom of a frame: the time of day, and where the active window's subject lies on its data disk. It
// keeps that object by its key. The disks outlive it.
class tStatusLine final : public QFrame {
  Q_OBJECT

public:
  explicit tStatusLine(const storage::TDataDiskCollection& disks);

  void SetObject(const storage::RComponentKey& object);  // one that is gone counts as none
  const storage::RComponentKey& UseCurRptEntity() const { return FObject; }

private:
  void DisplayTime();
  void DisplaySelections();

  const storage::TDataDiskCollection& FDisks;
  storage::RComponentKey FObject;
  QLabel* FTime;
  QLabel* FSelections;
};

}  // namespace frame
