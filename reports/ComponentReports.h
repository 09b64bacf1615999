#pragma once

#include <string>
#include <vector>

#include "reports/ReportTable.h"

namespace storage {
class TBBComponent;
class TOrganization;
}  // namespace storage

// What the reports on an organization, its leagues, divisions and teams have in common.
namespace reports {

std::string GetCaption(const storage::TBBComponent& component);  // "Halcyon - Eastern League"

// Whether it is the group or a part of it. No group stands for everything.
bool LiesIn(const storage::TBBComponent& member, const storage::TBBComponent* group);

// Each league has tables of its own, as long as no game has been played between two of them. Then there is one for all,
// without a component.
std::vector<const storage::TBBComponent*> GetTables(const storage::TOrganization& organization);

// A team's row, or the heading of a division or league, where columns that are suppressed stay empty.
RRowFormat GetStandingsFormat(const storage::TBBComponent& component);

}  // namespace reports
