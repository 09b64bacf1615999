#include "editor/leagues/Changes.h"

#include <algorithm>

namespace editor {

void TChanges::Tell(const std::function<void(TChangeObserver&)>& notice) const {
  for (TChangeObserver* observer : std::vector(FObservers)) {
    if (std::ranges::count(FObservers, observer)) notice(*observer);
  }
}

void TChanges::NotifyComponentChange(TComponentChange change, TBBComponent& component) const {
  Tell([&](TChangeObserver& observer) { observer.WMComponentChange(change, component); });
}

void TChanges::NotifyPlayerChange(TPlayerChange change, const tCompPlayerRec& record) const {
  Tell([&](TChangeObserver& observer) { observer.WMPlayerChange(change, record); });
}

void TChanges::NotifyDraftChange(TOrganization& organization, TDraftKind kind) const {
  Tell([&](TChangeObserver& observer) { observer.WMDRNewDraftReport(organization, kind); });
}

void TChanges::NotifyRefresh() const {
  Tell([](TChangeObserver& observer) { observer.WMRefreshData(); });
}

}  // namespace editor
