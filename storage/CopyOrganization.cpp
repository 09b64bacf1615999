#include "storage/CopyOrganization.h"

#include "storage/DataDisk.h"
#include "storage/Organization.h"

namespace storage {

namespace {

RComponentRecord MakeRecord(const TBBComponent& component, const ROrganizationCopy& copy) {
  RComponentRecord record = component.GetRecord();
  record.HasRules = record.HasRules && copy.Rules;
  record.Affiliation = TAffiliation::None;
  record.Partner = 0;
  record.FirstSortKey = 0;
  record.Scout = 0;
  if (copy.ResetRecords) record.Wins = record.Losses = record.Ties = 0;
  const int adjustment = copy.AddedAdjustment ? record.GamesAdjustment + *copy.AddedAdjustment : 0;
  record.GamesAdjustment = static_cast<std::int16_t>(adjustment);
  return record;
}

void CopyOwnRecord(const TOrganization& source, TOrganization& target, const ROrganizationCopy& copy) {
  RComponentRecord record = MakeRecord(source, copy);
  record.Name = target.GetRecord().Name;
  record.Abbreviation = target.GetRecord().Abbreviation;
  record.HasDraftRules = record.HasWaiverRules = false;
  target.SetRecord(record);
  for (const auto flag : {TOrganizationFlag::StatisticsLocked, TOrganizationFlag::HasStatistics,
                          TOrganizationFlag::InterConferenceGames}) {
    target.SetFlag(flag, false);
  }
  if (!copy.AIM) target.SetFlag(TOrganizationFlag::AIMActive, false);
}

void LinkAsFarm(TBBComponent& major, int majorId, TBBComponent& farm, int farmId) {
  farm.SetAffiliation(TAffiliation::IsFarm, static_cast<std::uint16_t>(majorId));
  major.SetAffiliation(TAffiliation::HasFarm, static_cast<std::uint16_t>(farmId));
}

void CopyPlayers(const TTeam& source, TTeam& target) {
  target.SetRoster(source.GetRoster());
  std::vector<TLineup> lineups = source.GetLineups();
  for (TLineup& lineup : lineups) lineup.SetProtected(false);
  target.SetLineups(std::move(lineups));
}

}  // namespace

TOrganization& CopyOrganization(TOrganization& source, TDataDisk& target, const ROrganizationCopy& copy) {
  TOrganization& organization = target.CreateOrganization(copy.Name, copy.Abbreviation);
  CopyOwnRecord(source, organization, copy);
  if (copy.AsFarm) {
    LinkAsFarm(source, ToInt(source.GetOrganizationId()), organization, ToInt(organization.GetOrganizationId()));
  }
  for (const TComponentKind kind : {TComponentKind::Conference, TComponentKind::Division, TComponentKind::Team}) {
    for (TBBComponent* component : source.GetComponents(kind)) {
      TBBComponent& copied = organization.AddComponent(MakeRecord(*component, copy));
      if (kind != TComponentKind::Team) continue;
      if (copy.AsFarm) {
        LinkAsFarm(*component, ToInt(component->GetId()), copied, ToInt(copied.GetId()));
      } else {
        CopyPlayers(static_cast<TTeam&>(*component), static_cast<TTeam&>(copied));
      }
    }
  }
  return organization;
}

}  // namespace storage
