#include <gmock/gmock.h>
#include <stdexcept>

#include "engine/game/Engine.h"
#include "storage/season/Boxscore.h"
#include "tests/engine/TestGame.h"
#include "tests/support/TestLeague.h"

namespace engine {
namespace {

using testing::ElementsAre;

constexpr TSide Visitors = TSide::Visitors, Home = TSide::Home;

// A game that a test can put into any situation.
class TStagedGame final : public TTestEngine {
public:
  explicit TStagedGame(bool usesDH = true) : TTestEngine(1, usesDH) { ExecuteCommand(TCommand::PlayGame); }

  void Stage(TGameState state, bool first, bool second, bool third, int outs = 0) {
    FGameState = state;
    FBases[1].Runner = first ? Batter(1) : NoPlayer;
    FBases[2].Runner = second ? Batter(2) : NoPlayer;
    FBases[3].Runner = third ? Batter(3) : NoPlayer;
    FStretch = GetBaseSituation() == TBaseSituation::FirstAndThird;
    FOuts = outs;
  }

  void ChangeRules(const std::function<void(storage::TRules&)>& change) { change(FRules); }
  void PlayUntilInning(int inning) {
    while (GetInning() < inning) PlayOneCommand();
  }
  void MakeCatcherThrowOutRunner() { FThrowsOut = true; }
  void FailOnNextPlay() { FFails = true; }

private:
  void RunPlay() override {
    if (FFails) throw std::runtime_error("No outcome.");
    PutOut(FThrowsOut ? 1 : 0);
    FPlay.PAComplete = !FThrowsOut;
  }

