#include <gmock/gmock.h>
#include <set>

#include "editor/drafts/DraftTexts.h"
#include "editor/drafts/PersonsTurn.h"
#include "editor/drafts/PickEdits.h"
#include "editor/scouts/DRScoutPlayers.h"
#include "tests/editor/SampleDraft.h"

namespace editor {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Draft : testing::Test, TStarterDisks, TTestUser {
  // Its teams are drafted by hand.
  void MakeLeague(int teams, std::size_t players) {
    League = &MakeDraftLeague(*this, teams, players);
    EnterAllTeams(*League, nullptr);
  }

  const tUserGM& GetDefaultGM() const { return *Profiles.GetGMProfiles().Find(0); }
  TTeam& Team(char letter) const { return *League->GetTeams().at(static_cast<std::size_t>(letter - 'A')); }
  const TPlayer& Player(int id) const { return *League->GetDataDisk().GetPlayerById(TPlayerId(id)); }
  TDraftChoices Read(TDraftKind kind = TDraftKind::Player) const { return ReadSavedDraft(*League, kind); }

  void GivePlayers(char team, int first, int count) const {
    for (int id = first; id < first + count; ++id) Team(team).AddPlayer(TPlayerId(id));
  }

  std::vector<int> GetRoster(char team) const {
    std::vector<int> ids;
    for (const TPlayerId id : Team(team).GetRoster()) ids.push_back(ToInt(id));
    return ids;
  }

  std::string GetOwners() const {
    std::string owners;
    for (const tDraftChoice& choice : Read()) owners += League->FindTeam(choice.Team)->GetCity();
    return owners;
  }

  std::string GetText(TDraftKind kind = TDraftKind::Player) const {
    const platform::TBytes bytes = League->GetFiles().Read(GetDraftFileName(kind)).value();
    return {bytes.begin(), bytes.end()};
  }

  void Take(TDraft& draft, int player) {
    draft.BeginPersonsTurn();
    TPersonsTurn(draft, Editing).Take(Player(player));
  }

  void Cut(TDraft& draft, const TPlayer& player) {
    draft.BeginPersonsTurn();
    TRosterMoves(Editing, TDraftKind::Waiver).Release(*draft.GetTeam(), player);
  }

  static void LetTimeRunOut(TDraft& draft) {
    draft.BeginPersonsTurn();
    for (int second = 0; second < 60; ++second) {
      draft.ActAtTimeLimit();
      draft.CountSecond();
    }
    ASSERT_TRUE(draft.IsPersonsTurn());
    draft.ActAtTimeLimit();
    draft.ActAtTimeLimit();
  }

