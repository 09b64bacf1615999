#include "tools/shots/EditorShots.h"

#include "editor/app/dialogs/DlgAffiliateTeams.h"
#include "editor/app/dialogs/DlgCardEdit.h"
#include "editor/app/dialogs/DlgEditPlayer.h"
#include "editor/app/dialogs/DlgNameObjects.h"
#include "editor/app/dialogs/DlgPlayerSearch.h"
#include "editor/app/dialogs/DlgSeasonStats.h"
#include "editor/app/lineups/VoslinDialogs.h"
#include "editor/app/lineups/VoslinEditWindow.h"
#include "editor/leagues/Structure.h"
#include "storage/season/Schedule.h"

namespace {

using namespace editor;

const TPlayer& GetLongNamedPlayer(TStarterDisks& disks, bool isPitcher) {
  const auto players = disks.GetTeam().GetRosterPlayers();
  const auto isWanted = [=](const TPlayer* player) { return (player->IsPitcher()) == isPitcher; };
  TPlayer& player = *disks.GetStarter().EditPlayer((*std::ranges::find_if(players, isWanted))->GetId());
  storage::RPlayerRecord card = player.GetRecord();
  card.FirstName = "Maximilian Wolf";
  card.LastName = "Wolkenmauer '24";
  player.SetRecord(card);
  return player;
}

template <class TDialog>
TShot::TCreate OfSeason(bool isPitcher) {
  return OnDisks([=](TStarterDisks& disks) {
    const TPlayer& player = GetLongNamedPlayer(disks, isPitcher);
    return new TDialog(player, *player.GetSeasonStats());
  });
}

const TShot EditorShots[] = {
    {"editor-empty", InEditor([](TStarterDisks&, TPelsoniForm&) {})},
    {"editor-disks", InEditor([](TStarterDisks& disks, TPelsoniForm& window) {
       window.OpenDataDisk(disks.GetStarter());
       window.OpenDataDisk(disks.GetOwn());
       window.OpenOrganization(disks.GetLeague());
       window.GetArea().Arrange(frame::TWindowDisplay::VerticallyTiled);
     })},
    {"editor-players",
     InEditor([](TStarterDisks& disks, TPelsoniForm& window) { window.OpenPlayerList(disks.GetLeague()); })},
    {"editor-team", InEditor([](TStarterDisks& disks, TPelsoniForm& window) { window.OpenTeam(disks.GetTeam()); })},
    {"editor-farm", InEditor([](TStarterDisks& disks, TPelsoniForm& window) {
       storage::TSchedule& schedule = disks.GetLeague().GetSchedule();
       storage::RSeasonSettings settings = schedule.GetSeasonSettings();
       settings.InjuryRules = storage::TInjuryRules::AllInjuries;
       schedule.SetSeasonSettings(settings);
       GetLongNamedPlayer(disks, true);
       window.WMTeamRosterEdit(disks.GetTeam(), true);
     })},
    {"editor-create-disk", OnDisks([](TStarterDisks& disks) { return new TCreateUserDDDlg(*disks.Disks); })},
    {"editor-name", OnDisks([](TStarterDisks& disks) {
       return new TNameObjectDialog(FillNameTransfer("Rename Organization", "", {}, &disks.GetLeague()), 0);
     })},
    {"editor-name-team", OnDisks([](TStarterDisks& disks) {
       return new TNameTeamsDlg(FillTeamNameTransfer("Rename Team", disks.GetLeague(), &disks.GetTeam()), 0,
                                disks.Settings);
     })},
    {"editor-copy", OnDisks([](TStarterDisks& disks) { return new TCopyOrgDlg(ProposeCopy(disks.GetLeague())); })},
    {"editor-move", OnDisks([](TStarterDisks& disks) {
       return new TMoveCompDlg("Move " + GetFullName(disks.GetTeam()), GetMoveTargets(disks.GetTeam()));
     })},
    {"editor-affiliate", OnDisks([](TStarterDisks& disks) {
       return new TAffiliateOrgDialog(disks.GetLeague(), {disks.GetLeague().GetPartner()});
     })},
    {"editor-affiliate-teams", OnDisks([](TStarterDisks& disks) {
       disks.GetTeam(2).SetAffiliation(storage::TAffiliation::None, 0);
       return new TAffiliateTeamsDialog(disks.GetLeague());
     })},
    {"editor-extension", [] { return std::make_unique<TNameExtensionDlg>("24"); }},
    {"editor-lineup", InEditor([](TStarterDisks& disks, TPelsoniForm& window) {
       GetLongNamedPlayer(disks, false);
       storage::TLineup primary = disks.GetTeam().GetLineups().front();
       primary.SetName("Primary");
       disks.GetTeam().EditLineups().AddSymbol(primary);
       window.WMTeamLineupEdit(disks.GetTeam());
     })},
    {"editor-optimizer", InEditor([](TStarterDisks& disks, TPelsoniForm& window) {
       lineups::TLineupSheet sheet(disks.GetTeam(), true);
       sheet.Load(disks.GetTeam().GetLineups().front().GetName());
       window.GetArea().OpenChild("",
                                  [&] { return std::make_unique<TVoslinEditWindow>(window, disks.GetTeam(), sheet); });
     })},
    {"editor-optimizer-options",
     [] { return std::make_unique<TVoslinOptionsDlg>(lineups::RVoslinOptions(), nullptr); }},
    {"editor-platoon-factors", [] { return std::make_unique<TPlatoonFactorDlg>(lineups::RPlatoonFactors(), nullptr); }},
    {"editor-roster-report", InEditor([](auto& disks, auto& window) { window.WMDspRptTeamRoster(disks.GetTeam()); })},
    {"editor-lineup-report", InEditor([](auto& disks, auto& window) { window.WMDspRptTeamLineup(disks.GetTeam()); })},
    {"editor-league-report", InEditor([](auto& disks, auto& window) { window.WMDspRptCompRoster(disks.GetLeague()); })},
    {"editor-status-report", InEditor([](auto& disks, auto& window) { window.WMDspRptTeamStatus(disks.GetTeam()); })},
    {"editor-injury-report", InEditor([](auto& disks, auto& window) { window.WMDspRptInjury(disks.GetLeague()); })},
    {"editor-player-report", InEditor([](TStarterDisks& disks, TPelsoniForm& window) {
       window.WMDspRptPlayer({disks.GetTeam(), GetLongNamedPlayer(disks, false)});
     })},
    {"editor-optimizer-count",
     [] {
       auto counter = std::make_unique<TVoslinCounter>(nullptr);
       while (!counter->isVisible()) counter->SetCounter(362880);
       return counter;
     }},
    {"editor-transfer-options", [] { return std::make_unique<TCopyPlayerDlg>(true); }},
    {"editor-new-list",
     OnDisks([](TStarterDisks& disks) { return new TPlayerSearchDlg({.Primary = 6}, disks.GetLeague()); })},
    {"editor-saved-lists", OnDisks([](TStarterDisks& disks) {
       for (const char* name : {"Left-handers", "Wonderful rooks"}) TDraftCDS(disks.GetLeague()).SaveList(name);
       return new TChooseListDlg(disks.GetStarter(), false);
     })},
    {"editor-player",
     OnDisks([](TStarterDisks& disks) { return new TEditPlayerDlg(GetLongNamedPlayer(disks, true), disks.Settings); })},
    {"editor-card", OnDisks([](TStarterDisks& disks) {
       storage::RPlayerRecord card = GetLongNamedPlayer(disks, false).GetRecord();
       card.CardResults[0] = 0;
       return new TdlgCardEdit(card);
     })},
    {"editor-batting", OfSeason<TDlgBatStats>(false)},
    {"editor-pitching", OfSeason<TDlgPitStats>(true)},
    {"editor-fielding", OfSeason<TDlgFieldStats>(false)},
    {"editor-recorded-names",
     [] {
       return std::make_unique<TSoundBitesDlg>(TRecordedNames::LastNames,
                                               std::vector<std::string>{"de la cruz", "mccarthy", "young"});
     }},
};

}  // namespace
