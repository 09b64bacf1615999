// Commands that take something from the user for good.

#include "league/app/players/PlayerStatusList.h"
#include "storage/season/InjuryFile.h"
#include "tests/league/app/LeagueWindow.h"

namespace league {
namespace {

class Losses : public LeagueWindow {
protected:
  // A season with a doubleheader on its third day, boxscores, and an exhibition game that has no day yet.
  Losses() {
    Sample.emplace(2);
    Sample->SaveExhibitionGames(1);
    Home = GetSchedule().GetGames(2).front()->Home.Team;
    GetSchedule().SetGameKind(Home, 2, storage::TGameKind::DoubleHeader);
    Sample->GetOrganization().GetFiles().Write("T00001BX.001", {1, 2, 3});  // from another owner
    SaveDataDisk(Sample->GetOrganization().GetDataDisk());
    Restart();
  }

  // The disk's files after everything was saved that waits for it.
  std::map<std::string, platform::TBytes> SaveAndRead() {
    EXPECT_TRUE(Sample->Program->State.Save());
    std::map<std::string, platform::TBytes> files;
    const auto folder = Sample->GetOrganization().GetDataDisk().GetFolder();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.is_regular_file()) files[entry.path().string()] = platform::GetDisk().Read(entry.path());
    }
    return files;
  }

  // With a pitcher whom the user finds ready for more batters than his card says.
  void RateAPitcher() {
    BeginInjuryManagement();
    storage::TAPMManager& manager = *GetSchedule().GetAPMManager();
    const auto& players = Sample->GetOrganization().GetDataDisk().GetPlayers();
    const auto& pitcher = **std::ranges::find_if(players, [](const auto& player) { return player->IsPitcher(); });
    storage::TPlayerAPMStatus status = manager.GetPlayerStatus(pitcher, storage::TAimRecordKind::Current);
    ++status.BattersLimit;
    manager.SaveStatus(status);
  }

  void BeginInjuryManagement() {
    storage::RSeasonSettings settings = GetSchedule().GetSeasonSettings();
    settings.InjuryRules = storage::TInjuryRules::AllInjuries;
    GetSchedule().SetSeasonSettings(settings);
    GetSchedule().GetAPMManager()->SaveStatus(
        {.Player = Sample->GetTeam().GetRoster().front(), .Kind = storage::TAimRecordKind::Current});
  }

  storage::TComponentId Home;
};

// No, Esc and a hasty Return leave every file as it was.
TEST_F(Losses, NeedAYes) {
  using enum TCommand;
  using TSteps = std::vector<TDialogSteps::TStep>;
  const auto endInjuryManagement = [](QWidget& dialog) {
    FindButton(dialog, "No AIM Fatigue or Injuries").click();
    FindButton(dialog, "OK").click();
  };
  const auto beginInjuryManagement = [](QWidget& dialog) {
    FindButton(dialog, "Fatigue Only").click();
    FindButton(dialog, "OK").click();
  };
  const auto changeDurability = [](QWidget& dialog) {
    FindButton(dialog, "19th Century").click();
    FindButton(dialog, "OK").click();
  };
  const struct {
    TCommand Command;
    std::vector<const char*> Named;  // by the question
    std::function<void()> Prepare = [] {};
    TSteps Before = {}, AfterNo = {};
  } cases[] = {
      {DeleteUnscheduledGames,
       {"All data will be lost", "Games: 1"},
       [&] { Window->findChildren<QListWidget*>().at(0)->item(0)->setSelected(true); }},
      {DeleteGame, {"Both games", " at ", "Halcyon"}, [&] { FocusOn(Home, 2); }},
      {AIMRules,
       {"Max. Readiness Rating", "will lose: 1"},
       [&] { RateAPitcher(); },
       {changeDurability},
       {Click("Cancel")}},
      {AIMRules,
       {"fatigue", "injuries", "disabled lists"},
       [&] { BeginInjuryManagement(); },
       {endInjuryManagement},
       {Click("Cancel")}},
      {AIMRules,
       {"damaged", "PLYRAPM.DAT", "changed ratings"},
       [&] {
         Sample->GetOrganization().GetFiles().Write("PLYRAPM.DAT", {1, 2, 3});
       },
       {beginInjuryManagement},
       {Click("Cancel")}},
      {ManagerForAll, {"different managers"}, [] {}, {Click("OK")}},
      {DeleteLeagueBoxscores, {"All League Play boxscores", "Games: 1", "played again"}},
      {DeleteBoxscores, {"All boxscores"}},
      {DeleteUnplayedGames, {"All unplayed games", "Halcyon"}},
      {ResetStatistics, {"All statistics", "unscheduled games", "League Play boxscores", "Halcyon"}},
      {InitializeSchedule, {"All rules", "lineups", "unscheduled games", "Halcyon"}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.Named[0]);
    c.Prepare();
    const auto before = SaveAndRead();
    const auto answer = [&](Qt::Key key) {
      TSteps steps = c.Before;
      steps.emplace_back([&, key](QWidget& box) {
        const QString text = box.property("text").toString();
        for (const char* word : c.Named) EXPECT_TRUE(text.contains(word)) << qPrintable(text);
        QTest::keyClick(&box, key);
        while (box.isVisible()) QApplication::processEvents();  // a letter presses its button for a moment
      });
      if (key != Qt::Key_Y) steps.insert(steps.end(), c.AfterNo.begin(), c.AfterNo.end());
      ASSERT_TRUE(Window->IsCommandValid(c.Command));
      const TDialogSteps user(steps);
      Window->RunCommand(c.Command);
    };
    for (const Qt::Key key : {Qt::Key_N, Qt::Key_Escape, Qt::Key_Return}) {
      answer(key);
      EXPECT_TRUE(SaveAndRead() == before) << "key " << key;
    }
    answer(Qt::Key_Y);
    EXPECT_FALSE(SaveAndRead() == before);
  }
}