  bool FThrowsOut = false, FFails = false;
};

TEST(BaseSituation, HasAnotherNumberInTheTables) {
  using enum TBaseSituation;
  const struct {
    bool First, Second, Third;
    TBaseSituation Situation;
    int InTables;
  } cases[] = {{false, false, false, Empty, 0},        {false, false, true, Third, 3},
               {false, true, true, SecondAndThird, 6}, {true, true, true, Loaded, 7},
               {false, true, false, Second, 2},        {true, true, false, FirstAndSecond, 4},
               {true, false, false, First, 1},         {true, false, true, FirstAndThird, 5}};
  for (const auto& c : cases) {
    EXPECT_EQ(GetBaseSituation(c.First, c.Second, c.Third), c.Situation);
    EXPECT_EQ(GetTableSituation(c.Situation), c.InTables);
  }
}

TEST(Commands, DependOnTheSituation) {
  constexpr auto Defense = TGameState::DefenseDecides, Offense = TGameState::OffenseDecides;
  const struct {
    const char* Situation;
    TGameState State;
    bool First, Second, Third;
    int Outs;
    TCommand Command;
    bool Enabled;
  } cases[] = {
      {"steal from first", Offense, true, false, false, 0, TCommand::Steal, true},
      {"steal with the bases empty", Offense, false, false, false, 0, TCommand::Steal, false},
      {"the stretch with first and third", Defense, true, false, true, 0, TCommand::Stretch, false},
      {"the stretch with third", Defense, false, false, true, 0, TCommand::Stretch, true},
      {"hold a runner who isn't there", Defense, false, true, false, 0, TCommand::HoldRunner, false},
      {"the infield in with third empty", Defense, true, true, false, 0, TCommand::InfieldIn, false},
      {"the infield in", Defense, false, false, true, 0, TCommand::InfieldIn, true},
      {"a walk with the bases full", Defense, true, true, true, 0, TCommand::IntentionalWalk, false},
      {"a walk", Defense, false, true, true, 0, TCommand::IntentionalWalk, true},
      {"hit and run from second", Offense, true, true, false, 0, TCommand::HitAndRun, false},
      {"hit and run", Offense, true, false, true, 0, TCommand::HitAndRun, true},
      {"a bunt for a hit", Offense, false, false, false, 0, TCommand::Bunt, false},
      {"a sacrifice", Offense, true, false, false, 1, TCommand::Bunt, true},
      {"a sacrifice with two outs", Offense, true, false, false, 2, TCommand::Bunt, false},
      {"a swing before the pitch", Defense, false, false, false, 0, TCommand::HitAway, false},
      {"other teams in the middle of a game", Offense, false, false, false, 0, TCommand::SelectTeams, false},
  };
  TStagedGame game;
  for (const auto& c : cases) {
    game.Stage(c.State, c.First, c.Second, c.Third, c.Outs);
    EXPECT_EQ(game.GetCommandState(c.Command).Enabled, c.Enabled) << c.Situation;
  }
}

TEST(Commands, SayWhatTheyStandFor) {
  TStagedGame game;
  game.Stage(TGameState::DefenseDecides, true, false, false);
  const RCommandAnswer hold = game.GetCommandState(TCommand::HoldRunner);
  EXPECT_TRUE(hold.Enabled);
  EXPECT_EQ(hold.Meaning, TMeaning::Usual);
  game.ExecuteCommand(TCommand::HoldRunner);
  EXPECT_EQ(game.GetCommandState(TCommand::HoldRunner).Meaning, TMeaning::SwitchedOn);
  EXPECT_EQ(game.GetCommandState(TCommand::Rules).Meaning, TMeaning::DisplayOnly);
}

TEST(Commands, AskTheUserFirstWhereHeWantsIt) {
  TStagedGame game(false);
  storage::RSpeedOptions options;
  options.ConfirmPBats = true;
  game.SetSpeedOptions(options);
  game.ChangeRules([](storage::TRules& rules) { rules.SacrificeWithTwoOuts = true; });
  game.Notices.Answer = false;

  game.Stage(TGameState::DefenseDecides, true, false, false, 2);
  game.ExecuteCommand(TCommand::IntentionalWalk);
  EXPECT_EQ(game.GetState(), TGameState::DefenseDecides);
  game.ExecuteCommand(TCommand::Pitch);
  game.ExecuteCommand(TCommand::Bunt);
  EXPECT_EQ(game.GetState(), TGameState::OffenseDecides);
  game.ExecuteCommand(TCommand::CancelGame);
  EXPECT_TRUE(game.IsInProgress());
  EXPECT_THAT(game.Notices.Texts, ElementsAre("Do you wish an Intentional Walk?", "Do you wish to bunt with 2 outs?",
                                              "Game is still in progress. Do you wish to end it?"));
}

TEST(Commands, ThatFailEndTheGameAndNotTheProgram) {
  TStagedGame game;
  game.ChangeRules([](storage::TRules& rules) { rules.ExitDuringGame = false; });
  game.ExecuteCommand(TCommand::CancelGame);
  EXPECT_TRUE(game.IsInProgress());

  game.FailOnNextPlay();
  game.ExecuteCommand(TCommand::Pitch);
  EXPECT_THROW(game.ExecuteCommand(TCommand::HitAway), std::runtime_error);
  EXPECT_EQ(game.GetGameStatus(), TGameStatus::Cancelled);
  EXPECT_THAT(game.Notices.Texts, testing::IsEmpty());

  game.ExecuteCommand(TCommand::PlayGame);  // only clears the table
  EXPECT_EQ(game.GetState(), TGameState::BeforeGame);
  EXPECT_EQ(game.GetGameStatus(), TGameStatus::NotReady);
}

TEST(Game, TellsWhatHappensInOrder) {
  struct TLog final : TGameObserver {
    void Handle(const RGameEvent& event) override { Events.push_back(event.Kind); }
    std::vector<TGameEvent> Events;
  } log;
  TTestEngine game;
  game.SetObserver(&log);
  game.ExecuteCommand(TCommand::PlayGame);
  using enum TGameEvent;
  EXPECT_THAT(log.Events, ElementsAre(GameStarted, InningStarted, HalfInningStarted, CountChanged, OffenseChange,
                                      DefenseChange, DefenseChange, DefenseChange, BatterUp, CommandDone));
}

TEST(Game, GivesABatterHisTurnAgainWhenARunnerMadeTheLastOut) {
  TStagedGame game;
  game.PlayOneCommand();
  game.PlayOneCommand();
  ASSERT_EQ(game.GetBattingSlot(Visitors), 2);
  game.Stage(TGameState::DefenseDecides, true, false, false, 2);
  game.MakeCatcherThrowOutRunner();
  game.PlayOneCommand();
  game.PlayOneCommand();
  EXPECT_EQ(game.GetBattingSide(), Home);
  EXPECT_EQ(game.GetNextBattingSlot(Visitors), 2);
  EXPECT_EQ(game.GetInnings()[0].Visitors.LeftOnBase, 0);
}

TEST(Game, IsForfeitedByASideThatCannotGoOn) {
  TStagedGame game;
  TLineupCardForGame& home = game.EditLineupCard(Home);
  for (int i = 9; i < 25; ++i) {
    const auto player = static_cast<TRosterIndex>(i);
    if (home.IsOnBench(player)) home.EditStatus(player).Role = TRole::TakenOut;
  }
  home.SetPlayerStatus(Batter(0), TRole::Ejected, 0, 0, TPosition::None);
  EXPECT_FALSE(game.CannotContinue(Home));
  home.SetPlayerStatus(Batter(1), TRole::Injured, 12, 0, TPosition::None);
  game.PlayOn();
  EXPECT_EQ(game.GetGameStatus(), TGameStatus::EarlyForfeit);
  EXPECT_EQ(game.GetRunLead(Visitors), 9);
}

TEST(Pitcher, TiresInLateInningsAndRecoversHisGradeInCleanOnes) {
  TStagedGame game;
  TPlayerGameStatus& pitcher = game.EditLineupCard(Home).EditStatus(Pitcher(0));
  pitcher.EnduranceClass = 3;  // from the seventh inning on, and doubly from the ninth
  const struct { int Innings, Fatigue, Grade; } cases[] = {{6, 0, 12}, {7, 1, 17}, {8, 2, 20}, {9, 4, 20}};
  for (const auto& c : cases) {
    game.PlayUntilInning(c.Innings + 1);
    EXPECT_EQ(pitcher.Fatigue, c.Fatigue) << c.Innings;
    EXPECT_EQ(pitcher.RestingGrade, c.Grade) << c.Innings;
  }
}

TEST(Substitutions, KeepToTheRules) {
  TStagedGame game;
  TLineupCardForGame& home = game.EditLineupCard(Home);
  const auto canReplace = [&](int slot) {
    return home.GetDialogCommandState(LineupCommand::Announce, slot, Pitcher(2)).Enabled;
  };
  EXPECT_FALSE(canReplace(10)) << "The starter hasn't faced a batter.";
  game.PlayUntilInning(2);
  EXPECT_TRUE(canReplace(10));
  game.AssignSlotInGame(Home, 10, Pitcher(1), TPosition::Pitcher);
  EXPECT_FALSE(canReplace(10)) << "Nor has the reliever.";

  // A player who is out stays out, and the attempt leaves the card as it was.
  EXPECT_THROW(home.AssignSlot(10, Pitcher(0), TPosition::Pitcher), std::range_error);
  EXPECT_EQ(home.GetPositionPlayer(TPosition::Pitcher), Pitcher(1));
  ExpectConsistency(home);

  // The designated hitter of the start bats once, as long as the pitcher he was chosen against is there.
  game.Stage(TGameState::DefenseDecides, false, false, false);
  EXPECT_FALSE(home.IsActivePlayer(Batter(8)));
  game.AssignSlotInGame(Visitors, 10, Pitcher(1), TPosition::Pitcher);
  EXPECT_TRUE(home.IsActivePlayer(Batter(8)));
}

TEST(Substitutions, APitcherMayChangePlacesWithAFielder) {
  TStagedGame game;
  game.PlayUntilInning(2);
  const TLineupCardForGame& home = game.GetLineupCard(Home);
  const auto card = home.Clone();
  card->AssignSlot(9, Pitcher(0), TPosition::FirstBase);  // the designated hitter goes
  card->AssignSlot(2, Batter(1), TPosition::Pitcher);
  game.ApplyLineupCard(*card, Home);
  EXPECT_EQ(home.GetPositionPlayer(TPosition::FirstBase), Pitcher(0));
  EXPECT_EQ(home.GetPositionPlayer(TPosition::Pitcher), Batter(1));
}

TEST(InPlayDecision, IsOfferedToTheSideThatTheTableNames) {
  class TAskingGame final : public TTestEngine {
  public:
    using TTestEngine::TTestEngine;

  private:
    void RunPlay() override {
      FPABaseSituation = TBaseSituation::Loaded;
      FPlay.DecisionNumber = 11;  // throw to third or second, or hold the ball
      FGameState = TGameState::DefenseAnswers;
    }
    void RunPlayDecision() override {
      EXPECT_EQ(FPlay.DecisionChoice, 2);
      PutOut(0);
    }
  } game;
  for (const TCommand command : {TCommand::PlayGame, TCommand::Pitch, TCommand::HitAway}) game.ExecuteCommand(command);
  EXPECT_EQ(game.GetDecidingSide(), Home);
  EXPECT_TRUE(game.GetCommandState(TCommand::DefenseDefault).Enabled);
  EXPECT_EQ(game.GetCommandState(TCommand::DefenseButton1).Decision, (RDecisionOption{TPlayOption::Third, true}));
  EXPECT_EQ(game.GetCommandState(TCommand::DefenseButton1 + 1).Decision, (RDecisionOption{TPlayOption::Second, true}));
  EXPECT_EQ(game.GetCommandState(TCommand::DefenseButton1 + 2).Decision, (RDecisionOption{TPlayOption::Hold, true}));
  EXPECT_FALSE(game.GetCommandState(TCommand::DefenseButton1 + 3).Enabled);
  EXPECT_FALSE(game.GetCommandState(TCommand::OffenseDefault).Enabled);
  game.ExecuteCommand(TCommand::DefenseButton1 + 1);
  EXPECT_EQ(game.GetOuts(), 1);
}

TEST(Boxscore, TellsOfAGameBetweenTeamsOfALeague) {
  support::TTestHome home;
  storage::TDataDisk disk(platform::GetDataFolder(), "LEAGUE");
  support::FillWithLeague(disk, 2, 25);
  storage::TOrganization& league = *disk.GetOrganizations().front();
  league.SetRules(storage::TRules());
  const auto& teams = league.GetTeams();
  TStagedGame game;
  game.ExecuteCommand(TCommand::CancelGame);
  game.ExecuteCommand(TCommand::CancelGame);
  game.SetTeam(Visitors, teams[0].get(), nullptr, false);
  game.SetTeam(Home, teams[1].get(), nullptr, true);
  for (const TSide side : {Visitors, Home}) {
    game.EditLineupCard(side).LoadLineup(&game.GetLineupCard(side).GetTeam()->GetLineups().front());
  }
  EXPECT_FALSE(game.GetRules().DesignatedHitter) << "The home team brings its rules along.";
  game.ExecuteCommand(TCommand::PlayGame);
  game.PlayUntilInning(9);
  EXPECT_EQ(game.GetCommandState(TCommand::SaveStatistics).Meaning, TMeaning::GameNotOver);
  game.EditLineupCard(Home).EditTeamStats().Totals.Runs = 1;
  game.PlayOn();
  EXPECT_EQ(game.GetCommandState(TCommand::SaveStatistics).Meaning, TMeaning::Usual);

  const storage::TBoxscore boxscore = game.CreateBoxscore();
  EXPECT_EQ(boxscore.Status, TGameStatus::Final);
  EXPECT_EQ(boxscore.GetInningCount(), 9);
  EXPECT_EQ(boxscore.LastHalf, Visitors);
  EXPECT_EQ(boxscore.Home.Key, (storage::RTeamKey{"LEAGUE", league.GetOrganizationId(), teams[1]->GetId()}));
  const auto pitchers = boxscore.Home.BuildElements(storage::TTeamBoxscore::TOrder::Pitching);
  ASSERT_EQ(pitchers.size(), 1u);
  EXPECT_TRUE(pitchers.front().Stats->Now.Record.Is(storage::TGameFlag::CompleteGame));
  EXPECT_EQ(game.GetGameResult().Home.Starter, pitchers.front().Player->GetId());
  EXPECT_EQ(game.GetGameResult().Home.Outs, 27);
}

TEST(Series, PlaysItsGamesWithTheLineupsOfThePlan) {
  struct TLog final : TGameObserver {
    explicit TLog(const TBaseballEngine& engine) : Engine(engine) {}
    void Handle(const RGameEvent& event) override {
      if (event.Kind != TGameEvent::GameStarted) return;
      Starters.push_back(Engine.GetFielder(Home, TPosition::Pitcher));
      FirstBatters.push_back(Engine.GetLineupCard(Home).GetSlotPlayer(1));
    }
    const TBaseballEngine& Engine;
    std::vector<TRosterIndex> Starters, FirstBatters;
  };
  TStagedGame game;
  game.ExecuteCommand(TCommand::CancelGame);
  game.ExecuteCommand(TCommand::CancelGame);

  // The visitors' second starter is left-handed; against him somebody else leads off.
  storage::RPlayerRecord left = game.GetLineupCard(Visitors).GetPlayer(Pitcher(1))->GetRecord();
  left.Throws = storage::THand::Left;
  game.EditLineupCard(Visitors).EditPlayer(Pitcher(1)).SetRecord(left);
  const auto getId = [](TRosterIndex player) { return static_cast<storage::TPlayerId>(ToInt(player) + 1); };
  const auto makeBatters = [&](TRosterIndex leadOff) {
    TLineupCard card;
    card.SetTeam(nullptr, MakeTeam());
    card.SetRules(game.GetRules());
    FillLineup(card);
    card.AssignSlot(10, NoPlayer, TPosition::None);
    card.AssignSlot(1, leadOff, TPosition::Catcher);
    return card.SaveAsLineup("batters");
  };
  RSeriesLineups plan;
  for (int i = 0; i < 2; ++i) {
    plan.Rotation.emplace_back("rotation")->SetSlot(10, getId(Pitcher(i)), TPosition::Pitcher);
  }
  plan.VsRight.emplace_back(makeBatters(Batter(0)));
  plan.VsLeft.emplace_back(makeBatters(Substitute(0)));
  for (const TSide side : {Visitors, Home}) game.SetSeriesLineups(side, plan);

  storage::RLocalOptions options;
  options.DefaultNumberGames = 3;
  game.SetLocalOptions(options);
  TLog log(game);
  game.SetObserver(&log);
  game.ExecuteCommand(TCommand::PlaySeries);
  for (int i = 1; i < 3; ++i) {
    game.EditLineupCard(Home).EditTeamStats().Totals.Runs = 1;
    game.PlayOn();
    ASSERT_EQ(game.GetState(), TGameState::BetweenGames);
    game.ExecuteCommand(TCommand::Resume);
  }
  game.EditLineupCard(Home).EditTeamStats().Totals.Runs = 1;
  game.PlayOn();
  EXPECT_EQ(game.GetState(), TGameState::GameOver);
  EXPECT_THAT(log.Starters, ElementsAre(Pitcher(0), Pitcher(1), Pitcher(0)));
  EXPECT_THAT(log.FirstBatters, ElementsAre(Batter(0), Substitute(0), Batter(0)));
}

}  // namespace
}  // namespace engine
