#include "league/app/transfer/DlgCommissionerBox.h"
#include "league/app/transfer/DlgCommissionerOptions.h"
#include "league/app/transfer/DlgFranchiseOption.h"
#include "league/app/transfer/DlgLeaguePlayOrg.h"
#include "league/app/transfer/DlgLeagueTransfer.h"
#include "tests/league/season/LeagueHome.h"
#include "tools/shots/Shots.h"

namespace {

// In a league in which that many owners have played their first series.
template <class TMake>
TShot::TCreate WithOwners(std::size_t owners, TMake make) {
  return [=] {
    const auto home = std::make_shared<season::TLeagueHome>();
    home->SetUpLeaguePlay();
    for (std::size_t i = 0; i < owners; ++i) home->PlaySeries(home->GetHomeTeam(i));
    std::unique_ptr<QWidget> dialog = make(*home);
    KeepWith(*dialog, home);
    return dialog;
  };
}

template <class TDialog>
std::unique_ptr<QWidget> MakeCommissionersDialog(season::TLeagueHome& home) {
  return std::make_unique<TDialog>(home.GetOrganization(), season::RLeagTransBuffer{.AllFiles = home.GetBox().empty()});
}

template <class TDialog>
std::unique_ptr<QWidget> MakeOwnersDialog(season::TLeagueHome& home) {
  return std::make_unique<TDialog>(home.GetOrganization(), season::RTeamTransBuffer{.Teams = {home.GetHomeTeam(0)}});
}

std::unique_ptr<QWidget> MakeCommissionersBox(season::TLeagueHome& home) {
  return std::make_unique<league::TCommissionerDlg>(home.GetSchedule(), [](const season::TLeagueHeader&) {});
}

const TShot TransferShots[] = {
    {"backup-organization", WithOwners(0, MakeCommissionersDialog<league::TLeagTransDlg>)},
    {"organization-disk", [] { return std::make_unique<league::TLeagueDDDialog>(); }},
    {"commissioner-options", WithOwners(1, MakeCommissionersDialog<league::TCommissionerOptionsDlg>)},
    {"commissioner-file", WithOwners(0, MakeCommissionersDialog<league::TCommissionerFileCreateDlg>)},
    {"franchise-options", WithOwners(0, MakeOwnersDialog<league::TFranchiseOptionsDlg>)},
    {"franchise-file", WithOwners(0, MakeOwnersDialog<league::TDlgFranchiseFile>)},
    {"commissioners-box", WithOwners(2, MakeCommissionersBox)},
    {"commissioners-box-empty", WithOwners(0, MakeCommissionersBox)}};

}  // namespace
