#include <QTimer>

#include "dialogs/pickers/DlgInstallDataDisk.h"
#include "game/dialogs/DlgSelectBBGameTeams.h"
#include "game/dialogs/DlgSelectLeagueGame.h"
#include "storage/season/Schedule.h"
#include "tests/support/TestLeague.h"
#include "tools/shots/Shots.h"

namespace {

using namespace dialogs;
using namespace game;

// An installation with a league of long names, for as long as a picture takes.
struct TSampleDisks {
  TSampleDisks() {
    Settings.WriteString("Data Disks", "32768", "0,,The Season of the Long Names,U-LONG,0");
    storage::TDataDisk disk(Settings.GetDataFolder(), "U-LONG");
    support::FillWithLeague(disk, 12, 0);
    storage::TOrganization& league = *disk.GetOrganizations().front();
    for (const auto& team : league.GetTeams()) {
      const int number = ToInt(team->GetId()) % 7;
      team->SetNames(number == 3 ? "Thunderbirds of" : "", number == 3 ? "Wilhelmina Harbor" : "", "");
      team->SetWinsLosses(60 + number * 11, 100 - number * 9);
    }
    storage::SaveDataDisk(disk);
    Disks.emplace(Settings);
  }

  support::TTestHome Home;
  storage::TBaseballProfile Settings;
  std::optional<storage::TDataDiskCollection> Disks;
};

template <class TPicker>
std::unique_ptr<TPicker> MakePicker() {
  const auto sample = std::make_shared<TSampleDisks>();
  auto picker = std::make_unique<TPicker>(*sample->Disks, sample->Settings);
  picker->SetOrganization(sample->Disks->GetDataDiskList()[0]->GetOrganizations()[0].get());
  KeepWith(*picker, sample);
  return picker;
}

const TShot Teams("select-teams", [] {
  auto picker = MakePicker<TDlgSelectBBGameTeamsForm>();
  auto* list = picker->findChild<TStandingsList*>();
  QTimer::singleShot(0, list, [list] { list->setCurrentItem(list->itemBelow(list->itemBelow(list->currentItem()))); });
  return picker;
});

const TShot Install("install-data-disk", [] {
  const auto sample = std::make_shared<TSampleDisks>();
  for (const char* name : {"YEAR.DAT", "PLAYERS.S98", "NSTAT.S98", "PSTAT.S98"}) {
    sample->Home.Put(std::string("Data/Season Disks/Season of 1998/") + name, "1998");
  }
  auto dialog = std::make_unique<TDlgInstallDataDiskForm>(*sample->Disks, sample->Settings);
  dialog->SelectFolder(sample->Home / "Data/Season Disks/Season of 1998");
  KeepWith(*dialog, sample);
  return dialog;
});
const TShot LeagueGame("select-league-game", [] {
  const TSampleDisks sample;
  storage::TOrganization& league = *sample.Disks->GetDataDiskList()[0]->GetOrganizations()[0];
  storage::TGameListCollection games;
  for (std::size_t i = 0; i < league.GetTeams().size(); i += 2) {
    games.Games.push_back({.HomeTeam = league.GetTeams()[i]->GetId(),
                           .VisitingTeam = league.GetTeams()[i + 1]->GetId(),
                           .Date = {28, 9, 2026},
                           .Kind = storage::TGameKind(i % 4)});
  }
  return std::make_unique<TDlgSelectLeagueGameForm>(games, &league);
});

}  // namespace
