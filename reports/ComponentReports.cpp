#include "reports/ComponentReports.h"

#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace reports {

std::string GetCaption(const storage::TBBComponent& component) {
  const std::string disk = component.GetOrganization().GetDataDisk().GetNameOrNone();
  return disk + " - " + component.GetLongName();
}

bool LiesIn(const storage::TBBComponent& member, const storage::TBBComponent* group) {
  return !group || group == &member || group->Contains(member);
}

std::vector<const storage::TBBComponent*> GetTables(const storage::TOrganization& organization) {
  std::vector<const storage::TBBComponent*> tables;
  if (!organization.Is(storage::TOrganizationFlag::HasInterConferenceGames)) {
    for (const auto& conference : organization.GetConferences()) tables.push_back(conference.get());
  }
  if (tables.size() < 2) tables = {nullptr};
  return tables;
}

RRowFormat GetStandingsFormat(const storage::TBBComponent& component) {
  switch (component.GetKind()) {
    case storage::TComponentKind::Team: return {.TextColor = Ink};
    case storage::TComponentKind::Division: return {.TextColor = Green, .Override = true, .Suppress = true};
    default: return {.TextColor = Chalk, .BackColor = Green, .Override = true, .Suppress = true};
  }
}

}  // namespace reports
