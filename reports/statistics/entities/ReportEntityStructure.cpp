#include "reports/statistics/entities/ReportEntityStructure.h"

#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace statistics {

tStructureEntity::tStructureEntity(const storage::TBBComponent& component)
    : FDisk(component.GetOrganization().GetDataDisk()), FComponent(&component) {}

RDataValue tStructureEntity::GetValue(const TStatDef& def) const {
  switch (def.Id) {
    case TStatId::colYear: return RDataValue(FDisk.GetName());
    case TStatId::colDataDiskPath: return RDataValue(FDisk.GetFolder().string());
    case TStatId::colBlank: return RDataValue("", TValueStatus::None);
    case TStatId::aidIdentity: return RDataValue("Structure");
    default: return FComponent ? GetComponentValue(def.Id) : RDataValue();
  }
}

RDataValue tStructureEntity::GetComponentValue(TStatId id) const {
  using storage::TComponentKind;
  const storage::TOrganization& organization = FComponent->GetOrganization();
  const storage::TBBComponent *league = FComponent->GetConference(), *division = FComponent->GetDivision();
  const bool isTeam = FComponent->GetKind() == TComponentKind::Team;
  const auto ofTeam = [isTeam](const std::string& text) {
    return isTeam ? RDataValue(text.empty() ? "None" : text) : RDataValue();
  };
  const auto nameOf = [this](const storage::TBBComponent* group, TComponentKind kind) {
    if (group && !group->GetName().empty()) return RDataValue(group->GetName());
    return group || FComponent->CreateComponentList(kind).empty() ? RDataValue("None") : RDataValue();
  };
  switch (id) {
    case TStatId::colOrganizationName: return RDataValue(organization.GetName());
    case TStatId::colOrganizationInitials: return RDataValue(organization.GetAbbreviation());
    case TStatId::colStatisticsStatus:
      return RDataValue(organization.Is(storage::TOrganizationFlag::StatisticsLocked) ? "Not Permitted" : "Available");
    case TStatId::colLeagueName: return nameOf(league, TComponentKind::Conference);
    case TStatId::colLeagueInitials: return league ? RDataValue(league->GetAbbreviation()) : RDataValue();
    case TStatId::colDivisionName: return nameOf(division, TComponentKind::Division);
    case TStatId::colDivisionInitials: return division ? RDataValue(division->GetAbbreviation()) : RDataValue();
    case TStatId::colTeamLeagueName: return ofTeam(league ? league->GetName() : "");
    case TStatId::colTeamLeagueInitials: return ofTeam(league ? league->GetAbbreviation() : "");
    case TStatId::colTeamDivisionName: return ofTeam(division ? division->GetName() : "");
    case TStatId::colTeamDivisionInitials: return ofTeam(division ? division->GetAbbreviation() : "");
    case TStatId::colTeamInitialsAndName:
    case TStatId::colTeamNameAndInitials: return ofTeam(FComponent->GetNameWithAbbreviation());
    case TStatId::colTeamName: return ofTeam(FComponent->GetFullName());
    case TStatId::colTeamCity: return ofTeam(FComponent->GetCity());
    case TStatId::colTeamNickname: return ofTeam(FComponent->GetName());
    case TStatId::colTeamInitials: return ofTeam(FComponent->GetAbbreviation());
    default: return {};
  }
}

}  // namespace statistics
