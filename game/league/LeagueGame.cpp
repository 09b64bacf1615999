#include "game/league/LeagueGame.h"

#include "storage/disks/DataDisks.h"

namespace game {

using storage::TSide;

void LoadSetup(engine::TBaseballEngine& engine, const storage::TOrganization& organization,
               const season::RGameSetup& setup) {
  engine.SetRules(setup.Rules);
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    const season::RSideSetup& own = side == TSide::Home ? setup.Home : setup.Visitors;
    const storage::TTeam* team = organization.FindTeam(own.Team);
    if (!team) throw std::runtime_error("One of its teams is no longer in " + organization.GetName() + ".");
    engine.SetTeam(side, team, own.Manager ? &*own.Manager : nullptr, false);
    if (!own.Statuses.empty()) engine.EditLineupCard(side).ApplyPlayerStatuses(own.Statuses);
    engine.EditLineupCard(side).LoadLineup(&own.Lineup);
  }
}

void LoadLeagueGame(engine::TBaseballEngine& engine, storage::TDataDiskCollection& disks,
                    const storage::TGameListElement& game, const season::RAuthorizedGame& authorized) {
  const storage::TDataDisk* disk = disks.FindDataDisk(authorized.Disk);
  if (!disk) disk = disks.OpenDataDisk(authorized.Disk);  // it may be newer than this program's start
  const storage::TOrganization* organization = disk ? disk->FindOrganization(authorized.Organization) : nullptr;
  if (!organization) throw std::runtime_error("Its organization isn't on an installed data disk.");
  LoadSetup(engine, *organization, authorized.Setup);
  engine.SetGameIdentity({.Date = game.Date,
                          .Kind = static_cast<int>(game.Kind),
                          .Number = game.GameOfDay,
                          .LeagueValueA = game.VisitorsGameNumber,
                          .LeagueValueB = game.HomeGameNumber});
}

season::RReportedGame MakeGameReport(const engine::TBaseballEngine& engine) {
  const storage::RTeamKey visitors = GetTeamKey(*engine.GetLineupCard(TSide::Visitors).GetTeam());
  season::RReportedGame reported;
  reported.Report = {.Disk = visitors.Disk,
                     .Organization = visitors.Organization,
                     .VisitingTeam = visitors.Team,
                     .HomeTeam = engine.GetLineupCard(TSide::Home).GetTeam()->GetId(),
                     .Result = engine.GetGameResult()};
  if (IsFinal(reported.Report.Result.Status)) reported.Boxscore = engine.CreateBoxscore();
  return reported;
}

}  // namespace game