  TProfiles Profiles{platform::GetDataFolder()};
  RDrafting Drafting{Changes, Profiles};
  TOrganization* League = &GetLeague();
};

TEST_F(Draft, OrdersItsPicksByTheRules) {
  MakeLeague(3, 78);
  GivePlayers('A', 1, 25);
  GivePlayers('B', 26, 26);
  GivePlayers('C', 52, 23);
  using enum TDraftLength;
  const std::pair<RDraftRules, const char*> cases[] = {
      {{.Rounds = 2}, "ABCABC"},
      {{.Type = TDraftType::Serpentine, .Rounds = 2}, "ABCCBA"},
      {{.RosterLimit = 26, .Length = RosterLimit}, "ACCC"},
      {{.Type = TDraftType::Serpentine, .RosterLimit = 27, .Length = RosterLimit}, "ABCCACC"},
      {{.RosterLimit = 23, .Length = RosterLimit}, ""},
      {{.Type = TDraftType::Serpentine, .Length = AllPlayers}, "ABCC"},
  };
  for (const auto& [rules, owners] : cases) {
    InitializeDraft(*League, rules);
    EXPECT_EQ(GetOwners(), owners);
  }
  SetDraftPosition(Team('A'), TDraftKind::Player, 7);
  SetDraftPosition(Team('B'), TDraftKind::Player, 0);
  InitializeDraft(*League, {.Rounds = 2});
  EXPECT_EQ(GetOwners(), "CACA");
}

TEST_F(Draft, OfAllPlayersHasAHundredRoundsAtMost) {
  MakeLeague(4, 1000);
  InitializeDraft(*League, {.Length = TDraftLength::AllPlayers});
  EXPECT_EQ(Read().size(), 400u);
}

TEST_F(Draft, BringsStoredRulesIntoRangeAndKeepsReservedBytes) {
  storage::RComponentRecord record = League->GetRecord();
  record.HasDraftRules = record.HasWaiverRules = true;
  record.DraftRules.fill(231);
  League->SetRecord(record);
  SetDraftRules(*League, GetDraftRules(*League));
  EXPECT_THAT(League->GetRecord().DraftRules, ElementsAre(0, 100, 231, 100, 231, 0, 0, 0, 60, 231, 231, 231, 231, 231));
  SetWaiverRules(*League, GetWaiverRules(*League));
  EXPECT_THAT(League->GetRecord().WaiverRules, ElementsAre(0, 9, 1, 0, 1, 0));
}

TEST_F(Draft, GivesEveryTeamAPlayableAndFairRoster) {
  for (const TGMType type : {TGMType::Professional, TGMType::AAA, TGMType::AA}) {
    PrepareWholeDraft(*League, *Profiles.GetGMProfiles().Find(Profiles.GetGMProfiles().Store("Ours", {.Type = type})));
    TPlayerDraft draft(*League, Drafting);
    PlayComputersTurns(draft);
    EXPECT_EQ(draft.GetEnd(), TDraftEnd::Completed);

    std::set<const TPlayer*> drafted;
    std::set<double> sums;
    for (const auto& team : League->GetTeams()) {
      std::array<int, 10> men{};
      double sum = 0;
      for (const TPlayer* player : team->GetRosterPlayers()) {
        drafted.insert(player);
        ++men.at(static_cast<std::size_t>(player->GetSeasonPositionGroup()));
        sum += TScoutRating(Profiles.GetScout(0), 162).Rate(*player);
      }
      sums.insert(sum);
      constexpr int Least[] = {0, 4, 2, 1, 1, 1, 1, 3, 3};
      for (std::size_t group = storage::group::StartingPitcher; group <= storage::group::ReliefPitcher; ++group) {
        EXPECT_GE(men[group], Least[group]) << team->GetName() << ", group " << group << ", type " << int(type);
      }
    }
    EXPECT_EQ(drafted.size(), 400u);
    EXPECT_LT(*sums.rbegin(), *sums.begin() * 1.1);
  }
}

TEST_F(Draft, IsTheSameForTheSameSeedWhateverListsHaveRated) {
  MakeLeague(4, 200);
  EnterAllTeams(*League, Profiles.GetGMProfiles().Find(Profiles.GetGMProfiles().Store("A", {.Type = TGMType::AAA})));
  InitializeDraft(*League, {.Rounds = 5});
  const auto run = [&](std::uint32_t seed) {
    TPlayerDraft draft(*League, {Changes, Profiles, seed});
    PlayComputersTurns(draft);
    draft.ThrowAway();
    return draft.GetChoices();
  };
  const TDraftChoices first = run(1);
  RatePlayersWithScout(GetOwn(), {tUserScout{.Settings = {.Average = 0, .Slugging = 0, .EarnedRuns = 0}}, 162});
  EXPECT_EQ(run(1), first);
  EXPECT_NE(run(2), first);
}

TEST_F(Draft, StallsNeitherWithoutCatchersNorWithAFullRosterNorWhenThePoolRunsOut) {
  MakeLeague(3, 130);
  EnterAllTeams(*League, &GetDefaultGM());
  for (const auto& player : GetOwn().GetPlayers()) {
    if (player->GetPositionGroup() == storage::group::Catcher) Team('B').AddPlayer(player->GetId());
  }
  for (const auto& player : GetOwn().GetPlayers()) Team('B').AddPlayer(player->GetId());
  InitializeDraft(*League, {.Rounds = 20});
  TPlayerDraft draft(*League, Drafting);
  PlayComputersTurns(draft);
  EXPECT_EQ(draft.GetEnd(), TDraftEnd::AllDrafted);
  EXPECT_EQ(Team('A').GetRoster().size(), 15u);
  EXPECT_EQ(Team('C').GetRoster().size(), 15u);
  EXPECT_EQ(DescribePick(*League, Read()[1]), "B Nine has passed on drafting a player.");
}

TEST_F(Draft, KeepsItsFileInStepWithEveryKindOfPick) {
  MakeLeague(3, 30);
  AssignGM(Team('C'), &GetDefaultGM());
  InitializeDraft(*League, {.Rounds = 3});
  TPickTrades trades(*League);
  trades.Trade(1, Team('A'));
  trades.Void(4);
  trades.Apply(Changes);

  TPlayerDraft draft(*League, Drafting);
  Take(draft, 30);
  draft.BeginPersonsTurn();
  draft.PickFuturePlayer("Smith, John");
  const int taken = ToInt(draft.PlayComputersTurn().at(0).Player);
  draft.BeginPersonsTurn();
  draft.Pass();
  draft.Pass();  // the turn is over
  EXPECT_EQ(GetText(), "2\r\n4\r\n30,1,1,1,0,0,-1,1,,0\r\n0,1,1,2,0,0,2,1,(Smith John),0\r\n" + std::to_string(taken) +
                           ",3,1,3,0,1,-1,1,,0\r\n0,1,2,4,0,0,-1,1,,0\r\n0,3,2,6,0,0,-1,0,,0\r\n"
                           "0,1,3,7,0,0,-1,0,,0\r\n0,2,3,8,0,0,-1,0,,0\r\n0,3,3,9,0,0,-1,0,,0\r\n");
  EXPECT_EQ(Read(), draft.GetChoices());
}

TEST_F(Draft, GoesOnAtTheFirstOpenPickAndRefusesADamagedFile) {
  MakeLeague(2, 10);
  const auto put = [&](std::string_view text) { League->GetFiles().Write("DRAFT.ORG", platform::ToBytes(text)); };
  put("1\n3\n1,-1,1,1,0,0,1,1,,0\n999,1,1,2,0,0,77,0,,1\n0,9,2,3,0,0,-1,0\n0,2,2,4,0,0,-1,x\n");
  const TPlayerDraft draft(*League, Drafting);
  EXPECT_EQ(draft.GetTeam(), &Team('B'));
  EXPECT_EQ(draft.GetRound(), 2);
  EXPECT_EQ(Read().front(), (tDraftChoice{.Team = Team('A').GetId(), .Round = 1, .Pick = 2, .Made = true}));

  for (const char* text : {"garbage", "1\r\n0\r\n0,1,1,1,0,0", "1\r\n0\r\n0,1,101,1,0,0,-1,0,,0",
                           "1\r\n0\r\n0,1,0,1,0,0,-1,0,,0", "1\r\n0\r\n0,1x,1,1,0,0,-1,0,,0"}) {
    put(text);
    EXPECT_THAT([&] { Read(); }, testing::ThrowsMessage<platform::EFileError>(HasSubstr("DRAFT.ORG"))) << text;
  }
}

TEST_F(Draft, ActsOnceAtTheTimeLimit) {
  MakeLeague(2, 30);
  InitializeDraft(*League, {.TimeLimit = TTimeLimit::Pass, .Minutes = 1});
  TPlayerDraft draft(*League, Drafting);
  LetTimeRunOut(draft);
  SetDraftRules(*League, {.TimeLimit = TTimeLimit::DefaultPlayer, .Minutes = 1});
  LetTimeRunOut(draft);
  EXPECT_EQ(FindOpenPick(Read()), 2u);
  EXPECT_THAT(GetRoster('A'), IsEmpty());
  EXPECT_THAT(GetRoster('B'), ElementsAre(ToInt(Read()[1].Player)));
  EXPECT_EQ(DescribeTimeLeft(45) + DescribeTimeLeft(899), " Time Left = 0:45 sec Time Left = 14:59");
}

TEST_F(Draft, ThrowsAwayOnlyWhatWasPickedSinceItBegan) {
  MakeLeague(2, 10);
  InitializeDraft(*League, {.Rounds = 3});
  TPlayerDraft earlier(*League, Drafting);
  Take(earlier, 1);
  earlier.Cancel();
  TRosterMoves(Editing).Acquire(Team('B'), Player(1), &Team('A'));
  const std::string before = GetText();

  TPlayerDraft draft(*League, Drafting);
  Take(draft, 2);
  Take(draft, 3);
  TRosterMoves(Editing).Acquire(Team('A'), Player(2), &Team('B'));
  TRosterMoves(Editing).Acquire(Team('A'), Player(4));
  draft.Cancel();
  draft.ThrowAway();
  EXPECT_THAT(GetRoster('A'), ElementsAre(4));
  EXPECT_THAT(GetRoster('B'), ElementsAre(1));
  EXPECT_EQ(GetText(), before);
}

TEST_F(Draft, MovesPlayersWithTradedAndEditedPicksAtTheNextSave) {
  MakeLeague(3, 110);
  InitializeDraft(*League, {.Rounds = 1});
  TPlayerDraft draft(*League, Drafting);
  for (int player = 1; player <= 3; ++player) Take(draft, player);
  storage::SaveDataDisk(GetOwn());
  const auto saved = Home.GetContent();

  TPickTrades trades(*League);
  trades.Trade(0, Team('C'));
  trades.Trade(0, Team('B'));
  trades.Void(2);
  trades.Apply(Changes);
  EXPECT_EQ(GetOwners(), "BB");
  EXPECT_EQ(Read()[0].OriginalTeam, Team('A').GetId());
  EXPECT_THAT(GetRoster('C'), ElementsAre(3));

  TPickEdits edits(*League);
  edits.Replace(0, Player(5));
  edits.Replace(1, Player(1));
  edits.Apply(Changes);
  EXPECT_THAT(GetRoster('A'), IsEmpty());
  EXPECT_THAT(GetRoster('B'), ElementsAre(1, 5));
  EXPECT_TRUE(Home.GetContent() == saved);

  GivePlayers('A', 10, 100);
  TPickTrades tooMany(*League);
  tooMany.Trade(0, Team('A'));
  EXPECT_THROW(tooMany.Apply(Changes), std::runtime_error);
  EXPECT_THAT(GetRoster('B'), ElementsAre(1, 5));
}

TEST_F(Draft, RunsTheThreeWaiverStagesInARow) {
  MakeLeague(2, 60);
  GivePlayers('A', 1, 11);
  GivePlayers('B', 21, 6);
  AssignGM(Team('B'), &GetDefaultGM());

  SetWaiverRules(*League, {.Type = TWaiverType::CutOnly, .RosterLimit = 9});
  TWaiverDraft cuts(*League, Drafting);
  Cut(cuts, Player(1));
  Take(cuts, 1);
  EXPECT_EQ(Heard.back(), "This is a Waiver Cut round with no player drafting");
  EXPECT_FALSE(TPersonsTurn(cuts, Editing).MayLeave());
  Cut(cuts, Player(2));
  EXPECT_TRUE(TPersonsTurn(cuts, Editing).MayLeave());
  cuts.EndTurn();
  EXPECT_FALSE(cuts.IsComputersTurn());
  cuts.EndTurn();
  EXPECT_EQ(cuts.GetEnd(), TDraftEnd::Completed);

  SetWaiverRules(*League, {.Type = TWaiverType::FromWaiverList, .RosterLimit = 9, .Picks = 4});
  TWaiverDraft claims(*League, Drafting);
  claims.EndTurn();
  claims.PlayComputersTurn();
  EXPECT_THAT(GetRoster('B'), ElementsAre(1, 2, 21, 22, 23, 24, 25, 26));

  SetWaiverRules(*League, {.Type = TWaiverType::FromAvailable, .RosterLimit = 9, .Picks = 2});
  TWaiverDraft signings(*League, Drafting);
  Take(signings, 40);
  signings.Pass();
  Take(signings, 41);
  EXPECT_EQ(Heard.back(), "The allowed number of Waiver Draft choices has already been made");
  signings.EndTurn();
  EXPECT_EQ(signings.PlayComputersTurn().size(), 1u);

  std::vector<std::pair<int, int>> stagesAndPicks;
  for (const tDraftChoice& entry : Read(TDraftKind::Waiver)) stagesAndPicks.emplace_back(entry.Round, entry.Pick);
  EXPECT_EQ(stagesAndPicks, (decltype(stagesAndPicks){{1, 0}, {1, 0}, {2, 1}, {2, 2}, {3, 1}, {3, 2}, {3, 3}}));
  EXPECT_THAT(GetText(TDraftKind::Waiver), testing::StartsWith("3\r\n3\r\n1,1,1,0,0,0,-1,1,,1\r\n"));
}

TEST_F(Draft, GivesCutPlayersTheirTeamAndLineupSlotsBack) {
  EnterAllTeams(*League, nullptr);
  SetWaiverRules(*League, {.Type = TWaiverType::FromWaiverList});
  TTeam& team = GetTeam();
  team.EditLineups().FindSymbol(team.GetLineups().front().GetName())->SetRunValue(4.5);
  team.GetPartner()->SetLineups({});
  storage::SaveDataDisk(GetStarter());
  const auto before = Home.GetContent();
  const auto getBatter = [&](int slot) { return ToInt(team.GetLineups().front().GetSlot(slot).Player); };
  const int takenBack = getBatter(1), lost = getBatter(2);

  TWaiverDraft draft(*League, Drafting);
  Cut(draft, Player(takenBack));
  Cut(draft, Player(lost));
  const TPlayer& farmhand = *team.GetPartner()->GetRosterPlayers().front();
  TRosterMoves(Editing, TDraftKind::Waiver).Promote(team, farmhand);
  TRosterMoves(Editing, TDraftKind::Waiver).SendDown(team, farmhand);
  EXPECT_EQ(draft.GetChoices().size(), 2u) << "A move between team and farm is no cut and no pick.";
  Take(draft, takenBack);
  draft.EndTurn();
  Take(draft, lost);
  storage::SaveDataDisk(GetStarter());
  draft.Cancel();
  draft.ThrowAway();
  storage::SaveDataDisk(GetStarter());
  EXPECT_TRUE(Home.GetContent() == before);
}

}  // namespace
}  // namespace editor
