#include "league/season/transfer/TeamFiles.h"

#include "storage/files/ObjectStream.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/PlayerKeys.h"

namespace season {

platform::TBytes MakeRosterFile(const storage::TTeam& team) {
  storage::TObjWriter writer;
  StoreKeyList(writer, team.GetOrganization().GetDataDisk().GetName(), team.GetRoster());
  return writer.TakeBytes();
}

platform::TBytes MakeLineupsFile(storage::TTeam& team) {
  storage::TObjWriter writer;
  writer.Object(team.EditLineups());
  return writer.TakeBytes();
}

}  // namespace season
