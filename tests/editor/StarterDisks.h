#pragma once

#include <optional>
#include <string>
#include <vector>

#include "editor/leagues/Editing.h"
#include "storage/disks/DataDisks.h"
#include "tests/support/TestLeague.h"

namespace editor {

// An installation of its own with the starter disk, and an empty disk of the user's.
struct TStarterDisks {
  TStarterDisks() {
    std::filesystem::copy(INSTALLATION "/Halcyon.WDD", platform::GetDataFolder() / "Halcyon.WDD",
                          std::filesystem::copy_options::recursive);
    Settings.WriteString("Data Disks", "32768", "0,,Halcyon Baseball Union,Halcyon,0");
    Restart();
    Disks->CreateUserDataDisk("Mine", "My own");
  }

  void Restart() { Disks.emplace(Settings); }  // what isn't saved is gone

  TDataDisk& GetStarter() { return *Disks->FindDataDisk("Halcyon"); }
  TDataDisk& GetOwn() { return *Disks->FindDataDisk("Mine"); }
  TOrganization& GetLeague() { return *GetStarter().GetOrganizations().front(); }
  TTeam& GetTeam(std::size_t place = 0) { return *GetLeague().GetTeams().at(place); }

  // Adds copies of the starter disk's players under other names.
  void FillDisk(TDataDisk& disk, std::size_t count = TDataDisk::PlayerLimit) {
    const std::size_t originals = GetStarter().GetPlayers().size();
    for (std::size_t number = disk.GetPlayers().size(); number < count; ++number) {
      const TPlayer& original = *GetStarter().GetPlayers()[number % originals];
      storage::RPlayerRecord card = original.GetRecord();
      card.FirstName = GetStarter().GetPlayers()[number / 7 % originals]->GetRecord().FirstName;
      card.OriginDisk = 7;
      card.OriginPlayer = TPlayerId(number + 1);
      disk.AddPlayer(card, std::make_shared<storage::TSeasonStats>(*original.GetSeasonStats()));
    }
  }

  support::TTestHome Home;
  storage::TBaseballProfile Settings;
  std::optional<storage::TDataDiskCollection> Disks;
};

// Says yes to everything unless told otherwise, and remembers what was said.
struct TTestUser : TEditorUser {
  void Notify(platform::TNoticeKind, std::string_view, std::string_view text) override { Heard.emplace_back(text); }
  bool Ask(std::string_view, std::string_view question) override {
    Heard.emplace_back(question);
    return Agrees;
  }
  bool AskOrCancel(std::string_view caption, std::string_view question) override { return Ask(caption, question); }
  std::optional<std::string> AskNameExtension(const std::string&) override { return Extension; }
  TBBComponent* ChooseTarget(const std::string&, const std::vector<TBBComponent*>& targets) override {
    return targets.back();
  }

  bool Agrees = true;
  std::optional<std::string> Extension = "";
  std::vector<std::string> Heard;
  TChanges Changes;
  REditing Editing{*this, Changes};
};

}  // namespace editor