// Play and the next day save what is pending, but until then a deletion can be taken back.
TEST_F(Losses, AreSavedByPlayOnlyWhenTheUserKnows) {
  using enum TCommand;
  constexpr char Names[] = "Both games of the doubleheader";
  const auto getOffer = [&] {
    const auto list = Sample->Program->Play.OfferGames(platform::TConnectionId{1}, storage::TGameControl::Automatic);
    return list ? list->Games.size() : 0;
  };
  FocusOn(Home, 2);
  Run(DeleteGame, {Read(Names, "Yes")});
  EXPECT_EQ(getOffer(), 0u) << "to a game program that the user started by himself";
  Run(PlayBackground, {Read(Names, "No")});
  GetSchedule().SetCurrentDay(0);
  Run(NextIncompleteDay, {Click("OK"), Read(Names, "No")});
  Run(NextDay, {Read(Names, "No")});
  EXPECT_EQ(GetSchedule().GetCurrentDay(), 0);
  storage::TDataDisk saved(platform::GetDataFolder(), "Halcyon");
  EXPECT_TRUE(saved.GetOrganizations().at(0)->GetSchedule().GetTeamGame(Home, 2));

  Run(NextDay, {Read(Names, "Yes")});
  Run(NextDay);
  EXPECT_EQ(GetSchedule().GetCurrentDay(), 2);
  EXPECT_GT(getOffer(), 0u);
}

// Changes that the user may regret aren't saved along with something else.
TEST_F(Losses, WhatWaitsForASaveGoesOnWaiting) {
  BeginInjuryManagement();
  SaveAndRead();
  const int games = GetSchedule().CountRemainingGames();
  Run(TCommand::DeleteUnplayedGames, {Read("WILL BE DELETED", "Yes")});
  const storage::TPlayerId player = Sample->GetTeam().GetRoster().front();
  TPlayerStatusList list(GetSchedule(), storage::TAimRecordKind::Current, &Sample->GetTeam());
  const auto found = std::ranges::find(list.GetElements(), player, [](const auto& e) { return e.Player->GetId(); });
  storage::TPlayerAPMStatus status = found->Status;
  status.Restriction = storage::TRestriction::FifteenDayList;
  status.RestrictionLength = 20;
  status.RestrictionEnd = 30;
  list.Change(static_cast<std::size_t>(found - list.GetElements().begin()), status);
  list.Save();
  Run(TCommand::DeleteBoxscores, {Read("All boxscores", "Yes")});
  EXPECT_TRUE(Sample->Program->State.IsModified());

  Restart();
  EXPECT_EQ(GetSchedule().CountRemainingGames(), games);
  EXPECT_FALSE(Sample->Program->State.IsModified());
  EXPECT_FALSE(BoxscoreFilesExist(Sample->GetOrganization(), storage::StandardBoxscores));
  EXPECT_EQ(GetInjuries(Sample->GetOrganization()).size(), 1u);
  const auto& card = *Sample->GetOrganization().GetDataDisk().GetPlayerById(player);
  EXPECT_EQ(GetSchedule().GetAPMManager()->GetPlayerStatus(card, storage::TAimRecordKind::Current), status);
}

}  // namespace
}  // namespace league
